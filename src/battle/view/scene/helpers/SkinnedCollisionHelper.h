#pragma once

#include <cstddef>
#include <vector>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

class Mesh;
class MeshCollider;

/// Gives the collider of its object the shape that the object's skinned mesh has right now.
class SkinnedCollisionHelper : public Component {
 public:
  struct CVertexWeight {
    std::size_t index;
    Vec3 localPosition;  // as the bone sees it
    float weight;
  };
  struct CWeightList {
    Ref<Object> transform;  // the bone
    std::vector<CVertexWeight> weights;
  };

  void FindObjects();
  /// Not done by itself after the first time.
  void UpdateCollisionMesh();
  void OnFirstFrame() override;

 private:
  std::vector<CWeightList> nodeWeights;
  std::vector<Vec3> newVert;
  Ref<Mesh> mesh;
  Ref<MeshCollider> collide;
  bool isFindObjects = false;
};
