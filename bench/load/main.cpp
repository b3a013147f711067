/*
 * Runs the game in one situation after another and prints for each the processor share, frame
 * rate, memory and processor time of the start. Each row is handed to RunApart, which gets one
 * function that creates the Measurement and one that may save a picture. From then on a hook in
 * the cleanup phase calls AfterFrame, which moves through opening, coming, resting and running,
 * and quits the app when the row is done or has failed.
 */
#include <cstdio>
#include <cstdlib>
#include <functional>
#include <optional>
#include <string>

#include "battle/model/GameManager.h"
#include "bench/Apart.h"
#include "boot/Opening.h"
#include "cards/UITouchEffect.h"
#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/objects/App.h"
#include "net/records/BattleResult.h"
#include "standin/Standin.h"
#include "ui/stack/RvSceneManager.h"

// What the game costs a processor while its player looks, thinks or is away: processor time of all its threads, as a
// share of one core, in a window of 1280 by 720. The stand-in servers are counted with it. Without a graphics card
// drawing is nearly all of it; without a display start it under a virtual one:
//
//   xvfb-run -s '-screen 0 1280x720x24' build/release/bench_load [PART OF A ROW'S NAME]

namespace {
constexpr double patience = 180;  // seconds until what is to be measured must stand

// False as long as there is no battle, so it can be asked from the first frame on.
bool IsPlayersTurn() {
  const GameManager* battle = GameManager::GetInstance();
  return battle && battle->GetGamePlayerStatus() != GamePlayStutas::NoTouch;
}
// Being active is not enough: while the stack is busy the screen may still be on its way, and its
// movement would be measured too.
bool IsShown(const char* screen) {
  RvSceneManager* stack = RvSceneManager::Instance();
  return stack && stack->IsSceneActive(screen) && !stack->m_IsBusy();
}

constexpr const char* home = "KxGameScreen02";
constexpr const char* battle = "KxGamePlay02";
constexpr const char* pause = "KxGamePopup_Pause";
constexpr const char* result = "KxGamePopup_BattleResult";
constexpr const char* waitingBattle = R"({"stage": 100101, "seed": 1})";
// Stage and seed are those of the waiting battle; only the auto flag differs, so the two rows can
// be compared.
constexpr const char* ownBattle = R"({"stage": 100101, "seed": 1, "auto": true})";

// A function that is null asks for nothing: begins and stands then count as true, and act is
// skipped. begins and stands are asked again each frame until they hold; act runs once.
struct Row {
  const char *name, *screen, *data;
  std::function<bool()> begins;  // asked once the screen is open; then `act` runs
  std::function<void()> act;
  std::function<bool()> stands;  // what is to be measured
  double rest, length;           // seconds: before the measuring, and of it
};
const Row rows[] = {
    {"home screen, untouched", home, "", nullptr, nullptr, nullptr, 5, 15},
    {"power-saving screen", home, "", nullptr, [] { UITouchEffect::Instance()->SetBlackScreen(true, false); }, nullptr,
     5, 15},
    {"battle, waiting for the player", battle, waitingBattle, IsPlayersTurn, nullptr, nullptr, 5, 15},
    {"battle, playing by itself", battle, ownBattle, IsPlayersTurn, nullptr, nullptr, 0, 30},
    {"popup over the battle", battle, waitingBattle, IsPlayersTurn,
     [] { RvSceneManager::Instance()->PopUp(pause, {}); }, [] { return IsShown(pause); }, 3, 10},
    {"result over the battle", battle, waitingBattle, IsPlayersTurn,
     [] { GameManager::GetInstance()->EndGame(_tagGAME_RESULT_TYPE::WIN, false); }, [] { return IsShown(result); }, 8,
     10},
    {"power-saving screen, battle", battle, ownBattle, IsPlayersTurn,
     [] { UITouchEffect::Instance()->SetBlackScreen(true, false); }, nullptr, 5, 15},
};

class Measurement {
 public:
  Measurement(const Row& row, const std::string& folder) : row_(row) {
    App::Options options;
    options.width = 1280;
    options.height = 720;
    options.quiet = true;
    options.home = folder;
    if (!App::Start(options)) std::exit(1);
    servers_.emplace(Standin::Options{.content = Assets::Folder()});
    opening_.emplace(Opening::Request{.screen = row.screen, .alone = {}, .data = row.data, .host = servers_->Url()});
  }

  // Moves on by at most one step per frame, so the effect of act is looked at in the next frame at
  // the earliest.
  void AfterFrame() {
    ++frames_;
    const double now = Clock::Stopwatch();
    switch (step_) {
      case Step::Opens: {
        const Opening::State state = opening_->Now();
        // The limit of 180 s is counted from the start and covers opening and coming together; it
        // does not begin again with the second step.
        if (state == Opening::State::Failed || now > started_ + patience) return GiveUp();
        if (state != Opening::State::Done) return;
        // Zero means not yet taken. It is read in the first frame after the opening is done, so
        // waiting for begins is not part of the start.
        if (openedAfter_ == 0) openedAfter_ = ProcessorSeconds();
        if (row_.begins && !row_.begins()) return;
        if (row_.act) row_.act();
        step_ = Step::Comes;
        return;
      }
      case Step::Comes:
        if (now > started_ + patience) return GiveUp();
        if (row_.stands && !row_.stands()) return;
        // For now this is the time at which the rest ends. The next step overwrites it with the
        // moment at which measuring really begins, which can be up to a frame later.
        begin_ = now + row_.rest;
        step_ = Step::Rests;
        return;
      case Step::Rests:
        if (now < begin_) return;
        begin_ = now;
        frames_ = 0;
        processorBegin_ = ProcessorSeconds();
        step_ = Step::Runs;
        return;
      case Step::Runs:
        // The last frame goes past the planned length, so the shares below are divided by the time
        // that really passed. With 3 s of processor time in 15 s the row shows 20 %, and 900
        // frames show 60 per second. Several busy threads can bring it above 100 %.
        if (now < begin_ + row_.length) return;
        std::printf("%-32s %8.0f %% %10.1f %7.0f MB %12.1f\n", row_.name,
                    (ProcessorSeconds() - processorBegin_) / (now - begin_) * 100, frames_ / (now - begin_),
                    ResidentMegabytes(), openedAfter_);
        App::Quit();
        // Should another frame still come after Quit, this keeps the row from being printed twice.
        step_ = Step::Over;
        return;
      case Step::Over: return;
    }
  }

 private:
  enum class Step { Opens, Comes, Rests, Runs, Over };
  void GiveUp() {
    std::fprintf(stderr, "bench: %s does not stand: %s\n", row_.name, opening_->Fault().c_str());
    App::Quit(1);
    step_ = Step::Over;
  }

  const Row& row_;
  // Members are destroyed in reverse order, so the opening goes before the servers that it talks
  // to.
  std::optional<Standin> servers_;
  std::optional<Opening> opening_;
  // Set before the constructor's body runs, so the start of the app counts towards the patience.
  const double started_ = Clock::Stopwatch();
  Step step_ = Step::Opens;
  int frames_ = 0;
  double openedAfter_ = 0, begin_ = 0, processorBegin_ = 0;
};

std::optional<Measurement> measurement;
// The hook exists from the start of the program, long before a row does, hence the check.
const AtPhase after(Phase::Cleanup, 1000, [] {
  if (measurement) measurement->AfterFrame();
});

// The Measurement keeps a reference to the row, which is fine for the constant array above but
// would not be for a temporary.
bool Run(const Row& row, const std::string& home) {
  return RunApart([&] { measurement.emplace(row, home); },
                  [&] {
                    if (const char* shots = std::getenv("BENCH_SHOTS"))
                      App::SaveFrame(std::string(shots) + "/" + row.name + ".png");
                  });
}
}  // namespace

int main(int count, char** arguments) {
  const std::string wanted = count > 1 ? arguments[1] : "";
  const NewHome home;
  std::printf("%-32s %10s %10s %10s %12s\n", "", "processor", "frames/s", "memory", "start, cpu s");
  bool isGood = true;
  // A row is chosen when its name contains the argument: battle picks five of the seven. Run
  // stands before isGood in the condition, so the remaining rows still run after one has failed.
  for (const Row& row : rows)
    if (std::string(row.name).find(wanted) != std::string::npos) isGood = Run(row, home.path) && isGood;
  return isGood ? 0 : 1;
}
