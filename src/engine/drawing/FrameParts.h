#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

#include "engine/base/Bounds.h"

class Graphic;

/// What a graphic puts on the screen.
struct Shown {
  const Graphic* graphic;
  std::uint64_t looks;  // the same number: the same pixels
  Bounds bounds;
  const struct DrawnCanvas* canvas;
  std::size_t batch;  // of the canvas, where the quads of a veil and of all above it begin
  bool isVeil;        // covers most of the screen, and no batch holds quads of both sides of it
};

/// Finds out how little of a frame must be drawn.
///
/// Most of a menu stands still, and without a graphics card every pixel costs. So the last frame's picture stays, and
/// only the rectangles in which something differs are drawn again, with all that lies there. No component reports
/// them: the canvases tell what each graphic shows, and this list is compared with that of the last frame.
///
/// A fade or the shade behind a popup changes the whole screen in every frame, while what lies below it stays as it is.
/// Such a veil gets a second picture, of all that lies below it, which is kept in the same way. The frame is then this
/// picture with the veil and what lies above it.
class FrameParts {
 public:
  /// `now` from back to front; `redrawn` is a part of the screen whose pictures have changed by themselves.
  void Follow(const std::vector<Shown>& now, const Bounds& redrawn);
  /// Nothing that was drawn is of use any more.
  void Forget() { isForgotten_ = true; }
  bool IsForgotten() const { return isForgotten_; }

  const std::vector<Bounds>& Changed() const { return changed_; }
  const Shown* Veil() const { return veil_; }  // of the list that was followed last; null: none
  const std::vector<Bounds>& ChangedBelowVeil() const { return changedBelow_; }

 private:
  const Shown* FindVeil(const std::vector<Shown>& now, const Shown* lowestChanged) const;
  std::vector<Shown> last_, lastBelow_;
  std::vector<Bounds> changed_, changedBelow_;
  const Shown* veil_ = nullptr;
  const Graphic* lastVeil_ = nullptr;
  bool isForgotten_ = true;
};
