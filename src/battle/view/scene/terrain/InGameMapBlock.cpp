/*
 * Builds the ground of a battle map from the cells of a stage: masks, holes, scenery and the theme
 * around them. Make_MapBlock runs the steps in a fixed order: the theme decides whether there are
 * side pieces, the containers have to exist before they are filled, and the later steps read the
 * grid. ReadCells fills that grid, arrayMaskTile, the mask step closes its gaps, and a completed
 * build empties it. What hangs under MapBlockScale is placed in squares, what hangs under
 * MapBlockWorld in world measures.
 */
#include "battle/view/scene/terrain/InGameMapBlock.h"

#include <algorithm>

#include "battle/model/ItemData_StageItem.h"
#include "battle/model/MapManager.h"
#include "battle/view/scene/InGameManager.h"
#include "battle/view/scene/InGameMapStage.h"
#include "battle/view/scene/effects/OverlayManager.h"
#include "battle/view/scene/terrain/InGameMapHurdle.h"
#include "battle/view/scene/terrain/MapKit.h"
#include "core/log/Log.h"
#include "data/resources/ResManager.h"
#include "data/stage/DataStage_Roundgroup.h"
#include "data/stage/DataTheme_MapTheme.h"
#include "engine/base/Format.h"
#include "engine/drawing/Rendering.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(InGameMapBlock);
REGISTER_COMPONENT(UnitMapHole);

namespace {
// HoleCell and SceneryCell are compared with the tile types of the stage's cells. The negative
// values are written by this code: HalfCell for the overhang of odd rows, Filler for gaps within
// the outline.
enum SquareValue : std::int32_t { NoCell = 0, HoleCell = 2, SceneryCell = 3, HalfCell = -1, Filler = -9 };
// Rows of hexagons standing on a point overlap by a quarter of their height, so a height of 2
// gives a pitch of 1.5.
constexpr float rowPitch = MapManager::m_nHexH * 0.75f;

// The copy's name carries its square: a source named Rock at 3, 12 becomes Rock_03_12.
Object* AddOnCell(Object* container, const Object* source, std::int32_t x, std::int32_t y, Vec3 position) {
  Object* const thing = UtilFunction::AddChildPlaced(container, source);
  thing->SetName(Format("{0}_{1:D2}_{2:D2}", source->Name(), x, y));
  thing->SetLocalPosition(position);
  return thing;
}

void Straighten(Object& part, Vec3 scale) {
  part.SetLocalRotation({});
  part.SetLocalPosition({});
  part.SetLocalScale(scale);
}
}  // namespace

void UnitMapHole::Describe(Fields& f) { OPTIONAL_FIELDS(f, sideC0, sideC1, sideU0, sideU1, sideD0, sideD1); }

void InGameMapBlock::posMinMax::Add(std::int32_t n) {
  nMin = std::min(nMin, n);
  nMax = std::max(nMax, n);
}

// Without an overlay the factor is 1, so callers can multiply by it in any case.
Vec3 InGameMapBlock::OverlayScale() {
  return OverlayManager::Instance ? OverlayManager::Instance->object->LocalScale() : Vec3{1, 1, 1};
}

Vec3 InGameMapBlock::GetTilePos(std::int32_t x, std::int32_t y) {
  // Odd rows are shifted half a square east: (2, 3) gives (2.5, 0, 3), while (2, 4) gives (2, 0,
  // 4). Comparing with 0 also works for negative odd rows, where the remainder is -1.
  return {static_cast<float>(x) + (y % 2 != 0 ? 0.5f : 0), 0, static_cast<float>(y)};
}

void InGameMapBlock::Make_MapBlock(InGameMapHurdle* mapStageHurdle) {
  if (!mapStageHurdle) return;
  gameStageItem = mapStageHurdle->gameStageItem;
  if (!gameStageItem) return UtilFunction::LogError("*** Error InGameMapBlock::Make_MapBlock() #1, stageIndex=null");
  if (!gameStageItem->tableMapTheme)
    return UtilFunction::LogError(
        Format("*** Error InGameMapBlock::Make_MapBlock() #2, stageIndex={0}", gameStageItem->stageIndex));
  // Comes after the checks, so that a call without usable data leaves the previous map standing.
  ClearObjects();
  MakeThemeObjects();
  MakeContainers();
  ReadCells(mapStageHurdle->nMapSizeX, mapStageHurdle->nMapSizeY);

  // The columns hold their extent in y, the rows theirs in x. Half cells count as well, since
  // anything but NoCell is added.
  std::map<std::int32_t, posMinMax> columns, rows;
  posMinMax across, along;
  for (std::int32_t x = 0; x < std::ssize(arrayMaskTile); ++x) {
    for (std::int32_t y = 0; y < std::ssize(arrayMaskTile[0]); ++y) {
      if (SquareAt(x, y) == NoCell) continue;
      columns[x].Add(y);
      rows[y].Add(x);
      across.Add(x);
      along.Add(y);
    }
  }
  // A stage without cells ends here, with empty containers and no theme parts.
  if (columns.empty()) return;
  PlaceTheme(across, along);
  DressTheme();

  // Within the outline is what has cells on both sides, in its column and in its row.
  for (const auto& [x, column] : columns) {
    // Both conditions are needed: without side pieces MakeContainers has made no objMapMaskTile to
    // hold the masks.
    for (std::int32_t y = column.nMin; y <= column.nMax && preMapMask && isMapSideBlock; ++y) {
      if (!rows[y].Holds(x)) continue;
      // A reference into the grid, so the Filler is seen by the side steps below. If column 3 has
      // cells at y = 1 and 4, and row 2 has cells at x = 0 and 5, the empty square (3, 2) becomes
      // -9 and gets a mask.
      std::int32_t& value = arrayMaskTile[std::size_t(x)][std::size_t(y)];
      if (value == NoCell) value = Filler;
      CreateMapMask(x, y, value, objMapMaskTile);
      dicMapMaskTile[{x, y}] = {x, y, value};
    }
  }
  MakeMapHole();
  MakeMapGrass();
  Check_MapSide();
  Make_MapSideTop();
  Make_MapSideBottom();
  Make_MapSideWest();
  Make_MapSideEast();
  Make_CheckFinish();
  // The kit is looked for below objMapTheme, so it can only be found after DressTheme has added
  // the parts.
  if (MapKit* const kit = objMapTheme->Find<MapKit>()) {
    std::vector<Vec2> holes;
    // objMapGrass lies under the world container, without the scale of the squares, so the factors
    // are applied by hand: a hole at (2, 3) is passed as 2.5 widths and 3 row pitches.
    ForEachSquare(HoleCell, [&holes](std::int32_t x, std::int32_t y) {
      const Vec3 tile = GetTilePos(x, y);
      holes.emplace_back(tile.x * MapManager::m_nHexW, tile.z * rowPitch);
    });
    kit->Dress(*objMapGrass, *object,
               {float(across.nMin) * MapManager::m_nHexW, float(along.nMin) * rowPitch,
                float(across.nMax - across.nMin) * MapManager::m_nHexW, float(along.nMax - along.nMin) * rowPitch},
               holes, static_cast<std::uint64_t>(gameStageItem->stageMapId));
  }
  // From here on SquareAt answers NoCell for every square until the next build.
  arrayMaskTile.clear();
}

// The children are destroyed at once and not later, because the loop ends only when ChildCount has
// fallen to 0.
void InGameMapBlock::ClearObjects() {
  while (object->ChildCount() > 0) Object::DestroyNow(object->Children().back());
  dicMapSide.clear();
  dicMapMaskTile.clear();
  listMapSide.clear();
}

void InGameMapBlock::MakeThemeObjects() {
  const auto complain = [this](const char* what) {
    UtilFunction::LogError("*** Error " + UtilFunction::LogComponentName(this) + ", " + what);
  };
  const Ptr<const DataTheme_MapThemeRow> theme = gameStageItem ? gameStageItem->tableMapTheme : nullptr;
  if (!theme) return complain("MakeThemeObjects() #1");
  Lighting::SetAmbient(theme->mapAmbientColor);
  const std::string& hole = theme->excelData.map_maphole;
  // Loaded anew on each build because it depends on the theme. The mask and the terrain have fixed
  // names and are kept once found.
  preMapHole = InGameMapStage::GetStagePrefab(hole.empty() ? "MapHole_Water" : hole);
  if (!preMapHole) complain("MakeThemeObjects() map_maphole");
  if (!preMapMask) preMapMask = InGameMapStage::GetStagePrefab("Map_Mask");
  if (!preMapMask) complain("Map_Mask");
  if (!preTerrian) preTerrian = InGameMapStage::GetStagePrefab("TerrianPlane");

  // A theme whose list C covers fewer sizes than longestPiece gets no side pieces, and therefore
  // no masks either.
  isMapSideBlock = std::ssize(theme->listMapSideC) >= longestPiece;
  if (!isMapSideBlock) return;
  const auto load = [](const DataTheme_MapThemeRow::Pieces& names, bool tellsMissing) {
    Pieces pieces;
    for (std::size_t size = 0; size < pieces.size() && size < names.size(); ++size) {
      for (const std::string& name : names[size]) {
        // A prefab that is not found is stored as null, which keeps the entries in line with the
        // names in the table. Only the C pieces of the top report it.
        if (!pieces[size].emplace_back(InGameMapStage::GetStagePrefab(name)) && tellsMissing)
          UtilFunction::LogError("*** Error InGameMapBlock::MakeThemeObjects () name=" + name);
      }
    }
    return pieces;
  };
  preMapPlanC = load(theme->listMapSideC, false);
  preMapPlanS = load(theme->listMapSideS, false);
  preMapTopPlanC = load(theme->listMapTopC, true);
  preMapTopPlanS = load(theme->listMapTopS, false);
}

void InGameMapBlock::MakeContainers() {
  Object* const squares = Object::Create("MapBlockScale", object);
  Object* const world = Object::Create("MapBlockWorld", object);
  // This scale turns squares into world measures, so children can be placed by plain column and
  // row.
  squares->SetLocalScale(OverlayScale() * Vec3{MapManager::m_nHexW, 1, rowPitch});
  if (isMapSideBlock) {
    objMapMaskTile = Object::Create("MapMaskTile", squares);
    objSideTop = Object::Create("MapSideTop", squares);
    objSideBottom = Object::Create("MapSideBottom", squares);
    objSideWest = Object::Create("MapSideWest", squares);
    objSideEast = Object::Create("MapSideEast", squares);
  }
  objMapHoleTile = Object::Create("MapHoleTile", squares);
  objMapGrass = Object::Create("MapGrass", world);
  objMapGrass->SetLocalScale(OverlayScale());
  objMapTheme = Object::Create("MapTheme", world);
}

// --- Squares

void InGameMapBlock::ReadCells(std::int32_t width, std::int32_t height) {
  // The additional column at x = width takes the half cells of odd rows: with a width of 4, a cell
  // at (3, 1) makes (4, 1) a HalfCell. The loop that writes them goes from east to west, as
  // otherwise each half cell would count as a cell and spread across the rest of the row.
  arrayMaskTile.assign(std::size_t(width) + 1, std::vector<std::int32_t>(std::size_t(height) + 1, NoCell));
  for (const ItemData_StageItem::Cell& cell : gameStageItem->listMapItemData) {
    const std::int32_t x = cell->excelData.posx, y = cell->excelData.posy;
    if (cell->excelData.tiletype == NoCell) continue;
    // Tested against the map's size and not the grid's, so no cell of the stage lands in the
    // additional column or row.
    if (x >= 0 && x < width && y >= 0 && y < height)
      arrayMaskTile[std::size_t(x)][std::size_t(y)] = cell->excelData.tiletype;
    else
      UtilFunction::LogError(
          Format("*** Error InGameMapBlock::Make_MapBlock() stageIndex={0}, mapSizeX={1}, mapSizeY={2}, T_MapItem "
                 "posx={3}, posy={4}",
                 gameStageItem->stageIndex, width, height, x, y));
  }
  // The cells of odd rows reach into the square east of them.
  for (std::int32_t y = 1; y < height; y += 2)
    for (std::int32_t x = width; x >= 1; --x)
      if (SquareAt(x, y) == NoCell && SquareAt(x - 1, y) != NoCell)
        arrayMaskTile[std::size_t(x)][std::size_t(y)] = HalfCell;
}

std::int32_t InGameMapBlock::SquareAt(std::int32_t x, std::int32_t y) const {
  // Neighbours beyond the edge may be asked for without a check. x is tested first, which keeps
  // arrayMaskTile[0] from being read when the grid is empty.
  const bool isInside = x >= 0 && x < std::ssize(arrayMaskTile) && y >= 0 && y < std::ssize(arrayMaskTile[0]);
  return isInside ? arrayMaskTile[std::size_t(x)][std::size_t(y)] : NoCell;
}

void InGameMapBlock::ForEachSquare(std::int32_t value,
                                   const std::function<void(std::int32_t, std::int32_t)>& visit) const {
  for (std::int32_t x = 0; x < std::ssize(arrayMaskTile); ++x)
    for (std::int32_t y = 0; y < std::ssize(arrayMaskTile[0]); ++y)
      if (SquareAt(x, y) == value) visit(x, y);
}

// Masks stand on whole squares, without the half shift that GetTilePos gives to odd rows; the half
// cells make up for it.
Object* InGameMapBlock::CreateMapMask(std::int32_t x, std::int32_t y, std::int32_t masktype, Object* container) {
  if (!preMapMask) return nullptr;
  Object* const mask = AddOnCell(container, preMapMask, x, y, {float(x), 0, float(y)});
  // The value is written with its sign, so 2 ends the name in _[+2] and a Filler in _[-9].
  mask->SetName(mask->Name() + Format("_[{0:+#;-#;+0}]", masktype));
  mask->SetLocalScale(blockScale);
  return mask;
}

// --- The theme

void InGameMapBlock::PlaceTheme(posMinMax across, posMinMax along) {
  constexpr float squaresOfPlains = 10;  // at scale 1
  // Columns 0 to 9 and rows 0 to 5 give 10. One more square is added for the scale, 11 / 10 = 1.1
  // before the width and the overlay's factor, and the centre lies at 4.5, 2.5.
  const std::int32_t longerSide = std::max(across.nMax - across.nMin, along.nMax - along.nMin) + 1;
  objMapTheme->SetLocalPosition(
      MapManager::GetMapWorldPosTheme(float(across.nMin + across.nMax) / 2, float(along.nMin + along.nMax) / 2, 0));
  objMapTheme->SetLocalScale(float(longerSide + 1) / squaresOfPlains * MapManager::m_nHexW * OverlayScale().x);
  // The upper bounds in the name are exclusive: the same map is called MapTheme_00,10_00,06.
  objMapTheme->SetName(
      Format("MapTheme_{0:D2},{1:D2}_{2:D2},{3:D2}", across.nMin, across.nMax + 1, along.nMin, along.nMax + 1));
}

// An empty name means that the theme has no such part and is passed over silently; a name without
// a prefab is logged. Both give null, so callers have to check.
Object* InGameMapBlock::AddThemePart(const std::string& name, const char* what) {
  if (name.empty()) return nullptr;
  if (const Object* const source = InGameMapStage::GetStagePrefab(name))
    return UtilFunction::AddChildPlaced(objMapTheme, source);
  UtilFunction::LogError(Format("*** Error {0}, {1} name={2}", UtilFunction::LogComponentName(this), what, name));
  return nullptr;
}

void InGameMapBlock::DressTheme() {
  const stDataTheme_MapTheme& theme = gameStageItem->tableMapTheme->excelData;
  Object* const plains = AddThemePart(theme.map_plains, "Map_Plans");
  // Without plains an empty object takes their place.
  Straighten(plains ? *plains : *Object::Create("map_plains_empty", objMapTheme), OverlayScale());
  AddThemePart(theme.map_decal, "Map_Decal");

  const Object* const surroundings = AddThemePart(theme.map_env, "Map_Env");
  Animator* const weather = surroundings ? surroundings->Find<Animator>() : nullptr;
  if (weather) weather->SetBool("ThunderOn", true);
  if (InGameManager* const scene = object->FindUp<InGameManager>()) {
    // Assigned even when null, so that the scene does not keep the light or animator of an earlier
    // theme.
    scene->gameEnvLight = surroundings ? surroundings->Find<Light>() : nullptr;
    scene->gameEnvAnimator = weather;
  }
  if (preTerrian) Straighten(*Object::Copy(preTerrian, objMapTheme), OverlayScale());

  const auto round = DataStage_Roundgroup::Instance()->GetResource(gameStageItem->stageRoundId);
  // The effect belongs to the round and not to the theme. A missing round or prefab leaves it out
  // without a message.
  if (const Object* const effect = round ? InGameMapStage::GetStagePrefab(round->excelData.map_fx) : nullptr)
    UtilFunction::AddChildPlaced(objMapTheme, effect)->SetLocalPosition({});
}

// --- Holes and scenery

void InGameMapBlock::MakeMapHole() {
  ForEachSquare(HoleCell, [this](std::int32_t x, std::int32_t y) { CreateMapHole(x, y, objMapHoleTile); });
}

void InGameMapBlock::CreateMapHole(std::int32_t x, std::int32_t y, Object* container) {
  // Holes use GetTilePos, with its half shift, because they have the place of the hexagon itself
  // and not of its square.
  if (preMapHole) SetMapHoleSide(AddOnCell(container, preMapHole, x, y, GetTilePos(x, y))->Get<UnitMapHole>(), x, y);
}

void InGameMapBlock::SetMapHoleSide(UnitMapHole* unitHole, std::int32_t x, std::int32_t y) const {
  if (!unitHole) return;
  unitHole->posX = x;
  unitHole->posY = y;
  // Because of the half shift, the two neighbours in an adjoining row depend on the row: a hole at
  // (2, 2) has columns 1 and 2 above and below it, a hole at (2, 3) has columns 2 and 3.
  const std::int32_t west = y % 2 == 0 ? x - 1 : x;  // in the rows above and below
  // A side is shown only where the neighbour is not a hole, so adjoining holes run together into
  // one.
  UtilFunction::SetUI_ActiveSelf(unitHole->sideC0, IsMapHoleSide(x - 1, y));
  UtilFunction::SetUI_ActiveSelf(unitHole->sideC1, IsMapHoleSide(x + 1, y));
  UtilFunction::SetUI_ActiveSelf(unitHole->sideU0, IsMapHoleSide(west, y + 1));
  UtilFunction::SetUI_ActiveSelf(unitHole->sideU1, IsMapHoleSide(west + 1, y + 1));
  UtilFunction::SetUI_ActiveSelf(unitHole->sideD0, IsMapHoleSide(west, y - 1));
  UtilFunction::SetUI_ActiveSelf(unitHole->sideD1, IsMapHoleSide(west + 1, y - 1));
}

// Squares off the grid count as a side too, since SquareAt gives NoCell there; a hole at the edge
// is thus closed.
bool InGameMapBlock::IsMapHoleSide(std::int32_t x, std::int32_t y) const { return SquareAt(x, y) != HoleCell; }

void InGameMapBlock::MakeMapGrass() {
  ForEachSquare(SceneryCell, [this](std::int32_t x, std::int32_t y) { CreateMapGrass(x, y, objMapGrass); });
}

void InGameMapBlock::CreateMapGrass(std::int32_t x, std::int32_t y, Object* container) {
  const ItemData_StageItem::Cell cell = gameStageItem->GetResource(x, y);
  if (!cell || cell->excelData.objecttype_param == "10") return;  // closed, with nothing on it
  // The parameter is used as the prefab's name, and an unknown one adds nothing. The position is
  // in world measures, as objMapGrass is not under the container of the squares.
  if (const Object* const source = ResManager::GetResPrefab(cell->excelData.objecttype_param))
    AddOnCell(container, source, x, y, MapManager::GetMapWorldPos(x, y, 0));
}
