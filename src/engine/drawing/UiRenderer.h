#pragma once

#include <functional>
#include <vector>

struct Bounds;
class Camera;
class Canvas;
class Component;
class Graphic;
struct Shown;

/// Draws the canvases. Each keeps its quads on the graphics card and draws them again while nothing has changed.
class UiRenderer {
 public:
  /// Puts together what all canvases show, before they are drawn. What those over the screen show, from back to front,
  /// until the next call.
  static const std::vector<Shown>& Update();
  /// The canvases that a camera draws.
  static void Draw(const Camera& camera);
  /// Those over the screen, from one veil on and up to another; null: from the lowest, up to the uppermost graphic.
  /// Only what touches the part is drawn.
  static void DrawOverScreen(const Bounds& part, const Shown* from, const Shown* to);
  /// For tests: all over the screen, as if nothing of it had ever been put together.
  static void DrawAnew();
  /// Shows all graphics from the front to the back, each with the outermost canvas above it, which tells how it reaches
  /// the screen. Ends when the visitor returns true.
  static void FromFront(const std::function<bool(Graphic& graphic, const Canvas& root)>& visit);
  /// Whether all canvases lie over the screen and all effects on them.
  static bool IsSceneEmpty();
  /// Particles and trails that stand on no canvas, but in the scene.
  static const std::vector<Component*>& LooseEffects();
  /// How often quads were put together since the start: tests see by it that an unchanged frame costs nothing.
  static int BuildCount();

 private:
  static bool IsOverScreen(const Canvas& canvas);
  friend struct DrawnCanvas;
};
