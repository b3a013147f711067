/*
 * Sends summons and mixes of heroes and books their answers into `UserData`: new heroes go in,
 * what was paid goes out, quests are counted, and the reveal screen opens. Each handler reads the
 * packet in the order it was written, and updates the records before it raises events or shows a
 * screen, so that listeners find the new state. A summon also moves either the gem mileage or the
 * draw count of its summon.
 */
#include "net/requests/Summon.h"

#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_DrawStructure.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/quest/DataQuest_Achievement.h"
#include "net/records/HeroBook.h"
#include "net/records/HeroShowData.h"
#include "net/records/HeroStats.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/Quests.h"
#include "net/requests/QuestCount.h"
#include "net/requests/Requests.h"
#include "net/requests/Reward.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"
#include "ui/stack/RvSceneManager.h"

using NetworkModule::UserData;

void Net::SendPacket_HeroGacha(std::int32_t summonID, std::int32_t count, bool isDravelPassScroll) {
  Send(PacketProtocol::CI_HeroGacha, summonID, count, std::int32_t{isDravelPassScroll});
}

void Net::SendPacket_HeroMix(std::int32_t group, std::int32_t slot, const std::vector<std::int32_t>& materials) {
  Send(PacketProtocol::CI_HeroMix, group, slot, materials);
}

namespace {
// Star grades are counted cumulatively: a hero of four stars counts for the categories of 2, 3 and
// 4 stars, but not for 5. A hero without a table row counts only in the total.
void CountSummoned(const HeroDatas& heroes) {
  using Category = _tagQUESTCATEGORY;
  constexpr Category fromTwoStarsOn[] = {Category::HERO_GACHA_STARGRADE2, Category::HERO_GACHA_STARGRADE3,
                                         Category::HERO_GACHA_STARGRADE4, Category::HERO_GACHA_STARGRADE5};
  Net::CountQuest(Category::HERO_GACHA, 0, heroes.Datas.Count());
  for (const auto& [hsn, hero] : heroes.Datas) {
    const auto row = DataHero_HeroBase::Instance()->GetResource(hero->HeroID);
    if (!row) continue;
    Net::CountQuest(Category::HERO_GACHA_ELEMENT, row->excelData.elenemt);
    // `stars` rises on every pass, matched or not; that keeps it in step with the category of the
    // same place in the list.
    for (std::int32_t stars = 2; const Category category : fromTwoStarsOn)
      if (row->excelData.stargrade >= stars++) Net::CountQuest(category);
  }
}

/// Draws beyond the last step of a cycle count for the next one.
void AdvanceGemMileage(std::int32_t draws) {
  // Walks through the values that the counter passed with these draws, oldest first, and takes one
  // cycle off where a value at or beyond the cycle has a quest row. With a cycle of 100 and a
  // count of 105 after ten draws, the walk starts at 96; at 100 the counter drops to 5, and the
  // remaining steps see 1 to 5. Without a counter nothing happens.
  constexpr auto category = static_cast<std::int32_t>(_tagQUESTCATEGORY::QUEST_CLEAR_GACHA);
  Net::CountQuest(_tagQUESTCATEGORY::QUEST_CLEAR_GACHA, 0, draws);
  const Ptr<QuestValueData> counter =
      UserData::dOnceQuestValueDatas->GetData(Net::GetQuestValueKey(category, 0, 0, 0, 0));
  const std::int32_t cycle = DataMain_Config::GetConfigInt("c_mileage_max_count");
  for (std::int32_t left = draws - 1; counter && left >= 0 && counter->Count > 0; --left) {
    const std::int32_t reached = counter->Count - left;
    if (reached >= cycle && DataQuest_Achievement::Instance()->GetResourceByRequire(category, reached))
      counter->Count -= cycle;
  }
}

void ShowArrival(Value::List payload) {
  constexpr const char *reveal = "KxGameScreen_GetHero", *list = "KxGameScreen_GetHeroList";
  RvSceneManager* stack = RvSceneManager::Instance();
  if (!stack) return;
  // The list screen must be closed before the reveal is added; the waiter covers the change.
  if (stack->IsSceneActive(list)) {  // once more, from there
    Dialogs::ShowLoadWaiter(reveal);
    stack->CheckSceneClose(list);
  }
  stack->AddScreen(reveal, std::move(payload), true);
}

void OnResponseHeroGacha(InPacket& iPacket) {
  if (Net::ReadResult(iPacket) != 0) return;
  const std::int32_t summonID = iPacket.Decode4();
  const Ptr<HeroDatas> heroes = Net::Read<HeroDatas>(iPacket);
  const Ptr<InventoryData> spent = Net::Read<InventoryData>(iPacket);
  UserData::dHeroDatas->SetDatas(*heroes, true);
  UserData::dInventoryDatas->UseData(*spent);
  // A reward follows only behind a number above 0. Otherwise `reward` stays empty, and the screen
  // gets an empty `InventoryData` in its place.
  const std::int32_t rewardID = iPacket.Decode4();
  const Net::Reward reward = rewardID > 0 ? Net::ReadReward(iPacket, rewardID) : Net::Reward();
  CountSummoned(*heroes);

  // Before anybody draws: the screen behind the reveal shows them.
  if (const auto summon = DataMain_DrawStructure::Instance()->GetResource(summonID)) {
    // The way of paying decides first: a legendary summon paid in gems moves the mileage and not
    // its own draw count.
    if (summon->excelData.resource1 == static_cast<std::int32_t>(_tagITEMID::GEM))
      AdvanceGemMileage(heroes->Datas.Count());
    else if (summonID == Net::legendarySummon || summonID == Net::lightAndDarkSummon)
      UserData::dHeroDrawDatas->AddDrawCount(summonID, heroes->Datas.Count());
  }
  Net::Raise(&UtilEventManager::hitCheckGacha);
  Net::Raise(&UtilEventManager::hitCheckHero);
  Net::Answered(PacketProtocol::IC_HeroGacha, 0, {0});
  Net::Raise(&UtilEventManager::hitCheckHeroSkillUp);
  ShowArrival({heroes, summonID, reward.item ? reward.entry : Make<InventoryData>()});
}

void OnResponseHeroMix(InPacket& iPacket) {
  if (Net::ReadResult(iPacket) != 0) return;
  const Ptr<HeroData> hero = Net::Read<HeroData>(iPacket);
  const Ptr<InventoryData> fee = Net::Read<InventoryData>(iPacket);
  const std::vector<std::int32_t> materials = Net::ReadNumbers(iPacket);
  UserData::dHeroDatas->SetData(hero, true);
  UserData::dInventoryDatas->UseData(*fee);
  UserData::dHeroDatas->DeleteData(materials);
  // A selected hero may be among the materials just deleted, so the selection moves to the new
  // one.
  if (!materials.empty()) Selection::selectHero = Make<HeroShowData>(hero);
  Net::CountQuest(_tagQUESTCATEGORY::HERO_MIX, hero->StarGrade);

  // The reveal takes the same payload as for a summon: a collection, here of one hero, then -1 in
  // place of a summon's number, and no reward.
  const auto heroes = Make<HeroDatas>();
  heroes->Datas.Set(hero->HSN, hero);
  ShowArrival({heroes, -1, nullptr});
  Net::Answered(PacketProtocol::IC_HeroMix);
}

void InitPacket_Summon() {
  Net::AddPacketHandlers(
      {{PacketProtocol::IC_HeroGacha, OnResponseHeroGacha}, {PacketProtocol::IC_HeroMix, OnResponseHeroMix}});
}
// Ties `InitPacket_Summon` to the Hero family; without this object neither handler would be
// registered.
const Net::Family summonFamily(Net::Family::Hero, InitPacket_Summon);
}  // namespace
