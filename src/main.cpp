/*
 * Starts the client from its command line and turns the outcome into an exit code. Read checks the
 * switches before anything is started; main then settles whether this is a player's run, a
 * prepared screen or a lone layout, and starts local servers where they are needed. While App::Run
 * is going, the end-of-frame hook calls the Errand, which follows the Opening and then counts
 * frames, saves the picture and quits if asked to. The errand and the servers are globals, but
 * main creates them after App::Start and destroys them before App::Stop.
 */
#include <getopt.h>

#include <cstdio>
#include <cstdlib>
#include <optional>
#include <string>

#include "boot/Opening.h"
#include "boot/title/KxGameIntro.h"
#include "core/settings/UserVersion.h"
#include "engine/assets/Assets.h"
#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/device/Window.h"
#include "engine/objects/App.h"
#include "standin/Habits.h"
#include "standin/Standin.h"
#include "standin/device/SdkDevice.h"

namespace {
constexpr const char* help = R"(The game client. Without switches it starts the game in a window.

  --open NAME     walk the real road with a prepared guest profile and open the screen NAME there
  --alone NAME    show only the layout NAME and its controller, without servers
  --data JSON     what the opened screen is given. The battle, KxGamePlay02, takes the stage to start:
                  {"stage": 100101, "auto": true, "seed": 7}; the last two may be left out
  --shot FILE     save the picture as PNG once it has settled, and end
  --frames N      end N frames after the opening (with --shot: save the last of them)
  --size WxH      size of the window or of the picture in pixels
  --headless      draw without a display
  --home DIR      folder for settings, logs and downloads
  --host URL      where the servers are; without it, stand-ins start on free ports
  --nature NAMES  habits of the stand-ins: "second" for all that differ from the usual ones, or names
  --help          this text

The exit code is 0 only when what was asked for has happened.
)";

struct Switches {
  App::Options app;
  Opening::Request request;
  std::string shot;
  int frames = 0;
};

/// Watches the frames until everything asked for has happened.
class Errand {
 public:
  explicit Errand(const Switches& switches) : switches_(switches), opening_(switches.request) {}
  bool Done() const { return done_; }

  void AfterFrame() {
    if (done_) return;
    const Opening::State state = opening_.Now();
    if (state == Opening::State::Failed) {
      const std::string& fault = opening_.Fault();
      std::fprintf(stderr, "client: %s\n", fault.empty() ? "could not open what was asked for" : fault.c_str());
      App::Quit(1);
    }
    // A failed opening leaves here too, with done_ still false.
    if (state != Opening::State::Done) return;

    ++framesOpen_;
    // A single unsettled frame resets the count, so Settled needs five quiet frames in a row.
    framesAtRest_ = Opening::IsSettled() ? framesAtRest_ + 1 : 0;
    // With --frames 30 the end comes at the 30th frame after the opening, or later while a texture
    // is still loading. With --shot alone, Settled decides. With neither, nothing here quits.
    const bool ends = switches_.frames > 0 || !switches_.shot.empty();
    if (!ends) {
      done_ = true;  // the window is open; the player ends it
    } else if (switches_.frames > 0 ? framesOpen_ >= switches_.frames && !Texture::AnyOnItsWay() : Settled()) {
      // Without a picture to save, reaching this point is success; otherwise saving decides, and a
      // failure leaves done_ false and quits with 1.
      done_ = switches_.shot.empty() || App::SaveFrame(switches_.shot);
      if (!done_) std::fprintf(stderr, "client: could not save %s\n", switches_.shot.c_str());
      App::Quit(done_ ? 0 : 1);
    }
  }

 private:
  /// One thing may lead to another in the next frames. What never comes to rest is taken after ten seconds.
  bool Settled() const { return framesAtRest_ >= 5 || framesOpen_ >= 600; }

  // Only a reference: the Switches in main must outlive the errand.
  const Switches& switches_;
  Opening opening_;
  int framesOpen_ = 0, framesAtRest_ = 0;
  bool done_ = false;
};

std::optional<Standin> servers;
std::optional<Errand> errand;
// Registered during static initialization, before main has made an errand, hence the check; it
// also covers frames after the reset.
const AtPhase watch(Phase::EndOfFrame, 1000, [] {
  if (errand) errand->AfterFrame();
});

// Exit code 2 marks a wrong command line, apart from the 1 of a run that failed.
[[noreturn]] void Refuse(const std::string& why) {
  std::fprintf(stderr, "client: %s\nTry --help.\n", why.c_str());
  std::exit(2);
}

Switches Read(int argc, char** argv) {
  // The ids start at 1 and stay far below '?', which getopt_long returns for an unknown switch or
  // a missing argument and which ends in the default case. The empty last entry of the table marks
  // its end for getopt_long.
  enum Switch { Open = 1, Alone, Data, Shot, Frames, Size, Headless, Home, Host, Nature, Help };
  static const option known[] = {
      {"open", required_argument, nullptr, Open},     {"alone", required_argument, nullptr, Alone},
      {"data", required_argument, nullptr, Data},     {"shot", required_argument, nullptr, Shot},
      {"frames", required_argument, nullptr, Frames}, {"size", required_argument, nullptr, Size},
      {"headless", no_argument, nullptr, Headless},   {"home", required_argument, nullptr, Home},
      {"host", required_argument, nullptr, Host},     {"nature", required_argument, nullptr, Nature},
      {"help", no_argument, nullptr, Help},           {}};
  Switches s;
  s.app.title = UserVersion::productName;
  char end = 0;
  for (int found; (found = getopt_long(argc, argv, "", known, nullptr)) != -1;) {
    switch (found) {
      case Open: s.request.screen = optarg; break;
      case Alone: s.request.alone = optarg; break;
      case Data: s.request.data = optarg; break;
      case Host: s.request.host = optarg; break;
      case Shot: s.shot = optarg; break;
      case Headless: s.app.headless = true; break;
      case Home: s.app.home = optarg; break;
      case Frames:
        // The %c catches anything after the number: "30" converts one value and passes, "30x"
        // converts two and is refused.
        if (std::sscanf(optarg, "%d%c", &s.frames, &end) != 1 || s.frames < 1)
          Refuse("--frames takes a number from 1, not " + std::string(optarg));
        break;
      case Size:
        // Exactly two conversions are wanted, so "1138x640" passes and "1138x640p", with three,
        // doesn't. Each side must lie between 1 and 8192.
        if (std::sscanf(optarg, "%dx%d%c", &s.app.width, &s.app.height, &end) != 2 || s.app.width < 1 ||
            s.app.height < 1 || s.app.width > 8192 || s.app.height > 8192)
          Refuse("--size takes width x height such as 1138x640, not " + std::string(optarg));
        break;
      case Nature:
        if (!Habit::Choose(optarg)) Refuse("--nature takes \"second\" or names with commas:\n" + Habit::Table());
        break;
      case Help: std::fputs(help, stdout); std::exit(0);
      default: std::fputs("Try --help.\n", stderr); std::exit(2);
    }
  }
  if (optind < argc) Refuse("what is \"" + std::string(argv[optind]) + "\"?");
  if (!s.request.screen.empty() && !s.request.alone.empty()) Refuse("--open and --alone exclude each other");
  Json data;
  std::string fault;
  // Parsed only to refuse bad JSON before a window opens; the request keeps the text, and the
  // parsed value is dropped.
  if (!s.request.data.empty() && !Json::Parse(s.request.data, data, &fault)) Refuse("--data is no JSON: " + fault);
  return s;
}
}  // namespace

int main(int argc, char** argv) {
  Switches switches = Read(argc, argv);
  if (!App::Start(switches.app)) return 1;
  Window::SetIcon(Assets::Folder() + "/icon.png");
  Opening::Request& request = switches.request;
  // A player's account is kept in his data folder; who opens a screen has the prepared one and leaves no trace.
  const bool isPlayer = request.alone.empty() && request.screen.empty();
  if (isPlayer) Files::MakeFolder(Files::Home());  // at the very first start there is none to lock
  // The && means that only a player's run tries for the lock, so prepared screens can run beside a
  // game in the same folder.
  const bool isSecond = isPlayer && !Files::Lock(Files::Home() + "/lock");  // who saved last would win
  if (isSecond) {
    // A second client gets neither servers nor the store folder; it only runs the intro, set to
    // end with this message.
    KxGameIntro::endsWith = "System_Running_Already";
    std::fprintf(stderr, "client: another one runs in %s\n", Files::Home().c_str());
  } else if (request.alone.empty() && request.host.empty()) {
    // Reached when no lone layout is asked for and no host is given. Only a player's run names an
    // account file; for a prepared screen the path is empty.
    servers.emplace(Standin::Options{.content = Assets::Folder(),
                                     .isNewAccount = isPlayer,
                                     .accountFile = isPlayer ? Files::Home() + "/account" : ""});
    request.host = servers->Url();
  }
  if (isPlayer && !isSecond) SdkDevice::Instance().KeepIn(Files::Home() + "/store");
  // Must follow the choice of host above, because the errand builds its Opening from the request.
  errand.emplace(switches);
  const int exitCode = App::Run();
  // Read before the reset, which destroys the errand.
  const bool done = errand->Done();
  errand.reset();
  servers.reset();
  App::Stop();
  // An error code from App::Run wins. If the loop ends with 0 before the errand is done, as when
  // the opening hasn't finished, the result is still 1.
  return exitCode != 0 ? exitCode : done ? 0 : 1;
}
