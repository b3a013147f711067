#pragma once

#include "net/Record.h"

/// The best that a kind of hero ever reached.
struct HeroBookData : Record<HeroBookData> {
  std::int32_t HeroID = 0, Awaken = 0, HighGrade = 0, HighLevel = 1, SkillUpCount = 0;

  void fields(Wire& w);
};

struct HeroBookDatas : RecordMap<HeroBookDatas, HeroBookData, &HeroBookData::HeroID> {};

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

  void fields(Wire& w);
};

/// What a player's account adds to each of the player's heroes.
struct HeroAccountStat : Record<HeroAccountStat> {
  std::int32_t nCSN = 0, nAccountAtk = 0, nAccountDef = 0, nAccountHP = 0, nAccountSpeed = 0,
               nAccountCriticalDamage = 0;

  void fields(Wire& w);
};

struct HeroAccountStats : RecordMap<HeroAccountStats, HeroAccountStat, &HeroAccountStat::nCSN> {};

/// What costumes add to one kind of hero. Never sent.
struct HeroCostumeStat {
  std::int32_t nHeroID = 0;
  std::int32_t nCostumeAtk = 0, nCostumeDef = 0, nCostumeHP = 0, nCostumeSpeed = 0, nCostumeCriticalRate = 0,
               nCostumeCriticalDamage = 0, nCostumeAccuracy = 0, nCostumeResistance = 0, nCostumeRevenge = 0,
               nCostumeVampire = 0;

  void ClearCostumeStat() { *this = {.nHeroID = nHeroID}; }
};
