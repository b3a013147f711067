/*
 * Turns the mouse and touches of a frame into events on UI objects. RaisePointerEvents runs in the
 * input phase and calls Follow for each pointer, which finds the front element under it and then
 * goes through hover, press, drag, release and wheel in this order. An event goes to the nearest
 * ancestor that handles it, found by HandlerOf and called by Raise. What lasts between frames,
 * such as who was pressed or is being dragged, stands in the one state that Now returns. Handlers
 * may destroy objects or change the selection, so the code works on copies and checks again after
 * calling them.
 */
#include "engine/widgets/Pointer.h"

#include <algorithm>
#include <cmath>
#include <list>
#include <utility>
#include <vector>

#include "engine/base/Log.h"
#include "engine/device/Input.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/UiRenderer.h"
#include "engine/objects/App.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Echo.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/UiChanges.h"

// --- The elements under a point

/// The camera through which a canvas is seen; none when it stands over the screen.
static const Camera* CameraOf(const Canvas* root) {
  if (!root || root->GetMode() == Canvas::Mode::OverScreen) return nullptr;
  const Camera* camera = root->GetCamera();
  // A canvas seen through a camera gets just its own, even if that is none; the remaining mode
  // falls back on the main camera.
  return camera || root->GetMode() == Canvas::Mode::ThroughCamera ? camera : Camera::Main();
}

/// The outermost canvas above an element: it tells how the element reaches the screen.
static const Canvas* RootCanvas(const Object* element) {
  const Canvas* root = nullptr;
  for (const Object* at = element; at; at = at->Parent())
    if (const Canvas* canvas = at->Get<Canvas>()) root = canvas;
  return root;
}

namespace {
struct ScreenRay {
  Vec3 origin, direction;
};
}  // namespace

static ScreenRay RayOf(const Camera* camera, Vec2 screenPoint) {
  ScreenRay ray{{screenPoint, 0}, {0, 0, 1}};  // over the screen a world position is a pixel
  if (camera) camera->ScreenRay(screenPoint, ray.origin, ray.direction);
  return ray;
}

static bool IsWithin(const Object* element, const ScreenRay& ray, Vec2& local) {
  // Meets the plane of the element, so turned and scaled elements are tested in their own
  // coordinates.
  return MeetPlane(element->ToWorld(), ray.origin, ray.direction, local) && element->Area().Contains(local);
}

/// Whether everything above an element lets the point through: groups that block touches, masks and filters.
static bool LetThrough(const Object* element, const ScreenRay& ray, Vec2 screenPoint) {
  // Says which checks still count further up. A group that ignores its parents ends the group
  // checks above it, a canvas with its own sorting ends the mask checks, but filters count all the
  // way. The walk starts at the element itself.
  bool groups = true, masks = true;
  for (const Object* at = element; at; at = at->Parent()) {
    for (Component* component : at->Components()) {
      if (!component->Enabled()) continue;
      if (const auto* group = dynamic_cast<CanvasGroup*>(component)) {
        if (groups && !group->BlocksTouches()) return false;
        if (group->IgnoresParents()) groups = false;
      } else if (dynamic_cast<RectMask*>(component)) {
        Vec2 local;
        if (masks && !IsWithin(at, ray, local)) return false;
      } else if (const auto* canvas = dynamic_cast<Canvas*>(component)) {
        masks = masks && !canvas->OverridesSorting();  // what lies in front of all is not cut
      } else if (const auto* filter = dynamic_cast<FiltersHits*>(component)) {
        if (!filter->IsHit(screenPoint)) return false;
      }
    }
  }
  return true;
}

// --- Raising events

/// Runs a handler on every component of the object that has it, as they are now. The handlers may destroy all of them.
template <class Handler, class Call>
static bool Raise(Object* object, Call call) {
  if (!object) return false;
  // A copy, because a handler may add or remove components while the loop runs. For the same
  // reason each one is checked again right before its turn.
  const std::vector<Component*> components = object->Components();
  bool handled = false;
  for (Component* component : components) {
    if (!component->Exists() || !component->ActiveAndEnabled()) continue;
    Handler* handler = dynamic_cast<Handler*>(component);
    if (!handler) continue;
    handled = true;
    try {
      call(*handler);
    } catch (...) {
      // A handler that throws is logged and the next ones still run; it counts as handled all the
      // same.
      Log::CurrentException(component->ClassName());
    }
  }
  return handled;
}

/// The object itself or its nearest ancestor that handles this.
template <class Handler>
static Object* HandlerOf(Object* object) {
  for (Object* at = object; at; at = at->Parent())
    for (Component* component : at->Components())
      if (component->ActiveAndEnabled() && dynamic_cast<Handler*>(component)) return at;
  return nullptr;
}

namespace {
/// The mouse or one finger.
struct PointerState {
  PointerEvent event;
  Ref<Object> clicked;               // would be clicked if released here
  std::vector<Ref<Object>> entered;  // the element under the pointer and its ancestors, innermost first
  bool held = false;
  UiVersions seen;
};

struct PointersState {
  std::list<PointerState> pointers;  // handlers may reach one that is being followed
  Ref<Object> selected;
  int dragThreshold = 10;
  bool isPressTaken = false;
};
}  // namespace

static PointersState& Now() {
  static PointersState state;
  return state;
}

static void Hover(PointerState& pointer, Object* hit) {
  // Compares just the innermost element, so nothing is raised while the pointer stays on it.
  if (pointer.entered.empty() ? !hit : pointer.entered.front() == hit) return;
  const std::vector<Ref<Object>> before = std::move(pointer.entered);
  pointer.entered.clear();
  for (Object* at = hit; at; at = at->Parent()) pointer.entered.push_back(at);
  // The handlers below may change pointer.entered, so both lists are copies. Going from one button
  // to another in the same panel, the panel is in both lists and gets neither exit nor enter.
  const std::vector<Ref<Object>> now = pointer.entered;
  for (const Ref<Object>& left : before)
    if (left && std::find(now.begin(), now.end(), left) == now.end())
      Raise<HandlesExit>(left, [&](HandlesExit& h) { h.OnPointerExit(pointer.event); });
  for (const Ref<Object>& entered : now)
    if (entered && std::find(before.begin(), before.end(), entered) == before.end())
      Raise<HandlesEnter>(entered, [&](HandlesEnter& h) { h.OnPointerEnter(pointer.event); });
}

static void Press(PointerState& pointer) {
  PointerEvent& e = pointer.event;
  // The starting point for the drag threshold.
  e.pressedAt = e.position;
  e.dragging = false;
  pointer.held = true;
  // Asked before this press is noted itself.
  const bool isEcho = Echo::IsAt(e.position);
  Echo::Note(e.position, HandlerOf<HandlesClick>(e.hit));
  // With several fingers down only the press at the main pointer position sets this. An echo
  // counts as taken even where nothing is hit.
  if (e.position == Input::PointerPosition()) Now().isPressTaken = isEcho || e.hit;
  // An echo finds nothing to press, click or select, while the drag below still goes by the real
  // hit.
  Object* const hit = isEcho ? nullptr : e.hit.Get();
  pointer.clicked = HandlerOf<HandlesClick>(hit);
  e.dragged = HandlerOf<HandlesDrag>(e.hit);  // a drag is no tap
  Object* pressed = HandlerOf<HandlesDown>(hit);
  // Something that handles only clicks counts as pressed too, so it can get the up event.
  e.pressed = pressed ? pressed : pointer.clicked.Get();
  // A hand on a gliding list holds it, whatever lies under the finger.
  if (ScrollView* list = e.dragged ? e.dragged->Get<ScrollView>() : nullptr) list->StopMovement();
  // A press on nothing selectable passes null and so ends the current selection.
  Pointers::Select(HandlerOf<HandlesSelect>(hit));
  Raise<HandlesDown>(pressed, [&](HandlesDown& h) { h.OnPointerDown(e); });
}

static void Drag(PointerState& pointer) {
  PointerEvent& e = pointer.event;
  if (!e.dragged) return;
  if (!e.dragging) {
    // At a threshold of 10 a way of (6, 7) is about 9.2 and still no drag, while (6, 8) is exactly
    // 10 and starts one. Once started, coming back nearer doesn't end it.
    if ((e.position - e.pressedAt).Length() < float(Now().dragThreshold)) return;
    e.dragging = true;
    // What was pressed inside a thing that now moves is let go and gets no click.
    if (e.pressed != e.dragged) {
      // If one object is both pressed and dragged this is skipped, and it keeps its press and its
      // chance of a click.
      Raise<HandlesUp>(e.pressed, [&](HandlesUp& h) { h.OnPointerUp(e); });
      e.pressed = nullptr;
      pointer.clicked = nullptr;
    }
    Raise<HandlesBeginDrag>(e.dragged, [&](HandlesBeginDrag& h) { h.OnBeginDrag(e); });
  }
  Raise<HandlesDrag>(e.dragged, [&](HandlesDrag& h) { h.OnDrag(e); });
}

static void Release(PointerState& pointer, bool cancelled) {
  PointerEvent& e = pointer.event;
  pointer.held = false;
  Raise<HandlesUp>(e.pressed, [&](HandlesUp& h) { h.OnPointerUp(e); });
  // Taken after the up event, so that an up handler can still call CancelClick, and emptied before
  // the click handler runs.
  const Ref<Object> clicked = std::exchange(pointer.clicked, nullptr);
  if (!cancelled) {
    // A click needs the same handler under the pointer as at the press; sliding from the label of
    // a button to its edge still counts. A drop is raised only when there is no click.
    if (clicked && HandlerOf<HandlesClick>(e.hit) == clicked)
      Raise<HandlesClick>(clicked, [&](HandlesClick& h) { h.OnPointerClick(e); });
    else if (e.dragging)
      Raise<HandlesDrop>(HandlerOf<HandlesDrop>(e.hit), [&](HandlesDrop& h) { h.OnDrop(e); });
  }
  // Comes after the drop and even when cancelled, so each begun drag is ended. The fields are
  // reset last because the handlers above read them.
  if (e.dragging) Raise<HandlesEndDrag>(e.dragged, [&](HandlesEndDrag& h) { h.OnEndDrag(e); });
  e.dragging = false;
  e.dragged = e.pressed = nullptr;
}

static PointerState& PointerOf(int finger) {
  std::list<PointerState>& pointers = Now().pointers;
  for (PointerState& pointer : pointers)
    if (pointer.event.pointer == finger) return pointer;
  // A pointer not known yet is added; a list keeps references to the others valid.
  pointers.emplace_back();
  pointers.back().event.pointer = finger;
  return pointers.back();
}

/// Events of one pointer in this frame.
static void Follow(int finger, Vec2 position, const Touch* touch) {
  PointerState& pointer = PointerOf(finger);
  PointerEvent& e = pointer.event;
  const bool began = touch && touch->phase == Touch::Phase::Began;
  const bool cancelled = touch && touch->phase == Touch::Phase::Cancelled;
  const bool ended = cancelled || (touch && touch->phase == Touch::Phase::Ended);
  const float wheel = Input::Wheel();
  // Must come before the position is overwritten.
  e.delta = position - e.position;
  const bool moved = e.delta != Vec2();
  e.position = position;
  e.wheel = wheel;
  // A resting pointer is tested again only when the UI has changed beneath it, for example when an
  // element appears there.
  if (moved || began || ended || wheel != 0 || pointer.seen != UiNow()) {
    // Noted before the handlers run, so that a change they make leads to a new test next time.
    pointer.seen = UiNow();
    e.hit = Pointers::HitAt(position);
    Hover(pointer, e.hit);
    if (began) Press(pointer);
    // A finger may begin and count as moved in one call; Press has just set pressedAt, so the
    // distance is then 0.
    if (pointer.held && moved) Drag(pointer);
    if (pointer.held && ended) Release(pointer, cancelled);
    if (wheel != 0) Raise<HandlesScroll>(HandlerOf<HandlesScroll>(e.hit), [&](HandlesScroll& h) { h.OnScroll(e); });
  }
}

static void RaisePointerEvents() {
  const std::vector<Touch> touches = Input::Touches();
  if (touches.empty()) {
    // Without a touch there is neither beginning nor end, so this only hovers, goes on dragging
    // and scrolls.
    Follow(0, Input::PointerPosition(), nullptr);
    return;
  }
  for (const Touch& touch : touches) Follow(touch.finger, touch.position, &touch);
  // A lifted finger is nowhere; the mouse stays where it is.
  for (PointerState& pointer : Now().pointers)
    if (pointer.event.pointer != 0 && !pointer.held) Hover(pointer, nullptr);
  // Removed only after the loop above has raised their exits.
  std::erase_if(Now().pointers, [](const PointerState& p) { return p.event.pointer != 0 && !p.held; });
}
// Registers the function during static initialisation, so nobody has to call it.
static const AtPhase raisePointerEvents(Phase::Input, 200, RaisePointerEvents);

namespace Pointers {
int DragThreshold() { return Now().dragThreshold; }
void SetDragThreshold(int pixels) { Now().dragThreshold = pixels; }

bool IsPressTaken() { return Now().isPressTaken; }

Object* Selected() { return Now().selected; }

void Select(Object* object) {
  Ref<Object>& selected = Now().selected;
  if (selected == object) return;
  // The new selection is set before anyone is told, so Selected already gives it inside
  // OnDeselect.
  const Ref<Object> before = std::exchange(selected, Ref<Object>(object));
  Raise<HandlesSelect>(before, [](HandlesSelect& h) { h.OnDeselect(); });
  // OnDeselect may have selected something else; then this object is no longer told that it was.
  if (object && selected == object) Raise<HandlesSelect>(object, [](HandlesSelect& h) { h.OnSelect(); });
}

Object* ClickableAt(Vec2 screenPoint) { return HandlerOf<HandlesClick>(HitAt(screenPoint)); }

Object* HitAt(Vec2 screenPoint) {
  struct {
    Vec2 point;
    ScreenRay ray;
    const Canvas* root = nullptr;
    Object* hit = nullptr;
  } test;
  test.point = screenPoint;
  UiRenderer::FromFront([&test](Graphic& graphic, const Canvas& root) {
    // The ray depends on the canvas alone, so it is kept while graphics of the same canvas follow
    // each other.
    if (test.root != &root) test.ray = RayOf(CameraOf(&root), test.point);
    test.root = &root;
    Vec2 local;
    if (!graphic.TakesTouches() || !IsWithin(graphic.object, test.ray, local) || !graphic.Hits(local)) return false;
    // The walk through all ancestors comes after the cheaper tests. A graphic that is masked or
    // blocked here leaves the search open for those behind it.
    if (LetThrough(graphic.object, test.ray, test.point)) test.hit = graphic.object;
    return test.hit != nullptr;
  });
  return test.hit;
}

// Unlike IsWithin it also accepts points outside the rectangle, as a drag that has left its
// element needs. False means no element, or a ray that doesn't meet its plane.
bool ToLocal(const Object* element, Vec2 screenPoint, Vec2& local) {
  if (!element) return false;
  const ScreenRay ray = RayOf(CameraOf(RootCanvas(element)), screenPoint);
  return MeetPlane(element->ToWorld(), ray.origin, ray.direction, local);
}

Vec2 ToScreen(const Object* element, Vec2 local) {
  const Vec3 world = element->ToWorld(Vec3(local));
  const Camera* camera = CameraOf(RootCanvas(element));
  // Without a camera world positions are already pixels, the counterpart of RayOf.
  return camera ? camera->WorldToScreen(world).XY() : world.XY();
}

void CancelClick(Object* object) {
  // Only the click is dropped; the press goes on and still gets its up event.
  for (PointerState& pointer : Now().pointers)
    if (pointer.clicked == object || pointer.event.pressed == object) pointer.clicked = nullptr;
}

}  // namespace Pointers
