#pragma once

#include <cstdint>

/// A button that leads to the device's store without a question in between. The store takes a moment to cover the
/// game, and a second tap in that time would be paid for too.
class StoreButton {
 public:
  void Buy(std::int32_t shopID);

 private:
  double deafUntil_ = 0;  // real time
};

/// The shop's terms are shown to Koreans in Korea.
bool ShowsShopTerms();
