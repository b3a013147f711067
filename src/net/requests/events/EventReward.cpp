/*
 * Sends the requests of the event pages and takes in the answers. A handler reads its packet in
 * the order the fields were written, so the reads can't be swapped, and puts the new state
 * straight into the records that UserData holds. After a refusal it stops before touching the rest
 * of the packet. Where there is something to show, the reward popup comes next, and Answered then
 * reports the code of the answer. InitPacket_Event ties each code to its handler.
 */
#include "net/requests/events/EventReward.h"

#include <algorithm>

#include "core/IndicatorTypes.h"
#include "core/Saturated.h"
#include "data/resources/ResManagerMessage.h"
#include "net/records/Account.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/MiniGames.h"
#include "net/records/ServerEvents.h"
#include "net/requests/Holdings.h"
#include "net/requests/QuestCount.h"
#include "net/requests/Requests.h"
#include "net/requests/Reward.h"
#include "net/session/Notifications.h"
#include "net/session/UserData.h"

using namespace Net;
using namespace PacketProtocol;
using NetworkModule::UserData;

// The senders change nothing locally. State moves only when the answer arrives, so a refused
// request needs no undoing.
void Net::SendPacket_EventItemDraw() { Send(CI_ItemDraw); }
void Net::SendPacket_EventHappyTime(std::int32_t nSelect) { Send(CI_HappyTime, nSelect); }
void Net::SendPacket_MiniGameResult() { Send(CI_MiniGame_Result); }
void Net::SendPacket_CapsuleMachine(std::int32_t num) { Send(CI_CapsuleMachine, num); }
void Net::SendPacket_EventGacha(std::int32_t count, _tagGMEVENT_TYPE eGmEventType) {
  Send(CI_EventGacha, count, eGmEventType);
}
void Net::SendPacket_EventGachaNext(_tagGMEVENT_TYPE eGmEventType) { Send(CI_EventGachaNext, eGmEventType); }
void Net::SendPacket_EventSelectHero(std::int32_t nHSN) { Send(CI_EventSelectHero, nHSN); }
void Net::SendPacket_EventDravelPassReward(std::int32_t nTrack) { Send(CI_EventDravelPassReward, nTrack); }

void Net::CallbackEventGacha(const Ptr<ListInventoryDatas>& lInventoryDatas) {
  Screens::PopUp("KxGamePopup_LuckMachineResult", lInventoryDatas);
}

namespace {
// --- The mini-game

void CloseMiniGame() { Screens::CheckSceneClose("KxGamePopup_MiniGame_ElementalMatching"); }

/// Refused, it ends without a word.
void OnResponseMiniGameResult(InPacket& iPacket) {
  // Reset before the result code is read, so the id is 0 after a refusal as well.
  UserData::sCharacterData->sMinGameData->nMiniGameRewardID = 0;
  if (iPacket.Decode4() != 0) return CloseMiniGame();
  // The number is an argument and so is decoded before ReadReward starts on the packet itself.
  const Reward reward = ReadReward(iPacket, iPacket.Decode4());
  if (!reward.item) return CloseMiniGame();
  // Closing is handed over as a callback here, while the two exits above close at once.
  if (reward.HasCome()) ShowReward(ShowDataOf(reward), {}, CloseMiniGame);
}

// --- Machines

void OnResponseCapsuleMachine(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  // The machine's state stands ahead of the reward in the packet and is kept even if no item
  // follows.
  iPacket(*UserData::sCapsuleMachineData);
  const Reward reward = ReadReward(iPacket, iPacket.Decode4());
  if (!reward.item) return;
  if (reward.HasCome()) ShowReward(ShowDataOf(reward));
  Answered(IC_CapsuleMachine, 0, {0});
}

void OnResponseEventGacha(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  iPacket(*UserData::sEventGachaData);
  // State, cost, items and heroes follow one another in the packet. Each call moves the read
  // position on for the next.
  Spend(iPacket);
  const Ptr<ListInventoryDatas> drawn = Read<ListInventoryDatas>(iPacket);
  UserData::dInventoryDatas->AddDatas(*drawn);
  GainHeroes(iPacket);
  // The answer is reported from the callback given to ShowGained, not directly as in the other
  // handlers.
  ShowGained(drawn, [] { Answered(IC_EventGacha, 0, {0}); });
}
void OnResponseEventGachaNext(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  iPacket(*UserData::sEventGachaData);
  Answered(IC_EventGachaNext, 0, {0});
}

void OnResponseEventSelectHero(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  const std::int32_t hsn = iPacket.Decode4();
  // If the hero isn't among the records, neither the lock nor EventHeroSN changes, yet the answer
  // is still reported.
  if (const Ptr<HeroData> hero = UserData::dHeroDatas->GetData(hsn)) {
    hero->Lock = 1;
    UserData::sCharacterData->EventHeroSN = hsn;
  }
  Answered(IC_EventSelectHero, 0, {0});
}

void OnResponseEventDravelPassReward(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  iPacket(*UserData::sEventDravelPassData);
  const Reward reward = ReadReward(iPacket, iPacket.Decode4());
  if (!reward.item) return;
  if (reward.HasCome()) ShowReward(ShowDataOf(reward));
  Answered(IC_EventDravelPassReward, 0, {0});
}

// --- Once in a while

/// The device reminds of the next draw, if there is another.
void RemindOfNextDraw() {
  constexpr std::int32_t reminder = 600, drawAgain = 50036;
  const CharacterData& me = *UserData::sCharacterData;
  // Cancelled first, so that no old reminder stays when the draws are used up or the option is
  // off.
  UtilFunction::CancelLocalPush(reminder);
  // A step with nValue 0 is still to be drawn, and one such step is enough.
  const bool hasNext =
      std::ranges::any_of(me.lItemDrawDatas->Datas, [](const Ptr<ItemDrawData>& step) { return step->nValue == 0; });
  // The difference is taken in 64 bits and then narrowed. If the draw is already due it is zero or
  // negative, and SetLocalPush drops it.
  if (hasNext && UserData::sOptionData->PushHappyGift >= 1)
    UtilFunction::SetLocalPush(reminder, Saturated(std::int64_t{me.ItemDrawTime} - UtilFunction::GetNowGmTimeSecond()),
                               ResManagerMessage::GetMsg(drawAgain));
}

void OnResponse_EventItemDraw(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  CharacterData& me = *UserData::sCharacterData;
  iPacket(*me.lItemDrawDatas);
  iPacket(me.ItemDrawTime);
  if (!ReadReward(iPacket, iPacket.Decode4()).item) return;
  // Needs the list and ItemDrawTime read above, so it can't move ahead of them.
  RemindOfNextDraw();
  Answered(IC_ItemDraw);
}

void OnResponse_EventHappyTime(InPacket& iPacket) {
  constexpr std::int32_t sentByMail = 20490;
  if (ReadResult(iPacket) != 0) return;
  const Ptr<InventoryData> gift = Read<InventoryData>(iPacket);
  iPacket(*UserData::sCharacterData->dHappyTimeDatas);
  // Set to 1, not counted up. It has to be in place before hitCheckIndicator is raised below, so
  // that listeners find the new value.
  UserData::sIndicatorData->MailCount = 1;
  ShowReward(ShowDataOf(gift, sentByMail));
  Answered(IC_HappyTime);
  Raise(&UtilEventManager::hitCheckIndicator, IndicatorTypes::MailCount);
}

void InitPacket_Event() {
  AddPacketHandlers({{IC_MiniGame_Result, OnResponseMiniGameResult},
                     {IC_CapsuleMachine, OnResponseCapsuleMachine},
                     {IC_EventGacha, OnResponseEventGacha},
                     {IC_EventGachaNext, OnResponseEventGachaNext},
                     {IC_EventSelectHero, OnResponseEventSelectHero},
                     {IC_EventDravelPassReward, OnResponseEventDravelPassReward},
                     {IC_ItemDraw, OnResponse_EventItemDraw},
                     {IC_HappyTime, OnResponse_EventHappyTime}});
}
// Constructing this object hands InitPacket_Event over; no other code here calls it.
const Family eventRewardFamily(Family::Event, InitPacket_Event);
}  // namespace
