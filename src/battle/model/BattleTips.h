#pragma once

#include <cstdint>

#include "engine/objects/Component.h"

class PlayerBase;

/// The beginner's tips, as the rest of the battle knows them. Without a manager of tips in the scene there are none.
class BattleTips : public Component {
 public:
  enum class Moment : std::int32_t { TurnStart = 1, TargetInReach = 2, TargetChosen = 3, SkillChosen = 4 };

  /// Shows the tip for that unit, if this stage and round have one.
  static void Check(PlayerBase* unit, Moment moment);
  static void HidePanel();
  static bool HoldsTouch();

  virtual bool CheckTutorialStatus(PlayerBase* sSelectUnit, std::int32_t nType, std::int32_t StageIndex,
                                   std::int32_t nHeroID, std::int32_t nRound) = 0;
  virtual void EnableTutorialToolTipPanel(bool bEnable) = 0;
  virtual bool GetTouchBtnEnable() const = 0;

 protected:
  static inline Ref<BattleTips> current_;
};
