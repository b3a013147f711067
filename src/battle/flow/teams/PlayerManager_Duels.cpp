// The teams of fights against other players: the arena and the guild war.
#include <algorithm>
#include <array>

#include "battle/flow/teams/TeamBuilder.h"
#include "battle/model/GameManager.h"
#include "battle/model/Hex.h"
#include "battle/model/InstantHero.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "data/guild/DataGuild_Guild_Tower.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/MaterialHeroes.h"
#include "data/resources/ResManager.h"
#include "engine/objects/Object.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/BattleResult.h"
#include "net/records/GuildWarMembers.h"
#include "net/session/UserData.h"
#include "ui/stack/RvSceneManager.h"

namespace {
using Duel = NetworkModule::UserData;
using Side = TeamBuilder::Side;
constexpr const char* duelCreator = "ArenaCreateHero";
// Spawn numbers below firstTowerSpawn are for heroes; PlacesOf gives out no others. The two tower
// slots are positions in a team, not spawn numbers.
constexpr std::int32_t firstTowerSpawn = 10, arenaTowerSlot = 10, firstWarTowerSlot = 4;

/// The towers of a side are as strong as its heroes are on average.
class AverageLevel {
 public:
  // Accepts null, so the result of adding a hero can be passed on unchecked; a hero who did not
  // get onto the map has no part in the average.
  void Add(const PlayerBase* unit) {
    if (!unit) return;
    sum_ += unit->m_sInstantHero->GetLevel();
    ++count_;
  }
  // Rounds down, but to no less than 1 once a unit has been added: levels 40 and 43 give 41, no
  // units give 0.
  std::int32_t Get() const { return count_ == 0 ? 0 : sum_ < count_ ? 1 : static_cast<std::int32_t>(sum_ / count_); }

 private:
  std::int64_t sum_ = 0, count_ = 0;
};

/// Defenders and towers keep the damage of earlier attacks.
void CutHealth(PlayerBase& unit, std::int32_t percentLeft) {
  // The multiplier is a change in percent, so 35 left becomes -65, and 100 becomes 0, which is no
  // change.
  unit.m_sInstantHero->SetH_Final_maxhp_up_mul(static_cast<float>(percentLeft) - 100);
}

using WarTiles = std::array<Hex*, TeamBuilder::duelSlots>;

/// Where the heroes of a deck start. One whose place is missing or taken gets a free one: a slot that was empty in the
/// attack before has none.
WarTiles PlacesOf(const GuildPVPDeckData& deck, const TeamBuilder& teams, Side side) {
  WarTiles tiles{};
  const auto give = [&](std::size_t slot, std::int32_t spawn) {
    Hex* const tile = spawn < firstTowerSpawn ? teams.SpawnTile(side, spawn) : nullptr;
    // This also keeps out a null tile: while the slot is still empty, tiles holds at least one
    // null, so the count for null can't be 0.
    if (deck.aSlotHeroHSN[slot] > 0 && !tiles[slot] && std::ranges::count(tiles, tile) == 0) tiles[slot] = tile;
  };
  // All wishes are met before free places are handed out; in a single pass a hero without a place
  // could take the one a later slot asks for. With wishes 3, 3 and 1, the first and third heroes
  // get theirs, and the second then finds 1 taken and gets 2, if the map has it.
  for (std::size_t slot = 0; slot < tiles.size(); ++slot) give(slot, deck.aSlotHeroPos[slot]);
  for (std::size_t slot = 0; slot < tiles.size(); ++slot)
    for (std::int32_t spawn = 1; spawn < firstTowerSpawn; ++spawn) give(slot, spawn);
  return tiles;
}

// A fallen defender is not put on the map, but still gets a record in the result. The values come
// from the hero's data, as there is no unit to read them from.
void RecordFallenDefender(const TeamBuilder& teams, const HeroData& hero, std::int32_t slot) {
  if (!DataHero_HeroBase::Instance()->GetResource(hero.HeroID)) return;
  EndGameHeroUnitData& record = teams.Record(Side::Enemy, slot);
  record.nHSN = hero.HSN;
  record.nUnitIndex = hero.HeroID;
  record.nUnitLevel = hero.Level;
  record.nUnitExp = hero.Exp;
  record.nUnitStarGrade = hero.StarGrade;
}

/// False: the map has no tile for it.
bool AddWarTower(const TeamBuilder& teams, Side side, std::int32_t slot, const GuildPVPTowerData& tower,
                 std::int32_t spawn, std::int32_t level) {
  // An unknown tower counts as dealt with. False is kept for a missing tile, at which
  // AddDefendersTowers stops.
  const auto row = DataHero_HeroBase::Instance()->GetResource(tower.nUnitIndex);
  if (!row) return true;
  const Ptr<HeroData> hero = TeamBuilder::NewMonster(*row, tower.nUnitIndex, level);
  hero->StarGrade = UtilFunction::GetMonsterGrade(level);
  // A level 1 tower keeps its skills as they are; at level 3 each number rises by 2. Zeros are
  // empty places and stay so.
  for (std::int32_t& skill : hero->SkillID)
    if (skill > 0) skill += tower.nUnitLevel - 1;  // each level of a tower has a skill of its own
  const Object* const model = ResManager::GetResPrefab(row->excelData.heroPrefab);
  if (!model) {
    TeamBuilder::Warn("CreateGuildPVPHero PlayerManager", "#22 no Prefa heroIndex", tower.nUnitIndex);
    return true;
  }
  Hex* const tile = teams.SpawnTile(side, spawn);
  if (!tile) return false;
  if (PlayerBase* const unit = teams.Enlist(teams.Instantiate(model, tile), hero, false, side, slot)) {
    // Comes before RecordOf, so that the record is made from the unit with its health already cut.
    CutHealth(*unit, tower.nUnitRemainHP);
    teams.Record(side, slot) = TeamBuilder::RecordOf(*unit, *hero, hero->HSN);
  }
  return true;
}

void AddAttackersTower(const TeamBuilder& teams, std::int32_t level) {
  const Ptr<GuildPVPDeckData> deck = Duel::sMyGuildPVPUserData->mGuildPVPDeckData->GetData(DeckKey::warAttack);
  const auto row =
      deck->aSlotTowerID[0] >= 1 ? DataGuild_Guild_Tower::Instance()->GetResource(deck->aSlotTowerID[0]) : nullptr;
  if (!row) return;
  // A reference into the battle's result: filling it in here also stores the tower there.
  GuildPVPTowerData& tower = *teams.battle.m_sBattleResultData->sPlayerGuildTower1;
  tower.nUnitIndex = row->excelData.guildtower_heroid;
  tower.nUnitLevel = Duel::sMyGuildPVPUserData->nAttackTowerLevel;
  // The attacker's tower starts with full health, unlike the defender's, whose remaining health is
  // read from the member's data.
  tower.nUnitRemainHP = 100;
  AddWarTower(teams, Side::Player, firstWarTowerSlot, tower, deck->aSlotTowerPos[0], level);
}

void AddDefendersTowers(const TeamBuilder& teams, std::int32_t level) {
  const GuildPVPUserData& defender = *Duel::sSelectGuildPVPUserData;
  const Ptr<GuildPVPDeckData> deck = defender.mGuildPVPDeckData->GetData(DeckKey::fixedWarDefence);
  for (std::size_t place = 0; place < deck->aSlotTowerID.size(); ++place) {
    // Places count from 0 and slots from firstWarTowerSlot, so the towers at places 0 and 1 take
    // slots 4 and 5.
    const std::int32_t id = deck->aSlotTowerID[place], slot = firstWarTowerSlot + static_cast<std::int32_t>(place);
    const auto row = id >= 1 ? DataGuild_Guild_Tower::Instance()->GetResource(id) : nullptr;
    if (!row || row->excelData.guildtower_heroid < 1) continue;
    GuildPVPTowerData tower;
    tower.nUnitIndex = row->excelData.guildtower_heroid;
    tower.nUnitLevel = place == 0 ? defender.nTowerLevel1 : defender.nTowerLevel2;
    tower.nUnitRemainHP = place == 0 ? defender.nTowerHP1 : defender.nTowerHP2;
    // A tower that has already fallen is just recorded, under its guild tower id, and the loop
    // goes on with the next.
    if (tower.nUnitRemainHP <= 0) {
      teams.Record(Side::Enemy, slot).nHSN = id;
      teams.Record(Side::Enemy, slot).nUnitIndex = tower.nUnitIndex;
    } else if (!AddWarTower(teams, Side::Enemy, slot, tower, deck->aSlotTowerPos[place], level)) {
      // Without a tile for this tower the later ones are not tried either.
      return;
    }
  }
}
}  // namespace

// Builds both teams of an arena fight. The player's heroes stand where GetRespownPos puts their
// slots, the opponent's where their own deck says. A hero missing from the opponent's data leaves
// that slot without a unit.
void PlayerManager::ArenaCreateHero() {
  TeamBuilder teams(*this, duelCreator);
  teams.Prepare();
  const SpawnNumbers places = GetRespownPos(teams.battle.m_eAreaModeType);
  const Ptr<DeckData> deck = Duel::sCharacterData->mStageDeckData->GetDataByStageIndex(teams.battle.StageIndex());
  for (std::int32_t slot = 0; slot < TeamBuilder::duelSlots; ++slot) {
    const std::int32_t hsn = deck->aSlotHero[std::size_t(slot)].nSlotHSN;
    teams.AddPlayerHero(teams.OwnHero(hsn), hsn, slot, teams.SpawnTile(Side::Player, places[std::size_t(slot)]));
  }
  CreateTowerGuardHero(true);

  const ArenaMatchUserData& opponent = *Duel::sCurrentBattleMatchUserData;
  for (std::int32_t slot = 0; slot < TeamBuilder::duelSlots; ++slot) {
    const std::int32_t hsn = opponent.sDeckList->aSlotHero[std::size_t(slot)].nSlotHSN;
    if (const Ptr<HeroData> hero = opponent.mHeroDatas->GetData(hsn))
      teams.AddOpponent(hero, slot, teams.SpawnTile(Side::Enemy, opponent.sDeckList->GetSlotNumber(hsn)),
                        opponent.mHeroDatas->Datas.Count());
  }
  // Has to come before the opponent's tower is made: CreateTowerGuardHero appends the tower to
  // this list, and a later assignment would wipe it out. The tower is not added to m_lPlayers.
  m_lIncludeTowerPlayers = m_lPlayers;
  CreateTowerGuardHero(false);
  teams.Close();
}

void PlayerManager::CreateTowerGuardHero(bool bMyTeam) {
  const TeamBuilder teams(*this);
  const auto row = DataHero_HeroBase::Instance()->GetResource(arenaTowerHeroID);
  if (!RvSceneManager::Instance() || !teams.battle.StageRow() || !row) return;
  if (bMyTeam) {
    // The attacker's tower stays at home: only what it gives to the team comes along.
    const auto tower = Make<HeroData>();
    tower->HeroID = tower->StarGrade = arenaTowerHeroID;
    // The InstantHero is a temporary: it is wanted for the team effects it writes to the list, and
    // no unit is made from it.
    InstantHero().SetInstantGuardTowerHero(tower, false, &m_lMyteamCommonSystemEffect, nullptr,
                                           &*Duel::mGuardTowerDatas);
    return;
  }
  const Ptr<HeroData> tower = TeamBuilder::NewMonster(*row, arenaTowerHeroID, 1);
  tower->StarGrade = row->excelData.stargrade;
  const Object* const model = tower->GetHeroPrefab();
  if (!model)
    return TeamBuilder::Warn("CreateOtherTeamTower PlayerManager", "#22 no Prefa heroIndex", arenaTowerHeroID);
  Hex* const tile = teams.SpawnTile(Side::Enemy, firstTowerSpawn);
  if (!tile) return;
  PlayerBase* const unit = teams.Instantiate(model, tile);
  unit->SetGuardTowerInitValue(tower, false, false, arenaTowerSlot, &m_lEnemyteamCommonSystemEffect,
                               Duel::sCurrentBattleMatchUserData->mGuardTowerData.get());
  // This tower does not go through Enlist as the war towers do, so it is stood up and listed by
  // hand.
  TeamBuilder::Stand(*unit, Side::Enemy);
  m_lIncludeTowerPlayers.emplace_back(unit);
  // Ranges, paths and pushes don't see this tower: it is its tile that keeps others off.
  if (tile->IsWalkable()) tile->m_nPassable = eHexMoveType::FLY;
}

// Heroes come before the towers on both sides, because CreateGuildPVPHero needs the average level
// of the heroes who were really placed.
void PlayerManager::GuildPVPreateHero() {
  TeamBuilder teams(*this, duelCreator);
  teams.Prepare();
  const Ptr<GuildPVPDeckData> attack = Duel::sMyGuildPVPUserData->mGuildPVPDeckData->GetData(DeckKey::warAttack);
  const WarTiles attackersTiles = PlacesOf(*attack, teams, Side::Player);
  AverageLevel attackers;
  for (std::int32_t slot = 0; slot < TeamBuilder::duelSlots; ++slot) {
    const std::int32_t hsn = attack->aSlotHeroHSN[std::size_t(slot)];
    if (hsn > 0) attackers.Add(teams.AddPlayerHero(teams.OwnHero(hsn), hsn, slot, attackersTiles[std::size_t(slot)]));
  }
  CreateGuildPVPHero(true, attackers.Get());

  const GuildPVPUserData& member = *Duel::sSelectGuildPVPUserData;
  const Ptr<GuildPVPDeckData> defence = member.mGuildPVPDeckData->GetData(DeckKey::fixedWarDefence);
  const WarTiles defendersTiles = PlacesOf(*defence, teams, Side::Enemy);
  AverageLevel defenders;
  for (std::int32_t slot = 0; slot < TeamBuilder::duelSlots; ++slot) {
    const Ptr<GuildPVPHeroData> defender = member.sHeroData->GetData(defence->aSlotHeroHSN[std::size_t(slot)]);
    // A slot without a hero, or whose hero is not in the member's data, is left out altogether.
    if (!defender) continue;
    // The fallen don't count for the strength of the towers: with defenders at 60 and 50 standing
    // and one at 10 fallen, the towers get level 55.
    if (defender->nRemainHP < 1) {
      RecordFallenDefender(teams, *defender->sHeroData, slot);
      continue;
    }
    PlayerBase* const unit = teams.AddOpponent(defender->sHeroData, slot, defendersTiles[std::size_t(slot)],
                                               member.sHeroData->Datas.Count());
    defenders.Add(unit);
    // Unlike AverageLevel, CutHealth takes a reference, so a hero who could not be placed has to
    // be ruled out here.
    if (unit) CutHealth(*unit, defender->nRemainHP);
  }
  CreateGuildPVPHero(false, defenders.Get());
  teams.Close(false);
}

void PlayerManager::CreateGuildPVPHero(bool bMyTeam, std::int32_t nLevel, std::int32_t) {
  const TeamBuilder teams(*this);
  // Without a scene manager or a stage row no towers are made; the heroes already placed stay.
  if (!RvSceneManager::Instance() || !teams.battle.StageRow()) return;
  (bMyTeam ? AddAttackersTower : AddDefendersTowers)(teams, nLevel);
}
