/*
 * Fits the box of a collider to the vertices of a mesh, and copies meshes into new ones.
 */
#include "engine/drawing/Skinning.h"

#include <algorithm>

REGISTER_COMPONENT(SkinnedMeshRenderer);
REGISTER_COMPONENT(MeshCollider);

void MeshCollider::SetSharedMesh(Mesh* mesh) {
  mesh_ = mesh;
  if (!mesh || mesh->vertices.empty()) return;
  // Starting at a vertex rather than at zero keeps the origin out of the box when the mesh lies
  // apart from it.
  Vec3 low = mesh->vertices.front().position, high = low;
  for (const Mesh::Vertex& vertex : mesh->vertices) {
    const Vec3 at = vertex.position;
    low = {std::min(low.x, at.x), std::min(low.y, at.y), std::min(low.z, at.z)};
    high = {std::max(high.x, at.x), std::max(high.y, at.y), std::max(high.z, at.z)};
  }
  center = (low + high) / 2;
  size = high - low;
}

Ref<Mesh> CopyOfMesh(const Mesh& mesh, std::string name) {
  Mesh* copy = new Mesh;
  copy->vertices = mesh.vertices;
  copy->indices = mesh.indices;
  copy->parts = mesh.parts;
  copy->SetName(std::move(name));
  return copy;
}
