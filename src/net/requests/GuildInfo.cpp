/*
 * Requests about the guild go out here, and their answers are taken into the shared records of
 * UserData. The main path is the answer with the player's own guild: it branches on whether there
 * is a guild, fills the records in the order of the packet, and then either tells the screens by
 * an event or opens one, depending on whether a tap was waiting. Popups found on the way are
 * queued first and shown together at the end, because opening a screen closes the popups that are
 * up. Handlers are tied to their packets through a static Family object.
 */
#include <algorithm>

#include "core/JsonHelper.h"
#include "core/log/Trace.h"
#include "core/settings/UserPrefs.h"
#include "data/guild/DataGuild_Guild_Level.h"
#include "engine/base/Format.h"
#include "net/records/Account.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/records/GuildWar.h"
#include "net/records/Inventory.h"
#include "net/records/Popups.h"
#include "net/records/Ranking.h"
#include "net/records/RewardShowData.h"
#include "net/requests/Guild.h"
#include "net/requests/GuildShared.h"
#include "net/requests/PopupQueue.h"
#include "net/requests/QuestCount.h"
#include "net/requests/Reward.h"
#include "net/session/Calendar.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/Screens.h"

using namespace Net;
using namespace PacketProtocol;
using NetworkModule::UserData;

// --- Requests

void Net::SendPacket_FindGuild(const std::string& sGuildName) { Send(CI_FindGuild, sGuildName); }
void Net::SendPacket_GuildRecommend() { Send(CI_RecommendGuild); }
void Net::SendPacket_FilterRecommondGuild(std::int32_t nMinMemberCount, std::int32_t nGuildLevel,
                                          std::int32_t nJoinType) {
  // The screen's choice 2 stands for either way of joining and goes out as 99; other values pass
  // unchanged. The level isn't sent as such but as the experience that the table gives for it.
  constexpr std::int32_t eitherOnScreen = 2, either = 99;
  Send(CI_Filter_RecommendGuild, nMinMemberCount, DataGuild_Guild_Level::Instance()->GetGuildExpByLevel(nGuildLevel),
       nJoinType == eitherOnScreen ? either : nJoinType);
}
void Net::SendPacket_GuildInfo(std::int32_t nGuildSN, std::int32_t nOpenType) {
  Send(CI_GuildInfo, nGuildSN, nOpenType);
}
void Net::SendPacket_GuildSendChat(std::int32_t nGuildSN, std::int32_t nLastChatSN, const UserChatData& sChatData) {
  Send(CI_GuildSendChat, nGuildSN, nLastChatSN, sChatData);
}
void Net::SendPacket_GuildGetChat(std::int32_t nGuildSN, std::int32_t nLastChatSN, std::uint8_t bPrevChat) {
  Send(CI_GuildGetChat, nGuildSN, nLastChatSN, bPrevChat);
}
/// Its page may have been opened by an answer a moment ago: the request waits its turn.
void Net::SendPacket_GuildRanking(std::int32_t nType) { SendPacketInTurn(Request(CI_GuildRanking, nType)); }
void Net::SendPacket_GuildRecommendFriend() { Send(CI_RecommendGuildFriend); }

// --- Popups of the guild

namespace {
PopupDatas& Waiting() { return *PopupQueues::m_lGuildPopupDatas; }
// Nothing is shown yet: the popup waits in the guild's queue until GuildPopupList runs, so a
// caller that queues must see to it that this follows.
void Queue(const std::string& name, Value data = {}) {
  const auto popup = Make<PopupData>();
  popup->sPopupName = name;
  popup->parms = std::move(data);
  Waiting().SetData(popup);
}
}  // namespace

void Net::GuildPopupList() { ShowQueue(PopupQueues::m_lGuildPopupDatas); }

namespace {
/// Whether the two guilds are each other's opponents in the war that both records tell of.
bool IsAtWar(const GuildPVPGuildData& mine, const GuildPVPGuildData& other) {
  // The test for a number above 0 keeps out empty records, since two records full of zeros would
  // otherwise match each other. The war is checked from the other side as well, by guild and by
  // key, so a record left from an earlier war doesn't pass.
  return mine.nOtherGuildSN > 0 && other.nOtherGuildSN == mine.nGuildSN && other.nOtherGuildWarKey == mine.nGuildWarKey;
}
}  // namespace

// Taking the popup also marks it as shown for this war, so the caller has to show or queue what
// comes back, or the player misses it. An empty name means that nothing is due.
WarPopup Net::TakeWarPopup() {
  const Ptr<GuildPVPGuildData>&mine = UserData::sMyGuildPVPGuildData, &other = UserData::sOtherGuildPVPGuildData;
  if (!IsAtWar(*mine, *other)) return {};
  // The key of the current war replaces the last one in memory, and the old one tells whether this
  // war is new. With 41 remembered and war 42 running, the first call stores and saves 42 and
  // gives true; the next finds 42 and gives false without saving again.
  const auto isDue = [&mine](std::int32_t& lastKey, const std::string& setting) {
    if (std::exchange(lastKey, mine->nGuildWarKey) == mine->nGuildWarKey) return false;
    UtilFunction::SaveLocalValue(setting, std::to_string(lastKey));
    return true;
  };
  PreLocalStatus::SelectStageInfo& shown = PreLocalStatus::g_SelectStageInfo;
  std::int32_t remaining = 0;
  switch (UtilFunction::GetGuildPVPStatus(*mine, *UserData::sMyGuildPVPMatchData, remaining)) {
    // The three phases share one remembered key, so a player who first looks in during the battle
    // still gets the popup of the start, and doesn't get it again in a later phase.
    case READY:
    case WAR_SETTING:
    case WAR:
      if (!isDue(shown.nLastGuildPVPMatchStartPopupKey,
                 GameUserData::Setting::UserPrefs_LastGuildPVPMatchStartPopupKey))
        return {};
      return {"KxGamePopup_GuildPVP_Match", {}};
    case WAIT:
    case WAR_CALCULATE_WAIT:
      if (!isDue(shown.nLastGuildPVPEndGamePopupKey, GameUserData::Setting::UserPrefs_LastGuildPVPEndGamePopupKey))
        return {};
      // Both guilds' records go along with an empty third value, the same shape that the answer
      // with a war's result gives to this popup.
      return {"KxGamePopup_GuildPVP_End", Value::List{mine, other, {}}};
    default: return {};
  }
}

// --- The player's own guild

namespace {
constexpr const char *homeScreen = "KxGameScreen02", *guildLobby = "KxGameScreen_Guild_Lobby",
                     *reportScreen = "KxGameScreen_Guild_Report";

/// Above the home screen, and in the place of all others.
void OpenFrom(const std::string& current, const char* screen) {
  Screens::CloseAllPopUp();
  if (current == homeScreen)
    Screens::AddScreen(screen);
  else
    Screens::Screen(screen);
}

// The member is looked up in the guild's record, so this must run after that has been decoded. A
// number of 0 or less means that there is nobody to tell of.
void TellAuthority(std::int32_t csn) {
  if (csn <= 0) return;
  const Ptr<FriendData> member = UserData::sGuildData->GetGuildMemberData(csn);
  if (!member) return;
  TellGuild(UserData::sCharacterData->GuildSN, _tagChatType::Guild_Authority, member->Name, member->FriendCSN,
            static_cast<std::int32_t>(member->Authority));
  // If it is the player whose authority is told, the right to decide on requests may have changed
  // with it, so they are counted again.
  if (csn == UserData::sCharacterData->CSN) CountJoinRequests();
}

void TakeAttendance(const Ptr<InventoryData>& reward) {
  // Without a serial number there is no reward in this answer, and neither the inventory nor the
  // quest is touched.
  if (reward->ISN <= 0) return;
  UserData::dInventoryDatas->AddData(reward, true);
  Queue("KxGamePopup_GetRune", ShowDataOf(reward));
  UserData::mMyGuildDonationShopDatas->Datas.Clear();
  CountQuest(_tagQUESTCATEGORY::GUILD_ATTENDANCE_TOTAL);
}

/// Weeks begin on Monday, the first on 1 January.
std::int32_t WeekOfYear(const DateTime& date) {
  // Day 0 is 1 January, and (DayOfWeek + 6) % 7 turns Sunday = 0 into Monday = 0. If the year
  // begins on a Wednesday, the shift is 2: Sunday 5 January is day 4 and gives 6 / 7 + 1 = 1,
  // Monday 6 January gives 7 / 7 + 1 = 2.
  const DateTime newYear(date.Year(), 1, 1);
  const auto day = static_cast<std::int32_t>((date.Midnight().seconds - newYear.seconds) / 86400);
  return (day + (newYear.DayOfWeek() + 6) % 7) / 7 + 1;
}

/// At the weekend, once.
void QueueDungeonResult() {
  constexpr const char* setting = "UserPrefs_Lobby_Guild_DungeonResult";
  // The day is taken from the season's clock, with the region's offset, and not from the clock of
  // the device.
  const DateTime date = UtilFunction::GetNowGmTimeAddHour(0, UtilFunction::GetResionSeasonInitOffSetTime());
  const int day = date.DayOfWeek();
  if (day != 0 && day != 6) return;
  const std::int32_t week = WeekOfYear(date);
  // Within a year, a Saturday and the day after it have the same number, since weeks begin on
  // Monday. A popup queued on Saturday therefore isn't queued again on Sunday.
  if (GameUserData::UserPrefs::PreGetInt(setting) == week) return;
  GameUserData::UserPrefs::PreSetInt(setting, week);
  Queue("KxGamePopup_Guild_DungeonResult");
}

/// `isAwaited`: a tap is to lead there.
void TakeMyGuild(InPacket& iPacket, const std::string& current, bool isAwaited) {
  UserData::sGuildData->DecodeData(iPacket);
  // The reward lies right behind the guild in the packet, so it has to be read here, though it is
  // handed out further down.
  const Ptr<InventoryData> attendance = Read<InventoryData>(iPacket);
  // Where the lobby or the report is already open, an event is enough for it to show the new data;
  // opening the lobby again would take the player away from it.
  if (!isAwaited || Screens::IsSceneActive(guildLobby) || Screens::IsSceneActive(reportScreen))
    GuildEvent(IC_MyGuildInfo);
  else
    OpenFrom(current, guildLobby);
  CountJoinRequests();
  // The time of attendance comes from the player's own entry among the members, so the guild must
  // be decoded by now. Without an entry the old time stays.
  if (const Ptr<FriendData> me = UserData::sGuildData->GetGuildMemberData(UserData::sCharacterData->CSN))
    UserData::sIndicatorData->nGuildAttendanceTime = me->GuildAttendanceTime;
  iPacket(*UserData::mMyGuildDungeonDatas);
  iPacket(*UserData::sMyGuildPVPGuildData);
  iPacket(*UserData::sOtherGuildPVPGuildData);
  iPacket(*UserData::sMyGuildPVPMatchData);
  TellAuthority(iPacket.Decode4());  // what waits to be shown stays: it counts as told, and wouldn't come again
  TakeAttendance(attendance);
  QueueDungeonResult();
  const WarPopup war = TakeWarPopup();
  if (war.name) Queue(war.name, war.data);
  // Shown last, after the choice of screen above: OpenFrom closes all popups and would take these
  // with it.
  GuildPopupList();
}

void ShowCoolTime(std::int64_t remaining) {
  constexpr std::int32_t cannotJoin = 21902, waitFor = 21906;
  Trace("NetworkManager::OnClick_Lobby_Guild(), return GuildCoolTime");
  // Closing the message leads back to the home screen, so the player doesn't stay on a page that
  // needs a guild.
  Dialogs::ShowMessage(Format("{0}\n{1}", ResManagerMessage::GetMsg(cannotJoin),
                              ResManagerMessage::GetMsg(waitFor, UtilFunction::GetRemainTimeNumberStr(remaining))),
                       [] {
                         Screens::CloseAllPopUp();
                         Screens::Screen(homeScreen);
                       });
}

void TakeNoGuild(InPacket& iPacket, const std::string& current, bool isAwaited) {
  // A fresh record replaces the old guild, so its members and numbers don't linger after the
  // player has left it.
  UserData::sGuildData = Make<GuildData>();
  iPacket(*UserData::mRecommendGuildData);
  iPacket(*UserData::mJoinStatusGuildData);
  iPacket(*UserData::mInviteStatusGuildData);
  iPacket(*UserData::lGuildWorldRankingData);
  iPacket(*UserData::lGuildDungeonWorldRankingData);
  iPacket(*UserData::lGuildPVPRankingData);
  UserData::sIndicatorData->nGuildInvateCount = UserData::mInviteStatusGuildData->Datas.Count();
  // An open lobby counts like a tap: it belongs to a guild that the player no longer has, and must
  // be left even if nobody asked to go anywhere.
  if (!isAwaited && !Screens::IsSceneActive(guildLobby)) return;
  const std::int32_t coolTime = UserData::sCharacterData->GuildCoolTime;
  // A time below 1 means that no wait is set, and the clock isn't asked. Otherwise the wait is
  // over once the remaining time is no longer above 0.
  const std::int64_t remaining = coolTime < 1 ? 0 : UtilFunction::GetRemainTime(coolTime);
  if (remaining > 0)
    ShowCoolTime(remaining);
  else
    OpenFrom(current, "KxGameScreen_GuildJoin");
}

void OnResponseMyGuildInfo(InPacket& iPacket) {
  // The waiting tap is taken before the result is read, so a refusal uses it up too, and a later
  // answer doesn't lead the player off unexpectedly.
  const bool isAwaited = TakeWayToGuild();
  if (ReadGuildResult(iPacket) != 0) return;
  CharacterData& me = *UserData::sCharacterData;
  // The old number is kept long enough to see whether the guild has changed, since the chat's room
  // depends on it. The same number leaves the connection alone.
  const std::int32_t before = std::exchange(me.GuildSN, iPacket.Decode4());
  me.GuildCoolTime = iPacket.Decode4();
  if (me.GuildSN != before) ReconnectChat();
  // Both counts start from zero, and the branch below fills in its own: requests to join for a
  // player with a guild, invitations for one without.
  UserData::sIndicatorData->nGuildInvateCount = UserData::sIndicatorData->nGuildRequestJoinCount = 0;
  const RvSceneManager* stack = RvSceneManager::Instance();
  // Without a stack the name is empty. OpenFrom then takes it for a screen other than home and
  // replaces instead of adding.
  const std::string current = stack ? stack->GetCurrentSceneName() : "";
  if (me.GuildSN > 0)
    TakeMyGuild(iPacket, current, isAwaited);
  else
    TakeNoGuild(iPacket, current, isAwaited);
}

/// The report opens in any case, with what is known.
void OnResponseGuildUpdateData(InPacket& iPacket) {
  // The tab comes with a refusal as well; the data behind it is there on success alone.
  const std::int32_t result = iPacket.Decode4(), tab = iPacket.Decode4();
  if (result == 0) {
    UserData::sCharacterData->GuildCoolTime = iPacket.Decode4();
    UserData::sGuildData->DecodeData(iPacket);
    CountJoinRequests();
  }
  Screens::AddScreen(reportScreen, Value::List{tab}, [] { GuildEvent(IC_MyGuildInfo); });
}

// --- Other guilds and players

void OnResponseFindGuild(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  const Ptr<GuildData> guild = Read<GuildData>(iPacket);
  // The guild found takes the place of the recommended ones, as a list of one, so screens can show
  // both from the same record.
  UserData::mRecommendGuildData->Datas.Clear();
  UserData::mRecommendGuildData->SetData(guild);
  GuildEvent(IC_FindGuild);
}

// Two answers share this layout and differ in the event that they raise, which is why the event is
// a template argument.
template <EINTERCLIENT answer>
void OnResponseRecommendGuild(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  UserData::mRecommendGuildData->DecodeData(iPacket);
  GuildEvent(answer);
}

void OnResponseGuildInfo(InPacket& iPacket) {
  // The type decides the popup and also the shape of its data: the dungeon's report gets a list
  // with the guild and a 0, the other gets the guild itself.
  constexpr std::int32_t asDungeonReport = 6;
  if (ReadResult(iPacket) != 0) return;
  const std::int32_t openType = iPacket.Decode4();
  const Ptr<GuildData> guild = Read<GuildData>(iPacket);
  if (openType == asDungeonReport)
    Screens::PopUp("KxGamePopup_Guild_DungeonReport", Value::List{guild, 0});
  else
    Screens::PopUp("KxGamePopup_Guild_Info", guild);
}

void OnResponseGuildSendChat(InPacket& iPacket) {
  if (ReadResult(iPacket) == 0) UserData::lGuildBoardChatData->AddDatas(Read<UserChatDatas>(iPacket));
}
void OnResponseGuildGetChat(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  UserData::lGuildBoardChatData->AddDatas(Read<UserChatDatas>(iPacket));
  iPacket.Decode4();  // not needed
  iPacket.Decode1();
  iPacket.Decode1();
}

void OnResponseGuildRanking(InPacket& iPacket) {
  // The number says which ranking follows. An unknown one leaves the rest of the packet unread and
  // the lists as they were, but the event still goes out.
  switch (iPacket.Decode4()) {
    case 7: UserData::lGuildWorldRankingData->DecodeData(iPacket); break;
    case 8: UserData::lGuildDungeonWorldRankingData->DecodeData(iPacket); break;
    case 9: UserData::lGuildPVPRankingData->DecodeData(iPacket); break;
    default: break;
  }
  GuildEvent(IC_GuildRanking);
}

void OnRecommendGuildFriend(InPacket& iPacket) {
  // Cleared before the result is known: a refusal leaves an empty list and shows no message, and
  // the screen is told either way.
  UserData::dRecommendGuildFriends->Datas.Clear();
  if (iPacket.Decode4() == 0) UserData::dRecommendGuildFriends->DecodeData(iPacket);
  GuildEvent(IC_RecommendGuildFriend);
}

void InitPacket_GuildInfo() {
  AddPacketHandlers({{IC_FindGuild, OnResponseFindGuild},
                     {IC_RecommendGuild, OnResponseRecommendGuild<IC_RecommendGuild>},
                     {IC_Filter_RecommendGuild, OnResponseRecommendGuild<IC_Filter_RecommendGuild>},
                     {IC_GuildInfo, OnResponseGuildInfo},
                     {IC_MyGuildInfo, OnResponseMyGuildInfo},
                     {IC_GuildSendChat, OnResponseGuildSendChat},
                     {IC_GuildGetChat, OnResponseGuildGetChat},
                     {IC_GuildRanking, OnResponseGuildRanking},
                     {IC_RecommendGuildFriend, OnRecommendGuildFriend},
                     {IC_GuildUpdateData, OnResponseGuildUpdateData}});
}
// Constructed as the program starts, this object hands the function over to Family; without it
// none of the handlers above would be tied to a packet.
const Family guildInfoFamily(Family::Guild, InitPacket_GuildInfo);
}  // namespace
