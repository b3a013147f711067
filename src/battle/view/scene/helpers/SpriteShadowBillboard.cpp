/*
 * Applies the shadow flags and the optional turn once, on the first frame, so later changes to the
 * fields or the camera have no effect.
 */
#include "battle/view/scene/helpers/SpriteShadowBillboard.h"

#include "engine/drawing/Camera.h"
#include "engine/drawing/Rendering.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(SpriteShadowBillboard);

void SpriteShadowBillboard::OnFirstFrame() {
  // Copies the local rotation, which matches the camera's view only if both parents are turned
  // alike.
  if (const Camera* camera = Camera::Main(); camera && _billboard)
    object->SetLocalRotation(camera->object->LocalRotation());
  if (Renderer* renderer = object->Get<Renderer>()) {
    renderer->receivesShadows = _receiveShadows;
    renderer->castsShadows = _caseShadows;
  }
}

void SpriteShadowBillboard::Describe(Fields& f) { FIELDS(f, _caseShadows, _receiveShadows, _billboard); }
