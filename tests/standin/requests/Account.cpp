#include "net/requests/Account.h"

#include <gtest/gtest.h>

#include "RequestCases.h"
#include "core/PlayerPrefManager.h"
#include "core/Region.h"
#include "engine/DesktopServices.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "net/PreLocalStatus.h"
#include "net/UserData.h"
#include "net/records/Account.h"
#include "net/records/Chat.h"
#include "net/records/Rifts.h"
#include "standin/Account.h"
#include "standin/PacketServer.h"
#include "standin/SdkDevice.h"
#include "support/Harness.h"

using namespace PacketProtocol;
using NetworkModule::UserData;

namespace {
constexpr std::int32_t rival = 3001;

void Prepare(Account&) {
  Files::WriteWhole(Files::Home() + "/device", "this-device\n");
  PreLocalStatus::g_SelectStageInfo.lReportHackUser.clear();
  UserData::dRiftDungeonAlarmDatas->Datas.Clear();
  UserData::dChatUserBlockDatas->Datas.Clear();
}

OptionData Options() {
  OptionData options;
  options.PushFriend = 0;
  return options;
}

const RequestCases accounts("account", Prepare,
                            {
                                {.name = "a login belongs to the account",
                                 .request = CI_BindSNS,
                                 .send = [] { Net::SendPacket_BindSNS(); },
                                 .fields = Body(2, "this-device", "social-1", "", "apple-1"),
                                 .applied =
                                     [] {
                                       const CharacterData& character = *UserData::sCharacterData;
                                       return character.FacebookID == "social-1" && character.AppleID == "apple-1";
                                     },
                                 .told = "answer 12 0 [0]",
                                 .refused = "message 29001",
                                 .prepare =
                                     [](Account&) {
                                       Desktop().social.loggedIn = true;
                                       PlayerPrefManager::Instance()->Setting_AppleID = "apple-1";
                                     }},
                                {.name = "options are kept",
                                 .request = CI_Option,
                                 .send =
                                     [] {
                                       UserData::sOptionData->PushFriend = 0;
                                       Net::SendPacket_Option();
                                       UserData::sOptionData->PushFriend = 1;  // until the server has it
                                     },
                                 .fields = Body(Options()),
                                 .applied = [] { return UserData::sOptionData->PushFriend == 0; },
                                 .told = "answer 11 0 [0]",
                                 .refused = "message 29001"},
                                {.name = "alarms of a rift",
                                 .request = CI_Rift_Push_Option,
                                 .send =
                                     [] {
                                       RiftDungeonAlarmDatas alarms;
                                       alarms.SetData(101, 0);
                                       Net::SendPacket_RiftPushOption(alarms);
                                     },
                                 .fields = Body(1, 101, 101, 0),
                                 .applied = [] { return UserData::dRiftDungeonAlarmDatas->GetData(101) != nullptr; },
                                 .told = "answer 16 0 [0]",
                                 .refused = "message 29001"},
                                {.name = "another player is reported",
                                 .request = CI_ReportHackUser,
                                 .send = [] { Net::SendPacket_ReportHackUser(rival, "too fast"); },
                                 .fields = Body(rival, "too fast"),
                                 .applied = [] { return PreLocalStatus::g_SelectStageInfo.checkReportHackUser(rival); },
                                 .told = "toast 20748; answer 1900 0 []",
                                 .refused = "message 29001; answer 1900 29001 []"},
                                {.name = "another player is no longer heard",
                                 .request = CI_ChatUserBlock,
                                 .send = [] { Net::SendPacket_ChatUserBlock(rival, 1); },
                                 .fields = Body(rival, 1),
                                 .applied = [] { return UserData::dChatUserBlockDatas->GetData(rival) != nullptr; },
                                 .told = "toast 21183; answer 1901 0 []",
                                 .refused = {}},
                                {.name = "another player is heard again",
                                 .request = CI_ChatUserBlock,
                                 .send = [] { Net::SendPacket_ChatUserBlock(rival, 0); },
                                 .fields = Body(rival, 0),
                                 .applied = [] { return UserData::dChatUserBlockDatas->GetData(rival) != nullptr; },
                                 .told = "toast 21184; answer 1901 0 []",
                                 .refused = {}},
                            });

TEST(CustomerCentre, IsAPageOrAMail) {
  Harness game;
  SdkDevice& device = SdkDevice::Instance();
  device.Reset();
  std::string opened;
  Device::SetBrowser([&](const std::string& address) { opened = address; });
  UtilFunction::SetRegion_Server("kr");
  for (const auto& [language, page] : {std::pair{23, "KO"}, {22, "JA"}, {41, "ZH"}, {10, "EN"}, {40, "EN"}}) {
    UserData::sOptionData->Language = language;
    Net::OpenCustomerCenter();
    EXPECT_EQ(device.pages.back(), std::string("customer centre ") + page);
  }
  EXPECT_EQ(opened, "");

  UtilFunction::SetRegion_Server("jp");
  Net::OpenCustomerCenter();
  EXPECT_TRUE(opened.starts_with("mailto:support@example.com?subject=&body=%E3%83%97")) << opened;
  EXPECT_NE(opened.find("GUEST%0A"), std::string::npos);
  EXPECT_EQ(opened.find(' '), std::string::npos);
  Device::SetBrowser({});
  UtilFunction::ForgetRegion();
}

TEST(AccountRequests, ARefusedLoginIsSignedOut) {
  Harness game;
  struct Case {
    int type;
    bool social, games;
    const char* apple;
  };
  for (const Case& c : {Case{2, false, true, "apple-1"}, Case{4, true, false, "apple-1"}, Case{5, true, true, ""}}) {
    SCOPED_TRACE(c.type);
    Desktop().social.loggedIn = Desktop().games.authenticated = true;
    PlayerPrefManager::Instance()->Setting_AppleID = "apple-1";
    Object* const manager = Object::Create("NetworkManager");
    manager->Add<NetworkManager>();
    Account account;
    PacketServer server(account);
    NetworkManager::Instance()->SetAddressInfo("127.0.0.1", server.Port());
    Net::SendPacket_Option();  // connects
    game.Run(0.2f);
    OutPacket answer(CI_BindSNS);
    answer.Encode4(29001);
    answer.Encode4(c.type);
    server.Push(answer);
    game.Run(0.2f);
    EXPECT_EQ(Desktop().social.loggedIn, c.social);
    EXPECT_EQ(Desktop().games.authenticated, c.games);
    EXPECT_EQ(PlayerPrefManager::Instance()->Setting_AppleID(), c.apple);
    Object::DestroyNow(manager);
  }
  Desktop().social.loggedIn = Desktop().games.authenticated = false;
}
}  // namespace
