/*
 * Sets up one battle's state from the stage selected beforehand and answers questions about that
 * stage. OnCreate makes the component the current battle, seeds its chance and starts the result
 * record. The stage queries read the stage index back from that record, so they mean something
 * only after OnCreate. Between them they combine the area mode, the stage tables, the player's
 * clear grades and the current round to tell what may be placed, skipped, shown or opened.
 * OnDestroy gives up the static instance, after which chance comes from the general source again.
 */
#include "battle/model/GameManager.h"

#include <algorithm>
#include <utility>

#include "battle/model/InstantHero.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "core/log/Log.h"
#include "core/settings/PlayerPrefManager.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/quest/DataQuest_TutorialBE_New.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_Roundgroup.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/DataStage_StageMonsterGroupBase.h"
#include "data/stage/DataStage_Tower_Floor.h"
#include "data/stage/Unlocks.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "net/records/Arena.h"
#include "net/records/BattleReport.h"
#include "net/records/BattleResult.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/StageProgress.h"
#include "net/records/Tower.h"
#include "net/records/Values.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"

REGISTER_COMPONENT(GameManager);

namespace {
// A stage counts as cleared as soon as the player has any grade record for it, whatever the grade.
bool HasClearGrade(std::int32_t stage) { return NetworkModule::UserData::dStageClearGrades->GetData(stage) != nullptr; }
bool SkipsKnownRaidScenes() { return PlayerPrefManager::Instance()->Setting_RaidAni_Type() < 1; }
}  // namespace

GameManager::GameManager()
    : m_sBattleResultData(Make<BattleResultData>()),
      m_dQuestDatas(Make<ValueDatas>()),
      m_sArenaReportData(Make<ArenaReportData>()),
      m_sBattleReportData(Make<BattleReportData>()),
      sBattleResultData(Make<BattleResultData>()),
      mHeroDatas(Make<HeroDatas>()),
      dAddHeroDatas(Make<HeroDatas>()),
      dFirstClearRewardAddHeroDatas(Make<HeroDatas>()),
      lListIngameDropRewardDatas(Make<ListInventoryDatas>()),
      lListStageResultRewardDatas(Make<ListInventoryDatas>()),
      lListFirstClearRewardDatas(Make<ListInventoryDatas>()),
      sStageClearGrade(Make<StageClearGrade>()) {}

GameManager::~GameManager() = default;

void GameManager::Describe(Fields& f) {
  FIELDS(f, m_nDefaultTimeScale, m_bScrollApplyPos, m_fDeadMotionDealy, m_nTurnDelayTime, m_nBossRaidWeekStage);
  FIELDS(f, m_nMaxAttValue, m_nMaxDefValue, m_nMaxTurnSpeed, m_nMinMoveRange);
  FIELDS(f, m_nCutScenePlayCriticalRatio, m_nCutScenePlaySmashingRatio, m_bPassRandomPlayCutScene);
  FIELDS(f, m_bDrawAttackRangeTile, m_IsDebugDamageLog);
}

void GameManager::OnCreate() {
  UtilFunction::LogTrace(this, "#1");
  instance = this;
  // Taking the seed also empties nextSeed, so a fixed seed serves this battle alone and the one
  // after it is random again.
  const std::optional<std::uint64_t> seed = std::exchange(nextSeed, std::nullopt);
  chance_.Seed(seed ? *seed : RandomSource::General().Next());

  const PreLocalStatus::SelectStageInfo& selected = PreLocalStatus::g_SelectStageInfo;
  m_sBattleResultData->nStageIndex = selected.nStageIndex();
  m_sBattleResultData->nRID = selected.nRID;
  // StageRow looks up the index that was stored just above, so this has to come after that
  // assignment. An unknown stage leaves the area as it was.
  if (const auto stage = StageRow()) m_sBattleResultData->nAreaIndex = stage->excelData.area;
  // Without a selected stage row the last round keeps its default of 3.
  if (selected.tableStageBase) m_nLastRoundStage = selected.tableStageBase->excelData.roundgroup_vol;
  UtilFunction::LogTrace(this, "#9");
  m_sBattleResultData->nStartInGameGMTime = UtilFunction::GetNowGmTimeSecond();
}

void GameManager::OnDestroy() {
  // If another battle has taken over the instance by now, this one must neither clear it nor reset
  // the time scale that the other is using.
  if (instance != this) return;
  instance = nullptr;
  Clock::SetTimeScale(1);  // also when it is left without an end
}

RandomSource& GameManager::Chance() { return instance ? instance->chance_ : RandomSource::General(); }

// --- The stage

std::int32_t GameManager::StageIndex() const { return m_sBattleResultData->nStageIndex; }

Ptr<const DataStage_StageBaseRow> GameManager::StageRow() const {
  return DataStage_StageBase::Instance()->GetResource(StageIndex());
}

// Goes from the stage index to the stage row and from there to its area; a stage without a row
// gives no area, so callers have to check.
Ptr<const DataStage_AreaBaseRow> GameManager::AreaRow() const {
  const auto stage = StageRow();
  return stage ? DataStage_AreaBase::Instance()->GetResource(stage->excelData.area) : nullptr;
}

bool GameManager::IsArrangeableMode() const {
  using enum AreaModeType;
  return m_eAreaModeType == TowerDungeon || m_eAreaModeType == Guild_PVP_Dungeon || m_eAreaModeType == PVPDungeon ||
         m_eAreaModeType == BossRaidDungeon;
}

bool GameManager::IsRepeating() {
  const auto status = PreLocalStatus::g_SelectStageInfo.CheckAutoRepeatWarStatus();
  return status == _tagREPEATWAR_STATUS_TYPE::AUTO || status == _tagREPEATWAR_STATUS_TYPE::STOP_BEFORE_REWARD;
}

// A repeated series goes without placement even in the modes that otherwise have it.
bool GameManager::NeedArrangement() const { return !IsRepeating() && IsArrangeableMode(); }

// The stage must be on the selection's list for skipping the intro, and the player's setting must
// be below 1; either one alone still shows it.
bool GameManager::CheckRaidIntroSkipStatus() const {
  return PreLocalStatus::g_SelectStageInfo.checkBossIntroSkipStageIndex(StageIndex()) && SkipsKnownRaidScenes();
}

bool GameManager::CheckRaidPhaseSkipStatus() const {
  return PreLocalStatus::g_SelectStageInfo.checkBossPhaseSkipStageIndex(StageIndex()) && SkipsKnownRaidScenes();
}

// The full allowance holds up to and including the round where the decrease starts, then shrinks
// by a fixed step for each round and stops at 0. With most 10, from 50 and step 2, round 50 gives
// 10, round 53 gives 10 - 3 * 2 = 4, and round 55 and later give 0. The outer min keeps a negative
// step from raising the result above the configured most.
std::int32_t GameManager::GetMaxJumpRound() const {
  const std::int32_t most = DataMain_Config::GetConfigInt("c_guild_dungeon_jumping_round_repeat");
  const std::int32_t from = DataMain_Config::GetConfigInt("c_guild_dungeon_jumping_round_repeat_decrease_round");
  const std::int32_t step = DataMain_Config::GetConfigInt("c_guild_dungeon_jumping_round_repeat_decrease");
  if (m_nCurrentRoundStage < from) return most;
  return std::min(most, std::max(most - (m_nCurrentRoundStage - from) * step, 0));
}

bool GameManager::GetReTryTowerMode() const {
  if (m_eAreaModeType != AreaModeType::TowerDungeon) return false;
  const auto area = AreaRow();
  if (!area) return false;
  const TowerStageData& tower = *NetworkModule::UserData::sTowerStageData;
  // The table is asked with the floor after the current one: with GetCurrentFloor at 11 it gets
  // 12.
  return DataStage_Tower_Floor::Instance()->CheckRetryTowerMode(area, tower.nTowerCurrentMonth, StageIndex(),
                                                                tower.GetCurrentFloor(area) + 1);
}

// --- What a new player is shown and allowed

Ptr<const DataQuest_TutorialBE_NewRow> GameManager::GetIngameTutorial() const {
  constexpr std::int32_t stageOfTheGuest = 100102, guest = 9201;
  if (m_mIngameTutorialTipNoCheck) return {};
  const auto page = DataQuest_TutorialBE_New::Instance()->GetStageTutorial(StageIndex(), m_nCurrentRoundStage);
  if (!page || HasClearGrade(StageIndex())) return {};
  if (StageIndex() == stageOfTheGuest) {
    const auto isGuest = [](const Ref<PlayerBase>& unit) {
      return unit && unit->m_bPlayerTeam && unit->m_sInstantHero->m_nHeroID == guest;
    };
    // On this one stage the page also needs the guest hero in the player's own team. Before the
    // player manager exists nobody can be looked up, so there is no page yet.
    if (!m_PlayerManager || std::ranges::none_of(m_PlayerManager->m_lPlayers, isGuest)) return {};
  }
  return m_mIngameTutorialCompleteIndex.Has(page->excelData.BE_tuto_index) ? nullptr : page;
}

// Training refuses automatic play even to players who have opened it, while CheckOpenExit treats
// training the other way round and always lets the player leave.
bool GameManager::CheckOpenAutoOption() const {
  return HasClearGrade(StageThatOpens(Unlock::AutomaticPlay)) && m_eAreaModeType != AreaModeType::TrainnigStage;
}

bool GameManager::CheckOpenExit() const {
  return m_eAreaModeType == AreaModeType::TrainnigStage || HasClearGrade(StageThatOpens(Unlock::BattleExit));
}

// Walks the stage's rounds and adds up the monsters of each round's group. A missing round or
// group is logged and skipped rather than ending the count, so with incomplete tables the total
// can be too low; an unknown stage gives 0.
std::int32_t UtilFunction::GetStageTotalMonsterCount(std::int32_t nStageIndex) {
  const auto stage = DataStage_StageBase::Instance()->GetResource(nStageIndex);
  if (!stage) {
    LogError(Format("*** Error GetStageTotalMonsterCount() no stage, nStageIndex={0}", nStageIndex));
    return 0;
  }
  std::int32_t count = 0;
  // Round numbers start at 1 and include the last, so a stage with 3 rounds looks up rounds 1, 2
  // and 3.
  for (std::int32_t number = 1; number <= stage->excelData.roundgroup_vol; ++number) {
    const auto round = DataStage_Roundgroup::Instance()->GetResource(stage->excelData.roundgroup_id, number);
    if (!round) {
      LogError(Format("*** Error GetStageTotalMonsterCount() nStageIndex={0}, roundgroup_id={1}, round={2}",
                      nStageIndex, stage->excelData.roundgroup_id, number));
      continue;
    }
    const std::int32_t groupID = round->excelData.monstergroup_id;
    if (groupID == 0) continue;  // fought against other players
    const auto group = DataStage_StageMonsterGroupBase::Instance()->GetResource(groupID);
    if (!group) {
      LogError(
          Format("*** Error GetStageTotalMonsterCount() nStageIndex={0}, monstergroup_id={1}", nStageIndex, groupID));
      continue;
    }
    // Adds 1 for each monster whose hero row exists and 0 for the others: a group of five with one
    // unknown index counts as 4. Repeated indices count each time.
    for (const StageMonsterInfo& monster : group->listStageMonsterInfo)
      count += DataHero_HeroBase::Instance()->GetResource(monster.nIndex) != nullptr;
  }
  return count;
}

bool GameManager::IsArranging() {
  const GameManager* battle = GetInstance();
  return battle && battle->GetGameReadyStatus() == GameReadyStatus::Arrange;
}
