/*
 * Holds the rules shared by screens that list runes: what a tap does in each mode, which runes may
 * be sold, and how info popups open and close. The marks live on the ItemShowData entries
 * themselves, so ticking, pricing and selling all read the same isCheck flag and no separate
 * selection has to be kept in step.
 */
#include "items/runes/lists/RuneChoice.h"

#include <algorithm>
#include <utility>

#include "cards/item/ItemCardList.h"
#include "cards/item/ItemKinds.h"
#include "cards/item/ItemShowData.h"
#include "data/general/DataMain_Config.h"
#include "data/item/DataItem_Item.h"
#include "engine/objects/Fields.h"
#include "items/common/ItemDialogs.h"
#include "net/records/Account.h"
#include "net/records/Inventory.h"
#include "net/records/Runes.h"
#include "net/requests/Item.h"
#include "net/requests/Rune.h"
#include "net/session/UserData.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/RvController.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;

namespace {
void TickForSale(ItemShowData& entry, bool isTicked) {
  entry.isCheck(isTicked);
  entry.isInactive = isTicked;
}
}  // namespace

void RuneChoice::ClearCheckCard(ItemCardList& list, const std::vector<std::int32_t>& triedOn) {
  for (const Ptr<ItemShowData>& entry : list.listHeroShow) {
    TickForSale(*entry, false);
    // An ISN of 0 or less is never marked, even if triedOn contains it.
    entry->isChange(entry->ISN > 0 && std::ranges::count(triedOn, entry->ISN) > 0);
    entry->isUpdateSlot = true;
  }
}

// Locked runes are covered in every mode but Equip; the lock sign over the cover is for Lock mode
// alone.
bool RuneChoice::CheckDisableHandler(ItemShowData& entry, RuneMode mode) {
  const bool isCovered = mode != RuneMode::Equip && IsRuneItem(entry) && IsLockedRune(entry);
  entry.isDisableLock = isCovered && mode == RuneMode::Lock;
  entry.isPassDisable = isCovered;
  return isCovered;
}

void RuneChoice::Tap(ItemShowData& entry, RuneMode mode) {
  if (mode == RuneMode::Lock) Net::SendPacket_InventoryRuneLock(entry.ISN);
  if (mode != RuneMode::Sell) return;
  if (IsLockedRune(entry)) Dialogs::ShowToast(ItemDialogs::runeIsLocked);
  // For a locked rune the second condition is false, so the tap shows the toast and also clears a
  // tick left from before it was locked.
  TickForSale(entry, !entry.isCheck() && !IsLockedRune(entry));
}

void RuneChoice::CheckAll(ItemCardList& list) {
  for (const Ptr<ItemShowData>& entry : list.listHeroShow)
    TickForSale(*entry, IsRuneItem(*entry) && !IsLockedRune(*entry));
}

std::int64_t RuneChoice::RefundPrice(const ItemCardList& list) {
  std::int64_t sum = 0;
  // Tick state alone decides the sum, so it matches what SellChecked gathers from the same list.
  for (const Ptr<ItemShowData>& entry : list.listHeroShow)
    if (entry->isCheck()) sum += entry->itemBaseData->excelData.refundPrice;
  return sum;
}

void RuneChoice::SellChecked(const ItemCardList& list) {
  constexpr std::int32_t nothingChosen = 20202, sellThese = 20173;
  const auto sold = Make<InventoryDatas>();
  bool isValuable = false;
  for (const Ptr<ItemShowData>& entry : list.listHeroShow) {
    if (!entry->isCheck()) continue;
    // Copies only the InventoryData part of the card. The dialogs below hold these copies, so
    // ticks changed while they are open don't alter what is sold.
    sold->SetData(Make<InventoryData>(static_cast<const InventoryData&>(*entry)));
    isValuable |= ItemDialogs::IsValuableRune(*entry);
  }
  if (sold->Datas.Empty()) return Dialogs::ShowMessage(nothingChosen);
  ItemDialogs::AskPrice(sellThese, RefundPrice(list), [sold, isValuable] {
    ItemDialogs::WarnOfValuables(isValuable, [sold] { Net::SendPacket_ItemSellAll(*sold); });
  });
}

void RuneChoice::Select(Ptr<ItemShowData>& selected, const Ptr<ItemShowData>& entry) {
  // The old entry is unmarked first, so selecting the same one again leaves it marked; a null
  // entry just clears the selection.
  if (selected) selected->isSelect(false);
  selected = entry;
  if (selected) selected->isSelect(true);
}

void ShowBeside(const std::string& popup, Value data, std::function<void()> closed) {
  // What stands beside others covers none of them: it shows something else where it is, and they stay.
  if (Screens::IsSceneActive(popup))
    if (RvController* shown = RvSceneManager::Instance()->GetController(popup)) return shown->OnSet(data);
  const auto opened = [popup] {
    if (RvSceneManager* stack = RvSceneManager::Instance()) stack->ShieldOff(popup);
  };
  Screens::CheckPopUp(popup, std::move(data), opened, std::move(closed));
}

namespace {
/// A close that had to wait could otherwise catch one that is opened in the meantime.
void CloseIfOpen(const char* popup) {
  if (Screens::IsSceneActive(popup)) Screens::CheckSceneClose(popup, true);
}
}  // namespace

void CloseRuneInfoPopups() {
  CloseIfOpen("KxGamePopup_Rune_ItemInfo");
  CloseIfOpen("KxGamePopup_Rune_SlotInfo");
}

void CloseRunePopups() {
  CloseIfOpen("KxGamePopup_Rune_ItemList");
  CloseRuneInfoPopups();
}

bool IsRuneWorkOpen() { return Screens::IsSceneActive("KxGamePopup_Rune_Level"); }

Ptr<RuneData> RuneOfEvent(const Value::List& listParams) {
  const Ptr<RuneData> rune =
      !listParams.empty() && listParams[0].Is<RuneData>() ? listParams[0].As<RuneData>() : nullptr;
  // A rune with RuneSlot 0 counts as none, so callers need only one null check.
  return rune && rune->RuneSlot > 0 ? rune : nullptr;
}

std::uint8_t HighRuneFlag() {
  // Experience must exceed the configured value; reaching it exactly still gives 0.
  return UserData::sCharacterData->PlayerExp > DataMain_Config::GetConfigInt("c_user_rune_check_exp");
}
