/*
 * Answers what the shop screens need to know before a purchase: which products to list, what a
 * package or ticket contains, and how many can be bought at once. No state is kept here; the
 * answers are worked out from the player's records in UserData and from the data tables. Listed
 * relies on Bought to see whether a limit is used up, and MaxQuantity relies on RoomFor to see how
 * much more the player can use.
 */
#include "lobby/shop/ShopRules.h"

#include <algorithm>
#include <limits>

#include "cards/shop/SlotShopCard.h"
#include "core/settings/Region.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/item/DataItem_Itemdrop.h"
#include "data/item/DataItem_event_Pass.h"
#include "data/item/DataItem_package.h"
#include "data/item/DataItem_shop.h"
#include "events/pass/SeasonPass.h"
#include "net/records/Account.h"
#include "net/records/Inventory.h"
#include "net/records/Shop.h"
#include "net/requests/ShopList.h"
#include "net/session/UserData.h"
#include "ui/overlays/Dialogs.h"

using NetworkModule::UserData;

std::int32_t ShopRules::Bought(std::int32_t shopID) {
  const Ptr<ShopBuyData> counter = UserData::dShopBuyDatas->GetData(shopID);
  // A missing record counts as no purchases and a negative count is raised to zero, so the result
  // can be compared with a limit directly.
  return counter ? std::max(counter->nBuyAmount, 0) : 0;
}

std::vector<Ptr<ShopData>> ShopRules::Listed(_tagSHOPTYPE type) {
  std::vector<Ptr<ShopData>> listed;
  for (const Ptr<ShopData>& product : UserData::lShopDatas->Datas) {
    // The table row is looked up when first needed. A product that still has none is skipped,
    // because the tests below read from that row.
    if (!product->sShopBase) product->FindBaseData();
    if (!product->sShopBase) continue;
    const stDataItem_shop& row = product->sShopBase->excelData;
    // An ExpireTime below 1 means that the product doesn't run out. Otherwise it is still listed
    // in the second equal to ExpireTime and dropped in the next.
    const bool isOver = product->ExpireTime >= 1 && UtilFunction::GetNowGmTimeSecond() > product->ExpireTime;
    // Only a limit without a period hides a product. With periodlimit_piece 3 and three bought it
    // disappears if periodlimit_day is 0, but stays listed if periodlimit_day is 7.
    const bool isUsedUp =
        row.periodlimit_day == 0 && row.periodlimit_piece > 0 && Bought(row.ID) >= row.periodlimit_piece;
    if (_tagSHOPTYPE(row.Type) == type && !isOver && !isUsedUp) listed.push_back(product);
  }
  return listed;
}

std::vector<ShopRules::Content> ShopRules::ContentsOf(const stDataItem_Item& goods) {
  std::vector<Content> contents;
  const auto add = [&](std::int32_t itemID, std::int32_t amount) {
    if (const auto item = DataItem_Item::Instance()->GetResource(itemID)) contents.push_back({item, amount});
  };
  const std::int32_t group = goods.system_efx_param[1];
  if (goods.system_efx == "Cash_select") {
    for (const auto& row : DataItem_Itemdrop::Instance()->GetResources(group))
      add(row->excelData.reward_itemidx, row->excelData.itemcount);
  } else if (goods.system_efx == "Cash_package") {
    // Rows are matched by their Type and not by their key, so the whole table is walked. Goods
    // with neither effect give an empty list.
    for (const auto& [key, row] : DataItem_package::Instance()->GetResEnumerator())
      if (row->excelData.Type == group) add(row->excelData.ItemIndex, row->excelData.Count);
  }
  return contents;
}

bool ShopRules::HasQuantity(const stDataItem_shop& product, const stDataItem_Item& goods) {
  using enum _tagSHOPTYPE;
  constexpr _tagSHOPTYPE sellSingly[] = {PACKAGE, SILVER, GEM, GUILDMASTERSHOP, LIMITEDSALE, COSTUME};
  constexpr std::int32_t firstMaterialHero = 8000, lastMaterialHero = 8999;
  if (product.item_scroll_use_off > 0 || product.money_type == SlotShopCard::RealMoney ||
      std::ranges::count(sellSingly, _tagSHOPTYPE(product.Type)) > 0)
    return false;
  const std::string& effect = goods.system_efx;
  // Heroes are sold in numbers only if the second parameter lies from 8000 to 8999, both included:
  // 8999 passes, 9000 doesn't.
  if (effect == "Cash_hero")
    return goods.system_efx_param[1] >= firstMaterialHero && goods.system_efx_param[1] <= lastMaterialHero;
  return effect == "Cash_resource" || effect == "Cash_random_get" || effect == "none" || effect.empty() ||
         effect == "Cash_craft";
}

namespace {
/// How much more of it is of any use to the player.
std::int32_t RoomFor(std::int32_t itemID) {
  // Can be zero or negative when the player already has the maximum or more; MaxQuantity then
  // treats it as no room.
  if (_tagITEMID(itemID) == _tagITEMID::AP)
    return DataMain_Config::GetConfigInt("c_buy_ap_max_limit") - UserData::myUserInfo->MyPoint_AP();
  if (itemID == SeasonPass::passExp)
    return SeasonPass::ExpNeeded(DataItem_event_Pass::Instance()->GetMaxLevel()) - SeasonPass::Exp();
  return std::numeric_limits<std::int32_t>::max();
}
}  // namespace

// product.sShopBase must be set, as it is for the products that Listed returns.
std::int32_t ShopRules::MaxQuantity(const ShopData& product) {
  const stDataItem_shop& row = product.sShopBase->excelData;
  const Ptr<InventoryData> money = UserData::dInventoryDatas->GetDataByItemID(row.money_type);
  if (!money) return 1;
  const std::int32_t remaining = row.limit_once > 0 ? SlotShopCard::RemainingPurchases(product) : 0;
  std::int32_t most = remaining >= 1 ? remaining : DataMain_Config::GetConfigInt("c_item_scroll_buy_max_count");
  // The division rounds down: 250 held at a price of 100 allows 2. Free products skip it, as it
  // would divide by zero.
  if (row.price > 0) most = std::min(most, money->Amount / row.price);
  // Rounds up, so the last purchase may go past the room: 25 left at 10 per purchase gives (25 -
  // 1) / 10 + 1 = 3. Subtracting first also keeps the unlimited value of RoomFor from overflowing.
  if (const std::int32_t room = RoomFor(row.ItemIndex); row.Count > 0)
    most = std::min(most, room > 0 ? (room - 1) / row.Count + 1 : 1);
  return std::max(most, 1);
}

void ShopRules::OfferMore(std::int32_t currency) {
  if (_tagITEMID(currency) == _tagITEMID::GEM) return Net::OfferShop(_tagSHOPTYPE::GEM);
  if (_tagITEMID(currency) == _tagITEMID::SILVER) return Net::OfferShop(_tagSHOPTYPE::SILVER);
  Dialogs::ShowMessage(cannotAfford);
}
