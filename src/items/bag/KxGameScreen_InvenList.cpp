/*
 * The bag screen: a list of items beside the details of the selected one, with buttons to use or
 * sell it. MakeInvenList rebuilds the list and selects its first entry, and a tap selects another
 * through the same SelectItemData. Inventory events just raise isItemUpdate, which OnFrame turns
 * into a rebuild. The buttons look up the stack behind the selection and open the popup that fits
 * it.
 */
#include "items/bag/KxGameScreen_InvenList.h"

#include "cards/item/InvenItemList.h"
#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "cards/rules/ItemPopups.h"
#include "data/item/DataItem_Item.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "items/bag/KxGamePopup_ItemUse.h"
#include "items/common/EventLog.h"
#include "net/records/Account.h"
#include "net/records/Inventory.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::OpenUseItemPopup;
using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_Text;

REGISTER_COMPONENT(KxGameScreen_InvenList);

void KxGameScreen_InvenList::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkInvenUpdate, &KxGameScreen_InvenList::OnInventoryChanged);
  MakeInvenList();
  if (UtilEventManager* hub = UtilEventManager::Instance()) hub->hitCheckGameMenu(object->Name());
}

void KxGameScreen_InvenList::OnInventoryChanged(std::int32_t id, UtilEventManager::ListParams) {
  LogHubEvent(this, "checkInvenUpdate", id);
  // Several events before the next frame cost a single rebuild.
  isItemUpdate = true;
}

void KxGameScreen_InvenList::OnFrame() {
  if (isItemUpdate) MakeInvenList();
}

void KxGameScreen_InvenList::MakeInvenList() {
  isItemUpdate = false;
  invenItemList->callbackClickHandler = [this](const Ptr<ItemShowData>& entry) { CallbackClickItem(entry); };
  invenItemList->MakeInvenList();
  const auto& entries = invenItemList->listHeroShow;
  // The former selection is not carried over: after each rebuild the first entry is selected, or
  // none if the bag is empty.
  SelectItemData(entries.empty() ? nullptr : entries.front());
  SetUI_ActiveSelf(m_EmptyText, entries.empty());
  UserData::sIndicatorData->addInvenCount = 0;  // what is new has been seen
}

void KxGameScreen_InvenList::CallbackClickItem(const Ptr<ItemShowData>& entry) {
  LogTappedEntry(this, entry->slotSeqNo);
  SelectItemData(entry);
}

void KxGameScreen_InvenList::SelectItemData(const Ptr<ItemShowData>& entry) {
  // The old entry is unmarked before the new one is marked; the other way round, tapping the
  // selected entry again would leave it unmarked.
  if (selected_) selected_->isSelect(false);
  // An entry without base data counts as no selection. SetButton and OnUseButton rely on this when
  // they read itemBaseData without a check of their own.
  selected_ = entry && entry->itemBaseData ? entry : nullptr;
  if (selected_) selected_->isSelect(true);
  m_SlotItemCard->SetCardData(selected_ ? Make<ItemShowData>(entry->ItemID, entry->Amount) : nullptr, false);
  SetUI_Text(m_ItemName, selected_ ? entry->itemBaseData->excelData.name : "");
  SetUI_Text(m_ItemDesc, selected_ ? entry->itemBaseData->excelData.desc : "");
  SetButton();
}

void KxGameScreen_InvenList::SetButton() {
  constexpr std::int32_t perUse = 1;  // of the column limitType
  // Selling needs both this limitType and a refund price above 0, so an item that cannot be used
  // here cannot be sold here either.
  const bool isUsable = selected_ && selected_->itemBaseData->excelData.limitType == perUse;
  SetUI_ActiveSelf(m_UseButton, isUsable);
  SetUI_ActiveSelf(m_SellButton, isUsable && selected_->itemBaseData->excelData.refundPrice > 0);
}

Ptr<InventoryData> KxGameScreen_InvenList::SelectedRecord() const {
  // Looked up by ISN at the moment of the tap, since selected_ is a list entry and not the held
  // record. A null result makes both buttons do nothing.
  return selected_ ? UserData::dInventoryDatas->GetData(selected_->ISN) : nullptr;
}

void KxGameScreen_InvenList::OnUseButton() {
  const Ptr<InventoryData> held = SelectedRecord();
  if (!held) return;
  const std::string& effect = selected_->itemBaseData->excelData.system_efx;
  // The payloads differ: crafting takes the bare record, while the use popup takes a list with the
  // kind of action. A package goes to the plain use popup here, without its contents being listed
  // first.
  if (effect == "Cash_craft") return Screens::PopUp("KxGamePopup_ItemCraft", held);
  if (effect == "Cash_package") return Screens::PopUp("KxGamePopup_ItemUse", Value::List{held, _tagUSETYPE::USE});
  // Some things ask for a hero, a set or a name first.
  UserData::m_LastUseInventoryData = held;
  OpenUseItemPopup(held, 0);
}

void KxGameScreen_InvenList::OnSellButton() {
  if (const Ptr<InventoryData> held = SelectedRecord())
    Screens::PopUp("KxGamePopup_ItemUse", Value::List{held, _tagUSETYPE::SELL});
}

void KxGameScreen_InvenList::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, invenItemList, m_SlotItemCard, m_ItemName, m_ItemDesc, m_EmptyText, m_UseButton, m_SellButton);
  CALLS(f, OnUseButton, OnSellButton);
}
