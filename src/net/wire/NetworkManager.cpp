/*
 * Carries the game's requests to the server over one static socket and hands the answers to
 * handlers registered by packet type. Each family of packets enters itself in a sorted list before
 * main, and the manager runs their set-up functions when it is created. A request passes a short
 * gate against double sending, drops a connection that has idled too long, reconnects if needed
 * and then goes out. Requests sent in turn wait in a queue that OnFrame empties one at a time
 * while the gate is open.
 */
#include "net/wire/NetworkManager.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "core/log/Log.h"
#include "data/general/DataMain_Config.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/objects/Object.h"
#include "net/wire/BlockingSocket.h"
#include "net/wire/PacketProtocol.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Restart.h"

REGISTER_COMPONENT(NetworkManager);

BlockingSocket NetworkManager::m_clientSocket;

namespace {
Ref<NetworkManager> instance;
constexpr float gateSeconds = 1;

struct FamilyStart {
  Net::Family::Order order;
  void (*initPacket)();
};
std::vector<FamilyStart>& Families() {
  // Local to the function, so it exists when the first Family is constructed; the order in which
  // globals of different source files are initialised is not fixed.
  static std::vector<FamilyStart> families;  // filled before main
  return families;
}
}  // namespace

// --- Requests and families

Net::Family::Family(Order order, void (*initPacket)()) {
  std::vector<FamilyStart>& families = Families();
  // Keeps the list sorted, with equals in order of arrival: a new 2 goes behind the 2s in 1, 2, 2,
  // 3.
  const auto place = std::ranges::upper_bound(families, order, {}, &FamilyStart::order);
  families.insert(place, {order, initPacket});
}

bool Net::SendPacket(OutPacket oPacket) { return SendPacket(std::move(oPacket), PacketProtocol::IC_Init); }

bool Net::SendPacket(OutPacket oPacket, PacketProtocol::EINTERCLIENT packetType) {
  // Without a manager the packet is dropped and the answer is false.
  return instance && instance->SendPacket(Make<OutPacket>(std::move(oPacket)), packetType);
}
void Net::SendPacketInTurn(OutPacket oPacket) {
  if (instance) instance->SendPacketInTurn(Make<OutPacket>(std::move(oPacket)));
}
void Net::AddPacketHandler(PacketProtocol::EINTERCLIENT packetType, OnPacket handler) {
  NetworkManager::m_clientSocket.AddPacketHandler(packetType, std::move(handler));
}

// --- The manager's life

NetworkManager* NetworkManager::Instance() { return instance; }

void NetworkManager::OnCreate() {
  if (UtilFunction::IsDebugTime) UtilFunction::Log(" ---> DebugLoadTime, name=NetworkManager::FindObjects() #1-1");
  // A duplicate must go before the set-up functions run, or they would run a second time beside
  // the first manager.
  if (instance) {
    Object::Destroy(object);
    return;
  }
  instance = this;
  if (!object->Parent()) object->KeepAcrossLoads();
  connectStartTime = sendPacketTime = Clock::UtcMilliseconds();
  m_clientSocket.RecvedSeqInfoHandler = [this] { OnRecvedSeqInfo(); };
  for (const FamilyStart& family : Families()) family.initPacket();
}

void NetworkManager::OnFrame() {
  if (instance != this) return;
  m_clientSocket.Update();
  // While the gate is closed or the game restarts, the queue is left as it is; otherwise one
  // packet leaves per frame.
  if (m_lInTurn.empty() || GetSendingPacket() || UtilFunction::IsRestarting()) return;
  const Ptr<OutPacket> next = std::move(m_lInTurn.front());
  m_lInTurn.pop_front();
  SendPacket(next, PacketProtocol::IC_Init);
}

void NetworkManager::OnDestroy() {
  if (instance != this) return;
  m_clientSocket.Disconnect();
  // The socket is static, so requests still open would otherwise be carried over to the next
  // manager.
  m_clientSocket.ForgetRequests();
  m_clientSocket.RecvedSeqInfoHandler = nullptr;
  instance = nullptr;
  UtilFunction::Log("[NetworkManager] Destroyed");
}

void NetworkManager::OnApplicationQuit() {
  if (instance != this) return;
  Disconnect();
  UtilFunction::Log("[NetworkManager] OnApplicationQuit");
}

void NetworkManager::LogReport(const std::string& text) {
  if (UtilFunction::IsDebugHttp) UtilFunction::Log(text);
}

void NetworkManager::OnRecvedSeqInfo() {
  LogReport("[NetworManager] FN_ONRECVSEQ");
  // Taken out before the call, so it runs once and may set a successor.
  if (const std::function<void()> complete = std::exchange(OnConnectComplete, nullptr)) complete();
}

// --- Addresses

void NetworkManager::SetAddressInfo(const std::string& ip, std::int32_t port) {
  m_sTargetServerIP = ip;
  m_nPort = port;
  LogReport(Format("[NetworkManager] SetAddressInfo {0} : {1}", ip, port));
}
void NetworkManager::SetDirectAddressInfo(const std::string& ip, std::int32_t port) {
  m_sDirectTargetServerIP = ip;
  m_nDirectTargetServerPort = port;
  LogReport(Format("[NetworkManager] SetAddressInfo {0} : {1}", ip, port));
}
void NetworkManager::SetAuthenInfo(const std::string& sID) {
  m_sAccountName = sID;
  LogReport("[NetworkManager] SetAuthenInfo " + sID);
}
bool NetworkManager::CONNECTED() { return m_clientSocket.IsReady(); }

bool NetworkManager::isHideWaiterPacket(PacketProtocol::ECLIENTINTER packetType) {
  return packetType == PacketProtocol::CI_HeroRuneUpgrade || packetType == PacketProtocol::CI_InventoryRuneUpgrade;
}

// --- Sending

bool NetworkManager::GetSendingPacket() const {
  // A time near 0 means that nothing was sent. After a send at 50.0 the gate is closed until 51.0,
  // unless the config switches it off altogether.
  return DataMain_Config::GetConfigInt("c_startbtn_continuous_touch_on_off") > 0 && m_nSendingPacket > 0.1f &&
         UtilFunction::LogTime() < m_nSendingPacket + gateSeconds;
}
void NetworkManager::SetSendingPacket(bool bSending) { m_nSendingPacket = bSending ? UtilFunction::LogTime() : 0; }

bool NetworkManager::SendPacket(const Ptr<OutPacket>& oPacket, PacketProtocol::EINTERCLIENT packetType) {
  const PacketProtocol::ECLIENTINTER request = oPacket->packetType;
  m_bRetryPacket = false;
  // The login passes a closed gate; any other request is refused, not queued. SendPacketInTurn is
  // the way for those that can wait.
  if (GetSendingPacket() && request != PacketProtocol::CI_PostLogin) return false;
  SetSendingPacket(true);

  const std::int32_t sustain = DataMain_Config::GetConfigInt("c_session_sustain");
  // A sustain of 60 makes the connection idle once more than 60000 ms have passed since the last
  // send, provided no answer is awaited; 0 or less turns this off. The product is 64 bits wide, as
  // many seconds times 1000 could overflow.
  const bool isIdle = sustain > 0 && !m_clientSocket.IsAwaited() &&
                      Clock::UtcMilliseconds() > sendPacketTime + sustain * std::int64_t{1000};
  // Closing it here makes the isConnected test below open a fresh connection.
  if (isIdle) m_clientSocket.DestorySocket();
  // Noted before connecting, so the socket knows the packet even if Reconnect fails and this
  // returns early.
  m_clientSocket.SetLastPacket(oPacket);
  if (!m_clientSocket.isConnected()) {
    LogReport("[NetworkManager] Reconnect");
    if (!Reconnect(request)) return false;
  }
  sendPacketTime = Clock::UtcMilliseconds();
  Dialogs::ShowNetworkWaiter(true, Format("NetworkManager_{0}", PacketProtocol::NameOf(request)));
  return m_clientSocket.SendPacket(oPacket, packetType);
}

bool NetworkManager::Reconnect(PacketProtocol::ECLIENTINTER eProtocol) {
  connectStartTime = Clock::UtcMilliseconds();
  // Whoever logs in asks the server of the list, which then may name another.
  const bool isLogin = eProtocol == PacketProtocol::CI_PostLogin || eProtocol == PacketProtocol::CI_ReLogin ||
                       eProtocol == PacketProtocol::CI_PreLogin || eProtocol == PacketProtocol::CI_SecuritySeed ||
                       eProtocol == PacketProtocol::CI_CheckTestDevice;
  // The direct server is used only if it is switched on, has both address and port, and the
  // request is no login; in all other cases the listed server is.
  const bool isDirect = DataMain_Config::GetConfigInt("c_direct_server_connect_onoff") != 0 &&
                        !m_sDirectTargetServerIP.empty() && !isLogin && m_nDirectTargetServerPort != 0;
  return isDirect ? m_clientSocket.Connect(m_sDirectTargetServerIP, m_nDirectTargetServerPort, connectStartTime, 1)
                  : m_clientSocket.Connect(m_sTargetServerIP, m_nPort, connectStartTime, 1);
}

bool NetworkManager::Disconnect() { return m_clientSocket.DestorySocket(); }

bool NetworkManager::MoveServer() {
  bMoveServer = true;
  LogReport(Format("[NetworkManager] MoveServer start bMoveServer[{0}]", bMoveServer));
  // The old connection must be closed before the new one is opened. If that fails, no connect is
  // tried.
  if (!m_clientSocket.DestorySocket()) {
    LogReport("[NetworkManager] MoveServer error = destroySocket");
    return false;
  }
  // Goes to the address from SetAddressInfo, whatever direct address is set, and passes on the
  // start time of the last Reconnect.
  const bool isConnected = m_clientSocket.Connect(m_sTargetServerIP, m_nPort, connectStartTime, 1);
  LogReport(isConnected ? "[NetworkManager] MoveServer success" : "[NetworkManager] MoveServer error = Connect");
  return isConnected;
}
