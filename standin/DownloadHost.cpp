/*
 * Serves the game's downloads over HTTP on a loopback port, with one thread that takes one request
 * per connection. Answer cuts the address down to a file name, TakeFault picks the trouble to act
 * out, Find fetches the bytes and Send writes them. Callers change lists, bundles and troubles
 * under one mutex; Find copies the bytes out under it, so a slow transfer blocks no caller.
 */
#include "standin/DownloadHost.h"

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <stdexcept>

#include "engine/base/Files.h"
#include "engine/base/Format.h"

namespace {
constexpr const char* versionsFile = "Versions.txt";
constexpr const char* serverListFile = "gameserver_android.txt";

// A hang-up counts too, since poll reports it unasked; Silent and Slow end by that.
bool HasData(int peer, int milliseconds) {
  pollfd wanted{peer, POLLIN, 0};
  return poll(&wanted, 1, milliseconds) > 0;
}

/// The last part of the address without its question; empty for what is no plain file name.
bool IsNews(const std::string& file) { return file.ends_with(".png"); }

std::string FileOf(const std::string& request) {
  const std::size_t start = request.find(' ') + 1;
  std::string path = request.substr(start, request.find(' ', start) - start);
  // Without a '?' find gives npos, at which erase would throw; min makes it erase nothing. From
  // "GET /a/b.png?v=2 HTTP/1.1" this line leaves "/a/b.png" and the next "b.png".
  path.erase(std::min(path.find('?'), path.size()));
  path.erase(0, path.rfind('/') + 1);
  return path.starts_with('.') ? std::string() : path;
}
}  // namespace

DownloadHost::DownloadHost(std::string content)
    : content_(std::move(content)), socket_(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  socklen_t size = sizeof address;
  // The port in address is still 0, so bind picks a free one and getsockname tells which.
  if (bind(socket_, reinterpret_cast<sockaddr*>(&address), size) != 0 || listen(socket_, 8) != 0 ||
      getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &size) != 0) {
    close(socket_);
    throw std::runtime_error("the download host finds no free port");
  }
  url_ = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));

  const auto read = [&](const char* file, Json& json) {
    std::string fault;
    if (!Json::Parse(Files::Read(content_ + "/" + file).value_or(""), json, &fault))
      std::fprintf(stderr, "download host: no packed %s in %s: %s\n", file, content_.c_str(), fault.c_str());
  };
  read(versionsFile, versions_);
  read(serverListFile, serverList_);
  for (const char* environment : {"listServer_QA", "listServer_Live"}) {
    Json list = Json::NewList();
    for (Json entry : serverList_[environment].Items()) list.Add(entry.Set("bundlesBaseUrl", url_));
    serverList_.Set(environment, list);
  }
  // Last, because Serve reads what is loaded above; from here on those members need the mutex.
  thread_ = std::thread([this] { Serve(); });
}

DownloadHost::~DownloadHost() {
  stopping_ = true;
  // Wakes the thread from accept, and it finds stopping_ set. The socket is closed only after the
  // join, when the thread no longer uses its number.
  shutdown(socket_, SHUT_RDWR);
  thread_.join();
  close(socket_);
}

Json DownloadHost::ServerList() const {
  const std::lock_guard lock(mutex_);
  return serverList_;
}

void DownloadHost::SetServerList(Json list) {
  const std::lock_guard lock(mutex_);
  serverList_ = std::move(list);
}

void DownloadHost::Misbehave(const std::string& file, Fault fault, int times) {
  const std::lock_guard lock(mutex_);
  troubles_[file] = {fault, times};
}

void DownloadHost::Publish(const std::string& bundle, std::string bytes) {
  const std::lock_guard lock(mutex_);
  Json bundles = Json::NewList(), entry;
  // A bundle known with version 3 is listed again with 4, an unknown one with 1.
  std::int64_t version = 0;
  for (const Json& known : versions_["bundles"].Items()) {
    if (known["bundleName"].Text() == bundle)
      version = known["version"].Int64();
    else
      bundles.Add(known);
  }
  if (!bytes.empty()) {
    entry.Set("bundleName", bundle).Set("version", version + 1).Set("crc", Crc32(bytes));
    bundles.Add(entry.Set("size", static_cast<std::int64_t>(bytes.size())));
  }
  versions_.Set("bundles", std::move(bundles));
  // Empty bytes stay here as a mark: Find then reports the bundle as missing, even if the folder
  // has it. The move comes last, as size and checksum are taken from bytes.
  published_[bundle] = std::move(bytes);
}

void DownloadHost::Renew(const std::string& bundle) {
  std::string bytes;
  if (!Find(bundle, bytes) || bytes.size() < 2) throw std::runtime_error("there is no bundle " + bundle);
  // A package ends with a remark and, before it, the remark's length.
  const std::size_t end = bytes.rfind("PK\5\6") + 20;
  // One more than the present remark, for the '+' added below. In 1000 bytes without a remark the
  // end record starts at 978, end is 998, and the length becomes 1000 - 998 - 2 + 1 = 1, low byte
  // first.
  const auto length = static_cast<std::uint16_t>(bytes.size() - end - 2 + 1);
  bytes[end] = static_cast<char>(length & 0xff);
  bytes[end + 1] = static_cast<char>(length >> 8);
  Publish(bundle, bytes + '+');
}

void DownloadHost::Withdraw(const std::string& bundle) { Publish(bundle, {}); }

std::vector<std::string> DownloadHost::TakeAsked() {
  const std::lock_guard lock(mutex_);
  return std::exchange(asked_, {});
}

bool DownloadHost::Find(const std::string& file, std::string& bytes) const {
  const std::lock_guard lock(mutex_);
  if (file == versionsFile || file == serverListFile) {
    bytes = (file == versionsFile ? versions_ : serverList_).WritePretty();
    return true;
  }
  if (const auto found = published_.find(file); found != published_.end()) {
    bytes = found->second;
    return !bytes.empty();
  }
  if (file.empty()) return false;
  const std::optional<std::string> packed = Files::Read(content_ + (IsNews(file) ? "/news/" : "/bundles/") + file);
  bytes = packed.value_or("");
  return packed.has_value();
}

DownloadHost::Fault DownloadHost::TakeFault(const std::string& file) {
  const std::lock_guard lock(mutex_);
  if (!IsNews(file)) asked_.push_back(file);
  const auto found = troubles_.find(file);
  // With times 2 two requests get the fault and the third none; a negative number is never counted
  // down.
  if (found == troubles_.end() || found->second.times == 0) return Fault::None;
  if (found->second.times > 0) --found->second.times;
  return found->second.fault;
}

/// One after the other, as the game asks.
void DownloadHost::Serve() {
  while (!stopping_) {
    const int peer = accept(socket_, nullptr, nullptr);
    if (peer < 0) continue;
    Answer(peer);
    isHoldingBack_ = false;
    close(peer);
  }
}

void DownloadHost::Answer(int peer) {
  std::string request;
  char part[4096];
  while (request.find("\r\n\r\n") == std::string::npos) {
    // Short waits, so that a client that says nothing can't hold up the destructor's join.
    while (!HasData(peer, 50))
      if (stopping_) return;
    const ssize_t count = recv(peer, part, sizeof part, 0);
    if (count <= 0 || request.size() > 65536) return;
    request.append(part, static_cast<std::size_t>(count));
  }
  const std::string file = FileOf(request);
  const Fault fault = TakeFault(file);
  isHoldingBack_ = fault == Fault::Slow || fault == Fault::Silent;
  if (fault == Fault::Silent) {
    while (!stopping_ && !HasData(peer, 50)) {
    }
    return;
  }
  std::string body;
  const bool isThere = Find(file, body) && fault != Fault::Missing;
  if (!isThere) body = "There is no " + file + " here.";
  // The length stays right, so only the content or its checksum betrays the change.
  if (fault == Fault::Damaged && !body.empty()) body[body.size() / 2] = static_cast<char>(body[body.size() / 2] ^ 0x55);
  // The head goes out whole even for CutOff: by Content-Length the client can tell that bytes are
  // lacking.
  Send(peer,
       "HTTP/1.1 " + std::string(isThere ? "200 OK" : "404 Not Found") +
           "\r\nConnection: close\r\nContent-Type: application/octet-stream\r\nContent-Length: " +
           std::to_string(body.size()) + "\r\n\r\n",
       Fault::None);
  if (!request.starts_with("HEAD ")) Send(peer, body, fault);
}

void DownloadHost::Send(int peer, std::string_view bytes, Fault fault) const {
  if (fault == Fault::CutOff) bytes = bytes.substr(0, bytes.size() / 2);
  while (!bytes.empty() && !stopping_) {
    // 20 bytes and then up to 50 ms of waiting make about 400 bytes a second.
    const std::size_t length = fault == Fault::Slow ? std::min<std::size_t>(bytes.size(), 20) : bytes.size();
    const ssize_t sent = send(peer, bytes.data(), length, MSG_NOSIGNAL);
    if (sent <= 0) return;
    bytes.remove_prefix(static_cast<std::size_t>(sent));
    if (fault == Fault::Slow && HasData(peer, 50)) return;  // the other side has hung up
  }
}
