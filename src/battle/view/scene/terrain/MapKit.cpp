/*
 * Surrounds a board with randomly chosen models. Dress seeds the random source, scatters loose
 * things, and then either closes the board in with four straight sides or fills the wall pieces
 * found below the block. All models are placed through Put. Every draw comes from the one source,
 * so an added, dropped or reordered draw changes what follows for the same seed.
 */
#include "battle/view/scene/terrain/MapKit.h"

#include <algorithm>
#include <cmath>

#include "engine/drawing/Rendering.h"
#include "engine/objects/Fields.h"

REGISTER_COMPONENT(MapEdge);
REGISTER_COMPONENT(MapKit);

namespace {
constexpr float edgeCell = 2;

// The y of these areas is the z of the scene, so front widens towards the south and back towards
// the north.
Rect Widened(Rect area, float left, float front, float back) {
  return {area.x - left, area.y - front, area.width + 2 * left, area.height + front + back};
}
}  // namespace

void MapEdge::Describe(Fields& f) { FIELDS(f, cells, isCorner, isTall); }

void MapKit::Describe(Fields& f) {
  FIELDS(f, materials, low, tall, behind, beside, litter, isBuilt, crowding, landBehind);
}

void MapKit::Dress(Object& container, const Object& block, Rect board, const std::vector<Vec2>& holes,
                   std::uint64_t seed) {
  chance_.Seed(seed);
  Scatter(container, board, holes);
  if (isBuilt) return Enclose(container, board);
  // In a notch of the outline a tall piece would hide the tiles behind it.
  const float back = container.ToWorld().Point({0, 0, board.Top()}).z;
  // Tall models go only on edges marked tall that stand level with the northernmost row or behind
  // it, compared in world space; the others get low ones.
  for (const MapEdge* const edge : block.FindAll<MapEdge>())
    FillEdge(*edge, edge->isTall && edge->object->Position().z >= back ? tall : low);
}

void MapKit::Scatter(Object& container, Rect board, const std::vector<Vec2>& holes) {
  constexpr float spacing = 2.3f, play = 0.8f, sideways = 11, inFront = 6, holeWithBank = 1.25f;
  constexpr int litterCount = 46;
  // Between the board and the border of walled is the strip for the walls; loose things further
  // out fill the rest of seen.
  const Rect walled = Widened(board, 2.8f, 2.6f, 2.7f), seen = Widened(board, sideways, inFront, landBehind);
  for (float z = seen.y; z < seen.Top(); z += spacing) {
    for (float x = seen.x; x < seen.Right(); x += spacing) {
      // With a play of 0.8 either way on a grid of 2.3, neighbours in a row stay at least 0.7
      // apart.
      const Vec2 at{x + chance_.Range(-play, play), z + chance_.Range(-play, play)};
      const bool mayBeHigh = at.y > board.Center().y;
      // The half in front of the board's middle is filled half as densely: a crowding of 0.7
      // becomes 0.35 there.
      if (!walled.Contains(at) && chance_.Value() < (mayBeHigh ? crowding : crowding / 2))
        PutLoosely(mayBeHigh ? behind : beside, container, {at.x, 0, at.y});
    }
  }
  // A place within 1.25 of the middle of a hole is dropped and not drawn again, so fewer than 46
  // may lie there.
  for (int i = 0; i < litterCount; ++i) {
    const float x = chance_.Range(walled.x, walled.Right()), z = chance_.Range(walled.y, walled.Top());
    const auto isIn = [&](Vec2 hole) { return (Vec2(x, z) - hole).Length() < holeWithBank; };
    if (std::ranges::none_of(holes, isIn)) PutLoosely(litter, container, {x, 0, z});
  }
}

void MapKit::Enclose(Object& container, Rect board) {
  constexpr float beyondWest = 1.75f, beyondEast = 0.9f, beyondRows = 1.6f;  // the last square of the east is half
  constexpr float stretch = 1.7f, thickness = 0.75f;
  const float west = board.x - beyondWest, east = board.Right() + beyondEast;
  const float south = board.y - beyondRows, north = board.Top() + beyondRows;
  // A piece has its post where it begins, so each side gives one to a corner.
  const auto build = [&](const Models& pieces, Vec3 from, Vec3 to, float heading) {
    // Rounding the count and stretching the pieces closes the side exactly: a length of 10 takes 6
    // pieces of about 1.67, each scaled by 0.83 since a model is 2 long.
    const float length = (to - from).Length(), count = std::round(length / stretch);
    for (float i = 0; i < count; ++i) {
      Object* const piece = Put(pieces, container, Lerp(from, to, (i + 0.5f) / count));
      if (!piece) return;
      piece->SetLocalAngles({0, heading, 0});
      piece->SetLocalScale({length / count / edgeCell, 1, thickness});
    }
  };
  // Each side starts where the one before ended, so the ring has no gap. Only the north, behind
  // the board, is tall.
  build(low, {west, 0, south}, {east, 0, south}, 0);
  build(low, {east, 0, south}, {east, 0, north}, 270);
  build(tall, {east, 0, north}, {west, 0, north}, 180);
  build(low, {west, 0, north}, {west, 0, south}, 90);
}

void MapKit::FillEdge(const MapEdge& edge, const Models& straight) {
  for (std::int32_t i = 0; i < edge.cells; ++i) {
    const float along = edgeCell * static_cast<float>(i);
    // The position is local to the edge, so the things follow its turn and scale. Straight ones
    // are set back by 0.2, away from the board.
    PutLoosely(edge.isCorner ? beside : straight, *edge.object, {along, 0, edge.isCorner ? along : -0.2f});
  }
}

void MapKit::PutLoosely(const Models& models, Object& parent, Vec3 position) {
  Object* const thing = Put(models, parent, position);
  if (!thing) return;
  thing->SetLocalAngles({0, chance_.Range(0.0f, 360.0f), 0});
  thing->SetLocalScale(chance_.Range(0.8f, 1.2f));
}

Object* MapKit::Put(const Models& models, Object& parent, Vec3 position) {
  if (models.empty()) return nullptr;
  Object* const thing = Object::Create("Scenery", &parent);
  thing->SetLocalPosition(position);
  MeshRenderer* const renderer = thing->Add<MeshRenderer>();
  renderer->mesh = models[std::size_t(chance_.Range(0, static_cast<int>(models.size())))];
  // All models share one list of materials, so their parts must come in the same order.
  renderer->SetSharedMaterials(materials);
  return thing;
}
