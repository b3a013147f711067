/*
 * Hands out event prizes: from the mini-game, the capsule machine, a machine with turns, the pass,
 * the wheel and the daily gift. The handlers follow one pattern: find the table row and the
 * player's state, refuse if something is missing or already taken, record the prize as taken, then
 * write the state and the reward. What was taken is mostly kept as lists of counted values, read
 * by ValueOf and raised by CountUp. The draws use either weights or one ticket for each piece
 * left.
 */
#include <algorithm>

#include "data/item/DataItem_Happytime.h"
#include "data/item/DataItem_Itemdraw.h"
#include "data/item/DataItem_Itemdrop.h"
#include "data/item/DataItem_event_Pass.h"
#include "data/item/DataItem_event_gacha.h"
#include "net/records/Account.h"
#include "net/records/Heroes.h"
#include "net/records/MiniGames.h"
#include "net/records/ServerEvents.h"
#include "standin/Answers.h"
#include "standin/world/EventCalendar.h"
#include "standin/world/Luck.h"

namespace {
using namespace PacketProtocol;

// An id without an entry counts as 0, so lists need not be filled beforehand.
std::int32_t ValueOf(const ValueDatas& values, std::int32_t id) {
  const Ptr<ValueData>* value = values.Datas.Find(id);
  return value ? (*value)->nValueNum : 0;
}
// Puts a new entry in place of the old one, which also covers the first time: 0 becomes 1.
void CountUp(ValueDatas& values, std::int32_t id) {
  const auto value = Make<ValueData>();
  value->nValueID = id;
  value->nValueNum = ValueOf(values, id) + 1;
  values.Datas.Set(id, value);
}

/// The mini-game's prize stands in the character, as the battle before it has
/// left it.
void MiniGameResult(Account& account, InPacket&, OutPacket& answer) {
  // Reads the prize and sets it to 0 in one step, so a repeated request finds nothing and is
  // refused.
  const std::int32_t itemID = std::exchange(account.sCharacterData->sMinGameData->nMiniGameRewardID, 0);
  if (itemID == 0) throw Refusal(notPossible);
  answer.Encode4(itemID);
  account.Reward(itemID, 1, answer);
}

/// One of the rows, each as likely as its weight. There must be one.
template <class Row, class Weight>
std::size_t PickByWeight(const std::vector<Row>& rows, Weight weight) {
  // Weight is a pointer to a member, so the same code serves tables whose weight fields have
  // different names.
  std::int32_t total = 0;
  for (const Row& row : rows) total += row->excelData.*weight;
  // Each weight is subtracted in turn until the lot falls below 0. With weights 10, 30 and 60,
  // lots 0 to 9 pick the first row, 10 to 39 the second and the others the third; a lot of 25
  // becomes 15, then -15, and stops at the second. If all weights are 0, the lot is 0 and the last
  // row is picked.
  std::int32_t lot = World::Luck().Range(0, std::max(total, 1));
  std::size_t picked = 0;
  while (picked + 1 < rows.size() && (lot -= rows[picked]->excelData.*weight) >= 0) ++picked;
  return picked;
}

// Each of the three machines has its own group of prizes in the event's values and its own list of
// prizes won. A prize can be won once, so the odds of the others rise as the machine empties.
void CapsuleMachine(Account& account, InPacket& request, OutPacket& answer) {
  CapsuleMachineData& machine = *account.sCapsuleMachineData;
  const std::int32_t number = request.Decode4();
  const auto& events = account.lGMEventDatas->Datas;
  const auto event =
      std::ranges::find(events, _tagGMEVENT_TYPE::EVENTPAGE_CAPSULEMACHINE, [](auto& one) { return one->nType; });
  // Both tests must come before the next lines, which use the event and take the number as an
  // index.
  if (number < 1 || number > 3 || event == events.end()) throw Refusal(notPossible);
  const std::int32_t groups[] = {(*event)->nValue2, (*event)->nValue3, (*event)->nValue4};
  ValueDatas& won = *(number == 1 ? machine.dItemList1 : number == 2 ? machine.dItemList2 : machine.dItemList3);
  std::vector<DataItem_Itemdrop::Row> left;
  for (const auto& row : DataItem_Itemdrop::Instance()->GetResources(groups[number - 1]))
    if (!won.Datas.Has(row->excelData.reward_num)) left.push_back(row);
  if (left.empty()) throw Refusal(notPossible);
  const stDataItem_Itemdrop& prize = left[PickByWeight(left, &stDataItem_Itemdrop::probability)]->excelData;
  // Counted only after the last possible refusal, so a failed request leaves the machine
  // unchanged.
  ++machine.nDailyUseCount;
  ++machine.nTotalUseCount;
  CountUp(won, prize.reward_num);
  answer(machine);
  answer.Encode4(prize.reward_itemidx);
  account.Reward(prize.reward_itemidx, prize.itemcount, answer);
}

// --- A machine with five turns. The first two prizes of a turn are its main ones, and open the next

constexpr std::int32_t machineTurns = 5;
// From the fifth turn on, the fifth list is used however far nFlow has counted: 7 still gives
// dGetItemDatas5. The array holds pointers to lists owned by the machine, so the returned
// reference outlasts it.
ValueDatas& DrawnIn(EventGachaData& machine) {
  const Ptr<ValueDatas> turns[] = {machine.dGetItemDatas1, machine.dGetItemDatas2, machine.dGetItemDatas3,
                                   machine.dGetItemDatas4, machine.dGetItemDatas5};
  return *turns[std::clamp(machine.nFlow, 1, machineTurns) - 1];
}
/// Each as often as it is still there.
std::vector<const stDataItem_event_gacha*> PrizesLeft(EventGachaData& machine) {
  std::vector<const stDataItem_event_gacha*> left;
  for (const auto& [key, row] : DataItem_event_gacha::Instance()->GetResEnumerator()) {
    const stDataItem_event_gacha& prize = row->excelData;
    if (prize.turn_index != std::min(machine.nFlow, machineTurns)) continue;
    // A prize with an amount of 3, drawn once, is entered twice. A plain draw from the list is
    // thus weighted by what is left.
    for (auto drawn = ValueOf(DrawnIn(machine), prize.item_slot); drawn < prize.reward_amount; ++drawn)
      left.push_back(&prize);
  }
  return left;
}
void EventGacha(Account& account, InPacket& request, OutPacket& answer) {
  EventGachaData& machine = *account.sEventGachaData;
  machine.nFlow = std::max(machine.nFlow, 1);  // who was here at midnight hasn't been told that the story begins
  const std::int32_t count = request.Decode4();
  const auto& events = account.lGMEventDatas->Datas;
  const auto event =
      std::ranges::find(events, _tagGMEVENT_TYPE(request.Decode4()), [](auto& one) { return one->nType; });
  auto left = PrizesLeft(machine);
  // The count may not exceed the prizes left, so the list cannot run out during the draws below.
  if (event == events.end() || count < 1 || count > std::ssize(left)) throw Refusal(notPossible);
  const Ptr<InventoryData> cost = account.Take((*event)->nValue3, count);
  ListInventoryDatas things;
  HeroDatas heroes;
  // Two records are kept in step: the counter in the account, which lasts, and the local list,
  // from which only the drawn copy is removed. The entry is used before it is erased, as erasing
  // invalidates the iterator.
  for (std::int32_t draw = 0; draw < count; ++draw) {
    const auto prize = left.begin() + World::Luck().Range(0, static_cast<std::int32_t>(left.size()));
    CountUp(DrawnIn(machine), (*prize)->item_slot);
    account.Give((*prize)->reward_itemidx, (*prize)->reward_count, things, heroes);
    left.erase(prize);
  }
  answer(machine);
  answer(*cost);
  answer(things)(heroes);
}
/// The last turn is filled again once it is empty, and counts on.
void EventGachaNext(Account& account, InPacket& request, OutPacket& answer) {
  request.Decode4();  // the event
  EventGachaData& machine = *account.sEventGachaData;
  const auto left = PrizesLeft(machine);
  // Before the last turn, only slots 1 and 2 must be used up, and whatever else is left in the
  // turn is given up. In the last turn everything must be drawn. If neither holds, the machine is
  // sent back unchanged, without a refusal.
  if (machine.nFlow < machineTurns && std::ranges::none_of(left, [](auto* prize) { return prize->item_slot <= 2; }))
    ++machine.nFlow;
  else if (left.empty()) {
    // Must come before nFlow is raised only in meaning, as DrawnIn gives the fifth list either
    // way.
    DrawnIn(machine).Datas.Clear();
    ++machine.nFlow;
  }
  answer(machine);
}

void EventSelectHero(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<HeroData> hero = account.Hero(request.Decode4());
  // The chosen hero is locked as well as remembered by his serial number.
  hero->Lock = 1;
  account.sCharacterData->EventHeroSN = hero->HSN;
  answer.Encode4(hero->HSN);
}

/// One level with each request, the lowest that is left.
void DravelPassReward(Account& account, InPacket& request, OutPacket& answer) {
  constexpr std::int32_t passExp = 909023, premium = 906300;
  const bool isSpecial = request.Decode4() != 0;
  EventDravelPassData& pass = *account.sEventDravelPassData;
  // A reference to the counter of the chosen track, so that the rest works for both. The two
  // tracks advance separately.
  std::int32_t& received = isSpecial ? pass.nGetSpecialRewardLevel : pass.nGetNormalRewardLevel;
  const auto row = DataItem_event_Pass::Instance()->GetResource(received + 1);
  // The special track needs an entry that has not expired; merely having bought it once is not
  // enough.
  const Ptr<InventoryData> bought = account.Entry(premium);
  const bool isPremium = bought && bought->ExpireTime > Account::Now();
  // The points are compared but not spent, so one amount can open several levels, one request
  // after another. A missing row means that the last level has been received.
  if (!row || account.Amount(passExp) < row->excelData.pass_need_exp || (isSpecial && !isPremium))
    throw Refusal(notPossible);
  ++received;
  const stDataItem_event_Pass& level = row->excelData;
  const std::int32_t itemID = isSpecial ? level.special_reward : level.normal_reward;
  answer(pass);
  answer.Encode4(itemID);
  account.Reward(itemID, isSpecial ? level.special_reward_amount : level.normal_reward_amount, answer);
}

// --- Once in a while

void ItemDraw(Account& account, InPacket&, OutPacket& answer) {
  constexpr std::int32_t wheel = 1, pause = 3600;
  CharacterData& me = *account.sCharacterData;
  // A value of 0 marks a draw not yet used. When none is left, the request is refused.
  const auto step = std::ranges::find_if(me.lItemDrawDatas->Datas, [](const auto& one) { return one->nValue == 0; });
  if (step == me.lItemDrawDatas->Datas.end()) throw Refusal(notPossible);
  std::vector<DataItem_Itemdraw::Row> slots;
  for (const auto& [key, row] : DataItem_Itemdraw::Instance()->GetResEnumerator())
    if (row->excelData.Type == wheel) slots.push_back(row);
  if (slots.empty()) throw Refusal(notPossible);
  // The index refers to the filtered list, so the number stored below counts only the rows of this
  // wheel. It is stored plus 1, since 0 would mean that the draw is still open.
  const std::size_t slot = PickByWeight(slots, &stDataItem_Itemdraw::Probability);
  const auto& prize = slots[slot];
  (*step)->nValue = static_cast<std::int32_t>(slot) + 1;
  // Holds the moment an hour ahead, not the time remaining.
  me.ItemDrawTime = Account::Now() + pause;
  answer(*me.lItemDrawDatas);
  answer.Encode4(me.ItemDrawTime);
  answer.Encode4(prize->excelData.ItemIndex);
  account.Reward(prize->excelData.ItemIndex, prize->excelData.Count, answer);
}

void HappyTime(Account& account, InPacket& request, OutPacket& answer) {
  const std::int32_t number = request.Decode4();
  HappyTimeDatas& taken = *account.sCharacterData->dHappyTimeDatas;
  const auto gift = DataItem_Happytime::Instance()->GetResource(number);
  // The number serves both as the row in the table and as the mark in the player's list, so each
  // gift can be taken once.
  if (!gift || taken.Datas.Has(number)) throw Refusal(notPossible);
  const auto entry = Make<HappyTimeData>();
  entry->Num = number;
  entry->Value = 1;
  taken.Datas.Set(number, entry);

  const stDataItem_Happytime& row = gift->excelData;
  EventCalendar::MailGift(account, row.happytime_reward, row.happytime_reward_count, "For today's event.");

  // Only for display: the gift itself goes by mail, and this record does not enter the inventory.
  InventoryData shown;
  shown.ItemID = row.happytime_reward;
  shown.Amount = row.happytime_reward_count;
  answer(shown)(taken);
}

const Answers eventRewards = {{CI_MiniGame_Result, MiniGameResult},
                              {CI_CapsuleMachine, CapsuleMachine},
                              {CI_EventGacha, EventGacha},
                              {CI_EventGachaNext, EventGachaNext},
                              {CI_EventSelectHero, EventSelectHero},
                              {CI_EventDravelPassReward, DravelPassReward},
                              {CI_ItemDraw, ItemDraw},
                              {CI_HappyTime, HappyTime}};
}  // namespace
