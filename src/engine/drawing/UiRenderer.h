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
  /// Puts together what all canvases show, before they are drawn; it may leave out those that are covered.
  static void Update(bool leavesOut);
  /// Tells what the canvases that a camera draws show, and those over the screen, from back to front.
  static void Gather(const Camera& camera, std::vector<Shown>& shown);
  static void Gather(std::vector<Shown>& shown);
  /// From now on no batch holds quads of both sides of this graphic.
  static void SplitAt(const void* graphic);
  /// The canvases that a camera draws, as far as they touch the part.
  static void Draw(const Camera& camera, const Bounds& part);
  /// Those over the screen, from one veil on and up to another; null: from the lowest, up to the uppermost graphic.
  /// Only what touches the part is drawn.
  static void DrawOverScreen(const Bounds& part, const Shown* from, const Shown* to);
  /// For tests: what is drawn in there is drawn as if nothing of it had ever been put together.
  static void DrawAnew(const std::function<void()>& draw);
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
