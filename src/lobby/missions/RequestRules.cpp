/*
 * Judges single heroes against a request mission, in two separate ways. HeroValue turns level,
 * awakening, bonus and element into a percentage, with nearly all of its weights read from
 * configuration. checkMinimumCondition answers whether a hero meets the entry condition in the
 * mission's row. Both start from the mission's level, but HeroValue takes it from FormulaLevel and
 * the level conditions take it from ConditionLevel, which can be lower. The one state carried
 * between calls is the list that the caller hands to checkMinimumCondition.
 */
#include "lobby/missions/RequestRules.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "battle/model/InstantHero.h"
#include "data/general/DataMain_Config.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/quest/DataQuest_Request_List.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "net/records/Heroes.h"
#include "net/records/Missions.h"

namespace {
// The values of minimum_condition in the mission's row. The star codes are runs of consecutive
// numbers, and checkMinimumCondition computes the star count from the distance to the start of the
// run, so their spacing matters.
enum MissionCondition {
  HERO_LV_Above = 40101,
  HERO_LV_Below = 40102,
  HERO_LV1_equal = 40103,
  atLeastOneStar = 40111,
  atLeastSixStars = 40116,
  atMostOneStar = 40121,
  atMostSixStars = 40126,
  distinctClasses = 40131,
  distinctElements = 40132,
  HERO_EQUAL_Element = 40141
};

float MissionTuning(const std::string& key) {
  return static_cast<float>(DataMain_Config::GetConfigValue("c_request_" + key));
}

/// In training it is the weak who gain.
float ValueByLevel(const HeroData& hero, std::int32_t level, bool isTraining) {
  // Training missions read their own set of weights: "basic" becomes c_request_fomulaEXP_basic
  // instead of c_request_fomula_basic.
  const auto term = [isTraining](const char* name) {
    return MissionTuning((isTraining ? "fomulaEXP_" : "fomula_") + std::string(name));
  };
  // Turns both level terms around. For a level 30 mission a level 33 hero gets 3 times lv_high
  // added, but subtracted in training. A level 27 hero loses 3 times lv_low, or gains it in
  // training; lv_minimum caps how many missing levels count.
  const float sign = isTraining ? -1 : 1;
  float value = term("basic");
  if (hero.Level == level)
    value += term("lv_same");
  else if (hero.Level > level)
    value += sign * float(hero.Level - level) * term("lv_high");
  else
    value -= sign * float(std::min(level - hero.Level, std::int32_t(term("lv_minimum")))) * term("lv_low");
  return hero.Awaken > 0 ? value + term("awaken") : value;
}
}  // namespace

std::int32_t RequestRules::FormulaLevel(const RequestMissionData& mission) {
  // Applies to missions with an upper level limit only: one of level 5 is reckoned as level 20,
  // one of level 35 stays at 35.
  constexpr std::int32_t lowestLimit = 20;
  const bool isUpperLimit = mission.sRequestBaseData->excelData.minimum_condition == HERO_LV_Below;
  return isUpperLimit ? std::max(mission.nRequestLv, lowestLimit) : mission.nRequestLv;
}

std::int32_t RequestRules::ConditionLevel(const RequestMissionData& mission) {
  // A ceiling for the level conditions; zero or less switches it off. With a ceiling of 50, a
  // level 60 mission asks for level 50 while HeroValue still measures against 60.
  const std::int32_t highest = DataMain_Config::GetConfigInt("c_request_minimum_lv_max");
  return highest > 0 ? std::min(FormulaLevel(mission), highest) : FormulaLevel(mission);
}

std::int32_t RequestRules::HeroValue(const RequestMissionData& mission, const HeroData& hero) {
  using enum _tagRequestMissionBonusType;
  const auto base = DataHero_HeroBase::Instance()->GetResource(hero.HeroID);
  // A hero without a base row still counts with the lowest value, whereas checkMinimumCondition
  // turns it down.
  if (!base) return 1;
  const stDataQuest_Request_List& row = mission.sRequestBaseData->excelData;
  const auto bonus = _tagRequestMissionBonusType(row.bonus_type);
  // aBonusDeckID holds class numbers or hero numbers, depending on the bonus type. Ids of zero or
  // less never match, so empty entries can't grant a bonus.
  const auto isNamed = [&](std::int32_t id) { return id > 0 && std::ranges::count(mission.aBonusDeckID, id) > 0; };
  const bool isBonusHero = (bonus == HEROBOOK || bonus == HERO) && isNamed(hero.HeroID);
  float value = ValueByLevel(hero, FormulaLevel(mission), bonus == HERO_EXP);
  if (bonus == CLASS && isNamed(base->excelData.classtype)) value += MissionTuning("fomula_bonus_class");
  if (isBonusHero) value += MissionTuning("fomula_bonus_hero");

  // The bonuses above are added before the factors below multiply, so element and slot scale them
  // too. A bonus hero gets the good element factor whatever its element is.
  const auto relation = UtilFunction::GetCommonElementRelationType(base->heroElementType, eHeroElement(row.elemental));
  value *= MissionTuning(isBonusHero || relation == ElementRelationType::ADVANTAGEOUS ? "fomula_element_good"
                         : relation == ElementRelationType::PENALTY                   ? "fomula_element_bad"
                                                                                      : "fomula_element_equal");
  value *= row.slot_correction;
  if (row.emergency_time > 0) value *= MissionTuning("emergency_chance_decrease");
  // Rounds down first, then limits: 37.9 gives 37, 0.4 gives 1 and 140 gives 100.
  return std::int32_t(std::clamp(std::floor(value), 1.f, 100.f));
}

bool RequestRules::checkMinimumCondition(const RequestMissionData& mission, const HeroData& hero,
                                         std::vector<std::int32_t>& listHeroCondition) {
  const auto base = DataHero_HeroBase::Instance()->GetResource(hero.HeroID);
  if (!base) return false;
  const stDataQuest_Request_List& row = mission.sRequestBaseData->excelData;
  const std::int32_t code = row.minimum_condition;
  // Tells whether this class or element is new to the party and records it if so. The list must
  // start empty for each party and each hero be asked about once, since a second question about
  // the same hero finds its own entry and fails.
  const auto isFirstOf = [&](std::int32_t kind) {
    if (std::ranges::count(listHeroCondition, kind) > 0) return false;
    listHeroCondition.push_back(kind);
    return true;
  };
  // 40111 needs more than 0 stars, so at least one; 40116 needs more than 5, so at least six.
  if (code >= atLeastOneStar && code <= atLeastSixStars) return hero.StarGrade > code - atLeastOneStar;
  // 40121 allows 1 star at most, 40126 allows 6.
  if (code >= atMostOneStar && code <= atMostSixStars) return hero.StarGrade <= code - atMostOneStar + 1;
  switch (code) {
    case HERO_LV_Above: return hero.Level >= ConditionLevel(mission);
    case HERO_LV_Below: return hero.Level <= ConditionLevel(mission);
    case HERO_LV1_equal: return hero.Level == 1;
    case distinctClasses: return isFirstOf(base->excelData.classtype);
    case distinctElements: return isFirstOf(base->excelData.elenemt);
    case HERO_EQUAL_Element: return base->excelData.elenemt == row.elemental;
    // An unknown code admits nobody, and the log names the request to look up.
    default:
      Log::Warning(
          Format("*** Error checkMinimumCondition(), request_id = {0}, minimum_condition = {1}", row.request_id, code));
      return false;
  }
}
