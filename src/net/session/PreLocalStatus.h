#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "net/records/Quests.h"
#include "net/session/Held.h"

class Fields;
struct DataStage_StageBaseRow;
struct FriendData;
struct HeroData;
struct HeroUnitDatas;

/// The tabs of the dungeon list.
enum class _tagDUNGEON_TYPE : std::int32_t { Rift, Speacial, CNT };

/// A series of repeated battles: off, on, or on its last one.
enum class _tagREPEATWAR_STATUS_TYPE : std::int32_t { STOP, AUTO, STOP_BEFORE_REWARD, UPDATE, ALL_CLEAR_STOP };
/// What ended it.
enum class _tagREPEATWAR_STOP_TYPE : std::int32_t {
  NONE,
  LOSE,
  MAX_HERO_ONE,
  ALL_MAX_HERO,
  COUNT_ZERO,
  SHOTAGE_AP,
  USER_STOP,
  CONFIRM_REWARD,
  OPEN_RIFT,
  SHORTAGE_TICKET,
  GET_HERO_PIECE,
  CLOSE_DUNGEON
};

/// Repeated battles: what the player has set (saved), and how the running series stands.
struct AutoWarSettingData {
  std::int32_t nSaveAutoCount = 0;  // battles of a series
  std::int32_t nLoseStopStatus = 1;
  std::int32_t nMaxLevelStopType = 1;  // 1: one hero is at its highest level, 2: all are
  std::int32_t nRiftAlarm = 1, nOpenRiftStop = 1;
  std::int32_t nEndRepeatWarAlarm = 1;  // shows the rewards at the end
  std::int32_t nGetHeroPieceOn = 1, nGetHeroPieceCount = 100;
  std::int32_t nSaveTowerModeFloorAutoCount = 0;  // the tower is climbed up to here
  std::int32_t nTowerModeDeckType = 0, nTowerModeLoseStopStatus = 1;

  _tagREPEATWAR_STATUS_TYPE nAutoWarStatus{};
  std::int32_t nRemainRepeatWarCount = 0, nRepeatWarWinCount = 0, nRepeatWarLoseCount = 0;
  std::int32_t nGetHeroPieceItemID = 0, nCurrentGetHeroPieceCount = 0;
  bool bNoCheckMaxHeroLevel = false, bUnconditionalEndRepeatWarAlarm = false, bNoCheckRemainRepeatWarCount = false;
};

/// How heroes fight by themselves in an area.
struct IngameSettingData {
  std::int32_t nKey = 0;  // see GetIngameSettingKey
  std::int32_t nTargetType = 0;
  std::int32_t nUseSkillHPPecent = 75;  // skills are used at or below this health

  void Describe(Fields& f);
};

/// The player's last attack in the guild war, for the screen behind the battle.
struct LastGuildPVPAttackResultData {
  std::int32_t nGetDamagedPecent = 0, nGetDamagedScore = 0, nGetBreakScore = 0;
};

/// What screens hand to each other and to the battle. The restart begins a new one, the login loads what is saved.
/// New state has a better place in a small namespace of its subject, such as Selection.h.
///
///   PreLocalStatus::SelectStageInfo& selected = PreLocalStatus::g_SelectStageInfo;
///   selected.nStageIndex(100101);                      // also finds the stage's row and its first map
///   selected.bUseFriend = false;
struct PreLocalStatus {
  struct SelectStageInfo {
    // --- The stage to be played
    std::int32_t nStageIndex() const { return _stageIndex; }
    void nStageIndex(std::int32_t stage);
    Ptr<const DataStage_StageBaseRow> tableStageBase;
    std::int32_t choice_RoundId = 0;                         // the stage's group of rounds
    std::int32_t choice_MapTheme = 0, choice_MapItemId = 0;  // of its first round
    std::string choice_RoundKey;
    std::int32_t nAreaIndex = 0;
    std::int32_t nAreaRootIndex = 0;  // or 20000 rune, 30000 rift, 40000 awakening, 90000 special dungeons
    std::int32_t nStatsStageIndex = 0, nStatsAreaIndex = 0;  // whose clears are shown in numbers
    std::int32_t nGuildWarMapThemeIndex = 0;

    // --- The battle to come
    NetworkModule::Kept<HeroUnitDatas> sHeroUnitDatas;  // the enemies
    bool bUseFriend = false;                            // someone lends a hero
    NetworkModule::Kept<FriendData> sFriendData;
    NetworkModule::Kept<HeroData> sFriendHeroData;
    std::int32_t nRID = 0;  // as the server counts battles; 0 before the start is answered
    bool bPracticeGame = false;
    bool bGameLoadingTip = false;
    std::vector<Ptr<HeroData>> editorDeckHeros;  // of the developer tools; none: the player's deck
    std::int32_t nPreviewHeroID = 0, nPreviewHeroCostume = 0;
    std::string sEmptyHeroSlot, sLeaderSkillWarnning;

    // --- How heroes fight by themselves: one setting for the arena, for each mode, for each dungeon of runes,
    // awakening and raids
    OrderedMap<std::int32_t, IngameSettingData> dIngameSettingData;
    std::int32_t GetIngameSettingKey() const;  // of the selected stage, 0: none
    bool SaveIngameSetting(std::int32_t nTarget, std::int32_t nHPPecent);
    std::int32_t GetIngameSetting_Target();
    std::int32_t GetIngameSetting_UseSkillHPPecent() const;
    std::string GetIngameSettingAreaName() const;

    // --- Repeated battles
    AutoWarSettingData sRepeatWarSettingData;
    bool SaveAutoWarSetting(std::int32_t nAutoCount, std::int32_t nHeroMaxTarget, std::int32_t nLoseStop,
                            std::int32_t nRiftAlarmOn, std::int32_t nRiftStop, std::int32_t nEndRepeatWarAlram,
                            std::int32_t nGetHeroPieceOn, std::int32_t nGetHeroPieceCount,
                            std::int32_t nTowerModeFloorAutoCount, std::int32_t nTowerModeDeckType,
                            std::int32_t nTowerModeLoseStop);
    void LoadAutoWarSetting();
    /// STOP with a reason opens the list of rewards when asked.
    void UpdateRepeatWarStatus(_tagREPEATWAR_STATUS_TYPE nStatus, bool bOpenRewardList = false,
                               _tagREPEATWAR_STOP_TYPE eStopType = _tagREPEATWAR_STOP_TYPE::NONE,
                               std::int32_t nParam = 0, std::int32_t nParam2 = 0);
    _tagREPEATWAR_STATUS_TYPE CheckAutoRepeatWarStatus() const;    // STOP, AUTO or STOP_BEFORE_REWARD
    bool CheckAutoRepeatWarGetItemID(std::int32_t nItemID) const;  // is it the piece that the series is for?
    bool EndAutoRepeatWarGetItemID() const;                        // are there enough of them?

    // --- What the player has done or seen, saved. Save…: false when it was known already
    std::vector<std::int32_t> lWriteUseHeromessage;  // heroes
    bool SaveUseHeroMessageWrite(std::int32_t nHeroID);
    bool checkUseHeroMessageWrite(std::int32_t nHeroID) const;
    std::vector<std::int32_t> lLikeUseHeromessage, lAccusationUseHeromessage;  // comments
    bool SaveUseHeroMessageLike(std::int32_t nSN);
    bool checkUseHeroMessageLike(std::int32_t nSN) const;
    bool SaveUseHeroMessageAccusation(std::int32_t nSN);
    bool checkUseHeroMessageAccusation(std::int32_t nSN) const;
    std::vector<std::int32_t> lReportHackUser;
    bool SaveReportHackUser(std::int32_t nCSN);
    bool checkReportHackUser(std::int32_t nCSN) const;
    std::vector<std::int32_t> lBossIntroSkipStageIndex, lBossPhaseSkipStageIndex;
    bool SaveBossIntroSkipStageIndex(std::int32_t stage);
    bool checkBossIntroSkipStageIndex(std::int32_t stage) const;
    bool SaveBossPhaseSkipStageIndex(std::int32_t stage);
    bool checkBossPhaseSkipStageIndex(std::int32_t stage) const;

    std::vector<std::int32_t> lOnceQuestAlarmIndex, lDailyQuestAlarmIndex, lWeeklyQuestAlarmIndex;
    OrderedMap<std::int32_t, QuestKeyCount> dChallengeMissionAlarm;  // by quest: the count it was told at
    std::vector<std::int32_t> lGMEventIndicator;
    std::int32_t nGetHeroPieceIndicate = 0;
    std::int32_t nLastGuildPVPMatchStartPopupKey = 0, nLastGuildPVPEndGamePopupKey = 0,
                 nLastGuildPVPCrushPopupKey = 0;  // the war each was last shown in

    // --- Due on the next screen; 0: nothing
    std::int32_t Open_Clear_All_Stage_AreaId = 0, Open_Clear_All_Stage_Star = 0;
    std::int32_t Open_Area_Mode = 0, Open_Next_AreaID = 0, Open_Contents_Mode = 0;
    std::int32_t nWorldMapSoundBGMSkip = 0;  // 1: the music goes on
    LastGuildPVPAttackResultData sLastGuildPVPAttackResultData;

    // --- Choices and marks
    bool bSelectHeroStateMessageMyLangaue = false;
    bool bMainQuestQuickClickMainPage = false;
    std::int32_t nRequestChatFriend = 0;
    std::int32_t nSendChatMessageCount = 0, nSendLastChatMessageTime = 0;
    std::int32_t nSendChatBlockCoolTime = 0;  // server time until which the player may not chat; saved

   private:
    std::int32_t _stageIndex = 0;
  };
  static SelectStageInfo g_SelectStageInfo;
};
