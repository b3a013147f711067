/*
 * Fills a hero's card in a ranking: picture, score, bar and medal. Both Init overloads end in
 * Show, which sets the picture and puts the score back to zero; UpdateScore and SetRank then
 * change the card independently of each other.
 */
#include "battle/view/hud/turns/SlotHeroScoreCard.h"

#include "battle/model/InstantHero.h"
#include "battle/model/PlayerBase.h"
#include "core/log/Log.h"
#include "data/resources/ResManager.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "net/records/BattleReport.h"
#include "net/records/Heroes.h"
#include "ui/UiSetters.h"
#include "ui/widgets/NumberText.h"

REGISTER_COMPONENT(SlotHeroScoreCard);

void SlotHeroScoreCard::Describe(Fields& f) { FIELDS(f, m_heroIcon, m_scoreBar, m_rankIcon, m_ntScoreNum); }

void SlotHeroScoreCard::Init(const PlayerBase* playerBase) {
  if (!playerBase || playerBase->m_sInstantHero->m_nHeroID == 0 || !m_heroIcon)
    return UtilFunction::LogError("[UpdateHero] Null #1");
  m_nHSN = playerBase->m_nHSN;
  if (!playerBase->m_sHeroData) return UtilFunction::LogError("[UpdateHero] Null #2");
  Show(*playerBase->m_sHeroData);
}

void SlotHeroScoreCard::Init(const HeroReportData& heroReportData) {
  HeroData hero;
  // The report gives just the ID, so FindBaseData has to run before Show asks the record for its
  // icon.
  hero.HeroID = heroReportData.m_nHeroID;
  hero.FindBaseData();
  Show(hero);
}

void SlotHeroScoreCard::Show(const HeroData& hero) {
  UtilFunction::SetUI_ImageEnabled(m_heroIcon, ResManager::GetResSprite(hero.GetHeroIcon()));
  UpdateScore(0, 0, 0, true);
}

void SlotHeroScoreCard::UpdateScore(std::int32_t score, float ratio, float bestRatio, bool immediate) {
  // The bar is relative to the best hero: 0.2 against 0.4 fills half. The test avoids a division
  // by zero while the best share is still 0.
  m_scoreBar->SetValue(bestRatio == 0 ? 0 : ratio / bestRatio);
  m_ntScoreNum->UpdateValue(score, immediate);
}

void SlotHeroScoreCard::SetRank(std::int32_t nRank) {
  constexpr std::int32_t medals = 3;
  // Ranks outside 1 to 3, 0 included, hide the icon.
  const bool hasMedal = nRank >= 1 && nRank <= medals;
  m_rankIcon->object->SetActive(hasMedal);
  if (hasMedal)
    UtilFunction::SetUI_ImageEnabled(m_rankIcon, ResManager::GetResSprite(Format("be_dmg_rank_{0}", nRank)));
}
