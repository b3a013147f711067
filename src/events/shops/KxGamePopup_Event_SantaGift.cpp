/*
 * Sells gift boxes on a page where each card shows a box, its price and what it may hold. Draw
 * walks the cards and m_aShopID side by side, and DrawBox fills a card from the shop row, the
 * purchase record and the money held. OnBuyButton uses its number as an index into the same ID
 * list. Cards, IDs and button numbers therefore have to keep one order, or a button would buy
 * another card's box.
 */
#include <vector>

#include "cards/item/SlotItemCard.h"
#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_Itemdrop.h"
#include "data/item/DataItem_shop.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "events/common/EventPage.h"
#include "events/common/PageParts.h"
#include "net/records/Inventory.h"
#include "net/records/Shop.h"
#include "net/requests/ShopList.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ButtonInteractable, UtilFunction::SetUI_Text, UtilFunction::SetUI_TextNumber;

/// Boxes for the money of the rifts, each above what it may hold.
class KxGamePopup_Event_SantaGift : public EventPage {
 public:
  struct ShopCardRow {
    Ref<Text> RemainBuyText, PriceText;
    Ref<SlotItemCard> slotItemCard;
    Ref<Button> BuyButton;
    Ref<Object> RewardItemPanel;
    void Describe(Fields& f) { FIELDS(f, RemainBuyText, PriceText, slotItemCard, BuyButton, RewardItemPanel); }
  };
  void Describe(Fields& f) override {
    EventPage::Describe(f);
    FIELDS(f, m_CardRow, m_aShopID, m_MoneyAmountText, m_RewardSlotItemCard);
    CALLS(f, OnBuyButton);
  }

 private:
  void Draw() override {
    constexpr std::int32_t youHave = 21069;
    // Ends up with the amount for the last product found, which the text below the loop shows.
    // That fits as long as all boxes cost the same kind of money. Without any product it stays 0.
    std::int32_t held = 0;
    // Stops at the shorter list, so a card without an ID is not drawn.
    for (std::size_t i = 0; i < m_CardRow.size() && i < m_aShopID.size(); ++i) {
      const auto product = DataItem_shop::Instance()->GetResource(m_aShopID[i]);
      if (!product) continue;
      held = InventoryDatas::GetAmountByItemID(product->excelData.money_type);
      DrawBox(m_CardRow[i], product->excelData, held);
    }
    SetUI_Text(m_MoneyAmountText, ResManagerMessage::GetMsg(youHave, held));
  }
  void DrawBox(const ShopCardRow& card, const stDataItem_shop& product, std::int32_t held) {
    constexpr std::int32_t shownContents = 4;
    const Ptr<ShopBuyData> record = UserData::dShopBuyDatas->GetData(product.ID);
    // No record means that none was bought yet.
    const std::int32_t bought = record ? record->nBuyAmount : 0;
    SetUI_Text(card.RemainBuyText, Format("{0}/{1}", bought, product.periodlimit_piece));
    SetUI_TextNumber(card.PriceText, product.price);
    // With a limit of 5, a price of 30 and 2 bought, 30 held enables the button; 29 held or 5
    // bought disables it.
    SetUI_ButtonInteractable(card.BuyButton, bought < product.periodlimit_piece && held >= product.price);
    // Stands before the return below, so a box with an unknown item shows no contents left from an
    // earlier draw.
    card.RewardItemPanel->DestroyChildren();
    if (!PageParts::ShowItem(card.slotItemCard, product.ItemIndex)) return;
    // Relies on the return above: the row is used without a test, so ShowItem must have accepted
    // the item first. The value read is the group that the contents are looked up in.
    const std::int32_t group = DataItem_Item::Instance()->GetResource(product.ItemIndex)->excelData.system_efx_param[1];
    // Tries numbers 1 to 4 of the group. A number without a row, or with an unknown item, is
    // skipped and adds no card, while later numbers are still tried.
    for (std::int32_t number = 1; number <= shownContents; ++number)
      if (const auto drop = DataItem_Itemdrop::Instance()->GetResource(number, group);
          drop && DataItem_Item::Instance()->GetResource(drop->excelData.reward_itemidx))
        PageParts::ShowItem(PageParts::AddCard<SlotItemCard>(card.RewardItemPanel, m_RewardSlotItemCard),
                            drop->excelData.reward_itemidx, drop->excelData.itemcount);
  }
  void OnBuyButton(std::size_t num) {
    // Each press buys one box; a number past the list sends nothing.
    if (num < m_aShopID.size()) Net::SendPacket_ItemBuy(m_aShopID[num], 1);
  }

  std::vector<ShopCardRow> m_CardRow;
  std::vector<std::int32_t> m_aShopID;  // of each card
  Ref<Text> m_MoneyAmountText;
  Ref<Object> m_RewardSlotItemCard;
};
REGISTER_COMPONENT(KxGamePopup_Event_SantaGift);
