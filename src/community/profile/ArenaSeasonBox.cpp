/*
 * Draws one arena season from its points, ratio and ranking. Show chooses the background by record
 * grade and returns that grade to its caller. The icon and name come from ShowGrade, which is
 * static so that popups can use it without a box.
 */
#include "community/profile/ArenaSeasonBox.h"

#include "data/resources/ResManager.h"
#include "data/stage/DataStage_Arena_Rank_Reward.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "modes/arena/ArenaRules.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(ArenaSeasonBox);

void ArenaSeasonBox::Describe(Fields& f) { FIELDS(f, m_BG, m_GradeIcon, m_GradeText, m_PointText, m_RankText); }

_tagRECORDGRADE ArenaSeasonBox::Show(std::int32_t nArenaPoint, std::int32_t nMasterGradeRatio, std::int32_t ranking) {
  // The grade is cast straight to an index, so the order here must follow _tagRECORDGRADE and its
  // values must stay within 0 to 3.
  constexpr const char* backgrounds[] = {"userinfo_arena_normal", "userinfo_arena_bronze", "userinfo_arena_silver",
                                         "userinfo_arena_gold"};
  const _tagRECORDGRADE grade = RecordGrades::GetArenaRecordGrade(nArenaPoint, nMasterGradeRatio);
  UtilFunction::SetUI_ImageEnabled(m_BG, ResManager::GetResSprite(backgrounds[static_cast<std::size_t>(grade)]));
  ShowGrade(m_GradeIcon, m_GradeText, nArenaPoint, nMasterGradeRatio);
  // Must come after ShowGrade, which would otherwise write its own icon and name over the dash.
  if (nArenaPoint == 0) {  // he wasn't there
    UtilFunction::SetUI_ImageEnabled(m_GradeIcon, nullptr);
    UtilFunction::SetUI_Text(m_GradeText, "–");
  }
  UtilFunction::SetUI_TextNumber(m_PointText, nArenaPoint);
  UtilFunction::SetUI_Text(m_RankText, ArenaRules::RankingText(ranking));
  return grade;
}

void ArenaSeasonBox::ShowGrade(Image* icon, Text* name, std::int32_t nArenaPoint, std::int32_t nMasterGradeRatio) {
  const auto rank = DataStage_Arena_Rank_Reward::Instance()->GetRankPoint(nArenaPoint, nMasterGradeRatio);
  UtilFunction::SetUI_ImageEnabled(icon, rank ? ResManager::GetResSprite(rank->excelData.rank_image_large) : nullptr);
  UtilFunction::SetUI_Text(name, rank ? rank->excelData.rank_text : "");
}
