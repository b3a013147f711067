#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "ui/stack/RvController.h"

class Image;
class NumberAction;
class Text;
struct ListInventoryDatas;

/// Ends a raid, or the practice for one: the boss, the score and its grade.
/// Payload: the result and its rewards.
class KxGamePopup_BossRaid_BattleResult : public RvController {
 public:
  void OnSet(const Value& data) override;
  void OnKeyBack() override;
  void Describe(Fields& f) override;

  void OnButtonRetryDrawUI();
  void OnButtonBattleRecord();

  /// The picture of the grade that a score reaches against the boss of that element.
  static std::string GradeImageOf(std::int32_t element, std::int32_t score);
  static std::string GetGradeImageName(std::int32_t grade);  // uncalled

 private:
  void InitDraw(std::int32_t nCurrentRaidIdx);
  void DrawDungeonInfo(std::int32_t stageIndex);
  void DrawElement(std::int32_t element);
  Routine WaitResult();
  void OnButtonMoveBossRaid();

  Ref<Text> StageNameText, DungeonBossName;
  Ref<Object> heroSkeloBase, TouchText;
  Ref<Image> DungeonScoreGrade;
  Ref<NumberAction> DungeonBestScore;
  std::vector<Ref<Object>> BossBGEffectList, BossImageList;  // by element, from water

  std::int32_t stageIndex_ = 0;
  Ptr<ListInventoryDatas> m_lRewardInventory;  // still to be shown
  bool isValidTryTouch = false;
};
