#include <epoxy/gl.h>
#include <malloc.h>
#include <sys/resource.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <map>

#include "bench/Apart.h"
#include "engine/device/Window.h"
#include "walker/player/Walker.h"

// The player who taps anything, in one session with every frame drawn: the memory in use as the time goes by, and the
// longest frame at the opening of each screen.
//
//   bench_walk [MINUTES [SEED]]
//
// The stand-in servers live in the same program and are counted with it, and so is all that a graphics card would
// hold and do, since frames are drawn in software. Frames stand for a tenth of a second each. For the memory alone,
// LP_NO_RAST=1 in the environment lets the software renderer skip its painting, which takes most of the time.

namespace {
constexpr double megabyte = 1024 * 1024;

double MostResidentMegabytes() {
  rusage usage{};
  getrusage(RUSAGE_SELF, &usage);
  return double(usage.ru_maxrss) * 1024 / megabyte;
}

double HeapMegabytes() {
  const struct mallinfo2 heap = mallinfo2();
  return double(heap.uordblks + heap.hblkhd) / megabyte;
}

int ObjectCount() {
  int count = 0;
  WalkScenes(Search::All, [&](Object*) { return ++count > 0; });
  return count;
}

void PrintLargestAssets() {
  constexpr std::size_t shown = 30;
  std::vector<Assets::Loaded> assets = Assets::List();
  std::ranges::sort(assets, std::greater(), &Assets::Loaded::bytes);
  std::printf("\nThe largest of %zu assets, in MB:", assets.size());
  for (std::size_t i = 0; i < shown && i < assets.size(); ++i)
    std::printf(" %s %.1f", assets[i].name.c_str(), double(assets[i].bytes) / megabyte);
  std::printf("\n");
}

double ThreadMilliseconds() {
  timespec now{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
  return double(now.tv_sec) * 1e3 + double(now.tv_nsec) * 1e-6;
}

/// An opening lasts from the frame before the screen stack gets busy to the frame after it is done.
class Openings {
 public:
  void Step(float seconds) {
    const double clock = Clock::Stopwatch(), processor = ThreadMilliseconds();
    App::SkipDrawing(false);
    App::Step(seconds);
    glFinish();
    const Frame frame{(Clock::Stopwatch() - clock) * 1000, ThreadMilliseconds() - processor};
    // Between a player's frames there is time for the helpers that decode pictures.
    if (Texture::AnyOnItsWay()) Clock::Sleep(seconds);
    RvSceneManager* const stack = RvSceneManager::Instance();
    const bool isBusy = stack && stack->m_IsBusy();
    longest_ = {std::max(longest_.clock, frame.clock), std::max(longest_.processor, frame.processor)};
    if (isBusy) return;
    if (const std::string place = WalkedGame::Place(); place != place_) screens_[place_ = place].push_back(longest_);
    longest_ = frame;
  }

  void Print() const {
    constexpr std::size_t shown = 25;
    constexpr double limit = 50;
    struct Row {
      std::string screen;
      std::size_t times;
      Frame first, worst;
    };
    std::vector<Row> rows;
    for (const auto& [screen, frames] : screens_)
      rows.push_back({screen, frames.size(), frames.front(), std::ranges::max(frames, {}, &Frame::clock)});
    std::ranges::sort(rows, std::greater(), [](const Row& row) { return row.worst.clock; });
    std::printf(
        "\n%zu screens opened, %td with a frame above %.0f ms by the clock. Longest frames in ms, by the clock "
        "(and the main thread's own work):\n%-44s %6s %14s %14s\n",
        rows.size(), std::ranges::count_if(rows, [](const Row& row) { return row.worst.clock > limit; }), limit,
        "screen", "times", "first", "worst");
    rows.resize(std::min(rows.size(), shown));
    for (const Row& row : rows)
      std::printf("%-44s %6zu %7.0f (%4.0f) %7.0f (%4.0f)\n", row.screen.c_str(), row.times, row.first.clock,
                  row.first.processor, row.worst.clock, row.worst.processor);
  }

 private:
  struct Frame {
    double clock = 0, processor = 0;  // milliseconds
  };
  std::string place_;
  Frame longest_;
  std::map<std::string, std::vector<Frame>> screens_;
};
}  // namespace

int main(int count, char** arguments) {
  constexpr int betweenFigures = 10;  // minutes
  constexpr float rest = 130;         // seconds in the lobby, in which it drops the screens that were visited
  const int minutes = count > 1 ? std::atoi(arguments[1]) : 60, seed = count > 2 ? std::atoi(arguments[2]) : 2;
  Openings openings;
  Walker walker({.seed = static_cast<std::uint64_t>(seed),
                 .isTraced = std::getenv("WALK_TRACE") != nullptr,
                 .isTroubled = false});
  Window::Resize(1280, 720);      // what a player starts with
  Texture::LetFramesWait(false);  // as in a window, also without one
  walker.game.longestFrame = 0.1f;
  walker.GoHome();
  // What has come undrawn so far would all count for the first frame.
  walker.game.DrawFrames();
  walker.game.Pass(3);
  walker.game.stepper = [&](float seconds) { openings.Step(seconds); };

  std::printf("After a rest in the lobby\n%8s %8s %8s %12s %12s %12s %12s %12s\n", "minute", "taps", "objects",
              "assets MB", "heap MB", "resident MB", "before it", "most so far");
  for (int minute = betweenFigures; minute <= minutes; minute += betweenFigures) {
    const double end = Clock::RealTime() + betweenFigures * 60;
    while (Clock::RealTime() < end) walker.Step();
    walker.GoHome();
    walker.game.Pass(1);
    const double onArrival = ResidentMegabytes();
    walker.game.Pass(rest);
    std::printf("%8d %8d %8d %12.1f %12.1f %12.1f %12.1f %12.1f\n", minute, walker.Taps(), ObjectCount(),
                double(Assets::TotalBytes()) / megabyte, HeapMegabytes(), ResidentMegabytes(), onArrival,
                MostResidentMegabytes());
    std::fflush(stdout);
  }
  PrintLargestAssets();
  openings.Print();
  for (const std::string& finding : walker.Findings()) std::fputs(finding.c_str(), stderr);
  return walker.Findings().empty() ? 0 : 1;
}
