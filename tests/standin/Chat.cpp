/*
 * Runs the client's chat against a chat server that works on the same account as the game's
 * server. What a test says goes through the chat's connection into the account's chatRooms, and
 * comes back into the client's lists; tests look at both ends and at the requests in between.
 * Lines are numbered within their room, and by these numbers the client notices what it has
 * missed. UserData and PreLocalStatus are static, so a test that needs a guild sets it both there
 * and in the account.
 */
#include "net/records/Chat.h"
#include "core/settings/UserPrefs.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_Forbiddenmsg.h"
#include "net/records/Account.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/requests/Guild.h"
#include "net/session/PreLocalStatus.h"
#include "net/wire/BlockingChatSocket.h"
#include "net/wire/NetworkChatManager.h"
#include "net/wire/PacketProtocol.h"
#include "standin/Habits.h"
#include "support/ServerHarness.h"

using namespace PacketProtocol;
using NetworkModule::UserData;
using testing::ElementsAre;

namespace {
// A guild's room is its number plus 100000, so guild 7 talks in room 100007.
constexpr std::int32_t guild = 7, guildRoom = guild + 100000;

/// The client, logged in, with its chat and a server for it. The chat's thread takes real time: see Await.
struct ChatHarness : ServerHarness {
  // The chat server gets the harness's own account, so lines that a test puts into
  // account.chatRooms are there for the client to fetch.
  ChatHarness() : chatServer(account) {
    // This state is static and would otherwise still hold the count and the block of an earlier
    // test.
    PreLocalStatus::g_SelectStageInfo = {};
    UserData::CSN = Account::character;
    UserData::sCharacterData->Name = account.sCharacterData->Name;
    chat = Object::Create("NetworkChatManager")->Add<NetworkChatManager>();
    // Only the address is given here. The connection is made later, when a test first sends
    // something or connects by itself.
    chat->SetAddressInfo("127.0.0.1", chatServer.Port());
  }
  std::vector<std::string> Said() const {
    std::vector<std::string> texts;
    // Lines without a number of their room are left out.
    for (const Ptr<UserChatData>& line : chat->listChatMsg)
      if (line->nChatSN > 0) texts.push_back(line->sDesc);
    return texts;
  }
  void Say(const std::string& text) {
    chat->SendPacket_ChatMessage(text, _tagChatType::UserMessage, _tagChatRoomType::Normal);
  }
  /// The server sends a line about the guild to everybody. Returns when it has been heard.
  void Push(EINTERCLIENT type, const UserChatData& line) {
    UserChatDatas lines;
    lines.Datas = {Make<UserChatData>(line)};
    // The packet takes the client's kind of type, so the server's has to be cast to it.
    OutPacket packet(static_cast<ECLIENTINTER>(type));
    lines.EncodeData(packet);
    // The flag must be cleared first, or one left from an earlier line would end the wait at once.
    // It also means that only lines which raise the flag can be sent this way.
    UserData::m_SendMyGuildUpdateFlag = false;
    chatServer.Push(packet);
    EXPECT_TRUE(Await([] { return UserData::m_SendMyGuildUpdateFlag; }));
  }

  PacketServer chatServer;
  Ref<NetworkChatManager> chat;
};
}  // namespace

TEST(Chat, LogsInByItselfAndCatchesUpAfterALostConnection) {
  Habits::chatRooms.TakeFirstWay();
  ChatHarness app;
  app.Say("first");
  ASSERT_TRUE(app.Await([&] { return app.Said().size() == 1; }));
  std::vector<std::int32_t> requests = app.chatServer.TakeRequests();
  // Heartbeats go by time and may fall anywhere, so they are taken out before the order is
  // compared.
  std::erase(requests, CI_ChatHeartBeat);
  // The test has not logged in: the login was brought about by the message.
  EXPECT_THAT(requests, ElementsAre(CI_ChatMessage, CI_ChatLogin));
  EXPECT_EQ(UserData::SessionKey, 0);  // the chat's frames don't change it

  // Others write while this client is away.
  app.chatServer.Close();
  ASSERT_TRUE(app.Await([&] { return !app.chat->CONNECTED(); }));
  app.Run(60);
  app.chatServer.Open();
  for (int i = 2; i <= 3; ++i) {
    const auto line = Make<UserChatData>();
    line->nChatSN = i;
    line->sDesc = "missed";
    app.account.chatRooms[0]->Datas.push_back(line);
  }
  app.Say("last");
  ASSERT_TRUE(app.Await([&] { return app.Said().size() == 4; }));
  EXPECT_THAT(app.Said(), ElementsAre("first", "missed", "missed", "last"));
  EXPECT_LT(std::ranges::count(app.chatServer.TakeRequests(), CI_ChatHeartBeat), 3);  // not one for each that was due
}

TEST(Chat, ConnectsAtOnceWhenTold) {
  ChatHarness app;
  bool isGreeted = false;
  EXPECT_TRUE(app.chat->Connect("127.0.0.1", app.chatServer.Port(), [&] { isGreeted = true; }));
  app.chat->SendPacket_ChatLogin();
  EXPECT_TRUE(app.Await([&] { return isGreeted; }));
}

/// Two lines out of turn ask once for what was missed.
TEST(Chat, HearsEachLineOnce) {
  Habits::chatRooms.TakeFirstWay();
  ChatHarness app;
  app.Say("first");
  ASSERT_TRUE(app.Await([&] { return app.Said().size() == 1; }));
  UserChatDatas& room = *app.account.chatRooms[0];
  for (const std::int32_t number : {2, 3, 4}) {
    const auto line = Make<UserChatData>();
    line->nChatSN = number;
    line->sDesc = Format("{0}", number);
    room.Datas.push_back(line);
  }
  for (const std::int32_t number : {3, 4}) {
    UserChatDatas lines;
    lines.Datas = {room.Datas[static_cast<std::size_t>(number) - 1]};
    OutPacket packet(CI_ChatMessage);
    lines.EncodeData(packet);
    app.chatServer.Push(packet);
  }
  ASSERT_TRUE(app.Await([&] { return app.Said().size() == 4; }));
  // Some more frames give a second request or a doubled line the time to appear before they are
  // counted.
  for (int frame = 0; frame < 10; ++frame) app.Step();
  EXPECT_EQ(std::ranges::count(app.chatServer.TakeRequests(), CI_SyncChatMessage), 1);
  EXPECT_THAT(app.Said(), ElementsAre("first", "2", "3", "4"));
}

TEST(Chat, OnlyTheOwnGuildsRoomTakesAPlayerOut) {
  ChatHarness app;
  app.chat->SendPacket_ChatLogin();
  ASSERT_TRUE(app.Await([&] { return app.chat->CONNECTED(); }));
  UserChatData line;
  line.nSenderCSN = Account::character;
  line.eChatRoomType = _tagChatRoomType::Guild;
  line.eChatType = _tagChatType::Guild_Exile;
  line.nParam1 = 1;
  UserData::sCharacterData->GuildSN = guild;
  // The other room has to come first: room 100008 leaves the player in his guild, then 100007
  // takes him out. The other way round he would already be out.
  for (const std::int32_t room : {guildRoom + 1, guildRoom}) {
    line.nRoomSri = room;
    app.Push(IC_ChatMessage, line);
    EXPECT_EQ(UserData::sCharacterData->GuildSN, room == guildRoom ? 0 : guild);
  }

  UserChatData joined;
  joined.eChatRoomType = _tagChatRoomType::UserTalk;
  joined.eChatType = _tagChatType::Guild_Update_Data;
  joined.nParam1 = 1;
  joined.nParam2 = guild;
  // A player who is in guild 8 ignores that he has joined 7; only one without a guild takes the
  // number over.
  UserData::sCharacterData->GuildSN = guild + 1;
  app.Push(IC_ChatUserTalk, joined);
  EXPECT_EQ(UserData::sCharacterData->GuildSN, guild + 1);
  UserData::sCharacterData->GuildSN = 0;
  app.Push(IC_ChatUserTalk, joined);
  EXPECT_EQ(UserData::sCharacterData->GuildSN, guild);
}

TEST(Chat, TellsTheOtherMembersWhomTheGuildHasLost) {
  ChatHarness app;
  const auto member = Make<FriendData>();
  member->FriendCSN = 3001;
  member->Name = "Ash";
  member->Status = _tagFRIENDSTATUS::ACCEPTED;
  // The server's guild and the client's are separate records, and both must know the member before
  // he can be exiled.
  for (const Ptr<GuildData>& data : {app.account.sGuildData.Get(), UserData::sGuildData.Get()}) {
    data->GuildSN = guild;
    data->dMemberDatas->Datas.Set(member->FriendCSN, member);
  }
  app.account.sCharacterData->GuildSN = UserData::sCharacterData->GuildSN = guild;

  Net::SendPacket_ExileGuild(guild, member->FriendCSN);
  std::vector<std::int32_t> sent;
  // TakeRequests hands out each request once, so they are gathered over several polls. Logins and
  // heartbeats come at their own times and are passed over.
  ASSERT_TRUE(app.Await([&] {
    for (const std::int32_t request : app.chatServer.TakeRequests())
      if (request != CI_ChatHeartBeat && request != CI_ChatLogin) sent.push_back(request);
    return sent.size() == 3;
  }));
  EXPECT_THAT(sent, ElementsAre(CI_ChatMessage, CI_ChatUserTalk, CI_ChatGuildDeleteMember));
  const UserChatData& line = *app.account.chatRooms[guildRoom]->Datas.front();
  EXPECT_EQ(line.eChatType, _tagChatType::Guild_Exile);
  EXPECT_EQ(line.sSenderName, "Ash");
  EXPECT_EQ(line.nParam1, 1);
}

/// Its room counts its lines from 1 again.
TEST(Chat, HearsTheNextGuildToo) {
  ChatHarness app;
  app.account.Give(_tagITEMID::SILVER, 1'000'000);
  // Give changes only the server's account; the client needs the silver in its own inventory too.
  CopyAsSent(app.account.dInventoryDatas, UserData::dInventoryDatas);
  for (const std::size_t lines : {3u, 2u}) {
    SCOPED_TRACE(lines);
    Net::SendPacket_CreateGuild("Oaks", "", 10, 0, 101);
    ASSERT_TRUE(app.Await([] { return UserData::sCharacterData->GuildSN > 0; }));
    const std::int32_t founded = UserData::sCharacterData->GuildSN;
    app.chat->SendPacket_ChatHeartbit();
    ASSERT_TRUE(app.Await([&] { return app.chat->nGuildRoomSrl == founded + guildRoom - guild; }));
    const auto heard = [&] {
      return std::ranges::count(app.chat->listGuildChatMsg, true, [](const auto& line) { return line->nChatSN > 0; });
    };
    for (std::size_t i = 0; i < lines; ++i)
      app.chat->SendPacket_ChatMessage("Hello", _tagChatType::UserMessage, _tagChatRoomType::Guild);
    // Both counts are 0 before anything has arrived, so equality alone would end the wait too
    // early.
    EXPECT_TRUE(app.Await(
        [&] { return heard() == std::ssize(app.account.chatRooms[app.chat->nGuildRoomSrl]->Datas) && heard() > 0; }));
    app.Pause();
    Net::SendPacket_GuildBreak(founded);
    ASSERT_TRUE(app.Await([] { return UserData::sCharacterData->GuildSN == 0; }));
    app.Run(40);  // until another may be founded
  }
}

/// All that its room still has comes in one answer, which can't be of any length.
TEST(Chat, HearsAGuildThatHasTalkedForYears) {
  // Each text has 24 characters, so the texts alone come to 480,000 bytes.
  constexpr std::int32_t said = 20'000;
  ChatHarness app;
  for (const Ptr<GuildData>& data : {app.account.sGuildData.Get(), UserData::sGuildData.Get()}) data->GuildSN = guild;
  app.account.sCharacterData->GuildSN = UserData::sCharacterData->GuildSN = guild;
  const auto room = app.account.chatRooms[guildRoom] = Make<UserChatDatas>();
  for (std::int32_t number = 1; number <= said; ++number) {
    const auto line = Make<UserChatData>();
    line->nChatSN = number;
    line->nRoomSri = guildRoom;
    line->eChatRoomType = _tagChatRoomType::Guild;
    line->sDesc = "Good morning, everybody!";
    room->Datas.push_back(line);
  }
  app.chat->SendPacket_ChatLogin();
  ASSERT_TRUE(app.Await([&] { return app.chat->nGuildRoomSrl == guildRoom; }));
  app.chat->SendPacket_ChatMessage("Hello", _tagChatType::UserMessage, _tagChatRoomType::Guild);
  EXPECT_TRUE(app.Await([&] {
    const auto& heard = app.chat->listGuildChatMsg;
    return !heard.empty() && heard.back()->nChatSN == said + 1;
  }));
}

TEST(Chat, TellsTheGuildWhoHasJoined) {
  // Each way of joining gets a new harness, and so a player without a guild.
  for (const bool isInvited : {false, true}) {
    SCOPED_TRACE(isInvited);
    ChatHarness app;
    app.chat->SendPacket_ChatLogin();
    ASSERT_TRUE(app.Await([&] { return app.chat->CONNECTED(); }));
    const auto& from = isInvited ? app.account.mInviteStatusGuildData : app.account.mRecommendGuildData;
    std::int32_t joined = 0;
    // Takes the first guild that fits. Among the recommended ones only those with JoinType 0 do;
    // an invitation is enough by itself.
    for (const auto& [number, data] : from->Datas)
      if (joined == 0 && (isInvited || data->JoinType == 0)) joined = number;
    isInvited ? Net::SendPacket_AcceptInviteGuild(joined) : Net::SendPacket_JoinGuild(joined);
    // A running sum, because each poll takes the requests away.
    std::ptrdiff_t told = 0;
    EXPECT_TRUE(
        app.Await([&] { return (told += std::ranges::count(app.chatServer.TakeRequests(), CI_ChatMessage)) == 1; }));
  }
}

TEST(Chat, KeepsACivilTongueAndPauses) {
  Habits::chatRooms.TakeFirstWay();
  ChatHarness app;
  const auto& words = DataMain_Forbiddenmsg::Instance()->GetResEnumerator();
  ASSERT_FALSE(words.Empty());
  const std::string word = words.At(0).first;
  // The line with the forbidden word comes back in small letters, with four stars for the word;
  // the other keeps its capitals.
  app.Say("You " + word + "!");
  app.Say("Fine DAY");
  ASSERT_TRUE(app.Await([&] { return app.Said().size() == 2; }));
  EXPECT_THAT(app.Said(), ElementsAre("you ****!", "Fine DAY"));

  PreLocalStatus::SelectStageInfo& state = PreLocalStatus::g_SelectStageInfo;
  // The two lines said above may have counted already, and the loop below needs to start from
  // nothing.
  state.nSendChatMessageCount = 0;
  UserChatData line;
  line.nSenderCSN = Account::character;
  const auto limit = DataMain_Config::GetConfigInt("c_chat_repeat_limit_count");
  for (int i = 0; i < limit; ++i) {
    // Checked before each line, so the block may come with the last one allowed by the limit but
    // no sooner.
    EXPECT_EQ(state.nSendChatBlockCoolTime, 0);
    app.chat->Add_ChatMessage(Make<UserChatData>(line), true);
  }
  // A value this large is a moment in seconds, not a length of time. The same number is kept in
  // the prefs as text.
  EXPECT_GT(state.nSendChatBlockCoolTime, 1'700'000'000);
  EXPECT_EQ(GameUserData::UserPrefs::PreGetString(GameUserData::Setting::UserPrefs_ChatBlockTime),
            std::to_string(state.nSendChatBlockCoolTime));
  app.Rest();
  EXPECT_TRUE(app.Stack().IsSceneActive("OpTypedPopup"));
  // The block would otherwise outlast this test, as the state is static.
  state = {};
}
