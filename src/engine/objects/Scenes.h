#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Thing.h"

class Object;
struct Wait;

/// One loaded scene: a list of roots. The root object of a scene file bears exactly the scene's name.
class Scene final : public Thing {
 public:
  const std::string& Name() const { return name_; }
  const std::vector<Object*>& Roots() const { return roots_; }

 private:
  friend class Object;
  friend class Life;
  friend class SceneLoader;
  explicit Scene(std::string name) : name_(std::move(name)) {}
  std::string name_;
  std::vector<Object*> roots_;
};

/// A load under way. Kept or dropped by the caller; the load goes on either way.
class SceneLoad {
 public:
  /// 0..1; at least 0.8 when everything is ready and only the activation is held back.
  float Progress() const;
  bool Done() const;
  bool Failed() const;    // no such scene, or its file is damaged: a log line said why
  void Activate();        // ends holding back
  Wait Finished() const;  // for routines

 private:
  friend class SceneLoader;
  std::shared_ptr<struct SceneLoadState> state_;
};

enum class LoadMode { Single, Additive };  // Single unloads everything that is not kept

namespace Scenes {
/// The scene arrives in a later frame, never inside the call. With a template it is made of that one, whatever else has
/// its name.
SceneLoad Load(std::string_view name, LoadMode mode = LoadMode::Single, bool holdActivation = false,
               Object* layout = nullptr);
SceneLoad Unload(std::string_view name);
void End(Scene* scene);              // inside the call, with all that is in it
bool Exists(std::string_view name);  // in the built-in content or in a loaded bundle
Scene* Active();
int Count();
Scene* At(int index);
Scene* Find(std::string_view name);
/// An empty scene made by code.
Scene* Create(std::string name);
double SecondsSinceLoad();
}  // namespace Scenes
