/*
 * Checks the requests that hand out event rewards, from the mini-game and the capsule machine to
 * draws, the season pass, the wheel and the daily gift. Prepare sets up the account so that each
 * of them has something to give or to spend, and rows with further needs add them in their own
 * prepare. The checks look at the client's inventory and event records after the answer, and the
 * texts show which popup presents the reward.
 */
#include "net/requests/events/EventReward.h"

#include "RequestCases.h"
#include "net/records/Account.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/MiniGames.h"
#include "net/records/ServerEvents.h"
#include "net/requests/QuestCount.h"
#include "net/session/UserData.h"
#include "standin/Account.h"
#include "standin/world/EventCalendar.h"

using namespace PacketProtocol;
using NetworkModule::UserData;

namespace EventRewardsCases {
// ticket is the prize of the mini-game, luckyTicket is the price of a draw.
constexpr std::int32_t hero = 7, ticket = 900010, luckyTicket = 909044;
// Passed to the draw requests and expected in their bodies, so it must be the event that Prepare
// switches on.
constexpr auto event = _tagGMEVENT_TYPE::EVENTPAGE_EVENTGACHA;

// Clears the client's three event records in place and then stocks the account. The season pass
// isn't switched on here; its row does that itself.
void Prepare(Account& account) {
  *UserData::sCapsuleMachineData = {};
  *UserData::sEventGachaData = {};
  *UserData::sEventDravelPassData = {};
  EventCalendar::SwitchOn(account, event);
  EventCalendar::SwitchOn(account, _tagGMEVENT_TYPE::EVENTPAGE_CAPSULEMACHINE);
  // Five tickets cover both draw rows: one draw leaves 4, four draws leave 1.
  account.Give(luckyTicket, 5);
  AddHero(account, hero, 1001);
  // The request for the result has no body, so the account has to know beforehand which item will
  // be won.
  account.sCharacterData->sMinGameData->nMiniGameRewardID = ticket;
  // Three steps for the wheel. Its row turns it once and expects 2 to remain.
  for (int step = 0; step < 3; ++step) account.sCharacterData->lItemDrawDatas->Datas.push_back(Make<ItemDrawData>());
}
// Reads the client's inventory, so an item counts once the answer has been applied.
std::int32_t Owned(std::int32_t itemID) { return InventoryDatas::GetAmountByItemID(itemID); }

// The number of draws decides the popup: a single one shows KxGamePopup_GetRune with one reward
// record, four show KxGamePopup_GetItems with a list.
const RequestCases eventRewards(
    "event rewards", Prepare,
    {
        {.name = "the mini-game is won",
         .request = CI_MiniGame_Result,
         .send = [] { Net::SendPacket_MiniGameResult(); },
         .fields = {},
         .applied = [] { return Owned(ticket) == 1; },
         .told = "popup KxGamePopup_GetRune a record of RewardShowData",
         .refused = ""},
        {.name = "a capsule",
         .request = CI_CapsuleMachine,
         .send = [] { Net::SendPacket_CapsuleMachine(2); },
         .fields = Body(2),
         .applied = [] { return UserData::sCapsuleMachineData->dItemList2->Datas.Count() == 1; },
         .told = "popup KxGamePopup_GetRune a record of RewardShowData; answer 990 0 [0]",
         .refused = "message 29001"},
        {.name = "a draw",
         .request = CI_EventGacha,
         .send = [] { Net::SendPacket_EventGacha(1, event); },
         .fields = Body(1, event),
         .applied =
             [] { return Owned(luckyTicket) == 4 && UserData::sEventGachaData->dGetItemDatas1->Datas.Count() == 1; },
         .told = "popup KxGamePopup_GetRune a record of RewardShowData; answer 991 0 [0]",
         .refused = "message 29001"},
        {.name = "several draws",
         .request = CI_EventGacha,
         .send = [] { Net::SendPacket_EventGacha(4, event); },
         .fields = Body(4, event),
         .applied = [] { return Owned(luckyTicket) == 1; },
         .told = "popup KxGamePopup_GetItems [a record of ListInventoryDatas, \"21239\"]; answer 991 0 [0]",
         .refused = "message 29001"},
        {.name = "the next turn",
         .request = CI_EventGachaNext,
         .send = [] { Net::SendPacket_EventGachaNext(event); },
         .fields = Body(event),
         .applied = [] { return UserData::sEventGachaData->nFlow == 2; },
         .told = "answer 992 0 [0]",
         .refused = "message 29001",
         .prepare =
             [](Account& account) {
               // The row starts with two items already drawn, under the keys 1 and 2, and each has
               // its slot number as both ID and amount. With them in place the request for the
               // next turn must bring nFlow to 2.
               for (const std::int32_t slot : {1, 2}) {
                 const auto main = Make<ValueData>();
                 main->nValueID = main->nValueNum = slot;
                 account.sEventGachaData->dGetItemDatas1->Datas.Set(slot, main);
               }
             }},
        {.name = "a level of the season pass",
         .request = CI_EventDravelPassReward,
         .send = [] { Net::SendPacket_EventDravelPassReward(0); },
         .fields = Body(0),
         .applied = [] { return UserData::sEventDravelPassData->nGetNormalRewardLevel == 1; },
         .told = "popup KxGamePopup_GetRune a record of RewardShowData; answer 999 0 [0]",
         .refused = "message 29001",
         .prepare =
             [](Account& account) {
               // Without the event and the 250 items the pass would have no level to collect. The
               // row asks for the normal reward with 0 and expects the first level to be marked as
               // taken.
               EventCalendar::SwitchOn(account, _tagGMEVENT_TYPE::EVENTPAGE_DRAVEL_PASS);
               account.Give(909023, 250);
             }},
        {.name = "a hero is chosen",
         .request = CI_EventSelectHero,
         .send = [] { Net::SendPacket_EventSelectHero(hero); },
         .fields = Body(hero),
         .applied =
             [] {
               // Choosing does two things that must stay together: it stores the hero's number and
               // locks the hero, so that it can't be given away while the event needs it.
               return UserData::sCharacterData->EventHeroSN == hero && UserData::dHeroDatas->GetData(hero)->Lock == 1;
             },
         .told = "answer 993 0 [0]",
         .refused = "message 29001"},
        {.name = "the wheel turns",
         .request = CI_ItemDraw,
         .send = [] { Net::SendPacket_EventItemDraw(); },
         .fields = {},
         .applied =
             [] {
               // One of the three steps is used up, and the time of the draw is set. Any time
               // above 0 will do, as the exact second isn't fixed here.
               return UserData::sCharacterData->lItemDrawDatas->nRemainCount == 2 &&
                      UserData::sCharacterData->ItemDrawTime > 0;
             },
         .told = "answer 102 0 []",
         .refused = "message 29001"},
        {.name = "a gift of the day",
         .request = CI_HappyTime,
         .send = [] { Net::SendPacket_EventHappyTime(0); },
         .fields = Body(0),
         .applied =
             [] {
               // The index sent, 0, is also the key under which the gift is marked as taken. The
               // indicator must show one mail, and the silver must be exactly 100000 at this
               // point, so a change in either the gift or the starting silver touches this line.
               return UserData::sCharacterData->dHappyTimeDatas->GetData(0) &&
                      UserData::sIndicatorData->MailCount == 1 && UserData::myUserInfo->MyPoint_Silver() == 100000;
             },
         .told = "popup KxGamePopup_GetRune a record of RewardShowData; answer 103 0 []",
         .refused = "message 29001"},
    });
}  // namespace EventRewardsCases
