/*
 * Holds the test cases for request missions, for changing a challenge and for a reward of the hero
 * book. Prepare places one mission in slot 3 and one hero who could go on it, and SendAway turns
 * that into a mission under way or already finished. The checks follow a mission on both sides,
 * the hero's status and the slot's record, since leaving, cancelling and coming back have to
 * change the two together.
 */
#include "net/requests/Mission.h"

#include "RequestCases.h"
#include "data/general/DataMain_Config.h"
#include "net/records/Account.h"
#include "net/records/Decks.h"
#include "net/records/HeroBook.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/Missions.h"
#include "net/records/Quests.h"
#include "net/session/UserData.h"
#include "standin/Account.h"

using namespace PacketProtocol;
using NetworkModule::UserData;

namespace MissionCases {
constexpr std::int32_t hsn = 7, slot = 3;

// The mission starts with index 1, and a check for a new mission just asks that the index is no
// longer 1, so it does not matter which one follows.
void Prepare(Account& account) {
  AddHero(account, hsn, 1001, 30);
  const auto mission = Make<RequestMissionData>();
  mission->nSlot = slot;
  mission->nRequestIndex = 1;
  // Reward 10 pays out in silver here: 1000 on top of 100000 gives the 101000 that the case for
  // returning heroes expects.
  mission->nNormalRewardID = 10;
  mission->nNormalRewardAmount = 1000;
  // The key is the same slot number the mission carries, and the session is later asked by that
  // number.
  account.dRequestMissionDatas->Datas.Set(slot, mission);
}
/// `seconds` until the heroes are back.
void SendAway(Account& account, std::int32_t seconds) {
  // Find gives a pointer to the stored pointer, hence two dereferences. Prepare must have filled
  // the slot before this runs.
  RequestMissionData& mission = **account.dRequestMissionDatas->Datas.Find(slot);
  // A positive number lies ahead, a negative one has passed: with 100 the heroes are still away
  // and can be called back, with -1 they are back and only the reward can be asked for.
  mission.nCompleteTime = Account::Now() + seconds;
  // The mission names the hero and the hero carries a status, so both are set to describe the same
  // journey.
  mission.aSlotHero[0] = hsn;
  account.Hero(hsn)->RequestMissionStatus = 1;
}
// Only the first place of the deck is filled. The sender and the expected body each build their
// own deck here, so the two match.
DeckData Deck() {
  DeckData deck;
  deck.nKey = 11;
  deck.aSlotHero[0].nSlotHSN = hsn;
  return deck;
}
Ptr<HeroData> Hero() { return UserData::dHeroDatas->GetData(hsn); }
// Looks the slot up anew each time, as a refresh or a reward puts another mission into it.
Ptr<RequestMissionData> Mission() { return UserData::dRequestMissionDatas->GetData(slot); }

// In the first case the level part is 0.6 and the other 2.5, together 3.1, and the body carries 3.
// The sender works this out itself, since the call passes just 0 and 1. The automatic refresh
// sends 1, 3, 0 instead and needs a reset time that has passed, which its prepare sets to 1.
// Calling back heroes who have returned is refused by the server itself, so the refusal message
// stands under told.
const RequestCases missions(
    "missions", Prepare,
    {
        {.name = "other missions, for crystals",
         .request = CI_RequestMission_Refresh,
         .send = [] { Net::SendPacket_RequestMissionRefresh(0, 1); },
         .fields = Body(0, 3, 1),  // 30 / 5 * 0.1 + 1 * 2.5
         .applied =
             [] {
               // The price is read from the configuration by name, and the balance in crystals
               // starts at 1000.
               const std::int32_t price = DataMain_Config::GetConfigInt("c_request_refresh_cost");
               return Mission()->nRequestIndex != 1 && UserData::myUserInfo->MyPoint_Cash() == 1000 - price;
             },
         .told = "popup KxGamePopup_Request",
         .refused = "message 29001"},
        {.name = "missions that have run out",
         .request = CI_RequestMission_Refresh,
         .send = [] { Net::SendPacket_CheckRequestAutoResetMissionRefresh(); },
         .fields = Body(1, 3, 0),
         .applied = [] { return Mission()->nRequestIndex != 1; },
         .told = "popup KxGamePopup_Request",
         .refused = {},
         .prepare = [](Account& account) { (*account.dRequestMissionDatas->Datas.Find(slot))->nAutoResetTime = 1; }},
        {.name = "heroes leave",
         .request = CI_RequestMission_Start,
         .send = [] { Net::SendPacket_RequestMissionStart(slot, Deck()); },
         .fields = Body(slot, Deck()),
         .applied = [] { return Hero()->RequestMissionStatus == 1 && Mission()->nCompleteTime > 0; },
         .told = "answer 861 0 []",
         .refused = "message 29001"},
        {.name = "heroes are called back",
         .request = CI_RequestMission_Cancel,
         .send = [] { Net::SendPacket_RequestMissionCancel(slot); },
         .fields = Body(slot),
         .applied = [] { return Hero()->RequestMissionStatus == 0 && Mission()->nCompleteTime == 0; },
         .told = "answer 862 0 []",
         .refused = "message 29001",
         .prepare = [](Account& account) { SendAway(account, 100); }},
        {.name = "heroes who are back can't be called back",
         .request = CI_RequestMission_Cancel,
         .send = [] { Net::SendPacket_RequestMissionCancel(slot); },
         .fields = Body(slot),
         .applied = {},
         .told = "message 29001",
         .refused = {},
         .prepare = [](Account& account) { SendAway(account, -1); }},
        {.name = "heroes come back",
         .request = CI_RequestMission_GetReward,
         .send = [] { Net::SendPacket_RequestMissionGetReward(slot); },
         .fields = Body(slot),
         .applied =
             [] {
               // Coming back does four things at once: the hero is free, the slot has a new
               // mission, the silver is paid, and the slot is marked as reset.
               return Hero()->RequestMissionStatus == 0 && Mission()->nRequestIndex != 1 &&
                      UserData::myUserInfo->MyPoint_Silver() == 101000 &&
                      UserData::sRequestMissionResetData->GetSlotReset(slot);
             },
         .told = "answer 863 0 [a record of HeroDatas, a record of RequestMissionData, a record of ListInventoryDatas, "
                 "a record of ListInventoryDatas]",
         .refused = "message 29001",
         .prepare = [](Account& account) { SendAway(account, -1); }},
        {.name = "another challenge",
         .request = CI_ChangeChallengeMission,
         .send = [] { Net::SendPacket_ChangeChallengeMission(1); },
         .fields = Body(1),
         .applied =
             [] {
               // Challenge 8001 in slot 1 gives way to 8002, and the answer names both, the old
               // one first. The count of changes goes up even though nothing is paid.
               return UserData::dChallengeMissionDatas->GetDataBySlot(1)->nQuestIndex == 8002 &&
                      UserData::sCharacterData->ChallengeMissionChangeCount == 1 &&
                      UserData::myUserInfo->MyPoint_Cash() == 1000;  // the first of a day are free
             },
         .told = "answer 704 0 [8001, 8002]",
         .refused = "message 29001",
         .prepare =
             [](Account& account) {
               const auto challenge = Make<ChallengeMissionData>();
               // The slot is written on the challenge and used as its key, and both must be the 1
               // that the request sends.
               challenge->nSlot = 1;
               challenge->nQuestIndex = 8001;
               account.dChallengeMissionDatas->Datas.Set(1, challenge);
             }},
        {.name = "a step of the hero book, with a gift and a bonus",
         .request = CI_HeroCollectionReward,
         .send = [] { Net::SendPacket_CollectionReward(1, 5); },
         .fields = Body(1, 5),
         .applied =
             [] {
               // The record is tested for null first because nothing in the setup creates it. Step
               // 5 of quest 1 must be marked complete, and crystals rise from 1000 to 1100. Gift
               // and bonus are told in two popups, one after the other, before the answer.
               const Ptr<HeroCollectionQuestData> quest = UserData::dHeroCollectionQuestDatas->GetData(1);
               return quest && quest->aComplete[5] == 1 && UserData::sMyHeroAccountStat->nAccountAtk == 6 &&
                      UserData::myUserInfo->MyPoint_Cash() == 1100;
             },
         .told = "popup KxGamePopup_GetRune [a record of RewardShowData, true, none]; "
                 "popup KxGamePopup_GetRune [a record of RewardShowData, true, none]; answer 703 1 [0]",
         .refused = "message 29001"},
    });
}  // namespace MissionCases
