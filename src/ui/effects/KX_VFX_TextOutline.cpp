/*
 * Makes an outline from eight copies of a text, kept as children, and moves them around the
 * original every late frame. Text, size, anchor and order are copied each time, so changes to the
 * original show up in the outline. After dead() the copies are gone and the updates rest until the
 * next enabling makes them again.
 */
#include "ui/effects/KX_VFX_TextOutline.h"

#include "engine/device/Device.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Rendering.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(KX_VFX_TextOutline);
REGISTER_COMPONENT(KX_VFX_TextOutDead);

void KX_VFX_TextOutline::OnFirstFrame() { DrawText(); }
void KX_VFX_TextOutline::OnEnable() {
  if (remake) DrawText();
}

void KX_VFX_TextOutline::DrawText() {
  isDead = remake = false;
  textMesh = object->Get<WorldText>();
  // An object that already has children gets no copies, so a repeated call does not double the
  // outline.
  if (!textMesh || object->ChildCount() > 0) return;
  for (int i = 0; i < 8; ++i) {
    WorldText* copy = Object::Create("outline", object)->Add<WorldText>();
    copy->object->SetLayer(object->Layer());
    if (const Material* material = textMesh->SharedMaterial()) copy->SetSharedMaterial(material->Copy());
    copy->castsShadows = false;
  }
}

void KX_VFX_TextOutline::dead() {
  // isDead halts the late frame; remake tells the next OnEnable to draw again. DrawText clears
  // both.
  isDead = remake = true;
  object->DestroyChildren();
}

Vec3 KX_VFX_TextOutline::GetOffset(int i) const {
  constexpr Vec2 sides[] = {{0, 1}, {1, 1}, {1, 0}, {1, -1}, {0, -1}, {-1, -1}, {-1, 0}, {-1, 1}};
  // With a distance of 2, index 2 ends up 2 pixels to the side and 0.06 deeper; a negative index
  // means no offset.
  return i < 0 ? Vec3() : Vec3(sides[i % 8], OutlineZ);
}

void KX_VFX_TextOutline::OnLateFrame() {
  const Camera* camera = Camera::Main();
  if (isDead || !textMesh || !camera) return;
  const bool isLarge = Device::ScreenWidth() > doubleResolution || Device::ScreenHeight() > doubleResolution;
  const float distance = pixelSize * (resolutionDependant && isLarge ? 2 : 1);
  // The offsets are added in screen space, which keeps the outline equally wide in pixels however
  // far the text is from the camera.
  const Vec3 screen = camera->WorldToScreen(object->Position());
  for (int i = 0; i < object->ChildCount(); ++i) {
    WorldText* copy = object->Child(i)->Get<WorldText>();
    if (!copy) continue;
    copy->text = textMesh->text;
    copy->size = textMesh->size;
    copy->anchor = textMesh->anchor;
    // The squared alpha makes the outline fade faster than the text: 0.5 gives 0.25, while 1 stays
    // 1.
    copy->color = outlineColor.WithAlpha(textMesh->color.a * textMesh->color.a);
    copy->sortingOrder = textMesh->sortingOrder;
    copy->object->SetPosition(camera->ScreenToWorld(screen + GetOffset(i) * distance));
  }
}

void KX_VFX_TextOutline::Describe(Fields& f) {
  FIELDS(f, OutlineZ, pixelSize, outlineColor, resolutionDependant, doubleResolution);
  CALLS(f, dead);
}

void KX_VFX_TextOutDead::AutoDead() {
  if (outLine) outLine->dead();
}
void KX_VFX_TextOutDead::Describe(Fields& f) {
  FIELDS(f, outLine);
  CALLS(f, AutoDead);
}
