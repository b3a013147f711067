/*
 * Sends the claims for quest rewards and finished tutorials, and turns the answers into session
 * data and popups. A quest's answer is read in full first, but its records are held back in a
 * ClaimedQuest that travels through the popups inside callbacks. Commit then writes them, raises
 * the counters that depend on finished quests, and announces the answer. Main quest steps are
 * stored at once and announced after their popup. The handlers hook themselves in when static
 * objects are built.
 */
#include "net/requests/Quest.h"

#include <functional>
#include <utility>

#include "core/time/ServerTime.h"
#include "data/item/DataItem_Item.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/quest/QuestType.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/Sound.h"
#include "net/records/Account.h"
#include "net/records/Missions.h"
#include "net/records/RewardShowData.h"
#include "net/records/ServerEvents.h"
#include "net/records/Tutorials.h"
#include "net/requests/QuestCount.h"
#include "net/requests/Requests.h"
#include "net/requests/Reward.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"

using namespace PacketProtocol;
using NetworkModule::UserData;
using Type = _tagQUESTTYPE;
using enum _tagQUESTCATEGORY;

void Net::SendPacket_QuestReward(std::int32_t nQuestIndex) { Send(CI_QuestReward, nQuestIndex); }
void Net::SendPacket_MainQuestReward() { Send(CI_MainQuestReward); }
void Net::SendPacket_TutorialCompleteDatas(const std::vector<std::int32_t>& listDatas) {
  SendPacketInTurn(Request(CI_TutorialComplete, listDatas));
}

namespace {
/// Counters that went with runes; the server knows better.
void OnResponseSendQuestData(InPacket& iPacket) {
  if (iPacket.Decode4() != 0) return;  // the client's stay
  const Ptr<QuestValueDatas> values = Net::Read<QuestValueDatas>(iPacket);
  // The server's count replaces the local one rather than adding to it, and it goes to the once
  // counters whatever the key.
  for (const auto& [key, value] : values->Datas) UserData::dOnceQuestValueDatas->SetData(key, value->Count);
}

// --- A quest's reward

/// The quest counts as open until its reward has been seen.
struct ClaimedQuest {
  Ptr<QuestData> m_sQuestData;
  Ptr<QuestValueData> m_sQuestValueData;
  Ptr<const DataQuest_AchievementRow> m_sQuestBase;
};

void CompleteChallenge(const ClaimedQuest& quest) {
  const Ptr<ChallengeMissionData> mission =
      UserData::dChallengeMissionDatas->GetDataByQuestIndex(quest.m_sQuestBase->excelData.index);
  if (mission) {
    mission->nCompleteDate = quest.m_sQuestData->CompleteDate;
    UserData::dChallengeMissionDatas->SetData(mission);
  }
  // Deleted even when no mission is found, so that a later challenge with the same key does not
  // start from the old count.
  UserData::dOnceQuestValueDatas->DeleteData(Net::GetQuestValueKey(quest.m_sQuestBase));
}

/// Some quests ask for quests of a kind to be done.
void CountDone(const stDataQuest_Achievement& row) {
  const auto category = Type(row.type) == Type::DAILY_QUEST   ? QUEST_CLEAR_DAILY
                        : Type(row.type) == Type::GUILD_QUEST ? QUEST_CLEAR_GUILD
                                                              : QUEST_CLEAR_ONCE;
  // A quest that itself asks for this category is left out, or finishing it would feed its own
  // counter. For example, a finished daily quest raises QUEST_CLEAR_DAILY among the daily
  // counters, unless QUEST_CLEAR_DAILY is its own category.
  if (row.category == std::int32_t(category) || row.reveal <= 0) return;
  const std::string key = Net::GetQuestValueKey(std::int32_t(category), 0, 0, 0, 0);
  Net::ProgressOf(row.type).values.AddData(key, 1);
}

void CountForEvent(const stDataQuest_Achievement& row) {
  const auto event = static_cast<_tagGMEVENT_TYPE>(row.event_check);
  if (row.event_check <= 0 || !UserData::lGMEventDatas->GetData(event)) return;
  const bool isPass = event == _tagGMEVENT_TYPE::EVENTPAGE_DRAVEL_PASS;
  // The values must equal those of the asking quest exactly. A pass quest with
  // mission_category_check 2 and mission_tap 3 counts for quests that ask for (event, 2, 3); a
  // quest of another event counts for (event, 0, 0).
  Net::AddQuestValueData(EVENT_QUEST_CLEAR_COUNT, row.event_check, isPass ? row.mission_category_check : 0,
                         isPass ? row.mission_tap : 0, 1, 0);
}

/// The reward may wait behind the notices of a new day or week, which begin without it.
bool IsOfLastPeriod(const ClaimedQuest& quest) {
  // The offset is in hours, hence the 3600. If the day of completion ended at or before this
  // moment, the record belongs to the old period; a quest whose day ends at 5000 is already old
  // when this gives 5000.
  const std::int64_t told = UserData::m_SendDailyUpdateTime.seconds - UtilFunction::GetResionOffSetTime() * 3600;
  const std::int32_t done = quest.m_sQuestData->CompleteDate, type = quest.m_sQuestBase->excelData.type;
  return (Type(type) == Type::DAILY_QUEST && UtilFunction::GetDailyInitTime(done) <= told) ||
         (Type(type) == Type::GUILD_QUEST && UtilFunction::GetWeeklyInitTime(done) <= told);
}

void Commit(const ClaimedQuest& quest) {
  const stDataQuest_Achievement& row = quest.m_sQuestBase->excelData;
  const Net::QuestProgress progress = Net::ProgressOf(row.type);
  const auto store = [&] {
    progress.done.SetData(quest.m_sQuestData);
    progress.values.SetData(quest.m_sQuestValueData);
  };
  switch (Type(row.type)) {
    case Type::DAILY_QUEST:
    case Type::GUILD_QUEST:
    case Type::ONCE_QUEST:
      // Storing now would mark the quest as done in the new period too. Leaving the switch skips
      // only the records and CountDone; the event's counter below is still raised.
      if (IsOfLastPeriod(quest)) break;
      store();
      CountDone(row);
      break;
    case Type::PLAYER_LEVEL:
      store();
      Net::Raise(&UtilEventManager::hitCheckIndicator, 1);
      break;
    case Type::STAGE_QUEST:
    case Type::GUILDDUNGEON_QUEST:
    // These kinds leave a mark that they are done, but no counter is written for them.
    case Type::TOWER_HARD_QUEST: progress.done.SetData(quest.m_sQuestData); break;
    case Type::CHALLENGE_MISSION: CompleteChallenge(quest); break;
    default:
      if (IsGuideQuest(Type(row.type))) store();
  }
  // Must follow the stores: matching checks the quests that have to be done before, and this quest
  // may be one of them.
  CountForEvent(row);
  Net::GetQuestCount();
  Net::Answered(IC_QuestReward, quest.m_sQuestData->QuestIndex, {0});
}

void ShowRewardPopup(const ClaimedQuest& quest, const Ptr<RewardShowData>& reward) {
  const auto commit = [quest] { Commit(quest); };
  // An event's quest commits on closing, so its progress stays unchanged while the popup is open.
  if (quest.m_sQuestBase->excelData.event_check < 1)
    Net::ShowReward(reward, commit);
  else
    Net::ShowReward(reward, {}, commit);
}

/// The new level first, then what it opens, then the reward.
void ShowLevelUp(const std::function<void()>& showReward) {
  Screens::PopUp("KxGamePopup_LevelUp", {}, {}, [showReward] {
    // Read when the level popup closes and set to 0 in the same step, so the next level-up does
    // not tell the story again. A value of 7 opens "UIFX_Open_Contents_7"; 0 or less goes straight
    // to the reward.
    const std::int32_t opened = std::exchange(PreLocalStatus::g_SelectStageInfo.Open_Contents_Mode, 0);
    if (opened <= 0) return showReward();
    Sound::Play("POPUP_open_area");
    const std::string story = Format("UIFX_Open_Contents_{0}", opened);
    Screens::PopUp("KxGamePopup_TutorialStory", Value::List{story, nullptr}, {}, showReward);
  });
}

// The fields must be read in the order the packet holds them: quest, counter, item, reward,
// inventory. Nothing is committed here; leaving early on an unknown quest or a reward without an
// item leaves the quest open.
void OnResponseQuestReward(InPacket& iPacket) {
  if (Net::ReadResult(iPacket) != 0) return;
  ClaimedQuest quest;
  quest.m_sQuestData = Net::Read<QuestData>(iPacket);
  quest.m_sQuestValueData = Net::Read<QuestValueData>(iPacket);
  const std::int32_t itemID = iPacket.Decode4();
  quest.m_sQuestBase = DataQuest_Achievement::Instance()->GetResource(quest.m_sQuestData->QuestIndex);
  if (!quest.m_sQuestBase) return;
  const stDataQuest_Achievement& row = quest.m_sQuestBase->excelData;
  if (Type(row.type) == Type::CHALLENGE_MISSION)
    PreLocalStatus::g_SelectStageInfo.dChallengeMissionAlarm.Remove(row.index);

  // Taken before the reward is read, since that can raise the level; comparing the two afterwards
  // decides whether the level popup comes first.
  const std::int32_t level = UserData::sCharacterData->GetPlayerLevel();
  const Net::Reward reward = Net::ReadReward(iPacket, itemID);
  if (!reward.item) return;
  UserData::dInventoryDatas->AddDatas(*Net::Read<InventoryDatas>(iPacket));
  constexpr std::int32_t guildExp = 21;
  if (row.sub_reward[1] == guildExp)
    if (UtilEventManager* hub = UtilEventManager::Instance()) hub->hitCheckEventGuild(IC_QuestReward);

  const auto show = [quest, data = Net::ShowDataOf(reward)] { ShowRewardPopup(quest, data); };
  if (UserData::sCharacterData->GetPlayerLevel() == level)
    show();
  else
    ShowLevelUp(show);
}

void OnResponseMainQuestReward(InPacket& iPacket) {
  if (Net::ReadResult(iPacket) != 0) return;
  const std::int32_t act = iPacket.Decode4(), step = iPacket.Decode4();
  // The item number is decoded before ReadReward starts, so the packet then stands at the reward
  // itself.
  const Net::Reward reward = Net::ReadReward(iPacket, iPacket.Decode4());
  if (!reward.item) return;
  // Set after the check for an item, so an answer without a reward does not move the player on.
  UserData::sCharacterData->MainQuestAct = act;
  UserData::sCharacterData->MainQuestStep = step;
  Net::ShowReward(Net::ShowDataOf(reward), {}, [] { Net::Answered(IC_MainQuestReward, 0, {0}); });
  constexpr std::int32_t acts = 10;
  // Act and step are held one below their numbers in the table. Act 10 with step 0 therefore means
  // act 11, step 1: ten acts are finished.
  if (act == acts && step == 0) Services().attribution->Send("af_MainQuestClear", {{"Status", "Complete"}});
}

// --- Tutorials

/// The director of the tutorials keeps the record; the session holds only what the login has brought.
void OnResponseTutorialComplete(InPacket& iPacket) {
  constexpr std::int32_t last = 50718;
  const Ptr<TutorialCompleteDatas> completed = Net::Read<TutorialCompleteDatas>(iPacket);
  for (const Ptr<TutorialCompleteData>& tutorial : completed->Datas)
    if (tutorial->nTutorialIndex == last)
      Services().attribution->Send("af_Tutorial", {{"Status", "Complete"}, {"Index", std::to_string(last)}});
  if (completed->Datas.empty()) return;
  const auto known = static_cast<std::int32_t>(UserData::lTutorialCompleteDatas->Datas.size());
  Net::Raise(&UtilEventManager::hitCheckResponseTutorial, known, {completed});
}

void InitPacket_Quest() {
  Net::AddPacketHandlers({{IC_SendQuestData, OnResponseSendQuestData},
                          {IC_QuestReward, OnResponseQuestReward},
                          {IC_MainQuestReward, OnResponseMainQuestReward},
                          {IC_TutorialComplete, OnResponseTutorialComplete}});
}
// Building this object registers the function above under the quest family; no other line here
// calls it.
const Net::Family questFamily(Net::Family::Quest, InitPacket_Quest);
}  // namespace
