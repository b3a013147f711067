#pragma once

#include "ui/stack/RvController.h"

class ScrollView;

/// Whom the spirit summon brings now, next and after that.
class KxGamePopup_SpiritGachaInfo : public RvController {
 public:
  void OnEnable() override;
  void OnFrame() override;
  void OnButtonClose();
  void Describe(Fields& f) override;

 private:
  Ref<ScrollView> m_ScrollRect;
  Ref<Object> m_Content, m_SlotGachaInfoCard;
};
