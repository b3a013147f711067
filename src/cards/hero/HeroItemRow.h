#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Thing.h"
#include "ui/lists/InfinityBaseItem.h"

class Fields;
class HeroItemList;
class Object;
class Ringscroll;
class SlotHeroCard;

/// A line of cards in a HeroItemList. It makes its cards once; scrolling only gives them other heroes.
class HeroItemRow : public InfinityBaseItem {
 public:
  void Reload(Ringscroll* infinity, std::int32_t _index) override;
  void FindObjects();
  void OnFrame() override;
  void Describe(Fields& f) override;

  std::vector<Ref<SlotHeroCard>> listHeroItem;

 private:
  void Bind(SlotHeroCard& card) const;
  void Spread();

  Ref<HeroItemList> scriptGameHeroList;  // else the list above it
  Ref<Object> slotItemCard;
  bool isChangeHeroScale = false;  // cards take the list's width
  bool isLongPress = false;
  std::int32_t childRowCount = 0;
  float rectWidth = 0;  // that the cards are spread over
};
