#pragma once

#include "net/records/Decks.h"
#include "net/records/GuildWarMembers.h"
#include "net/wire/Record.h"

/// There is no 2.
enum class _tagGAME_RESULT_TYPE : std::int32_t { LOSE = 0, WIN = 1, DRAW = 3 };

/// A unit at the end of a battle.
struct EndGameHeroUnitData : Record<EndGameHeroUnitData> {
  std::int32_t nHSN = 0;  // of a stage's enemy: its place on the map
  std::int32_t nUnitIndex = 0, nUnitLevel = 0, nUnitExp = 0, nUnitStarGrade = 0;
  std::int32_t nLeader = 0;  // 1: in the player's first slot
  std::int32_t nStartHP = 0, nEndHP = 0;
  std::int32_t nFriendCSN = 0;  // who lent the hero, 0: nobody
  std::int32_t nFriendHSN = 0;

  void fields(Wire& w);
};

struct EndGameHeroUnitDatas : Record<EndGameHeroUnitDatas> {
  std::array<EndGameHeroUnitData, 6> aUnitDatas{};  // by slot; all zero: no unit

  void fields(Wire& w) { w(aUnitDatas); }
};

/// The outcome of a battle, as the client tells it and as the server sends it back.
struct BattleResultData : Record<BattleResultData> {
  std::int32_t nStageIndex = 0;
  _tagGAME_RESULT_TYPE eResult{};
  std::int32_t nTurn = 0;  // turns that were left
  std::int32_t nRID = 0;
  Ptr<EndGameHeroUnitDatas> aMyHeroData = Make<EndGameHeroUnitDatas>();
  Ptr<EndGameHeroUnitDatas> aMonsterHeroData = Make<EndGameHeroUnitDatas>();
  std::int32_t nGetMonsterRewardExp = 0, nGetMonsterRewardSilver = 0, nMyUseTurnCount = 0, nMonsterUseTurnCount = 0,
               nMyTotalDamaged = 0, nMonsterTotalDamaged = 0;
  std::int32_t nMaxDamageHeroID = 0;  // who dealt the largest single hit
  std::int32_t nMaxDamage = 0, nMaxDamageSkillID = 0, nPlayerExp = 0, nMonsterExp = 0, nRound = 0;
  std::int32_t nStartInGameGMTime = 0;  // server time of the start
  std::int32_t nGMTime = 0;             // server time of sending
  std::int32_t nRecordStartTime = 0;    // ticks of the device, in milliseconds
  std::int32_t nRecordEndTime = 0;      // the same
  std::int32_t nPlayerTotalAtk = 0, nPlayerTotalDef = 0, nPlayerTotalTurnValue = 0, nPlayerTotalMoveRange = 0,
               nPlayerTotalHP = 0, nMonsterTotalAtk = 0, nMonsterTotalDef = 0, nMonsterTotalTurnValue = 0,
               nMonsterTotalMoveRange = 0, nMonsterTotalHP = 0, nIsRepeatWar = 0;

  std::int32_t nAreaIndex = 0;
  std::int32_t nPrevUserExp = 0;  // before the rewards
  Ptr<GuildPVPTowerData> sPlayerGuildTower1 = Make<GuildPVPTowerData>();
  Ptr<GuildPVPTowerData> sMonsterGuildTower1 = Make<GuildPVPTowerData>();
  Ptr<GuildPVPTowerData> sMonsterGuildTower2 = Make<GuildPVPTowerData>();

  void fields(Wire& w);
};

/// An enemy of a stage.
struct HeroUnitData : Record<HeroUnitData> {
  std::int32_t nUnitIndex = 0;
  std::int32_t nUnitRespawnPos = 0;  // 0: no unit
  std::int32_t nUnitLevel = 0, nUnitStarGrade = 0;
  std::int32_t nCorrectionHP = 100;  // percent
  std::int32_t nCorrectionAtk = 100, nCorrectionDef = 100, nUnitAI = 0;
  std::int32_t nLeader = 0;  // 1 or more: the leader or boss
  std::int32_t nAwaken = 0;

  void ClearData() { *this = {}; }

  void fields(Wire& w);
};

struct HeroUnitDatas : Record<HeroUnitDatas> {
  std::array<HeroUnitData, 6> aUnitDatas{};

  void fields(Wire& w) { w(aUnitDatas); }
};

/// The battle under way, to go on with after a crash.
struct LastBattleData : Record<LastBattleData> {
  std::int32_t StageIndex = 0;  // 0: none
  std::int32_t DungeonSN = 0;
  Ptr<DeckData> sLastDeckData = Make<DeckData>();
  std::int32_t RewardCrystal = 0;  // that enemies may still drop
  std::int32_t RewardAP = 0;       // the same
  std::int32_t nParam1 = 0;

  bool isContinueGame = false;  // the battle fought now is this one, resumed

  void ClearData() { *this = {}; }

  void fields(Wire& w);
};
