#include "ui/stack/SceneHold.h"

#include <utility>

#include "ui/stack/RvSceneManager.h"

bool SceneHold::IsAnyTaken() {
  RvSceneManager* stack = RvSceneManager::Instance();
  return stack && stack->IsWaitSceneCoroutine();
}

SceneHold::SceneHold(std::string name) : name_(std::move(name)) { Renew(); }

SceneHold::~SceneHold() {
  Renew();  // it may have lapsed, and removing what isn't there is an error
  if (RvSceneManager* stack = RvSceneManager::Instance()) stack->RemoveWaitSceneCoroutine(name_);
}

void SceneHold::Renew() const {
  if (RvSceneManager* stack = RvSceneManager::Instance()) stack->AddWaitSceneCoroutine(name_, true);
}
