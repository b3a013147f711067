#pragma once

#include <cstdint>
#include <initializer_list>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

/// Names of the 32 layers. An unknown name is -1.
namespace Layers {
int Find(std::string_view name);
std::uint32_t Mask(std::initializer_list<std::string_view> names);  // unknown ones add nothing
}  // namespace Layers

/// Looks at the scene. All conversions work while the camera is off and without a window.
/// Viewport points are 0..1 and screen points pixels, both from the lower left; z is the distance from the camera.
class Camera : public Component {
 public:
  enum class Clear { Color, Depth, Nothing };
  float Depth() const { return depth_; }
  void SetDepth(float depth) { depth_ = depth; }
  Clear ClearMode() const { return clear_; }
  void SetClearMode(Clear mode) { clear_ = mode; }
  Color Background() const { return background_; }
  void SetBackground(Color color) { background_ = color; }
  float FieldOfView() const { return fieldOfView_; }
  void SetFieldOfView(float degrees) { fieldOfView_ = degrees; }
  bool Orthographic() const { return orthographic_; }
  void SetOrthographic(bool on) { orthographic_ = on; }
  float OrthographicSize() const { return orthographicSize_; }  // half the height
  void SetOrthographicSize(float size) { orthographicSize_ = size; }
  std::uint32_t LayerMask() const { return layerMask_; }
  void SetLayerMask(std::uint32_t mask) { layerMask_ = mask; }
  float NearPlane() const { return near_; }

  Vec3 WorldToViewport(Vec3 world) const;
  Vec3 ViewportToWorld(Vec3 viewport) const;
  Vec3 WorldToScreen(Vec3 world) const;
  Vec3 ScreenToWorld(Vec3 screen) const;
  void ScreenRay(Vec2 screen, Vec3& origin, Vec3& direction) const;
  Mat4 View() const;
  Mat4 Projection() const;

  static Camera* Main();  // the first active one tagged "MainCamera"
  /// Those that are on, in the order they draw.
  static const std::vector<Camera*>& InDrawingOrder();
  void Describe(Fields& f) override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  float depth_ = 0, fieldOfView_ = 60, orthographicSize_ = 5, near_ = 0.3f, far_ = 1000;
  bool orthographic_ = false;
  Clear clear_ = Clear::Color;
  Color background_{0, 0, 0, 1};
  std::uint32_t layerMask_ = 0xffffffffu;
};
