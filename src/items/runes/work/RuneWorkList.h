#pragma once

#include <cstdint>

#include "cards/item/ItemCardList.h"
#include "engine/base/Thing.h"
#include "items/runes/work/RuneWorkCards.h"
#include "items/runes/work/StoneRules.h"

struct InventoryData;
struct ItemShowData;
struct RuneData;

/// The player's stones of one kind. Those that don't fit the chosen option stand last, dimmed, and tell why.
class RuneWorkList : public ItemCardList {
 public:
  /// Builds the list for that rune, from the stones of its set or from all.
  void ShowInvenList(const Ptr<RuneData>& rune, std::int32_t position, bool ofAllSets);
  /// Another option is chosen; 0: none.
  void Check_RuneOptionID(std::int32_t position);
  Ptr<ItemShowData> FindUsable(std::int32_t isn) const;

  bool IsSkipFilterData(const InventoryData& entry) override;
  void ShowCell(Object* cell, std::int32_t cellIndex) override;
  void Describe(Fields& f) override;

  eRuneWorkType runeWorkType = eRuneWorkType::Amplify;
  RuneWorkCard::CheckItemHandler checkClickHandler, checkToggleHandler;

 protected:
  void Collect() override { AddInventory(); }
  void Sort() override;

 private:
  Ref<Object> EmptyPanel;
  Ptr<RuneData> rune_;
  std::int32_t position_ = 0;
};
