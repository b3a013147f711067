#include "ui/stack/SceneHold.h"

#include <utility>

#include "ui/stack/RvSceneManager.h"

bool SceneHold::IsAnyTaken() {
  RvSceneManager* stack = RvSceneManager::Instance();
  return stack && stack->IsWaitSceneCoroutine();
}

void SceneHold::Take(const std::string& name) {
  name_ = name;
  if (RvSceneManager* stack = RvSceneManager::Instance()) stack->AddWaitSceneCoroutine(name_, true);
}

void SceneHold::Release() {
  const std::string name = std::exchange(name_, {});
  RvSceneManager* stack = RvSceneManager::Instance();
  if (name.empty() || !stack) return;
  stack->AddWaitSceneCoroutine(name, true);  // it may have lapsed, and removing what isn't there is an error
  stack->RemoveWaitSceneCoroutine(name);
}
