#pragma once

#include <cstdint>
#include <string>

/// Buying for money. The store takes it and gives a receipt; the game server credits the goods for that; only then the
/// purchase is finished at the store. A receipt is kept until the server has answered it, and the store tells of each
/// unfinished purchase again after the next login: so nothing that was paid gets lost, wherever the road is cut.
namespace Net {
void Purchase(const std::string& ProductID, std::int32_t nShopID);
/// Sends a receipt again that is still unanswered. For shops, when they open, and for the home screen.
void RetryPurchase();
}  // namespace Net
