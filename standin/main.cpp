/*
 * Runs a game server and a chat server from one loop. main reads the switches into
 * Standin::Options, moves the home folder to a temporary one, opens the content and serves until
 * SIGINT or SIGTERM sets a flag. It returns 2 for wrong arguments, 1 if the content can't be
 * opened or a standard exception ends the serving, and 0 after a regular end.
 */
#include <getopt.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <filesystem>
#include <string>

#include "engine/assets/Assets.h"
#include "engine/base/Files.h"
#include "standin/Habits.h"
#include "standin/Standin.h"

namespace {
constexpr const char* help = R"(The servers that the client talks to, as a program of its own:

  standin [switches] CONTENT      such as: standin build/release/content

CONTENT is a folder that the packer has written. The first line printed is the address for `client --host`. It serves
until it is ended, and forgets the player then, unless he is kept in a file.

  --port N         of the game server; without it a free one
  --chat-port N    of the chat server
  --new            the player has no character yet
  --account FILE   keeps the player there
  --nature NAMES   its habits: "second" for all that differ from the usual ones, or names; a wrong one lists them
  --help           this text
)";

// A type that a signal handler may write. The loop looks at it once per turn.
volatile std::sig_atomic_t isEnded = 0;

int Port(const char* text) {
  int port = 0;
  char end = 0;
  // The %c catches whatever follows the number: "80x" gives 2 matches and is refused, as are "0"
  // and "65536".
  if (std::sscanf(text, "%d%c", &port, &end) == 1 && port > 0 && port < 65536) return port;
  std::fprintf(stderr, "standin: %s is no port\n", text);
  std::exit(2);
}

/// Settings that the tables ask for, such as the region, are not the player's own.
struct OwnHome {
  // mkdtemp writes the real name over the X's, so the destructor removes the very folder that was
  // made.
  std::string folder = (std::filesystem::temp_directory_path() / "standin-XXXXXX").string();
  OwnHome() {
    if (mkdtemp(folder.data())) Files::SetHome(folder);
  }
  ~OwnHome() {
    std::error_code ignored;
    std::filesystem::remove_all(folder, ignored);
  }
};
}  // namespace

int main(int argc, char** argv) {
  enum Switch { GamePort = 1, ChatPort, New, AccountFile, Nature, Help };
  static const option known[] = {{"port", required_argument, nullptr, GamePort},
                                 {"chat-port", required_argument, nullptr, ChatPort},
                                 {"new", no_argument, nullptr, New},
                                 {"account", required_argument, nullptr, AccountFile},
                                 {"nature", required_argument, nullptr, Nature},
                                 {"help", no_argument, nullptr, Help},
                                 {}};
  Standin::Options options;
  for (int found; (found = getopt_long(argc, argv, "", known, nullptr)) != -1;) {
    switch (found) {
      case GamePort: options.gamePort = Port(optarg); break;
      case ChatPort: options.chatPort = Port(optarg); break;
      case New: options.isNewAccount = true; break;
      case AccountFile: options.accountFile = optarg; break;
      case Nature:
        if (Habit::Choose(optarg)) break;
        std::fprintf(stderr, "standin: --nature takes \"second\" or, with commas between them:\n%s",
                     Habit::Table().c_str());
        return 2;
      case Help: std::fputs(help, stdout); return 0;
      default: std::fputs("Try --help.\n", stderr); return 2;
    }
  }
  if (optind + 1 != argc) {
    std::fputs(help, stderr);
    return 2;
  }
  options.content = argv[optind];
  // Stands before Assets::Open, so that settings read there come from the new home, and before
  // `servers`, so that the folder is removed after they are gone.
  const OwnHome home;
  if (!Assets::Open(options.content)) return 1;
  // With the handlers in place a signal lets main return, and OwnHome's destructor runs.
  std::signal(SIGINT, [](int) { isEnded = 1; });
  std::signal(SIGTERM, [](int) { isEnded = 1; });
  try {
    Standin servers(options);
    std::printf("%s\ngame server: port %d, chat server: port %d\n", servers.Url().c_str(), servers.game.Port(),
                servers.chat.Port());
    // Into a pipe the output would stay in the buffer while the loop runs, and whoever waits for
    // the address wouldn't get it.
    std::fflush(stdout);
    while (!isEnded) {
      servers.game.Wait(10);
      servers.game.Step();
      servers.chat.Step();
    }
  } catch (const std::exception& fault) {
    std::fprintf(stderr, "standin: %s\n", fault.what());
    return 1;
  }
  return 0;
}
