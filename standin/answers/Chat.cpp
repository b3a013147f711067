/*
 * Keeps the chat rooms and answers those who enter, write and catch up. A room is a list of
 * numbered lines in the account, made when it is first asked for and shortened each time it is
 * fetched. Clients remember the last number they have seen: ChatLogin and ChangeChatRoom tell them
 * where a room stands, and SyncChatMessage sends what came after. Lines to one player and hidden
 * ones are only sent back, not kept.
 */
#include "net/records/Chat.h"

#include <algorithm>

#include "net/records/Account.h"
#include "standin/Answers.h"
#include "standin/Habits.h"
#include "standin/world/FriendWorld.h"

namespace {
// Open rooms are 0 to 99. A guild's room is its number plus 100000, which keeps the two kinds
// apart.
constexpr std::int32_t anyRoom = 9999, rooms = 100, guildRooms = 100000, noSuchRoom = 29001;

/// Only the last lines are kept: clients ask for all that a guild's room has, and take no answer above a megabyte.
UserChatDatas& RoomOf(Account& account, std::int32_t room) {
  constexpr std::ptrdiff_t kept = 1000;
  Ptr<UserChatDatas>& found = account.chatRooms[room];
  if (!found) found = Make<UserChatDatas>();
  auto& lines = found->Datas;
  // With 1200 lines the first 200 go; with 300 the range is empty and nothing does.
  lines.erase(lines.begin(), lines.end() - std::min(std::ssize(lines), kept));
  return *found;
}
// Taken from the same source that numbers new lines in ChatMessage, so the two agree.
std::int32_t LastOf(Account& account, std::int32_t room) { return World::NextLineOf(RoomOf(account, room)) - 1; }

void ChatLogin(Account& account, InPacket& request, OutPacket& answer) {
  request.Decode4();  // USN and CSN
  request.Decode4();
  // 9999 leaves the choice to the server, which gives 41 or 0 depending on the habit. Other
  // numbers are taken as they are.
  const std::int32_t wanted = request.Decode4(), room = wanted != anyRoom ? wanted : Habits::chatRooms ? 41 : 0;
  const std::int32_t guild = account.sCharacterData->GuildSN, guildRoom = guild > 0 ? guild + guildRooms : 0;
  // Braced lists are evaluated from left to right. Without a guild both of its numbers are 0, and
  // no room is made for it.
  for (const std::int32_t number :
       {room, LastOf(account, room), guildRoom, guild > 0 ? LastOf(account, guildRoom) : 0, rooms, rooms})
    answer.Encode4(number);
}

void ChangeChatRoom(Account& account, InPacket& request, OutPacket& answer) {
  request.Decode4();
  request.Decode4();
  const std::int32_t room = request.Decode4();
  const bool isThere = room >= 0 && room < rooms;
  answer.Encode1(isThere);
  // On failure the code takes the place of the room and the last line is left out: 100 gives false
  // and 29001.
  answer.Encode4(isThere ? room : noSuchRoom);
  if (isThere) answer.Encode4(LastOf(account, room));
}

/// Everybody in the room gets it, whoever wrote it included.
void ChatMessage(Account& account, InPacket& request, OutPacket& answer) {
  const std::int32_t room = request.Decode4();
  const auto line = Make<UserChatData>();
  line->DecodeData(request);
  UserChatDatas& said = RoomOf(account, room);
  // Number and date are set here, whatever the client sent. Both come before the reply is asked
  // for, which thus sees the finished line although the room does not hold it yet.
  line->nChatSN = World::NextLineOf(said);
  line->nDate = Account::Now();
  UserChatDatas lines;
  lines.Datas = {line};
  if (const Ptr<UserChatData> reply = World::ReplyInChat(account, *line)) lines.Datas.push_back(reply);
  // RoomOf shortened the list before this, so a room may exceed its limit by these lines until it
  // is next fetched.
  said.Datas.insert(said.Datas.end(), lines.Datas.begin(), lines.Datas.end());
  answer(lines);
}

void SyncChatMessage(Account& account, InPacket& request, OutPacket& answer) {
  const std::int32_t room = request.Decode4(), last = request.Decode4();
  request.Decode4();  // USN
  UserChatDatas missed;
  // A client who is far behind gets no more than the lines still kept.
  for (const Ptr<UserChatData>& line : RoomOf(account, room).Datas)
    if (line->nChatSN > last) missed.Datas.push_back(line);
  answer(missed);
}

void DeleteMember(Account&, InPacket& request, OutPacket& answer) {
  request.Decode4();  // room and CSN
  request.Decode4();
  answer.Reset();
}
void HeartBeat(Account&, InPacket&, OutPacket& answer) { answer.Reset(); }

/// To one player: there is only this one.
void UserTalk(Account& account, InPacket& request, OutPacket& answer) {
  const std::string name = request.DecodeStr();
  const auto line = Make<UserChatData>();
  line->DecodeData(request);
  UserChatDatas lines;
  lines.Datas = {line};
  // The name must match exactly; otherwise nothing is delivered and the answer is reset.
  if (name == account.sCharacterData->Name)
    answer(lines);
  else
    answer.Reset();
}

// The line goes back as it came, without a new number or date, and is not added to the room, so
// SyncChatMessage will not repeat it.
void HiddenMessage(Account&, InPacket& request, OutPacket& answer) {
  request.Decode4();  // room
  const auto line = Make<UserChatData>();
  line->DecodeData(request);
  UserChatDatas lines;
  lines.Datas = {line};
  answer(lines);
}

const Answers chat = {{PacketProtocol::CI_ChatLogin, ChatLogin},
                      {PacketProtocol::CI_ChangeChatRoom, ChangeChatRoom},
                      {PacketProtocol::CI_ChatMessage, ChatMessage},
                      {PacketProtocol::CI_SyncChatMessage, SyncChatMessage},
                      {PacketProtocol::CI_ChatGuildDeleteMember, DeleteMember},
                      {PacketProtocol::CI_ChatHeartBeat, HeartBeat},
                      {PacketProtocol::CI_ChatUserTalk, UserTalk},
                      {PacketProtocol::CI_HiddenChatMessage, HiddenMessage}};
}  // namespace
