#pragma once

#include "engine/base/Event.h"
#include "engine/base/Math.h"

class Object;

/// A pointer event of the UI. What nobody handles on the hit element goes to the nearest ancestor that does.
struct PointerEvent {
  Vec2 position;  // screen pixels from the lower left
  Vec2 pressedAt;
  Vec2 delta;
  int pointer = 0;
  Ref<Object> hit;      // the frontmost element under the pointer
  Ref<Object> pressed;  // that took the press
  Ref<Object> dragged;
  bool dragging = false;
  float wheel = 0;
};

/// Components derive from those they handle.
struct HandlesEnter {
  virtual void OnPointerEnter(PointerEvent&) = 0;

 protected:
  ~HandlesEnter() = default;
};
struct HandlesExit {
  virtual void OnPointerExit(PointerEvent&) = 0;

 protected:
  ~HandlesExit() = default;
};
struct HandlesDown {
  virtual void OnPointerDown(PointerEvent&) = 0;

 protected:
  ~HandlesDown() = default;
};
struct HandlesUp {
  virtual void OnPointerUp(PointerEvent&) = 0;

 protected:
  ~HandlesUp() = default;
};
struct HandlesClick {
  virtual void OnPointerClick(PointerEvent&) = 0;

 protected:
  ~HandlesClick() = default;
};
struct HandlesSelect {
  virtual void OnSelect() = 0;
  virtual void OnDeselect() = 0;

 protected:
  ~HandlesSelect() = default;
};
struct HandlesBeginDrag {
  virtual void OnBeginDrag(PointerEvent&) = 0;

 protected:
  ~HandlesBeginDrag() = default;
};
struct HandlesDrag {
  virtual void OnDrag(PointerEvent&) = 0;

 protected:
  ~HandlesDrag() = default;
};
struct HandlesEndDrag {
  virtual void OnEndDrag(PointerEvent&) = 0;

 protected:
  ~HandlesEndDrag() = default;
};
struct HandlesDrop {
  virtual void OnDrop(PointerEvent&) = 0;

 protected:
  ~HandlesDrop() = default;
};
struct HandlesScroll {
  virtual void OnScroll(PointerEvent&) = 0;

 protected:
  ~HandlesScroll() = default;
};
/// Asked for each hit element; false lets the touch through.
struct FiltersHits {
  virtual bool IsHit(Vec2 screenPoint) const = 0;

 protected:
  ~FiltersHits() = default;
};

namespace Pointers {
/// Pixels that a press must move to become a drag.
int DragThreshold();
void SetDragThreshold(int pixels);
Object* Selected();
void Select(Object* object);
/// The frontmost graphic that takes touches at a screen point, or null.
Object* HitAt(Vec2 screenPoint);
/// What a tap there would click, or null.
Object* ClickableAt(Vec2 screenPoint);
/// Whether the pointer's last press fell on an element, also one that closed by it.
bool IsPressTaken();
/// The point of an element's plane under a screen point, in the element's own coordinates (the pivot is 0, 0). False
/// when the camera looks along the plane or the element is squeezed to nothing.
bool ToLocal(const Object* element, Vec2 screenPoint, Vec2& local);
/// The screen point of a point of an element.
Vec2 ToScreen(const Object* element, Vec2 local);
/// The press under way on this object ends without a click.
void CancelClick(Object* object);
}  // namespace Pointers
