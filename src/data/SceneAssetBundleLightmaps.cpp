/*
 * Puts stored lightmap settings back on renderers: the described list pairs each renderer with a
 * lightmap index, scale and offset, and ApplyRendererInfo copies these onto it.
 */
#include "data/SceneAssetBundleLightmaps.h"

#include "engine/Fields.h"
#include "engine/Rendering.h"

REGISTER_COMPONENT(SceneAssetBundleLightmaps);

void SceneAssetBundleLightmaps::ApplyRendererInfo(const std::vector<RendererInfo>& infos) {
  for (const RendererInfo& info : infos) {
    // An entry whose renderer reference is empty is passed over, so the ones after it still get
    // their settings.
    if (!info.renderer) continue;
    info.renderer->lightmap = info.lightmapIndex;
    info.renderer->lightmapScale = info.lightmapOffsetScale.scale;
    info.renderer->lightmapOffset = info.lightmapOffsetScale.offset;
  }
}

void SceneAssetBundleLightmaps::OffsetScale::Describe(Fields& f) { f.optional("scale", scale)("offset", offset); }
void SceneAssetBundleLightmaps::RendererInfo::Describe(Fields& f) {
  f("renderer", renderer)("lightmapIndex", lightmapIndex)("lightmapOffsetScale", lightmapOffsetScale);
}
void SceneAssetBundleLightmaps::Describe(Fields& f) { f("m_RendererInfo", m_RendererInfo); }
