/*
 * Draws a quest step's progress, reward items and reward button from m_CardData, and fits a hero's
 * slot with its count of raised skills. Setting IsUpdateSlot after changing m_CardData has
 * OnLateFrame redraw the card once. UpdateCardData also works out nRewardButtonStat, which
 * OnRewardButton then reads, so a press acts on the state as last drawn.
 */
#include "heroes/book/SlotCollectionCard.h"

#include <algorithm>
#include <cstdint>
#include <string>
#include <utility>

#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "core/log/Trace.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "heroes/book/HeroBookCards.h"
#include "heroes/book/HeroBookQuestList.h"
#include "net/records/HeroBook.h"
#include "net/records/HeroShowData.h"
#include "net/requests/Mission.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"

REGISTER_COMPONENT(SlotCollectionCard);
REGISTER_COMPONENT(SlotCollectionHero);

using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ImageEnabled, UtilFunction::SetUI_Text;

void SlotCollectionCard::Describe(Fields& f) {
  FIELDS(f, TitleText, completeText, CollectionIcon, RewardButton, CompletedImage, completeSlider, arraySlotItem);
  CALLS(f, OnRewardButton);
}

void SlotCollectionCard::OnLateFrame() {
  // The flag is cleared before the redraw, so several changes in one frame cost a single update.
  if (std::exchange(IsUpdateSlot, false)) UpdateCardData();
}

std::int32_t SlotCollectionCard::Kind() const {
  // Types 2 and 3 share kind 2, and types 4 and 5 share kind 3: type 4 gets the title 22357 + 3 =
  // 22360 and the icon i_collection4. Types outside 0 to 5, the default -1 among them, give -1,
  // and the card then shows the bare type number without an icon.
  constexpr std::int32_t kinds[] = {0, 1, 2, 2, 3, 3};
  return m_CardData.nQuestType >= 0 && m_CardData.nQuestType < std::ssize(kinds) ? kinds[m_CardData.nQuestType] : -1;
}

void SlotCollectionCard::UpdateCardData() {
  constexpr std::int32_t firstTitle = 22357, partOfWhole = 20492;
  const CardData& step = m_CardData;
  SetUI_ImageEnabled(CollectionIcon,
                     Kind() < 0 ? nullptr : ResManager::GetResSprite(Format("i_collection{0}", Kind() + 1)));
  SetUI_Text(TitleText, Kind() < 0 ? std::to_string(step.nQuestType)
                                   : ResManagerMessage::GetMsg(firstTitle + Kind(), step.nMaxCount));
  completeSlider->SetMax(static_cast<float>(step.nMaxCount));
  completeSlider->SetValue(static_cast<float>(step.nQuestCount));
  SetUI_Text(completeText, ResManagerMessage::GetMsg(partOfWhole, step.nQuestCount, step.nMaxCount));
  // The shorter of the two lists sets the limit, so a layout with more than two item slots keeps
  // the rest as they are.
  for (std::size_t i = 0; i < std::min(arraySlotItem.size(), step.nRewardItem.size()); ++i) {
    SetUI_ActiveSelf(arraySlotItem[i], step.nRewardItem[i] >= 1);
    if (step.nRewardItem[i] >= 1)
      arraySlotItem[i]->SetCardData(Make<ItemShowData>(step.nRewardItem[i], step.nRewardValue[i]), true);
  }
  // The taken test must come first, because a rewarded step may still have its full count.
  // Unrewarded, 5 of 5 is Waiting and 4 of 5 is NotReached.
  nRewardButtonStat = HeroBookQuestList::IsRewarded(step.IndexKey, step.nQuestType) ? State::Taken
                      : step.nQuestCount >= step.nMaxCount                          ? State::Waiting
                                                                                    : State::NotReached;
  SetUI_ActiveSelf(CompletedImage, nRewardButtonStat == State::Taken);
  SetUI_ActiveSelf(RewardButton->object->Find("Disable"), nRewardButtonStat != State::Waiting);
}

void SlotCollectionCard::OnRewardButton() {
  constexpr std::int32_t firstExplanation = 22361;
  Trace("SlotCollectionCard::OnRewardButton(), IndexKey={0}, nQuestType={1}, nRewardButtonStat={2}",
        m_CardData.IndexKey, m_CardData.nQuestType, nRewardButtonStat);
  if (nRewardButtonStat == State::Waiting) Net::SendPacket_CollectionReward(m_CardData.IndexKey, m_CardData.nQuestType);
  // NotReached explains what is wanted, kind 2 with message 22363; a Taken reward does nothing.
  if (nRewardButtonStat == State::NotReached && Kind() >= 0) Dialogs::ShowMessage(firstExplanation + Kind());
}

// --- A hero

void SlotCollectionHero::Describe(Fields& f) { FIELDS(f, slotHeroBook, SkillUpText); }

void SlotCollectionHero::SetCardData(const Ptr<HeroShowData>& data, bool ischeckshow) {
  constexpr std::int32_t skillsRaised = 22376;
  const Ptr<HeroBookData> entry = data ? HeroBookCards::RaiseToBook(*data) : nullptr;
  // The slot gets the handlers only here, so they must be set on this component before SetCardData
  // is called.
  slotHeroBook->checkDisableHandler = checkDisableHandler;
  slotHeroBook->slotClickHandler = callbackClickHandler;
  slotHeroBook->SetCardData(data, ischeckshow);
  SetUI_Text(SkillUpText, ResManagerMessage::GetMsg(skillsRaised, entry ? entry->SkillUpCount : 0));
}
