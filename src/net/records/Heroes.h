#pragma once

#include "net/Record.h"
#include "net/records/Runes.h"

struct HeroData : Record<HeroData> {
  std::int32_t UserCSN = 0, HSN = 0, HeroID = 0, StarGrade = 1, Exp = 0, Level = 0, Awaken = 0;
  std::int32_t Lock = 0;  // 1: locked
  std::int32_t isNewGet = 0;
  std::int32_t HeroCostume = 0;                   // 0 plain, 1 awakened, else a costume
  std::int32_t RequestMissionStatus = 0;          // above 0: away on a request mission
  std::array<std::int32_t, 4> SkillID{};          // 0: none
  Ptr<RuneDatas> dRuneDatas = Make<RuneDatas>();  // by slot, 1 to 6

  bool isNewItem = false, isLevelUp = false;  // marked when it is stored

  void fields(Wire& w);
};

struct HeroDatas : RecordMap<HeroDatas, HeroData, &HeroData::HSN> {};
