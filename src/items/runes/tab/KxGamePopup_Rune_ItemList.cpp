/*
 * Shows what the player holds of one set and passes taps on to the rune tab, the info popup and
 * RuneChoice. The tab keeps the mode, which is asked for at each use; OnSet makes the list known
 * to the tab and OnDisable takes it back. Answers about wearing and selling rebuild the list,
 * while locks and upgrades replace a single rune in it. The frame of the tapped card follows
 * selectSlotData, which is cleared when the info popup closes, the mode changes or the list goes
 * away.
 */
#include "items/runes/tab/KxGamePopup_Rune_ItemList.h"

#include "cards/item/InvenItemList.h"
#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "core/log/Log.h"
#include "data/item/DataItem_Item_SetData.h"
#include "data/resources/ResManagerMessage.h"
#include "data/table/DesignTable.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "items/common/Arguments.h"
#include "items/common/EventLog.h"
#include "items/runes/info/RuneInfoPopup.h"
#include "items/runes/tab/KxGameScreen_HeroInfo_Rune.h"
#include "net/records/Runes.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"
#include "ui/stack/TutorialDirector.h"

using UtilFunction::Log;
using UtilFunction::LogComponentName;
using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_Text;

REGISTER_COMPONENT(KxGamePopup_Rune_ItemList);

void KxGamePopup_Rune_ItemList::OnCreate() {
  RvController::OnCreate();
  // Set once, as the handlers read Mode() when they are called and so follow a later change of
  // mode.
  uiInvenRuneList->callbackClickHandler = [this](const Ptr<ItemShowData>& entry) { CallbackClickItem(entry); };
  uiInvenRuneList->checkDisableHandler = [this](const Ptr<ItemShowData>& entry) {
    return RuneChoice::CheckDisableHandler(*entry, Mode());
  };
  uiInvenRuneList->callbackReload = [this] { SetUI_ActiveSelf(EmptyText, uiInvenRuneList->listHeroShow.empty()); };
}

void KxGamePopup_Rune_ItemList::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkPacketResponse, &KxGamePopup_Rune_ItemList::OnAnswer);
  Listen(UtilEventManager::checkRuneUpgrade, &KxGamePopup_Rune_ItemList::OnRuneUpgrade);
  Listen(UtilEventManager::reportRuneUpgrade, &KxGamePopup_Rune_ItemList::OnReport);
}

void KxGamePopup_Rune_ItemList::OnSet(const Value& data) {
  constexpr std::int32_t nameAndPieces = 20193;
  RvController::OnSet(data);
  const Arguments arguments(this, data);
  const std::int32_t runeSetIndex = arguments.Int(0);
  Log(Format("{0}::OnSet(), runeSetIndex={1}", LogComponentName(this), runeSetIndex));
  // Leaves before the tab is read from the payload, so this call does not make the list known to
  // it.
  if (runeSetIndex < 1) return CloseThis();
  screenInfoRune = arguments.Part<KxGameScreen_HeroInfo_Rune>(1);
  if (const auto set = DataItem_Item_SetData::Instance()->GetResource(runeSetIndex)) {
    SetUI_Text(uiItemSetOp_0,
               ResManagerMessage::GetMsg(nameAndPieces, set->strRuneSetName, set->excelData.set_piece_required));
    SetUI_Text(uiItemSetOp_1, set->strRuneSetDesc);
  }

  InvenItemList& list = *uiInvenRuneList;
  list.RuneSetIndex = runeSetIndex;
  // Without a type in the payload, or with 0, the list keeps the one it has. The next line depends
  // on the outcome, so it has to follow.
  if (const std::int32_t runeInvenType = arguments.Int(2); runeInvenType > 0)
    list.itemListType = static_cast<InvenItemList::eInvenList>(runeInvenType);
  list.efxCashRune = list.itemListType == InvenItemList::eInvenList::PASS;
  list.MakeInvenList();
  list.MoveToTop();
  // Comes last because the tab answers by calling ListsRunes(), which reads the type set above.
  // Done earlier, its mode panel would go by the former type.
  if (screenInfoRune) screenInfoRune->runeItemList(this);
}

void KxGamePopup_Rune_ItemList::OnDisable() {
  RvController::OnDisable();
  // The frame goes first, then the info popup, unless the equipment popup is active and may be
  // using it. Telling the tab puts its mode back to Equip.
  RuneChoice::Select(selectSlotData, nullptr);
  if (!Screens::IsSceneActive("KxGamePopup_HeroRune")) Screens::CheckSceneClose("KxGamePopup_Rune_ItemInfo", true);
  if (screenInfoRune) screenInfoRune->runeItemList(nullptr);
}

void KxGamePopup_Rune_ItemList::OnTutorialEnter() {
  RvController::OnTutorialEnter();
  for (SlotItemCard* card : object->FindAll<SlotItemCard>()) card->SlotUpdate();
}

// Without a tab there is nobody to choose a mode, so taps work as for wearing.
RuneMode KxGamePopup_Rune_ItemList::Mode() const { return screenInfoRune ? screenInfoRune->Mode() : RuneMode::Equip; }

bool KxGamePopup_Rune_ItemList::ListsRunes() const {
  return uiInvenRuneList->itemListType == InvenItemList::eInvenList::RUNE;
}

// The tab calls this after it has stored the new mode, since Mode() reads it back from there.
// Several cards can be ticked only for a sale; ticks and frame from the former mode are dropped.
void KxGamePopup_Rune_ItemList::ClearSelectCard() {
  uiInvenRuneList->IsMultiCheck = Mode() == RuneMode::Sell;
  RuneChoice::Select(selectSlotData, nullptr);
  RuneChoice::ClearCheckCard(*uiInvenRuneList);
}

std::int64_t KxGamePopup_Rune_ItemList::GetRuneRefundPrice() const { return RuneChoice::RefundPrice(*uiInvenRuneList); }

void KxGamePopup_Rune_ItemList::SellRuneCard() { RuneChoice::SellChecked(*uiInvenRuneList); }

// The frame moves first. The tab then shows the worn rune of the same slot, which it does only in
// Equip mode, and the info popup of the tapped rune opens beside the list.
void KxGamePopup_Rune_ItemList::CallbackClickItem(const Ptr<ItemShowData>& entry) {
  LogTappedEntry(this, entry->slotSeqNo);
  RuneChoice::Select(selectSlotData, entry);
  if (screenInfoRune) screenInfoRune->OnButton_EquipSlot(entry->sRuneData->RuneSlot);  // to compare
  ShowBeside("KxGamePopup_Rune_ItemInfo", Value::List{entry->ISN, entry->slotCard, RuneSide::Tab, screenInfoRune},
             [self = Ref(this)] {
               // The popup may close after the list is gone, hence the test of the reference.
               if (self) RuneChoice::Select(self->selectSlotData, nullptr);
             });
  RuneChoice::Tap(*entry, Mode());  // last: a popup that opens hides what was said
}

// --- Answers

void KxGamePopup_Rune_ItemList::ChangeHeroRuneList(UtilEventManager::ListParams listParams) {
  // An event that names no rune changes nothing. Otherwise one entry is replaced, and the list is
  // not built again.
  if (const Ptr<RuneData> rune = RuneOfEvent(listParams)) uiInvenRuneList->ReplaceRune(rune);
}

void KxGamePopup_Rune_ItemList::OnAnswer(UtilEventManager::Packet packet, std::int32_t nResult,
                                         UtilEventManager::ListParams listParams) {
  using namespace PacketProtocol;
  // Wearing and selling can change which runes belong in the list, so it is made anew; a lock
  // changes only the rune itself. Other packets leave at once and reach neither the log nor the
  // tutorial test. The result is logged and decides nothing here.
  switch (packet) {
    case IC_RuneEquip:
    case IC_RuneUnEquip:
    case IC_RuneEquipAll:
    case IC_ItemSell:
    case IC_ItemSellAll: uiInvenRuneList->MakeInvenList(); break;
    case IC_HeroRuneLock:
    case IC_InventoryRuneLock: ChangeHeroRuneList(listParams); break;
    default: return;
  }
  LogHubAnswer(this, packet, nResult);
  // The lesson goes on outside the list, and lets nobody close it.
  const TutorialDirector* tutorial = TutorialDirector::Instance();
  if (packet == IC_RuneEquip && (tutorial->IsShowTutorial() || tutorial->IsWaitTutorial())) CloseThis();
}

void KxGamePopup_Rune_ItemList::OnRuneUpgrade(std::int32_t nResult, UtilEventManager::ListParams listParams) {
  LogHubEvent(this, "checkRuneUpgrade", nResult);
  // While the popup that works on a rune is open, the change is left out here. It arrives through
  // OnReport when that work ends.
  if (!IsRuneWorkOpen()) ChangeHeroRuneList(listParams);
}

void KxGamePopup_Rune_ItemList::OnReport(std::int32_t id, UtilEventManager::ListParams listParams) {
  LogHubEvent(this, "reportRuneUpgrade", id);
  ChangeHeroRuneList(listParams);
}

void KxGamePopup_Rune_ItemList::Describe(Fields& f) {
  RvController::Describe(f);
  // The tab and the selected entry are not listed, as OnSet and the taps fill them while the popup
  // is open.
  FIELDS(f, uiItemSetOp_0, uiItemSetOp_1, uiInvenRuneList, EmptyText);
  CALLS(f, OnButton_Close);
}
