/*
 * Shows the rune in one of a hero's slots and lets the player raise, remove, lock or preview it.
 * The popup keeps the slot's own ItemShowData, so it can notice when the opener puts another rune
 * there; slotRuneData is the rune drawn last, and the buttons act on that. What a button does
 * depends on the side: a previewed rune that differs from the worn one lies in the inventory, and
 * any other belongs to the hero. IsInventoryRune makes that distinction for upgrading and locking.
 */
#include "items/runes/info/KxGamePopup_Rune_SlotInfo.h"

#include "cards/item/ItemShowData.h"
#include "cards/rules/Silver.h"
#include "cards/rune/RuneBlock.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "items/common/Arguments.h"
#include "items/common/ItemDialogs.h"
#include "items/runes/equip/KxGamePopup_HeroRune.h"
#include "items/runes/lists/RuneChoice.h"
#include "net/records/Inventory.h"
#include "net/records/RunePrices.h"
#include "net/records/Runes.h"
#include "net/records/ServerEvents.h"
#include "net/requests/Rune.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/stack/RvController.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_ImageEnabled;
using UtilFunction::SetUI_Text;

REGISTER_COMPONENT(KxGamePopup_Rune_SlotInfo);

void KxGamePopup_Rune_SlotInfo::OnSet(const Value& data) {
  constexpr std::int32_t takeOff = 20179, removeFromPreview = 21297;
  RvController::OnSet(data);
  const Arguments arguments(this, data);
  nEquipSlotIndex = arguments.Int(0);
  RuneChoice::Select(equipShowData, arguments.Record<ItemShowData>(1));
  changeRuneGubun = static_cast<RuneSide>(arguments.Int(2));
  screenHeroRune = arguments.Part<KxGamePopup_HeroRune>(3);
  isItemUpdate = true;

  const bool isPreview = changeRuneGubun == RuneSide::Preview;
  Place(place_.y);
  SetUI_ActiveSelf(uiButtonEquip,
                   screenHeroRune && changeRuneGubun == RuneSide::Worn && screenHeroRune->IsChanged(nEquipSlotIndex));
  SetUI_Text(UnEquipText, ResManagerMessage::GetMsg(isPreview ? removeFromPreview : takeOff));
  SetUI_ImageEnabled(uiImageUse, ResManager::GetResSprite(isPreview ? "i_use_green" : "i_use"));
}

void KxGamePopup_Rune_SlotInfo::OnDisable() {
  RvController::OnDisable();
  RuneChoice::Select(equipShowData, nullptr);
}

/// The opener fills the slot anew in its own time, which may be after this popup has heard of the change.
void KxGamePopup_Rune_SlotInfo::OnLateFrame() {
  // Records are compared by identity, so a change inside the same record doesn't redraw here.
  // DrawItem stores the new one first, which stops this from repeating in every frame.
  if (equipShowData && equipShowData->sRuneData != slotRuneData) DrawItem();
}

void KxGamePopup_Rune_SlotInfo::DrawItem() {
  slotRuneData = equipShowData ? equipShowData->sRuneData : nullptr;
  // A slot that has been emptied has no rune to show, and the popup closes with it.
  if (!runeInfo.Show(slotRuneData, RuneBlock::Options::Marked)) return CloseThis();
  ShowLock(slotRuneData->RuneLock > 0);
  // The marker concerns the price of removal, and taking a rune out of the preview has no price.
  SetUI_ActiveSelf(uiEventMarker, changeRuneGubun != RuneSide::Preview &&
                                      UserData::lGMEventDatas->GetData(_tagGMEVENT_TYPE::RUNE_UNEQUIP_PRICE));
}

void KxGamePopup_Rune_SlotInfo::OnRuneLocked(const RuneData& rune) {
  // The answer may be about another rune, so the serial numbers must agree before the slot's
  // record is changed and its card redrawn.
  if (!equipShowData || equipShowData->ISN != rune.ISN) return;
  equipShowData->sRuneData->RuneLock = rune.RuneLock;
  equipShowData->SlotUpdate();
}

bool KxGamePopup_Rune_SlotInfo::HasRune() const {
  return slotRuneData && slotRuneData->ISN > 0 && Selection::GetSelectHeroHSN() > 0;
}

bool KxGamePopup_Rune_SlotInfo::IsInventoryRune() const {
  // The preview also shows worn runes in slots the player hasn't changed; those must be handled as
  // the hero's.
  return changeRuneGubun == RuneSide::Preview && screenHeroRune && screenHeroRune->IsChanged(nEquipSlotIndex);
}

void KxGamePopup_Rune_SlotInfo::OnButton_Upgrade() {
  // The second value depends on the first. A previewed rune 812 from the inventory gives false and
  // 812; a worn rune in slot 4 gives true and 4.
  if (HasRune()) OpenRuneWork(!IsInventoryRune(), IsInventoryRune() ? slotRuneData->ISN : nEquipSlotIndex);
}

void KxGamePopup_Rune_SlotInfo::OnButton_UnEquip() {
  constexpr std::int32_t takeItOff = 20171;
  if (!HasRune()) return;
  // Nothing has been equipped yet, so the preview is emptied without a question, a price or a
  // request.
  if (changeRuneGubun == RuneSide::Preview) {
    if (screenHeroRune) screenHeroRune->SetPreview(nEquipSlotIndex, nullptr);
    return CloseThis();
  }
  const std::int32_t price = RuneRemovalPrice(*slotRuneData, *UserData::lGMEventDatas, *UserData::dInventoryDatas);
  // Price, hero and rune are fixed when the question is asked, so a later change of selection
  // can't redirect the removal. The silver is checked only after the player agrees.
  ItemDialogs::AskPrice(takeItOff, price, [price, hsn = Selection::GetSelectHeroHSN(), rune = slotRuneData] {
    if (Silver::Check(price)) Net::SendPacket_RuneUnEquip(hsn, rune->ISN, rune->ItemID);
  });
}

void KxGamePopup_Rune_SlotInfo::OnButton_Lock() {
  if (!HasRune()) return;
  // An inventory rune is named by its serial number, a worn one by hero and slot.
  if (IsInventoryRune())
    Net::SendPacket_InventoryRuneLock(slotRuneData->ISN);
  else
    Net::SendPacket_HeroRuneLock(Selection::GetSelectHeroHSN(), nEquipSlotIndex);
}

void KxGamePopup_Rune_SlotInfo::OnButton_Equip() {
  if (!HasRune() || !screenHeroRune) return;
  // Puts the worn rune back into the preview in place of the one being tried; no request is sent.
  screenHeroRune->SetPreview(nEquipSlotIndex, slotRuneData);
  CloseThis();
}

void KxGamePopup_Rune_SlotInfo::Describe(Fields& f) {
  RuneInfoPopup::Describe(f);
  FIELDS(f, uiEventMarker, uiButtonEquip, UnEquipText, uiImageUse);
  CALLS(f, OnButton_Upgrade, OnButton_UnEquip, OnButton_Lock, OnButton_Equip);
}
