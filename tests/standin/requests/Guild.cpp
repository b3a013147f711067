/*
 * Checks the client's guild requests against an Account that plays the server's side. Two tables
 * of cases pair each packet with the call that sends it, the fields it must carry, the state
 * UserData must then show and the text of the screens, popups, toasts and answers that follow.
 * Setup goes into the Account, while the applied checks read UserData, so a check passes only once
 * the reply has been taken over by the client. Two separate tests cover what the tables do not:
 * when a refresh of the guild is really sent, and how queued popups follow one another.
 */
#include "net/requests/Guild.h"

#include <gmock/gmock.h>

#include "RequestCases.h"
#include "core/settings/UserPrefs.h"
#include "data/general/DataMain_Config.h"
#include "engine/base/Clock.h"
#include "net/records/Account.h"
#include "net/records/Chat.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/records/Popups.h"
#include "net/records/Ranking.h"
#include "net/requests/GuildShared.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "standin/Account.h"
#include "standin/PacketServer.h"
#include "support/Harness.h"
#include "support/ScreenHarness.h"
#include "ui/stack/RvSceneManager.h"

using namespace PacketProtocol;
using NetworkModule::UserData;

namespace GuildCases {
// The player's number comes from Account so that the server treats these records as the player's
// own. The other three each hold a different standing in guild 5, which Prepare gives them. The
// invitation cases use 3009, a number outside this list, because the invited player must not be in
// the guild beforehand.
constexpr std::int32_t mine = 5, me = Account::character, member = 3001, applicant = 3002, guest = 3003;
// Each guild answers differently: 11 takes the player at once, 12 only notes the application, and
// 13 has already invited the player. The cases rely on these differences, so the numbers can't be
// swapped.
constexpr std::int32_t open = 11, closed = 12, inviting = 13;  // guilds of the server

// Files the record under the same number it carries in FriendCSN, which is the number Member()
// later looks it up by. It writes to the server's side only; the client learns of the member
// through a reply.
void AddMember(Account& account, std::int32_t csn, const char* name, _tagFRIENDSTATUS status) {
  const auto added = Make<FriendData>();
  added->FriendCSN = csn;
  added->Name = name;
  added->Status = status;
  account.sGuildData->dMemberDatas->Datas.Set(csn, added);
}

/// A guild of the player, with somebody to manage.
void Prepare(Account& account) {
  // The character and the guild record both carry the guild's number, and the two must agree.
  // LeaveAll undoes both for the cases that start without a guild.
  account.sCharacterData->GuildSN = account.sGuildData->GuildSN = mine;
  account.sGuildData->GuildName = "Mine";
  account.sGuildData->GuildMasterCSN = me;
  AddMember(account, me, "Guest", _tagFRIENDSTATUS::ACCEPTED);
  AddMember(account, member, "Ash", _tagFRIENDSTATUS::ACCEPTED);
  // INVITED marks somebody who has asked to join, and WAIT on the next line somebody the guild has
  // asked. There is one of each, so turning down all applicants can be seen to remove 3002 and
  // leave 3003.
  AddMember(account, applicant, "Bay", _tagFRIENDSTATUS::INVITED);
  AddMember(account, guest, "Cob", _tagFRIENDSTATUS::WAIT);
  // Looks the player up again, so the AddMember call for the player has to come first. The cases
  // that accept, expel and promote act with this rank.
  account.sGuildData->GetGuildMemberData(me)->Authority = _tagGUILDAUTHORITY::MASTER;
  // Today's visit counts as already made, which keeps the reward popup out of the ordinary lobby
  // cases. Cases that want the reward set this back to 0.
  account.sGuildData->GetGuildMemberData(me)->GuildAttendanceTime = Account::Now();
}
void LeaveAll(Account& account) {
  // This key is client state outside the Account, so fresh account records do not reset it. Both
  // joining cases expect KxGamePopup_GuildPVP_Match and would depend on the cases run before them
  // if an old key stayed.
  PreLocalStatus::g_SelectStageInfo.nLastGuildPVPMatchStartPopupKey = 0;  // the next guild's war is news
  account.sCharacterData->GuildSN = 0;
  // A new record rather than a cleared one: name, master and the four members of Prepare all go at
  // once.
  account.sGuildData = Make<GuildData>();
}
/// As the list of guilds has shown them.
void SeeGuilds(Account& account) {
  // Leaving comes before Begin, so that the account begins without a guild.
  LeaveAll(account);
  account.Begin();
  // Hands the client the invitations directly, since these cases answer one without first asking
  // for the list. Without this copy, the check that a declined invitation is gone would hold even
  // if the reply did nothing.
  UserData::mInviteStatusGuildData->SetDatas(*account.mInviteStatusGuildData);
}

// Reads the client's copy, not the Account. It gives null for a number that is not in the guild,
// which the cases use as proof of removal; a case that reads Status or Authority straight away
// relies on the member being there.
Ptr<FriendData> Member(std::int32_t csn) { return UserData::sGuildData->GetGuildMemberData(csn); }
// 0 means that the player is in no guild.
std::int32_t Guild() { return UserData::sCharacterData->GuildSN; }
// The badge counts are those the client holds after a reply: nGuildRequestJoinCount for applicants
// to the player's guild, nGuildInvateCount for guilds that have invited the player.
const Ptr<IndicatorData>& Badges() { return UserData::sIndicatorData; }

// Covers joining, managing and leaving. A case's own prepare works on top of the shared one. The
// send, applied and since functions run later, but the Body values are built while the table
// itself is constructed, so they must not depend on a running game. CI_ExileGuild serves five
// cases told apart by its two numbers: 13 with the player declines an invitation, while 5 expels
// 3001, turns down 3002, takes back 3003's invitation, or lets the player leave. In the founding
// case, answer 800 carries 0 on success and the refusal's number otherwise.
const RequestCases guild(
    "guild", Prepare,
    {
        {.name = "a guild is founded",
         .request = CI_CreateGuild,
         .send = [] { Net::SendPacket_CreateGuild("<b>New", "Welcome", 10, 1, 102); },
         .fields = Body("<b>New", "Welcome", 10, 1, 102, "22082"),
         .applied =
             [] {
               // The stored name keeps its raw "<b>", while the expected toast has U+2060 behind
               // the "<" so that it no longer reads as a tag. The price comes from the config
               // rather than a literal and is taken from a starting balance of 100000, so a
               // changed price needs no change here.
               return Guild() != 0 && UserData::sGuildData->GuildName == "<b>New" &&
                      UserData::myUserInfo->MyPoint_Silver() ==
                          100000 - DataMain_Config::GetConfigInt("c_guild_create_cost");
             },
         .told = "toast 22016 <\u2060b>New; answer 800 0 []",  // names colour nothing
         .refused = "message 29001; answer 800 29001 []",
         .prepare = LeaveAll},
        {.name = "a guild takes the player at once",
         .request = CI_JoinGuild,
         .send = [] { Net::SendPacket_JoinGuild(open); },
         .fields = Body(open),
         .applied = [] { return Guild() == open && Member(me); },
         .told = "toast 22088; screen KxGameScreen_Guild_Lobby; popup KxGamePopup_GetRune a record of RewardShowData; "
                 "popup KxGamePopup_GuildPVP_Match",
         .refused = "message 29001",
         .prepare = LeaveAll,
         .asksNext = {CI_MyGuildInfo}},
        {.name = "a guild is asked whether the player may join",
         .request = CI_JoinGuild,
         .send = [] { Net::SendPacket_JoinGuild(closed); },
         .fields = Body(closed),
         .applied = [] { return Guild() == 0 && UserData::mJoinStatusGuildData->GetData(closed); },
         .told = "toast 22028; guild 801 []",
         .refused = "message 29001",
         .prepare = LeaveAll},
        {.name = "an applicant is accepted",
         .request = CI_AcceptJoinGuild,
         .send = [] { Net::SendPacket_AcceptJoinGuild(mine, applicant); },
         .fields = Body(mine, applicant),
         .applied = [] { return Member(applicant)->Status == _tagFRIENDSTATUS::ACCEPTED; },
         .told = "toast 22086; guild 802 []",
         .refused = "message 29001"},
        {.name = "an applicant has gone elsewhere",
         .request = CI_AcceptJoinGuild,
         .send = [] { Net::SendPacket_AcceptJoinGuild(mine, applicant); },
         .fields = Body(mine, applicant),
         .applied = [] { return !Member(applicant); },
         .told = "guild 802 []; message 22005; screen KxGameScreen_Guild_Lobby",
         .refused = {},
         .since = [](Account& account) { account.sGuildData->dMemberDatas->DeleteData(applicant); },
         .asksNext = {CI_MyGuildInfo}},
        {.name = "a guild that has changed is asked for anew",
         .request = CI_InviteGuild,
         .send = [] { Net::SendPacket_InviteGuild(3009, "Dill"); },
         .fields = Body(3009, "Dill"),
         .applied = [] { return UserData::sGuildData->Message == "Changed"; },
         .told = "message 22001; screen KxGameScreen_Guild_Lobby",
         .refused = {},
         .since =
             [](Account& account) {
               // The invitation itself is refused, so this text can reach the client only through
               // the CI_MyGuildInfo that follows. Finding it in UserData proves that the guild was
               // fetched again and not merely that the lobby opened.
               account.sGuildData->Message = "Changed";
               // 22001 makes the client reload the guild, unlike 29001, for which the other cases
               // expect a message and nothing more.
               account.refusal = 22001;
             },
         .asksNext = {CI_MyGuildInfo}},
        {.name = "a player is invited",
         .request = CI_InviteGuild,
         .send = [] { Net::SendPacket_InviteGuild(3009, "Dill"); },
         .fields = Body(3009, "Dill"),
         .applied = [] { return Member(3009) && Member(3009)->Name == "Dill"; },
         .told = "toast 22085; guild 803 []",
         .refused = "message 29001"},
        {.name = "an invitation is accepted",
         .request = CI_AcceptInviteGuild,
         .send = [] { Net::SendPacket_AcceptInviteGuild(inviting); },
         .fields = Body(inviting),
         .applied = [] { return Guild() == inviting && Badges()->nGuildInvateCount == 0; },
         .told = "toast 22088; screen KxGameScreen_Guild_Lobby; popup KxGamePopup_GetRune a record of RewardShowData; "
                 "popup KxGamePopup_GuildPVP_Match",
         .refused = "message 29001",
         .prepare = SeeGuilds,
         .asksNext = {CI_MyGuildInfo}},
        {.name = "an invitation is turned down",
         .request = CI_ExileGuild,
         .send = [] { Net::SendPacket_ExileGuild(inviting, me); },
         .fields = Body(inviting, me),
         .applied = [] { return !UserData::mInviteStatusGuildData->GetData(inviting); },
         .told = "toast 20223; guild 805 []",
         .refused = "message 29001",
         .prepare = SeeGuilds},
        {.name = "a member is expelled",
         .request = CI_ExileGuild,
         .send = [] { Net::SendPacket_ExileGuild(mine, member); },
         .fields = Body(mine, member),
         .applied = [] { return !Member(member) && Badges()->nGuildRequestJoinCount == 1; },
         .told = "toast 22084; guild 805 []",
         .refused = "message 29001"},
        {.name = "an applicant is turned down",
         .request = CI_ExileGuild,
         .send = [] { Net::SendPacket_ExileGuild(mine, applicant); },
         .fields = Body(mine, applicant),
         .applied = [] { return !Member(applicant); },
         .told = "toast 20223; guild 805 []",
         .refused = "message 29001"},
        {.name = "an invitation is taken back",
         .request = CI_ExileGuild,
         .send = [] { Net::SendPacket_ExileGuild(mine, guest); },
         .fields = Body(mine, guest),
         .applied = [] { return !Member(guest); },
         .told = "toast 20224; guild 805 []",
         .refused = "message 29001"},
        {.name = "the player leaves",
         .request = CI_ExileGuild,
         .send = [] { Net::SendPacket_ExileGuild(mine, me); },
         .fields = Body(mine, me),
         .applied =
             [] {
               // Leaving has to clear both places that hold the guild's number and also start the
               // waiting time. That time is what later bars the player from joining, as the case
               // "no guild to join yet" shows.
               return Guild() == 0 && UserData::sGuildData->GuildSN == 0 && UserData::sCharacterData->GuildCoolTime > 0;
             },
         .told = "toast 22087; screen KxGameScreen02",
         .refused = "message 29001"},
        {.name = "a guild presents itself anew",
         .request = CI_ChangeGuildInfo,
         .send = [] { Net::SendPacket_ChangeGuildInfo(mine, "Hello", 1, 103, "Read this"); },
         .fields = Body(mine, "Hello", 1, 103, "Read this"),
         .applied = [] { return UserData::sGuildData->Message == "Hello" && UserData::sGuildData->EmblemType == 103; },
         .told = "toast 20254; answer 809 0 []; guild 809 []",
         .refused = "message 29001"},
        {.name = "a guild breaks up",
         .request = CI_GuildBreak,
         .send = [] { Net::SendPacket_GuildBreak(mine); },
         .fields = Body(mine),
         .applied = [] { return Guild() == 0 && UserData::sGuildData->GuildSN == 0; },
         .told = "screen KxGameScreen02; toast 22089",
         .refused = "message 29001"},
        {.name = "a member becomes a manager",
         .request = CI_GuildAuthority,
         .send = [] { Net::SendPacket_GuildAuthority(mine, 1, member); },
         .fields = Body(mine, 1, member),
         .applied = [] { return Member(member)->Authority == _tagGUILDAUTHORITY::MANAGER; },
         .told = "toast 22090; guild 815 []",
         .refused = "message 29001"},
        {.name = "all applicants are turned down",
         .request = CI_GuildJoinAllCancel,
         .send = [] { Net::SendPacket_GuildJoinAllCancel(mine, 1); },
         .fields = Body(mine, 1),
         .applied = [] { return !Member(applicant) && Member(guest); },
         .told = "guild 805 []",
         .refused = "message 29001"},
    });

// Covers reading rather than changing. CI_MyGuildInfo leads to different places depending on the
// account: the lobby for a member, the list of guilds for a player without one, and a message with
// KxGameScreen02 while the waiting time runs. Net::RefreshMyGuild sends the same packet but opens
// no screen and only raises guild 811. The report is expected to open even when its request is
// refused, so its told and refused texts are the same.
const RequestCases information(
    "what is known of guilds", Prepare,
    {
        {.name = "the player's own guild",
         .request = CI_MyGuildInfo,
         .send = [] { Net::SendPacket_MyGuildInfo(false); },
         .fields = {},
         .applied = [] { return Badges()->nGuildRequestJoinCount == 1; },
         .told = "screen KxGameScreen_Guild_Lobby",
         .refused = "message 29001"},
        {.name = "the first visit of the day is rewarded",
         .request = CI_MyGuildInfo,
         .send = [] { Net::SendPacket_MyGuildInfo(false); },
         .fields = {},
         .applied = [] { return UserData::myUserInfo->MyPoint_Guild() > 500; },
         .told = "screen KxGameScreen_Guild_Lobby; popup KxGamePopup_GetRune a record of RewardShowData",
         .refused = {},
         .prepare = [](Account& account) { account.sGuildData->GetGuildMemberData(me)->GuildAttendanceTime = 0; }},
        {.name = "the player's own guild, where no tap has asked for it",
         .request = CI_MyGuildInfo,
         .send = [] { Net::RefreshMyGuild(); },
         .fields = {},
         .applied = [] { return Badges()->nGuildRequestJoinCount == 1; },
         .told = "guild 811 []",
         .refused = "message 29001"},
        {.name = "the dungeon's result at the weekend, behind the reward",
         .request = CI_MyGuildInfo,
         .send = [] { Net::SendPacket_MyGuildInfo(false); },
         .fields = {},
         .applied = [] { return GameUserData::UserPrefs::PreGetInt("UserPrefs_Lobby_Guild_DungeonResult") == 47; },
         .told = "screen KxGameScreen_Guild_Lobby; popup KxGamePopup_GetRune a record of RewardShowData; popup "
                 "KxGamePopup_Guild_DungeonResult",
         .refused = {},
         .prepare =
             [](Account& account) {
               // Fixes the day so that the result does not depend on when the tests run. The value
               // is in seconds since 1970 and falls on 09:33:20 UTC.
               Clock::SetUtc(1'700'300'000);  // Saturday, 18 November
               // Brings the daily reward back, so that both popups are due in the same visit. The
               // expected text then fixes their order: the reward first, the dungeon's result
               // behind it.
               account.sGuildData->GetGuildMemberData(me)->GuildAttendanceTime = 0;
             }},
        {.name = "guilds to join",
         .request = CI_MyGuildInfo,
         .send = [] { Net::SendPacket_MyGuildInfo(false); },
         .fields = {},
         .applied =
             [] {
               // One reply fills three things: the recommended guilds, the single open invitation,
               // and a world ranking of eight. Checking only the first would miss a reply that is
               // taken over in part.
               return UserData::mRecommendGuildData->GetData(open) && Badges()->nGuildInvateCount == 1 &&
                      UserData::lGuildWorldRankingData->Datas.size() == 8;
             },
         .told = "screen KxGameScreen_GuildJoin",
         .refused = "message 29001",
         .prepare = LeaveAll},
        {.name = "no guild to join yet",
         .request = CI_MyGuildInfo,
         .send = [] { Net::SendPacket_MyGuildInfo(false); },
         .fields = {},
         .applied = [] { return UserData::mRecommendGuildData->GetData(open) != nullptr; },
         .told = "message 21902\n21906; screen KxGameScreen02",
         .refused = {},
         .prepare =
             [](Account& account) {
               // LeaveAll replaces the guild record but changes only GuildSN on the character,
               // where the waiting time is kept.
               LeaveAll(account);
               // A moment still ahead means that joining is barred until then. The recommended
               // guilds are expected to arrive all the same, although the screen that lists them
               // does not open.
               account.sCharacterData->GuildCoolTime = Account::Now() + 3600;
             }},
        {.name = "the report",
         .request = CI_GuildUpdateData,
         .send = [] { Net::SendPacket_UpdateGuildInfo(2); },
         .fields = Body(2),
         .applied = [] { return Badges()->nGuildRequestJoinCount == 1; },
         .told = "add KxGameScreen_Guild_Report [2]; guild 811 []",
         .refused = "add KxGameScreen_Guild_Report [2]; guild 811 []"},
        {.name = "a guild is found by its name",
         .request = CI_FindGuild,
         .send = [] { Net::SendPacket_FindGuild("Night Watch"); },
         .fields = Body("Night Watch"),
         .applied = [] { return UserData::mRecommendGuildData->GetData(closed) != nullptr; },
         .told = "guild 806 []",
         .refused = "message 29001"},
        {.name = "recommended guilds",
         .request = CI_RecommendGuild,
         .send = [] { Net::SendPacket_GuildRecommend(); },
         .fields = {},
         .applied = [] { return UserData::mRecommendGuildData->GetData(open) != nullptr; },
         .told = "guild 807 []",
         .refused = "message 29001"},
        {.name = "guilds of a level, open or not",
         .request = CI_Filter_RecommendGuild,
         .send = [] { Net::SendPacket_FilterRecommondGuild(2, 5, 2); },
         .fields = Body(2, 10000, 99),
         .applied =
             [] {
               // Guild 12 must be listed and guild 11 must not, so a reply that ignored the level
               // and returned every guild would fail. Of the arguments 2, 5, 2 only the first
               // travels unchanged: the packet is expected to carry 2, 10000, 99.
               return UserData::mRecommendGuildData->GetData(closed) && !UserData::mRecommendGuildData->GetData(open);
             },
         .told = "guild 808 []",
         .refused = "message 29001"},
        {.name = "another guild",
         .request = CI_GuildInfo,
         .send = [] { Net::SendPacket_GuildInfo(open, 0); },
         .fields = Body(open, 0),
         .applied = {},
         .told = "popup KxGamePopup_Guild_Info a record of GuildData",
         .refused = "message 29001"},
        {.name = "another guild in the dungeon",
         .request = CI_GuildInfo,
         .send = [] { Net::SendPacket_GuildInfo(open, 6); },
         .fields = Body(open, 6),
         .applied = {},
         .told = "popup KxGamePopup_Guild_DungeonReport [a record of GuildData, 0]",
         .refused = {}},
        {.name = "a line on the board",
         .request = CI_GuildSendChat,
         .send =
             [] {
               // The same line is built again for the expected fields, so a change to one needs
               // the same change to the other.
               UserChatData line;
               line.sDesc = "Hello";
               Net::SendPacket_GuildSendChat(mine, 0, line);
             },
         .fields =
             [] {
               // This function is called on the spot by the parentheses behind it, because fields
               // takes a finished Body and not a function as send does.
               UserChatData line;
               line.sDesc = "Hello";
               return Body(mine, 0, line);
             }(),
         .applied = [] { return UserData::lGuildBoardChatData->Datas.size() == 1; },
         .told = {},
         .refused = "message 29001"},
        {.name = "the board",
         .request = CI_GuildGetChat,
         .send = [] { Net::SendPacket_GuildGetChat(mine, 0, 1); },
         .fields = Body(mine, 0, std::uint8_t{1}),
         .applied = [] { return UserData::lGuildBoardChatData->Datas.size() == 1; },
         .told = {},
         .refused = "message 29001",
         .prepare =
             [](Account& account) {
               // Puts one line on the server's board beforehand, so that the reply has something
               // to bring and the client's list can be checked for exactly one entry.
               const auto line = Make<UserChatData>();
               line->nChatSN = 1;
               // The guild's room is filed under 100000 plus its number, here 100005. The record
               // has to be made before the next line reaches through it to set Datas.
               account.chatRooms[100000 + mine] = Make<UserChatDatas>();
               account.chatRooms[100000 + mine]->Datas = {line};
             }},
        {.name = "the ranking of guilds at war",
         .request = CI_GuildRanking,
         .send = [] { Net::SendPacket_GuildRanking(9); },
         .fields = Body(9),
         .applied = [] { return UserData::lGuildPVPRankingData->Datas.size() == 9; },
         .told = "guild 816 []",
         .refused = {}},
        {.name = "players to invite",
         .request = CI_RecommendGuildFriend,
         .send = [] { Net::SendPacket_GuildRecommendFriend(); },
         .fields = {},
         .applied = [] { return UserData::dRecommendGuildFriends->Datas.Count() == 6; },
         .told = "guild 817 []",
         .refused = "guild 817 []"},
    });

// Follows the flag that says the guild is out of date through six calls, of which only three may
// reach the server. A call returns true when it decides to ask, which is not the same as having
// sent anything.
TEST(GuildRequests, AskOnlyForWhatIsOld) {
  Harness game;
  UserData::ClearUserKey();
  // Marks the guild as out of date, which is what lets an unforced call go ahead.
  UserData::m_SendMyGuildUpdateFlag = true;
  EXPECT_TRUE(Net::SendPacket_MyGuildInfo(false));
  EXPECT_TRUE(UserData::m_SendMyGuildUpdateFlag) << "it could not leave: there is no connection";
  EXPECT_EQ(UserData::m_SendMyGuildUpdateTime, 0);

  // Only from here on can a packet leave. The manager must exist before Instance() is given the
  // server's port below.
  Object* const manager = Object::Create("NetworkManager");
  manager->Add<NetworkManager>();
  Account account;
  PacketServer server(account);
  NetworkManager::Instance()->SetAddressInfo("127.0.0.1", server.Port());
  // The flag is still raised from the failed attempt, so the same unforced call asks again, this
  // time with a connection.
  EXPECT_TRUE(Net::SendPacket_MyGuildInfo(false));
  game.Run(0.2f);
  EXPECT_FALSE(UserData::m_SendMyGuildUpdateFlag);
  // With the flag lowered, both unforced calls decline. They share the one flag, so a reply to
  // either kind of request spares the other.
  EXPECT_FALSE(Net::SendPacket_MyGuildInfo(false));
  EXPECT_FALSE(Net::SendPacket_UpdateGuildInfo(0));
  // Raising the flag by hand is enough to let CI_GuildUpdateData out.
  UserData::m_SendMyGuildUpdateFlag = true;
  EXPECT_TRUE(Net::SendPacket_UpdateGuildInfo(0));
  game.Run(0.2f);
  // Passing true forces the request: the flag has not been raised again since the last one.
  EXPECT_TRUE(Net::SendPacket_MyGuildInfo(true));
  game.Run(0.2f);
  // The exact list also proves what was not sent: neither the attempt without a connection nor the
  // two declined calls show up, even late.
  EXPECT_THAT(server.TakeRequests(), testing::ElementsAre(CI_MyGuildInfo, CI_GuildUpdateData, CI_MyGuildInfo));
  // The manager goes while the server and account it talks to still exist; both end with this
  // scope.
  Object::DestroyNow(manager);
}

// Checks that the queue shows one popup at a time in the order queued, survives an interrupted
// opening and is not upset by repeated calls.
TEST(GuildRequests, PopupsComeOneAfterTheOther) {
  ScreenHarness game;
  // Any two popups serve, since the queue opens them by the name in sPopupName.
  const std::string first = "KxGamePopup_Language", second = "KxGamePopup_Push";
  for (const std::string& name : {first, second}) {
    const auto popup = Make<PopupData>();
    popup->sPopupName = name;
    PopupQueues::m_lGuildPopupDatas->SetData(popup);
  }
  // Starts opening the first popup. Closing everything before the game has rested cuts that short,
  // and the entry must stay queued: the loop below still expects it first.
  Net::GuildPopupList();
  game.Stack().CloseAllPopUp();  // overtakes the opening
  game.Rest();
  Net::GuildPopupList();
  Net::GuildPopupList();  // by another refresh
  for (const std::string& name : {first, second}) {
    game.Rest();
    // The first round depends on the calls above, but nothing calls GuildPopupList again before
    // the second. Closing one popup must therefore bring up the next by itself.
    EXPECT_TRUE(game.Stack().IsSceneActive(name));
    // Exactly one popup, although the list was asked for twice in a row.
    EXPECT_EQ(game.Stack().GetPopUpCount(), 1);
    game.Stack().CheckSceneClose(name);
  }
  // Lets the last closing finish before the queue is checked for leftovers.
  game.Rest();
  EXPECT_TRUE(PopupQueues::m_lGuildPopupDatas->Datas.empty());
}
}  // namespace GuildCases
