#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Thing.h"
#include "engine/objects/Component.h"

class Scene;
struct UiRect;
struct Placement;

enum class Search { All, ActiveOnly };  // ActiveOnly: active in the hierarchy
enum class Keep { WorldPlacement, LocalValues };

/// A thing of the scene: a name, a place among its siblings, a placement, and the components that make it do something.
///
/// The name is identity: layouts, tutorials, pools and preference keys find things by it; copies bear the template's
/// name without a suffix. Sibling order is draw order and layout order.
class Object final : public Thing {
 public:
  /// Under a parent, or as a root of the active scene.
  static Object* Create(std::string name, Object* parent = nullptr);
  /// Outside any scene, with all that is put below it: its hooks never run. Copy it.
  static Object* CreateTemplate(std::string name);
  /// Copies children and described fields; references inside the template point at the copy's own parts; run-time
  /// state and run-time listeners start fresh. The copy has the template's name and own active flag and local values.
  static Object* Copy(const Object* source, Object* parent = nullptr);

  const std::string& Name() const { return name_; }
  void SetName(std::string name);
  const std::string& Tag() const { return tag_; }
  void SetTag(std::string tag) { tag_ = std::move(tag); }
  int Layer() const { return layer_; }  // 0..31
  void SetLayer(int layer, bool withChildren = false);

  /// The own flag, and the derived state that also asks all ancestors.
  bool Active() const { return active_; }
  bool ActiveInHierarchy() const { return activeInHierarchy_; }
  /// Runs the hooks of everything concerned inside the call; setting what already holds runs nothing.
  void SetActive(bool active);

  // --- Tree
  Object* Parent() const { return parent_; }
  Object* Root();
  void SetParent(Object* parent, Keep keep = Keep::WorldPlacement);  // as last child; null: a root of the scene
  int ChildCount() const { return static_cast<int>(children_.size()); }
  Object* Child(int index) const;  // null when out of range
  /// The children as they are now; walk a copy when the loop may add or destroy some.
  const std::vector<Object*>& Children() const { return children_; }
  int SiblingIndex() const;
  void SetSiblingIndex(int index);
  void SetAsFirstSibling() { SetSiblingIndex(0); }
  void SetAsLastSibling();
  bool IsBelow(const Object* ancestor) const;  // the object itself counts
  std::string Path() const;                    // "Root/Panel/Title", for logs
  Scene* InScene() const { return scene_; }    // null for templates

  // --- Components
  template <class T>
  T* Add() {
    return static_cast<T*>(AddComponent(typeid(T), [] { return static_cast<Component*>(new T); }));
  }
  /// By registered class name; an unknown one gives null and a log line.
  Component* Add(std::string_view className);
  template <class T>
  T* Get() const {
    for (Component* component : components_)
      if (T* found = dynamic_cast<T*>(component)) return found;
    return nullptr;
  }
  Component* Get(std::string_view className) const;
  template <class T>
  T* GetOrAdd() {
    T* found = Get<T>();
    return found ? found : Add<T>();
  }
  const std::vector<Component*>& Components() const { return components_; }

  // --- Searches: the object itself first, then depth first in sibling order
  template <class T>
  T* Find(Search search = Search::All) const {
    return static_cast<T*>(FindComponent([](Component* c) -> void* { return dynamic_cast<T*>(c); }, {}, search));
  }
  /// A name match without the component does not end the search.
  template <class T>
  T* Find(std::string_view name, Search search = Search::All) const {
    return static_cast<T*>(FindComponent([](Component* c) -> void* { return dynamic_cast<T*>(c); }, name, search));
  }
  template <class T>
  std::vector<T*> FindAll(Search search = Search::All) const {
    std::vector<T*> found;
    Walk(search, [&](Object* at) {
      for (Component* component : at->components_)
        if (T* hit = dynamic_cast<T*>(component)) found.push_back(hit);
      return true;
    });
    return found;
  }
  Object* Find(std::string_view name, Search search = Search::All) const;
  /// "a/b/c": each name a direct child of the last hit.
  Object* FindPath(std::string_view path) const;
  /// Visits self and all below; the visitor returns false to end the walk. True when it went to the end.
  bool Walk(Search search, const std::function<bool(Object*)>& visit) const;
  /// Self, then the nearest ancestor that has one.
  template <class T>
  T* FindUp() const {
    for (const Object* at = this; at; at = at->parent_)
      if (T* found = at->Get<T>()) return found;
    return nullptr;
  }
  Object* FindUp(std::string_view name) const;

  // --- Destruction. Both forms are harmless on null and on what is already destroyed.
  /// From the call on it is no child any more: not found, counted, laid out or drawn. Its hooks run before this frame's
  /// layout; until then it and all references to it stay good.
  static void Destroy(Object* object);
  static void Destroy(Component* component);
  /// Runs the hooks and empties the references inside the call. The memory lives until the frame's end.
  static void DestroyNow(Object* object);
  static void DestroyNow(Component* component);
  void DestroyChildren();  // last to first
  bool Dying() const { return dying_; }

  /// A root (with all below it) that survives loading other scenes. On a child: a log line.
  void KeepAcrossLoads();

  /// Runs a described operation on every component that has it; nobody minds if none has.
  void Send(std::string_view operation, const Value& argument = {});

  // --- Placement. All of these describe one state: each write is seen by the others at once.
  Vec3 LocalPosition() const;
  void SetLocalPosition(Vec3 position);
  Vec3 Position() const;
  void SetPosition(Vec3 position);
  Quat LocalRotation() const { return localRotation_; }
  void SetLocalRotation(Quat rotation);
  Quat Rotation() const;
  void SetRotation(Quat rotation);
  Vec3 LocalAngles() const;  // degrees, each read back as 0..360
  void SetLocalAngles(Vec3 angles);
  Vec3 Angles() const;
  void SetAngles(Vec3 angles);
  Vec3 LocalScale() const { return localScale_; }
  void SetLocalScale(Vec3 scale);
  void SetLocalScale(float scale) { SetLocalScale({scale, scale, scale}); }
  Vec3 WorldScale() const;
  Vec3 Forward() const;
  void LookAt(Vec3 worldPoint);
  const Mat4& ToWorld() const;
  Vec3 ToWorld(Vec3 localPoint) const;
  Vec3 ToLocal(Vec3 worldPoint) const;
  /// Grows whenever the placement in the world may have changed, also by an ancestor.
  std::uint32_t PlacementVersion() const;

  // --- The rectangle of a UI element. Units of the canvas, y up.
  bool IsUi() const { return rect_ != nullptr; }
  void MakeUi();  // harmless when it is one
  Vec2 AnchorMin() const;
  Vec2 AnchorMax() const;
  void SetAnchors(Vec2 min, Vec2 max);  // the offsets stay, as numbers
  Vec2 Pivot() const;
  void SetPivot(Vec2 pivot);
  Vec2 AnchoredPosition() const;  // of the pivot, from the anchors' reference point
  void SetAnchoredPosition(Vec2 position);
  Vec3 AnchoredPosition3D() const;
  void SetAnchoredPosition3D(Vec3 position);
  Vec2 SizeDelta() const;  // size minus the anchors' distance
  void SetSizeDelta(Vec2 size);
  Vec2 OffsetMin() const;  // lower-left corner from the lower-left anchor
  void SetOffsetMin(Vec2 offset);
  Vec2 OffsetMax() const;
  void SetOffsetMax(Vec2 offset);
  Rect Area() const;  // own rectangle; x, y: the lower-left corner relative to the pivot
  Vec2 Size() const { return Area().Size(); }
  void SetWidth(float width);  // about the pivot, whatever the anchors
  void SetHeight(float height);
  void Stretch();                               // fills the parent
  void WorldCorners(Vec3 (&corners)[4]) const;  // lower left, upper left, upper right, lower right

 private:
  friend class Life;
  friend class Scene;
  friend struct Placement;
  friend class ObjectCopier;
  explicit Object(std::string name);
  ~Object() override;
  Component* AddComponent(const std::type_info& type, Component* (*make)());
  void* FindComponent(void* (*cast)(Component*), std::string_view name, Search search) const;
  /// The parent, or values copied from another object, are new: everything that follows from them is computed again.
  void PlacementChanged();
  std::vector<Object*>* Siblings() const;  // null when there are none

  std::string name_, tag_;
  Object* parent_ = nullptr;
  std::vector<Object*> children_;
  std::vector<Component*> components_;
  Scene* scene_ = nullptr;
  bool active_ = true, activeInHierarchy_ = false;
  bool dying_ = false;   // marked: no child any more
  bool ending_ = false;  // its last hooks run, or have run
  std::uint8_t layer_ = 0;

  Vec3 localPosition_;
  Quat localRotation_;
  Vec3 localScale_{1, 1, 1};
  std::unique_ptr<UiRect> rect_;
  mutable Mat4 toWorld_;
  mutable std::uint32_t placementVersion_ = 0;
  mutable bool placementStale_ = true;
};

/// Searches over all loaded scenes and kept roots, in scene and root order. Components are found as soon as they exist,
/// before their OnCreate.
Object* FindObject(std::string_view name, Search search = Search::ActiveOnly);
void WalkScenes(Search search, const std::function<bool(Object*)>& visit);
template <class T>
T* FindInScenes(Search search = Search::ActiveOnly) {
  T* found = nullptr;
  WalkScenes(search, [&](Object* at) { return (found = at->Get<T>()) == nullptr; });
  return found;
}
template <class T>
std::vector<T*> FindAllInScenes(Search search = Search::ActiveOnly) {
  std::vector<T*> found;
  WalkScenes(search, [&](Object* at) {
    for (Component* component : at->Components())
      if (T* hit = dynamic_cast<T*>(component)) found.push_back(hit);
    return true;
  });
  return found;
}
