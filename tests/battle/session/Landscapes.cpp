// The ground that battles are fought on.
#include "battle/view/scene/InGameCameraControl.h"
#include "battle/view/scene/terrain/MapKit.h"
#include "support/BattleHarness.h"

namespace {
struct ThemeCase {
  const char* name;
  std::int32_t stage;
};
class EveryTheme : public testing::TestWithParam<ThemeCase> {};
}  // namespace

TEST_P(EveryTheme, HasItsLandscape) {
  BattleHarness app;
  app.Begin({.stage = GetParam().stage, .isAutomatic = false});
  app.Run(3);
  const Object& scene = *InGameManager::Instance()->object;
  EXPECT_TRUE(scene.Find<MapKit>());
  EXPECT_GE(scene.FindAll<MapEdge>().size(), 4u);
  EXPECT_TRUE(InGameManager::Instance()->gameEnvLight);
  for (const Ref<PlayerBase>& unit : app.Units().m_lPlayers)
    EXPECT_FALSE(InGameCameraControl::GetInstance()->CheckOutScreen(unit->object->Position())) << unit->object->Name();
  app.Picture(std::string("theme_") + GetParam().name);
}

INSTANTIATE_TEST_SUITE_P(Battle, EveryTheme,
                         testing::Values(ThemeCase{"Meadow", 100104}, ThemeCase{"Shore", 100204},
                                         ThemeCase{"Forest", 100302}, ThemeCase{"Ruins", 100401},
                                         ThemeCase{"Night", 100701}, ThemeCase{"Arena", 600100},
                                         ThemeCase{"Snow", 100504}, ThemeCase{"Volcano", 100602},
                                         ThemeCase{"Raid", 120101}),
                         [](const auto& one) { return one.param.name; });
