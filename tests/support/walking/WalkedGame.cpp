/*
 * Runs the whole game frame by frame for a simulated player. Taps, drags, keys and waiting all
 * come down to Frame, which first lets the network finish, then steps the game and notes which
 * screens are active. Errors from the log and complaints of the servers gather until TakeErrors
 * hands them over. The constructor sets the device to fixed values and opens the log receiver and
 * the echo socket, which the destructor gives back.
 */
#include "support/walking/WalkedGame.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <utility>

#include "engine/device/Device.h"
#include "engine/widgets/Echo.h"
#include "net/wire/NetworkChatManager.h"

namespace {
/// A socket of this machine that talks to itself.
int OpenEcho() {
  const int echo = socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0);
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  socklen_t size = sizeof address;
  auto* const named = reinterpret_cast<sockaddr*>(&address);
  // The order matters: bind with port 0 lets the system choose a free port, getsockname writes
  // that port into the address, and connect then aims the socket at itself. After that, send and
  // recv need no address.
  if (bind(echo, named, size) != 0 || getsockname(echo, named, &size) != 0 || connect(echo, named, size) != 0)
    throw std::runtime_error("this machine can't talk to itself");
  return echo;
}
}  // namespace

WalkedGame::WalkedGame(bool isNewAccount) : GameHarness(isNewAccount), echo_(OpenEcho()) {
  receiver_ = Log::AddReceiver([this](const std::string& line, const std::string& stack, LogLevel level) {
    // A popup may come too late: when the player has gone on.
    const bool isRefused = Contains(line, "was asked for, but isn't shown: KxGameScreen");
    // Whatever is neither a plain message nor a warning counts as an error. The late popup counts
    // at any level, as it would otherwise go by unnoticed.
    if ((level != LogLevel::Log && level != LogLevel::Warning) || isRefused) errors_.push_back({line, stack});
  });
  Clock::SetZone("UTC");
  Device::SetBrowser([this](const std::string&) { ++pagesOpened; });
  Device::SetBattery(1, true);
  Device::SetLanguage(SystemLanguage::English);
  Device::SetNetwork(Reachability::Lan);
}

WalkedGame::~WalkedGame() {
  Device::SetBrowser({});
  Log::RemoveReceiver(receiver_);
  close(echo_);
}

void WalkedGame::Launch() {
  EndClient();
  const Opening icon({.screen = {}, .alone = {}, .data = {}, .host = servers.Url()});
  Pass(1);
}

/// Bytes for this machine arrive in the order in which they were sent, mostly inside the call that sends them. A busy
/// system may put that off: when the echo is back, so is all that went before it.
void WalkedGame::AwaitNetwork() const {
  // The echo comes last, because it only vouches for bytes that were sent before it.
  HttpRequest::AwaitAll();
  if (NetworkChatManager* chat = NetworkChatManager::Instance()) chat->AwaitConnecting();
  char ping = 0;
  // recv waits until the byte is back. It is called only when the send succeeded, or it would wait
  // for good.
  if (send(echo_, &ping, 1, 0) == 1) recv(echo_, &ping, 1, 0);
}

void WalkedGame::Frame(float seconds) {
  AwaitNetwork();
  if (stepper)
    stepper(seconds);
  else
    Step(seconds);
  NoteShown();
}

void WalkedGame::NoteShown() {
  for (int i = 0; i < Scenes::Count(); ++i) shown_.insert(Scenes::At(i)->Name());
  const RvSceneManager* const stack = RvSceneManager::Instance();
  if (!stack || !stack->SceneRoot()) return;
  for (const Object* screen : stack->SceneRoot()->Children())
    if (screen->Active()) shown_.insert(screen->Name());
}

std::vector<std::string> WalkedGame::NeverShown() const {
  namespace fs = std::filesystem;
  // Goes by the layout files whose name starts with KxGame and which have a line that opens a
  // Screen or Popup; other layouts are parts and don't count. The set sorts the names and drops
  // repeated ones.
  std::set<std::string> names;
  for (const fs::directory_entry& file : fs::recursive_directory_iterator(SOURCE_FOLDER "/content/layouts")) {
    const std::string name = file.path().stem();
    if (!file.is_regular_file() || !name.starts_with("KxGame") || shown_.contains(name)) continue;
    std::ifstream layout(file.path());
    for (std::string line; std::getline(layout, line);)
      if (line.starts_with("<Screen ") || line.starts_with("<Popup ")) names.insert(name);
  }
  return {names.begin(), names.end()};
}

void WalkedGame::Pass(float seconds) {
  // What is left below half a frame is dropped, so rounding doesn't add a tiny frame: with a
  // longest frame of 1/3, Pass(1) makes three. Pass(0) makes none.
  for (; seconds > frame / 2; seconds -= longestFrame) Frame(std::min(seconds, longestFrame));
}

void WalkedGame::Calm() {
  constexpr float patience = 3;
  Pass(longFrame);
  // Counts game time, not real time: after the first long frame at most about nine more of 1/3
  // second follow, even if the server never answers.
  for (float time = 0; time < patience && IsBusy(); time += longestFrame) Frame(longestFrame);
}

bool WalkedGame::IsBusy() {
  RvSceneManager* const stack = RvSceneManager::Instance();
  return NetworkManager::m_clientSocket.IsAwaited() || (stack && stack->m_IsBusy());
}

std::string WalkedGame::Place() {
  const RvSceneManager* const stack = RvSceneManager::Instance();
  const std::string top = stack ? stack->GetTopSceneName() : "";
  return top.empty() ? "(start)" : top;
}

// Press and release get a frame each, so the game sees both states even when the tap isn't held.
void WalkedGame::TapAt(Vec2 point, float heldSeconds) {
  while (Echo::IsAt(point)) Frame(frame);  // who means it looks first
  Input::FeedPointer(point, true);
  Frame(frame);
  Pass(heldSeconds);
  Input::FeedPointer(point, false);
  Frame(frame);
}

void WalkedGame::DragAlong(Vec2 from, Vec2 to) {
  constexpr int moves = 3;
  constexpr float moveSeconds = 0.05f;
  // Four positions, both ends included: from 0 to 90 these are 0, 30, 60 and 90. The release comes
  // at the last one.
  for (int move = 0; move <= moves; ++move) {
    Input::FeedPointer(from + (to - from) * (float(move) / moves), true);
    Frame(moveSeconds);
  }
  Input::FeedPointer(to, false);
  Frame(frame);
}

void WalkedGame::PressKey(Key key) {
  for (const bool isHeld : {true, false}) {
    Input::FeedKey(key, isHeld);
    Frame(frame);
  }
}

std::vector<WalkedGame::Error> WalkedGame::TakeErrors() {
  ForgetLog();
  for (PacketServer* peer : {&servers.game, &servers.chat}) {
    // The requests themselves aren't needed here; they are taken so that they don't pile up over a
    // long walk.
    peer->TakeRequests();
    for (std::string& complaint : peer->TakeComplaints()) errors_.push_back({std::move(complaint), {}});
  }
  return std::exchange(errors_, {});
}
