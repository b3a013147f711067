/*
 * Answers the requests that change a hero or the room for heroes: levels, stars, skills,
 * awakening, locks, costumes and slots. Those that use up other heroes read them through
 * ReadMaterials, then take the silver, delete the materials and raise the hero. Checks come before
 * payment, so that a refusal found by them costs the player nothing. Changes to level, stars,
 * skills or awakening are also passed to the hero book, and some are counted for quests.
 */
#include <algorithm>
#include <ranges>

#include "data/general/DataMain_Awaken.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_Grade.h"
#include "data/general/DataMain_HeroExp.h"
#include "data/general/DataMain_HeroGainExp.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/hero/MaterialHeroes.h"
#include "net/records/Account.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/HeroBook.h"
#include "net/records/Heroes.h"
#include "net/records/Quests.h"
#include "net/records/ServerEvents.h"
#include "standin/Answers.h"
#include "standin/world/EventCalendar.h"
#include "standin/world/ModeWorld.h"
#include "standin/world/QuestLedger.h"

namespace {
using namespace PacketProtocol;

/// The heroes that the request names to be used up: each once, none of them locked or to be kept.
std::vector<std::int32_t> ReadMaterials(Account& account, InPacket& request, std::vector<std::int32_t> kept) {
  std::vector<std::int32_t> serials;
  request(serials);
  for (const std::int32_t hsn : serials) {
    // `kept` is the function's own copy and grows with each hero read, so a serial named twice is
    // refused at its second turn. Callers put in the heroes being raised, which therefore can't be
    // their own material.
    if (account.Hero(hsn)->Lock > 0 || std::ranges::count(kept, hsn) > 0) throw Refusal(notPossible);
    kept.push_back(hsn);
  }
  return serials;
}

std::int32_t ExpGivenBy(const HeroData& material) {
  const auto row = DataHero_HeroBase::Instance()->GetResource(material.HeroID);
  // Ordinary heroes, and those without a base row, give experience by level and grade.
  if (!row || SkillFairyOf(row) != SkillFairy::Exp)
    return DataMain_HeroGainExp::Instance()->getHeroGainExpInfobyLevelGrade(material.Level, material.StarGrade);
  // An experience fairy carries its amount in the data of its second skill, whatever its level.
  // That skill must have a row, since the result is used without a test.
  return DataHero_SkillBase::Instance()->GetResource(row->excelData.skill[1])->excelData.sub_act_system_efx_param1[1];
}

/// A big success gives half as much again. Its luck goes by the last material's serial number, so that it repeats.
void LevelUpHero(Account& account, InPacket& request, OutPacket& answer) {
  constexpr std::int32_t luckyOneIn = 7;
  const Ptr<HeroData> hero = account.Hero(request.Decode4());
  std::vector<std::int32_t> used = ReadMaterials(account, request, {hero->HSN});
  const bool isTutorial = request.Decode1() != 0;
  std::int32_t gain = 0, price = 0;
  // Both sums need the materials' level and grade, so they are worked out before the materials are
  // deleted.
  for (const std::int32_t hsn : used) {
    const Ptr<HeroData> material = account.Hero(hsn);
    gain += ExpGivenBy(*material);
    price += DataMain_HeroGainExp::Instance()->getHeroGainExpInfobyLevelCostGrade(material->Level, material->StarGrade);
  }
  const Ptr<InventoryData> cost = account.Take(_tagITEMID::SILVER, price);
  account.dHeroDatas->DeleteData(used);

  // What the hero can still take in. The floor of 0 keeps the gain from turning negative if he is
  // already past the maximum.
  const std::int32_t room = std::max(hero->GetMaxExp() - hero->Exp, 0);
  gain = std::min(gain, room);
  const bool isLucky = !isTutorial && !used.empty() && used.back() % luckyOneIn == 0;
  // The bonus is half the capped gain, but no more than the room left after it. With a gain of 100
  // and room for 120 it is min(50, 20) = 20, and the hero ends exactly at his maximum.
  const std::int32_t bigSuccessExp = isLucky ? std::min(gain / 2, room - gain) : 0;
  hero->Exp += gain + bigSuccessExp;
  // The level never falls here, even if the table gives a lower one for this experience.
  hero->Level = std::max(hero->Level, DataMain_HeroExp::Instance()->GetHeroLevelByExp(hero->StarGrade, hero->Exp));
  account.dHeroBookDatas->UpdateHeroBookData(*hero);
  answer(*hero);
  answer(*cost);
  answer(used);
  answer.Encode4(bigSuccessExp);
  // Counts the heroes used up, not the levels gained.
  QuestLedger::Count(account, _tagQUESTCATEGORY::HERO_LEVELUP_COUNT, 0, static_cast<std::int32_t>(used.size()));
}

/// Each target takes as many heroes of its grade as it has stars, and keeps its level.
void GradeUpHeroes(Account& account, InPacket& request, OutPacket& answer) {
  std::vector<std::int32_t> targets;
  request(targets);
  std::vector<std::int32_t> used = ReadMaterials(account, request, targets);
  HeroDatas raised;
  std::int32_t price = 0;
  // One iterator runs on through all targets, so the materials must be listed target by target.
  // Two targets with three stars need six heroes with three stars: the first three go to the first
  // target, the rest to the second.
  auto element = used.begin();
  for (const std::int32_t hsn : targets) {
    const Ptr<HeroData> hero = account.Hero(hsn);
    const auto grade = DataMain_Grade::Instance()->GetResource(hero->StarGrade);
    const bool hasNextGrade = DataMain_Grade::Instance()->GetResource(hero->StarGrade + 1) != nullptr;
    // A target must be at the top level of its grade, with a grade above it. The search in
    // `raised` turns away a target that is named twice.
    if (!grade || !hasNextGrade || hero->Level < grade->excelData.MaxLv || raised.Datas.Find(hsn))
      throw Refusal(notPossible);
    for (std::int32_t i = 0; i < hero->StarGrade; ++i)
      if (element == used.end() || account.Hero(*element++)->StarGrade != hero->StarGrade) throw Refusal(notPossible);
    price += grade->excelData.Price_Hero_Promotion;
    raised.Datas.Set(hsn, hero);
  }
  // The number of materials must match exactly; one too many is refused too. Up to this point
  // nothing has been paid, deleted or raised.
  if (element != used.end()) throw Refusal(notPossible);
  const Ptr<InventoryData> cost = account.Take(_tagITEMID::SILVER, price);
  account.dHeroDatas->DeleteData(used);
  // The stars rise in a second pass, since the checks above compare the materials with the
  // targets' old grade.
  for (const auto& [hsn, hero] : raised.Datas) {
    ++hero->StarGrade;
    account.dHeroBookDatas->UpdateHeroBookData(*hero);
  }
  QuestLedger::Count(account, _tagQUESTCATEGORY::HERO_GRADEUP_TOTAL, 0, raised.Datas.Count());
  PromotionMissionDatas missions;  // only items that promote bring some
  answer(*cost);
  answer(raised)(used)(missions);
}

/// Of those that can rise; none when none can.
DataHero_SkillBase::Row LowestSkillOf(const HeroData& hero) {
  DataHero_SkillBase::Row lowest;
  for (const std::int32_t id : hero.SkillID) {
    const auto skill = DataHero_SkillBase::Instance()->GetResource(id);
    // A skill whose next one is 0 or itself is at the end of its line.
    if (!skill || skill->excelData.nextskill == id || skill->excelData.nextskill == 0) continue;
    // Skips a skill that asks for awakening while the hero hasn't been awakened.
    if (hero.Awaken < skill->excelData.awakenskill) continue;
    // The strict comparison lets the earlier skill win when two have the same level.
    if (!lowest || skill->excelData.skill_lv < lowest->excelData.skill_lv) lowest = skill;
  }
  return lowest;
}

void HeroSkillLevelUp(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<HeroData> hero = account.Hero(request.Decode4());
  std::vector<std::int32_t> used = ReadMaterials(account, request, {hero->HSN}), before, after;
  const auto row = DataHero_HeroBase::Instance()->GetResource(hero->HeroID);
  const auto grade = row ? DataMain_Grade::Instance()->GetResource(row->excelData.stargrade) : nullptr;
  // The price goes by the stars in the hero's base row, not by those he has now, and is charged
  // once per material. Without a row it is 0.
  const std::int32_t price = (grade ? grade->excelData.Skillup_Price : 0) * static_cast<std::int32_t>(used.size());
  const Ptr<InventoryData> cost = account.Take(_tagITEMID::SILVER, price);
  account.dHeroDatas->DeleteData(used);
  // One step per material, with the lowest skill chosen anew each time, so the gains spread out.
  // If each step adds one level, skills at 1, 1 and 2 become 3, 2 and 2 after three materials.
  for (std::size_t step = 0; step < used.size(); ++step) {
    const auto skill = LowestSkillOf(*hero);
    // `before` and `after` grow together, so their entries match by position, but they can be
    // shorter than `used`.
    if (!skill) break;
    before.push_back(skill->excelData.id);
    after.push_back(skill->excelData.nextskill);
    std::ranges::replace(hero->SkillID, before.back(), after.back());
  }
  account.dHeroBookDatas->UpdateHeroBookData(*hero);
  answer(*hero);
  answer(*cost);
  answer(used)(before)(after);
}

/// Who is chosen for the event stays locked while it runs, until he has all his stars.
void RefuseToUnlockPupil(const Account& account, const HeroData& hero) {
  constexpr std::int32_t mostStars = 6, belongsToEvent = 21111;
  // All three must hold for a refusal: he is the chosen hero, he has fewer than six stars, and the
  // event is running. Once one of them fails, he can be unlocked.
  if (hero.HSN == account.sCharacterData->EventHeroSN && hero.StarGrade < mostStars &&
      EventCalendar::Running(account, _tagGMEVENT_TYPE::EVENTPAGE_NEWYEAR))
    throw Refusal(belongsToEvent);
}

/// Who defends the player in the arena or in the guild war stays locked.
void RefuseToUnlockDefender(const Account& account, std::int32_t hsn) {
  constexpr std::int32_t defendsArena = 20793, defendsGuild = 22199;
  const Ptr<DeckData>* const arena = account.sCharacterData->mStageDeckData->Datas.Find(DeckKey::arenaDefence);
  // Of the arena deck the first four places count; a hero that stands only further back can be
  // unlocked.
  const auto arenaPlaces = std::views::take(4);
  if (arena && std::ranges::count((*arena)->aSlotHero | arenaPlaces, hsn, &SelectDeckHeroData::nSlotHSN) > 0)
    throw Refusal(defendsArena);
  // A defence that was never set gives null here and holds no hero back.
  const Ptr<GuildPVPDeckData>* const war =
      account.sMyGuildPVPUserData->mGuildPVPDeckData->Datas.Find(DeckKey::warDefence);
  if (war && std::ranges::count((*war)->aSlotHeroHSN, hsn) > 0) throw Refusal(defendsGuild);
}

void HeroLock(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<HeroData> hero = account.Hero(request.Decode4());
  const std::int32_t lock = request.Decode4();
  // Only unlocking is checked. Locking goes through for any hero.
  if (lock < 1) {
    RefuseToUnlockDefender(account, hero->HSN);
    RefuseToUnlockPupil(account, *hero);
  }
  hero->Lock = lock;
  answer.Encode4(hero->HSN);
  answer.Encode4(hero->Lock);
}

void ChangeDefenderHero(Account& account, InPacket& request, OutPacket& answer) {
  const std::int32_t defender = request.Decode4(), lobby = request.Decode4();
  // With 0, or with the hero who already defends, nothing changes. A new defender is locked, and
  // the former one keeps his lock. The lobby hero is sent back without being stored.
  if (defender > 0 && defender != account.sCharacterData->DefenderHero) {
    account.Hero(defender)->Lock = 1;
    account.sCharacterData->DefenderHero = defender;
  }
  answer.Encode4(defender);
  answer.Encode4(lobby);
}

void AwakenHero(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<HeroData> hero = account.Hero(request.Decode4());
  request.Decode4();  // whether it is the leader
  const auto row = DataHero_HeroBase::Instance()->GetResource(hero->HeroID);
  const auto recipe = row ? DataMain_Awaken::Instance()->GetResource(row->excelData.awaken_id) : nullptr;
  if (!recipe || hero->Awaken > 0) throw Refusal(notPossible);
  // A copy of the recipe's list, so that silver can join it as one more material without changing
  // the shared table.
  std::vector<stAwakenMat> needed = recipe->listMat;
  needed.push_back({static_cast<std::int32_t>(_tagITEMID::SILVER), recipe->awaken_silvercost});
  // Looks at every amount before the first is taken, so a lack of the last material doesn't cost
  // the player the others.
  for (const stAwakenMat& thing : needed)
    if (account.Amount(thing.material) < thing.material_count) throw Refusal(notPossible);
  InventoryDatas costs;
  for (const stAwakenMat& thing : needed) {
    const Ptr<InventoryData> cost = account.Take(thing.material, thing.material_count);
    costs.Datas.Set(cost->ISN, cost);
  }
  hero->Awaken = 1;
  account.dHeroBookDatas->UpdateHeroBookData(*hero);
  // Puts on the costume with number 1 if the hero wore a lower one; a higher number stays.
  hero->HeroCostume = std::max(hero->HeroCostume, 1);
  answer.Encode4(hero->HSN);
  answer(costs);
}

void CostumeHero(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<HeroData> hero = account.Hero(request.Decode4());
  hero->HeroCostume = request.Decode4();
  request.Decode4();  // whether it is the leader
  answer.Encode4(hero->HSN);
  answer.Encode4(hero->HeroCostume);
}

/// `tuning`: what the keys for this kind of slot begin with.
void Enlarge(Account& account, std::int32_t& limit, const std::string& tuning, std::int32_t price, OutPacket& answer) {
  // The name is completed here: "c_unit_slot" leads to "c_unit_slot_extend_no" for the step and
  // "c_unit_slot_max" for the limit.
  const std::int32_t enlarged = limit + DataMain_Config::GetConfigInt(tuning + "_extend_no");
  if (enlarged > DataMain_Config::GetConfigInt(tuning + "_max")) throw Refusal(notPossible);
  // Taken once the new size is known to be allowed. A negative price counts as 0.
  const Ptr<InventoryData> cost = account.Take(_tagITEMID::SILVER, std::max(price, 0));
  // `limit` refers to the character's own field, so this one assignment both stores the new size
  // and sends it.
  answer.Encode4(limit = enlarged);
  answer(*cost);
}
void UpgradeHeroSlot(Account& account, InPacket&, OutPacket& answer) {
  std::int32_t& limit = account.sCharacterData->HeroInventorySlotLimitCount;
  // The price grows with the slots already added. With a start of 50, a limit of 60 and a unit
  // price of 100, the next step costs 1000; at the starting size it costs nothing.
  const std::int32_t bought = limit - DataMain_Config::GetConfigInt("c_unit_slot_start");
  Enlarge(account, limit, "c_unit_slot", bought * DataMain_Config::GetConfigInt("c_unit_slot_extend_price"), answer);
}
void UpgradeHeroStorageSlot(Account& account, InPacket&, OutPacket& answer) {
  std::int32_t& limit = account.sCharacterData->HeroStorageSlotLimitCount;
  // A limit of 0 means that the storage hasn't been opened, and the first step has a price of its
  // own.
  const char* price = limit == 0 ? "c_unit_storage_open_price" : "c_unit_storage_slot_extend_price";
  Enlarge(account, limit, "c_unit_storage_slot", DataMain_Config::GetConfigInt(price), answer);
}

void GetHeroStorage(Account& account, InPacket&, OutPacket& answer) { answer(*account.dHeroStorageDatas); }

/// Of another player's heroes only the one that he lends is known.
void HeroDataInfo(Account& account, InPacket& request, OutPacket& answer) {
  const std::int32_t owner = request.Decode4(), hsn = request.Decode4();
  // A copy, so that the owner and serial number asked for can be written into the reply without
  // changing the hero that is kept or lent.
  HeroData hero = *(owner == Account::character ? account.Hero(hsn) : ModeWorld::LentBy(account, owner));
  hero.UserCSN = owner;
  hero.HSN = hsn;
  HeroAccountStat stat = *account.sMyHeroAccountStat;
  stat.nCSN = owner;
  // Both the stats and the costumes come from the player's own records, even for another owner's
  // hero. Without costumes for this hero an empty record is sent.
  const Ptr<HeroCostumeDatas> costumes = account.dMyHeroCostumeListDatas->GetData(hero.HeroID);
  answer(hero)(stat)(costumes ? *costumes : *Make<HeroCostumeDatas>());
}

// Binds each request to its handler; without a row here a handler in the unnamed namespace can't
// be reached.
const Answers heroes = {{CI_LevelUpHero, LevelUpHero},
                        {CI_GradeUpHeroes, GradeUpHeroes},
                        {CI_HeroSkillLevelUp, HeroSkillLevelUp},
                        {CI_HeroLock, HeroLock},
                        {CI_ChangeDefenderHero, ChangeDefenderHero},
                        {CI_AwakenHero, AwakenHero},
                        {CI_CostumeHero, CostumeHero},
                        {CI_UpgradeHeroSlot, UpgradeHeroSlot},
                        {CI_UpgradeHeroStorageSlot, UpgradeHeroStorageSlot},
                        {CI_GetHeroStorage, GetHeroStorage},
                        {CI_HeroDataInfo, HeroDataInfo}};
}  // namespace
