#pragma once

#include <cstdint>

#include "battle/view/hud/units/SkillCards.h"
#include "engine/objects/Component.h"

/// The skills of the unit that is looked at, friend or foe. A tap on one shows its reach.
class SkillInfoManager : public Component {
 public:
  void OnUnitSelected(PlayerBase* unit);
  void OnAbilityButton(const Ptr<SkillShowData>& skillShowData);
  std::int32_t GetButtonID(const Ptr<SkillShowData>& skillShowData) const;
  void OnTargetMode(std::int32_t index);  // uncalled
  void ClearTouchModeButton();            // uncalled

  void OnCreate() override;
  void Describe(Fields& f) override;

  Hud::SkillCards buttonList;
  std::int32_t currentButtonID = -1;

 private:
  Ref<Object> prefabSkillCard, parentSkillList, tooltipObj;
};
