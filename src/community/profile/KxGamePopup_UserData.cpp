/*
 * Writes the figures of the player's own account into the popup's texts. OnEnable starts
 * DrawContent, which takes counts from AccountFigures and the rest straight from UserData. There
 * is no payload and no stored copy, so the numbers stay as they were at opening until the popup is
 * enabled again. The character, tower and arena records must exist by then, as they are
 * dereferenced directly.
 */
#include "community/profile/KxGamePopup_UserData.h"

#include <algorithm>
#include <utility>

#include "community/profile/AccountFigures.h"
#include "community/profile/ArenaSeasonBox.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "modes/arena/ArenaRules.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/Tower.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_Text;

REGISTER_COMPONENT(KxGamePopup_UserData);

void KxGamePopup_UserData::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_ConsecutiveLoginValueText, m_TotalLoginValueText, m_LikeValueText, m_HeroCollectValueText,
         m_HeroRetainValueText, m_HeroLv60ValueText, m_HeroGradeupValueText);
  FIELDS(f, m_RuneLv15ValueText, m_RuneGrade6ValueText, m_TotalSkillLvValueText, m_ExploreRateValueText,
         m_ExploreLastAreaValueText, m_ExploreStarValueText);
  FIELDS(f, m_TowerFloorValueText, m_ArenaNowGradeValueText, m_ArenaScoreValueText, m_ArenaRankingValueText,
         m_ArenaMaxGradeValueText, m_ArenaWinValueText);
  CALLS(f, OnButtonClose);
}

void KxGamePopup_UserData::OnEnable() {
  RvController::OnEnable();
  DrawContent();
}

void KxGamePopup_UserData::DrawContent() {
  using namespace AccountFigures;
  constexpr std::int32_t highLevel = 60;
  const auto show = [](Text* text, std::int32_t number) { SetUI_Text(text, std::to_string(number)); };
  // A missing login counter shows 1, as the player looking at it has logged in at least once. The
  // upgrade and win counters below fall back to 0.
  show(m_ConsecutiveLoginValueText, Counter(_tagQUESTCATEGORY::CONSECUTIVE_LOGIN, 1));
  show(m_TotalLoginValueText, Counter(_tagQUESTCATEGORY::TOTAL_LOGIN, 1));
  show(m_LikeValueText, UserData::sCharacterData->Like);

  // Counted once for both texts, so the percentage and the pair agree: 45 of 60 gives a rate of
  // 0.75 next to "45/60".
  const Share heroes = CollectedHeroes();
  SetUI_Text(m_HeroCollectValueText, Format("{0:P}", heroes.Rate()));
  SetUI_Text(m_HeroRetainValueText, Format("{0}/{1}", heroes.part, heroes.whole));
  show(m_HeroLv60ValueText, HeroesFromLevel(highLevel));
  show(m_HeroGradeupValueText, Counter(_tagQUESTCATEGORY::HERO_GRADEUP_TOTAL, 0));

  const Runes runes = CountRunes();
  show(m_RuneLv15ValueText, runes.ofLevel15);
  show(m_RuneGrade6ValueText, runes.ofGrade6);
  show(m_TotalSkillLvValueText, SkillLevels());
  show(m_ExploreStarValueText, Stars());
  DrawExploration();

  show(m_TowerFloorValueText, TowerFloor(*UserData::sTowerStageData));
  DrawArena();
}

void KxGamePopup_UserData::DrawArena() {
  const ArenaData& arena = *UserData::sArenaData;
  // Points and ratio travel as a pair because the grade depends on both; mixing the ratio of one
  // season with the points of another could name the wrong grade.
  const std::pair now(arena.nArenaPoint, arena.nMasterGradeRatio);
  // The best season is the highest of three, so it can't fall below the current or the previous
  // one even if the stored best does. Only points are compared: 1500 now, 1800 before and 1700
  // stored picks the previous pair. On a tie std::max keeps the earliest in the list, so the
  // current season goes first.
  const auto best = std::max({now, std::pair(arena.nPrevArenaPoint, arena.nPrevMasterGradeRatio),
                              std::pair(arena.nBestArenaPoint, arena.nBestMasterGradeRatio)},
                             [](const auto& one, const auto& other) { return one.first < other.first; });
  // The grades are plain text here, hence the null icon.
  ArenaSeasonBox::ShowGrade(nullptr, m_ArenaNowGradeValueText, now.first, now.second);
  ArenaSeasonBox::ShowGrade(nullptr, m_ArenaMaxGradeValueText, best.first, best.second);
  UtilFunction::SetUI_TextNumber(m_ArenaScoreValueText, arena.nArenaPoint);
  SetUI_Text(m_ArenaRankingValueText, ArenaRules::RankingText(arena.nRanking));
  UtilFunction::SetUI_TextNumber(m_ArenaWinValueText, AccountFigures::Counter(_tagQUESTCATEGORY::PVP_WIN_TOTAL, 0));
}

void KxGamePopup_UserData::DrawExploration() {
  SetUI_Text(m_ExploreRateValueText, Format("{0:P}", AccountFigures::ClearedStoryStages().Rate()));
  const auto stage = DataStage_StageBase::Instance()->GetResource(UserData::sCharacterData->StageClear);
  // The area is non-null just when the stage is too, which is why the body can read both. If
  // either is unknown, the text is left as it stands.
  if (const auto area = stage ? DataStage_AreaBase::Instance()->GetResource(stage->excelData.area) : nullptr)
    SetUI_Text(m_ExploreLastAreaValueText, Format("{0}\n{1}", area->excelData.areaname, stage->excelData.stagename));
}
