/*
 * Offers a package for the hero of one element. MakeList stores the element and the shop ID that
 * belongs to it, then lets the base page do its work. Hero, end time, voice and purchase are all
 * derived from these two fields, so they have to be set before the base's MakeList. MakeNotice is
 * a second way in: it gets the element from an event type and also plays the voice.
 */
#include "events/shops/KxGamePopup_Event_AwakenPackage.h"

#include <vector>

#include "cards/hero/HeroDisplay.h"
#include "cards/item/SlotItemCard.h"
#include "cards/rules/GameDataDisplay.h"
#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_package.h"
#include "data/item/DataItem_shop.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "events/common/EventPage.h"
#include "events/common/PageParts.h"
#include "net/records/Account.h"
#include "net/records/Inventory.h"
#include "net/records/Shop.h"
#include "net/requests/ShopList.h"
#include "net/requests/events/EventPages.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ButtonInteractable, UtilFunction::SetUI_Text,
    UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(KxGamePopup_Event_AwakenPackage);

void KxGamePopup_Event_AwakenPackage::ContentRow::Describe(Fields& f) { FIELDS(f, Card, ItemName); }

void KxGamePopup_Event_AwakenPackage::Describe(Fields& f) {
  EventPage::Describe(f);
  FIELDS(f, m_PackageNameText, m_PriceText, m_LimitText, m_BuyText, m_ElementBG, m_Contents, m_BuyButton, m_BigSale);
  CALLS(f, OnButtonBuyItem);
}

void KxGamePopup_Event_AwakenPackage::MakeNotice(_tagEVENT_TYPE type) {
  // The water package gives 1 and the next enum value gives 2. This holds only while the package
  // types follow one another in the order of the elements.
  MakeList(std::int32_t(type) - std::int32_t(_tagEVENT_TYPE::EVENT_AWAKEN_WATER_PACKAGE) + 1);
  // Has to follow MakeList, because it reads the element and shop ID set there.
  PlayVoice();
}

void KxGamePopup_Event_AwakenPackage::MakeList(std::int32_t nElement) {
  m_nElement = nElement;
  m_ShopID = Net::GetAwakenPackageShopID(nElement);
  EventPage::MakeList();
}

bool KxGamePopup_Event_AwakenPackage::IsFirstOffer() const { return m_ShopID == FirstOfferOf(m_nElement); }

std::int32_t KxGamePopup_Event_AwakenPackage::HeroID() const {
  // The list is keyed by element. Without an entry the result is 0, which the callers test before
  // they use the hero.
  const Ptr<ValueData> hero = UserData::sCharacterData->dAwakenHeroList->GetData(m_nElement);
  return hero ? hero->nValueNum : 0;
}

std::int32_t KxGamePopup_Event_AwakenPackage::EndTime() const {
  // The end comes from the player's own purchase record for this product, not from an event.
  // Without a shop ID or a record it is 0.
  const Ptr<ShopBuyData> offer = m_ShopID > 0 ? UserData::dShopBuyDatas->GetData(m_ShopID) : nullptr;
  return offer ? offer->nExpireTime : 0;
}

void KxGamePopup_Event_AwakenPackage::Draw() {
  constexpr std::int32_t firstOffer = 21355, secondOffer = 21357, upTo = 20151;
  // The counter rises before the comparison, so the first background belongs to element 1. Element
  // 3 shows the third and hides the others.
  for (std::int32_t element = 0; const Ref<Object>& back : m_ElementBG) SetUI_ActiveSelf(back, ++element == m_nElement);
  if (HeroID() > 0) UtilFunction::FindHeroSkelo(m_HeroSkeloBase, HeroID());
  SetUI_Text(m_BuyText, ResManagerMessage::GetMsg(IsFirstOffer() ? firstOffer : secondOffer));
  const auto row = DataItem_shop::Instance()->GetResource(m_ShopID);
  if (!row) return;
  const stDataItem_shop& product = row->excelData;
  // A product without a name of its own goes by the name of the item it sells.
  SetUI_Text(m_PackageNameText, product.name.empty() ? PageParts::ItemName(product.ItemIndex) : product.name);
  SetUI_TextNumber(m_PriceText, product.price);
  SetUI_Text(m_LimitText, ResManagerMessage::GetMsg(upTo, product.periodlimit_piece));
  DrawContents(product);
  const Ptr<ShopBuyData> bought = UserData::dShopBuyDatas->GetData(m_ShopID);
  // No record means that nothing was bought yet. With a limit of 1, a single purchase sells the
  // package out, which disables the button and hides the sale sign.
  const bool isSoldOut = bought && bought->nBuyAmount >= product.periodlimit_piece;
  if (isSoldOut) m_LimitText->SetColor({1, 1, 1, 1});
  SetUI_ButtonInteractable(m_BuyButton, !isSoldOut);
  SetUI_ActiveSelf(m_BigSale, !isSoldOut);
}

void KxGamePopup_Event_AwakenPackage::DrawContents(const stDataItem_shop& product) const {
  const auto package = DataItem_Item::Instance()->GetResource(product.ItemIndex);
  if (!package) return;
  // Moves on only after a content was shown, so the rows fill from the top without gaps.
  auto next = m_Contents.begin();
  for (const auto& [key, row] : DataItem_package::Instance()->GetResEnumerator()) {
    const stDataItem_package& content = row->excelData;
    // Contents beyond the rows of the layout are left out.
    if (next == m_Contents.end()) return;
    // The type is compared first, so ShowItem touches the card just for contents of this package.
    // If it fails, the same row is free for the next content.
    if (content.Type != package->excelData.system_efx_param[1] || !PageParts::ShowItem(next->Card, content.ItemIndex))
      continue;
    // A count of 1500 appears as x1,500.
    SetUI_Text(next++->ItemName,
               Format("{0} <color=#ffe682>x{1:#,0}</color>", PageParts::ItemName(content.ItemIndex), content.Count));
  }
}

void KxGamePopup_Event_AwakenPackage::PlayVoice() const {
  // The second offer stays silent, and so does an element without a hero.
  if (IsFirstOffer() && HeroID() > 0) HeroDisplay::PlayLobbyVoice(HeroID());
}

void KxGamePopup_Event_AwakenPackage::OnButtonBuyItem() {
  constexpr std::int32_t tooLittle = 20395, crystals = std::int32_t(_tagITEMID::GEM);
  const auto row = DataItem_shop::Instance()->GetResource(m_ShopID);
  if (!row) return;
  // Exactly the price is enough to go on. With less, the player is offered the crystal shop and
  // the purchase question is not asked.
  if (InventoryDatas::GetAmountByItemID(crystals) < row->excelData.price)
    return Net::OfferShop(_tagSHOPTYPE::GEM, ResManagerMessage::GetMsg(tooLittle, PageParts::ItemName(crystals)));
  PageParts::AskToBuy(m_ShopID);
}
