#include "net/requests/Purchase.h"

#include <algorithm>
#include <array>
#include <vector>

#include "core/Saturated.h"
#include "core/log/Log.h"
#include "core/log/Trace.h"
#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_shop.h"
#include "engine/base/Json.h"
#include "engine/device/DeviceServices.h"
#include "engine/objects/Routine.h"
#include "net/records/Inventory.h"
#include "net/records/Shop.h"
#include "net/requests/Goods.h"
#include "net/requests/Login.h"
#include "net/requests/Requests.h"
#include "net/session/UserData.h"
#include "net/wire/BlockingSocket.h"
#include "platform/VPPlugController.h"
#include "platform/VPUtils.h"

using namespace PacketProtocol;
using NetworkModule::UserData;

namespace {
/// Paid, and not answered by the game server yet.
struct PaidPurchase {
  std::string payID, productID, transactionID, token, payload;
  std::int32_t nShopID = 0;   // bought in this run, else 0
  std::int32_t sentTime = 0;  // server time
  int timesSent = 0;
  bool isCounted = false;  // against the limit of the product
};
std::vector<PaidPurchase> m_sRetryPurchaseData;

// --- The limit: counted before the answer, so that nobody buys too much meanwhile

std::int32_t PeriodEnd(std::int32_t days) {
  if (days == 1) return UtilFunction::GetDailyInitTime();
  if (days == 7) return UtilFunction::GetWeeklyInitTime();
  return days == 30 ? UtilFunction::GetMonthlyInitTime() : 0;
}

void Count(PaidPurchase& purchase) {
  const auto product = DataItem_shop::Instance()->GetResource(purchase.nShopID);
  if (!product || purchase.isCounted) return;
  Ptr<ShopBuyData> bought = UserData::dShopBuyDatas->GetData(purchase.nShopID);
  if (!bought) {
    bought = Make<ShopBuyData>();
    bought->nShopID = purchase.nShopID;
    bought->nResetTime = PeriodEnd(product->excelData.periodlimit_day);
    UserData::dShopBuyDatas->SetData(bought);
  }
  bought->nBuyAmount = Saturated(std::int64_t{bought->nBuyAmount} + 1);
  purchase.isCounted = true;
}

/// What was sent again may be refused because it was credited the first time.
void TakeBack(const PaidPurchase& purchase) {
  const bool isFirstTry = purchase.timesSent <= 1 && NetworkManager::m_clientSocket.TimesSent(IC_Purchase) <= 1;
  if (!purchase.isCounted || !isFirstTry) return;
  const Ptr<ShopBuyData> bought = UserData::dShopBuyDatas->GetData(purchase.nShopID);
  if (!bought || bought->nBuyAmount <= 0) return;
  // An offer has a record before anything is bought.
  if (--bought->nBuyAmount == 0 && bought->nExpireTime == 0) UserData::dShopBuyDatas->DeleteData(purchase.nShopID);
}

// --- Receipts

auto FindPurchase(const std::string& payID) {
  return std::ranges::find(m_sRetryPurchaseData, payID, &PaidPurchase::payID);
}

void SendPacket_Purchase(PaidPurchase& purchase) {
  if (!Net::Send(CI_Purchase, Net::GetPlatform(), purchase.payID, purchase.productID, purchase.transactionID,
                 purchase.token, purchase.payload))
    return;
  purchase.sentTime = UtilFunction::GetNowGmTimeSecond();
  ++purchase.timesSent;
  Count(purchase);
}

/// Requests keep a distance, and the game may just have asked something on its return from the store.
Routine SendWhenFree(Ref<NetworkManager> server, std::string payID) {
  while (server->GetSendingPacket()) co_await NextFrame();
  const auto purchase = FindPurchase(payID);
  if (purchase != m_sRetryPurchaseData.end() && purchase->sentTime == 0) SendPacket_Purchase(*purchase);
}

/// The SDK has one place for listeners, so that the answer to one purchase may come to the next.
std::int32_t ShopIDOf(const std::string& productID, std::int32_t asked) {
  const auto products = DataItem_shop::Instance();
  if (products->GetProductID(asked) == productID) return asked;
  for (const auto& [id, row] : products->GetResEnumerator())
    if (products->GetProductID(id) == productID) return id;
  return 0;
}

/// The number of the payment; empty when it is known already, or the receipt lacks what the server needs.
std::string KeepReceipt(const std::string& message, std::int32_t shopID) {
  Json answer;
  Json::Parse(message, answer);
  const Json& receipt = answer["value"];
  PaidPurchase purchase;
  for (const auto& [member, text] : {std::pair{"pay_id", &purchase.payID},
                                     {"store_product_id", &purchase.productID},
                                     {"transaction_id", &purchase.transactionID},
                                     {"purchase_token", &purchase.token},
                                     {"developer_payload", &purchase.payload}}) {
    if (!receipt.Has(member)) {
      UtilFunction::LogWarning(Format("a receipt of the store lacks {0}", member));
      return {};
    }
    *text = receipt[member].Text();
  }
  if (FindPurchase(purchase.payID) != m_sRetryPurchaseData.end()) return {};
  if (shopID > 0) purchase.nShopID = ShopIDOf(purchase.productID, shopID);
  return m_sRetryPurchaseData.emplace_back(std::move(purchase)).payID;
}

/// A refusal may not tell which payment it is about: then it is the one sent last.
PaidPurchase Settle(const std::string& payID) {
  const auto found =
      payID.empty() ? std::ranges::max_element(m_sRetryPurchaseData, {}, &PaidPurchase::sentTime) : FindPurchase(payID);
  if (found == m_sRetryPurchaseData.end() || (payID.empty() && found->sentTime == 0)) return {};
  PaidPurchase purchase = std::move(*found);
  m_sRetryPurchaseData.erase(found);
  return purchase;
}

/// What is paid and not counted yet is as good as bought: the server would refuse one more, and the money be gone.
bool IsLimitReached(std::int32_t shopID) {
  const auto product = DataItem_shop::Instance()->GetResource(shopID);
  if (!product || product->excelData.periodlimit_piece <= 0) return false;
  const Ptr<ShopBuyData> bought = UserData::dShopBuyDatas->GetData(shopID);
  const std::string productID = DataItem_shop::Instance()->GetProductID(shopID);
  const auto waiting = std::ranges::count_if(m_sRetryPurchaseData, [&](const PaidPurchase& purchase) {
    return !purchase.isCounted && purchase.productID == productID;
  });
  return (bought ? bought->nBuyAmount : 0) + waiting >= product->excelData.periodlimit_piece;
}
}  // namespace

void Net::Purchase(const std::string& ProductID, std::int32_t nShopID) {
  constexpr std::int32_t limitReached = 21975;
  if (IsLimitReached(nShopID)) return Dialogs::ShowMessage(limitReached);
  const auto paid = [nShopID](const std::string& receipt) {
    const std::string payID = KeepReceipt(receipt, nShopID);
    NetworkManager* server = NetworkManager::Instance();
    if (!payID.empty() && server) server->Start(SendWhenFree(server, payID));
  };
  const auto failed = [](const std::string& why) {
    Trace(" ---> DebugLoadTime, name=NetworkManager, Glimo Purchase Fail:{0}", VPUtils::Masked(why));
  };
  VPPlugController::Instance()->Purchase(ProductID, {paid, failed});
}

void Net::RetryPurchase() {
  constexpr std::int32_t patience = 30;  // an answer may still come
  if (UserData::USN <= 0 || UserData::CSN <= 0 || m_sRetryPurchaseData.empty()) return;
  PaidPurchase& longestSilent = *std::ranges::min_element(m_sRetryPurchaseData, {}, &PaidPurchase::sentTime);
  if (!IsRecent(longestSilent.sentTime, patience)) SendPacket_Purchase(longestSilent);
}

// --- Answers

namespace {
void OnRetryPurchase(const std::string& msg) { KeepReceipt(msg, 0); }

void OnForceClose(const std::string& msg) {
  Trace(" ---> DebugLoadTime, name=NetworkManager, OnForceClose:{0}", msg);
  UtilFunction::AppQuit();
}

void OnResponsePurchase(InPacket& iPacket) {
  const std::int32_t result = iPacket.Decode4();
  const std::string payID = iPacket.DecodeStr(), purchaseID = iPacket.DecodeStr();
  const PaidPurchase purchase = Settle(payID);
  VPPlugController::Instance()->FinishPurchase(purchaseID, payID.empty() ? purchase.payID : payID);
  if (result != 0) {
    TakeBack(purchase);
    return Dialogs::ShowMessage(result);
  }
  const std::int32_t shopID = iPacket.Decode4();
  UserData::dShopBuyDatas->SetData(Net::Read<ShopBuyData>(iPacket));
  Ptr<InventoryData> goods;
  if (const auto product = DataItem_shop::Instance()->GetResource(shopID)) {
    goods = Net::TakeGoods(iPacket, *product);
    Services().attribution->Send("af_Purchase", {{"af_productID", DataItem_shop::Instance()->GetProductID(shopID)},
                                                 {"af_quantity", "1"},
                                                 {"af_currency", "KRW"},
                                                 {"af_revenue", std::to_string(product->excelData.price)}});
    const Ptr<InventoryData> bonus = Net::Read<InventoryData>(iPacket);
    if (bonus->ISN > 0) UserData::dInventoryDatas->AddData(bonus, true);
    Net::Answered(IC_Purchase, shopID, {0});
  }
  Net::ShowGoods(goods, shopID);
}

void InitPacket_Purchase() {
  m_sRetryPurchaseData.clear();  // the store tells them again after the login, which may be another account's
  VPPlugController* sdk = VPPlugController::Instance();
  sdk->OnRetryPurchase.Add(NetworkManager::Instance(), OnRetryPurchase);
  sdk->OnForceClose.Add(NetworkManager::Instance(), [](const std::string& why) { OnForceClose(VPUtils::Masked(why)); });
  Net::AddPacketHandlers({{IC_Purchase, OnResponsePurchase}});
}
const Net::Family purchaseFamily(Net::Family::ShopList, InitPacket_Purchase);
}  // namespace
