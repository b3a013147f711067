#pragma once

#include <cstdint>

#include "engine/base/Value.h"

struct BattleResultData;
struct HeroDatas;
struct ListInventoryDatas;
struct StageClearGrade;
enum class _tagGAME_RESULT_TYPE : std::int32_t;

// What the result popups are opened with: `data.As<BattleResultPayload>()`. The records within are the battle's own,
// never empty, and outlive it.

/// "KxGamePopup_BattleResult": stages, dungeons, the tower and the arena.
struct BattleResultPayload {
  Ptr<BattleResultData> sBattleResultData;  // as the server has answered
  Ptr<ListInventoryDatas> lListIngameDropRewardDatas, lListStageResultRewardDatas;
  Ptr<HeroDatas> dAddHeroDatas;
  Ptr<ListInventoryDatas> lListFirstClearRewardDatas;  // in the arena: the reward box
  Ptr<HeroDatas> dFirstClearRewardAddHeroDatas;
  Ptr<StageClearGrade> sStageClearGrade;
  bool bLevelUp = false;            // of the player
  bool bStageMissionClear = false;  // the stage has more stars than before
  std::int32_t nRewardArenaStar = 0;
};

/// "KxGamePopup_Guild_Dungeon_BattleResult"
struct GuildDungeonResultPayload {
  Ptr<BattleResultData> sBattleResultData;
  Ptr<ListInventoryDatas> lListStageResultRewardDatas, lListFirstClearRewardDatas;
  bool bNewRecord = false, bEndGuildDungeon = false;
};

/// "KxGamePopup_GuildPVP_Result"
struct GuildPVPResultPayload {
  _tagGAME_RESULT_TYPE eResult{};
  std::int32_t nGetDamagedGuildPVPScore = 0, nGetWinGuildPVPScore = 0;
  Ptr<ListInventoryDatas> lBreakRewards, lDamageRewards;
  std::int32_t nDamagedPecent = 0;
};

/// "KxGamePopup_BossRaid_BattleResult"
struct BossRaidResultPayload {
  Ptr<BattleResultData> sBattleResultData;  // of a practice fight: only its stage
  Ptr<ListInventoryDatas> lListStageResultRewardDatas;
};
