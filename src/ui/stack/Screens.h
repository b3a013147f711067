#pragma once

#include <functional>
#include <string>

#include "engine/base/Value.h"

/// Opens and closes screens by name, as the screen stack has them. Without a stack the callbacks run at once, so that
/// nothing they do is lost. With "Check", a scene that is in front already only gets the payload.
namespace Screens {
using Then = std::function<void()>;
void PopUp(const std::string& sceneName, Value data = {}, Then opened = {}, Then closed = {});
void CheckPopUp(const std::string& sceneName, Value data = {}, Then opened = {}, Then closed = {});
void Screen(const std::string& sceneName, Value data = {});  // in place of the whole stack
void AddScreen(const std::string& sceneName, Value data = {}, Then closed = {});
void CheckAddScreen(const std::string& sceneName, Value data = {});
void CheckSceneClose(const std::string& sceneName, bool imme = false);
void CloseAllPopUp();
bool IsSceneActive(const std::string& sceneName);
bool IsWaiting();  // a request waits for the stack
/// A screen that runs alone has nowhere to ask or to go back to: then the game ends, and this is true.
bool QuitsWithoutStack();
}  // namespace Screens
