/*
 * Draws the page that raises a rune's level and keeps the state that a run of attempts reads.
 * DrawRune fetches the record from the parent popup, stores its level and price, fills the texts
 * and finally compares the options with those drawn before. The run loop relies on that stored
 * level and price, so the page has to be drawn again after each rise. The drop-down decides what
 * the repeat button aims for, and its choice is kept in the user preferences. SetButtonStatus
 * switches the panels between resting, a single attempt and a series.
 */
#include "items/runes/work/KxGamePopup_Rune_Level_BuildUp.h"

#include <algorithm>
#include <string>
#include <utility>

#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "cards/rules/GameDataDisplay.h"
#include "cards/rune/RuneTexts.h"
#include "core/UtilEventManager.h"
#include "core/log/Log.h"
#include "core/settings/UserPrefs.h"
#include "data/item/DataItem_Item_Upgrade_Op.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/table/DesignTable.h"
#include "engine/base/Format.h"
#include "engine/device/Sound.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "items/runes/work/KxGamePopup_Rune_Level.h"
#include "items/runes/work/RunePresentation.h"
#include "net/records/RunePrices.h"
#include "net/records/Runes.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/lists/DropDownList.h"

using NetworkModule::UserData;
using UtilFunction::GameSystemEffectText;
using UtilFunction::Log;
using UtilFunction::LogComponentName;
using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_ButtonImage;
using UtilFunction::SetUI_ButtonInteractable;
using UtilFunction::SetUI_Text;
using UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(KxGamePopup_Rune_Level_BuildUp);

namespace {
constexpr const char* targetChoiceKey = "UserPrefs_RuneLevelRepeat";
// The choices run from 0 to 5: 0 is the fixed series, and n aims for level n * 3, so 5 means level
// 15.
constexpr std::int32_t lastTargetChoice = 5;

void ItemDescValue(const std::string& text, Text* left, Text* right) {
  const auto [name, value] = SplitOptionText(text);
  SetUI_Text(left, name);
  SetUI_Text(right, value);
}
}  // namespace

void KxGamePopup_Rune_Level_BuildUp::OnCreate() {
  constexpr std::int32_t firstCaption = 21363;
  script_RuneLevel = object->FindUp<KxGamePopup_Rune_Level>();
  // The captions are consecutive messages, so entry 3 shows message 21366.
  for (std::int32_t index = 0; index <= lastTargetChoice; ++index)
    dropDownList->Items.push_back(
        Make<DropDownListItem>(ResManagerMessage::GetMsg(firstCaption + index), std::to_string(index)));
  dropDownList->RebuildPanel();
  dropDownList->SetItemsToDisplay(lastTargetChoice + 1);
  dropDownList->OnSelectionChanged.Add(this, &KxGamePopup_Rune_Level_BuildUp::SortSelectionChangedDropList);
}

void KxGamePopup_Rune_Level_BuildUp::OnEnable() {
  // The token is kept because OnDisable needs it to stop listening.
  listening_ = UtilEventManager::checkRuneUpgrade.Add(this, &KxGamePopup_Rune_Level_BuildUp::OnRuneUpgrade);
  SetButtonStatus(Buttons::Idle);
  if (callback_OnEnable) callback_OnEnable();
}

void KxGamePopup_Rune_Level_BuildUp::OnDisable() {
  UtilEventManager::checkRuneUpgrade.Remove(listening_);
  // With the drawn values forgotten, the next drawing has nothing to compare with, and no option
  // shines merely because the page was reopened. The effects are put out here too, without relying
  // on their routines to finish.
  beforeRuneOptionDatas.reset();
  for (const runeItemOp& row : listRuneItems) SetUI_ActiveSelf(row.UIFX_Rune_option, false);
}

void KxGamePopup_Rune_Level_BuildUp::OnButton_Close() { script_RuneLevel->OnButton_Close(); }

bool KxGamePopup_Rune_Level_BuildUp::DrawRune() {
  // A missing parent or a missing rune counts as nothing changed, and the page stays as it was.
  const Ptr<RuneData> found = script_RuneLevel ? script_RuneLevel->FindSlotRuneData() : nullptr;
  if (!found) return false;
  script_RuneLevel->CheckRuneWork();
  const Ptr<ItemShowData> shown = RuneShowData(found);
  if (!shown->itemBaseData) {
    OnButton_Close();
    return false;
  }
  const RuneData& rune = *shown->sRuneData;
  // The run loop tests these two members against its last level and the player's silver. They must
  // be set before ShowTargets, which uses the level.
  runeLevel_ = rune.RuneLevel;
  nUpgradeCost = RuneUpgradePrice(rune);

  slotItemCard->SetCardData(shown, false);
  SetUI_TextNumber(uiTextPrice, nUpgradeCost);
  SetUI_Text(uiItemName, rune.runeNameText());
  SetUI_Text(uiItemDesc, rune.runeMainEffectText());
  SetUI_Text(uiItemGrade, rune.runeGradeText());
  ItemDescValue(rune.sRuneSubOptionData->EffectText(), uiItemDescSub_Left, uiItemDescSub_Right);
  ShowNextValue(rune);
  ShowMilestone(rune);
  ShowTargets();
  // During a run SetButtonStatus has hidden this panel, and a redraw between attempts must not
  // bring it back. At rest it disappears once the highest level is reached.
  if (!isRunning_) SetUI_ActiveSelf(uiButtonPanel, runeLevel_ < highestRuneLevel);
  script_RuneLevel->ShowSilver();
  Log(Format("{0}::DrawItem(), enchantType={1}, enchantIndex={2}, runeLevel={3}", LogComponentName(this),
             static_cast<std::int32_t>(script_RuneLevel->enchantType), script_RuneLevel->enchantIndex, runeLevel_));
  // Comes last and once per drawing: it replaces the remembered values, so a second call would
  // find no change.
  return ShowOptions(rune);
}

void KxGamePopup_Rune_Level_BuildUp::ShowNextValue(const RuneData& rune) {
  const auto values = DataItem_Item_Upgrade_Op::Instance()->GetResource(rune.RuneMainOptionID);
  std::string text;
  // The list is indexed by level, so a rune at level 4 reads entry 5. The bounds keep a negative
  // level out and stop at the highest, where there is no next value and the main effect is centred
  // instead.
  if (values && rune.RuneLevel >= 0 && rune.RuneLevel < highestRuneLevel)
    text = GameSystemEffectText(rune.runeSystemEffect(), values->listLevel[rune.RuneLevel + 1]);
  if (!text.empty() && rune.RuneLevel == highestRuneLevel - 1) text = "<color=red>" + text + "</color>";
  SetUI_ActiveSelf(uiNextPanel, !text.empty());
  SetUI_Text(uiNextDesc, text);
  uiItemDesc->SetAlignment(text.empty() ? TextAnchor::MiddleCenter : TextAnchor::MiddleRight);
}

/// Every third level up to twelve adds an option or, where the rune has come with one, improves one.
void KxGamePopup_Rune_Level_BuildUp::ShowMilestone(const RuneData& rune) {
  constexpr std::int32_t addsOption = 20194, improvesOption = 20195, lastStep = 20188, atTheTop = 20207;
  const std::int32_t level = rune.RuneLevel;
  // True one level short of a multiple of three, except for the very last step. At level 5 the
  // remainder is 2 and 5 / 3 is 1, so a rune of grade 1 or less is promised a new option and a
  // higher grade an improved one.
  const bool isMilestone = level < highestRuneLevel - 1 && level % levelsPerTarget == levelsPerTarget - 1;
  SetUI_ActiveSelf(uiUpgradePanel, isMilestone);
  if (isMilestone)
    return SetUI_Text(uiUpgradeText, ResManagerMessage::GetMsg(
                                         rune.runeGrade() <= level / levelsPerTarget ? addsOption : improvesOption));
  SetUI_Text(uiUpgradeText, level == highestRuneLevel - 1 ? ResManagerMessage::GetMsg(lastStep)
                            : level == highestRuneLevel   ? ResManagerMessage::GetMsg(atTheTop)
                                                          : "");
}

/// A target that the rune has passed gives way to the next one, but stays the player's choice.
void KxGamePopup_Rune_Level_BuildUp::ShowTargets() {
  // Clamped because the stored number is used as an index into the list.
  std::int32_t choice = std::clamp(GameUserData::UserPrefs::PreGetInt(targetChoiceKey), 0, lastTargetChoice);
  // With choice 2, which is level 6, a rune at level 7 gets 7 / 3 + 1 = 3, so the list shows level
  // 9. Reaching the target exactly counts as passing it: level 6 gives 3 as well.
  if (choice > 0 && runeLevel_ < highestRuneLevel && runeLevel_ >= choice * levelsPerTarget)
    choice = runeLevel_ / levelsPerTarget + 1;
  // While this is false, SortSelectionChangedDropList doesn't save, so a target moved on by the
  // code never overwrites the player's own. The direct call applies the choice and refreshes the
  // repeat button even if the list reports no change.
  IsSelectDopDownIndex = false;
  dropDownList->SetItemIndex(choice);
  SortSelectionChangedDropList(choice);
  IsSelectDopDownIndex = true;
}

void KxGamePopup_Rune_Level_BuildUp::SortSelectionChangedDropList(std::int32_t index) {
  Log(Format("SortSelectionChangedDropList index={0}", index));
  nSelectDopDownIndex = index;
  // Choice 0 can always be repeated; a target only while the rune is below it, so choice 3 is open
  // up to level 8.
  SetUI_ButtonInteractable(uiRepeatBtn, index < 1 || runeLevel_ < index * levelsPerTarget);
  if (IsSelectDopDownIndex) GameUserData::UserPrefs::PreSetInt(targetChoiceKey, index);
}

bool KxGamePopup_Rune_Level_BuildUp::ShowOptions(const RuneData& rune) {
  const auto& options = rune.dRuneOptionDatas->Datas;
  std::map<std::int32_t, std::int32_t> values;
  bool hasChanged = false;
  std::int32_t position = 0;
  for (const runeItemOp& row : listRuneItems) {
    // Options fill the rows in their stored order, and rows left over are given an empty text.
    const Ptr<RuneOptionData> option = position < options.Count() ? options.At(position++).second : nullptr;
    ItemDescValue(option ? option->EffectText() : "", row.itemOp_0, row.itemOp_1);
    if (!option) continue;
    values[option->OptionID] = option->Param;
    // On the first drawing there is nothing to compare with, so values are only collected.
    if (!beforeRuneOptionDatas) continue;
    // An option is unchanged only if the same identifier was there with the same value; a newly
    // added one therefore shines too.
    const auto before = beforeRuneOptionDatas->find(option->OptionID);
    if (before != beforeRuneOptionDatas->end() && before->second == option->Param) continue;
    hasChanged = true;
    Start(WaitEffectRuneOption(row.UIFX_Rune_option));
  }
  beforeRuneOptionDatas = std::move(values);
  return hasChanged;
}

// The effect is taken by value, because the coroutine still needs it after the wait.
Routine KxGamePopup_Rune_Level_BuildUp::WaitEffectRuneOption(Ref<Object> effect) {
  Sound::Play("RUNE_option");
  SetUI_ActiveSelf(effect, true);
  co_await Seconds(1);
  SetUI_ActiveSelf(effect, false);
}

void KxGamePopup_Rune_Level_BuildUp::SetButtonStatus(Buttons buttons) {
  SetUI_ActiveSelf(uiButtonPanel, buttons == Buttons::Idle);
  SetUI_ActiveSelf(closeButton, buttons == Buttons::Idle);
  SetUI_ActiveSelf(uiRepeatPanel, buttons == Buttons::Repeating);
  // Every change of state withdraws an earlier stop, so a press during one run can't end the next
  // before it starts.
  isRepeatStop(false);
}

void KxGamePopup_Rune_Level_BuildUp::isRepeatStop(bool isStop) {
  _isRepeatStop = isStop;
  SetUI_ButtonImage(uiRepeatStopBtn, ResManager::GetResSprite(isStop ? "bt_n" : "bt_b"));
}

// Plays the presentation without sending a request or touching the rune.
Routine KxGamePopup_Rune_Level_BuildUp::Test_PowerUp() { co_await PresentRunePower(uifx_Rine_powerup, true, ""); }
Routine KxGamePopup_Rune_Level_BuildUp::Test_PowerFail() { co_await PresentRunePower(uifx_Rine_powerup, false, ""); }

void KxGamePopup_Rune_Level_BuildUp::runeItemOp::Describe(Fields& f) {
  FIELDS(f, itemOp_0, itemOp_1, UIFX_Rune_option);
}

void KxGamePopup_Rune_Level_BuildUp::Describe(Fields& f) {
  FIELDS(f, slotItemCard, uiItemName, uiItemDesc, uiItemDescSub_Left, uiItemDescSub_Right, uiItemGrade, uiTextPrice);
  FIELDS(f, uiNextPanel, uiNextDesc, uiUpgradePanel, uiUpgradeText, uifx_Rine_powerup, listRuneItems);
  FIELDS(f, closeButton, uiButtonPanel, uiRepeatPanel, uiRepeatCount, uiRepeatStopBtn, uiRepeatBtn, dropDownList);
  CALLS(f, OnButton_Upgrade, OnButton_Repeat, OnButton_Stop, OnButton_Close, Test_PowerUp, Test_PowerFail);
}
