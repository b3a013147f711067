/*
 * Draws one offer of the silver store and reports presses on it. SetCardData keeps the offer's ID,
 * its slot and the lock state, then lets UpdateCardData fill the widgets. OnButton later hands the
 * kept values to m_ClickHandler, so the card needn't hold on to the offer itself.
 */
#include "lobby/shop/SlotSilverStoreCard.h"
#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "data/item/DataItem_Item.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "modes/versus/Showing.h"
#include "net/records/Shop.h"
#include "ui/UiSetters.h"

using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text, UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(SlotSilverStoreCard);

void SlotSilverStoreCard::CardRow::Describe(Fields& f) {
  FIELDS(f, sSlotItemCard, NameText, PriceText, LockPrice, LockMoneyIcon, PriceIcon, CompleteText, SelectImage,
         CompletePanel, LockPanel);
}

void SlotSilverStoreCard::Describe(Fields& f) {
  FIELDS(f, m_Panel, m_SlotCard);
  CALLS(f, OnButton);
}

void SlotSilverStoreCard::SetCardData(const Ptr<SilverStoreData>& offer, std::int32_t nSlot, bool isLock) {
  m_SelectID = offer->nID;
  m_nSlot = nSlot;
  m_isLock = isLock;
  // Without its item row an offer hides the whole panel and fills nothing, since UpdateCardData
  // takes the name from that row.
  SetUI_ActiveSelf(m_Panel, offer->sItemBase != nullptr);
  if (offer->sItemBase) UpdateCardData(*offer);
}

void SlotSilverStoreCard::UpdateCardData(const SilverStoreData& offer) {
  const CardRow& card = m_SlotCard;
  const auto item = Make<ItemShowData>(offer.nItemID, offer.nAmount);
  item->sRuneData = offer.sRuneData;
  card.sSlotItemCard->SetCardData(item, false);
  SetUI_Text(card.NameText, offer.sItemBase->excelData.name);
  // An amount of zero or less means sold: the complete text and panel then take the place of the
  // price and its icon.
  const bool isSold = offer.nAmount <= 0;
  SetUI_ActiveSelf(card.CompleteText, isSold);
  SetUI_ActiveSelf(card.CompletePanel, isSold);
  SetUI_ActiveSelf(card.PriceIcon, !isSold);
  SetUI_ActiveSelf(card.PriceText, !isSold);
  SetUI_TextNumber(card.PriceText, offer.nPrice);
  SetUI_ActiveSelf(card.LockPanel, m_isLock);
  if (!m_isLock) return;
  Versus::ShowItemIcon(card.LockMoneyIcon, offer.nLockMoneyItemID);
  SetUI_TextNumber(card.LockPrice, offer.nLockPrice);
}

void SlotSilverStoreCard::SetSelect(bool isSelect) { SetUI_ActiveSelf(m_SlotCard.SelectImage, isSelect); }

void SlotSilverStoreCard::OnButton() {
  // The handler is optional, and calling an empty std::function would throw.
  if (m_ClickHandler) m_ClickHandler(m_SelectID, m_nSlot, m_isLock);
}
