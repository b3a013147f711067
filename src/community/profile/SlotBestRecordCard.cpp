/*
 * Shows one best record as a card: title, record text, background and marks for the grade, and the
 * heroes who made it if a deck is given. SetCardData and SetDeckData are separate calls, so a
 * record without a deck needs only the first.
 */
#include "community/profile/SlotBestRecordCard.h"

#include "cards/hero/SlotHeroCard.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

REGISTER_COMPONENT(SlotBestRecordCard);

void SlotBestRecordCard::Describe(Fields& f) {
  FIELDS(f, m_Panel, SlotBG, BestImage, TitleText, RecordText, BGImage, lSlotHeroCard);
}

void SlotBestRecordCard::SetCardData(_tagRECORDGRADE eGrade, const std::string& sTitleText,
                                     const std::string& sRecordText, const std::string& sImageName) {
  // BestImage has one mark for GOLD, at position 1, and one for all lower grades, at 0. SlotBG has
  // a position for each grade.
  const std::size_t mark = eGrade == _tagRECORDGRADE::GOLD ? 1 : 0;
  for (std::size_t i = 0; i < SlotBG.size(); ++i) SetUI_ActiveSelf(SlotBG[i], i == static_cast<std::size_t>(eGrade));
  for (std::size_t i = 0; i < BestImage.size(); ++i) SetUI_ActiveSelf(BestImage[i], i == mark);
  SetUI_Text(TitleText, sTitleText);
  SetUI_Text(RecordText, sRecordText);
  UtilFunction::SetUI_ImageEnabled(BGImage, ResManager::GetResSprite(sImageName));
  SetUI_ActiveSelf(m_Panel, true);
}

void SlotBestRecordCard::SetDeckData(std::span<const std::int32_t> aDeckData) {
  // 0 stands for no leader, and SlotLeaderkSkillHandler then matches nobody.
  m_nLeaderHeroID = aDeckData.empty() ? 0 : aDeckData.front();
  // Stops at the shorter of deck and slots; slots beyond the deck are left as they are.
  for (std::size_t slot = 0; slot < aDeckData.size() && slot < lSlotHeroCard.size(); ++slot) {
    const auto hero = Make<HeroShowData>();
    hero->HeroID = aDeckData[slot];
    hero->Awaken = 1;
    // Needs HeroID, so it comes after it. Without base data the skills and stars keep their
    // defaults.
    hero->FindBaseData();
    if (const auto& base = hero->heroBaseData) {
      hero->SkillID = base->listSkill;
      hero->StarGrade = base->excelData.stargrade;  // a record knows only who it was
    }
    hero->eAreaModeType = AreaModeType::RuneDungeon;
    SlotHeroCard& card = *lSlotHeroCard[slot];
    card.ItemListType = eHeroList::HeroDeck;
    card.heroDispType = SlotDispType::TypeD;
    card.slotLeaderHandler = [this](const Ptr<HeroShowData>& shown) { return SlotLeaderkSkillHandler(shown); };
    card.SetCardData(hero, false);
  }
}

bool SlotBestRecordCard::SlotLeaderkSkillHandler(const Ptr<HeroShowData>& showData) const {
  // Compares HeroID because the deck data holds only hero ids, not the HSN of a single hero.
  return showData && m_nLeaderHeroID > 0 && showData->HeroID == m_nLeaderHeroID;
}
