#pragma once

#include <cstdint>
#include <vector>

#include "data/item/DataItem_Item.h"
#include "engine/base/Value.h"

struct ShopData;
struct stDataItem_shop;
enum class _tagSHOPTYPE : std::int32_t;

/// What the shops, their popups and the package pages have in common.
namespace ShopRules {
constexpr std::int32_t cannotAfford = 20063;  // a message
constexpr std::int32_t week = 7, month = 30;  // periods of a limit

/// What the server offers in a shop, without what is over or can never be bought again.
std::vector<Ptr<ShopData>> Listed(_tagSHOPTYPE type);
std::int32_t Bought(std::int32_t shopID);  // by the player, in this period

struct Content {
  DataItem_Item::Row item;
  std::int32_t amount = 0;
};
/// What a package holds, or a ticket lets the player choose from. Unknown things are left out.
std::vector<Content> ContentsOf(const stDataItem_Item& goods);

/// Whether several can be bought at once, and how many: at least one, even if the player can't pay for it.
bool HasQuantity(const stDataItem_shop& product, const stDataItem_Item& goods);
std::int32_t MaxQuantity(const ShopData& product);

/// Offers the shop where crystals or silver are sold. Of other currencies the player is only told that there is too
/// little.
void OfferMore(std::int32_t currency);
}  // namespace ShopRules
