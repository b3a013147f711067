/*
 * Decides by the alpha of the texture's pixel under a screen point whether the point hits. The
 * point is turned into the object's local space, then into an offset from the corner of its area,
 * and PixelAt finds the matching pixel, whose alpha is held against alphaThreshold. Without a
 * sprite or a local point the hit is accepted.
 */
#include "ui/widgets/UIAlphaRaycastMask.h"

#include <cmath>

#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"

REGISTER_COMPONENT(UIAlphaRaycastMask);

namespace {
/// Along one axis: the fixed ends of a nine-slice picture keep their size, its middle is stretched.
float Sliced(float at, float length, float low, float high, float start, float pixels, float density) {
  // Density turns element units into pixels. With 30 pixels from 0, ends of 10, density 1 and a
  // length of 100, point 5 gives pixel 5, point 95 gives 25, and point 50 gives 10 + 40 / 80 * 10
  // = 15.
  if (at < low) return start + at * density;
  if (at > length - high) return start + pixels - (length - at) * density;
  const float stretched = length - low - high;
  // An element no longer than its two ends has no middle, and the check avoids dividing by zero.
  return start + low * density + (stretched > 0 ? (at - low) / stretched : 0) * (pixels - (low + high) * density);
}
// Rounds down and stays inside the sprite's own pixels: with 30 pixels from 0, the far edge at 30
// becomes 29, not a neighbour's pixel in a shared texture.
float Held(float pixel, float start, float pixels) { return Clamp(std::floor(pixel), start, start + pixels - 1); }
}  // namespace

void UIAlphaRaycastMask::OnFirstFrame() {
  if (!_image) _image = object->Get<Image>();
}

Vec2 UIAlphaRaycastMask::PixelAt(const Sprite& sprite, bool isSliced, Vec2 size, Vec2 point) {
  const Rect area = sprite.pixels;
  const Sprite::Border& border = sprite.border;
  Vec2 pixel;
  if (isSliced) {
    pixel.x = Sliced(point.x, size.x, border.left, border.right, area.x, area.width, sprite.density);
    pixel.y = Sliced(point.y, size.y, border.bottom, border.top, area.y, area.height, sprite.density);
  } else {
    pixel = Vec2(area.x, area.y) + area.Size() * Vec2(point.x / size.x, point.y / size.y);
  }
  return {Held(pixel.x, area.x, area.width), Held(pixel.y, area.y, area.height)};
}

bool UIAlphaRaycastMask::IsRaycastLocationValid(Vec2 screenPoint) {
  // Looked up here too, as this public method doesn't rely on OnFirstFrame having run.
  if (!_image) _image = object->Get<Image>();
  _sprite = _image ? _image->GetSprite() : nullptr;
  Vec2 local;
  if (!_sprite || !Pointers::ToLocal(object, screenPoint, local)) return true;
  const Texture* texture = _sprite->texture;
  if (!texture || !texture->Readable()) {
    Log::Error("Mask texture not readable");
    // The mask gives up on an unreadable texture: it turns this hit down and has itself destroyed.
    Object::Destroy(this);
    return false;
  }
  const Rect area = object->Area();
  const Vec2 pixel =
      PixelAt(*_sprite, _image->GetType() == Image::Type::Sliced, area.Size(), local - Vec2(area.x, area.y));
  if (isDebugLog)
    Log::Line(Format("test UIAlphaRaycastMask => name{0}, xy={1},{2}, localPosition=({3}, {4}), sp=({5}, {6})",
                     _sprite->Name(), pixel.x, pixel.y, local.x, local.y, screenPoint.x, screenPoint.y));
  return texture->PixelAt(ToInt(pixel.x), ToInt(pixel.y)).a >= alphaThreshold;
}

void UIAlphaRaycastMask::Describe(Fields& f) {
  OPTIONAL_FIELDS(f, _image);
  FIELDS(f, alphaThreshold, isDebugLog);
}
