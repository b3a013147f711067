#pragma once

#include <cstdint>

enum class _tagSHOPTYPE : std::int32_t {
  NONE = -1,
  SHOP,
  PACKAGE,
  HONORPOINT,
  SILVER,
  GEM,
  GUILDSHOP,
  GUILDMASTERSHOP,
  LIMITEDSALE,
  SECRETSHOP,
  COSTUME,
  CNT
};

namespace Net {
/// Opens a shop; the first time, its goods are asked for and it opens with the answer.
void Open_ShopList(_tagSHOPTYPE _openShopType);
void SendPacket_ShopList(_tagSHOPTYPE _openShopType);  // NONE: only tells checkPacketResponse

extern bool isPurchaseInShop;    // the player buys in the shop itself
extern std::int32_t autoWarCnt;  // the action points that the planned battles need, 0: none are planned
}  // namespace Net
