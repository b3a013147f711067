/*
 * Keeps purchase counts and the goods of two stores, and ties them to the shop and item tables.
 * Goods arrive with ids, and their table rows are looked up right after the read. Reading the
 * shop's list also merges in products that events offer, so the events must be there before the
 * list arrives. Purchase counts roll over lazily, when somebody asks for them.
 */
#include "net/records/Shop.h"

#include <algorithm>

#include "core/time/ServerTime.h"
#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_shop.h"
#include "net/records/ServerEvents.h"
#include "net/session/UserData.h"

namespace {
template <class T>
Ptr<T> FindLast(const std::vector<Ptr<T>>& records, std::int32_t T::* key, std::int32_t of) {
  // Searches from the back, so a later record hides earlier ones: with ids 7, 9, 7 a search for 7
  // gives the third.
  const auto at =
      std::find_if(records.rbegin(), records.rend(), [&](const Ptr<T>& record) { return (*record).*key == of; });
  return at == records.rend() ? Ptr<T>() : *at;
}

template <class T>
void RemoveLast(std::vector<Ptr<T>>& records, std::int32_t T::* key, std::int32_t of) {
  const auto at =
      std::find_if(records.rbegin(), records.rend(), [&](const Ptr<T>& record) { return (*record).*key == of; });
  // A reverse iterator's base() lies one element behind it, so the step forward is needed to erase
  // the found record and not its neighbour.
  if (at != records.rend()) records.erase(std::next(at).base());
}
}  // namespace

void ShopBuyData::fields(Wire& w) { w(nShopID)(nBuyAmount)(nResetTime)(nExpireTime); }

Ptr<ShopBuyData> ShopBuyDatas::GetData(std::int32_t key) const {
  const Ptr<ShopBuyData> bought = RecordMap::GetData(key);
  const auto product = bought ? DataItem_shop::Instance()->GetResource(bought->nShopID) : nullptr;
  if (!product) return {};
  // The old amount still holds at nResetTime itself and goes one second later. The shared record
  // is changed in place, so the new period stays.
  if (UtilFunction::GetNowGmTimeSecond() <= bought->nResetTime) return bought;
  switch (product->excelData.periodlimit_day) {
    case 1: bought->nResetTime = UtilFunction::GetDailyInitTime(); break;
    case 7: bought->nResetTime = UtilFunction::GetWeeklyInitTime(); break;
    case 30: bought->nResetTime = UtilFunction::GetMonthlyInitTime(); break;
    // Other limits have no period here, so their count goes on.
    default: return bought;
  }
  bought->nBuyAmount = 0;
  return bought;
}

void ShopBuyDatas::SetData(const Ptr<ShopBuyData>& bought) {
  if (bought->nShopID != 0) RecordMap::SetData(bought);
}

void ShopData::fields(Wire& w) {
  w(ShopID);
  if (w.IsReading()) FindBaseData();
}

void ShopData::FindBaseData() {
  sShopBase = DataItem_shop::Instance()->GetResource(ShopID);
  if (sShopBase) ProductID = DataItem_shop::Instance()->GetProductID(ShopID);
}

Ptr<ShopData> ShopDatas::GetData(std::int32_t of) const { return FindLast(Datas, &ShopData::ShopID, of); }
void ShopDatas::RemoveData(std::int32_t of) { RemoveLast(Datas, &ShopData::ShopID, of); }

void ShopDatas::MakeLimitedPeriod() {
  const auto events = NetworkModule::UserData::lGMEventDatas->GetDatas(_tagGMEVENT_TYPE::SHOP_LIMITED_PERIOD);
  for (const Ptr<GMEventData>& event : events->Datas) {
    const auto row = DataItem_shop::Instance()->GetResource(event->nValue1);
    if (!row || row->excelData.onsale != 0) continue;  // sold at all times
    // A product already listed just gets the event's end date; of two events for one product, the
    // later in the list wins.
    Ptr<ShopData> product = GetData(row->excelData.ID);
    if (!product) {
      product = Make<ShopData>();
      product->ShopID = row->excelData.ID;
      product->FindBaseData();
      Datas.push_back(product);
    }
    product->ExpireTime = event->nEndDate;
  }
}

void ShopDatas::fields(Wire& w) {
  w(Datas);
  if (w.IsReading()) MakeLimitedPeriod();
}

void SilverStoreData::fields(Wire& w) {
  w(nID)(nItemID)(nAmount)(nPrice)(sRuneData);
  if (w.IsReading()) FindBaseData();
}

void SilverStoreData::FindBaseData() { sItemBase = DataItem_Item::Instance()->GetResource(nItemID); }

Ptr<SilverStoreData> SilverStoreDatas::GetData(std::int32_t nID) const {
  return FindLast(Datas, &SilverStoreData::nID, nID);
}
void SilverStoreDatas::RemoveData(std::int32_t nID) { RemoveLast(Datas, &SilverStoreData::nID, nID); }

void SilverStoreDatas::fields(Wire& w) { w(OpenSlot)(ResetDate)(Datas); }
