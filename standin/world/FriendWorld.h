#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Value.h"

class Account;
struct UserChatData;

/// The made-up players as friends, writers of mail and company in the chat.
namespace World {
/// Those who can be found and asked.
std::vector<std::int32_t> Acquaintances();
/// The sample player has friends, requests and mail, unless he was set up with some of his own.
void MeetFriends(Account& account);
/// Requests are accepted after a while; points of earlier days are returned by mail, and can be sent anew.
void LetFriendsAnswer(Account& account);
/// What somebody says to a line of the player; mostly nothing.
Ptr<UserChatData> ReplyInChat(const Account& account, const UserChatData& line);
}  // namespace World
