/*
 * Looks up a colour for an element and lays it on the sprites and particles that its object finds,
 * with white for an element that has no colour here.
 */
#include "battle/view/scene/effects/ElementTint.h"

#include "data/hero/HeroTypes.h"
#include "engine/drawing/Rendering.h"
#include "engine/motion/Particles.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(ElementTint);

static Color ColorOfElement(eHeroElement element) {
  switch (element) {
    case eHeroElement::WATER: return Color::Bytes(0x6cc4ffff);
    case eHeroElement::FIRE: return Color::Bytes(0xff8038ff);
    case eHeroElement::TREE: return Color::Bytes(0xb4ff6cff);
    case eHeroElement::LIGHT: return Color::Bytes(0xffec80ff);
    case eHeroElement::DARK: return Color::Bytes(0xc070ffff);
    default: return Colors::white;
  }
}

void ElementTint::SetElement(eHeroElement element) {
  const Color color = ColorOfElement(element);
  // A sprite keeps its own alpha, so a half transparent one stays so. Particles take the colour
  // whole, alpha included.
  for (SpriteRenderer* sprite : object->FindAll<SpriteRenderer>()) sprite->color = color.WithAlpha(sprite->color.a);
  for (Particles* particles : object->FindAll<Particles>()) particles->SetColor(color);
}
