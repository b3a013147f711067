#pragma once

#include <cstdint>

#include "engine/objects/Routine.h"
#include "heroes/common/HeroSheet.h"
#include "ui/stack/RvController.h"

struct GetBeforeAwakenData;

/// A hero as it was, then awakened. The payload is a list: the hero, and its stats before (GetBeforeAwakenData).
class KxGamePopup_HeroInfo_AwakenResult : public RvController {
 public:
  void OnSet(const Value& data) override;
  void OnDisable() override;
  void OnKeyBack() override;
  void Describe(Fields& f) override;

 private:
  Routine ShowHeroInfo();
  void _Show_AwakenPrefab(std::int32_t nAwaken) const;
  void ShowStats(const GetBeforeAwakenData& before) const;
  void ShowAwakenSkill() const;
  void OnButtonClose();

  HeroModelStage heroPos2;
  Ref<Object> UIFX_AwakenUnit, heroSkillPanel;
  Ref<Text> heroBeforeHP, heroBeforeATK, heroBeforeDef, heroAfterHP, heroAfterATK, heroAfterDef;
  Ref<Text> heroSkillName, heroSkillDesc;
  Ref<Image> heroSkillIcon;
  Ptr<HeroShowData> heroShowData;
  bool isAniResult = false;  // the presentation has ended
};
