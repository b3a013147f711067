#pragma once

#include "ui/stack/RvSceneManager.h"

/// A scene's motion at showing and hiding. For one of them the screen stack calls Reset(kind), a frame later the
/// duration and the start of that kind, and then waits. All motions run on real time.
class RvMotion : public Component {
 public:
  virtual void Reset(AnimType /*animType*/) {}
  virtual float TimeShow() { return 0; }
  virtual float TimeHide() { return 0; }
  virtual void PlayShow() {}
  virtual void PlayHide() {}
  virtual float TimeShowBack() { return 0; }
  virtual float TimeHideBack() { return 0; }
  virtual void PlayShowBack() {}
  virtual void PlayHideBack() {}
  /// The stack waits for this only when the duration is at most a tenth of a second.
  virtual bool IsAniFinish() { return m_State == AnimType::NO_ANIM; }

 protected:
  AnimType m_State = AnimType::NO_ANIM;  // what runs now
};
