#pragma once

#include <cstdint>

#include "battle/view/hud/units/UIBossUnitOverlay.h"

class Slider;

/// The bar of a raid boss. Its health runs through many lines of equal size, each in another colour than the one below.
class UIBossRaidUnitOverlay : public BossOverlay {
 public:
  void SetUnit(PlayerBase* tgtUnit);
  /// Enlarges the card of the skill that the boss will use next; -1: none.
  void SetHeadUpSkillSlot(std::int32_t nSlotIdx);
  void PrintBossInfo() const;  // uncalled
  void Describe(Fields& f) override;

  Ref<Slider> sliderHP, smoothSliderHP;
  Ref<Image> m_imgCurrentHP, m_imgNextHP;

 private:
  std::int32_t HP_PER_LINE() const;
  float ShareOfLine(std::int32_t hp) const;
  void Draw(bool isFirst) override;
  void ShowAtRest(std::int32_t hp);
  void SetFront(std::int32_t hp);
  void SetColors(std::int32_t hp);
  Routine RunLines(std::int32_t from, std::int32_t to);

  Ref<Object> sliderHPHandle;
  std::int32_t m_nPrevRealHP = 0;
  float m_headupScale = 1.375f, m_addWidth = 15;
  RoutineHandle lines_;
};
