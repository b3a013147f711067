#pragma once

#include "engine/objects/Component.h"

class Graphic;

/// Fades its picture in or out each time it is shown.
class UIImageAnimationFade : public Component {
 public:
  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  Routine Fade();
  Ref<Graphic> m_sTarget;
  bool m_bFadeIn = true;
  float m_duration = 1, m_nStartTime = 1;
};
