#pragma once

#include <cstdint>
#include <string>

/// The pages of the event popup. Not the server's events: those are _tagGMEVENT_TYPE.
enum class _tagEVENT_TYPE : std::int32_t {
  EVENT_NONE = -1,
  EVENT_LOGIN,
  EVENT_LEVEL,
  EVENT_ITEMDRAW,
  EVENT_HAPPYTIME,
  EVENT_MONTHLYITEM,
  EVENT_MONTHSPECIAL_PACKAGE,
  EVENT_GRADEUP6,
  EVENT_GRADEUP6_2,
  EVENT_LOW_PACKAGE,
  EVENT_MID_PACKAGE,
  EVENT_HIGH_PACKAGE,
  EVENT_FIRST_PURCHASE_PACK,
  EVENT_AWAKENING,
  EVENT_RUNARTHUR,
  EVENT_SILVER,
  EVENT_ARENA,
  EVENT_RUNECHRISTMAS,
  EVENT_CAPSULEMACHINE,
  EVENT_TOWER,
  EVENT_SANTAGIFT,
  EVENT_GACHA,
  EVENT_GUILDSUBJUGATION,
  EVENT_NEWYEAR,
  EVENT_HAPPYNEWYEAR,
  EVENT_RUNEBONUS,
  EVENT_VALENTINEDAY,
  EVENT_FAIRYREWARD,
  EVENT_CRYSTALSPECIAL_PACKAGE,
  EVENT_MONTHLY_PACKAGE,
  EVENT_HAPPYNEWYEAR_PACKAGE,
  EVENT_SKILLFIARY_PACKAGE,
  EVENT_GET_HEROPIECE,
  EVENT_WHITEDAY,
  EVENT_BINGO,
  EVENT_CONSECUTIVE_LOGIN,
  EVENT_SPRING_PACKAGE,
  EVENT_WELCOMEBACK,
  EVENT_HEROMIXMASTER,
  EVENT_RECOMMEND_PACK5,
  EVENT_MARBLE,
  EVENT_AWAKEN_WATER_PACKAGE,
  EVENT_AWAKEN_FIRE_PACKAGE,
  EVENT_AWAKEN_TREE_PACKAGE,
  EVENT_AWAKEN_LIGHT_PACKAGE,
  EVENT_AWAKEN_DARK_PACKAGE,
  EVENT_RECOMMEND_PACK6,
  EVENT_SECRETSHOP,
  EVENT_SUMMER_PACK,
  EVENT_SPIRITSTONE_PACK,
  EVENT_SUMMON_PACK,
  EVENT_AP_PACK,
  EVENT_MIRROR_PACK,
  EVENT_SILVER_PACK,
  EVENT_CRYSTAL_PACK,
  EVENT_LIMITED_SALE = 55,
  EVENT_RUNE_UNEQUIP_PACK,
  EVENT_SUMMER_SHOP,
  EVENT_CHUSEOK,
  EVENT_COSTUME_PACK,
  EVENT_CHUSEOK_PACK,
  EVENT_RUNE_PACK,
  EVENT_SKILLFAIRY_PACK2,
  EVENT_KNIGHT_OF_THE_ROUND_TABLE,
  EVENT_GACHA_WITH_STORY,
  EVENT_HALLOWEEN_PACK,
  EVENT_1ST_ANNIV_PACK,
  EVENT_BLACKFRIDAY_PACK,
  EVENT_SNOW,
  EVENT_CHRISTMAS_PACK,
  EVENT_NEWYEAR_PACK,
  EVENT_CONQUEST_PACKAGE,
  EVENT_VALENTINE_PACK,
  EVENT_WINTER_PACK,
  EVENT_WHITEDAY_PACK,
  EVENT_CHERRYBLOSSOM_PACK,
  EVENT_DRAVEL_PASS,
  EVENT_MAY_PACK,
  EVENT_TOURNAMENT,
  EVENT_TOURNAMENT_SHOP,
  EVENT_JUNE_PACK,
  EVENT_DANO_PACK,
  EVENT_JULY_PACK
};

/// Which event pages are open, and until when. The server tells its events; the rest follows from the player's age,
/// progress and purchases.
///
/// Pages that sell something ask two things: `isCheckBuyAmount` is false for whether the sale runs, true for whether
/// the player may still buy. Other pages ignore it.
namespace Net {
/// Server time; 0: closed.
std::int32_t GetEventExpireTime(_tagEVENT_TYPE nEventType, bool isCheckBuyAmount);
bool isEventCondition(_tagEVENT_TYPE nEventType, bool isCheckBuyAmount);
/// When a page for newcomers closes: so many days after the first login. For newer accounts that last day ends at the
/// region's midnight.
std::int32_t EndForNewcomers(_tagEVENT_TYPE page, std::int32_t registered);
/// The layout of the page; empty: it has none.
std::string GetEventPrefabName(std::int32_t nEventType);
/// The product that awakens heroes of an element, from 1 (water) to 5 (dark); 0 for others. The second one is offered
/// once the player has had its offer.
std::int32_t GetAwakenPackageShopID(std::int32_t nElement);

/// The player has come far enough to see the product, and with isCheckBuyAmount may still buy one.
bool IsOnSale(std::int32_t nShopID, bool isCheckBuyAmount = true);

/// Accounts from then on (server time) have longer to finish the events for newcomers.
inline constexpr std::int32_t m_nNewEventTime2 = 1567040400;

/// Event shops whose goods the player has seen since the day began.
struct EventShopsShown {
  bool isShowValentinedayShop = false, isShowWhitedayShop = false, isShowSummerShop = false,
       isShowTournamentShop = false;
};
inline EventShopsShown eventShopsShown;
inline void ResetEventShop() { eventShopsShown = {}; }
}  // namespace Net
