#include "standin/Standin.h"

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
}
