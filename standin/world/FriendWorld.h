#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Value.h"

class Account;
struct UserChatData;
struct UserChatDatas;

/// The made-up players as friends, writers of mail and company in the chat.
namespace World {
struct Somebody {
  std::int32_t csn = 0;
  std::string name;
};
/// Those who lend their heroes to everybody.
const std::vector<Somebody>& Lenders();
/// Those who are proposed as friends.
std::vector<std::int32_t> Acquaintances();
/// Whom the player can meet by that name, in capitals or not. Refuses one that nobody has.
Somebody FindPlayer(const Account& account, std::string_view name);
/// A name belongs to one player only.
void RefuseTakenName(const Account& account, std::string_view name);
/// What friends and strangers are called wherever he meets them.
std::string PlayerName(const Account& account, std::int32_t csn);
/// The sample player has friends, requests and mail, unless he was set up with some of his own.
void MeetFriends(Account& account);
/// Requests are accepted after a while; points of earlier days are returned by mail, and can be sent anew.
void LetFriendsAnswer(Account& account);
/// Whoever the player has written to writes back.
void AnswerMail(Account& account, const Somebody& writer);
/// The number of the next line in a chat room.
std::int32_t NextLineOf(const UserChatDatas& room);
/// What somebody says to a line of the player; mostly nothing.
Ptr<UserChatData> ReplyInChat(Account& account, const UserChatData& line);
}  // namespace World
