// The teams of stages: the story, dungeons, the tower, raids and the try-out of a hero.
#include <algorithm>

#include "battle/flow/teams/TeamBuilder.h"
#include "battle/model/GameManager.h"
#include "battle/model/InstantHero.h"
#include "battle/model/ItemData_StageItem.h"
#include "battle/model/MapManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/model/UnitTypes.h"
#include "battle/view/hud/turns/HeroTurnManager.h"
#include "battle/view/scene/InGameManager.h"
#include "battle/view/scene/InGameMapStage.h"
#include "core/JsonHelper.h"
#include "core/settings/UserPrefs.h"
#include "data/general/DataMain_SystemEffect.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/stage/DataRaid_RaidBoss_Config.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_Empower.h"
#include "data/stage/DataStage_Empower_Group.h"
#include "data/stage/DataStage_Roundgroup.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/DataStage_StageCorrectionBase.h"
#include "data/stage/DataStage_StageMonsterGroupBase.h"
#include "data/stage/DataStage_Tower_Floor.h"
#include "data/stage/DataTheme_MapTheme.h"
#include "engine/drawing/Rendering.h"
#include "net/records/Account.h"
#include "net/records/BattleResult.h"
#include "net/records/Heroes.h"
#include "net/records/Tower.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "ui/stack/RvSceneManager.h"

namespace {
std::int32_t TowerMonth() { return NetworkModule::UserData::sTowerStageData->nTowerCurrentMonth; }

/// None outside the tower.
Ptr<const DataStage_Tower_FloorRow> TowerFloorOf(const GameManager& battle) {
  // The null outside the tower doubles as the test for the mode: callers only ask whether there is
  // a floor.
  const auto area = battle.m_eAreaModeType == AreaModeType::TowerDungeon ? battle.AreaRow() : nullptr;
  return area ? DataStage_Tower_Floor::Instance()->GetResourceByStage(area, TowerMonth(), battle.StageIndex())
              : nullptr;
}

void EmpowerUnit(InstantHero& stats, const stCheckSystemEffect& entry) {
  const stSystemEffect& effect = *entry.sSystemEffect;
  // Conditional effects are kept by AddConditionSystemEffect, which then answers true. Adding the
  // buff as well would apply the effect twice, so only what it declines becomes a plain buff.
  if (stats.m_SystemEffects.AddConditionSystemEffect(stats, entry, 0, true)) return;
  stats.m_SystemEffects.AddBuff(stats, effect.SystemEffectID, float(effect.SystemEffectValue1),
                                float(effect.SystemEffectValue2), float(effect.SystemEffectValue3), 0, false, 0);
}

/// What the cards of a group give to single units goes to the enemies that `receives` names.
void Empower(const UnitList& units, std::int32_t group, std::vector<stCheckSystemEffect>* teamEffects,
             bool (*receives)(const PlayerBase&)) {
  // A group lists members, each member names a card, and each card holds effects. A missing card
  // or an effect that the table does not know is passed over, and the rest still count.
  for (const auto& [key, member] : DataStage_Empower_Group::Instance()->GetMultiKeyEnumerator(group)) {
    const auto card = DataStage_Empower::Instance()->GetResource(member->excelData.empower_index);
    if (!card) continue;
    for (const stCheckSystemEffect& entry : card->listSystemEffect) {
      if (!DataMain_SystemEffect::Instance()->GetResource(entry.sSystemEffect->SystemEffectID)) continue;
      // Effects for whole teams are only collected here. CloseUnit hands the list to the units
      // later, so this has to run before Close. Without a list they are dropped.
      if (GoesToWholeTeams(entry.sSystemEffect->eSystemEffectTarget)) {
        if (teamEffects) teamEffects->push_back(entry.Clone());
        continue;
      }
      // Reaches only units that are already listed, so the monsters must have been added before.
      for (const Ref<PlayerBase>& unit : units)
        if (!unit->m_bPlayerTeam && receives(*unit)) EmpowerUnit(*unit->m_sInstantHero, entry);
    }
  }
}

/// A battle that was broken off begins again from the same tiles.
bool ResumesBattleOf(AreaModeType mode) {
  // The mode is not stored with the broken-off battle; it is found through the stage and then the
  // area of that stage. If either row is missing, the battle counts as not resumed.
  const LastBattleData& last = *NetworkModule::UserData::sLastBattleData;
  const auto stage = last.isContinueGame ? DataStage_StageBase::Instance()->GetResource(last.StageIndex) : nullptr;
  const auto area = stage ? DataStage_AreaBase::Instance()->GetResource(stage->excelData.area) : nullptr;
  return area && area->eAreaModeType == mode;
}

/// At the top of all that a hero can become.
Ptr<HeroData> HeroToTryOut() {
  const PreLocalStatus::SelectStageInfo& selected = PreLocalStatus::g_SelectStageInfo;
  const auto hero = Make<HeroData>();
  hero->HeroID = selected.nPreviewHeroID;
  hero->HeroCostume = selected.nPreviewHeroCostume;
  hero->Awaken = 1;
  hero->Exp = 999999999;
  hero->Level = 70;
  hero->StarGrade = 6;
  // Needs HeroID, and fills heroBaseData, from which the skills are then taken.
  hero->FindBaseData();
  if (hero->heroBaseData) hero->SkillID = hero->heroBaseData->listSkill;
  // The levels of a skill have consecutive ids, so a first id of 1001 with 5 levels becomes 1005.
  // An id without a row stays as it is.
  for (std::int32_t& id : hero->SkillID)
    if (const auto skill = DataHero_SkillBase::Instance()->GetResource(id)) id += skill->excelData.skill_maxlv - 1;
  return hero;
}
}  // namespace

// The order matters. SetClearCondition must come before the monsters, because AddMonster reads the
// stage mode to mark a boss. The effects of a tower floor need the monsters to be listed, and
// Close must be last because it hands out the team effects and adds up the final values.
void PlayerManager::FirstRoundCreateHero() {
  TeamBuilder teams(*this);
  teams.Prepare();
  teams.SetClearCondition();
  teams.AddDeck();
  teams.AddMonsters(TeamBuilder::Monsters::FirstRound);
  if (const auto floor = TowerFloorOf(teams.battle))
    AddStageSystemEffect(floor->listStageEmpowerInfo[TowerMonth()], &m_lEnemyteamCommonSystemEffect);
  teams.Close();
}

void PlayerManager::BossRaidCreateHero() {
  TeamBuilder teams(*this);
  teams.Prepare();
  teams.SetClearCondition();
  teams.AddDeck();
  teams.AddMonsters(TeamBuilder::Monsters::Raid);
  // The number of the card group for this week's stage; below 1 there is none. As in the first
  // round, it is applied between the monsters and Close.
  const std::int32_t cards =
      ToInt(DataRaid_RaidBoss_Config::Instance()->GetResource("empower_boss", teams.battle.m_nBossRaidWeekStage));
  if (cards >= 1) AddBossRaidStageSystemEffect(cards, &m_lEnemyteamCommonSystemEffect);
  teams.Close();
}

void PlayerManager::TraningCreateHero() {
  TeamBuilder teams(*this);
  teams.Prepare();
  teams.SetClearCondition();
  // Twice, so that what it does for a friend can be tried too.
  for (std::int32_t slot = 0; slot < TeamBuilder::deckSlots; ++slot) {
    // A new record is built for each copy, so the two share no state. A copy that cannot be added
    // is passed over and the next slot is tried; the loop ends with the first success from slot 1
    // on.
    PlayerBase* const unit = teams.AddPlayerHero(HeroToTryOut(), 1, slot, teams.SpawnTileOrFirst(slot + 1));
    if (!unit) continue;
    // Lets every skill be used from the first turn.
    for (UnitSkillData& skill : unit->m_lSkillData) skill.nCoolTime = 0;
    if (slot >= 1) break;
  }
  teams.AddMonsters(TeamBuilder::Monsters::Training);
  teams.Close();
  if (const Ref<HeroTurnManager> strip = HeroTurnManager::GetInstance()) strip->ClearHeroTurnUI();
}

// Fills the shared placement table that AddMonsters reads right afterwards. The stage names a
// round group, the current round picks its row, and that row names the monster group. If one of
// these is missing, the table is left as it was.
void PlayerManager::CreateMonsterHero() {
  const Ref<GameManager> battle = GameManager::GetInstance();
  const auto stage = RvSceneManager::Instance() ? battle->StageRow() : nullptr;
  if (!stage) return;
  const stResData_Stage& of = stage->excelData;
  const auto round = DataStage_Roundgroup::Instance()->GetResource(of.roundgroup_id, battle->m_nCurrentRoundStage);
  const auto group =
      round ? DataStage_StageMonsterGroupBase::Instance()->GetResource(round->excelData.monstergroup_id) : nullptr;
  if (!group) return;
  const auto correction = DataStage_StageCorrectionBase::Instance()->GetResource(of.Index);
  const auto floor = TowerFloorOf(*battle);

  for (std::int32_t slot = 0; HeroUnitData & unit : PreLocalStatus::g_SelectStageInfo.sHeroUnitDatas->aUnitDatas) {
    // From here on slot counts from 1, as mon_leader does: a mon_leader of 3 means the third
    // monster, which was read from index 2.
    const StageMonsterInfo& monster = group->listStageMonsterInfo[std::size_t(slot++)];
    // The same records are filled again on later calls. Clearing them first keeps old corrections
    // out when the stage has no correction row.
    unit.ClearData();
    unit.nUnitIndex = monster.nIndex;
    unit.nUnitRespawnPos = monster.nRespawn_pos;
    unit.nLeader = slot == group->excelData.mon_leader;
    if (battle->m_eAreaModeType != AreaModeType::TowerDungeon) {
      // The monster's own addition may be negative: a stage level of 10 with -12 would be -2 and
      // becomes 1.
      unit.nUnitLevel = std::max(1, of.monsterlv + monster.nAddLevel);
      unit.nUnitStarGrade = std::max(1, of.monsterstargrade + monster.nAddStarGrade);
    } else if (floor) {
      // In the tower the floor sets one level for all monsters, and the additions of the group are
      // not used.
      unit.nUnitLevel = floor->excelData.monster_lv;
      unit.nUnitStarGrade = 1;
    }
    if (!correction) continue;
    const stResData_Stagecorrection& percent = correction->excelData;
    // Asks the stage row and not the battle's m_eStageMode, which is NORMAL before the last round.
    // The leader therefore gets the boss percentages in earlier rounds too.
    const bool isBoss = unit.nLeader && stage->eStageClearType == StageClearType::BOSS_WAR;
    unit.nCorrectionHP = isBoss ? percent.boss_hp : percent.hp;
    unit.nCorrectionAtk = isBoss ? percent.boss_attack : percent.attack;
    unit.nCorrectionDef = isBoss ? percent.boss_defense : percent.defense;
  }
}

void PlayerManager::AddStageSystemEffect(std::int32_t nEmPowerGroup,
                                         std::vector<stCheckSystemEffect>* lCommonSystemEffect) {
  Empower(m_lPlayers, nEmPowerGroup, lCommonSystemEffect, [](const PlayerBase&) { return true; });
}

void PlayerManager::AddBossRaidStageSystemEffect(std::int32_t nEmPowerGroup,
                                                 std::vector<stCheckSystemEffect>* lCommonSystemEffect) {
  // Single-unit effects reach the raid boss alone, while effects for whole teams still go to the
  // common list.
  Empower(m_lPlayers, nEmPowerGroup, lCommonSystemEffect, [](const PlayerBase& unit) { return unit.IsRaidBoss(); });
}

// Gives each deck slot the number of its start tile, counted from 1, with 0 for none. The numbers
// of a resumed battle win; otherwise the player's own order is taken, the gaps are filled by
// chance, and the result is stored for a later resume.
PlayerManager::SpawnNumbers PlayerManager::GetRespownPos(AreaModeType areaModeType) {
  SpawnNumbers places{};
  std::vector<std::int32_t> saved, drawn;
  if (ResumesBattleOf(areaModeType))
    UtilFunction::LoadJsonIntList(GameUserData::Setting::UserPrefs_StageRespown, saved);
  // A list of another length, such as the empty one when nothing is resumed, is ignored as a
  // whole.
  if (saved.size() == places.size()) {
    std::ranges::transform(saved, places.begin(), [](std::int32_t number) { return std::max(number, 0); });
    return places;
  }

  const Ref<GameManager> battle = GameManager::GetInstance();
  const std::int32_t tiles = MapManager::Instance->m_nMyTeamRespawnTotalCount;
  const auto place = [&](std::int32_t slot, std::int32_t number) {
    // The order was saved for the deck and this map may have fewer tiles. A number beyond them is
    // dropped, and its slot stays 0 for the draw.
    if (slot >= 0 && slot < std::ssize(places) && number <= tiles) places[std::size_t(slot)] = number;
  };
  if (!RvSceneManager::Instance()) {
    for (std::int32_t slot = 0; slot < std::ssize(places); ++slot) place(slot, slot + 1);
  } else if (battle->IsArrangeableMode()) {
    const Ptr<DeckData> deck =
        NetworkModule::UserData::sCharacterData->mStageDeckData->GetDataByStageIndex(battle->StageIndex());
    for (const auto& [slot, number] : deck->slotOrders) place(slot, number);
  }
  // Fills only slots that are still 0, so the player's choices stand. It must come before the
  // numbers are stored.
  LoadRandomRespownPos(places, drawn);
  KeepRespownPos(places);
  return places;
}

void PlayerManager::KeepRespownPos(const SpawnNumbers& aRespownPos) {
  // A practice leaves those of a battle that was broken off.
  if (const Ref<GameManager> battle = GameManager::GetInstance(); battle && battle->IsPractice()) return;
  std::vector<std::int32_t> saved;
  // No number is stored twice: each slot without a tile has its own below 1.
  for (std::int32_t slot = 0; const std::int32_t number : aRespownPos) {
    // Tiles 4, 0, 0 are stored as 4, -1, -2. GetRespownPos turns everything below 1 back into 0.
    saved.push_back(number > 0 ? number : -slot);
    ++slot;
  }
  UtilFunction::SaveJsonListInt(GameUserData::Setting::UserPrefs_StageRespown, saved);
}

// Draws without repeats: the numbers not yet in the list are gathered first, and each drawn one is
// removed. With 4 tiles and 6 slots, only the first four slots are filled and the others keep what
// they have.
void PlayerManager::LoadRandomRespownPos(SpawnNumbers& aRespownPos, std::vector<std::int32_t>& lRespawn) {
  const std::int32_t tiles = MapManager::Instance->m_nMyTeamRespawnTotalCount;
  std::vector<std::int32_t> unused;
  for (std::int32_t number = 1; number <= tiles; ++number)
    if (std::ranges::find(aRespownPos, number) == aRespownPos.end()) unused.push_back(number);
  for (std::size_t slot = 0; slot < aRespownPos.size() && std::cmp_less(slot, tiles) && !unused.empty(); ++slot) {
    if (aRespownPos[slot] != 0) continue;
    const auto drawn = unused.begin() + GameManager::Chance().Range(0, static_cast<int>(unused.size()));
    // Written to both places before erase makes the iterator invalid.
    lRespawn.push_back(aRespownPos[slot] = *drawn);
    unused.erase(drawn);
  }
}

void PlayerManager::InitAmbientLight() {
  const InGameManager* const scene = InGameManager::Instance();
  const ItemData_StageItem* const map =
      scene && scene->gameMapStage ? scene->gameMapStage->gameStageItem.Get() : nullptr;
  // Without a map theme the light stays as it is. The value in force is kept in either case.
  if (map && map->tableMapTheme) Lighting::SetAmbient(map->tableMapTheme->mapAmbientColor);
  m_InitRightColor = Lighting::Ambient();
}
