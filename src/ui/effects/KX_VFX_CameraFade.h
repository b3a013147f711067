#pragma once

#include <cstdint>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

class Image;
class Material;

/// Darkens or tints all that its camera draws.
class KX_VFX_CameraFade : public Component {
 public:
  void FadeIn(float seconds);
  void FadeOut(float seconds);
  void FadeStart(float seconds);  // in, from half
  float Opacity() const { return opacity; }
  bool IsFading() const { return isFading; }
  void OnCreate() override;
  void OnLateFrame() override;
  void OnDisable() override;
  void Describe(Fields& f) override;

 private:
  void Begin(float from, std::int32_t to, float seconds);
  float opacity = 1;  // 1: the picture unchanged; 0: only the colour
  Color color = Colors::black;
  Ref<Material> material, camMaterial;
  double startTime = 0;
  float startOpacity = 1, duration = 0;
  std::int32_t endOpacity = 1;
  bool isFading = false;
  Ref<Image> cover_;
};
