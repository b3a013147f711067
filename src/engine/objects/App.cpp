#include "engine/objects/App.h"

#include <malloc.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <filesystem>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/device/Window.h"
#include "engine/objects/Life.h"

namespace {
struct PhaseWork {
  int order;
  void (*run)();
};
constexpr std::size_t phaseCount = static_cast<std::size_t>(Phase::Cleanup) + 1;
std::array<std::vector<PhaseWork>, phaseCount>& Phases() {
  static auto* const phases = new std::array<std::vector<PhaseWork>, phaseCount>;  // filled before main
  return *phases;
}

App::Options options;
bool playing = false, quitting = false, stepping = false, skipsDrawing = false;
int exitCode = 0, targetFrameRate = -1, vSyncCount = 1;
std::function<void(int)> quitHandler;

/// What other threads leave for the main one.
struct Messages {
  std::mutex mutex;
  std::vector<std::function<void()>> waiting;
};
Messages& TheMessages() {
  static auto* const messages = new Messages;
  return *messages;
}

void RunMessages() {
  static std::vector<std::function<void()>> now;
  {
    const std::lock_guard lock(TheMessages().mutex);
    now.swap(TheMessages().waiting);
  }
  for (const std::function<void()>& work : now) {
    try {
      work();
    } catch (...) {
      Log::CurrentException("message for the main thread");
    }
  }
  now.clear();
}
const AtPhase runMessages(Phase::Input, 100, RunMessages);

std::string ContentBesideProgram() {
  std::error_code error;
  return (std::filesystem::read_symlink("/proc/self/exe", error).parent_path() / "content").string();
}

/// Pictures come and go, in large blocks. Left alone, the allocator soon takes those from its heap as well,
/// where they leave holes that it never gives back.
void KeepLargeBlocksApart() {
  constexpr int large = 100 << 10, spare = 32 << 20;
  mallopt(M_MMAP_THRESHOLD, large);
  mallopt(M_TRIM_THRESHOLD, spare);  // else what each frame needs is given back and fetched again in each frame
}

/// Waits until the next frame is due. The display can't be relied on for that: a frame without a change isn't shown.
void Pace(std::chrono::steady_clock::time_point& next) {
  const auto length = std::chrono::nanoseconds(1'000'000'000 / (targetFrameRate > 0 ? targetFrameRate : 60));
  const auto now = std::chrono::steady_clock::now();
  next = std::max(next + length, now - length);  // no catching up after a block
  std::this_thread::sleep_until(next);
}
}  // namespace

AtPhase::AtPhase(Phase phase, int order, void (*work)()) {
  std::vector<PhaseWork>& works = Phases()[static_cast<std::size_t>(phase)];
  const auto place = std::ranges::upper_bound(works, order, {}, &PhaseWork::order);
  works.insert(place, {order, work});
}

bool App::Start(const Options& given) {
  if (playing) {
    Log::Error("The application runs already");
    return false;
  }
  KeepLargeBlocksApart();
  options = given;
  quitting = skipsDrawing = false;
  exitCode = 0;
  Clock::SetTimeScale(1);
  Files::SetHome(options.home);
  if (!Window::Open(options)) return false;
  if (!Assets::Open(options.contentFolder.empty() ? ContentBesideProgram() : options.contentFolder)) {
    Window::Close();
    return false;
  }
  playing = true;
  return true;
}

const App::Options& App::StartedWith() { return options; }

static void RunPhase(Phase phase) {
  for (const PhaseWork& work : Phases()[static_cast<std::size_t>(phase)]) {
    try {
      work.run();
    } catch (...) {
      Log::CurrentException("frame");
    }
  }
}

/// As many steps as fit into the game time since the last one; after a very long frame the rest is dropped.
static void RunFixedSteps() {
  static float left = 0;
  constexpr int most = 17;
  left += Clock::DeltaTime();
  for (int i = 0; left >= Clock::fixedStep && i < most; ++i) {
    left -= Clock::fixedStep;
    RunPhase(Phase::FixedStep);
  }
  left = std::min(left, Clock::fixedStep);
}

void App::Step(float seconds) {
  if (stepping) {
    Log::Error("A frame can't run inside another");
    return;
  }
  stepping = true;
  Clock::Advance(seconds);
  for (std::size_t i = 0; i < phaseCount; ++i) {
    const auto phase = static_cast<Phase>(i);
    if (phase == Phase::FixedStep)
      RunFixedSteps();
    else if (phase != Phase::Draw || !skipsDrawing)
      RunPhase(phase);
  }
  stepping = false;
}

int App::Run() {
  auto next = std::chrono::steady_clock::now();
  Clock::Measure();
  while (!quitting) {
    Step(Clock::Measure());
    Pace(next);
  }
  return exitCode;
}

void App::Quit(int code) {
  if (quitHandler) return quitHandler(code);
  if (quitting) return;
  quitting = true;
  exitCode = code;
}

bool App::Quitting() { return quitting; }
bool App::Playing() { return playing; }

void App::Stop() {
  if (!playing) return;
  quitting = true;
  Life::ApplicationQuit();
  Life::EndAll();
  Life::DropSceneLoads();
  playing = false;
  {
    const std::lock_guard lock(TheMessages().mutex);
    TheMessages().waiting.clear();
  }
  Window::Close();
}

void App::SetQuitHandler(std::function<void(int)> handler) { quitHandler = std::move(handler); }

void App::OnMainThread(std::function<void()> work) {
  const std::lock_guard lock(TheMessages().mutex);
  TheMessages().waiting.push_back(std::move(work));
}

void App::SkipDrawing(bool skip) { skipsDrawing = skip; }
bool App::SkipsDrawing() { return skipsDrawing; }
int App::TargetFrameRate() { return targetFrameRate; }
void App::SetTargetFrameRate(int framesPerSecond) { targetFrameRate = framesPerSecond; }
int App::VSyncCount() { return vSyncCount; }
void App::SetVSyncCount(int count) { vSyncCount = std::max(0, count); }
