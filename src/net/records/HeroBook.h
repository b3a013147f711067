#pragma once

#include "net/wire/Record.h"

struct HeroData;
struct HeroDatas;

/// The best that a kind of hero ever reached.
struct HeroBookData : Record<HeroBookData> {
  std::int32_t HeroID = 0, Awaken = 0, HighGrade = 0, HighLevel = 1, SkillUpCount = 0;

  void fields(Wire& w);
};

struct HeroBookDatas : RecordMap<HeroBookDatas, HeroBookData, &HeroBookData::HeroID> {
  /// Takes over what the hero has reached beyond its entry.
  void UpdateHeroBookData(const HeroData& sHeroData);
  void UpdateHeroBookDatas(const HeroDatas& dHeroDatas);
};

struct HeroCollectionQuestData : Record<HeroCollectionQuestData> {
  std::int32_t nCollectionID = 0;
  std::array<std::int32_t, 6> aComplete{};  // above 0: this step is done

  void fields(Wire& w);
};

struct HeroCollectionQuestDatas
    : RecordMap<HeroCollectionQuestDatas, HeroCollectionQuestData, &HeroCollectionQuestData::nCollectionID> {};

struct HeroCostumeData : Record<HeroCostumeData> {
  std::int32_t HeroCostume = 0, HeroID = 0, CostumeLevel = 0;

  void fields(Wire& w);
};

/// The costumes of one kind of hero.
struct HeroCostumeDatas : RecordMap<HeroCostumeDatas, HeroCostumeData, &HeroCostumeData::HeroCostume> {};

/// A player's costumes, by the hero's id.
struct HeroCostumeListDatas : RecordMap<HeroCostumeListDatas, HeroCostumeDatas> {
  std::int32_t CSN = 0;

  Ptr<HeroCostumeData> GetDatabyCostumeID(std::int32_t nHeroID, std::int32_t nCostumeID) const;
  /// Adds a costume, or all of one kind of hero.
  void SetData(const Ptr<HeroCostumeData>& sData);
  void SetDatas(const HeroCostumeDatas& dDatas);

  void fields(Wire& w);
};

/// What a player's account adds to each of the player's heroes.
struct HeroAccountStat : Record<HeroAccountStat> {
  std::int32_t nCSN = 0, nAccountAtk = 0, nAccountDef = 0, nAccountHP = 0, nAccountSpeed = 0,
               nAccountCriticalDamage = 0;

  void fields(Wire& w);
};

struct HeroAccountStats : RecordMap<HeroAccountStats, HeroAccountStat, &HeroAccountStat::nCSN> {
  /// One that adds nothing, and isn't kept, for a player not known.
  Ptr<HeroAccountStat> GetData(std::int32_t key) const;
  /// Keeps a copy.
  void SetData(const Ptr<HeroAccountStat>& sData);
};

/// What costumes add to one kind of hero. Never sent.
struct HeroCostumeStat {
  std::int32_t nHeroID = 0;
  std::int32_t nCostumeAtk = 0, nCostumeDef = 0, nCostumeHP = 0, nCostumeSpeed = 0, nCostumeCriticalRate = 0,
               nCostumeCriticalDamage = 0, nCostumeAccuracy = 0, nCostumeResistance = 0, nCostumeRevenge = 0,
               nCostumeVampire = 0;

  void ClearCostumeStat() { *this = {.nHeroID = nHeroID}; }  // uncalled
};
