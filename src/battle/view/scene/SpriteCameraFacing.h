#pragma once

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

class Camera;

/// Keeps a flat picture turned to the camera, whichever way its unit looks.
class SpriteCameraFacing : public Component {
 public:
  enum class Axis { up, down, left, right, forward, back };

  Ref<Camera> referenceCamera;  // none: the main one
  bool reverseFace = false;     // shows its back
  Axis axis = Axis::up;         // the picture's up, as the camera sees it

  static Vec3 GetAxis(Axis refAxis);
  void OnCreate() override;
  void OnLateFrame() override;
  void Describe(Fields& f) override;
};
