/*
 * Keeps a player's hero book, costumes and account bonuses. Book entries grow out of the heroes
 * passed in, costumes sit in a map of maps by hero and then by costume, and bonuses are copied on
 * their way in.
 */
#include "net/records/HeroBook.h"

#include <algorithm>

#include "net/records/Heroes.h"

void HeroBookData::fields(Wire& w) { w(HeroID)(Awaken)(HighGrade)(HighLevel)(SkillUpCount); }

void HeroBookDatas::UpdateHeroBookData(const HeroData& sHeroData) {
  const std::int32_t id = sHeroData.HeroID;
  Ptr<HeroBookData> entry = GetData(id);
  if (!entry) {
    // An id below 1 names no hero and gets no entry.
    if (id < 1) return;
    entry = Make<HeroBookData>();
    entry->HeroID = id;
    entry->HighLevel = sHeroData.Level;
    SetData(entry);
  }
  std::int32_t skillUps = 0;  // the last digit of a skill's id tells its level
  // Skill ids ending in 3, 5 and 1 add up to 9.
  for (const std::int32_t skill : sHeroData.SkillID) skillUps += skill % 10;
  // Each value keeps its own maximum and never falls, so one entry may join the level of one hero
  // with the grade of another of the same id.
  entry->HighLevel = std::max(entry->HighLevel, sHeroData.Level);
  entry->HighGrade = std::max(entry->HighGrade, sHeroData.StarGrade);
  entry->SkillUpCount = std::max(entry->SkillUpCount, skillUps);
  entry->Awaken = std::max(entry->Awaken, sHeroData.Awaken);
}

void HeroBookDatas::UpdateHeroBookDatas(const HeroDatas& dHeroDatas) {
  for (const auto& [hsn, hero] : dHeroDatas.Datas) UpdateHeroBookData(*hero);
}

void HeroCollectionQuestData::fields(Wire& w) { w(nCollectionID)(aComplete); }

void HeroCostumeData::fields(Wire& w) { w(HeroCostume)(HeroID)(CostumeLevel); }

Ptr<HeroCostumeData> HeroCostumeListDatas::GetDatabyCostumeID(std::int32_t nHeroID, std::int32_t nCostumeID) const {
  const Ptr<HeroCostumeDatas> ofHero = GetData(nHeroID);
  return ofHero ? ofHero->GetData(nCostumeID) : nullptr;
}

void HeroCostumeListDatas::SetData(const Ptr<HeroCostumeData>& sData) {
  // A reference into the outer map, so a hero's first costume also stores the new inner map.
  Ptr<HeroCostumeDatas>& ofHero = Datas[sData->HeroID];
  if (!ofHero) ofHero = Make<HeroCostumeDatas>();
  ofHero->SetData(sData);
}

void HeroCostumeListDatas::SetDatas(const HeroCostumeDatas& dDatas) {
  // SetData writes to the inner maps, and doing so to the very map being walked could upset the
  // loop.
  const auto costumes = dDatas.Datas;  // which may be one of these
  for (const auto& [id, costume] : costumes) SetData(costume);
}

// Own fields instead of the base's, because CSN goes ahead of the map.
void HeroCostumeListDatas::fields(Wire& w) { w(CSN)(Datas); }

Ptr<HeroAccountStat> HeroAccountStats::GetData(std::int32_t key) const {
  const Ptr<HeroAccountStat> stat = RecordMap::GetData(key);
  // Callers get a record even for an unknown key, but changes to that one are lost.
  return stat ? stat : Make<HeroAccountStat>();
}

void HeroAccountStats::SetData(const Ptr<HeroAccountStat>& sData) {
  // The clone keeps later changes to the caller's record out of the map. An nCSN below 1 is
  // ignored.
  if (sData->nCSN > 0) RecordMap::SetData(UtilFunction::FieldDeepClone(sData));
}

void HeroAccountStat::fields(Wire& w) {
  w(nCSN)(nAccountAtk)(nAccountDef)(nAccountHP)(nAccountSpeed)(nAccountCriticalDamage);
}
