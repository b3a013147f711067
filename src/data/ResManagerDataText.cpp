/*
 * Chooses the asset group in which a named data text is looked up: messages and stage data have
 * fixed groups, other names go to the group of the player's region.
 */
#include "data/ResManagerDataText.h"

#include "core/Region.h"
#include "data/TextAssets.h"
#include "engine/Assets.h"
#include "engine/Format.h"

std::string ResManagerDataText::GetSubRegion() {
  const std::string region = UtilFunction::Region_Server();
  // A region other than jp and tw gets the Korean group, so an unknown one still has texts to look
  // in.
  return region == "jp" || region == "tw" ? "ResText_" + region : "ResText_kr";
}

Ref<TextAsset> ResManagerDataText::GetDataResText(const std::string& name) {
  if (StartsWith(name, "MessageData")) return GetDataResMessage(name);
  // The group is looked up in lower case, "restext_jp" for "ResText_jp"; GetSubRegion keeps the
  // mixed case because DataMain_Config compares against it.
  return TextAssets::Find(ToLower(GetSubRegion()), name);
}
Ref<TextAsset> ResManagerDataText::GetDataResMessage(const std::string& name) {
  return TextAssets::Find("resmessagedata", name);
}
Ref<TextAsset> ResManagerDataText::GetDataResStage(const std::string& name) {
  return TextAssets::Find("resstagedata", name);
}
