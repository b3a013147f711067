/*
 * Gives popups about one rune their common redraw, placement and lock buttons. Server answers,
 * upgrade reports and inventory changes don't draw themselves: they raise isItemUpdate, and the
 * next OnFrame calls the subclass's DrawItem. A lock answer reaches OnRuneLocked first, so a
 * subclass can take in the new record before that draw. OnCreate has to run before Place, which
 * falls back on the position saved there.
 */
#include "items/runes/info/RuneInfoPopup.h"

#include <utility>

#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "items/common/EventLog.h"
#include "items/runes/equip/KxGamePopup_HeroRune.h"
#include "items/runes/lists/RuneChoice.h"
#include "items/runes/work/KxGamePopup_Rune_Level.h"
#include "net/records/Runes.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

using UtilFunction::SetUI_ActiveSelf;

void RuneInfoPopup::OnCreate() {
  RvController::OnCreate();
  place_ = gamePopup->AnchoredPosition();
}

void RuneInfoPopup::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkPacketResponse, &RuneInfoPopup::OnAnswer);
  Listen(UtilEventManager::reportRuneUpgrade, &RuneInfoPopup::OnReport);
  Listen(UtilEventManager::checkInvenUpdate, &RuneInfoPopup::OnInventoryChanged);
}

void RuneInfoPopup::OnFrame() {
  // The flag is cleared before drawing, so several events in one frame cost one draw, and an event
  // raised during DrawItem still gets its own on the next frame.
  if (std::exchange(isItemUpdate, false)) DrawItem();
}

void RuneInfoPopup::Place(float besideTab) {
  constexpr float rightOfList = 160;
  gamePopup->SetAnchoredPosition(changeRuneGubun == RuneSide::Tab ? Vec2(rightOfList, besideTab) : place_);
}

void RuneInfoPopup::ShowLock(bool isLocked) {
  SetUI_ActiveSelf(ButtonLock, isLocked);
  SetUI_ActiveSelf(ButtonUnLock, !isLocked);
}

void RuneInfoPopup::OpenRuneWork(bool isWorn, std::int32_t slotOrISN) {
  using enum KxGamePopup_Rune_Level::eEnchantType;
  Screens::PopUp("KxGamePopup_Rune_Level", Value::List{isWorn ? ItemHero : ItemInven, slotOrISN});
}

void RuneInfoPopup::OnAnswer(UtilEventManager::Packet packet, std::int32_t nResult,
                             UtilEventManager::ListParams listParams) {
  using namespace PacketProtocol;
  const bool isLock = packet == IC_HeroRuneLock || packet == IC_InventoryRuneLock;
  if (!isLock && packet != IC_ItemSell && packet != IC_ItemSellAll && !IsRuneWorkAnswer(packet)) return;
  LogHubAnswer(this, packet, nResult);
  // RuneOfEvent gives null for a payload without a rune in a slot; then only the redraw below
  // happens.
  if (const Ptr<RuneData> rune = isLock ? RuneOfEvent(listParams) : nullptr) OnRuneLocked(*rune);
  isItemUpdate = true;
}

void RuneInfoPopup::OnReport(std::int32_t id, UtilEventManager::ListParams) {
  LogHubEvent(this, "reportRuneUpgrade", id);
  isItemUpdate = true;
}

void RuneInfoPopup::OnInventoryChanged(std::int32_t id, UtilEventManager::ListParams) {
  LogHubEvent(this, "checkInvenUpdate", id);
  // While the rune work popup is open, inventory changes are only logged here; its answers and
  // reportRuneUpgrade still cause the redraw.
  if (!IsRuneWorkOpen()) isItemUpdate = true;
}

void RuneInfoPopup::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, gamePopup, runeInfo, ButtonLock, ButtonUnLock);
  CALLS(f, OnButton_Close);
}
