#pragma once

#include "data/table/MultiKeyDictionary.h"
#include "net/records/BattleResult.h"
#include "net/records/Decks.h"
#include "net/records/HeroBook.h"
#include "net/records/Heroes.h"
#include "net/wire/Record.h"

struct DataHero_HeroBaseRow;
struct DataStage_Arena_Rank_RewardRow;

enum class _tagARENA_REVENGE_STATUS : std::uint8_t { NONE, WIN, LOSE };

/// A player's state in the arena: this season, the one before, and the best.
struct ArenaData : Record<ArenaData> {
  std::int32_t nAttackStage = 0;
  std::int32_t nRemainResetTime = 0;  // server time of the next opponents
  std::int32_t nAttackSuccessCount = 0, nPrevAttackSuccessCount = 0, nBestAttackSuccessCount = 0, nAttackFailCount = 0,
               nPrevAttackFailCount = 0, nBestAttackFailCount = 0, nDefenseSuccessCount = 0,
               nPrevDefenseSuccessCount = 0, nBestDefenseSuccessCount = 0, nDefenseFailCount = 0,
               nPrevDefenseFailCount = 0, nBestDefenseFailCount = 0, nArenaPoint = 0, nPrevArenaPoint = 0,
               nBestArenaPoint = 0, nBufferDefenseArenaPoint = 0, nRanking = 0, nPrevArenaRanking = 0,
               nBestArenaRanking = 0, nWeekRewardArenaPoint = 0, nSeason = 0, nMasterGradeRatio = 1000,
               nPrevMasterGradeRatio = 1000, nBestMasterGradeRatio = 1000, nArenaStar = 0;

  Ptr<const DataStage_Arena_Rank_RewardRow> _findArenaRankReward;  // the grade that the points have reached
  std::int32_t _nArenaRankIndex = 0;                               // its number

  void FindBaseData();

  void fields(Wire& w);
};

struct GuardTowerData : Record<GuardTowerData> {
  std::int32_t GuardTowerDataIndex = 0, Level = 0;

  void fields(Wire& w);
};

struct GuardTowerDatas : RecordMap<GuardTowerDatas, GuardTowerData, &GuardTowerData::GuardTowerDataIndex> {
  std::int32_t GetTotalLevel() const;
};

/// An opponent.
struct ArenaMatchUserData : Record<ArenaMatchUserData> {
  std::int32_t nSN = 0;
  std::int32_t nIsNPC = 0;  // 1 or more: a deck of the tables, its row in nDefenderCSN
  std::int32_t nAttackerCSN = 0, nDefenderCSN = 0, nUserArenaSN = 0;
  std::int32_t nMatchSlot = 0;  // its place in the list
  std::string sUserName;
  std::int32_t nPlayerExp = 0, nArenaPoint = 0, nMasterGradeRatio = 0, nAttackSuccessCount = 0, nAttackFailCount = 0,
               nDefenseSuccessCount = 0, nDefenseFailCount = 0, nRewardArenaStar = 0;
  std::int32_t isAlive = 0;  // 1 or more: not beaten yet
  Ptr<GuardTowerDatas> mGuardTowerData = Make<GuardTowerDatas>();
  Ptr<HeroDatas> mHeroDatas = Make<HeroDatas>();
  Ptr<DeckData> sDeckList = Make<DeckData>();
  Ptr<HeroAccountStat> sHeroAccountStat = Make<HeroAccountStat>();
  Ptr<HeroCostumeListDatas> sHeroCostumeListDatas = Make<HeroCostumeListDatas>();

  std::int32_t _NPC_Reward_Count = 0;

  void FindBaseData();

  void fields(Wire& w);
};

struct ArenaMatchUserDatas : RecordMap<ArenaMatchUserDatas, ArenaMatchUserData> {};

/// A battle by or against the player.
struct ArenaResultData : Record<ArenaResultData> {
  std::int32_t nRSN = 0;
  std::int32_t tBattleTime = 0;  // server time
  _tagGAME_RESULT_TYPE eResult{};
  std::int32_t nAttackerCSN = 0;
  std::string sAttackerName;
  std::int32_t nAttackerPlayerExp = 0, nAttackerArenaPoint = 0, nAttackerGetPoint = 0, nAttackerHeroIndex = 0,
               nAttackerMasterGradeRatio = 0, nDefenderCSN = 0;
  std::string sDefenderName;
  std::int32_t nDefenderPlayerExp = 0, nDefenderArenaPoint = 0, nDefenderGetPoint = 0;
  _tagARENA_REVENGE_STATUS eRevengeStatus{};
  std::int32_t nRewardArenaStar = 0;
  std::array<std::int32_t, 4> nAttackerHeroID{};

  Ptr<const DataHero_HeroBaseRow> _heroBaseData;  // of nAttackerHeroIndex, or none
  std::int32_t _attackerPlayerLevel = 0;

  void FindBaseData();

  void fields(Wire& w);
};

struct ArenaResultDatas : RecordMap<ArenaResultDatas, ArenaResultData> {};

/// A battle of the arena in numbers: of the player's side [0] and of the opponent's [1]. Never sent.
struct ArenaReportData {
  std::array<std::int32_t, 2> aUseTurnCount{}, aHitBuffCount{}, aMutilHitCount{}, aRemainHeroCount{};
  std::array<float, 2> aRemainHPPecent{};  // 0 to 1
  std::array<std::int32_t, 2> aMVPHeroHSN{}, aGetArenaPoint{};
  _tagGAME_RESULT_TYPE eResult = _tagGAME_RESULT_TYPE::LOSE;
  std::int32_t nAddDefenseBuffArenaPoint = 0;
  MultiKeyDictionary<std::int32_t, std::int32_t, std::int32_t> mDamageHeroHSN;  // by side and HSN
};
