#pragma once

#include "net/records/Runes.h"
#include "net/wire/Record.h"

struct DataItem_ItemRow;
struct DataItem_shopRow;

/// What the player has bought of a product.
struct ShopBuyData : Record<ShopBuyData> {
  std::int32_t nShopID = 0;
  std::int32_t nBuyAmount = 0;   // in this period
  std::int32_t nResetTime = 0;   // server time at which the period ends
  std::int32_t nExpireTime = 0;  // server time at which the offer ends

  void fields(Wire& w);
};

struct ShopBuyDatas : RecordMap<ShopBuyDatas, ShopBuyData, &ShopBuyData::nShopID> {
  /// Counts from 0 when its period is over. None also for what the shop table doesn't have.
  Ptr<ShopBuyData> GetData(std::int32_t key) const;
  void SetData(const Ptr<ShopBuyData>& bought);  // ignores one without a product
};

/// Products for heroes of an element (1 to 5), offered when the player gets one with five stars: the second after the
/// first is bought or over.
constexpr std::int32_t FirstOfferOf(std::int32_t element) { return 34 + element; }
constexpr std::int32_t SecondOfferOf(std::int32_t element) { return 39 + element; }

/// A product on offer.
struct ShopData : Record<ShopData> {
  std::int32_t ShopID = 0;

  Ptr<const DataItem_shopRow> sShopBase;
  std::string ProductID;        // in the store of the platform
  std::int32_t ExpireTime = 0;  // of a limited offer

  void FindBaseData();

  void fields(Wire& w);
};

/// Of several with one id the last counts. Products that an event offers are added.
struct ShopDatas : RecordList<ShopDatas, ShopData, &ShopData::ShopID> {
  Ptr<ShopData> GetData(std::int32_t of) const;
  void RemoveData(std::int32_t of);
  void MakeLimitedPeriod();

  void fields(Wire& w);
};

struct SilverStoreData : Record<SilverStoreData> {
  std::int32_t nID = 0, nItemID = 0, nAmount = 0, nPrice = 0;
  Ptr<RuneData> sRuneData = Make<RuneData>();

  Ptr<const DataItem_ItemRow> sItemBase;
  std::int32_t nLockMoneyItemID = 0, nLockPrice = 0;  // of a slot still locked

  void FindBaseData();

  void fields(Wire& w);
};

/// Of several with one id the last counts.
struct SilverStoreDatas : RecordList<SilverStoreDatas, SilverStoreData, &SilverStoreData::nID> {
  std::int32_t OpenSlot = 0;   // how many the player has opened
  std::int32_t ResetDate = 0;  // server time of the next goods

  Ptr<SilverStoreData> GetData(std::int32_t nID) const;
  void RemoveData(std::int32_t nID);  // uncalled

  void fields(Wire& w);
};
