#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

struct Wait;

/// A GET in the background; http and https addresses. Dropping the last copy aborts it.
class HttpRequest {
 public:
  struct Options {
    std::vector<std::pair<std::string, std::string>> headers = {};
    int timeoutSeconds = 0;     // 0: none
    std::string toFile = {};    // the body goes there instead of into memory
    std::int64_t maxBytes = 0;  // 0: no limit
    int silentSeconds = 30;     // it has failed when nothing comes for so long; 0: it waits on
    bool mayReadFiles = false;  // "file:" instead: never for an address that came from outside
  };
  HttpRequest() = default;
  static HttpRequest Get(std::string url, Options options);
  static HttpRequest Get(std::string url) { return Get(std::move(url), {}); }

  static bool AnyUnderWay();
  /// For tests: blocks until all transfers have ended, so that the next frame finds them done however long they took.
  static void AwaitAll();
  /// For tests: each transfer that has a time limit fails now, as if that had run out.
  static void TimeOutAll();

  bool Done() const;
  Wait Finished() const;  // for routines
  /// Neither a network nor an HTTP error. Else Error tells, and Status the code that came (0: none).
  bool Succeeded() const;
  const std::string& Error() const;
  bool IsStorageFault() const;  // it failed because the body could not be written
  const std::string& Url() const;
  int Status() const;
  float Progress() const;  // 0..1
  std::int64_t BytesReceived() const;
  const std::string& Body() const;
  void Abort();  // counts as failed

 private:
  std::shared_ptr<struct HttpJob> job_;
};
