/*
 * Exercises the account requests of the client against a local packet server: a table of cases
 * pairs each call with the body it must send, the state a success must leave and the messages or
 * answers reported for success and for refusal. Two separate tests cover what the table does not:
 * how region and language decide where the customer centre opens, and how a refused login undoes
 * local sign-ins. Client state sits in globals such as UserData, the preferences and the desktop
 * services, so setup has to put them into a known state before a case or round reads them.
 */
#include "net/requests/Account.h"

#include <gtest/gtest.h>

#include "RequestCases.h"
#include "core/settings/PlayerPrefManager.h"
#include "core/settings/Region.h"
#include "engine/base/Files.h"
#include "engine/device/DesktopServices.h"
#include "engine/device/Device.h"
#include "net/records/Account.h"
#include "net/records/Chat.h"
#include "net/records/Rifts.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "standin/Account.h"
#include "standin/PacketServer.h"
#include "standin/device/SdkDevice.h"
#include "support/Harness.h"

using namespace PacketProtocol;
using NetworkModule::UserData;

namespace AccountCases {
// Id of the other player in the report and block cases; it serves both as the request field and as
// the key looked up afterwards.
constexpr std::int32_t rival = 3001;
std::string page;  // that the browser was asked for last

// Shared starting state for the table. Name and password are set on the account because the rename
// and password bodies must carry the old value first: "Ari", "Marlin" and "before", "later".
void Prepare(Account& account) {
  account.sCharacterData->Name = "Ari";
  account.sCharacterData->Password = "before";
  // The login case expects these 32 characters as its second field, without the newline that ends
  // the file.
  Files::WriteWhole(Files::Home() + "/device", "0123456789abcdef0123456789abcdef\n");
  // These lists are global and would keep entries from an earlier case. Emptied here, a later hit
  // for the rival or for alarm 101 shows that the request itself added it.
  PreLocalStatus::g_SelectStageInfo.lReportHackUser.clear();
  UserData::dRiftDungeonAlarmDatas->Datas.Clear();
  UserData::dChatUserBlockDatas->Datas.Clear();
}

// Joins the name and the change counter so that one comparison covers both: after an accepted
// rename it must read "Marlin 1", so a new name with an unchanged counter fails.
std::string NameAndChange() {
  return Format("{0} {1}", UserData::sCharacterData->Name, UserData::sOptionData->ChangeName);
}

// The expected body of the options request. That request sends the whole OptionData, so apart from
// PushFriend the fields must still have their defaults in the client for the bodies to match.
OptionData Options() {
  OptionData options;
  options.PushFriend = 0;
  return options;
}

// Designated initialisers must follow the order in which the members are declared, so a new case
// cannot shuffle them. The lambdas capture nothing and hand state to one another through globals;
// for crystals, since puts 250 on the account and applied looks for that 250 in UserData.
const RequestCases accounts("account", Prepare,
                            {
                                {.name = "a login belongs to the account",
                                 .request = CI_BindSNS,
                                 .send = [] { Net::SendPacket_BindSNS(); },
                                 .fields = Body(2, "0123456789abcdef0123456789abcdef", "social-1", "", "apple-1"),
                                 .applied =
                                     [] {
                                       // Both ids must have reached the character data; one alone
                                       // is not enough.
                                       const CharacterData& character = *UserData::sCharacterData;
                                       return character.FacebookID == "social-1" && character.AppleID == "apple-1";
                                     },
                                 .told = "answer 12 0 [0]",
                                 .refused = "message 29001",
                                 .prepare =
                                     [](Account&) {
                                       // The login body is expected to hold "social-1" and
                                       // "apple-1", so the social service has to be signed in and
                                       // the Apple id stored before the request is built.
                                       Desktop().social.loggedIn = true;
                                       PlayerPrefManager::Instance()->Setting_AppleID = "apple-1";
                                     }},
                                {.name = "options are kept",
                                 .request = CI_Option,
                                 .send = [] { Net::ChangeOptions([](OptionData& o) { o.PushFriend = 0; }); },
                                 .fields = Body(Options()),
                                 .applied = [] { return UserData::sOptionData->PushFriend == 0; },
                                 .told = "answer 11 0 [0]",
                                 .refused = "message 29001; answer 11 29001 [29001]"},
                                {.name = "another name",
                                 .request = CI_ChangeName,
                                 .send = [] { Net::SendPacket_ChangeName("Marlin"); },
                                 .fields = Body("Ari", "Marlin"),
                                 .applied = [] { return NameAndChange() == "Marlin 1"; },
                                 .told = "toast 20254; answer 7 0 [0]",
                                 .refused = "message 29001"},
                                {.name = "another password",
                                 .request = CI_ChangePassword,
                                 .send = [] { Net::SendPacket_ChangePassword("later"); },
                                 .fields = Body("before", "later"),
                                 .applied = [] { return UserData::sCharacterData->Password == "later"; },
                                 .told = "toast 20254; answer 8 0 [0]",
                                 .refused = "message 29001"},
                                {.name = "another language",
                                 .request = CI_ChangeLanguage,
                                 .send = [] { Net::SendPacket_ChangeLanguage(23); },
                                 .fields = Body(23),
                                 .applied =
                                     [] {
                                       // The choice is kept twice, as number 23 in the options and
                                       // as a language name in the preferences, and both have to
                                       // change.
                                       return UserData::sOptionData->Language == 23 &&
                                              PlayerPrefManager::Instance()->Setting_Language() == "Korean";
                                     },
                                 .told = "answer 9 0 [23]; message 20320",
                                 .refused = "message 29001"},
                                {.name = "the customer centre opens",
                                 .request = CI_ChangeGlimoID,
                                 .send = [] { Net::SendPacket_ChangeGlimoID(); },
                                 .fields = Body(2, "member-1"),
                                 .applied = [] { return page.starts_with("mailto:"); },
                                 .told = "",
                                 .refused = "message 29001",
                                 .prepare =
                                     [](Account&) {
                                       // Expected back as the second field of the body.
                                       UserData::GlimoID = "member-1";
                                       // The region decides the route: with "jp" the customer
                                       // centre is a mail address handed to the browser, which is
                                       // what applied checks for; with "kr" it would be a page of
                                       // the device.
                                       UtilFunction::SetRegion_Server("jp");
                                       // Without this, an address left from an earlier run would
                                       // satisfy applied even if nothing opened.
                                       page.clear();
                                       // The callback runs after this setup has returned, so it
                                       // writes to the namespace-level string; a local one would
                                       // be gone by then.
                                       Device::SetBrowser([](const std::string& address) { page = address; });
                                     }},
                                {.name = "a coupon",
                                 .request = CI_Coupon,
                                 .send = [] { Net::SendPacket_Coupon("SPRING"); },
                                 .fields = Body("SPRING"),
                                 .applied = {},  // the next update tells of its mail
                                 .told = "message 20770",
                                 .refused = "message 29001"},
                                {.name = "which crystals were bought",
                                 .request = CI_GetBuyCrystal,
                                 .send = [] { Net::SendPacket_GetBuyCrystal(); },
                                 .fields = Body(),
                                 .applied = [] { return UserData::sCharacterData->BuyCrystal == 250; },
                                 .told = "popup KxGamePopup_Crystal",
                                 .refused = {},
                                 .since = [](Account& account) { account.sCharacterData->BuyCrystal = 250; }},
                                {.name = "the account is deleted",
                                 .request = CI_Resign,
                                 .send = [] { Net::SendPacket_Resign(); },
                                 .fields = Body(),
                                 .applied = [] { return PlayerPrefManager::Instance()->Setting_LoginType() == 100; },
                                 .told = "",
                                 .refused = "message 29001"},
                                {.name = "alarms of a rift",
                                 .request = CI_Rift_Push_Option,
                                 .send =
                                     [] {
                                       RiftDungeonAlarmDatas alarms;
                                       // Filled in a local table, not the one in UserData, so
                                       // finding 101 there afterwards proves that the request
                                       // stored it. The same 101 and 0 appear in the expected
                                       // body.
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

// With region "kr" the language picks a page on the device and the browser stays unused; with "jp"
// a mail address goes to the browser instead.
TEST(CustomerCentre, IsAPageOrAMail) {
  Harness game;
  SdkDevice& device = SdkDevice::Instance();
  // The device is shared by the whole process, so state from earlier tests is dropped first.
  device.Reset();
  std::string opened;
  Device::SetBrowser([&](const std::string& address) { opened = address; });
  UtilFunction::SetRegion_Server("kr");
  // The first element names std::pair so that the list's type can be deduced. Languages 10 and 40
  // both lead to the English page. The loop's page hides the namespace-level string.
  for (const auto& [language, page] : {std::pair{23, "KO"}, {22, "JA"}, {41, "ZH"}, {10, "EN"}, {40, "EN"}}) {
    UserData::sOptionData->Language = language;
    Net::OpenCustomerCenter();
    EXPECT_EQ(device.pages.back(), std::string("customer centre ") + page);
  }
  // Five openings in "kr" must not have passed any address to the browser.
  EXPECT_EQ(opened, "");

  UtilFunction::SetRegion_Server("jp");
  Net::OpenCustomerCenter();
  // The subject is empty and the body starts with percent-encoded bytes, so text beyond ASCII has
  // to be escaped.
  EXPECT_TRUE(opened.starts_with("mailto:support@example.com?subject=&body=%E3%83%97")) << opened;
  // %0A is an escaped line break, so GUEST has to end a line of the mail.
  EXPECT_NE(opened.find("GUEST%0A"), std::string::npos);
  // A raw space is not valid in a mailto address, so each one must be escaped too.
  EXPECT_EQ(opened.find(' '), std::string::npos);
  // The callback holds a reference to the local string, so it must be removed before the test
  // returns.
  Device::SetBrowser({});
  UtilFunction::ForgetRegion();
}

// A refused login must undo only the sign-in named by its type: 2 the social one, 4 the games one,
// 5 the stored Apple id. The other two must survive.
TEST(AccountRequests, ARefusedLoginIsSignedOut) {
  Harness game;
  struct Case {
    int type;
    bool social, games;
    const char* apple;
  };
  // Each row lists what should be left afterwards; for type 2 that is social false, games true and
  // "apple-1" kept.
  for (const Case& c : {Case{2, false, true, "apple-1"}, Case{4, true, false, "apple-1"}, Case{5, true, true, ""}}) {
    SCOPED_TRACE(c.type);
    // Every round starts with all three signed in. Otherwise the social sign-out of the first row
    // would carry over and fail the second, which expects it to be true.
    Desktop().social.loggedIn = Desktop().games.authenticated = true;
    PlayerPrefManager::Instance()->Setting_AppleID = "apple-1";
    Object* const manager = Object::Create("NetworkManager");
    manager->Add<NetworkManager>();
    Account account;
    // The server refers to the account, so it is declared after it and destroyed before it.
    PacketServer server(account);
    // The port is known only once the server exists, and the address must be set before the first
    // send, which connects.
    NetworkManager::Instance()->SetAddressInfo("127.0.0.1", server.Port());
    Net::SendPacket_Option();  // connects
    game.Run(0.2f);
    // The client never sent this request here; the refusal is pushed to it over the connection
    // opened by the option request.
    OutPacket answer(CI_BindSNS);
    // Order matters: the result code comes first, then the login type that selects what is signed
    // out.
    answer.Encode4(29001);
    answer.Encode4(c.type);
    server.Push(answer);
    game.Run(0.2f);
    EXPECT_EQ(Desktop().social.loggedIn, c.social);
    EXPECT_EQ(Desktop().games.authenticated, c.games);
    EXPECT_EQ(PlayerPrefManager::Instance()->Setting_AppleID(), c.apple);
    // The manager goes while the server still exists, and the next round creates a new one for a
    // new port.
    Object::DestroyNow(manager);
  }
  // The last row leaves both services signed in, which would leak into later tests; the Apple id
  // is already empty by then.
  Desktop().social.loggedIn = Desktop().games.authenticated = false;
}
}  // namespace AccountCases
