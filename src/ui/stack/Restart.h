#pragma once

#include <functional>
#include <string>

#include "engine/objects/Scenes.h"

/// The game starts anew without ending: another region or language, a logout, a lost connection.
namespace UtilFunction {
/// Closes what is open, unloads all scenes and managers and loads the boot scene again; with false it only goes back to
/// the login screen. While one runs, another is ignored.
void GameReStart(bool isStartInrto = true);
bool IsRestarting();
/// Only if the player agrees. `agreed` runs before: what the restart is for.
void AskGameReStart(const std::string& question, std::function<void()> agreed = {});

/// Scenes of that name; one of a downloaded bundle goes before the built-in one.
SceneLoad LoadScene_AssetBundle(const std::string& sceneName, LoadMode mode);
SceneLoad LoadSceneAsync_AssetBundle(const std::string& sceneName, LoadMode mode, bool holdActivation = false);
}  // namespace UtilFunction
