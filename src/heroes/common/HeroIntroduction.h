#pragma once

#include "engine/base/Thing.h"

class Fields;
class Image;
class Object;
class Text;
struct HeroData;

/// Layout "HeroIntroduction": a hero that is new to the player, with its picture and something that it says.
struct HeroIntroduction {
  Ref<Object> HeroSkeloBase;
  Ref<Image> StarGrade, Elemental, ClassIcon;
  Ref<Text> HeroName, UnitText, ElementalName, ClassName;

  void Show(const HeroData& hero) const;  // without its row only the picture goes
  void Describe(Fields& f);
};
