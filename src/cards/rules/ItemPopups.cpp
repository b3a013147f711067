/*
 * Shows items that have come and leads items to be used to the right popup or request. Use enters
 * at OpenUseItemPopup, and UseItem then picks the next step by the system_efx of the item's row.
 * Popups that ask for a choice answer through the CallbackHandler functions, which send one piece
 * of UserData::m_LastUseInventoryData, so that has to be set before an answer comes. Rewards
 * follow one another because each call of DrawGetItems goes on from the callback of
 * Net::ShowDrawn. Rare items are announced in the chat by their summed amounts.
 */
#include "cards/rules/ItemPopups.h"

#include <algorithm>
#include <tuple>

#include "cards/rules/GameRules.h"
#include "core/Helpers.h"
#include "core/Upward.h"
#include "data/general/DataMain_Chat_JackpotNoti.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/item/DataItem_Item.h"
#include "net/records/Account.h"
#include "net/records/Chat.h"
#include "net/records/HeroShowData.h"
#include "net/records/RewardShowData.h"
#include "net/records/Shop.h"
#include "net/requests/Item.h"
#include "net/requests/Requests.h"
#include "net/requests/Reward.h"
#include "net/requests/ShopList.h"
#include "net/session/UserData.h"
#include "net/wire/NetworkChatManager.h"
#include "ui/overlays/Confirm.h"
#include "ui/overlays/OpTypedPopup.h"

using NetworkModule::UserData;

namespace {
std::string PopupText(std::int32_t id) { return ResManagerMessage::GetMsg(id); }

// --- Using things

void Tell(const std::string& text) {
  Screens::PopUp("OpTypedPopup", MakeDialog<OpTypedPopupMsg>(OpTypedPopupMsg::PopupStyle::OkCancel, text));
}

/// One of what is being used.
InventoryData OneOfUsed() {
  // A record of its own, so that setting Amount to 1 leaves the stored one alone.
  // m_LastUseInventoryData must not be null here.
  InventoryData one;
  one.ISN = UserData::m_LastUseInventoryData->ISN;
  one.ItemID = UserData::m_LastUseInventoryData->ItemID;
  one.Amount = 1;
  one.FindBaseData();
  return one;
}

void AskRuneType(std::int32_t title, std::int32_t text) {
  const Value::Callback chosen = [](const Value& type) { UtilFunction::CallbackHandlerSelectRuneType(type.Int()); };
  Screens::PopUp("KxGamePopup_SelectRuneType", Value::List{PopupText(title), PopupText(text), chosen});
}

// Needs itemBaseData, which OpenUseItemPopup has checked. An effect not named here goes on to
// OpenItemUsePopup, which tells the tickets apart.
void UseItem(const Ptr<InventoryData>& entry) {
  const std::string& effect = entry->itemBaseData->excelData.system_efx;
  if (effect == "Cash_package") return Net::SendPacket_ItemUse(*entry);
  if (effect == "Cash_rune_set_select") return AskRuneType(21532, 21533);
  if (effect == "Cash_Amplify_set_select") return AskRuneType(21795, 21797);
  if (effect == "Cash_Convert_set_select") return AskRuneType(21796, 21797);
  if (effect == "Cash_name_change") return UtilFunction::AskPlayerName(UtilFunction::CallbackHandlerChangeName);
  if (effect == "Cash_straight_promotion") return UtilFunction::OpenSelectHeroPopup(entry);
  UtilFunction::OpenItemUsePopup(entry);
}

/// The player bought action points for planned battles, and they still don't suffice: the next purchase.
void BuyMoreAP(std::int32_t nShopID) {
  constexpr std::int32_t crystals = 1, offers = 26;
  if (nShopID != crystals && nShopID != offers) return;
  // Must be set before the popup opens. While it is true, OpenUseItemPopup treats action points
  // like any other item and doesn't come back here; the crystal purchase sets it to false again.
  Net::isPurchaseInShop = nShopID == offers;
  if (nShopID == offers) return Screens::PopUp("KxGamePopup_ItemBuyAp");
  const auto product = Make<ShopData>();
  product->ShopID = crystals;
  product->FindBaseData();
  Screens::PopUp("KxGamePopup_ItemBuy", Value::List{product});
}

/// The best first.
auto OrderOf(const Ptr<HeroData>& hero) {
  // Tuples sort upwards, so grade and level are negated: 5 stars at level 10 gives (1, -5, -10,
  // ...) and stands before 4 stars at level 40 with (1, -4, -40, ...). HSN comes last and settles
  // ties. Both returns must yield the same tuple type, as the return type is deduced.
  const auto& row = hero->heroBaseData;
  if (!row) return std::tuple(0, 0, 0, 0, 0, 0, 0);
  return std::tuple(1, -hero->StarGrade, -hero->Level, row->excelData.elenemt, row->excelData.classtype,
                    row->excelData.id, hero->HSN);
}
}  // namespace

void UtilFunction::DrawGetItems(const Ptr<ListInventoryDatas>& lInventoryDatas) {
  if (!lInventoryDatas || lInventoryDatas->Datas.empty()) return;
  const Ptr<InventoryData> entry = lInventoryDatas->Datas.front();
  // The callback keeps the list and the entry, takes the entry out by value, not by position, and
  // calls again until the list is empty.
  Net::ShowDrawn(entry, [lInventoryDatas, entry] {
    std::erase(lInventoryDatas->Datas, entry);
    DrawGetItems(lInventoryDatas);
  });
}

void UtilFunction::DrawGetItems(const Ptr<ListInventoryDatas>& lInventoryDatas,
                                std::function<void(const Ptr<ListInventoryDatas>&)> finished, std::int32_t nFlow) {
  // A null list or a negative index ends without calling `finished`; an empty list calls it at
  // once. The list itself stays whole: with three items, indexes 0, 1 and 2 are shown and index 3
  // calls `finished`.
  if (!lInventoryDatas || nFlow < 0) return;
  if (static_cast<std::size_t>(nFlow) >= lInventoryDatas->Datas.size()) {
    if (finished) finished(lInventoryDatas);
    return;
  }
  Net::ShowDrawn(lInventoryDatas->Datas[static_cast<std::size_t>(nFlow)],
                 [lInventoryDatas, finished, nFlow] { DrawGetItems(lInventoryDatas, finished, nFlow + 1); });
}

void UtilFunction::DrawGetItemPopup(const Ptr<RewardShowData>& reward) {
  constexpr auto rune = static_cast<std::int32_t>(_tagITEMTYPE::RUNE),
                 normal = static_cast<std::int32_t>(_tagITEMTYPE::NORMAL);
  const Ptr<InventoryData> entry = reward ? reward->sInventoryData : nullptr;
  const auto item = entry ? DataItem_Item::Instance()->GetResource(entry->ItemID) : nullptr;
  // Covers a null reward, a reward without an item and an item the table doesn't know.
  if (!item) return;
  if (item->excelData.type == rune) return Screens::PopUp("KxGamePopup_GetRewardRuneItem", Value::List{entry->ISN});
  const Ptr<HeroData>& hero = reward->sHeroData;
  if (item->excelData.type == normal && hero && hero->HeroID > 0)
    return Screens::PopUp("KxGamePopup_HeroInfo_Detail02", Value::List{Make<HeroShowData>(hero)});
  // The popup gets a new record with the item alone, so nothing else of the reward reaches it.
  const auto shown = Make<RewardShowData>();
  shown->sInventoryData = entry;
  Screens::PopUp("KxGamePopup_GetItem", Value::List{shown});
}

namespace {
// Runs while the program's static objects are set up: the comma expression stores the function in
// Upward() and yields true. Code that includes just core/Upward.h can then open the use of an
// item.
const bool filled = (Upward().OpenUseItemPopup =
                         [](const Value& item, std::int32_t shopID) {
                           UtilFunction::OpenUseItemPopup(item.As<InventoryData>(), shopID);
                         },
                     true);
}  // namespace

void UtilFunction::OpenUseItemPopup(const Ptr<InventoryData>& sInventoryData, std::int32_t nShopID) {
  if (!sInventoryData || sInventoryData->ItemID < 1) return;
  sInventoryData->FindBaseData();
  // With 30 AP and an autoWarCnt of 50 the player is led to the next purchase instead. Once AP
  // reaches autoWarCnt, the item goes the usual way.
  if (sInventoryData->ItemID == static_cast<std::int32_t>(_tagITEMID::AP) && !Net::isPurchaseInShop &&
      UserData::sTicketData->AP < Net::autoWarCnt)
    return BuyMoreAP(nShopID);
  // Items without a row, or with an Inven other than 0, are passed over silently.
  if (sInventoryData->itemBaseData && sInventoryData->itemBaseData->excelData.Inven == 0) UseItem(sInventoryData);
}

void UtilFunction::OpenItemUsePopup(const Ptr<InventoryData>& sInventoryData) {
  constexpr std::int32_t use = 0, noSuchHero = 21019;
  const std::string& effect = sInventoryData->itemBaseData->excelData.system_efx;
  const bool isChoice = effect == "Cash_select" || effect == "Cash_select_hero" || effect == "Cash_exist_select_hero";
  // Cash_exist_random_hero shares the check for a fitting hero but leaves nothing to choose, so it
  // goes on to the popup for use, while the choices ask the server first.
  if ((isChoice || effect == "Cash_exist_random_hero") && !checkHadHero(sInventoryData->ItemID))
    return Tell(PopupText(noSuchHero));
  if (isChoice) return Net::SendPacket_HeroSelectScore(*sInventoryData);
  Screens::PopUp("KxGamePopup_ItemUse", Value::List{sInventoryData, use});
}

void UtilFunction::OpenSelectHeroPopup(const Ptr<InventoryData>& sInventoryData) {
  if (!sInventoryData) return;
  sInventoryData->FindBaseData();
  if (!sInventoryData->itemBaseData) return;
  // The popup hands back no more than an HSN, so the item has to be kept here for
  // CallbackHandlerSelectHero.
  UserData::m_LastUseInventoryData = sInventoryData;
  std::vector<Ptr<HeroData>> heroes;
  // system_efx_param[1] is the star grade to reach: with 5, a hero of 4 stars is offered and one
  // of 5 is not.
  for (const auto& [hsn, hero] : UserData::dHeroDatas->Datas)
    if (hero->StarGrade < sInventoryData->itemBaseData->excelData.system_efx_param[1] &&
        !IsExceptionHero(hero->heroBaseData, true, true, true))
      heroes.push_back(hero);
  std::ranges::stable_sort(heroes, {}, OrderOf);
  const Value::Callback chosen = [](const Value& hsn) { CallbackHandlerSelectHero(hsn.Int()); };
  Screens::PopUp("KxGamePopup_SelectHero",
                 Value::List{PopupText(21017), PopupText(21360), Value::List(heroes.begin(), heroes.end()), chosen});
}

void UtilFunction::CallbackHandlerSelectHero(std::int32_t nHSN) {
  constexpr std::int32_t askPromotion = 20923;
  Dialogs::Confirm(PopupText(askPromotion), [nHSN] {
    // The selection closes after the player has confirmed, not before, so declining leaves it open
    // for another hero.
    Screens::CheckSceneClose("KxGamePopup_SelectHero");
    Net::SendPacket_ItemSelect(OneOfUsed(), nHSN);
  });
}

void UtilFunction::CallbackHandlerSelectRuneType(std::int32_t nRuneType) {
  Net::SendPacket_ItemUseRuneSelect(OneOfUsed(), nRuneType);
}

void UtilFunction::CallbackHandlerChangeName(const std::string& sName) {
  // A name that CheckPlayerName refuses sends nothing.
  if (CheckPlayerName(sName)) Net::SendPacket_ItemUseChangeName(OneOfUsed(), sName);
}

void UtilFunction::SendGetRareItem(_tagChatItemGetType itemGetType,
                                   const std::vector<Ptr<ListInventoryDatas>>& rewards) {
  // Sums over all lists before the threshold is tested: amounts of 3 and 2 in two lists count as 5
  // and reach a jackpot_item_count of 5, which neither does alone. An item is also told once, not
  // once per entry.
  OrderedMap<std::int32_t, std::int32_t> sums;
  for (const Ptr<ListInventoryDatas>& list : rewards)
    for (const Ptr<InventoryData>& entry : list->Datas) sums[entry->ItemID] += entry->Amount;
  for (const auto& [itemID, amount] : sums) SendGetRareItem(itemGetType, itemID, amount);
}

void UtilFunction::SendGetRareItem(_tagChatItemGetType itemGetType, std::int32_t itemID, std::int32_t amount) {
  const auto jackpot = DataMain_Chat_JackpotNoti::Instance()->GetResource(itemID);
  NetworkChatManager* chat = NetworkChatManager::Instance();
  // Items without a row in the table are never announced, and without a chat manager nothing is
  // sent.
  if (!jackpot || amount < jackpot->excelData.jackpot_item_count || !chat) return;
  for (const _tagChatRoomType room : {_tagChatRoomType::Normal, _tagChatRoomType::Guild})
    chat->SendPacket_NoticeMessage(_tagChatType::ItemGet, room, static_cast<std::int32_t>(itemGetType), itemID, amount,
                                   "");
}
