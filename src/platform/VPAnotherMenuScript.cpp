#include "platform/VPAnotherMenuScript.h"

#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/objects/Scenes.h"
#include "platform/VPPlugController.h"
#include "platform/VPUtils.h"

REGISTER_COMPONENT(VPAnotherMenuScript);

namespace {
void AskMissingPermissions(VPEventHandler callback) {
  using enum Constants::Android::Permission;
  VPPlugController& sdk = *VPPlugController::Instance();
  const VPPlugController::Permissions missing = sdk.HasPermissions({CAMERA, READ_PHONE_STATE, GET_ACCOUNTS});
  if (!missing.empty()) sdk.GrantPermissions(missing, std::move(callback));
}

void InvertAdvertisePolicy() {
  VPPlugController& sdk = *VPPlugController::Instance();
  const bool terms = sdk.IsAdvertiseTerm(), night = sdk.IsAdvertiseNightTerm();
  VPUtils::Log(Format("IsAdvertiseTerm: {0}, IsAdvertiseNightTerm: {1}", terms, night));
  sdk.SetAdvertisePolicy(!terms, !night);
}
}  // namespace

std::vector<SdkButtonMenu::Entry> VPAnotherMenuScript::Left() {
  return {{"CheckPublisherPolicy",
           [] {
             VPPlugController::Instance()->CheckPublisherPolicy(
                 VPUtils::Traced("CheckPublisherPolicy suc: ", "CheckPublisherPolicy fail: "));
           }},
          {"autologinWithSNS", {}},
          {"loginByGuest", {}},
          {"loginByFacebook", {}},
          {"loginByGoogle", {}},
          {"loginByNaver", {}},
          {"loginByKakao", {}}};
}

std::vector<SdkButtonMenu::Entry> VPAnotherMenuScript::Right() {
  return {{"change scene to main scene", [] { Scenes::Load("VPSampleScene"); }},
          {"grantPermissions",
           [] { AskMissingPermissions(VPUtils::Traced("grant permissions suc: ", "grant permission fail: ")); }},
          {"loginBySNS with access token", {}},
          {"loginByMemberChoice", {}},
          {"loginByAccessToken", {}},
          {"logoutWithSNS", {}},
          {"setAdvertisePolicy", InvertAdvertisePolicy}};
}

void VPAnotherMenuScript::OnRetryPurchase(const std::string& msg) {
  VPUtils::Log("OnRetryPurchase2" + VPUtils::Masked(msg));
  Json answer;
  if (!Json::Parse(msg, answer) || !answer["value"].IsRecord()) return;
  const Json& value = answer["value"];
  const auto text = [&](const char* member) { return value[member].IsText() ? value[member].Text() : std::string(); };
  VPPlugController::Instance()->FinishPurchase(text("transaction_id"), text("pay_id"));
}
