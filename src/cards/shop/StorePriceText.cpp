/*
 * Blanks a text, then looks for the awaited product's price on each frame and writes it once
 * found; an empty awaitedProduct_ means nothing is awaited.
 */
#include "cards/shop/StorePriceText.h"

#include "data/item/DataItem_shop.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "net/requests/StorePrice.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(StorePriceText);

void StorePriceText::Show(Text* text, std::int32_t shopID) {
  if (!text) return;
  UtilFunction::SetUI_Text(text, "");
  auto* const price = text->object->GetOrAdd<StorePriceText>();
  price->awaitedProduct_ = DataItem_shop::Instance()->GetProductID(shopID);
  // A price that is already known appears at once instead of a frame later.
  price->OnFrame();
}

void StorePriceText::Replace(Text* text, const std::string& other) {
  if (!text) return;
  // Ends the lookup, also after OnFrame has found the price.
  if (auto* const price = text->object->Get<StorePriceText>()) price->awaitedProduct_.clear();
  UtilFunction::SetUI_Text(text, other);
}

void StorePriceText::OnFrame() {
  if (const std::string* price = awaitedProduct_.empty() ? nullptr : Net::m_dStorePrice.Find(awaitedProduct_))
    Replace(object->Get<Text>(), *price);
}
