#pragma once

#include <gmock/gmock.h>

#include <stdexcept>

#include "boot/Opening.h"
#include "core/settings/AccountKeys.h"
#include "core/settings/Region.h"
#include "core/time/ServerTime.h"
#include "data/table/TableBase.h"
#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/device/DesktopServices.h"
#include "engine/device/Http.h"
#include "engine/objects/App.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Pointer.h"
#include "net/records/Account.h"
#include "net/session/UserData.h"
#include "net/wire/BlockingSocket.h"
#include "net/wire/NetworkManager.h"
#include "standin/Standin.h"
#include "standin/device/SdkDevice.h"
#include "standin/world/Luck.h"
#include "support/Harness.h"
#include "ui/stack/RvSceneManager.h"

/// The whole game with all stand-ins, entered the real way: download, sign-in, lobby.
///
///   GameHarness game;
///   game.account.Give(_tagITEMID::GEM, 500);   // before the start: what the player has
///   game.Start();
///   game.Touch({"Shop", "KxGameScreen_Shop/ShopItem_000", "OpTypedPopup/Yes"});
///   game.Start();                              // the same player once more
class GameHarness : public Harness {
 public:
  static constexpr const char* lobby = "KxGameScreen02";

  explicit GameHarness(bool isNewAccount = false, int width = 1138, int height = 640)
      : Harness(width, height), servers({.content = Assets::Folder(), .isNewAccount = isNewAccount}) {
    ResetDesktop();
    SdkDevice::Instance().Reset();
    Clock::SetUtc(1'700'000'000);                          // Wednesday, 15 November 2023, 7:13 in the region
    UtilFunction::SetNetworkTimeServers({"127.0.0.1:1"});  // nobody: the device's own time
    App::SetQuitHandler([this](int) { hasQuit = true; });
    TableBase::ForgetAll();
    account.sCharacterData->RegDate = Account::Now();
    account.Begin();
  }
  ~GameHarness() {
    EXPECT_THAT(server.TakeComplaints(), testing::IsEmpty());
    App::SetQuitHandler({});
    UtilFunction::SetNetworkTimeServers({});
    UtilFunction::ForgetRegion();
  }

  /// Nothing of it is left but what it has written to the device.
  void EndClient() {
    StartAgain();
    hasQuit = false;
    TableBase::ForgetAll();
    NetworkModule::UserData::ClearUserKey();
    AccountKeys::SessionKey = 0;
    UtilFunction::ForgetRegion();
  }
  /// Ends the client if it runs, starts it, and returns when the lobby stands, with whatever has opened above it.
  void Start() {
    EndClient();
    Opening road({.screen = lobby, .alone = {}, .data = {}, .host = servers.Url()});
    const bool hasEnded = Await([&] { return Opening::IsReady() || road.Now() == Opening::State::Failed; }, 120);
    if (!hasEnded || !road.Fault().empty()) throw std::runtime_error("the lobby does not come up: " + road.Fault());
    Random::Seed(World::Luck().Next());  // the download has taken as many frames, and draws, as the machine needed
    Settle();
  }

  RvSceneManager& Stack() const { return *RvSceneManager::Instance(); }
  bool IsOpen(const std::string& scene) const { return Stack().IsSceneActive(scene); }
  std::string Top() const { return Stack().GetTopSceneName(); }

  /// Like RunUntil, but the game's time stands nearly still while a download or the server is waited for.
  bool Await(const std::function<bool()>& holds, float seconds = 30) {
    const double giveUp = Clock::Stopwatch() + 120;
    for (float time = 0; !holds();) {
      if (time >= seconds || Clock::Stopwatch() > giveUp) return false;
      const bool waits = HttpRequest::AnyUnderWay();
      if (waits) Clock::Sleep(0.0005f);
      if (NetworkManager::m_clientSocket.IsAwaited()) server.Wait(1);
      time += waits ? 0.001f : frame;
      Step(waits ? 0.001f : frame);
    }
    return true;
  }
  /// Until no answer is awaited and no screen moves, and the client takes the next request.
  void Settle() {
    for (int round = 0; round < 2; ++round) {
      Run(0.55f);
      Await([this] {
        return !NetworkManager::m_clientSocket.IsAwaited() && (!RvSceneManager::Instance() || !Stack().m_IsBusy());
      });
    }
  }

  /// Whether a touch of its middle would get to it.
  static bool IsReachable(Object* element) {
    if (!element || !element->ActiveInHierarchy()) return false;
    const auto* const button = element->Get<Selectable>();
    if (button && !button->Interactable()) return false;
    Canvas::UpdateAll();
    const Object* const hit = Pointers::HitAt(ScreenPoint(element));
    return hit && hit->IsBelow(element);
  }
  /// The element of that path if it can be touched now, else null.
  static Object* Reachable(std::string_view path) {
    Object* at = nullptr;
    for (const std::string_view name : Split(path, '/'))
      if (!(at = at ? at->Find(name, Search::ActiveOnly) : FindObject(name))) return nullptr;
    return IsReachable(at) ? at : nullptr;
  }
  /// One thing after the other, each as soon as it can be reached.
  void Touch(std::initializer_list<std::string_view> paths) {
    for (const std::string_view path : paths) {
      if (!Await([&] { return Reachable(path) != nullptr; }, 15)) {
        Picture("stuck");
        throw std::runtime_error(std::string(path) + " can't be touched; on top is " + Top() + " (pictures/stuck.png)");
      }
      Tap(Reachable(path));
      Settle();
    }
  }
  void Touch(std::string_view path) { Touch({path}); }
  void Back() {
    Type(Key::Escape);
    Settle();
  }
  /// The back key until the lobby is on top; false when that doesn't lead there.
  bool BackToLobby() {
    for (int tries = 0; tries < 12 && Top() != lobby; ++tries) Back();
    return Top() == lobby;
  }

  Standin servers;
  Account& account = servers.account;
  PacketServer& server = servers.game;
  bool hasQuit = false;
};
