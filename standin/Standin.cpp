/*
 * Builds the game server, the chat server and the download host around one account, then rewrites
 * the host's server list so that both environments lead to the two local ports. A handler at the
 * end of the frame shows the account's notices once the home screen is at rest. The two meet in
 * one pointer, which the latest instance holds.
 */
#include "standin/Standin.h"

#include "data/resources/MessageData_StringSystem.h"
#include "engine/objects/App.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/RvSceneManager.h"

namespace {
Standin* here = nullptr;

/// Whoever plays here keeps his game here too, and learns what is wrong with it once he is at home.
const AtPhase tell(Phase::EndOfFrame, 900, [] {
  if (!here || here->account.notices.empty()) return;
  RvSceneManager* const stack = RvSceneManager::Instance();
  const RvController* const home = stack ? stack->Get_BeforeScreen("KxGameScreen02") : nullptr;
  // An active OpTypedPopup holds the next notice back, so they come one after another.
  if (!home || !home->IsAnimEnded || stack->m_IsBusy() || stack->IsSceneActive("OpTypedPopup")) return;
  Dialogs::ShowMessage(MessageData_StringSystem::GetSystemMsg(here->account.notices.front()));
  here->account.notices.erase(here->account.notices.begin());
});
}  // namespace

Standin::Standin(const Options& options)
    : account(options.isNewAccount),
      game(account, options.gamePort),
      chat(account, options.chatPort),
      downloads(options.content) {
  account.file = options.accountFile;
  account.newsUrl = downloads.Url();
  Json list = downloads.ServerList();
  for (const char* environment : {"listServer_QA", "listServer_Live"}) {
    Json entries = Json::NewList();
    for (Json entry : list[environment].Items()) {
      entry.Set("gameServerIp", "127.0.0.1").Set("gameServerPort", game.Port());
      entries.Add(entry.Set("chatServerIp", "127.0.0.1").Set("chatServerPort", chat.Port()));
    }
    list.Set(environment, entries);
  }
  downloads.SetServerList(std::move(list));
  here = this;
}

Standin::~Standin() {
  // A later instance may have taken the pointer; then it stays.
  if (here == this) here = nullptr;
}
