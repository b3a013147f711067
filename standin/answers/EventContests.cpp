/*
 * Runs two contests: throwing snowballs at a row of bosses, and a tournament in which players vote
 * for heroes. For snowballs, EventSnow takes the balls, lets HurtBoss apply the damage and give
 * rewards, and pays silver, while EventSnowReset settles a finished season. For the tournament,
 * the current match follows from the date, and votes are kept in two lists, everybody's and the
 * player's own. The other players' votes are calculated and must be entered before the player's.
 */
#include <algorithm>
#include <array>

#include "data/item/DataItem_Event_Throw.h"
#include "net/records/Heroes.h"
#include "net/records/MiniGames.h"
#include "net/records/ServerEvents.h"
#include "net/session/Calendar.h"
#include "standin/Answers.h"
#include "standin/world/EventCalendar.h"
#include "standin/world/SnowWorld.h"

namespace EventContestAnswers {
// Turns a missing event into a refusal, so that callers can use the result directly. The event
// must be owned elsewhere, as the local pointer ends with this call.
const GMEventData& Running(const Account& account, _tagGMEVENT_TYPE type) {
  if (const Ptr<GMEventData> event = EventCalendar::Running(account, type)) return *event;
  throw Refusal(notPossible);
}

// --- Snowballs. After the last boss the first one comes again

void HurtBoss(Account& account, std::int32_t damage, ListInventoryDatas& things, HeroDatas& heroes) {
  // Each row of the current boss is a threshold of damage with a reward. With a score of 90, a hit
  // of 30 passes the threshold at 100 but not one at 150; a large hit may pass several.
  EventSnowData& snow = *account.sEventSnowData;
  std::int32_t health = 0, bosses = 1;
  for (const auto& [key, row] : DataItem_Event_Throw::Instance()->GetResEnumerator()) {
    const stDataItem_Event_Throw& step = row->excelData;
    // Comes before the skip, because the number of bosses is the highest index in the whole table.
    bosses = std::max(bosses, step.Set_Index);
    if (step.Set_Index != snow.nElement + 1) continue;
    // The last row read decides when the boss falls, so a boss's rows must come with the highest
    // threshold last.
    health = step.Boss_HP;
    if (snow.nScore < health && health <= snow.nScore + damage)
      account.Give(step.Reward_item, step.Reward_amount, things, heroes);
  }
  // Added only after the loop, which needs the score from before the hit.
  snow.nTotalScore += damage;
  snow.nScore += damage;
  if (snow.nScore < health) return;
  // Damage beyond the boss's health is not carried over to the next one.
  snow.nScore = 0;
  snow.nElement = (snow.nElement + 1) % bosses;
}

void EventSnow(Account& account, InPacket& request, OutPacket& answer) {
  constexpr std::int32_t powerCost = 5, silverPerBall = 50;
  std::int32_t seed = 0, hits = 0, damage = 0, criticalHits = 0, criticalDamage = 0, health = 0, power = 0;
  request(seed)(hits)(damage)(criticalHits)(criticalDamage)(health)(power);
  std::int32_t throws = hits + criticalHits;
  if (throws < 1 || damage < 0 || criticalDamage < 0) throw Refusal(notPossible);
  // A power throw uses five balls. Three of them cost 15 balls and bring 750 silver, as the silver
  // is counted by the ball.
  const std::int32_t balls = throws * (power > 0 ? powerCost : 1);
  account.Take(Running(account, _tagGMEVENT_TYPE::EVENTPAGE_SNOW).nValue3, balls);
  EventSnowData& snow = *account.sEventSnowData;
  // A season of 0 means that none has been recorded yet.
  if (snow.nSeason == 0) snow.nSeason = UtilFunction::GetThrowEventSeason();
  ListInventoryDatas things;
  HeroDatas heroes;
  HurtBoss(account, damage + criticalDamage, things, heroes);
  answer(damage)(criticalDamage)(throws)(power)(snow);
  answer(*account.Give(_tagITEMID::SILVER, balls * silverPerBall));
  answer(heroes)(things);
}

/// The snowballs stay.
void EventSnowReset(Account& account, InPacket&, OutPacket& answer) {
  const Ptr<InventoryData> balls =
      account.dInventoryDatas->GetDataByItemID(Running(account, _tagGMEVENT_TYPE::EVENTPAGE_SNOW).nValue3);
  // Must run before the record below is emptied, since it is given only the account and the old
  // season's result stands there.
  SnowWorld::PaySeason(account);
  EventSnowData& snow = *account.sEventSnowData;
  // Only an older season is wiped; a reset within the current one keeps score and boss.
  if (snow.nSeason < UtilFunction::GetThrowEventSeason()) snow = {};
  snow.nSeason = UtilFunction::GetThrowEventSeason();
  answer(snow)(*(balls ? balls : Make<InventoryData>()));
}

// --- The tournament: seven matches of two days

constexpr std::array entrants = {9213, 9324, 9437, 9114, 9325, 9417, 9504, 9228};
constexpr std::int32_t matches = 7;

/// From 1; beyond the last one when the final is over.
std::int32_t CurrentMatch(const Account& account) {
  const auto day = [](std::int32_t time) {
    // Shifted to the region's time before dividing, so that days change at local midnight. The
    // hour at which the event starts makes no difference: the first two days give match 1, the
    // third gives 2 and the fifteenth 8, which is beyond the last.
    return (time + UtilFunction::GetResionOffSetTime() * 3600) / secondsPerDay;
  };
  return (day(Account::Now()) - day(Running(account, _tagGMEVENT_TYPE::EVENTPAGE_TOURNAMENT).nStartDate)) / 2 + 1;
}

Ptr<EventTournamentData> AddVotes(EventTournamentDatas& votes, std::int32_t match, std::int32_t hero,
                                  std::int32_t more) {
  const auto row = Make<EventTournamentData>();
  row->nMatchOrder = match;
  row->nHeroID = hero;
  // The new row holds the old count plus the new votes and replaces the old row, so the count must
  // be read before SetData.
  row->nVoteCount = votes.GetVoteCount(match, hero) + more;
  votes.SetData(row);
  return row;
}

/// The other players are few enough for one player's ballots to turn a match.
void LetOthersVote(Account& account) {
  constexpr std::int32_t least = 180, spread = 41;
  // Only a count of 0 is filled, so each hero gets these votes once per match. The amount is fixed
  // by hero and match and lies between 180 and 220: hero 9213 gets 185 in match 1, as 27639 leaves
  // 5 when divided by 41.
  for (std::int32_t match = 1; match <= std::min(CurrentMatch(account), matches); ++match)
    for (const std::int32_t hero : entrants)
      if (account.lEventTournamentDatas->GetVoteCount(match, hero) == 0)
        AddVotes(*account.lEventTournamentDatas, match, hero, least + hero * (match + 2) % spread);
}

void EventTournamentGetData(Account& account, InPacket&, OutPacket& answer) {
  LetOthersVote(account);
  answer(*account.lEventTournamentDatas);
  answer(*account.lEventTournamentCharDatas);
}

/// A laurel for each ballot.
void EventTournamentVote(Account& account, InPacket& request, OutPacket& answer) {
  constexpr std::int32_t ballot = 909024, laurel = 909043;
  std::int32_t match = 0, hero = 0, rival = 0, ballots = 0;
  request(match)(hero)(rival)(ballots);
  // The second test is needed because the current match goes on counting after the final.
  if (match != CurrentMatch(account) || match > matches || ballots < 1 || std::ranges::count(entrants, hero) == 0)
    throw Refusal(notPossible);
  const Ptr<InventoryData> spent = account.Take(ballot, ballots);
  // Must come before the player's ballots are added. Otherwise the count would no longer be 0, and
  // the others would never vote for this hero in this match.
  LetOthersVote(account);
  answer(*AddVotes(*account.lEventTournamentDatas, match, hero, ballots));
  answer(*AddVotes(*account.lEventTournamentCharDatas, match, hero, ballots));
  answer(*spent);
  answer(*account.Give(laurel, ballots));
}

const Answers answers = {{PacketProtocol::CI_EventSnow, EventSnow},
                         {PacketProtocol::CI_EventSnowReset, EventSnowReset},
                         {PacketProtocol::CI_EventTournamentGetData, EventTournamentGetData},
                         {PacketProtocol::CI_EventTournamentVote, EventTournamentVote}};
}  // namespace EventContestAnswers
