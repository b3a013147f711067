// Monsters that a skill calls onto the board.
#include <algorithm>
#include <limits>

#include "battle/flow/teams/TeamBuilder.h"
#include "battle/model/BattleView.h"
#include "battle/model/InstantHero.h"
#include "battle/model/MapManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/view/scene/effects/SkillEffectManager.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "net/records/BattleResult.h"
#include "net/records/Heroes.h"
#include "ui/stack/RvSceneManager.h"

namespace {
/// How many monsters an effect of a skill calls.
std::int32_t SummonsOf(const stCheckSystemEffect& entry) {
  // An "Instant_summon" counts at least once: a target number of 0 calls one monster, 3 calls
  // three. Other effects count 0, which makes the loop in CreateSummonMonster pass over them.
  const stSystemEffect& effect = *entry.sSystemEffect;
  return effect.SystemEffectID == "Instant_summon" ? std::max(1, effect.SystemEffectTargetNumber) : 0;
}

/// How many may be alive at once.
std::int32_t SummonLimitOf(const DataHero_SkillBaseRow& skill) {
  // Looks only at the second pre-act effect. Without a limit the largest int32 is returned, so
  // callers can subtract and compare without a special case.
  const bool hasLimit = skill.excelData.pre_act_system_efx[1] == "State_summon_unlimit";
  return hasLimit ? skill.excelData.pre_act_system_efx_param1[1] : std::numeric_limits<std::int32_t>::max();
}

/// Takes one of the free tiles. False: the tables have no such monster.
bool Summon(PlayerManager& units, std::int32_t heroID, std::int32_t level, HexList& freeTiles) {
  constexpr const char* creator = "CreateSummonMonster";
  const TeamBuilder teams(units);
  const auto row = DataHero_HeroBase::Instance()->GetResource(heroID);
  if (!row) {
    TeamBuilder::Warn(creator, "#21 no data heroIndex", heroID);
    return false;
  }
  // The count rises only after a successful summon, so a failed try leaves its slot to the next
  // one. GetLiveSummonHeroCount knows these units by their slots.
  const std::int32_t slot = firstSummonSlot + units.m_nCreateSummonMonsterCount;
  const Ptr<HeroData> hero = TeamBuilder::NewMonster(*row, slot, std::max(1, level));
  const Object* const model = TeamBuilder::ModelOf(*hero, *row, creator);
  if (!model) return false;

  PlayerBase* const unit = teams.Instantiate(model, nullptr);
  // Needs at least one free tile, or the remainder would divide by zero. The seed belongs to the
  // unit, so the unit is made first, without a tile. A seed of -7 with 5 tiles gives 7 % 5, index
  // 2.
  const auto place = freeTiles.begin() + std::abs(unit->GetRandomSeed(_tagRT::Extra_1)) % std::ssize(freeTiles);
  // Copied before erase makes the iterator invalid, and set before Enlist, which stands the unit
  // on m_sCurHex.
  const Ref<Hex> tile = unit->m_sCurHex = unit->m_sBeforeMoveHex = *place;
  freeTiles.erase(place);
  HeroUnitData placement;
  placement.nUnitIndex = heroID;
  placement.nUnitLevel = level;
  if (!teams.Enlist(unit, hero, false, TeamBuilder::Side::Enemy, slot, &placement)) return false;
  unit->m_nMonsterRewardExp = unit->m_nMonsterRewardSilver = 0;
  TeamBuilder::KeepStartStats(*unit);
  unit->UnitAnimation(UnitAniType::IDLE);
  View().UnitAdded(*unit);
  if (const Ref<SkillEffectManager> effects = SkillEffectManager::GetInstance())
    effects->SummonSKillEffect("Ef_Summon_Monster", tile);
  ++units.m_nCreateSummonMonsterCount;
  return true;
}
}  // namespace

std::int32_t PlayerManager::GetLiveSummonHeroCount() const {
  return static_cast<std::int32_t>(std::ranges::count_if(m_lPlayers, [](const Ref<PlayerBase>& unit) {
    return !unit->bDead && unit->m_nInitSlot >= firstSummonSlot && !unit->IsRaidPart();
  }));
}

std::int32_t PlayerManager::GetPreCreateSummonMonsterCount(const PlayerBase*,
                                                           const Ptr<const DataHero_SkillBaseRow>& sSkillBase) const {
  std::int32_t wanted = 0;
  for (const stCheckSystemEffect& entry : sSkillBase->listSystemEffect) wanted += SummonsOf(entry);
  // With a limit of 3, 2 alive and 2 wanted this gives 1; with 4 alive the -1 becomes 0. Free
  // tiles are not looked at, so fewer may come.
  return std::clamp(SummonLimitOf(*sSkillBase) - GetLiveSummonHeroCount(), 0, wanted);
}

void PlayerManager::CreateSummonMonster(PlayerBase* sAttacker, const Ptr<const DataHero_SkillBaseRow>& sSkillBase) {
  if (!RvSceneManager::Instance() || !sSkillBase || !sAttacker) return;
  HexList freeTiles;
  // A tile listed twice is taken once, since two monsters could otherwise draw it.
  for (const Ref<Hex>& tile : MapManager::Instance->m_lAttackTargetHexs)
    if (tile->IsWalkable() && !FindPlayerByHexPos(tile, true) && std::ranges::count(freeTiles, tile) == 0)
      freeTiles.push_back(tile);

  const std::int32_t skillID = sSkillBase->excelData.id, earlierUses = sAttacker->m_dUseSummonSkillCount[skillID];
  InGameAttackTargetState state;
  SuccessFlags landed;
  bool hasSummoned = false;
  for (std::int32_t index = 0; const stCheckSystemEffect& entry : sSkillBase->listSystemEffect) {
    const stSystemEffect& effect = *entry.sSystemEffect;
    // Level 50 with a Value3 of 2, a Value2 of 5 and two earlier uses gives 50 + 4 - 5 = 49.
    const std::int32_t level =
        sAttacker->m_sInstantHero->GetLevel() + effect.SystemEffectValue3 * earlierUses - effect.SystemEffectValue2;
    for (std::int32_t left = SummonsOf(entry); left > 0 && !freeTiles.empty(); --left) {
      // Asked again before each monster, because every success raises the live count.
      if (GetLiveSummonHeroCount() >= SummonLimitOf(*sSkillBase)) break;
      // The check runs for each monster by itself; one that is refused uses up its turn and is not
      // tried again.
      if (CheckRunBuff(index, entry, sAttacker, sAttacker, state, landed, false))
        hasSummoned |= Summon(*this, effect.SystemEffectValue1, level, freeTiles);
    }
    // Counts effects that summon nothing too, so the index stays the position in listSystemEffect.
    ++index;
  }
  // One use counts once, however many monsters came, and not at all when none did. It is raised
  // last so that all monsters of this use share the same earlierUses.
  if (hasSummoned) ++sAttacker->m_dUseSummonSkillCount[skillID];
}
