#pragma once

#include <cstdint>
#include <string>

struct UserChatData;

/// The guild: who is in it, what others see of it, and the lists of other guilds. Its dungeon and donations are in
/// GuildDungeon.h, its wars in GuildWar.h.
namespace Net {
// --- Members
void SendPacket_CreateGuild(const std::string& sGuildName, const std::string& sGuildMessage, std::int32_t nLanguage,
                            std::int32_t nJoinType, std::int32_t nEmblemType);
void SendPacket_JoinGuild(std::int32_t nGuildSN);
void SendPacket_AcceptJoinGuild(std::int32_t nGuildSN, std::int32_t nAcceptCSN);
void SendPacket_InviteGuild(std::int32_t nFriendSN, const std::string& sFriendName);
void SendPacket_AcceptInviteGuild(std::int32_t nGuildSN);
/// Also takes back a request to join or an invitation.
void SendPacket_ExileGuild(std::int32_t nGuildSN, std::int32_t nExileCSN);
void SendPacket_ChangeGuildInfo(std::int32_t nGuildSN, const std::string& sGuildMessage, std::int32_t nJoinType,
                                std::int32_t nEmblemType, const std::string& sGuildNotice);
void SendPacket_GuildBreak(std::int32_t nGuildSN);
void SendPacket_GuildAuthority(std::int32_t nGuildSN, std::int32_t nAuthority, std::int32_t nFriendSN);
void SendPacket_GuildJoinAllCancel(std::int32_t nGuildSN, std::int32_t nStatus);
inline void SendPacket_AllCancelGuild() {}  // uncalled; the server has no such request

// --- The player's own guild: opens its lobby, the search for one, or the report. False: not asked, since what is known
// is fresh enough
bool SendPacket_MyGuildInfo(bool bIgnoreTime);
bool SendPacket_UpdateGuildInfo(std::int32_t nSelectTab);
/// The message says that the guild on this device is out of date.
bool Check_SendPacket_GuildSync(std::int32_t nErrorCode);
/// Shows what the last refresh has brought, one popup after the other.
void GuildPopupList();

// --- Other guilds and players
void SendPacket_FindGuild(const std::string& sGuildName);
void SendPacket_GuildRecommend();
void SendPacket_FilterRecommondGuild(std::int32_t nMinMemberCount, std::int32_t nGuildLevel, std::int32_t nJoinType);
void SendPacket_GuildInfo(std::int32_t nGuildSN, std::int32_t nOpenType);
void SendPacket_GuildSendChat(std::int32_t nGuildSN, std::int32_t nLastChatSN, const UserChatData& sChatData);
void SendPacket_GuildGetChat(std::int32_t nGuildSN, std::int32_t nLastChatSN, std::uint8_t bPrevChat);
void SendPacket_GuildRanking(std::int32_t nType);
void SendPacket_GuildRecommendFriend();
}  // namespace Net
