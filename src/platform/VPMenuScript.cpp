#include "platform/VPMenuScript.h"

#include "core/settings/Deployment.h"
#include "engine/objects/Scenes.h"
#include "platform/PropertyBuilder.h"
#include "platform/VPPlugController.h"
#include "platform/VPUtils.h"

REGISTER_COMPONENT(VPMenuScript);

void VPMenuScript::Init() {
  VPPlugController::Instance()->Initialize(PropertyBuilder::OfSettings().ShareUdid(false).ToJSON());
}

std::vector<SdkButtonMenu::Entry> VPMenuScript::Left() {
  VPPlugController& sdk = *VPPlugController::Instance();
  return {{"init", Init},
          {"login", {}},
          {"openDashboard", {}},
          {"openPromotionBanner", {}},
          {"openCustomerCenter", [&] { sdk.OpenCustomerCenter(); }},
          {"purchase",
           [&] { sdk.Purchase("inappid", VPUtils::Traced("request purchase suc: ", "request purchase fail: ")); }},
          {"openWebView", [&] {
             sdk.OpenWebView(DeploymentValue("VeltoPlusSample", "WebAddress"),
                             VPUtils::Traced("openWebView suc: ", "openWebView fail: "));
           }}};
}

std::vector<SdkButtonMenu::Entry> VPMenuScript::Right() {
  return {{"change scene to another scene",
           [] {
             Scenes::Load("VPSampleAnotherScene");
             VPPlugController::Instance()->LogTrackingEvent("category", "change");
           }},
          {"nickname profile", {}},
          {"image profile", {}},
          {"LoginByExternProvider", {}},
          {"LogoutByExternProvider", {}},
          {"UnregisterMemberByExternProvider", {}},
          {"RevokeMemberByExternProvider", {}}};
}
