#pragma once

#include "engine/base/Curve.h"
#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/objects/Component.h"

/// Moves one property from one value to another. On real time by default, so popups move while game time stands still.
/// A new tween of the same kind on an object replaces the running one, with its listeners.
///
/// One from a layout plays when it is first shown, unless it says automatic="false"; hidden, it stands still.
class Tween : public Component {
 public:
  enum class Style { Once, Loop, PingPong };
  enum class Ease { Linear, In, Out, InOut, BackOut, BounceOut, ElasticOut };
  Event<> onFinished;
  float delay = 0, duration = 1;
  Style style = Style::Once;
  Ease ease = Ease::Linear;
  Curve curve;  // instead of the easing, when not empty
  bool onGameTime = false;

  void Play(bool forward = true);
  void PlayForward() { Play(true); }
  void PlayBackward() { Play(false); }
  void ResetToStart();  // and shows it; works on hidden objects too
  bool Running() const { return running_; }
  float Factor() const { return time_; }  // 0..1

  void OnEnable() override;
  void OnMotion() override;
  void Describe(Fields& f) override;

 protected:
  virtual void Apply(float t) = 0;  // t may leave 0..1 with a curve or an easing that overshoots
  void Begin(float seconds);        // once, now, from where `from` says

 private:
  float Eased(float t) const;
  float time_ = 0, waited_ = 0;
  bool automatic_ = true, begun_ = false, running_ = false, forward_ = true;
};

class TweenPosition : public Tween {  // the anchored position of a UI element, else the local position
 public:
  Vec3 from, to;
  static TweenPosition* Begin(Object* object, float duration, Vec3 to);
  void Apply(float t) override;
  void Describe(Fields& f) override;
};
class TweenRotation : public Tween {
 public:
  Vec3 from, to;
  void Apply(float t) override;
  void Describe(Fields& f) override;
};
class TweenScale : public Tween {
 public:
  Vec3 from{1, 1, 1}, to{1, 1, 1};
  static TweenScale* Begin(Object* object, float duration, Vec3 to);
  void Apply(float t) override;
  void Describe(Fields& f) override;
};
class TweenColor : public Tween {
 public:
  Color from, to;
  void Apply(float t) override;
  void Describe(Fields& f) override;
};
class TweenAlpha : public Tween {  // of the canvas group if there is one, else of the graphic
 public:
  float from = 1, to = 1;
  static TweenAlpha* Begin(Object* object, float duration, float to);
  void Apply(float t) override;
  void Describe(Fields& f) override;
};
class TweenSlider : public Tween {
 public:
  float from = 0, to = 1;
  void Apply(float t) override;
  void Describe(Fields& f) override;
};
