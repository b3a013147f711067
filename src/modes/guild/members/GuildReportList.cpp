/*
 * Builds the rows of a player list and acts on the buttons of its cards. MakeItemList turns the
 * guild's records into listShowData according to itemListType and reports the number of rows;
 * ShowCard then binds a card to a row by its index. Clicks come back to OnClickBtn, which sends a
 * request at once or goes through AskToRemove or Invite, where limits are checked first. The rows
 * hold records of their own, copied from the session's data.
 */
#include "modes/guild/members/GuildReportList.h"

#include <algorithm>

#include "core/Helpers.h"
#include "data/general/DataMain_Config.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "modes/guild/GuildRules.h"
#include "modes/guild/GuildText.h"
#include "net/records/Account.h"
#include "net/records/Guild.h"
#include "net/requests/Friend.h"
#include "net/requests/Guild.h"
#include "net/requests/Requests.h"
#include "net/session/Calendar.h"
#include "net/session/UserData.h"
#include "net/wire/NetworkManager.h"
#include "net/wire/PacketProtocol.h"
#include "ui/overlays/Confirm.h"
#include "ui/overlays/Dialogs.h"

using NetworkModule::UserData;
using UtilFunction::GetRemainTime, UtilFunction::GetRemainTimeNumberStr, UtilFunction::PlainText;

REGISTER_COMPONENT(GuildReportList);

namespace {
// Turns a recommended player into the record type that the rows use. The guild number is not
// copied; AddInvitations calls this only for players whose GuildSN is 0.
Ptr<FriendData> AsStranger(const OtherUserData& player) {
  constexpr auto unrelated = static_cast<_tagFRIENDSTATUS>(3);
  const auto stranger = Make<FriendData>();
  stranger->FriendCSN = player.CSN;
  stranger->Status = unrelated;
  stranger->PlayerExp = player.PlayerExp;
  stranger->DefenderHeroID = player.DefenderHeroID;
  stranger->Name = player.Name;
  stranger->LoginDate = player.LoginDate;
  stranger->ArenaPoint = player.ArenaPoint;
  stranger->GuildCoolTime = player.GuildCoolTime;
  return stranger;
}

// One button serves four cases: leaving the guild, refusing a request, withdrawing an invitation
// and removing a member. Status and identity decide which question is asked, while the request
// sent is the same for all.
void AskToRemove(const Ptr<FriendData>& player) {
  const bool isMe = player->FriendCSN == UserData::sCharacterData->CSN;
  const bool isWaiting = player->Status == _tagFRIENDSTATUS::INVITED || player->Status == _tagFRIENDSTATUS::WAIT;
  // Only the removal of another accepted member is held to the limit. With a limit of 3, a
  // GuildDeportCount of 3 already stops it, whereas leaving or refusing is still possible.
  if (!isMe && player->Status == _tagFRIENDSTATUS::ACCEPTED &&
      UserData::sGuildData->GuildDeportCount >= DataMain_Config::GetConfigInt("c_guild_manager_kickout_limit"))
    return Dialogs::ShowMessage(GuildText::noMoreRemovals);
  // The lambda shares ownership of the record, so the answer still applies to this player if the
  // list is rebuilt while the question is open.
  Dialogs::Confirm(isMe ? ResManagerMessage::GetMsg(GuildText::askLeave)
                        : ResManagerMessage::GetMsg(isWaiting ? GuildText::askRefuse : GuildText::askRemove,
                                                    PlainText(player->Name)),
                   [player] { Net::SendPacket_ExileGuild(player->GuildSN, player->FriendCSN); });
}

// Each check that fails shows its own message and ends the attempt, so the request goes out only
// when none of them objects.
void Invite(const FriendData& player) {
  if (const std::int64_t wait = GetRemainTime(player.GuildCoolTime); wait > 0)
    return Dialogs::ShowMessage(ResManagerMessage::GetMsg(GuildText::playerMustWait) + "\n" +
                                ResManagerMessage::GetMsg(GuildText::waitFor, GetRemainTimeNumberStr(wait)));
  if (GuildRules::JoinRequests() >= DataMain_Config::GetConfigInt("c_guild_send_invitation_limit"))
    return Dialogs::ShowMessage(GuildText::tooManyWaiting);
  // Only accepted members fill places here: with a capacity of 30, 29 members and 5 open
  // invitations, another invitation still passes this check.
  if (UserData::sGuildData->GetGuildMemberCount(_tagFRIENDSTATUS::ACCEPTED) >= GuildRules::Capacity())
    return Dialogs::ShowMessage(GuildText::guildFull);
  Net::SendPacket_InviteGuild(player.FriendCSN, player.Name);
}
}  // namespace

void GuildReportList::Describe(Fields& f) {
  CardList::Describe(f);
  FIELDS(f, itemListType);
}

std::int32_t GuildReportList::MakeItemList() { return MakeItemList(UserData::sGuildData); }

// Rebuilds all rows from the given guild, which may be another than the player's own. An
// itemListType not tested below gives an empty list.
std::int32_t GuildReportList::MakeItemList(const Ptr<GuildData>& guild) {
  using enum eFriendList;
  listShowData.clear();
  if (itemListType == GuildFind) AddInvitations(*guild);
  if (itemListType == GuildReceive) AddMembers(*guild, _tagFRIENDSTATUS::INVITED, itemListType);
  if (itemListType == GuildMemberList || itemListType == GuildAuthority || itemListType == GuildInfo) {
    AddMembers(*guild, _tagFRIENDSTATUS::ACCEPTED, itemListType);
    // Largest value first, by contribution in the member list and by authority in the other two.
    // Being stable, the sort keeps equals in the order of dMemberDatas: scores 30, 50, 30 become
    // 50, then the two 30s as they stood.
    std::ranges::stable_sort(listShowData, std::greater(), [this](const SlotShowData& row) {
      return itemListType == GuildMemberList ? row.friendData->ContributionScore
                                             : static_cast<std::int32_t>(row.friendData->Authority);
    });
  }
  return ShowRows(listShowData.size());
}

bool GuildReportList::ShowCard(Object* card, std::int32_t index) {
  return Bind<SlotGuildReportCard>(card, listShowData, index, OnClickBtn);
}

// Asks for recommendations only while there are none; those already received are used again.
void GuildReportList::OnFirstFrame() {
  // The page may have been opened by an answer a moment ago: the request waits its turn.
  if (itemListType == eFriendList::GuildFind && UserData::dRecommendGuildFriends->Datas.Empty())
    Net::SendPacketInTurn(Net::Request(PacketProtocol::CI_RecommendGuildFriend));
}

// Changes the record it is given, so callers must pass one that belongs to the list: AddMembers
// passes a clone and AddInvitations a record made by AsStranger.
void GuildReportList::AddPlayer(const Ptr<FriendData>& player, eFriendList kind) {
  player->DefenderHeroHSN = player->DefenderHeroCostume = 0;  // lists show the plain portrait
  player->FindBaseData();
  listShowData.push_back({player, kind, {}, {}, false});
}

void GuildReportList::AddText(std::string heading, std::string remark, bool hasRefresh) {
  listShowData.push_back({{}, eFriendList::NoticeDesc, std::move(heading), std::move(remark), hasRefresh});
}

void GuildReportList::AddMembers(const GuildData& guild, _tagFRIENDSTATUS status, eFriendList kind) {
  for (const auto& [csn, member] : guild.dMemberDatas->Datas)
    if (member->Status == status) AddPlayer(member->Clone(), kind);
}

// Lays out two sections, each a heading with its count followed by the players. An empty section
// keeps its heading and gets a remark in place of players.
void GuildReportList::AddInvitations(const GuildData& guild) {
  const std::int32_t invited = guild.GetGuildMemberCount(_tagFRIENDSTATUS::WAIT);
  AddText(ResManagerMessage::GetMsg(GuildText::invited, invited,
                                    DataMain_Config::GetConfigInt("c_guild_send_invitation_limit")),
          {});
  AddMembers(guild, _tagFRIENDSTATUS::WAIT, eFriendList::GuildWait);
  if (invited == 0) AddText({}, ResManagerMessage::GetMsg(GuildText::nobodyInvited));

  std::vector<Ptr<FriendData>> free;
  // The recommendations may be older than the guild's own records: leave out players who have a
  // guild by now and those this guild already lists, such as the invited ones shown above.
  for (const auto& [csn, player] : UserData::dRecommendGuildFriends->Datas)
    if (player->GuildSN == 0 && !guild.GetGuildMemberData(player->CSN)) free.push_back(AsStranger(*player));
  AddText(ResManagerMessage::GetMsg(GuildText::recommended, free.size()), {}, true);
  for (const Ptr<FriendData>& player : free) AddPlayer(player, eFriendList::GuildFind);
  if (free.empty()) AddText({}, ResManagerMessage::GetMsg(GuildText::nobodyRecommended));
}

void GuildReportList::OnClickBtn(const SlotShowData& row, SlotGuildReportCard::_tagBtnClickType what) {
  using enum SlotGuildReportCard::_tagBtnClickType;
  switch (what) {
    case SlotCard:
    case info: return Net::SendPacket_OtherUserDetailInfo(row.friendData->FriendCSN, row.friendData->Name);
    case Accept: return Net::SendPacket_AcceptJoinGuild(row.friendData->GuildSN, row.friendData->FriendCSN);
    case Delete: return AskToRemove(row.friendData);
    case InviteGuild: return Invite(*row.friendData);
    // This button sits on a heading, whose friendData is empty, so the row must not be read here.
    case NoticeRefresh: return Net::SendPacket_GuildRecommendFriend();
  }
}
