#pragma once

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/objects/Component.h"
#include "engine/widgets/Pointer.h"

class Slider;

/// A window onto larger content. A drag that starts on a button inside scrolls and cancels the click.
class ScrollView : public Component,
                   public HandlesBeginDrag,
                   public HandlesDrag,
                   public HandlesEndDrag,
                   public HandlesScroll,
                   public HandlesDown {
 public:
  enum class Movement { Free, Elastic, Clamped };
  /// The normalised position changed, by drag, inertia, code or layout.
  Event<Vec2> onChanged;

  Object* Content() const { return content_; }
  void SetContent(Object* content);
  bool Horizontal() const { return horizontal_; }
  void SetHorizontal(bool on) { horizontal_ = on; }
  bool Vertical() const { return vertical_; }
  void SetVertical(bool on) { vertical_ = on; }
  Movement GetMovement() const { return movement_; }
  void SetMovement(Movement movement) { movement_ = movement; }
  void SetInertia(bool on) { inertia_ = on; }
  float Sensitivity() const { return sensitivity_; }  // of drag and wheel
  void SetSensitivity(float factor) { sensitivity_ = factor; }
  Vec2 Velocity() const { return velocity_; }
  void StopMovement() { velocity_ = {}; }
  /// Vertical 1 = top, horizontal 0 = start.
  Vec2 NormalizedPosition() const;
  void SetNormalizedPosition(Vec2 position);
  void SetVerticalPosition(float position);
  void SetHorizontalPosition(float position);
  Object* Viewport() const;
  /// A slider that shows the position and sets it; null detaches it.
  Slider* VerticalBar() const { return verticalBar_; }
  void SetVerticalBar(Slider* bar);

  void OnPointerDown(PointerEvent& e) override;
  void OnBeginDrag(PointerEvent& e) override;
  void OnDrag(PointerEvent& e) override;
  void OnEndDrag(PointerEvent& e) override;
  void OnScroll(PointerEvent& e) override;
  void OnLateFrame() override;
  void OnEnable() override;
  void OnDisable() override;
  void Describe(Fields& f) override;

 private:
  Rect ContentArea() const;  // in the viewport's coordinates
  /// From the lower-left end of where the content may be: (0, 0) when it is within.
  Vec2 Excess(Vec2 offset) const;
  void MoveContent(Vec2 by);
  void Settle(float seconds);  // inertia, and back from beyond the ends
  void ShowOnBars();
  void FollowBars(bool follow);
  Ref<Object> content_, viewport_;
  Ref<Slider> horizontalBar_, verticalBar_;
  bool horizontal_ = false, vertical_ = true, inertia_ = true, dragging_ = false, showingBars_ = false;
  bool seen_ = false;  // the last position is known
  Movement movement_ = Movement::Elastic;
  float sensitivity_ = 1, elasticity_ = 0.1f, deceleration_ = 0.135f;
  Vec2 velocity_, contentStart_, pointerStart_, lastContent_, lastNormalized_;
};
