/*
 * Tells for each event, pass and shop whether something is waiting there for the player: a quest
 * to claim, a draw to make, a thing to buy. Nothing is sent and no record is changed; the checks
 * read `UserData`, the data tables and the server clock anew at each call. Most first ask
 * `RunningEvent` and then look through ranges of quest numbers with `IsAnyClaimable`, while games
 * and shops compare what is held or earned with what has been used.
 */
#include "net/requests/events/EventDots.h"

#include <algorithm>
#include <array>
#include <initializer_list>

#include "core/Saturated.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/item/DataItem_Itemdrop.h"
#include "data/item/DataItem_event_Pass.h"
#include "data/item/DataItem_event_gacha.h"
#include "data/item/DataItem_shop.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/quest/QuestType.h"
#include "net/records/Account.h"
#include "net/records/Inventory.h"
#include "net/records/MiniGames.h"
#include "net/records/ServerEvents.h"
#include "net/records/Shop.h"
#include "net/requests/QuestCount.h"
#include "net/requests/events/EventPages.h"
#include "net/session/Calendar.h"
#include "net/session/UserData.h"
#include "net/wire/NetworkManager.h"

using NetworkModule::UserData;
using enum _tagGMEVENT_TYPE;

namespace {

// Null when the list has no event of this type; the checks take that as a no.
Ptr<GMEventData> RunningEvent(_tagGMEVENT_TYPE type) { return UserData::lGMEventDatas->GetData(type); }
bool Holds(std::int32_t item) { return InventoryDatas::GetAmountByItemID(item) > 0; }

// --- Quests

struct Quests {
  // Both ends belong to the range; a single quest has the same number twice.
  std::int32_t first, last;
};

/// `isDaily` says where its progress is kept.
bool IsClaimable(const DataQuest_AchievementRow& quest, bool isDaily) {
  const Net::QuestProgress progress =
      Net::ProgressOf(std::int32_t(isDaily ? _tagQUESTTYPE::DAILY_QUEST : _tagQUESTTYPE::ONCE_QUEST));
  const std::int32_t count = Net::CounterOf(progress.values, quest.valueKey)->Count;
  // Claimable means that the counter has reached the requirement, equality included, and that the
  // quest isn't yet among those done.
  return !progress.done.GetData(quest.excelData.index) && count >= quest.excelData.require;
}

// `isDaily` is asked for each row, so one list may hold quests of both kinds. Numbers without a
// row are skipped, and the search ends at the first hit.
template <class IsDaily>
bool IsAnyClaimable(std::initializer_list<Quests> lists, const IsDaily& isDaily) {
  for (const auto& [first, last] : lists)
    for (std::int32_t index = first; index <= last; ++index) {
      const auto quest = DataQuest_Achievement::Instance()->GetResource(index);
      if (quest && IsClaimable(*quest, isDaily(*quest))) return true;
    }
  return false;
}
bool IsDailyRow(const DataQuest_AchievementRow& quest) {
  return _tagQUESTTYPE(quest.excelData.type) == _tagQUESTTYPE::DAILY_QUEST;
}
bool IsAnyClaimable(std::initializer_list<Quests> lists) { return IsAnyClaimable(lists, IsDailyRow); }
// This and `IsAnyOnce` fix where progress is looked up, whatever type the row itself gives;
// `IsAnyClaimable` without a second argument goes by the row.
bool IsAnyOfDay(std::initializer_list<Quests> lists) {
  return IsAnyClaimable(lists, [](auto&) { return true; });
}
bool IsAnyOnce(std::initializer_list<Quests> lists) {
  return IsAnyClaimable(lists, [](auto&) { return false; });
}
}  // namespace

// Takes loose numbers and makes a range of one from each; an empty list gives false.
bool Net::CheckEvent_QuestArray(const std::vector<std::int32_t>& aQuestIndex) {
  return std::ranges::any_of(aQuestIndex, [](std::int32_t index) { return IsAnyClaimable({{index, index}}); });
}

bool Net::CheckEvent_Awakening() { return RunningEvent(EVENTPAGE_AWAKENING) && IsAnyClaimable({{80540, 80546}}); }
bool Net::CheckEvent_RunArthur() { return RunningEvent(EVENTPAGE_RUNARTHUR) && IsAnyClaimable({{80510, 80517}}); }
bool Net::CheckEvent_Silver() {
  return RunningEvent(EVENTPAGE_SILVER) && IsAnyClaimable({{80490, 80492}, {80493, 80504}});
}
// The first four quests are looked up among the daily ones, the next four among those done once,
// so a quest moved across that border must change lists.
bool Net::CheckEvent_Arena() {
  return RunningEvent(EVENTPAGE_ARENA) && (IsAnyOfDay({{80480, 80483}}) || IsAnyOnce({{80484, 80487}}));
}
bool Net::CheckEvent_RuneChristmas() {
  return RunningEvent(EVENTPAGE_RUNECHRISTMAS) && (IsAnyOfDay({{80520, 80521}}) || IsAnyOnce({{80522, 80537}}));
}
bool Net::CheckEvent_GuildSubjugation() {
  return RunningEvent(EVENTPAGE_GUILDSUBJUGAION) && IsAnyOnce({{80440, 80450}});
}
bool Net::CheckEvent_NewYear() {
  return RunningEvent(EVENTPAGE_NEWYEAR) && (IsAnyOfDay({{79570, 79570}}) || IsAnyOnce({{79571, 79575}}));
}
bool Net::CheckEvent_HappyNewYear() {
  return RunningEvent(EVENTPAGE_HAPPYNEWYEAR) &&
         IsAnyClaimable({{79600, 79619}, {79625, 79631}, {79635, 79638}, {79640, 79642}, {79650, 79650}});
}
bool Net::CheckEvent_Chuseok() {
  return RunningEvent(EVENTPAGE_CHUSEOK) &&
         IsAnyClaimable({{80250, 80279}, {80290, 80299}, {80310, 80315}, {80320, 80322}, {80330, 80330}});
}
bool Net::CheckEvent_RuneBonus() { return RunningEvent(EVENTPAGE_RUNEBONUS) && IsAnyClaimable({{80470, 80478}}); }
bool Net::CheckEvent_SecretShop() {
  const Ptr<GMEventData> event = RunningEvent(EVENTPAGE_SECRETSHOP);
  // The event alone isn't enough: its `nValue1` must be at least 1 too.
  return event && event->nValue1 >= 1 && IsAnyClaimable({{80340, 80342}});
}
bool Net::CheckEvent_FairyReward() { return RunningEvent(EVENTPAGE_FAIRYREWARD) && IsAnyClaimable({{80400, 80436}}); }
bool Net::CheckEvent_GetHeroPiece() {
  return RunningEvent(EVENTPAGE_GET_HEROPIECE) && IsAnyClaimable({{80550, 80553}});
}

// --- For newcomers: the tower and the mixing of heroes come some days after the first login

namespace {
// Seconds since registration. The subtraction is done in 64 bits, where it can't overflow, and
// then fitted into 32.
std::int32_t Age() {
  return Saturated(std::int64_t{UtilFunction::GetNowGmTimeSecond()} - UserData::sCharacterData->RegDate);
}
// The configured time is the border; an account registered in that very second counts as new.
bool IsOldAccount() {
  return UserData::sCharacterData->RegDate < DataMain_Config::GetConfigInt("c_newbie_quest_2_3_open_time");
}

/// In days.
struct Opening {
  std::int32_t firstLast;              // of the oldest accounts, which have it from the beginning
  std::int32_t laterFirst, laterLast;  // of those behind them
  std::int32_t first;                  // of all others
};
// With the tower's {60, 7, 67, 6}: a new account gets it from day 6 on, while `isEventCondition`
// holds as well. An old account registered before `m_nNewEventTime2` has it from the start up to
// day 60, and any other old account from day 7 to day 67. Old accounts aren't asked for
// `isEventCondition`, so the day limits alone close the page for them.
bool IsOpen(const Opening& days, _tagEVENT_TYPE page) {
  const std::int32_t age = Age();
  if (!IsOldAccount()) return age >= days.first * secondsPerDay && Net::isEventCondition(page, false);
  if (UserData::sCharacterData->RegDate < Net::m_nNewEventTime2) return age <= days.firstLast * secondsPerDay;
  return age >= days.laterFirst * secondsPerDay && age <= days.laterLast * secondsPerDay;
}
}  // namespace

// There is no waiting time here: old accounts have their first 30 days, new ones go by
// `isEventCondition` alone.
bool Net::CheckEvent_GradeUp6_2() {
  const bool isOpen =
      IsOldAccount() ? Age() <= 30 * secondsPerDay : isEventCondition(_tagEVENT_TYPE::EVENT_GRADEUP6_2, false);
  return isOpen && IsAnyClaimable({{80200, 80205}});
}
bool Net::CheckEvent_Tower() {
  return IsOpen({60, 7, 67, 6}, _tagEVENT_TYPE::EVENT_TOWER) && IsAnyOnce({{79532, 79541}});
}
bool Net::CheckEvent_HeroMixMaster() {
  return IsOpen({60, 14, 74, 13}, _tagEVENT_TYPE::EVENT_HEROMIXMASTER) && IsAnyClaimable({{79982, 79985}});
}

// --- Games and draws

bool Net::CheckEvent_GoodLock() {
  // A step whose `nValue` is still 0 is the one that waits; no current step means no.
  const Ptr<ItemDrawData> step = UserData::sCharacterData->lItemDrawDatas->GetCurrentData();
  return NetworkManager::Instance() && step && step->nValue == 0;
}

// The day has four slots of six hours, 0 to 3, and slot 4 is the bonus. At 13 o'clock 13 / 6 gives
// slot 2; if that isn't taken the answer is yes. Otherwise only the bonus can be waiting, and it
// needs three of the four slots.
bool Net::CheckEvent_HappyTime() {
  if (!NetworkManager::Instance()) return false;
  constexpr std::int32_t bonus = 4, neededForBonus = 3;
  const auto isTaken = [](std::int32_t slot) {
    const Ptr<HappyTimeData> taken = UserData::sCharacterData->dHappyTimeDatas->GetData(slot);
    return taken && taken->Value > 0;
  };
  const std::int32_t hour = UtilFunction::RegionNow().Hour();
  if (!isTaken(hour / 6)) return true;
  return !isTaken(bonus) && isTaken(0) + isTaken(1) + isTaken(2) + isTaken(3) >= neededForBonus;
}

namespace {
// Each round pairs a drop group named by the event with the record of what was drawn from it. A
// capsule is left when numbers 1 to 5 of the group have a row that isn't in that record; one such
// capsule in whichever round is enough.
bool HasCapsulesLeft(const GMEventData& event) {
  const CapsuleMachineData& machine = *UserData::sCapsuleMachineData;
  const std::pair<std::int32_t, const ValueDatas*> rounds[] = {{event.nValue2, machine.dItemList1.get()},
                                                               {event.nValue3, machine.dItemList2.get()},
                                                               {event.nValue4, machine.dItemList3.get()}};
  for (const auto& [group, drawn] : rounds)
    for (std::int32_t number = 1; number <= 5; ++number)
      if (DataItem_Itemdrop::Instance()->GetResource(number, group) && !drawn->Datas.Has(number)) return true;
  return false;
}
}  // namespace

bool Net::CheckEvent_CapsuleMachine() {
  const Ptr<GMEventData> event = RunningEvent(EVENTPAGE_CAPSULEMACHINE);
  // The smallest of the four values decides: with a single one below 1 the event isn't set up, and
  // even the daily quest below isn't looked at.
  if (!event || std::min({event->nValue1, event->nValue2, event->nValue3, event->nValue4}) < 1) return false;
  if (IsAnyOfDay({{79530, 79530}})) return true;
  const CapsuleMachineData& machine = *UserData::sCapsuleMachineData;
  const std::int32_t crystals = DataMain_Config::GetConfigInt("c_event_crystal_gacha_each");  // for each pull
  const std::int32_t used = OnceCounter(_tagQUESTCATEGORY::CRYSTAL_USE_TOTAL)->Count;
  // Crystals used buy pulls in whole steps: at 1000 for each, 2500 used make 2 pulls, and with 1
  // already made another is open. A configured price of 0 gives no pulls and avoids the division.
  const std::int32_t pulls = crystals == 0 ? 0 : used / crystals;
  // All three must hold: the day's limit isn't reached, more pulls are earned than made, and a
  // capsule is left to draw.
  return machine.nDailyUseCount < DataMain_Config::GetConfigInt("c_event_crystal_gacha_turn") &&
         pulls > machine.nTotalUseCount && HasCapsulesLeft(*event);
}

bool Net::CheckEvent_EventGacha(_tagGMEVENT_TYPE eGMEventType) {
  // Any type but these two draws ends in a null event, and so in a no.
  const bool isDraw = eGMEventType == EVENTPAGE_EVENTGACHA || eGMEventType == EVENTPAGE_EVENTGACHA_STORY;
  const Ptr<GMEventData> event = isDraw ? RunningEvent(eGMEventType) : nullptr;
  if (!event || !Holds(event->nValue3)) return false;
  const EventGachaData& gacha = *UserData::sEventGachaData;
  // With no round begun there is nothing to count; holding the item is enough.
  if (gacha.nFlow == 0) return true;
  // Beyond the table's last round the last one goes on being used.
  const std::int32_t round = std::min(gacha.nFlow, DataItem_event_gacha::Instance()->GetLastTurnIndex());
  const std::array drawn = {gacha.dGetItemDatas1, gacha.dGetItemDatas2, gacha.dGetItemDatas3, gacha.dGetItemDatas4,
                            gacha.dGetItemDatas5};
  std::int32_t left = 0;
  for (std::int32_t slot = 1; slot <= 6; ++slot) {
    const auto row = DataItem_event_gacha::Instance()->GetResource(round, slot);
    if (!row) continue;
    // Records exist for rounds 1 to 5 only. For a later round nothing is subtracted, so its full
    // amounts count as left.
    const bool isKnown = round >= 1 && round <= std::ssize(drawn);
    const Ptr<ValueData> got = isKnown ? drawn[static_cast<std::size_t>(round - 1)]->GetData(slot) : nullptr;
    // Amounts of 1, 2 and 3 with 1, 2 and 2 drawn leave 1, so there is still something to win.
    left += row->excelData.reward_amount - (got ? got->nValueNum : 0);
  }
  return left > 0;
}

/// One counter for all squares: each asks for one more.
bool Net::CheckEvent_Bingo() {
  constexpr std::int32_t first = 79800, squares = 25;
  const auto firstQuest = DataQuest_Achievement::Instance()->GetResource(first);
  if (!RunningEvent(EVENTPAGE_BINGO) || !firstQuest) return false;
  const Ptr<QuestValueData> counter = UserData::dDailyQuestValueDatas->GetData(firstQuest->valueKey);
  const std::int32_t count = counter ? counter->Count : 0;
  // With 25 pieces configured the last quest is 79824; a larger setting is cut to the 25 squares
  // of the board.
  const std::int32_t last = first + std::min(DataMain_Config::GetConfigInt("c_event_bingo_max_piece"), squares) - 1;
  std::int32_t reached = 0;
  for (std::int32_t index = first; index <= last; ++index) {
    const auto quest = DataQuest_Achievement::Instance()->GetResource(index);
    if (!quest) continue;
    // Stopping here relies on requirements that rise with the quest's number; a smaller one
    // further on would not be seen.
    if (quest->excelData.require > count) break;
    ++reached;
  }
  // Five requirements reached and four pieces on the board mean that one can be taken.
  return reached > UserData::sEventBingoData->dPieceDatas->Datas.Count();
}

namespace {
/// The thing that the event is played with.
bool HoldsThingOf(_tagGMEVENT_TYPE type) {
  // The item is the one that the event names in `nValue3`, so one check serves several games.
  const Ptr<GMEventData> event = RunningEvent(type);
  return event && Holds(event->nValue3);
}
}  // namespace

bool Net::CheckEvent_Marble() { return HoldsThingOf(EVENTPAGE_MARBLE); }
bool Net::CheckEvent_Snow() { return HoldsThingOf(EVENTPAGE_SNOW); }
bool Net::CheckEvent_Jewel() {
  return RunningEvent(EVENTPAGE_KNIGHT_OF_THE_ROUND_TABLE) &&
         (IsAnyClaimable({{80390, 80397}}) || HoldsThingOf(EVENTPAGE_KNIGHT_OF_THE_ROUND_TABLE));
}

bool Net::CheckEvent_Tournament() {
  constexpr std::int32_t vote = 909024, final = 7;
  if (!RunningEvent(EVENTPAGE_TOURNAMENT) || !Holds(vote)) return false;
  const UtilFunction::TournamentMatch match = UtilFunction::GetEventTournamentMatchOrder();
  // Before the final a held ticket is enough. In the final the vote also ends, once `nNextDate` is
  // reached.
  return match.order != final || match.nNextDate > UtilFunction::GetNowGmTimeSecond();
}

// Having the item isn't enough: it must also expire later than now, and in the second of expiry it
// no longer counts.
bool Net::HoldsPremiumPass() {
  constexpr std::int32_t premium = 906300;
  const Ptr<InventoryData> pass = UserData::dInventoryDatas->GetDataByItemID(premium);
  return pass && pass->Amount >= 1 && pass->ExpireTime > UtilFunction::GetNowGmTimeSecond();
}

bool Net::CheckEvent_DravelPass() {
  const std::int32_t level = GetDravelPassLevel();
  const EventDravelPassData& pass = *UserData::sEventDravelPassData;
  // Finished quests matter only while the level can still rise; at the highest level only
  // uncollected rewards remain to be checked.
  if (questCounts.nDravelPassQuestClearCount >= 1 && level < DataItem_event_Pass::Instance()->GetMaxLevel())
    return true;
  // Each track remembers the level up to which rewards were taken: at level 4 with 3 taken, one
  // waits. The special track counts only with a premium pass in force.
  return pass.nGetNormalRewardLevel < level || (HoldsPremiumPass() && pass.nGetSpecialRewardLevel < level);
}

// --- Shops

namespace {
std::int32_t BoughtOf(std::int32_t shopID) {
  const Ptr<ShopBuyData> bought = UserData::dShopBuyDatas->GetData(shopID);
  return bought ? bought->nBuyAmount : 0;
}
bool CanPay(const stDataItem_shop& row) {
  const Ptr<InventoryData> held = UserData::dInventoryDatas->GetDataByItemID(row.money_type);
  // Who holds none of the money has 0, which still pays for a row priced at 0.
  return (held ? held->Amount : 0) >= row.price;
}
}  // namespace

// Returns the place of the mark itself, so a caller can set it as well as read it. Null means that
// this shop has no such mark, and `CheckEvent_Shop` then never holds it back for having been
// shown.
bool* Net::ShownMark(_tagGMEVENT_TYPE type) {
  switch (type) {
    case EVENTPAGE_VALENTINEDAY: return &eventShopsShown.isShowValentinedayShop;
    case EVENTPAGE_WHITEDAY: return &eventShopsShown.isShowWhitedayShop;
    case EVENTPAGE_SUMMER_SHOP: return &eventShopsShown.isShowSummerShop;
    case EVENTPAGE_TOURNAMENT_SHOP: return &eventShopsShown.isShowTournamentShop;
    default: return nullptr;
  }
}

bool Net::CheckEvent_SantaGift() {
  if (!RunningEvent(EVENTPAGE_RIFTEVENT)) return false;
  // One of the two offers is enough, but the same offer has to be both under its purchase limit
  // and affordable.
  return std::ranges::any_of(std::array{100000, 100001}, [](std::int32_t id) {
    const auto row = DataItem_shop::Instance()->GetResource(id);
    return row && BoughtOf(id) < row->excelData.periodlimit_piece && CanPay(row->excelData);
  });
}

bool Net::CheckEvent_Shop(_tagGMEVENT_TYPE sGMEventType) {
  const Ptr<GMEventData> event = RunningEvent(sGMEventType);
  const bool* isShown = ShownMark(sGMEventType);
  // Once the mark is set the answer stays no, whatever could be bought, until the mark is cleared.
  if (!event || (isShown && *isShown)) return false;
  return std::ranges::any_of(DataItem_shop::Instance()->GetResEnumerator(), [&](const auto& entry) {
    const stDataItem_shop& row = entry.second->excelData;
    // Rows belong to the event through the money they cost: the event's `nValue2`, and for the
    // tournament's shop `nValue1` as well. A new row in that money joins the check by itself.
    const bool isOfEvent = row.money_type == event->nValue2 ||
                           (sGMEventType == EVENTPAGE_TOURNAMENT_SHOP && row.money_type == event->nValue1);
    // A limit of 0 is no limit. With a limit of 3 and 2 bought, one more can be had if the price
    // is held.
    return isOfEvent && (row.periodlimit_piece == 0 || BoughtOf(row.ID) < row.periodlimit_piece) && CanPay(row);
  });
}

// --- Others

bool Net::Check_OptionQuest() {
  const std::string passwordChanged = GetQuestValueKey(std::int32_t(_tagQUESTCATEGORY::CHANGE_PASSWORD), 0, 0, 0, 0);
  // Yes as long as one of the two is still to be done: the name unchanged, or no counter yet for a
  // changed password. The counter's existence is enough; its value isn't looked at.
  return UserData::sOptionData->ChangeName == 0 || !UserData::dOnceQuestValueDatas->GetData(passwordChanged);
}

// Goes by the expiry time alone: one of the three packages still running is enough, and the amount
// held isn't asked.
bool Net::CheckPackage_MonthleyPackage() {
  return std::ranges::any_of(std::array{900500, 900501, 900502}, [](std::int32_t item) {
    const Ptr<InventoryData> held = UserData::dInventoryDatas->GetDataByItemID(item);
    return held && held->ExpireTime > UtilFunction::GetNowGmTimeSecond();
  });
}
