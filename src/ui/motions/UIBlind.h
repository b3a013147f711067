#pragma once

#include "engine/objects/Component.h"

class Ringscroll;
class TweenAlpha;

/// Covers the screen in black until its list has moved to where it begins.
class UIBlind : public Component {
 public:
  void SetRingscroll(Ringscroll* view);               // uncalled
  void ClearRingscroll() { m_scrollView = nullptr; }  // uncalled
  void SetBlind();
  void FadeOutBlind();
  void OnDisable() override;
  void Describe(Fields& f) override;

 private:
  Routine FadeOut();
  Ref<TweenAlpha> m_TweenAlpha;  // on the cover
  Ref<Ringscroll> m_scrollView;
  float delaytime = 0.01f;
};
