#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/Component.h"

class Object;
class Scene;

/// Runs the hooks of components, destroys what was marked, and keeps the memory of the dead to the frame's end.
/// The engine's own business: game code asks Object, Component and Scenes.
class Life {
 public:
  // --- Hooks called by the subsystems that notice the cause. Faults are caught and logged for each component.
  static void ApplicationFocus(bool focused);
  static void ApplicationQuit();

  // --- Activity
  /// After the own flag, the parent or the scene changed: brings the derived state of everything below up to date and
  /// runs the hooks that follow from it.
  static void Refresh(Object* object);
  static void Wake(const std::vector<Component*>& components);
  static void EnabledChanged(Component* component);

  // --- Destruction
  static void MarkDying(Object* object);
  static void MarkDying(Component* component);
  static void End(Object* object);
  static void End(Component* component);
  static void EndMarked();
  /// Frees what was destroyed.
  static void FreeDead();

  // --- Making
  static Component* MakeComponent(Object* object, const ComponentType& type);
  static Object* MakeObject(std::string name);
  /// Puts a new or detached object below a parent, or among the roots of a scene; neither: a template.
  static void Attach(Object* object, Object* parent, Scene* scene);
  static void Detach(Object* object);
  /// A copy below a parent or among the roots of a scene; with a name of its own when one is given.
  static Object* CopyInto(const Object* source, Object* parent, Scene* scene, const std::string& name = {});

  // --- Scenes
  static Scene* MakeScene(std::string name);
  static void EndScene(Scene* scene);
  static std::vector<Scene*>& LoadedScenes();
  static Scene* SceneForNew();  // the active one, made when there is none
  static Scene* KeptScene();    // holds the roots that survive loads
  static void SetActiveScene(Scene* scene);
  static Scene* ActiveScene();
  /// Destroys all scenes and what is kept.
  static void EndAll();
  static void DropSceneLoads();  // those that are under way never end

 private:
  static void Create(Component* component);
  static void Enable(Component* component);
  static void Disable(Component* component);
  static void FirstFrame(Component* component);
  static void RunFirstFrames();
  static void Mark(Object* object, bool active, std::vector<Component*>& touched);
  static void SetScene(Object* object, Scene* scene);
  static void Gather(Object* object, std::vector<Object*>& objects);
  template <std::size_t hook>
  static void RunHook(void (Component::*method)());
  friend struct LifePhases;
};
