#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <filesystem>

#include "engine/base/Bounds.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/SceneRenderer.h"
#include "engine/drawing/Surface.h"
#include "engine/objects/App.h"

// Only what changes is drawn from frame to frame. Here every frame that any test draws is held against the same one
// drawn as a whole, with all that it shows put together again: nobody can have forgotten to tell of a change. Where
// they differ the test fails, and both are saved as pictures/wrong_*.png in the build folder.
//
// With DRAW_FRAMES=1 in the environment every harness draws all of its frames: slow, but it looks for traces in all
// that tests walk through.

namespace {
/// Pictures are not drawn anew for moves of less than a quarter of a pixel. Each byte may therefore differ by a part of
/// what lies around it, and a little at faint edges.
bool IsSame(const Surface::Pixels& frame, const Surface::Pixels& proof, int x, int y) {
  constexpr int little = 12;
  const auto at = [](const Surface::Pixels& p, int px, int py) {
    return p.rgba.data() +
           (std::size_t(std::clamp(py, 0, p.height - 1)) * p.width + std::clamp(px, 0, p.width - 1)) * 4;
  };
  const std::uint8_t *drawn = at(frame, x, y), *wanted = at(proof, x, y);
  for (int c = 0; c < 3; ++c) {
    const int difference = std::abs(drawn[c] - wanted[c]);
    if (difference <= little) continue;
    int low = 255, high = 0;
    for (int i = 0; i < 9; ++i) {
      const int around = at(proof, x + i % 3 - 1, y + i / 3 - 1)[c];
      low = std::min(low, around);
      high = std::max(high, around);
    }
    if (difference > little + (high - low) / 2) return false;
  }
  return true;
}

/// Before the frame ends: what runs later may change what is shown.
const AtPhase prove(Phase::Draw, 1000, [] {
  if (!testing::UnitTest::GetInstance()->current_test_info()) return;  // a benchmark would measure the proof
  if (testing::Test::HasFailure() || !Surface::IsOpen()) return;
  Surface::DrawProof();
  const Surface::Pixels frame = Surface::Read(Surface::Picture::Frame), proof = Surface::Read(Surface::Picture::Proof);
  Bounds wrong;
  int count = 0;
  const std::size_t row = std::size_t(frame.width) * 4;
  for (int y = 0; y < frame.height; ++y) {
    const std::uint8_t *drawn = frame.rgba.data() + row * y, *wanted = proof.rgba.data() + row * y;
    if (std::memcmp(drawn, wanted, row) == 0) continue;
    for (int x = 0; x < frame.width; ++x) {
      if (std::memcmp(drawn + x * 4, wanted + x * 4, 4) == 0 || IsSame(frame, proof, x, y)) continue;
      ++count;
      wrong.Add(Vec3(float(x), float(y)));
    }
  }
  constexpr int stray = 10;  // where a picture is squeezed into less than a pixel, such as a bar that begins to fill
  if (count <= stray) return;
  const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
  std::string name = std::string(BUILD_FOLDER "/pictures/wrong_") + test.test_suite_name() + "_" + test.name();
  std::replace(name.begin() + sizeof BUILD_FOLDER "/pictures/", name.end(), '/', '_');
  std::filesystem::create_directories(BUILD_FOLDER "/pictures");
  Surface::Save(frame, name + "_frame.png");
  Surface::Save(proof, name + "_whole.png");
  ADD_FAILURE() << "a frame differs from one drawn as a whole in " << count << " pixels between " << wrong.left << ","
                << wrong.bottom << " and " << wrong.right << "," << wrong.top << ": " << name << "_*.png";
});
}  // namespace
