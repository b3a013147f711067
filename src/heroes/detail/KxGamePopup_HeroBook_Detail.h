#pragma once

#include "engine/base/Thing.h"
#include "heroes/common/HeroSheet.h"
#include "heroes/detail/HeroDetailPopup.h"
#include "heroes/detail/HeroRangeMap.h"

class Button;
class Fields;
class Object;
class SlotHeroCard;

/// A kind of hero at the highest level of each of its grades, plain or awakened.
class KxGamePopup_HeroBook_Detail : public HeroDetailPopup {
 public:
  void OnCreate() override;
  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  void ShowHeroInfo() override;
  void _Show_SlotInfo();
  void Show_SkillInfo();
  void ShowRangeMap();
  void ShowRangePanel(bool isOpen);
  void OnButtonGrade();
  void OnButtonAwaken();
  void OnButtonSkillRange() { ShowRangePanel(!isToggleRangeMap); }
  void OnCheckMaxRangeMap();

  Ref<SlotHeroCard> slotHeroCard;
  HeroSkillInfo skillInfo;
  HeroRangeMap rangeMap;
  Ref<Button> ButtonGrade, ButtonAwaken, SkillRangeBtn;
  Ref<Object> SkiilRangeMapPanel, SkiilRangeMapArrowPanel, SkiilRangeMapMaxLevelPanel, SkiilRangeMapCheckMaxLevelPanel;
  bool isToggleRangeMap = false;
  bool isCheckMaxRangeMap = false;  // the range of the skill's highest level
};
