/*
 * Collects the pairs of textures from the fields into one list and hands it over as the scene's
 * lightmaps, in the same order.
 */
#include "ui/effects/LightmapsSwap.h"

#include "engine/assets/Assets.h"
#include "engine/drawing/Rendering.h"
#include "engine/objects/Fields.h"

REGISTER_COMPONENT(LightmapsSwap);

void LightmapsSwap::SwapLightmaps(std::int32_t /*option*/) {
  // Without entries the lightmaps in use stay, instead of being replaced by an empty list.
  if (lightmapTexture.empty()) return;
  std::vector<Lighting::Lightmap> lightmapData;
  for (const lightTexture& textures : lightmapTexture)
    lightmapData.push_back({textures.lightmapLight, textures.lightmapDir});
  Lighting::SetLightmaps(std::move(lightmapData));
}

void LightmapsSwap::lightTexture::Describe(Fields& f) {
  OPTIONAL_FIELDS(f, lightmapDir);
  FIELDS(f, lightmapLight);
}
void LightmapsSwap::Describe(Fields& f) {
  FIELDS(f, lightmapTexture);
  CALLS(f, SwapLightmaps);
}
