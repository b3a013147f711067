#include "platform/VPExampleBase.h"

#include <algorithm>
#include <vector>

#include "core/settings/Deployment.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/device/DeviceServices.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Text.h"
#include "platform/JSON.h"
#include "platform/PropertyBuilder.h"
#include "platform/VPPlugController.h"
#include "platform/VPUtils.h"

REGISTER_COMPONENT(VPExampleBase);
REGISTER_COMPONENT(VPIOSExample);
REGISTER_COMPONENT(VPWSAExample);
REGISTER_COMPONENT(VPAndroidExample);
REGISTER_COMPONENT(VPWindowsExample);

namespace {
std::string Sample(const char* setting) { return DeploymentValue("VeltoPlusSample", setting); }
VPPlugController& Sdk() { return *VPPlugController::Instance(); }
bool IsTrue(const std::string& parameter) { return parameter == "true"; }

void AskPermissions() {
  using enum Constants::Android::Permission;
  const VPPlugController::Permissions missing = Sdk().HasPermissions({CAMERA, READ_PHONE_STATE, GET_ACCOUNTS});
  if (missing.empty()) return;
  Sdk().GrantPermissions(
      missing, {[](const std::string& answer) { VPUtils::Log("GrantPermissions succ: " + VPUtils::Masked(answer)); },
                [](const std::string& answer) { VPUtils::Log("GrantPermissions fail: " + VPUtils::Masked(answer)); }});
}
}  // namespace

void VPExampleBase::Purchased::Describe(Fields& f) {
  FIELDS(f, purchase_id, user_payload, purchase_token, transaction_id, developer_payload, pay_id, store_product_type,
         store_product_id, order_id, is_already_purchased, purchased_time);
}
void VPExampleBase::Verify::Describe(Fields& f) { FIELDS(f, value, response_code); }

void VPExampleBase::Describe(Fields& f) {
  FIELDS(f, MainPanel, MemberShipPanel, PurchasePanel, ETCPanel, InputPanel, InputParameter, LogResult, MessageWindow,
         MessageText);
  CALLS(f, Run, input_ok, input_cancel, Open, Exit);
}

// --- Start

void VPExampleBase::OnCreate() {
  AddLogins();
  AddPurchases();
  AddOthers();
}

void VPExampleBase::OnFirstFrame() {
  Services().push->onToken.Add(
      this, [](const std::string& token) { VPUtils::Log("Received Registration Token: " + VPUtils::Length(token)); });
  Services().push->onMessage.Add(this, [](const std::string& json) {
    Json received;
    Json::Parse(json, received);
    VPUtils::Log("Received a new message from: " + received["from"].Text());
  });
  VPPlugController& sdk = Sdk();
  const auto trace = [&](VPPlugController::StandingEvent& event, const char* name) {
    event.Add(this, [name](const std::string& msg) { VPUtils::Log(name + VPUtils::Masked(msg)); });
  };
  trace(sdk.OnViewClose, "OnViewClose");
  trace(sdk.OnViewError, "OnViewError");
  trace(sdk.OnRetryUnfinishedPurchaseStart, "OnRetryUnfinishedPurchaseStart");
  trace(sdk.OnRetryUnfinishedPurchaseEnd, "OnRetryUnfinishedPurchaseEnd");
  trace(sdk.OnReceiveNotification, "OnReceiveNotification");
  trace(sdk.OnUnfinishPurchaseCount, "OnUnfinishPurchaseCount");
  sdk.OnRetryPurchase.Add(this, &VPExampleBase::OnRetryPurchase);

  Init();
  ShowPanel(MainPanel);
}

void VPExampleBase::Init() {
  VPUtils::Log("VP::Init");
  const std::string properties = PropertyBuilder::OfSettings()
                                     .ShareUdid(true)
                                     .UseRetryUnfinishedPurchaseOnLogin(true)
                                     .AndroidOnestoreApplicationId(Sample("OnestoreAppId"))
                                     .AndroidOnestoreLicenseKey(Sample("OnestorePublicKey"))
                                     .ToJSON();
  LogResult->SetText("init Success!! \n" + VPUtils::Masked(properties));
  Sdk().Initialize(properties);
}

void VPExampleBase::OnRetryPurchase(const std::string& msg) {
  VPUtils::Log("OnRetryPurchase" + VPUtils::Masked(msg));
  const Purchased purchased = JSON::FromJson<Verify>(msg).value;
  VPUtils::Log(purchased.pay_id);
  Sdk().FinishPurchase(purchased.order_id, purchased.pay_id);
}

// --- What the buttons do

VPEventHandler VPExampleBase::Shown(std::string success, std::string successText, std::string fail,
                                    std::string failText) {
  const auto show = [result = LogResult](const std::string& title, const std::string& text) {
    return [=](const std::string& answer) {
      const std::string masked = VPUtils::Masked(answer);
      VPUtils::Log(title + masked);
      if (result) result->SetText(text + masked);
    };
  };
  return {show(success, successText), show(fail, failText)};
}

void VPExampleBase::Run(const std::string& handler) {
  const std::size_t blank = handler.find(' ');
  const std::string name = handler.substr(0, blank);
  VPUtils::Log("VP::" + name);
  if (const auto known = handlers.find(name); known != handlers.end())
    known->second(blank == std::string::npos ? "" : handler.substr(blank + 1));
}

void VPExampleBase::AddLogins() {
  const auto login = [this](const std::string& name) {
    return Shown(name + " succ: ", "Login Success \n", name + " fail: ", "Login fail \n");
  };
  const auto loginBySNS = [this](const std::string& provider, const std::string& userId) {
    Sdk().LoginByProviderSNS(
        provider, userId, {}, {},
        Shown("LoginByProviderSNS succ: ", "Login Success \n", "LoginByProviderSNS: ", "Login fail \n"));
  };
  handlers["LoginByPlayIDGuest"] = [=](auto&) { Sdk().LoginByGamePlayIdGuest(login("LoginByGamePlayIDGuest")); };
  handlers["LoginByPlayIDGuestCache"] = [=](auto&) {
    const std::string member = Sdk().LoginByGamePlayIdGuestCache(login("LoginByGamePlayIDGuestCache"));
    VPUtils::Log("VP::LoginByPlayIDGuestCache - member_id : " + member);
  };
  handlers["LoginByPlayIDGuest_Game"] = [=](auto&) {
    Sdk().LoginByGamePlayIdGuest_Game(login("LoginByGamePlayIDGuest_Game"));
  };
  handlers["LogoutWithGooglePlay"] = [=](auto&) { Sdk().LogoutWithGooglePlay(login("LogoutWithGooglePlay")); };
  handlers["loginByProviderSNS"] = [=](const std::string& userId) {
    loginBySNS(userId.empty() ? "GUEST" : "GOOGLE", userId);
  };
  handlers["loginByProviderSNSTEST"] = [=](auto&) { loginBySNS("GOOGLE", Sample("UserId")); };
  handlers["logoutByProviderSNS"] = [](auto&) { Sdk().LogoutByProviderSNS(); };
  handlers["checkOldMemeber"] = [](auto&) {
    Sdk().CheckOldMember(Sample("Email"), Sample("Password"),
                         VPUtils::Traced("VP:: -checkOldMember Success : ", "VP:: -checkOldMember Fail : "));
  };
}

void VPExampleBase::AddPurchases() {
  const auto purchase = [this](const char* name, const char* product, const std::string& title) {
    handlers[name] = [=, this](auto&) {
      Sdk().Purchase(Sample(product),
                     Shown(title + " succ: ", "Purchase Success \n", title + " fail: ", "Purchase fail \n"));
    };
  };
  purchase("PurcaseOnestore", "OnestoreProduct1", "Purchase");
  purchase("PurcaseOnestore2", "OnestoreProduct2", "Purchase");
  purchase("Purchase1", "Consumable1", "Purchase");
  purchase("NonConsumablePurchase", "NonConsumable1", "Non_Consumable Purchase");
  purchase("NonConsumablePurchase2", "NonConsumable2", "Non_Consumable Purchase");

  const VPEventHandler traced = VPUtils::Traced("Purchase succ: ", "Purchase fail: ");
  const auto isFirst = [] { return Random::Value() < 0.5f; };
  handlers["Purchase2"] = [=](const std::string& product) { Sdk().Purchase(product, isFirst(), traced); };
  handlers["Purchase3"] = [=](const std::string& product) { Sdk().Purchase(product, "MY PAYLOAD", traced); };
  handlers["Purchase4"] = [=](const std::string& product) {
    Sdk().Purchase(product, isFirst(), "MY PAYLOAD", "MY CI", "CI ISSUE DATE", traced);
  };
  handlers["RetryUnfinishedPurchase"] = [this](auto&) {
    Sdk().RetryUnfinishedPurchase(
        Shown("retryUnfinishedPurchase succ: ", "get Success \n", "retryUnfinishedPurchase fail: ", "get fail \n"));
  };
  handlers["Restore"] = [](auto&) {
    VPEventHandler restore = VPUtils::Traced("Restore Purchase succ: ", "Restore Purchase fail: ");
    restore.Success = [trace = restore.Success](const std::string& answer) {
      trace(answer);
      Sdk().RestoreAllTransaction(
          VPUtils::Traced("RestoreAllTransaction verify succ: ", "RestoreAllTransaction verify fail: "));
    };
    Sdk().RestoreCompletedPurchases(restore);
  };
  handlers["getPrice"] = [this](auto&) {
    Sdk().GetPriceLocalization(
        {Sample("Consumable1"), Sample("Consumable2"), Sample("Subscription1"), Sample("Subscription2")},
        Shown("price Localization success: ", "Success Price Localization \n",
              "price Localization fail: ", "Fail Price Localization\n"));
  };
  handlers["FinishPurchase2"] = [](auto&) { Sdk().FinishPurchase("PURCHASE01", "PAY01"); };
}

void VPExampleBase::AddOthers() {
  const auto panel = [this](const char* name, const Ref<Object>& shown) {
    handlers[name] = [this, shown](auto&) { ShowPanel(shown); };
  };
  panel("Membership", MemberShipPanel);
  panel("Purchase", PurchasePanel);
  panel("ETC", ETCPanel);
  panel("BacktoMain", MainPanel);
  const auto asks = [this](const char* name, const char* action) {
    handlers[name] = [this, action](auto&) {
      func_name = action;
      InputPanel->SetActive(true);
    };
  };
  asks("loginByProviderSNSDelegate", "loginByProviderSNS");
  asks("CheckPublisherPolicyDelegate", "CheckPublisherPolicyWithNation");
  asks("GeoIPRequestDelegate", "GeoIPRequest");

  const VPEventHandler policy = VPUtils::Traced("CheckPublisherPolicy succ: ", "CheckPublisherPolicy fail: ");
  handlers["CheckPublisherPolicy"] = [=](auto&) { Sdk().CheckPublisherPolicy(policy); };
  handlers["CheckPublisherPolicyWithNation"] = [=](const std::string& nation) {
    Sdk().CheckPublisherPolicy(nation, policy);
  };
  handlers["GeoIPRequest"] = [this](const std::string& address) {
    Json parameters = Json::NewRecord();
    VPEventHandler shown = Shown("GEO IP Request succ: ", "", "GEO IP Request fail: ", "");
    shown.Fail = VPUtils::Traced("", "GEO IP Request fail: ").Fail;
    Sdk().Request("/geoip/country/code/info", parameters.Set("ip", address).Write(), "GET", false, {}, shown);
  };
  handlers["OpenCustomerCenter"] = [](auto&) {
    if (!Sdk().OpenCustomerCenter("EN")) VPUtils::LogWarning("Open customer center failed?");
  };
  handlers["OpenTermsAndPolicy"] = [](auto&) { Sdk().OpenTermsAndPolicy(); };
  handlers["getAdvertisingID"] = [this](auto&) { LogResult->SetText(Sdk().GetAdvertisingID()); };
  handlers["CheckNetworkStatus"] = [](auto&) { VPUtils::Log(Format("result: {0}", Sdk().CheckNetworkStatus())); };
  handlers["RegisterAlarm"] = [](auto&) { Sdk().RegisterAlarm(1000, 1000, "{}"); };
  handlers["CancelAlarm"] = [](auto&) { Sdk().CancelAlarm(1000); };
  handlers["SetAdvertisePolicy"] = [](const std::string& agree) {
    Sdk().SetAdvertisePolicy(IsTrue(agree), IsTrue(agree));
  };
  for (const char* name : {"SetAdvertisePolicyLocalTrue", "SetAdvertisePolicyLocalFalse"})
    handlers[name] = [](const std::string& agree) { Sdk().SetAdvertisePolicyLocal(IsTrue(agree), IsTrue(agree)); };
  handlers["IsAdvertiseTerm"] = [](auto&) { VPUtils::Log(Format("result: {0}", Sdk().IsAdvertiseTerm())); };
  handlers["IsAdvertiseNightTerm"] = [](auto&) { VPUtils::Log(Format("result: {0}", Sdk().IsAdvertiseNightTerm())); };
  handlers["IsPushAllow"] = [](auto&) { VPUtils::Log(Format("VP::IsPushAllow : {0}", Sdk().IsPushAllow())); };
  handlers["IsLocalPushAllow"] = [](auto&) {
    VPUtils::Log(Format("VP::IsLocalPushAllow : {0}", Sdk().IsLocalPushAllow()));
  };
  handlers["SetPushAllow"] = [](const std::string& allow) { Sdk().SetPushAllow(IsTrue(allow)); };
  handlers["SetLocalPushAllow"] = [](const std::string& allow) { Sdk().SetLocalPushAllow(IsTrue(allow)); };
  handlers["PushPublish"] = [](const std::string& parameter) {  // "1|2 Hello"
    const std::size_t blank = std::min(parameter.find(' '), parameter.size());
    std::vector<std::string> members;
    for (const std::string_view member : Split(std::string_view(parameter).substr(0, blank), '|'))
      members.emplace_back(member);
    Sdk().PushPublish(members, parameter.substr(std::min(blank + 1, parameter.size())),
                      VPUtils::Traced("PushPublish succ: ", "PushPublish fail: "));
  };
}

// --- The page

void VPExampleBase::ShowPanel(Object* panel) {
  for (Object* one : {MainPanel.Get(), MemberShipPanel.Get(), PurchasePanel.Get(), ETCPanel.Get()})
    one->SetActive(one == panel);
}

void VPExampleBase::input_ok() {
  InputPanel->SetActive(false);
  const std::string typed = InputParameter->GetText();
  VPUtils::Log("VP:: Parameter : " + VPUtils::Length(typed));  // it may be an account
  Run(func_name + " " + typed);
  InputParameter->SetText("");
}

void VPExampleBase::input_cancel() {
  InputPanel->SetActive(false);
  InputParameter->SetText("");
}

void VPExampleBase::Open() {
  std::string lines;
  for (const char c : message) lines += c == ',' ? std::string(",\n") : std::string(1, c);
  MessageText->SetText(lines);
  MessageWindow->SetActive(true);
}
void VPExampleBase::Exit() { MessageWindow->SetActive(false); }

// --- Other platforms

void VPWSAExample::OnFirstFrame() {
  handlers["RequestRanking"] = [](auto&) {
    Sdk().Request(Format("/apps/{0}/leaderboards/{1}/@default/@default/friendsAll", Sample("OtherAppId"),
                         Sample("LeaderboardId")),
                  R"({"app_friend_only":"1"})", "GET", true, "", VPUtils::Traced("Request succ:", "Request fail:"));
  };
}

void VPAndroidExample::OnFirstFrame() {
  handlers["GrantPermissions"] = [](auto&) { AskPermissions(); };
}

void VPWindowsExample::OnFirstFrame() {
  for (const char* name : {"Login", "Purchase", "OpenCustomerCenter"})
    handlers[name] = [](auto&) { VPUtils::LogWarning("Only Windows works"); };
}
