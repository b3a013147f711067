/*
 * Shows one week's arena record: grade, points, place and the success rates in attack and defence.
 * SetCardData draws the grade first and then corrects it by the kind of week, since a past week
 * without points has none and the running week's is still open. The grade that remains after this
 * decides whether the ratio is visible. RateText words both of the fight records.
 */
#include "modes/arena/reports/SlotArenaProfileCard.h"

#include <algorithm>

#include "cards/rules/GameDataDisplay.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_Arena_Rank_Reward.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "modes/arena/ArenaRules.h"
#include "modes/arena/ArenaText.h"
#include "modes/guild/GuildText.h"
#include "ui/UiSetters.h"

using UtilFunction::DrawArenaRankImageSmall, UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text,
    UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(SlotArenaProfileCard);

void SlotArenaProfileCard::Describe(Fields& f) {
  FIELDS(f, bestPanel, bgImageWeek, rank_gradeImage, rank_gradeRoman, profileRecodeText, rank_gradeText, pointText,
         rankingText, attackText, defenseText, rank_Ratio);
}

void SlotArenaProfileCard::SetCardData(const ArenaShowData& week) {
  // Comes first because the lines below overwrite parts of what it draws and go on with the grade
  // it returns.
  auto grade =
      DrawArenaRankImageSmall(week.arenaPoint, week.masterGradeRatio, rank_gradeImage, rank_gradeRoman, rank_gradeText);
  // Dropping the grade also hides the ratio further down. The running week is left out of this:
  // with 0 points it keeps the grade that was drawn.
  if (week.arenaPoint == 0 && week.profileType != ThisWeek) {  // what was drawn is the grade of today
    grade = nullptr;
    for (Image* image : {rank_gradeImage.Get(), rank_gradeRoman.Get()}) image->SetEnabled(false);
    SetUI_Text(rank_gradeText, "–");
  }
  SetUI_ActiveSelf(bestPanel, week.profileType == Best);
  SetUI_ActiveSelf(bgImageWeek, week.profileType == LastWeek);
  SetUI_Text(profileRecodeText, ResManagerMessage::GetMsg(week.profileType == Best       ? +GuildText::best
                                                          : week.profileType == LastWeek ? ArenaText::lastWeek
                                                                                         : ArenaText::thisWeek));
  // Replaces the plain name by a message around it, as the grade of this week can still change.
  if (grade && week.profileType == ThisWeek)
    SetUI_Text(rank_gradeText, ResManagerMessage::GetMsg(ArenaText::gradeSoFar, grade->excelData.rank_text));
  SetUI_ActiveSelf(rank_Ratio, grade && ArenaRules::GoesByPlace(*grade));
  // Thousandths become a percentage with one decimal: 25 gives 2.5. A ratio of 0 is raised to 1
  // and shows 0.1, so the text doesn't speak of the top 0 percent.
  SetUI_Text(rank_Ratio, ResManagerMessage::GetMsg(ArenaText::topPercent, std::max(week.masterGradeRatio, 1) / 10.0));
  SetUI_TextNumber(pointText, week.arenaPoint);
  SetUI_Text(rankingText, ArenaRules::RankingText(week.ranking));
  SetUI_Text(attackText, RateText(ArenaText::attackRecord, week.attackSuccess, week.attackFail));
  SetUI_Text(defenseText, RateText(ArenaText::defenceRecord, week.defenseSuccess, week.defenseFail));
}

// Passes the message the rate in percent, the wins and all fights: 3 wins and 1 loss give 75.0, 3
// and 4. Without fights the rate is 0, which avoids dividing by zero.
std::string SlotArenaProfileCard::RateText(std::int32_t message, std::int64_t wins, std::int64_t losses) {
  const std::int64_t fights = wins + losses;
  return ResManagerMessage::GetMsg(
      message, fights > 0 ? static_cast<double>(wins) * 100 / static_cast<double>(fights) : 0.0, wins, fights);
}
