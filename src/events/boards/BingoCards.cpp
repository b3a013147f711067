/*
 * Shows bingo cards for heroes and items, with a stamp on the completed ones. Both kinds fill in
 * their picture and then call ShowStamp, which shows the stamp at once or starts a routine that
 * waits, animates it and plays the card's sound.
 */
#include "events/boards/BingoCards.h"

#include "cards/item/SlotItemCard.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "engine/device/Sound.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "events/common/PageParts.h"
#include "net/records/HeroShowData.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(SlotBingoHeroCard);
REGISTER_COMPONENT(SlotBingoItemCard);

void BingoStampCard::Describe(Fields& f) { FIELDS(f, m_CompletePanel, m_Ani); }

void BingoStampCard::ShowStamp(bool isComplete, float nCompleteDelay, bool isAnimation, const char* sound) {
  // A card may be set again while its stamp still waits; the old routine would otherwise stamp the
  // new content.
  stamping_.Stop();
  m_Ani->SetEnabled(false);
  // With animation the panel stays hidden until Stamp shows it after the delay.
  m_CompletePanel->SetActive(isComplete && !isAnimation);
  if (isComplete && isAnimation) stamping_ = Start(Stamp(nCompleteDelay, sound));
}

Routine BingoStampCard::Stamp(float delay, const char* sound) {
  if (delay > 0) co_await Seconds(delay);
  m_Ani->SetEnabled(true);
  m_CompletePanel->SetActive(true);
  Sound::Play(sound);
}

void SlotBingoHeroCard::Describe(Fields& f) {
  BingoStampCard::Describe(f);
  FIELDS(f, m_HeroIcon);
  CALLS(f, OnButton);
}

void SlotBingoHeroCard::SetCardData(std::int32_t nHeroID, bool isComplete, float nCompleteDelay, bool isAnimation,
                                    bool isDrawHero) {
  // Kept even when the hero is not drawn, since OnButton looks the hero up by it.
  m_nHeroID = nHeroID;
  // No hero, whether unwanted or not found, hides the icon.
  const auto hero = isDrawHero ? DataHero_HeroBase::Instance()->GetResource(nHeroID) : nullptr;
  UtilFunction::SetUI_ActiveSelf(m_HeroIcon, hero != nullptr);
  if (hero) UtilFunction::SetUI_ImageEnabled(m_HeroIcon, ResManager::GetResSprite(hero->excelData.heroIcon));
  ShowStamp(isComplete, nCompleteDelay, isAnimation, "BINGO_stamp");
}

void SlotBingoHeroCard::OnButton() {
  const auto hero = Make<HeroShowData>();
  hero->HeroID = m_nHeroID;
  hero->FindBaseData();
  // Without base data for the id the button opens nothing.
  if (hero->heroBaseData) Screens::PopUp("KxGamePopup_HeroBook_Detail", Value::List{hero});
}

void SlotBingoItemCard::Describe(Fields& f) {
  BingoStampCard::Describe(f);
  FIELDS(f, m_SlotItemCard);
}

void SlotBingoItemCard::SetCardData(std::int32_t nItemID, std::int32_t nAmount, bool isComplete, float nCompleteDelay,
                                    bool isAnimation) {
  PageParts::ShowItem(m_SlotItemCard, nItemID, nAmount);
  ShowStamp(isComplete, nCompleteDelay, isAnimation, "BINGO_completed");
}
