#pragma once

#include <functional>
#include <string>

class Object;

/// Loads the scenes of the screen stack by name. A name is taken from its load until its root is gone.
namespace RvApplication {
using OnLoadedDelegate = std::function<void(Object* root)>;

/// `onLoaded` gets the root in a later frame, after all hooks of creation. A name that is taken is refused with a
/// warning. Whatever keeps the scene from coming ends in `onFailed`; the name is then free again, unless another load
/// owns it.
void LoadLevel(const std::string& sceneName, bool isAsync, bool isAdditive, OnLoadedDelegate onLoaded,
               std::function<void()> onFailed = {});

bool IsLoading(const std::string& sceneName);

/// For the component that reports a root, once per scene.
void OnLoaded(Object* root);
/// The root is going: its name may be loaded again.
void OnUnloaded(const Object* root);
void OnUnloaded(const std::string& sceneName);
/// Forgets all names and what waits for them; for the restart.
void ClearUnloaded();
}  // namespace RvApplication
