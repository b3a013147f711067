/*
 * Shows the player's own place in the hard tower's ranking together with the ranked list and a
 * countdown. OnSet fills the list and the rank texts once, from the ranking record and the total
 * count held in UserData. The countdown does not depend on that data: UpdateTime works it out
 * again from the region's clock.
 */
#include "modes/tower/KxGamePopup_TowerHardRank.h"

#include "cards/stage/StageMessage.h"
#include "cards/stage/TowerRules.h"
#include "core/time/DateTime.h"
#include "core/time/ServerTime.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "modes/arena/ranks/ArenaRankItemList.h"
#include "net/records/Ranking.h"
#include "net/session/Calendar.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(KxGamePopup_TowerHardRank);

void KxGamePopup_TowerHardRank::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_ArenaRankItemList, TimeStatus, TimeText, MyRankText, MyRankPercent);
  CALLS(f, OnButtonClose);
}

void KxGamePopup_TowerHardRank::OnSet(const Value& data) {
  RvController::OnSet(data);
  m_ArenaRankItemList->MakeItemList();
  // A rank of 0 or below means no place: the percent text is then emptied and RankPercent is not
  // called.
  const std::int32_t rank = UserData::sMyTowerHardRankingData->nRanking;
  UtilFunction::SetUI_Text(MyRankText, rank > 0 ? ResManagerMessage::GetMsg(StageMessage::rank, rank)
                                                : ResManagerMessage::GetMsg(StageMessage::notRanked));
  UtilFunction::SetUI_Text(
      MyRankPercent,
      rank > 0 ? ResManagerMessage::GetMsg(StageMessage::inTopPercent,
                                           TowerRules::RankPercent(rank, UserData::nTowerHardTotalRankingCount))
               : "");
}

void KxGamePopup_TowerHardRank::UpdateTime() {
  const DateTime now = UtilFunction::RegionNow();
  // Mode, heading and seconds come from one reading of the clock, so they agree when a season
  // turns.
  const TowerRules::HardSeason season = TowerRules::SeasonOf(TowerRules::HardModeOf(now), now);
  UtilFunction::SetUI_Text(
      TimeStatus, ResManagerMessage::GetMsg(season.Runs(now) ? StageMessage::seasonEnds : StageMessage::seasonBegins));
  UtilFunction::SetUI_Text(TimeText, UtilFunction::GetRemainTimeStr(static_cast<double>(season.SecondsLeft(now))));
}
