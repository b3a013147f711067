#pragma once

#include <cstdint>
#include <vector>

#include "ui/stack/RvController.h"

class Animator;
class ModelView;
class Text;
struct StageClearGrade;

/// Celebrates new stars of a stage, and closes by itself. Payload: [the stage's grade, the main hero, its awakening].
class KxGamePopup_ClearStageMission : public RvController {
 public:
  void OnSet(const Value& data) override;
  void OnKeyBack() override {}
  void OnDisable() override;
  void Describe(Fields& f) override;

 private:
  Routine InitDrawUI();
  void PlayStars();
  void ShowHero();

  Ref<Object> reusltPanel;
  Ref<Animator> reusltStatAni;
  Ref<ModelView> heroPos0_object;
  std::vector<Ref<Text>> missionTextList;
  float m_CloseTime = 3;
  Ptr<StageClearGrade> m_sStageClearGrade;
  std::int32_t m_nHeroIndex = 0, m_nAwaken = 0;
};
