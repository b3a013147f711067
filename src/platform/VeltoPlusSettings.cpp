/*
 * Fills a single settings object from the deployment texts at first use and hands out that same
 * object from then on. Describe names the sections, and FromDeployment visits them and their
 * members to look up and convert each value. IsValid and GetBaseUrl read from the shared object.
 */
#include "platform/VeltoPlusSettings.h"

#include "core/settings/Deployment.h"
#include "engine/base/Log.h"

namespace {
/// Each record is a section, each of its members a key.
class FromDeployment final : public Fields {
  void Visit(const char* name, void* member, const FieldType& type) override {
    if (type.kind == FieldKind::Record) {
      // Must be set before descending, as the members visited next are looked up under it.
      section_ = name;
      return type.describe(member, *this);
    }
    const std::string text = DeploymentValue(section_, name);
    // A missing or empty text leaves the default in place. The error names the setting but not its
    // value.
    if (!text.empty() && !SetFieldFromText(type, member, text))
      Log::Error("The setting " + std::string(name) + " of the section " + section_ + " has a wrong value");
  }
  std::string section_;
};
}  // namespace

VeltoPlusSettings& VeltoPlusSettings::Instance() {
  static VeltoPlusSettings settings = [] {
    VeltoPlusSettings read;
    FromDeployment fields;
    read.Describe(fields);
    return read;
  }();
  return settings;
}

void VeltoPlusSettings::Describe(Fields& f) {
  f("VeltoPlus", veltoPlus)("GoogleGame", googleGame)("Push", push)("FCMPush", fcmpush);
  f("Android", android)("iOS", ios)("WSA", wsa)("Windows", windows);
}

bool VeltoPlusSettings::IsValid() {
  const VeltoPlus& app = Instance().veltoPlus;
  // Reports only the first gap, in the order ID, Key, Secret.
  const char* missing = app.appId < 1 ? "ID" : app.appKey.empty() ? "Key" : app.appSecret.empty() ? "Secret" : nullptr;
  if (missing) Log::Error("You didn't specify a VeltoPlus App " + std::string(missing) + ".");
  return !missing;
}

std::string VeltoPlusSettings::GetBaseUrl() {
  switch (TargetServer()) {
    case Constants::TargetServer::GLIMO_QA: return Instance().veltoPlus.urlTest;
    case Constants::TargetServer::GLIMO_LIVE: return Instance().veltoPlus.urlLive;
  }
  return {};
}
