/*
 * Adds up what costumes give to a hero, and finds the costumes of other players' heroes. The sum
 * goes from each costume to its options, and from an option's effect name through a table to the
 * field that it raises. The search tries the session's lists in a fixed order and returns the
 * first entry for the hero. Neither keeps anything between calls.
 */
#include "cards/rules/CostumeStats.h"

#include <string_view>

#include "data/hero/DataHero_Costume.h"
#include "data/hero/DataHero_Costume_Option.h"
#include "net/records/Arena.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;

namespace {
// Ties an effect's name to the field that it adds to. The names must match the option table
// exactly; an effect that isn't listed here adds nothing.
constexpr struct {
  std::string_view effect;
  std::int32_t HeroCostumeStat::* stat;
} stats[] = {{"H_maxhp_up_add", &HeroCostumeStat::nCostumeHP},
             {"H_atk_up_add", &HeroCostumeStat::nCostumeAtk},
             {"H_def_up_add", &HeroCostumeStat::nCostumeDef},
             {"H_spd_up_add", &HeroCostumeStat::nCostumeSpeed},
             {"H_cri_up_add", &HeroCostumeStat::nCostumeCriticalRate},
             {"H_cri_dmg_up_add", &HeroCostumeStat::nCostumeCriticalDamage},
             {"H_acc_up_add", &HeroCostumeStat::nCostumeAccuracy},
             {"H_res_up_add", &HeroCostumeStat::nCostumeResistance},
             {"State_vampire", &HeroCostumeStat::nCostumeVampire},
             {"State_revenge", &HeroCostumeStat::nCostumeRevenge}};

/// The level comes from the server: one that the table doesn't have adds nothing.
void Add(HeroCostumeStat& sum, const DataHero_Costume_OptionRow& option, std::int32_t level) {
  const auto& values = option.lLevelupOptionValue;
  // Both ends of the range are valid levels. The test has to come before `values[level]` is read.
  if (level < values.first || level > values.last) return;
  for (const auto& [effect, stat] : stats)
    if (effect == option.excelData.costume_option_system_efx) sum.*stat += values[level];
}
}  // namespace

HeroCostumeStat UtilFunction::GetHeroCostumeStat(const Ptr<HeroCostumeDatas>& dHeroCostumeDatas) {
  HeroCostumeStat sum;
  if (!dHeroCostumeDatas) return sum;
  for (const auto& [id, worn] : dHeroCostumeDatas->Datas) {
    const auto costume = DataHero_Costume::Instance()->GetResource(worn->HeroCostume);
    if (!costume) continue;
    // Option ids of 0 or less are skipped without a lookup. Options with the same effect add up,
    // within one costume and across several.
    for (const std::int32_t optionID : costume->lOptionID)
      if (const auto option = optionID > 0 ? DataHero_Costume_Option::Instance()->GetResource(optionID) : nullptr)
        Add(sum, *option, worn->CostumeLevel);
  }
  return sum;
}

Ptr<HeroCostumeDatas> UtilFunction::GetHeroCostumeDatasByCSN(std::int32_t nCSN, std::int32_t HeroID) {
  // Passes a list on only if it belongs to the player asked for. The list is read at once, so it
  // must exist even when it holds nothing.
  const auto ownedBy = [nCSN](const Ptr<HeroCostumeListDatas>& costumes) {
    return costumes->CSN == nCSN ? costumes : nullptr;
  };
  const Ptr<ArenaMatchUserData> match = UserData::sArenaMatchUserDatas->GetData(nCSN);
  const Ptr<ArenaMatchUserData>& opponent = UserData::sCurrentBattleMatchUserData;
  // All five candidates are worked out before the first is tried, so the current opponent's record
  // must exist even if an earlier list has the hero. A list of the right player that lacks this
  // hero doesn't end the search.
  for (const Ptr<HeroCostumeListDatas>& costumes :
       {ownedBy(UserData::dOtherGuildPVPHeroCostumeListDatas), ownedBy(UserData::dHelpFriendHeroCostumeListDatas),
        match ? match->sHeroCostumeListDatas : nullptr,
        opponent->nDefenderCSN == nCSN ? opponent->sHeroCostumeListDatas : nullptr,
        ownedBy(UserData::dOtherHeroCostumeListDatas)})
    if (const Ptr<HeroCostumeDatas> found = costumes ? costumes->GetData(HeroID) : nullptr) return found;
  return {};
}
