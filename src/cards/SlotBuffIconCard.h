#pragma once

#include "engine/objects/Component.h"

class Image;
class Text;

/// The button of the bonuses that run now: how many, whether one is new, how long the booster of experience lasts.
class SlotBuffIconCard : public Component {
 public:
  void SetData(bool isShowRemainTime);
  void EnableIndicater(bool isShown);
  void OnButton();

  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<Object> m_Panel, m_RemainTimePanel;
  Ref<Image> m_Icon, m_Effect, m_Indicator;
  Ref<Text> m_RemainTimeText, m_BuffCountText;
};
