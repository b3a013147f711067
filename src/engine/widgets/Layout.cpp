#include <algorithm>
#include <typeinfo>
#include <unordered_map>
#include <vector>

#include "engine/objects/Object.h"
#include "engine/widgets/LayoutGroup.h"
#include "engine/widgets/LayoutPass.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/UiChanges.h"
#include "engine/widgets/UiRect.h"

// A layout is the tree of groups that lie directly within each other; its root is the highest of them. Widths are
// settled from the root down, then heights, because a text is as high as its width makes it. What lies below an element
// that is no group is a layout of its own: it is marked when its rectangle changes.

namespace {
enum class Part { None, Text, Group, Element, Fitter };

/// Remembered for each class: asking every component for its bases was most of what a layout cost.
Part PartOf(Component* component) {
  static std::unordered_map<const std::type_info*, Part> known;
  const auto [at, isNew] = known.try_emplace(&typeid(*component), Part::None);
  if (isNew) {
    at->second = dynamic_cast<Text*>(component)            ? Part::Text
                 : dynamic_cast<LayoutGroup*>(component)   ? Part::Group
                 : dynamic_cast<LayoutElement*>(component) ? Part::Element
                 : dynamic_cast<ContentFitter*>(component) ? Part::Fitter
                                                           : Part::None;
  }
  return at->second;
}
}  // namespace

LayoutParts::LayoutParts(const Object* object) {
  for (Component* component : object->Components()) {
    if (!component->Enabled()) continue;
    switch (PartOf(component)) {
      case Part::Text: text = static_cast<Text*>(component); break;
      case Part::Group: group = static_cast<LayoutGroup*>(component); break;
      case Part::Element: element = static_cast<LayoutElement*>(component); break;
      case Part::Fitter: fitter = static_cast<ContentFitter*>(component); break;
      case Part::None: break;
    }
  }
}

unsigned LayoutPass::number = 1;

const Room& LayoutPass::Measured(const LayoutGroup& group, Axis axis) {
  const int at = static_cast<int>(axis);
  if (group.measuredIn_[at] != number) {
    group.measured_[at] = group.Measure(axis);
    group.measuredIn_[at] = number;
  }
  return group.measured_[at];
}

Room LayoutPass::Wish(const Object* object, const LayoutParts& parts, Axis axis) {
  const bool wide = axis == Axis::Horizontal;
  Room room;
  if (parts.group) room = Measured(*parts.group, axis);
  if (parts.text)
    room.preferred = std::max(room.preferred, wide ? parts.text->PreferredWidth() : parts.text->PreferredHeight());
  const LayoutElement* e = parts.element;
  const float flexible = e ? wide ? e->flexibleWidth : e->flexibleHeight : -1;
  const float preferred = e ? wide ? e->preferredWidth : e->preferredHeight : -1;
  const float min = e ? wide ? e->minWidth : e->minHeight : -1;
  if (flexible >= 0) room.flexible = flexible;
  if (!parts.group && !parts.text && preferred < 0) {
    // Nothing else says how large it is: it keeps its own size, and only gives way when it is flexible.
    if (const UiRect* rect = Placement::RectOf(object)) room.preferred = wide ? rect->ownSize.x : rect->ownSize.y;
    room.min = room.flexible > 0 ? 0 : room.preferred;
  }
  if (preferred >= 0) room.preferred = preferred;
  if (min >= 0) room.min = min;
  room.preferred = std::max(room.preferred, room.min);
  return room;
}

void LayoutPass::Arrange(Object* object, Axis axis, Reach reach, const LayoutGroup* parentGroup) {
  const LayoutParts parts(object);
  if (parts.fitter && !(parentGroup && parentGroup->Controls(axis))) {
    const bool fits = axis == Axis::Horizontal ? parts.fitter->fitsWidth : parts.fitter->fitsHeight;
    if (fits) Placement::FitTo(object, axis, Wish(object, parts, axis).preferred);
  }
  if (parts.group) parts.group->Lay(axis);
  if (!parts.group && reach == Reach::Layout) return;
  // By index: hooks of resized elements may add or remove some.
  for (int i = 0; i < object->ChildCount(); ++i) {
    Object* child = object->Child(i);
    if (child->Active()) Arrange(child, axis, reach, parts.group);
  }
}

void LayoutPass::Run(Object* root, Reach reach) {
  const Object* parent = root->Parent();
  const LayoutGroup* parentGroup = parent ? LayoutParts(parent).group : nullptr;
  for (const Axis axis : {Axis::Horizontal, Axis::Vertical}) {
    ++number;
    Arrange(root, axis, reach, parentGroup);
  }
}

namespace {
struct Queue {
  std::vector<Ref<Object>> marked;   // roots of layouts
  std::vector<Ref<Object>> changed;  // whose children may not know their size yet
  std::size_t next = 0;
};
Queue& Waiting() {
  static Queue queue;
  return queue;
}
}  // namespace

void UiTreeChanged(Object* parent) {
  ++UiNow().tree;
  if (!parent) return;
  UiRect* rect = Placement::RectOf(parent);
  std::vector<Ref<Object>>& changed = Waiting().changed;
  if (rect ? !rect->now.awaited : changed.empty() || changed.back().Get() != parent) {
    if (rect) rect->now.awaited = true;
    changed.push_back(parent);
  }
  if (rect) Layout::MarkForRebuild(parent);
}

void Layout::MarkForRebuild(Object* element) {
  if (!element || !element->ActiveInHierarchy()) return;  // all is marked when it is shown
  const LayoutParts own(element);
  Object* root = own.group || own.fitter ? element : nullptr;
  for (Object* at = element->Parent(); at && LayoutParts(at).group; at = at->Parent()) root = at;
  if (!root) return;
  UiRect* rect = Placement::RectOf(root);
  if (!rect || rect->now.queued) return;
  rect->now.queued = true;
  Waiting().marked.push_back(root);
}

void Layout::Rebuild(Object* root) {
  if (root && root->Exists()) LayoutPass::Run(root, LayoutPass::Reach::Everything);
}

Vec2 Layout::PreferredSizeOf(const Object* element) {
  if (!element) return {};
  ++LayoutPass::number;
  const LayoutParts parts(element);
  return {LayoutPass::Wish(element, parts, Axis::Horizontal).preferred,
          LayoutPass::Wish(element, parts, Axis::Vertical).preferred};
}

void Layout::Settle() {
  Queue& queue = Waiting();
  if (queue.marked.empty() && queue.changed.empty()) return;
  // A hook may ask for this again: the inner call goes on where the outer one stands. Elements that resize each other
  // for ever go on in the next frame.
  std::size_t patience = 1000 + 20 * (queue.marked.size() + queue.changed.size());
  while (patience-- > 0) {
    if (!queue.changed.empty()) {
      const Ref<Object> parent = std::move(queue.changed.back());
      queue.changed.pop_back();
      if (!parent) continue;
      if (UiRect* rect = Placement::RectOf(parent)) rect->now.awaited = false;
      Placement::TellSizes(parent);
    } else if (queue.next < queue.marked.size()) {
      const Ref<Object> root = std::move(queue.marked[queue.next++]);
      if (!root) continue;
      Placement::RectOf(root)->now.queued = false;
      if (root->ActiveInHierarchy()) LayoutPass::Run(root, LayoutPass::Reach::Layout);
    } else {
      break;
    }
  }
  queue.marked.erase(queue.marked.begin(), queue.marked.begin() + static_cast<std::ptrdiff_t>(queue.next));
  queue.next = 0;
}
