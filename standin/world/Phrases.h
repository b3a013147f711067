#pragma once

#include <string>
#include <string_view>

class Account;

/// What the server and its made-up players write. Such texts travel as they are, not as keys of messages, so they are
/// put into the player's language here. The rest of the stand-in says them in English.
namespace World {
/// One of the phrases, given in any language, as the player reads it. Other texts stay as they are.
std::string InPlayersLanguage(const Account& account, std::string_view text);
/// Mails, guilds and comments that were written before the player told this language.
void FollowPlayersLanguage(Account& account);
}  // namespace World
