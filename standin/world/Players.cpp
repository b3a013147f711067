/*
 * Derives made-up players from their numbers: Pick hashes a number and a trait into a choice that
 * comes out the same each time, so names, heroes and hours needn't be stored. NameOf, HeroKindOf
 * and VisitOn build on that number, while ExpOf and TeamOf also measure a player by the real one's
 * level and best heroes. Describe gathers such answers into one friend record, and takes the real
 * player's own values when the number is his.
 */
#include "standin/world/Players.h"

#include <algorithm>
#include <tuple>

#include "core/time/ServerTime.h"
#include "data/general/DataMain_CollectionQuest.h"
#include "data/general/DataMain_PlayerLv.h"
#include "data/hero/DataHero_HeroBase.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/Guild.h"
#include "net/records/HeroBook.h"
#include "net/records/Heroes.h"
#include "net/records/Runes.h"
#include "standin/Account.h"
#include "standin/world/ArenaWorld.h"
#include "standin/world/FriendWorld.h"
#include "standin/world/GuildWorld.h"
#include "standin/world/ModeWorld.h"
#include "standin/world/WorldCalendar.h"

namespace {
enum Trait : std::int32_t { ofLevel = 1, ofTeam, ofLogin, ofRunes = 5 };
constexpr std::int32_t teamSize = 4;

std::int32_t LastVisit(const Account& account, std::int32_t csn) {
  // Goes back day by day until there is a visit that isn't still to come: if his hour today is
  // 20:00 and it is 15:00 now, the day before is tried. A later rift of his or a later recorded
  // visit wins over the computed one.
  std::int32_t dayEnd = UtilFunction::GetDailyInitTime(), visit = World::VisitOn(csn, dayEnd);
  while (visit == 0 || visit > Account::Now()) visit = World::VisitOn(csn, dayEnd -= secondsPerDay);
  const std::int32_t* const seen = account.calendar->lastVisits.Find(csn);
  return std::max({visit, ModeWorld::LastRiftOf(account, csn), seen ? *seen : 0});
}

std::vector<std::int32_t> KindsOfHeroes() {
  constexpr std::int32_t firstFairy = 8000;
  std::vector<std::int32_t> kinds;
  for (const auto& [id, row] : DataHero_HeroBase::Instance()->GetResEnumerator())
    if (row->excelData.book == 1 && id < firstFairy) kinds.push_back(id);
  return kinds;
}

/// Of those who lend their heroes to everybody; empty for all others.
std::string NameOfLender(std::int32_t csn) {
  for (const World::Somebody& lender : World::Lenders())
    if (lender.csn == csn) return lender.name;
  const ModeWorld::Adventurer* const adventurer = ModeWorld::AdventurerOf(csn);
  return adventurer ? adventurer->name : "";
}

/// What one who has come to his level has made of him: runes from the second area on, better ones once the story is
/// done, and later his awakening.
void Equip(HeroData& hero) {
  // Level 30 gives min(30 / 4, 6) = 6 runes of 3 stars, raised by (30 - 10) / 10 * 3 = 6. Level 50
  // gives 6 runes of 5 stars, raised by (50 - 35) / 10 * 3 = 3. The division drops its remainder
  // first, so runes rise in steps of three. Below level 4 he wears none.
  constexpr std::int32_t places = 6, sets = 12, levelsForARune = 4, betterRunesFrom = 45, awakenedFrom = 55;
  const bool hasBetter = hero.Level >= betterRunesFrom;
  const std::int32_t stars = hasBetter ? 5 : 3, worn = std::min(hero.Level / levelsForARune, places);
  const std::int32_t raised = std::clamp((hero.Level - (hasBetter ? 35 : 10)) / 10 * 3, 0, hasBetter ? 12 : 9);
  const std::int32_t set = 1 + World::Pick(hero.HSN, ofRunes, sets);
  for (std::int32_t place = 1; place <= worn; ++place) {
    const Ptr<RuneData> rune = Account::MakeRune(10000 + set * 100 + place * 10 + stars, raised, 0);
    rune->ISN = hero.HSN * 10 + place;
    hero.dRuneDatas->Datas.Set(place, rune);
  }
  hero.Awaken = hero.Level >= awakenedFrom;
}
}  // namespace

// Unsigned arithmetic lets the products wrap, where signed overflow would be undefined, and it
// takes negative seeds too. `count` must be above 0, as it is the divisor.
std::int32_t World::Pick(std::int32_t seed, std::int32_t what, std::int32_t count) {
  std::uint32_t mixed = static_cast<std::uint32_t>(seed) * 0x9e3779b1u + static_cast<std::uint32_t>(what) * 0x85ebca6bu;
  mixed = (mixed ^ (mixed >> 15)) * 0xc2b2ae35u;
  return static_cast<std::int32_t>((mixed ^ (mixed >> 13)) % static_cast<std::uint32_t>(count));
}

std::string World::NameOf(std::int32_t csn) {
  constexpr const char* starts[] = {"Ash",   "Bram", "Cinder", "Dusk",  "Elm",   "Fern",  "Gale", "Haw",
                                    "Iron",  "Jade", "Kes",    "Lark",  "Moss",  "Night", "Oak",  "Pike",
                                    "Quill", "Rook", "Storm",  "Thorn", "Umber", "Vale",  "Wren"};
  constexpr const char* ends[] = {"blade", "wick",  "heart", "song", "ward", "foot", "mane",  "fall",  "wing", "shade",
                                  "born",  "tooth", "root",  "eye",  "helm", "tide", "spark", "wood",  "fire", "well",
                                  "mark",  "bow",   "horn",  "dale", "rest", "fang", "light", "stone", "brook"};
  // For rivals and players without a guild, who would share some names with members and friends.
  constexpr const char* othersEnds[] = {"field", "gate", "hand",  "leaf",  "moon", "peak",
                                        "ridge", "star", "spear", "water", "wind", "wolf"};
  constexpr std::int32_t firstWithoutGuild = 5000;
  if (const std::string name = NameOfLender(csn); !name.empty()) return name;
  // The 23 starts and 29 ends share no divisor, so below 5000 a run of 667 numbers gets 667
  // different pairs. 1000 has the remainders 11 and 14 and becomes Larkhelm. A word added to a
  // list changes the remainders and so renames players.
  const auto number = static_cast<std::size_t>(csn);
  return std::string(starts[number % std::size(starts)]) +
         (csn < firstWithoutGuild ? ends[number % std::size(ends)] : othersEnds[number % std::size(othersEnds)]);
}

std::int32_t World::ExpOf(const Account& account, std::int32_t csn) {
  // From two levels below the real player to six above: if he is at level 10, they are at 8 to 16.
  // The clamp keeps the row within the table at both ends.
  const std::int32_t level = std::clamp(
      DataMain_PlayerLv::Instance()->GetPlayerExpLevel(account.sCharacterData->PlayerExp) - 2 + Pick(csn, ofLevel, 9),
      1, DataMain_PlayerLv::Instance()->GetCount());
  return DataMain_PlayerLv::Instance()->GetResource(level)->excelData.Exp;
}

std::vector<Ptr<HeroData>> World::TeamOf(const Account& account, std::int32_t csn, std::int32_t ahead) {
  std::vector<Ptr<HeroData>> team, measure = BestHeroes(account);
  // Without kinds of heroes to choose from, LeaderOf gives 0 and the team stays empty. If the real
  // player has two heroes, they measure the four slots as 0, 1, 0, 1; if he has none, a fresh
  // HeroData is the measure.
  for (std::int32_t slot = 0; slot < teamSize && LeaderOf(csn) > 0; ++slot) {
    const Ptr<HeroData> like = measure.empty() ? Make<HeroData>() : measure[slot % measure.size()];
    const auto hero = Make<HeroData>();
    hero->UserCSN = csn;
    hero->HSN = static_cast<std::int32_t>(static_cast<std::uint32_t>(csn) * 10 + slot);  // clients may ask for anyone
    hero->HeroID = HeroKindOf(csn, slot);
    hero->StarGrade = like->StarGrade;
    // The inner max keeps the upper bound at 1 or more, since std::clamp needs it not to be below
    // the lower one. Equip reads serial and level, so it comes after both.
    hero->Level = std::clamp(like->Level + ahead, 1, std::max(hero->GetMaxLevel(), 1));
    hero->SkillID = DataHero_HeroBase::Instance()->GetResource(hero->HeroID)->listSkill;
    Equip(*hero);
    team.push_back(hero);
  }
  return team;
}

std::vector<Ptr<HeroData>> World::BestHeroes(const Account& account) {
  std::vector<Ptr<HeroData>> heroes;
  for (const auto& [hsn, hero] : account.dHeroDatas->Datas) heroes.push_back(hero);
  std::ranges::stable_sort(heroes, std::greater(), [](const Ptr<HeroData>& hero) { return hero->Level; });
  heroes.resize(std::min<std::size_t>(heroes.size(), teamSize));
  return heroes;
}

std::int32_t World::StrengthOf(const HeroData& hero) { return hero.Level + 10 * hero.StarGrade; }

std::int32_t World::HeroKindOf(std::int32_t csn, std::int32_t slot) {
  const std::vector<std::int32_t> kinds = KindsOfHeroes();
  if (kinds.empty()) return 0;
  const auto count = static_cast<std::int32_t>(kinds.size());
  const std::int32_t leader =
      NameOfLender(csn).empty() ? Pick(csn, ofTeam, count) : csn * 7;  // all lend different ones
  // With more than 12 kinds the slots lie three apart and at most 9 from the leader, so no kind
  // comes twice in a team. Of 20 kinds, a leader at index 18 is followed by 1, 4 and 7.
  return kinds[static_cast<std::size_t>((leader + slot * (count > 12 ? 3 : 1)) % count)];
}

std::int32_t World::LeaderOf(std::int32_t csn) { return HeroKindOf(csn, 0); }

std::int32_t World::VisitOn(std::int32_t csn, std::int32_t dayEnd) {
  // The second pick leaves out the day, so the hour is the same on each visit; 7200 means two
  // hours after the day begins.
  return Pick(csn, dayEnd, 3) > 0 ? dayEnd - secondsPerDay + Pick(csn, ofLogin, secondsPerDay) : 0;
}

Ptr<FriendData> World::Describe(const Account& account, std::int32_t csn, _tagFRIENDSTATUS status) {
  const bool isReal = csn == Account::character;
  const Ptr<HeroData> leader = account.dHeroDatas->GetData(account.sCharacterData->DefenderHero);
  const auto player = Make<FriendData>();
  player->FriendCSN = csn;
  player->Status = status;
  player->Name = isReal ? account.sCharacterData->Name : NameOf(csn);
  player->PlayerExp = isReal ? account.sCharacterData->PlayerExp : ExpOf(account, csn);
  player->DefenderHeroID = !isReal ? LeaderOf(csn) : leader ? leader->HeroID : 0;
  player->LoginDate = isReal ? Account::Now() : LastVisit(account, csn);
  player->ArenaPoint = isReal ? account.sArenaData->nArenaPoint : ArenaPointsOf(csn);
  const Ptr<GuildData> guild = GuildOf(account, csn);
  std::tie(player->GuildSN, player->GuildName, player->GuildEmblemType) =
      std::tie(guild->GuildSN, guild->GuildName, guild->EmblemType);
  return player;
}

void World::AddBookBonus(HeroAccountStat& stats, std::int32_t collection, std::int32_t step) {
  constexpr std::int32_t defence = 950002, health = 950003;
  const auto row = DataMain_CollectionQuest::Instance()->GetResource(collection);
  const std::int32_t bonus = row->listSkillSystemEfxItemID[step];
  // Any id other than these two raises attack. `step` is an index into both lists of the row, so
  // it counts from 0.
  std::int32_t& raised = bonus == defence ? stats.nAccountDef : bonus == health ? stats.nAccountHP : stats.nAccountAtk;
  raised += row->listSkillSystemValue[step];
}
