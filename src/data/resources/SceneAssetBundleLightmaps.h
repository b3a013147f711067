/*
 * Holds lightmap placements for mesh renderers and applies them when the component is created.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

class MeshRenderer;

/// Lays the baked light of its scene on the scene's meshes again.
class SceneAssetBundleLightmaps : public Component {
 public:
  struct OffsetScale {
    // A scale of 1 keeps the lightmap coordinates at their size when none is given.
    Vec2 scale{1, 1}, offset;
    void Describe(Fields& f);
  };
  struct RendererInfo {
    Ref<MeshRenderer> renderer;
    std::int32_t lightmapIndex = -1;
    OffsetScale lightmapOffsetScale;
    void Describe(Fields& f);
  };
  static void ApplyRendererInfo(const std::vector<RendererInfo>& infos);

  // The records must be filled before this runs; an empty list changes nothing.
  void OnCreate() override { ApplyRendererInfo(m_RendererInfo); }
  void Describe(Fields& f) override;

 private:
  std::vector<RendererInfo> m_RendererInfo;
};
