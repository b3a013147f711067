#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/base/Clock.h"

// Every test begins with the same chance, whatever ran before it; the stand-in seeds its own from it.
// TEST_SEED=n in the environment gives all of them another.

namespace {
struct ChanceSeeder : testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override {
    const char* const seed = std::getenv("TEST_SEED");
    Random::Seed(seed ? std::strtoull(seed, nullptr, 10) : 1);
  }
};

[[maybe_unused]] const bool isChanceFixed =
    (testing::UnitTest::GetInstance()->listeners().Append(new ChanceSeeder), true);
}  // namespace
