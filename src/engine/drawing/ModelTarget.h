#pragma once

#include <cstdint>

#include "engine/assets/Assets.h"
#include "engine/base/Math.h"
#include "engine/drawing/Breath.h"

class Object;

/// The picture that a view's model is drawn into.
struct ModelTarget {
  /// Models of views stand on a layer of their own, which no camera draws.
  static constexpr int layer = 31;

  ModelTarget();
  ~ModelTarget();
  void SetSize(int width, int height);
  Vec2 Size() const { return {static_cast<float>(width_), static_cast<float>(height_)}; }
  bool IsWanted() const;  // there is something to draw into, and with
  /// Clears the picture and lets drawing go there; false when it already shows what looks so.
  bool Begin(std::uint64_t looks);
  void End();

  struct Place {
    Vec3 position;
    Quat rotation;
    Mat4 toClip;
  };
  /// A place before the model from which all of it is seen. Found once for a model, so that its motions don't move it.
  Place Look(const Object& model, Vec3 offset);
  void Forget() { framed_ = false; }  // another model came

  Ref<Texture> picture;
  Breath breath;

 private:
  void FitBuffers();
  std::uint32_t drawTarget_ = 0, pictureTarget_ = 0, buffers_[2] = {};
  int width_ = 0, height_ = 0;
  std::uint64_t looks_ = 0;
  bool fits_ = false, framed_ = false, isSmooth_ = false;
  Vec3 middle_;  // of the model, from its own position
  float reach_ = 1;
};
