/*
 * Ends a raid battle by showing the boss, the total score and the grade it reaches, then leads
 * back to the raid screens. Opening the popup also sets the shared stage selection to this raid,
 * and the way back reads that selection to reopen the right dungeon. A touch counts once the lock
 * has run out; it first hands over the rewards, and closing them runs the same step again, which
 * then leaves. The score is taken from the battle report, not from the payload.
 */
#include "battle/results/modes/KxGamePopup_BossRaid_BattleResult.h"

#include "battle/results/common/ResultMessage.h"
#include "battle/results/common/ResultRules.h"
#include "battle/results/common/ResultScreens.h"
#include "cards/hero/HeroDisplay.h"
#include "cards/stage/StageEnemies.h"
#include "cards/stage/StageRules.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "data/stage/DataRaid_RaidBoss_Grade.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "engine/device/Sound.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/BattleReport.h"
#include "net/records/BattleResult.h"
#include "net/records/HeroShowData.h"
#include "net/records/Inventory.h"
#include "net/session/PreLocalStatus.h"
#include "ui/UiSetters.h"
#include "ui/stack/PayloadReader.h"
#include "ui/stack/RvController.h"
#include "ui/stack/Screens.h"
#include "ui/widgets/NumberAction.h"

REGISTER_COMPONENT(KxGamePopup_BossRaid_BattleResult);

namespace {
// Stands for a score of 0 and for one that no row of the grade table covers.
constexpr const char* lowestGrade = "bossraid_ranking_f";

void ReturnToRaids() {
  ResultScreens::LeaveFor("KxGameScreen_BossRaid_Area");
  // InitDraw has put the raid here. With 0 the player stays on the list of raids.
  if (const std::int32_t raid = PreLocalStatus::g_SelectStageInfo.nAreaIndex)
    Screens::AddScreen("KxGameScreen_BossRaid_Dungeon", Value::List{raid});
}

}  // namespace

void KxGamePopup_BossRaid_BattleResult::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, StageNameText, DungeonBossName, heroSkeloBase, TouchText, DungeonScoreGrade, DungeonBestScore,
         BossBGEffectList, BossImageList);
  CALLS(f, OnButtonRetryDrawUI, OnButtonBattleRecord);
}

void KxGamePopup_BossRaid_BattleResult::OnSet(const Value& data) {
  RvController::OnSet(data);
  auto result = Make<BattleResultData>();
  m_lRewardInventory = Make<ListInventoryDatas>();
  PayloadReader(this, data).Needs(result).Needs(m_lRewardInventory);
  // Kept because OnButtonBattleRecord looks the stage up again to learn its mode.
  stageIndex_ = result->nStageIndex;
  // A stage missing from the tables costs only the name and the boss; the routine below still
  // starts, so the player can leave.
  if (const StagePlace place(stageIndex_); place) {
    UtilFunction::SetUI_Text(StageNameText, place.area->excelData.areaname);
    InitDraw(place.area->excelData.area_index);
  }
  Start(WaitResult());
  ResultScreens::StopLobbyMusic();
  Sound::Play("ARENA_result_report");
}

void KxGamePopup_BossRaid_BattleResult::InitDraw(std::int32_t nCurrentRaidIdx) {
  if (!DataStage_AreaBase::Instance()->GetResource(AreaIndex::raid)) return;
  PreLocalStatus::SelectStageInfo& selected = PreLocalStatus::g_SelectStageInfo;
  selected.nAreaRootIndex = AreaIndex::raid;
  selected.nAreaIndex = nCurrentRaidIdx;
  // The boss is drawn from the first stage of the raid area, not from the stage in the result. The
  // area must have a row, as it is read without a check.
  selected.nStageIndex(DataStage_AreaBase::Instance()->GetResource(nCurrentRaidIdx)->excelData.start_stage);
  DrawDungeonInfo(selected.nStageIndex());
}

void KxGamePopup_BossRaid_BattleResult::DrawDungeonInfo(std::int32_t stageIndex) {
  const auto stage = DataStage_StageBase::Instance()->GetResource(stageIndex);
  const Ptr<HeroShowData> boss = stage ? StageEnemies::BossOf(*stage) : nullptr;
  std::int32_t element = boss ? boss->heroBaseData->excelData.elenemt : 0;
  // A boss with a negative element takes the number from the stage column instead. The stage
  // cannot be null here: without a stage there is no boss, and without a boss the element is 0.
  if (element < 0) element = stage->excelData.stage;
  if (boss) UtilFunction::SetUI_Text(DungeonBossName, boss->heroBaseData->excelData.name);
  ResultScreens::FindHeroSkelo(heroSkeloBase, boss);

  const std::int32_t score = ResultScreens::Report()->GetTotalScore();
  DungeonBestScore->SetAnimationText(0, score, 1, false, true, 0);
  HeroDisplay::ShowImage(DungeonScoreGrade, ResManager::GetResSprite(GradeImageOf(element, score)));
  DrawElement(element);
}

void KxGamePopup_BossRaid_BattleResult::DrawElement(std::int32_t element) {
  constexpr const char* motions[] = {"UIFX_Bossraid_blue", "UIFX_Bossraid_red", "UIFX_Bossraid_green"};
  for (std::size_t i = 0; i < BossBGEffectList.size(); ++i) {
    // Elements count from 1 and the lists from 0, so element 2 shows entry 1 and plays
    // "UIFX_Bossraid_red". Element 0 matches nothing and hides all entries. cmp_equal compares
    // signed with unsigned by value, so a negative element cannot match either.
    const bool isShown = std::cmp_equal(i + 1, element);
    UtilFunction::SetUI_ActiveSelf(BossBGEffectList[i], isShown);
    // The list of pictures may be shorter than that of the effects, and motions exist for the
    // first three entries only.
    if (i < BossImageList.size()) UtilFunction::SetUI_ActiveSelf(BossImageList[i], isShown);
    if (Animator* const motion = BossBGEffectList[i]->Get<Animator>(); motion && isShown && i < std::size(motions))
      motion->Play(motions[i]);
  }
}

std::string KxGamePopup_BossRaid_BattleResult::GradeImageOf(std::int32_t element, std::int32_t score) {
  const stDataRaid_RaidBoss_Grade* best = nullptr;
  for (const auto& [key, row] : DataRaid_RaidBoss_Grade::Instance()->GetResEnumerator()) {
    const stDataRaid_RaidBoss_Grade& grade = row->excelData;
    // Only the minimum limits a grade, so a score above the highest maximum still gets the top
    // one. With rows 0 to 999 and 1000 to 4999, a score of 1500 passes both, and the second wins
    // by its larger maximum.
    if (grade.raidboss_type != element || grade.raidboss_grade_min > score) continue;
    if (!best || grade.raidboss_grade_max > best->raidboss_grade_max) best = &grade;
  }
  // A score of 0 gets the lowest picture even if a row starts at 0.
  return best && score != 0 ? best->raidboss_grade_image : lowestGrade;
}

std::string KxGamePopup_BossRaid_BattleResult::GetGradeImageName(std::int32_t grade) {
  constexpr std::int32_t first = 2;
  constexpr const char* letters[] = {"d", "c", "c", "b", "b1", "a", "a1", "s", "s", "ss"};
  if (grade < first || grade >= first + std::ssize(letters)) return lowestGrade;
  return std::string("bossraid_ranking_") + letters[grade - first];
}

// --- Going on

Routine KxGamePopup_BossRaid_BattleResult::WaitResult() {
  co_await Seconds(ResultScreens::touchLockSeconds);
  isValidTryTouch = true;
  UtilFunction::SetUI_ActiveSelf(TouchText, true);
}

void KxGamePopup_BossRaid_BattleResult::OnButtonRetryDrawUI() {
  // Taking the flag and clearing it in one step makes a second touch do nothing while the rewards
  // are on show.
  if (!std::exchange(isValidTryTouch, false)) return;
  UtilFunction::SetUI_ActiveSelf(TouchText, false);
  OnButtonMoveBossRaid();
}

void KxGamePopup_BossRaid_BattleResult::OnButtonMoveBossRaid() {
  // The first pass shows the rewards and returns. Closing them calls this method again, now with
  // an empty list, and the raids open. The callback does nothing if the popup has gone or is
  // inactive by then.
  if (!ResultScreens::HandOver(*m_lRewardInventory, ResultMessage::rewardsTitle,
                               ResultScreens::Then(this, &KxGamePopup_BossRaid_BattleResult::OnButtonMoveBossRaid)))
    ReturnToRaids();
}

void KxGamePopup_BossRaid_BattleResult::OnKeyBack() {
  // The new day is checked last because that check can already start the way to the lobby. It then
  // returns true, and the raids must not be opened on top.
  if (!CheckSceneWaitKey() && !StageRules::IsRepeating() && !ResultScreens::LeavesForNewDay()) ReturnToRaids();
}

void KxGamePopup_BossRaid_BattleResult::OnButtonBattleRecord() {
  if (const StagePlace place(stageIndex_); place) ResultScreens::OpenReport(place.Mode());
}
