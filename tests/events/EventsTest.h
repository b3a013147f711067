/*
 * Shared ground for the event tests: one game harness per test, with helpers that set server
 * counts before the start and then open pages and close rewards in the running game. Counts go
 * into game.account; the popup helpers need a started game and settle it afterwards.
 */
#pragma once

#include "data/quest/DataQuest_Achievement.h"
#include "events/popups/KxGamePopup_Event.h"
#include "net/records/Account.h"
#include "net/records/Mail.h"
#include "net/records/Quests.h"
#include "net/records/ServerEvents.h"
#include "net/requests/events/EventPages.h"
#include "net/session/Selection.h"
#include "standin/world/EventCalendar.h"
#include "support/GameHarness.h"
#include "ui/stack/Screens.h"

class Events : public testing::Test {
 protected:
  using Page = _tagEVENT_TYPE;
  using Kind = _tagGMEVENT_TYPE;

  /// Before the start: the server has counted so much for the quest.
  void Count(std::int32_t quest, std::int32_t count) {
    // The count is stored under the row's valueKey, not the quest number, so quests with the same
    // key share it.
    const auto row = DataQuest_Achievement::Instance()->GetResource(quest);
    (row->excelData.type == 0 ? game.account.dDailyQuestValueDatas : game.account.dOnceQuestValueDatas)
        ->SetData(row->valueKey, count);
  }
  void OpenPopup(const std::string& popup, Value data = {}) {
    Screens::PopUp(popup, std::move(data));
    game.Settle();
  }
  void OpenPage(Page page) {
    Selection::selectEventTab = std::int32_t(page);
    OpenPopup("KxGamePopup_Event");
  }
  static Page Shown() { return FindInScenes<KxGamePopup_Event>()->ShownPage(); }
  void CloseReward() {
    ASSERT_TRUE(game.Await([&] { return game.IsOpen("KxGamePopup_GetRune"); }, 5));
    for (int tries = 0; tries < 8 && game.IsOpen("KxGamePopup_GetRune"); ++tries) game.Back();
    game.Settle();
  }
  // Moves the clock alone, so the game notices only once it runs again.
  static void PassDays(std::int32_t days) { Clock::SetUtc(Clock::UtcSeconds() + days * secondsPerDay); }

  GameHarness game;
};
