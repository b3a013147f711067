/*
 * Parses the whole deployment asset anew on each call, so a value needed often is better kept by
 * the caller.
 */
#include "core/settings/Deployment.h"

#include "core/settings/IniText.h"
#include "engine/assets/Assets.h"

std::string DeploymentValue(const std::string& section, const std::string& key) {
  if (!Assets::Has("deployment")) return {};
  const Ref<TextAsset> file = Assets::Load<TextAsset>("deployment");
  return file ? IniText(file->bytes).Get(section, key) : std::string();
}
