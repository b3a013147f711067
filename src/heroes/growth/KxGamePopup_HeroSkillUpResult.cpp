/*
 * Plays a hero's skill gains one after another and then sums them up. OnSet reads two parallel
 * lists of skill ids, and InitDrawUI walks them in pairs. ShowStep draws each pair and also folds
 * it into m_mGetSkillList, from which ShowSummary fills its rows, so the map has to be empty
 * before a run and complete before the summary. The handle in showing lets a new payload stop the
 * run before it.
 */
#include "heroes/growth/KxGamePopup_HeroSkillUpResult.h"

#include <algorithm>
#include <cstdint>
#include <vector>

#include "cards/rules/HeroVoice.h"
#include "cards/rules/SkillText.h"
#include "data/general/DataVoice_HeroVoice.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/resources/ResManager.h"
#include "engine/base/Format.h"
#include "engine/device/Sound.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ModelView.h"
#include "engine/widgets/Text.h"
#include "heroes/common/HeroScreens.h"
#include "heroes/common/HeroSheet.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(KxGamePopup_HeroSkillUpResult);

using UtilFunction::GetHeroVoiceAudioID, UtilFunction::GetSimpleSkillUpDesc, UtilFunction::GetSkillUpDesc,
    UtilFunction::PlayHeroVoice, UtilFunction::SetUIObject3d_ActiveSelfAndCleanup, UtilFunction::SetUI_ActiveSelf,
    UtilFunction::SetUI_ImageEnabled, UtilFunction::SetUI_Text;

namespace {
// A value that is not a list gives no ids. InitDrawUI then has no steps and goes straight to the
// summary.
std::vector<std::int32_t> SkillIDsIn(const Value& list) {
  std::vector<std::int32_t> ids;
  if (list.IsList())
    for (const Value& id : list.Items()) ids.push_back(id.Int());
  return ids;
}
}  // namespace

void KxGamePopup_HeroSkillUpResult::SummaryRow::Describe(Fields& f) {
  FIELDS(f, row, skillArrow, skillIcon, skillText, skillPrevLevel, skillNextLevel, skillDesc);
}

void KxGamePopup_HeroSkillUpResult::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, heroPos0_object, skillUpPanel, skillUpLootPanel, reusltPanel, skillNameText, skillDescText,
         skillPrevLevelText, skillNextLevelText, skillPrevLevelImage, skillNextLevelImage, reusltAni, summaryRows);
  CALLS(f, OnButtonClose);
}

void KxGamePopup_HeroSkillUpResult::OnSet(const Value& data) {
  RvController::OnSet(data);
  const Value &hero = HeroScreens::Argument(data, 0), &awakening = HeroScreens::Argument(data, 1);
  if (!hero.IsNone() && !hero.IsNumber()) HeroScreens::LogBadPayload(this);
  m_nHeroIndex = hero.IsNumber() ? hero.Int() : 0;
  m_lPrevLevelList = SkillIDsIn(HeroScreens::Argument(data, 2));
  m_lNextLevelList = SkillIDsIn(HeroScreens::Argument(data, 3));
  m_mGetSkillList.clear();
  const auto row = DataHero_HeroBase::Instance()->GetResource(m_nHeroIndex);
  // An awakening that is missing or not a number counts as none, and a hero without a row clears
  // the template.
  heroPos0_object->SetTemplate(
      row ? HeroModelStage::ModelOf(row->excelData, awakening.IsNumber() && awakening.Int() > 0) : nullptr);
  SetUIObject3d_ActiveSelfAndCleanup(heroPos0_object, true);
  SetUI_ActiveSelf(reusltPanel, false);
  // An old run has to end before the new one starts, or it would go on adding steps to the map
  // that was just cleared.
  showing.Stop();
  showing = Start(InitDrawUI());
}

void KxGamePopup_HeroSkillUpResult::OnDisable() {
  RvController::OnDisable();
  SetUIObject3d_ActiveSelfAndCleanup(heroPos0_object, false);
}

Routine KxGamePopup_HeroSkillUpResult::InitDrawUI() {
  constexpr float secondsPerStep = 1.5f;
  // The shorter list sets the number of steps: three ids before and two after give two steps, and
  // the summary follows after 3 seconds.
  for (std::size_t step = 0; step < std::min(m_lPrevLevelList.size(), m_lNextLevelList.size()); ++step) {
    ShowStep(m_lPrevLevelList[step], m_lNextLevelList[step]);
    co_await Seconds(secondsPerStep);
  }
  ShowSummary();
}

void KxGamePopup_HeroSkillUpResult::ShowStep(std::int32_t prevID, std::int32_t nextID) {
  Sound::Play("SKILL_up");
  SetUI_ActiveSelf(skillUpPanel, false);  // shown again, its motion begins anew
  const auto before = DataHero_SkillBase::Instance()->GetResource(prevID),
             after = DataHero_SkillBase::Instance()->GetResource(nextID);
  // Each side is drawn only if its row exists. The name and the description come from the level
  // reached, so they depend on the second row.
  if (before) {
    SetUI_Text(skillPrevLevelText, Format("Lv.{0}", before->excelData.skill_lv));
    SetUI_ImageEnabled(skillPrevLevelImage, ResManager::GetResSprite(before->excelData.icon));
  }
  if (after) {
    SetUI_Text(skillNextLevelText, Format("Lv.{0}", after->excelData.skill_lv));
    SetUI_ImageEnabled(skillNextLevelImage, ResManager::GetResSprite(after->excelData.icon));
    SetUI_Text(skillNameText, after->excelData.skillname);
    SetUI_Text(skillDescText, GetSimpleSkillUpDesc(after->excelData.skill_lv, nextID));
  }
  SetUI_ActiveSelf(skillUpPanel, true);
  SetUI_ActiveSelf(skillUpLootPanel, true);

  // Dropping the last digit gives the levels of one skill a common key: 1202 and 1203 both become
  // 1200. try_emplace leaves an existing entry alone, so the level from the first step stays,
  // while the lines below overwrite the level reached. Steps 1201 to 1202 and 1202 to 1203, at
  // levels 1, 2 and 3, thus end as one entry from 1 to 3.
  GetSkillUpData& risen =
      m_mGetSkillList
          .try_emplace(nextID / 10 * 10, GetSkillUpData{.skillPrevLevel = before ? before->excelData.skill_lv : 0})
          .first->second;
  risen.skillID = nextID;
  risen.skillNextLevel = after ? after->excelData.skill_lv : 0;
}

void KxGamePopup_HeroSkillUpResult::ShowSummary() {
  SetUI_ActiveSelf(skillUpLootPanel, false);
  SetUI_ActiveSelf(skillUpPanel, false);
  SetUI_ActiveSelf(reusltPanel, true);
  auto entry = m_mGetSkillList.begin();
  for (const SummaryRow& row : summaryRows) {
    // Rows left over once the map is used up get an empty record with id 0, and a row whose skill
    // is not found is hidden through its parent. Skills beyond the number of rows are not listed.
    const GetSkillUpData risen = entry == m_mGetSkillList.end() ? GetSkillUpData() : entry++->second;
    const auto skill = DataHero_SkillBase::Instance()->GetResource(risen.skillID);
    SetUI_ActiveSelf(row.row->Parent(), skill != nullptr);
    if (!skill) continue;
    // If the level is the same before and after, the arrow is hidden and the second level stays
    // blank.
    const bool hasRisen = risen.skillPrevLevel != risen.skillNextLevel;
    SetUI_ImageEnabled(row.skillIcon, ResManager::GetResSprite(skill->excelData.icon));
    SetUI_Text(row.skillText, skill->excelData.skillname);
    SetUI_Text(row.skillPrevLevel, Format("Lv.{0}", risen.skillPrevLevel));
    SetUI_ActiveSelf(row.skillArrow, hasRisen);
    SetUI_Text(row.skillNextLevel, hasRisen ? Format("Lv.{0}", risen.skillNextLevel) : "");
    row.skillDesc->SetAlignment(m_mGetSkillList.size() == 1 ? TextAnchor::MiddleCenter : TextAnchor::MiddleLeft);
    SetUI_Text(row.skillDesc, GetSkillUpDesc(risen.skillPrevLevel, risen.skillNextLevel, risen.skillID));
  }
  Sound::Play("SKILL_up_result");
  // The animation is picked by the number of skills, not of steps: five steps in two skills play
  // UIFX_SkillUp_result_2. An empty map plays none.
  if (!m_mGetSkillList.empty()) reusltAni->Play(Format("UIFX_SkillUp_result_{0}", m_mGetSkillList.size()));
  if (DataHero_HeroBase::Instance()->GetResource(m_nHeroIndex))
    PlayHeroVoice(GetHeroVoiceAudioID(m_nHeroIndex, HeroVoiceType::growth));
}
