/*
 * Makes sprites from a rectangle of pixels in a texture, and looks up the alpha at a place within
 * one.
 */
#include "engine/assets/Assets.h"

Ref<Sprite> Sprite::Create(Ref<Texture> texture, Rect pixels, std::string name, Border border) {
  Sprite* sprite = new Sprite;
  sprite->texture = std::move(texture);
  sprite->pixels = pixels;
  sprite->border = border;
  sprite->SetName(std::move(name));
  return sprite;
}

float Sprite::AlphaAt(Vec2 normalized) const {
  const Texture* from = texture;
  if (!from || !from->Readable()) return 1;
  if (normalized.x < 0 || normalized.y < 0 || normalized.x > 1 || normalized.y > 1) return 0;
  // Half a pixel is held back at the far edge: start 10 and size 4 at 1 give 13.5, so pixel 13.
  const auto within = [](float start, float size, float at) {
    return FloorToInt(start + Clamp(size * at, 0, size - 0.5f));
  };
  return from->PixelAt(within(pixels.x, pixels.width, normalized.x), within(pixels.y, pixels.height, normalized.y)).a;
}
