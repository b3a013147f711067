#pragma once

#include "net/records/Account.h"
#include "net/records/Guild.h"
#include "net/session/UserData.h"
#include "standin/world/GuildWorld.h"
#include "support/GameHarness.h"
#include "support/Toasts.h"

/// The whole game on a Wednesday in the middle of an arena season.
class VersusGame : public GameHarness {
 public:
  static constexpr std::int32_t wednesday = 1'710'331'200, day = 86400;  // 13 March 2024, noon at Greenwich
  static constexpr std::int32_t openGuild = 11;

  VersusGame() { Clock::SetUtc(wednesday); }

  void Pass(std::int32_t seconds) {
    Clock::SetUtc(Account::Now() + seconds);
    Settle();
  }
  void StartInGuild(_tagGUILDAUTHORITY authority) {
    World::EnterGuild(account, account.mRecommendGuildData->GetData(openGuild), authority);
    if (authority == _tagGUILDAUTHORITY::MASTER) account.sGuildData->GuildMasterCSN = Account::character;
    Start();
    BackToLobby();
    Touch("ui_FootGuildBtn");
    CloseNotices();
  }
  void CloseNotices() {
    for (int i = 0; i < 5 && Stack().GetPopUpCount() > 0; ++i) Back();
  }
  /// Opens that scene by a touch, takes its picture and goes back.
  void Visit(std::string_view button, const std::string& scene) {
    Touch(button);
    ASSERT_EQ(Top(), scene) << button << " " << TakeToast();
    Look(scene);
    Back();
  }
  void Look(const std::string& name) {
    Run(0.6f);
    Picture("versus_" + name);
  }
  void Write(std::string_view field, std::string_view text) {
    Touch(field);
    Type(text);
    Type(Key::Enter);
  }
  /// Lets the battle that has been started play itself, until the server has its result.
  bool Fight(const std::string& picture) {
    const auto before = account.lastResult;
    for (int i = 0; i < 9000 && account.lastResult == before; ++i) {
      if (i == 80) Look(picture);
      if (NetworkManager::m_clientSocket.IsAwaited()) server.Wait(1);
      if (Object* start = i % 20 == 19 ? Reachable("ArrangementManager/StartBtn") : nullptr) Tap(start);
      if (Object* automatic = i % 20 == 9 && !NetworkModule::UserData::m_bSaveIngameAuto
                                  ? Reachable("InGameOptionManager/AutoBtn")
                                  : nullptr)
        Tap(automatic);
      Step(0.1f);
    }
    Settle();
    return account.lastResult != before;
  }
};
