#include "net/wire/BlockingSocket.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "core/Helpers.h"
#include "core/log/Log.h"
#include "core/settings/AccountKeys.h"
#include "data/general/DataMain_Config.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "net/wire/NetworkChatManager.h"
#include "net/wire/NetworkManager.h"
#include "net/wire/PacketProtocol.h"
#include "ui/overlays/Dialogs.h"
#include "ui/overlays/OpTypedPopup.h"
#include "ui/stack/Restart.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/Screens.h"

namespace {
constexpr const char* dialog = "OpTypedPopup";
constexpr std::int32_t tryAgainText = 20416;
constexpr std::int64_t connectMilliseconds = 10000;
constexpr std::int32_t mostTries = 5;
constexpr float pauseSeconds = 0.5f;

bool IsQuestionInFront() {
  const RvSceneManager* const screens = RvSceneManager::Instance();
  return screens && screens->GetTopSceneName() == dialog;
}

void Sending(bool isSending) {
  if (NetworkManager* manager = NetworkManager::Instance()) manager->SetSendingPacket(isSending);
}
}  // namespace

bool BlockingSocket::IsTraced() const { return UtilFunction::IsDebugHttp; }

// --- Connecting

bool BlockingSocket::Connect(const std::string& ip, std::int32_t port, std::int64_t connectStartTime,
                             std::int32_t nTryCount) {
  // Behind the question each new try would only keep the player from answering it. But what has come to lie above it
  // may need an answer to go away.
  if ((m_isAsked && IsQuestionInFront()) || !m_lAwaited.empty()) {  // whose answers can't come any more
    DrawRetryPopup();
    return false;
  }
  for (;; ++nTryCount) {
    std::string error;
    const Attempt attempt =
        PacketSocket::Connect(ip, port, DataMain_Config::GetConfigInt("c_socket_connect_wait_time"), error);
    if (attempt == Attempt::Connected) {
      m_lastReceivePacketType = PacketProtocol::IC_Init;
      return true;
    }
    if (attempt == Attempt::Failed)
      UtilFunction::LogWarning(Format("*** Warning [BlockingSocket::Connect] error {0}", error));
    if (attempt == Attempt::TimedOut || nTryCount > mostTries ||
        Clock::UtcMilliseconds() - connectStartTime > connectMilliseconds) {
      DrawRetryPopup();
      return false;
    }
    LogReport(Format("Connect] nTryCount={0}", nTryCount));
    UtilFunction::ComstomSleep(pauseSeconds);
  }
}

// --- Requests

bool BlockingSocket::SendPacket(const Ptr<OutPacket>& oPacket, PacketProtocol::EINTERCLIENT packetType) {
  m_sLastPacket = oPacket;
  m_LastSendPacketTime = Clock::UtcMilliseconds();
  if (isConnected() && !IsReady()) {
    m_SendBuffer.push_back(oPacket);
  } else if (!Write(oPacket)) {
    DestorySocket();
    DrawRetryPopup();
    return false;
  }
  m_sLastPacket = nullptr;
  m_lastReceivePacketType = packetType;
  return true;
}

int BlockingSocket::TimesSent(std::int32_t packetType) const {
  const auto request = m_dAnswered.find(packetType);
  return request == m_dAnswered.end() || !request->second ? 0 : request->second->timesSent;
}

/// Milliseconds for all that is under way.
std::int64_t BlockingSocket::Patience() const {
  const auto isLong = [](const Ptr<OutPacket>& request) {
    return request->packetType == PacketProtocol::CI_PostLogin ||
           request->packetType == PacketProtocol::CI_NewCharacter;
  };
  return std::ranges::any_of(m_lAwaited, isLong) || std::ranges::any_of(m_SendBuffer, isLong) ? 30000 : 10000;
}

void BlockingSocket::Update() {
  Receive();
  HandlePacket();
  const std::int64_t now = Clock::UtcMilliseconds();
  if (!(m_lAwaited.empty() && m_SendBuffer.empty()) && now - m_LastSendPacketTime > Patience()) {
    LogReport(Format("Update] no answer {0}", PacketProtocol::NameOf(m_lastReceivePacketType)));
    DestorySocket();
    DrawRetryPopup();
  }
}

void BlockingSocket::ForgetRequests() {
  m_lAwaited.clear();
  m_SendBuffer.clear();
  m_lRetry.clear();
  m_dAnswered.clear();
  m_isAsked = false;
}

Json BlockingSocket::Decode(InPacket& iPacket) {
  const std::int32_t size = iPacket.Decode4();
  if (size < 0 || size > iPacket.BytesAvalable()) throw DecodeError("a text longer than its packet");
  std::u16string text(static_cast<std::size_t>(size) / 2, u'\0');
  iPacket.DecodeBuffer(text.data(), static_cast<std::int32_t>(text.size() * 2));
  Json json;
  std::string fault;
  if (!Json::Parse(ToUtf8(text), json, &fault) || !json.IsRecord()) throw DecodeError("no JSON object: " + fault);
  return json;
}

// --- What the connection tells

void BlockingSocket::OnSent(const Ptr<OutPacket>& oPacket) {
  ++oPacket->timesSent;
  m_lAwaited.push_back(oPacket);
}
void BlockingSocket::OnRead() { Sending(false); }
void BlockingSocket::OnClose() {
  m_lastReceivePacketType = PacketProtocol::IC_Init;
  Sending(false);
}

/// The server answers in the order of the requests, so an answer ends the wait also for those before its own. What
/// answers none was not asked for, and ends it for all, unless nobody here knows what it is.
void BlockingSocket::OnWhole(std::int32_t packetType, std::int32_t sessionKey) {
  AccountKeys::SessionKey = sessionKey;
  const auto answered =
      std::ranges::find(m_lAwaited, packetType, [](const auto& request) { return request->packetType; });
  if (answered == m_lAwaited.end() && !HasHandler(packetType)) return;
  m_dAnswered[packetType] = answered == m_lAwaited.end() ? nullptr : *answered;
  m_lAwaited.erase(m_lAwaited.begin(), answered == m_lAwaited.end() ? answered : answered + 1);
}
/// The answer may be long or the line slow; but when its rest never comes, the request is unanswered.
void BlockingSocket::OnPart() { m_LastSendPacketTime = Clock::UtcMilliseconds(); }

void BlockingSocket::BeforeHandler(std::int32_t packetType, bool isMore) {
  if (isMore) UtilFunction::LogError("m_lRecvPacket RemainPacket");
  if (DataMain_Config::GetConfigInt("c_session_sustain") == 0 && !IsAwaited()) DestorySocket();
  Dialogs::ShowNetworkWaiter(false, Format("NetworkManager_{0}", packetType));
}
void BlockingSocket::AfterHandler() { NetworkManager::GetQuestCount(); }

/// As good as none: its request is asked about like any unanswered one.
void BlockingSocket::OnDamaged(std::int32_t packetType) {
  if (const Ptr<OutPacket> request = std::exchange(m_dAnswered[packetType], nullptr)) m_lRetry.push_back(request);
  DrawRetryPopup();
  if (!m_isAsked) Ask();  // nobody had asked for it, but the session may be half changed
}

// --- The question

/// For all that have no answer. What fails while the question stands joins them.
void BlockingSocket::DrawRetryPopup() {
  for (std::vector<Ptr<OutPacket>>* requests : {&m_lAwaited, &m_SendBuffer})
    std::ranges::move(std::exchange(*requests, {}), std::back_inserter(m_lRetry));
  if (m_sLastPacket) m_lRetry.push_back(std::exchange(m_sLastPacket, nullptr));
  if (m_lRetry.empty()) return;
  Dialogs::ShowNetworkWaiter(false, Format("NetworkManager_{0}", PacketProtocol::NameOf(m_lRetry.back()->packetType)));
  if (!m_isAsked) Ask();
}

void BlockingSocket::Ask() {
  m_isAsked = RvSceneManager::Instance() != nullptr;
  const int question = ++m_nQuestion;
  const auto lockSeconds = static_cast<float>(DataMain_Config::GetConfigValue("c_reconnect_input_lock_time"));
  // A tap beside it is a back key, and must not give up what the requests were for: only the buttons answer.
  const auto data = MakeDialog<OpTypedPopupMsg>(
      OpTypedPopupMsg::PopupStyle::YesNoCancel, ResManagerMessage::GetMsg(tryAgainText),
      [this](OpTypedPopupData&) { Retry(); }, [this](OpTypedPopupData&) { Refuse(); }, [](OpTypedPopupData&) {});
  Screens::PopUp(dialog, Value::List{data, lockSeconds}, {}, [this, question] {
    if (m_isAsked && question == m_nQuestion) Ask();  // a screen has closed it before it was answered
  });
}

void BlockingSocket::Retry() {
  NetworkManager* manager = NetworkManager::Instance();
  const bool isAsked = std::exchange(m_isAsked, false);  // else it would be asked again as it closes
  if (RvSceneManager* screens = RvSceneManager::Instance()) screens->CheckSceneClose(dialog);
  if (!manager || !isAsked || m_lRetry.empty()) return;
  if (!IsAwaited()) DestorySocket();  // else the line is back already, and something else under way on it
  Sending(false);
  // They leave in their order, with the hello of a new connection.
  std::ranges::move(std::exchange(m_lRetry, {}), std::back_inserter(m_SendBuffer));
  const Ptr<OutPacket> last = m_SendBuffer.back();
  m_SendBuffer.pop_back();
  if (IsReady()) SendPacketsInBuffer();
  manager->SendPacket(last, PacketProtocol::IC_Init);
  manager->m_bRetryPacket = true;
}

void BlockingSocket::Refuse() {
  ForgetRequests();
  Disconnect();
  if (NetworkChatManager* chat = NetworkChatManager::Instance()) chat->Disconnect();
  UtilFunction::GameReStart(true);
}
