/*
 * Lists the hero pieces that the player holds and opens the craft popup for the one clicked.
 * Inventory updates don't rebuild the list themselves: they set isItemUpdate, and the next OnFrame
 * does the work, so several updates within a frame cost one rebuild.
 */
#include "lobby/summon/KxGame_Screen_Gacha_HeroPiece.h"

#include "cards/item/InvenItemList.h"
#include "cards/item/ItemShowData.h"
#include "core/UtilEventManager.h"
#include "core/log/Trace.h"
#include "engine/objects/Fields.h"
#include "net/records/Inventory.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(KxGame_Screen_Gacha_HeroPiece);

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf;

void KxGame_Screen_Gacha_HeroPiece::OnEnable() {
  UtilEventManager::checkInvenUpdate.Add(this, &KxGame_Screen_Gacha_HeroPiece::HandleEventManagerCheckInvenUpdate);
  // Updates that came while the tab was disabled weren't heard, so the list is made afresh.
  isItemUpdate = true;
}

void KxGame_Screen_Gacha_HeroPiece::OnDisable() { UtilEventManager::checkInvenUpdate.RemoveOf(this); }

void KxGame_Screen_Gacha_HeroPiece::OnFrame() {
  if (isItemUpdate) MakeInvenList();
}

void KxGame_Screen_Gacha_HeroPiece::StatusSell(bool isSelling) { invenItemList->IsMultiCheck = isSelling_ = isSelling; }

void KxGame_Screen_Gacha_HeroPiece::MakeInvenList() {
  // Cleared before the work, so that an update raised during it still leads to another rebuild.
  isItemUpdate = false;
  // The callbacks are in place before the list is made below.
  invenItemList->callbackClickHandler = [this](const Ptr<ItemShowData>& piece) { CallbackClickItem(piece); };
  invenItemList->callbackReload = [this] {
    Trace("{0}::CallbackReload(), listCount={1}", object->Name(), invenItemList->listHeroShow.size());
  };
  invenItemList->MakeInvenList();
  SetUI_ActiveSelf(m_EmptyPanel, invenItemList->listHeroShow.empty());
  SetUI_ActiveSelf(m_BalloonPanel, isGachaPiece);
}

void KxGame_Screen_Gacha_HeroPiece::CallbackClickItem(const Ptr<ItemShowData>& showData) {
  Trace("{0}::CallbackClickItem() index={1}", object->Name(), showData ? std::to_string(showData->slotSeqNo) : "null");
  // The card may be older than the inventory, so the piece is looked up again by ISN; a null card
  // or a piece that isn't found opens nothing.
  if (const Ptr<InventoryData> held = showData ? UserData::dInventoryDatas->GetData(showData->ISN) : nullptr)
    Screens::PopUp("KxGamePopup_ItemCraft", held);
}

void KxGame_Screen_Gacha_HeroPiece::HandleEventManagerCheckInvenUpdate(std::int32_t id, const Value::List&) {
  Trace("checkInvenUpdate. , name={0}, ID is: {1}", object->Name(), id);
  isItemUpdate = true;
}

void KxGame_Screen_Gacha_HeroPiece::Describe(Fields& f) {
  FIELDS(f, invenItemList, m_EmptyPanel, m_BalloonPanel, isGachaPiece);
}
