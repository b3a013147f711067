#include "ui/effects/LightmapsSwap.h"

#include "engine/Assets.h"
#include "engine/Fields.h"
#include "engine/Rendering.h"

REGISTER_COMPONENT(LightmapsSwap);

void LightmapsSwap::SwapLightmaps(std::int32_t /*option*/) {
  if (lightmapTexture.empty()) return;
  std::vector<Lighting::Lightmap> lightmapData;
  for (const lightTexture& textures : lightmapTexture)
    lightmapData.push_back({textures.lightmapLight, textures.lightmapDir});
  Lighting::SetLightmaps(std::move(lightmapData));
}

void LightmapsSwap::lightTexture::Describe(Fields& f) {
  f.optional("lightmapDir", lightmapDir)("lightmapLight", lightmapLight);
}
void LightmapsSwap::Describe(Fields& f) {
  f("lightmapTexture", lightmapTexture).call("SwapLightmaps", &LightmapsSwap::SwapLightmaps);
}
