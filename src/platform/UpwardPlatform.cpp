#include "core/Upward.h"
#include "net/requests/ShopCalls.h"
#include "platform/VPPlugController.h"
#include "platform/VPUtils.h"

// What the lower rooms ask of the platform.
namespace {
const bool filled = [] {
  UpwardCalls& calls = Upward();
  calls.SendLogRecord = [](const std::string& type, const std::string& json) {
    VPPlugController::Instance()->SendELK(type, json);
  };
  calls.RegisterAlarm = [](std::int32_t id, std::int64_t milliseconds, const std::string& json) {
    VPPlugController::Instance()->RegisterAlarm(id, milliseconds, json);
  };
  calls.CancelAlarm = [](std::int32_t id) { VPPlugController::Instance()->CancelAlarm(id); };
  calls.SetPushAllow = [](bool allow) { VPPlugController::Instance()->SetPushAllow(allow); };
  calls.SetLocalPushAllow = [](bool allow) { VPPlugController::Instance()->SetLocalPushAllow(allow); };
  calls.OpenCustomerCenter = [](const std::string& language) {
    VPPlugController::Instance()->OpenCustomerCenter(language, "b");
  };
  calls.LogoutAccountService = [] { VPPlugController::Instance()->LogoutByProviderSNS(); };
  using Told = ShopCalls::Told;
  ShopCalls& shop = Shop();
  // What the store says of a failure may hold the account's data; it is only for the log.
  const auto masked = [](Told told) {
    return [told = std::move(told)](const std::string& answer) { told(VPUtils::Masked(answer)); };
  };
  shop.Purchase = [masked](const std::string& product, Told paid, Told failed) {
    VPPlugController::Instance()->Purchase(product, {std::move(paid), masked(std::move(failed))});
  };
  shop.FinishPurchase = [](const std::string& purchaseId, const std::string& payId) {
    VPPlugController::Instance()->FinishPurchase(purchaseId, payId);
  };
  shop.GetPriceLocalization = [masked](const std::vector<std::string>& products, Told prices, Told failed) {
    VPPlugController::Instance()->GetPriceLocalization(products, {std::move(prices), masked(std::move(failed))});
  };
  shop.ListenToStore = [masked](Thing* owner, Told unfinished, Told forceClose) {
    VPPlugController* sdk = VPPlugController::Instance();
    sdk->OnRetryPurchase.Add(owner, std::move(unfinished));
    sdk->OnForceClose.Add(owner, masked(std::move(forceClose)));
  };
  return true;
}();
}  // namespace
