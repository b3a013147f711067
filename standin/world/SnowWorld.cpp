/*
 * Ranks the player in a snowball season among others whose scores are computed, and mails him the
 * reward for his place. Ranking builds a line for strangers, friends, guild members and the player
 * himself, drops those without points, then sorts and numbers the rest. PaySeason calls Ranking
 * again once the season is over and looks up the reward bands for the place found there. Both
 * depend on the season in the account's snow record, so it must still be the old one when the
 * reward is paid.
 */
#include "standin/world/SnowWorld.h"

#include <algorithm>

#include "data/general/DataMain_Config.h"
#include "data/item/DataItem_Event_Throw_Rank_Reward.h"
#include "engine/base/Format.h"
#include "net/records/Account.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/records/MiniGames.h"
#include "net/session/Calendar.h"
#include "standin/Account.h"
#include "standin/world/EventCalendar.h"
#include "standin/world/GuildWorld.h"
#include "standin/world/Phrases.h"
#include "standin/world/Players.h"

namespace {
/// In the season of the player's record, as far as it has come. The best have thrown all their snowballs: those that a
/// season gives come to some 24'000 points.
std::int32_t ScoreOf(const Account& account, std::int32_t csn) {
  constexpr std::int32_t scoreOfSnow = 998, topics = 1000, bestScore = 25'000;
  const std::int32_t current = UtilFunction::GetThrowEventSeason(), own = account.sEventSnowData->nSeason;
  const std::int32_t season = own > 0 ? own : current;
  const std::int64_t length = DataMain_Config::GetConfigInt("c_event_throw_season_term");
  const std::int64_t left =
      season < current ? 0 : UtilFunction::GetThrowEventWeekRewardCalcurateTime() - Account::Now();
  const std::int64_t atItsEnd = World::Pick(csn, scoreOfSnow + topics * season, bestScore);
  // A past season has nothing left, so the whole score counts. With a quarter of the term to go, a
  // final 20'000 shows as 15'000. The product needs 64 bits: 25'000 times 86'400 is already too
  // large for an int32.
  const std::int64_t score = atItsEnd * (length - left) / length;
  return score < DataMain_Config::GetConfigInt("c_normal_shot_min_damage") ? 0 : static_cast<std::int32_t>(score);
}

Ptr<EventSnowRankingData> SnowFighter(const Account& account, std::int32_t csn) {
  const Ptr<FriendData> player = World::Describe(account, csn, _tagFRIENDSTATUS::ACCEPTED);
  const auto line = Make<EventSnowRankingData>();
  line->nCSN = csn;
  line->nScore = csn == account.sCharacterData->CSN ? account.sEventSnowData->nTotalScore : ScoreOf(account, csn);
  line->sName = player->Name;
  line->nHeroIndex = player->DefenderHeroID;
  line->nPlayerExp = player->PlayerExp;
  return line;
}
}  // namespace

std::vector<Ptr<EventSnowRankingData>> SnowWorld::Ranking(const Account& account) {
  EventSnowRankingDatas all;
  for (std::int32_t i = 0; i < World::strangers; ++i) all.SetData(SnowFighter(account, World::firstStranger + i));
  for (const auto& [csn, known] : account.dFriendDatas->Datas) all.SetData(SnowFighter(account, csn));
  for (const auto& [csn, member] : account.sGuildData->dMemberDatas->Datas) all.SetData(SnowFighter(account, csn));
  all.SetData(SnowFighter(account, account.sCharacterData->CSN));
  // This comes before the numbering, so that places run from 1 without gaps. Equal scores keep
  // their order in the list and still get different places.
  std::erase_if(all.Datas, [](const auto& line) { return line->nScore < 1; });
  std::ranges::stable_sort(all.Datas, std::greater{}, [](const auto& line) { return line->nScore; });
  for (std::int32_t place = 0; const Ptr<EventSnowRankingData>& line : all.Datas) line->nNum = line->nRanking = ++place;
  return all.Datas;
}

void SnowWorld::PaySeason(Account& account) {
  constexpr std::int32_t rewardsOfBand = 4;
  EventSnowData& snow = *account.sEventSnowData;
  if (snow.nTotalScore < 1 || snow.nReward != 0 || snow.nSeason >= UtilFunction::GetThrowEventSeason()) return;
  // Set before anything is mailed, so that a second call returns above and pays nothing.
  snow.nReward = 1;
  const auto ranking = Ranking(account);
  // The search finds the player for certain: a score below 1 has returned above, and Ranking keeps
  // the others.
  const std::int32_t place =
      (*std::ranges::find(ranking, account.sCharacterData->CSN, [](const auto& line) { return line->nCSN; }))->nRanking;
  for (const auto& [index, row] : DataItem_Event_Throw_Rank_Reward::Instance()->GetResEnumerator()) {
    const stDataItem_Event_Throw_Rank_Reward& band = row->excelData;
    // Both ends belong to the band: one from 11 to 20 pays places 11 and 20.
    if (place < band.Rank_Min_Range || place > band.Rank_Max_Range) continue;
    for (std::int32_t number = 1; number <= rewardsOfBand; ++number)
      EventCalendar::MailGift(account, band.Rank_Reward_item[number], band.Rank_Reward_count[number],
                              Format(World::InPlayersLanguage(account, "For place {0} in the snowball fight."), place));
  }
}
