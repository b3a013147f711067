#include "ui/stack/RvApplication.h"

#include <utility>
#include <vector>

#include "core/log/Trace.h"
#include "engine/base/Log.h"
#include "engine/base/OrderedMap.h"
#include "engine/objects/App.h"
#include "engine/objects/Object.h"
#include "engine/objects/Scenes.h"
#include "ui/stack/Restart.h"
#include "ui/stack/RvRoot.h"

namespace {
struct Level {
  RvApplication::OnLoadedDelegate onLoaded;
  std::function<void()> onFailed;
  SceneLoad load;
  bool reported = false;
};
struct State {
  OrderedMap<std::string, Level> levels;
  std::vector<std::string> loading;
};
State& Now() {
  static State* const state = new State;
  return *state;
}

/// The one that came last, should another bear the same name.
Scene* FindNewest(const std::string& name) {
  for (int i = Scenes::Count() - 1; i >= 0; --i)
    if (Scenes::At(i)->Name() == name) return Scenes::At(i);
  return nullptr;
}

/// Right after the engine has brought its scenes in, before their first frame.
void FinishLoads() {
  State& now = Now();
  for (std::size_t i = 0; i < now.loading.size();) {
    const std::string name = now.loading[i];
    Level* level = now.levels.Find(name);
    if (level && !level->load.Done() && !level->load.Failed()) {
      ++i;
      continue;
    }
    now.loading.erase(now.loading.begin() + static_cast<std::ptrdiff_t>(i));
    if (!level) continue;
    Scene* scene = FindNewest(name);
    if (!level->reported && scene && !scene->Roots().empty()) {
      Object* root = scene->Roots().front();
      const bool isSilent = root->Get<RvRoot>() != nullptr;  // by its own wish
      if (!isSilent) root->Add<RvRoot>();
      if (!isSilent && !root->Active()) RvApplication::OnLoaded(root);  // nothing of it has been created yet
    }
    // The stack has taken the root: the scene it came in is an empty shell.
    if (scene && scene->Roots().empty() && scene != Scenes::Active()) Scenes::End(scene);
    // It can't be read, or another scene has come in place of all others in the same frame.
    level = now.levels.Find(name);  // the calls above may have unloaded it and asked for it anew
    if (level && !level->reported && level->load.Done()) {
      const std::function<void()> onFailed = std::move(level->onFailed);
      now.levels.Remove(name);
      if (onFailed) onFailed();
    }
  }
}
const AtPhase finishLoads(Phase::Input, 1001, FinishLoads);
}  // namespace

void RvApplication::LoadLevel(const std::string& sceneName, bool isAsync, bool isAdditive, OnLoadedDelegate onLoaded,
                              std::function<void()> onFailed) {
  State& now = Now();
  if (now.levels.Has(sceneName)) {
    Log::Warning("Loaded this scene before. Please check again.");
    if (onFailed) onFailed();
    return;
  }
  Trace("RvApplication::LoadLevel() #1, sceneName={0}, isAdditive={1}, isAsync={2}", sceneName, isAdditive, isAsync);
  Level level;
  level.onLoaded = std::move(onLoaded);
  level.onFailed = std::move(onFailed);
  level.load = UtilFunction::LoadSceneAsync_AssetBundle(sceneName, isAdditive ? LoadMode::Additive : LoadMode::Single);
  now.levels.Add(sceneName, std::move(level));
  now.loading.push_back(sceneName);
  Trace("RvApplication::LoadLevel() #2, sceneName={0}", sceneName);
}

bool RvApplication::IsLoading(const std::string& sceneName) {
  const Level* level = Now().levels.Find(sceneName);
  return level && !level->reported;
}

void RvApplication::OnLoaded(Object* root) {
  Level* level = Now().levels.Find(root->Name());
  if (!level || level->reported) return;
  level->reported = true;
  // The call may unload the scene, and with it this entry.
  const OnLoadedDelegate onLoaded = std::move(level->onLoaded);
  level->onFailed = nullptr;
  if (onLoaded) onLoaded(root);
}

void RvApplication::OnUnloaded(const Object* root) { OnUnloaded(root->Name()); }
void RvApplication::OnUnloaded(const std::string& sceneName) { Now().levels.Remove(sceneName); }

void RvApplication::ClearUnloaded() {
  Now().levels.Clear();
  Now().loading.clear();
}
