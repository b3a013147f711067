#include <csignal>
#include <cstdio>

#include "standin/DownloadHost.h"

// standin CONTENT: what the client talks to, as a program of its own: `standin build/release/content` prints the
// address for `client --host` and serves until it is ended.

int main(int argc, char** argv) {
  if (argc != 2) {
    std::fprintf(stderr, "standin CONTENT\n");
    return 2;
  }
  sigset_t ends;
  sigemptyset(&ends);
  sigaddset(&ends, SIGINT);
  sigaddset(&ends, SIGTERM);
  sigprocmask(SIG_BLOCK, &ends, nullptr);
  const DownloadHost host(argv[1]);
  std::printf("%s\n", host.Url().c_str());
  std::fflush(stdout);
  int signal = 0;
  sigwait(&ends, &signal);
  return 0;
}
