#pragma once

#include <array>
#include <atomic>
#include <condition_variable>
#include <cstdint>
#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "engine/base/Value.h"
#include "engine/objects/Component.h"
#include "net/wire/OutPacket.h"

class BlockingChatSocket;
class InPacket;
struct UserChatData;
enum class _tagChatType : std::uint8_t;
enum class _tagChatRoomType : std::uint8_t;

/// The chat: a room for everybody, the guild's own, and what other players' games tell this one. It connects when there
/// is something to send, logs in by itself and keeps what was said.
///
/// The chat's thread only connects, which may take long. All else, the fields included, is the main thread's.
class NetworkChatManager : public Component {
 public:
  static NetworkChatManager* Instance();
  static BlockingChatSocket m_clientSocket;  // outlives all managers

  void SetAddressInfo(const std::string& ip, std::int32_t port);
  /// Connects at once, which blocks; `handler` runs when the server greets.
  bool Connect(const std::string& sIP, std::int32_t port, std::function<void()> handler);
  static bool Reconnect();
  /// For tests: blocks until the thread has ended its try, so that the next frame knows how it went.
  void AwaitConnecting();
  bool Disconnect();  // what still waits is lost
  static bool CONNECTED();
  /// It leaves once there is a connection, for which the thread looks every second.
  void SendPacket(OutPacket oPacket);

  // --- Requests
  void SendPacket_ChatLogin();
  void SendPacket_ChatHeartbit();
  void SendPacket_ChangeChatRoom(std::int32_t _nRoomSrl);
  void SendPacket_SyncChatMessage(_tagChatRoomType eChatType);
  void SendPacket_ChatMessage(const std::string& strMessage, _tagChatType eChatType, _tagChatRoomType eChatRoomType);
  void SendPacket_NoticeMessage(_tagChatType eChatType, _tagChatRoomType eChatRoomType, std::int32_t nParam1,
                                std::int32_t nParam2, std::int32_t nParam3, const std::string& sStringParam);
  void SendPacket_JoinMessage(std::int32_t nGuildRoomSrl, _tagChatType eChatType, const std::string& sMemberName,
                              std::int32_t nMemberCSN, std::int32_t nParam);
  void SendPacket_UserGuildUpdateMessage(const std::string& sName, _tagChatType eChatType,
                                         const std::string& sMemberName, std::int32_t nMemberCSN, std::int32_t nParam,
                                         std::int32_t nParam2);
  void SendPacket_DeleteGuildMember(std::int32_t nCSN, std::int32_t nRoomSrl);

  // --- What was said, in the order it came
  std::vector<Ptr<UserChatData>> listChatMsg, listGuildChatMsg;
  void ClearGuildChatList() {
    listGuildChatMsg.clear();
    nGuildChatSN = 0;  // all that is said in the next guild's room is new
  }
  /// False: the message doesn't follow the last one. `bIgnoreSN`: it need not.
  bool Add_ChatMessage(const Ptr<UserChatData>& sChatData, bool bIgnoreSN);

  bool isChatFirstLogin = false;   // the first login has been sent
  std::int32_t nRoomSrl = 0;       // from 0; the player sees one more
  std::int32_t nRoomChatSN = 0;    // the last message taken
  std::int32_t nGuildRoomSrl = 0;  // 0: none
  std::int32_t nGuildChatSN = 0;
  std::int32_t nRoomCount = 0, nRoomTotalCount = 0;

  void OnCreate() override;
  void OnFrame() override;
  void OnDestroy() override;
  void OnApplicationQuit() override;

 private:
  void InitPacket_Chat();
  void OnRecvedSeqInfo();
  void ConnectWhenNeeded();
  void OnUpdate();  // the thread
  void EndThread();
  void SendPacket_Room(PacketProtocol::ECLIENTINTER type, std::int32_t room);
  void SendLine(PacketProtocol::ECLIENTINTER type, const UserChatData& line);
  UserChatData OwnLine(_tagChatType eChatType, _tagChatRoomType eChatRoomType) const;
  void OnResponse_ChatLogin(InPacket& iPacket);
  void OnResponse_ChangeChatRoom(InPacket& iPacket);
  void OnResponse_ChatMessage(InPacket& iPacket);
  void OnResponse_SyncChatMessage(InPacket& iPacket);
  void OnResponse_ChatUserTalk(InPacket& iPacket);
  void OnResponse_HiddenChatMessage(InPacket& iPacket);
  void OnResponse_GM_ChatMessage(InPacket& iPacket);
  void Room_Enter();
  void GuildRoom_Enter();
  void EnterLine(std::int32_t room, _tagChatRoomType type, const std::string& text);
  bool TakeGuildMessage(const UserChatData& line);
  bool IsTaken(const UserChatData& line) const;
  void LeaveGuild();

  // NetworkChatManager_Manners.cpp
  static std::string WithoutForbiddenWords(std::string text);
  static void LimitRepeats();
  static void NoteFriendRequest();

  std::function<void()> OnConnectComplete;
  std::int32_t m_nLastSyncChatTime = 0;  // server time until which no sync is asked for
  double nextHeartbeat_ = 0;             // real time
  std::array<double, 2> syncUntil_{};    // real time until which the answer for room and guild is awaited

  std::thread thread;
  std::mutex sleep_;
  std::condition_variable wake_;
  bool bThreadEnd = false, isConnecting_ = false;  // under sleep_
  double nextConnect_ = 0;                         // real time
  std::atomic<bool> isLoginWanted = false;         // the thread has connected
};
