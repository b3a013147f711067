/*
 * Shows a costume on its hero model with price and markers, and sends the order for one piece.
 * OnSet resets the state, completes the product's table data if needed and draws; DrawItem goes
 * from the product to its item and from there to the costume, stopping where a record is missing.
 * A player who can't pay is asked whether to see the costume packages instead. The popup then
 * stays open, since only a placed order or cancelling closes it here.
 */
#include "cards/shop/SlotShopCard.h"
#include "data/hero/DataHero_Costume.h"
#include "data/item/DataItem_shop.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ModelView.h"
#include "engine/widgets/Text.h"
#include "events/common/PageParts.h"
#include "modes/versus/Showing.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/Shop.h"
#include "net/requests/ShopList.h"
#include "net/requests/events/EventPages.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"
#include "ui/overlays/Confirm.h"
#include "ui/stack/PayloadReader.h"
#include "ui/stack/RvController.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text, UtilFunction::SetUI_TextNumber;

/// The question before a costume is bought. Payload: the product.
class KxGamePopup_ItemBuyCostume : public RvController {
 public:
  void OnSet(const Value& data) override {
    RvController::OnSet(data);
    m_ShopData = {};
    isBought_ = false;
    PayloadReader(this, data)(m_ShopData);
    // The payload may bring a product without its table row. The lookup can still leave it empty,
    // so the row is tested again before drawing, and once more in OnButtonBuy.
    if (m_ShopData && !m_ShopData->sShopBase) m_ShopData->FindBaseData();
    if (m_ShopData && m_ShopData->sShopBase) DrawItem(m_ShopData->sShopBase->excelData);
  }
  void Describe(Fields& f) override {
    RvController::Describe(f);
    FIELDS(f, m_ItemName, m_ItemDesc, m_NotOwnedText, m_Price, m_MoneyIcon, m_HotMarker, m_NewMarker, m_CostumeGrade,
           m_Hero3DObject);
    CALLS(f, OnButtonBuy, OnButtonCancel);
  }

 private:
  void DrawItem(const stDataItem_shop& product) {
    Versus::ShowItemIcon(m_MoneyIcon, product.money_type);
    SetUI_TextNumber(m_Price, product.price);
    SetUI_ActiveSelf(m_HotMarker, product.effect_marker == SlotShopCard::Hot);
    SetUI_ActiveSelf(m_NewMarker, product.effect_marker == SlotShopCard::Fresh);
    const auto item = DataItem_Item::Instance()->GetResource(product.ItemIndex);
    if (!item) return;
    // Texts of the shop row take precedence; the item's own serve only where those are empty.
    SetUI_Text(m_ItemName, product.name.empty() ? item->excelData.name : product.name);
    SetUI_Text(m_ItemDesc, product.shop_desc.empty() ? item->excelData.desc : product.shop_desc);
    // The item's second effect parameter is the key of its costume row. Without such a row the
    // popup still shows price and texts, but leaves the model view alone.
    if (const auto costume = DataHero_Costume::Instance()->GetResource(item->excelData.system_efx_param[1]))
      DrawCostume(costume->excelData);
  }
  void DrawCostume(const stResData_Costume& costume) {
    // Tells the player that the costume's hero isn't owned yet. It is only a notice: OnButtonBuy
    // doesn't check for the hero.
    SetUI_ActiveSelf(m_NotOwnedText, !UserData::dHeroDatas->GetDataByHeroID(costume.basehero));
    UtilFunction::SetUI_ImageEnabled(m_CostumeGrade, SlotShopCard::GradeMark(costume.costume_grade));
    Object* const model = costume.heroPrefab.empty() ? nullptr : ResManager::GetResPrefab(costume.heroPrefab);
    m_Hero3DObject->SetTemplate(model);
    // Without a model the view is switched off and cleaned up, so the costume of an earlier
    // opening doesn't remain in view.
    UtilFunction::SetUIObject3d_ActiveSelfAndCleanup(m_Hero3DObject, model != nullptr);
  }
  static void OfferCostumePack(std::int32_t currency) {
    constexpr std::int32_t tooLittle = 20395;
    Dialogs::Confirm(ResManagerMessage::GetMsg(tooLittle, PageParts::ItemName(currency)), [] {
      // The tab is chosen before the popup is opened, so the selection is already in place when it
      // starts.
      Selection::selectPackageTab = std::int32_t(_tagEVENT_TYPE::EVENT_COSTUME_PACK);
      Screens::PopUp("KxGamePopup_Package");
    });
  }
  void OnButtonBuy() {
    if (isBought_ || !m_ShopData || !m_ShopData->sShopBase) return;
    const stDataItem_shop& product = m_ShopData->sShopBase->excelData;
    // One price is enough to compare, because exactly one piece is ordered below. Holding 300 at a
    // price of 300 suffices; with 299 the offer appears, and isBought_ stays false so that the
    // player can try again.
    if (InventoryDatas::GetAmountByItemID(product.money_type) < product.price)
      return OfferCostumePack(product.money_type);
    isBought_ = true;
    CloseThis();
    // product refers into m_ShopData, which therefore has to stay alive through CloseThis.
    Net::SendPacket_ItemBuy(product.ID, 1);
  }
  void OnButtonCancel() { CloseThis(); }

  Ref<Text> m_ItemName, m_ItemDesc, m_Price;
  Ref<Object> m_NotOwnedText, m_HotMarker, m_NewMarker;
  Ref<Image> m_MoneyIcon, m_CostumeGrade;
  Ref<ModelView> m_Hero3DObject;
  Ptr<ShopData> m_ShopData;
  bool isBought_ = false;  // a second tap while it closes buys nothing
};
REGISTER_COMPONENT(KxGamePopup_ItemBuyCostume);
