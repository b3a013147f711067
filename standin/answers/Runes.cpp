/*
 * Answers requests to wear, take off, improve, lock and rework runes. A rune lies either in the
 * inventory, wrapped in an InventoryData, or in a slot of a hero; TakeOff and PutOn move the same
 * RuneData between the two, and ThingOf and RuneOf find it there or refuse. The inventory and the
 * hero handlers differ in where they look and in what they send back, and share Upgrade and
 * ChangeOption for the work itself. Silver is taken before a rune changes, and what can be refused
 * is checked before that.
 */
#include <algorithm>

#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_Item_Amplify_SubOp.h"
#include "data/item/DataItem_Item_Convert_SubOp.h"
#include "data/item/DataItem_Item_Upgrade_Cost.h"
#include "data/item/DataItem_Item_Upgrade_Op.h"
#include "data/item/DataItem_Item_Upgrade_SubOp.h"
#include "data/item/DataItem_Item_Upgrade_SubOp_Ban.h"
#include "net/records/Heroes.h"
#include "net/records/RunePrices.h"
#include "net/records/ServerEvents.h"
#include "standin/Answers.h"
#include "standin/world/Luck.h"
#include "standin/world/QuestLedger.h"

namespace {
using namespace PacketProtocol;

Ptr<InventoryData> ThingOf(const Account& account, std::int32_t isn) {
  const Ptr<InventoryData>* thing = account.dInventoryDatas->Datas.Find(isn);
  // Other things have rune data too, but with an ISN of 0.
  if (!thing || (*thing)->sRuneData->ISN == 0) throw Refusal(notPossible);
  return *thing;
}
Ptr<RuneData> RuneOf(const HeroData& hero, std::int32_t slot) {
  const Ptr<RuneData>* rune = hero.dRuneDatas->Datas.Find(slot);
  if (!rune) throw Refusal(notPossible);
  return *rune;
}

// --- Worn

Ptr<InventoryData> TakeOff(Account& account, HeroData& hero, std::int32_t slot) {
  const auto thing = Make<InventoryData>();
  // The rune is fetched before the slot is cleared, which also refuses an empty slot. It returns
  // to the inventory under the ISN that it had all along.
  thing->sRuneData = RuneOf(hero, slot);
  thing->ISN = thing->sRuneData->ISN;
  thing->ItemID = thing->sRuneData->ItemID;
  thing->Amount = 1;
  hero.dRuneDatas->Datas.Remove(slot);
  account.dInventoryDatas->Datas.Set(thing->ISN, thing);
  return thing;
}
// The rune itself tells its slot; the caller has no say in it. A locked rune in that slot refuses
// the exchange before anything has moved.
Ptr<InventoryData> PutOn(Account& account, HeroData& hero, std::int32_t isn) {
  const Ptr<InventoryData> thing = ThingOf(account, isn);
  const Ptr<RuneData> replaced = hero.dRuneDatas->GetData(thing->sRuneData->RuneSlot);  // it is lost
  if (replaced && replaced->RuneLock > 0) throw Refusal(notPossible);
  hero.dRuneDatas->Datas.Set(thing->sRuneData->RuneSlot, thing->sRuneData);
  account.dInventoryDatas->Datas.Remove(isn);
  // No longer in the inventory, but still needed by the callers for their answers.
  return thing;
}

std::int32_t PriceToTakeOff(const Account& account, const RuneData& rune) {
  return RuneRemovalPrice(rune, *account.lGMEventDatas, *account.dInventoryDatas);
}

void RuneEquip(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<HeroData> hero = account.Hero(request.Decode4());
  const Ptr<InventoryData> thing = PutOn(account, *hero, request.Decode4());
  request.Decode4();  // what it is
  request.Decode1();  // in the tutorial
  request.Decode1();  // for an advanced player
  answer(*thing);
  answer(*hero);
  answer.Encode4(0);
}
void RuneUnEquip(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<HeroData> hero = account.Hero(request.Decode4());
  const std::int32_t isn = request.Decode4();
  request.Decode4();  // what it is
  // Stays 0 if the hero does not wear the rune. RuneOf then refuses, and as it is evaluated before
  // Take is called, no silver is lost.
  std::int32_t slot = 0;
  for (const auto& [place, rune] : hero->dRuneDatas->Datas)
    if (rune->ISN == isn) slot = place;
  answer(*account.Take(_tagITEMID::SILVER, PriceToTakeOff(account, *RuneOf(*hero, slot))));
  answer(*TakeOff(account, *hero, slot));
  answer(*hero);
}
void RuneEquipAll(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<HeroData> hero = account.Hero(request.Decode4());
  request.Decode1();  // for an advanced player
  std::array<std::int32_t, runeSlotCount> wanted{};
  request(wanted);
  // Slots count from 1, the list from 0.
  const auto wantedAt = [&](std::int32_t slot) { return wanted[static_cast<std::size_t>(slot - 1)]; };

  // Nothing changes unless all of it can.
  std::vector<std::int32_t> changed;
  std::int32_t price = 0;
  for (std::int32_t slot = 1; slot <= runeSlotCount; ++slot) {
    const Ptr<RuneData> now = hero->dRuneDatas->GetData(slot);
    // An empty slot counts as 0, the same as a wish for no rune, so slots that stay as they are
    // cost nothing.
    if ((now ? now->ISN : 0) == wantedAt(slot)) continue;
    // ThingOf refuses a rune that is not in the inventory, and the comparison one that belongs
    // into another slot.
    if (wantedAt(slot) != 0 && ThingOf(account, wantedAt(slot))->sRuneData->RuneSlot != slot)
      throw Refusal(notPossible);
    // Only runes that come off are charged. Replacing one, filling an empty slot and emptying a
    // third costs the price of the first and the last.
    if (now) price += PriceToTakeOff(account, *now);
    changed.push_back(slot);
  }
  const Ptr<InventoryData> paid = account.Take(_tagITEMID::SILVER, price);

  InventoryDatas taken, worn;
  for (const std::int32_t slot : changed) {
    // Taking off comes first: PutOn would otherwise find the old rune in the slot and lose it, or
    // refuse because it is locked.
    if (hero->dRuneDatas->Datas.Has(slot)) taken.SetData(TakeOff(account, *hero, slot));
    if (wantedAt(slot) != 0) worn.SetData(PutOn(account, *hero, wantedAt(slot)));
  }
  answer(*hero);
  answer(*paid);
  answer(taken)(worn);
  QuestLedger::Count(account, _tagQUESTCATEGORY::RUNE_EQUIP_TOTAL, 0, worn.Datas.Count());
}

// --- Improved. An attempt that fails costs its price all the same

/// One of the numbers from `least` to `most`.
std::int32_t RollBetween(std::int32_t least, std::int32_t most) { return World::Luck().Range(least, most + 1); }

// Refuses the main option, the sub option, options banned for the slot and those that the rune
// already has. The last digit of the main option is dropped for the comparison, so 1234 blocks
// option 1230.
bool CanGetOption(const RuneData& rune, std::int32_t optionID) {
  const auto ban = DataItem_Item_Upgrade_SubOp_Ban::Instance()->GetResource(rune.RuneSlot);
  return optionID != rune.RuneMainOptionID / 10 * 10 && optionID != rune.sRuneSubOptionData->OptionID &&
         (!ban || std::ranges::count(ban->listBanOption, optionID) == 0) &&
         std::ranges::none_of(rune.dRuneOptionDatas->Datas,
                              [&](const auto& had) { return had.second->OptionID == optionID; });
}

/// Another option, or more of one where the rune has as many as its level brings.
void GrowOption(RuneData& rune, std::int32_t optionsOfLevel) {
  auto& options = rune.dRuneOptionDatas->Datas;
  std::vector<std::int32_t> possible;
  for (const auto& [id, row] : DataItem_Item_Upgrade_SubOp::Instance()->GetResEnumerator())
    if (CanGetOption(rune, id)) possible.push_back(id);
  // At level 6 the rune is due two options: with one it gets another, with two one of them grows.
  const bool isNew = options.Count() < optionsOfLevel;
  // No option is left to add, so the level rises without one.
  if (isNew && possible.empty()) return;
  // The only caller asks for at least one option, so a rune that gets no new one has one to pick
  // from.
  const Ptr<RuneOptionData> option =
      isNew ? Make<RuneOptionData>() : options.At(RollBetween(0, options.Count() - 1)).second;
  if (isNew) {
    // Counted before the option is added: the first one gets slot 1.
    option->OptionSlot = options.Count() + 1;
    option->OptionID = possible[World::Luck().Next() % possible.size()];
    options.Set(option->OptionSlot, option);
  }
  // The last digit of the main option picks the column of the table, held within 1 and 6: 0 reads
  // column 1 and 8 reads column 6.
  const std::int32_t star = std::clamp(rune.RuneMainOptionID % 10, 1, 6);
  if (const auto row = DataItem_Item_Upgrade_SubOp::Instance()->GetResource(option->OptionID))
    option->Param += RollBetween(row->excelData.substat_min_star[star], row->excelData.substat_max_star[star]);
}

/// True: the rune has risen.
bool Upgrade(Account& account, RuneData& rune, Ptr<InventoryData>& price) {
  constexpr std::int32_t levelsPerOption = 3;
  if (rune.RuneLevel >= highestRuneLevel) throw Refusal(notPossible);
  // Taken before the roll and handed out through price, so the callers can send it after a failure
  // too.
  price = account.Take(_tagITEMID::SILVER, RuneUpgradePrice(rune));
  const auto step = DataItem_Item_Upgrade_Cost::Instance()->GetResource(rune.RuneLevel + 1);
  // The roll includes both ends, so a probability of 30 succeeds with 1 to 30. A level without a
  // row succeeds for certain.
  const bool isLucky = !step || RollBetween(1, 100) <= step->excelData.powerup_probability;
  // If runesRise is set it decides instead of the roll, in either direction.
  if (!account.runesRise.value_or(isLucky)) return false;
  ++rune.RuneLevel;
  // The main value is replaced by that of the new level and not added to.
  if (const auto values = DataItem_Item_Upgrade_Op::Instance()->GetResource(rune.RuneMainOptionID))
    rune.RuneMainOptionParam = values->listLevel[rune.RuneLevel];
  // Level 3 asks for one option, level 6 for two, level 9 for three. The highest level brings
  // none, even if it divides by three.
  if (rune.RuneLevel % levelsPerOption == 0 && rune.RuneLevel < highestRuneLevel)
    GrowOption(rune, rune.RuneLevel / levelsPerOption);
  rune.RuneRarity = rune.dRuneOptionDatas->Datas.Count();
  return true;
}

void HeroRuneUpgrade(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<HeroData> hero = account.Hero(request.Decode4());
  const std::int32_t slot = request.Decode4();
  Ptr<InventoryData> price;
  // Upgrade has to run before price is written, as it is null until then.
  answer.Encode4(Upgrade(account, *RuneOf(*hero, slot), price));
  answer.Encode4(slot);
  answer(*price);
  answer(*hero);
}
void InventoryRuneUpgrade(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<InventoryData> thing = ThingOf(account, request.Decode4());
  Ptr<InventoryData> price;
  answer.Encode4(Upgrade(account, *thing->sRuneData, price));
  answer(*price);
  answer(*thing);
}

void HeroRuneLock(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<HeroData> hero = account.Hero(request.Decode4());
  const std::int32_t slot = request.Decode4();
  // Flips between 0 and 1, so the same request locks and unlocks.
  RuneOf(*hero, slot)->RuneLock ^= 1;
  answer(*hero);
  answer.Encode4(slot);
}
void InventoryRuneLock(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<InventoryData> thing = ThingOf(account, request.Decode4());
  thing->sRuneData->RuneLock ^= 1;
  answer(*thing);
}

/// What a scroll gives, within the range that its table tells; more than `beyond` where the range allows.
template <class Table>
std::int32_t RollForScroll(const stDataItem_Item& scroll, std::int32_t beyond) {
  const std::int32_t optionID = scroll.system_efx_param[1], level = scroll.system_efx_param[2];
  const std::int32_t most = Table::Instance()->GetSubOpStatMax(optionID, level);
  // Checked before the row is read and long before the scroll or silver is taken.
  if (most < 1) throw Refusal(notPossible);
  // The table holds the minimum in hundredths, and the division drops the rest: 1250 becomes 12.
  const std::int32_t least = Table::Instance()->GetResource(optionID)->listSubStatMin[level - 1] / 100;
  // With a range of 5 to 10 and 7 reached, the roll is from 8 to 10. At 10 already, 11 is cut back
  // to 10, so the scroll is used up without a gain.
  return RollBetween(std::min(std::max(least, beyond + 1), most), most);
}

/// Writes what it took. An option's value includes what amplifying has added.
void ChangeOption(Account& account, RuneData& rune, InPacket& request, OutPacket& answer, bool isConverted) {
  const std::int32_t scrollID = request.Decode4(), slot = request.Decode4();
  const Ptr<RuneOptionData> option = rune.dRuneOptionDatas->GetData(slot);
  const auto row = DataItem_Item::Instance()->GetResource(scrollID);
  if (!option || !row || account.Amount(scrollID) < 1) throw Refusal(notPossible);
  const stDataItem_Item& scroll = row->excelData;
  // Rolled before anything is paid, because the roll may still refuse. Converting starts from 0,
  // while amplifying has to beat what the option already gained.
  const std::int32_t value = isConverted ? RollForScroll<DataItem_Item_Convert_SubOp>(scroll, 0)
                                         : RollForScroll<DataItem_Item_Amplify_SubOp>(scroll, option->AmplifyValue);
  answer(*account.Take(_tagITEMID::SILVER, RuneWorkPrice(rune, scroll)));
  answer(*account.Take(scrollID, 1));
  if (isConverted) {
    // Converting gives the option another ID and value and forgets its amplification, which
    // belonged to the old value.
    rune.RuneConvertSlot = slot;
    option->OptionID = scroll.system_efx_param[1];
    option->Param = value;
    option->AmplifyValue = 0;
  } else {
    // Only the difference is added, as the old gain is already inside Param: 20 with a gain of 5
    // and a roll of 8 becomes 23, with 8 as the new gain.
    option->Param += value - option->AmplifyValue;
    option->AmplifyValue = value;
  }
}

void ChangeThing(Account& account, InPacket& request, OutPacket& answer, bool isConverted) {
  const Ptr<InventoryData> thing = ThingOf(account, request.Decode4());
  ChangeOption(account, *thing->sRuneData, request, answer, isConverted);
  // Written after ChangeOption, which puts the silver and the scroll in front and leaves the rune
  // changed.
  answer(*thing);
}
void ChangeWorn(Account& account, InPacket& request, OutPacket& answer, bool isConverted) {
  const Ptr<HeroData> hero = account.Hero(request.Decode4());
  const std::int32_t slot = request.Decode4();
  // The slot goes out before the costs that ChangeOption writes, so this order is part of the
  // answer's layout.
  answer.Encode4(slot);
  ChangeOption(account, *RuneOf(*hero, slot), request, answer, isConverted);
  answer(*hero);
}
void InventoryRuneAmplify(Account& account, InPacket& request, OutPacket& answer) {
  ChangeThing(account, request, answer, false);
}
void InventoryRuneConvert(Account& account, InPacket& request, OutPacket& answer) {
  ChangeThing(account, request, answer, true);
}
void HeroRuneAmplify(Account& account, InPacket& request, OutPacket& answer) {
  ChangeWorn(account, request, answer, false);
}
void HeroRuneConvert(Account& account, InPacket& request, OutPacket& answer) {
  ChangeWorn(account, request, answer, true);
}

const Answers runes = {{CI_RuneEquip, RuneEquip},
                       {CI_RuneUnEquip, RuneUnEquip},
                       {CI_RuneEquipAll, RuneEquipAll},
                       {CI_HeroRuneUpgrade, HeroRuneUpgrade},
                       {CI_InventoryRuneUpgrade, InventoryRuneUpgrade},
                       {CI_HeroRuneLock, HeroRuneLock},
                       {CI_InventoryRuneLock, InventoryRuneLock},
                       {CI_InventoryRuneAmplify, InventoryRuneAmplify},
                       {CI_InventoryRuneConvert, InventoryRuneConvert},
                       {CI_HeroRuneAmplify, HeroRuneAmplify},
                       {CI_HeroRuneConvert, HeroRuneConvert}};
}  // namespace
