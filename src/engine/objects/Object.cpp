/*
 * Keeps the object tree in order: who is whose child, the order among siblings, which components
 * an object carries, and how objects are found. Changes to the tree are made here on parent_,
 * children_ and scene_ through Life, and Life::Refresh comes after them so that hooks meet a
 * finished state. Searches share one recursive walk, WalkBelow, whose visitor ends it by returning
 * false. Destruction is handed to Life, either marked for later or done inside the call.
 */
#include "engine/objects/Object.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/objects/Life.h"
#include "engine/objects/Scenes.h"
#include "engine/widgets/UiChanges.h"
#include "engine/widgets/UiRect.h"

Object::Object(std::string name) : name_(std::move(name)) {}
Object::~Object() = default;

// Attached before Refresh, so that hooks run by it already find the object in its place. The
// active scene is asked for only without a parent, because asking can make one.
Object* Object::Create(std::string name, Object* parent) {
  Object* object = Life::MakeObject(std::move(name));
  Life::Attach(object, parent, parent ? nullptr : Life::SceneForNew());
  Life::Refresh(object);
  return object;
}

Object* Object::CreateTemplate(std::string name) { return Life::MakeObject(std::move(name)); }

void Object::SetName(std::string name) { name_ = std::move(name); }

void Object::SetLayer(int layer, bool withChildren) {
  // Out-of-range layers are pulled to the nearest end: 40 becomes 31, -3 becomes 0.
  layer_ = static_cast<std::uint8_t>(std::clamp(layer, 0, 31));
  if (!withChildren) return;
  for (Object* child : children_) child->SetLayer(layer, true);
}

void Object::SetActive(bool active) {
  // Compares the own flag, not the derived state: below an inactive parent the flag still changes
  // and counts later.
  if (active_ == active) return;
  active_ = active;
  if (!dying_) UiTreeChanged(parent_);
  Life::Refresh(this);
}

// --- Tree

Object* Object::Root() {
  Object* at = this;
  while (at->parent_) at = at->parent_;
  return at;
}

void Object::SetParent(Object* parent, Keep keep) {
  if (dying_ || ending_) return;
  // The same parent again is no error: the object only moves to the end of its siblings.
  if (parent == parent_) return SetAsLastSibling();
  // IsBelow counts the object itself, so this refuses both itself and its descendants as parent;
  // either would close a loop that the walks up and down never leave.
  if (parent && (!parent->Exists() || parent->IsBelow(this))) {
    Log::Error(Path() + " can't be put below " + parent->Path());
    return;
  }
  const bool keepsWorld = keep == Keep::WorldPlacement;
  // Read before Detach, since all three are derived from the old chain of parents.
  const Vec3 position = keepsWorld ? Position() : Vec3();
  const Quat rotation = keepsWorld ? Rotation() : Quat();
  const Vec3 scale = keepsWorld ? WorldScale() : Vec3();

  Life::Detach(this);
  Life::Attach(this, parent, scene_);
  PlacementChanged();
  if (keepsWorld) {
    const Vec3 above = parent ? parent->WorldScale() : Vec3(1, 1, 1);
    // Own scale is world scale over the parent's: 2 below a parent of 4 gives 0.5. Where the
    // parent's is 0 no value would do, so the old one stays.
    const auto own = [](float world, float parents, float old) { return parents != 0 ? world / parents : old; };
    SetLocalScale({own(scale.x, above.x, localScale_.x), own(scale.y, above.y, localScale_.y),
                   own(scale.z, above.z, localScale_.z)});
    SetRotation(rotation);
    SetPosition(position);
  }
  // Comes last, so that hooks see the final placement.
  Life::Refresh(this);
}

Object* Object::Child(int index) const {
  return index >= 0 && index < ChildCount() ? children_[static_cast<std::size_t>(index)] : nullptr;
}

std::vector<Object*>* Object::Siblings() const {
  // Dying objects have left their list, and a template's root has neither parent nor scene: both
  // give null.
  return dying_ ? nullptr : parent_ ? &parent_->children_ : scene_ ? &scene_->roots_ : nullptr;
}

int Object::SiblingIndex() const {
  const std::vector<Object*>* siblings = Siblings();
  // Without a list of siblings the index is 0, the same as for a first child.
  return siblings ? static_cast<int>(std::ranges::find(*siblings, this) - siblings->begin()) : 0;
}

void Object::SetSiblingIndex(int index) {
  std::vector<Object*>* siblings = Siblings();
  if (!siblings) return;
  const auto from = std::ranges::find(*siblings, this);
  // The object is in its own list, so the size is at least 1 and the clamp has a valid range.
  const auto to = siblings->begin() + std::clamp(index, 0, static_cast<int>(siblings->size()) - 1);
  if (from == to) return;
  // Rotating shifts only those between the two places and keeps their order: in A B C D, moving A
  // to 2 gives B C A D, and moving D to 1 gives A D B C.
  if (from < to)
    std::rotate(from, from + 1, to + 1);
  else
    std::rotate(to, from, from + 1);
  UiTreeChanged(parent_);
}

void Object::SetAsLastSibling() {
  if (const std::vector<Object*>* siblings = Siblings()) SetSiblingIndex(static_cast<int>(siblings->size()) - 1);
}

bool Object::IsBelow(const Object* ancestor) const {
  // A null ancestor gives false, as the loop ends before it could match.
  for (const Object* at = this; at; at = at->parent_)
    if (at == ancestor) return true;
  return false;
}

std::string Object::Path() const { return parent_ ? parent_->Path() + "/" + name_ : name_; }

void Object::KeepAcrossLoads() {
  if (parent_) {
    Log::Warning(Path() + " can't be kept across loads: only a root can");
    return;
  }
  // Templates have no scene and are left alone, as are the dying and those already kept.
  if (dying_ || !scene_ || scene_ == Life::KeptScene()) return;
  Life::Detach(this);
  Life::Attach(this, nullptr, Life::KeptScene());
}

// --- Components

Component* Object::AddComponent(const std::type_info& type, Component* (*make)()) {
  const ComponentType* known = ComponentType::Find(type);
  if (!known)  // nothing makes it by name, so it has not registered
    known = &ComponentType::Add({ReadableType(type.name()), make, ~0u, &type});
  Component* component = Life::MakeComponent(this, *known);
  // Listed before Wake, so that the component's own first hooks can find it on the object.
  components_.push_back(component);
  if (activeInHierarchy_) Life::Wake({component});
  // On an object whose last hooks are running, a late component must go with it.
  if (ending_) Life::MarkDying(component);
  return component;
}

Component* Object::Add(std::string_view className) {
  if (const ComponentType* type = ComponentType::Find(className)) return AddComponent(*type->type, type->make);
  Log::Error(Path() + ": there is no component class " + std::string(className));
  return nullptr;
}

Component* Object::Get(std::string_view className) const {
  // The exact class name counts; unlike the template Get, a derived class does not match its
  // base's name.
  for (Component* component : components_)
    if (component->ClassName() == className) return component;
  return nullptr;
}

// --- Searches

template <class Visit>
static bool WalkBelow(const Object* at, Search search, const Visit& visit) {
  // True means "go on": an inactive branch is skipped without ending the walk over its siblings.
  if (search == Search::ActiveOnly && !at->ActiveInHierarchy()) return true;
  if (!visit(const_cast<Object*>(at))) return false;
  // By index: a visitor may add and remove.
  for (int i = 0; i < at->ChildCount(); ++i)
    if (!WalkBelow(at->Child(i), search, visit)) return false;
  return true;
}

bool Object::Walk(Search search, const std::function<bool(Object*)>& visit) const {
  return WalkBelow(this, search, visit);
}

void* Object::FindComponent(void* (*cast)(Component*), std::string_view name, Search search) const {
  void* found = nullptr;
  WalkBelow(this, search, [&](Object* at) {
    // An empty name matches every object, which is how the search by type alone comes here.
    if (!name.empty() && at->name_ != name) return true;
    for (Component* component : at->components_)
      if ((found = cast(component))) return false;
    return true;
  });
  return found;
}

Object* Object::Find(std::string_view name, Search search) const {
  Object* found = nullptr;
  WalkBelow(this, search, [&](Object* at) {
    if (at->name_ == name) found = at;
    return !found;
  });
  return found;
}

Object* Object::FindPath(std::string_view path) const {
  const Object* at = this;
  // For "a/b" the rounds take "a" (0 to 1) and "b" (2 to 3), then start is 4 and the loop ends. An
  // empty path or a trailing slash asks for a child with an empty name. Only the first child of a
  // name is followed, with no way back to a namesake.
  for (std::size_t start = 0; at && start <= path.size();) {
    const std::size_t end = std::min(path.find('/', start), path.size());
    const std::string_view name = path.substr(start, end - start);
    const auto child = std::ranges::find_if(at->children_, [&](const Object* c) { return c->name_ == name; });
    at = child == at->children_.end() ? nullptr : *child;
    start = end + 1;
  }
  return const_cast<Object*>(at);
}

Object* Object::FindUp(std::string_view name) const {
  for (const Object* at = this; at; at = at->parent_)
    if (at->name_ == name) return const_cast<Object*>(at);
  return nullptr;
}

void WalkScenes(Search search, const std::function<bool(Object*)>& visit) {
  // By index: a visitor may load, add and destroy.
  const std::vector<Scene*>& scenes = Life::LoadedScenes();
  // One round more than there are scenes: the last one takes the kept roots.
  for (std::size_t i = 0; i <= scenes.size(); ++i) {
    const std::vector<Object*>& roots = (i < scenes.size() ? scenes[i] : Life::KeptScene())->Roots();
    for (std::size_t k = 0; k < roots.size(); ++k)
      if (!WalkBelow(roots[k], search, visit)) return;
  }
}

Object* FindObject(std::string_view name, Search search) {
  Object* found = nullptr;
  WalkScenes(search, [&](Object* at) {
    if (at->Name() == name) found = at;
    return !found;
  });
  return found;
}

// --- Destruction

void Object::Destroy(Object* object) { Life::MarkDying(object); }
void Object::Destroy(Component* component) { Life::MarkDying(component); }
void Object::DestroyNow(Object* object) { Life::End(object); }
void Object::DestroyNow(Component* component) { Life::End(component); }
// Counts on Destroy taking the child out of children_ within the call; otherwise the loop would
// not end.
void Object::DestroyChildren() {
  while (!children_.empty()) Destroy(children_.back());
}

void Object::Send(std::string_view operation, const Value& argument) {
  // Works on a copy, since an operation may add or remove components. Those added meanwhile are
  // not called, and Exists skips those destroyed by an earlier one. A throw is logged and the rest
  // still get their turn.
  const std::vector<Component*> now = components_;
  for (Component* component : now) {
    try {
      if (component->Exists()) component->Call(operation, argument);
    } catch (...) {
      Log::CurrentException(Path() + ": " + component->ClassName() + "::" + std::string(operation));
    }
  }
}
