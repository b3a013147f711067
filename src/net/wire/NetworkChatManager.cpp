/*
 * Runs the chat: lines go out as packets through a static socket, answers come back to handlers
 * registered by packet type, and accepted lines end in one of two lists. OnFrame notices waiting
 * packets and wakes the chat's thread, which does the blocking connect and raises a flag; the next
 * frame turns that flag into a login. Serial numbers tie the lines of a room together: a line that
 * doesn't follow the last one leads to a sync request, whose answer sets the counter anew and
 * fills the list. One manager is active at a time, and the thread has to be joined before the
 * handlers and the connection are dropped.
 */
#include "net/wire/NetworkChatManager.h"

#include <algorithm>
#include <chrono>
#include <utility>

#include "core/Helpers.h"
#include "core/Saturated.h"
#include "core/Upward.h"
#include "core/UtilEventManager.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Clock.h"
#include "engine/objects/Object.h"
#include "net/records/Account.h"
#include "net/records/Chat.h"
#include "net/records/Guild.h"
#include "net/session/UserData.h"
#include "net/wire/BlockingChatSocket.h"
#include "net/wire/PacketProtocol.h"
#include "ui/overlays/Dialogs.h"

REGISTER_COMPONENT(NetworkChatManager);

using NetworkModule::UserData;
using namespace PacketProtocol;

BlockingChatSocket NetworkChatManager::m_clientSocket;

namespace {
// The active manager. A duplicate never gets in here, which is how the life-cycle methods tell
// that they have nothing to do.
Ref<NetworkChatManager> chatManager;
// A guild's room is its number plus guildRooms: guild 25 talks in room 100025.
constexpr std::int32_t anyRoom = 9999, guildRooms = 100000;
constexpr std::int32_t tRetrySyncTime = 3;
constexpr std::int32_t joined = 20443;
constexpr double connectPause = 1, heartbeatPause = 5;  // real seconds: the device's clock may be set back

bool IsGuildChatOn() { return DataMain_Config::GetConfigValue("c_guild_chat_on_off") >= 1; }
bool IsOwnGuildRoom(const UserChatData& message) {
  // Widened to 64 bits, as a large guild number plus the offset could overflow 32.
  return message.nRoomSri == std::int64_t{UserData::sCharacterData->GuildSN} + guildRooms;
}
void ShowToast(const std::string& text) { Dialogs::ShowToast(text, 2 * Clock::TimeScale()); }
}  // namespace

// --- Its life

NetworkChatManager* NetworkChatManager::Instance() { return chatManager; }

void NetworkChatManager::OnCreate() {
  // A duplicate goes before it touches the socket, so the handlers of the first manager stay in
  // place.
  if (chatManager) {
    Object::Destroy(object);
    return;
  }
  chatManager = this;
  object->KeepAcrossLoads();
  m_clientSocket.RecvedSeqInfoHandler = [this] { OnRecvedSeqInfo(); };
  InitPacket_Chat();
  // The thread starts asleep: OnUpdate waits until ConnectWhenNeeded asks for a connection or
  // EndThread for the end.
  thread = std::thread([this] { OnUpdate(); });
}

void NetworkChatManager::InitPacket_Chat() {
  listChatMsg.clear();
  listGuildChatMsg.clear();
  // Wraps a member function for the socket. The wrapper holds a bare pointer to this manager.
  const auto answer = [this](EINTERCLIENT packetType, void (NetworkChatManager::*handler)(InPacket&)) {
    m_clientSocket.AddPacketHandler(packetType, [this, handler](InPacket& iPacket) { (this->*handler)(iPacket); });
  };
  answer(IC_ChatLogin, &NetworkChatManager::OnResponse_ChatLogin);
  answer(IC_ChatMessage, &NetworkChatManager::OnResponse_ChatMessage);
  answer(IC_ChangeChatRoom, &NetworkChatManager::OnResponse_ChangeChatRoom);
  answer(IC_SyncChatMessage, &NetworkChatManager::OnResponse_SyncChatMessage);
  answer(IC_ChatUserTalk, &NetworkChatManager::OnResponse_ChatUserTalk);
  answer(IC_HiddenChatMessage, &NetworkChatManager::OnResponse_HiddenChatMessage);
  answer(IC_GM_ChatMessage, &NetworkChatManager::OnResponse_GM_ChatMessage);
}

void NetworkChatManager::OnFrame() {
  if (chatManager != this) return;
  // The exchange takes the flag down as it reads it, so one successful connect leads to one login
  // at most.
  if (isLoginWanted.exchange(false) && !m_clientSocket.CheckBuffProtocalLogin()) SendPacket_ChatLogin();
  // Until the first login has been sent there is neither an update of the socket nor a heartbeat
  // from here.
  if (isChatFirstLogin) {
    m_clientSocket.Update();
    if (Clock::RealTime() > nextHeartbeat_) SendPacket_ChatHeartbit();
  }
  ConnectWhenNeeded();
}

/// When something waits to be sent. Connecting blocks, so the thread does it.
void NetworkChatManager::ConnectWhenNeeded() {
  // Without waiting packets there is no connect, and tries start at least connectPause apart. Both
  // tests come before the lock, as they need nothing that it guards.
  if (Clock::RealTime() < nextConnect_ || m_clientSocket.isSendPacketBuffEmpty()) return;
  const std::lock_guard guard(sleep_);
  // While a try is still running this goes on and merely puts off the next look by a second;
  // setting isConnecting_ again changes nothing.
  if (!isConnecting_ && m_clientSocket.isConnected()) return;
  nextConnect_ = Clock::RealTime() + connectPause;
  isConnecting_ = true;
  wake_.notify_all();
}

void NetworkChatManager::AwaitConnecting() {
  std::unique_lock guard(sleep_);
  // The end of the thread counts as well, or a caller would wait for a try that nobody will
  // finish.
  wake_.wait(guard, [this] { return !isConnecting_ || bThreadEnd; });
}

void NetworkChatManager::OnDestroy() {
  if (chatManager != this) return;
  // The thread must be gone first: it uses this object's mutex and flags, and could connect again
  // after the Disconnect below.
  EndThread();
  chatManager = nullptr;
  OnConnectComplete = nullptr;
  m_clientSocket.RecvedSeqInfoHandler = nullptr;
  Disconnect();
}

void NetworkChatManager::OnApplicationQuit() {
  if (chatManager != this) return;
  EndThread();
  Disconnect();
}

void NetworkChatManager::EndThread() {
  {
    const std::lock_guard guard(sleep_);
    // Set under the mutex, or the thread could test its condition, miss the notification and sleep
    // on, and the join would never return.
    bThreadEnd = true;
  }
  wake_.notify_all();
  m_clientSocket.GiveUpConnecting(true);
  // Quitting and then being destroyed brings two calls; the second finds nothing to join.
  if (thread.joinable()) thread.join();
  // The socket outlives this manager, so what was asked of it for the join is taken back.
  m_clientSocket.GiveUpConnecting(false);
}

// Holds sleep_ except during Reconnect. The main thread can therefore take the lock in OnFrame
// without waiting for a slow connect.
void NetworkChatManager::OnUpdate() {
  std::unique_lock guard(sleep_);
  for (;;) {
    wake_.wait(guard, [this] { return isConnecting_ || bThreadEnd; });
    if (bThreadEnd) return;
    guard.unlock();
    // Raised before isConnecting_ falls, so whoever returns from AwaitConnecting finds the login
    // already wanted.
    if (Reconnect()) isLoginWanted = true;
    guard.lock();
    isConnecting_ = false;
    wake_.notify_all();
  }
}

// --- The connection

void NetworkChatManager::SetAddressInfo(const std::string& ip, std::int32_t port) {
  m_clientSocket.SetAddress(ip, port);
}
bool NetworkChatManager::Connect(const std::string& sIP, std::int32_t port, std::function<void()> handler) {
  // Stored before connecting, so it is in place when the greeting comes. After a failed try it
  // stays until a later greeting takes it or another call replaces it.
  OnConnectComplete = std::move(handler);
  SetAddressInfo(sIP, port);
  return Reconnect();
}
bool NetworkChatManager::Reconnect() { return m_clientSocket.Connect(); }
bool NetworkChatManager::Disconnect() { return m_clientSocket.Disconnect(); }
bool NetworkChatManager::CONNECTED() { return m_clientSocket.IsReady(); }
void NetworkChatManager::OnRecvedSeqInfo() {
  // Emptied before it is called: it runs once, and may itself set a new one through Connect.
  if (const std::function<void()> complete = std::exchange(OnConnectComplete, nullptr)) complete();
}
void NetworkChatManager::SendPacket(OutPacket oPacket) {
  m_clientSocket.AddPacket(Make<OutPacket>(std::move(oPacket)));
}

// --- Requests

void NetworkChatManager::SendPacket_ChatLogin() {
  // The first login asks for anyRoom with fresh counters. Later ones name the room the player was
  // in, which lets OnResponse_ChatLogin carry on from the last number taken.
  if (!std::exchange(isChatFirstLogin, true)) {
    nRoomSrl = anyRoom;
    nRoomChatSN = nGuildChatSN = 0;
  }
  SendPacket_Room(CI_ChatLogin, nRoomSrl);
}

void NetworkChatManager::SendPacket_ChangeChatRoom(std::int32_t _nRoomSrl) {
  SendPacket_Room(CI_ChangeChatRoom, _nRoomSrl);
}

void NetworkChatManager::SendPacket_Room(ECLIENTINTER type, std::int32_t room) {
  OutPacket oPacket(type);
  oPacket.Encode4(UserData::USN);
  oPacket.Encode4(UserData::CSN);
  oPacket.Encode4(room);
  SendPacket(std::move(oPacket));
}

/// Whatever else waits keeps the connection as well, and while the server is away one is enough.
void NetworkChatManager::SendPacket_ChatHeartbit() {
  // Moved on even if nothing is sent, so the queue is looked at once per pause and not in every
  // frame.
  nextHeartbeat_ = Clock::RealTime() + heartbeatPause;
  if (m_clientSocket.isSendPacketBuffEmpty()) SendPacket(OutPacket(CI_ChatHeartBeat));
}

void NetworkChatManager::SendPacket_SyncChatMessage(_tagChatRoomType eChatType) {
  const bool isGuild = eChatType == _tagChatRoomType::Guild;
  // m_nLastSyncChatTime lies in the future after a sync that left a gap: set at second 100 it is
  // 103, so requests are dropped through 103 and pass from 104.
  if (m_nLastSyncChatTime >= UtilFunction::GetNowGmTimeSecond() || (isGuild && !IsGuildChatOn())) return;
  // The bool serves as index: 0 for the room, 1 for the guild.
  if (Clock::RealTime() < syncUntil_[isGuild]) return;  // its answer will hold this line too
  syncUntil_[isGuild] = Clock::RealTime() + tRetrySyncTime;
  OutPacket oPacket(CI_SyncChatMessage);
  oPacket.Encode4(isGuild ? nGuildRoomSrl : nRoomSrl);
  oPacket.Encode4(isGuild ? nGuildChatSN : nRoomChatSN);
  oPacket.Encode4(UserData::USN);
  SendPacket(std::move(oPacket));
}

/// A line of the player's own.
UserChatData NetworkChatManager::OwnLine(_tagChatType eChatType, _tagChatRoomType eChatRoomType) const {
  UserChatData line;
  line.nRoomSri = eChatRoomType == _tagChatRoomType::Guild ? nGuildRoomSrl : nRoomSrl;
  line.nSenderCSN = UserData::CSN;
  line.nSenderUSN = UserData::USN;
  line.sSenderName = UserData::sCharacterData->Name;
  line.eChatType = eChatType;
  line.eChatRoomType = eChatRoomType;
  return line;
}

void NetworkChatManager::SendLine(ECLIENTINTER type, const UserChatData& line) {
  OutPacket oPacket(type);
  oPacket.Encode4(line.nRoomSri);
  line.EncodeData(oPacket);
  SendPacket(std::move(oPacket));
}

void NetworkChatManager::SendPacket_ChatMessage(const std::string& strMessage, _tagChatType eChatType,
                                                _tagChatRoomType eChatRoomType) {
  UserChatData line = OwnLine(eChatType, eChatRoomType);
  line.sDesc = WithoutForbiddenWords(strMessage);
  SendLine(CI_ChatMessage, line);
}

void NetworkChatManager::SendPacket_NoticeMessage(_tagChatType eChatType, _tagChatRoomType eChatRoomType,
                                                  std::int32_t nParam1, std::int32_t nParam2, std::int32_t nParam3,
                                                  const std::string& sStringParam) {
  // Guild notices are dropped silently without a guild or with the guild chat switched off.
  if (eChatRoomType == _tagChatRoomType::Guild && (UserData::sCharacterData->GuildSN < 1 || !IsGuildChatOn())) return;
  UserChatData line = OwnLine(eChatType, eChatRoomType);
  line.nParam1 = nParam1;
  line.nParam2 = nParam2;
  line.nParam3 = nParam3;
  line.sStringParam = sStringParam;
  SendLine(CI_ChatMessage, line);
}

void NetworkChatManager::SendPacket_JoinMessage(std::int32_t _nGuildRoomSrl, _tagChatType eChatType,
                                                const std::string& sMemberName, std::int32_t nMemberCSN,
                                                std::int32_t nParam) {
  if (!IsGuildChatOn()) return;
  // Not built by OwnLine, as the sender named is the member concerned. That member's own game
  // recognises itself by this CSN in TakeGuildMessage.
  UserChatData line;
  line.nRoomSri = _nGuildRoomSrl;
  line.nSenderCSN = nMemberCSN;
  line.sSenderName = sMemberName;
  line.eChatType = eChatType;
  line.eChatRoomType = _tagChatRoomType::Guild;
  line.nParam1 = nParam;
  // A mere call to refresh data goes out hidden; OnResponse_HiddenChatMessage puts nothing in a
  // list.
  SendLine(eChatType == _tagChatType::Guild_Update_Data ? CI_HiddenChatMessage : CI_ChatMessage, line);
}

void NetworkChatManager::SendPacket_UserGuildUpdateMessage(const std::string& sName, _tagChatType eChatType,
                                                           const std::string& sMemberName, std::int32_t nMemberCSN,
                                                           std::int32_t nParam, std::int32_t nParam2) {
  if (!IsGuildChatOn()) return;
  UserChatData line;
  line.nSenderCSN = nMemberCSN;
  line.sSenderName = sMemberName;
  line.eChatType = eChatType;
  line.eChatRoomType = _tagChatRoomType::UserTalk;
  line.nParam1 = nParam;
  line.nParam2 = nParam2;
  OutPacket oPacket(CI_ChatUserTalk);
  // Addressed by the player's name, where SendLine would put a room. The receiving side takes only
  // lines marked UserTalk.
  oPacket.EncodeStr(sName);
  line.EncodeData(oPacket);
  SendPacket(std::move(oPacket));
}

void NetworkChatManager::SendPacket_DeleteGuildMember(std::int32_t nCSN, std::int32_t _nRoomSrl) {
  OutPacket oPacket(CI_ChatGuildDeleteMember);
  oPacket.Encode4(_nRoomSrl);
  oPacket.Encode4(nCSN);
  SendPacket(std::move(oPacket));
}

// --- Rooms

/// Where the player was before, only what has been missed is asked for; in a room where nobody has spoken yet, nothing.
void NetworkChatManager::OnResponse_ChatLogin(InPacket& iPacket) {
  // The order of these reads is the layout of the packet. Declarators in one declaration are
  // initialised from left to right, so it holds within a line too.
  const std::int32_t room = iPacket.Decode4(), roomLast = iPacket.Decode4();
  const std::int32_t guildRoom = iPacket.Decode4(), guildLast = iPacket.Decode4();
  const std::int32_t count = iPacket.Decode4(), total = iPacket.Decode4();
  syncUntil_ = {};  // no answer comes from the connection before
  // Same room with 40 as the last taken: if the server stands at 45, the missing ones are asked
  // for; if it stands at 12, the counter goes back to 12 and 13 is expected next.
  if (room == nRoomSrl && nRoomChatSN >= 1) {
    if (roomLast > nRoomChatSN)
      SendPacket_SyncChatMessage(_tagChatRoomType::Normal);
    else
      nRoomChatSN = roomLast;
  } else {
    // In a new room the counter starts at the server's last number, so older lines are not asked
    // for and the next one follows at once.
    nRoomChatSN = roomLast;
    nRoomCount = count;
    nRoomTotalCount = total;
    // Coming back to the same room with an empty counter updates the numbers but shows no second
    // entry line.
    if (std::exchange(nRoomSrl, room) != room) Room_Enter();
  }
  if (guildRoom == nGuildRoomSrl && nGuildChatSN >= 1) {
    if (guildLast > nGuildChatSN)
      SendPacket_SyncChatMessage(_tagChatRoomType::Guild);
    else
      nGuildChatSN = guildLast;
  } else {
    nGuildChatSN = 0;  // its next message doesn't follow, which brings all that was said before
    // With the counter at 0 only number 1 would follow. A first line numbered 58 is refused by
    // Add_ChatMessage, and OnResponse_ChatMessage then asks for a sync.
    if (std::exchange(nGuildRoomSrl, guildRoom) != guildRoom) GuildRoom_Enter();
  }
}

void NetworkChatManager::OnResponse_ChangeChatRoom(InPacket& iPacket) {
  const bool isDone = iPacket.Decode1() != 0;
  // Has two meanings: the new room on success, the id of the message to show on failure. The
  // counter is read on success only.
  const std::int32_t number = iPacket.Decode4();
  if (!isDone) {
    Dialogs::ShowMessage(ResManagerMessage::GetMsg(number));
    return;
  }
  nRoomSrl = number;
  nRoomChatSN = iPacket.Decode4();
  Room_Enter();
}

void NetworkChatManager::Room_Enter() {
  if (UtilEventManager* events = UtilEventManager::Instance()) events->hitCheckChatRoom(nRoomSrl);
  // Rooms count from 0 but are shown from 1, so room 0 reads as 1. The sum is done in 64 bits.
  EnterLine(nRoomSrl, _tagChatRoomType::Normal, ResManagerMessage::GetMsg(joined, std::int64_t{nRoomSrl} + 1));
}

void NetworkChatManager::GuildRoom_Enter() {
  // Needs the room as well as the guild's data, since the line shows the guild's name.
  if (nGuildRoomSrl < 1 || UserData::sGuildData->GuildSN < 1) return;
  EnterLine(nGuildRoomSrl, _tagChatRoomType::Guild,
            ResManagerMessage::GetMsg(joined, UtilFunction::PlainText(UserData::sGuildData->GuildName)));
}

void NetworkChatManager::EnterLine(std::int32_t room, _tagChatRoomType type, const std::string& text) {
  const auto line = Make<UserChatData>();
  line->nRoomSri = room;
  line->eChatRoomType = type;
  line->sDesc = text;
  line->FindBaseData();
  // The line is made here and has no place in the server's numbering, so it must not be checked
  // against the counter or move it.
  Add_ChatMessage(line, true);
}

// --- Messages

bool NetworkChatManager::Add_ChatMessage(const Ptr<UserChatData>& sChatData, bool bIgnoreSN) {
  if (!sChatData) return false;
  const UserChatData& line = *sChatData;
  const bool isGuild = line.eChatRoomType == _tagChatRoomType::Guild;
  const bool isNumbered = isGuild || line.eChatRoomType == _tagChatRoomType::Normal;
  if (line.nChatSN != 0 && !bIgnoreSN && isNumbered) {
    std::int32_t& last = isGuild ? nGuildChatSN : nRoomChatSN;
    // With 7 as the last, only 8 is taken; a repeated 7 and an early 9 are both refused, and the
    // counter stays. The sum is 64 bits wide, so the highest number cannot overflow.
    if (line.nChatSN != std::int64_t{last} + 1) return false;
    last = line.nChatSN;
  }
  // Whatever is not of the guild lands in the room's list, including kinds that have no counter.
  std::vector<Ptr<UserChatData>>& list = isGuild ? listGuildChatMsg : listChatMsg;
  list.push_back(sChatData);
  const auto count = static_cast<std::int32_t>(list.size());
  // The player's own lines are counted when they come back from the server, as sending alone puts
  // nothing in the list.
  if (!isGuild && line.nSenderCSN == UserData::CSN && line.eChatType == _tagChatType::UserMessage) LimitRepeats();
  if (UtilEventManager* events = UtilEventManager::Instance()) events->hitCheckChatMessage(count, {sChatData});
  if (line.nChatSN > 0) Upward().ShowChatLine(sChatData);
  return true;
}

/// False: it is not for the list.
bool NetworkChatManager::TakeGuildMessage(const UserChatData& line) {
  // Sorts a guild line in three steps: ask for fresh guild data if membership may have changed,
  // drop what belongs to no list of ours, then act on what concerns this player.
  const _tagChatType type = line.eChatType;
  if (type == _tagChatType::Guild_Accept || type == _tagChatType::Guild_Exile ||
      type == _tagChatType::Guild_Authority || type == _tagChatType::Guild_Update_Data)
    UserData::m_SendMyGuildUpdateFlag = true;
  // Comes after the flag is raised, so even a line from another room can cause the refresh.
  if (type == _tagChatType::Guild_Update_Data || !IsOwnGuildRoom(line)) return false;
  if (line.nSenderCSN != UserData::CSN) return true;
  if (type == _tagChatType::Guild_Exile && line.nParam1 == 1) {
    LeaveGuild();
    return false;
  }
  // The range check keeps the id within three texts: 0 gives 21915, 1 gives 21914 and 2 gives
  // 21913.
  if (type == _tagChatType::Guild_Authority && line.nParam1 >= 0 && line.nParam1 <= 2)
    ShowToast(ResManagerMessage::GetMsg(Saturated(std::int64_t{21915} - line.nParam1)));  // member, manager, master
  return true;
}

void NetworkChatManager::OnResponse_ChatMessage(InPacket& iPacket) {
  UserChatDatas messages;
  messages.DecodeData(iPacket);
  for (const Ptr<UserChatData>& message : messages.Datas) {
    const UserChatData& line = *message;
    if (line.eChatRoomType == _tagChatRoomType::Guild && !TakeGuildMessage(line)) continue;
    // The rest of the packet is left to the sync.
    if (!Add_ChatMessage(message, false)) {
      SendPacket_SyncChatMessage(line.eChatRoomType);
      return;
    }
  }
}

void NetworkChatManager::LeaveGuild() {
  constexpr std::int32_t notInGuild = 21910;
  ShowToast(ResManagerMessage::GetMsg(notInGuild));
  CharacterData& me = *UserData::sCharacterData;
  me.GuildSN = 0;
  me.GuildCoolTime = UtilFunction::GetNowGmTimeSecond() + DataMain_Config::GetConfigInt("c_guild_rejoin_cooltime");
  nGuildRoomSrl = 0;
  // Also sets the guild's counter to 0; a number left from the old guild would be compared with
  // those of the next.
  ClearGuildChatList();
}

bool NetworkChatManager::IsTaken(const UserChatData& line) const {
  const bool isGuild = line.eChatRoomType == _tagChatRoomType::Guild;
  return std::ranges::any_of(isGuild ? listGuildChatMsg : listChatMsg, [&](const Ptr<UserChatData>& taken) {
    // The number alone is not enough, as each room counts for itself; room, date and sender must
    // agree as well.
    return taken->nChatSN == line.nChatSN && taken->nRoomSri == line.nRoomSri && taken->nDate == line.nDate &&
           taken->nSenderCSN == line.nSenderCSN;
  });
}

void NetworkChatManager::OnResponse_SyncChatMessage(InPacket& iPacket) {
  UserChatDatas messages;
  messages.DecodeData(iPacket);
  // Ends the wait for room and guild alike, whichever this answers, so either may be asked for
  // again.
  syncUntil_ = {};
  bool isFirst = true;
  for (const Ptr<UserChatData>& message : messages.Datas) {
    if (IsTaken(*message)) continue;  // two syncs may be under way at once
    if (message->eChatRoomType == _tagChatRoomType::Guild) {
      if (!IsOwnGuildRoom(*message)) continue;
      // Set anew for each guild line, so holes left by lines that TakeGuildMessage kept out of the
      // list don't stop the sync.
      nGuildChatSN = Saturated(std::int64_t{message->nChatSN} - 1);
    } else if (message->eChatRoomType == _tagChatRoomType::Normal && std::exchange(isFirst, false)) {
      // Only the first room line sets the counter; the others must follow it. For 31, 32 and 34 it
      // starts at 30, takes two and refuses 34.
      nRoomChatSN = Saturated(std::int64_t{message->nChatSN} - 1);
    }
    if (!Add_ChatMessage(message, false)) {
      // No new request is sent here. This holds requests back for a moment; a later line that
      // doesn't follow causes the next one.
      m_nLastSyncChatTime = UtilFunction::GetNowGmTimeSecond() + tRetrySyncTime;
      return;
    }
  }
  // The whole answer fitted, so the next gap may be asked about at once.
  m_nLastSyncChatTime = 0;
}

void NetworkChatManager::OnResponse_ChatUserTalk(InPacket& iPacket) {
  constexpr std::int32_t isMember = 21912, friendWanted = 21939, friendFound = 21940;
  UserChatDatas messages;
  messages.DecodeData(iPacket);
  for (const Ptr<UserChatData>& message : messages.Datas) {
    const UserChatData& line = *message;
    // Only lines from player to player count here; nothing from this packet enters a list or moves
    // a counter.
    if (line.eChatRoomType != _tagChatRoomType::UserTalk) continue;
    if (line.eChatType == _tagChatType::Guild_Update_Data) {
      UserData::m_SendMyGuildUpdateFlag = true;
      // Anybody can write this: it takes nobody out of a guild.
      if (line.nParam1 != 1 || UserData::sCharacterData->GuildSN != 0) continue;
      ShowToast(ResManagerMessage::GetMsg(isMember));
      // For a player without a guild, the line carries the new guild's number in its second
      // parameter. The data is replaced with it, so nothing of a former guild remains.
      UserData::sCharacterData->GuildSN = line.nParam2;
      UserData::sGuildData = Make<GuildData>();
      Disconnect();  // the next login names the guild's room
    } else if (line.eChatType == _tagChatType::FREIND && line.nParam1 == 2) {
      ShowToast(ResManagerMessage::GetMsg(friendFound, UtilFunction::PlainText(line.sSenderName)));
    } else if (line.eChatType == _tagChatType::FREIND && line.nParam1 == 0) {
      ShowToast(ResManagerMessage::GetMsg(friendWanted, UtilFunction::PlainText(line.sSenderName)));
      NoteFriendRequest();
    }
  }
}

void NetworkChatManager::OnResponse_HiddenChatMessage(InPacket& iPacket) {
  UserChatDatas messages;
  messages.DecodeData(iPacket);
  for (const Ptr<UserChatData>& line : messages.Datas)
    if (line->eChatRoomType == _tagChatRoomType::Guild && line->eChatType == _tagChatType::Guild_Update_Data)
      UserData::m_SendMyGuildUpdateFlag = true;
}

void NetworkChatManager::OnResponse_GM_ChatMessage(InPacket& iPacket) {
  // A single line, not a batch as in the other message handlers; it is shown as a notice and not
  // kept.
  UserChatData notice;
  notice.DecodeData(iPacket);
  Dialogs::ShowGMNotice(notice.sDesc, 5 * Clock::TimeScale());
}
