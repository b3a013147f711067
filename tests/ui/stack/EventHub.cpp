/*
 * Checks who hears the event hub and what some of its calls do besides passing on an id. A
 * component that listens from OnEnable loses its registration with its shown state, while a
 * listener added by hand stays until it is removed by the handle that Add returned. The events are
 * static, so each test takes away what it added.
 */
#include <gtest/gtest.h>

#include "core/Upward.h"
#include "core/UtilEventManager.h"
#include "engine/objects/App.h"
#include "support/Harness.h"
#include "ui/stack/RvController.h"

namespace {
class HubListener : public RvController {
 public:
  std::vector<std::int32_t> heard;
  void OnEnable() override {
    RvController::OnEnable();
    Listen(UtilEventManager::checkInvenUpdate, &HubListener::OnInventory);
  }
  void OnInventory(std::int32_t id, UtilEventManager::ListParams) { heard.push_back(id); }
};
REGISTER_COMPONENT(HubListener);
}  // namespace

TEST(EventHub, ScreensListenWhileTheyAreShown) {
  Harness app;
  Object* screen = Object::Create("Bag");
  HubListener* listener = screen->Add<HubListener>();
  UtilEventManager* hub = UtilEventManager::Instance();
  hub->hitCheckInven(1);
  screen->SetActive(false);
  hub->hitCheckInven(2);
  screen->SetActive(true);
  hub->hitCheckInven(3);
  // The 2 was sent while the screen was inactive. The 3 arrives once, so enabling again leaves no
  // double registration.
  EXPECT_EQ(listener->heard, (std::vector<std::int32_t>{1, 3}));
  Object::DestroyNow(screen);
  EXPECT_TRUE(UtilEventManager::checkInvenUpdate.Empty());

  Object* second = Object::Create("SecondHub");
  second->Add<UtilEventManager>();
  app.Step();
  EXPECT_FALSE(FindObject("SecondHub"));
  EXPECT_EQ(UtilEventManager::Instance(), hub);
  hub->SetEventSystem();
  EXPECT_TRUE(hub->RvEventSystem());
}

TEST(EventHub, SomeEventsDoMoreThanTell) {
  Harness app;
  UtilEventManager* hub = UtilEventManager::Instance();
  std::vector<std::string> order;
  // Kept to be put back: the replacement refers to the local list, which ends with the test.
  const auto before = Upward().RefreshSelectedHero;
  Upward().RefreshSelectedHero = [&](std::int32_t hsn) { order.push_back("refresh " + std::to_string(hsn)); };
  hub->hitCheckHero(5);
  EXPECT_TRUE(order.empty()) << "nobody listens";
  const auto heroes = UtilEventManager::checkHeroReached.Add(
      [&](std::int32_t id, UtilEventManager::ListParams) { order.push_back("tell " + std::to_string(id)); });
  hub->hitCheckHero(5);
  hub->hitCheckHero(0);
  // Id 5 refreshes before the listeners are told; id 0 is told without a refresh.
  EXPECT_EQ(order, (std::vector<std::string>{"refresh 5", "tell 5", "tell 0"}));
  UtilEventManager::checkHeroReached.Remove(heroes);
  Upward().RefreshSelectedHero = before;

  int canvasUpdates = 0, badges = 0;
  const auto canvases = UtilEventManager::checkCanvasUpdate.Add([&] { ++canvasUpdates; });
  const auto indicators =
      UtilEventManager::checkIndicator.Add([&](std::int32_t, UtilEventManager::ListParams) { ++badges; });
  hub->hitCheckCanvasUpdate();
  EXPECT_EQ(canvasUpdates, 0) << "at the end of the frame";
  app.Step();
  EXPECT_EQ(canvasUpdates, 1);
  hub->hitCheckIndicator(1);
  App::Quit();
  hub->hitCheckIndicator(1);
  // The call before Quit counts, the one after it does not.
  EXPECT_EQ(badges, 1);
  UtilEventManager::checkCanvasUpdate.Remove(canvases);
  UtilEventManager::checkIndicator.Remove(indicators);
}
