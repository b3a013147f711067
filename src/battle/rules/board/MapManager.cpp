/*
 * Builds the hex board from a list of cells and answers questions of position on it. CreateMap
 * drops the lists of the previous board and makes a tile for each column and row through
 * CreateTile, which hands spawn tiles to RegisterSpawn. Tiles keep offset coordinates, in which
 * odd rows lie half a tile to the right, while distances are taken in cube coordinates.
 */
#include "battle/model/MapManager.h"

#include <algorithm>
#include <cstdlib>

#include "battle/model/ItemData_StageItem.h"
#include "core/log/Log.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(MapManager);

namespace {
enum TileType : std::int32_t { NoGround = 0, Ground = 1, Hole = 2, Scenery = 3 };
}

std::int32_t MapPoint::GetHashCode() const {
  const auto bits = [](std::int32_t n) { return static_cast<std::uint32_t>(n); };
  // The arithmetic is unsigned because signed overflow is undefined. For (1, 2, 3): 397 ^ 2 = 399,
  // 399 * 397 = 158403, and 158403 ^ 3 = 158400.
  return static_cast<std::int32_t>(((bits(X) * 397) ^ bits(Y)) * 397 ^ bits(Z));
}

std::string MapPoint::ToString() const { return Format("[{0} {1} {2}]", X, Y, Z); }

MapManager* MapManager::GetInstance() {
  if (!Instance) Instance = FindInScenes<MapManager>();
  if (!Instance) UtilFunction::LogError("*** Error The scene needs one active MapManager.");
  return Instance;
}

void MapManager::OnCreate() { Instance = this; }

void MapManager::OnDestroy() {
  // Another manager may have registered itself in the meantime, and that one must stay.
  if (Instance == this) Instance = nullptr;
}

void MapManager::CreateMap(const std::vector<Ptr<const stMapCell>>& cells) {
  m_nMyTeamRespawnTotalCount = m_nOtherTeamRespawnTotalCount = 0;
  m_lUserRespown.Clear();
  m_lEnemyRespown.Clear();
  for (HexList* list : {&tiles_, &m_lMoveAbleHexs, &m_lAttackTargetHexs, &m_lRevengeAttackTargetHexs}) list->clear();
  m_aMap.assign(std::max(m_nMapSizeX, 0), {});
  // Columns outside, rows inside: CreateTile appends, so y must ascend for m_aMap[x][y] to be
  // right, and tile (x, y) must land at x * m_nMapSizeY + y in tiles_, the index FindPath uses for
  // its closed marks.
  for (std::int32_t x = 0; x < m_nMapSizeX; ++x)
    for (std::int32_t y = 0; y < m_nMapSizeY; ++y) {
      const auto cell = std::ranges::find_if(
          cells, [&](const auto& at) { return at->excelData.posx == x && at->excelData.posy == y; });
      CreateTile(x, y, cell == cells.end() ? nullptr : cell->get());
    }
}

void MapManager::CreateTile(std::int32_t x, std::int32_t y, const stMapCell* cell) {
  Object* made = m_sHexObject ? Object::Copy(m_sHexObject, object) : Object::Create(m_resHexObject, object);
  made->SetName(Format("{0}_{1:D2}_{2:D2}", made->Name(), x, y));
  made->SetLocalPosition(GetMapWorldPos(x, y, m_MapHexLayer));
  Hex* tile = made->GetOrAdd<Hex>();
  tile->Setm_sMapPos(x, y, y - x);
  m_aMap[x].push_back(tile);
  tiles_.push_back(tile);

  // A position without a cell still gets a tile, inactive and impassable, so that the indexes have
  // no gaps.
  const std::int32_t type = cell ? cell->excelData.tiletype : NoGround;
  const bool isSpawn = cell && (cell->mapObjType == eMapObjType::player || cell->mapObjType == eMapObjType::enemy);
  tile->m_nPassable = type == Ground ? eHexMoveType::WALK : type == Hole ? eHexMoveType::FLY : eHexMoveType::IMPOSSIBLE;
  made->SetActive(type != NoGround && type != Scenery && (type != Hole || isSpawn));
  if (isSpawn) RegisterSpawn(tile, cell->mapObjType == eMapObjType::player, cell->slotnumber);
}

void MapManager::RegisterSpawn(Hex* tile, bool isPlayers, std::int32_t slot) {
  // The first tile keeps the slot. A later one gets no spawn marks and isn't counted.
  if (!(isPlayers ? m_lUserRespown : m_lEnemyRespown).Add(slot, tile)) {
    UtilFunction::LogWarning(Format("*** Warning MapManager::CreateMap() a second spawn {0} at {1} is left out", slot,
                                    tile->m_sMapPos.ToString()));
    return;
  }
  tile->m_bUserPlayerRespown = isPlayers;
  tile->m_nRespownNumber = slot;
  if (slot <= lastHeroSpawn) ++(isPlayers ? m_nMyTeamRespawnTotalCount : m_nOtherTeamRespawnTotalCount);
}

Vec3 MapManager::GetMapWorldPos(std::int32_t x, std::int32_t y, float high) {
  // With a width and height of 2, tile (1, 3) lies at 1 * 2 + 1 = 3 across and 3 * 2 * 0.75 = 4.5
  // along.
  const float shift = y & 1 ? m_nHexW * 0.5f : 0;
  return {static_cast<float>(x) * m_nHexW + shift, high, static_cast<float>(y) * m_nHexH * 0.75f};
}

MapPoint MapManager::Hexm_sMapPos_to_Point(const Hex* hex) {
  if (!hex) ThrowEmptyRef("Hex");
  // Takes the half-tile shift out of the column, so that the three coordinates sum to zero. Tile
  // (3, 5) gives q = 3 - (5 - 1) / 2 = 1 and the point (1, 5, -6).
  const std::int32_t row = hex->m_sMapPos.Y, q = hex->m_sMapPos.X - (row - (row & 1)) / 2;
  return {q, row, -q - row};
}

std::int32_t MapManager::GetDistance(MapPoint a, MapPoint b) {
  // Each step changes two of the coordinates by one, hence the half. From (1, 5, -6) to (1, 2, -3)
  // it is (0 + 3 + 3) / 2 = 3.
  return (std::abs(a.X - b.X) + std::abs(a.Y - b.Y) + std::abs(a.Z - b.Z)) / 2;
}

std::int32_t MapManager::GetDistance(const Hex* a, const Hex* b) {
  return GetDistance(Hexm_sMapPos_to_Point(a), Hexm_sMapPos_to_Point(b));
}

Hex* MapManager::GetHex(std::int32_t x, std::int32_t y, std::int32_t) const {
  if (x < 0 || y < 0 || x >= std::ssize(m_aMap) || y >= std::ssize(m_aMap[x])) return nullptr;
  return m_aMap[x][y];
}

Hex* MapManager::GetOffsetHex(const Hex* centre, std::int32_t offsetX, std::int32_t offsetY) const {
  const MapPoint from = centre->m_sMapPos;
  const std::int32_t row = from.Y + offsetY;
  // Going from an odd to an even row costs a column, so one offset means the same direction from
  // any row. Offset (0, 1) leads from (2, 2) to (2, 3), and from (2, 3) to (3, 4). DirectionKey
  // undoes exactly this.
  const bool shifted = (from.Y & 1) && !(row & 1);
  return GetHex(from.X + offsetX + shifted, row);
}

MapPoint MapManager::DirectionKey(const Hex* from, const Hex* to) {
  const MapPoint a = from->m_sMapPos, b = to->m_sMapPos;
  const bool shifted = (a.Y & 1) && !(b.Y & 1);
  return {b.X - a.X - shifted, b.Y - a.Y, 0};
}

Hex* MapManager::GetCenterHex() const { return GetHex(m_nMapSizeX / 2, m_nMapSizeY / 2); }

Hex* MapManager::getUnitRespownHex(bool bUserPlayer, std::int32_t nSlotNumber) const {
  for (Hex* tile : tiles_)
    if (tile->m_nRespownNumber == nSlotNumber && tile->m_bUserPlayerRespown == bUserPlayer) return tile;
  return nullptr;
}
