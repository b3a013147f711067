#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <typeinfo>
#include <utility>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Routine.h"

class Fields;
class Object;
struct ComponentType;

/// Behaviour of an object. Derived classes override the hooks they need (all public) and register themselves with
/// REGISTER_COMPONENT in their source file.
///
/// Order of life: described fields of the layout or template → OnCreate → OnEnable → OnFirstFrame → OnFrame →
/// OnLateFrame; at the end OnDisable → OnDestroy. OnCreate and the first OnEnable run inside the call that creates or
/// copies the object when it is active in the hierarchy, else inside the call that first activates it. An exception
/// that leaves a hook is logged and ends that hook only.
class Component : public Thing {
 public:
  Component();
  ~Component() override;

  Object* const object;  // never null; valid as long as the component

  virtual void OnCreate() {}
  virtual void OnEnable() {}
  virtual void OnFirstFrame() {}
  virtual void OnFixedStep() {}
  virtual void OnFrame() {}
  virtual void OnMotion() {}  // the engine's animators, clips, tweens and particles
  virtual void OnLateFrame() {}
  virtual void OnDisable() {}
  virtual void OnDestroy() {}
  virtual void OnRectChanged() {}  // the own rectangle got another size or pivot; may resize it again
  virtual void OnApplicationPause(bool /*paused*/) {}
  virtual void OnApplicationFocus(bool /*focused*/) {}
  virtual void OnApplicationQuit() {}

  /// In a loaded scene its creation and enable hooks run after those of all others. For the reporter of a scene's root.
  virtual bool ComesLast() const { return false; }

  /// Lists the settings and the operations that layouts, copies, animation marks and tools may use.
  virtual void Describe(Fields&) {}
  /// The loader, a copy or a tool has written described fields directly.
  virtual void OnFieldsSet() {}

  bool Enabled() const { return enabled_; }
  void SetEnabled(bool enabled);
  bool ActiveAndEnabled() const;
  const std::string& ClassName() const;

  /// Starts a routine on this component. Nothing runs and the handle is empty when the object is not active in the
  /// hierarchy.
  RoutineHandle Start(Routine routine);
  /// The same for a host that may be missing.
  static RoutineHandle StartOn(Component* host, Routine routine);
  void StopAllRoutines();

  /// Runs once after n seconds of game time, whether or not the object is active; ends with the component. The key
  /// names the call for CancelLater.
  void CallLater(std::string_view key, float seconds, std::function<void()> call);
  void CancelLater(std::string_view key);
  bool IsCallWaiting(std::string_view key) const;

  /// Runs a described operation by its name; false when there is none.
  bool Call(std::string_view operation, const Value& argument = {});

 private:
  friend class Object;
  friend class Life;
  friend struct Placement;
  friend class ObjectCopier;
  friend class RoutineRunner;
  const ComponentType* type_ = nullptr;
  bool enabled_ = true;
  bool created_ = false;     // OnCreate has run
  bool running_ = false;     // between OnEnable and OnDisable
  bool firstFrame_ = false;  // OnFirstFrame has run
  bool destroyed_ = false;
  std::int32_t slots_[4] = {-1, -1, -1, -1};  // places in the lists of per-frame hooks
  struct RoutineRun* routines_ = nullptr;     // the first of those it hosts
};

/// What the engine knows of a class of components.
struct ComponentType {
  std::string name;
  Component* (*make)();
  unsigned hooks;  // which per-frame hooks the class overrides
  const std::type_info* type;

  enum Hook : unsigned { FirstFrame = 1, FixedStep = 2, Frame = 4, Motion = 8, LateFrame = 16, RectChanged = 32 };
  static const ComponentType* Find(std::string_view name);
  static const ComponentType* Find(const std::type_info& type);
  static const ComponentType& Add(ComponentType type);
};

template <class T>
const ComponentType& RegisterComponent(std::string_view name) {
  // &T::OnFrame has the type of the class that declares it last: Component's own means "not overridden".
  using Base = void (Component::*)();
  unsigned hooks = 0;
  if (!std::is_same_v<decltype(&T::OnFirstFrame), Base>) hooks |= ComponentType::FirstFrame;
  if (!std::is_same_v<decltype(&T::OnFixedStep), Base>) hooks |= ComponentType::FixedStep;
  if (!std::is_same_v<decltype(&T::OnFrame), Base>) hooks |= ComponentType::Frame;
  if (!std::is_same_v<decltype(&T::OnMotion), Base>) hooks |= ComponentType::Motion;
  if (!std::is_same_v<decltype(&T::OnLateFrame), Base>) hooks |= ComponentType::LateFrame;
  if (!std::is_same_v<decltype(&T::OnRectChanged), Base>) hooks |= ComponentType::RectChanged;
  return ComponentType::Add({std::string(name), [] { return static_cast<Component*>(new T); }, hooks, &typeid(T)});
}
#define REGISTER_COMPONENT(Class) \
  [[maybe_unused]] static const ComponentType& registered##Class = RegisterComponent<Class>(#Class)
#define REGISTER_COMPONENT_AS(Class, name) \
  [[maybe_unused]] static const ComponentType& registered##Class = RegisterComponent<Class>(name)
