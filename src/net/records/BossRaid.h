#pragma once

#include "net/wire/Record.h"

/// What heroes scored in a raid, by their ids. Travels as "1021|5400~1033|120~".
struct HeroScores {
  using Dictionary = OrderedMap<std::int32_t, std::int32_t>;
  Dictionary heroScores;

  static std::string ConvertToString(const Dictionary& heroScores);
  static Dictionary ConvertToDictionary(const std::string& text);  // skips what is no pair; the first of a hero counts
};

/// The player's best against the boss of an element.
struct BossRaidDungeonData : Record<BossRaidDungeonData>, HeroScores {
  std::int32_t nCSN = 0, nDungeonElement = 0, nDungeonBestScore = 0;

  void fields(Wire& w);
};

struct BossRaidDungeonDatas
    : RecordMap<BossRaidDungeonDatas, BossRaidDungeonData, &BossRaidDungeonData::nDungeonElement> {};

struct BossRaidRankingData : Record<BossRaidRankingData>, HeroScores {
  std::int32_t nCSN = 0, nDungeonElement = 0, nDungeonBestScore = 0;
  std::string Name;
  std::int32_t GuildSN = 0, GuildEmblemType = 101;
  std::string GuildName;
  std::int32_t nPlayTime = 0, nPlayDate = 0;

  std::string sDeckList;                // "11~22~33~"
  std::vector<std::int32_t> lDeckList;  // the same as numbers
  std::array<std::int32_t, 6> aSlotHeroHSN{};

  static std::vector<std::int32_t> ConvertToList(const std::string& text);

  void fields(Wire& w);
};

struct BossRaidRankingDatas : RecordMap<BossRaidRankingDatas, BossRaidRankingData, &BossRaidRankingData::nCSN> {};

struct BossRaidResultData : Record<BossRaidResultData>, HeroScores {
  std::int32_t nRSN = 0, tBattleTime = 0, nCSN = 0, nDungeonElement = 0, nDungeonScore = 0;
  std::int32_t nRecordTime = 0;  // milliseconds
  std::string sDeckList;         // "1234~5678~"

  void fields(Wire& w);
};

struct BossRaidResultDatas : RecordMap<BossRaidResultDatas, BossRaidResultData> {};

struct BossRaidDeckUseData : Record<BossRaidDeckUseData> {
  std::int32_t nHeroID = 0;
  std::int32_t UseCount = 0;  // 1 or more: the hero has fought in a raid

  void fields(Wire& w);
};

struct BossRaidDeckUseDatas : RecordMap<BossRaidDeckUseDatas, BossRaidDeckUseData, &BossRaidDeckUseData::nHeroID> {
  std::int32_t GetData(std::int32_t key) const;  // how often, 0 for a hero that isn't there
};
