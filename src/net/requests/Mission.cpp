/*
 * Refreshes, starts, cancels and pays out request missions, changes challenge missions and takes
 * the rewards of the hero book. Each handler stops on a failed result, then reads the packet in
 * its fixed order and writes heroes, missions and things to the shared UserData records before it
 * tells the screens and badges. Starting a mission may set a local push, which cancelling or
 * collecting removes again by the slot's number. Book rewards pass through a popup queue that
 * starts once the whole answer is read.
 */
#include "net/requests/Mission.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <numeric>
#include <vector>

#include "core/Saturated.h"
#include "data/hero/MaterialHeroes.h"
#include "data/quest/DataQuest_Request_List.h"
#include "net/records/Account.h"
#include "net/records/HeroBook.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/Missions.h"
#include "net/records/Popups.h"
#include "net/records/RewardShowData.h"
#include "net/requests/PopupQueue.h"
#include "net/requests/QuestCount.h"
#include "net/requests/Requests.h"
#include "net/requests/Reward.h"
#include "net/session/Notifications.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"

using namespace PacketProtocol;
using NetworkModule::UserData;

namespace {
/// How strong the player's heroes are: the best five, the next twenty, and the player. The server offers missions to
/// suit.
std::int32_t PartyLevel() {
  std::vector<std::int32_t> levels;
  for (const auto& [hsn, hero] : UserData::dHeroDatas->Datas)
    if (!UtilFunction::IsExceptionHero(hero->HeroID, true, true, true)) levels.push_back(hero->Level);
  std::ranges::sort(levels, std::greater());
  // Missing heroes count as level 0. The fixed length also keeps the two ranges below valid for a
  // player with fewer than 25 heroes, and extra heroes are cut off.
  levels.resize(25);
  const auto best = static_cast<float>(std::accumulate(levels.begin(), levels.begin() + 5, 0));
  const auto next = static_cast<float>(std::accumulate(levels.begin() + 5, levels.end(), 0));
  const auto player = static_cast<float>(std::sqrt(UserData::sCharacterData->GetPlayerLevel()));
  // Five heroes of level 60, twenty of level 40 and a player of level 16 give 300 / 5 * 0.1 = 6,
  // 800 / 20 * 0.4 = 16 and 4 * 2.5 = 10, so 32. The fraction is cut off.
  return static_cast<std::int32_t>(best / 5 * 0.1f + next / 20 * 0.4f + player * 2.5f);
}
}  // namespace

void Net::SendPacket_RequestMissionRefresh(std::int32_t nAutoResetRefresh, std::int32_t nUseCash) {
  // The strength is worked out anew for each request, so the server gets that of the heroes held
  // now.
  Send(CI_RequestMission_Refresh, nAutoResetRefresh, PartyLevel(), nUseCash);
}

// Asks for a refresh if at least one mission's reset time is set and has passed while its complete
// time is 0. With now at 1000, a reset time of 900 is due, but 0 or 1100 is not. Several due
// missions still make one request, and true tells the caller that it was sent.
bool Net::SendPacket_CheckRequestAutoResetMissionRefresh() {
  const std::int32_t now = UtilFunction::GetNowGmTimeSecond();
  const bool isDue = std::ranges::any_of(UserData::dRequestMissionDatas->Datas, [now](const auto& entry) {
    const RequestMissionData& mission = *entry.second;
    return mission.nAutoResetTime >= 1 && mission.nAutoResetTime <= now && mission.nCompleteTime == 0;
  });
  if (isDue) SendPacket_RequestMissionRefresh(1, 0);
  return isDue;
}

void Net::SendPacket_RequestMissionStart(std::int32_t nSlot, const DeckData& sDeckData) {
  Send(CI_RequestMission_Start, nSlot, sDeckData);
}
void Net::SendPacket_RequestMissionCancel(std::int32_t nSlot) { Send(CI_RequestMission_Cancel, nSlot); }
void Net::SendPacket_RequestMissionGetReward(std::int32_t nSlot) { Send(CI_RequestMission_GetReward, nSlot); }
void Net::SendPacket_ChangeChallengeMission(std::int32_t nSlot) { Send(CI_ChangeChallengeMission, nSlot); }
void Net::SendPacket_CollectionReward(std::int32_t nCollectionID, std::int32_t nQuestNumber) {
  Send(CI_HeroCollectionReward, nCollectionID, nQuestNumber);
}

namespace {
enum Badge { Request_Mission = 51, Hero_CollectionQuest = 54 };
void UpdateBadge(Badge badge) { Net::Raise(&UtilEventManager::hitCheckIndicator, badge); }

// --- Missions

std::int32_t PushOf(std::int32_t slot) { return 699 + slot; }

/// Those that leave or come back.
Ptr<HeroDatas> ReadHeroes(InPacket& iPacket, bool isNewItem) {
  const Ptr<HeroDatas> heroes = Net::Read<HeroDatas>(iPacket);
  UserData::dHeroDatas->SetDatas(*heroes, isNewItem);
  // The shared heroes are set first, so the selection is refreshed when the new records are in
  // place.
  for (const auto& [hsn, hero] : heroes->Datas) Selection::RefreshSelectedHero(hsn);
  return heroes;
}
Ptr<RequestMissionData> ReadMission(InPacket& iPacket) {
  const Ptr<RequestMissionData> mission = Net::Read<RequestMissionData>(iPacket);
  // The mission is stored as soon as it is read; callers use the returned one for its slot and
  // times.
  UserData::dRequestMissionDatas->SetData(mission);
  return mission;
}

void OnRequestMissionRefresh(InPacket& iPacket) {
  if (Net::ReadResult(iPacket) != 0) return;
  iPacket(*UserData::dRequestMissionDatas);
  iPacket(UserData::sCharacterData->RequestRefreshCoolTime);
  iPacket(*UserData::sRequestMissionResetData);
  // The thing paid with is in the packet only if this flag is at least 1, so it must not be read
  // otherwise.
  const bool isPaid = iPacket.Decode4() >= 1;
  if (isPaid) UserData::dInventoryDatas->UseData(*Net::Read<InventoryData>(iPacket));
  // An open popup is told to show the new missions; if there is none, it is opened.
  if (Screens::IsSceneActive("KxGamePopup_Request"))
    Net::Answered(IC_RequestMission_Refresh);
  else
    Screens::PopUp("KxGamePopup_Request");
  UpdateBadge(Request_Mission);
}

void RemindOfReturn(const RequestMissionData& mission) {
  constexpr std::int32_t text = 21524;
  const std::int32_t now = UtilFunction::GetNowGmTimeSecond();
  const auto row = DataQuest_Request_List::Instance()->GetResource(mission.nRequestIndex);
  // No reminder without a row for the mission's name, for a mission that is already over, or with
  // the option switched off.
  if (!row || mission.nCompleteTime <= now || UserData::sOptionData->PushTrainingCenter < 1) return;
  UserData::sOptionData->PushTrainingLastAddTime = now;
  // The push wants the seconds left: an end at 5000 with now at 1400 gives 3600. The difference is
  // taken in 64 bits and then narrowed by Saturated, so it cannot overflow on the way.
  UtilFunction::SetLocalPush(PushOf(mission.nSlot), Saturated(std::int64_t{mission.nCompleteTime} - now),
                             ResManagerMessage::GetMsg(text, row->excelData.name));
}

void OnRequestMissionStart(InPacket& iPacket) {
  if (Net::ReadResult(iPacket) != 0) return;
  ReadHeroes(iPacket, false);
  const Ptr<RequestMissionData> mission = ReadMission(iPacket);
  Net::Answered(IC_RequestMission_Start);
  UpdateBadge(Request_Mission);
  // Needs the slot and the end time of the mission just read, so it comes after ReadMission.
  RemindOfReturn(*mission);
}

void OnRequestMissionCancel(InPacket& iPacket) {
  if (Net::ReadResult(iPacket) != 0) return;
  ReadHeroes(iPacket, false);
  const Ptr<RequestMissionData> mission = ReadMission(iPacket);
  Net::Answered(IC_RequestMission_Cancel);
  UpdateBadge(Request_Mission);
  // The slot is taken from the answer, which makes this the same number that the start used.
  UtilFunction::CancelLocalPush(PushOf(mission->nSlot));
}

Ptr<ListInventoryDatas> ReadRewards(InPacket& iPacket) {
  const Ptr<ListInventoryDatas> rewards = Net::Read<ListInventoryDatas>(iPacket);
  UserData::dInventoryDatas->AddDatas(*rewards);
  return rewards;
}

void OnRequestMissionGetReward(InPacket& iPacket) {
  if (Net::ReadResult(iPacket) != 0) return;
  // Two lists of the same layout follow each other, the usual rewards first. Both go into the bag,
  // and the order of the declarators keeps them apart.
  const Ptr<ListInventoryDatas> rewards = ReadRewards(iPacket), bigRewards = ReadRewards(iPacket);
  ReadHeroes(iPacket, true);

  // The party is read without ReadHeroes, because its old state has to be saved before the shared
  // heroes change.
  const Ptr<HeroDatas> party = Net::Read<HeroDatas>(iPacket);
  const auto before = Make<HeroDatas>();  // to show how they have grown
  // Deep copies, so that setting the party below cannot change the old levels. A hero that is not
  // held yet has no entry in this map.
  for (const auto& [hsn, hero] : party->Datas)
    if (const Ptr<HeroData> held = UserData::dHeroDatas->GetData(hsn))
      before->Datas.Set(hsn, UtilFunction::FieldDeepClone(held));
  UserData::dHeroDatas->SetDatas(*party, true);
  for (const auto& [hsn, hero] : party->Datas) {
    // Runs after SetDatas, with the hero as it came in the packet.
    Net::CountHeroLevel(*hero);
    Selection::RefreshSelectedHero(hsn);
  }

  // Two missions follow: the first is stored, the finished one is only used for the slot, the
  // answer and the push.
  ReadMission(iPacket);
  const Ptr<RequestMissionData> finished = Net::Read<RequestMissionData>(iPacket);
  std::array<std::int32_t, 5>& resets = UserData::sRequestMissionResetData->aSlotReset;
  // Slots count from 1 and the array from 0, so slot 5 marks entry 4. A slot outside 1 to 5 is
  // ignored rather than written past the array.
  if (finished->nSlot >= 1 && finished->nSlot <= std::ssize(resets))
    resets[static_cast<std::size_t>(finished->nSlot - 1)] = 1;
  Net::CountQuest(_tagQUESTCATEGORY::REQUEST_SUCCESS);
  // A big success has no flag of its own here; it is known by its reward list not being empty.
  if (!bigRewards->Datas.empty()) Net::CountQuest(_tagQUESTCATEGORY::REQUEST_BIG_SUCCESS);
  // The screen gets the party as it was and can compare it with the shared heroes, which are
  // already the new ones.
  Net::Answered(IC_RequestMission_GetReward, 0, {before, finished, rewards, bigRewards});
  UpdateBadge(Request_Mission);
  UtilFunction::CancelLocalPush(PushOf(finished->nSlot));
}

// --- Challenges

void OnResponseChangeChallengeMission(InPacket& iPacket) {
  if (Net::ReadResult(iPacket) != 0) return;
  UserData::sCharacterData->ChallengeMissionChangeCount = iPacket.Decode4();
  const Ptr<ChallengeMissionData> mission = Net::Read<ChallengeMissionData>(iPacket);
  // Looked up before SetData puts the new mission into the same slot. If the slot was empty, the
  // answer tells 0 as the old quest.
  const Ptr<ChallengeMissionData> before = UserData::dChallengeMissionDatas->GetDataBySlot(mission->nSlot);
  UserData::dChallengeMissionDatas->SetData(mission);
  // What the change used up comes last in the packet, behind the mission.
  UserData::dInventoryDatas->UseData(*Net::Read<InventoryData>(iPacket));
  Net::Answered(IC_ChangeChallengeMission, 0, {before ? before->nQuestIndex : 0, mission->nQuestIndex});
}

// --- The hero book

void QueueReward(const Ptr<InventoryData>& item) {
  constexpr std::int32_t title = 22365;
  const auto popup = Make<PopupData>();
  popup->sPopupName = "KxGamePopup_GetRune";
  popup->parms = Value::List{Net::ShowDataOf(item, title), true, nullptr};
  // Queued rather than opened, since one answer can bring two rewards.
  PopupQueues::m_lCollectionRewardPopupDatas->SetData(popup);
}

void OnRequestHeroCollectionReward(InPacket& iPacket) {
  if (Net::ReadResult(iPacket) != 0) return;
  const std::int32_t collection = iPacket.Decode4();
  // Not used, but it must be taken from the packet or all reads after it would start four bytes
  // too early.
  iPacket.Decode4();  // the step
  UserData::dHeroCollectionQuestDatas->SetData(Net::Read<HeroCollectionQuestData>(iPacket));
  // Both records are in the packet even when nothing was given; an ItemID of 0 marks the empty
  // one.
  const Ptr<InventoryData> item = Net::Read<InventoryData>(iPacket), bonus = Net::Read<InventoryData>(iPacket);
  iPacket(*UserData::sMyHeroAccountStat);
  if (item->ItemID > 0) {
    UserData::dInventoryDatas->AddData(item, true);
    QueueReward(item);
  }
  if (bonus->ItemID > 0) QueueReward(bonus);  // for all heroes: nothing to keep
  // Started only after both rewards are queued and the packet is read to its end.
  Net::CollectionRewardPopupPopupList();
  Net::Answered(IC_HeroCollectionReward, collection, {0});
  UpdateBadge(Hero_CollectionQuest);
}
}  // namespace

void Net::CollectionRewardPopupPopupList() { ShowQueue(PopupQueues::m_lCollectionRewardPopupDatas); }

namespace {
void InitPacket_Mission() {
  Net::AddPacketHandlers({{IC_RequestMission_Start, OnRequestMissionStart},
                          {IC_RequestMission_Cancel, OnRequestMissionCancel},
                          {IC_RequestMission_Refresh, OnRequestMissionRefresh},
                          {IC_RequestMission_GetReward, OnRequestMissionGetReward},
                          {IC_HeroCollectionReward, OnRequestHeroCollectionReward},
                          {IC_ChangeChallengeMission, OnResponseChangeChallengeMission}});
}
// Registers these handlers with the Quest family during static initialisation, though they answer
// missions and the hero book.
const Net::Family missionFamily(Net::Family::Quest, InitPacket_Mission);
}  // namespace
