#pragma once

#include <cstdint>
#include <string>

#include "net/records/Chat.h"
#include "net/requests/Requests.h"

/// What the answers about the guild share.
namespace Net {
/// The guild is asked for anew at the next chance after a refusal.
std::int32_t ReadGuildResult(InPacket& iPacket);
/// Where the refusal says that the guild has changed, it is asked for at once, behind the message.
std::int32_t ReadMemberResult(InPacket& iPacket);
void ShowMemberRefusal(std::int32_t result);

void GuildEvent(PacketProtocol::EINTERCLIENT answer, const Value::List& listParams = {});

/// Asks for the player's guild anew where no tap has: the answer leads to no other screen.
void RefreshMyGuild();
/// Whether a tap waits to be led to the guild; once.
bool TakeWayToGuild();

/// The requests to join that wait for the player, if it is up to the player to decide.
void CountJoinRequests();

/// The guild's chat, through which other members' games learn of changes. Without it they learn later.
std::int32_t ChatRoomOf(std::int32_t guildSN);
void TellGuild(std::int32_t guildSN, _tagChatType what, const std::string& name, std::int32_t csn,
               std::int32_t param = 0);
void TellGuildOfChange(std::int32_t guildSN);
void TellPlayer(const std::string& name, std::int32_t param = 0, std::int32_t guildSN = 0);
void ReconnectChat();  // it logs in again, with the new guild's room

/// The popups that a war of the guild is due, each once for every war.
struct WarPopup {
  const char* name = nullptr;  // none is due
  Value data;
};
WarPopup TakeWarPopup();

/// Leads into a battle without a helper. Nothing of it drops crystals or action points.
void BeginGuildBattle(std::int32_t stage, std::int32_t dungeonSN);
}  // namespace Net
