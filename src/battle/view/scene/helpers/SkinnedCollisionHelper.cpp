/*
 * Bakes the current pose of a skinned mesh into a copy that serves as the collider's shape.
 * FindObjects runs once and sorts the weights by bone, with each vertex already moved into the
 * bone's space, so that UpdateCollisionMesh only has to add up.
 */
#include "battle/view/scene/helpers/SkinnedCollisionHelper.h"

#include <algorithm>

#include "core/log/Log.h"
#include "engine/drawing/Skinning.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(SkinnedCollisionHelper);

void SkinnedCollisionHelper::OnFirstFrame() {
  if (!isFindObjects) FindObjects();
}

void SkinnedCollisionHelper::FindObjects() {
  // Set first, even if the search fails: UpdateCollisionMesh calls back here while it is false.
  isFindObjects = true;
  const SkinnedMeshRenderer* skin = object->Get<SkinnedMeshRenderer>();
  collide = object->Get<MeshCollider>();
  if (!skin || !skin->mesh || !collide)
    return UtilFunction::LogError(
        object->Name() +
        ": SkinnedCollisionHelper: this object either has no SkinnedMeshRenderer or has no MeshCollider!");

  // A copy, because its vertices are overwritten with each update.
  mesh = CopyOfMesh(*skin->mesh, "SkinnedCollision");
  newVert.resize(mesh->vertices.size());
  nodeWeights.clear();
  for (const SkinnedMeshRenderer::Bone& bone : skin->bones) nodeWeights.push_back({bone.object, {}});
  for (std::size_t vertex = 0; vertex < std::min(newVert.size(), skin->weights.size()); ++vertex)
    for (const auto& [bone, weight] : skin->weights[vertex])
      if (weight != 0 && bone < nodeWeights.size())
        nodeWeights[bone].weights.push_back(
            {vertex, skin->bones[bone].bindPose.Point(mesh->vertices[vertex].position), weight});
  UpdateCollisionMesh();
}

void SkinnedCollisionHelper::UpdateCollisionMesh() {
  if (!isFindObjects) FindObjects();
  if (!mesh || !collide) return;
  std::ranges::fill(newVert, Vec3{});
  for (const CWeightList& bone : nodeWeights)
    if (bone.transform)
      for (const CVertexWeight& moved : bone.weights)
        newVert[moved.index] += bone.transform->ToWorld(moved.localPosition) * moved.weight;
  // The sums are in world space, but mesh vertices are relative to the object. Weights of 0.75 and
  // 0.25 put a vertex a quarter of the way towards the second bone's result.
  const Mat4 toLocal = object->ToWorld().Inverse();
  for (std::size_t i = 0; i < newVert.size(); ++i) mesh->vertices[i].position = toLocal.Point(newVert[i]);
  mesh->Changed();
  collide->SetSharedMesh(mesh);
}
