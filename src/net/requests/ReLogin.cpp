#include "net/requests/Requests.h"
#include "net/wire/NetworkChatManager.h"
#include "ui/stack/Restart.h"

using namespace PacketProtocol;

namespace {
/// The server knows the session no more, or another device has taken it. Sent unasked; the game begins anew.
void OnResponse_ReLogin(InPacket& iPacket) {
  iPacket.Decode1();
  const NetworkManager* manager = NetworkManager::Instance();
  const bool isRetry = manager && manager->m_bRetryPacket;
  Dialogs::ShowMessage(isRetry ? 20924 : 20417, [] {
    if (NetworkManager* server = NetworkManager::Instance()) server->Disconnect();
    if (NetworkChatManager* chat = NetworkChatManager::Instance()) chat->Disconnect();
    UtilFunction::GameReStart(true);
  });
}

void InitPacket_ReLogin() { Net::AddPacketHandlers({{IC_ReLogin, OnResponse_ReLogin}}); }
const Net::Family reLoginFamily(Net::Family::Common, InitPacket_ReLogin);
}  // namespace
