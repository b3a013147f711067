/*
 * Moves a content element behind a viewport by changing its anchored position. The pointer
 * handlers and bars move it at once; OnLateFrame then turns a running drag into a speed or lets
 * Settle spend that speed, compares the outcome with the last one seen and tells bars and
 * listeners. Excess measures how far the content lies beyond its ends, and subtracting it brings
 * the content back. Distances are in the viewport's coordinates, and a position of 0 to 1 spans
 * the hidden length.
 */
#include "engine/widgets/ScrollView.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/base/Clock.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Pointer.h"
#include "engine/widgets/Slider.h"

REGISTER_COMPONENT(ScrollView);

static constexpr float wheelStep = 90;    // units for one notch
static constexpr float rounding = 0.01f;  // what is less does not count as a distance

void ScrollView::SetContent(Object* content) {
  if (content_.Get() == content) return;
  content_ = content;
  // The speed was that of the former content and would push the new one.
  velocity_ = {};
}

Object* ScrollView::Viewport() const { return viewport_ ? viewport_.Get() : object; }

Rect ScrollView::ContentArea() const {
  const Rect area = content_->Area();
  const Object* view = Viewport();
  Vec2 low{std::numeric_limits<float>::max(), std::numeric_limits<float>::max()}, high = -low;
  for (const Vec2 corner :
       {Vec2(area.x, area.y), Vec2(area.x, area.Top()), Vec2(area.Right(), area.Top()), Vec2(area.Right(), area.y)}) {
    // Step by step up to the viewport, so that moving the whole view does not look like scrolling.
    Vec3 point = corner;
    const Object* at = content_;
    for (; at && at != view; at = at->Parent())
      point = at->LocalPosition() + at->LocalRotation() * (point * at->LocalScale());
    // The climb passed the root without meeting the viewport, so the viewport itself has to
    // convert the point.
    if (!at) point = view->ToLocal(point);
    low = {std::min(low.x, point.x), std::min(low.y, point.y)};
    high = {std::max(high.x, point.x), std::max(high.y, point.y)};
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

/// How far one axis is beyond its ends. What is smaller than the view rests where its pivot says.
static float Beyond(float content, float length, float view, float viewLength, float pivot) {
  // Content of 300 in a view of 100 gives a spare of -200, so its start may lie up to 200 before
  // the view's: 20 after it returns 20, 230 before it returns -30. Content of 50 with pivot 0.5
  // rests at 25, so at 10 it returns -15.
  const float spare = viewLength - length;
  const float past = spare >= 0 ? content - (view + spare * pivot)
                                : std::max(content - view, 0.0f) + std::min(content - view - spare, 0.0f);
  return std::abs(past) < rounding ? 0 : past;
}

// The offset is a move not yet made, so a step can be corrected before it is taken. An axis that
// does not scroll gives 0.
Vec2 ScrollView::Excess(Vec2 offset) const {
  const Rect content = ContentArea(), view = Viewport()->Area();
  const Vec2 pivot = content_->Pivot();
  return {horizontal_ ? Beyond(content.x + offset.x, content.width, view.x, view.width, pivot.x) : 0,
          vertical_ ? Beyond(content.y + offset.y, content.height, view.y, view.height, pivot.y) : 0};
}

void ScrollView::MoveContent(Vec2 by) {
  if (by == Vec2()) return;
  content_->SetAnchoredPosition(content_->AnchoredPosition() + by);
}

Vec2 ScrollView::NormalizedPosition() const {
  if (!content_) return {0, 1};
  const Rect content = ContentArea(), view = Viewport()->Area();
  // Exactly 0 and 1 at the ends: shadows there go by it.
  const auto part = [](float passed, float hidden, float whenAllShows) {
    if (hidden <= rounding) return whenAllShows;
    if (std::abs(passed) < rounding) return 0.0f;
    return std::abs(passed - hidden) < rounding ? 1.0f : passed / hidden;
  };
  // Content 300 high in a view of 100 hides 200; with 50 of that below the view the vertical part
  // is 0.25.
  return {part(view.x - content.x, content.width - view.width, 0),
          part(view.y - content.y, content.height - view.height, 1)};
}

void ScrollView::SetNormalizedPosition(Vec2 position) {
  if (!content_) return;
  const Rect content = ContentArea(), view = Viewport()->Area();
  const Vec2 hidden = content.Size() - view.Size();
  // The inverse of NormalizedPosition: at 1 with 200 hidden, the content starts 200 before the
  // view. Values outside 0 to 1 are not cut here.
  Vec2 by = Vec2(view.x, view.y) - hidden * position - Vec2(content.x, content.y);
  const Vec2 rest = Excess({});
  if (hidden.x <= rounding) by.x = -rest.x;
  if (hidden.y <= rounding) by.y = -rest.y;
  // A difference that is only rounding would count as a change.
  if (std::abs(by.x) < rounding) by.x = 0;
  if (std::abs(by.y) < rounding) by.y = 0;
  MoveContent(by);
}

void ScrollView::SetVerticalPosition(float position) { SetNormalizedPosition({NormalizedPosition().x, position}); }
void ScrollView::SetHorizontalPosition(float position) { SetNormalizedPosition({position, NormalizedPosition().y}); }

// --- Hands

void ScrollView::OnPointerDown(PointerEvent&) { velocity_ = {}; }

void ScrollView::OnBeginDrag(PointerEvent& e) {
  if (!content_ || !ActiveAndEnabled() || !Pointers::ToLocal(Viewport(), e.position, pointerStart_)) return;
  velocity_ = {};
  contentStart_ = content_->AnchoredPosition();
  dragging_ = true;
}

void ScrollView::OnDrag(PointerEvent& e) {
  Vec2 pointer;
  if (!dragging_ || !content_ || !ActiveAndEnabled() || !Pointers::ToLocal(Viewport(), e.position, pointer)) return;
  Vec2 pulled = (pointer - pointerStart_) * sensitivity_;
  if (!horizontal_) pulled.x = 0;
  if (!vertical_) pulled.y = 0;
  // The target counts from the start of the drag, not from the last event, so the resistance below
  // applies to the whole pull and does not pile up.
  Vec2 by = contentStart_ + pulled - content_->AnchoredPosition();
  if (movement_ != Movement::Free) {
    const Vec2 beyond = Excess(by), view = Viewport()->Size();
    by -= beyond;
    // Beyond its ends an elastic content follows ever less, up to half a view.
    const auto stretched = [](float past, float length) {
      // In a view of 100, a pull of 50 past the end shows as 50 * 100 / 200 = 25, and one of 200
      // as 40.
      return length > 0 ? past * length / (length + 2 * std::abs(past)) : 0;
    };
    if (movement_ == Movement::Elastic) by += Vec2(stretched(beyond.x, view.x), stretched(beyond.y, view.y));
  }
  MoveContent(by);
}

void ScrollView::OnEndDrag(PointerEvent&) { dragging_ = false; }

void ScrollView::OnScroll(PointerEvent& e) {
  if (!content_ || !ActiveAndEnabled()) return;
  const float step = e.wheel * wheelStep * sensitivity_;
  Vec2 by = vertical_ ? Vec2(0, -step) : horizontal_ ? Vec2(step, 0) : Vec2();
  if (movement_ != Movement::Free) by -= Excess(by);
  velocity_ = {};
  MoveContent(by);
}

// --- Frames

void ScrollView::Settle(float seconds) {
  const Vec2 beyond = movement_ == Movement::Free ? Vec2() : Excess({});
  const Vec2 now = content_->AnchoredPosition();
  const auto settled = [&](float at, float past, float& velocity, bool moves) {
    if (!moves) {
      velocity = 0;
      return at;
    }
    // This comes before the inertia check, so the pull back works without inertia too. The speed
    // of a fling feeds the damping and carries on past the end.
    if (past != 0 && movement_ == Movement::Elastic) {
      const float next =
          SmoothDamp(at, at - past, velocity, elasticity_, std::numeric_limits<float>::infinity(), seconds);
      return std::abs(next - (at - past)) < 0.05f ? (velocity = 0, at - past) : next;
    }
    if (past != 0) return at - past;
    if (!inertia_) velocity = 0;
    // The factor is what remains after one second at any frame rate: with 0.135, a speed of 1000
    // falls to 135.
    velocity *= std::pow(deceleration_, seconds);
    if (std::abs(velocity) < 1) velocity = 0;
    return at + velocity * seconds;
  };
  Vec2 next{settled(now.x, beyond.x, velocity_.x, horizontal_), settled(now.y, beyond.y, velocity_.y, vertical_)};
  if (movement_ == Movement::Clamped) {
    // The step itself may cross an end, so it is cut there and that axis loses its speed.
    const Vec2 past = Excess(next - now);
    if (past.x != 0) velocity_.x = 0;
    if (past.y != 0) velocity_.y = 0;
    next -= past;
  }
  MoveContent(next - now);
}

void ScrollView::OnLateFrame() {
  if (!content_) return;
  Canvas::UpdateAll();  // the ends of a list that was filled in this frame
  const float seconds = Clock::RealDeltaTime();
  if (dragging_) {
    if (seconds > 0 && seen_) {
      const Vec2 speed = (content_->AnchoredPosition() - lastContent_) / seconds;
      // A frame of 0.02 s covers a fifth of the difference. Holding still before letting go thus
      // wears the speed down.
      velocity_ = Lerp(velocity_, speed, seconds * 10);
    }
  } else {
    Settle(seconds);
  }

  // A bar within the view is its own, and shows only while there is something to scroll to.
  if (verticalBar_ && verticalBar_->object->Parent() == object)
    verticalBar_->object->SetActive(ContentArea().height - Viewport()->Area().height > rounding);

  const Vec2 content = content_->AnchoredPosition(), normalized = NormalizedPosition();
  // The normalised position can change while the content stays put, when a size changes. The first
  // pass reports in either case.
  if (seen_ && content == lastContent_ && normalized == lastNormalized_) return;
  seen_ = true;
  lastContent_ = content;
  lastNormalized_ = normalized;
  ShowOnBars();
  onChanged(normalized);
}

void ScrollView::ShowOnBars() {
  // A bar may round what it is given: with whole numbers from 0 to 10, 0.53 becomes 5. Without the
  // flag its event would move the content back to 0.5 and stop it.
  showingBars_ = true;
  if (horizontalBar_) horizontalBar_->SetNormalizedValue(lastNormalized_.x);
  if (verticalBar_) verticalBar_->SetNormalizedValue(lastNormalized_.y);
  showingBars_ = false;
}

void ScrollView::FollowBars(bool follow) {
  const auto attach = [this, follow](Slider* bar, void (ScrollView::*set)(float)) {
    if (!bar) return;
    bar->onChanged.RemoveOf(this);
    if (!follow) return;
    bar->onChanged.Add(this, [this, bar, set](float) {
      if (showingBars_) return;
      velocity_ = {};
      (this->*set)(bar->NormalizedValue());
    });
  };
  attach(horizontalBar_, &ScrollView::SetHorizontalPosition);
  attach(verticalBar_, &ScrollView::SetVerticalPosition);
}

void ScrollView::SetVerticalBar(Slider* bar) {
  // FollowBars acts on the bars held now, so the old one must lose its listener before it is
  // replaced.
  FollowBars(false);
  verticalBar_ = bar;
  FollowBars(ActiveAndEnabled());
  if (seen_) ShowOnBars();
}

void ScrollView::OnEnable() { FollowBars(true); }

void ScrollView::OnDisable() {
  dragging_ = false;
  velocity_ = {};
  FollowBars(false);
}

void ScrollView::Describe(Fields& f) {
  f("content", content_).optional("viewport", viewport_);
  f("horizontal", horizontal_)("vertical", vertical_)("movement", movement_)("inertia", inertia_);
  f("sensitivity", sensitivity_)("elasticity", elasticity_)("deceleration", deceleration_);
  f("changed", onChanged).optional("horizontalBar", horizontalBar_).optional("verticalBar", verticalBar_);
}
