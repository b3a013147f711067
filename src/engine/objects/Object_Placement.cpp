/*
 * Holds an object's placement: local position, rotation and scale, the world matrix derived from
 * them, and the rectangle of UI elements. Writes to a rectangle's size, anchors or pivot go
 * through Work::Changed, which fits the sizes below, marks matrices stale and then tells
 * components whose area changed. Pure moves, turns and scalings only mark matrices stale, and
 * ToWorld computes them on the next read. Layout groups enter by PlaceInGroup and FitTo, which
 * leave the element's own wished size untouched.
 */
#include <algorithm>
#include <utility>

#include "engine/base/Log.h"
#include "engine/objects/Object.h"
#include "engine/widgets/LayoutGroup.h"
#include "engine/widgets/UiChanges.h"
#include "engine/widgets/UiRect.h"

// How the placement stays cheap in deep trees:
// - Sizes and local positions of UI elements are always up to date: a write passes on what changes to the children, and
//   stops where nothing does.
// - Matrices are computed when somebody reads them. Below a stale object everything is stale, so marking stops at what
//   is marked already, and a subtree that nobody looks at costs nothing however often it moves.

struct Placement::Work {
  static void MarkStale(Object* object) {
    // Counted before the early return, so that a write to an element that is already stale still
    // shows up as a change.
    if (object->rect_) ++UiNow().placement;
    // Stopping here is right only because ToWorld brings the parent up to date before the child:
    // no fresh object has a stale ancestor.
    if (object->placementStale_) return;
    object->placementStale_ = true;
    for (Object* child : object->children_) MarkStale(child);
  }

  static Rect ParentArea(const Object* object) {
    const Object* parent = object->parent_;
    return parent && parent->rect_ ? parent->rect_->Area() : Rect();
  }

  /// Where the pivot is when the anchored position is 0, 0.
  static Vec2 Reference(const Object* object) {
    const UiRect& r = *object->rect_;
    const Rect parent = ParentArea(object);
    // With a parent from x -100 to 100, anchors 0 and 1 and pivot 0.5 give -100 + 200 * 0.5 = 0;
    // both anchors at 1 give 100.
    return Vec2(parent.x, parent.y) + parent.Size() * (r.anchorMin + (r.anchorMax - r.anchorMin) * r.pivot);
  }

  /// Elements whose own area has changed, by their size or pivot, and who want to know it. Writes within hooks pile up
  /// their own on top.
  static std::vector<Object*>& Resized() {
    // One list for all nested changes, used as a stack: each Changed handles the entries from its
    // own start and cuts them off again.
    static std::vector<Object*> resized;
    return resized;
  }

  enum class Reach { WhatFollows, Everything };

  /// Computes size and local position again, and those of the children that follow from them.
  static void Fit(Object* object, Reach reach, bool pivotMoved = false) {
    UiRect& r = *object->rect_;
    const Rect parent = ParentArea(object);
    // The anchors' share of the parent plus sizeDelta: in a parent 200 wide, anchors 0 to 1 and a
    // delta of -20 give 180.
    const Vec2 size = r.sizeDelta + (r.anchorMax - r.anchorMin) * parent.Size();
    object->localPosition_ = Vec3(Reference(object) + r.anchored, r.z);
    const bool resized = size != r.size;
    r.size = size;
    if (resized || r.lastArea != r.Area()) Resized().push_back(object);
    // Children depend on this object's area alone. With size and pivot as before, theirs can't
    // change, so the pass ends here unless everything was asked for. A moved pivot shifts the
    // area's corner and so the children, even at the same size.
    if (!resized && !pivotMoved && reach == Reach::WhatFollows) return;
    for (Object* child : object->children_)
      if (child->rect_) Fit(child, reach);
  }

  static void TellComponents(const Object* object) {
    const std::vector<Component*>& components = object->components_;
    for (std::size_t i = 0; i < components.size(); ++i) {
      Component* const component = components[i];
      // Skips components that are not running and classes without this hook.
      if (!component->running_ || !(component->type_->hooks & ComponentType::RectChanged)) continue;
      try {
        component->OnRectChanged();
      } catch (...) {
        Log::CurrentException(object->Path() + ": " + component->ClassName() + "::OnRectChanged");
      }
      // The next component has slid into this index. At 0 the unsigned index wraps round and the
      // loop's ++i brings it back to 0.
      if (i >= components.size() || components[i] != component) --i;  // the hook removed it
    }
  }

  /// Runs OnRectChanged until the size stays: a hook may resize its own rectangle again.
  static void Tell(Object* object) {
    // An inactive object keeps its old lastArea, by which TellSizes notices later that it has
    // missed something. While telling is set, a nested change returns here and the loop of the
    // outer call picks it up.
    if (!object->activeInHierarchy_ || object->rect_->now.telling) return;
    object->rect_->now.telling = true;
    constexpr int patience = 8;  // two hooks that disagree for ever
    for (int i = 0; i < patience && object->rect_->lastArea != object->rect_->Area(); ++i) {
      // Noted before the hooks run, so that a resize made by one of them differs from it and
      // starts another round.
      object->rect_->lastArea = object->rect_->Area();
      TellComponents(object);
    }
    object->rect_->now.telling = false;
  }

  static void TellFrom(std::size_t first) {
    std::vector<Object*>& resized = Resized();
    // The end is fixed first: hooks may push entries beyond it, which their own Changed tells and
    // removes. Indices stay good when the vector grows, iterators would not.
    const std::size_t end = resized.size();
    for (std::size_t i = first; i < end; ++i) Tell(resized[i]);
    resized.resize(first);
  }

  static void Changed(Object* object, Reach reach, bool pivotMoved = false) {
    // The order matters: sizes first, then stale marks, then hooks, so that a hook reads new sizes
    // and new matrices alike.
    const std::size_t first = Resized().size();
    if (object->rect_) Fit(object, reach, pivotMoved);
    MarkStale(object);
    TellFrom(first);
  }

  // Access for writing turns a plain object into a UI element; the const form below never does and
  // answers with a shared rectangle of size zero.
  static UiRect& Of(Object* object) {
    object->MakeUi();
    return *object->rect_;
  }
  static const UiRect& Of(const Object* object) {
    static const UiRect none = [] {
      UiRect r;
      r.sizeDelta = r.size = {};
      return r;
    }();
    return object->rect_ ? *object->rect_ : none;
  }

  /// A write of the game or a layout file: the element's own wish, unlike what a layout group gives it.
  static void Resize(Object* object, Vec2 sizeDelta) {
    UiRect& r = Of(object);
    if (r.sizeDelta != sizeDelta) {
      r.sizeDelta = sizeDelta;
      Changed(object, Reach::WhatFollows);
    }
    // Also when the number is the same: a layout group may have set this very sizeDelta, and only
    // now does it become the element's own wish.
    Want(object);
  }

  static void Want(Object* object) {
    UiRect& r = *object->rect_;
    // On an axis with both anchors together the wish is the size itself. On a stretched axis it is
    // the delta, at least 0: -20 counts as 0.
    const Vec2 size{r.anchorMin.x == r.anchorMax.x ? r.size.x : std::max(r.sizeDelta.x, 0.0f),
                    r.anchorMin.y == r.anchorMax.y ? r.size.y : std::max(r.sizeDelta.y, 0.0f)};
    // Stores the new wish and asks for a layout only when it differs from the last one.
    if (std::exchange(r.ownSize, size) != size) Layout::MarkForRebuild(object);
  }

  /// A turn as it looks from outside an object with that scale: a mirror turns it the other way round.
  static Quat Mirrored(Quat q, Vec3 scale) {
    const float x = scale.x < 0 ? -1 : 1, y = scale.y < 0 ? -1 : 1, z = scale.z < 0 ? -1 : 1;
    // A scale of (-1, 1, 1) keeps q.x and flips q.y and q.z. Two negative axes flip the two
    // components that belong to them. A scale of 0 counts as positive.
    return {q.x * y * z, q.y * x * z, q.z * x * y, q.w};
  }
  static Quat ToParents(const Object* object, Quat world) {
    const Object* parent = object->parent_;
    if (!parent) return world;
    // Undoes Rotation() from the root downwards: the outer ancestors first, then this parent's
    // turn, then its mirroring, which is its own inverse.
    return Mirrored(parent->localRotation_.Inverse() * ToParents(parent, world), parent->localScale_);
  }
  static Vec3 Divided(Vec3 a, Vec3 b) {
    // An axis with scale 0 gives 0 instead of a division by zero.
    return {b.x == 0 ? 0 : a.x / b.x, b.y == 0 ? 0 : a.y / b.y, b.z == 0 ? 0 : a.z / b.z};
  }
};

using Work = Placement::Work;
static float& Part(Vec2& v, Axis axis) { return axis == Axis::Horizontal ? v.x : v.y; }
// The object that a layout is setting right now, so that hooks run by the change can tell it from
// a write by the game.
static const Object* beingPlaced = nullptr;

UiRect* Placement::RectOf(const Object* object) { return object->rect_.get(); }
bool Placement::IsBeingPlaced(const Object* object) { return object == beingPlaced; }

void Placement::PlaceInGroup(Object* object, Axis axis, float start, float size) {
  UiRect& r = Work::Of(object);
  // Groups count from the left and from the top; y points up, so the top edge is anchor 1 and
  // distances from it are negative.
  const float edge = axis == Axis::Horizontal ? 0 : 1;
  const float pivot = Part(r.pivot, axis);
  // Start 10, size 40 and pivot 0.25 give 10 + 10 = 20 across and -(10 + 30) = -40 down.
  const float anchored = axis == Axis::Horizontal ? start + size * pivot : -(start + size * (1 - pivot));
  // A repeated layout with the same result ends here and runs no hooks.
  if (Part(r.anchorMin, axis) == edge && Part(r.anchorMax, axis) == edge && Part(r.anchored, axis) == anchored &&
      Part(r.sizeDelta, axis) == size)
    return;
  Part(r.anchorMin, axis) = Part(r.anchorMax, axis) = edge;
  Part(r.anchored, axis) = anchored;
  Part(r.sizeDelta, axis) = size;
  // The former value is put back afterwards, since a hook may place another object inside this
  // call.
  const Object* const outer = std::exchange(beingPlaced, object);
  Work::Changed(object, Work::Reach::WhatFollows);
  beingPlaced = outer;
}

void Placement::FitTo(Object* object, Axis axis, float size) {
  UiRect& r = Work::Of(object);
  // Size minus sizeDelta is what the anchors contribute. With size 180 and delta -20 that is 200,
  // so fitting to 150 needs a delta of -50.
  const float delta = size - (Part(r.size, axis) - Part(r.sizeDelta, axis));
  if (Part(r.sizeDelta, axis) == delta) return;
  Part(r.sizeDelta, axis) = delta;
  const Object* const outer = std::exchange(beingPlaced, object);
  Work::Changed(object, Work::Reach::WhatFollows);
  beingPlaced = outer;
}

// Catches up on changes that Tell passed over while the object was inactive. Parents come before
// children, and the child count is read anew each round because hooks may change it.
void Placement::TellSizes(Object* object) {
  if (!object->activeInHierarchy_) return;
  if (object->rect_ && object->rect_->lastArea != object->rect_->Area()) Work::Tell(object);
  for (int i = 0; i < object->ChildCount(); ++i) TellSizes(object->children_[static_cast<std::size_t>(i)]);
}

void Object::PlacementChanged() { Work::Changed(this, Work::Reach::Everything); }

// --- Transform

Vec3 Object::LocalPosition() const { return localPosition_; }

void Object::SetLocalPosition(Vec3 position) {
  if (position == localPosition_) return;
  if (rect_) {
    // Keeps the anchored position in step; otherwise the next Fit would put the element back. Size
    // and area don't depend on the place, so no Fit is needed here.
    rect_->anchored = position.XY() - Work::Reference(this);
    rect_->z = position.z;
  }
  localPosition_ = position;
  Work::MarkStale(this);
}

Vec3 Object::Position() const {
  const Mat4& world = ToWorld();
  // The matrix keeps its translation in elements 12 to 14.
  return {world.m[12], world.m[13], world.m[14]};
}

void Object::SetPosition(Vec3 position) {
  if (!parent_) return SetLocalPosition(position);
  Vec3 local = parent_->ToLocal(position);
  // Along an axis that is squeezed to nothing all places are the same one: a window that opens out of nothing must not
  // gather its parts in the middle.
  const Mat4& above = parent_->ToWorld();
  // ToLocal yields 0 along such an axis; the old local value replaces it.
  if (above.Direction({1, 0, 0}) == Vec3()) local.x = localPosition_.x;
  if (above.Direction({0, 1, 0}) == Vec3()) local.y = localPosition_.y;
  if (above.Direction({0, 0, 1}) == Vec3()) local.z = localPosition_.z;
  SetLocalPosition(local);
}

void Object::SetLocalRotation(Quat rotation) {
  if (rotation == localRotation_) return;
  localRotation_ = rotation;
  Work::MarkStale(this);
}

Quat Object::Rotation() const {
  Quat rotation = localRotation_;
  for (const Object* at = parent_; at; at = at->parent_)
    rotation = at->localRotation_ * Work::Mirrored(rotation, at->localScale_);
  return rotation;
}

void Object::SetRotation(Quat rotation) { SetLocalRotation(Work::ToParents(this, rotation)); }
Vec3 Object::LocalAngles() const { return localRotation_.Angles(); }
void Object::SetLocalAngles(Vec3 angles) { SetLocalRotation(Quat::Euler(angles)); }
Vec3 Object::Angles() const { return Rotation().Angles(); }
void Object::SetAngles(Vec3 angles) { SetRotation(Quat::Euler(angles)); }

void Object::SetLocalScale(Vec3 scale) {
  if (scale == localScale_) return;
  localScale_ = scale;
  Work::MarkStale(this);
}

Vec3 Object::WorldScale() const {
  if (!parent_) return localScale_;
  const Mat4& world = ToWorld();
  const Quat back = Rotation().Inverse();
  // Turning the matrix's axes back by the world rotation leaves the scale on each own axis, with
  // its sign.
  return {(back * world.Direction({1, 0, 0})).x, (back * world.Direction({0, 1, 0})).y,
          (back * world.Direction({0, 0, 1})).z};
}

Vec3 Object::Forward() const { return Rotation() * Vec3(0, 0, 1); }
void Object::LookAt(Vec3 worldPoint) { SetRotation(Quat::Look(worldPoint - Position())); }

const Mat4& Object::ToWorld() const {
  if (placementStale_) {
    const Mat4 local = Mat4::Placement(localPosition_, localRotation_, localScale_);
    // Recurses up to the nearest fresh ancestor. The version grows once for each computation, so
    // several moves between two reads count as one.
    toWorld_ = parent_ ? parent_->ToWorld() * local : local;
    ++placementVersion_;
    placementStale_ = false;
  }
  return toWorld_;
}

Vec3 Object::ToWorld(Vec3 localPoint) const { return ToWorld().Point(localPoint); }

Vec3 Object::ToLocal(Vec3 worldPoint) const {
  // Step by step rather than by the inverse matrix: with a scale of 0 on one axis the others stay right.
  const Vec3 inParent = parent_ ? parent_->ToLocal(worldPoint) : worldPoint;
  // Undoes position, rotation and scale in the reverse order of their use.
  return Work::Divided(localRotation_.Inverse() * (inParent - localPosition_), localScale_);
}

std::uint32_t Object::PlacementVersion() const {
  // The version grows only when the matrix is computed, so a stale one must be brought up to date
  // before the number is read.
  ToWorld();
  return placementVersion_;
}

// --- Rectangle

void Object::MakeUi() {
  if (rect_) return;
  rect_ = std::make_unique<UiRect>();
  rect_->z = localPosition_.z;
  // Chosen so that the reference point plus anchored gives the present local position: becoming a
  // UI element does not move the object.
  rect_->anchored = localPosition_.XY() - Work::Reference(this);
  // Reaches all UI children, because until now they had no parent area to be fitted to.
  PlacementChanged();
}

Vec2 Object::AnchorMin() const { return Work::Of(this).anchorMin; }
Vec2 Object::AnchorMax() const { return Work::Of(this).anchorMax; }

void Object::SetAnchors(Vec2 min, Vec2 max) {
  UiRect& r = Work::Of(this);
  if (r.anchorMin == min && r.anchorMax == max) return;
  r.anchorMin = min;
  r.anchorMax = max;
  // sizeDelta keeps its number, so the size changes: in a parent 200 wide, a delta of 100 means
  // 100 with both anchors at 0.5 but 300 with anchors 0 and 1.
  Work::Changed(this, Work::Reach::WhatFollows);
  Work::Want(this);
}

Vec2 Object::Pivot() const { return Work::Of(this).pivot; }

void Object::SetPivot(Vec2 pivot) {
  UiRect& r = Work::Of(this);
  if (r.pivot == pivot) return;
  r.pivot = pivot;
  // The anchored position now holds for the new pivot, so the rectangle shifts. The wished size
  // does not depend on the pivot and needs no Want.
  Work::Changed(this, Work::Reach::WhatFollows, true);
}

Vec2 Object::AnchoredPosition() const { return rect_ ? rect_->anchored : localPosition_.XY(); }
void Object::SetAnchoredPosition(Vec2 position) { SetAnchoredPosition3D({position, AnchoredPosition3D().z}); }
Vec3 Object::AnchoredPosition3D() const { return {AnchoredPosition(), localPosition_.z}; }

void Object::SetAnchoredPosition3D(Vec3 position) {
  UiRect& r = Work::Of(this);
  if (r.anchored == position.XY() && r.z == position.z) return;
  r.anchored = position.XY();
  r.z = position.z;
  // A move leaves the size as it is, so the local position is set directly, without Fit or hooks.
  localPosition_ = Vec3(Work::Reference(this) + r.anchored, r.z);
  Work::MarkStale(this);
}

Vec2 Object::SizeDelta() const { return Work::Of(this).sizeDelta; }
void Object::SetSizeDelta(Vec2 size) { Work::Resize(this, size); }

Vec2 Object::OffsetMin() const {
  const UiRect& r = Work::Of(this);
  // Anchored 10, delta 100 and pivot 0.5 give -40 here and 60 for OffsetMax.
  return r.anchored - r.sizeDelta * r.pivot;
}
Vec2 Object::OffsetMax() const {
  const UiRect& r = Work::Of(this);
  return r.anchored + r.sizeDelta * (Vec2(1, 1) - r.pivot);
}

void Object::SetOffsetMin(Vec2 offset) {
  UiRect& r = Work::Of(this);
  const Vec2 grown = OffsetMin() - offset;
  if (grown == Vec2()) return;
  // Moves the pivot just enough to hold the opposite corner. From offsets -40 and 60 with pivot
  // 0.5, a new minimum of -60 grows the delta by 20 to 120 and takes anchored from 10 to 0; the
  // maximum stays 0 + 60 = 60.
  r.anchored -= grown * (Vec2(1, 1) - r.pivot);
  r.sizeDelta += grown;
  Work::Changed(this, Work::Reach::WhatFollows);
  Work::Want(this);
}

void Object::SetOffsetMax(Vec2 offset) {
  UiRect& r = Work::Of(this);
  const Vec2 grown = offset - OffsetMax();
  if (grown == Vec2()) return;
  // The counterpart: raising the maximum from 60 to 80 takes anchored from 10 to 20, and the
  // minimum stays 20 - 60 = -40.
  r.anchored += grown * r.pivot;
  r.sizeDelta += grown;
  Work::Changed(this, Work::Reach::WhatFollows);
  Work::Want(this);
}

Rect Object::Area() const { return Work::Of(this).Area(); }

void Object::SetWidth(float width) {
  const UiRect& r = Work::Of(this);
  // Takes off what the anchors contribute, so that the resulting size is the width asked for; the
  // height's delta is passed on as it is.
  Work::Resize(this, {width - (r.size.x - r.sizeDelta.x), r.sizeDelta.y});
}
void Object::SetHeight(float height) {
  const UiRect& r = Work::Of(this);
  Work::Resize(this, {r.sizeDelta.x, height - (r.size.y - r.sizeDelta.y)});
}

void Object::Stretch() {
  UiRect& r = Work::Of(this);
  r.anchorMin = {0, 0};
  r.anchorMax = {1, 1};
  r.anchored = r.sizeDelta = {};
  // With no delta and anchors at the parent's corners, the size follows the parent's from now on.
  Work::Changed(this, Work::Reach::WhatFollows);
  Work::Want(this);
}

void Object::WorldCorners(Vec3 (&corners)[4]) const {
  // The area is relative to the pivot, which is the object's own origin, so its corners can go
  // through the matrix as local points. For an object without a rectangle all four fall together.
  const Rect area = Area();
  const Mat4& world = ToWorld();
  corners[0] = world.Point({area.x, area.y});
  corners[1] = world.Point({area.x, area.Top()});
  corners[2] = world.Point({area.Right(), area.Top()});
  corners[3] = world.Point({area.Right(), area.y});
}
