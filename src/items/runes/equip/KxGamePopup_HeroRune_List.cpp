/*
 * Switches the equipment popup between equipping, selling and locking, and applies server answers
 * to what it shows. A tap on the list selects the entry, opens its info popup and then goes to
 * RuneChoice together with the current mode. OnAnswer sorts the answers: a lock changes one rune
 * in place, while a sale, an equip or a removal rebuilds the rune list. Taps on the list, mode
 * changes and answers raise IsItemUpdate.
 */
#include "items/runes/equip/KxGamePopup_HeroRune.h"

#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "items/common/EventLog.h"
#include "items/runes/equip/KxGamePopup_HeroRune_Info.h"
#include "items/runes/lists/InvenRuneList.h"
#include "net/records/Inventory.h"
#include "net/records/RunePrices.h"
#include "net/records/Runes.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/Presentation.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUITween_ResetPlay;

// --- Selling and locking

void KxGamePopup_HeroRune::SetMode(RuneMode mode) {
  mode_ = mode;
  if (mode != RuneMode::Equip) OnButton_HeroReturn();
  CloseRunePopup();
  RuneChoice::ClearCheckCard(*runeItemList);
  SetUI_ActiveSelf(RuneEqup_Panel, mode == RuneMode::Equip);
  SetUI_ActiveSelf(RuneSell_Panel, mode == RuneMode::Sell);
  SetUI_ActiveSelf(RuneLock_Panel, mode == RuneMode::Lock);
  IsItemUpdate = true;
}

void KxGamePopup_HeroRune::OnButton_ModeLock() {
  constexpr std::int32_t howToLock = 21701;
  SetMode(RuneMode::Lock);
  Dialogs::ShowToast(howToLock);
}

void KxGamePopup_HeroRune::OnButton_RuneAll() {
  if (mode_ == RuneMode::Sell) RuneChoice::CheckAll(*runeItemList);
  IsItemUpdate = true;
}

void KxGamePopup_HeroRune::OnButton_RuneSell() {
  CloseRunePopup();
  RuneChoice::SellChecked(*runeItemList);
}

void KxGamePopup_HeroRune::CallbackClickItem(const Ptr<ItemShowData>& entry) {
  LogTappedEntry(this, entry->slotSeqNo);
  RuneChoice::Select(selectSlotData, entry);
  // The list follows the payload order of the info popup: serial number, tapped card, side,
  // opener. The callback holds a Ref and tests it, because this popup may be gone when it runs.
  ShowBeside("KxGamePopup_Rune_ItemInfo", Value::List{entry->ISN, entry->slotCard, RuneSide::Preview, this},
             [self = Ref(this)] {
               if (self) RuneChoice::Select(self->selectSlotData, nullptr);
             });
  RuneChoice::Tap(*entry, mode_);
  IsItemUpdate = true;
}

// --- Answers

void KxGamePopup_HeroRune::OnAnswer(UtilEventManager::Packet packet, std::int32_t nResult,
                                    UtilEventManager::ListParams listParams) {
  using namespace PacketProtocol;
  LogHubAnswer(this, packet, nResult);
  IsItemUpdate = true;
  switch (packet) {
    case IC_ItemSell:
    case IC_ItemSellAll: return OnSold(packet == IC_ItemSellAll);
    case IC_HeroRuneLock:
    case IC_InventoryRuneLock: return ChangeHeroRuneList(RuneOfEvent(listParams));
    // Equipping plays the text effect and then shares the rebuild with removal; MakeHeroRuneList
    // gets false for the first and true for the second.
    case IC_RuneEquipAll:
      SetUI_ActiveSelf(TextEffectAniPanel, true);
      SetUITween_ResetPlay(TextEffectAniPanel);
      [[fallthrough]];
    case IC_RuneUnEquip: runeItemList->MakeInvenList(); return MakeHeroRuneList(packet == IC_RuneUnEquip);
    default: return;
  }
}

void KxGamePopup_HeroRune::OnSold(bool isSaleOfMany) {
  // Only a changed slot can preview an inventory rune. If slot 3 previews serial number 50 and the
  // inventory no longer has 50, that preview is taken back.
  for (std::int32_t slot = 1; slot <= runeSlotCount; ++slot)
    if (IsChanged(slot) && !UserData::dInventoryDatas->GetData(after_HeroRune_Info->SlotData(slot)->ISN))
      SetPreview(slot, nullptr);
  CloseRunePopup();
  runeItemList->MakeInvenList();
  if (isSaleOfMany && mode_ == RuneMode::Sell) SetMode(RuneMode::Equip);
}

void KxGamePopup_HeroRune::OnRuneUpgrade(std::int32_t nResult, UtilEventManager::ListParams listParams) {
  LogHubEvent(this, "checkRuneUpgrade", nResult);
  // An open rune work window holds this change back; OnReport applies its change without the test.
  if (!IsRuneWorkOpen()) ChangeHeroRuneList(RuneOfEvent(listParams));
}

void KxGamePopup_HeroRune::OnReport(std::int32_t id, UtilEventManager::ListParams listParams) {
  LogHubEvent(this, "reportRuneUpgrade", id);
  ChangeHeroRuneList(RuneOfEvent(listParams));
}

void KxGamePopup_HeroRune::ChangeHeroRuneList(const Ptr<RuneData>& rune) {
  if (!rune) return;
  // Both panels are tested by serial number. If the rune is 70 in slot 2 and the preview there
  // shows 91, only the panel that shows 70 changes.
  for (KxGamePopup_HeroRune_Info* panel : {before_HeroRune_Info.Get(), after_HeroRune_Info.Get()})
    if (const Ptr<ItemShowData> shown = panel->SlotData(rune->RuneSlot); shown && shown->ISN == rune->ISN)
      shown->SetShowData(rune);
  runeItemList->ReplaceRune(rune);
  IsItemUpdate = true;
}
