/*
 * Sends the requests of the marble board, bingo, the snowball ranking and the tournament vote, and
 * handles the answers to the first three; the vote's answer is handled in EventContests.cpp. Each
 * handler stops at a result other than 0, then decodes into the shared record and books payment
 * and rewards before the hub is told. The last marble roll is kept apart from the board's record.
 */
#include "net/requests/events/EventBoards.h"

#include "net/records/Account.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/MiniGames.h"
#include "net/records/ServerEvents.h"
#include "net/requests/Holdings.h"
#include "net/requests/Requests.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;

namespace {
// Replaced as a whole once an answer has been read to its end. `LastMarbleRoll` hands out a
// reference to it, so a caller who needs a roll beyond the next answer must copy it.
[[clang::no_destroy]] Net::MarbleRoll lastMarbleRoll;

/// The answer doesn't tell the price.
void SpendMarbleDie() {
  // The die is the item that the event names in `nValue3`. Without the event or a held die nothing
  // is taken.
  const Ptr<GMEventData> event = UserData::lGMEventDatas->GetData(_tagGMEVENT_TYPE::EVENTPAGE_MARBLE);
  const Ptr<InventoryData> dice = event ? UserData::dInventoryDatas->GetDataByItemID(event->nValue3) : nullptr;
  if (!dice) return;
  // `dice` is the held stack itself; setting its amount to 1 would change what the player owns.
  // The clone only says how much to take.
  const Ptr<InventoryData> die = dice->Clone();
  die->Amount = 1;
  UserData::dInventoryDatas->UseData(*die);
}

void OnResponseEventMarble(InPacket& iPacket) {
  if (Net::ReadResult(iPacket) != 0) return;
  Net::MarbleRoll roll;
  roll.isAutomatic = iPacket.Decode4() > 0;
  roll.face = iPacket.Decode4();
  roll.landingSlot = iPacket.Decode4();
  iPacket(*UserData::sEventMarbleData);
  SpendMarbleDie();
  // The inner read takes the reward's number, and `ReadReward` goes on from there, so the two
  // can't be swapped.
  roll.reward = Net::ReadReward(iPacket, iPacket.Decode4());
  lastMarbleRoll = roll;
  Net::Answered(PacketProtocol::IC_EventMarble);
}

void OnResponseEventBingo(InPacket& iPacket) {
  constexpr std::int32_t rewardsTitle = 20671;
  if (Net::ReadResult(iPacket) != 0) return;
  iPacket(*UserData::sEventBingoData);
  const Ptr<ListInventoryDatas> rewards = Net::Read<ListInventoryDatas>(iPacket);
  UserData::dInventoryDatas->AddDatas(*rewards);
  // `GainHeroes` reads the next part of the packet, which is why the rewards must have been read
  // before it.
  Net::AddTickets(*rewards, *Net::GainHeroes(iPacket));
  // Handed to the reward dialogs as their callback, so that the hub hears of the answer after
  // them; without rewards it is called at once.
  const auto tell = [] { Net::Answered(PacketProtocol::IC_EventBingo, 0, {0}); };
  if (rewards->Datas.empty())
    tell();
  else if (rewards->Datas.size() == 1)
    Net::ShowReward(Net::ShowDataOf(rewards->Datas[0]), {}, tell);
  else
    Net::ShowRewards(rewards, rewardsTitle, tell);
}

void OnResponseEventSnowRanking(InPacket& iPacket) {
  if (Net::ReadResult(iPacket) != 0) return;
  iPacket(*UserData::sEventSnowRankingDataCollection);
  Net::Answered(PacketProtocol::IC_EventSnowRanking);
}

void InitPacket_EventBoards() {
  // Drops the roll of an earlier session, which would otherwise still be there to play back.
  lastMarbleRoll = {};
  Net::AddPacketHandlers({{PacketProtocol::IC_EventMarble, OnResponseEventMarble},
                          {PacketProtocol::IC_EventBingo, OnResponseEventBingo},
                          {PacketProtocol::IC_EventSnowRanking, OnResponseEventSnowRanking}});
}
const Net::Family eventBoardsFamily(Net::Family::Event, InitPacket_EventBoards);
}  // namespace

bool Net::SendPacket_EventMarble(bool isAutomatic, bool isEven, bool isOdd) {
  return Send(PacketProtocol::CI_EventMarble, std::int32_t{isAutomatic}, std::int32_t{isEven}, std::int32_t{isOdd});
}
const Net::MarbleRoll& Net::LastMarbleRoll() { return lastMarbleRoll; }
bool Net::SendPacket_EventBingo(BingoPieces pieces) { return Send(PacketProtocol::CI_EventBingo, pieces); }
bool Net::SendPacket_EventSnowRanking() {
  // Sends the guild's number as the character's record has it; the tower's answer is one place
  // that renews it.
  return Send(PacketProtocol::CI_EventSnowRanking, UserData::sCharacterData->GuildSN);
}
bool Net::SendPacket_EventTournamentVote(std::int32_t nMatchOrder, std::int32_t nHeroID, std::int32_t nEnemyHeroID,
                                         std::int32_t nTickets) {
  return Send(PacketProtocol::CI_EventTournamentVote, nMatchOrder, nHeroID, nEnemyHeroID, nTickets);
}
