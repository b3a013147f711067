/*
 * Turns the mouse and touches of a frame into hover, press, drag, click, drop and scroll calls on
 * components. RaisePointerEvents hands each pointer to Follow, which finds the element below it
 * with HitAt and then runs Hover, Press, Drag and Release in that order. HitAt goes through the
 * drawn graphics backwards, so what is drawn last is hit first. Pointers, drawn list and selection
 * share one state, Now(). Handlers may change that state or destroy objects in the middle of a
 * step, so objects are kept as Ref and the order of steps matters.
 */
#include "engine/Pointer.h"

#include <algorithm>
#include <cmath>
#include <list>
#include <utility>
#include <vector>

#include "engine/App.h"
#include "engine/Camera.h"
#include "engine/Canvas.h"
#include "engine/Graphic.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/Object.h"
#include "engine/UiChanges.h"

// --- The elements under a point

/// The canvas that decides how an element reaches the screen: the outermost one above it.
static const Canvas* RootCanvas(const Object* object) {
  const Canvas* root = Canvas::Above(object);
  // Each search starts at the parent of the canvas just found, so it moves up until no canvas is
  // left. The result is null if the element has no canvas at all.
  while (root && root->object->Parent()) {
    const Canvas* outer = Canvas::Above(root->object->Parent());
    if (!outer) break;
    root = outer;
  }
  return root;
}

static Camera* CameraOf(const Canvas* canvas) {
  if (!canvas || canvas->GetMode() == Canvas::Mode::OverScreen) return nullptr;
  Camera* camera = canvas->GetCamera();
  // A canvas in ThroughCamera mode without a camera gives null and is then treated like one over
  // the screen; other modes fall back on the main camera.
  return camera || canvas->GetMode() == Canvas::Mode::ThroughCamera ? camera : Camera::Main();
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

/// Where a ray meets the plane of an element, in its own coordinates. Asks only for the two axes of the plane: some
/// elements have a depth scale of 0.
static bool Meet(const Object* element, const ScreenRay& ray, Vec2& local) {
  const Mat4& m = element->ToWorld();
  const Vec3 across{m.m[0], m.m[1], m.m[2]}, up{m.m[4], m.m[5], m.m[6]}, pivot{m.m[12], m.m[13], m.m[14]};
  const Vec3 normal = Cross(across, up);
  const float square = Dot(normal, normal), along = Dot(ray.direction, normal);
  // Fails for a ray parallel to the plane and for an axis scaled to 0. Written as a negation so
  // that NaN fails too.
  if (!(square > 0) || along == 0) return false;
  const Vec3 point = ray.origin + ray.direction * (Dot(pivot - ray.origin, normal) / along) - pivot;
  // With across (2,0,0), up (0,2,0) and a point (4,6,0) from the pivot, the normal is (0,0,4) and
  // square 16; x is 32 / 16 = 2 and y is 48 / 16 = 3.
  local = {Dot(Cross(point, up), normal) / square, Dot(Cross(across, point), normal) / square};
  return std::isfinite(local.x) && std::isfinite(local.y);
}

namespace {
/// All graphics in the order in which they are drawn, found again only after the tree has changed.
class DrawnGraphics {
 public:
  struct Surface {
    Ref<Canvas> canvas;
    Ref<Camera> camera;
    std::size_t end;  // its graphics reach up to here
  };
  void Update() {
    // Without any surface the search is repeated at each call, even if the tree is the same.
    if (seen_ == UiNow().tree && !surfaces_.empty()) return;
    seen_ = UiNow().tree;
    graphics_.clear();
    surfaces_.clear();
    std::vector<Canvas*> canvases;
    // A nested canvas without its own sorting gets no surface; its graphics are collected with the
    // canvas above it.
    for (Canvas* canvas : FindAllInScenes<Canvas>())
      if (canvas->Enabled() && StandsAlone(canvas)) canvases.push_back(canvas);
    std::stable_sort(canvases.begin(), canvases.end(), DrawnBefore);
    for (Canvas* canvas : canvases) {
      Collect(canvas->object, canvas);
      // The end is read after Collect has added this canvas's graphics; HitAt takes the end of the
      // surface before as the start.
      surfaces_.push_back({canvas, CameraOf(RootCanvas(canvas->object)), graphics_.size()});
    }
  }
  const std::vector<Surface>& Surfaces() const { return surfaces_; }
  const std::vector<Ref<Graphic>>& Graphics() const { return graphics_; }

 private:
  static bool StandsAlone(const Canvas* canvas) {
    return canvas->OverridesSorting() || !canvas->object->Parent() || !Canvas::Above(canvas->object->Parent());
  }
  static bool DrawnBefore(const Canvas* a, const Canvas* b) {
    const Camera *cameraA = CameraOf(RootCanvas(a->object)), *cameraB = CameraOf(RootCanvas(b->object));
    // Canvases with a camera come first, so those over the screen lie on top. After that the
    // camera's depth decides, then the sorting order; equals keep the order in which they were
    // found.
    if (!cameraA != !cameraB) return cameraA != nullptr;
    if (cameraA && cameraA->Depth() != cameraB->Depth()) return cameraA->Depth() < cameraB->Depth();
    return a->SortingOrder() < b->SortingOrder();
  }
  void Collect(Object* at, const Canvas* canvas) {
    if (!at->ActiveInHierarchy()) return;
    for (Component* component : at->Components()) {
      // Such a canvas is a surface of its own in Update while enabled, so collecting its children
      // here would list them twice.
      if (auto* other = dynamic_cast<Canvas*>(component); other && other != canvas && other->OverridesSorting()) return;
      if (auto* graphic = dynamic_cast<Graphic*>(component); graphic && graphic->Enabled())
        graphics_.push_back(graphic);
    }
    // Children follow their parent and so lie above it when hits are looked for backwards.
    for (Object* child : at->Children()) Collect(child, canvas);
  }

  std::vector<Surface> surfaces_;
  std::vector<Ref<Graphic>> graphics_;
  std::uint32_t seen_ = 0;
};
}  // namespace

/// Whether everything above an element lets the point through: groups that block touches, masks and filters.
static bool LetThrough(const Object* element, const ScreenRay& ray, Vec2 screenPoint) {
  bool groups = true;
  for (const Object* at = element; at; at = at->Parent()) {
    for (Component* component : at->Components()) {
      if (!component->Enabled()) continue;
      if (const auto* group = dynamic_cast<CanvasGroup*>(component)) {
        if (groups && !group->BlocksTouches()) return false;
        // Set after the group's own test: a group that ignores its parents can still block, but
        // groups further up no longer count. Masks and filters above it still do.
        if (group->IgnoresParents()) groups = false;
      } else if (dynamic_cast<RectMask*>(component)) {
        Vec2 local;
        // A mask limits what lies below its object, not the graphic on the object itself.
        if (at != element && (!Meet(at, ray, local) || !at->Area().Contains(local))) return false;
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
  const std::vector<Component*> components = object->Components();
  bool handled = false;
  for (Component* component : components) {
    // Asked right before each call, since an earlier handler may have destroyed or disabled this
    // component.
    if (!component->Exists() || !component->ActiveAndEnabled()) continue;
    Handler* handler = dynamic_cast<Handler*>(component);
    if (!handler) continue;
    handled = true;
    try {
      call(*handler);
    } catch (...) {
      // An exception ends only this handler; the remaining components still get the event, and it
      // counts as handled.
      Log::CurrentException(component->ClassName());
    }
  }
  return handled;
}

/// The object itself or its nearest ancestor that handles this.
template <class Handler>
static Object* HandlerOf(Object* object) {
  // Disabled handlers are passed over, so the event can go to an ancestor instead.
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
  DrawnGraphics drawn;
  Ref<Object> selected;
  int dragThreshold = 10;
};
}  // namespace

static PointersState& Now() {
  static PointersState state;
  return state;
}

static void Hover(PointerState& pointer, Object* hit) {
  if (pointer.entered.empty() ? !hit : pointer.entered.front() == hit) return;
  // Both lists are local copies, because a handler may lead to another change of pointer.entered.
  // Going from a button to a label in the same panel, the button gets the exit and the label the
  // enter; the panel is in both lists and hears nothing.
  const std::vector<Ref<Object>> before = std::move(pointer.entered);
  pointer.entered.clear();
  for (Object* at = hit; at; at = at->Parent()) pointer.entered.push_back(at);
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
  e.pressedAt = e.position;
  e.dragging = false;
  pointer.held = true;
  // Click, drag and press are looked up separately and may belong to three different objects, such
  // as a button inside a list that scrolls.
  pointer.clicked = HandlerOf<HandlesClick>(e.hit);
  e.dragged = HandlerOf<HandlesDrag>(e.hit);
  Object* pressed = HandlerOf<HandlesDown>(e.hit);
  e.pressed = pressed ? pressed : pointer.clicked.Get();
  // Where nothing can be selected this passes null, so a press on empty ground clears the
  // selection.
  Pointers::Select(HandlerOf<HandlesSelect>(e.hit));
  Raise<HandlesDown>(pressed, [&](HandlesDown& h) { h.OnPointerDown(e); });
}

static void Drag(PointerState& pointer) {
  PointerEvent& e = pointer.event;
  if (!e.dragged) return;
  if (!e.dragging) {
    // With a threshold of 10, a move by (6, 8) has length 10 and starts the drag; (6, 7) is about
    // 9.2 and doesn't. The distance counts from the press, not from the last frame.
    if ((e.position - e.pressedAt).Length() < float(Now().dragThreshold)) return;
    e.dragging = true;
    // What was pressed inside a thing that now moves is let go and gets no click.
    if (e.pressed != e.dragged) {
      Raise<HandlesUp>(e.pressed, [&](HandlesUp& h) { h.OnPointerUp(e); });
      e.pressed = nullptr;
      pointer.clicked = nullptr;
    }
    Raise<HandlesBeginDrag>(e.dragged, [&](HandlesBeginDrag& h) { h.OnBeginDrag(e); });
  }
  // Also runs in the frame in which the drag begins, right after OnBeginDrag.
  Raise<HandlesDrag>(e.dragged, [&](HandlesDrag& h) { h.OnDrag(e); });
}

static void Release(PointerState& pointer, bool cancelled) {
  PointerEvent& e = pointer.event;
  pointer.held = false;
  Raise<HandlesUp>(e.pressed, [&](HandlesUp& h) { h.OnPointerUp(e); });
  // Taken only after OnPointerUp, so that a handler there can still prevent the click with
  // CancelClick.
  const Ref<Object> clicked = std::exchange(pointer.clicked, nullptr);
  if (!cancelled) {
    // A click needs the release over the same clickable object as the press. A drop is raised only
    // if there was no click.
    if (clicked && HandlerOf<HandlesClick>(e.hit) == clicked)
      Raise<HandlesClick>(clicked, [&](HandlesClick& h) { h.OnPointerClick(e); });
    else if (e.dragging)
      Raise<HandlesDrop>(HandlerOf<HandlesDrop>(e.hit), [&](HandlesDrop& h) { h.OnDrop(e); });
  }
  // Comes after click or drop, and for a cancelled touch too, so a drag that began gets its end.
  if (e.dragging) Raise<HandlesEndDrag>(e.dragged, [&](HandlesEndDrag& h) { h.OnEndDrag(e); });
  e.dragging = false;
  e.dragged = e.pressed = nullptr;
}

static PointerState& PointerOf(int finger) {
  std::list<PointerState>& pointers = Now().pointers;
  for (PointerState& pointer : pointers)
    if (pointer.event.pointer == finger) return pointer;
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
  // A cancelled touch is released like an ended one, but Release then raises neither click nor
  // drop.
  const bool ended = cancelled || (touch && touch->phase == Touch::Phase::Ended);
  const float wheel = Input::Wheel();
  e.delta = position - e.position;
  const bool moved = e.delta != Vec2();
  e.position = position;
  e.wheel = wheel;
  // A still pointer is tested again only when the UI has changed, for example when an element
  // appears beneath it.
  if (moved || began || ended || wheel != 0 || pointer.seen != UiNow()) {
    // Noted before the handlers run, so that changes they make to the UI cause another test in the
    // next frame.
    pointer.seen = UiNow();
    e.hit = Pointers::HitAt(position);
    Hover(pointer, e.hit);
    if (began) Press(pointer);
    if (pointer.held && moved) Drag(pointer);
    if (pointer.held && ended) Release(pointer, cancelled);
    if (wheel != 0) Raise<HandlesScroll>(HandlerOf<HandlesScroll>(e.hit), [&](HandlesScroll& h) { h.OnScroll(e); });
  }
}

static void RaisePointerEvents() {
  const std::vector<Touch> touches = Input::Touches();
  if (touches.empty()) {
    Follow(0, Input::PointerPosition(), nullptr);
    return;
  }
  for (const Touch& touch : touches) Follow(touch.finger, touch.position, &touch);
  // A lifted finger is nowhere; the mouse stays where it is.
  for (PointerState& pointer : Now().pointers)
    if (pointer.event.pointer != 0 && !pointer.held) Hover(pointer, nullptr);
  std::erase_if(Now().pointers, [](const PointerState& p) { return p.event.pointer != 0 && !p.held; });
}
static const AtPhase raisePointerEvents(Phase::Input, 200, RaisePointerEvents);

namespace Pointers {
int DragThreshold() { return Now().dragThreshold; }
void SetDragThreshold(int pixels) { Now().dragThreshold = pixels; }

Object* Selected() { return Now().selected; }

void Select(Object* object) {
  Ref<Object>& selected = Now().selected;
  if (selected == object) return;
  // The new selection stands before any handler runs, so Selected() within OnDeselect already
  // gives it.
  const Ref<Object> before = std::exchange(selected, Ref<Object>(object));
  Raise<HandlesSelect>(before, [](HandlesSelect& h) { h.OnDeselect(); });
  // OnDeselect may have selected something else; then this object is no longer the selection and
  // gets no OnSelect.
  if (object && selected == object) Raise<HandlesSelect>(object, [](HandlesSelect& h) { h.OnSelect(); });
}

Object* HitAt(Vec2 screenPoint) {
  DrawnGraphics& drawn = Now().drawn;
  drawn.Update();
  const auto& surfaces = drawn.Surfaces();
  for (std::size_t i = surfaces.size(); i-- > 0;) {
    const DrawnGraphics::Surface& surface = surfaces[i];
    const ScreenRay ray = RayOf(surface.camera, screenPoint);
    // With surfaces ending at 3 and 5, the second one tests graphics 4 and 3, then the first one
    // 2, 1 and 0.
    for (std::size_t at = surface.end, first = i > 0 ? surfaces[i - 1].end : 0; at-- > first;) {
      Graphic* graphic = drawn.Graphics()[at];
      Vec2 local;
      if (!graphic || !graphic->TakesTouches() || !Meet(graphic->object, ray, local)) continue;
      if (!graphic->object->Area().Contains(local) || !graphic->Hits(local)) continue;
      // Tested last because it walks all ancestors. A graphic that is refused here doesn't stop
      // the search; one drawn below it can still be hit.
      if (LetThrough(graphic->object, ray, screenPoint)) return graphic->object;
    }
  }
  return nullptr;
}

bool ToLocal(const Object* element, Vec2 screenPoint, Vec2& local) {
  // A null element gives false; the local point counts only when the result is true.
  return element && Meet(element, RayOf(CameraOf(RootCanvas(element)), screenPoint), local);
}

Vec2 ToScreen(const Object* element, Vec2 local) {
  const Vec3 world = element->ToWorld(Vec3(local));
  const Camera* camera = CameraOf(RootCanvas(element));
  // Without a camera a world position is already in pixels. Unlike in ToLocal, the element must
  // not be null.
  return camera ? camera->WorldToScreen(world).XY() : world.XY();
}

void CancelClick(Object* object) {
  for (PointerState& pointer : Now().pointers)
    if (pointer.clicked == object || pointer.event.pressed == object) pointer.clicked = nullptr;
}

void SendClick(Object* object) {
  // A fresh event that leaves the real pointers and the selection alone. It goes to this object
  // only, without a search among its ancestors; SendDown and SendUp work the same way.
  PointerEvent e;
  e.hit = e.pressed = object;
  Raise<HandlesClick>(object, [&](HandlesClick& h) { h.OnPointerClick(e); });
}
void SendDown(Object* object) {
  PointerEvent e;
  e.hit = e.pressed = object;
  Raise<HandlesDown>(object, [&](HandlesDown& h) { h.OnPointerDown(e); });
}
void SendUp(Object* object) {
  PointerEvent e;
  e.hit = e.pressed = object;
  Raise<HandlesUp>(object, [&](HandlesUp& h) { h.OnPointerUp(e); });
}
}  // namespace Pointers
