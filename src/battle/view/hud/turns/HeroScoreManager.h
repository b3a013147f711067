#pragma once

#include <cstdint>

#include "engine/base/OrderedMap.h"
#include "engine/objects/Component.h"

class Button;
class NumberText;
class SlotHeroScoreCard;
class Text;

/// Ranks the heroes by what they have done to the raid boss. Hidden in all other battles.
class HeroScoreManager : public Component {
 public:
  static constexpr const char* ON_OFF_KEY = "HeroScoreOnOff";

  static inline Ref<HeroScoreManager> instance;
  static Ref<HeroScoreManager> GetInstance();  // logs an error when the scene has none

  void InitScoreUI();  // when the units stand
  void UpdateScoreUI(bool immediate);
  void SetActiveHeroScoreUI(bool bValue);
  void OnClickClose();  // unfolds and folds it

  void OnCreate() override;
  void OnFirstFrame() override;
  void OnDisable() override;
  void Describe(Fields& f) override;

  OrderedMap<std::int32_t, Ref<SlotHeroScoreCard>> m_dicHeroSlots;  // by the keys of the battle's report

 private:
  void FindObjects();
  SlotHeroScoreCard* AddCard(std::int32_t nHRSN);
  void UpdateRankIcon();
  Routine ResizeScorePanel();
  void ResizeScorePanel_Imediatly();
  void SetUnfolded(float share);
  void ShowParts();

  Ref<Object> m_heroScorePanel, m_heroScoreUI, m_bgNormal, m_bgSmall, m_SlotItemCard, m_content, m_bestScorePanel;
  Ref<Button> closeBtn;
  Ref<NumberText> m_ntTotalScore;
  Ref<Text> m_bestScore;
  float m_closeBtnPosY = 7, m_closeDuration = 3;
  RoutineHandle resizing_;
  bool m_bUseScoreMgr = false, m_bShow = false, isFindObjects = false;
};
