/*
 * Answers requests about missions that heroes are sent away for, about challenges and about
 * rewards of the hero book. A handler reads its request field by field, throws a Refusal where the
 * account does not allow it, changes the account's records in place and writes the answer. The
 * mission handlers share their state through nCompleteTime: zero is idle, a time still to come
 * means that the party is away, a time that has passed means that the reward waits. Starting sends
 * the party off; cancelling or collecting the reward brings it back.
 */
#include <algorithm>

#include "data/general/DataMain_CollectionQuest.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_HeroExp.h"
#include "data/quest/DataQuest_Request_List.h"
#include "lobby/missions/RequestRules.h"
#include "net/records/Account.h"
#include "net/records/Decks.h"
#include "net/records/HeroBook.h"
#include "net/records/Heroes.h"
#include "net/records/Missions.h"
#include "standin/Answers.h"
#include "standin/world/Errands.h"
#include "standin/world/Players.h"

namespace {
constexpr std::int32_t certain = 100;  // percent

// --- Missions that heroes are sent away for

Ptr<RequestMissionData> Mission(const Account& account, std::int32_t slot) {
  const Ptr<RequestMissionData>* mission = account.dRequestMissionDatas->Datas.Find(slot);
  if (!mission) throw Refusal(notPossible);
  return *mission;
}

// Serves three kinds of refresh: one that only replaces what is out of date, a paid one, and a
// free one that has to wait for the cool time. The first two skip that wait.
void Refresh(Account& account, InPacket& request, OutPacket& answer) {
  const bool isOnlyOld = request.Decode4() == 1;
  request.Decode4();  // how strong the heroes are
  const bool isPaid = request.Decode4() == 1;
  if (!isOnlyOld && !isPaid && Account::Now() < account.sCharacterData->RequestRefreshCoolTime)
    throw Refusal(notPossible);
  RequestMissionResetData resets;
  for (std::int32_t slot = 1; slot <= Errands::missionSlots; ++slot) {
    const Ptr<RequestMissionData>* held = account.dRequestMissionDatas->Datas.Find(slot);
    // An nAutoResetTime of 0 means that the mission does not run out.
    const bool hasRunOut = held && (*held)->nAutoResetTime > 0 && (*held)->nAutoResetTime <= Account::Now();
    // A slot with a party, away or waiting for its reward, is kept in every kind of refresh, or
    // its heroes and reward would be lost. An idle one goes in a full refresh, but with isOnlyOld
    // just when it has run out. An empty slot is filled either way.
    resets.aSlotReset[static_cast<std::size_t>(slot - 1)] =
        !held || ((*held)->nCompleteTime == 0 && (!isOnlyOld || hasRunOut));
  }
  if (isPaid && std::ranges::count(resets.aSlotReset, 1) == 0) throw Refusal(notPossible);  // all parties are away
  // Stays null without payment, so the last line of the answer must test isPaid before it reads
  // the cost.
  const Ptr<InventoryData> cost =
      isPaid ? account.Take(_tagITEMID::GEM, DataMain_Config::GetConfigInt("c_request_refresh_cost")) : nullptr;
  for (std::int32_t slot = 1; slot <= Errands::missionSlots; ++slot)
    if (resets.GetSlotReset(slot)) Errands::PostMission(account, slot);
  // A paid refresh starts the hour anew as well; replacing old missions leaves it alone.
  if (!isOnlyOld) account.sCharacterData->RequestRefreshCoolTime = Account::Now() + 3600;
  answer(*account.dRequestMissionDatas);
  answer.Encode4(account.sCharacterData->RequestRefreshCoolTime);
  answer(resets);
  answer.Encode4(isPaid);
  if (isPaid) answer(*cost);
}

/// Those of the mission, who leave or come back. Older accounts may have sold one of them meanwhile.
HeroDatas Move(const Account& account, const RequestMissionData& mission, bool isAway) {
  HeroDatas heroes;
  for (const std::int32_t hsn : mission.aSlotHero) {
    const Ptr<HeroData>* const hero = account.dHeroDatas->Datas.Find(hsn);
    if (!hero) continue;
    (*hero)->RequestMissionStatus = isAway;
    // The set holds the account's own heroes and no copies: what GetReward does to the party
    // reaches the account.
    heroes.Datas.Set(hsn, *hero);
  }
  return heroes;
}

// Everything is checked before anything is written, so a refused start leaves mission and heroes
// as they were.
void StartMission(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<RequestMissionData> mission = Mission(account, request.Decode4());
  DeckData deck;
  request(deck);
  mission->FindBaseData();
  // Any time above 0 refuses, also one that has passed: that mission has to be rewarded first.
  if (!mission->sRequestBaseData || mission->nCompleteTime > 0) throw Refusal(notPossible);
  std::int32_t chance = 0;
  for (const auto& place : deck.aSlotHero) {
    if (place.nSlotHSN == 0) continue;
    const Ptr<HeroData> hero = account.Hero(place.nSlotHSN);
    if (hero->RequestMissionStatus != 0) throw Refusal(notPossible);
    chance += RequestRules::HeroValue(*mission, *hero);
  }
  // Empty places are copied as 0 too, which clears what the slot held before.
  for (std::size_t slot = 0; slot < deck.aSlotHero.size(); ++slot)
    mission->aSlotHero[slot] = deck.aSlotHero[slot].nSlotHSN;
  // The values of the heroes add up and stop at 100: 45, 40 and 30 make 115 and are stored as 100.
  mission->nGetBigRaewardRate = std::min(chance, certain);
  mission->nCompleteTime = Account::Now() + mission->sRequestBaseData->excelData.time;
  // Move reads aSlotHero of the mission, so the party must be written there first.
  HeroDatas party = Move(account, *mission, true);
  answer(party)(*mission);
}

void Cancel(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<RequestMissionData> mission = Mission(account, request.Decode4());
  // The one comparison refuses both a mission that was not started, whose time is 0, and one that
  // is finished.
  if (mission->nCompleteTime <= Account::Now()) throw Refusal(notPossible);  // its reward waits
  // The heroes are released before aSlotHero is emptied, since Move finds them through it.
  HeroDatas party = Move(account, *mission, false);
  answer(party);
  mission->aSlotHero = {};
  mission->nCompleteTime = mission->nGetBigRaewardRate = 0;
  answer(*mission);
}

void RaiseByOneLevel(HeroData& hero) {
  // A hero at level 30 of 30 stays there, as the smaller of 31 and 30 is taken. The experience is
  // then lifted to what the new level asks for at his star grade, but not lowered.
  hero.Level = std::min(hero.Level + 1, std::max(1, hero.GetMaxLevel()));
  if (const auto level = DataMain_HeroExp::Instance()->GetResource(hero.Level))
    hero.Exp = std::max(hero.Exp, level->listGrade[hero.StarGrade].nExp);
}

void GetReward(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<RequestMissionData> finished = Mission(account, request.Decode4());
  if (finished->nCompleteTime == 0 || finished->nCompleteTime > Account::Now()) throw Refusal(notPossible);
  ListInventoryDatas rewards, bigRewards;
  HeroDatas others;
  if (finished->nNormalRewardID > 0)
    account.Give(finished->nNormalRewardID, finished->nNormalRewardAmount, rewards, others);
  // Settled when the party left: asking again changes nothing.
  const bool isBigSuccess =
      World::Pick(finished->nCompleteTime, finished->nSlot, certain) < finished->nGetBigRaewardRate;
  // A mission may come without a big reward; its ID is then not above 0 and a success adds
  // nothing.
  if (isBigSuccess && finished->nBigRewardID > 0)
    account.Give(finished->nBigRewardID, finished->nBigRewardCount, bigRewards, others);
  HeroDatas party = Move(account, *finished, false);
  for (const auto& [hsn, hero] : party.Datas) {
    RaiseByOneLevel(*hero);
    // The book is told after the level has risen, so that it is given the hero as he is now.
    account.dHeroBookDatas->UpdateHeroBookData(*hero);
  }
  // The slot gets its next mission only here, once rewards and party have been worked out from the
  // finished one.
  answer(rewards)(bigRewards)(others)(party)(Errands::PostMission(account, finished->nSlot))(*finished);
}

// --- Challenges

void ChangeChallenge(Account& account, InPacket& request, OutPacket& answer) {
  const std::int32_t slot = request.Decode4();
  std::int32_t& changes = account.sCharacterData->ChallengeMissionChangeCount;
  // With a limit of 3 the changes made at counts 0, 1 and 2 are free and the next one costs gems.
  const bool isFree = changes < DataMain_Config::GetConfigInt("c_challenge_mission_refresh");
  const std::int32_t price = isFree ? 0 : DataMain_Config::GetConfigInt("c_challenge_mission_refresh_cost");
  const Ptr<ChallengeMissionData>* held = account.dChallengeMissionDatas->Datas.Find(slot);
  // The gems are counted before DealChallenge alters the slot, and taken only after it has
  // succeeded.
  if (!held || (*held)->nCompleteDate != 0 || account.Amount(_tagITEMID::GEM) < price) throw Refusal(notPossible);
  ChallengeMissionData* const challenge = Errands::DealChallenge(account, slot);
  if (!challenge) throw Refusal(notPossible);
  answer.Encode4(++changes);
  answer(*challenge);
  // Also called with a price of 0, so that a free change gets an answer of the same shape.
  answer(*account.Take(_tagITEMID::GEM, price));
}

// --- The hero book

void CollectionReward(Account& account, InPacket& request, OutPacket& answer) {
  const std::int32_t collection = request.Decode4(), step = request.Decode4();
  const auto row = DataMain_CollectionQuest::Instance()->GetResource(collection);
  // The step is an index into the lists of the row and into aComplete, so its range is checked
  // before either is touched.
  if (!row || step < 0 || step >= DataMain_CollectionQuest::QuestCount) throw Refusal(notPossible);
  const Ptr<HeroCollectionQuestData>* held = account.dHeroCollectionQuestDatas->Datas.Find(collection);
  const auto quest = held ? *held : Make<HeroCollectionQuestData>();
  quest->nCollectionID = collection;
  // Marks the step and looks at the old mark in one go. A second request finds 1 and is refused
  // before the bonus or the item is given again.
  if (std::exchange(quest->aComplete[static_cast<std::size_t>(step)], 1) > 0) throw Refusal(notPossible);
  account.dHeroCollectionQuestDatas->Datas.Set(collection, quest);
  World::AddBookBonus(*account.sMyHeroAccountStat, collection, step);
  answer.Encode4(collection);
  answer.Encode4(step);
  answer(*quest);
  answer(*account.Give(row->listRewardItemID[step], row->listRewardItemValue[step]));
  // Only tells the client which bonus the step brings; AddBookBonus has already put it into the
  // account's stats.
  InventoryData bonus;
  bonus.ItemID = row->listSkillSystemEfxItemID[step];
  bonus.Amount = row->listSkillSystemValue[step];
  answer(bonus)(*account.sMyHeroAccountStat);
}

const Answers missions = {{PacketProtocol::CI_RequestMission_Refresh, Refresh},
                          {PacketProtocol::CI_RequestMission_Start, StartMission},
                          {PacketProtocol::CI_RequestMission_Cancel, Cancel},
                          {PacketProtocol::CI_RequestMission_GetReward, GetReward},
                          {PacketProtocol::CI_ChangeChallengeMission, ChangeChallenge},
                          {PacketProtocol::CI_HeroCollectionReward, CollectionReward}};
}  // namespace
