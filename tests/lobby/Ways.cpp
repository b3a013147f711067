#include <gmock/gmock.h>

#include "core/Upward.h"
#include "lobby/Lobby.h"
#include "net/wire/BlockingSocket.h"
#include "net/wire/NetworkManager.h"
#include "standin/Account.h"
#include "standin/PacketServer.h"
#include "ui/overlays/Dialogs.h"

namespace {
constexpr const char* home = "KxGameScreen02";

/// With a server that answers, for a player to whom everything is open.
class LobbyWays : public Lobby {
 protected:
  LobbyWays() {
    account_.Begin();
    Object::Create("NetworkManager")->Add<NetworkManager>()->SetAddressInfo("127.0.0.1", server_.Port());
    for (const std::int32_t stage : {100100, 100101, 100102, 100106, 100206, 100306, 100606}) Clear(stage);
    UserData::sCharacterData->StageClear = 100606;
  }
  ~LobbyWays() override { EXPECT_THAT(server_.TakeComplaints(), testing::IsEmpty()); }

  void Wait() {
    app.Run(1.1f);  // the client keeps a pause between two requests
    for (int i = 0; i < 2000 && NetworkManager::m_clientSocket.IsAwaited(); ++i) {
      server_.Wait(1);
      app.Step();
    }
    app.Rest();
  }
  /// The screen or popup that comes up, else what the toast says.
  std::string Touch(const char* way) {
    Dialogs::HideToast();
    app.Tap(way);
    Wait();
    const std::string top = app.Stack().GetTopSceneName();
    if (top != home) return top;
    return FindObject("UIToastMsg") && FindObject("_text") ? app.TextOf("UIToastMsg/_text") : "";
  }

 private:
  Account account_;
  PacketServer server_{account_};
};
}  // namespace

TEST_F(LobbyWays, AllLeadOnOrSayWhyNot) {
  AddBanner(1);
  UserData::lBannerDatas->Datas[0]->sUrl = "KxGamePopup_Event";
  Enter();
  Wait();
  for (const char* way : {"Heroes",
                          "Runes",
                          "Bag",
                          "Summon",
                          "Shop",
                          "ui_FootGuildBtn",
                          "Goal",
                          "Adventure",
                          "Quests",
                          "Events",
                          "Packages",
                          "Costumes",
                          "ui_SilverStoreButton",
                          "ui_RequestButton",
                          "ui_MonthlyPackageButton",
                          "ui_BuffEventBtn",
                          "Portrait",
                          "_ButtonChat",
                          "_ButtonFriend",
                          "_ButtonMail",
                          "_ButtonOption",
                          "Crystal/More",
                          "Silver/More",
                          "SlotBannerCard"}) {
    EXPECT_NE(Touch(way), "") << way;
    if (app.Stack().GetTopSceneName() == home) continue;
    app.Stack().CloseAllPopUp();
    app.Stack().Screen(home);
    Wait();
    EXPECT_EQ(app.Stack().GetTopSceneName(), home) << way << " doesn't let go";
  }
  EXPECT_TRUE(app.Logged("does not exist"));
}
