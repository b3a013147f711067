/*
 * Checks the requests of three event boards: a marble roll, bingo pieces and the snowball ranking.
 * Prepare resets the client's event data, switches the marble and bingo events on and hands out
 * what the rows spend. Each row then compares the body sent, the data after the answer and the
 * texts told.
 */
#include "net/requests/events/EventBoards.h"

#include "RequestCases.h"
#include "net/records/Inventory.h"
#include "net/records/MiniGames.h"
#include "net/records/ServerEvents.h"
#include "net/session/UserData.h"
#include "standin/Account.h"
#include "standin/world/EventCalendar.h"

using NetworkModule::UserData;

namespace EventBoardsCases {
namespace {
// threePieces is an amount of AP, not a number of pieces: 30 for three comes to ten each.
constexpr std::int32_t die = 909031, threePieces = 30;

// The marble and bingo records are overwritten through their pointers, so the objects stay the
// same and whoever holds them sees the reset.
void Prepare(Account& account) {
  *UserData::sEventMarbleData = {};
  *UserData::sEventBingoData = {};
  // The ranking row takes any count above 0 as proof of an answer, so it has to start at 0.
  UserData::sEventSnowRankingDataCollection->totalCount = 0;
  EventCalendar::SwitchOn(account, _tagGMEVENT_TYPE::EVENTPAGE_MARBLE);
  EventCalendar::SwitchOn(account, _tagGMEVENT_TYPE::EVENTPAGE_BINGO);
  account.Give(die, 2);
  // Giving and taking the same 30 leaves the balance as it was but makes it AP that has been
  // spent. The bingo row relies on this for its three pieces.
  account.Give(_tagITEMID::AP, threePieces);
  account.Take(_tagITEMID::AP, threePieces);
}

// Flags travel as numbers: false, true, false becomes Body(0, 1, 0), and BingoPieces::All becomes
// 1.
const RequestCases eventBoards("event boards", Prepare,
                               {
                                   {.name = "an even roll",
                                    .request = PacketProtocol::CI_EventMarble,
                                    .send = [] { Net::SendPacket_EventMarble(false, true, false); },
                                    .fields = Body(0, 1, 0),
                                    .applied =
                                        [] {
                                          // Two dice were given and one is used, so one is left.
                                          // The face is random within the even ones, hence the
                                          // test by remainder instead of a fixed number. The even
                                          // roll must also be counted once.
                                          return InventoryDatas::GetAmountByItemID(die) == 1 &&
                                                 Net::LastMarbleRoll().face % 2 == 0 &&
                                                 UserData::sEventMarbleData->nUseEvenOddCount == 1;
                                        },
                                    .told = "answer 995 0 []",
                                    .refused = "message 29001"},
                                   {.name = "all pieces of bingo",
                                    .request = PacketProtocol::CI_EventBingo,
                                    .send = [] { Net::SendPacket_EventBingo(Net::BingoPieces::All); },
                                    .fields = Body(1),
                                    .applied =
                                        [] { return UserData::sEventBingoData->dPieceDatas->Datas.Count() == 3; },
                                    .told = "popup KxGamePopup_GetRune a record of RewardShowData; answer 994 0 [0]",
                                    .refused = "message 29001"},
                                   {.name = "the ranking of the snowball fight",
                                    .request = PacketProtocol::CI_EventSnowRanking,
                                    .send = [] { Net::SendPacket_EventSnowRanking(); },
                                    .fields = Body(0),
                                    .applied = [] { return UserData::sEventSnowRankingDataCollection->totalCount > 0; },
                                    .told = "answer 998 0 []",
                                    .refused = "message 29001"},
                               });
}  // namespace
}  // namespace EventBoardsCases
