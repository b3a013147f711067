#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <string>

#include "engine/base/Value.h"
#include "engine/objects/Component.h"
#include "net/wire/InPacket.h"
#include "net/wire/OutPacket.h"

class BlockingSocket;
using OnPacket = std::function<void(InPacket&)>;

/// Speaks to the game server. Requests are sent, and their answers registered, through the functions of Net below.
class NetworkManager : public Component {
 public:
  static NetworkManager* Instance();     // none before the first scenes stand
  static BlockingSocket m_clientSocket;  // outlives all managers

  /// The servers: that of the server list, and another that the login may have named for this session.
  void SetAddressInfo(const std::string& ip, std::int32_t port);
  void SetDirectAddressInfo(const std::string& ip, std::int32_t port);
  const std::string& TargetServerIP() const { return m_sTargetServerIP; }              // uncalled
  std::int32_t TargetPort() const { return m_nPort; }                                  // uncalled
  const std::string& DirectTargetServerIP() const { return m_sDirectTargetServerIP; }  // uncalled
  std::int32_t DirectTargetPort() const { return m_nDirectTargetServerPort; }          // uncalled
  static bool CONNECTED();                                                             // and greeted

  /// False: dropped, because another request has just left, or there is no connection and the player has been asked
  /// whether to try again.
  bool SendPacket(const Ptr<OutPacket>& oPacket, PacketProtocol::EINTERCLIENT packetType);
  /// Leaves as soon as it isn't dropped.
  void SendPacketInTurn(const Ptr<OutPacket>& oPacket) { m_lInTurn.push_back(oPacket); }
  bool GetSendingPacket() const;
  void SetSendingPacket(bool bSending);

  bool Reconnect(PacketProtocol::ECLIENTINTER eProtocol);
  bool Disconnect();                           // what has come whole still reaches its handlers
  bool MoveServer();                           // uncalled; to the server of the list
  void SetAuthenInfo(const std::string& sID);  // uncalled
  static bool isHideWaiterPacket(PacketProtocol::ECLIENTINTER packetType);  // uncalled

  bool m_bRetryPacket = false;              // the last request was sent again by the player's wish
  std::function<void()> OnConnectComplete;  // once, at the next hello
  /// Counts the quests anew; runs after each answer. The quests fill it.
  static inline std::function<void()> GetQuestCount = [] {};

  void OnCreate() override;
  void OnFrame() override;
  void OnDestroy() override;
  void OnApplicationQuit() override;

 private:
  void OnRecvedSeqInfo();
  static void LogReport(const std::string& text);

  std::string m_sTargetServerIP, m_sDirectTargetServerIP, m_sAccountName;
  std::int32_t m_nPort = 0, m_nDirectTargetServerPort = 0;
  std::int64_t connectStartTime = 0, sendPacketTime = 0;  // UTC milliseconds
  float m_nSendingPacket = 0;                             // log time; 0: none has just left
  bool bMoveServer = false;
  std::deque<Ptr<OutPacket>> m_lInTurn;
};

/// The requests, in families. net/requests/Requests.h tells how they are written.
namespace Net {
/// False when the request was dropped or could not leave. `packetType` is the answer that is awaited, if any.
bool SendPacket(OutPacket oPacket);
bool SendPacket(OutPacket oPacket, PacketProtocol::EINTERCLIENT packetType);
/// For what the game tells by itself and no player would tap again for: it waits its turn instead of being dropped.
void SendPacketInTurn(OutPacket oPacket);
/// The last registration of a number counts.
void AddPacketHandler(PacketProtocol::EINTERCLIENT packetType, OnPacket handler);

/// Runs with each new manager, so after each restart too, in this order: the place to empty what the family keeps.
struct Family {
  enum Order { Friend, Rune, ShopList, MailList, Item, Hero, Common, Quest, Event, Arena, Guild, BossRaid };
  Family(Order order, void (*initPacket)());
};
}  // namespace Net
