/*
 * Chooses the bundle for a table, message or stage file by the kind of file and the server's
 * region, and leaves the finding to TextAssets.
 */
#include "data/resources/ResManagerDataText.h"

#include "core/settings/Region.h"
#include "data/resources/TextAssets.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"

std::string ResManagerDataText::GetSubRegion() {
  const std::string region = UtilFunction::Region_Server();
  // Regions other than "jp" and "tw" get "ResText_kr".
  return region == "jp" || region == "tw" ? "ResText_" + region : "ResText_kr";
}

Ref<TextAsset> ResManagerDataText::GetDataResText(const std::string& name) {
  if (name.starts_with("MessageData")) return GetDataResMessage(name);
  // Bundle names are in lower case: "ResText_jp" becomes "restext_jp".
  return TextAssets::Find(ToLower(GetSubRegion()), name);
}
Ref<TextAsset> ResManagerDataText::GetDataResMessage(const std::string& name) {
  return TextAssets::Find("resmessagedata", name);
}
Ref<TextAsset> ResManagerDataText::GetDataResStage(const std::string& name) {
  return TextAssets::Find("resstagedata", name);
}
