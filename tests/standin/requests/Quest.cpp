/*
 * Tries the requests about quests: claiming quests and main quest steps, sending counters,
 * reporting tutorials and fetching the news of the day. The helpers put the account into the state
 * a claim needs, and the table hands them over as `prepare`, which runs before the client logs in.
 * What an answer did is read from UserData, the client's side, not from the account. Two tests
 * stand outside the table because they set the clock or the noted update time themselves: one
 * checks when the client asks for the daily update, the other what a claim around midnight leaves
 * behind.
 */
#include "net/requests/Quest.h"

#include <gtest/gtest.h>

#include "RequestCases.h"
#include "RequestHarness.h"
#include "core/time/ServerTime.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/quest/DataQuest_MainQuest.h"
#include "engine/base/Clock.h"
#include "net/records/Account.h"
#include "net/records/Heroes.h"
#include "net/records/Mail.h"
#include "net/records/Missions.h"
#include "net/records/Quests.h"
#include "net/records/StageProgress.h"
#include "net/records/Tutorials.h"
#include "net/requests/DailyUpdate.h"
#include "net/session/UserData.h"
#include "standin/Account.h"
#include "standin/world/QuestLedger.h"
#include "support/ServerClock.h"

using namespace PacketProtocol;
using NetworkModule::UserData;

namespace QuestCases {
// The values are row indices of DataQuest_Achievement and leave in the request as they are. The
// expected answers in the table repeat them as text, as in "answer 701 1001 [0]", so a changed
// value must be changed there too.
enum Quest {
  daily = 1001,
  dailyForOthers = 1007,  // asks for quests of the day to be done
  guild = 5001,
  stars = 6001,
  challenge = 8001,
  newYear = 79571  // of an event
};

// With both start times at now, no day or week has passed unless a case moves them back.
// m_SendDailyUpdateTime is static and would carry the time of an earlier case over, and within
// five minutes of that time the client wouldn't ask again. "member" is what the update's Body
// expects after the 2.
void Prepare(Account& account) {
  account.sCharacterData->DailyInitGMTime = account.sCharacterData->WeeklyInitGMTime = Account::Now();
  UserData::m_SendDailyUpdateTime = DateTime();
  UserData::GlimoID = "member";
}
void HasBegun(Account& account) {
  const auto secondStage = Make<StageClearGrade>();
  secondStage->nStageIndex = 100102;
  account.dStageClearGrades->Datas.Set(100102, secondStage);
}
// Quest 1001 goes into both lists, though it is a daily one, as a marker: the list that comes back
// without it is the one whose period has ended. Only the daily start moves, by 86400 seconds, so
// the weekly list must keep its marker.
void BeganYesterday(Account& account) {
  HasBegun(account);
  account.sCharacterData->DailyInitGMTime -= 86400;
  for (QuestDatas* done : {&*account.dDailyQuestDatas, &*account.dWeeklyQuestDatas}) {
    const auto quest = Make<QuestData>();
    quest->QuestIndex = daily;
    done->Datas.Set(daily, quest);
  }
}
// Sets the counter to exactly what the row requires, the lowest count that can be claimed. As the
// quest is a template argument, Fulfil<daily> is a plain function of an Account and fits `prepare`
// without a lambda.
template <Quest quest>
void Fulfil(Account& account) {
  const auto row = DataQuest_Achievement::Instance()->GetResource(quest);
  QuestLedger::CounterOf(account, *row).Count = row->excelData.require;
}
// Makes the given step of act 1 claimable. MainQuestStep holds the last step that was claimed, so
// step 1 needs 0 and step 3 needs 2. The step's quests are then entered as done.
void DoStep(Account& account, std::int32_t step) {
  account.sCharacterData->MainQuestStep = step - 1;
  for (const std::int32_t index : DataQuest_MainQuest::Instance()->GetResource(1, step)->excelData.QuestIndex) {
    const auto done = Make<QuestData>();
    done->QuestIndex = index;
    // Entries of 0 or less in the row name no quest and must not become records.
    if (index > 0) account.dOnceQuestDatas->Datas.Set(index, done);
  }
}
std::int32_t Silver() { return UserData::myUserInfo->MyPoint_Silver(); }
// A counter that was never raised has no record, which counts as 0 here.
std::int32_t Count(QuestValueDatas& values, const char* key) {
  const Ptr<QuestValueData> value = values.GetData(key);
  return value ? value->Count : 0;
}

// A macro and not a constant, because only adjacent literals are joined: REWARD "; answer 702 0
// [0]" becomes one string.
#define REWARD "popup KxGamePopup_GetRune a record of RewardShowData"
// Constructing this object adds the table to the list behind RequestCases::All(), before main
// runs. Nothing else refers to it; the tests that walk through all families find it there.
const RequestCases quests(
    "quests", Prepare,
    {
        {.name = "news of the same day",
         .request = CI_UpdateValue,
         .send = [] { Net::SendPacket_DailyDataUpdate(); },
         .fields = Body(2, "member"),
         .applied = [] { return UserData::sIndicatorData->MailCount == 1; },
         .told = "",
         .refused = {},
         .since = [](Account& account) { account.lMailDatas->Datas.push_back(Make<MailData>()); }},
        {.name = "a new day",
         .request = CI_UpdateValue,
         .send = [] { Net::SendPacket_DailyDataUpdate(); },
         .fields = Body(2, "member"),
         .applied =
             [] { return !UserData::dDailyQuestDatas->GetData(daily) && UserData::dWeeklyQuestDatas->GetData(daily); },
         .told = "popup KxGamePopup_EventNotice [0, true]",
         .refused = {},
         .prepare = BeganYesterday},
        {.name = "a new week",
         .request = CI_UpdateValue,
         .send = [] { Net::SendPacket_DailyDataUpdate(); },
         .fields = Body(2, "member"),
         .applied =
             [] { return !UserData::dDailyQuestDatas->GetData(daily) && !UserData::dWeeklyQuestDatas->GetData(daily); },
         .told = "popup KxGamePopup_EventNotice [0, true]",
         .refused = {},
         .prepare =
             [](Account& account) {
               // The daily start stays one day back and the weekly one moves by 604800 seconds, so
               // both periods are over and both markers must be gone.
               BeganYesterday(account);
               account.sCharacterData->WeeklyInitGMTime -= 7 * 86400;
             }},
        {.name = "a quest of the day counts for others",
         .request = CI_QuestReward,
         .send = [] { Net::SendPacket_QuestReward(daily); },
         .fields = Body(daily),
         .applied =
             [] {
               // The amount comes from the quest's row, so a changed table doesn't break the case.
               // The account starts with 100000 silver.
               const std::int32_t reward = DataQuest_Achievement::Instance()->GetResource(daily)->excelData.count;
               // Besides the record and the silver, the claim itself must be counted:
               // "800|0|0|0|0" goes from nothing to 1, and that is the counter quests such as 1007
               // wait for.
               return UserData::dDailyQuestDatas->GetData(daily) && Silver() == 100000 + reward &&
                      Count(*UserData::dDailyQuestValueDatas, "800|0|0|0|0") == 1;
             },
         .told = REWARD "; answer 701 1001 [0]",
         .refused = "message 29001",
         .prepare = Fulfil<daily>},
        {.name = "a quest that isn't fulfilled",
         .request = CI_QuestReward,
         .send = [] { Net::SendPacket_QuestReward(daily); },
         .fields = Body(daily),
         .applied = {},
         .told = "message 29701",
         .refused = {}},
        {.name = "a quest for others doesn't count for itself",
         .request = CI_QuestReward,
         .send = [] { Net::SendPacket_QuestReward(dailyForOthers); },
         .fields = Body(dailyForOthers),
         .applied =
             [] {
               // Fulfil has already set this counter to `require`, so the comparison holds before
               // the request too; the missing record in dDailyQuestDatas is what makes `applied`
               // false then. If the claim counted for itself, the counter would stand at require +
               // 1 afterwards.
               const auto row = DataQuest_Achievement::Instance()->GetResource(dailyForOthers);
               return UserData::dDailyQuestDatas->GetData(dailyForOthers) &&
                      Count(*UserData::dDailyQuestValueDatas, "800|0|0|0|0") == row->excelData.require;
             },
         .told = REWARD "; answer 701 1007 [0]",
         .refused = {},
         .prepare = Fulfil<dailyForOthers>},
        {.name = "a quest of the guild",
         .request = CI_QuestReward,
         .send = [] { Net::SendPacket_QuestReward(guild); },
         .fields = Body(guild),
         .applied =
             [] {
               // A guild quest is recorded by the week, and its claim raises a counter of its own,
               // "820|0|0|0|0", among the weekly values.
               return UserData::dWeeklyQuestDatas->GetData(guild) &&
                      Count(*UserData::dWeeklyQuestValueDatas, "820|0|0|0|0") == 1;
             },
         .told = REWARD "; answer 701 5001 [0]",
         .refused = {},
         .prepare =
             [](Account& account) {
               account.sCharacterData->GuildSN = 11;
               Fulfil<guild>(account);
             }},
        {.name = "the stars of an area",
         .request = CI_QuestReward,
         .send = [] { Net::SendPacket_QuestReward(stars); },
         .fields = Body(stars),
         .applied = [] { return UserData::dOnceQuestDatas->GetData(stars) != nullptr; },
         .told = REWARD "; answer 701 6001 [0]",
         .refused = {}},
        {.name = "a challenge begins from 0 again",
         .request = CI_QuestReward,
         .send = [] { Net::SendPacket_QuestReward(challenge); },
         .fields = Body(challenge),
         .applied =
             [] {
               // The claim is kept as a date in the mission's slot, not as a finished quest: an
               // entry in dOnceQuestDatas would mark the challenge as done for good. The counter's
               // record must be gone altogether, so the next count starts from nothing.
               return UserData::dChallengeMissionDatas->GetDataBySlot(1)->nCompleteDate > 0 &&
                      !UserData::dOnceQuestValueDatas->GetData("210|0|0|0|0") &&
                      !UserData::dOnceQuestDatas->GetData(challenge);
             },
         .told = REWARD "; answer 701 8001 [0]",
         .refused = {},
         .prepare =
             [](Account& account) {
               // The slot is both a field of the record and its key in Datas, and `applied` looks
               // the mission up by slot 1. nCompleteDate is left unset, so the check for a date
               // fails until the claim is answered.
               const auto mission = Make<ChallengeMissionData>();
               mission->nSlot = 1;
               mission->nQuestIndex = challenge;
               account.dChallengeMissionDatas->Datas.Set(1, mission);
             }},
        {.name = "a quest of an event is done when its reward was seen",
         .request = CI_QuestReward,
         .send = [] { Net::SendPacket_QuestReward(newYear); },
         .fields = Body(newYear),
         .applied = [] { return UserData::dOnceQuestDatas->GetData(newYear) != nullptr; },
         .told = REWARD "; answer 701 79571 [0]",
         .refused = {},
         .prepare = Fulfil<newYear>},
        {.name = "a step of the main quest",
         .request = CI_MainQuestReward,
         .send = [] { Net::SendPacket_MainQuestReward(); },
         .fields = {},
         .applied =
             [] {
               // DoStep left MainQuestStep at 0; the claim of step 1 must raise it to 1 and pay
               // the count of that row.
               const std::int32_t reward = DataQuest_MainQuest::Instance()->GetResource(1, 1)->excelData.Count;
               return UserData::sCharacterData->MainQuestStep == 1 && Silver() == 100000 + reward;
             },
         .told = REWARD "; answer 702 0 [0]",
         .refused = "message 29001",
         .prepare = [](Account& account) { DoStep(account, 1); }},
        {.name = "a step whose quests are open",
         .request = CI_MainQuestReward,
         .send = [] { Net::SendPacket_MainQuestReward(); },
         .fields = {},
         .applied = {},
         .told = "message 29701",
         .refused = {}},
        {.name = "the last step of an act, with a hero",
         .request = CI_MainQuestReward,
         .send = [] { Net::SendPacket_MainQuestReward(); },
         .fields = {},
         .applied =
             [] {
               // DoStep(3) starts at step 2. Claiming the last step doesn't lead to step 3: the
               // step falls back to 0 and the act becomes 1. The hero must arrive in the session
               // with the same answer.
               return UserData::sCharacterData->MainQuestAct == 1 && UserData::sCharacterData->MainQuestStep == 0 &&
                      UserData::dHeroDatas->Datas.Count() == 1;
             },
         .told = REWARD "; answer 702 0 [0]",
         .refused = {},
         .prepare = [](Account& account) { DoStep(account, 3); }},
        {.name = "what was counted with runes",
         .request = CI_SendQuestData,
         .send =
             [] {
               // The counters are sent as a list of their own, without touching the session's, so
               // the 2 found there afterwards came with the answer. In the expected body the 1 is
               // the number of entries; the key follows twice, once for the entry and once inside
               // its record, then the count 2.
               QuestValueDatas values;
               values.SetData("480|0|0|0|0", 2);
               Net::Send(CI_SendQuestData, values);
             },
         .fields = Body(1, "480|0|0|0|0", "480|0|0|0|0", 2, 0),
         .applied = [] { return Count(*UserData::dOnceQuestValueDatas, "480|0|0|0|0") == 2; },
         .told = "",
         .refused = {}},
        {.name = "tutorials are done",
         .request = CI_TutorialComplete,
         .send = [] { Net::SendPacket_TutorialCompleteDatas({101, 102}); },
         .fields = Body(2, 101, 102),
         .applied = {},  // the director of the tutorials keeps the record
         .told = "tutorial 0 [a record of TutorialCompleteDatas]",
         .refused = {}},
    });

// Steps through one evening in order, each case building on the time noted by those before it.
// Midnight of the region is 15:00 UTC, so it runs nine hours ahead. The last case lies 30 days
// later, on the same day of the month, and fails if only that number is compared.
TEST(DailyUpdate, FollowsTheRegionsMidnight) {
  RequestHarness app;
  app.Login();
  UserData::m_SendDailyUpdateTime = DateTime();
  constexpr std::int64_t midnight = 1'700'060'400;  // 15:00 UTC
  // Within a day the client asks again only after more than 300 seconds since its last request.
  // From -900 to -600 are exactly 300, so it keeps quiet; -599 makes 301, so it asks; -301 is 298
  // after that, so it keeps quiet. At midnight the new day alone is reason enough.
  const struct {
    const char* name;
    std::int64_t at;
    bool isNewDay, isAsked;
  } cases[] = {
      {"not asked yet", midnight - 900, true, true},
      {"a moment later", midnight - 600, false, false},
      {"more than five minutes later", midnight - 599, false, true},
      {"the last moment of the day", midnight - 301, false, false},
      {"another day", midnight, true, true},
      {"the same day of the next month", midnight + 30 * 86400, true, true},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.name);
    app.Run(1.1f);  // requests keep a distance
    SetServerClock(c.at);
    // This has to be checked before the request goes out, since asking makes the new day a known
    // one.
    EXPECT_EQ(Net::CheckDailyDataUpdate(), c.isNewDay);
    Net::SendPacket_DailyDataUpdate();
    app.Await();
    // Taking the requests also empties the list, so each case sees its own only.
    EXPECT_EQ(app.server.TakeRequests().size(), c.isAsked ? 1u : 0u);
  }
}

/// Whoever claims before midnight may see the reward behind the next day's notices.
TEST(DailyUpdate, WhatWasClaimedOnTheDayBeforeIsOpenToday) {
  for (const bool isNewDay : {false, true}) {
    RequestHarness app;
    app.account.sCharacterData->DailyInitGMTime = Account::Now();
    Fulfil<daily>(app.account);
    app.Login();
    // The noted update lies a day ahead of the claim in the second round, as if the next day's
    // news had come before the reward was seen. The answer must then leave the daily list without
    // the quest; in the first round it must be entered.
    UserData::m_SendDailyUpdateTime = UtilFunction::RegionNow().Plus(isNewDay ? 86400 : 0);
    Net::SendPacket_QuestReward(daily);
    app.Await();
    EXPECT_EQ(UserData::dDailyQuestDatas->GetData(daily) == nullptr, isNewDay);
  }
  // The second round leaves this static a day ahead, which later tests in the same process would
  // inherit.
  UserData::m_SendDailyUpdateTime = DateTime();
}
}  // namespace QuestCases
