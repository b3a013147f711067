#include "net/records/Shop.h"

void ShopBuyData::fields(Wire& w) { w(nShopID)(nBuyAmount)(nResetTime)(nExpireTime); }

void ShopData::fields(Wire& w) { w(ShopID); }

void SilverStoreData::fields(Wire& w) { w(nID)(nItemID)(nAmount)(nPrice)(sRuneData); }

void SilverStoreDatas::fields(Wire& w) { w(OpenSlot)(ResetDate)(Datas); }
