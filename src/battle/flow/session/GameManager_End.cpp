// The end of a round, and of the battle: what the server is told.
#include <algorithm>

#include "battle/flow/session/ResultSteps.h"
#include "battle/model/GameManager.h"
#include "battle/model/InstantHero.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/model/TurnManager.h"
#include "battle/view/hud/controls/InGameOptionManager.h"
#include "battle/view/hud/turns/HeroTurnManager.h"
#include "core/log/Log.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/stage/DataStage_StageBase.h"
#include "engine/base/Clock.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/BattleReport.h"
#include "net/records/BattleResult.h"
#include "net/records/BossRaid.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/Quests.h"
#include "net/records/Values.h"
#include "net/requests/BattleStart.h"
#include "net/requests/QuestCount.h"
#include "net/requests/Requests.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "ui/overlays/UILoadScene.h"
#include "ui/stack/RvSceneManager.h"

namespace {
/// A floor that is cleared already counts for nothing: back to the list of floors.
void ReturnToTower() {
  constexpr const char* floors = "KxGameScreen_TowerStageList";
  // Reset before the screen manager is looked up, so it happens even when there is no screen to
  // return to.
  NetworkModule::UserData::sLastBattleData->StageIndex = 0;
  RvSceneManager* const screens = RvSceneManager::Instance();
  if (!screens) return;
  UILoadScene::Instance()->ShowWaiter(floors);
  // The list of floors is added from the callback, so that it lands on top of the area screen
  // instead of being opened before it. The name needs no capture because it is constexpr.
  screens->Screen("KxGameScreen_Area", {}, [](RvController*) { RvSceneManager::Instance()->AddScreen(floors); });
}

/// Writes the health that a team has left into its records; its share of what it began with, which effects may raise.
void TallyTeam(EndGameHeroUnitDatas& team, bool isPlayerTeam, const PlayerManager& units, float& share) {
  // The sums are 64 bits wide, so adding up many large 32-bit health values can't overflow them.
  std::int64_t start = 0, end = 0;
  for (EndGameHeroUnitData& slot : team.aUnitDatas) {
    // Zeroed for each slot first, because a hero who is no longer among the units isn't visited by
    // the second loop and must be reported with no health left.
    slot.nEndHP = 0;
    start += slot.nStartHP;
  }
  for (const Ref<PlayerBase>& unit : units.m_lPlayers) {
    // The cast turns a negative slot into a huge number, so the one size check below rejects it
    // along with slots past the end.
    const auto slot = static_cast<std::size_t>(unit->m_nInitSlot);
    if (unit->m_bPlayerTeam != isPlayerTeam || slot >= team.aUnitDatas.size()) continue;
    end += team.aUnitDatas[slot].nEndHP = unit->m_sInstantHero->GetHP(false);
  }
  // 450 left of 1000 gives 0.45, and 1200 left of 1000 is held at 1. A team that began with
  // nothing keeps its former share, which also avoids dividing by zero.
  if (start >= 1) share = std::min(static_cast<float>(end) / static_cast<float>(start), 1.0f);
}
}  // namespace

// The practice flag belongs to the stage selection and may still be set in another mode, so it
// counts only together with the raid mode.
bool GameManager::IsPractice() const {
  return m_eAreaModeType == AreaModeType::BossRaidDungeon && PreLocalStatus::g_SelectStageInfo.bPracticeGame;
}

void GameManager::GetBattleQuestData(_tagQUESTCATEGORY eCategory, std::int32_t nValue0, std::int32_t nValue1,
                                     std::int32_t nValue2, std::int32_t nCount, std::int32_t nValueHigh) {
  // Practice and a repeated tower floor must not advance quests. The tally below is what
  // SendResult later passes to the server, so both stay out of that too.
  if (!RvSceneManager::Instance() || IsPractice() || GetReTryTowerMode()) return;
  const Ptr<QuestDatas> advanced = Net::AddQuestValueData(eCategory, nValue0, nValue1, nValue2, nCount, nValueHigh);
  if (!advanced) return;
  for (const auto& [index, quest] : advanced->Datas) {
    // A reference into the map, since the first use of an index creates an empty pointer there and
    // the new record has to be stored in that place.
    Ptr<ValueData>& times = m_dQuestDatas->Datas[index];
    if (!times) times = Make<ValueData>();
    times->nValueID = index;
    // Goes up by one per call that advanced the quest, whatever nCount was.
    ++times->nValueNum;
  }
}

void GameManager::CheckEndGame() {
  using enum _tagGAME_RESULT_TYPE;
  // The order of these tests settles ties. In a boss war the fall of the boss wins even if the
  // last hero fell with it. In other modes the player's side is checked first, so two empty teams
  // mean a loss.
  if (m_eStageMode == StageClearType::BOSS_WAR && m_PlayerManager->GetBossHeroCount() < 1) return EndGame(WIN);
  if (m_PlayerManager->GetReaminHeroCount(true) < 1) return EndGame(LOSE);
  if (m_PlayerManager->GetReaminHeroCount(false) < 1) return EndGame(WIN);
  if (TurnManager::GetInstance()->GetRemainTurn() > 0) return;
  // Reached when both sides still stand and no turns remain. Just the arena calls that a draw;
  // elsewhere running out of time is a loss.
  EndGame(m_eAreaModeType == AreaModeType::PVPDungeon ? DRAW : LOSE);
}

void GameManager::EndGame(_tagGAME_RESULT_TYPE eResult, bool isEscape) {
  using NetworkModule::UserData;
  // Several events can report the end of the same battle, and the flag lets the first one through.
  // It is also set before a mere change of round, so a second report can't advance two rounds.
  if (m_bGameOver || !m_PlayerManager) return;
  const bool isWon = eResult == _tagGAME_RESULT_TYPE::WIN;
  if (const Ref<HeroTurnManager> strip = HeroTurnManager::GetInstance()) strip->ClearHeroTurnUI();
  // Must run while the enemies of this round are still in the list, before AdvanceRound brings in
  // the next ones.
  if (isWon) AllGetMonsterExp();
  m_bGameOver = true;
  SetGamePlayStatus(GamePlayStutas::NoTouch);
  // A won round that isn't the last one sends nothing: the totals gathered so far stay in the
  // result until the battle really ends. A loss or a draw ends it in any round.
  if (isWon && !checkLastRound()) return AdvanceRound();

  Clock::SetTimeScale(1);
  // Has to come before SendResult, as the health written here is part of the result and the raid's
  // score is worked out from it.
  TallyHeroes(eResult);
  BattleResultData& result = *m_sBattleResultData;
  result.eResult = eResult;
  // Despite its name this field carries the turns that are left, not those used.
  result.nTurn = TurnManager::GetInstance()->m_nRemainTurn;
  result.nPlayerExp = UserData::sCharacterData->PlayerExp;
  // The opponent's experience comes from the war record or the arena match. Other modes have no
  // opposing player and report 0.
  result.nMonsterExp = m_eAreaModeType == AreaModeType::Guild_PVP_Dungeon ? UserData::sSelectGuildPVPUserData->nMainExp
                       : m_eAreaModeType == AreaModeType::PVPDungeon ? UserData::sCurrentBattleMatchUserData->nPlayerExp
                                                                     : 0;
  result.nRound = m_nCurrentRoundStage;
  result.nIsRepeatWar = IsRepeating();
  if (!NetworkManager::Instance()) return UtilFunction::AppQuit();
  SendResult(isEscape);
}

// Adds the rewards of enemies that are still alive, on top of what the result already holds. There
// can be such enemies at a win, because a boss war ends with its boss while others may stand.
void GameManager::AllGetMonsterExp() {
  for (const Ref<PlayerBase>& unit : m_PlayerManager->m_lPlayers) {
    if (unit->m_bPlayerTeam || unit->bDead) continue;
    m_sBattleResultData->nGetMonsterRewardExp += unit->m_nMonsterRewardExp;
    m_sBattleResultData->nGetMonsterRewardSilver += unit->m_nMonsterRewardSilver;
  }
}

void GameManager::AdvanceRound() {
  std::int32_t rounds = 1;
  if (m_eAreaModeType == AreaModeType::GuildDungeon) {
    // The fewer turns a round took, the more of the next ones are skipped.
    const std::int32_t used = std::exchange(TurnManager::GetInstance()->m_nUsedRoundTurn, 0);
    const std::int32_t allowed = GetMaxJumpRound();
    // Turns saved become rounds, up to the configured limit. With 5 allowed, 2 used and a limit of
    // 2, the smaller of 2 and 3 moves the battle on by 2 rounds. Using 5 or more turns gives the
    // normal single step.
    if (allowed >= 1 && allowed > used)
      rounds = std::min(DataMain_Config::GetConfigInt("c_guild_dungeon_jumping_round_repeat"), allowed - used);
  }
  m_nPrevRoundStage = m_nCurrentRoundStage;
  // Held at the last round, so a jump can't pass it: from round 9 of 10, three rounds further is
  // still 10.
  m_nCurrentRoundStage = std::min(m_nCurrentRoundStage + rounds, m_nLastRoundStage);
  m_nCurrentRanged_hero_surrenderCount = 0;
  Start(m_PlayerManager->SecondRoundCreateHero());
}

// Index 0 is the player's team and index 1 the other one, in the shares as in the two records.
void GameManager::TallyHeroes(_tagGAME_RESULT_TYPE eResult) {
  ArenaReportData& summary = *m_sArenaReportData;
  TallyTeam(*m_sBattleResultData->aMyHeroData, true, *m_PlayerManager, summary.aRemainHPPecent[0]);
  TallyTeam(*m_sBattleResultData->aMonsterHeroData, false, *m_PlayerManager, summary.aRemainHPPecent[1]);
  summary.eResult = eResult;
}

void GameManager::SendResult(bool isEscape) {
  using namespace PacketProtocol;
  using NetworkModule::UserData;
  // Nobody could tap again for a result that was dropped because another request has just left.
  const auto send = [](ECLIENTINTER request, const auto&... fields) {
    Net::SendPacketInTurn(Net::Request(request, fields...));
  };
  BattleResultData& result = *m_sBattleResultData;
  const ValueDatas& quests = *m_dQuestDatas;
  const Ref<InGameOptionManager> bar = InGameOptionManager::GetInstance();
  // The flags go out as integers, not as bool, so their type is fixed here. A missing option bar
  // counts as not automatic.
  const std::int32_t escaped = isEscape, resumed = UserData::sLastBattleData->isContinueGame,
                     automatic = bar && bar->m_bAuto;
  // A function rather than a value, so the stage deck is looked up just in the modes that send it.
  // The guild and arena branches send without touching it.
  const auto slotOrder = [this] {
    return UserData::sCharacterData->mStageDeckData->GetDataByStageIndex(StageIndex())->GetSlotOrderString();
  };
  result.nGMTime = UtilFunction::GetNowGmTimeSecond();

  switch (m_eAreaModeType) {
    case AreaModeType::TowerDungeon:
      // A repeated floor is not reported at all; the player goes straight back to the list.
      if (GetReTryTowerMode()) return ReturnToTower();
      return send(CI_ExploreStageResult, result, quests, escaped, resumed, automatic, slotOrder(),
                  *m_sBattleReportData);
    case AreaModeType::Guild_PVP_Dungeon:
      result.nRID = UserData::sSelectGuildPVPUserData->nCSN;
      return send(CI_GuildPVP_Result, result, escaped, resumed, automatic,
                  *UserData::sMyGuildPVPUserData->mGuildPVPDeckData->GetData(DeckKey::warAttack));
    case AreaModeType::GuildDungeon:
      result.nRID = 0;
      return send(CI_GuildDungeonResult, result, escaped, resumed, automatic, m_nGuildRaidWeekReward);
    case AreaModeType::PVPDungeon: {
      const ArenaMatchUserData& opponent = *UserData::sCurrentBattleMatchUserData;
      result.nRID = opponent.nDefenderCSN;
      return send(CI_Arena_Result, result, quests, opponent.nMatchSlot, PreLocalStatus::g_SelectStageInfo.nRID, escaped,
                  automatic);
    }
    case AreaModeType::BossRaidDungeon: {
      // Practice sends no battle result: it is closed through Net::EndPractice and the result
      // screen opens at once, without waiting for an answer.
      if (IsPractice()) {
        Net::EndPractice();
        sBattleResultData->nStageIndex = StageIndex();
        return GoBossRaidBattleResult();
      }
      // An end time that was already recorded is kept, so the moment of sending doesn't lengthen
      // the run. It must be set before RecordTime is asked for the score.
      if (result.nRecordEndTime == 0) result.nRecordEndTime = Clock::Ticks();
      // Scored from the health that TallyTeam has just written into the player's records.
      const Ptr<BossRaidResultData> score = m_sBattleReportData->GetBossRaidResultData(
          *result.aMyHeroData, StageRow()->excelData.stage, ResultSteps::RecordTime(result));
      return send(CI_BossRaid_Result, result, quests, escaped, resumed, automatic, slotOrder(), *score,
                  score->nDungeonScore);
    }
    default: return send(CI_ExploreStageResult, result, quests, escaped, resumed, automatic, slotOrder());
  }
}
