#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

class Hex;
class PlayerBase;

using HexList = std::vector<Ref<Hex>>;
using UnitList = std::vector<Ref<PlayerBase>>;

/// A place on the board: column, row and row - column; or a cube coordinate, whose three parts add up to 0.
struct MapPoint {
  std::int32_t X = 0, Y = 0, Z = 0;
  friend constexpr MapPoint operator+(MapPoint a, MapPoint b) { return {a.X + b.X, a.Y + b.Y, a.Z + b.Z}; }
  friend constexpr bool operator==(MapPoint, MapPoint) = default;
  bool Equals(MapPoint other) const { return *this == other; }  // uncalled
  std::int32_t GetHashCode() const;                             // uncalled
  std::string ToString() const;                                 // "[2 3 1]"
};

/// Who may pass a tile: a unit whose flying value is at least this number. Units stop on WALK only.
enum class eHexMoveType : std::int32_t { WALK = 0, FLY = 1, IMPOSSIBLE = 999 };

/// A tile of the board. One that is hidden is never marked and gets no taps.
class Hex : public Component {
 public:
  MapPoint m_sMapPos;
  eHexMoveType m_nPassable = eHexMoveType::WALK;
  bool m_bMovable = false, m_bAttackable = false;  // in the ranges of the acting unit
  bool m_bUserPlayerRespown = false;
  std::int32_t m_nRespownNumber = 0;  // 0: nobody starts here

  void Setm_sMapPos(MapPoint point) { m_sMapPos = point; }  // uncalled
  void Setm_sMapPos(std::int32_t x, std::int32_t y, std::int32_t z) { m_sMapPos = {x, y, z}; }
  bool IsWalkable() const { return m_nPassable == eHexMoveType::WALK; }

  // --- flow/turns/Hex_Taps.cpp
  /// A tap on the tile, or on the figure of the unit that stands on it.
  void OnMouseUp();
  /// Whether a tap does more there than tell that nobody can be reached.
  bool TakesTap() const;
  void PlayTap();  // what a tap means for the hero whose turn it is
  void MoveProcess(PlayerBase* sCurrentPlayer);
  void EqualAttackDistanceMoveProcess(PlayerBase* sCurrentPlayer);
  void AttackProcess(PlayerBase* sCurrentPlayer);
  void Describe(Fields& f) override;

 private:
  enum class Reach { Within, Exact };
  PlayerBase* Occupant();
  void MarkAutoTarget();
  void ShowOccupantInfo();
  void ChooseTap(PlayerBase* unit, Reach reach);
  void ChooseTarget(PlayerBase* unit, Reach reach);
  void TellOutOfReach(PlayerBase* unit);
};
