/*
 * Gives the object's image a random sprite from the list at each enabling, possibly the same one
 * again.
 */
#include "ui/widgets/UISpriteChanger.h"

#include <algorithm>

#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"

REGISTER_COMPONENT(UISpriteChanger);

void UISpriteChanger::OnCreate() { _bgImage = object->Get<Image>(); }

void UISpriteChanger::OnEnable() {
  // A list of fewer than two leaves the image as it is.
  if (!_bgImage || bgSprite.size() < 2) return;
  std::vector<Ref<Sprite>> there;
  // Empty entries are dropped first, so that none can be drawn.
  std::ranges::copy_if(bgSprite, std::back_inserter(there), [](const Ref<Sprite>& sprite) { return bool(sprite); });
  if (!there.empty()) _bgImage->SetSprite(there[Random::Range(0, static_cast<int>(there.size()))]);
}

void UISpriteChanger::Describe(Fields& f) { FIELDS(f, bgSprite); }
