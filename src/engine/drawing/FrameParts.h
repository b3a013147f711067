#pragma once

#include <cstddef>
#include <cstdint>
#include <unordered_map>
#include <vector>

#include "engine/base/Bounds.h"

/// What one thing puts on the screen.
struct Shown {
  const void* thing;    // a graphic, or something in the scene
  std::uint64_t looks;  // the same number: the same pixels
  Bounds bounds;
  const struct DrawnCanvas* canvas;  // none: in the scene
  std::size_t batch;                 // of the canvas, where the quads of a veil and of all above it begin
  bool isVeil;                       // covers most of the screen, and no batch holds quads of both sides of it
  bool isCover;                      // a veil that lets nothing through, anywhere
  bool isRestless = false;           // the one that FrameParts has found, and no batch holds quads of both sides of it
  bool isShade = false;              // darkens the whole screen, as popups do with what lies behind them
  Vec2 corner{};                     // of a graphic: always the same one, wherever it has turned to
};

/// Finds out how little of a frame must be drawn.
///
/// Most of a menu stands still, and so do land and scenery as long as the camera rests, and without a graphics card
/// every pixel costs. So the last frame's picture stays, and only the rectangles in which something differs are drawn
/// again, with all that lies there. No component reports them: the canvases tell what each graphic shows, and this list
/// is compared with that of the last frame.
///
/// A fade or the shade behind a popup changes the whole screen in every frame, while what lies below it stays as it is.
/// Such a veil gets a second picture, of all that lies below it, which is kept in the same way. The frame is then this
/// picture with the veil and what lies above it. While nothing of that kind changes, the same is done for the thing
/// that moves all the time before the most: a hero who breathes before a landscape.
class FrameParts {
 public:
  /// `now` from back to front; `redrawn` is a part of the screen whose pictures have changed by themselves.
  void Follow(const std::vector<Shown>& now, const Bounds& redrawn);
  /// Puts what lay behind a popup's shade in the last picture in place of what lies there now: it is not drawn again
  /// this time. False: it is, since the shade or more has changed.
  bool HoldBehindShade(std::vector<Shown>& now) const;
  /// Nothing that was drawn is of use any more.
  void Forget() { isForgotten_ = true; }
  bool IsForgotten() const { return isForgotten_; }

  const std::vector<Bounds>& Changed() const { return changed_; }
  const Shown* Veil() const { return veil_; }  // of the list that was followed last; null: none
  const std::vector<Bounds>& ChangedBelowVeil() const { return changedBelow_; }
  /// The thing that moves all the time. It may be a veil if no batch holds quads of both sides of it.
  const void* Restless() const { return restless_; }

 private:
  const Shown* FindVeil(const std::vector<Shown>& now, const Shown* lowestChanged);
  void FindRestless(const std::vector<Shown>& now);
  std::vector<Shown> last_, lastBelow_;
  std::vector<Bounds> changed_, changedBelow_;
  const Shown* veil_ = nullptr;
  const void* lastVeil_ = nullptr;
  bool isForgotten_ = true;
  std::vector<const void*> changedThings_;
  std::unordered_map<const void*, float> movements_;  // in which share of the pictures each thing changes
  const void* restless_ = nullptr;
  int pictures_ = 0, veilChangedAt_ = 0;
};
