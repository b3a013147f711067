/*
 * Copies stored lightmap indices, scales and offsets onto the mesh renderers they belong to, and
 * names the fields of those records.
 */
#include "data/resources/SceneAssetBundleLightmaps.h"

#include "engine/drawing/Rendering.h"
#include "engine/objects/Fields.h"

REGISTER_COMPONENT(SceneAssetBundleLightmaps);

void SceneAssetBundleLightmaps::ApplyRendererInfo(const std::vector<RendererInfo>& infos) {
  for (const RendererInfo& info : infos) {
    // A record without a renderer is skipped, so the remaining meshes still get their light.
    if (!info.renderer) continue;
    info.renderer->lightmap = info.lightmapIndex;
    info.renderer->lightmapScale = info.lightmapOffsetScale.scale;
    info.renderer->lightmapOffset = info.lightmapOffsetScale.offset;
  }
}

void SceneAssetBundleLightmaps::OffsetScale::Describe(Fields& f) {
  OPTIONAL_FIELDS(f, scale);
  FIELDS(f, offset);
}
void SceneAssetBundleLightmaps::RendererInfo::Describe(Fields& f) {
  FIELDS(f, renderer, lightmapIndex, lightmapOffsetScale);
}
void SceneAssetBundleLightmaps::Describe(Fields& f) { FIELDS(f, m_RendererInfo); }
