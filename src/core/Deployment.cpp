/*
 * Looks up one setting in the "deployment" asset, parsed anew at each call; without the asset it
 * is empty.
 */
#include "core/Deployment.h"

#include "core/IniText.h"
#include "engine/Assets.h"

std::string DeploymentValue(const std::string& section, const std::string& key) {
  if (!Assets::Has("deployment")) return {};
  const Ref<TextAsset> file = Assets::Load<TextAsset>("deployment");
  return file ? IniText(file->bytes).Get(section, key) : std::string();
}
