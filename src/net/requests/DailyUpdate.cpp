/*
 * Asks the server for news and carries a new day or week into the session. An answer always has
 * badges, rifts, events and notices; two signs then tell whether parts for a new day and a new
 * week follow. What the answer doesn't bring is reset here by hand. Two events get special care:
 * the start of their last known run is remembered, and a later start clears what belonged to the
 * run before. The event list has to be read before that check, and alarms are forgotten only after
 * the new counters are in.
 */
#include "net/requests/DailyUpdate.h"

#include <algorithm>
#include <vector>

#include "core/JsonHelper.h"
#include "core/settings/UserPrefs.h"
#include "core/time/ServerTime.h"
#include "data/quest/DataQuest_Achievement.h"
#include "net/records/Account.h"
#include "net/records/Banners.h"
#include "net/records/BossRaid.h"
#include "net/records/Friends.h"
#include "net/records/GuildWar.h"
#include "net/records/Inventory.h"
#include "net/records/Missions.h"
#include "net/records/ServerEvents.h"
#include "net/records/Shop.h"
#include "net/records/StageProgress.h"
#include "net/records/Tower.h"
#include "net/requests/Login.h"
#include "net/requests/QuestCount.h"
#include "net/requests/Requests.h"
#include "net/requests/events/EventPages.h"
#include "net/requests/events/EventPopups.h"
#include "net/session/Notifications.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"

using namespace PacketProtocol;
using NetworkModule::UserData;

bool Net::CheckDailyDataUpdate() {
  // Compares dates, not spans: asked at 23:50 and checked at 00:05, it is true after only 15
  // minutes, while 00:05 and 23:50 of one day give false.
  return !(UserData::m_SendDailyUpdateTime.Midnight() == UtilFunction::RegionNow().Midnight());
}

void Net::SendPacket_DailyDataUpdate() {
  constexpr std::int32_t seconds = 300;
  const DateTime now = UtilFunction::RegionNow();
  // After 300 seconds on the same day only the popup is shown; after 301, or on a new date, the
  // server is asked and the popup waits for the answer.
  if (!CheckDailyDataUpdate() && now.seconds - UserData::m_SendDailyUpdateTime.seconds <= seconds)
    return ShowHomeEventPopup();
  // The time is noted only when Send reports success, so a failed request can be repeated at once.
  if (Send(CI_UpdateValue, GetPlatform(), UserData::GlimoID)) UserData::m_SendDailyUpdateTime = now;
}

void Net::ForgetAlarmsOfEvents() {
  std::vector<std::int32_t>& told = PreLocalStatus::g_SelectStageInfo.lOnceQuestAlarmIndex;
  const auto isOpenAgain = [](std::int32_t index) {
    const auto quest = DataQuest_Achievement::Instance()->GetResource(index);
    // Stays told if the index is unknown, the quest belongs to no event, or it is listed in
    // dOnceQuestDatas.
    if (!quest || quest->excelData.event_check <= 0 || UserData::dOnceQuestDatas->GetData(index)) return false;
    const Ptr<QuestValueData> counter = UserData::dOnceQuestValueDatas->GetData(quest->valueKey);
    // With 5 required, a count of 3 or no counter at all lets the alarm come again, while a count
    // of 5 keeps it silent.
    return !counter || counter->Count < quest->excelData.require;
  };
  if (std::erase_if(told, isOpenAgain) > 0)
    UtilFunction::SaveJsonListInt(GameUserData::Setting::UserPrefs_OnceQuestAlarmIndex, told);
}

namespace {
void ForgetAlarms(std::vector<std::int32_t>& quests, const std::string& key) {
  quests.clear();
  UtilFunction::SaveJsonListInt(key, quests);
}

void ReadDay(InPacket& iPacket) {
  // Reads the part for a new day in the order of the packet. It has to run in full whenever that
  // sign is set, or the week's part behind it would be read from the wrong place.
  CharacterData& me = *UserData::sCharacterData;
  iPacket(*UserData::lBannerDatas);
  iPacket(*UserData::dDailyQuestDatas);
  iPacket(*UserData::dDailyQuestValueDatas);
  iPacket(*UserData::dOnceQuestValueDatas);
  iPacket(*UserData::dChallengeMissionDatas);
  iPacket(*UserData::lPromotionMissionData);
  iPacket(*me.lItemDrawDatas);
  iPacket(UserData::m_isShowConsecutiveLoginEvent);
}

/// What the player may do only so often a day.
void ResetDay() {
  CharacterData& me = *UserData::sCharacterData;
  me.ItemDrawTime = 0;
  me.dHappyTimeDatas->Datas.Clear();
  UserData::sCapsuleMachineData->nDailyUseCount = 0;
  UserData::sEventBingoData->dPieceDatas->Datas.Clear();
  UserData::sEventBingoData->dRewardDatas->Datas.Clear();
  // The day is told when the lobby asks for it, and may have begun a while ago.
  UserData::dFriendDatas->ResetFrinedPointTime(UtilFunction::GetDailyInitTime() - secondsPerDay);
  UserData::m_RefreshFriendHero = UserData::m_RefreshNoramUserHero = 1;
  UserData::lRequestFriendHeroDatas->Datas.clear();
  for (std::int32_t* lastTime : {&UserData::m_SendDFriendListUpdateTime, &UserData::m_SendTowerStageInfoUpdateTime,
                                 &UserData::m_SendTowerHardStageInfoUpdateTime, &UserData::m_SendArenaListUpdateTime,
                                 &UserData::m_SendMyGuildUpdateTime})
    *lastTime = 0;  // ask again at the next chance
  UserData::sTowerStageData->nTowerHardEnterCount = 0;
  UserData::dSpecialDungeonTicketDatas->ResetEnterCount();
  me.EnterBossRaid = 0;
  // The same number is kept in two places, as at the start of a raid, so both have to go back to
  // 0.
  UserData::myUserInfo->MyPoint_BossRaidTicket(me.EnterBossRaid);
  // The day's part of the answer doesn't bring the heroes used in raids, so the marks set by
  // MarkUsed are cleared here.
  UserData::dBossRaidDeckUseDatas->Datas.Clear();
  me.ChallengeMissionChangeCount = 0;
  ForgetAlarms(PreLocalStatus::g_SelectStageInfo.lDailyQuestAlarmIndex,
               GameUserData::Setting::UserPrefs_DailyQuestAlarmIndex);
}

// --- Two events follow their last run at once. No answer tells that what belonged to that one is gone.

struct Follower {
  _tagGMEVENT_TYPE type;
  // At 0, a listed run with a start above 0 passes for a new one until NoteEventsSeen or BeginRuns
  // sets this.
  std::int32_t lastStart = 0;  // of the run that was last listed; the next one may be listed a while after its start
} followers[] = {{_tagGMEVENT_TYPE::EVENTPAGE_DRAVEL_PASS}, {_tagGMEVENT_TYPE::EVENTPAGE_CONSECUTIVE_LOGIN}};

void ForgetQuestsOf(_tagGMEVENT_TYPE type) {
  // Walks the quest table and not the records, so removing from the records can't disturb the
  // loop.
  for (const auto& [index, row] : DataQuest_Achievement::Instance()->GetResEnumerator())
    if (row->excelData.event_check == std::int32_t(type)) UserData::dOnceQuestDatas->Datas.Remove(index);
}

/// The premium pass was paid for, and tells itself when it ends.
void BeginSeasonOfPass() {
  constexpr std::int32_t experience = 909023;
  *UserData::sEventDravelPassData = {};
  // Looked up by item but deleted by ISN, the number of the held entry. If none is held there is
  // nothing to do.
  if (const Ptr<InventoryData> held = UserData::dInventoryDatas->GetDataByItemID(experience))
    UserData::dInventoryDatas->DeleteData(held->ISN);
}

void BeginRuns() {
  // Taken by reference, so the new start is really stored in followers.
  for (auto& [type, lastStart] : followers) {
    if (!Net::HasBegunAnew(type)) continue;
    // HasBegunAnew has just found this run, so it isn't null. Storing its start keeps the next
    // answer from clearing the same run again.
    lastStart = UserData::lGMEventDatas->GetData(type)->nStartDate;
    ForgetQuestsOf(type);
    if (type == _tagGMEVENT_TYPE::EVENTPAGE_DRAVEL_PASS) BeginSeasonOfPass();
  }
}

void OnResponseUpdateValue(InPacket& iPacket) {
  // Read into a record of its own, and only three values are taken over, so the other badges keep
  // what they had.
  const Ptr<IndicatorData> news = Net::Read<IndicatorData>(iPacket);
  IndicatorData& badges = *UserData::sIndicatorData;
  badges.MailCount = news->MailCount;
  badges.FriendCount = news->FriendCount;
  badges.LongRemainTimeRiftDungeonData = news->LongRemainTimeRiftDungeonData;
  iPacket(*UserData::lRiftDungeonDatas);
  iPacket(*UserData::lGMEventDatas);
  // Needs the events just read, and must precede ForgetAlarmsOfEvents, which passes over quests
  // still listed in dOnceQuestDatas.
  BeginRuns();
  iPacket(*UserData::lNoticeDatas);
  if (!UserData::lShopDatas->Datas.empty()) UserData::lShopDatas->MakeLimitedPeriod();  // else it is asked for

  // Both signs come before either part, the day's first. If both are set, the day's part is
  // followed by the week's.
  const bool isNewDay = iPacket.Decode1() != 0, isNewWeek = iPacket.Decode1() != 0;
  if (isNewDay) {
    ReadDay(iPacket);
    ResetDay();
    // Must follow ReadDay, since it judges the quests by the counters read there.
    Net::ForgetAlarmsOfEvents();
    Net::ResetEventShop();
    UtilFunction::SetConsecutiveLoginPush();
    UtilFunction::SetWelcomeBackPush();
    Net::SetEventPopup(1);
  }
  if (isNewWeek) {
    iPacket(*UserData::dWeeklyQuestDatas);
    iPacket(*UserData::dWeeklyQuestValueDatas);
    ForgetAlarms(PreLocalStatus::g_SelectStageInfo.lWeeklyQuestAlarmIndex,
                 GameUserData::Setting::UserPrefs_WeeklyQuestAlarmIndex);
  }
  if (isNewDay || isNewWeek) {
    // Done once even if day and week change together, and only after the daily and weekly quests
    // are both in.
    Net::dCompleteQuestDatas.Datas.Clear();
    Net::GetQuestCount();
  }
  iPacket(*UserData::sMyGuildPVPGuildData);
  iPacket(*UserData::sMyGuildPVPMatchData);

  enum Badge { mails = 1, friends = 2 };
  // Raised once for mails and once for friends, after the counts have been stored above.
  for (const Badge badge : {mails, friends}) Net::Raise(&UtilEventManager::hitCheckIndicator, badge);
  Net::ShowHomeEventPopup();
}

void InitPacket_Day() {
  Net::ResetEventShop();
  Net::AddPacketHandlers({{IC_UpdateValue, OnResponseUpdateValue}});
}
// Registered under the quests' family, not one of its own.
const Net::Family dailyUpdateFamily(Net::Family::Quest, InitPacket_Day);
}  // namespace

void Net::NoteEventsSeen() {
  for (auto& [type, lastStart] : followers) {
    const Ptr<GMEventData> run = UserData::lGMEventDatas->GetData(type);
    // If no run is listed, the present moment takes its place: noted at 1000, a run that starts at
    // 1200 will count as new.
    lastStart = run ? run->nStartDate : UtilFunction::GetNowGmTimeSecond();
  }
}

/// Only its beginning tells a new run: the server may number one anew, prolong it, or list the next one ahead.
bool Net::HasBegunAnew(_tagGMEVENT_TYPE type) {
  // The start must be later than the one noted: with 1000 noted, a run prolonged but still
  // starting at 1000 gives false, and one starting at 2000 gives true. Events that aren't among
  // the followers, or aren't listed, give false.
  const Ptr<GMEventData> run = UserData::lGMEventDatas->GetData(type);
  return run && std::ranges::any_of(followers, [&](const Follower& follower) {
           return follower.type == type && run->nStartDate > follower.lastStart;
         });
}
