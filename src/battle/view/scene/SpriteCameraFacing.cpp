/*
 * Gives a picture the camera's own orientation late in the frame, instead of aiming it at the
 * camera's position, so pictures in different places stay parallel to each other.
 */
#include "battle/view/scene/SpriteCameraFacing.h"

#include "engine/drawing/Camera.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(SpriteCameraFacing);

Vec3 SpriteCameraFacing::GetAxis(Axis refAxis) {
  switch (refAxis) {
    case Axis::down: return {0, -1, 0};
    case Axis::left: return {-1, 0, 0};
    case Axis::right: return {1, 0, 0};
    case Axis::forward: return {0, 0, 1};
    case Axis::back: return {0, 0, -1};
    default: return {0, 1, 0};
  }
}

void SpriteCameraFacing::OnCreate() {
  if (!referenceCamera) referenceCamera = Camera::Main();
}

// Late, when the unit has turned and the camera has moved.
void SpriteCameraFacing::OnLateFrame() {
  // Tried again here, since there may have been no main camera when the object was created.
  if (!referenceCamera) referenceCamera = Camera::Main();
  if (!referenceCamera) return;
  const Quat view = referenceCamera->object->Rotation();
  // Both directions are given in the camera's space and turned into the world's by its rotation.
  object->SetRotation(Quat::Look(view * GetAxis(reverseFace ? Axis::back : Axis::forward), view * GetAxis(axis)));
}

void SpriteCameraFacing::Describe(Fields& f) {
  OPTIONAL_FIELDS(f, referenceCamera);
  FIELDS(f, reverseFace, axis);
}
