#pragma once

#include <cstdint>
#include <string_view>

#include "engine/base/Value.h"

class GameManager;
class Hex;
class MapManager;
class Object;
class PlayerBase;
class PlayerManager;
struct DataHero_HeroBaseRow;
struct EndGameHeroUnitData;
struct HeroData;
struct HeroUnitData;

/// The steps by which all modes put their teams on the board. What is missing (a record, a row, a model, a tile) leaves
/// out that one unit, with a warning. Lives no longer than a call.
class TeamBuilder {
 public:
  enum class Side { Enemy, Player };
  /// Which monsters these are; they differ in small things.
  enum class Monsters { FirstRound, LaterRound, Raid, Training };
  static constexpr std::int32_t deckSlots = 6, duelSlots = 4;

  /// `creator` is named in the warnings.
  explicit TeamBuilder(PlayerManager& units, std::string_view creator = "PlayerManager");

  /// Light, backdrop and what ends the round.
  void Prepare();
  void SetClearCondition();
  void AddDeck();  // the six slots, with a friend's hero
  /// A hero of the player; none when it is left out. `serial` stands for it in the result.
  PlayerBase* AddPlayerHero(const Ptr<HeroData>& hero, std::int32_t serial, std::int32_t slot, Hex* tile);
  /// A hero of another player, of so many.
  PlayerBase* AddOpponent(const Ptr<HeroData>& hero, std::int32_t slot, Hex* tile, std::int32_t opponents);
  void AddMonsters(Monsters kind);
  /// Once all stand: what passives give to whole teams, and the sums of the result.
  void Close(bool keepsStartHealth = true);
  void CloseEnemies();

  // --- Their pieces
  Ptr<HeroData> OwnHero(std::int32_t hsn) const;
  static Ptr<HeroData> NewMonster(const DataHero_HeroBaseRow& row, std::int32_t hsn, std::int32_t level);
  static Object* ModelOf(const HeroData& hero, const DataHero_HeroBaseRow& row, std::string_view creator);
  Hex* SpawnTile(Side side, std::int32_t number) const;
  Hex* SpawnTileOrFirst(std::int32_t number) const;               // of the player's side
  PlayerBase* Instantiate(const Object* model, Hex* tile) const;  // not yet set up
  /// Sets it up, stands it on its tile and lists it; none, and it is gone, when that fails.
  PlayerBase* Enlist(PlayerBase* unit, const Ptr<HeroData>& hero, bool isLeader, Side side, std::int32_t slot,
                     const HeroUnitData* placement = nullptr) const;
  static void Stand(PlayerBase& unit, Side side);
  static EndGameHeroUnitData RecordOf(const PlayerBase& unit, const HeroData& hero, std::int32_t serial);
  static void KeepStartStats(PlayerBase& unit);
  EndGameHeroUnitData& Record(Side side, std::int32_t slot) const;
  static void Warn(std::string_view creator, std::string_view what, std::int32_t number);

  PlayerManager& units;
  GameManager& battle;
  MapManager& board;

 private:
  void AddMonster(Monsters kind, const HeroUnitData& placement, std::int32_t slot, std::int32_t monsters);
  void Present(PlayerBase& monster, Monsters kind, const EndGameHeroUnitData& record);
  void HandOutDrops(PlayerBase& unit, std::int32_t slot, std::int32_t count) const;
  void CloseUnit(PlayerBase& unit);

  std::string_view creator_;
};
