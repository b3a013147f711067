/*
 * Draws a page around one ArenaRankItemList. DrawItem rebuilds the list first, then fills those
 * optional widgets that the layout has. The defence rate and the speech count the results in the
 * list's rows, the grade uses the points and place of the player's own row, and last week's best
 * come straight from the session. UpdateArenaRank and OnEnable draw nothing themselves; they just
 * set isItemUpdate.
 */
#include "modes/arena/ranks/KxGameScreen_Arena_Rank_ItemList.h"

#include <algorithm>

#include "cards/rules/GameDataDisplay.h"
#include "cards/rules/HeroVoice.h"
#include "cards/speech/StorySpeechCard.h"
#include "core/settings/UserPrefs.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_Arena_Rank_Reward.h"
#include "engine/base/Format.h"
#include "engine/base/Value.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "modes/arena/ArenaRules.h"
#include "modes/arena/ArenaText.h"
#include "modes/arena/ranks/ArenaRankItemList.h"
#include "modes/versus/Showing.h"
#include "net/records/Arena.h"
#include "net/records/Ranking.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::DrawArenaRankImageSmall, UtilFunction::PlayStringBasedHeroVoice, UtilFunction::SetUI_ActiveSelf,
    UtilFunction::SetUI_Text, UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(KxGameScreen_Arena_Rank_ItemList);

void KxGameScreen_Arena_Rank_ItemList::Describe(Fields& f) {
  FIELDS(f, arenaRankItemList);
  // A layout may leave these out. DrawItem tests one widget for each group, such as rank_gradeText
  // for the whole grade block, so a layout that has that one needs the rest of its group.
  OPTIONAL_FIELDS(f, rank_Result_ReportText, rank_gradeText, rank_gradePoint, rank_timeResetTime, rank_timeWeekly,
                  rank_gradeImage, rank_gradeRoman, storySpeechCard, listPrevWorldRanking);
}

void KxGameScreen_Arena_Rank_ItemList::PrevWorldRanking::Describe(Fields& f) {
  FIELDS(f, rankPanel, rankText, heroName, pointText, rankImage);
}

std::int32_t KxGameScreen_Arena_Rank_ItemList::GetMyArenaPoint() const { return arenaRankItemList->myArenaPoint; }

std::int32_t KxGameScreen_Arena_Rank_ItemList::GetMyArenaPointRank() const {
  return arenaRankItemList->myArenaPointRank;
}

void KxGameScreen_Arena_Rank_ItemList::DrawItem() {
  // Cleared first, so that a page without a grade, or one whose grade isn't found, reports 0 to
  // the help button.
  MyArenaRankGradeIndex = 0;
  arenaRankItemList->MakeItemList();
  // Drawing the list of results counts as having seen the defences; this clears the number behind
  // the screen's notice dot.
  if (arenaRankItemList->itemListType == ArenaRankItemList::eArenaRankList::ArenaRank_Result)
    GameUserData::UserPrefs::PreSetInt(ArenaRules::unseenDefencesKey, 0);
  if (rank_Result_ReportText) ShowDefenceRate();
  if (rank_gradeText) ShowGrade();
  if (rank_timeResetTime) ArenaRules::ShowSeason(rank_timeResetTime, rank_timeWeekly);
  // Takes at least three panels in the layout; with two or fewer, last week's best aren't drawn.
  if (listPrevWorldRanking.size() > 2) ShowLastWeek();
  if (!storySpeechCard) return;
  // WIN is the attacker's, so a single lost defence is enough for speechBeaten, however many
  // others were held. With no records at all the speech is speechHeld.
  const std::int32_t speech =
      CountResults(_tagGAME_RESULT_TYPE::WIN) > 0 ? ArenaText::speechBeaten : ArenaText::speechHeld;
  storySpeechCard->SetStorySpeech(ResManagerMessage::GetMsg(speech));
  PlayStringBasedHeroVoice(std::to_string(speech));
}

std::int64_t KxGameScreen_Arena_Rank_ItemList::CountResults(_tagGAME_RESULT_TYPE result) const {
  return std::ranges::count_if(arenaRankItemList->listShowData, [result](const auto& row) {
    // Rows for players and grades have no record and don't count.
    return row.arenaResultData && row.arenaResultData->eResult == result;
  });
}

void KxGameScreen_Arena_Rank_ItemList::ShowDefenceRate() {
  // An attacker's LOSE is a defence held. A draw adds to the battles but not to those held, and
  // other results are left out of both.
  const std::int64_t held = CountResults(_tagGAME_RESULT_TYPE::LOSE),
                     battles =
                         held + CountResults(_tagGAME_RESULT_TYPE::WIN) + CountResults(_tagGAME_RESULT_TYPE::DRAW);
  SetUI_ActiveSelf(rank_Result_ReportText, battles > 0);
  // Guards the division below, which rounds up: 2 held of 3 give (200 + 2) / 3 = 67 percent, and 0
  // held of 3 give 2 / 3 = 0.
  if (battles > 0)
    SetUI_Text(rank_Result_ReportText,
               ResManagerMessage::GetMsg(ArenaText::defenceRate, (held * 100 + battles - 1) / battles, held, battles));
}

void KxGameScreen_Arena_Rank_ItemList::ShowGrade() {
  const std::int32_t points = GetMyArenaPoint();
  const auto row = DrawArenaRankImageSmall(points, ArenaRules::MasterRatio(points, GetMyArenaPointRank()),
                                           rank_gradeImage, rank_gradeRoman, rank_gradeText);
  // Without a row the grade index stays at the 0 that DrawItem has set.
  if (!row) return;
  const auto& grade = row->excelData;
  // Grades that go by place show a share of the top players, stored in tenths of a percent: 25 is
  // shown as 2.5. The others show their range of points.
  SetUI_Text(rank_gradePoint, ArenaRules::GoesByPlace(*row)
                                  ? ResManagerMessage::GetMsg(ArenaText::pointsAndTop, grade.rank_require_pt_min,
                                                              grade.rank_require_master_prob_max / 10.0)
                                  : Format("{0} 〜 {1}", grade.rank_require_pt_min, grade.rank_require_pt_max));
  MyArenaRankGradeIndex = grade.rank_index;
}

void KxGameScreen_Arena_Rank_ItemList::ShowLastWeek() {
  // A copy, so that sorting doesn't reorder the session's own list.
  std::vector<Ptr<RankingData>> best = UserData::lPrevWorldRankingData->Datas;
  // Lowest nNum first; players with the same number keep their order.
  std::ranges::stable_sort(best, {}, [](const Ptr<RankingData>& player) { return player->nNum; });
  for (std::size_t i = 0; i < listPrevWorldRanking.size(); ++i) {
    const PrevWorldRanking& panel = listPrevWorldRanking[i];
    // With two players and three panels the third is switched off; with five players the last two
    // are left out.
    SetUI_ActiveSelf(panel.rankPanel, i < best.size());
    if (i >= best.size()) continue;
    SetUI_Text(panel.heroName, best[i]->sName);
    Versus::ShowRank(panel.rankImage, panel.rankText, best[i]->nRanking);
    SetUI_TextNumber(panel.pointText, best[i]->nScore);
  }
}
