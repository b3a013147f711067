#pragma once

#include <string>

#include "engine/base/OrderedMap.h"

/// What the products for money cost in the player's own currency. The store is asked once a day.
namespace Net {
inline OrderedMap<std::string, std::string> m_dStorePrice;  // by the store's number of the product: "₩1,200"
void GetStorePrice();
void ParseStorePrice(const std::string& result);  // the store's answer
std::string getCurrencySymbol(const std::string& CurrencyCode);
}  // namespace Net
