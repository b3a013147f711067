/*
 * Gives a unit's token its picture and side colours and turns the picture to the camera in each
 * late frame. A name that starts with "unit_", on the token or an object above it, decides the
 * picture first; an offered sprite counts only if that found none. hasPicture_ records the first
 * success, after which further offers change nothing.
 */
#include "battle/view/scene/units/UnitToken.h"

#include "data/resources/ResManager.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Rendering.h"
#include "engine/objects/Fields.h"

REGISTER_COMPONENT(UnitToken);

/// For "unit_X" or "illust_X" the figure that was drawn for the board, else the large one; empty without both.
static std::string PictureFor(const std::string& name) {
  // "unit_12" gives "12", so "token_12" is tried before "illust_12". Without an underscore find
  // returns npos, which plus 1 is 0, and the whole name is used.
  const std::string subject = name.substr(name.find('_') + 1);
  for (const char* kind : {"token_", "illust_"})
    if (Assets::Has(kind + subject, typeid(Sprite))) return kind + subject;
  return {};
}

void UnitToken::Describe(Fields& f) { FIELDS(f, Picture, Base, Rim, baseColors, rimColors); }

void UnitToken::OnCreate() { ShowNamedPicture(); }

void UnitToken::ShowNamedPicture() {
  for (const Object* at = object; at && !hasPicture_; at = at->Parent())
    if (at->Name().starts_with("unit_")) hasPicture_ = ShowPicture(PictureFor(at->Name()));
}

void UnitToken::OfferPicture(const std::string& sprite) {
  ShowNamedPicture();
  // The name of the sprite as it stands is the last resort.
  if (!hasPicture_) hasPicture_ = ShowPicture(PictureFor(sprite)) || ShowPicture(sprite);
}

bool UnitToken::ShowPicture(const std::string& sprite) {
  const Sprite* found = ResManager::GetResSprite(sprite);
  if (!found) return false;
  Picture->OwnMaterial()->SetMainSprite(found);
  const float size = sprite.starts_with("token_") ? 1 : 1.25f;  // illustrations have a margin
  // The height stays fixed and the width follows the sprite: an illustration of 300 by 400 gets
  // 0.9375 by 1.25.
  Picture->object->SetLocalScale(Vec3(found->Size().x / found->Size().y, 1, 1) * size);
  return true;
}

void UnitToken::ShowSide(Side side) {
  const auto index = static_cast<std::size_t>(side);
  // Both lists need an entry for each side, since at() throws on a missing one.
  Base->OwnMaterial()->SetColor("_Color", baseColors.at(index)->GetColor("_Color"));
  Rim->OwnMaterial()->SetColor("_Color", rimColors.at(index)->GetColor("_Color"));
}

void UnitToken::OnLateFrame() {
  const Camera* camera = Camera::Main();
  if (!camera) return;
  const Mat4& holder = Picture->object->Parent()->ToWorld();
  const Vec3 up = holder.Direction({0, 1, 0}).Normalized(), forward = holder.Direction({0, 0, 1}).Normalized();
  if (up == Vec3() || forward == Vec3()) return;
  const Quat eye = camera->object->Rotation();
  const Vec3 right = eye * Vec3(1, 0, 0);
  // Only the sideways part of the holder's lean is passed on: upright adds 0, and a lean of 30
  // degrees toward the camera's right adds 0.5 of right to the up direction.
  const Quat wanted = Quat::Look(eye * Vec3(0, 0, 1), eye * Vec3(0, 1, 0) + right * Dot(up, right));
  // The wanted rotation is in world space; undoing the holder's own makes it local.
  Quat local = Quat::Look(forward, up).Inverse() * wanted;
  // Below a mirror a turn goes the other way round.
  if (Dot(Cross(holder.Direction({1, 0, 0}), up), forward) < 0) local = {local.x, -local.y, -local.z, local.w};
  Picture->object->SetLocalRotation(local);
}
