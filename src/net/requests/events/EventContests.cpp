/*
 * Sends the requests of the snowball fight and the tournament one after another and books their
 * answers. A batch of throws is reported on two ways: `SnowBatchAnswered` carries the credit to
 * whoever plays the throws, while the hub is told through `Answered` once the reward dialogs are
 * done. Results, scores and items are read strictly in packet order, and held items are changed
 * before anybody is told.
 */
#include "net/requests/events/EventContests.h"

#include "core/IndicatorTypes.h"
#include "data/item/DataItem_Item.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/MiniGames.h"
#include "net/records/ServerEvents.h"
#include "net/requests/Holdings.h"
#include "net/requests/Requests.h"
#include "net/requests/Reward.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;

namespace {
// Set by the answer to a vote; 0 as long as none has come since `InitPacket_EventContests`.
std::int32_t lastVotedHero = 0;

/// Like ReadResult, but a dialog that is open already stays the only one.
std::int32_t ReadSnowResult(InPacket& iPacket) {
  // The code is returned whether or not a dialog was shown, so the caller still has to stop by
  // itself.
  const std::int32_t result = iPacket.Decode4();
  if (result != 0 && !Screens::IsSceneActive("OpTypedPopup")) Dialogs::ShowMessage(result);
  return result;
}

// Lowers the amount on the held record itself. The item is the event's `nValue3`; without the
// event or the item nothing changes.
void UseSnowballs(std::int32_t count) {
  const Ptr<GMEventData> event = UserData::lGMEventDatas->GetData(_tagGMEVENT_TYPE::EVENTPAGE_SNOW);
  if (const auto held = event ? UserData::dInventoryDatas->GetDataByItemID(event->nValue3) : nullptr)
    held->Amount -= count;
}

// None, one and several rewards take different ways, but each ends in `tell`, so the hub hears of
// every accepted batch.
void ShowSnowRewards(const Ptr<ListInventoryDatas>& rewards) {
  constexpr std::int32_t rewardsTitle = 20671;
  const auto tell = [] { Net::Answered(PacketProtocol::IC_EventSnow, 0, {0}); };
  if (rewards->Datas.empty()) return tell();
  if (rewards->Datas.size() == 1) return Net::ShowReward(Net::ShowDataOf(rewards->Datas[0]), {}, tell);
  Net::ShowRewards(rewards, rewardsTitle, tell);
}

void OnResponseEventSnow(InPacket& iPacket) {
  // A refusal is raised as well, with all numbers at 0, so that whoever waits for the batch isn't
  // left waiting. Nothing more is read from the packet.
  if (ReadSnowResult(iPacket) != 0) return Net::SnowBatchAnswered()({.isRefused = true});
  Net::SnowCredit credit;
  std::int32_t throws = 0, power = 0;
  iPacket(credit.afterScore)(credit.afterCriticalScore)(throws)(power)(*UserData::sEventSnowData);
  // Three power throws cost 15 snowballs, three plain ones 3.
  UseSnowballs(throws * (power >= 1 ? Net::powerThrowCost : 1));
  credit.gained = Net::Gain(iPacket)->Amount;
  const Ptr<HeroDatas> heroes = Net::GainHeroes(iPacket);
  const Ptr<ListInventoryDatas> rewards = Net::Read<ListInventoryDatas>(iPacket);
  UserData::dInventoryDatas->AddDatas(*rewards);
  Net::AddTickets(*rewards, *heroes);
  ShowSnowRewards(rewards);
  // Comes without waiting for the dialogs opened just above. When there are no rewards the hub has
  // already been told at this point.
  Net::SnowBatchAnswered()(credit);
}

// Unlike the other handlers here, this one tells the hub of a failure too, with its code; the snow
// record then stays as it was.
void OnResponseEventSnowReset(InPacket& iPacket) {
  const std::int32_t result = ReadSnowResult(iPacket);
  if (result == 0) {
    EventSnowData& snow = *UserData::sEventSnowData;
    iPacket(snow);
    // A season of 0 is replaced by the one worked out on this side.
    if (snow.nSeason == 0) snow.nSeason = UtilFunction::GetThrowEventSeason();
    const Ptr<InventoryData> ticket = Net::Read<InventoryData>(iPacket);
    // The ticket is always read, but one whose item has no table row isn't stored.
    if (DataItem_Item::Instance()->GetResource(ticket->ItemID)) UserData::dInventoryDatas->SetData(ticket);
  }
  Net::Answered(PacketProtocol::IC_EventSnowReset, result);
}

void OnResponseEventTournamentGetData(InPacket& iPacket) {
  if (Net::ReadResult(iPacket) != 0) return;
  iPacket(*UserData::lEventTournamentDatas);
  iPacket(*UserData::lEventTournamentCharDatas);
  Net::Answered(PacketProtocol::IC_EventTournamentGetData, 0, {0});
}

void OnResponseEventTournamentVote(InPacket& iPacket) {
  if (Net::ReadResult(iPacket) != 0) return;
  // Two records of the same type follow each other: first the one for the shared list, then the
  // one for the character's list. Swapping the reads would mix up the two.
  const Ptr<EventTournamentData> total = Net::Read<EventTournamentData>(iPacket);
  lastVotedHero = total->nHeroID;
  UserData::lEventTournamentDatas->SetData(total);
  UserData::lEventTournamentCharDatas->SetData(Net::Read<EventTournamentData>(iPacket));
  Net::Spend(iPacket);
  // What was spent comes before what was gained. The hub and the page's indicator are told after
  // the reward dialog.
  Net::ShowReward(Net::ShowDataOf(Net::Gain(iPacket)), {}, [] {
    Net::Answered(PacketProtocol::IC_EventTournamentVote, 0, {0});
    Net::Raise(&UtilEventManager::hitCheckIndicator, IndicatorTypes::EventPage_Tournament);
  });
}

void InitPacket_EventContests() {
  lastVotedHero = 0;
  Net::AddPacketHandlers({{PacketProtocol::IC_EventSnow, OnResponseEventSnow},
                          {PacketProtocol::IC_EventSnowReset, OnResponseEventSnowReset},
                          {PacketProtocol::IC_EventTournamentGetData, OnResponseEventTournamentGetData},
                          {PacketProtocol::IC_EventTournamentVote, OnResponseEventTournamentVote}});
}
const Net::Family eventContestsFamily(Net::Family::Event, InitPacket_EventContests);
}  // namespace

Event<const Net::SnowCredit&>& Net::SnowBatchAnswered() {
  // Built at the first call, so it is there however early somebody subscribes, and it isn't
  // destroyed at exit. Raising and subscribing both go through this one object.
  [[clang::no_destroy]] static Event<const SnowCredit&> answered;
  return answered;
}

// `totalCount` and `totalDamage` are sent beside the critical figures, not including them:
// `Throws()` has to add both counts to get the whole batch.
void Net::SendPacket_EventSnow(std::int32_t nRandomSeed, const SnowBatch& batch, std::int32_t nLastRequire,
                               bool isPower) {
  SendPacketInTurn(Request(PacketProtocol::CI_EventSnow, nRandomSeed, batch.totalCount, batch.totalDamage,
                           batch.totalCriticalCount, batch.totalCriticalDamage, nLastRequire, std::int32_t{isPower}));
}
void Net::SendPacket_EventSnowReset() { SendPacketInTurn(Request(PacketProtocol::CI_EventSnowReset)); }
void Net::SendPacket_EventTournamentGetData() { SendPacketInTurn(Request(PacketProtocol::CI_EventTournamentGetData)); }
std::int32_t Net::LastVotedHero() { return lastVotedHero; }
