/*
 * Converts hero scores and deck lists from and to text, and lists the fields of the raid records.
 * The records with heroScores share one pair of conversions, so a change of the text format
 * reaches them together.
 */
#include "net/records/BossRaid.h"

#include "engine/base/Format.h"

std::string HeroScores::ConvertToString(const Dictionary& heroScores) {
  std::string text;
  // The '~' closes a pair rather than parting two, so it also stands after the last one. No scores
  // give an empty text.
  for (const auto& [hero, score] : heroScores) text += std::to_string(hero) + '|' + std::to_string(score) + '~';
  return text;
}

HeroScores::Dictionary HeroScores::ConvertToDictionary(const std::string& text) {
  Dictionary heroScores;
  for (const std::string_view part : Split(text, '~')) {
    const auto pair = Split(part, '|');
    std::int32_t hero = 0, score = 0;
    if (pair.size() == 2 && ParseInt(pair[0], hero) && ParseInt(pair[1], score)) heroScores.Add(hero, score);
  }
  return heroScores;
}

std::vector<std::int32_t> BossRaidRankingData::ConvertToList(const std::string& text) {
  std::vector<std::int32_t> numbers;
  std::int32_t number = 0;
  // Parts that are no number are skipped, so "11~x~33~" gives 11 and 33, and 33 moves up to the
  // second place.
  for (const std::string_view part : Split(text, '~'))
    if (ParseInt(part, number)) numbers.push_back(number);
  return numbers;
}

void BossRaidDungeonData::fields(Wire& w) {
  w(nCSN)(nDungeonElement)(nDungeonBestScore).AsText(heroScores, ConvertToString, ConvertToDictionary);
}

void BossRaidRankingData::fields(Wire& w) {
  w(nCSN)(nDungeonElement)(nDungeonBestScore)(Name)(GuildSN)(GuildEmblemType)(GuildName)(nPlayTime)(nPlayDate);
  w.AsText(heroScores, ConvertToString, ConvertToDictionary)(sDeckList);
  // lDeckList is not sent itself but rebuilt from sDeckList, which must have been read before.
  if (w.IsReading()) lDeckList = ConvertToList(sDeckList);
}

void BossRaidResultData::fields(Wire& w) {
  w(nRSN)(tBattleTime)(nCSN)(nDungeonElement)(nDungeonScore);
  w.AsText(heroScores, ConvertToString, ConvertToDictionary)(nRecordTime)(sDeckList);
}

void BossRaidDeckUseData::fields(Wire& w) { w(nHeroID)(UseCount); }

std::int32_t BossRaidDeckUseDatas::GetData(std::int32_t key) const {
  // The base has to be named, because this GetData hides the one of RecordMap.
  const Ptr<BossRaidDeckUseData> use = RecordMap::GetData(key);
  return use ? use->UseCount : 0;
}
