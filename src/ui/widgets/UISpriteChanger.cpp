#include "ui/widgets/UISpriteChanger.h"

#include <algorithm>

#include "engine/Assets.h"
#include "engine/Clock.h"
#include "engine/Fields.h"
#include "engine/Image.h"
#include "engine/Object.h"

REGISTER_COMPONENT(UISpriteChanger);

void UISpriteChanger::OnCreate() { _bgImage = object->Get<Image>(); }

void UISpriteChanger::OnEnable() {
  if (!_bgImage || bgSprite.size() < 2) return;
  std::vector<Ref<Sprite>> there;
  std::ranges::copy_if(bgSprite, std::back_inserter(there), [](const Ref<Sprite>& sprite) { return bool(sprite); });
  if (!there.empty()) _bgImage->SetSprite(there[Random::Range(0, static_cast<int>(there.size()))]);
}

void UISpriteChanger::Describe(Fields& f) { f("bgSprite", bgSprite); }
