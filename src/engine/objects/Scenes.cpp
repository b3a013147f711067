/*
 * Queues scene loads and unloads and carries them out in later frames. Load and Unload hand a
 * request to SceneLoader, which shares its state between the queue and the returned SceneLoad. In
 * the input phase Work passes requests from earlier frames to Advance, which reads the layout,
 * waits for textures and for the end of holding back, and then lets Arrive build the scene.
 * Finished entries leave the queue, while the caller's handle can still read their outcome.
 */
#include "engine/objects/Scenes.h"

#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/objects/App.h"
#include "engine/objects/Life.h"
#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"

struct SceneLoadState {
  std::string name;
  LoadMode mode = LoadMode::Single;
  bool unloads = false;
  bool held = false;
  int frame = 0;         // of the request
  Ref<Object> layout;    // once it is read
  bool isReady = false;  // its pictures are there, too
  bool done = false, failed = false;
};

namespace {
struct ScenesState {
  std::vector<std::shared_ptr<SceneLoadState>> loads;  // in order of their requests
  double lastLoad = 0;
};
ScenesState& AllScenes() {
  static ScenesState* const state = new ScenesState;
  return *state;
}
}  // namespace

class SceneLoader {
 public:
  static SceneLoad Request(SceneLoadState request) {
    request.frame = Clock::FrameCount();
    SceneLoad load;
    load.state_ = std::make_shared<SceneLoadState>(std::move(request));
    AllScenes().loads.push_back(load.state_);
    return load;
  }

  static void Work() {
    ScenesState& now = AllScenes();
    if (now.loads.empty()) return;
    // A copy, since code that runs during Advance may request further loads or drop them all,
    // which changes the list itself.
    const std::vector<std::shared_ptr<SceneLoadState>> loads = now.loads;
    for (const auto& load : loads)
      if (load->frame != Clock::FrameCount()) Advance(*load);
    std::erase_if(now.loads, [](const auto& load) { return load->done; });
  }

 private:
  static void Advance(SceneLoadState& load) {
    if (load.unloads) {
      Scene* scene = Scenes::Find(load.name);
      if (!scene) return Fail(load, "is not loaded");
      Life::EndScene(scene);
      load.done = true;
      return;
    }
    // A template passed to Load has filled layout beforehand, so the name is not looked up in the
    // assets.
    if (!load.layout) {
      if (!Scenes::Exists(load.name)) return Fail(load, "does not exist");
      load.layout = Assets::Load<Object>(load.name);
      if (!load.layout) return Fail(load, "can't be read");
    }
    // This asks about all textures, not just those of this scene. Once true, isReady stays so, and
    // a load held back isn't set back by pictures requested later.
    load.isReady = load.isReady || !Texture::AnyOnItsWay();
    if (load.isReady && !load.held) Arrive(load);
  }

  static void Arrive(SceneLoadState& load) {
    // Taken before MakeScene, so that Single ends the earlier scenes and not the new one.
    const std::vector<Scene*> before = Life::LoadedScenes();
    Scene* scene = Life::MakeScene(load.name);
    if (load.mode == LoadMode::Single || !Life::ActiveScene()) Life::SetActiveScene(scene);
    if (load.mode == LoadMode::Single)
      for (Scene* old : before) Life::EndScene(old);
    AllScenes().lastLoad = Clock::Time();
    // The load gives up its layout and is marked done before the copy is made, so whatever asks
    // during the copying finds it finished.
    const Ref<Object> layout = std::exchange(load.layout, nullptr);
    load.done = true;
    Life::CopyInto(layout, nullptr, scene, load.name);
  }

  static void Fail(SceneLoadState& load, const char* why) {
    // With done set as well, the request leaves the queue and routines waiting on Finished go on.
    load.done = load.failed = true;
    Log::Error("The scene " + load.name + " " + why);
  }
};
static const AtPhase loadScenes(Phase::Input, 1000, SceneLoader::Work);

void Life::DropSceneLoads() { AllScenes().loads.clear(); }

// Goes from 0 to 0.5 with the layout read, 0.9 with the textures there and 1 when done. Failed
// loads and empty handles count as done and give 1, too.
float SceneLoad::Progress() const { return Done() ? 1 : state_->isReady ? 0.9f : state_->layout ? 0.5f : 0; }
bool SceneLoad::Done() const { return !state_ || state_->done; }
bool SceneLoad::Failed() const { return state_ && state_->failed; }
void SceneLoad::Activate() {
  if (state_) state_->held = false;
}
Wait SceneLoad::Finished() const {
  // The condition holds a copy of the handle, which keeps the state alive after the caller has
  // dropped its own.
  return Until([load = *this] { return load.Done(); });
}

SceneLoad Scenes::Load(std::string_view name, LoadMode mode, bool holdActivation, Object* layout) {
  SceneLoadState request;
  request.name = name;
  request.mode = mode;
  request.held = holdActivation;
  request.layout = layout;
  return SceneLoader::Request(std::move(request));
}

SceneLoad Scenes::Unload(std::string_view name) {
  SceneLoadState request;
  request.name = name;
  request.unloads = true;
  return SceneLoader::Request(std::move(request));
}

void Scenes::End(Scene* scene) { Life::EndScene(scene); }

bool Scenes::Exists(std::string_view name) { return Assets::Has(name, typeid(Object)); }

Scene* Scenes::Active() { return Life::ActiveScene(); }
int Scenes::Count() { return static_cast<int>(Life::LoadedScenes().size()); }
Scene* Scenes::At(int index) {
  return index >= 0 && index < Count() ? Life::LoadedScenes()[static_cast<std::size_t>(index)] : nullptr;
}
Scene* Scenes::Find(std::string_view name) {
  for (Scene* scene : Life::LoadedScenes())
    if (scene->Name() == name) return scene;
  return nullptr;
}
Scene* Scenes::Create(std::string name) {
  Scene* scene = Life::MakeScene(std::move(name));
  if (!Life::ActiveScene()) Life::SetActiveScene(scene);
  return scene;
}
// Only an arriving load sets lastLoad, so scenes from Create don't count, and before the first
// load this is the whole clock time.
double Scenes::SecondsSinceLoad() { return Clock::Time() - AllScenes().lastLoad; }
