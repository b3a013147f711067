/*
 * Lists heroes of the book that suit a quest or a request. Each OnSet reads its payload and gets
 * ids from HeroGuide, and the shared DrawContent turns them into sorted cards that open the hero's
 * details when tapped. KxGamePopup_HeroList also sets a title and a description according to the
 * kind in its payload, while KxGamePopup_RecommendHero takes a bare quest index.
 */
#include "heroes/pick/KxGamePopup_HeroList.h"

#include <algorithm>
#include <cstdint>
#include <tuple>
#include <vector>

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/HeroListTypes.h"
#include "cards/hero/SlotHeroCard.h"
#include "core/log/Log.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/quest/DataQuest_Request_List.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "heroes/common/HeroScreens.h"
#include "heroes/pick/HeroGuide.h"
#include "net/records/HeroShowData.h"
#include "ui/UiSetters.h"
#include "ui/stack/RvController.h"

REGISTER_COMPONENT(KxGamePopup_HeroList);
REGISTER_COMPONENT(KxGamePopup_RecommendHero);

using UtilFunction::LogComponentName, UtilFunction::LogWarning, UtilFunction::SetUI_Text;

void HeroGuidePopup::DrawContent(const std::vector<std::int32_t>& heroIDs) {
  std::vector<Ptr<HeroShowData>> listHeroShow;
  // Ids without table data are dropped here because the sort key below reads heroBaseData.
  for (const std::int32_t id : heroIDs)
    if (const auto hero = HeroDisplay::FromTable(id); hero->heroBaseData) listHeroShow.push_back(hero);
  std::ranges::sort(listHeroShow, {}, [](const Ptr<HeroShowData>& hero) {
    // The grade is negated to put the highest first while the other keys ascend: grade 5 sorts as
    // -5, ahead of grade 4 as -4. HeroID settles what is still equal.
    return std::tuple(-hero->StarGrade, hero->heroBaseData->excelData.classtype, hero->heroBaseData->excelData.elenemt,
                      hero->HeroID);
  });
  ClearCards();
  for (const Ptr<HeroShowData>& hero : listHeroShow) {
    SlotHeroCard* const card = AddCard(hero, HeroDisplay::OpenDetail);
    card->ItemListType = eHeroList::HeroBook;  // covered cards take taps too
    card->checkDisableHandler = [](const Ptr<HeroShowData>& asked) { return !HeroDisplay::IsInBook(asked->HeroID); };
  }
}

void KxGamePopup_HeroList::Describe(Fields& f) {
  HeroCardsPopup::Describe(f);
  FIELDS(f, m_textTitle, m_textDesc);
}

void KxGamePopup_HeroList::OnSet(const Value& data) {
  RvController::OnSet(data);
  // Cleared before the payload is checked, so a wrong one leaves an empty list and not the cards
  // shown before.
  ClearCards();
  const Value &kind = HeroScreens::Argument(data, 0), &index = HeroScreens::Argument(data, 1);
  if (!kind.IsNumber() || !index.IsNumber() || kind.Int() < 0)
    return LogWarning(Format("*** Invalid param  {0}::OnSet()", LogComponentName(this)));
  // A kind of 2 or more passes the check above but matches neither line, and the list stays empty.
  if (kind.Enum<HeroListType>() == HeroListType::RecommendHero) LoadCharacterList_RecommendHero(index.Int());
  if (kind.Enum<HeroListType>() == HeroListType::CollectionHero) LoadCharacterList_CollectionHero(index.Int());
}

void KxGamePopup_HeroList::LoadCharacterList_RecommendHero(std::int32_t questIndex) {
  constexpr std::int32_t title = 20872, description = 20873;
  SetUI_Text(m_textTitle, ResManagerMessage::GetMsg(title));
  SetUI_Text(m_textDesc, ResManagerMessage::GetMsg(description));
  DrawContent(HeroGuide::ForQuest(questIndex, HeroGuide::ReachesRightSide, false));
}

void KxGamePopup_HeroList::LoadCharacterList_CollectionHero(std::int32_t requestID) {
  constexpr std::int32_t groupEarnsBonus = 21591;
  const auto request = DataQuest_Request_List::Instance()->GetResource(requestID);
  // The group number does two jobs: it is the message id of the group's name and the key for
  // OfGroup. An unknown request gives 0 and ends with the texts untouched.
  const std::int32_t group = request ? request->listBonus_slot[0] : 0;
  if (group == 0) return;
  SetUI_Text(m_textTitle, ResManagerMessage::GetMsg(group));
  SetUI_Text(m_textDesc, ResManagerMessage::GetMsg(groupEarnsBonus, ResManagerMessage::GetMsg(group)));
  DrawContent(HeroGuide::OfGroup(group));
}

void KxGamePopup_RecommendHero::OnSet(const Value& data) {
  RvController::OnSet(data);
  // Any other payload still goes through DrawContent, with no ids, so that old cards are cleared.
  DrawContent(data.IsNumber() ? HeroGuide::ForQuest(data.Int(), HeroGuide::CheckSkill, true)
                              : std::vector<std::int32_t>());
}
