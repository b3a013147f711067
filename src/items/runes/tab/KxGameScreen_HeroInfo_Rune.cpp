/*
 * Shows the runes of the selected hero and keeps the mode that tells the list of a set what a tap
 * does. Events about the inventory or a hero draw nothing themselves: they set isItemUpdate, and
 * an inventory event may also leave the slot just filled in Last_EquipSlot. DrawItem refreshes the
 * set pages, hands the hero to runeSlots and then forgets that slot; the effect handler reads it
 * to float up the new rune's texts. The mode buttons go through SetMode, while a closing list
 * resets the mode in runeItemList.
 */
#include "items/runes/tab/KxGameScreen_HeroInfo_Rune.h"

#include <utility>

#include "cards/item/ItemShowData.h"
#include "cards/rules/GameRules.h"
#include "cards/rune/RuneTexts.h"
#include "core/UtilEventManager.h"
#include "core/log/Log.h"
#include "data/item/DataItem_Item.h"
#include "data/stage/Unlocks.h"
#include "data/table/DesignTable.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "items/common/EventLog.h"
#include "items/runes/equip/KxGamePopup_HeroRune_Info.h"
#include "items/runes/tab/KxGamePopup_Rune_ItemList.h"
#include "net/records/HeroShowData.h"
#include "net/records/Runes.h"
#include "net/session/Selection.h"
#include "ui/Presentation.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"
#include "ui/overlays/GameUI_Notice.h"
#include "ui/stack/RvController.h"
#include "ui/stack/SceneHold.h"
#include "ui/stack/Screens.h"
#include "ui/stack/TutorialDirector.h"

using UtilFunction::AddChild;
using UtilFunction::CheckGame_StageClear;
using UtilFunction::FadeOutRoutine;
using UtilFunction::Log;
using UtilFunction::LogComponentName;
using UtilFunction::LogTrace;
using UtilFunction::MoveRoutine;
using UtilFunction::ScaleRoutine;
using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(KxGameScreen_HeroInfo_Rune);

void KxGameScreen_HeroInfo_Rune::OnCreate() {
  // A tap on a worn rune takes the same way as a tap in the list, which calls OnButton_EquipSlot
  // to compare.
  runeSlots->slotClickHandler = [this](std::int32_t slot) { OnButton_EquipSlot(slot); };
  runeSlots->effectHandler = [this](bool isRuneSet) { DrawEquipTextEffect(isRuneSet); };
  listTabRuneMenu.Bind(this);
  for (Toggle* tab : listTabRuneMenu.tabButton)
    tab->onChanged.Add(this, [](bool isOn) {
      // Only the tab that is switched on acts, so the one switched off does not close the popups a
      // second time.
      if (isOn) CloseRunePopups();
    });
}

void KxGameScreen_HeroInfo_Rune::OnEnable() {
  // The tokens are kept because OnDisable needs them to remove these two handlers.
  inventoryEvent_ = UtilEventManager::checkInvenUpdate.Add(this, &KxGameScreen_HeroInfo_Rune::OnInventoryChanged);
  heroEvent_ = UtilEventManager::checkHeroReached.Add(this, &KxGameScreen_HeroInfo_Rune::OnHeroChanged);
  // No event is heard while the tab is disabled, so it has to be drawn anew, and a slot left from
  // before must not set off the texts.
  Last_EquipSlot = 0;
  isItemUpdate = true;
  TextEffectPanel->DestroyChildren();
  if (callback_OnEnable) callback_OnEnable();
}

void KxGameScreen_HeroInfo_Rune::OnDisable() {
  UtilEventManager::checkInvenUpdate.Remove(inventoryEvent_);
  UtilEventManager::checkHeroReached.Remove(heroEvent_);
  // When the list of a set closes, it calls runeItemList with none, which brings the mode back to
  // Equip.
  CloseRunePopups();
}

void KxGameScreen_HeroInfo_Rune::OnInventoryChanged(std::int32_t id, const Value::List& listParams) {
  LogHubEvent(this, "CheckInvenUpdate", id);
  isItemUpdate = true;
  // An event without parameters keeps the slot of an earlier one, which is still waiting to be
  // drawn.
  if (!listParams.empty()) Last_EquipSlot = listParams[0].Int();
}

void KxGameScreen_HeroInfo_Rune::OnHeroChanged(std::int32_t hsn, const Value::List&) {
  LogHubEvent(this, "CheckHero reahed", hsn);
  isItemUpdate = true;
  TutorialDirector* tutorial = TutorialDirector::Instance();
  RvController* host = object->FindUp<RvController>();
  // The lesson is looked for only when the event is about the selected hero. It also waits while
  // any scene hold is taken, such as the one in WaitBuffText.
  if (host && hsn == Selection::GetSelectHeroHSN() && !tutorial->IsWaitTutorial() && !SceneHold::IsAnyTaken())
    tutorial->CheckTutorial("KxGameScreen_HeroInfo/TabPage3", host);
}

// --- Drawing

void KxGameScreen_HeroInfo_Rune::OnFrame() {
  TabPageBase::OnFrame();
  // The price is asked for on each frame, since the list does not tell the tab when a rune is
  // ticked or unticked.
  if (mode_ == RuneMode::Sell && _runeItemList)
    SetUI_TextNumber(UI_RefundPriceText, _runeItemList->GetRuneRefundPrice());
}

void KxGameScreen_HeroInfo_Rune::DrawItem() {
  LogTrace(this, "#1");
  // Done before the hero is looked at, so the counts of the sets are right even when none is
  // selected.
  for (TabPageBase* page : listTabRuneMenu.tabPage) page->SetPage_Event("ShowRuneSetList", 0);
  ShowModePanels();
  const Ptr<HeroShowData> hero = Selection::selectHero;
  if (!hero) return;
  // Stores the new hero and compares with the former in one step. The popups close for another
  // hero, as they were opened for the one before.
  const bool isAnother = std::exchange(beforeHeroHSN, hero->HSN) != hero->HSN;
  if (isAnother) CloseRunePopups();
  // What the equipment popup above changes, it celebrates itself.
  runeSlots->SetShowData(hero, isAnother || Screens::IsSceneActive("KxGamePopup_HeroRune"));
  runeSlots->ShowHeroInfo();
  // Has to stay behind the calls above, whose effect handler reads the slot. Left standing, it
  // would make a later draw float the same texts again.
  Last_EquipSlot = 0;
  LogTrace(this, "#9");
}

void KxGameScreen_HeroInfo_Rune::ShowModePanels() {
  // A list of stones gets no mode panel, as ListsRunes() is false for it; nor does the tab when no
  // list is open.
  SetUI_ActiveSelf(objRuneModePanel, mode_ == RuneMode::Equip && _runeItemList && _runeItemList->ListsRunes());
  SetUI_ActiveSelf(objRuneSellPanel, mode_ == RuneMode::Sell);
  SetUI_ActiveSelf(objRuneLockPanel, mode_ == RuneMode::Lock);
}

// --- Buttons

void KxGameScreen_HeroInfo_Rune::runeItemList(KxGamePopup_Rune_ItemList* list) {
  // Stored first, as ShowModePanels reads it. On closing, the mode is set directly: SetMode would
  // also call CloseRuneInfoPopups, and the list has dealt with its own info popup in OnDisable.
  _runeItemList = list;
  if (!list) {
    mode_ = RuneMode::Equip;
    isItemUpdate = true;  // the runes that were looked at are new no more
  }
  ShowModePanels();
}

void KxGameScreen_HeroInfo_Rune::SetMode(RuneMode mode) {
  // The mode must be stored before ClearSelectCard, which asks the tab for it to decide whether
  // several runes can be ticked.
  mode_ = mode;
  if (mode != RuneMode::Equip) CloseHeroList();
  CloseRuneInfoPopups();
  if (_runeItemList) _runeItemList->ClearSelectCard();
  ShowModePanels();
}

void KxGameScreen_HeroInfo_Rune::CloseHeroList() const {
  // The host is called by the method's name, so renaming that method there breaks this without an
  // error from the compiler. Without a host nothing happens.
  if (RvController* host = object->FindUp<RvController>()) host->Call("OnButton_ListClose");
}

void KxGameScreen_HeroInfo_Rune::OnButton_ModeLock() {
  constexpr std::int32_t howToLock = 21701;
  SetMode(RuneMode::Lock);
  Dialogs::ShowToast(howToLock);
}

void KxGameScreen_HeroInfo_Rune::OnButton_RuneSell() {
  if (_runeItemList) _runeItemList->SellRuneCard();
}

void KxGameScreen_HeroInfo_Rune::OnButton_EquipSlot(std::int32_t nEquipSlotIndex) {
  const Ptr<ItemShowData> shown = runeSlots->SlotData(nEquipSlotIndex);
  // While selling or locking, a tap in the list reaches this too but opens nothing to compare
  // with.
  if (mode_ != RuneMode::Equip || !shown) return;
  // The slot is empty, so a popup that still shows the rune of another slot is closed.
  if (shown->ISN < 1) return Screens::CheckSceneClose("KxGamePopup_Rune_SlotInfo", true);
  ShowBeside("KxGamePopup_Rune_SlotInfo", Value::List{nEquipSlotIndex, shown});
}

void KxGameScreen_HeroInfo_Rune::OnButton_Help() { Screens::CheckPopUp("KxGamePopup_RuneInfo_Ability"); }

void KxGameScreen_HeroInfo_Rune::OnButton_HeroRune() {
  constexpr std::int32_t withToast = 1;
  const std::int32_t stage = StageThatOpens(Unlock::RuneEquipment);
  if (!CheckGame_StageClear(stage, withToast))
    return Log(Format("{0}::OnButton_HeroRune(), return CheckGame_StageClear nOpenStageIndex={1}",
                      LogComponentName(this), stage));
  Screens::PopUp("KxGamePopup_HeroRune", Selection::selectHero);
}

// --- Floating texts

void KxGameScreen_HeroInfo_Rune::DrawEquipTextEffect(bool bSetEffect) {
  constexpr int mainSize = 32, optionSize = 30, setSize = 40;
  constexpr float step = 0.2f, beforeSet = 0.3f;
  const Color white{1, 1, 1}, green{127 / 255.f, 1, 178 / 255.f};
  const Ptr<ItemShowData> shown = runeSlots->SlotData(Last_EquipSlot);
  if (!shown || !shown->itemBaseData) return;
  // Former texts are stopped before their lines are destroyed, as their routines work on those
  // lines. WaitBuffText starts after that, or it would be stopped as well.
  StopAllRoutines();
  TextEffectPanel->DestroyChildren();
  Start(WaitBuffText());

  const RuneData& rune = *shown->sRuneData;
  AddBuffText(rune.runeMainEffectText(), mainSize, white, 0.3f);
  AddBuffText(rune.sRuneSubOptionData->EffectText(), mainSize, white, 0.5f);
  // Each option takes the present delay and moves it on by 0.2. Three options start at 0.9, 1.1
  // and 1.3 seconds and leave 1.5, so the text of the set follows at 1.8.
  float delay = 0.9f;
  for (const auto& [slot, option] : rune.dRuneOptionDatas->Datas)
    AddBuffText(option->EffectText(), optionSize, white, std::exchange(delay, delay + step));
  if (bSetEffect)
    AddBuffText(RuneSetEffectText(shown->itemBaseData->excelData.setIndex), setSize, green, delay + beforeSet);
}

void KxGameScreen_HeroInfo_Rune::AddBuffText(const std::string& text, int size, Color color, float delay) {
  // An empty text gets no line, but the caller's delays do not close the gap.
  if (text.empty()) return;
  Object* line = AddChild(TextEffectPanel, TextEffectPrefab);
  // Hidden until its delay is over; BuffTextRoutine shows it.
  line->SetActive(false);
  Text* label = line->Find<Text>();
  label->SetText(text);
  label->SetSize(size);
  label->SetColor(color);
  Start(BuffTextRoutine(label, delay));
}

Routine KxGameScreen_HeroInfo_Rune::BuffTextRoutine(Ref<Text> text, float delay) {
  constexpr float rise = 120, drift = 20;
  co_await Seconds(delay);
  // The text has to sit on a direct child of the prefab's root. Deeper down, its parent would not
  // be the line that AddBuffText has hidden.
  const Ref<Object> line = text->object->Parent();
  line->SetActive(true);
  line->SetLocalScale(0);
  Start(ScaleRoutine(0, 0.1f, 1, line));
  Start(MoveRoutine(0.1f, 0.7f, line, 0, rise));
  Start(MoveRoutine(0.8f, 0.2f, line, 0, drift, 0, rise));
  Start(FadeOutRoutine(0.6f, 0.4f, text));
  if (const Ref<Image> background = line->Find<Image>()) Start(FadeOutRoutine(0.6f, 0.4f, background));
  // The last move (0.8 and 0.2) and the fades (0.6 and 0.4) end at 1 second, so a longer effect
  // needs a longer wait. The line is only hidden here; the next effect or OnEnable destroys it.
  co_await Seconds(1);
  SetUI_ActiveSelf(line, false);
}

Routine KxGameScreen_HeroInfo_Rune::WaitBuffText() {
  constexpr float seconds = 1.5f;
  CloseHeroList();
  // Cover and hold last as long as these two variables, so they need their names: temporaries
  // would be let go before the wait begins. Texts that start late can outlast them.
  const NoticeCover cover(&GameUI_Notice::EnableEmptyBG);
  const SceneHold hold("KxGameScreen_HeroInfo_Rune");
  co_await Seconds(seconds);
}

void KxGameScreen_HeroInfo_Rune::Describe(Fields& f) {
  FIELDS(f, listTabRuneMenu, runeSlots, UI_RefundPriceText, objRuneModePanel, objRuneSellPanel, objRuneLockPanel,
         TextEffectPanel, TextEffectPrefab);
  CALLS(f, OnButton_ModeSell, OnButton_RuneSell, OnButton_RuneCancel, OnButton_ModeLock, OnButton_RuneOK, OnButton_Help,
        OnButton_HeroRune);
}
