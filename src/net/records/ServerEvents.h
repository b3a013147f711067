#pragma once

#include "core/time/DateTime.h"
#include "net/records/Values.h"
#include "net/wire/Record.h"

template <class Record>
struct TableRow;
struct stResData_EventBuff;

enum class _tagGMEVENT_TYPE : std::int32_t {
  NONE,
  LOGIN_PRESENT,
  HERO_EXP,
  FRIENDPOINT,
  SILVER_REWARD,
  GACHA_DISCOUNT,
  AWAKENDUNGEON_2X,
  RIFTDUNGEON_CHANCE,
  EVENTPAGE_RUNARTHUR,
  EVENTPAGE_AWAKENING,
  EVENTPAGE_SILVER,
  RUNE_UNEQUIP_PRICE,
  AP_PRICE,
  EVENTPAGE_ARENA,
  EVENTPAGE_RUNECHRISTMAS,
  EVENTPAGE_CAPSULEMACHINE,
  NEW_USER_NOT_AVAILABLE,
  EVENTPAGE_RIFTEVENT,
  EVENTPAGE_TOWER,
  EVENTPAGE_EVENTGACHA,
  EVENTPAGE_GUILDSUBJUGAION,
  EVENTPAGE_NEWYEAR,
  LOGIN_DAILY_PRESENT,
  EVENTPAGE_HAPPYNEWYEAR,
  EVENTPAGE_RUNEBONUS,
  EVENTPAGE_VALENTINEDAY,
  EVENTPAGE_FAIRYREWARD,
  EVENTPAGE_HAPPYNEWYEAR_PACKAGE,
  EVENTPAGE_SKILLFAIRY_PACKAGE,
  EVENTPAGE_CRYSTALSPECIAL_PACKAGE,
  EVENTPAGE_MONTHLY_PACKAGE,
  EVENTPAGE_GET_HEROPIECE,
  EVENTPAGE_WHITEDAY,
  EVENTPAGE_BINGO,
  EVENTPAGE_CONSECUTIVE_LOGIN,
  EVENTPAGE_SPRING_PACKAGE,
  EVENTPAGE_HEROMIXMASTER,
  EVENTPAGE_RECOMMEND_PACK5,
  EVENTPAGE_MARBLE,
  EVENTPAGE_RECOMMEND_PACK6,
  EVENTPAGE_SECRETSHOP,
  EVENTPAGE_SUMMER_PACK,
  EVENTPAGE_SPIRITSTONE_PACK,
  EVENTPAGE_SUMMON_PACK,
  EVENTPAGE_AP_PACK,
  EVENTPAGE_MIRROR_PACK,
  EVENTPAGE_SILVER_PACK,
  EVENTPAGE_CRYSTAL_PACK,
  EVENTPAGE_LIMITEDSALE,
  EVENTPAGE_RUNE_UNEQUIP_PACK,
  DUNGEON_OPEN,
  PICKUP_HERO_GACHA,
  EVENTPAGE_SUMMER_SHOP,
  SHOP_LIMITED_PERIOD,
  EVENTPAGE_CHUSEOK,
  EVENTPAGE_COSTUME_PACK,
  EVENTPAGE_CHUSEOK_PACK,
  RUNE_UPGRADE,
  EVENTPAGE_RUNE_PACK,
  EVENTPAGE_SKILLFAIRY_PACK2,
  EVENTPAGE_KNIGHT_OF_THE_ROUND_TABLE,
  EVENTPAGE_EVENTGACHA_STORY,
  EVENTPAGE_HALLOWEEN_PACK,
  EVENTPAGE_1ST_ANNIV_PACK,
  EVENTPAGE_BLACKFRIDAY_PACK,
  EVENTPAGE_SNOW,
  EVENTPAGE_CHRISTMAS_PACK,
  EVENTPAGE_NEWYEAR_PACK,
  EVENTPAGE_VALENTINE_PACK,
  EVENTPAGE_WINTER_PACK,
  EVENTPAGE_WHITEDAY_PACK,
  EVENTPAGE_CHERRYBLOSSOM_PACK,
  EVENTPAGE_DRAVEL_PASS,
  EVENTPAGE_MAY_PACK,
  EVENTPAGE_TOURNAMENT,
  EVENTPAGE_TOURNAMENT_SHOP,
  EVENTPAGE_FIRST_PURCHASE_PACK,
  EVENTPAGE_JUNE_PACK,
  EVENTPAGE_DANO_PACK,
  EVENTPAGE_JULY_PACK,
  // Made by the client of the bonus items that the player holds.
  RUNE_UNEQUIP_FREE = 800,
  EXP_BOOSTER_BIG = 997,
  EXP_BOOSTER_LIGHT = 998,
  EXP_BOOSTER = 999
};

/// A window of an event, as two moments in UTC. Not sent.
struct DateTimeData {
  DateTime sStartTime, sEndTime;
};
struct DateTimeDatas {
  std::vector<Ptr<DateTimeData>> Datas;
};

/// An event of the server.
struct GMEventData : Record<GMEventData> {
  _tagGMEVENT_TYPE nType{};
  std::int32_t nIndex = 0;
  std::int32_t nStartDate = 0;  // server time, the first second
  std::int32_t nEndDate = 0;    // the last second
  std::int32_t nWeekday = 0;
  std::int32_t nValue1 = 0;  // DUNGEON_OPEN: the area; AP_PRICE: percent; bonus items: the bonus
  std::int32_t nValue2 = 0;  // DUNGEON_OPEN: hours it is announced before; AP_PRICE: the mode, 0 for all
  std::int32_t nValue3 = 0, nValue4 = 0;
  Ptr<TimeDatas> lOpenTimeDatas = Make<TimeDatas>();  // none: open all day

  Ptr<const TableRow<stResData_EventBuff>> sBuffBase;  // none: not shown among the bonuses

  bool isStarted() const;  // within its dates, whatever the hour
  bool isActive() const;   // open at this moment
  /// All windows between its dates, the earliest first. Worked out anew at each call.
  DateTimeDatas lOpenDateTimes() const;
  void FindBaseData();

  void fields(Wire& w);
};

/// Where several match, the first counts.
struct GMEventDatas : RecordList<GMEventDatas, GMEventData> {
  Ptr<GMEventData> GetData(_tagGMEVENT_TYPE nType) const;    // only an active one
  Ptr<GMEventDatas> GetDatas(_tagGMEVENT_TYPE nType) const;  // all active ones
  Ptr<GMEventData> GetActiveDataByValue1(_tagGMEVENT_TYPE nType, std::int32_t nValue1) const;
  Ptr<GMEventData> GetActiveDataByValue2(_tagGMEVENT_TYPE nType, std::int32_t nValue2) const;
  Ptr<GMEventData> GetDataByValue1(_tagGMEVENT_TYPE nType, std::int32_t nValue1) const;  // also past or to come
  Ptr<GMEventData> GetDataByValue2(_tagGMEVENT_TYPE nType, std::int32_t nValue2) const;  // uncalled

  /// A special dungeon that is open and that the player may still enter.
  Ptr<GMEventData> GetSpecialDungeonDataAndTicket() const;
  /// The event as the list of bonuses shows it, from its announcement to its end. For the type of a bonus item a record
  /// of its own, active as long as the player's item lasts.
  Ptr<GMEventData> GetBuffEventData(const Ptr<GMEventData>& sData) const;
  /// Bonuses that the player has now, by items and by the events of the session.
  static std::int32_t GetEventBuffCount();

 private:
  template <class Test>
  Ptr<GMEventData> Find(_tagGMEVENT_TYPE nType, const Test& test) const;
};
