/*
 * Shows one inventory item and carries out what the player does with it. OnSet records the serial
 * number and the opener, and DrawItem and the buttons look the item up again through FindItem, so
 * no stale record is acted on. From the rune tab, equipping asks and then sends a request; from
 * the equipment popup it only places the rune in the preview. Selling and equipping from the tab
 * go through questions whose callbacks send the packet.
 */
#include "items/runes/info/KxGamePopup_Rune_ItemInfo.h"

#include "cards/item/ItemKinds.h"
#include "cards/item/ItemShowData.h"
#include "cards/rune/RuneBlock.h"
#include "core/log/Log.h"
#include "data/hero/MaterialHeroes.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManagerMessage.h"
#include "data/table/DesignTable.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "items/common/Arguments.h"
#include "items/common/ItemDialogs.h"
#include "items/runes/equip/KxGamePopup_HeroRune.h"
#include "items/runes/tab/KxGameScreen_HeroInfo_Rune.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/Runes.h"
#include "net/requests/Item.h"
#include "net/requests/Rune.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/RvController.h"
#include "ui/stack/TutorialDirector.h"

using NetworkModule::UserData;
using UtilFunction::IsExceptionHero;
using UtilFunction::Log;
using UtilFunction::LogComponentName;
using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_ButtonInteractable;
using UtilFunction::SetUI_ButtonText;

REGISTER_COMPONENT(KxGamePopup_Rune_ItemInfo);

namespace {
// Used both to enable the button and to test again on the press, as the selected hero may differ
// by then.
bool CanWearRunes(const Ptr<HeroShowData>& hero) {
  return hero && hero->HSN > 0 && hero->StarGrade > 0 && !IsExceptionHero(hero->HeroID, true, true, true);
}
}  // namespace

void KxGamePopup_Rune_ItemInfo::OnSet(const Value& data) {
  constexpr std::int32_t equipRunes = 20177, tryOn = 21296;
  constexpr float aboveLockPanel = 95, aboveSellPanel = 150;
  RvController::OnSet(data);
  const Arguments arguments(this, data);
  invenISN = arguments.Int(0);
  changeRuneGubun = static_cast<RuneSide>(arguments.Int(2));
  const bool isOfTab = changeRuneGubun == RuneSide::Tab;
  // One opener is looked up and the other cleared, since this popup can be set again by a
  // different opener and OpenersMode asks the tab first.
  screenInfoRune = isOfTab ? arguments.Part<KxGameScreen_HeroInfo_Rune>(3) : nullptr;
  screenHeroRune = isOfTab ? nullptr : arguments.Part<KxGamePopup_HeroRune>(3);
  Log(Format("{0}::OnSet(), invenISN={1}", LogComponentName(this), invenISN));
  // OpenersMode reads the opener references, so they must be set before the height is chosen.
  Place(OpenersMode() == RuneMode::Lock ? aboveLockPanel : OpenersMode() == RuneMode::Sell ? aboveSellPanel : place_.y);
  SetUI_ButtonText(ButtonEquip, ResManagerMessage::GetMsg(isOfTab ? equipRunes : tryOn));
  isItemUpdate = true;
}

RuneMode KxGamePopup_Rune_ItemInfo::OpenersMode() const {
  return screenInfoRune ? screenInfoRune->Mode() : screenHeroRune ? screenHeroRune->Mode() : RuneMode::Equip;
}

Ptr<InventoryData> KxGamePopup_Rune_ItemInfo::FindItem() const {
  const Ptr<InventoryData> held = UserData::dInventoryDatas->GetData(invenISN);
  // An entry with an amount of 0, or without its table data, counts as gone.
  return held && held->Amount > 0 && held->itemBaseData ? held : nullptr;
}

void KxGamePopup_Rune_ItemInfo::DrawItem() {
  const Ptr<InventoryData> held = FindItem();
  // This is how the popup closes itself once its item has been sold or used up.
  if (!held) return CloseThis();
  // Show reports false when there is no rune to show; the item is then drawn by its ID and amount,
  // and can't be equipped.
  const bool isRune = runeInfo.Show(held->sRuneData, RuneBlock::Options::Marked);
  if (!isRune) runeInfo.ShowThing(Make<ItemShowData>(held->ItemID, held->Amount));
  SetUI_ButtonInteractable(ButtonEquip, isRune && CanWearRunes(Selection::selectHero));
  ShowLock(IsLockedRune(*held));
  SetUI_ActiveSelf(objButtonPanel, isRune && OpenersMode() == RuneMode::Equip);
}

void KxGamePopup_Rune_ItemInfo::OnButton_Equip() {
  const Ptr<InventoryData> held = FindItem();
  if (!held || !CanWearRunes(Selection::selectHero)) return;
  if (changeRuneGubun == RuneSide::Tab) return AskToEquip(*held);
  // The table's equipSlot decides which slot of the preview the rune goes to.
  if (screenHeroRune) screenHeroRune->SetPreview(held->itemBaseData->excelData.equipSlot, held->sRuneData);
  CloseThis();
}

void KxGamePopup_Rune_ItemInfo::AskToEquip(const InventoryData& rune) {
  constexpr std::int32_t equipIt = 20170, replaceIt = 20208;
  const Ptr<HeroData> hero = UserData::dHeroDatas->GetData(Selection::GetSelectHeroHSN());
  if (!hero) return;
  const Ptr<RuneData> worn = hero->dRuneDatas->GetData(rune.itemBaseData->excelData.equipSlot);
  // A locked rune in the slot stops the exchange before any question is asked.
  if (worn && worn->RuneLock > 0) return Dialogs::ShowMessage(ItemDialogs::runeIsLocked);
  // A record with serial number 0 means an empty slot, so it gets the plain question. The callback
  // copies the numbers it needs, because the reference to the rune may not last until the player
  // answers.
  ItemDialogs::Ask(
      worn && worn->ISN > 0 ? replaceIt : equipIt, [hsn = hero->HSN, isn = rune.ISN, itemID = rune.ItemID] {
        Net::SendPacket_RuneEquip(hsn, isn, itemID, TutorialDirector::Instance()->IsShowTutorial(), HighRuneFlag());
      });
}

void KxGamePopup_Rune_ItemInfo::OnButton_Sell() {
  const Ptr<InventoryData> held = FindItem();
  if (!held) return;
  if (IsLockedRune(*held)) return Dialogs::ShowMessage(ItemDialogs::runeIsLocked);
  // A valuable rune brings a warning ahead of the price question. Both callbacks hold the Ptr,
  // which keeps the record alive until the sale is sent.
  ItemDialogs::WarnOfValuables(ItemDialogs::IsValuableRune(*held), [held] { Popup_ItemSell(held); });
}

void KxGamePopup_Rune_ItemInfo::Popup_ItemSell(const Ptr<InventoryData>& rune) {
  constexpr std::int32_t sellIt = 20172;
  ItemDialogs::AskPrice(sellIt, rune->itemBaseData->excelData.refundPrice, [rune] { Net::SendPacket_ItemSell(*rune); });
}

void KxGamePopup_Rune_ItemInfo::OnButton_Lock() {
  // The request names the rune but not the state wanted, and nothing is redrawn here.
  if (FindItem()) Net::SendPacket_InventoryRuneLock(invenISN);
}

void KxGamePopup_Rune_ItemInfo::Describe(Fields& f) {
  RuneInfoPopup::Describe(f);
  FIELDS(f, objButtonPanel, ButtonEquip);
  CALLS(f, OnButton_Equip, OnButton_Upgrade, OnButton_Sell, OnButton_Lock);
}
