#include "support/Harness.h"

#include <gtest/gtest-spi.h>
#include <gtest/gtest.h>

#include "engine/widgets/Button.h"

// All tests of screens rely on it: it must touch only what a player could touch, and let no error pass.

TEST(Harness, TouchesOnlyWhatAPlayerCould) {
  Harness app;
  app.Show(R"(<Panel name="Page">
    <Button name="Free" size="100,50" at="-200,0" text="Free"/>
    <Button name="Hidden" size="100,50" at="200,0" active="0"/>
    <Panel name="Row"><Button name="Covered" size="100,50"/></Panel>
    <Panel name="Cover" size="120,60" color="ruby"/>
  </Panel>)");
  int clicks = 0;
  app.At<Button>("Free")->onClick.Add([&] { ++clicks; });
  app.Tap("Page/Free");
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(app.TextOf("Free"), "Free");
  for (const char* path : {"Page/Hidden", "Row/Covered", "Row/Free", "Nowhere"})
    EXPECT_THROW(app.Tap(path), std::runtime_error) << path;
}

TEST(Harness, ErrorsInTheLogFailTheTest) {
  const auto run = [](bool expects) {
    Harness app;
    Log::Error("the sky falls");
    if (expects) EXPECT_TRUE(app.Logged("sky"));
  };
  EXPECT_NONFATAL_FAILURE(run(false), "the sky falls");
  run(true);
}
