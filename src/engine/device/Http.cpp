/*
 * Runs GET transfers through libcurl's multi interface on one worker thread and hands their
 * results to the main thread. Get fills in a transfer and queues it; the worker gives it a handle,
 * collects the body in memory or in a part file, concludes it and queues it as finished. Deliver
 * then sets isDone, and until that moment the getters for error, status and body give empty
 * results, so they don't read what the worker is still writing. One mutex guards both queues and
 * the count of open transfers; the abort flag and the byte counts are atomic.
 */
#include "engine/device/Http.h"

#include <curl/curl.h>

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <cstdio>
#include <mutex>
#include <thread>

#include "engine/objects/App.h"
#include "engine/objects/Routine.h"

/// One transfer. The worker thread writes the result while it runs; the main thread reads it once `isDone` is set,
/// which happens on the main thread at the beginning of a frame.
struct HttpTransfer {
  std::string url;
  HttpRequest::Options options;

  std::atomic<bool> isAborted = false;
  std::atomic<std::int64_t> received = 0;
  std::atomic<std::int64_t> expected = 0;

  std::string body;
  std::string error;
  int status = 0;
  bool isDone = false;

  CURL* handle = nullptr;
  curl_slist* headers = nullptr;
  std::FILE* file = nullptr;
  // Curl writes its detailed message here during the transfer, so the buffer has to live as long
  // as the handle.
  char fault[CURL_ERROR_SIZE] = {};
};

// Copies of a request share the job, while the worker holds only the transfer. If the worker held
// the job too, dropping the last request would not abort anything.
struct HttpJob {
  std::shared_ptr<HttpTransfer> transfer;
  HttpJob();
  ~HttpJob();
};

namespace {
// IsStorageFault recognises a failure by this beginning, so every write error has to start with
// it.
const std::string none, cannotWrite = "can't write ";

/// Runs all transfers in one thread of its own.
class HttpWorker {
 public:
  void Add(std::shared_ptr<HttpTransfer> transfer) {
    {
      const std::lock_guard lock(mutex_);
      if (!multi_) {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        multi_ = curl_multi_init();
        // Ends the thread before the libraries below it clean up at the program's end.
        static const struct Stopper {
          ~Stopper() { TheWorker().Stop(); }
        } stopper;
        thread_ = std::thread([this] { Run(); });
      }
      fresh_.push_back(std::move(transfer));
      // Raised under the lock that queues the transfer, so End can't lower the count first.
      ++underWay_;
    }
    curl_multi_wakeup(multi_);
  }

  void Wake() {
    if (multi_ && !isStopped_) curl_multi_wakeup(multi_);
  }

  // Returns once the worker has queued every transfer as finished; isDone still waits for the next
  // Deliver.
  void AwaitAll() {
    std::unique_lock lock(mutex_);
    hasEnded_.wait(lock, [this] { return underWay_ == 0; });
  }

  void Deliver() {
    // Spares the lock in frames where nothing ended. The flag is cleared before the swap: a
    // transfer that ends in between is taken now or leaves the flag set for the next frame.
    if (!hasFinished_.exchange(false)) return;
    std::vector<std::shared_ptr<HttpTransfer>> finished;
    {
      const std::lock_guard lock(mutex_);
      finished.swap(finished_);
    }
    for (const auto& transfer : finished) transfer->isDone = true;
  }

  /// Never destroyed: requests with static lifetime end after it.
  static HttpWorker& TheWorker() {
    static auto* const worker = new HttpWorker;
    return *worker;
  }

 private:
  void Stop() {
    isStopped_ = true;
    curl_multi_wakeup(multi_);
    thread_.join();
  }

  void Run() {
    std::vector<std::shared_ptr<HttpTransfer>> running;
    while (!isStopped_) {
      std::vector<std::shared_ptr<HttpTransfer>> fresh;
      {
        const std::lock_guard lock(mutex_);
        fresh.swap(fresh_);
      }
      for (auto& transfer : fresh) {
        if (Begin(*transfer))
          running.push_back(std::move(transfer));
        else
          End(std::move(transfer));
      }
      int count = 0;
      curl_multi_perform(multi_, &count);
      int left = 0;
      while (const CURLMsg* message = curl_multi_info_read(multi_, &left)) {
        if (message->msg != CURLMSG_DONE) continue;
        // Copied now, because the message is no longer valid once Conclude removes the handle.
        const CURLcode result = message->data.result;
        const auto at = std::find_if(running.begin(), running.end(),
                                     [&](const auto& transfer) { return transfer->handle == message->easy_handle; });
        Conclude(**at, result);
        End(std::move(*at));
        running.erase(at);
      }
      for (std::size_t i = 0; i < running.size();) {
        if (!running[i]->isAborted) {
          // Moves on only when nothing was erased: with entry 1 of three erased, the third slides
          // to index 1 and is looked at next.
          ++i;
          continue;
        }
        Conclude(*running[i], CURLE_ABORTED_BY_CALLBACK);
        End(std::move(running[i]));
        running.erase(running.begin() + static_cast<std::ptrdiff_t>(i));
      }
      // Sleeps until a socket stirs, a wakeup comes or a second has passed. The wakeup makes new
      // and aborted transfers count at once.
      curl_multi_poll(multi_, nullptr, 0, 1000, nullptr);
    }
    // Handles have to leave the multi handle before it is cleaned up.
    for (const auto& transfer : running) Conclude(*transfer, CURLE_ABORTED_BY_CALLBACK);
    curl_multi_cleanup(multi_);
  }

  // The body grows under this name, so that the final name appears only with a complete file.
  static std::string PartPath(const HttpTransfer& transfer) { return transfer.options.toFile + ".part"; }

  bool Begin(HttpTransfer& transfer) {
    for (const auto& [name, value] : transfer.options.headers) {
      if ((name + value).find_first_of("\r\n") != std::string::npos) {
        transfer.error = "a header with a line break";
        return false;
      }
      // Without a value curl wants the semicolon, or it leaves the header out.
      transfer.headers =
          curl_slist_append(transfer.headers, (value.empty() ? name + ";" : name + ": " + value).c_str());
    }
    if (!transfer.options.toFile.empty()) {
      transfer.file = std::fopen(PartPath(transfer).c_str(), "wbe");
      if (!transfer.file) {
        transfer.error = cannotWrite + PartPath(transfer);
        curl_slist_free_all(transfer.headers);
        return false;
      }
    }
    CURL* const handle = transfer.handle = curl_easy_init();
    curl_easy_setopt(handle, CURLOPT_URL, transfer.url.c_str());
    if (transfer.url.starts_with("http://127."))
      curl_easy_setopt(handle, CURLOPT_PROXY, "");  // no other machine can reach it
    curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, transfer.options.mayReadFiles ? "file" : "http,https");
    // Set apart from the line above, so that a redirect can't lead to a file even when the first
    // address may.
    curl_easy_setopt(handle, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(handle, CURLOPT_MAXREDIRS, 10L);
    // Makes a status of 400 or more an error: a 404 fails, and Conclude still reads its code.
    curl_easy_setopt(handle, CURLOPT_FAILONERROR, 1L);
    // Curl keeps only the pointer, so the list is freed in Conclude and not here.
    curl_easy_setopt(handle, CURLOPT_HTTPHEADER, transfer.headers);
    curl_easy_setopt(handle, CURLOPT_TIMEOUT, static_cast<long>(std::max(transfer.options.timeoutSeconds, 0)));
    curl_easy_setopt(handle, CURLOPT_CONNECTTIMEOUT, static_cast<long>(std::max(transfer.options.silentSeconds, 0)));
    curl_easy_setopt(handle, CURLOPT_LOW_SPEED_LIMIT, 1L);
    // Fails when less than one byte a second comes for this long; 0 switches the check off.
    curl_easy_setopt(handle, CURLOPT_LOW_SPEED_TIME, static_cast<long>(std::max(transfer.options.silentSeconds, 0)));
    // Keeps curl's timeouts from using signals, which don't suit a program with several threads.
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L);
    curl_easy_setopt(handle, CURLOPT_ERRORBUFFER, transfer.fault);
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, &HttpWorker::Receive);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, &transfer);
    curl_multi_add_handle(multi_, handle);
    return true;
  }

  // Curl calls this on the worker thread for each piece of the body. Returning less than `count`
  // makes the transfer fail; an error text set before that is kept by Conclude.
  static std::size_t Receive(const char* bytes, std::size_t, std::size_t count, void* target) {
    HttpTransfer& transfer = *static_cast<HttpTransfer*>(target);
    if (transfer.isAborted) return 0;
    if (transfer.received == 0) {
      curl_off_t length = 0;
      curl_easy_getinfo(transfer.handle, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
      // Curl gives -1 when the server names no length.
      transfer.expected = length;
    }
    const std::int64_t received = transfer.received + static_cast<std::int64_t>(count);
    // With a limit of 1000, an announced length of 5000 fails at the first piece; with an unknown
    // length it fails at the piece that takes the sum past 1000.
    if (transfer.options.maxBytes > 0 &&
        std::max<std::int64_t>(received, transfer.expected) > transfer.options.maxBytes) {
      transfer.error = "larger than " + std::to_string(transfer.options.maxBytes) + " bytes";
      return 0;
    }
    if (transfer.file) {
      if (std::fwrite(bytes, 1, count, transfer.file) != count) {
        transfer.error = cannotWrite + PartPath(transfer);
        return 0;
      }
    } else {
      transfer.body.append(bytes, count);
    }
    transfer.received = received;
    return count;
  }

  void Conclude(HttpTransfer& transfer, CURLcode result) {
    long status = 0;
    // The status has to be read before the handle is cleaned up.
    curl_easy_getinfo(transfer.handle, CURLINFO_RESPONSE_CODE, &status);
    transfer.status = static_cast<int>(status);
    if (transfer.isAborted)
      transfer.error = "aborted";
    else if (result != CURLE_OK && transfer.error.empty())
      transfer.error = transfer.fault[0] ? transfer.fault : curl_easy_strerror(result);
    curl_multi_remove_handle(multi_, transfer.handle);
    curl_easy_cleanup(transfer.handle);
    curl_slist_free_all(transfer.headers);
    transfer.handle = nullptr;
    if (transfer.file) {
      const std::string part = PartPath(transfer);
      // Closing writes out what is still buffered, so a full disk may show only here. The rename
      // follows only when that went well, and any failure removes the part file.
      const bool isWritten = std::fclose(transfer.file) == 0;
      if (transfer.error.empty() && (!isWritten || std::rename(part.c_str(), transfer.options.toFile.c_str()) != 0))
        transfer.error = cannotWrite + transfer.options.toFile;
      if (!transfer.error.empty()) std::remove(part.c_str());
    }
    if (!transfer.error.empty()) transfer.body.clear();
  }

  void End(std::shared_ptr<HttpTransfer> transfer) {
    const std::lock_guard lock(mutex_);
    finished_.push_back(std::move(transfer));
    hasFinished_ = true;
    --underWay_;
    hasEnded_.notify_all();
  }

  CURLM* multi_ = nullptr;
  std::thread thread_;
  std::atomic<bool> isStopped_ = false;
  std::atomic<bool> hasFinished_ = false;
  std::mutex mutex_;
  std::condition_variable hasEnded_;
  int underWay_ = 0;
  // `fresh_` goes from main thread to worker, `finished_` back. Both are swapped out whole, so
  // that the lock is held only briefly.
  std::vector<std::shared_ptr<HttpTransfer>> fresh_, finished_;
};

const AtPhase deliver(Phase::Input, 0, [] { HttpWorker::TheWorker().Deliver(); });
}  // namespace

HttpJob::HttpJob() : transfer(std::make_shared<HttpTransfer>()) {}

HttpJob::~HttpJob() {
  // Also runs after a normal end, where the flag no longer changes the result. The worker's own
  // pointer keeps an unfinished transfer alive until it has ended.
  transfer->isAborted = true;
  HttpWorker::TheWorker().Wake();
}

// Weak pointers, so that the list keeps no bodies in memory. It has no lock: Get, AnyUnderWay and
// TimeOutAll belong on one thread.
static std::vector<std::weak_ptr<HttpTransfer>>& Begun() {
  static auto* const transfers = new std::vector<std::weak_ptr<HttpTransfer>>;
  return *transfers;
}

bool HttpRequest::AnyUnderWay() {
  std::erase_if(Begun(), [](const std::weak_ptr<HttpTransfer>& transfer) {
    const std::shared_ptr<HttpTransfer> held = transfer.lock();
    return !held || held->isDone || held->isAborted;
  });
  return !Begun().empty();
}

void HttpRequest::AwaitAll() { HttpWorker::TheWorker().AwaitAll(); }

void HttpRequest::TimeOutAll() {
  for (const std::weak_ptr<HttpTransfer>& begun : Begun())
    if (const auto transfer = begun.lock(); transfer && transfer->options.timeoutSeconds > 0)
      transfer->isAborted = true;
  HttpWorker::TheWorker().Wake();
}

HttpRequest HttpRequest::Get(std::string url, Options options) {
  HttpRequest request;
  request.job_ = std::make_shared<HttpJob>();
  HttpTransfer& transfer = *request.job_->transfer;
  transfer.url = std::move(url);
  transfer.options = std::move(options);
  AnyUnderWay();  // forgets those that have ended
  Begun().push_back(request.job_->transfer);
  // Comes last, since the worker may read the address and options from here on.
  HttpWorker::TheWorker().Add(request.job_->transfer);
  return request;
}

bool HttpRequest::Done() const { return !job_ || job_->transfer->isDone; }

Wait HttpRequest::Finished() const {
  // The copy keeps the job alive while a routine waits, even if the caller drops its own request.
  return Until([request = *this] { return request.Done(); });
}

// A request that was never started is done but has not succeeded, and its error is empty.
bool HttpRequest::Succeeded() const { return job_ && Done() && job_->transfer->error.empty(); }
const std::string& HttpRequest::Error() const { return job_ && Done() ? job_->transfer->error : none; }
const std::string& HttpRequest::Url() const { return job_ ? job_->transfer->url : none; }
bool HttpRequest::IsStorageFault() const { return Error().starts_with(cannotWrite); }
int HttpRequest::Status() const { return job_ && Done() ? job_->transfer->status : 0; }

float HttpRequest::Progress() const {
  if (!job_) return 0;
  if (Succeeded()) return 1;
  const std::int64_t expected = job_->transfer->expected;
  // 250 of 1000 bytes give 0.25. With an unknown length it stays 0 until success makes it 1.
  return expected > 0 ? std::min(static_cast<float>(BytesReceived()) / static_cast<float>(expected), 1.0f) : 0;
}

std::int64_t HttpRequest::BytesReceived() const { return job_ ? job_->transfer->received.load() : 0; }
const std::string& HttpRequest::Body() const { return job_ && Done() ? job_->transfer->body : none; }

void HttpRequest::Abort() {
  if (!job_ || Done()) return;
  // Done turns true only in a later frame, after the worker has concluded the transfer.
  job_->transfer->isAborted = true;
  HttpWorker::TheWorker().Wake();
}
