/*
 * Collects the cached shop offers of one shop type in their stored order, first looking up the
 * base row of each offer that has none yet.
 */
#include "modes/guild/home/GuildOffers.h"

#include "core/time/ServerTime.h"
#include "data/item/DataItem_shop.h"
#include "net/records/Shop.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;
using UtilFunction::GetNowGmTimeSecond;

std::vector<Ptr<ShopData>> GuildOffers(_tagSHOPTYPE shop) {
  std::vector<Ptr<ShopData>> offers;
  for (const Ptr<ShopData>& offer : UserData::lShopDatas->Datas) {
    if (!offer->sShopBase) offer->FindBaseData();
    // An ExpireTime of 0 or less never ends. With ExpireTime 100, the offer still counts at second
    // 100 and drops out at 101.
    const bool isOver = offer->ExpireTime > 0 && offer->ExpireTime < GetNowGmTimeSecond();
    if (offer->sShopBase && static_cast<_tagSHOPTYPE>(offer->sShopBase->excelData.Type) == shop && !isOver)
      offers.push_back(offer);
  }
  return offers;
}
