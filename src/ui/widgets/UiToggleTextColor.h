#pragma once

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

class Image;
class Text;
class Toggle;

/// Colours the label and the icon of a tab by whether it is on.
class UiToggleTextColor : public Component {
 public:
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  void ShowState();
  Ref<Toggle> m_Toggle;  // none told: the own
  Ref<Text> m_Label;
  Ref<Image> m_TabIcon, m_TabDeco;  // the decoration stands only while it is on
  Color m_TabTextNormalColor, m_TabTextDiableColor = Color::Bytes(0x8ca0beff);
  Color m_TabIconNormalColor, m_TabIconDiableColor = Color::Bytes(0xd4e8ffff);
  bool m_isTabTextNormalShadow = true, m_isTabTextNormalOutline = true;
  bool m_isTabTextDisableShadow = true, m_isTabTextDisableOutline = true;
};
