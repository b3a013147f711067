/*
 * Shows a product with its price and contents, lets the player choose an amount and places the
 * order. OnSet resets the state, reads the payload and draws; DrawItem stops at the first missing
 * record, so the amount controls appear only at its very end. The amount buttons all pass through
 * SetAmount, which keeps the number in range and the price in step. Buying checks product, earlier
 * tap, room and money in that order, closes the popup, and then goes to the store or sends a
 * packet, depending on the currency.
 */
#include "cards/item/SlotPackageCard.h"
#include "cards/shop/SlotShopCard.h"
#include "cards/shop/StorePriceText.h"
#include "data/general/DataMain_Config.h"
#include "data/item/DataItem_shop.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "events/common/PageParts.h"
#include "events/pass/SeasonPass.h"
#include "lobby/shop/ShopRules.h"
#include "modes/versus/Showing.h"
#include "net/records/Inventory.h"
#include "net/records/Shop.h"
#include "net/requests/Purchase.h"
#include "net/requests/ShopList.h"
#include "net/requests/StorePrice.h"
#include "net/session/UserData.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/PayloadReader.h"
#include "ui/stack/RvController.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::GetNumberComma, UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text,
    UtilFunction::SetUI_TextNumber;

/// The question before a product is bought, and how many of it. Payload: the product, and whether a shop or page
/// opens it, not a shortcut.
class KxGamePopup_ItemBuy : public RvController {
 public:
  void OnSet(const Value& data) override {
    RvController::OnSet(data);
    // Everything from an earlier opening is reset before reading, so neither an old amount nor a
    // set isBought_ carries over to the next product.
    m_ShopData = {};
    isDirectOpen = isBought_ = false;
    n_BuyAmount = n_BuyMaxAmount = 1;
    PayloadReader(this, data)(m_ShopData)(isDirectOpen);
    DrawItem();
  }
  void Describe(Fields& f) override {
    RvController::Describe(f);
    FIELDS(f, m_SlotShopCard, m_Amount, m_Price, m_MoneyIcon);
    // Layouts may lack these fields, which is why DrawItem tests m_ItemList and m_ScrollPanel
    // before it uses them.
    f.optional("m_SlotPackageCard", m_SlotPackageCard).optional("m_ItemList", m_ItemList);
    f.optional("m_ShopDesc", m_ShopDesc);
    f.optional("m_ScrollPanel", m_ScrollPanel).optional("m_BuyAmountText", m_BuyAmountText);
    CALLS(f, OnButtonBuy, OnButtonCancel, OnButtonPrevMin, OnButtonPrev, OnButtonNext, OnButtonMax);
  }

 private:
  const stDataItem_shop* Product() const {
    return m_ShopData && m_ShopData->sShopBase ? &m_ShopData->sShopBase->excelData : nullptr;
  }
  // Widened before multiplying: 50,000 times 100,000 is 5,000,000,000, too much for 32 bits.
  // Callers must have made sure that Product() isn't null.
  std::int64_t TotalPrice() const { return std::int64_t{Product()->price} * n_BuyAmount; }

  void DrawItem() {
    m_SlotShopCard->SetCardData(m_ShopData);
    m_SlotShopCard->ShowGoodsOnly();
    // Hidden first, so each early return below leaves the popup without amount controls.
    SetUI_ActiveSelf(m_ScrollPanel, false);
    const stDataItem_shop* const product = Product();
    if (!product) return;
    DrawPrice(*product);
    // A single piece shows no number. 1000 pieces without a bonus give "1,000", and with a bonus
    // of 200 "1,000 + 200".
    SetUI_Text(m_Amount, product->Count <= 1 ? ""
                         : product->bonus_count < 1
                             ? GetNumberComma(product->Count)
                             : Format("{0:#,0} + {1:#,0}", product->Count, product->bonus_count));
    const auto item = DataItem_Item::Instance()->GetResource(product->ItemIndex);
    if (!item) return;
    SetUI_Text(m_ShopDesc, product->shop_desc.empty() ? item->excelData.desc : product->shop_desc);
    if (m_ItemList) DrawContents(item->excelData);
    if (!m_ScrollPanel || !ShopRules::HasQuantity(*product, item->excelData)) return;
    // The maximum must be known before SetAmount, which clamps against it.
    n_BuyMaxAmount = ShopRules::MaxQuantity(*m_ShopData);
    SetAmount(1);
    SetUI_ActiveSelf(m_ScrollPanel, true);
  }
  void DrawPrice(const stDataItem_shop& product) {
    const bool isForMoney = product.money_type == SlotShopCard::RealMoney;
    SetUI_ActiveSelf(m_MoneyIcon, !isForMoney);
    if (isForMoney) {
      // The store's price is requested only while none is held for this product. Real money needs
      // no currency icon, so this branch ends before one is chosen.
      if (!Net::m_dStorePrice.Has(m_ShopData->ProductID)) Net::GetStorePrice();
      return StorePriceText::Show(m_Price, product.ID);
    }
    Versus::ShowItemIcon(m_MoneyIcon, product.money_type);
    StorePriceText::Replace(m_Price, GetNumberComma(product.price));
  }
  void DrawContents(const stDataItem_Item& goods) {
    // Old cards go first; otherwise a second product's contents would be added to those of the
    // first.
    m_ItemList->DestroyChildren();
    for (const auto& [item, amount] : ShopRules::ContentsOf(goods))
      PageParts::AddCard<SlotPackageCard>(m_ItemList, m_SlotPackageCard)->SetCardData(item->excelData.index, amount, 0);
  }
  void SetAmount(std::int32_t amount) {
    // The buttons may ask for any number and rely on this clamp: 6 - 10 = -4 becomes 1, and with a
    // maximum of 25 the step to 26 stays at 25.
    n_BuyAmount = std::clamp(amount, 1, n_BuyMaxAmount);
    SetUI_Text(m_BuyAmountText, std::to_string(n_BuyAmount));
    SetUI_TextNumber(m_Price, TotalPrice());
  }

  /// Both tell the player why not.
  bool HasRoomFor(_tagITEMID goods) const {
    constexpr std::int32_t apIsFull = 20535, ticketsAreFull = 20894, highestLevel = 22262;
    const UserData::UserInfo& me = *UserData::myUserInfo;
    if (goods == _tagITEMID::AP && me.MyPoint_AP() >= DataMain_Config::GetConfigInt("c_buy_ap_max_limit")) {
      // The callback keeps the scene's name and not this popup, so it doesn't depend on the object
      // still being there when the message is closed.
      Dialogs::ShowMessage(apIsFull, [scene = object->Name()] {
        Net::isPurchaseInShop = true;
        Screens::CheckSceneClose(scene);
      });
      return false;
    }
    // The season pass offers it until its gauge has risen to the top.
    if (std::int32_t(goods) == SeasonPass::passExp && SeasonPass::IsAtTop()) {
      Dialogs::ShowMessage(highestLevel);
      return false;
    }
    // The configured limit is read only for arena tickets. Holding exactly the limit already
    // counts as full.
    const bool isFull = goods == _tagITEMID::ARENA_TICKET &&
                        me.MyPoint_ArenaTicket() >= DataMain_Config::GetConfigInt("c_arena_max_ticket");
    if (isFull) Dialogs::ShowMessage(ticketsAreFull);
    return !isFull;
  }
  bool CanPay(const stDataItem_shop& product) const {
    // Real money can't be checked against anything the account holds, so it passes here and is
    // left to the store.
    if (product.money_type == SlotShopCard::RealMoney) return true;
    // Guild coins are kept in the user record, the other currencies in the inventory.
    if (product.money_type == SlotShopCard::GuildCoins
            ? UserData::myUserInfo->MyPoint_Conquest() >= product.price
            : InventoryDatas::GetAmountByItemID(product.money_type) >= TotalPrice())
      return true;
    // Opened from a shop or page, the popup only says that the money is short; opened by a
    // shortcut, it offers a way to get more of the currency.
    if (!isDirectOpen)
      Dialogs::ShowMessage(ShopRules::cannotAfford);
    else
      ShopRules::OfferMore(product.money_type);
    return false;
  }

  void OnButtonBuy() {
    const stDataItem_shop* const product = Product();
    // The order matters: HasRoomFor and CanPay may open a message, so they run only for a real
    // product and a first tap, and at most one of them reports.
    if (!product || isBought_ || !HasRoomFor(_tagITEMID(product->ItemIndex)) || !CanPay(*product)) return;
    // Set only after all checks have passed, so a refused attempt can be repeated. The product is
    // still read after CloseThis, so m_ShopData has to outlive that call.
    isBought_ = true;
    CloseThis();
    if (product->money_type == SlotShopCard::RealMoney)
      Net::Purchase(m_ShopData->ProductID, product->ID);
    else
      Net::SendPacket_ItemBuy(product->ID, n_BuyAmount);
  }
  void OnButtonCancel() {
    Net::isPurchaseInShop = true;
    CloseThis();
  }
  void OnButtonPrevMin() { SetAmount(n_BuyAmount - 10); }
  void OnButtonPrev() { SetAmount(n_BuyAmount - 1); }
  void OnButtonNext() { SetAmount(n_BuyAmount + 1); }
  void OnButtonMax() { SetAmount(n_BuyMaxAmount); }

  Ref<SlotShopCard> m_SlotShopCard;
  Ref<Text> m_Amount, m_Price, m_ShopDesc, m_BuyAmountText;
  Ref<Image> m_MoneyIcon;
  Ref<Object> m_SlotPackageCard, m_ItemList, m_ScrollPanel;
  Ptr<ShopData> m_ShopData;
  std::int32_t n_BuyAmount = 1, n_BuyMaxAmount = 1;
  bool isDirectOpen = false;
  bool isBought_ = false;  // a second tap while it closes buys nothing
};
REGISTER_COMPONENT(KxGamePopup_ItemBuy);

/// The same with the list of what is inside. A scene's controller bears the scene's name.
class KxGamePopup_ItemBuyPackage : public KxGamePopup_ItemBuy {};
REGISTER_COMPONENT(KxGamePopup_ItemBuyPackage);
