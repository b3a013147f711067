#pragma once

#include <atomic>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "engine/base/Json.h"

/// Where the game downloads from, on a free port of this machine: server list, versions file, bundles and the pictures
/// of news as the packer has written them. Region, environment, version and platform in an address make no difference:
/// its last part counts.
///
/// Tests let it misbehave and renew bundles; all may be called while it serves.
class DownloadHost {
 public:
  /// `content` is the folder that the packer has written.
  explicit DownloadHost(std::string content);
  ~DownloadHost();
  DownloadHost(const DownloadHost&) = delete;
  DownloadHost& operator=(const DownloadHost&) = delete;

  const std::string& Url() const { return url_; }

  /// What "gameserver_android.txt" says. It leads back to this host; the game server's address is the caller's to tell.
  Json ServerList() const;
  void SetServerList(Json list);

  enum class Fault {
    None,
    Missing,  // 404
    CutOff,   // the connection ends half-way
    Damaged,  // one byte is another
    Slow,     // some hundred bytes a second
    Silent    // takes the request and says nothing
  };
  /// For the file's next so many requests; below 0 for all.
  void Misbehave(const std::string& file, Fault fault, int times = -1);
  /// Whether a request waits right now because its fault is Slow or Silent.
  bool IsHoldingBack() const { return isHoldingBack_; }

  /// Other content for a bundle, told by the versions file from now on.
  void Publish(const std::string& bundle, std::string bytes);
  /// The same content, packed anew: the game must download it again.
  void Renew(const std::string& bundle);
  /// The versions file no longer knows it.
  void Withdraw(const std::string& bundle);

  /// Names of the files asked for since the last call, in order; without the pictures of news.
  std::vector<std::string> TakeAsked();

 private:
  struct Trouble {
    Fault fault = Fault::None;
    int times = 0;
  };
  void Serve();
  void Answer(int peer);
  void Send(int peer, std::string_view bytes, Fault fault) const;
  bool Find(const std::string& file, std::string& bytes) const;
  Fault TakeFault(const std::string& file);

  std::string content_, url_;
  int socket_ = -1;
  std::atomic<bool> stopping_ = false, isHoldingBack_ = false;
  std::thread thread_;

  mutable std::mutex mutex_;  // for all below
  Json serverList_, versions_;
  std::map<std::string, std::string> published_;  // in place of the packed files
  std::map<std::string, Trouble> troubles_;
  std::vector<std::string> asked_;
};
