#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"

class Fields;
class Text;
struct HeroShowData;

/// The five values of an enemy, as the battle will have them.
struct EnemyAbilities {
  void Show(const Ptr<HeroShowData>& enemy) const;
  /// "1200 (+200)"
  static std::string AbilityValue(std::int32_t basicValue, std::int32_t maxValue);
  void Describe(Fields& f);

  Ref<Text> uiMoveRange, uiHP, uiSpeed, uiAttack, uiDefense;
};
