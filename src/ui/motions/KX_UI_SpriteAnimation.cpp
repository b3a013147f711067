/*
 * Shows the sprites in turn on the object's image, from a routine that begins when the component
 * is enabled.
 */
#include "ui/motions/KX_UI_SpriteAnimation.h"

#include "engine/assets/Assets.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"

REGISTER_COMPONENT(KX_UI_SpriteAnimation);

void KX_UI_SpriteAnimation::OnEnable() {
  image = object->Get<Image>();
  // Play() relies on these checks: with an empty list, its loop would go round without ever
  // waiting.
  if (image && !spImg.empty() && spImg[0]) Start(Play());
}

Routine KX_UI_SpriteAnimation::Play() {
  do {
    for (std::size_t i = 0; i < spImg.size(); ++i) {
      image->SetSprite(spImg[i]);
      // Five sprites and an aniPlayTime of 1 give 0.2 seconds each.
      co_await Seconds(aniPlayTime / static_cast<float>(spImg.size()));
    }
  } while (loop);
}

void KX_UI_SpriteAnimation::Describe(Fields& f) { FIELDS(f, spImg, aniPlayTime, loop); }
