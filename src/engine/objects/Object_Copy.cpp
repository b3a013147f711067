/*
 * Copies a tree of objects in two passes: first all objects and components are made and paired
 * with their sources, then the fields are copied with references translated through those pairs.
 * The copy stays outside any scene during both passes. Life::CopyInto then names it, attaches it,
 * computes its placement and only at the end lets Refresh run hooks.
 */
#include <unordered_map>

#include "engine/base/Log.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Life.h"
#include "engine/objects/Object.h"
#include "engine/widgets/UiRect.h"

/// Makes the copies of a whole tree before any of their hooks runs.
class ObjectCopier {
 public:
  Object* Copy(const Object* source) {
    Object* copy = CopyTree(source);
    // A reference to a part of the source tree becomes its counterpart; one that points outside is
    // kept as it is.
    const auto remap = [this](Thing* part) {
      const auto found = copies_.find(part);
      return found == copies_.end() ? part : found->second;
    };
    // Needs the finished map: a field may refer to a part that comes later in the tree. A
    // component that throws is logged and the others are still filled.
    for (const auto& [from, to] : components_) {
      try {
        CopyFields(*from, *to, remap);
        to->OnFieldsSet();
      } catch (...) {
        Log::CurrentException("copying " + from->object->Path() + ": " + from->ClassName());
      }
    }
    return copy;
  }

 private:
  Object* CopyTree(const Object* source) {
    Object* copy = Life::MakeObject(source->Name());
    copies_.emplace(source, copy);
    copy->tag_ = source->tag_;
    copy->layer_ = source->layer_;
    copy->active_ = source->active_;
    copy->localPosition_ = source->localPosition_;
    copy->localRotation_ = source->localRotation_;
    copy->localScale_ = source->localScale_;
    if (source->rect_) {
      copy->rect_ = std::make_unique<UiRect>(*source->rect_);
      // The default lastArea makes the copy count as not yet told of its size, whatever the source
      // was told.
      copy->rect_->lastArea = UiRect().lastArea;
    }
    for (Component* from : source->components_) {
      Component* to = Life::MakeComponent(copy, *from->type_);
      to->enabled_ = from->enabled_;
      // Added directly and not by AddComponent, which could wake it before its fields are set.
      copy->components_.push_back(to);
      copies_.emplace(from, to);
      components_.emplace_back(from, to);
    }
    for (const Object* child : source->children_) Life::Attach(CopyTree(child), copy, nullptr);
    return copy;
  }

  // From each source object and component to its copy.
  std::unordered_map<const Thing*, Thing*> copies_;
  std::vector<std::pair<Component*, Component*>> components_;
};

Object* Life::CopyInto(const Object* source, Object* parent, Scene* scene, const std::string& name) {
  Object* copy = ObjectCopier().Copy(source);
  if (!name.empty()) copy->name_ = name;
  Attach(copy, parent, scene);
  // The copied local position was computed for the source's parent; UI elements must be fitted to
  // the new one.
  copy->PlacementChanged();
  Refresh(copy);
  return copy;
}

Object* Object::Copy(const Object* source, Object* parent) {
  if (source) return Life::CopyInto(source, parent, parent ? nullptr : Life::SceneForNew());
  Log::Warning("There is nothing to copy" + (parent ? " for " + parent->Path() : std::string()));
  return nullptr;
}
