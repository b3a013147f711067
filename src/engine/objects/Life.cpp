/*
 * Takes components through their life, from OnCreate to deletion, and keeps the object tree and
 * the scenes in step with it. The AtPhase entries at the end run these steps in the phases of a
 * frame, on the lists held in the State behind Now(). Changes of activity arrive through Refresh,
 * which wakes or disables the components touched. Destruction has three stages: MarkDying takes a
 * thing out of the tree, EndMarked runs its closing hooks, and FreeDead deletes it. Pointers thus
 * stay valid while hooks of a dying thing are still on the stack.
 */
#include "engine/objects/Life.h"

#include <algorithm>
#include <iterator>

#include "engine/base/Log.h"
#include "engine/objects/App.h"
#include "engine/objects/Object.h"
#include "engine/objects/RoutineRunner.h"
#include "engine/objects/Scenes.h"
#include "engine/widgets/UiChanges.h"

namespace {
/// Components in the order in which they were enabled. Those that leave while the list is walked leave a gap.
struct HookList {
  // A component keeps its index here in `slots_`, so entries may move only where the slots are
  // rewritten too, as in RunHook.
  std::vector<Component*> items;
  bool hasGaps = false;
};
// Indexes hookBits, hookNames, State::hooks and a component's `slots_`, so the order has to be the
// same in all of them.
enum HookIndex { FixedStep, Frame, Motion, LateFrame, HookCount };
constexpr unsigned hookBits[HookCount] = {ComponentType::FixedStep, ComponentType::Frame, ComponentType::Motion,
                                          ComponentType::LateFrame};
constexpr const char* hookNames[HookCount] = {"OnFixedStep", "OnFrame", "OnMotion", "OnLateFrame"};

/// Never destroyed: things with static lifetime may outlive it otherwise.
struct State {
  HookList hooks[HookCount];
  std::vector<Component*> firstFrames;  // enabled, and still without OnFirstFrame
  std::vector<Object*> markedObjects;
  std::vector<Component*> markedComponents;
  std::vector<Component*> deadComponents;
  std::vector<Thing*> deadThings;  // objects and scenes: freed after all components
  std::vector<Scene*> scenes;
  Scene* activeScene = nullptr;
  Scene* keptScene = nullptr;
};
State& Now() {
  static State* const state = new State;
  return *state;
}

// An exception is logged and ends here, so one failing hook does not keep the other components
// from their turn.
template <class Hook>
void Guarded(Component* component, const char* name, Hook hook) {
  try {
    hook();
  } catch (...) {
    Log::CurrentException(component->object->Path() + ": " + component->ClassName() + "::" + name);
  }
}
}  // namespace

// --- Hooks

void Life::Create(Component* c) {
  if (c->created_ || c->destroyed_ || !c->object->activeInHierarchy_) return;
  // Set before the hook, so a nested Create of the same component returns at once.
  c->created_ = true;
  Guarded(c, "OnCreate", [c] { c->OnCreate(); });
}

void Life::Enable(Component* c) {
  if (c->running_ || !c->created_ || c->destroyed_ || !c->enabled_ || !c->object->activeInHierarchy_) return;
  // Set, like the slots, before OnEnable runs: a component that disables itself in that hook is
  // then taken out properly.
  c->running_ = true;
  State& now = Now();
  for (int i = 0; i < HookCount; ++i) {
    if (!(c->type_->hooks & hookBits[i])) continue;
    c->slots_[i] = static_cast<std::int32_t>(now.hooks[i].items.size());
    now.hooks[i].items.push_back(c);
  }
  // RunHook asks for `firstFrame_`, so a component without that hook has to count as past it from
  // the start.
  if (!(c->type_->hooks & ComponentType::FirstFrame)) c->firstFrame_ = true;
  if (!c->firstFrame_) now.firstFrames.push_back(c);
  Guarded(c, "OnEnable", [c] { c->OnEnable(); });
}

void Life::Disable(Component* c) {
  if (!c->running_) return;
  c->running_ = false;
  State& now = Now();
  for (int i = 0; i < HookCount; ++i) {
    if (c->slots_[i] < 0) continue;
    // Erasing here would shift the later entries, make their slots wrong and upset a RunHook that
    // is walking the list.
    now.hooks[i].items[static_cast<std::size_t>(c->slots_[i])] = nullptr;
    now.hooks[i].hasGaps = true;
    c->slots_[i] = -1;
  }
  Guarded(c, "OnDisable", [c] { c->OnDisable(); });
}

void Life::FirstFrame(Component* c) {
  // The waiting list may hold a component that has stopped, or hold it twice after it was disabled
  // and enabled again; both are turned away here.
  if (c->firstFrame_ || !c->running_) return;
  // The whole chain is asked, because `dying_` is set on the object that was marked and not on its
  // children.
  for (const Object* at = c->object; at; at = at->parent_)
    if (at->dying_) return;  // a second copy that removed itself at once never starts to work
  c->firstFrame_ = true;
  Guarded(c, "OnFirstFrame", [c] { c->OnFirstFrame(); });
}

void Life::RunFirstFrames() {
  // Walked by index, as an iterator would not survive growth. A component enabled during the walk
  // still has its turn in it.
  std::vector<Component*>& waiting = Now().firstFrames;
  for (std::size_t i = 0; i < waiting.size(); ++i) FirstFrame(waiting[i]);  // grows meanwhile
  waiting.clear();
}

template <std::size_t hook>
void Life::RunHook(void (Component::*method)()) {
  HookList& list = Now().hooks[hook];
  // Gaps are closed before the walk starts. From A, null, C the last moves from index 2 to 1, and
  // its slot has to follow or Disable would clear the wrong entry.
  if (list.hasGaps) {
    std::erase(list.items, nullptr);
    for (std::size_t i = 0; i < list.items.size(); ++i) list.items[i]->slots_[hook] = static_cast<std::int32_t>(i);
    list.hasGaps = false;
  }
  const std::size_t count = list.items.size();  // what appears meanwhile has its turn in the next frame
  for (std::size_t i = 0; i < count; ++i) {
    Component* c = list.items[i];
    if (c && !c->firstFrame_) {
      FirstFrame(c);
      // Read again, because OnFirstFrame may have disabled the component and left null here.
      c = list.items[i];
    }
    if (c && c->firstFrame_) Guarded(c, hookNames[hook], [c, method] { (c->*method)(); });
  }
}

void Life::ApplicationFocus(bool focused) {
  // `destroyed_` is checked right before the call, since an earlier handler may have ended this
  // component.
  for (Component* c : FindAllInScenes<Component>())
    if (c->created_ && !c->destroyed_) Guarded(c, "OnApplicationFocus", [=] { c->OnApplicationFocus(focused); });
}
void Life::ApplicationQuit() {
  for (Component* c : FindAllInScenes<Component>())
    if (c->created_ && !c->destroyed_) Guarded(c, "OnApplicationQuit", [=] { c->OnApplicationQuit(); });
}

// --- Activity

void Life::Mark(Object* object, bool active, std::vector<Component*>& touched) {
  // A child that is switched off itself is passed over with all below it. No hooks run during this
  // walk, so the tree holds still.
  object->activeInHierarchy_ = active;
  touched.insert(touched.end(), object->components_.begin(), object->components_.end());
  for (Object* child : object->children_)
    if (child->active_) Mark(child, active, touched);
}

void Life::Refresh(Object* object) {
  if (object->ending_) return;
  const bool active = object->scene_ && object->active_ && (!object->parent_ || object->parent_->activeInHierarchy_);
  if (active == object->activeInHierarchy_) return;
  std::vector<Component*> touched;
  // Flags change in the whole subtree before the first hook runs, so the hooks see the finished
  // state.
  Mark(object, active, touched);
  if (active) return Wake(touched);

  // Taken before any OnDisable runs, so routines started in those hooks do not change the number
  // given to StopAll.
  const RoutineRunner::Number last = RoutineRunner::Last();
  // Checked again for each one: an earlier OnDisable may have switched the object back on.
  for (Component* c : touched)
    if (!c->object->activeInHierarchy_) Disable(c);
  // Only now: a component may ask in OnDisable which of its routines are cut off.
  for (Component* c : touched) RoutineRunner::StopAll(c, last);
}

// Components whose ComesLast is false are created and enabled before the others are even created.
// Within each round every Create comes before the first Enable, so OnEnable can rely on what its
// neighbours set up in OnCreate.
void Life::Wake(const std::vector<Component*>& components) {
  for (const bool last : {false, true}) {
    for (Component* c : components)
      if (c->ComesLast() == last) Create(c);
    for (Component* c : components)
      if (c->ComesLast() == last) Enable(c);
  }
}

void Life::EnabledChanged(Component* component) {
  if (component->enabled_)
    Enable(component);
  else
    Disable(component);
}

// --- The tree

Object* Life::MakeObject(std::string name) { return new Object(std::move(name)); }

void Life::SetScene(Object* object, Scene* scene) {
  // Also ends the descent, on the premise that children share the scene of their parent.
  if (object->scene_ == scene) return;
  object->scene_ = scene;
  for (Object* child : object->children_) SetScene(child, scene);
}

// Does not remove the object from an earlier place, so Detach has to come first. Activity is left
// to Refresh.
void Life::Attach(Object* object, Object* parent, Scene* scene) {
  object->parent_ = parent;
  if (parent)
    parent->children_.push_back(object);
  else if (scene)
    scene->roots_.push_back(object);
  SetScene(object, parent ? parent->scene_ : scene);
  UiTreeChanged(parent);
  if (parent && parent->ending_) MarkDying(object);  // code of the dead goes on to its end
}

void Life::Detach(Object* object) {
  std::vector<Object*>* siblings = object->parent_  ? &object->parent_->children_
                                   : object->scene_ ? &object->scene_->roots_
                                                    : nullptr;
  if (!siblings) return;
  // Children usually go last to first.
  const auto found = std::find(siblings->rbegin(), siblings->rend(), object);
  // A reverse iterator's base() lies one past its element: for the last of three it is index 3,
  // and after std::next index 2, the element itself. A second Detach finds nothing, as `parent_`
  // stays set.
  if (found != siblings->rend()) siblings->erase(std::next(found).base());
  UiTreeChanged(object->parent_);
}

// --- Destruction

void Life::MarkDying(Object* object) {
  if (!object || object->dying_ || object->ending_) return;
  Detach(object);  // it still knows its parent: its own code may go on asking
  object->dying_ = true;
  Now().markedObjects.push_back(object);
}

void Life::MarkDying(Component* component) {
  // Leaving the object's list doubles as the mark, so a second call finds nothing to erase. The
  // component goes on running until EndMarked.
  if (!component || component->destroyed_ || std::erase(component->object->components_, component) == 0) return;
  Now().markedComponents.push_back(component);
}

void Life::EndMarked() {
  State& now = Now();
  for (std::size_t i = 0; i < now.markedComponents.size(); ++i) End(now.markedComponents[i]);  // both grow meanwhile
  for (std::size_t i = 0; i < now.markedObjects.size(); ++i) End(now.markedObjects[i]);
  now.markedComponents.clear();
  now.markedObjects.clear();
}

void Life::Gather(Object* object, std::vector<Object*>& objects) {
  // Makes Refresh and MarkDying leave this object alone from now on.
  object->ending_ = true;
  object->activeInHierarchy_ = false;
  objects.push_back(object);
  for (Object* child : object->children_) Gather(child, objects);
}

void Life::End(Object* object) {
  if (!object || object->ending_) return;
  // A marked object was already detached by MarkDying; one ended directly, as by EndScene, still
  // hangs in the tree.
  if (!object->dying_) Detach(object);
  object->dying_ = true;

  std::vector<Object*> objects;
  Gather(object, objects);
  State& now = Now();
  // Marked components have left `components_`, so the loops below would miss those of this
  // subtree.
  for (std::size_t i = 0; i < now.markedComponents.size(); ++i)
    if (now.markedComponents[i]->object->ending_) End(now.markedComponents[i]);
  // By index: hooks may still add to what is going.
  for (Object* o : objects)
    for (std::size_t i = 0; i < o->components_.size(); ++i) Disable(o->components_[i]);
  // Starts after the whole subtree has been through OnDisable, parents before their children.
  for (Object* o : objects) {
    for (std::size_t i = 0; i < o->components_.size(); ++i) {
      Component* c = o->components_[i];
      if (c->created_ && !c->destroyed_) Guarded(c, "OnDestroy", [c] { c->OnDestroy(); });
      // A component that was never created gets no OnDestroy, but counts as destroyed all the
      // same.
      c->destroyed_ = true;
    }
  }

  // Gathered anew, because the hooks may have changed the subtree.
  objects.clear();
  Gather(object, objects);
  for (Object* o : objects) {
    for (Component* c : o->components_) {
      c->destroyed_ = true;
      RoutineRunner::StopAll(c);
      c->Vanish();
      now.deadComponents.push_back(c);
    }
    o->Vanish();
    now.deadThings.push_back(o);
  }
}

void Life::End(Component* component) {
  if (!component || component->destroyed_) return;
  std::erase(component->object->components_, component);
  Disable(component);
  // OnDisable may itself have ended this component; without this check OnDestroy would run twice.
  if (component->destroyed_) return;
  component->destroyed_ = true;
  if (component->created_) Guarded(component, "OnDestroy", [=] { component->OnDestroy(); });
  RoutineRunner::StopAll(component);
  component->Vanish();
  Now().deadComponents.push_back(component);
}

void Life::FreeDead() {
  State& now = Now();
  if (now.deadComponents.empty() && now.deadThings.empty()) return;
  RoutineRunner::StopOrphans();
  // Must come before the deletion, or RunFirstFrames would reach freed memory. A component that is
  // merely disabled is dropped too, and Enable enters it again.
  std::erase_if(now.firstFrames, [](const Component* c) { return !c->running_; });
  // What the destructors end in turn stays for the next time.
  const std::vector<Component*> components = std::exchange(now.deadComponents, {});
  const std::vector<Thing*> things = std::exchange(now.deadThings, {});
  for (Component* c : components) delete c;
  for (Thing* thing : things) delete thing;
}

// --- Scenes

Scene* Life::MakeScene(std::string name) {
  auto* scene = new Scene(std::move(name));
  Now().scenes.push_back(scene);
  return scene;
}

void Life::EndScene(Scene* scene) {
  State& now = Now();
  // Taken off the list before its objects end, so a second call for the same scene does nothing.
  if (!scene || std::erase(now.scenes, scene) == 0) return;
  // Switched before the roots end, so SceneForNew does not give their hooks the scene that is
  // going.
  if (now.activeScene == scene) now.activeScene = now.scenes.empty() ? nullptr : now.scenes.back();
  while (!scene->roots_.empty()) End(scene->roots_.front());
  scene->Vanish();
  now.deadThings.push_back(scene);
}

std::vector<Scene*>& Life::LoadedScenes() { return Now().scenes; }

Scene* Life::SceneForNew() {
  State& now = Now();
  // Falls back on the oldest loaded scene, or makes one, so the result is never null.
  if (!now.activeScene) now.activeScene = now.scenes.empty() ? MakeScene("") : now.scenes.front();
  return now.activeScene;
}

Scene* Life::KeptScene() {
  State& now = Now();
  // Kept out of `scenes`, so EndScene ignores it and EndAll has to empty it separately.
  if (!now.keptScene) now.keptScene = new Scene("Kept");
  return now.keptScene;
}

void Life::SetActiveScene(Scene* scene) { Now().activeScene = scene; }
Scene* Life::ActiveScene() { return Now().activeScene; }

void Life::EndAll() {
  State& now = Now();
  EndMarked();
  while (!now.scenes.empty()) EndScene(now.scenes.back());
  while (!KeptScene()->roots_.empty()) End(KeptScene()->roots_.back());
  // Hooks of the objects just ended may have marked more. The loop after this repeats because
  // destructors can end further things.
  EndMarked();
  while (!now.deadComponents.empty() || !now.deadThings.empty()) FreeDead();
}

struct LifePhases {
  AtPhase firstFrame{Phase::FirstFrame, 0, [] { Life::RunFirstFrames(); }};
  // The template argument picks the list and the slot, the method is what gets called; nothing
  // checks that the two belong together.
  AtPhase fixedStep{Phase::FixedStep, 0, [] { Life::RunHook<FixedStep>(&Component::OnFixedStep); }};
  AtPhase frame{Phase::Frame, 0, [] { Life::RunHook<Frame>(&Component::OnFrame); }};
  AtPhase motion{Phase::Motion, 0, [] { Life::RunHook<Motion>(&Component::OnMotion); }};
  // What has appeared in this frame is complete before the frame is drawn.
  AtPhase lateFirstFrame{Phase::LateFrame, -1000, [] { Life::RunFirstFrames(); }};
  AtPhase lateFrame{Phase::LateFrame, 0, [] { Life::RunHook<LateFrame>(&Component::OnLateFrame); }};
  AtPhase destroy{Phase::Destroy, 0, [] { Life::EndMarked(); }};
  AtPhase cleanup{Phase::Cleanup, 0, [] {
                    // Ends what was marked since the last EndMarked, so that FreeDead can delete
                    // it in the same pass.
                    Life::EndMarked();
                    Life::FreeDead();
                  }};
};
static const LifePhases phases;
