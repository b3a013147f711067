#pragma once

#include <cstdint>
#include <vector>

#include "ui/stack/RvController.h"

class Button;
class Text;

/// Asks once how the player likes the game: happy players are led to the store, others to the support.
class KxGamePopup_Review : public RvController {
 public:
  void SetStatus(std::int32_t step);
  void SetAnimation();
  void OnButtonYes();
  void OnButtonNo();
  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  Ref<Text> m_DescText, m_YesText, m_NoText;
  Ref<Button> m_YesButton;
  std::vector<Ref<Object>> m_HeroAnimation;  // one for each step
  std::int32_t m_nStatus = 0;                // 0 the question, 1 a rating, 2 a letter, 3 thanks
};
