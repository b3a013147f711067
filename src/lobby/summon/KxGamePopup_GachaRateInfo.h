#pragma once

#include "ui/stack/RvController.h"

class ScrollView;
class Text;

/// The chance of every hero of a summon. Payload: [its ID].
class KxGamePopup_GachaRateInfo : public RvController {
 public:
  void OnSet(const Value& data) override;
  void OnFrame() override;
  void OnButtonClose();
  void Describe(Fields& f) override;

 private:
  Ref<ScrollView> m_ScrollRect;
  Ref<Text> m_TitleText;
  Ref<Object> m_Content, m_SlotGachaGradeInfoCard, m_SlotGachaRateInfoCard;
};
