/*
 * Asks for both the "kr" server region and the Korean language option; either alone isn't enough.
 */
#include "cards/shop/ShopTerms.h"

#include <cstdint>

#include "core/settings/Region.h"
#include "net/records/Account.h"
#include "net/session/UserData.h"

bool ShowsShopTerms() {
  constexpr std::int32_t korean = 23;
  return UtilFunction::Region_Server() == "kr" && NetworkModule::UserData::sOptionData->Language == korean;
}
