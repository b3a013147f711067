/*
 * Works out what one package has to tell, from its row in the shop table and the number already
 * bought, and writes it into the card. The page is in charge: it checks Product first, draws the
 * contents, then calls Show with a limit text and a sale state that it may have settled itself.
 * Contents, Remaining, Limit and Show read the row unchecked, so they must not be called while
 * Product is null.
 */
#include "lobby/shop/PackageOffer.h"
#include "cards/shop/StorePriceText.h"
#include "data/item/DataItem_shop.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "events/common/PageParts.h"
#include "net/records/Shop.h"

REGISTER_COMPONENT(PackageOffer);

void PackageOffer::Describe(Fields& f) {
  FIELDS(f, ShopID, NameText, LimitText, PriceText, BuyButton);
  CALLS(f, OnButtonBuyItem);
}

const stDataItem_shop* PackageOffer::Product() const {
  const auto row = DataItem_shop::Instance()->GetResource(ShopID);
  return row ? &row->excelData : nullptr;
}

std::vector<ShopRules::Content> PackageOffer::Contents() const {
  const auto item = DataItem_Item::Instance()->GetResource(Product()->ItemIndex);
  return item ? ShopRules::ContentsOf(item->excelData) : std::vector<ShopRules::Content>{};
}

std::int32_t PackageOffer::Remaining() const {
  // A limit of 3 with 1 bought leaves 2. More bought than allowed gives 0, not a negative number.
  return std::max(Product()->periodlimit_piece - ShopRules::Bought(ShopID), 0);
}

std::string PackageOffer::Limit() const {
  constexpr std::int32_t perMonth = 20952, perWeek = 20953, leftOfAll = 20954;
  const std::int32_t days = Product()->periodlimit_day, most = Product()->periodlimit_piece;
  // A limit without a period counts for good. Any other period, or no limit at all, yields 0 and
  // so an empty text.
  const std::int32_t message = days == ShopRules::week    ? perWeek
                               : days == ShopRules::month ? perMonth
                               : days <= 0 && most > 0    ? leftOfAll
                                                          : 0;
  return message ? ResManagerMessage::GetMsg(message, most, Remaining(), most) : "";
}

void PackageOffer::Show(const std::string& limit, bool isOnSale) const {
  constexpr std::int32_t soldOut = 20947;
  UtilFunction::SetUI_Text(NameText, PageParts::ItemName(Product()->ItemIndex));
  UtilFunction::SetUI_Text(LimitText, limit);
  UtilFunction::SetUI_ButtonInteractable(BuyButton, isOnSale);
  if (isOnSale) return StorePriceText::Show(PriceText, ShopID);
  StorePriceText::Replace(PriceText, ResManagerMessage::GetMsg(soldOut));
  LimitText->SetColor({1, 1, 1, 1});
}

void PackageOffer::OnButtonBuyItem() {
  // A click is dropped if the shop table lacks the package.
  if (Product()) PageParts::AskToBuy(ShopID);
}
