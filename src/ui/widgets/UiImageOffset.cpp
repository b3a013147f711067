/*
 * Rewrites the texture coordinates of an image's mesh so that they span just a part of its sprite.
 */
#include "ui/widgets/UiImageOffset.h"

#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"

REGISTER_COMPONENT(UiImageOffset);

void UiImageOffset::Change(UiMesh& mesh, Rect /*area*/) {
  const Image* image = object->Get<Image>();
  const Sprite* sprite = image ? image->GetSprite() : nullptr;
  if (!sprite || !sprite->texture) return;
  const Vec2 texture{float(sprite->texture->Width()), float(sprite->texture->Height())};
  const Vec2 start{sprite->pixels.x / texture.x, sprite->pixels.y / texture.y};
  const Vec2 shift{spriteOffset.x * sprite->pixels.width / texture.x,
                   spriteOffset.y * sprite->pixels.height / texture.y};
  // Scaled about the sprite's own corner, then shifted. If the sprite fills its texture, scale
  // 0.25 and offset 0.5 turn 0 into 0.5 and 1 into 0.75.
  for (UiVertex& vertex : mesh.vertices) vertex.uv = start + shift + (vertex.uv - start) * spriteScale;
}

void UiImageOffset::Describe(Fields& f) { FIELDS(f, spriteScale, spriteOffset); }
