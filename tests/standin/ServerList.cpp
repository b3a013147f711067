#include <gmock/gmock.h>

#include "boot/download/KxGameServer_Info.h"
#include "core/Upward.h"
#include "core/settings/PlayerPrefManager.h"
#include "core/settings/Region.h"
#include "core/settings/ServerStatus.h"
#include "data/resources/Parcelwright.h"
#include "engine/base/Clock.h"
#include "standin/Standin.h"
#include "support/Harness.h"

using testing::HasSubstr;

namespace {
class ServerList : public testing::Test {
 protected:
  ServerList() : servers({.content = BUILD_FOLDER "/content"}) {
    UtilFunction::SetRegion_Server("jp");
    UtilFunction::SetRegion_BundlesBaseUrlDown(servers.Url());
    KxGameServer_Info::OpenPopup_Upgrade = [this](const std::string&) { end = "upgrade"; };
    KxGameServer_Info::OpenPopup_CheckServer = [this](std::int8_t status, const DateTime&, const DateTime&,
                                                      const KxGameServer_Info::GameServerFinisehdDelegate&,
                                                      const KxGameServer_Info::GameServerDataStatus&) {
      end = "notice";
      return status;
    };
    Object* scene = Object::Create("Check");
    scene->Add<Parcelwright>();
    info = scene->Add<KxGameServer_Info>();
  }
  ~ServerList() override {
    KxGameServer_Info::OpenPopup_Upgrade = [](const std::string&) {};
    KxGameServer_Info::OpenPopup_CheckServer = before;
    UtilFunction::retServerStatus = 0;
    UtilFunction::ForgetRegion();
  }

  /// What the check ends in.
  std::string Check() {
    end.clear();
    info->CheckGameServer([this](std::int8_t) { end = "finished"; },
                          [this](const std::string& error) { end = "error " + error; });
    for (int i = 0; i < 500 && end.empty(); ++i) {
      app.Step();
      Clock::Sleep(0.01f);
    }
    return end;
  }

  Harness app;
  Standin servers;
  Ref<KxGameServer_Info> info;
  std::string end;
  const decltype(KxGameServer_Info::OpenPopup_CheckServer) before = KxGameServer_Info::OpenPopup_CheckServer;
};
}  // namespace

TEST_F(ServerList, LeadsToTheServers) {
  EXPECT_EQ(Check(), "finished");
  const UtilFunction::stServerUrl& chosen = UtilFunction::getSelectServerUrl();
  EXPECT_EQ(chosen.serverIp_Dev, "127.0.0.1");
  EXPECT_EQ(chosen.serverPort_Dev, servers.game.Port());
  EXPECT_EQ(chosen.chatserverPort_Dev, servers.chat.Port());
}

TEST_F(ServerList, EndsInOneWayWhateverItSays) {
  struct Case {
    const char* name;
    std::vector<std::pair<const char*, Json>> members;
    const char* end;
  };
  for (const Case& c :
       {Case{"open", {{"minVersion", 100}, {"maxVersion", 200}}, "finished"},
        Case{"build too new", {{"minVersion", 100}, {"maxVersion", 140}}, "notice"},
        Case{"build too old", {{"minVersion", 153}, {"maxVersion", 200}}, "upgrade"},
        Case{"another age", {{"minVersion", -900}, {"maxVersion", 200}}, "upgrade"},
        Case{"maintenance", {{"minVersion", 100}, {"maxVersion", 200}, {"serverStatus", 1}}, "notice"},
        Case{"negative", {{"minVersion", 100}, {"maxVersion", 200}, {"serverStatus", -3}}, "error"},
        Case{"negative as a byte", {{"minVersion", 100}, {"maxVersion", 200}, {"serverStatus", 200}}, "error"},
        Case{"no date",
             {{"minVersion", 100}, {"maxVersion", 200}, {"serverStatus", 1}, {"checktimeFrom", "soon"}},
             "error"}}) {
    SCOPED_TRACE(c.name);
    Json list = servers.downloads.ServerList();
    list.Set("serverStatus", 0).Set("checktimeFrom", "");
    for (const auto& [name, value] : c.members) list.Set(name, value);
    servers.downloads.SetServerList(list);
    EXPECT_THAT(Check(), HasSubstr(c.end));
  }
  servers.downloads.SetServerList(Json::NewRecord().Set("error", "no such file"));
  EXPECT_THAT(Check(), HasSubstr("error"));
  servers.downloads.Misbehave("gameserver_android.txt", DownloadHost::Fault::Missing);
  EXPECT_THAT(Check(), HasSubstr("error"));
}
