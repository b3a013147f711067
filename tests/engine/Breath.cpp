#include "engine/drawing/Breath.h"

#include <gtest/gtest.h>

#include "engine/drawing/FrameParts.h"

namespace {
struct Shape {
  std::uint64_t figure = 0, land = 0;  // how they look
  float step = 0;                      // of the figure's edge, in pixels
  float turn = 0;                      // the same of its corner
  bool hasGuest = false;
};

std::vector<Shown> Picture(const Shape& shape) {
  static const char things[3] = {};
  const auto shown = [](const char& thing, std::uint64_t looks, Bounds bounds) {
    return Shown{&thing, looks, bounds, nullptr, 0, false, false};
  };
  std::vector<Shown> all{shown(things[0], shape.land, {0, 0, 800, 600}),
                         shown(things[1], shape.figure, {100, 100, 200, 300 + shape.step})};
  all.back().corner = {100 + shape.turn, 300};
  if (shape.hasGuest) all.push_back(shown(things[2], 1, {400, 100, 500, 300}));
  return all;
}
}  // namespace

TEST(Breath, GetsFewerPicturesAndAllElseGetsThemAtOnce) {
  struct Case {
    const char* name;
    double before;  // seconds for which the figure has breathed
    Shape then;
    bool isDue;
  };
  constexpr std::uint64_t next = 1000;
  const Case cases[] = {
      {"the figure goes on", 3, {next, 0, 0.5f}, false},     {"it strikes", 3, {next, 0, 3}, true},
      {"it has only begun", 1, {next, 0, 0.5f}, true},       {"something else begins", 3, {next, 1, 0.5f}, true},
      {"somebody comes", 3, {next, 0, 0.5f, 0, true}, true}, {"it turns", 3, {next, 0, 0, 6}, true},
  };
  for (const Case& c : cases) {
    Breath breath;
    double time = 0;
    for (std::uint64_t picture = 0; time < c.before; time += 0.1)
      EXPECT_TRUE(breath.IsPictureDue(Picture({++picture}), time, false));
    EXPECT_EQ(breath.IsPictureDue(Picture(c.then), time, true), c.isDue) << c.name;
    EXPECT_TRUE(breath.IsPictureDue(Picture(c.then), time, false)) << c.name;
  }
}

/// Else a view whose model is still on its way would show what lay in its memory.
TEST(Breath, TheFirstPictureIsAlwaysDue) { EXPECT_TRUE(Breath().IsPictureDue({}, 0, true)); }
