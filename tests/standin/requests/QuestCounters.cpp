#include <gmock/gmock.h>

#include <map>
#include <set>

#include "data/quest/DataQuest_Achievement.h"
#include "net/records/Quests.h"
#include "net/records/ServerEvents.h"
#include "net/requests/QuestCount.h"
#include "RequestCases.h"
#include "RequestHarness.h"
#include "standin/world/EventCalendar.h"
#include "standin/world/QuestLedger.h"

namespace QuestCounters {
using Counts = std::map<std::int32_t, std::int32_t>;  // by quest

// Gives each row of the table an entry, even at 0, so both sides' maps hold the same quests.
template <class CountOf>
Counts CountsBy(const CountOf& countOf) {
  Counts counts;
  for (const auto& [index, row] : DataQuest_Achievement::Instance()->GetResEnumerator()) counts[index] = countOf(*row);
  return counts;
}
Counts OfServer(Account& account) {
  return CountsBy([&](const DataQuest_AchievementRow& quest) { return QuestLedger::CounterOf(account, quest).Count; });
}
Counts OfClient() {
  return CountsBy([](const DataQuest_AchievementRow& quest) {
    return Net::CounterOf(Net::ProgressOf(quest.excelData.type).values, quest.valueKey)->Count;
  });
}

// Must run before Login, which copies the list of events to the client. Several quests may share
// an event, so one that already runs is left alone.
void RunEventsOfQuests(Account& account) {
  for (const auto& [index, row] : DataQuest_Achievement::Instance()->GetResEnumerator())
    if (const auto event = _tagGMEVENT_TYPE(row->excelData.event_check);
        row->excelData.event_check > 0 && !EventCalendar::Running(account, event))
      EventCalendar::SwitchOn(account, event);
}

/// Else the client offers a reward that the server refuses, or progress vanishes with the next login.
TEST(Requests, CountForQuestsOnBothSidesAlike) {
  for (const RequestCases::Family& family : RequestCases::All())
    for (const RequestCase& c : family.cases) {
      if (c.request == PacketProtocol::CI_UpdateValue) continue;  // it brings the server's counters
      RequestHarness app;
      if (family.prepare) family.prepare(app.account);
      if (c.prepare) c.prepare(app.account);
      RunEventsOfQuests(app.account);
      app.Login();
      if (c.since) c.since(app.account);
      app.account.Begin();
      app.account.sessionKey = 1;
      // Taken after `since`, which changes the account alone: the two sides may differ from the
      // start, and only the rise counts. From 3 to 4 here and 0 to 1 there is alike.
      Counts server = OfServer(app.account), client = OfClient();
      c.send();
      app.Await();
      Counts serverNow = OfServer(app.account), clientNow = OfClient();
      for (const auto& [quest, count] : clientNow) {
        if (count - client[quest] == serverNow[quest] - server[quest]) continue;
        ADD_FAILURE() << family.name << ", " << c.name << ": quest " << quest << " rose by " << count - client[quest]
                      << " in the client and by " << serverNow[quest] - server[quest] << " in the server";
        // One report for each case is enough; the next case still runs.
        break;
      }
    }
}
}  // namespace QuestCounters
