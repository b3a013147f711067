/*
 * Merges the scenery that stands still into one mesh for each material, and lets the textures of
 * flowing materials drift. Gather copies the geometry into the space of its own object, switches
 * the source renderers off and creates a child for each merged mesh. Moving a source afterwards
 * therefore changes nothing on screen. OnFrame works on the materials that Gather has noted.
 */
#include "battle/view/scene/terrain/SceneryBatch.h"

#include <algorithm>
#include <span>

#include "engine/base/Clock.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Rendering.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(SceneryBatch);

namespace {
constexpr int belowMarksAndUnits = -100;

struct Batch {
  Ref<Material> material;
  Ref<Mesh> mesh;
};

// Every material has to qualify, because Gather switches off the whole renderer and a part left
// out would vanish.
bool StandsStill(const MeshRenderer& renderer) {
  const auto& materials = renderer.SharedMaterials();
  return renderer.mesh && !materials.empty() &&
         std::ranges::all_of(materials, [](const Ref<Material>& one) { return one && one->Has("_Still"); });
}

void AppendPart(Batch& batch, const Mesh& source, Mesh::Part part, const Mat4& place) {
  const auto indices = std::span(source.indices).subspan(part.first, part.count);
  // Only the stretch of vertices that the part uses is copied. The indices must not be empty,
  // which Gather checks before.
  const auto [lowest, highest] = std::ranges::minmax(indices);
  Mesh& mesh = *batch.mesh;
  const auto start = static_cast<std::uint32_t>(mesh.vertices.size());
  // Indices move to where the copies begin: 40 to 43 become 100 to 103 if the mesh already holds
  // 100 vertices.
  for (const std::uint32_t index : indices) mesh.indices.push_back(start + index - lowest);
  const float worldSize = batch.material->GetFloat("_WorldSize");
  for (Mesh::Vertex vertex : std::span(source.vertices).subspan(lowest, highest - lowest + 1)) {
    vertex.position = place.Point(vertex.position);
    vertex.normal = place.Direction(vertex.normal);
    // The texture is laid by the position in the batch, already transformed, so it runs on across
    // neighbouring pieces without a seam.
    if (worldSize > 0) vertex.uv = Vec2{vertex.position.x, vertex.position.z} / worldSize;
    mesh.vertices.push_back(vertex);
  }
}
}  // namespace

void SceneryBatch::Gather(const Object& root) {
  std::vector<Batch> batches;
  const Mat4 toLocal = object->ToWorld().Inverse();
  for (MeshRenderer* const renderer : root.FindAll<MeshRenderer>(Search::ActiveOnly)) {
    if (!StandsStill(*renderer)) continue;
    const Mesh& source = *renderer->mesh;
    const Mat4 place = toLocal * renderer->object->ToWorld();
    // A part without a material of its own is left out.
    for (std::size_t i = 0; i < source.parts.size() && i < renderer->SharedMaterials().size(); ++i) {
      if (source.parts[i].count == 0) continue;
      const Ref<Material>& material = renderer->SharedMaterials()[i];
      auto batch = std::ranges::find(batches, material, &Batch::material);
      if (batch == batches.end()) batch = batches.insert(batch, {material, new Mesh});
      AppendPart(*batch, source, source.parts[i], place);
    }
    renderer->SetEnabled(false);
  }
  // What lies lowest comes last, so that it is not painted where something stands on it.
  std::ranges::stable_sort(batches, {}, [](const Batch& batch) { return batch.material->GetFloat("_Still"); });
  for (const Batch& batch : batches) {
    Object* const holder = Object::Create(batch.material->Name(), object);
    holder->SetLayer(Layers::Find("Terrain"));
    MeshRenderer* const renderer = holder->Add<MeshRenderer>();
    renderer->mesh = batch.mesh;
    renderer->SetSharedMaterial(batch.material);
    renderer->sortingOrder = belowMarksAndUnits;
    if (batch.material->Has("_FlowX")) flowing_.push_back(batch.material);
  }
}

void SceneryBatch::OnFrame() {
  // Only the fraction is kept, so 12.25 gives 0.25: a whole repeat of the texture looks the same,
  // and the offset stays small however long the game runs.
  const auto drifted = [](float speed) { return static_cast<float>(std::fmod(Clock::Time() * speed, 1.0)); };
  for (const Ref<Material>& material : flowing_)
    material->textureOffset = {drifted(material->GetFloat("_FlowX")), drifted(material->GetFloat("_FlowY"))};
}
