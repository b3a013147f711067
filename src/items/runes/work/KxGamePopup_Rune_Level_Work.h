#pragma once

#include <cstdint>
#include <vector>

#include "cards/rune/RuneBlock.h"
#include "engine/base/Thing.h"
#include "items/runes/work/StoneRules.h"
#include "ui/lists/TabMenu.h"
#include "ui/lists/TabPageBase.h"

class Button;
class KxGamePopup_Rune_Level;
class RuneItemOpCard;
class RuneWorkList;
class Text;
class TweenAlpha;
struct ItemShowData;
struct RuneData;

/// A page of the tab below: the stones that amplify, or those that convert.
class KxGamePopup_Rune_Level_Work_Page : public TabPageBase {
 public:
  void OnEnable() override;
  void Describe(Fields& f) override;

  Ref<RuneWorkList> runeWorkList;
  Ref<Text> tabCount;  // on its tab
};

/// Changes an option of a rune: the player chooses the option on the left and a stone on the right.
class KxGamePopup_Rune_Level_Work : public TabPageBase {
 public:
  using eRuneWorkType = ::eRuneWorkType;

  void OnCreate() override;
  void OnEnable() override;
  void DrawItem() override;
  void Describe(Fields& f) override;

  void OnButton_Amplify() { OpenConfirmation(); }
  void OnButton_Convert() { OpenConfirmation(); }
  void OnButton_Cancel() { ClearSelectItem(); }
  void OnButton_Help();
  void OnButton_Close();
  void OnToggle_RuneSet(bool isOn);

 private:
  using Page = KxGamePopup_Rune_Level_Work_Page;

  void BindPage(Page* page);
  RuneWorkList& ShownList() const;
  void MakeRuneOpList();
  void MakeStoneLists();
  void Toggle_ItemLeft(RuneItemOpCard* card);
  void Toggle_ItemRight(const Ptr<ItemShowData>& stone);
  void ClearSelectItem();
  std::int32_t ChosenPosition() const;
  void ShowCost();
  bool IsPossible() const;
  void OpenConfirmation();

  Ref<KxGamePopup_Rune_Level> script_RuneLevel;
  TabMenu listTabMenu;
  RuneBlock runeInfo;
  std::vector<Ref<RuneItemOpCard>> listRuneItemOpCard;
  Ref<Text> uiTextPrice, uiCostText;
  Ref<Button> uiButton_Amplify, uiButton_Convert;
  Ref<TweenAlpha> m_TweenAlpha;

  Ptr<RuneData> rune_;  // as it was drawn
  Ref<RuneItemOpCard> _toggleItemLeft;
  Ptr<ItemShowData> _toggleItemRight;
  bool IsToggle_RuneSet = false;  // the stones of all sets are listed
  std::int32_t nRuneWorkCost = 0;
};
