#pragma once

#include <vector>

#include "engine/objects/Component.h"

class Material;

/// Draws the hundreds of things of a landscape as one mesh for each material, on the layer "Terrain".
///
/// It takes what wears materials with "_Still" and switches their own renderers off. "_WorldSize" lays a texture over
/// the ground, once for so many units, without seams from piece to piece; "_FlowX" and "_FlowY" let it drift.
class SceneryBatch : public Component {
 public:
  void Gather(const Object& root);
  void OnFrame() override;

 private:
  std::vector<Ref<Material>> flowing_;
};
