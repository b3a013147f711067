#pragma once

#include <string>

#include "standin/Account.h"
#include "standin/DownloadHost.h"
#include "standin/PacketServer.h"

/// All that the client talks to, on this machine: the host of its downloads, whose server list names the game server
/// and the chat server, and the one account behind both. The client needs to know only the host's address:
///
///   Standin servers({.content = folder});
///   UtilFunction::SetRegion_BundlesBaseUrlDown(servers.Url());
class Standin {
 public:
  struct Options {
    std::string content;             // the folder that the packer has written
    int gamePort = 0, chatPort = 0;  // 0: free ones
    bool isNewAccount = false;       // the player begins with the first character
    std::string accountFile = {};    // where the account is kept from one start to the next; empty: nowhere
  };
  explicit Standin(const Options& options);
  ~Standin();
  Standin(const Standin&) = delete;
  Standin& operator=(const Standin&) = delete;
  const std::string& Url() const { return downloads.Url(); }

  Account account;
  PacketServer game, chat;
  DownloadHost downloads;
};
