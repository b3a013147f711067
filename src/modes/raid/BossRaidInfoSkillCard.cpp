/*
 * Lays out a phase of a raid boss: a title and a notice if it has them, and up to four skills.
 * SkillRows fills one card for each skill and adds up their heights; the panel adds its own parts
 * and gives the sum to its LayoutElement. Heights depend on the texts, so a card must be filled
 * before it is measured.
 */
#include "modes/raid/BossRaidInfoSkillCard.h"

#include <algorithm>

#include "cards/hero/SlotSkillCard.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/resources/ResManagerMessage.h"
#include "data/rows/GuildRows.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/LayoutGroup.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(BossRaidInfoSkillPanelCard);
REGISTER_COMPONENT(BossRaidInfoSkillCard);

void BossRaidInfoSkillCard::Describe(Fields& f) { FIELDS(f, SelectButton, SkilName, SkillDesc); }

bool BossRaidInfoSkillCard::SetCardData(std::int32_t nSkillID) {
  const auto skill = nSkillID > 0 ? DataHero_SkillBase::Instance()->GetResource(nSkillID) : nullptr;
  SelectButton->SetCardData(skill ? Make<SkillShowData>(nSkillID, skill->excelData.awakenskill > 0, skill) : nullptr,
                            false);
  if (!skill) return false;
  UtilFunction::SetUI_Text(SkilName, skill->excelData.skillname);
  UtilFunction::SetUI_Text(SkillDesc, skill->excelData.skilldesc);
  // Comes after the description is set, because the height is measured from it.
  object->GetOrAdd<LayoutElement>()->Set(-1, GetSkillDescHeight());
  return true;
}

float BossRaidInfoSkillCard::GetSkillDescHeight() const {
  constexpr float aroundText = 45, least = 99;
  // A text 40 high would give 85 and is raised to 99; one 100 high gives 145.
  return std::max(SkillDesc->PreferredHeight() + aroundText, least);
}

void SkillRows::Describe(Fields& f) { FIELDS(f, skillList); }

float SkillRows::Show(const std::array<std::int32_t, 4>& skills) const {
  constexpr float lineHeight = 3;
  float height = 0;
  Object* lastLine = nullptr;
  for (std::size_t i = 0; i < skillList.size(); ++i) {
    BossRaidInfoSkillCard& card = *skillList[i];
    // SetCardData's answer decides whether the card shows, so a skill of 0 or an unknown one hides
    // it. The test of i comes first to keep skills[i] in range: cards beyond the fourth are just
    // hidden.
    card.object->SetActive(i < skills.size() && card.SetCardData(skills[i]));
    if (!card.object->Active()) continue;
    height += card.GetSkillDescHeight() + lineHeight;
    lastLine = card.object->FindPath("Line");
    // Turned on for each card shown, since this one may have been the last before. Which card is
    // last now is known only after the loop, where its line goes off.
    UtilFunction::SetUI_ActiveSelf(lastLine, true);
  }
  UtilFunction::SetUI_ActiveSelf(lastLine, false);
  return height;
}

void BossRaidInfoSkillPanelCard::Describe(Fields& f) {
  FIELDS(f, uiSkillPaternTitle, uiSkillPaternNoticeText, uiHeadSkillPanel, skills);
}

void BossRaidInfoSkillPanelCard::SetCardData(const stDataRaid_RaidBoss_Info& phase, std::int32_t idx) {
  constexpr float titleHeight = 50, noticeHeight = 35, belowSkills = 12, gap = 3;
  const bool hasTitle = phase.raidboss_info_pattern_name > 0, hasNotice = phase.raidboss_info_pattern_desc > 0;
  UtilFunction::SetUI_ActiveSelf(uiSkillPaternTitle, hasTitle);
  UtilFunction::SetUI_ActiveSelf(uiSkillPaternNoticeText, hasNotice);
  // idx counts from 0, so the first phase is given the number 1.
  if (hasTitle)
    UtilFunction::SetUI_Text(uiSkillPaternTitle, ResManagerMessage::GetMsg(phase.raidboss_info_pattern_name, idx + 1));
  if (hasNotice)
    UtilFunction::SetUI_Text(uiSkillPaternNoticeText, ResManagerMessage::GetMsg(phase.raidboss_info_pattern_desc));
  const auto& ids = phase.raidboss_info_pattern_skill;
  // The four skills stand at 1 to 4; entry 0 isn't read.
  const float skillsHeight = skills.Show({ids[1], ids[2], ids[3], ids[4]});
  UtilFunction::SetUI_ActiveSelf(uiHeadSkillPanel, skillsHeight > 0);
  // With a title, no notice and two skills of the least height, the skills take 2 * (99 + 3) =
  // 204, and the panel 50 + 204 + 12 = 266.
  rectSize = (hasTitle ? titleHeight : 0) + (hasNotice ? noticeHeight : 0) +
             (skillsHeight > 0 ? skillsHeight + belowSkills : 0);
  // The gap goes only into the layout, 269 in that example; rectSize stays without it.
  object->GetOrAdd<LayoutElement>()->Set(-1, rectSize + gap);
}
