/*
 * Checks the requests of two event contests, the snowball fight and the tournament with its votes.
 * Prepare clears the client's records, switches both events on and gives the account the items
 * that throws and votes use up. The rows check scores and vote counts together with the items
 * left, so a result without its cost fails.
 */
#include "net/requests/events/EventContests.h"

#include "RequestCases.h"
#include "net/records/Inventory.h"
#include "net/records/MiniGames.h"
#include "net/records/ServerEvents.h"
#include "net/requests/events/EventBoards.h"
#include "net/session/UserData.h"
#include "standin/Account.h"
#include "standin/world/EventCalendar.h"

using namespace PacketProtocol;
using NetworkModule::UserData;

namespace EventContestsCases {
// Snowballs pay for throws and ballots for votes, laurels are what a vote earns, and the last two
// are the contestants of the pair voted on.
constexpr std::int32_t snowball = 909030, ballot = 909024, laurel = 909043, favourite = 9213, rival = 9324;

// The amounts fit the rows: 21 snowballs leave 1 after the throws, 5 ballots leave 2 after three
// votes.
void Prepare(Account& account) {
  *UserData::sEventSnowData = {};
  UserData::lEventTournamentDatas->Datas.clear();
  UserData::lEventTournamentCharDatas->Datas.clear();
  EventCalendar::SwitchOn(account, _tagGMEVENT_TYPE::EVENTPAGE_SNOW);
  EventCalendar::SwitchOn(account, _tagGMEVENT_TYPE::EVENTPAGE_TOURNAMENT);
  account.Give(snowball, 21);
  account.Give(ballot, 5);
}
// Counts in the client's inventory, so it shows what the answer brought and not what the account
// holds.
std::int32_t Owned(std::int32_t itemID) { return InventoryDatas::GetAmountByItemID(itemID); }

// The score is the sum of the second numbers of each pair, 1500 + 900 = 2400. That row also copies
// the account's event list to the client in prepare, so that both know the same events. A refused
// new season is told twice, as a message and as answer 997.
const RequestCases eventContests(
    "event contests", Prepare,
    {
        {.name = "power throws pass a mark",
         .request = CI_EventSnow,
         .send = [] { Net::SendPacket_EventSnow(198, {3, 1500, 1, 900}, 10000, true); },
         .fields = Body(198, 3, 1500, 1, 900, 10000, 1),
         .applied = [] { return UserData::sEventSnowData->nScore == 2400 && Owned(snowball) == 1; },
         .told = "popup KxGamePopup_GetRune a record of RewardShowData; answer 996 0 [0]",
         .refused = "message 29001",
         .prepare = [](Account& account) { UserData::lGMEventDatas->Datas = account.lGMEventDatas->Datas; }},
        {.name = "a new season",
         .request = CI_EventSnowReset,
         .send = [] { Net::SendPacket_EventSnowReset(); },
         .fields = {},
         .applied = [] { return UserData::sEventSnowData->nSeason == UtilFunction::GetThrowEventSeason(); },
         .told = "answer 997 0 []",
         .refused = "message 29001; answer 997 29001 []"},
        {.name = "the votes so far",
         .request = CI_EventTournamentGetData,
         .send = [] { Net::SendPacket_EventTournamentGetData(); },
         .fields = {},
         .applied = [] { return UserData::lEventTournamentDatas->GetVoteCount(1, favourite) > 0; },
         .told = "answer 1001 0 [0]",
         .refused = "message 29001"},
        {.name = "a vote",
         .request = CI_EventTournamentVote,
         .send = [] { Net::SendPacket_EventTournamentVote(1, favourite, rival, 3); },
         .fields = Body(1, favourite, rival, 3),
         .applied =
             [] {
               // Three votes cost three ballots, 5 - 3 = 2, and bring three laurels. The player's
               // own votes are counted in lEventTournamentCharDatas, while the row before reads
               // everybody's from lEventTournamentDatas.
               return UserData::lEventTournamentCharDatas->GetVoteCount(1, favourite) == 3 && Owned(ballot) == 2 &&
                      Owned(laurel) == 3;
             },
         .told = "popup KxGamePopup_GetRune a record of RewardShowData; answer 1002 0 [0]",
         .refused = "message 29001"},
    });
}  // namespace EventContestsCases
