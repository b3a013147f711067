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
  /// Where a frame differs from the last one, in pixels of the screen.
  struct Changes {
    std::vector<Rect> parts;
    /// A fade or a shade lies over much that stays as it is: what is below it has a picture of its own, kept meanwhile.
    bool hasVeil = false;
    std::vector<Rect> below;  // where that picture differs
  };
  /// Puts together what all canvases show, before they are drawn. The caller has added to the parts what else has
  /// changed. False: anything may differ.
  static bool Update(Changes& changes, bool mayVeil);
  /// Shows all graphics from the front to the back, each with the outermost canvas above it, which tells how it reaches
  /// the screen. Ends when the visitor returns true.
  static void FromFront(const std::function<bool(Graphic& graphic, const Canvas& root)>& visit);
  /// What stands over the screen; with a camera, the canvases that it draws. Only `part` of the screen is looked at.
  enum class Layers { All, BelowVeil, FromVeil };
  static void Draw(const Camera* camera, Rect part, Layers layers = Layers::All);
  /// Particles and trails that stand on no canvas, but in the scene.
  static const std::vector<Component*>& LooseEffects();
  /// How often quads were put together since the start: tests see by it that an unchanged frame costs nothing.
  static int BuildCount();

 private:
  static bool IsOverScreen(const Canvas& canvas);
  friend struct DrawnCanvas;
};
