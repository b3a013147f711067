#pragma once

#include <cstdint>

/// Whom a list of the friends' screen shows.
enum class eFriendList : std::int32_t { FriendList, FriendReceive, FriendSend, FriendFind };
