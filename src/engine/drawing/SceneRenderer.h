#pragma once

#include <cstddef>

#include "engine/base/Bounds.h"

class Camera;
class Light;
class ModelView;
class Renderer;

/// Draws what stands in the scene, for one camera after the other.
class SceneRenderer {
 public:
  static void Add(Renderer* renderer);
  static void Remove(Renderer* renderer);
  static void Add(Light* light);
  static void Remove(Light* light);

  static void Add(ModelView* view);
  static void Remove(ModelView* view);

  /// Into the target that is bound, over its whole size.
  static void Draw(const Camera& camera);
  /// Draws the models of all views that are shown, each into a picture of its own. The part of the screen that they
  /// cover, in pixels.
  static Bounds DrawModelViews();
  /// Whether nothing stands in the scene but the models of views.
  static bool IsEmpty();

  /// Draws, unseen, one of the few kinds of things that scenes and models consist of; nothing after the last.
  static void Rehearse(std::size_t turn);

 private:
  struct Eye;
  static void Draw(const Eye& eye);
  static void DrawItems(const Eye& eye);
  static void AddEffects(const Eye& eye);
};
