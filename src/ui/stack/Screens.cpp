/*
 * Passes requests for screens on to the screen stack and copes with its absence. The opening and
 * closing calls go through HasStack first, which runs the given callbacks itself when there is no
 * stack. Otherwise Callback wraps them into the stack's delegate type, dropping the controller
 * argument.
 */
#include "ui/stack/Screens.h"

#include <utility>

#include "core/log/Log.h"
#include "ui/stack/RvSceneManager.h"

namespace {
/// False: there is no stack, and both have run.
bool HasStack(const Screens::Then& opened = {}, const Screens::Then& closed = {}) {
  if (RvSceneManager::Instance()) return true;
  // Opened runs before closed, so a caller can rely on that order here.
  if (opened) opened();
  if (closed) closed();
  return false;
}
RvCallBackDelegate Callback(Screens::Then then) {
  // An empty function must become an empty delegate: wrapped in the lambda it would look callable
  // and throw when called.
  if (!then) return {};
  return [then = std::move(then)](RvController*) { then(); };
}
}  // namespace

void Screens::PopUp(const std::string& sceneName, Value data, Then opened, Then closed) {
  // HasStack takes both by reference, so they are still intact when they are moved below.
  if (HasStack(opened, closed))
    RvSceneManager::Instance()->PopUp(sceneName, std::move(data), Callback(std::move(opened)),
                                      Callback(std::move(closed)));
}
void Screens::CheckPopUp(const std::string& sceneName, Value data, Then opened, Then closed) {
  if (HasStack(opened, closed))
    RvSceneManager::Instance()->CheckPopUp(sceneName, std::move(data), Callback(std::move(opened)),
                                           Callback(std::move(closed)));
}
void Screens::Screen(const std::string& sceneName, Value data) {
  if (HasStack()) RvSceneManager::Instance()->Screen(sceneName, std::move(data));
}
void Screens::AddScreen(const std::string& sceneName, Value data, Then closed) {
  if (HasStack({}, closed))
    RvSceneManager::Instance()->AddScreen(sceneName, std::move(data), false, {}, Callback(std::move(closed)));
}
void Screens::CheckAddScreen(const std::string& sceneName, Value data) {
  if (HasStack()) RvSceneManager::Instance()->CheckAddScreen(sceneName, std::move(data));
}
void Screens::CheckSceneClose(const std::string& sceneName, bool imme) {
  if (HasStack()) RvSceneManager::Instance()->CheckSceneClose(sceneName, imme);
}
void Screens::CloseAllPopUp() {
  if (HasStack()) RvSceneManager::Instance()->CloseAllPopUp();
}
bool Screens::IsSceneActive(const std::string& sceneName) {
  const RvSceneManager* stack = RvSceneManager::Instance();
  // Without a stack no scene counts as active.
  return stack && stack->IsSceneActive(sceneName);
}

bool Screens::IsWaiting() { return RvSceneManager::Instance() && RvSceneManager::Instance()->IsWaitSceneCoroutine(); }

bool Screens::QuitsWithoutStack() {
  if (RvSceneManager::Instance()) return false;
  UtilFunction::AppQuit();
  return true;
}
