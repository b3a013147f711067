#pragma once

#include <vector>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"

class Fields;
class Image;
class Text;
struct HeroData;
struct HeroShowData;

/// The eight values that a hero fights with, as the layout "HeroAbilities" has them.
struct HeroAbilities {
  struct Line {
    Ref<Text> uiValue, uiNext;  // the value; by how much it changes
    Ref<Image> uiArrow;
    void Describe(Fields& f);
  };

  /// With `before`, also how they differ from that hero's.
  void Show(const Ptr<HeroData>& hero, const Ptr<HeroData>& before = {}) const;
  void Describe(Fields& f);

  std::vector<Line> lines;
};

/// The hero whose runes are arranged: the one given, else the one selected last. Never a fairy, nor one that is gone.
Ptr<HeroShowData> FindRuneHero(Ptr<HeroShowData> given);
