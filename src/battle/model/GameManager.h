#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "battle/model/BattleTypes.h"
#include "data/stage/StageTypes.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/RandomSource.h"
#include "engine/base/Value.h"
#include "engine/objects/Component.h"
#include "net/session/StageGameTypes.h"

class InPacket;
class MapManager;
class PlayerBase;
class PlayerManager;
struct ArenaReportData;
struct BattleReportData;
struct BattleResultData;
struct DataQuest_TutorialBE_NewRow;
struct DataStage_AreaBaseRow;
struct DataStage_StageBaseRow;
struct HeroDatas;
struct ListInventoryDatas;
struct QuestDatas;
struct StageClearGrade;
struct stResData_SystemEffect;
struct ValueDatas;
enum class _tagBattleReportType : std::int32_t;  // net/records/BattleReport.h
enum class _tagGAME_RESULT_TYPE : std::int32_t;  // net/records/BattleResult.h
enum class _tagQUESTCATEGORY : std::int32_t;     // data/quest/QuestCategory.h
enum class SystemEffectTargetType : std::int32_t;

enum class GameReadyStatus : std::int32_t { None = 0, Arrange = 1, Complete = 2 };
/// What a touch may do.
enum class GamePlayStutas : std::int32_t { Arrange = 0, Play = 1, Info = 10, NoTouch = 11 };

/// One battle, from the loaded map to the server's answer to its result. It lives as long as the battle's scene.
class GameManager : public Component {
 public:
  static const Ref<GameManager>& GetInstance() { return instance; }  // none outside a battle

  /// All chance that decides a battle comes from here; outside one it is the general source.
  static RandomSource& Chance();
  /// The seed of the next battle only; without one it is drawn from the general source.
  static inline std::optional<std::uint64_t> nextSeed;

  GameManager();
  ~GameManager() override;

  // --- model/GameManager.cpp
  void SetGameReadyStatus(GameReadyStatus status) { m_eGameReadyStatus = status; }
  GameReadyStatus GetGameReadyStatus() const { return m_eGameReadyStatus; }
  static bool IsArranging();  // there is a battle, and its heroes are being placed
  void SetGamePlayStatus(GamePlayStutas status) { m_eGamePlayStatus = status; }
  GamePlayStutas GetGamePlayerStatus() const { return m_eGamePlayStatus; }
  bool checkGameInplayStatus() const { return m_eGamePlayStatus == GamePlayStutas::Play; }
  bool checkLastRound() const { return m_nCurrentRoundStage >= m_nLastRoundStage; }
  std::int32_t StageIndex() const;
  Ptr<const DataStage_StageBaseRow> StageRow() const;  // or none
  Ptr<const DataStage_AreaBaseRow> AreaRow() const;    // or none
  bool IsArrangeableMode() const;
  bool NeedArrangement() const;
  static bool IsRepeating();  // a series of repeated battles runs
  bool CheckRaidIntroSkipStatus() const;
  bool CheckRaidPhaseSkipStatus() const;
  std::int32_t GetMaxJumpRound() const;             // how many rounds a quick win in the guild dungeon may skip
  bool GetReTryTowerMode() const;                   // a floor that is cleared already
  bool IsPractice() const;                          // of a raid: the server never hears of it
  void QACompleteQuestRecord(const QuestDatas&) {}  // uncalled
  Ptr<const DataQuest_TutorialBE_NewRow> GetIngameTutorial() const;  // or none
  bool CheckOpenAutoOption() const;
  bool CheckOpenExit() const;
  void OnCreate() override;
  void OnDestroy() override;
  void Describe(Fields& f) override;

  // --- rules/skills/GameManager_Report.cpp
  void AddReportData(_tagArenaReportType eReportType, bool bPlayerTeam, std::int32_t nAddCount, std::int32_t nHSN = 0,
                     std::int32_t nBufferValue = 0);
  void ChangeRoundResetReport();
  void AddBattleReportData(const PlayerBase* playerBase, _tagBattleReportType eReportType, std::int32_t nAddCount);
  void AddBattleReportData(bool bPlayerTeam, std::int32_t nHSN, _tagBattleReportType eReportType,
                           std::int32_t nAddCount);
  void AddBattleReportData(std::int32_t nHRSN, _tagBattleReportType eReportType, std::int32_t nAddCount);
  void AddEffectReportData(const PlayerBase* attacker, const PlayerBase* target,
                           const stResData_SystemEffect* systemEffect, std::int32_t count,
                           SystemEffectTargetType targetType);
  std::string GetReport_Attack() const;           // uncalled
  std::string GetReport_Attack_RaidBoss() const;  // uncalled
  std::string GetReport_Heal() const;             // uncalled
  std::string GetReport_Effect() const;           // uncalled
  static bool IsDamageLog() { return instance && instance->m_IsDebugDamageLog; }

  // --- flow/session/GameManager_Start.cpp
  void OnFirstFrame() override;
  void InitPacketHandler();
  Routine Init_LoadResource();
  void EndIntroCutscene();  // only the first call counts
  void UpdateGameSpeed();   // also brings the time scale back after a cut-scene
  void UpdateIngameCameraMoving();
  void CallStartGame();
  Routine ShowArrangementStartUI();
  Routine ShowArrangementEndUI();
  Routine ShowGameStartUI();
  void FinishArrangement();
  void StartGame();
  void runDrawIngameTip();
  void ChangeEnvTheme();

  // --- flow/session/GameManager_End.cpp
  void CheckEndGame();
  /// Ends the round or the battle; only the first end counts.
  void EndGame(_tagGAME_RESULT_TYPE eResult, bool isEscape = false);
  void AllGetMonsterExp();
  /// Counts something that happened in this battle for the quests.
  void GetBattleQuestData(_tagQUESTCATEGORY eCategory, std::int32_t nValue0 = 0, std::int32_t nValue1 = 0,
                          std::int32_t nValue2 = 0, std::int32_t nCount = 1, std::int32_t nValueHigh = 0);

  // --- flow/session/GameManager_StageResult.cpp, _ArenaResult, _GuildResults, _RaidResult
  void OnResponseStageResult(InPacket& iPacket);
  void OnResponseArenaResult(InPacket& iPacket);
  void OnResponseGuildDungeonResult(InPacket& iPacket);
  void OnResponseGuildPVPResult(InPacket& iPacket);
  void OnResponseBossRaidResult(InPacket& iPacket);
  /// They open the result popups.
  void GoBattleResult();
  void GoGuildDungeonBattleResult();
  void GoGuildPVPBattleResult(std::int32_t nDamagedPecent, std::int32_t nGetWinGuildPVPScore,
                              std::int32_t nGetDamagedGuildPVPScore);
  void GoBossRaidBattleResult();
  /// Whether every stage of that chapter has three stars at that difficulty.
  static bool GetModeAllClear(const Ptr<const DataStage_AreaBaseRow>& sAreaBase, std::int32_t nGrade);

  // --- The stage
  Ref<MapManager> m_MapManager;
  Ref<PlayerManager> m_PlayerManager;
  AreaModeType m_eAreaModeType = AreaModeType::Explore;
  StageClearType m_eStageMode = StageClearType::NORMAL;  // of the current round
  std::int32_t m_nTurn = 30;                             // the limit
  std::int32_t m_nCurrentRoundStage = 1, m_nPrevRoundStage = 1, m_nLastRoundStage = 3;
  std::int32_t m_nStageTotalMonsterCount = 0;  // of all rounds; may be 0
  std::int32_t m_nRanged_hero_surrender = 0, m_nCurrentRanged_hero_surrenderCount = 0;
  std::int32_t m_nGuildRaidWeekReward = 0;

  // --- How it stands
  GameReadyStatus m_eGameReadyStatus = GameReadyStatus::None;
  GamePlayStutas m_eGamePlayStatus = GamePlayStutas::NoTouch;
  bool m_bGameStart = false;  // no tutorial holds the turns back
  bool m_bGameOver = false;   // the battle, or only its round
  bool m_bIsScroll = false;   // the board is being dragged
  bool m_bCallEndRaidBossIntro = false;
  bool m_bNoticeEndGuildDungeon = false;
  float m_nCreateBossAniDelay = 0;  // seconds that the round's banner waits for a boss to enter
  OrderedMap<std::int32_t, std::int32_t> m_mIngameTutorialCompleteIndex;
  bool m_mIngameTutorialTipNoCheck = false;
  std::int32_t TutorialTooltip_Show_Count = 0;

  // --- The player's options
  StageGameSpeedType m_eGameSpeed = StageGameSpeedType::SPEED_1;
  StageGameCameraMovingType m_eCameraMoving = StageGameCameraMovingType::All_Moving;

  // --- Settings of the scene
  float m_nDefaultTimeScale = 1.2f;
  float m_bScrollApplyPos = 0.02f;  // share of the screen that a finger moves before it drags the board
  float m_fDeadMotionDealy = 1, m_nTurnDelayTime = 0;
  std::int32_t m_nBossRaidWeekStage = 0;  // the column of the raid's tuning values
  std::int32_t m_nMaxAttValue = 800, m_nMaxDefValue = 800, m_nMaxTurnSpeed = 120;  // full bars of the information panel
  std::int32_t m_nMinMoveRange = 1;
  std::int32_t m_nCutScenePlayCriticalRatio = 20, m_nCutScenePlaySmashingRatio = 20;
  bool m_bPassRandomPlayCutScene = false, m_bDrawAttackRangeTile = false, m_IsDebugDamageLog = false;

  // --- What is gathered and sent. None of these records is ever empty.
  Ptr<BattleResultData> m_sBattleResultData;
  Ptr<ValueDatas> m_dQuestDatas;
  Ptr<ArenaReportData> m_sArenaReportData;
  Ptr<BattleReportData> m_sBattleReportData;

  // --- What the server has answered
  Ptr<BattleResultData> sBattleResultData;
  Ptr<HeroDatas> mHeroDatas, dAddHeroDatas, dFirstClearRewardAddHeroDatas;
  Ptr<ListInventoryDatas> lListIngameDropRewardDatas, lListStageResultRewardDatas, lListFirstClearRewardDatas;
  Ptr<StageClearGrade> sStageClearGrade;
  bool bLevelUp = false, bStageMissionClear = false, bNewRecord = false, m_bEndGuildDungeon = false;
  bool m_bResultTaken = false;  // the server has answered, and the answer is applied
  std::int32_t m_nRewardArenaStar = 0;

 private:
  void ReadStage();
  float CreateTeams();  // seconds that a raid's intro takes
  float RoundBannerSeconds() const;
  void AdvanceRound();
  void TallyHeroes(_tagGAME_RESULT_TYPE eResult);
  void SendResult(bool isEscape);

  static inline Ref<GameManager> instance;
  RandomSource chance_{0};
};

namespace UtilFunction {
/// The monsters of all rounds of a stage.
std::int32_t GetStageTotalMonsterCount(std::int32_t nStageIndex);
}  // namespace UtilFunction
