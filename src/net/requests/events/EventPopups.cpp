/*
 * Fills and plays the queues of popups shown after the login, on the home screen and on the world
 * map. SetEventPopup empties and refills all three; the Show functions then open one popup each.
 * The login queue is played as a chain: a popup that closes calls CallbackHandlerNextPopup, and
 * once the queue is empty, purchases are retried. Offers for home and world map are picked at
 * random and stay queued, so each is tested again before it is shown. CheckPlayerLevelPackage
 * stands apart: it creates the player's timed offers and adds their notices to the login queue.
 */
#include "net/requests/events/EventPopups.h"

#include <algorithm>
#include <initializer_list>

#include "core/Upward.h"
#include "core/time/ServerTime.h"
#include "data/item/DataItem_Special_Pack_Popup.h"
#include "data/item/DataItem_shop.h"
#include "data/stage/Unlocks.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/Popups.h"
#include "net/records/Quests.h"
#include "net/records/RewardShowData.h"
#include "net/records/Shop.h"
#include "net/records/StageProgress.h"
#include "net/requests/Mail.h"
#include "net/requests/Purchase.h"
#include "net/requests/Requests.h"
#include "net/requests/events/EventPages.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;
using enum _tagEVENT_TYPE;

namespace {

// A grade exists only for a cleared stage, so new players see no popups until they have cleared
// the one that unlocks notices.
bool HasBegun() { return UserData::dStageClearGrades->GetData(StageThatOpens(Unlock::EventNotices)) != nullptr; }

Ptr<PopupData> Popup(const std::string& name, Value data = {}, std::int32_t expireTime = 0) {
  const auto popup = Make<PopupData>();
  popup->sPopupName = name;
  popup->parms = std::move(data);
  popup->nExpireTime = expireTime;
  return popup;
}
/// `isNext`: when it closes, the next one opens.
Ptr<PopupData> Notice(_tagEVENT_TYPE page, bool isNext, std::int32_t expireTime = 0) {
  // The page must stay first in the list, because NextOffer reads it back from there.
  return Popup("KxGamePopup_EventNotice", Value::List{page, isNext}, expireTime);
}
/// The mail opens with the answer that brings it.
void Open(const Ptr<PopupData>& popup) {
  if (popup->sPopupName == "KxGameScreen_Mail") return Net::SendMailList(0);
  Screens::PopUp(popup->sPopupName, popup->parms);
}

// --- After the login

void QueuePages() {
  // Returning players' pages come first, then the packages. The packages are asked with true, so
  // one that is bought out isn't advertised.
  PopupDatas& queue = *PopupQueues::m_lAfterLoginPopupDatas;
  for (const auto page : {EVENT_WELCOMEBACK, EVENT_CONSECUTIVE_LOGIN})
    if (Net::isEventCondition(page, false)) queue.SetData(Notice(page, true));
  for (const auto page :
       {EVENT_LOW_PACKAGE, EVENT_MID_PACKAGE, EVENT_HIGH_PACKAGE, EVENT_CONQUEST_PACKAGE, EVENT_FIRST_PURCHASE_PACK})
    if (Net::isEventCondition(page, true)) queue.SetData(Notice(page, true));
}

void QueuePromotionMissions() {
  constexpr std::int32_t logins = 6;
  for (const Ptr<PromotionMissionData>& mission : UserData::lPromotionMissionData->Datas)
    if (mission->LoginCount < logins && mission->ExpireTime >= UtilFunction::GetNowGmTimeSecond())
      PopupQueues::m_lAfterLoginPopupDatas->SetData(Popup("KxGamePopup_PromotionMission", Value::List{mission, true}));
}

template <class ShowData>
void QueueSeasonReward(const std::string& popup, const Ptr<ShowData>& reward, const InventoryDatas& items) {
  // The popup has two places, filled with the first and the last item. The count is tested so that
  // a single item doesn't appear twice; of three items, the middle one isn't shown.
  if (!items.Datas.Empty()) reward->sInventoryData1 = items.Datas.begin()->second;
  if (items.Datas.Count() > 1) reward->sInventoryData2 = std::prev(items.Datas.end())->second;
  // This popup gets a callback in place of the isNext flag of notices, and it keeps the chain
  // going.
  const Value::Callback closed = [](const Value&) { Net::CallbackHandlerNextPopup(); };
  PopupQueues::m_lAfterLoginPopupDatas->SetData(Popup(popup, Value::List{reward, closed}));
}

void QueueArenaReward() {
  InventoryDatas& items = *UserData::m_mArenaWeekRewardInventoryDatas;
  if (items.Datas.Empty()) return;
  const ArenaData& arena = *UserData::sArenaData;
  const auto reward = Make<ArenaWeekRewardShowData>();
  reward->nArenaPoint = arena.nWeekRewardArenaPoint;
  reward->nRank = arena.nPrevArenaRanking;
  reward->nMatserGradeRatio = arena.nPrevMasterGradeRatio;
  QueueSeasonReward("KxGamePopup_Arena_WeekReward", reward, items);
  // Cleared only after QueueSeasonReward has taken its items. The empty list is also what keeps
  // the next call from queueing the same reward again.
  items.Datas.Clear();
}

void QueueTowerReward() {
  if (UserData::nPrevTowerHardFloor <= 0) return;
  const auto reward = Make<TowerSeasonRewardShowData>();
  // Reading the floor also resets it to 0, which marks the reward as queued. Here the floor is the
  // mark, not the items, which stay as they are.
  reward->nFloor = std::exchange(UserData::nPrevTowerHardFloor, 0);
  reward->nRank = UserData::nPrevTowerHardRanking;
  reward->nRatio = UserData::nPrewTowerHardRankingRatio;
  QueueSeasonReward("KxGamePopup_TowerStageSeasonReward", reward, *UserData::m_mTowerStageRewardInventoryDatas);
}

// --- Now and then

/// Pages that are always open are worth a popup only as long as something of theirs can be bought.
bool HasGoods(_tagEVENT_TYPE page) {
  const auto isAny = [](std::initializer_list<std::int32_t> products) {
    return std::ranges::any_of(products, [](std::int32_t id) { return Net::IsOnSale(id); });
  };
  // One product still on sale is enough. Pages not listed pass, as isEventCondition has already
  // judged them.
  switch (page) {
    case EVENT_LEVEL: return isAny({22, 23, 28, 29});
    case EVENT_MONTHLY_PACKAGE: return isAny({500, 501, 502});
    case EVENT_MONTHSPECIAL_PACKAGE: return isAny({10});
    default: return true;
  }
}

bool IsWorthANotice(_tagEVENT_TYPE page) { return Net::isEventCondition(page, true) && HasGoods(page); }

/// Without what has been bought since the login. What is closed for the moment may come again.
Ptr<PopupData> NextOffer(const PopupDatas& queue) {
  // Works on a copy, so offers that fail the test now remain in the queue for the next time.
  PopupDatas open;
  std::ranges::copy_if(queue.Datas, std::back_inserter(open.Datas), [](const Ptr<PopupData>& offer) {
    return IsWorthANotice(offer->parms.Items().front().Enum<_tagEVENT_TYPE>());
  });
  return open.GetRandomData();
}

void QueueOffers() {
  enum Where { home = 1, worldMap = 2, both = 99 };
  for (const auto& [id, row] : DataItem_Special_Pack_Popup::Instance()->GetResEnumerator()) {
    const auto page = static_cast<_tagEVENT_TYPE>(row->excelData.popup_code_no);
    if (!IsWorthANotice(page)) continue;
    // Not part of the chain: closing an offer doesn't open another.
    const Ptr<PopupData> notice = Notice(page, false, Net::GetEventExpireTime(page, true));
    const std::int32_t where = row->excelData.popup_show_type;
    // With 99 the same notice goes into both queues, with 1 or 2 into one; other values queue
    // nothing.
    if (where == home || where == both) PopupQueues::m_lHomePopupDatas->SetData(notice);
    if (where == worldMap || where == both) PopupQueues::m_lWorldMapPopupDatas->SetData(notice);
  }
}

// Runs before main and hands the function to Upward, through which it can be called without
// including this header. The comma yields true just to give the constant a value.
const bool filled = (Upward().CheckPlayerLevelPackage = Net::CheckPlayerLevelPackage, true);
}  // namespace

void Net::SetEventPopup(std::int32_t isDailyInit) {
  PopupDatas& afterLogin = *PopupQueues::m_lAfterLoginPopupDatas;
  // Emptied first, or a second call would queue the same notices again.
  for (PopupDatas* queue : {&afterLogin, &*PopupQueues::m_lHomePopupDatas, &*PopupQueues::m_lWorldMapPopupDatas})
    queue->Datas.clear();
  if (isDailyInit > 0) {
    QueuePages();
    QueuePromotionMissions();
  }
  // Outside the daily part, because a season's reward may wait at any login. Its place sets the
  // order: after the pages and missions, before the login page and the mail.
  QueueArenaReward();
  QueueTowerReward();
  if (isDailyInit > 0) {
    afterLogin.SetData(Notice(EVENT_LOGIN, true));
    afterLogin.SetData(Popup("KxGameScreen_Mail"));
  }
  QueueOffers();
  PopupDatas::SetEventPopupNextTime();
}

void Net::CallbackHandlerNextPopup() {
  if (const Ptr<PopupData> popup = PopupQueues::m_lAfterLoginPopupDatas->GetNextData())
    Open(popup);
  else
    RetryPurchase();
}

void Net::ShowHomeEventPopup() {
  if (!HasBegun()) return;
  // What is left from the login goes before offers; a random offer gets its turn only when that
  // queue has nothing more.
  Ptr<PopupData> popup = PopupQueues::m_lAfterLoginPopupDatas->GetNextData();
  if (!popup) popup = NextOffer(*PopupQueues::m_lHomePopupDatas);
  if (popup)
    Open(popup);
  else
    RetryPurchase();
}

void Net::ShowWorldMapEventPopup() {
  if (!HasBegun()) return;
  // Leaves the login queue alone and, with no offer to show, does nothing.
  if (const Ptr<PopupData> popup = NextOffer(*PopupQueues::m_lWorldMapPopupDatas)) Open(popup);
}

void Net::CheckPlayerLevelPackage() {
  if (!HasBegun()) return;
  struct Offer {
    std::int32_t product;
    _tagEVENT_TYPE notice = EVENT_NONE;
  };
  // Products come in pairs that share a page, so only the first of each pair carries the notice.
  constexpr Offer offers[] = {{1000, EVENT_LOW_PACKAGE},  {1001}, {1002, EVENT_MID_PACKAGE},      {1003},
                              {1004, EVENT_HIGH_PACKAGE}, {1005}, {1006, EVENT_CONQUEST_PACKAGE}, {1007}};
  const std::int32_t now = UtilFunction::GetNowGmTimeSecond(), level = UserData::sCharacterData->GetPlayerLevel();
  for (const auto& [product, notice] : offers) {
    const auto row = DataItem_shop::Instance()->GetResource(product);
    // Any earlier record rules the product out, so an offer that was made once isn't made again
    // after it expires.
    if (!row || UserData::dShopBuyDatas->GetData(product) || level < row->excelData.exposelimit_level) continue;
    const auto offer = Make<ShopBuyData>();
    offer->nShopID = product;
    // Both times count from now: an exposelimit_time of 3 ends the offer 259200 seconds later. A
    // product with neither limit gets no record.
    if (row->excelData.periodlimit_day >= 1) offer->nResetTime = now + row->excelData.periodlimit_day * secondsPerDay;
    if (row->excelData.exposelimit_time >= 1)
      offer->nExpireTime = now + row->excelData.exposelimit_time * secondsPerDay;
    if (offer->nResetTime == 0 && offer->nExpireTime == 0) continue;
    // Stored before the notice is queued, since the page finds its end in this record.
    UserData::dShopBuyDatas->SetData(offer);
    if (notice != EVENT_NONE) PopupQueues::m_lAfterLoginPopupDatas->SetData(Notice(notice, false));
  }
}
