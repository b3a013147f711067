/*
 * Decides whether a page of the event popup is open, when it closes and which layout it shows. A
 * table pairs each page with a function that works out its end; the lookups find the row by type
 * and call that function, which returns a server time or 0. These functions read the session's
 * records in UserData: the server's events, the account, purchases and quest counters. Pages that
 * sell goods also go through the sale check, which tests the player's progress and then, if asked,
 * the amount already bought. No result is stored here, so an answer holds just for the moment of
 * the call.
 */
#include "net/requests/events/EventPages.h"

#include <algorithm>
#include <array>

#include "core/Saturated.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/item/DataItem_shop.h"
#include "data/stage/DataStage_StageBase.h"
#include "net/records/Account.h"
#include "net/records/ServerEvents.h"
#include "net/records/Shop.h"
#include "net/records/StageProgress.h"
#include "net/requests/QuestCount.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;
using enum _tagEVENT_TYPE;
using enum _tagGMEVENT_TYPE;

namespace {

// The row passes itself to `end`, so one function serves many pages. Which of the later fields
// matter depends on that function: WhileEvent reads `event` and `values`, WhileOnSale needs
// `products` as well, WhileOffered reads `products` alone, and UntilFirstPurchase reads none of
// them.
struct Page {
  _tagEVENT_TYPE type;
  const char* prefab;
  std::int32_t (*end)(const Page& page, bool isCheckBuyAmount);  // 0: closed
  _tagGMEVENT_TYPE event = NONE;
  // Unused places stay 0, which WhileOnSale skips as no product.
  std::array<std::int32_t, 3> products{};  // the first that fits counts
  // Counted from nValue1 on: 2 asks for nValue1 and nValue2. Must stay within 0 to 4, because
  // WhileEvent uses it as an offset into an array of four.
  int values = 0;                          // of the event that must be set
};

// --- When a page ends

std::int32_t Always(const Page&, bool) {
  // The end moves along with the clock, 999 days ahead, so the page never closes. The sum is made
  // in 64 bits because it could leave the 32-bit range before Saturated narrows it.
  return Saturated(std::int64_t{UtilFunction::GetNowGmTimeSecond()} + 999 * secondsPerDay);
}

// Open as long as the server lists the event and its required values are set. The end date is
// returned even if it has passed; comparing it with the clock is left to isEventCondition.
std::int32_t WhileEvent(const Page& page, bool) {
  const Ptr<GMEventData> event = UserData::lGMEventDatas->GetData(page.event);
  if (!event) return 0;
  const std::array values = {event->nValue1, event->nValue2, event->nValue3, event->nValue4};
  // With `values` at 0 the range is empty and all_of is true, so the event's presence is enough.
  // With 3, as for EVENT_GACHA, nValue1 to nValue3 must each be at least 1 and nValue4 is ignored.
  const bool isSet = std::all_of(values.begin(), values.begin() + page.values, [](std::int32_t v) { return v >= 1; });
  return isSet ? event->nEndDate : 0;
}

// One product on sale is enough to keep the page open. The products decide only whether it is
// open; the time comes from the event.
std::int32_t WhileOnSale(const Page& page, bool isCheckBuyAmount) {
  const bool isAny = std::ranges::any_of(
      page.products, [&](std::int32_t id) { return id > 0 && Net::IsOnSale(id, isCheckBuyAmount); });
  return isAny ? WhileEvent(page, isCheckBuyAmount) : 0;
}

/// Products that each player is offered for some days.
std::int32_t OfferEnd(std::int32_t shopID, bool isCheckBuyAmount) {
  // The purchase record doubles as the offer: it can exist before anything is bought, with
  // nExpireTime as the end of the offer. Without a record the product was never offered, and the
  // page stays closed.
  const Ptr<ShopBuyData> offer = UserData::dShopBuyDatas->GetData(shopID);
  const bool isOpen = offer && offer->nExpireTime > UtilFunction::GetNowGmTimeSecond();
  return isOpen && Net::IsOnSale(shopID, isCheckBuyAmount) ? offer->nExpireTime : 0;
}
std::int32_t WhileOffered(const Page& page, bool isCheckBuyAmount) {
  // The order in the table matters: the first open offer sets the end, even if a later one runs
  // longer. For {1000, 1001}, the end of 1001 counts only once 1000 has expired or is no longer on
  // sale.
  for (const std::int32_t id : page.products)
    if (const std::int32_t end = OfferEnd(id, isCheckBuyAmount)) return end;
  return 0;
}
std::int32_t WhileAwakeningOffered(const Page& page, bool isCheckBuyAmount) {
  // Relies on the five awakening pages standing next to each other in the enum, in the order of
  // the elements. Water gives 0 + 1 = 1, tree 2 + 1 = 3, dark 4 + 1 = 5.
  const std::int32_t element = std::int32_t(page.type) - std::int32_t(EVENT_AWAKEN_WATER_PACKAGE) + 1;
  return OfferEnd(Net::GetAwakenPackageShopID(element), isCheckBuyAmount);
}

std::int32_t ForNewcomers(const Page& page, bool) {
  // RegDate is the start of the count, so two players can see the same page close on different
  // days.
  const std::int32_t end = Net::EndForNewcomers(page.type, UserData::sCharacterData->RegDate);
  return UtilFunction::GetNowGmTimeSecond() < end ? end : 0;
}

// The event can lengthen the 30 days after registration but not shorten them, since the later of
// both ends counts. Without the event the 30 days stand alone.
std::int32_t UntilFirstPurchase(const Page&, bool isCheckBuyAmount) {
  constexpr std::int32_t product = 1120;
  const Ptr<GMEventData> event = UserData::lGMEventDatas->GetData(EVENTPAGE_FIRST_PURCHASE_PACK);
  const std::int32_t end =
      std::max(event ? event->nEndDate : 0, Saturated(UserData::sCharacterData->RegDate + 30LL * secondsPerDay));
  // Asks only for stage and level here; purchases are judged in the next line by a stricter rule.
  if (UtilFunction::GetNowGmTimeSecond() >= end || !Net::IsOnSale(product, false)) return 0;
  // Any record of the product closes the page for a buyer, whatever amount it holds, unlike
  // IsOnSale, which compares the amount with the limit.
  return isCheckBuyAmount && UserData::dShopBuyDatas->GetData(product) ? 0 : end;
}

/// Five rewards for logins without a gap.
std::int32_t WhileLoginsCount(const Page&, bool) {
  const Ptr<GMEventData> event = UserData::lGMEventDatas->GetData(EVENTPAGE_CONSECUTIVE_LOGIN);
  // nValue1 identifies the run of the event. It must match the one stored with the player, or the
  // login counter would belong to another run.
  if (!event || event->nValue1 < 1 || event->nValue1 != UserData::sCharacterData->ConsecutiveLoginEventID) return 0;
  const bool hasAll = Net::OnceCounter(_tagQUESTCATEGORY::CONSECUTIVE_LOGIN)->Flow >= 5;
  // With all five rewards taken the page closes, unless m_isShowConsecutiveLoginEvent is at least
  // 1, which keeps it open until the event ends.
  return hasAll && UserData::m_isShowConsecutiveLoginEvent < 1 ? 0 : event->nEndDate;
}

/// Four rewards for a player who had been away.
std::int32_t WhileWelcomedBack(const Page&, bool) {
  const std::int32_t end = UserData::sCharacterData->WelcomBackEventExpireTime;
  if (end <= UtilFunction::GetNowGmTimeSecond()) return 0;
  // The fourth reward closes the page before its time is up: a Count of 3 still returns the end, 4
  // returns 0.
  return Net::OnceCounter(_tagQUESTCATEGORY::TOTAL_LOGIN_WELCOMBACK)->Count < 4 ? end : 0;
}

// Each page needs one row, since Find stops at the first match. A page without a row, such as
// EVENT_DRAVEL_PASS, counts as closed and has no layout. The fields are filled by position, so a
// row that sets `values` but sells nothing must give `{}` for the products. NONE marks rows whose
// function takes no event from the row.
constexpr Page pages[] = {
    {EVENT_LOGIN, "Event_Login", Always},
    {EVENT_LEVEL, "Event_PlayerLevel", Always},
    {EVENT_ITEMDRAW, "Event_GoodLock", Always},
    {EVENT_HAPPYTIME, "Event_HappyTime", Always},
    {EVENT_MONTHLYITEM, "Event_MonthlyItem", Always},
    {EVENT_MONTHSPECIAL_PACKAGE, "Event_MonthSpecialPackage", Always},
    {EVENT_GRADEUP6_2, "Event_GradeUp6_2", ForNewcomers},
    {EVENT_LOW_PACKAGE, "Event_LowPackage", WhileOffered, NONE, {1000, 1001}},
    {EVENT_MID_PACKAGE, "Event_MidPackage", WhileOffered, NONE, {1002, 1003}},
    {EVENT_HIGH_PACKAGE, "Event_HighPackage", WhileOffered, NONE, {1004, 1005}},
    {EVENT_FIRST_PURCHASE_PACK, "Event_First_Purchase", UntilFirstPurchase},
    {EVENT_AWAKENING, "Event_Awakening", WhileEvent, EVENTPAGE_AWAKENING},
    {EVENT_RUNARTHUR, "Event_RunArthur", WhileEvent, EVENTPAGE_RUNARTHUR},
    {EVENT_SILVER, "Event_silver2", WhileEvent, EVENTPAGE_SILVER},
    {EVENT_ARENA, "Event_arena", WhileEvent, EVENTPAGE_ARENA},
    {EVENT_RUNECHRISTMAS, "Event_runechrismas", WhileEvent, EVENTPAGE_RUNECHRISTMAS},
    {EVENT_CAPSULEMACHINE, "Event_capsulemachine", WhileEvent, EVENTPAGE_CAPSULEMACHINE, {}, 4},
    {EVENT_TOWER, "Event_tower", ForNewcomers},
    {EVENT_SANTAGIFT, "Event_SantaGift", WhileEvent, EVENTPAGE_RIFTEVENT},
    {EVENT_GACHA, "Event_luck machine", WhileEvent, EVENTPAGE_EVENTGACHA, {}, 3},
    {EVENT_GUILDSUBJUGATION, "Event_guildsubjugation", WhileEvent, EVENTPAGE_GUILDSUBJUGAION},
    {EVENT_NEWYEAR, "Event_NewYear", WhileEvent, EVENTPAGE_NEWYEAR},
    {EVENT_HAPPYNEWYEAR, "Event_happynewyear1", WhileEvent, EVENTPAGE_HAPPYNEWYEAR},
    {EVENT_RUNEBONUS, "Event_RuneBonus", WhileEvent, EVENTPAGE_RUNEBONUS},
    {EVENT_VALENTINEDAY, "Event_valentineday", WhileEvent, EVENTPAGE_VALENTINEDAY, {}, 2},
    {EVENT_FAIRYREWARD, "Event_Fairyreward", WhileEvent, EVENTPAGE_FAIRYREWARD},
    {EVENT_CRYSTALSPECIAL_PACKAGE, "Event_CrystalSpecialPackage", WhileOnSale, EVENTPAGE_CRYSTALSPECIAL_PACKAGE, {503}},
    {EVENT_MONTHLY_PACKAGE, "Event_MonthlyPackage3", WhileEvent, EVENTPAGE_MONTHLY_PACKAGE},
    {EVENT_HAPPYNEWYEAR_PACKAGE, "Event_HappyNewYearPack1", WhileOnSale, EVENTPAGE_HAPPYNEWYEAR_PACKAGE, {30}},
    {EVENT_SKILLFIARY_PACKAGE, "Event_skillfairy_pack", WhileOnSale, EVENTPAGE_SKILLFAIRY_PACKAGE, {1800}},
    {EVENT_GET_HEROPIECE, "Event_anat", WhileEvent, EVENTPAGE_GET_HEROPIECE},
    {EVENT_WHITEDAY, "Event_whiteday", WhileEvent, EVENTPAGE_WHITEDAY, {}, 2},
    {EVENT_BINGO, "Event_bingo", WhileEvent, EVENTPAGE_BINGO},
    {EVENT_CONSECUTIVE_LOGIN, "Event_specialgift", WhileLoginsCount},
    {EVENT_SPRING_PACKAGE, "Event_SpringPackage", WhileOnSale, EVENTPAGE_SPRING_PACKAGE, {32}},
    {EVENT_WELCOMEBACK, "Event_return", WhileWelcomedBack},
    {EVENT_HEROMIXMASTER, "Event_combine", ForNewcomers},
    {EVENT_RECOMMEND_PACK5, "Event_RecommendPack", WhileOnSale, EVENTPAGE_RECOMMEND_PACK5, {33, 34}},
    {EVENT_MARBLE, "Event_marble", WhileEvent, EVENTPAGE_MARBLE, {}, 3},
    {EVENT_AWAKEN_WATER_PACKAGE, "Event_awakening_pack", WhileAwakeningOffered},
    {EVENT_AWAKEN_FIRE_PACKAGE, "Event_awakening_pack", WhileAwakeningOffered},
    {EVENT_AWAKEN_TREE_PACKAGE, "Event_awakening_pack", WhileAwakeningOffered},
    {EVENT_AWAKEN_LIGHT_PACKAGE, "Event_awakening_pack", WhileAwakeningOffered},
    {EVENT_AWAKEN_DARK_PACKAGE, "Event_awakening_pack", WhileAwakeningOffered},
    {EVENT_RECOMMEND_PACK6, "Event_RecommendPack_June", WhileOnSale, EVENTPAGE_RECOMMEND_PACK6, {45, 46}},
    {EVENT_SECRETSHOP, "Event_Secretshop_newyear", WhileEvent, EVENTPAGE_SECRETSHOP},
    {EVENT_SUMMER_PACK, "Event_summerpack", WhileOnSale, EVENTPAGE_SUMMER_PACK, {1831}},
    {EVENT_SPIRITSTONE_PACK, "Event_SpiritstonePack", WhileEvent, EVENTPAGE_SPIRITSTONE_PACK},
    {EVENT_SUMMON_PACK, "Event_summoner_pack", WhileEvent, EVENTPAGE_SUMMON_PACK},
    {EVENT_AP_PACK, "Event_ap_pack", WhileEvent, EVENTPAGE_AP_PACK},
    {EVENT_MIRROR_PACK, "Event_mirror_pack", WhileEvent, EVENTPAGE_MIRROR_PACK},
    {EVENT_SILVER_PACK, "Event_silver_pack", WhileEvent, EVENTPAGE_SILVER_PACK},
    {EVENT_CRYSTAL_PACK, "Event_crystal_pack", WhileEvent, EVENTPAGE_CRYSTAL_PACK},
    {EVENT_LIMITED_SALE, "Event_limitedsale", WhileEvent, EVENTPAGE_LIMITEDSALE},
    {EVENT_RUNE_UNEQUIP_PACK, "Event_RuneRelease", WhileEvent, EVENTPAGE_RUNE_UNEQUIP_PACK},
    {EVENT_SUMMER_SHOP, "Event_SummerShop", WhileEvent, EVENTPAGE_SUMMER_SHOP, {}, 2},
    {EVENT_CHUSEOK, "Event_Chuseok", WhileEvent, EVENTPAGE_CHUSEOK},
    {EVENT_COSTUME_PACK, "Event_Costume", WhileEvent, EVENTPAGE_COSTUME_PACK},
    {EVENT_CHUSEOK_PACK, "Event_Chuseok2", WhileOnSale, EVENTPAGE_CHUSEOK_PACK, {1802}},
    {EVENT_RUNE_PACK, "Event_RunePack", WhileEvent, EVENTPAGE_RUNE_PACK},
    {EVENT_SKILLFAIRY_PACK2, "Event_Skillfairy_pack2", WhileEvent, EVENTPAGE_SKILLFAIRY_PACK2},
    {EVENT_KNIGHT_OF_THE_ROUND_TABLE, "Event_Jewel", WhileEvent, EVENTPAGE_KNIGHT_OF_THE_ROUND_TABLE},
    {EVENT_GACHA_WITH_STORY, "Event_fireworks", WhileEvent, EVENTPAGE_EVENTGACHA_STORY, {}, 3},
    {EVENT_HALLOWEEN_PACK, "Event_halloween_pack", WhileOnSale, EVENTPAGE_HALLOWEEN_PACK, {1803}},
    {EVENT_1ST_ANNIV_PACK, "Event_1stanniversary", WhileOnSale, EVENTPAGE_1ST_ANNIV_PACK, {1804, 1805}},
    {EVENT_BLACKFRIDAY_PACK, "Event_blackfriday", WhileOnSale, EVENTPAGE_BLACKFRIDAY_PACK, {1806, 1807, 1808}},
    {EVENT_SNOW, "Event_Snow", WhileEvent, EVENTPAGE_SNOW},
    {EVENT_CHRISTMAS_PACK, "Event_christmaspack", WhileOnSale, EVENTPAGE_CHRISTMAS_PACK, {1809, 1810}},
    {EVENT_NEWYEAR_PACK, "Event_Newyear_Pack", WhileOnSale, EVENTPAGE_NEWYEAR_PACK, {1811, 1812}},
    {EVENT_CONQUEST_PACKAGE, "Event_Conquest_Package", WhileOffered, NONE, {1006, 1007}},
    {EVENT_VALENTINE_PACK, "Event_valentine_pack", WhileOnSale, EVENTPAGE_VALENTINE_PACK, {1815, 1816, 1817}},
    {EVENT_WINTER_PACK, "Event_winter_pack", WhileOnSale, EVENTPAGE_WINTER_PACK, {1813, 1814}},
    {EVENT_WHITEDAY_PACK, "Event_whiteday_pack", WhileOnSale, EVENTPAGE_WHITEDAY_PACK, {1818}},
    {EVENT_CHERRYBLOSSOM_PACK, "Event_cherryblossoms", WhileOnSale, EVENTPAGE_CHERRYBLOSSOM_PACK, {1820, 1821}},
    {EVENT_MAY_PACK, "Event_May_pack2", WhileOnSale, EVENTPAGE_MAY_PACK, {1822, 1823, 1824}},
    {EVENT_TOURNAMENT, "Event_Tournament", WhileEvent, EVENTPAGE_TOURNAMENT},
    {EVENT_TOURNAMENT_SHOP, "Event_TournamentStore", WhileEvent, EVENTPAGE_TOURNAMENT_SHOP, {}, 2},
    {EVENT_JUNE_PACK, "Event_JunePack2", WhileOnSale, EVENTPAGE_JUNE_PACK, {1825, 1826}},
    {EVENT_DANO_PACK, "Event_Dano_pack", WhileOnSale, EVENTPAGE_DANO_PACK, {1827, 1828}},
    {EVENT_JULY_PACK, "Event_summerpack2", WhileOnSale, EVENTPAGE_JULY_PACK, {1829, 1830}},
};

// The pointer leads into the constant table, so it stays valid and nobody has to free it. Null
// means that the page has no row, and both callers test for it.
const Page* Find(_tagEVENT_TYPE type) {
  const Page* page = std::ranges::find(pages, type, &Page::type);
  return page == std::end(pages) ? nullptr : page;
}
}  // namespace

std::int32_t Net::GetEventExpireTime(_tagEVENT_TYPE nEventType, bool isCheckBuyAmount) {
  const Page* page = Find(nEventType);
  // A result above 0 doesn't prove that the page is open, because an event's end date may lie in
  // the past. Ask isEventCondition for that.
  return page ? page->end(*page, isCheckBuyAmount) : 0;
}

bool Net::isEventCondition(_tagEVENT_TYPE nEventType, bool isCheckBuyAmount) {
  // The comparison is strict, so the page is already closed in the second of its end. A closed
  // page's 0 is never later than now.
  return UtilFunction::GetNowGmTimeSecond() < GetEventExpireTime(nEventType, isCheckBuyAmount);
}

std::int32_t Net::EndForNewcomers(_tagEVENT_TYPE page, std::int32_t registered) {
  // The lengths for three groups of accounts, from old to new: registered before m_nNewEventTime2,
  // from then on, and from the time set in the config.
  struct Days {
    std::int32_t first, later, untilMidnight;
  };
  // Pages not named here get the last row, which is the one EVENT_HEROMIXMASTER uses.
  const Days days = page == EVENT_GRADEUP6_2 ? Days{30, 30, 30}
                    : page == EVENT_TOWER    ? Days{60, 67, 66}
                                             : Days{60, 74, 73};
  // The config's time is tested first and wins if both limits are met. Example for EVENT_TOWER: an
  // account registered at 1567040400, with the config's time still later, gets 67 days and ends at
  // 1567040400 + 5788800 = 1572829200. One registered a second earlier gets 60 days.
  return Saturated(registered >= DataMain_Config::GetConfigInt("c_newbie_quest_2_3_open_time")
                       ? UtilFunction::GetDailyInitTime(registered) + std::int64_t{days.untilMidnight} * secondsPerDay
                       : registered +
                             std::int64_t{registered >= m_nNewEventTime2 ? days.later : days.first} * secondsPerDay);
}

std::string Net::GetEventPrefabName(std::int32_t nEventType) {
  // Any number may come in; one that matches no row ends in an empty name.
  const Page* page = Find(static_cast<_tagEVENT_TYPE>(nEventType));
  return page ? page->prefab : "";
}

std::int32_t Net::GetAwakenPackageShopID(std::int32_t nElement) {
  if (nElement < 1 || nElement > 5) return 0;
  const std::int32_t second = SecondOfferOf(nElement);
  // The record alone decides, even if its offer has expired. The page then closes instead of going
  // back to the first product.
  return UserData::dShopBuyDatas->GetData(second) ? second : FirstOfferOf(nElement);
}

bool Net::IsOnSale(std::int32_t nShopID, bool isCheckBuyAmount) {
  const auto product = DataItem_shop::Instance()->GetResource(nShopID);
  if (!product) return false;
  const stDataItem_shop& row = product->excelData;
  const CharacterData& me = *UserData::sCharacterData;
  // These limits hold even with isCheckBuyAmount false, so a sale doesn't count as running for a
  // player who can't see it yet.
  if (me.StageClear < row.exposelimit_stage || me.GetPlayerLevel() < row.exposelimit_level) return false;
  // A harder level's stage is further than any of the first story that is still ahead.
  if (DataStage_StageBase::Instance()->GetResource(row.exposelimit_stage) &&
      !UserData::dStageClearGrades->IsCleared(row.exposelimit_stage))
    return false;
  if (!isCheckBuyAmount) return true;
  const Ptr<ShopBuyData> bought = UserData::dShopBuyDatas->GetData(nShopID);
  // Without a record nothing has been bought. A record alone doesn't block the sale: with a limit
  // of 1, an offer not yet used has 0 < 1 and passes, while after the purchase 1 < 1 fails.
  return !bought || bought->nBuyAmount < row.periodlimit_piece;
}
