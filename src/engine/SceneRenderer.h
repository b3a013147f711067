#pragma once

#include "engine/Math.h"

class Camera;
class Light;
class Mesh;
class ModelView;
class Object;
class Renderer;

/// Draws what stands in the scene, for one camera after the other.
class SceneRenderer {
 public:
  static void Add(Renderer* renderer);
  static void Remove(Renderer* renderer);
  static void Add(Light* light);
  static void Remove(Light* light);

  /// Into the target that is bound, over its whole size.
  static void Draw(const Camera& camera);
  /// Draws the models of all views that are shown, each into a picture of its own.
  static void DrawModelViews();
  static bool IsEmpty();
};
