#pragma once

#include <cstdint>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"

class Fields;
class ModelView;
class SlotHeroCard;
struct HeroShowData;

/// A place of the defence in a guild war, for a hero or for a tower.
struct stGuildPVPDeck {
  /// `slotnumber`: the tile that it stands on. None: the place is empty.
  void SetDeckCard(std::int32_t slotnumber, const Ptr<HeroShowData>& showData);
  const Ptr<HeroShowData>& Unit() const;
  bool CompareHSN(std::int32_t hsn) const;
  bool IsFilled() const;

  Ref<SlotHeroCard> deckHeroCard;
  Ref<ModelView> modelSlot;
  std::int32_t slotHeroHSN = 0;  // of a tower: its number
  std::int32_t slotHeroPos = 0;
  void Describe(Fields& f);
};
