/*
 * Runs HttpRequest against a small server in the same process. The server's thread takes one
 * connection at a time and picks its answer by the path, including cut, slow and silent ones. The
 * tests start a request, step the game until it is done, and then look at status, body and error.
 * Since the server is busy until a connection ends, a request that hangs holds up the next one.
 */
#include "engine/device/Http.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <thread>

#include "engine/base/Files.h"
#include "engine/objects/App.h"
#include "support/Harness.h"

namespace {
using namespace std::chrono_literals;

/// Answers on a free port of this machine, one connection after the other.
class Server {
 public:
  Server() : socket_(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    if (bind(socket_, reinterpret_cast<sockaddr*>(&address), size) != 0 || listen(socket_, 8) != 0) std::abort();
    // The port was left at 0, which lets the system pick a free one; only now can it be read back
    // for the url.
    getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &size);
    url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
    thread_ = std::thread([this] {
      for (int peer; (peer = accept(socket_, nullptr, nullptr)) >= 0; close(peer)) Answer(peer);
    });
  }
  ~Server() {
    // Shutting the socket down makes the waiting accept fail, which ends the thread's loop. It is
    // closed only after the join, so that the thread can't use a number that has been given away
    // again.
    shutdown(socket_, SHUT_RDWR);
    thread_.join();
    close(socket_);
  }

  std::string url;
  std::string asked;  // by the last finished request

 private:
  // Without the flag, writing to a client that has gone would raise SIGPIPE and end the whole test
  // program.
  static void Send(int peer, const std::string& text) { send(peer, text.data(), text.size(), MSG_NOSIGNAL); }
  static std::string Page(const std::string& status, const std::string& body, const std::string& headers = "") {
    return "HTTP/1.1 " + status + "\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) + "\r\n" +
           headers + "\r\n" + body;
  }
  void Answer(int peer) {
    std::string request;
    char part[4096];
    // A request may arrive in several parts; the blank line marks the end of its headers. A client
    // that leaves before that gets no answer.
    while (request.find("\r\n\r\n") == std::string::npos) {
      const ssize_t count = recv(peer, part, sizeof part, 0);
      if (count <= 0) return;
      request.append(part, static_cast<std::size_t>(count));
    }
    // Skips the four characters of "GET " and reads up to the next space: "GET /hello HTTP/1.1"
    // gives "/hello".
    const std::string path = request.substr(4, request.find(' ', 4) - 4);
    if (path == "/hello") Send(peer, Page("200 OK", "hello"));
    if (path == "/moved") Send(peer, Page("302 Found", "", "Location: /hello\r\n"));
    if (path == "/stolen") Send(peer, Page("302 Found", "", "Location: file:///etc/hostname\r\n"));
    if (path == "/missing") Send(peer, Page("404 Not Found", "no such page"));
    if (path == "/large") Send(peer, Page("200 OK", std::string(500'000, 'x')));
    // Promises 100 bytes and sends 4, hence the "96 bytes" expected in the error.
    if (path == "/cut") Send(peer, "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf");
    if (path == "/slow") {
      Send(peer, "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\n" + std::string(50, 'x'));
      recv(peer, part, sizeof part, 0);  // until the other side gives up
    }
    if (path == "/silent") recv(peer, part, sizeof part, 0);
    asked = request;
  }

  int socket_;
  std::thread thread_;
};

class HttpTest : public testing::Test {
 protected:
  // Gives up after 5000 steps with a pause of a millisecond each, so at least five seconds. The
  // one-second limits tested at the end have to fit into that.
  bool StepUntil(const std::function<bool()>& holds) {
    for (int i = 0; i < 5000 && !holds(); ++i) {
      game_.Step();
      std::this_thread::sleep_for(1ms);
    }
    return holds();
  }
  void Finish(const HttpRequest& request) {
    EXPECT_TRUE(StepUntil([&] { return request.Done(); })) << request.Url();
  }
  Harness game_;
  Server server_;
};

TEST_F(HttpTest, GetsPagesAndTellsFaults) {
  struct Case {
    std::string path;
    int status;
    std::string body, error;
  };
  // A redirect is followed, but not to a file: that request fails and keeps the status 302. A page
  // with status 404 counts as a failure and its text isn't handed out.
  const Case cases[] = {{"/hello", 200, "hello", ""},
                        {"/moved", 200, "hello", ""},
                        {"/missing", 404, "", "404"},
                        {"/stolen", 302, "", "file"},
                        {"/cut", 200, "", "96 bytes"}};
  for (const Case& one : cases) {
    const HttpRequest request = HttpRequest::Get(server_.url + one.path);
    EXPECT_FALSE(request.Done());  // never inside the call
    Finish(request);
    EXPECT_EQ(request.Succeeded(), one.error.empty()) << one.path;
    EXPECT_EQ(request.Status(), one.status) << one.path;
    EXPECT_EQ(request.Body(), one.body) << one.path;
    // Searching for an empty text always succeeds, so this says nothing about the rows without an
    // error.
    EXPECT_NE(request.Error().find(one.error), std::string::npos) << one.path << ": " << request.Error();
    EXPECT_EQ(request.Url(), server_.url + one.path);
  }
  // None of these gets an answer over HTTP, so the status stays 0 and only the error tells what
  // happened.
  for (const char* url : {"", "nonsense", "ftp://127.0.0.1/x", "http://127.0.0.1:1/"}) {
    const HttpRequest request = HttpRequest::Get(url);
    Finish(request);
    EXPECT_FALSE(request.Succeeded());
    EXPECT_FALSE(request.Error().empty());
    EXPECT_EQ(request.Status(), 0);
  }
}

TEST_F(HttpTest, ReadsFiles) {
  const std::string path = Files::Home() + "/a page";
  ASSERT_TRUE(Files::WriteWhole(path, "text"));
  // The space in the file's name has to be written as %20 in the address and turned back before
  // the file is opened.
  const HttpRequest found = HttpRequest::Get("file://" + Files::Home() + "/a%20page", {.mayReadFiles = true});
  const HttpRequest refused = HttpRequest::Get(found.Url());
  const HttpRequest missing = HttpRequest::Get("file://" + path + "s", {.mayReadFiles = true});
  Finish(refused);
  EXPECT_FALSE(refused.Succeeded()) << "only on request";
  Finish(found);
  Finish(missing);
  EXPECT_TRUE(found.Succeeded()) << found.Error();
  EXPECT_EQ(found.Body(), "text");
  EXPECT_FALSE(missing.Succeeded());
}

TEST_F(HttpTest, LimitsHeadersAndFiles) {
  HttpRequest::Options options;
  options.headers = {{"X-One", "1"}, {"X-Empty", ""}};
  options.toFile = Files::Home() + "/page";
  const HttpRequest request = HttpRequest::Get(server_.url + "/large", options);
  Finish(request);
  EXPECT_TRUE(request.Succeeded()) << request.Error();
  EXPECT_EQ(request.Progress(), 1);
  EXPECT_EQ(request.BytesReceived(), 500'000);
  EXPECT_EQ(Files::Size(options.toFile), 500'000);
  EXPECT_EQ(request.Body(), "");

  // One byte less than the page has. Neither the file nor its ".part" may remain after the
  // failure.
  options.maxBytes = 499'999;
  options.toFile += "2";
  const HttpRequest tooLarge = HttpRequest::Get(server_.url + "/large", options);
  Finish(tooLarge);
  EXPECT_FALSE(tooLarge.Succeeded());
  EXPECT_FALSE(Files::Exists(options.toFile));
  EXPECT_FALSE(Files::Exists(options.toFile + ".part"));

  // The line break in the value would add a second header to the request. It must fail before it
  // is sent, so the server's last request is still the one for the large page, with the headers
  // set earlier.
  options.headers = {{"X", "1\r\nY: 2"}};
  const HttpRequest forged = HttpRequest::Get(server_.url + "/hello", options);
  Finish(forged);
  EXPECT_FALSE(forged.Succeeded());
  EXPECT_NE(server_.asked.find("X-One: 1\r\nX-Empty:\r\n"), std::string::npos) << server_.asked;
}

TEST_F(HttpTest, EndsByAbortDropAndTimeOut) {
  HttpRequest request = HttpRequest::Get(server_.url + "/slow");
  EXPECT_TRUE(StepUntil([&] { return request.BytesReceived() == 50; }));
  // 50 of the 100 promised bytes have come.
  EXPECT_EQ(request.Progress(), 0.5f);
  EXPECT_FALSE(request.Done());
  request.Abort();
  Finish(request);
  EXPECT_FALSE(request.Succeeded());
  EXPECT_EQ(request.Error(), "aborted");

  request = HttpRequest::Get(server_.url + "/slow");
  EXPECT_TRUE(StepUntil([&] { return request.BytesReceived() == 50; }));
  request = HttpRequest::Get(server_.url + "/hello");  // the server is free for it once the dropped one has gone
  Finish(request);
  EXPECT_EQ(request.Body(), "hello");

  // A pointer to a member lets one loop set either limit. "/slow" stalls after half its body,
  // while "/silent" doesn't send a byte.
  struct Limit {
    int HttpRequest::Options::* limit;
    const char* path;
  };
  for (const Limit& c : {Limit{&HttpRequest::Options::timeoutSeconds, "/slow"},
                         Limit{&HttpRequest::Options::silentSeconds, "/silent"}}) {
    HttpRequest::Options options;
    options.*c.limit = 1;
    request = HttpRequest::Get(server_.url + c.path, options);
    Finish(request);
    EXPECT_FALSE(request.Succeeded());
  }
}
}  // namespace
