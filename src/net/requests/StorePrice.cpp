/*
 * Fills `m_dStorePrice`, the table of price texts that the shop shows, from two sources: texts
 * kept in the user prefs and, for whatever is lacking there, the store behind the platform
 * plug-in. `GetStorePrice` picks the products and hands over `ParseStorePrice` as the callback,
 * which turns the answer into texts and writes them to both prefs and table. Kept texts count only
 * while the version and the day stored beside them equal the present ones, and `ParseStorePrice`
 * alone writes those two marks.
 */
#include "net/requests/StorePrice.h"

#include <algorithm>
#include <charconv>
#include <vector>

#include "core/log/Log.h"
#include "core/log/Trace.h"
#include "core/settings/UserPrefs.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/item/DataItem_shop.h"
#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "platform/VPPlugController.h"
#include "platform/VPUtils.h"

using namespace GameUserData;

namespace {
/// Prices are asked for again when this value changes; 0: each time.
std::string CacheVersion() { return std::to_string(DataMain_Config::GetConfigInt("c_inapp_products_preload_on")); }
std::string Today() {
  return Format("{0:yyyy-MM-dd}",
                UtilFunction::GetConvertGmTimeSecondLocalDataTime(UtilFunction::GetNowGmTimeSecond()));
}
// Both marks must match. A version mark that was never written reads as "0", which a version other
// than "0" can't equal, so a first run isn't valid.
bool IsCacheValid() {
  const std::string version = CacheVersion();
  return version != "0" && version == UserPrefs::PreGetString(Setting::UserPrefs_GetPriceID, "0") &&
         Today() == UserPrefs::PreGetString(Setting::UserPrefs_GetPriceDate);
}
}  // namespace

void Net::GetStorePrice() {
  constexpr std::int32_t money = 1;
  const bool isCached = IsCacheValid();
  // Without this the `Has` test below would find the old texts and skip their products, and
  // nothing would be asked again.
  if (!isCached) m_dStorePrice.Clear();
  std::vector<std::string> asked;
  for (const auto& [id, row] : DataItem_shop::Instance()->GetResEnumerator()) {
    if (row->excelData.money_type != money) continue;
    const std::string product = DataItem_shop::Instance()->GetProductID(id);
    // Shop rows may share one product, so it is looked for in `asked` too and asked once.
    if (product.empty() || m_dStorePrice.Has(product) || std::ranges::find(asked, product) != asked.end()) continue;
    // Even under valid marks a product may have no kept text; then it alone is asked.
    const std::string price = isCached ? UserPrefs::PreGetString(product) : "";
    if (price.empty())
      asked.push_back(product);
    else
      m_dStorePrice.Set(product, price);
  }
  if (asked.empty()) return;
  const auto failed = [](const std::string& why) {
    Trace(" ---> DebugLoadTime, name=NetworkManager, Glimo GetPriceLocalization Fail:{0}", VPUtils::Masked(why));
  };
  VPPlugController::Instance()->GetPriceLocalization(asked, {ParseStorePrice, failed});
}

void Net::ParseStorePrice(const std::string& result) {
  if (result.empty()) return;
  const auto warn = [&](const char* missing) {
    UtilFunction::LogWarning(
        Format("*** Error NetworkManager_ShopList::ParseStorePrice() result={0}, error={1}", result, missing));
  };
  Json answer;
  Json::Parse(result, answer);
  const Json& value = answer["value"];
  if (!value.IsRecord()) return warn("#2 value.GetField(value)");
  const Json& prices = value["price"];
  if (!prices.IsRecord()) return warn("#3 value.GetField(price)");
  // An empty list leaves before the marks are written, so the next call asks the store again.
  if (prices.Members().empty()) return;
  UserPrefs::PreSetString(Setting::UserPrefs_GetPriceID, CacheVersion());
  UserPrefs::PreSetString(Setting::UserPrefs_GetPriceDate, Today());
  const std::string symbol = getCurrencySymbol(value["price_currency_code"].Text());
  for (const auto& [product, price] : prices.Members()) {
    const std::string& digits = price.Text();
    std::int64_t millionths = 0;
    // The amount comes as text in millionths of the currency: with KRW, "1200000000" becomes 1200
    // and is shown as "₩1,200".
    std::from_chars(digits.data(), digits.data() + digits.size(), millionths);
    const std::string text = Format("{0}{1:#,0.##}", symbol, static_cast<double>(millionths) / 1'000'000);
    UserPrefs::PreSetString(product, text);
    m_dStorePrice.Add(product, text);  // what is shown already stays
  }
}

std::string Net::getCurrencySymbol(const std::string& CurrencyCode) {
  constexpr std::pair<const char*, const char*> symbols[] = {
      {"KRW", "₩"},   {"JPY", "¥"},  {"TWD", "NT$"}, {"USD", "$"},  {"EUR", "€"},   {"GBP", "£"},  {"CNY", "¥"},
      {"HKD", "HK$"}, {"SGD", "$"},  {"AUD", "$"},   {"CAD", "$"},  {"NZD", "$"},   {"MXN", "$"},  {"BRL", "R$"},
      {"THB", "฿"},   {"VND", "₫"},  {"IDR", "Rp"},  {"MYR", "RM"}, {"PHP", "₱"},   {"INR", "₹"},  {"RUB", "₽"},
      {"TRY", "₺"},   {"UAH", "₴"},  {"PLN", "zł"},  {"CZK", "Kč"}, {"SEK", "kr"},  {"NOK", "kr"}, {"DKK", "kr."},
      {"CHF", "CHF"}, {"HUF", "Ft"}, {"ILS", "₪"},   {"ZAR", "R"},  {"SAR", "SAR"}, {"AED", "AED"}};
  for (const auto& [code, symbol] : symbols)
    if (code == CurrencyCode) return symbol;
  // An unknown code gives an empty symbol, and the price is then the bare number.
  return {};
}
