#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/base/Clock.h"
#include "standin/Habits.h"

// Every test begins with the same chance, whatever ran before it; the stand-in seeds its own from it.
// TEST_SEED=n in the environment gives all of them another. So it is with the stand-in's habits, and NATURE.

namespace {
struct ChanceSeeder : testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override {
    const char* const seed = std::getenv("TEST_SEED");
    Random::Seed(seed ? std::strtoull(seed, nullptr, 10) : 1);
    const char* const nature = std::getenv("NATURE");
    if (!Habit::Choose(nature ? nature : "first")) FAIL() << "NATURE is \"second\" or some of:\n" << Habit::Table();
  }
};

[[maybe_unused]] const bool isChanceFixed =
    (testing::UnitTest::GetInstance()->listeners().Append(new ChanceSeeder), true);
}  // namespace
