// The ground that battles are fought on.
#include "battle/view/scene/terrain/InGameMapBlock.h"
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
  app.Picture(std::string("theme_") + GetParam().name);
}

INSTANTIATE_TEST_SUITE_P(Battle, EveryTheme,
                         testing::Values(ThemeCase{"Meadow", 100104}, ThemeCase{"Shore", 100204},
                                         ThemeCase{"Forest", 100302}, ThemeCase{"Ruins", 100401},
                                         ThemeCase{"Night", 100701}, ThemeCase{"Arena", 600100},
                                         ThemeCase{"Snow", 100504}, ThemeCase{"Volcano", 100602},
                                         ThemeCase{"Raid", 120101}),
                         [](const auto& one) { return one.param.name; });
