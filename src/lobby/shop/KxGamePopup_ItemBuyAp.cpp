/*
 * Offers two ways to refill action points and hands over to the popup that carries them out.
 * Enabling it scans the mail and the bag to decide whether the mail button can be pressed, and
 * asks Offer which currency icon to show. Each button closes this popup before anything else
 * opens.
 */
#include "data/item/DataItem_shop.h"
#include "data/resources/ResManager.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "events/common/PageParts.h"
#include "lobby/shop/ShopRules.h"
#include "net/records/Inventory.h"
#include "net/records/Mail.h"
#include "net/records/Shop.h"
#include "net/requests/ShopList.h"
#include "net/session/UserData.h"
#include "ui/stack/RvController.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;

/// Action points have run out: buy some, or take those that wait in the mail and the bag.
class KxGamePopup_ItemBuyAp : public RvController {
 public:
  void OnEnable() override {
    RvController::OnEnable();
    UtilFunction::SetUI_ButtonInteractable(m_MailButton, HasStoredPoints());
    UtilFunction::SetUI_ImageEnabled(m_buyIcon,
                                     ResManager::GetResSprite(Offer() == forFriendPoints ? "i_frindpoint" : "i_cache"));
  }
  void Describe(Fields& f) override {
    RvController::Describe(f);
    FIELDS(f, m_MailButton, m_buyIcon);
    CALLS(f, OnButtonBuy, OnButtonMail, OnButtonClose);
  }

 private:
  static constexpr std::int32_t forCrystals = 1, forFriendPoints = 26;  // products

  static bool HasStoredPoints() {
    constexpr auto points = std::int32_t(_tagITEMID::AP);
    for (const Ptr<MailData>& mail : UserData::lMailDatas->Datas)
      if (mail->ItemID == points && mail->ItemAmount > 0) return true;
    // In the bag, points are recognised by the item's effect: its name must match and its third
    // parameter must be the action point ID. Entries without base data are passed over.
    for (const auto& [serial, held] : UserData::dInventoryDatas->Datas)
      if (const auto& item = held->itemBaseData;
          item && item->excelData.system_efx == "Cash_resource" && item->excelData.system_efx_param[2] == points)
        return true;
    return false;
  }
  static std::int32_t Offer() {
    const auto row = DataItem_shop::Instance()->GetResource(forFriendPoints);
    // Friend points are preferred while the period's limit and the balance allow it. With a limit
    // of 5 and a price of 100, 4 bought and 120 points give the friend offer; 5 bought, or 90
    // points, give the crystal one.
    const bool applies = row && ShopRules::Bought(forFriendPoints) < row->excelData.periodlimit_piece &&
                         UserData::myUserInfo->MyPoint_Friend() >= row->excelData.price;
    return applies ? forFriendPoints : forCrystals;
  }
  void OnButtonBuy() {
    CloseThis();
    // Set before the next popup opens, because cancelling there sets it back to true.
    Net::isPurchaseInShop = false;
    // Offer is asked again here, so the product follows the balance at the tap, not the icon drawn
    // earlier.
    Screens::PopUp("KxGamePopup_ItemBuy", PageParts::Product(Offer()));
  }
  void OnButtonMail() {
    CloseThis();
    Screens::PopUp("KxGamePopup_ItemAPList");
  }
  void OnButtonClose() { CloseThis(); }

  Ref<Button> m_MailButton;
  Ref<Image> m_buyIcon;
};
REGISTER_COMPONENT(KxGamePopup_ItemBuyAp);
