#pragma once

#include <algorithm>
#include <cstdint>

#include "engine/base/Thing.h"
#include "engine/objects/Component.h"
#include "net/records/Inventory.h"

class Text;

/// How many of a thing: the buttons of the layout "AmountSelector" and the number between them.
class AmountSelector : public Component {
 public:
  /// Begins with one. Hidden, it stays at that.
  void Begin(std::int32_t most, bool isShown);
  std::int32_t Amount() const { return n_UseAmount; }

  void OnButtonPrevTen();
  void OnButtonPrev() { Choose(n_UseAmount - 1); }
  void OnButtonNext() { Choose(std::min(n_UseAmount, n_UseMaxAmount - 1) + 1); }
  void OnButtonMax() { Choose(n_UseMaxAmount); }
  void Describe(Fields& f) override;

 private:
  void Choose(std::int32_t amount);

  Ref<Text> m_ItemAmount;
  std::int32_t n_UseAmount = 1, n_UseMaxAmount = 1;
};

/// What a request says of a stack: which one, and how much of it.
InventoryData PartOfStack(const InventoryData& stack, std::int32_t amount);
/// False: what so many of the item bring would not fit in, and the player has been told.
bool HasRoomFor(std::int32_t itemID, std::int32_t count);
