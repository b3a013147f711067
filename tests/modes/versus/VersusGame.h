#pragma once

#include <algorithm>

#include "core/Upward.h"
#include "engine/widgets/Text.h"
#include "net/records/Account.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/records/GuildWar.h"
#include "net/session/UserData.h"
#include "standin/world/GuildWorld.h"
#include "support/GameHarness.h"
#include "support/Toasts.h"

/// The whole game on a Wednesday in the middle of an arena season.
class VersusGame : public GameHarness {
 public:
  static constexpr std::int32_t wednesday = 1'710'331'200, day = 86400;  // 13 March 2024, noon at Greenwich
  static constexpr std::int32_t openGuild = 11;

  static constexpr const char *arena = "KxGameScreen_Arena_DefenseLobby", *hall = "KxGameScreen_Guild_Lobby",
                              *field = "KxGameScreen_GuildPVP_Lobby", *yes = "OpTypedPopup/Yes";

  VersusGame() { Clock::SetUtc(wednesday); }

  void Pass(std::int32_t seconds) {
    Clock::SetUtc(Clock::UtcSeconds() + seconds);
    Settle();
  }
  void StartInGuild(_tagGUILDAUTHORITY authority) {
    World::EnterGuild(account, account.mRecommendGuildData->GetData(openGuild), authority);
    if (GuildData& guild = *account.sGuildData; authority == _tagGUILDAUTHORITY::MASTER)
      guild.GetGuildMemberData(std::exchange(guild.GuildMasterCSN, Account::character))->Authority = {};
    Start();
    EnterHall();
    CloseNotices();
  }
  void EnterHall() {
    BackToLobby();
    Touch("ui_FootGuildBtn");
  }
  void EnterArena() {
    BackToLobby();
    Touch({"Adventure", "Arena/AreaButton"});
    Settle();
  }
  /// From the hall, as its master.
  void FindWar() {
    Touch("KxGameScreen_Guild_Lobby/War");
    Look(Top());
    Touch("m_FindBtnPanel");
    AwaitTop("KxGamePopup_GuildPVP_Match");
    Look(Top());
    Touch("KxGamePopup_GuildPVP_Match/Ok");
    AwaitTop(field);
  }
  /// The clock jumps to so many seconds after the war was matched.
  void SetWarTime(std::int32_t seconds) { Pass(account.sMyGuildPVPGuildData->tStartTime + seconds - Account::Now()); }
  void AwaitTop(const std::string& scene) {
    if (Await([&] { return Top() == scene; }, 20)) return Settle();
    Picture("stuck");
    throw std::runtime_error(scene + " does not come; on top is " + Top());
  }
  /// Taps on through results and rewards until that scene is on top.
  void TapOnTo(const std::string& scene) {
    for (int i = 0; i < 40 && Top() != scene; ++i) {
      Upward().EndSleepScreen();
      for (const char* way : {"/Continue", "/Close", "/Ok", "/LvUpTourch", "/uiGetButton", "/uiCloseButton"})
        if (Object* button = Reachable(Top() + way)) {
          Tap(button);
          break;
        }
      Settle();
    }
    AwaitTop(scene);
  }
  /// Whether a text that shows now has these words.
  bool Shows(std::string_view words) const {
    return std::ranges::any_of(Stack().SceneRoot()->FindAll<Text>(), [words](const Text* text) {
      return text->object->ActiveInHierarchy() && text->GetText().find(words) != std::string::npos;
    });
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
    Picture(name.starts_with("Kx") ? name : "versus_" + name);
  }
  void Write(std::string_view field, std::string_view text) {
    Touch(field);
    Type(text);
    Type(Key::Enter);
  }
  /// With whatever the team is warned of.
  void StartBattle() {
    Touch("KxGamePopup_Start_Explore/StartBtn");
    while (Reachable(yes)) Touch(yes);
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
      Upward().EndSleepScreen();  // the player watches
      Step(0.1f);
    }
    Settle();
    return account.lastResult != before;
  }
};
