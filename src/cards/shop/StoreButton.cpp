/*
 * Starts a purchase for a shop row and ignores further taps on the same button for one second.
 */
#include "cards/shop/StoreButton.h"

#include "core/settings/Region.h"
#include "data/item/DataItem_shop.h"
#include "engine/base/Clock.h"
#include "net/records/Account.h"
#include "net/requests/Purchase.h"
#include "net/session/UserData.h"

void StoreButton::Buy(std::int32_t shopID) {
  constexpr double untilTheStoreStands = 1;
  // An ignored tap returns before the deadline moves, so repeated tapping doesn't prolong the
  // wait.
  if (Clock::RealTime() < deafUntil_) return;
  deafUntil_ = Clock::RealTime() + untilTheStoreStands;
  Net::Purchase(DataItem_shop::Instance()->GetProductID(shopID), shopID);
}

bool ShowsShopTerms() {
  constexpr std::int32_t korean = 23;
  return UtilFunction::Region_Server() == "kr" && NetworkModule::UserData::sOptionData->Language == korean;
}
