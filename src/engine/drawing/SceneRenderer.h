#pragma once

#include <cstddef>
#include <vector>

#include "engine/base/Bounds.h"

class Camera;
class Light;
class ModelView;
class Renderer;
struct Shown;

/// Draws what stands in the scene, for one camera after the other.
class SceneRenderer {
 public:
  static void Add(Renderer* renderer);
  static void Remove(Renderer* renderer);
  static void Add(Light* light);
  static void Remove(Light* light);

  static void Add(ModelView* view);
  static void Remove(ModelView* view);

  /// Puts together what a camera sees, which has this number among the cameras, and tells it from back to front.
  static void Gather(std::size_t number, const Camera& camera, std::vector<Shown>& shown);
  /// Draws what was gathered last for that number, as far as it touches the part.
  static void Draw(std::size_t number, const Bounds& part);
  /// What has stood still before the first camera for a while is drawn once into a picture of its own. False: there is
  /// nothing of that kind, or the camera moves.
  static bool PrepareLand(const Camera& first);
  /// As Draw for the first camera, with that picture in place of clearing and of what is on it.
  static void DrawOnLand(const Bounds& part);
  /// Draws the models of all views that are shown and look different than before, each into a picture of its own. The
  /// part of the screen that these cover, in pixels.
  static Bounds DrawModelViews();
  /// Whether nothing stands in the scene but the models of views.
  static bool IsEmpty();

  /// Draws, unseen, one of the few kinds of things that scenes and models consist of; nothing after the last.
  static void Rehearse(std::size_t turn);

  struct View;

 private:
  struct Eye;
  static void AddEffects(const Eye& eye);
};
