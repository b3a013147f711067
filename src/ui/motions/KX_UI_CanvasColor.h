#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Event.h"
#include "engine/objects/Component.h"

class Graphic;

/// Fades everything that is shown below it, in steps of a twentieth of a second.
class KX_UI_CanvasColor : public Component {
 public:
  Event<float> onAlphachanged;
  float AlphaValue() const { return opacity; }
  void SetAlphaValue(float alphaValue);
  void SetcRendAlpha(float val);
  void FadeIn(float duration);
  void FadeOut(float duration);
  void FadeInOut();  // one step

  void OnCreate() override;
  void Describe(Fields& f) override;

 private:
  void Begin(float from, std::int32_t to, float seconds);
  Routine Fade(float seconds);
  float opacity = 1, startOpacity = 1, duration = 0;
  std::vector<Ref<Graphic>> cRend;
  double startTime = 0;
  std::int32_t endOpacity = 1;
  bool isFading = false;
  RoutineHandle fading_;
};
