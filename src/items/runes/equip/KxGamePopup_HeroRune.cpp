/*
 * Lets the player try runes on a hero and sends the result to the server once the price is
 * confirmed. Two panels hold the slots: one as the hero wears them, one for the preview. Changes
 * go into the preview's slots and set IsItemUpdate; the next OnFrame rebuilds after_HeroData from
 * those slots, then redraws abilities, cost and silver. MakeHeroRuneList drops the preview and
 * starts again from the selected hero, so the selection must be right before it is called.
 */
#include "items/runes/equip/KxGamePopup_HeroRune.h"

#include <algorithm>
#include <array>
#include <utility>

#include "cards/hero/HeroOrder.h"
#include "cards/hero/SlotHeroCard.h"
#include "cards/item/ItemShowData.h"
#include "cards/rules/Silver.h"
#include "core/IndicatorTypes.h"
#include "core/log/Log.h"
#include "data/hero/MaterialHeroes.h"
#include "data/table/DesignTable.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "items/common/Arguments.h"
#include "items/common/ItemDialogs.h"
#include "items/runes/equip/KxGamePopup_HeroRune_Info.h"
#include "items/runes/lists/InvenRuneList.h"
#include "net/records/Account.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/RunePrices.h"
#include "net/records/Runes.h"
#include "net/records/ServerEvents.h"
#include "net/requests/Requests.h"
#include "net/requests/Rune.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/stack/SceneHold.h"
#include "ui/stack/Screens.h"
#include "ui/widgets/NumberAction.h"

using NetworkModule::UserData;
using UtilFunction::IsExceptionHero;
using UtilFunction::Log;
using UtilFunction::SetUI_ButtonInteractable;
using UtilFunction::SetUI_Text;
using UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(KxGamePopup_HeroRune);

void KxGamePopup_HeroRune::OnCreate() {
  RvController::OnCreate();
  // Both panels report to the same method; the side tells it which one was tapped.
  before_HeroRune_Info->slotClickHandler = [this](std::int32_t slot) { OnButton_EquipSlot(RuneSide::Worn, slot); };
  after_HeroRune_Info->slotClickHandler = [this](std::int32_t slot) { OnButton_EquipSlot(RuneSide::Preview, slot); };
  runeItemList->callbackClickHandler = [this](const Ptr<ItemShowData>& entry) { CallbackClickItem(entry); };
  runeItemList->checkDisableHandler = [this](const Ptr<ItemShowData>& entry) {
    return RuneChoice::CheckDisableHandler(*entry, mode_);
  };
  runeItemList->callbackReload = [this] { IsItemUpdate = true; };
  // ShowSilver compares against this amount, so it must be in place before the first drawing.
  m_BeforeSilver = UserData::myUserInfo->MyPoint_Silver();
  m_SilverAmountAction->SetAnimationText(m_BeforeSilver, m_BeforeSilver, 1, false, true, 0);
}

void KxGamePopup_HeroRune::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkPacketResponse, &KxGamePopup_HeroRune::OnAnswer);
  Listen(UtilEventManager::checkRuneUpgrade, &KxGamePopup_HeroRune::OnRuneUpgrade);
  Listen(UtilEventManager::reportRuneUpgrade, &KxGamePopup_HeroRune::OnReport);
}

void KxGamePopup_HeroRune::OnDisable() {
  RvController::OnDisable();
  CloseRunePopup();
}

void KxGamePopup_HeroRune::OnSet(const Value& data) {
  RvController::OnSet(data);
  before_HeroData = FindRuneHero(Arguments(this, data).Record<HeroShowData>(0));
  // MakeHeroRuneList below finds its hero through the selection and overwrites before_HeroData, so
  // the selection has to be set first.
  if (before_HeroData) Selection::selectHero = before_HeroData;
  CloseRunePopup();
  MakeHeroList();
  runeItemList->MakeInvenList();
  runeItemList->MoveToTop();
  MakeHeroRuneList(true);
  UserData::sIndicatorData->nAddRuneCount = 0;
  Net::Raise(&UtilEventManager::hitCheckIndicator, IndicatorTypes::RuneCount);
}

// --- The hero

void KxGamePopup_HeroRune::MakeHeroList() {
  listHeroShow.clear();
  for (const auto& [hsn, hero] : UserData::dHeroDatas->Datas) {
    if (IsExceptionHero(hero->HeroID, true, true, true)) continue;
    // Only what the order goes by: copies of all their runes would take long.
    const auto listed = Make<HeroShowData>();
    // Assigning through the base type leaves the members that HeroShowData adds as they were made.
    static_cast<HeroData&>(*listed) = *hero;
    listHeroShow.push_back(listed);
  }
  HeroOrder().Sort(listHeroShow);
}

void KxGamePopup_HeroRune::OnButton_HeroChange(std::int32_t dir) {
  const auto count = std::ssize(listHeroShow);
  const auto now =
      std::ranges::find(listHeroShow, Selection::GetSelectHeroHSN(), [](const auto& hero) { return hero->HSN; });
  // Does nothing with fewer than two heroes, with a selected hero that is not in the list, or
  // while a scene hold is taken, as during a rune effect.
  if (count < 2 || now == listHeroShow.end() || SceneHold::IsAnyTaken()) return;
  const auto choice = now - listHeroShow.begin();
  // Adding count - 1 steps back without a negative remainder: of 5 heroes, choice 0 goes back to
  // (0 + 4) % 5 = 4, and choice 4 goes forward to (4 + 1) % 5 = 0.
  const std::int32_t next = listHeroShow[static_cast<std::size_t>((choice + (dir > 0 ? 1 : count - 1)) % count)]->HSN;
  Log(Format("KxGamePopup_HeroRune::OnButton_HeroChange, nChoice={0}, Count={1}, OldHeroHSN={2}, SelectHeroHSN={3}",
             choice, count, (*now)->HSN, next));
  ChangeHero(next);
}

void KxGamePopup_HeroRune::OnButton_HeroSelect() {
  if (SceneHold::IsAnyTaken()) return;
  CloseRunePopup();
  Screens::CheckPopUp("KxGamePopup_HeroRune_Select", Value::List{before_HeroData, this});
}

void KxGamePopup_HeroRune::ChangeHero(std::int32_t hsn) {
  CloseRunePopup();
  // Choosing the hero that is already selected raises no event, yet the preview is still reset
  // below.
  if (hsn != Selection::GetSelectHeroHSN()) {
    Selection::SelectHero(hsn);
    Net::Raise(&UtilEventManager::hitCheckHero, hsn);
  }
  MakeHeroRuneList(true);
}

/// The preview begins anew, from the hero as the session has it.
void KxGamePopup_HeroRune::MakeHeroRuneList(bool isInitRuneEffect) {
  Selection::RefreshSelectedHero(Selection::GetSelectHeroHSN());
  // Passing none makes FindRuneHero begin with the selection just refreshed. If it finds no hero,
  // there is no preview either and both panels are given none.
  before_HeroData = FindRuneHero(nullptr);
  after_HeroData = before_HeroData ? Make<HeroShowData>(before_HeroData) : nullptr;
  ChoiceMainHero->SetCardData(before_HeroData, false);
  SetUI_Text(HeroName,
             before_HeroData && before_HeroData->heroBaseData ? before_HeroData->heroBaseData->excelData.name : "");
  before_HeroRune_Info->SetShowData(before_HeroData, isInitRuneEffect);
  after_HeroRune_Info->SetShowData(after_HeroData, isInitRuneEffect);
  IsItemUpdate = true;
}

// --- The preview

void KxGamePopup_HeroRune::SetPreview(std::int32_t slot, const Ptr<RuneData>& rune) {
  // Changes just the slot; after_HeroData follows at the next drawing. A slot number out of range
  // has no data and is ignored.
  if (const Ptr<ItemShowData> shown = after_HeroRune_Info->SlotData(slot)) shown->SetShowData(rune);
  IsItemUpdate = true;
}

bool KxGamePopup_HeroRune::IsChanged(std::int32_t slot) const {
  const Ptr<ItemShowData> worn = before_HeroRune_Info->SlotData(slot), tried = after_HeroRune_Info->SlotData(slot);
  // The serial decides, so another rune with the same values still counts as a change.
  return worn && tried && worn->ISN != tried->ISN;
}

void KxGamePopup_HeroRune::OnButton_HeroReturn() {
  // Unlike MakeHeroRuneList(true), this leaves the preview panel its memory of the last drawing,
  // so runes that come back can play their effect.
  for (std::int32_t slot = 1; slot <= runeSlotCount; ++slot)
    SetPreview(slot, before_HeroRune_Info->SlotData(slot)->sRuneData);
  CloseRunePopup();
}

void KxGamePopup_HeroRune::OnButton_EquipSlot(RuneSide side, std::int32_t slot) {
  if (mode_ == RuneMode::Sell) return;
  const Ptr<ItemShowData> shown = (side == RuneSide::Worn ? before_HeroRune_Info : after_HeroRune_Info)->SlotData(slot);
  // An empty slot has nothing to tell, so the info of another slot is closed rather than left
  // standing.
  if (shown->ISN < 1) return Screens::CheckSceneClose("KxGamePopup_Rune_SlotInfo", true);
  ShowBeside("KxGamePopup_Rune_SlotInfo", Value::List{slot, shown, side, this});
}

void KxGamePopup_HeroRune::OnButton_HeroEquip() {
  constexpr std::int32_t applyPreview = 21249;
  if (!before_HeroData) return;
  CloseRunePopup();
  // Reckoned afresh, as the preview may have changed since the last drawing.
  const std::int64_t cost = _Show_CheckRune();
  std::array<std::int32_t, runeSlotCount> serials{};
  for (std::size_t i = 0; i < serials.size(); ++i)
    serials[i] = after_HeroRune_Info->SlotData(static_cast<std::int32_t>(i) + 1)->ISN;
  // The player answers later, so the hero and the serials are captured by value: what is sent is
  // what the price was asked for, even if the preview changes meanwhile.
  if (Silver::Check(cost))
    ItemDialogs::AskPrice(applyPreview, cost, [hsn = before_HeroData->HSN, serials] {
      Net::SendPacket_RuneEquip_All(hsn, serials, HighRuneFlag());
    });
}

// --- Drawing

void KxGamePopup_HeroRune::OnFrame() {
  // The flag is cleared before drawing, so several changes within a frame cost one drawing, and a
  // change made while drawing gets another.
  if (std::exchange(IsItemUpdate, false)) ShowHeroInfo();
}

void KxGamePopup_HeroRune::ShowHeroInfo() {
  // Must come first: the abilities and the comparison below it read the runes that this puts into
  // after_HeroData.
  if (after_HeroData) _Show_AfterHeroRune();
  heroAbility.Show(after_HeroData, before_HeroData);
  _Show_CheckRune();
  ShowSilver();
  if (mode_ == RuneMode::Sell) SetUI_TextNumber(SellRefundPrice, RuneChoice::RefundPrice(*runeItemList));
}

void KxGamePopup_HeroRune::_Show_AfterHeroRune() {
  std::vector<std::int32_t> triedOn;
  // A new container instead of changes to the old one: emptied slots drop out, and whatever else
  // holds the old one is not touched.
  after_HeroData->dRuneDatas = Make<RuneDatas>();
  for (std::int32_t slot = 1; slot <= runeSlotCount; ++slot) {
    const Ptr<ItemShowData> shown = after_HeroRune_Info->SlotData(slot);
    if (shown->ISN > 0) after_HeroData->dRuneDatas->Datas.Set(slot, shown->sRuneData);
    shown->isChange(IsChanged(slot));
    if (IsChanged(slot)) triedOn.push_back(shown->ISN);
  }
  after_HeroData->FindBaseData();
  // The panel was given this same after_HeroData and reads its listRuneSet, so it is drawn after
  // the runes are in place.
  after_HeroRune_Info->ShowHeroInfo();
  if (mode_ == RuneMode::Equip) RuneChoice::ClearCheckCard(*runeItemList, triedOn);
}

std::int64_t KxGamePopup_HeroRune::_Show_CheckRune() {
  std::int64_t cost = 0;
  bool differs = false;
  for (std::int32_t slot = 1; slot <= runeSlotCount; ++slot) {
    if (!IsChanged(slot)) continue;
    differs = true;
    // What costs is the rune that comes off, not the one put on: worn 11, 12, 13 against a preview
    // of 11, 40, 13 adds the removal of 12 alone.
    cost += RuneRemovalPrice(*before_HeroRune_Info->SlotData(slot)->sRuneData, *UserData::lGMEventDatas,
                             *UserData::dInventoryDatas);
  }
  SetUI_TextNumber(UnEquipPriceText, cost);
  // Goes by the change and not by the cost, so a change that costs nothing can still be applied.
  SetUI_ButtonInteractable(uiButton_HeroEquip, differs);
  return cost;
}

void KxGamePopup_HeroRune::ShowSilver() {
  const std::int32_t silver = UserData::myUserInfo->MyPoint_Silver();
  // The exchange hands over the old amount as the start and stores the new one, so the same change
  // is not animated again.
  if (silver != m_BeforeSilver)
    m_SilverAmountAction->SetAnimationText(std::exchange(m_BeforeSilver, silver), silver, 1, false, true, 0);
}

void KxGamePopup_HeroRune::CloseRunePopup() {
  CloseRunePopups();
  // The chosen entry is cleared along with the popups, so no rune stays chosen without them.
  RuneChoice::Select(selectSlotData, nullptr);
}

void KxGamePopup_HeroRune::OnButton_Help() { Screens::CheckPopUp("KxGamePopup_RuneInfo_Ability"); }

void KxGamePopup_HeroRune::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, before_HeroRune_Info, after_HeroRune_Info, runeItemList, ChoiceMainHero, HeroName, heroAbility,
         m_SilverAmountAction);
  FIELDS(f, UnEquipPriceText, SellRefundPrice, uiButton_HeroEquip, RuneEqup_Panel, RuneSell_Panel, RuneLock_Panel,
         TextEffectAniPanel);
  CALLS(f, OnButton_Close, OnButton_HeroChange, OnButton_HeroSelect, OnButton_HeroReturn, OnButton_HeroEquip,
        OnButton_Help);
  CALLS(f, OnButton_ModeSell, OnButton_RuneAll, OnButton_RuneSell, OnButton_RuneCancel, OnButton_ModeLock,
        OnButton_RuneOK);
}
