#pragma once

#include <array>
#include <cstddef>
#include <string>
#include <vector>

#include "engine/drawing/Rendering.h"
#include "engine/widgets/Collider.h"

/// A mesh that knows which bones move its vertices. It is drawn as it was modelled.
class SkinnedMeshRenderer : public MeshRenderer {
 public:
  struct Bone {
    Ref<Object> object;
    Mat4 bindPose;  // from the mesh's coordinates to the bone's
  };
  struct Weight {
    std::size_t bone = 0;
    float weight = 0;
  };
  std::vector<Bone> bones;
  std::vector<std::array<Weight, 4>> weights;  // for each vertex
};

/// Is touched within the box around a mesh.
class MeshCollider : public Collider {
 public:
  void SetSharedMesh(Mesh* mesh);

 private:
  Ref<Mesh> mesh_;
};

Ref<Mesh> CopyOfMesh(const Mesh& mesh, std::string name);
