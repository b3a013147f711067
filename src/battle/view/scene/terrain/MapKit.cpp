#include "battle/view/scene/terrain/MapKit.h"

#include "engine/base/Clock.h"
#include "engine/drawing/Rendering.h"
#include "engine/objects/Fields.h"

REGISTER_COMPONENT(MapEdge);
REGISTER_COMPONENT(MapKit);

namespace {
Rect Widened(Rect area, float left, float front, float back) {
  return {area.x - left, area.y - front, area.width + 2 * left, area.height + front + back};
}
}  // namespace

void MapEdge::Describe(Fields& f) { FIELDS(f, cells, isCorner, isTall); }

void MapKit::Describe(Fields& f) {
  FIELDS(f, materials, low, tall, behind, beside, litter, isBuilt, crowding, landBehind);
}

void MapKit::Dress(Object& container, const Object& block, Rect board) const {
  constexpr float spacing = 2.3f, play = 0.8f, sideways = 11, inFront = 6;
  constexpr int litterCount = 46;
  // In a notch of the outline a tall piece would hide the tiles behind it.
  const float back = container.ToWorld().Point({0, 0, board.Top()}).z;
  for (const MapEdge* const edge : block.FindAll<MapEdge>())
    FillEdge(*edge, edge->isTall && edge->object->Position().z >= back ? tall : low);

  const Rect walled = Widened(board, 2.8f, 2.6f, 2.7f), seen = Widened(board, sideways, inFront, landBehind);
  for (float z = seen.y; z < seen.Top(); z += spacing) {
    for (float x = seen.x; x < seen.Right(); x += spacing) {
      const Vec2 at{x + Random::Range(-play, play), z + Random::Range(-play, play)};
      const bool mayBeHigh = at.y > board.Center().y;
      if (!walled.Contains(at) && Random::Value() < (mayBeHigh ? crowding : crowding / 2))
        Put(mayBeHigh ? behind : beside, container, {at.x, 0, at.y}, true);
    }
  }
  for (int i = 0; i < litterCount; ++i)
    Put(litter, container, {Random::Range(walled.x, walled.Right()), 0, Random::Range(walled.y, walled.Top())}, true);
}

void MapKit::FillEdge(const MapEdge& edge, const Models& straight) const {
  constexpr float cell = 2;
  const bool isLoose = !isBuilt || edge.isCorner;
  for (std::int32_t i = 0; i < edge.cells; ++i) {
    const float along = cell * static_cast<float>(i);
    Put(edge.isCorner ? beside : straight, *edge.object, {along, 0, edge.isCorner ? along : -0.2f}, isLoose);
  }
}

void MapKit::Put(const Models& models, Object& parent, Vec3 position, bool isLoose) const {
  if (models.empty()) return;
  Object* const thing = Object::Create("Scenery", &parent);
  thing->SetLocalPosition(position);
  if (isLoose) {
    thing->SetLocalAngles({0, Random::Range(0.0f, 360.0f), 0});
    thing->SetLocalScale(Random::Range(0.8f, 1.2f));
  }
  MeshRenderer* const renderer = thing->Add<MeshRenderer>();
  renderer->mesh = models[std::size_t(Random::Range(0, static_cast<int>(models.size())))];
  renderer->SetSharedMaterials(materials);
}
