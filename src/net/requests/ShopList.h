#pragma once

#include <cstdint>
#include <string>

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

/// The shops, and what is bought there for things of the game. For money: net/requests/Purchase.h.
namespace Net {
/// Opens a shop; the first time, its goods are asked for and it opens with the answer. It comes in front of everything:
/// all popups close, and a battle, which can only be over, is left.
void Open_ShopList(_tagSHOPTYPE _openShopType);
/// Asks whether to go to the shop that sells silver, crystals or something else. For whoever has too little.
void OfferShop(_tagSHOPTYPE type, const std::string& question = {});
void SendPacket_ShopList(_tagSHOPTYPE _openShopType);  // NONE: only tells checkPacketResponse
void SendPacket_ItemBuy(std::int32_t nShopID, std::int32_t nBuyAmount);

/// The shop's terms, where the region has such a page.
void OpenShopTerm();

// --- What the player has bought for a time
bool isMonthlyItem();
float GetExpBoosterRatio();  // of the heroes' experience, with the running events; 1: none

inline bool isPurchaseInShop = false;  // the player buys in the shop itself
inline std::int32_t autoWarCnt = 0;    // the action points that the planned battles need, 0: none are planned
}  // namespace Net
