/*
 * Turns hero records and stage placements into units that stand on the board, for the player's
 * side and for the enemies. A mode first prepares the scene and the clear condition, then adds its
 * units, and closes them once all stand. On the way a unit gets a hero record, a model, an
 * instance on a tile and its place in m_lPlayers; closing walks that list to apply team passives
 * and add up the totals. The builder keeps no units itself: they live in PlayerManager, and the
 * report lives in the battle's result data.
 */
#include "battle/flow/teams/TeamBuilder.h"

#include "battle/model/GameManager.h"
#include "battle/model/InstantHero.h"
#include "battle/model/MapManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/view/hud/rounds/MissionManager.h"
#include "battle/view/hud/rounds/UIObjectManager.h"
#include "core/Saturated.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "data/stage/DataStage_StageBase.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/motion/Animator.h"
#include "net/records/Account.h"
#include "net/records/BattleResult.h"
#include "net/records/Heroes.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/stack/RvSceneManager.h"

namespace {
using Roster = NetworkModule::UserData;
constexpr std::string_view monsterCreator = "PlayerManager";

Ptr<const DataHero_HeroBaseRow> HeroRowOf(std::int32_t id) { return DataHero_HeroBase::Instance()->GetResource(id); }

/// The scene runs by itself, with heroes that a developer has put there.
bool UsesDevelopersDeck() {
  return !RvSceneManager::Instance() && !PreLocalStatus::g_SelectStageInfo.editorDeckHeros.empty();
}

Ptr<HeroData> DevelopersHero(std::size_t slot) {
  const std::vector<Ptr<HeroData>>& deck = PreLocalStatus::g_SelectStageInfo.editorDeckHeros;
  // An entry with an HSN below 1 counts as an empty slot.
  if (slot >= deck.size() || !deck[slot] || deck[slot]->HSN < 1) return {};
  // Written into the shared deck entry itself, so its skills follow the hero table.
  if (const auto row = HeroRowOf(deck[slot]->HeroID)) deck[slot]->SkillID = row->listSkill;
  return deck[slot];
}

/// One in five units carries one; `takesAll` what is left.
std::int32_t ShareOfPool(std::int32_t& pool, bool takesAll) {
  constexpr int chance = 20;
  if (pool <= 0) return 0;
  // Without takesAll the comparison itself is the share, 0 or 1. A pool of 3 thus falls to 2 when
  // the roll succeeds.
  const std::int32_t share = takesAll ? pool : GameManager::Chance().Range(0, 100) <= chance;
  pool -= share;
  return share;
}
}  // namespace

// Battle and board are bound as references at once, so both managers must exist before a builder
// is made.
TeamBuilder::TeamBuilder(PlayerManager& units, std::string_view creator)
    : units(units),
      battle(*Ref<GameManager>(GameManager::GetInstance())),
      board(*Ref<MapManager>(MapManager::GetInstance())),
      creator_(creator) {}

void TeamBuilder::Prepare() {
  units.InitAmbientLight();
  if (const Ref<UIObjectManager> hud = UIObjectManager::GetInstance()) hud->DrawMoodBG();
  units.lPlyaerTeamSkill.clear();
  units.lEnemyTeamSkill.clear();
  // A neutral start; SetClearCondition decides afterwards what really ends the round.
  battle.m_eStageMode = StageClearType::NORMAL;
}

void TeamBuilder::SetClearCondition() {
  constexpr float roomForBossGauge = 32;
  const auto stage = battle.StageRow();
  // A special condition holds only in the last round; earlier rounds end the normal way.
  // AddMonster and CloseUnit run later, and AddMonster relies on this value to mark the boss.
  battle.m_eStageMode = stage && battle.checkLastRound() ? stage->eStageClearType : StageClearType::NORMAL;
  const Ref<MissionManager> panel = MissionManager::GetInstance();
  // Makes room for the boss gauge. The shift starts from the present position, so a second call in
  // the same scene would move the panel by another 32.
  if (battle.m_eStageMode == StageClearType::BOSS_WAR && panel)
    panel->object->SetAnchoredPosition(panel->object->AnchoredPosition() - Vec2{0, roomForBossGauge});
}

// --- Pieces

void TeamBuilder::Warn(std::string_view creator, std::string_view what, std::int32_t number) {
  Log::Warning(Format("*** Warning {0} {1}={2}", creator, what, number));
}

Ptr<HeroData> TeamBuilder::OwnHero(std::int32_t hsn) const {
  if (hsn == 0) return {};  // an empty slot
  const Ptr<HeroData> hero = Roster::dHeroDatas->GetData(hsn);
  if (!hero) Warn(creator_, "#11 no data", hsn);
  return hero;
}

// For monsters the HSN is a number chosen by the caller, such as a slot, and not that of an owned
// hero. HeroID has to be set before FindBaseData looks up the base data.
Ptr<HeroData> TeamBuilder::NewMonster(const DataHero_HeroBaseRow& row, std::int32_t hsn, std::int32_t level) {
  const auto hero = Make<HeroData>();
  hero->HSN = hsn;
  hero->HeroID = row.excelData.id;
  hero->Level = level;
  hero->SkillID = row.listSkill;
  hero->FindBaseData();
  return hero;
}

Object* TeamBuilder::ModelOf(const HeroData& hero, const DataHero_HeroBaseRow& row, std::string_view creator) {
  // The record may ask for special looks, so it is tried first. The result can still be null when
  // the plain model is missing too, and callers test for that.
  if (Object* const model = hero.GetHeroPrefab()) return model;
  Warn(creator, "#22 no Prefa heroIndex", hero.HeroID);
  return ResManager::GetResPrefab(row.excelData.heroPrefab);  // its plain looks
}

Hex* TeamBuilder::SpawnTile(Side side, std::int32_t number) const {
  // Tiles on which nobody starts have the number 0.
  return number >= 1 ? board.getUnitRespownHex(side == Side::Player, number) : nullptr;
}

// A hero of the player without a usable number still takes part, on tile 1. Enemies have no such
// fallback and are left out.
Hex* TeamBuilder::SpawnTileOrFirst(std::int32_t number) const {
  Hex* const tile = SpawnTile(Side::Player, number);
  return tile ? tile : SpawnTile(Side::Player, 1);
}

PlayerBase* TeamBuilder::Instantiate(const Object* model, Hex* tile) const {
  // Takes the PlayerBase that the model brings, or adds one if it has none.
  PlayerBase* const unit = UtilFunction::AddChildPlaced(units.object, model)->GetOrAdd<PlayerBase>();
  // Both fields get the same tile, so the unit does not look as if it had moved. A null tile is
  // allowed here but must be replaced before Enlist.
  unit->m_sCurHex = unit->m_sBeforeMoveHex = tile;
  return unit;
}

void TeamBuilder::Stand(PlayerBase& unit, Side side) {
  // Reads m_sCurHex, so the tile has to be set by now.
  unit.SetPos(unit.m_sCurHex->object->Position(), false, true);
  unit.updateAttackRotation(side == Side::Player);
}

PlayerBase* TeamBuilder::Enlist(PlayerBase* unit, const Ptr<HeroData>& hero, bool isLeader, Side side,
                                std::int32_t slot, const HeroUnitData* placement) const {
  const bool isPlayers = side == Side::Player;
  auto& teamEffects = isPlayers ? units.m_lMyteamCommonSystemEffect : units.m_lEnemyteamCommonSystemEffect;
  // The unit gets the address of its side's list, not a copy. On failure its object is destroyed
  // and null is returned; the caller must not touch the old pointer again.
  if (!unit->SetInitValue(hero, isLeader, isPlayers, slot, &teamEffects, placement)) {
    Object::Destroy(unit->object);
    return nullptr;
  }
  Stand(*unit, side);
  // Listed last, so m_lPlayers holds no unit whose setup failed.
  units.m_lPlayers.emplace_back(unit);
  return unit;
}

EndGameHeroUnitData TeamBuilder::RecordOf(const PlayerBase& unit, const HeroData& hero, std::int32_t serial) {
  EndGameHeroUnitData record;
  record.nHSN = serial;
  record.nUnitIndex = hero.HeroID;
  record.nUnitLevel = unit.m_sInstantHero->GetLevel();
  record.nUnitExp = hero.Exp;
  record.nUnitStarGrade = hero.StarGrade;
  // Only a first value: CloseUnit writes it again once the team passives are in.
  record.nStartHP = unit.m_sInstantHero->GetMaxHP(false);
  return record;
}

EndGameHeroUnitData& TeamBuilder::Record(Side side, std::int32_t slot) const {
  const BattleResultData& result = *battle.m_sBattleResultData;
  // Gives a reference into the battle's result, so writing to it changes the report. The slot must
  // lie inside the table, since at() throws otherwise.
  return (side == Side::Player ? result.aMyHeroData : result.aMonsterHeroData)->aUnitDatas.at(std::size_t(slot));
}

void TeamBuilder::HandOutDrops(PlayerBase& unit, std::int32_t slot, std::int32_t count) const {
  LastBattleData& pools = *Roster::sLastBattleData;
  const bool takesAll = battle.checkLastRound() && slot == count;
  unit.m_nMonsterRewardCristal = ShareOfPool(pools.RewardCrystal, takesAll);
  unit.m_nMonsterRewardAP = ShareOfPool(pools.RewardAP, takesAll);
}

// --- The player's side

PlayerBase* TeamBuilder::AddPlayerHero(const Ptr<HeroData>& hero, std::int32_t serial, std::int32_t slot, Hex* tile) {
  // An empty deck slot ends here without a warning; the lookup of the hero has already warned if a
  // record was missing.
  if (!hero) return nullptr;
  if (!HeroRowOf(hero->HeroID)) {
    Warn(creator_, "#11 no data heroIndex", hero->HeroID);
    return nullptr;
  }
  const Object* const model = hero->GetHeroPrefab();
  if (!model) {
    Warn(creator_, "#12 no Prefa heroIndex", hero->HeroID);
    return nullptr;
  }
  // The first slot leads the team.
  const bool isLeader = slot == 0;
  PlayerBase* const unit = tile ? Enlist(Instantiate(model, tile), hero, isLeader, Side::Player, slot) : nullptr;
  if (!unit) return nullptr;
  unit->UnitAnimation(UnitAniType::IDLE);

  // A second set of stats from the same record, kept apart from the unit that fights. It is
  // appended only after Enlist succeeded, so m_lInitPlayers follows the order of the player's
  // units; Close relies on that.
  const auto startStats = Make<InstantHero>();
  startStats->SetInstantHero(hero, isLeader, nullptr, nullptr, nullptr);
  units.m_lInitPlayers.push_back(startStats);
  Record(Side::Player, slot) = RecordOf(*unit, *hero, serial);
  // Set after the line above, which replaces the whole record.
  Record(Side::Player, slot).nLeader = isLeader;
  return unit;
}

void TeamBuilder::AddDeck() {
  const auto places = units.GetRespownPos(battle.m_eAreaModeType);
  const Ptr<DeckData> deck = Roster::sCharacterData->mStageDeckData->GetDataByStageIndex(battle.StageIndex());
  for (std::int32_t slot = 0; slot < deckSlots; ++slot) {
    const SelectDeckHeroData& chosen = deck->aSlotHero[std::size_t(slot)];
    const bool isLent = chosen.nFriendCSN > 0 && !UsesDevelopersDeck();
    // A developer's deck comes first, then the friend's hero, then the player's own. With a
    // developer's deck no slot counts as lent.
    const Ptr<HeroData> hero = UsesDevelopersDeck() ? DevelopersHero(std::size_t(slot))
                               : isLent             ? PreLocalStatus::g_SelectStageInfo.sFriendHeroData.Get()
                                                    : OwnHero(chosen.nSlotHSN);
    // The number from the deck stands for the hero in the report, even when the hero is lent.
    PlayerBase* const unit = AddPlayerHero(hero, chosen.nSlotHSN, slot, SpawnTileOrFirst(places[std::size_t(slot)]));
    if (!unit || !isLent) continue;
    unit->m_bFriend = true;
    // The friend's numbers go in after AddPlayerHero, because that writes the whole record and
    // would wipe them.
    Record(Side::Player, slot).nFriendCSN = chosen.nFriendCSN;
    Record(Side::Player, slot).nFriendHSN = hero->HSN;
  }
}

// --- The other side

PlayerBase* TeamBuilder::AddOpponent(const Ptr<HeroData>& hero, std::int32_t slot, Hex* tile, std::int32_t opponents) {
  const auto row = HeroRowOf(hero->HeroID);
  if (!row) {
    Warn(monsterCreator, "#21 no data heroIndex", hero->HeroID);
    return nullptr;
  }
  const Object* const model = ModelOf(*hero, *row, creator_);
  // Without a model or a tile nothing is instantiated, so there is nothing to clean up. Slot 0
  // leads, as on the player's side.
  PlayerBase* const unit =
      model && tile ? Enlist(Instantiate(model, tile), hero, slot == 0, Side::Enemy, slot) : nullptr;
  if (!unit) return nullptr;
  HandOutDrops(*unit, slot, opponents);
  // Every opponent that joins gets a line in the report, unlike monsters, of which only bosses do.
  Record(Side::Enemy, slot) = RecordOf(*unit, *hero, hero->HSN);
  unit->UnitAnimation(UnitAniType::IDLE);
  return unit;
}

void TeamBuilder::AddMonsters(Monsters kind) {
  // Must come first: it fills the table that is read next, for the round now being played.
  units.CreateMonsterHero();
  // A copy, so the loops below do not depend on the shared table staying unchanged.
  const auto placements = PreLocalStatus::g_SelectStageInfo.sHeroUnitDatas->aUnitDatas;
  const auto takesPart = [&](const HeroUnitData& one) {
    // In training all places count, because AddMonster derives the tile from the slot there.
    // Elsewhere a place without a tile number is not used.
    return kind == Monsters::Training || one.nUnitRespawnPos >= 1;
  };
  std::int32_t monsters = 0;
  for (const HeroUnitData& placement : placements) monsters += takesPart(placement) && HeroRowOf(placement.nUnitIndex);
  for (std::int32_t slot = 0; const HeroUnitData& placement : placements) {
    if (takesPart(placement)) AddMonster(kind, placement, slot, monsters);
    // Rises for places left out as well, so a monster's slot is its place in the table and in the
    // report.
    ++slot;
  }
}

void TeamBuilder::AddMonster(Monsters kind, const HeroUnitData& placement, std::int32_t slot, std::int32_t monsters) {
  constexpr std::int32_t firstRoundSerial = 2;  // one for all: they share a line of the report
  constexpr std::int32_t standsStill = -9999;
  const auto row = HeroRowOf(placement.nUnitIndex);
  if (!row) {
    const bool isEmptyPlace = placement.nUnitIndex == 0;
    // Index 0 is an ordinary empty place and stays silent; any other unknown index is worth a
    // warning.
    if (!isEmptyPlace) Warn(monsterCreator, "#21 no data heroIndex", placement.nUnitIndex);
    return;
  }
  const bool isLater = kind == Monsters::LaterRound, leads = placement.nLeader > 0;
  const Ptr<HeroData> hero = NewMonster(*row, isLater ? slot + 1 : firstRoundSerial, placement.nUnitLevel);
  hero->StarGrade = placement.nUnitStarGrade;
  hero->Awaken = isLater ? 0 : placement.nAwaken;
  const Object* const model = ModelOf(*hero, *row, monsterCreator);
  Hex* const tile = SpawnTile(Side::Enemy, kind == Monsters::Training ? slot + 1 : placement.nUnitRespawnPos);
  if (!model || !tile) return;

  const bool hasParts = kind == Monsters::Raid && row->heroType == eHeroType::BossRaid;
  PlayerBase* const unit = Instantiate(model, tile);
  // Set before Enlist, so that the value is there while SetInitValue runs.
  if (hasParts) unit->m_sInstantHero->m_nBossRaidWeekStage = battle.m_nBossRaidWeekStage;
  if (!Enlist(unit, hero, leads, Side::Enemy, slot, &placement)) return;
  // Set before Present, which decides by m_bBoss whether there is a report line and an entrance.
  if (battle.m_eStageMode == StageClearType::BOSS_WAR && battle.checkLastRound()) unit->m_bBoss = leads;
  if (kind == Monsters::Training)
    unit->AddInstantTurnSpeedValue(standsStill, 0);
  else
    HandOutDrops(*unit, slot, monsters);

  EndGameHeroUnitData record = RecordOf(*unit, *hero, isLater ? 0 : firstRoundSerial);
  if (isLater && slot == 0) record.nLeader = unit->m_nLeader;
  Present(*unit, kind, record);
  // Comes last, when the boss itself is set up, standing and listed.
  if (hasParts) units.CreateBossRaidDummy(unit);
}

/// Of all monsters only a boss is told to the server by name, and only a boss makes an entrance.
void TeamBuilder::Present(PlayerBase& monster, Monsters kind, const EndGameHeroUnitData& record) {
  constexpr float entranceSeconds = 2, untilItLands = 1.5f;
  const bool isRaid = kind == Monsters::Raid;
  // In a raid whose intro is skipped, the boss gets neither the report line nor the entrance.
  const bool isNamed = monster.m_bBoss && !(isRaid && battle.CheckRaidIntroSkipStatus());
  if (isNamed) Record(Side::Enemy, monster.m_nInitSlot) = record;
  // The entrance needs an animator whose first parameter is "triggerStart"; the null test has to
  // come before it is read. In a raid, only the raid boss itself enters this way.
  const bool enters = isNamed && monster.m_sUnitAction && monster.m_sUnitAction->FirstParameter() == "triggerStart" &&
                      (!isRaid || monster.IsRaidBoss());
  if (!enters) return monster.UnitAnimation(UnitAniType::IDLE);
  // The battle is told to wait 2 seconds, longer than the 1.5 that the shadow routine gets. A raid
  // sets no delay here.
  if (!isRaid) battle.m_nCreateBossAniDelay = entranceSeconds;
  monster.ShowShadow(false);
  units.Start(monster.DisibleShadow(untilItLands, true));
  monster.UnitAnimation(UnitAniType::START_IDLE);
}

// --- When all stand

void TeamBuilder::KeepStartStats(PlayerBase& unit) {
  unit.m_nInitAtk = unit.m_sInstantHero->GetAtk();
  unit.m_nInitDef = unit.m_sInstantHero->GetDef();
  unit.m_nInitTurnSpeed = unit.m_sInstantHero->GetTurnSpeed();
}

void TeamBuilder::CloseUnit(PlayerBase& unit) {
  InstantHero& stats = *unit.m_sInstantHero;
  const bool isPlayers = unit.m_bPlayerTeam;
  // Passives come before everything below, so the start values, the health in the report and the
  // totals all include them.
  stats.SetCommonPassive(&unit, isPlayers ? units.m_lMyteamCommonSystemEffect : units.m_lEnemyteamCommonSystemEffect);
  KeepStartStats(unit);
  // Units from slot 6 on, such as summons, get passives and start values but no report line and no
  // part in the totals.
  if (unit.m_nInitSlot >= deckSlots) return;
  Record(isPlayers ? Side::Player : Side::Enemy, unit.m_nInitSlot).nStartHP = stats.GetMaxHP(false);
  // This enemy keeps its report line but stays out of the totals.
  if (!isPlayers && stats.m_nHeroID == arenaTowerHeroID) return;

  // What a server tells of its heroes may be anything.
  const auto add = [](std::int32_t& sum, std::int32_t value) { sum = Saturated(std::int64_t{sum} + value); };
  BattleResultData& sums = *battle.m_sBattleResultData;
  add(isPlayers ? sums.nPlayerTotalAtk : sums.nMonsterTotalAtk,
      stats.GetAtk(&unit, ElementRelationType::DRAW, nullptr));
  add(isPlayers ? sums.nPlayerTotalDef : sums.nMonsterTotalDef, stats.GetDef(&unit, nullptr));
  add(isPlayers ? sums.nPlayerTotalTurnValue : sums.nMonsterTotalTurnValue, stats.GetTurnSpeed(&unit));
  add(isPlayers ? sums.nPlayerTotalMoveRange : sums.nMonsterTotalMoveRange, stats.GetMoveRange(&unit));
  add(isPlayers ? sums.nPlayerTotalHP : sums.nMonsterTotalHP, stats.GetMaxHP(false));
}

void TeamBuilder::Close(bool keepsStartHealth) {
  std::size_t heroes = 0;
  for (const Ref<PlayerBase>& unit : units.m_lPlayers) {
    CloseUnit(*unit);
    // The counter moves only for the player's units, so enemies between them do not shift the
    // match with m_lInitPlayers. It runs after CloseUnit, so that the stored maximum health
    // includes the passives.
    if (unit->m_bPlayerTeam && keepsStartHealth && heroes < units.m_lInitPlayers.size())
      units.m_lInitPlayers[heroes++]->SetUseResult_MaxHP(unit->m_sInstantHero->GetMaxHP(false));
  }
}

void TeamBuilder::CloseEnemies() {
  BattleResultData& sums = *battle.m_sBattleResultData;
  // CloseUnit adds to the totals, so without this reset the enemies of an earlier round would be
  // counted again. The player's totals are left alone.
  sums.nMonsterTotalAtk = sums.nMonsterTotalDef = sums.nMonsterTotalTurnValue = sums.nMonsterTotalMoveRange =
      sums.nMonsterTotalHP = 0;
  for (const Ref<PlayerBase>& unit : units.m_lPlayers)
    if (!unit->m_bPlayerTeam) CloseUnit(*unit);
}
