#pragma once

#include "ui/stack/RvController.h"

class Animator;
class Text;
struct BattleResultData;
struct ListInventoryDatas;

/// Ends a run through the guild's dungeon: the rounds, then its rewards.
/// Payload: the result, its rewards, the first rewards, whether the record is new and whether the dungeon is over.
class KxGamePopup_Guild_Dungeon_BattleResult : public RvController {
 public:
  void OnSet(const Value& data) override;
  void OnKeyBack() override { OnButtonRetryDrawUI(); }
  void Describe(Fields& f) override;

  void OnButtonRetryDrawUI();

 private:
  void DrawUI(const BattleResultData& result);
  Routine WaitResult();
  void ShowNextFirstReward();
  void OnButtonMoveGuildDungeon();

  Ref<Text> StageNameText, ClearRoundText;
  Ref<Object> NewRecordPanel, heroSkeloBase, TouchText;
  Ref<Animator> ResultAni;

  Ptr<ListInventoryDatas> m_lRewardInventory, m_lFirstClearRewardInventory;  // still to be shown
  bool m_bNewRecord = false, m_bEndGuildDungeon = false, isValidTryTouch = false;
};
