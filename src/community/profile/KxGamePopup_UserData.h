/*
 * Declares a popup that takes its numbers from the session when it is enabled, not from a payload;
 * OnEnable leads to DrawContent, which calls the other two drawing methods.
 */
#pragma once

#include "ui/stack/RvController.h"

class Text;

/// The numbers of the player's own account.
class KxGamePopup_UserData : public RvController {
 public:
  void OnButtonClose() { CloseThis(); }

  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  void DrawContent();
  void DrawExploration();
  void DrawArena();

  // Bound by name in Describe, so a new text must be listed there too.
  Ref<Text> m_ConsecutiveLoginValueText, m_TotalLoginValueText, m_LikeValueText;
  Ref<Text> m_HeroCollectValueText, m_HeroRetainValueText, m_HeroLv60ValueText, m_HeroGradeupValueText;
  Ref<Text> m_RuneLv15ValueText, m_RuneGrade6ValueText, m_TotalSkillLvValueText;
  Ref<Text> m_ExploreRateValueText, m_ExploreLastAreaValueText, m_ExploreStarValueText;
  Ref<Text> m_TowerFloorValueText, m_ArenaNowGradeValueText, m_ArenaScoreValueText, m_ArenaRankingValueText,
      m_ArenaMaxGradeValueText, m_ArenaWinValueText;
};
