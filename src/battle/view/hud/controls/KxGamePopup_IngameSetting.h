#pragma once

#include <cstdint>
#include <vector>

#include "ui/lists/TabMenu.h"
#include "ui/stack/RvController.h"

class CanvasGroup;
class Slider;
class Text;
class Toggle;

/// Whom automatic play prefers and when it heals. It keeps both for the area when it closes.
class KxGamePopup_IngameSetting : public RvController {
 public:
  void OnButtonTarget();
  void OnSliderHP();
  void OnButtonReset();
  void OnButtonClose() { CloseThis(); }
  std::int32_t GetButtonTargetValue() const;

  void OnCreate() override;
  void OnSet(const Value& data) override;
  void OnHide() override;
  void Describe(Fields& f) override;

 private:
  void UpdateTargetText(std::int32_t nTarget);

  TabMenu listTabMenu;
  Ref<Slider> m_HPSlider;
  Ref<Text> m_PercentText, m_TargetText, m_TitleText, m_ModeText;
  Ref<Object> m_3Set_Panel, m_4Set_Panel;  // the raid has a fourth choice
  std::vector<Ref<Toggle>> m_TargetToggle_3Set, m_TargetToggle_4Set, m_TargetToggle;
  Ref<CanvasGroup> m_sNormalTargetToggle, m_sBossTargetToggle;
};

/// The player was away for long: the game begins anew when he closes this.
class KxGamePopup_Pause : public RvController {
 public:
  void OnButtonClose() { CloseThis(); }
  void Describe(Fields& f) override;
};
