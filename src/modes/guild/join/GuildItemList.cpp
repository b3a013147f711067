/*
 * Turns the guild data held in the session into one flat list of rows, picked by itemListType, and
 * turns a press on a card into a request to the server. MakeItemList starts from an empty list,
 * fills it through one of the Add methods and gives its size to ShowRows; ShowCard then binds a
 * card to a row by its index. The list is a snapshot, so it has to be made again before newer
 * session data shows.
 */
#include "modes/guild/join/GuildItemList.h"

#include "data/general/DataMain_Config.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Value.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "modes/guild/GuildRules.h"
#include "modes/guild/GuildText.h"
#include "net/records/Account.h"
#include "net/records/Guild.h"
#include "net/records/Ranking.h"
#include "net/requests/Guild.h"
#include "net/session/UserData.h"
#include "net/wire/NetworkManager.h"
#include "ui/overlays/Dialogs.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(GuildItemList);

void GuildItemList::Describe(Fields& f) {
  CardList::Describe(f);
  FIELDS(f, itemListType);
}

std::int32_t GuildItemList::MakeItemList() {
  using enum eFriendList;
  listShowData.clear();
  switch (itemListType) {
    case RecommendStatus: AddGuilds(*UserData::mRecommendGuildData, RecommendStatus); break;
    case JoinStatus: AddRequests(); break;
    case WorldRanking: AddRanking(*UserData::lGuildWorldRankingData, byGuildScore); break;
    case DungeunRanking: AddRanking(*UserData::lGuildDungeonWorldRankingData, byDungeon); break;
    case PvpRanking: AddRanking(*UserData::lGuildPVPRankingData, byWar); break;
    default: break;
  }
  return ShowRows(listShowData.size());
}

bool GuildItemList::ShowCard(Object* card, std::int32_t index) {
  return Bind<SlotGuildCard>(card, listShowData, index, OnClickBtn);
}

void GuildItemList::AddGuilds(const GuildDatas& guilds, eFriendList kind) {
  // Each row gets its own clone, so a later change to the session's record doesn't alter a row
  // that is already listed.
  for (const auto& [serial, guild] : guilds.Datas) listShowData.push_back({guild->Clone(), kind, {}, {}, 0});
}

void GuildItemList::AddText(std::string heading, std::string remark) {
  // Text rows carry no guild, and their kind NoticeDesc sets them apart from cards.
  listShowData.push_back({{}, eFriendList::NoticeDesc, std::move(heading), std::move(remark), 0});
}

// Lists invitations first, then the player's own requests, each under a heading with its count. An
// empty section gets a remark in place of cards: 2 invitations and no requests make 1 + 2 + 1 + 1
// = 5 rows.
void GuildItemList::AddRequests() {
  const GuildDatas &inviting = *UserData::mInviteStatusGuildData, &asked = *UserData::mJoinStatusGuildData;
  AddText(ResManagerMessage::GetMsg(GuildText::invitations, inviting.Datas.Count()), {});
  AddGuilds(inviting, eFriendList::InviteStatus);
  if (inviting.Datas.Empty()) AddText({}, ResManagerMessage::GetMsg(GuildText::noInvitation));
  AddText(ResManagerMessage::GetMsg(GuildText::requests, asked.Datas.Count(),
                                    DataMain_Config::GetConfigInt("c_user_send_invitation_limit")),
          {});
  AddGuilds(asked, eFriendList::JoinStatus);
  if (asked.Datas.Empty()) AddText({}, ResManagerMessage::GetMsg(GuildText::noRequest));
}

void GuildItemList::AddRanking(const RankingDatas& ranking, RankingType type) {
  // With no ranking held the loop below adds nothing, so the rows appear only when the list is
  // made again after the data has come.
  if (!isMakeLists && ranking.Datas.empty()) Net::SendPacket_GuildRanking(static_cast<std::int32_t>(type));
  for (const Ptr<RankingData>& row : ranking.Datas) {
    // A ranking row isn't a guild record, so a partial one is built for the card. Fields not set
    // here, JoinType among them, keep their defaults.
    const auto guild = Make<GuildData>();
    guild->GuildSN = row->nGuildSN;
    guild->GuildName = row->sGuildName;
    // The ranking record has player-like fields that carry guild values here: the hero index is
    // the emblem, the friend count the members.
    guild->EmblemType = row->nHeroIndex;
    guild->GuildMemberCount = row->nFriendCnt;
    guild->GuildScore = row->nScore;
    guild->GuildExp = row->nPlayerExp;
    listShowData.push_back({guild, itemListType, {}, {}, row->nRanking});
  }
}

// Needs a row with a guild, since the record is dereferenced before the kind of press is looked
// at.
void GuildItemList::OnClickBtn(const SlotGuildCard::SlotShowData& row, SlotGuildCard::_tagBtnClickType what) {
  using enum SlotGuildCard::_tagBtnClickType;
  const GuildData& guild = *row.guildData;
  switch (what) {
    case SlotCard:
    case info: return Net::SendPacket_GuildInfo(guild.GuildSN, GuildRules::ShowInfo);
    case DungeunRank: return Net::SendPacket_GuildInfo(guild.GuildSN, GuildRules::ShowDungeonReport);
    // Withdrawing a request and declining an invitation send the same packet, with the player's
    // own CSN as the one to remove.
    case WaitCancel:
    case InviteCancel: return Net::SendPacket_ExileGuild(guild.GuildSN, UserData::sCharacterData->CSN);
    case InviteOk: return Net::SendPacket_AcceptInviteGuild(guild.GuildSN);
    case Join:
      // The limit applies only to guilds that aren't open to all. With a limit of 5, a player with
      // 5 requests waiting gets the message instead of a sixth request.
      if (guild.JoinType != GuildRules::OpenToAll && UserData::mJoinStatusGuildData->Datas.Count() >=
                                                         DataMain_Config::GetConfigInt("c_user_send_invitation_limit"))
        return Dialogs::ShowMessage(GuildText::tooManyRequests);
      return GuildRules::Join(guild);
  }
}
