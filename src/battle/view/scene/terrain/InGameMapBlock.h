#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

class InGameMapHurdle;
class ItemData_StageItem;
struct DataTheme_MapThemeRow;

/// A hole in the board. It shows a bank towards each neighbour that is no hole.
class UnitMapHole : public Component {
 public:
  void Describe(Fields& f) override;

  std::int32_t posX = -1, posY = -1;
  Ref<Object> sideC0, sideC1, sideU0, sideU1, sideD0, sideD1;  // its own row, the one above, below; 0 is west
};

/// Dresses a board by its theme: ground, light, holes, what stands on its cells, and walls along its outline.
///
/// It works on squares, one for each cell, as if no row were shifted; odd rows get one more at their eastern end.
class InGameMapBlock : public Component {
 public:
  enum class eSidePlan : std::int32_t {
    None = 0,
    North = 110,
    South = 120,
    West = 130,
    East = 140,
    NW = 210,
    NE = 220,
    SW = 230,
    SE = 240
  };
  /// A square within the outline, and which of its sides still want a wall.
  struct stMaskSide {
    std::int32_t nX = 0, nY = 0, tiletype = 0;
    bool isTop = false, isLeft = false, isRight = false, isBottom = false;
  };
  using Square = std::pair<std::int32_t, std::int32_t>;

  static Vec3 OverlayScale();  // that of the tile marks
  static Vec3 GetTilePos(std::int32_t x, std::int32_t y);

  // --- InGameMapBlock.cpp
  void Make_MapBlock(InGameMapHurdle* mapStageHurdle);
  void ClearObjects();
  void MakeThemeObjects();
  Object* CreateMapMask(std::int32_t x, std::int32_t y, std::int32_t masktype, Object* container);
  void MakeMapHole();
  void CreateMapHole(std::int32_t x, std::int32_t y, Object* container);
  void SetMapHoleSide(UnitMapHole* unitHole, std::int32_t x, std::int32_t y) const;
  bool IsMapHoleSide(std::int32_t x, std::int32_t y) const;
  void MakeMapGrass();
  void CreateMapGrass(std::int32_t x, std::int32_t y, Object* container);

  // --- InGameMapBlock_Walls.cpp
  void Check_MapSide();  // walks around the outline, clockwise
  void Make_MapSideTop();
  void Make_MapSideBottom();
  void Make_MapSideWest();
  void Make_MapSideEast();
  void Make_CheckFinish();
  /// Straight pieces beside a run of squares that goes east or north from there.
  void CreateMapPlanS(std::int32_t nX, std::int32_t nY, std::int32_t nSize, eSidePlan type, Object* container);
  /// A piece in the notches of a staircase of so many steps.
  Object* CreateMapPlanC(std::int32_t nX, std::int32_t nY, std::int32_t nSize, eSidePlan type, Object* container);

 private:
  static constexpr std::int32_t longestPiece = 4;
  using Pieces = std::array<std::vector<Ref<Object>>, longestPiece>;  // by length, from 1 on
  struct posMinMax {
    std::int32_t nMin = INT32_MAX, nMax = INT32_MIN;
    void Add(std::int32_t n);
    bool Holds(std::int32_t n) const { return n >= nMin && n <= nMax; }
  };
  class LongSide;

  void MakeContainers();
  void ReadCells(std::int32_t width, std::int32_t height);
  void PlaceTheme(posMinMax across, posMinMax along);
  void DressTheme();
  Object* AddThemePart(const std::string& name, const char* what);
  std::int32_t SquareAt(std::int32_t x, std::int32_t y) const;  // 0 outside
  void ForEachSquare(std::int32_t value, const std::function<void(std::int32_t, std::int32_t)>& visit) const;
  void MakeShortSide(bool stMaskSide::* open, eSidePlan type, Object* container);
  Object* PlacePiece(const Object* piece, std::string name, Square at, eSidePlan type, Object* container) const;

  static constexpr Vec3 blockScale{0.5f, 1, 0.5f};
  Ref<ItemData_StageItem> gameStageItem;
  Pieces preMapPlanS, preMapPlanC, preMapTopPlanS, preMapTopPlanC;
  Ref<Object> preMapMask, preMapHole, preTerrian;
  Ref<Object> objMapMaskTile, objSideTop, objSideBottom, objSideWest, objSideEast, objMapHoleTile, objMapGrass,
      objMapTheme;
  bool isMapSideBlock = true;                            // the theme has walls
  std::vector<std::vector<std::int32_t>> arrayMaskTile;  // [x][y], while it builds
  std::map<Square, stMaskSide> dicMapMaskTile;           // from west to east, each column from the south
  std::vector<stMaskSide> listMapSide;
  std::map<Square, std::int32_t> dicMapSide;  // the corners placed: size + type
};
