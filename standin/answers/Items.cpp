/*
 * Answers the requests about things in the player's bag: using, selling, composing and splitting
 * them, and looking at them. A handler reads its fields from the request in the order they were
 * sent, changes the account and writes the results into the answer. Using a thing takes it out of
 * the bag first; then Bring picks a function by the effect in the item's row, and that function
 * works on one Use record that joins account, request, answer and gains. A Refusal thrown out of
 * Bring makes ItemUse put the bag back as it was.
 */
#include <algorithm>

#include "data/general/DataMain_Config.h"
#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_Itemdrop.h"
#include "data/item/DataItem_package.h"
#include "data/item/ItemEffect.h"
#include "data/quest/DataQuest_Promotion_Mission.h"
#include "net/records/Account.h"
#include "net/records/HeroBook.h"
#include "net/records/HeroStats.h"
#include "net/records/Heroes.h"
#include "net/records/Quests.h"
#include "net/records/Rifts.h"
#include "net/records/ServerEvents.h"
#include "standin/Answers.h"
#include "standin/answers/results/Spoils.h"
#include "standin/world/EventCalendar.h"
#include "standin/world/FriendWorld.h"
#include "standin/world/QuestLedger.h"

namespace {
using namespace PacketProtocol;

// Refuses the request for an id without a row, so callers can use the result without a null check.
DataItem_Item::Row RowOf(std::int32_t itemID) {
  auto row = DataItem_Item::Instance()->GetResource(itemID);
  if (!row) throw Refusal(notPossible);
  return row;
}
/// Runes have a serial number each, stacks are found by what they are.
Ptr<InventoryData> TakeThing(Account& account, const InventoryData& thing) {
  // A serial that isn't in the bag and an entry whose rune serial is 0 both go to Take, which
  // works by item id and amount.
  const Ptr<InventoryData>* held = account.dInventoryDatas->Datas.Find(thing.ISN);
  if (!held || (*held)->sRuneData->ISN == 0) return account.Take(thing.ItemID, thing.Amount);
  // The pointer is copied because Remove changes the map that held points into. The lock is tested
  // before the removal, so a locked rune stays where it is.
  const Ptr<InventoryData> rune = *held;
  if (rune->sRuneData->RuneLock > 0) throw Refusal(notPossible);
  account.dInventoryDatas->Datas.Remove(thing.ISN);
  return rune;
}

// --- What using a thing brings. `value` are the two numbers of its row

struct Use {
  // The references point at locals of ItemUse, so a Use must not outlive that call. The two lists
  // start empty and gather what Give brings until a function writes them to the answer.
  Account& account;
  const stDataItem_Item& item;
  const InventoryData& thing;
  InPacket& request;
  OutPacket& answer;
  Ptr<ListInventoryDatas> things = Make<ListInventoryDatas>();
  Ptr<HeroDatas> heroes = Make<HeroDatas>();

  std::int32_t Value(int number) const { return item.system_efx_param[number]; }
  void Give(std::int32_t itemID, std::int32_t amount) { account.Give(itemID, amount, *things, *heroes); }
};

// A package is the group of rows whose Type equals Value(1), so the whole table is scanned. Counts
// are multiplied by the amount used: 3 packages with a row of Count 5 bring 15 of its item.
void OpenPackage(Use& use) {
  for (const auto& [key, row] : DataItem_package::Instance()->GetResEnumerator())
    if (row->excelData.Type == use.Value(1))
      use.Give(row->excelData.ItemIndex, row->excelData.Count * use.thing.Amount);
  use.answer(*use.things);
  use.answer(*use.heroes);
}
// Draws once for each thing used but gathers the gains in the same two lists, so 10 things still
// give one answer.
void Draw(Use& use) {
  for (std::int32_t i = 0; i < use.thing.Amount; ++i) Spoils::Draw(use.account, use.Value(1), *use.things, *use.heroes);
  use.answer(*use.things);
  use.answer(*use.heroes);
}
void Choose(Use& use) {
  // The player's choice follows the thing in the request. Together with Value(1) it is the key of
  // the drop row, and an unknown pair is refused.
  const auto row = DataItem_Itemdrop::Instance()->GetResource(use.request.Decode4(), use.Value(1));
  if (!row) throw Refusal(notPossible);
  use.Give(row->excelData.reward_itemidx, row->excelData.itemcount);
  // One thing is sent in any case, so a choice that brought only heroes has an empty record ahead
  // of them.
  use.answer(use.things->Datas.empty() ? *Make<InventoryData>() : *use.things->Datas[0])(*use.heroes);
}
void Craft(Use& use) {
  // Value(2) things make one product, and at least one is made: 30 used at 10 each make 3. The
  // inner max keeps a Value(2) of 0 from dividing by zero.
  use.Give(use.Value(1), std::max(1, use.thing.Amount / std::max(1, use.Value(2))));
  // The answer has two shapes: a made thing goes alone, otherwise an empty record goes before the
  // heroes.
  if (!use.things->Datas.empty()) {
    use.answer(*use.things->Datas[0]);
    return;
  }
  use.answer(*Make<InventoryData>());
  use.answer(*use.heroes);
}
void OpenRift(Use& use) {
  constexpr std::int32_t duration = 3600;
  RiftDungeonData rift;
  rift.RID = use.account.NewSerial();
  rift.FinderCSN = Account::character;
  rift.FinderName = use.account.sCharacterData->Name;
  rift.AreaIndex = use.Value(1);
  rift.RunoutTime = Account::Now() + duration;
  // The account gets its own copy of the local record, and the same values are then sent. A rift
  // opened at 1000 has a RunoutTime of 4600.
  use.account.lRiftDungeonDatas->Datas.push_back(Make<RiftDungeonData>(rift));
  use.answer(rift);
}
void Rename(Use& use) {
  const std::string name = use.request.DecodeStr();
  // This has to come before the name is changed, as ItemUse puts back the bag but not the name.
  World::RefuseTakenName(use.account, name);
  use.account.sCharacterData->Name = name;
  use.answer.EncodeStr(use.account.sCharacterData->Name);
  QuestLedger::Count(use.account, _tagQUESTCATEGORY::CHANGE_NAME);
}
void Promote(Use& use) {
  constexpr std::int32_t ofFiveStars = 501;
  const Ptr<HeroData> hero = use.account.Hero(use.request.Decode4());
  // The larger grade wins, so a hero of grade 6 isn't lowered by a Value(1) of 5. The hero book is
  // updated afterwards to get the new grade.
  hero->StarGrade = std::max(hero->StarGrade, use.Value(1));
  use.account.dHeroBookDatas->UpdateHeroBookData(*hero);
  QuestLedger::Count(use.account, _tagQUESTCATEGORY::HERO_GRADEUP_TOTAL);
  PromotionMissionDatas missions;
  // Without this row the promotion still counts, and an empty list of missions is sent.
  if (const auto row = DataQuest_Promotion_Mission::Instance()->GetResource(ofFiveStars)) {
    const auto mission = Make<PromotionMissionData>();
    mission->MissionID = ofFiveStars;
    mission->HSN = hero->HSN;
    mission->HeroID = hero->HeroID;
    mission->ExpireTime = Account::Now() + row->excelData.Mission_Expire_Time;
    EventCalendar::BeginNextDay(use.account, *mission);
    missions.Datas.push_back(mission);
    use.account.lPromotionMissionData->Datas.push_back(mission);
  }
  use.answer (*hero)(missions);
}
/// One of each of the chosen set, as good as they come.
void ChooseRunes(Use& use) {
  const std::int32_t set = use.request.Decode4();
  // Rows of the same slot share one key, so a single id is left for each slot and one rune is
  // given for it.
  OrderedMap<std::int32_t, std::int32_t> best;  // by place
  for (const auto& [id, row] : DataItem_Item::Instance()->GetResEnumerator()) {
    const stDataItem_Item& rune = row->excelData;
    if (rune.type == static_cast<std::int32_t>(_tagITEMTYPE::RUNE) && rune.setIndex == set && rune.equipSlot > 0)
      best.Set(rune.equipSlot, id);
  }
  InventoryDatas runes;
  for (const auto& [slot, id] : best) {
    const Ptr<InventoryData> rune = use.account.GiveRune(id);
    runes.Datas.Set(rune->ISN, rune);
  }
  use.answer(runes);
}
void ChooseScrolls(Use& use, std::string_view kind) {
  const std::int32_t set = use.request.Decode4();
  // A row must match in effect name, in the chosen set and in the parameter at index 2. Each match
  // is given in the amount used, so 2 things and 6 matching rows bring 2 of each of the 6.
  for (const auto& [id, row] : DataItem_Item::Instance()->GetResEnumerator())
    if (row->excelData.system_efx == kind && row->excelData.setIndex == set &&
        row->excelData.system_efx_param[2] == use.Value(2))
      use.Give(id, use.thing.Amount);
  use.answer(*use.things);
}

// The effect's number is already in the answer, so a branch has to write just the fields that
// follow it. An effect without a branch is refused, which returns the thing to the bag.
void Bring(Use& use, _tagSYSTEMEFFECT effect) {
  using enum _tagSYSTEMEFFECT;
  switch (effect) {
    // Here Value(2) is the item and Value(1) the amount for one thing: at 100 each, 3 used bring
    // 300.
    case Cash_resource: use.answer(*use.account.Give(use.Value(2), use.Value(1) * use.thing.Amount)); return;
    case Cash_package: return OpenPackage(use);
    case Cash_select:
    case Cash_select_hero:
    case Cash_exist_select_hero: return Choose(use);
    case Cash_hero:
      use.Give(use.thing.ItemID, use.thing.Amount);
      use.answer(*use.heroes);
      return;
    case Cash_exist_random_hero:
    case Cash_random_get:
    case Cash_exclusion_random_get: return Draw(use);
    case Cash_craft: return Craft(use);
    case Cash_rift_open: return OpenRift(use);
    case Cash_name_change: return Rename(use);
    case Cash_straight_promotion: return Promote(use);
    case Cash_rune_set_select: return ChooseRunes(use);
    case Cash_Amplify_set_select: return ChooseScrolls(use, "Cash_rune_amplify");
    case Cash_Convert_set_select: return ChooseScrolls(use, "Cash_rune_convert");
    default: throw Refusal(notPossible);
  }
}

/// A thing that can't be used stays in the bag. So does a jewel box until its event runs again, as no other time pays
/// for the jewel.
void ItemUse(Account& account, InPacket& request, OutPacket& answer) {
  constexpr std::int32_t jewelBox = 909009;
  InventoryData thing;
  // Reads the thing alone. What is left in the request, such as a choice or a name, is read later
  // by the effect's function.
  request(thing);
  if (thing.ItemID == jewelBox &&
      !EventCalendar::Running(account, _tagGMEVENT_TYPE::EVENTPAGE_KNIGHT_OF_THE_ROUND_TABLE))
    throw Refusal(notPossible);
  const auto row = RowOf(thing.ItemID);
  const _tagSYSTEMEFFECT effect = ItemEffectOf(row->excelData.system_efx);
  answer.Encode4(static_cast<std::int32_t>(effect));
  // Nothing has been taken yet, so the thing stays and the answer is the effect's number alone.
  if (effect == _tagSYSTEMEFFECT::none) return;
  // The map holds pointers, so a plain copy would share its entries with the bag and change along
  // with them. The copy must be made before TakeThing.
  const Ptr<InventoryDatas> before = Wire::DeepCopy(*account.dInventoryDatas);
  answer(*TakeThing(account, thing));
  Use use{account, row->excelData, thing, request, answer};
  try {
    Bring(use, effect);
  } catch (...) {
    // Only the bag is restored here, so a function under Bring should refuse before it changes
    // other records.
    account.dInventoryDatas->Datas = before->Datas;
    throw;
  }
}

// --- Sold

std::int32_t PriceOf(const InventoryData& thing) { return RowOf(thing.ItemID)->excelData.refundPrice * thing.Amount; }

void ItemSell(Account& account, InPacket& request, OutPacket& answer) {
  InventoryData thing;
  request(thing);
  // Taking comes first: if TakeThing refuses, as it does for a locked rune, no silver is paid.
  answer(*TakeThing(account, thing));
  answer(*account.Give(_tagITEMID::SILVER, PriceOf(thing)));
}
void ItemSellAll(Account& account, InPacket& request, OutPacket& answer) {
  InventoryDatas things, sold;
  request(things);
  // Prices are added up and paid with one Give, so silver is told once: 2 things at 50 and 1 at 30
  // pay 130.
  std::int32_t price = 0;
  for (const auto& [isn, thing] : things.Datas) {
    sold.Datas.Set(isn, TakeThing(account, *thing));
    price += PriceOf(*thing);
  }
  answer(sold)(*account.Give(_tagITEMID::SILVER, price));
}

// --- Materials: their numbers rise by ten with their tier. Ratios and prices are the tuning's

constexpr std::int32_t nextMaterial = 10;

std::int32_t TierOf(std::int32_t itemID) { return RowOf(itemID)->excelData.system_efx_param[2]; }
// Keys share a prefix: ratio_shard is read as c_awake_material_ratio_shard.
std::int32_t MaterialTuning(const std::string& key) { return DataMain_Config::GetConfigInt("c_awake_material_" + key); }

void Exchange(Account& account, OutPacket& answer, std::int32_t price, std::int32_t itemID, std::int32_t used,
              std::int32_t productID, std::int32_t made) {
  // Called only for its refusal when the product has no row. Both checks stand before the first
  // Take, so a refusal by them leaves the account as it was.
  RowOf(productID);
  if (made < 1 || account.Amount(itemID) < used) throw Refusal(notPossible);
  answer(*account.Take(_tagITEMID::SILVER, price));
  answer(*account.Take(itemID, used));
  answer(*account.Give(productID, made));
}
void ItemCompose(Account& account, InPacket& request, OutPacket& answer) {
  const std::int32_t itemID = request.Decode4(), amount = request.Decode4();
  const std::string tier = TierOf(itemID) == 1 ? "shard" : "fragment";
  // Integer division, with max guarding against a ratio of 0. At a ratio of 10, 30 things make 3,
  // while 9 make 0, which Exchange refuses.
  const std::int32_t made = amount / std::max(MaterialTuning("ratio_" + tier), 1);
  Exchange(account, answer, made * MaterialTuning("mixprice_" + tier), itemID, amount, itemID + nextMaterial, made);
}
void ItemDeCompose(Account& account, InPacket& request, OutPacket& answer) {
  const std::int32_t itemID = request.Decode4(), count = request.Decode4();
  // Tier 3 uses the essence tuning and any other tier the shard tuning. The product's id is ten
  // lower, and at a ratio of 5, 4 things make 20 of it.
  const bool isEssence = TierOf(itemID) == 3;
  const std::int32_t ratio =
      MaterialTuning(isEssence ? "divideratio_essense_to_shard" : "divideratio_shard_to_fragment");
  const std::int32_t price = MaterialTuning(isEssence ? "divideprice_essense" : "divideprice_shard");
  Exchange(account, answer, count * price, itemID, count, itemID - nextMaterial, count * ratio);
}

// --- Looked at

/// Whoever is asked about has the runes that the player has.
void InventoryDataInfo(Account& account, InPacket& request, OutPacket& answer) {
  request.Decode4();  // the owner
  const Ptr<InventoryData>* thing = account.dInventoryDatas->Datas.Find(request.Decode4());
  if (!thing) throw Refusal(notPossible);
  answer(**thing);
}

void HeroSelectScore(Account&, InPacket& request, OutPacket& answer) {
  InventoryData ticket;
  request(ticket);
  HeroSelectScoreDatas scores;
  // The ticket's parameter at index 1 names a group of drop rows. A row leads to an item, whose
  // own parameter at index 1 is the hero's id.
  for (const auto& row :
       DataItem_Itemdrop::Instance()->GetResources(RowOf(ticket.ItemID)->excelData.system_efx_param[1])) {
    const auto score = Make<HeroSelectScoreData>();
    score->HeroID = RowOf(row->excelData.reward_itemidx)->excelData.system_efx_param[1];
    // Integer division drops the fraction: a reward_num of 8 gives 12.
    score->Count = 100 / row->excelData.reward_num;
    scores.Datas.Set(score->HeroID, score);
  }
  answer(ticket)(scores);
}

// The handlers are local to this file, so this table is what makes them reachable. A new one needs
// an entry here.
const Answers items = {{CI_ItemUse, ItemUse},
                       {CI_ItemSell, ItemSell},
                       {CI_ItemSellAll, ItemSellAll},
                       {CI_ItemCompose, ItemCompose},
                       {CI_ItemDeCompose, ItemDeCompose},
                       {CI_InventoryDataInfo, InventoryDataInfo},
                       {CI_HeroSelectScore, HeroSelectScore}};
}  // namespace
