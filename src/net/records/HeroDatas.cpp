/*
 * Looks up heroes in a map by HSN and takes in those that arrive. SetData compares an arriving
 * hero with the one held, stores it, and lets a new one count for quests and perhaps open a timed
 * shop offer for its element. The offer, the hero book and the indicators live in the shared
 * UserData, so adding to any HeroDatas has effects beyond that map.
 */
#include <algorithm>
#include <limits>

#include "core/IndicatorTypes.h"
#include "core/Upward.h"
#include "core/UtilEventManager.h"
#include "core/time/ServerTime.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/item/DataItem_shop.h"
#include "data/quest/QuestCategory.h"
#include "net/records/Account.h"
#include "net/records/HeroBook.h"
#include "net/records/Heroes.h"
#include "net/records/Popups.h"
#include "net/records/Shop.h"
#include "net/session/UserData.h"

// The player's heroes, and what a hero that arrives sets off.

using NetworkModule::UserData;

namespace {
void CountNewHero(const HeroData& hero) {
  using enum _tagQUESTCATEGORY;
  const auto& count = Upward().CountQuest;
  count(HERO_GET_TOTAL, 0, 1);
  count(HERO_GET_HEROID, hero.HeroID, 1);
  // Without its row the element is unknown, so the hero counts for the total and its id alone.
  if (!hero.heroBaseData) return;
  const std::int32_t element = hero.heroBaseData->excelData.elenemt;
  count(HERO_GET_ELEMENT, element, 1);
  std::int32_t stars = 2;
  // The bar rises with each pass, whether or not the hero reaches it: a hero of grade 4 counts for
  // grades 2, 3 and 4, but not 5.
  for (const _tagQUESTCATEGORY category : {HERO_GET_ELEMENT_STARGRADE2, HERO_GET_ELEMENT_STARGRADE3,
                                           HERO_GET_ELEMENT_STARGRADE4, HERO_GET_ELEMENT_STARGRADE5})
    if (hero.StarGrade >= stars++) count(category, element, 1);
}

bool IsOpen(const ShopBuyData& offer, std::int32_t limit) {
  // The second of expiry still counts as open.
  return offer.nExpireTime >= UtilFunction::GetNowGmTimeSecond() && offer.nBuyAmount < limit;
}

/// Never both offers at a time, and none for a hero who can't be awakened.
void OfferForElement(const HeroData& hero) {
  const bool canAwaken = hero.heroBaseData && hero.heroBaseData->excelData.awaken_id > 0;
  // An element of 0 stands for a hero who can't be awakened and fails the range check below.
  const std::int32_t element = canAwaken ? hero.heroBaseData->excelData.elenemt : 0;
  if (element < 1 || element > 5) return;
  const std::int32_t firstOffer = FirstOfferOf(element), secondOffer = SecondOfferOf(element);
  auto product = DataItem_shop::Instance()->GetResource(firstOffer);
  if (!product) return;
  Ptr<ShopBuyData> offer = UserData::dShopBuyDatas->GetData(firstOffer);
  // A first offer on record either is still open, and nothing happens, or has run out or been
  // bought up, and the second takes its turn. The second may be bought once.
  if (offer) {
    if (IsOpen(*offer, product->excelData.periodlimit_piece)) return;
    product = DataItem_shop::Instance()->GetResource(secondOffer);
    if (!product) return;
    offer = UserData::dShopBuyDatas->GetData(secondOffer);
    if (offer && IsOpen(*offer, 1)) return;
  }
  // A closed offer's record is used again, with its purchases back at 0 and a new expiry.
  if (!offer) offer = Make<ShopBuyData>();
  offer->nShopID = product->excelData.ID;
  offer->nBuyAmount = 0;
  // The shop gives the time in days: 3 days add 259200 seconds. The sum is made in 64 bits and
  // capped, so that it fits the 32-bit field.
  offer->nExpireTime = static_cast<std::int32_t>(
      std::min<std::int64_t>(UtilFunction::GetNowGmTimeSecond() + product->excelData.exposelimit_time * INT64_C(86400),
                             std::numeric_limits<std::int32_t>::max()));
  UserData::dShopBuyDatas->SetData(offer);

  // Records which hero set off the offer, under the hero's element.
  const auto awakened = Make<ValueData>();
  awakened->nValueID = element;
  awakened->nValueNum = hero.HeroID;
  UserData::sCharacterData->dAwakenHeroList->SetData(awakened);

  const auto notice = Make<PopupData>();
  notice->sPopupName = "KxGamePopup_EventNotice";
  notice->parms = Value::List{secondOffer, true};
  PopupQueues::m_lAfterLoginPopupDatas->SetData(notice);
}
}  // namespace

Ptr<HeroData> HeroDatas::GetDataByHeroID(std::int32_t heroID) const {
  for (const auto& [hsn, hero] : Datas)
    if (hero->HeroID == heroID) return hero;
  return {};
}

// The result shares the hero objects with this map. It is filled through Datas directly, since
// SetData would count quests and change flags for a mere search.
Ptr<HeroDatas> HeroDatas::GetDatasByHeroID(std::int32_t heroID) const {
  const auto found = Make<HeroDatas>();
  for (const auto& [hsn, hero] : Datas)
    if (hero->HeroID == heroID) found->Datas.Set(hsn, hero);
  return found;
}

Ptr<HeroData> HeroDatas::GetBeginData() const { return Datas.Empty() ? nullptr : Datas.At(0).second; }

void HeroDatas::SetData(const Ptr<HeroData>& sData, bool isNewItem) {
  if (sData->HSN < 1) return;
  ++UserData::sIndicatorData->addHeroCount;
  // The old hero must be looked up before Datas.Set replaces it, or there would be no former level
  // to compare.
  if (const Ptr<HeroData> old = GetData(sData->HSN)) {
    if (old->Level != sData->Level) sData->isLevelUp = true;
  } else {
    // Applies just to an HSN not held yet, so an update doesn't turn a known hero into a new one.
    sData->isNewItem = isNewItem;
  }
  Datas.Set(sData->HSN, sData);
  // Runs after the hero is stored, so what it sets off finds the hero in the map.
  if (sData->isNewItem) {
    CountNewHero(*sData);
    if (sData->StarGrade == 5) OfferForElement(*sData);
  }
  // Tests the argument, not the hero's flag, and leaves heroes of other players out of the
  // player's book.
  if (isNewItem && sData->UserCSN == UserData::CSN) UserData::dHeroBookDatas->UpdateHeroBookData(*sData);
  UtilEventManager::checkIndicator(IndicatorTypes::HeroCount, {});
}

void HeroDatas::SetDatas(const HeroDatas& dDatas, bool isNewItem) {
  // SetData writes to this map, which would otherwise change under the loop when dDatas is this
  // same object.
  const auto heroes = dDatas.Datas;  // which may be these
  for (const auto& [hsn, hero] : heroes) SetData(hero, isNewItem);
}
