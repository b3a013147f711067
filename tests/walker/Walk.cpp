#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>

#include "support/LastWords.h"
#include "walker/player/Walker.h"

// One walk of the player who taps anything. Longer and other ones:
//
//   WALK_SEED=7 WALK_TAPS=20000 build/test/test_walker
//
// These go on after a finding, and tell in the end which screens they never reached. WALK_TRACE=1 prints each step;
// WALK_SHOW=N saves the picture before step N, such as the one that a sanitizer has ended. WALK_LIES=1: every
// other step brings a damaged or extreme answer. WALK_ACCOUNT=FILE goes on from an account as the client keeps it in
// its data folder. WALK_DRAW=N draws every Nth frame; such a walk can't be repeated exactly.

namespace {
int Setting(const char* name, int usual) {
  const char* const value = std::getenv(name);
  return value ? std::atoi(value) : usual;
}

void DrawEvery(int nth, WalkedGame& game) {
  game.stepper = [nth](float seconds) {
    App::SkipDrawing(Clock::FrameCount() % nth != 0);
    App::Step(seconds);
    if (Texture::AnyOnItsWay()) Clock::Sleep(0.02f);  // else the game's time would run away from the decoders
    App::SkipDrawing(true);
  };
}

void TellOfLongWalk(const Walker& walker) {
  for (const auto& [error, times] : walker.Excused()) std::printf("after a lie, %d times: %s\n", times, error.c_str());
  std::printf("never reached:");
  for (const std::string& screen : walker.game.NeverShown()) std::printf(" %s", screen.c_str());
  std::printf("\n");
}
}  // namespace

TEST(Walker, FindsNoFault) {
  constexpr int shortWalk = 400, ofShortSessions = 170;  // so that answers are lost in it, too, and damaged
  const int seed = Setting("WALK_SEED", ofShortSessions), taps = Setting("WALK_TAPS", shortWalk);
  Walker walker({.seed = static_cast<std::uint64_t>(seed),
                 .accountFile = std::getenv("WALK_ACCOUNT") ? std::getenv("WALK_ACCOUNT") : "",
                 .isTraced = Setting("WALK_TRACE", 0) != 0,
                 .shownStep = Setting("WALK_SHOW", 0),
                 .isMuchLiedTo = Setting("WALK_LIES", 0) != 0});
  if (const int nth = Setting("WALK_DRAW", 0); nth > 0) DrawEvery(nth, walker.game);
  const LastWords lastWords([&walker] { std::fputs(walker.Trail().c_str(), stderr); });
  std::size_t told = 0;
  const auto tellFindings = [&] {
    for (; told < walker.Findings().size(); ++told) ADD_FAILURE() << walker.Findings()[told];
  };
  while (walker.Taps() < taps) {
    walker.Step();
    tellFindings();
  }
  walker.GoHome();
  tellFindings();
  std::printf("seed %d: %d taps, fingerprint %016llx\n", seed, walker.Taps(),
              static_cast<unsigned long long>(walker.Fingerprint()));
  if (taps != shortWalk) TellOfLongWalk(walker);
}
