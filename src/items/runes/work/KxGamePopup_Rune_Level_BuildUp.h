#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Thing.h"
#include "ui/lists/TabPageBase.h"

class Animator;
class Button;
class DropDownList;
class KxGamePopup_Rune_Level;
class SlotItemCard;
class Text;
struct ItemShowData;
struct RuneData;

/// Raises the level of a rune: one attempt, ten, or as many as it takes to a chosen level. Each is a request of its
/// own.
class KxGamePopup_Rune_Level_BuildUp : public TabPageBase {
 public:
  struct runeItemOp {
    Ref<Text> itemOp_0, itemOp_1;  // name and value
    Ref<Object> UIFX_Rune_option;  // shines when it has changed
    void Describe(Fields& f);
  };

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void DrawItem() override { DrawRune(); }
  void Describe(Fields& f) override;

  void OnButton_Upgrade();
  void OnButton_Repeat();
  void OnButton_Stop() { isRepeatStop(true); }
  void OnButton_Close();
  // The presentations alone, for who works on their looks.
  Routine Test_PowerUp();
  Routine Test_PowerFail();

 private:
  /// A run ends with the first of these limits. 0: it has none of that kind.
  struct Plan {
    std::int32_t attempts = 0, targetLevel = 0;
    bool IsSingle() const { return attempts == 1; }
  };
  enum class Buttons { Idle, Single, Repeating };

  // What it shows (KxGamePopup_Rune_Level_BuildUp.cpp)
  bool DrawRune();  // true: an option has changed, and shines
  void ShowNextValue(const RuneData& rune);
  void ShowMilestone(const RuneData& rune);
  void ShowTargets();
  bool ShowOptions(const RuneData& rune);
  void SortSelectionChangedDropList(std::int32_t index);
  void SetButtonStatus(Buttons buttons);
  void isRepeatStop(bool isStop);
  Routine WaitEffectRuneOption(Ref<Object> effect);

  // A run of attempts (KxGamePopup_Rune_Level_BuildUp_Run.cpp)
  Routine WaitResultRuneUpgrade(Plan plan);
  Routine Attempt();
  bool SendUpgrade() const;
  void ShowProgress(Plan plan, std::int32_t nSendCount);
  void ShowComparison(const Ptr<ItemShowData>& before);
  void TellChat() const;
  void EndRun();
  void OnRuneUpgrade(std::int32_t nResult, const Value::List&);

  Ref<KxGamePopup_Rune_Level> script_RuneLevel;
  Ref<SlotItemCard> slotItemCard;
  Ref<Text> uiItemName, uiItemDesc, uiItemDescSub_Left, uiItemDescSub_Right, uiItemGrade, uiTextPrice, uiNextDesc,
      uiUpgradeText, uiRepeatCount;
  Ref<Object> closeButton, uiNextPanel, uiButtonPanel, uiUpgradePanel, uiRepeatPanel;
  Ref<Button> uiRepeatStopBtn, uiRepeatBtn;
  Ref<Animator> uifx_Rine_powerup;
  Ref<DropDownList> dropDownList;
  std::vector<runeItemOp> listRuneItems;

  static constexpr std::int32_t levelsPerTarget = 3;
  static constexpr std::int32_t noAnswer = -9, failed = 0, risen = 1;  // other results are refusals
  std::int32_t nResultUpgrade = noAnswer;
  std::int32_t nUpgradeCost = 0, runeLevel_ = 0;
  std::int32_t nSelectDopDownIndex = 0;  // 0: ten attempts; else up to three times that level
  bool IsSelectDopDownIndex = true;      // the player has chosen it
  bool _isRepeatStop = false, isRunning_ = false;
  std::optional<std::map<std::int32_t, std::int32_t>> beforeRuneOptionDatas;  // their values as drawn last, by option
  Event<std::int32_t, const Value::List&>::Token listening_ = 0;
};
