#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/Value.h"

/// What shops ask of the rooms above, which fill it at program start as they do Upward().
struct ShopCalls {
  using Told = std::function<void(const std::string&)>;

  // --- The store of the device (platform)
  /// Buys for money: `paid` gets the store's receipt, `failed` why there is none.
  std::function<void(const std::string& product, Told paid, Told failed)> Purchase = [](const std::string&, const Told&,
                                                                                        const Told&) {};
  std::function<void(const std::string& purchaseId, const std::string& payId)> FinishPurchase =
      [](const std::string&, const std::string&) {};
  std::function<void(const std::vector<std::string>& products, Told prices, Told failed)> GetPriceLocalization =
      [](const std::vector<std::string>&, const Told&, const Told&) {};
  /// As long as the owner lives: the receipts of purchases not finished yet, and why the game must end.
  std::function<void(Thing* owner, Told unfinished, Told forceClose)> ListenToStore = [](Thing*, const Told&,
                                                                                         const Told&) {};

  // --- Items
  /// Lets the player use what was just bought: a Ptr<InventoryData>.
  std::function<void(const Value& item, std::int32_t shopID)> OpenUseItemPopup = [](const Value&, std::int32_t) {};
};
inline ShopCalls& Shop() {
  static ShopCalls calls;
  return calls;
}
