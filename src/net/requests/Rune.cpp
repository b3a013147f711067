/*
 * Sends the requests that equip, upgrade, lock, amplify and convert runes, and applies their
 * answers. Apart from equipping, they come in pairs: a worn rune is addressed by hero and slot,
 * one in the inventory by its ISN. A handler reads the result and then the records in wire order,
 * changes the session, and after that raises events and counts quests, so that listeners find the
 * new state. Equipping also sends the server the counters for what is worn, which RuneEquipValues
 * works out.
 */
#include "net/requests/Rune.h"

#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_Item_SetData.h"
#include "data/quest/DataQuest_Achievement.h"
#include "engine/device/Sound.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/requests/Holdings.h"
#include "net/requests/QuestCount.h"
#include "net/requests/Requests.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"

using namespace Net;
using namespace PacketProtocol;
using NetworkModule::UserData;
using enum _tagQUESTCATEGORY;

void Net::SendPacket_RuneEquip(std::int32_t nHSN, std::int32_t nISN, std::int32_t nItemID, std::uint8_t byTutorial,
                               std::uint8_t byHighRune) {
  // The types of the parameters decide the layout: three numbers of four bytes, then two single
  // bytes. Another type would change the packet.
  Send(CI_RuneEquip, nHSN, nISN, nItemID, byTutorial, byHighRune);
}
void Net::SendPacket_RuneUnEquip(std::int32_t nHSN, std::int32_t nISN, std::int32_t nItemID) {
  Send(CI_RuneUnEquip, nHSN, nISN, nItemID);
}
void Net::SendPacket_RuneEquip_All(std::int32_t nHSN, const std::array<std::int32_t, 6>& aRuneSlotSN,
                                   std::uint8_t byHighRune) {
  // byHighRune goes before the slots on the wire, though it is the last parameter.
  Send(CI_RuneEquipAll, nHSN, byHighRune, aRuneSlotSN);
}
bool Net::SendPacket_HeroRuneUpgrade(std::int32_t nHSN, std::int32_t nRuneSlot) {
  // The result is passed on so that a caller knows when no answer is to be expected.
  return Send(CI_HeroRuneUpgrade, nHSN, nRuneSlot);
}
void Net::SendPacket_HeroRuneLock(std::int32_t nHSN, std::int32_t nRuneSlot) { Send(CI_HeroRuneLock, nHSN, nRuneSlot); }
void Net::SendPacket_HeroRuneAmplify(std::int32_t nHSN, std::int32_t nRuneSlot, std::int32_t nJewelItemID,
                                     std::int32_t nSubOpSlot) {
  Send(CI_HeroRuneAmplify, nHSN, nRuneSlot, nJewelItemID, nSubOpSlot);
}
void Net::SendPacket_HeroRuneConvert(std::int32_t nHSN, std::int32_t nRuneSlot, std::int32_t nJewelItemID,
                                     std::int32_t nSubOpSlot) {
  Send(CI_HeroRuneConvert, nHSN, nRuneSlot, nJewelItemID, nSubOpSlot);
}
bool Net::SendPacket_InventoryRuneUpgrade(std::int32_t nISN) { return Send(CI_InventoryRuneUpgrade, nISN); }
void Net::SendPacket_InventoryRuneLock(std::int32_t nISN) { Send(CI_InventoryRuneLock, nISN); }
void Net::SendPacket_InventoryRuneAmplify(std::int32_t nRuneISN, std::int32_t nJewelItemID, std::int32_t nSubOpSlot) {
  Send(CI_InventoryRuneAmplify, nRuneISN, nJewelItemID, nSubOpSlot);
}
void Net::SendPacket_InventoryRuneConvert(std::int32_t nRuneISN, std::int32_t nJewelItemID, std::int32_t nSubOpSlot) {
  Send(CI_InventoryRuneConvert, nRuneISN, nJewelItemID, nSubOpSlot);
}

// --- Quests for what is worn

namespace {
/// The counter of each open quest that this many are enough for.
void AddReached(QuestValueDatas& values, _tagQUESTCATEGORY category, std::int32_t value0, std::int32_t count) {
  // Gives the quests that ask for this category and value; the loop keeps those that are reached
  // and not yet done.
  const Ptr<QuestDatas> quests = CheckQuestValueData(category, value0, 0, 0, 0);
  for (const auto& [index, open] : quests->Datas) {
    const auto quest = DataQuest_Achievement::Instance()->GetResource(index);
    // With a count of 4, open quests that require 2 or 4 each get a counter of 4, while one that
    // requires 6 gets none.
    if (!quest || quest->excelData.require > count || UserData::dOnceQuestDatas->GetData(index)) continue;
    const auto value = Make<QuestValueData>(GetQuestValueKey(quest));
    value->Count = count;
    values.SetData(value);
  }
}

// Counts the sets of all heroes, in total and by set. Two heroes with set 5 and one with set 7
// give a total of 3, and 2 and 1 by set.
void AddSets(QuestValueDatas& values) {
  std::int32_t total = 0;
  OrderedMap<std::int32_t, std::int32_t> bySet;
  for (const auto& [hsn, hero] : UserData::dHeroDatas->Datas)
    for (const auto& set : hero->listRuneSet) {
      const std::int32_t index = set->excelData.set_index;
      // None when the set is met for the first time.
      const std::int32_t* before = bySet.Find(index);
      bySet.Set(index, (before ? *before : 0) + 1);
      ++total;
    }
  AddReached(values, RUNE_SET_EQUIP, 0, total);
  for (const auto& [index, count] : bySet) AddReached(values, RUNE_SET_EQUIP_SETID, index, count);
}

void AddStars(QuestValueDatas& values, const HeroData& hero) {
  // Rises by one with each category, so the list below must stay in the order of the stars.
  std::int32_t stars = 3;
  for (const _tagQUESTCATEGORY category :
       {RUNE_EQUIP_STARGRADE3, RUNE_EQUIP_STARGRADE4, RUNE_EQUIP_STARGRADE5, RUNE_EQUIP_STARGRADE6}) {
    // Better runes count for the lower grades too: runes with 3, 5 and 6 stars give 3, 2, 2 and 1.
    std::int32_t count = 0;  // of runes that have as many
    for (const auto& [slot, rune] : hero.dRuneDatas->Datas)
      if (rune->ISN >= 1 && rune->itemBaseData && rune->itemBaseData->excelData.star >= stars) ++count;
    AddReached(values, category, 0, count);
    ++stars;
  }
}
}  // namespace

// Sets are taken from all heroes in the session, stars only from this hero. The hero must
// therefore be stored before the call, or its new sets are missing.
QuestValueDatas Net::RuneEquipValues(const HeroData& hero) {
  QuestValueDatas values;
  AddSets(values);
  AddStars(values, hero);
  return values;
}
void Net::UpdateRuneEquipQuest(const HeroData& hero) {
  const QuestValueDatas values = RuneEquipValues(hero);
  // Without a reached quest there is nothing to send. Goes in turn because this report must not be
  // dropped.
  if (values.Datas.Count() > 0) SendPacketInTurn(Request(CI_SendQuestData, values));
}

namespace {
/// None for an empty slot.
Ptr<RuneData> RuneOf(const HeroData& hero, std::int32_t slot) { return hero.dRuneDatas->GetData(slot); }
// Expects the rune as the answer brought it: the sound tells the new state, not the one before.
void PlayLock(const RuneData& rune) { Sound::Play(rune.RuneLock < 1 ? "FE_heroM_unlock" : "FE_heroM_lock"); }

// --- Worn

void OnResponse_RuneEquip(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  // The rune leaves the inventory, then the hero arrives who wears it. The entry that Spend
  // returns still tells the ISN and slot for the events below.
  const Ptr<InventoryData> rune = Spend(iPacket);
  const Ptr<HeroData> hero = StoreHero(iPacket);
  // Read to keep to the wire order; the value isn't used.
  iPacket.Decode4();
  Raise(&UtilEventManager::hitCheckHero, hero->HSN);
  Raise(&UtilEventManager::hitCheckInven, rune->ISN, {rune->sRuneData->RuneSlot});
  Answered(IC_RuneEquip, rune->ISN);
  CountQuest(RUNE_EQUIP_TOTAL);
  AddRuneQuestValueData(*hero);
  // Needs the hero that StoreHero has put into the session above.
  UpdateRuneEquipQuest(*hero);
  Screens::CheckSceneClose("KxGamePopup_Rune_ItemInfo", true);
}

void OnResponse_RuneUnEquip(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  // Two inventory entries follow each other: the first is spent, the second is the rune that comes
  // back. Taking a rune off counts for no quest.
  Spend(iPacket);
  const Ptr<InventoryData> rune = StoreThing(iPacket);
  const Ptr<HeroData> hero = StoreHero(iPacket);
  Sound::Play("RUNE_remove");
  Raise(&UtilEventManager::hitCheckHero, hero->HSN);
  Raise(&UtilEventManager::hitCheckInven, rune->ISN);
  Answered(IC_RuneUnEquip);
}

void OnResponse_RuneEquipAll(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  const Ptr<HeroData> hero = StoreHero(iPacket);
  Spend(iPacket);
  // Both lists have the same form, so only their order tells them apart; declarators are
  // initialised from left to right, hence `taken` is read first.
  const Ptr<InventoryDatas> taken = Read<InventoryDatas>(iPacket), worn = Read<InventoryDatas>(iPacket);
  // Runes that were taken off go back to the inventory, those put on leave it.
  UserData::dInventoryDatas->SetDatas(*taken);
  UserData::dInventoryDatas->UseDatas(*worn);
  Sound::Play("FE_heroM_slot_extend");
  Raise(&UtilEventManager::hitCheckHero, hero->HSN);
  Raise(&UtilEventManager::hitCheckInven);
  Answered(IC_RuneEquipAll);
  // Once for each rune put on: four new runes count as 4.
  CountQuest(RUNE_EQUIP_TOTAL, 0, worn->Datas.Count());
  AddRuneQuestValueData(*hero);
  UpdateRuneEquipQuest(*hero);
}

// --- Upgraded. Whoever upgrades again and again waits for the event of refusals too

std::int32_t ReadUpgradeResult(InPacket& iPacket) {
  // ReadResult isn't used here because the event has to be raised for a refusal, too, before the
  // message is shown.
  const std::int32_t result = iPacket.Decode4();
  if (result == 0) return 0;
  // The event's number is the refusal code here, but hasRisen once an attempt was made.
  Raise(&UtilEventManager::hitCheckRuneUpgrade, result);
  Dialogs::ShowMessage(result);
  return result;
}

void CountUpgrade(const Ptr<RuneData>& rune, bool hasRisen) {
  CountQuest(RUNE_UPGRADE_TOTAL);
  // A failed attempt counts twice, in the total and among the failures.
  if (!hasRisen) CountQuest(RUNE_UPGRADE_FAIL);
  // An empty slot gives no rune. Quests can ask for the level and the set, which go in as the
  // first two values.
  if (rune && rune->itemBaseData)
    AddQuestValueData(RUNE_UPGRADE_LEVEL, rune->RuneLevel, rune->itemBaseData->excelData.setIndex, 0, 1, 0);
}

void OnResponse_HeroRuneUpgrade(InPacket& iPacket) {
  if (ReadUpgradeResult(iPacket) != 0) return;
  // Initialised in the order written, which is the order on the wire; swapping the two names would
  // swap their values.
  const std::int32_t hasRisen = iPacket.Decode4(), slot = iPacket.Decode4();
  Spend(iPacket);
  // Read and not stored at once, for whether it is stored depends on hasRisen. It has to be read
  // in either case.
  const Ptr<HeroData> hero = Read<HeroData>(iPacket);
  // After a failure the session keeps its own hero, but the events below still get the rune from
  // the answer's record.
  if (hasRisen == 1) UserData::dHeroDatas->SetData(hero, true);
  const Ptr<RuneData> rune = RuneOf(*hero, slot);
  CountUpgrade(rune, hasRisen != 0);
  AddRuneQuestValueData(*hero);
  Raise(&UtilEventManager::hitCheckHero, hero->HSN);
  Raise(&UtilEventManager::hitCheckInven);
  Answered(IC_HeroRuneUpgrade);
  // Comes after Answered. The list is empty if the slot holds no rune.
  Raise(&UtilEventManager::hitCheckRuneUpgrade, hasRisen, rune ? Value::List{rune, hero->HSN, slot} : Value::List());
}

void OnResponse_InventoryRuneUpgrade(InPacket& iPacket) {
  if (ReadUpgradeResult(iPacket) != 0) return;
  const std::int32_t hasRisen = iPacket.Decode4();
  Spend(iPacket);
  const Ptr<InventoryData> thing = Read<InventoryData>(iPacket);
  // A rune that hasn't risen is neither stored nor reported to the inventory's listeners; the
  // upgrade event below is raised all the same.
  if (hasRisen == 1) {
    UserData::dInventoryDatas->SetData(thing);
    Raise(&UtilEventManager::hitCheckInven, thing->ISN);
  }
  CountUpgrade(thing->sRuneData, hasRisen != 0);
  Answered(IC_InventoryRuneUpgrade);
  // One parameter here, against rune, hero and slot for a worn one.
  Raise(&UtilEventManager::hitCheckRuneUpgrade, hasRisen, {thing->sRuneData});
}

// --- Locked

void OnResponse_HeroRuneLock(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  const Ptr<HeroData> hero = StoreHero(iPacket);
  // Here the slot follows the hero; in ChangeWorn it comes before everything else.
  const std::int32_t slot = iPacket.Decode4();
  const Ptr<RuneData> rune = RuneOf(*hero, slot);
  // With an empty slot there is no sound, but the answer is still told.
  if (rune) PlayLock(*rune);
  Selection::RefreshSelectedHero(hero->HSN);
  Answered(IC_HeroRuneLock, 0, {rune, hero->HSN, slot});
}

void OnResponse_InventoryRuneLock(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  const Ptr<InventoryData> thing = StoreThing(iPacket);
  Raise(&UtilEventManager::hitCheckInven, thing->ISN);
  Answered(IC_InventoryRuneLock, 0, {thing->sRuneData});
  PlayLock(*thing->sRuneData);
}

// --- Options amplified and converted

void ChangeThing(InPacket& iPacket, EINTERCLIENT answer) {
  if (ReadResult(iPacket) != 0) return;
  // Two entries are spent one after the other, and both must be read before the changed rune.
  Spend(iPacket);
  Spend(iPacket);
  const Ptr<InventoryData> thing = StoreThing(iPacket);
  Raise(&UtilEventManager::hitCheckInven, thing->ISN);
  // Uses the number of a successful upgrade, so those who listen for upgrades learn of this change
  // as well.
  Raise(&UtilEventManager::hitCheckRuneUpgrade, 1, {thing->sRuneData});
  Answered(answer, 0, {thing->sRuneData});
}
void ChangeWorn(InPacket& iPacket, EINTERCLIENT answer) {
  if (ReadResult(iPacket) != 0) return;
  const std::int32_t slot = iPacket.Decode4();
  Spend(iPacket);
  Spend(iPacket);
  // Stored before the rune is looked up, so that `rune` is the changed one.
  const Ptr<HeroData> hero = StoreHero(iPacket);
  Raise(&UtilEventManager::hitCheckHero, hero->HSN);
  const Ptr<RuneData> rune = RuneOf(*hero, slot);
  // Made once, so that both events carry the same list; empty without a rune in the slot.
  const Value::List params = rune ? Value::List{rune, hero->HSN, slot} : Value::List();
  Raise(&UtilEventManager::hitCheckRuneUpgrade, 1, params);
  Answered(answer, 0, params);
}
// The table of handlers takes plain functions with the packet alone, so each answer needs its own
// function to name it.
void OnResponse_InventoryRuneAmplify(InPacket& iPacket) { ChangeThing(iPacket, IC_InventoryRuneAmplify); }
void OnResponse_InventoryRuneConvert(InPacket& iPacket) { ChangeThing(iPacket, IC_InventoryRuneConvert); }
void OnResponse_HeroRuneAmplify(InPacket& iPacket) { ChangeWorn(iPacket, IC_HeroRuneAmplify); }
void OnResponse_HeroRuneConvert(InPacket& iPacket) { ChangeWorn(iPacket, IC_HeroRuneConvert); }

// Runs with each restart. No variable here keeps anything between request and answer, so there is
// nothing to empty.
void InitPacket_Rune() {
  AddPacketHandlers({{IC_RuneEquip, OnResponse_RuneEquip},
                     {IC_RuneUnEquip, OnResponse_RuneUnEquip},
                     {IC_HeroRuneUpgrade, OnResponse_HeroRuneUpgrade},
                     {IC_InventoryRuneUpgrade, OnResponse_InventoryRuneUpgrade},
                     {IC_HeroRuneLock, OnResponse_HeroRuneLock},
                     {IC_InventoryRuneLock, OnResponse_InventoryRuneLock},
                     {IC_RuneEquipAll, OnResponse_RuneEquipAll},
                     {IC_InventoryRuneAmplify, OnResponse_InventoryRuneAmplify},
                     {IC_InventoryRuneConvert, OnResponse_InventoryRuneConvert},
                     {IC_HeroRuneAmplify, OnResponse_HeroRuneAmplify},
                     {IC_HeroRuneConvert, OnResponse_HeroRuneConvert}});
}
// Exists for its constructor, which is given the family and its InitPacket_Rune while statics are
// initialised; nothing here refers to it again.
const Family runeFamily(Family::Rune, InitPacket_Rune);
}  // namespace
