/*
 * Opens the shops, asks the server for their goods and for what is bought there, and books the
 * answers into UserData. A list request leaves its shop type in openShopType, and the answer opens
 * that shop. A rift paid with guild money goes through OnRiftBought. What was paid otherwise goes
 * through OnThingBought, which shows the goods, reports the purchase when that popup closes and
 * then offers the item for use. The handlers read the packet field by field, so the order of their
 * reads is the wire format and must stay as it is.
 */
#include "net/requests/ShopList.h"

#include <utility>

#include "core/Saturated.h"
#include "core/Upward.h"
#include "core/settings/Deployment.h"
#include "core/settings/Region.h"
#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_shop.h"
#include "engine/device/Device.h"
#include "net/records/Guild.h"
#include "net/records/Inventory.h"
#include "net/records/Rifts.h"
#include "net/records/ServerEvents.h"
#include "net/records/Shop.h"
#include "net/requests/Goods.h"
#include "net/requests/Login.h"
#include "net/requests/QuestCount.h"
#include "net/requests/Requests.h"
#include "net/requests/Reward.h"
#include "net/requests/StorePrice.h"
#include "net/session/UserData.h"
#include "ui/overlays/Confirm.h"

using namespace PacketProtocol;
using NetworkModule::UserData;

namespace {
// Names the waiter. It is shown and hidden under this one string, so both calls have to use it.
constexpr const char* waiting = "SendPacket_ShopList";
constexpr std::int32_t guildMoney = 5, honour = 9;  // of a product's money_type
// The answer doesn't carry the type, so it is kept here from the request on. A second request
// before the first answer replaces it, and both answers then open the later shop.
_tagSHOPTYPE openShopType = _tagSHOPTYPE::NONE;     // with the answer

/// `isNew`: its goods have just come.
void OpenShop(_tagSHOPTYPE type, bool isNew) {
  const Value::List data{type, isNew};
  // The two guild shops are a popup over whatever is on screen, so nothing is closed for them. The
  // other types are a screen of their own, and popups and a battle scene have to go first.
  if (type == _tagSHOPTYPE::GUILDSHOP || type == _tagSHOPTYPE::GUILDMASTERSHOP)
    return Screens::PopUp("KxGamePopup_Guild_Shop", data);
  Screens::CloseAllPopUp();
  if (Screens::IsSceneActive("KxGamePlay02")) Screens::Screen("KxGameScreen02");
  Screens::AddScreen("KxGameScreen_Shop", data);
}
}  // namespace

// An empty list means the goods were not fetched yet. With NONE nothing is asked for, even if the
// list is empty, and the shop opens with what there is.
void Net::Open_ShopList(_tagSHOPTYPE _openShopType) {
  if (_openShopType != _tagSHOPTYPE::NONE && UserData::lShopDatas->Datas.empty())
    SendPacket_ShopList(_openShopType);
  else
    OpenShop(_openShopType, false);
}

void Net::OfferShop(_tagSHOPTYPE type, const std::string& question) {
  constexpr std::int32_t tooLittleSilver = 21185, tooFewCrystals = 21236;
  // Only SILVER has its own text. Every other type falls back to the one about crystals, so a
  // caller offering a different shop should bring its own question.
  const std::int32_t usual = type == _tagSHOPTYPE::SILVER ? tooLittleSilver : tooFewCrystals;
  Dialogs::Confirm(question.empty() ? ResManagerMessage::GetMsg(usual) : question, [type] { Open_ShopList(type); });
}

void Net::SendPacket_ShopList(_tagSHOPTYPE _openShopType) {
  constexpr std::int32_t all = 0;
  // Set before sending, because OnResponse_ShopList decides by it whether to open a shop or only
  // to tell that the list came.
  openShopType = _openShopType;
  // The waiter comes up only if the request left; otherwise no answer would take it down.
  if (Send(CI_ShopList, GetPlatform(), all)) Dialogs::ShowSceneAnimWaiter(true, waiting, true, nullptr);
}

void Net::SendPacket_ItemBuy(std::int32_t nShopID, std::int32_t nBuyAmount) {
  // Ids of zero or less are dropped without a message. The amount goes out unchecked.
  if (nShopID > 0) Send(CI_ItemBuy, nShopID, nBuyAmount);
}

void Net::OpenShopTerm() {
  if (UtilFunction::Region_Server() == "kr")
    Device::OpenBrowser(DeploymentValue("Pages", "Portal") + "/mobile/policies/tos/merge#tos17");
}

// --- Bought for a time

namespace {
bool IsRunning(std::int32_t itemID) {
  const Ptr<InventoryData> held = UserData::dInventoryDatas->GetDataByItemID(itemID);
  // The comparison is strict: an item with ExpireTime 1000 still runs at second 999 and is over at
  // 1000.
  return held && held->ExpireTime > UtilFunction::GetNowGmTimeSecond();
}
}  // namespace

bool Net::isMonthlyItem() { return IsRunning(900500) || IsRunning(900501); }

// Bonuses are added, not multiplied. Each source holds a full percentage, of which only the part
// above 100 counts: a booster of 150 and an event of 200 give 100 + 50 + 100 = 250, returned as
// 2.5.
float Net::GetExpBoosterRatio() {
  std::int32_t percent = 100;
  for (const std::int32_t booster : {900600, 900604, 900605}) {
    const auto item = DataItem_Item::Instance()->GetResource(booster);
    if (item && IsRunning(booster)) percent += item->excelData.system_efx_param[1] - 100;
  }
  if (const Ptr<GMEventData> event = UserData::lGMEventDatas->GetData(_tagGMEVENT_TYPE::HERO_EXP))
    percent = Saturated(std::int64_t{percent} + event->nValue1 - 100);
  return static_cast<float>(percent) / 100;
}

// --- Goods

Ptr<InventoryData> Net::TakeGoods(InPacket& iPacket, const DataItem_shopRow& product) {
  // Emptied first, so that after a hero or an unreadable reward the record of the previous
  // purchase doesn't remain as the last one. In both cases the caller gets null.
  UserData::m_LastUseInventoryData = Make<InventoryData>();
  const Reward goods = ReadReward(iPacket, product.excelData.ItemIndex);
  if (!goods.item || goods.isHero) return {};
  // Looks up the base data before the entry is handed out, since OfferUse decides by itemBaseData.
  goods.entry->FindBaseData();
  UserData::m_LastUseInventoryData = goods.entry;
  return goods.entry;
}

namespace {
void OfferUse(const Ptr<InventoryData>& goods, std::int32_t shopID) {
  constexpr std::int32_t useNow = 21240, keptInBag = 21241;
  const auto use = [goods, shopID] { Upward().OpenUseItemPopup(goods, shopID); };
  // Only a Cash_package asks first, and a refusal leaves it in the bag with a toast. Everything
  // else, also an item without base data, goes straight to the use popup.
  if (!goods->itemBaseData || goods->itemBaseData->excelData.system_efx != "Cash_package") return use();
  Dialogs::Confirm(ResManagerMessage::GetMsg(useNow), use, [] { Dialogs::ShowToast(keptInBag); });
}
}  // namespace

void Net::ShowGoods(const Ptr<InventoryData>& goods, std::int32_t nShopID, Value text, std::function<void()> closed) {
  // The caller's callback runs before the offer to use the goods, so listeners hear of the
  // purchase before the next popup opens. Goods may be null, for example after buying a hero; then
  // only the callback runs.
  Screens::PopUp("KxGamePopup_ItemBuySuccess", std::move(text), {}, [goods, nShopID, closed = std::move(closed)] {
    if (closed) closed();
    if (goods) OfferUse(goods, nShopID);
  });
}

void Net::TakeOpenedRift(const Ptr<RiftDungeonData>& rift) {
  UserData::lRiftDungeonDatas->SetData(rift);
  RiftDungeonData& found = *UserData::m_sFindRiftDungeonData;
  found.FinderCSN = rift->FinderCSN;
  found.FinderName = rift->FinderName;
  found.RunoutTime = rift->RunoutTime;
  found.AreaIndex = found.RID = 0;  // it is shown here, and not once more
  constexpr bool isOpen = true, isToldInChat = true, isByItem = true;
  Screens::PopUp("KxGamePopup_OpenRiftDungeon",
                 Value::List{rift->AreaIndex, rift->FinderCSN, rift->FinderName, rift->RID, rift->RunoutTime, isOpen,
                             isToldInChat, isByItem, nullptr});
}

// --- Answers

namespace {
void OnResponse_ShopList(InPacket& iPacket) {
  // Taken down before the result is checked, so that a refused request doesn't leave the waiter on
  // screen.
  Dialogs::ShowSceneAnimWaiter(false, waiting, true, nullptr);
  if (Net::ReadResult(iPacket) != 0) return;
  iPacket(*UserData::lShopDatas);
  Net::GetStorePrice();
  if (openShopType == _tagSHOPTYPE::NONE) return Net::Answered(IC_ShopList);
  OpenShop(openShopType, true);
}

void TellBought(std::int32_t shopID) { Net::Answered(IC_ItemBuy, shopID, {0}); }

/// The guild pays for a rift that is open to all its members.
void OnRiftBought(InPacket& iPacket, std::int32_t shopID) {
  GuildData& guild = *UserData::sGuildData;
  // Both the purchase count and the price are booked on the guild, not on the player as in
  // OnThingBought.
  guild.dShopBuyDatas->SetData(Net::Read<ShopBuyData>(iPacket));
  guild.UseGuildMoney(*Net::Read<InventoryData>(iPacket));
  const Ptr<RiftDungeonData> rift = Net::Read<RiftDungeonData>(iPacket);
  guild.GuildRiftRunoutTime = rift->RunoutTime;

  Net::TakeOpenedRift(rift);
  TellBought(shopID);
}

void OnThingBought(InPacket& iPacket, const DataItem_shopRow& product) {
  constexpr std::int32_t bought = 20154, exchanged = 21641, exchangeItem = 909000, skillFairy = 203;
  const stDataItem_shop& row = product.excelData;
  UserData::dShopBuyDatas->SetData(Net::Read<ShopBuyData>(iPacket));
  const Ptr<InventoryData> price = Net::Read<InventoryData>(iPacket);
  UserData::dInventoryDatas->UseData(*price);
  const Ptr<InventoryData> goods = Net::TakeGoods(iPacket, product);
  // The same product counts for this quest only when its row is priced in honour.
  if (row.ID == skillFairy && row.money_type == honour)
    Net::CountQuest(_tagQUESTCATEGORY::BUY_SKILLFAIRY_BY_HONORPOINT);
  if (_tagSHOPTYPE(row.Type) == _tagSHOPTYPE::SECRETSHOP) Net::CountQuest(_tagQUESTCATEGORY::BUY_ITEM_SECRETSHOP);
  Net::ShowGoods(goods, row.ID, ResManagerMessage::GetMsg(price->ItemID == exchangeItem ? exchanged : bought),
                 [id = row.ID] { TellBought(id); });
}

void OnResponseItemBuy(InPacket& iPacket) {
  if (Net::ReadResult(iPacket) != 0) return;
  // The product id comes first and decides how the rest is read. If the product or its item is not
  // in the tables, nothing further is read or booked.
  const auto product = DataItem_shop::Instance()->GetResource(iPacket.Decode4());
  const auto item = product ? DataItem_Item::Instance()->GetResource(product->excelData.ItemIndex) : nullptr;
  if (!item) return;
  if (product->excelData.money_type != guildMoney)
    OnThingBought(iPacket, *product);
  else if (item->excelData.system_efx == "Cash_rift_open")
    OnRiftBought(iPacket, product->excelData.ID);
}

void InitPacket_ShopList() {
  openShopType = _tagSHOPTYPE::NONE;
  Net::isPurchaseInShop = false;
  Net::autoWarCnt = 0;
  Net::AddPacketHandlers({{IC_ShopList, OnResponse_ShopList}, {IC_ItemBuy, OnResponseItemBuy}});
}
// The only way to InitPacket_ShopList, which is local to this file: the object is made during
// static initialisation and hands the function over.
const Net::Family shopListFamily(Net::Family::ShopList, InitPacket_ShopList);
}  // namespace
