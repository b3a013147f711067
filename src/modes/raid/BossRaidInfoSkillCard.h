#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "engine/objects/Component.h"

class Fields;
class Object;
class SlotSkillCard;
class Text;
struct stDataRaid_RaidBoss_Info;

/// A skill with its name and its text, as high as that takes.
class BossRaidInfoSkillCard : public Component {
 public:
  /// False: there is no such skill.
  bool SetCardData(std::int32_t nSkillID);
  float GetSkillDescHeight() const;
  void Describe(Fields& f) override;

 private:
  Ref<SlotSkillCard> SelectButton;
  Ref<Text> SkilName, SkillDesc;
};

/// Skills one below the other, with lines between them.
struct SkillRows {
  /// Places without a skill are left out. How high they are together.
  float Show(const std::array<std::int32_t, 4>& skills) const;
  void Describe(Fields& f);

  std::vector<Ref<BossRaidInfoSkillCard>> skillList;  // each has a child "Line"
};

/// One phase of a raid's boss: its title, a notice, and its skills.
class BossRaidInfoSkillPanelCard : public Component {
 public:
  void SetCardData(const stDataRaid_RaidBoss_Info& phase, std::int32_t idx);  // idx: from 0
  float GetSkillPanelHeight() const { return rectSize; }                      // uncalled
  void Describe(Fields& f) override;

 private:
  Ref<Text> uiSkillPaternTitle, uiSkillPaternNoticeText;
  Ref<Object> uiHeadSkillPanel;
  SkillRows skills;
  float rectSize = 0;
};
