/*
 * Compares a price with what the account holds: an equal amount is enough, too little offers the
 * matching shop before false comes back, and nothing is deducted here.
 */
#include "cards/rules/Silver.h"

#include "net/records/Account.h"
#include "net/requests/ShopList.h"
#include "net/session/UserData.h"

namespace {
bool CheckFunds(std::int64_t held, std::int64_t price, _tagSHOPTYPE shop) {
  if (held < price) Net::OfferShop(shop);
  return held >= price;
}
}  // namespace

bool Silver::Check(std::int64_t price) {
  return CheckFunds(NetworkModule::UserData::myUserInfo->MyPoint_Silver(), price, _tagSHOPTYPE::SILVER);
}
bool Crystals::Check(std::int64_t price) {
  return CheckFunds(NetworkModule::UserData::myUserInfo->MyPoint_Cash(), price, _tagSHOPTYPE::GEM);
}
