/*
 * Asks a real socket on the loopback interface, which a thread answers once with an echo. The
 * order matters: first an answer, then a bound socket that stays silent, then a closed one.
 */
#include "engine/device/Udp.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <thread>

namespace {
TEST(Udp, AsksOnceAndGivesUp) {
  const int server = socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0);
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  socklen_t size = sizeof address;
  ASSERT_EQ(bind(server, reinterpret_cast<sockaddr*>(&address), size), 0);
  // The port was left 0, so the system chose a free one, which is read back here.
  getsockname(server, reinterpret_cast<sockaddr*>(&address), &size);
  const int port = ntohs(address.sin_port);
  std::thread thread([server] {
    char question[64];
    sockaddr_in peer{};
    socklen_t peerSize = sizeof peer;
    const ssize_t count = recvfrom(server, question, sizeof question, 0, reinterpret_cast<sockaddr*>(&peer), &peerSize);
    sendto(server, question, static_cast<std::size_t>(count), 0, reinterpret_cast<sockaddr*>(&peer), peerSize);
  });
  // The zero byte inside shows that neither way cuts the data as a C string.
  EXPECT_EQ(Udp::Ask("127.0.0.1", port, std::string_view("a\0b", 3), 3), std::string("a\0b", 3));
  // Once the thread has ended nobody answers, so the next question must run out of time.
  thread.join();

  std::string error;
  EXPECT_FALSE(Udp::Ask("127.0.0.1", port, "again", 0.05f, &error, Udp::Address::Last));
  EXPECT_EQ(error, "no answer in time");
  close(server);
  EXPECT_FALSE(Udp::Ask("127.0.0.1", port, "nobody", 3, &error));
  EXPECT_FALSE(Udp::Ask("no such host", 123, "x", 3, &error));
  EXPECT_FALSE(error.empty());
  EXPECT_EQ(Udp::HostName("no address"), "");
}
}  // namespace
