/*
 * Helpers without state of their own that event pages share: countdowns, item cards, the way to a
 * purchase, gauges, number texts and scrolling. They look up session and tables at each call, and
 * where a record is missing the lookups answer with 0, false or an empty text instead of failing.
 */
#include "events/common/PageParts.h"

#include <algorithm>

#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "core/UtilEventManager.h"
#include "core/time/ServerTime.h"
#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_shop.h"
#include "engine/base/Format.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "net/records/ServerEvents.h"
#include "net/records/Shop.h"
#include "net/requests/Requests.h"
#include "net/session/Calendar.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

std::int32_t PageParts::EndOf(_tagGMEVENT_TYPE event) {
  const Ptr<GMEventData> running = UserData::lGMEventDatas->GetData(event);
  return running ? running->nEndDate : 0;
}

void PageParts::ShowCountdown(Text* text, std::int32_t endTime) {
  constexpr Color soon{245 / 255.f, 75 / 255.f, 105 / 255.f, 1};
  const std::int64_t left = UtilFunction::GetRemainTime(endTime);
  // Once no time is left, neither the text nor its color is touched.
  if (!text || left <= 0) return;
  SetUI_Text(text, UtilFunction::GetRemainTimeStr(static_cast<double>(left)));
  if (left < 3 * secondsPerDay) text->SetColor(soon);
}

bool PageParts::ShowItem(SlotItemCard* card, std::int32_t itemID, std::int32_t amount) {
  if (!card || itemID <= 0 || !DataItem_Item::Instance()->GetResource(itemID)) return false;
  card->SetCardData(Make<ItemShowData>(itemID, amount), false);
  SetUI_ActiveSelf(card, true);
  return true;
}

std::string PageParts::ItemName(std::int32_t itemID) {
  const auto item = itemID > 0 ? DataItem_Item::Instance()->GetResource(itemID) : nullptr;
  return item ? item->excelData.name : "";
}

Ptr<ShopData> PageParts::Product(std::int32_t shopID) {
  // A product comes back even for an unknown number; its sShopBase may then be null, which callers
  // have to check as AskToBuy does.
  const auto product = Make<ShopData>();
  product->ShopID = shopID;
  product->FindBaseData();
  return product;
}

void PageParts::AskToBuy(std::int32_t shopID) {
  const Ptr<ShopData> product = Product(shopID);
  const auto item =
      product->sShopBase ? DataItem_Item::Instance()->GetResource(product->sShopBase->excelData.ItemIndex) : nullptr;
  if (!item) return;
  const std::string& effect = item->excelData.system_efx;
  // The item's effect decides which question opens: these two kinds get the popup for packages. A
  // product without an item row has already ended the call, so no popup opens for it.
  const bool holdsSeveral = effect == "Cash_package" || effect == "Cash_select";
  Screens::PopUp(holdsSeveral ? "KxGamePopup_ItemBuyPackage" : "KxGamePopup_ItemBuy", product);
}

void PageParts::SetGauge(Slider* gauge, std::int32_t value, std::int32_t maximum) {
  if (!gauge) return;
  // The range is set before the value, so that the new value isn't held against the old maximum. A
  // negative maximum becomes 0.
  gauge->SetMax(static_cast<float>(std::max(maximum, 0)));
  gauge->SetValue(static_cast<float>(value));
}

std::string PageParts::Fraction(std::int32_t part, std::int32_t whole) {
  return Format("{0:#,0}/{1:#,0}", part, whole);
}

std::string PageParts::ShareOfPlace(std::int64_t place, std::int64_t players) {
  // Adding players - 1 before dividing rounds up, so a ranked place doesn't show as 0.0%: first of
  // 10,000 gives 10,999 / 10,000 = 1 tenth, or 0.1%. Without players the result is 0.0%.
  const std::int64_t tenths = players > 0 ? (place * 1000 + players - 1) / players : 0;
  return Format("{0:#,0}.{1}%", tenths / 10, tenths % 10);
}

void PageParts::ScrollToCard(ScrollView* list, std::int32_t card) {
  // Cards may have been added just now; the sizes read below need a finished layout.
  Canvas::UpdateAll();
  const Object* const content = list->Content();
  // How far the content can move. With nothing to move the method ends here, which also keeps the
  // division below from a zero.
  const float spare = content->Size().x - list->Viewport()->Size().x;
  if (content->ChildCount() == 0 || spare <= 0) return;
  // Takes the cards as equally wide and counts them from 0. Ten cards over 2000 units in a view of
  // 800 give a step of 200 and 1200 to spare: card 3 lands at 0.5, while card 8 would be at 1.33
  // and is held at 1.
  const float step = content->Size().x / static_cast<float>(content->ChildCount());
  list->StopMovement();
  list->SetHorizontalPosition(std::min(step * static_cast<float>(card) / spare, 1.f));
}

void PageParts::RefreshDot(std::int32_t indicatorType) {
  Net::Raise(&UtilEventManager::hitCheckIndicator, indicatorType);
}
