/*
 * Opens timed shop offers when the player reaches a level or owns a hero of five stars, and renews
 * purchase limits. Everything rests on the account's purchase records: one that is in time and not
 * bought up is an open offer, and one that has merely run out still shows that the offer was made.
 */
#include "standin/world/Offers.h"

#include "core/time/ServerTime.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/item/DataItem_shop.h"
#include "data/stage/Unlocks.h"
#include "net/records/Account.h"
#include "net/records/Heroes.h"
#include "net/records/Shop.h"
#include "net/records/StageProgress.h"
#include "net/records/Values.h"
#include "standin/Account.h"

namespace {
// Replaces an earlier record of the same product, so that its time and bought amount begin anew.
// That is how a second package can return.
void OpenOffer(Account& account, const stDataItem_shop& product) {
  const auto offer = Make<ShopBuyData>();
  offer->nShopID = product.ID;
  offer->nExpireTime = Account::Now() + product.exposelimit_time * secondsPerDay;
  account.dShopBuyDatas->Datas.Set(product.ID, offer);
}

bool IsOfferOpen(const Account& account, std::int32_t shopID) {
  const Ptr<ShopBuyData>* offer = account.dShopBuyDatas->Datas.Find(shopID);
  const auto product = DataItem_shop::Instance()->GetResource(shopID);
  // The last second still counts, and an offer that has been bought up is closed before its time.
  return offer && product && (*offer)->nExpireTime >= Account::Now() &&
         (*offer)->nBuyAmount < product->excelData.periodlimit_piece;
}
}  // namespace

void Offers::OpenForLevel(Account& account) {
  constexpr std::int32_t firstProduct = 1000, lastProduct = 1007;
  if (!account.dStageClearGrades->IsCleared(StageThatOpens(Unlock::EventNotices))) return;
  const std::int32_t level = account.sCharacterData->GetPlayerLevel();
  for (std::int32_t id = firstProduct; id <= lastProduct; ++id) {
    const auto product = DataItem_shop::Instance()->GetResource(id);
    // Asks for a record and not for an open offer, so each product is opened here once, even after
    // it has expired.
    if (product && level >= product->excelData.exposelimit_level && !account.dShopBuyDatas->Datas.Has(id))
      OpenOffer(account, product->excelData);
  }
}

/// The first package once, then the second again and again; never two at a time.
void Offers::OpenForHero(Account& account, const HeroData& hero) {
  constexpr std::int32_t stars = 5;
  const auto base = DataHero_HeroBase::Instance()->GetResource(hero.HeroID);
  if (!base || base->excelData.awaken_id <= 0 || hero.StarGrade != stars) return;
  const std::int32_t element = base->excelData.elenemt, first = FirstOfferOf(element), second = SecondOfferOf(element);
  // Both packages are checked, since either one blocks the element until it expires or is bought
  // up.
  if (element < 1 || IsOfferOpen(account, first) || IsOfferOpen(account, second)) return;
  // A record of the first, however old, leads to the second.
  const auto product = DataItem_shop::Instance()->GetResource(account.dShopBuyDatas->Datas.Has(first) ? second : first);
  if (!product) return;
  OpenOffer(account, product->excelData);
  // Notes under the element which hero the offer is for.
  const auto whose = Make<ValueData>();
  whose->nValueID = element;
  whose->nValueNum = hero.HeroID;
  account.sCharacterData->dAwakenHeroList->SetData(whose);
}

void Offers::RenewLimits(Account& account) {
  // A reset time of 0 means no renewal. The record itself stays, or OpenForLevel would offer the
  // product again.
  for (const auto& [shopID, bought] : account.dShopBuyDatas->Datas)
    if (bought->nResetTime > 0 && bought->nResetTime <= Account::Now()) bought->nBuyAmount = 0;
}
