/*
 * Turns raid scores into grades and shows them. A score goes from ShowScore to Reached, which
 * walks the sorted list from Of, and the row found goes on to Show, which puts up a picture or a
 * motion. Nothing is cached here: each lookup filters and sorts the grade table again.
 */
#include "modes/raid/RaidGrades.h"

#include <algorithm>

#include "cards/stage/StageRules.h"
#include "data/resources/ResManager.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Toggle.h"
#include "modes/common/PageTabs.h"
#include "net/records/BossRaid.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;

std::vector<RaidGrades::Grade> RaidGrades::Of(std::int32_t element) {
  std::vector<Grade> grades;
  for (const auto& [key, grade] : DataRaid_RaidBoss_Grade::Instance()->GetResEnumerator())
    if (grade->excelData.raidboss_type == element) grades.push_back(grade);
  // Reached relies on this order to stop at its first match. Rows with equal maximums keep their
  // table order.
  std::ranges::stable_sort(grades, std::greater(),
                           [](const Grade& grade) { return grade->excelData.raidboss_grade_max; });
  return grades;
}

RaidGrades::Grade RaidGrades::Reached(std::int32_t element, std::int32_t score) {
  // With minimums of 900, 500 and 100, a score of 600 fails the first and returns the second. The
  // maximum isn't tested, so a score beyond the top grade's range still gets that grade.
  for (const Grade& grade : Of(element))
    if (grade->excelData.raidboss_grade_min <= score) return grade;
  return {};
}

std::int32_t RaidGrades::BestScore(std::int32_t element) {
  // A raid without a record counts as 0, which ShowScore draws as no score.
  const auto raid = UserData::dBossRaidDungeonDatas->GetData(element);
  return raid ? raid->nDungeonBestScore : 0;
}

void RaidGrades::NameTabs(const PageTabs& tabs) {
  std::int32_t index = AreaIndex::firstRaid;
  for (Toggle* const tab : tabs.tabButton) {
    // The index moves on even when the area is missing, so the later tabs still match their own
    // raids.
    const auto area = DataStage_AreaBase::Instance()->GetResource(index++);
    if (!area) continue;
    // A tab is hidden when its area names a start stage of 1 or more but start_stage_vol is 0 or
    // less.
    UtilFunction::SetUI_ActiveSelf(tab, area->excelData.start_stage < 1 || area->excelData.start_stage_vol > 0);
    if (const auto stage = DataStage_StageBase::Instance()->GetResource(area->excelData.start_stage))
      UtilFunction::SetUI_ToggleText(tab, stage->excelData.stagename);
  }
}

void RaidGradeBadge::Describe(Fields& f) { FIELDS(f, gradeImage, gradeUIFXPanel); }

void RaidGradeBadge::Show(const RaidGrades::Grade& grade) const {
  // One flag drives both objects, so the picture and the motion never show together.
  const bool moves = grade && !grade->excelData.raidboss_efx_image.empty();
  UtilFunction::SetUI_ActiveSelf(gradeUIFXPanel, moves);
  UtilFunction::SetUI_ActiveSelf(gradeImage, !moves);
  if (moves)
    gradeUIFXPanel->Play(grade->excelData.raidboss_efx_image);
  else
    UtilFunction::SetUI_ImageSizeEnabled(
        gradeImage, ResManager::GetResSprite(grade ? grade->excelData.raidboss_grade_image : "bossraid_ranking_f"));
}

void RaidGradeBadge::ShowScore(std::int32_t element, std::int32_t score) const {
  if (score < 1)
    Show(nullptr);
  else if (const auto grade = RaidGrades::Reached(element, score))
    Show(grade);
}
