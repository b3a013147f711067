/*
 * Walks the app from its start to a lobby that has stood for two seconds and adds up frames, work
 * and processor time for each step. The constructor is the first frame; after it one hook at the
 * input phase and one at the cleanup phase enclose each frame. EndFrame books the frame to the
 * current step and asks whether that step is over. When the last one is, the app quits, and Print
 * writes the table.
 */
#include <epoxy/gl.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "bench/Apart.h"
#include "boot/Opening.h"
#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/objects/App.h"
#include "engine/objects/Scenes.h"
#include "standin/Standin.h"
#include "ui/stack/RvSceneManager.h"

// What it costs to get from the icon to the lobby, step by step: the work, without the waits between frames, and the
// longest time in which the window answers nobody. Twice: with everything to download and with nothing.
// With --window it is measured in a real window, as a player gets it.

namespace {
constexpr double patience = 0.1;  // seconds
bool inWindow = false;

bool HasScreen(const char* name) {
  const RvSceneManager* stack = RvSceneManager::Instance();
  return stack && stack->GetController(name);
}

// isOver is asked at the end of each frame while the step is current. All times are in seconds and
// are turned into milliseconds only when printed.
struct Step {
  const char* name;
  std::function<bool()> isOver;
  int frames = 0;
  double work = 0, processor = 0, longest = 0, begin = 0, end = 0;
};

class Walk {
 public:
  explicit Walk(const std::string& home) {
    // The clock has to run before App::Start, so that opening the window is counted. EndFrame at
    // the end closes this as the only frame of the first step, whose condition always holds.
    Begin(0);
    App::Options options;
    options.headless = !inWindow;
    options.quiet = true;
    options.home = home;
    if (!App::Start(options)) std::exit(1);
    servers_.emplace(Standin::Options{.content = Assets::Folder()});
    opening_.emplace(Opening::Request{.screen = "KxGameScreen02", .alone = {}, .data = {}, .host = servers_->Url()});
    EndFrame();
  }

  void BeginFrame() { frameBegin_ = Clock::Stopwatch(); }
  void EndFrame() {
    glFinish();  // the picture is part of the work
    Step& step = steps_[at_];
    const double length = Clock::Stopwatch() - frameBegin_;
    // The frame is counted only further down, hence the 1 added here. A third frame of 0.25 s is
    // noted as frame 3 with 250 ms.
    if (length > patience)
      blocks_ += std::string("  ") + step.name + ", frame " + std::to_string(step.frames + 1) + ": " +
                 std::to_string(static_cast<int>(length * 1000)) + " ms\n";
    ++step.frames;
    step.work += length;
    step.longest = std::max(step.longest, length);
    const Opening::State state = opening_->Now();
    if (state == Opening::State::Failed) {
      std::fprintf(stderr, "bench: %s\n", opening_->Fault().c_str());
      App::Quit(1);
    }
    // This must be set before isOver is asked, since the step in which the lobby opens reads it.
    isOpen_ = state == Opening::State::Done;
    if (!step.isOver()) return;
    step.end = Clock::Stopwatch();
    // Processor time runs over the whole step, including what other threads do between frames,
    // while work holds only the frames themselves. The two can therefore differ either way.
    step.processor = ProcessorSeconds() - processorBegin_;
    // At most one step ends per frame. If the next condition already holds, that step still gets a
    // frame of its own.
    if (at_ + 1 < steps_.size())
      Begin(at_ + 1);
    else
      App::Quit();
  }

  void Print(const char* title) const {
    std::printf("%-28s %8s %9s %9s %8s %8s\n", title, "frames", "work ms", "cpu ms", "longest", "clock s");
    Step sum{"all until the lobby", {}};
    const auto print = [](const Step& s) {
      std::printf("  %-26s %8d %9.0f %9.0f %8.0f %8.2f\n", s.name, s.frames, s.work * 1000, s.processor * 1000,
                  s.longest * 1000, s.end - s.begin);
    };
    for (const Step& step : steps_) {
      // The sum is printed before the last step is added, so it leaves out the two seconds in
      // which the lobby just stands.
      if (&step == &steps_.back()) print(sum);
      print(step);
      sum.frames += step.frames;
      sum.work += step.work;
      sum.processor += step.processor;
      sum.longest = std::max(sum.longest, step.longest);
      // begin of the sum stays 0, so its end gathers the lengths of the steps and prints as their
      // total.
      sum.end += step.end - step.begin;
    }
    if (!blocks_.empty()) std::printf("Frames in which the window answered nobody for too long:\n%s", blocks_.c_str());
    std::printf("\n");
  }

 private:
  void Begin(std::size_t step) {
    at_ = step;
    processorBegin_ = ProcessorSeconds();
    // The start of the frame is set as well because the constructor reaches EndFrame without a
    // BeginFrame.
    steps_[at_].begin = frameBegin_ = Clock::Stopwatch();
  }
  bool LobbyHasStood() {
    // The two seconds count from the first time this is asked, which is the end of the first frame
    // after the lobby opened.
    if (lobbyFrom_ == 0) lobbyFrom_ = Clock::Stopwatch();
    return Clock::Stopwatch() > lobbyFrom_ + 2;
  }

  // The steps must stand in the order in which the app reaches them, as only the current one is
  // asked. Two of the functions hold this, so a Walk must not be copied or moved; emplace builds
  // it in its final place.
  std::vector<Step> steps_{{"window", [] { return true; }},
                           {"boot scene", [] { return Scenes::Find("KxGameResAssetBundles") != nullptr; }},
                           {"server list, bundles", [] { return Scenes::Find("KxGameLoadTable") != nullptr; }},
                           {"tables", [] { return RvSceneManager::Instance() != nullptr; }},
                           {"login screen", [] { return HasScreen("KxGameLoadData"); }},
                           {"sign-in", [] { return HasScreen("KxGameScreen02"); }},
                           {"lobby opens", [this] { return isOpen_; }},
                           {"lobby stands 2 s", [this] { return LobbyHasStood(); }}};
  std::optional<Standin> servers_;
  std::optional<Opening> opening_;
  std::size_t at_ = 0;
  bool isOpen_ = false;
  std::string blocks_;
  double frameBegin_ = 0, processorBegin_ = 0, lobbyFrom_ = 0;
};

std::optional<Walk> walk;
// Time between the end of one frame and this hook belongs to no frame, which keeps the waits out
// of the work.
const AtPhase begin(Phase::Input, -1000, [] {
  if (walk) walk->BeginFrame();
});
const AtPhase end(Phase::Cleanup, 1000, [] {
  if (walk) walk->EndFrame();
});

bool Run(const char* title, const std::string& home) {
  return RunApart([&] { walk.emplace(home); }, [&] { walk->Print(title); });
}
}  // namespace

int main(int argc, char** argv) {
  inWindow = argc > 1 && std::string(argv[1]) == "--window";
  const NewHome home;
  // Both runs share one home folder, so the second finds what the first has stored there. If the
  // first fails, the second is not tried.
  return Run("Everything to download", home.path) && Run("Nothing to download", home.path) ? 0 : 1;
}
