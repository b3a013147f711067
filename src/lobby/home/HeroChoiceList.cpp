#include "lobby/home/HeroChoiceList.h"

#include <algorithm>
#include <set>

#include "data/DataHero_Costume.h"
#include "data/DataHero_HeroBase.h"
#include "data/ResManager.h"
#include "engine/Button.h"
#include "engine/Fields.h"
#include "engine/Format.h"
#include "engine/Image.h"
#include "engine/Text.h"
#include "net/UserData.h"
#include "net/records/HeroBook.h"
#include "net/records/Heroes.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(HeroChoiceList);

using NetworkModule::UserData;
using namespace UtilFunction;

void HeroChoiceList::Describe(Fields& f) { f("m_Cards", m_Cards)("m_CardTemplate", m_CardTemplate); }

/// The best first. Of several of one kind the best stands for all.
std::vector<HeroChoiceList::Card> HeroChoiceList::Heroes() {
  std::vector<Card> cards;
  for (const auto& [hsn, hero] : UserData::dHeroDatas->Datas)
    if (DataHero_HeroBase::Instance()->GetResource(hero->HeroID))
      cards.push_back({hsn, hero->HeroID, 0, hero->StarGrade, {}});
  std::ranges::stable_sort(cards, std::greater(), &Card::star);
  std::set<std::int32_t> seen;
  std::erase_if(cards, [&](const Card& card) { return !seen.insert(card.hero).second; });
  return cards;
}

std::vector<HeroChoiceList::Card> HeroChoiceList::Costumes() {
  std::vector<Card> cards;
  for (const auto& [hero, costumes] : UserData::dMyHeroCostumeListDatas->Datas)
    for (const auto& [id, costume] : costumes->Datas) {
      const auto row = DataHero_Costume::Instance()->GetResource(id);
      if (!row || row->excelData.lobby_show < 1) continue;
      const auto owned = std::ranges::find_if(UserData::dHeroDatas->Datas, [&](const auto& entry) {
        return entry.second->HeroID == row->excelData.basehero;
      });
      const std::int32_t hsn = owned == UserData::dHeroDatas->Datas.end() ? 0 : owned->first;
      cards.push_back({hsn, row->excelData.basehero, id, row->excelData.costume_grade, {}});
    }
  return cards;
}

void HeroChoiceList::Make(std::int32_t chosenHero, std::int32_t chosenCostume) {
  DestroyChild(m_Cards);
  cards_ = nCustomListValue1 == 1 ? Costumes() : Heroes();
  for (Card& card : cards_) Draw(card);
  Mark(chosenHero, chosenCostume);
}

void HeroChoiceList::Draw(Card& card) {
  const auto hero = DataHero_HeroBase::Instance()->GetResource(card.hero);
  const auto costume = DataHero_Costume::Instance()->GetResource(card.costume);
  if (!hero) return;
  card.shown = AddChild(m_Cards, m_CardTemplate);
  if (!card.shown) return;
  card.shown->SetActive(true);
  const bool hasOwnIcon = costume && !costume->excelData.heroIcon.empty();
  SetUI_ImageEnabled(FindChildByNameComponent<Image>(card.shown, "Icon"),
                     ResManager::GetResSprite(hasOwnIcon ? costume->excelData.heroIcon : hero->excelData.heroIcon));
  SetUI_ImageEnabled(FindChildByNameComponent<Image>(card.shown, "Grade"),
                     ResManager::GetResSprite(Format("grade_frame_{0}", std::clamp(card.star, 1, 6))));
  SetUI_Text(FindChildByNameComponent<Text>(card.shown, "Name"),
             costume ? costume->excelData.costume_name : hero->excelData.name);
  if (Button* button = card.shown->Get<Button>())
    button->onClick.Add(this, [this, hsn = card.hsn, id = card.hero, wears = card.costume] {
      if (onChosen) onChosen(hsn, id, wears);
    });
}

void HeroChoiceList::Mark(std::int32_t hero, std::int32_t costume) {
  for (const Card& card : cards_)
    SetUI_ActiveSelf(FindChildByName(card.shown, "Chosen"), card.hero == hero && card.costume == costume);
}
