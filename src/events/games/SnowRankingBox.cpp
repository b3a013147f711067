/*
 * Fills the ranking box from the ranking already held in the session data; it requests nothing
 * itself. UpdateRankingInfo is the way in: it writes the top lines and then the player's own line.
 * Where a row is missing the texts are emptied, so that nothing from an earlier update stays
 * visible.
 */
#include "events/games/SnowRankingBox.h"

#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "events/common/PageParts.h"
#include "net/records/MiniGames.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

REGISTER_COMPONENT(SnowRankingBox);

namespace {
std::string SnowScoreText(const EventSnowRankingData& row) {
  constexpr std::int32_t points = 21607;
  return ResManagerMessage::GetMsg(points, UtilFunction::GetNumberComma(row.nScore));
}

}  // namespace

void SnowRankingBox::TopLine::Describe(Fields& f) { FIELDS(f, NameText, ScoreText, NoRanking); }

void SnowRankingBox::Describe(Fields& f) {
  FIELDS(f, m_RankingTop3List, m_rankingText, m_rankingRatioText, m_nameText, m_myScoreText, m_NoRankingText);
}

void SnowRankingBox::UpdateRankingInfo() {
  const auto all = UserData::sEventSnowRankingDataCollection->GetEventSnowRankingDatas(0);
  for (std::size_t place = 0; const TopLine& line : m_RankingTop3List) {
    // The place moves on only when a row was found. With two rows and three lines, the third line
    // gets empty texts and its NoRanking mark; with no collection at all, each line does.
    const Ptr<EventSnowRankingData> row = all && place < all->Datas.size() ? all->Datas[place++] : nullptr;
    SetUI_Text(line.NameText, row ? row->sName : "");
    SetUI_Text(line.ScoreText, row ? SnowScoreText(*row) : "");
    SetUI_ActiveSelf(line.NoRanking, !row);
  }
  DrawOwnLine();
}

// Without a row of the player's own, the four texts are emptied and the hint takes their place.
void SnowRankingBox::DrawOwnLine() {
  constexpr std::int32_t beingCounted = 21604, notPlayedYet = 21605, place = 21609;
  const EventSnowRankingDataCollection& ranking = *UserData::sEventSnowRankingDataCollection;
  const Ptr<EventSnowRankingData> mine = ranking.GetEventSnowMyRankingData();
  SetUI_Text(m_rankingText, mine ? ResManagerMessage::GetMsg(place, mine->nRanking) : "");
  SetUI_Text(m_rankingRatioText, mine ? PageParts::ShareOfPlace(mine->nRanking, ranking.totalCount) : "");
  SetUI_Text(m_nameText, mine ? mine->sName : "");
  SetUI_Text(m_myScoreText, mine ? SnowScoreText(*mine) : "");
  SetUI_ActiveSelf(m_NoRankingText, !mine);
  // A total score below 1 means not played yet. A higher one without a row gives the text for a
  // score still being counted.
  SetUI_Text(m_NoRankingText,
             ResManagerMessage::GetMsg(UserData::sEventSnowData->nTotalScore < 1 ? notPlayedYet : beingCounted));
}
