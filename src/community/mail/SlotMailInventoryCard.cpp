/*
 * Shows one inventory entry as a mailbox card and starts its use. UpdateData looks up the item and
 * chooses between the use button and a countdown. That choice is kept in the active state of
 * RemainTimeText, which OnFrame reads to know whether there is a countdown to refresh.
 */
#include "community/mail/SlotMailInventoryCard.h"

#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "cards/rules/ItemPopups.h"
#include "community/mail/SlotMailCard.h"
#include "data/item/DataItem_Item.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(SlotMailInventoryCard);

void SlotMailInventoryCard::SetCardData(const Ptr<InventoryData>& data) {
  m_InventoryData = data;
  UpdateData();
}

void SlotMailInventoryCard::UpdateData() {
  using namespace UtilFunction;
  constexpr std::int32_t limitedByTime = 2;
  // A null entry and an ItemID without a table row end alike, with the panel hidden.
  const auto item = m_InventoryData ? DataItem_Item::Instance()->GetResource(m_InventoryData->ItemID) : nullptr;
  SetUI_ActiveSelf(m_MailPanel, item != nullptr);
  if (!item) return;
  SetUI_Text(m_MailCard.MailTitle, item->excelData.name);
  SetUI_Text(m_MailCard.MailContext, item->excelData.desc);
  sItemCard->SetCardData(Make<ItemShowData>(m_InventoryData->ItemID, m_InventoryData->Amount), false);
  const bool isTimed = item->excelData.limitType == limitedByTime;
  // Both an empty effect and the word "none" mean that there is nothing to use. A limitType of 2
  // wins over any effect: such an item shows its time and no button. An untimed item with "none"
  // shows neither.
  const bool hasUse = !item->excelData.system_efx.empty() && item->excelData.system_efx != "none";
  SetUI_ActiveSelf(m_MailCard.UseButton, !isTimed && hasUse);
  SetUI_ActiveSelf(m_MailCard.RemainTimeText, isTimed);
}

void SlotMailInventoryCard::OnFrame() {
  if (m_InventoryData && UtilFunction::GetUI_ActiveSelf(m_MailCard.RemainTimeText))
    UtilFunction::SetUI_Text(m_MailCard.RemainTimeText, MailRemainTimeText(m_InventoryData->ExpireTime));
}

/// What a thing asks for, a name or a set, is answered without this card: the list may be made anew meanwhile.
void SlotMailInventoryCard::OnClickUseButton() {
  const Ptr<InventoryData> entry = m_InventoryData;
  if (!entry) return;
  // Has to run before itemBaseData is read below; if that is still null afterwards, the click ends
  // without a popup.
  entry->FindBaseData();
  if (!entry->itemBaseData) return;
  if (entry->itemBaseData->excelData.system_efx == "Cash_package")
    return Screens::PopUp("KxGamePopup_ItemSelect", entry);
  // Set before the popup opens, so that code run from there already finds this entry.
  NetworkModule::UserData::m_LastUseInventoryData = entry;
  UtilFunction::OpenUseItemPopup(entry, 0);
}

void SlotMailInventoryCard::MailInventoryCardRow::Describe(Fields& f) {
  FIELDS(f, MailTitle, MailContext, RemainTimeText, UseButton);
}

void SlotMailInventoryCard::Describe(Fields& f) {
  FIELDS(f, m_MailPanel, m_MailCard, sItemCard);
  CALLS(f, OnClickUseButton);
}
