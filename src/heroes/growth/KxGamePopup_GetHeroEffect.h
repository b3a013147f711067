#pragma once

#include <cstdint>
#include <vector>

#include "engine/objects/Routine.h"
#include "heroes/common/HeroIntroduction.h"
#include "ui/stack/RvController.h"

class SlotSkillCard;

/// Presents a hero that a reward has brought. The payload is the hero's id.
class KxGamePopup_GetHeroEffect : public RvController {
 public:
  void OnSet(const Value& data) override;
  void OnEnable() override;
  void OnDisable() override;
  void OnKeyBack() override;
  void Describe(Fields& f) override;

 private:
  void FindHeroSkelo();
  Routine HeroVoiceDelay(float seconds);
  Routine TouchDealyResult(float seconds);
  void OnButtonClose();
  void OnButtonHeroMix();
  void OnButtonHeroTalk();

  HeroIntroduction introduction;
  std::vector<Ref<SlotSkillCard>> m_lSlotSkillCards;
  Ref<Object> m_ButtonTalk, m_HeroMix;
  float TouchDelayTime = 2;
  std::int32_t m_HeroID = -1;
  bool isValidTryTouch = false;  // it may be closed
};
