#include "cards/rules/Silver.h"

#include "net/records/Account.h"
#include "net/requests/ShopList.h"
#include "net/session/UserData.h"

bool Silver::Check(std::int64_t price) {
  if (NetworkModule::UserData::myUserInfo->MyPoint_Silver() >= price) return true;
  Net::OfferShop(_tagSHOPTYPE::SILVER);
  return false;
}
