#include <algorithm>

#include "data/general/DataMain_CollectionQuest.h"
#include "data/general/DataMain_HeroExp.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/quest/DataQuest_Request_List.h"
#include "data/quest/QuestType.h"
#include "net/records/Account.h"
#include "net/records/Decks.h"
#include "net/records/HeroBook.h"
#include "net/records/Heroes.h"
#include "net/records/Missions.h"
#include "net/records/Quests.h"
#include "standin/Answers.h"
#include "standin/world/QuestLedger.h"

namespace {
constexpr std::int32_t slots = 5;
constexpr std::int32_t partyOfBigSuccess = 3;  // the stand-in throws no dice

// --- Missions that heroes are sent away for

Ptr<RequestMissionData> Mission(const Account& account, std::int32_t slot) {
  const Ptr<RequestMissionData>* mission = account.dRequestMissionDatas->Datas.Find(slot);
  if (!mission) throw Refusal(notPossible);
  return *mission;
}

void Refresh(Account& account, InPacket& request, OutPacket& answer) {
  const bool isOnlyOld = request.Decode4() == 1;
  request.Decode4();  // how strong the heroes are
  const bool isPaid = request.Decode4() == 1;
  const Ptr<InventoryData> cost = isPaid ? account.Take(_tagITEMID::GEM, 10) : nullptr;
  RequestMissionResetData resets;
  for (std::int32_t slot = 1; slot <= slots; ++slot) {
    const Ptr<RequestMissionData>* held = account.dRequestMissionDatas->Datas.Find(slot);
    const bool hasRunOut = held && (*held)->nAutoResetTime > 0 && (*held)->nAutoResetTime <= Account::Now();
    if (held && ((*held)->nCompleteTime > 0 || (isOnlyOld && !hasRunOut))) continue;
    QuestLedger::PostMission(account, slot);
    resets.aSlotReset[static_cast<std::size_t>(slot - 1)] = 1;
  }
  if (!isOnlyOld) account.sCharacterData->RequestRefreshCoolTime = Account::Now() + 3600;
  answer(*account.dRequestMissionDatas);
  answer.Encode4(account.sCharacterData->RequestRefreshCoolTime);
  answer(resets);
  answer.Encode4(isPaid);
  if (isPaid) answer(*cost);
}

/// Those of the mission, who leave or come back.
HeroDatas Move(const Account& account, const RequestMissionData& mission, bool isAway) {
  HeroDatas heroes;
  for (const std::int32_t hsn : mission.aSlotHero) {
    if (hsn == 0) continue;
    const Ptr<HeroData> hero = account.Hero(hsn);
    hero->RequestMissionStatus = isAway;
    heroes.Datas.Set(hsn, hero);
  }
  return heroes;
}

void StartMission(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<RequestMissionData> mission = Mission(account, request.Decode4());
  DeckData deck;
  request(deck);
  const auto row = DataQuest_Request_List::Instance()->GetResource(mission->nRequestIndex);
  if (!row || mission->nCompleteTime > 0) throw Refusal(notPossible);
  for (std::size_t slot = 0; slot < deck.aSlotHero.size(); ++slot)
    mission->aSlotHero[slot] = deck.aSlotHero[slot].nSlotHSN;
  mission->nCompleteTime = Account::Now() + row->excelData.time;
  HeroDatas party = Move(account, *mission, true);
  answer(party)(*mission);
}

void Cancel(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<RequestMissionData> mission = Mission(account, request.Decode4());
  HeroDatas party = Move(account, *mission, false);
  answer(party);
  mission->aSlotHero = {};
  mission->nCompleteTime = 0;
  answer(*mission);
}

void RaiseByOneLevel(HeroData& hero) {
  hero.Level = std::min(hero.Level + 1, std::max(1, hero.GetMaxLevel()));
  if (const auto level = DataMain_HeroExp::Instance()->GetResource(hero.Level))
    hero.Exp = std::max(hero.Exp, level->listGrade[hero.StarGrade].nExp);
}

void GetReward(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<RequestMissionData> finished = Mission(account, request.Decode4());
  if (finished->nCompleteTime == 0 || finished->nCompleteTime > Account::Now()) throw Refusal(notPossible);
  ListInventoryDatas rewards, bigRewards;
  if (finished->nNormalRewardID > 0)
    rewards.Datas.push_back(account.Give(finished->nNormalRewardID, finished->nNormalRewardAmount));
  const auto places = std::ranges::count(finished->aSlotHero, 0);
  const bool isBigSuccess = std::ssize(finished->aSlotHero) - places >= partyOfBigSuccess;
  if (isBigSuccess && finished->nBigRewardID > 0)
    bigRewards.Datas.push_back(account.Give(finished->nBigRewardID, finished->nBigRewardCount));
  HeroDatas others, party = Move(account, *finished, false);
  for (const auto& [hsn, hero] : party.Datas) RaiseByOneLevel(*hero);
  answer(rewards)(bigRewards)(others)(party)(QuestLedger::PostMission(account, finished->nSlot))(*finished);
}

// --- Challenges

void ChangeChallenge(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<ChallengeMissionData>* held = account.dChallengeMissionDatas->Datas.Find(request.Decode4());
  if (!held) throw Refusal(notPossible);
  const auto mission = (*held)->Clone();
  for (const auto& [index, row] : DataQuest_Achievement::Instance()->GetResEnumerator()) {
    const bool isTaken = std::ranges::any_of(account.dChallengeMissionDatas->Datas, [index = index](const auto& entry) {
      return entry.second->nQuestIndex == index;
    });
    if (_tagQUESTTYPE(row->excelData.type) != _tagQUESTTYPE::CHALLENGE_MISSION || isTaken) continue;
    mission->nQuestIndex = index;
    mission->nRequire = row->excelData.challenge_mission_require_min;
    account.dOnceQuestValueDatas->Datas.Remove(row->valueKey);
    break;
  }
  mission->nRegDate = Account::Now();
  mission->nCompleteDate = 0;
  const Ptr<InventoryData> cost = account.Take(_tagITEMID::GEM, 10);
  account.dChallengeMissionDatas->Datas.Set(mission->nSlot, mission);
  answer.Encode4(++account.sCharacterData->ChallengeMissionChangeCount);
  answer (*mission)(*cost);
}

// --- The hero book

std::int32_t& RaisedBy(HeroAccountStat& stats, std::int32_t bonusItem) {
  constexpr std::int32_t defence = 950002, health = 950003;
  return bonusItem == defence ? stats.nAccountDef : bonusItem == health ? stats.nAccountHP : stats.nAccountAtk;
}

void CollectionReward(Account& account, InPacket& request, OutPacket& answer) {
  const std::int32_t collection = request.Decode4(), step = request.Decode4();
  const auto row = DataMain_CollectionQuest::Instance()->GetResource(collection);
  if (!row || step < 0 || step >= DataMain_CollectionQuest::QuestCount) throw Refusal(notPossible);
  const Ptr<HeroCollectionQuestData>* held = account.dHeroCollectionQuestDatas->Datas.Find(collection);
  const auto quest = held ? *held : Make<HeroCollectionQuestData>();
  quest->nCollectionID = collection;
  if (std::exchange(quest->aComplete[static_cast<std::size_t>(step)], 1) > 0) throw Refusal(notPossible);
  account.dHeroCollectionQuestDatas->Datas.Set(collection, quest);
  RaisedBy(*account.sMyHeroAccountStat, row->listSkillSystemEfxItemID[step]) += row->listSkillSystemValue[step];
  answer.Encode4(collection);
  answer.Encode4(step);
  answer (*quest)(*account.Give(row->listRewardItemID[step], row->listRewardItemValue[step]));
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
