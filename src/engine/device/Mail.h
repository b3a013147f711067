#pragma once

#include <atomic>
#include <cstdint>
#include <string>

/// A letter to an SMTP server that wants a login.
struct Mail {
  std::string server, user, password;
  int port = 587;
  std::string from, to, subject, body;

  struct Attachment {
    std::string name, bytes;
    std::int64_t created = 0, changed = 0, read = 0;  // UTC seconds
  } attachment;                                       // none without a name

  std::string authorities;  // file with the certificates to trust instead of the system's

  /// Set from another thread: the sending ends within a second or so, as failed.
  const std::atomic<bool>* stop = nullptr;

  /// Blocks until the server has taken it. The connection is always encrypted before the login, and the server's
  /// certificate checked. False: `error` says why, without the secrets.
  bool Send(std::string& error) const;
};
