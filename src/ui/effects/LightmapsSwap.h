/*
 * Holds pairs of light and direction textures set in the fields and applies them as lightmaps on
 * the first frame or on call.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "engine/objects/Component.h"

class Texture;

/// Brings its scene's baked light.
class LightmapsSwap : public Component {
 public:
  struct lightTexture {
    Ref<Texture> lightmapDir, lightmapLight;
    void Describe(Fields& f);
  };
  void SwapLightmaps(std::int32_t option);
  void OnFirstFrame() override { SwapLightmaps(0); }
  void Describe(Fields& f) override;

 private:
  std::vector<lightTexture> lightmapTexture;
};
