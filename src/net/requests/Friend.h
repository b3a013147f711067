#pragma once

#include <cstdint>
#include <string>

/// Friends, and players who may become some.
namespace Net {
/// False: the list is no older than that. 0: asks in any case.
bool SendPacket_FriendList(std::int32_t nDelayTime);
void SendPacket_FriendInvite(std::int32_t FriendCSN);
void SendPacket_FriendCancel(std::int32_t FriendCSN);  // a friendship, or a request of either side
void SendPacket_FriendAgree(std::int32_t FriendCSN);
void SendPacket_AllCancelReceve();  // all requests that came
void SendPacket_AllCancelSend();    // all that the player has sent
void SendPacket_FindFriend(const std::string& FriendName);
void SendPacket_RecommendFriend();
void SendPacket_FriendIncome(std::int32_t FriendCSN);  // gives a point
void SendPacket_FriendIncomeAll();
/// Heroes that others lend for a battle: UserData::lRequestFriendHeroDatas.
void SendPacket_FriendHeroList();
/// Any player's profile; the answer opens it.
void SendPacket_OtherUserDetailInfo(std::int32_t nCSN, const std::string& FriendName);

/// The badge: somebody waits for the player's answer.
void CheckFriendIndicator();
}  // namespace Net
