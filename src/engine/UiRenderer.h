#pragma once

#include <functional>
#include <vector>

#include "engine/Math.h"

class Camera;
class Canvas;
class Component;
class Graphic;

/// Draws the canvases. Each keeps its quads on the graphics card and draws them again while nothing has changed.
class UiRenderer {
 public:
  /// Puts together what all canvases show, before they are drawn. True when it differs from the last frame only
  /// within `changed` (pixels), which grows from what the caller knows to have changed.
  static bool Update(Rect& changed);
  /// Shows all graphics from the front to the back, each with the outermost canvas above it, which tells how it reaches
  /// the screen. Ends when the visitor returns true.
  static void FromFront(const std::function<bool(Graphic& graphic, const Canvas& root)>& visit);
  /// What stands over the screen; with a camera, the canvases that it draws.
  static void Draw(const Camera* camera);
  /// Particles and trails that stand on no canvas, but in the scene.
  static const std::vector<Component*>& LooseEffects();
  /// How often quads were put together since the start: tests see by it that an unchanged frame costs nothing.
  static int BuildCount();

 private:
  static bool IsOverScreen(const Canvas& canvas);
  friend struct DrawnCanvas;
};
