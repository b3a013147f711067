#pragma once

#include <cstdint>

#include "engine/objects/Component.h"

enum class eHeroElement : std::int32_t;

/// Marks an effect that takes the colour of its caster's element. Its sprites and particles are white in the template.
class ElementTint : public Component {
 public:
  void SetElement(eHeroElement element);
};
