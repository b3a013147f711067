/*
 * Answers questions about the machine and the application from SDL, POSIX calls and files, with
 * one State for the whole process behind them. Values set for battery, network, language and
 * browser take the place of what the system would say. The device id is read from two files that
 * mend each other, and is then kept in memory. SetPaused passes a change of state on to the sounds
 * and then to the components of the scenes.
 */
#include "engine/device/Device.h"

#include <SDL.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <spawn.h>
#include <sys/utsname.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <optional>
#include <random>
#include <utility>

#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/device/Sound.h"
#include "engine/objects/Object.h"

// POSIX leaves this declaration to the program. The browser is started with it and so inherits the
// environment.
extern char** environ;

namespace {
struct State {
  const std::string product = "Client", version = "1.0.0", platform = "Android";
  // Holds either what SetLanguage gave or what the system answered at the first question.
  std::optional<SystemLanguage> language;
  // While this, battery or browser is empty, the system itself is used.
  std::optional<Reachability> network;
  std::optional<std::pair<float, bool>> battery;  // and whether it is charging
  std::function<void(const std::string&)> browser;
  std::string clipboard;
  std::string id, idHome;
  Vec3 acceleration;
  bool paused = false;
};

State& Now() {
  static State state;
  return state;
}

// The first variable that is set and not empty decides, in the order of precedence that POSIX
// gives them. With none set the answer is English; a language not listed, such as de_DE, gives
// Unknown.
SystemLanguage SystemsLanguage() {
  std::string locale;
  for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
    const char* value = std::getenv(name);
    if (value && *value) {
      locale = ToLower(value);
      break;
    }
  }
  if (locale.starts_with("ko")) return SystemLanguage::Korean;
  if (locale.starts_with("ja")) return SystemLanguage::Japanese;
  if (locale.starts_with("zh")) {
    // The locale is in lower case by now: zh_TW.UTF-8 is found by "tw", while zh_CN.UTF-8 matches
    // none of these and is Simplified.
    const bool isTraditional = Contains(locale, "tw") || Contains(locale, "hk") || Contains(locale, "hant");
    return isTraditional ? SystemLanguage::ChineseTraditional : SystemLanguage::ChineseSimplified;
  }
  if (locale.empty() || locale.starts_with("en") || locale.starts_with("c") || locale == "posix")
    return SystemLanguage::English;
  return SystemLanguage::Unknown;
}

/// The loopback alone is no network.
Reachability SystemsNetwork() {
  ifaddrs* all = nullptr;
  if (getifaddrs(&all) != 0) return Reachability::None;
  Reachability found = Reachability::None;
  for (const ifaddrs* one = all; one; one = one->ifa_next) {
    constexpr unsigned running = IFF_UP | IFF_RUNNING;
    // An interface can come without an address, so the pointer is tested before the family is
    // read.
    const bool hasAddress =
        one->ifa_addr && (one->ifa_addr->sa_family == AF_INET || one->ifa_addr->sa_family == AF_INET6);
    // Both bits must be set: an interface that is up but not running doesn't count. One that
    // passes reads as Lan, whether wired or wireless.
    if (hasAddress && (one->ifa_flags & running) == running && !(one->ifa_flags & IFF_LOOPBACK))
      found = Reachability::Lan;
  }
  freeifaddrs(all);
  return found;
}

std::string NewId() {
  static constexpr char digits[] = "0123456789abcdef";
  std::random_device chance;  // not the game's source: that one can be seeded, and this one logs a guest in
  std::string id;
  // Each draw gives its low four bits as one digit, so 32 digits carry 128 bits.
  for (int i = 0; i < 32; ++i) id += digits[chance() & 15];
  return id;
}

// Accepts just the form that NewId writes, so a file cut short or emptied is not taken for an id.
bool IsId(const std::string& text) {
  return text.size() == 32 && text.find_first_not_of("0123456789abcdef") == text.npos;
}

std::string FirstLine(const std::string& path) {
  // A file that can't be read gives an empty line. Without a line break, find returns npos and
  // substr takes the whole text.
  const std::string text = Files::Read(path).value_or("");
  return std::string(Trim(std::string_view(text).substr(0, text.find('\n'))));
}

bool RunBrowser(const std::string& address) {
  static std::vector<pid_t> opened;
  // Collects the browsers that have ended since the last call, which would otherwise stay as
  // zombies. With WNOHANG, waitpid returns 0 while a process still runs; its id or an error takes
  // it off the list.
  std::erase_if(opened, [](pid_t process) { return waitpid(process, nullptr, WNOHANG) != 0; });
  std::string program = "xdg-open";
  std::string argument = address;
  // The arguments must be writable, hence the two string copies. No shell takes part, so the
  // address arrives as a single argument.
  char* const arguments[] = {program.data(), argument.data(), nullptr};
  pid_t process = 0;
  if (posix_spawnp(&process, program.c_str(), nullptr, nullptr, arguments, environ) != 0) {
    Log::Warning("no browser: xdg-open is missing");
    return false;
  }
  opened.push_back(process);
  return true;
}
}  // namespace

void Device::SetNeverSleep(bool on) {
  if (on)
    SDL_DisableScreenSaver();
  else
    SDL_EnableScreenSaver();
}

float Device::Battery() {
  if (Now().battery) return Now().battery->first;
  int percent = -1;
  SDL_GetPowerInfo(nullptr, &percent);
  // SDL gives -1 when it can't tell, which counts as full; 55 becomes 0.55.
  return percent >= 0 ? static_cast<float>(percent) / 100.0f : 1.0f;
}
bool Device::Charging() {
  if (Now().battery) return Now().battery->second;
  // Every state but running on battery counts as charging, also an unknown one or a machine
  // without a battery.
  return SDL_GetPowerInfo(nullptr, nullptr) != SDL_POWERSTATE_ON_BATTERY;
}
void Device::SetBattery(float level, bool charging) { Now().battery = {level, charging}; }

std::string Device::Clipboard() {
  // SDL's clipboard needs the video part; without it, the text last set here stands in.
  if (!SDL_WasInit(SDL_INIT_VIDEO)) return Now().clipboard;
  char* const text = SDL_GetClipboardText();
  std::string copy = text ? text : "";
  // SDL allocates the text for the caller, so it is copied first and then given back.
  SDL_free(text);
  return copy;
}

void Device::SetClipboard(std::string_view text) {
  Now().clipboard = text;
  // The kept copy ends in a zero, which a view need not do.
  if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetClipboardText(Now().clipboard.c_str());
}

void Device::Vibrate() {}
Vec3 Device::Acceleration() { return Now().acceleration; }
void Device::SetAcceleration(Vec3 acceleration) { Now().acceleration = acceleration; }

const std::string& Device::ProductName() { return Now().product; }
const std::string& Device::Version() { return Now().version; }
const std::string& Device::ReportedPlatform() { return Now().platform; }

std::string Device::SystemText() {
  utsname system{};
  if (uname(&system) != 0) return "Linux";
  return std::string(system.sysname) + " " + system.release + " " + system.machine;
}

std::string Device::Id() {
  State& state = Now();
  // The id in memory holds only for the home it was read from; under another home the files are
  // asked again.
  if (!state.id.empty() && state.idHome == Files::Home()) return state.id;
  state.idHome = Files::Home();
  // A guest has no other key to his account: it is kept twice.
  const std::string paths[] = {Files::Home() + "/device", Files::Home() + "/device.copy"};
  // The first whole file wins, the main one before the copy. If the main one is missing and the
  // copy is whole, the id comes from the copy and the loop below writes the main one anew.
  const auto whole = std::ranges::find_if(paths, [](const std::string& path) { return IsId(FirstLine(path)); });
  state.id = whole == std::end(paths) ? NewId() : FirstLine(*whole);
  for (const std::string& path : paths) {
    const std::optional<std::string> found = Files::Read(path);
    // The file is there but can't be read, so it may still hold a good id and is not overwritten.
    // If the other file is whole, its id serves and this one is passed over. Otherwise writing
    // stops here: when this is the main file, the new id lives in memory only and the next start
    // tries again.
    if (!found && Files::Exists(path)) {
      if (whole != std::end(paths)) continue;
      Log::Error("can't read " + path + ": the device counts as a new one until that is mended");
      break;
    }
    if (FirstLine(path) == state.id) continue;
    // Contents that are damaged or differ from the chosen id are saved beside the file before it
    // is overwritten. A missing file has nothing to save.
    if (found) {
      Files::WriteWhole(path + ".damaged", *found);
      Log::Warning(path + " is damaged and was put aside");
    }
    Files::WriteWhole(path, state.id + "\n");
  }
  return state.id;
}

std::string Device::Name() {
  // Zeroed and offered one byte short, so that a name cut off by gethostname still ends in a zero.
  char name[256] = {};
  return gethostname(name, sizeof name - 1) == 0 ? name : "Linux";
}

std::string Device::Model() {
  const std::string model = FirstLine("/sys/devices/virtual/dmi/id/product_name");
  return model.empty() ? "PC" : model;
}

SystemLanguage Device::Language() {
  std::optional<SystemLanguage>& language = Now().language;
  // The system is asked once; a later change of the environment goes unnoticed.
  if (!language) language = SystemsLanguage();
  return *language;
}

std::string Device::LanguageName() {
  switch (Language()) {
    case SystemLanguage::English: return "English";
    case SystemLanguage::Japanese: return "Japanese";
    case SystemLanguage::Korean: return "Korean";
    case SystemLanguage::ChineseSimplified: return "ChineseSimplified";
    case SystemLanguage::ChineseTraditional: return "ChineseTraditional";
    default: return "Unknown";
  }
}

void Device::SetLanguage(SystemLanguage language) { Now().language = language; }

Reachability Device::Network() {
  if (Now().network) return *Now().network;
  static double askedAt = -1;
  static Reachability answer = Reachability::None;
  // The interfaces are listed at most about once a second. Asked at 10, a call at 10.5 gets the
  // kept answer and one at 11.2 looks again. A clock that has gone back also makes it look again,
  // and -1 stands for never asked.
  if (const double now = Clock::RealTime(); askedAt < 0 || now < askedAt || now > askedAt + 1) {
    askedAt = now;
    answer = SystemsNetwork();
  }
  return answer;
}

void Device::SetNetwork(Reachability state) { Now().network = state; }

bool Device::OpenBrowser(std::string_view address) {
  const std::string start = ToLower(address.substr(0, 16));
  const auto isKnown = [&](std::string_view scheme) { return start.starts_with(scheme); };
  // Spaces and control characters up to 32 are refused. Where char is signed, the bytes of UTF-8
  // beyond ASCII are negative, and the first test lets them through.
  const bool isPlain = std::none_of(address.begin(), address.end(), [](char c) { return c >= 0 && c <= ' '; });
  if (!isPlain || !(isKnown("https://") || isKnown("http://") || isKnown("mailto:") || isKnown("market://"))) {
    Log::Warning("not an address for the browser");
    return false;
  }
  const std::function<void(const std::string&)>& browser = Now().browser;
  if (!browser) return RunBrowser(std::string(address));
  browser(std::string(address));
  // A browser that was set counts as opened whatever it does with the address.
  return true;
}

void Device::SetBrowser(std::function<void(const std::string&)> open) { Now().browser = std::move(open); }

bool Device::Paused() { return Now().paused; }

void Device::SetPaused(bool paused) {
  if (Now().paused == paused) return;
  // Set before the hooks run, so that they read the new state from Paused().
  Now().paused = paused;
  PlayingSound::PauseAll(paused);
  std::vector<Ref<Component>> components;  // hooks may open and destroy
  WalkScenes(Search::ActiveOnly, [&](Object* at) {
    for (Component* component : at->Components()) components.emplace_back(component);
    return true;
  });
  for (const Ref<Component>& component : components) {
    // Asked right before each hook, since an earlier one may have destroyed or switched off this
    // component after it was collected.
    if (!component || !component->ActiveAndEnabled()) continue;
    // An exception ends the hook of one component only; the remaining ones are still told.
    try {
      component->OnApplicationPause(paused);
    } catch (...) {
      Log::CurrentException(component->ClassName() + "::OnApplicationPause");
    }
  }
}
