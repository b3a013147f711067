/*
 * Makes the choices of a player between two fights and carries them out on his account. Changes to
 * the account go through Ask to Send, which runs the server's own answer and gives false when it
 * refuses; many loops here repeat a request until that happens. Ask writes its arguments in the
 * order and with the types given, so the casts at the calls are part of the request. Core decides
 * who is in the team, and Spare offers only heroes outside it, which keeps the team from being
 * used up by Grow's steps. Those steps change the roster, so Core and Spare are worked out anew
 * wherever they are needed.
 */
#include "game/month/FreePlayer.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "battle/model/InstantHero.h"
#include "cards/stage/StageEnemies.h"
#include "data/general/DataMain_Awaken.h"
#include "data/general/DataMain_DrawStructure.h"
#include "data/general/DataMain_Grade.h"
#include "data/item/DataItem_Item.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/quest/QuestType.h"
#include "data/stage/DataStage_AreaBase.h"
#include "net/records/Account.h"
#include "net/records/HeroShowData.h"
#include "net/records/Quests.h"
#include "net/records/Runes.h"
#include "net/records/ServerEvents.h"
#include "net/records/StageProgress.h"
#include "net/wire/PacketProtocol.h"
#include "standin/world/EventCalendar.h"
#include "standin/world/QuestLedger.h"

using namespace PacketProtocol;

namespace {
enum Class : std::int32_t { Guardian = 1, Priest = 5 };

// The id must have a row in the table, for the result is used at once. The reference points into
// that table, not into the hero.
const stResData_HeroBase& KindOf(const HeroData& hero) {
  return DataHero_HeroBase::Instance()->GetResource(hero.HeroID)->excelData;
}
SkillFairy FairyKind(const HeroData& hero) {
  return SkillFairyOf(DataHero_HeroBase::Instance()->GetResource(hero.HeroID));
}
// The last digit of the item number holds the stars and the two digits before the last two hold
// the set: 10115 has 5 stars and is of set 01.
int StarsOf(const RuneData& rune) { return rune.ItemID % 10; }
std::int32_t SetOf(std::int32_t rune) { return rune / 100 % 100; }
/// Defence, health, resistance, what answers a blow and what softens it.
bool IsForDefence(std::int32_t set) {
  constexpr std::int32_t sets[] = {2, 3, 8, 10, 11, 12};
  return std::ranges::count(sets, set) > 0;
}

/// What a hero's element makes of his blows at these enemies and of theirs at him.
double OddsByElement(const HeroData& hero, const StageEnemies::Enemies& enemies) {
  const auto blows = [](std::int32_t attacker, std::int32_t target) {
    switch (UtilFunction::GetCommonElementRelationType(eHeroElement(attacker), eHeroElement(target))) {
      case ElementRelationType::ADVANTAGEOUS: return 1.3;
      case ElementRelationType::PENALTY: return 0.8;
      default: return 1.0;
    }
  };
  double odds = 0;
  for (const Ptr<HeroShowData>& enemy : enemies) {
    const std::int32_t mine = KindOf(hero).elenemt, theirs = enemy->heroBaseData->excelData.elenemt;
    // His factor over theirs: 1.3 / 0.8 = 1.625 where he has the advantage and they the penalty, 1
    // where neither has. The sum grows with the number of enemies, so it compares heroes against
    // the same stage but not stages with each other. Without enemies it is 0 for everyone.
    odds += blows(mine, theirs) / blows(theirs, mine);
  }
  return odds;
}
}  // namespace

// What Ask wrote is read back as if it had arrived from a client. The answer packet is there for
// the handler to fill and is then dropped, since what counts is the change to the account. A
// refusal leaves before CountRequest, so refused requests don't count towards quests; other
// exceptions pass through to the caller.
bool FreePlayer::Send(ECLIENTINTER request, const OutPacket& written) {
  InPacket asked({written.Written().begin(), written.Written().end()});
  OutPacket answer(request);
  try {
    Answers::Find(request)->answer(account_, asked, answer);
  } catch (const Refusal&) {
    return false;
  }
  QuestLedger::CountRequest(account_, request);
  return true;
}

bool FreePlayer::HasCleared(std::int32_t stage) const { return account_.dStageClearGrades->GetData(stage) != nullptr; }
bool FreePlayer::IsOpen(std::int32_t area) const {
  // An area whose row names no earlier stage is open from the beginning.
  const std::int32_t opening = DataStage_AreaBase::Instance()->GetResource(area)->excelData.prev_stage;
  return opening == 0 || HasCleared(opening);
}

// --- Gifts

void FreePlayer::TakeGifts() {
  // Mail comes first, so that what it brings is already in the bag when the boxes are opened, and
  // quests come last, so that they can count the requests made before.
  Ask(CI_MailTakeGiftAll);
  Ask(CI_MailTakeFriendPointAll);
  OpenBoxes();
  TakeQuests();
}

void FreePlayer::TakeQuests() {
  // A reward taken can make another one due, so the passes go on until one of them brings nothing.
  // This ends only because a granted reward is no longer due afterwards.
  for (bool isMore = true; isMore;) {
    isMore = false;
    for (const auto& [index, row] : DataQuest_Achievement::Instance()->GetResEnumerator()) {
      const auto& quest = row->excelData;
      // Guild quests while he has no guild, and quests tied to an event that isn't running for
      // this account.
      const bool isForOthers =
          (_tagQUESTTYPE(quest.type) == _tagQUESTTYPE::GUILD_QUEST && account_.sCharacterData->GuildSN < 1) ||
          (quest.event_check > 0 && !EventCalendar::Running(account_, _tagGMEVENT_TYPE(quest.event_check)));
      if (quest.rewarditem > 0 && !isForOthers && QuestLedger::IsRewardDue(account_, *row))
        isMore |= Ask(CI_QuestReward, std::int32_t{index});
    }
    while (Ask(CI_MainQuestReward)) isMore = true;
  }
}

/// Where there is a choice he takes the first.
void FreePlayer::OpenBoxes() {
  constexpr std::string_view uses[] = {"Cash_resource", "Cash_random_get",  "Cash_package",        "Cash_hero",
                                       "Cash_select",   "Cash_select_hero", "Cash_rune_set_select"};
  // The loop walks a copy of the map, because each use may add entries to the inventory or take
  // some away.
  const auto bag = account_.dInventoryDatas->Datas;
  for (const auto& [isn, held] : bag) {
    const auto item = DataItem_Item::Instance()->GetResource(held->ItemID);
    if (!item || held->Amount < 1) continue;
    InventoryData thing;
    thing.ISN = isn;
    thing.ItemID = held->ItemID;
    thing.Amount = held->Amount;
    const std::int32_t piecesOfOne = item->excelData.system_efx_param[2];
    const bool isPieces = item->excelData.system_efx == "Cash_craft" && held->Amount >= piecesOfOne;
    // Pieces are handed in for whole things only: with 30 to a thing and 70 held, 70 - 70 % 30 =
    // 60 are used and 10 stay. The lower bound of 1 prevents a division by zero where the row
    // gives no number.
    if (isPieces) thing.Amount -= thing.Amount % std::max(piecesOfOne, 1);
    if (isPieces || std::ranges::count(uses, item->excelData.system_efx) > 0) Ask(CI_ItemUse, thing, std::int32_t{1});
  }
}

void FreePlayer::SummonHeroes() {
  for (const auto& [id, summon] : DataMain_DrawStructure::Instance()->GetResEnumerator()) {
    constexpr std::int32_t always = 2;  // from there on only while an event runs
    const bool isForSilver = summon->excelData.resource1 == static_cast<std::int32_t>(_tagITEMID::SILVER);
    if (summon->excelData.always_on >= always || isForSilver) continue;
    // Ends when the price can't be paid or the server refuses. One granted request raises the
    // count by one.
    while (account_.Amount(summon->excelData.resource1) >= summon->excelData.count &&
           Ask(CI_HeroGacha, std::int32_t{id}, std::int32_t{1}, std::int32_t{0}))
      ++summoned;
  }
}

// --- The team

std::vector<Ptr<HeroData>> FreePlayer::Heroes() const {
  std::vector<Ptr<HeroData>> heroes;
  for (const auto& [hsn, hero] : account_.dHeroDatas->Datas) heroes.push_back(hero);
  return heroes;
}

/// The six with the most stars, now and at birth: each kind once, one guardian and one priest at most.
std::vector<Ptr<HeroData>> FreePlayer::Core() const {
  constexpr std::size_t most = 6;
  // Once chosen, the team is looked up by serial each time. The heroes behind those serials must
  // therefore still exist, which holds here because Spare leaves them out.
  if (!chosen_.empty()) {
    std::vector<Ptr<HeroData>> chosen;
    for (const std::int32_t hsn : chosen_) chosen.push_back(account_.Hero(hsn));
    return chosen;
  }
  // Stars weigh most, those at birth nearly as much, and the level mostly decides between equals.
  // Five stars now, three at birth and level 1 make 500 + 270 + 1 = 771; four now, four at birth
  // and level 40 make 400 + 360 + 40 = 800 and go first.
  const auto worth = [](const Ptr<HeroData>& hero) {
    return hero->StarGrade * 100 + KindOf(*hero).stargrade * 90 + hero->Awaken * 50 + hero->Level;
  };
  std::vector<Ptr<HeroData>> able = Heroes(), core;
  std::erase_if(able, [](const auto& hero) { return FairyKind(*hero) != SkillFairy::None; });
  std::ranges::stable_sort(able, std::greater(), worth);
  std::map<std::int32_t, int> ofClass, ofKind;
  for (const Ptr<HeroData>& hero : able) {
    const std::int32_t role = KindOf(*hero).classtype;
    // Kind and class are counted only after both checks, so a hero who is turned away takes
    // nobody's place.
    if (core.size() == most || ofKind[hero->HeroID] > 0) continue;
    if ((role == Guardian || role == Priest) && ofClass[role] > 0) continue;
    ++ofKind[hero->HeroID], ++ofClass[role];
    core.push_back(hero);
  }
  // Places that the rules left empty are filled with those turned away, best first, even doubles
  // or a second guardian. A small roster thus still sends as many as it can, and these stand
  // behind the others.
  for (const Ptr<HeroData>& hero : able)
    if (core.size() < most && std::ranges::count(core, hero) == 0) core.push_back(hero);
  return core;
}

void FreePlayer::ChooseAgainst(std::int32_t stage) {
  constexpr std::size_t most = 6;
  const StageEnemies::Enemies enemies = StageEnemies::OfLastRound(stage);
  std::vector<Ptr<HeroData>> able = Heroes();
  std::erase_if(able, [](const auto& hero) { return FairyKind(*hero) != SkillFairy::None; });
  std::ranges::stable_sort(able, std::greater(), [&](const auto& hero) {
    // The cube lets strength outweigh element when the gap is large enough: 1.2 times the power
    // makes 1.728, a little more than the 1.625 of a full advantage against one enemy.
    return std::pow(PowerOf(*hero), 3) * OddsByElement(*hero, enemies);  // attack, health and defence
  });
  std::vector<std::int32_t> front, others;
  std::map<std::int32_t, int> ofClass, ofKind;
  for (const Ptr<HeroData>& hero : able) {
    const std::int32_t role = KindOf(*hero).classtype;
    const bool isForAll = role == Guardian || role == Priest;
    // The kind is counted even if the hero then fails by class. That costs nothing, since a later
    // hero of the same kind has the same class and would fail as well.
    if (ofKind[hero->HeroID]++ == 0 && (!isForAll || ofClass[role]++ == 0))
      (isForAll ? front : others).push_back(hero->HSN);
  }
  // Guardian and priest go in front whatever their strength, so smaller teams cut from this list
  // keep them. Unlike Core, no second pass fills up with doubles. If nobody is able the list stays
  // empty, and Core goes back to counting stars.
  chosen_ = front;
  for (const std::int32_t hsn : others)
    if (chosen_.size() < most) chosen_.push_back(hsn);
}

std::vector<std::int32_t> FreePlayer::Team(std::size_t size) const {
  std::vector<std::int32_t> team;
  for (const Ptr<HeroData>& hero : Core())
    if (team.size() < size) team.push_back(hero->HSN);
  return team;
}

std::vector<std::int32_t> FreePlayer::TeamForLearning() const {
  constexpr std::size_t carriers = 2, size = 6;
  constexpr std::int32_t leastStars = 3;
  if (!std::ranges::all_of(Core(), [](const auto& hero) { return hero->isMaxLevel(); })) return Team();
  // Two carriers and up to four pupils. Spare puts the least experience first, so the pupils are
  // taken from the back. Those under three stars stay out, because Feed uses them up.
  std::vector<std::int32_t> team = Team(carriers), pupils = Spare([](const HeroData& hero) {
                                                     return FairyKind(hero) == SkillFairy::None &&
                                                            hero.StarGrade >= leastStars && !hero.isMaxLevel();
                                                   });
  while (team.size() < size && !pupils.empty()) {  // who is nearest to his next star
    team.push_back(pupils.back());
    pupils.pop_back();
  }
  return team;
}

double FreePlayer::PowerOf(const HeroData& hero) {
  double runes = 0;
  // Six runes of 5 stars at level 12 add up to 6 * 5 * (4 + 12) = 480, which makes the last factor
  // 1 + 480 / 600 = 1.8. A hero at half his highest level has 0.75 of his full strength.
  for (const auto& [slot, rune] : hero.dRuneDatas->Datas) runes += StarsOf(*rune) * (4 + rune->RuneLevel);
  return DataMain_Grade::Instance()->GetResource(hero.StarGrade)->excelData.Star_grade_ref_status *
         (0.5 + 0.5 * hero.Level / hero.GetMaxLevel()) * (1 + 0.2 * hero.Awaken) * (1 + runes / 600);
}

double FreePlayer::Power() const {
  double power = 0;
  for (const Ptr<HeroData>& hero : Core()) power += PowerOf(*hero);
  return power;
}

// Serials are returned instead of heroes, and the list isn't renewed: a caller who uses heroes up
// while walking it must expect that some in it are gone.
template <class Fits>
std::vector<std::int32_t> FreePlayer::Spare(Fits fits) const {
  const std::vector<Ptr<HeroData>> core = Core();
  std::vector<Ptr<HeroData>> spare = Heroes();
  std::erase_if(spare,
                [&](const auto& hero) { return hero->Lock > 0 || std::ranges::count(core, hero) > 0 || !fits(*hero); });
  std::ranges::stable_sort(spare, {}, [](const auto& hero) { return hero->Exp; });
  std::vector<std::int32_t> serials;
  for (const Ptr<HeroData>& hero : spare) serials.push_back(hero->HSN);
  return serials;
}

// --- Growth

void FreePlayer::Grow() {
  // Skills come before promotion and food, so that doubles are still there to teach. Runes are
  // fitted before silver is spent on them and before the rest is sold.
  LearnSkills();
  for (const Ptr<HeroData>& hero : Core())
    while (Promote(*hero)) {
    }
  constexpr std::int32_t worthRaising = 3;  // of those who will be used up for the others' stars
  // One promotion can use up heroes further down this list, so each serial is checked before it is
  // looked up.
  for (const std::int32_t hsn : Spare([](const HeroData& hero) { return hero.StarGrade >= worthRaising; }))
    if (account_.dHeroDatas->Datas.Has(hsn)) Promote(*account_.Hero(hsn));
  Awaken();
  Feed();
  FitRunes();
  RaiseRunes();
  SellRunes();
  for (const Ptr<HeroData>& hero : Core()) bestStars = std::max(bestStars, hero->StarGrade);
}

/// From doubles, and from the fairies that are there for it.
void FreePlayer::LearnSkills() {
  constexpr std::int32_t mostStarsOfADouble = 4;
  // Some skill must have a next step other than itself that his awakening already allows;
  // otherwise a teacher would be wasted.
  const auto canLearn = [](const HeroData& hero) {
    return std::ranges::any_of(hero.SkillID, [&](std::int32_t id) {
      const auto skill = DataHero_SkillBase::Instance()->GetResource(id);
      return skill && skill->excelData.nextskill > 0 && skill->excelData.nextskill != id &&
             hero.Awaken >= skill->excelData.awakenskill;
    });
  };
  for (const Ptr<HeroData>& hero : Core()) {
    const std::int32_t born = KindOf(*hero).stargrade;
    // A double teaches only while it has no more stars than at birth, and four at most: of a kind
    // born with five, one of four stars may be used, one of five not. A fairy's lesson must reach
    // the pupil's stars at birth.
    const auto teachers = Spare([&](const HeroData& other) {
      if (FairyKind(other) != SkillFairy::Skill)
        return other.HeroID == hero->HeroID && other.StarGrade <= std::min(born, mostStarsOfADouble);
      const auto lesson = DataHero_SkillBase::Instance()->GetResource(KindOf(other).skill[1]);
      return lesson->excelData.sub_act_system_efx_param2[1] >= born;
    });
    for (const std::int32_t teacher : teachers)
      if (!canLearn(*hero) || !Ask(CI_HeroSkillLevelUp, hero->HSN, std::vector{teacher})) break;
  }
}

/// True: one more star.
bool FreePlayer::Promote(const HeroData& hero) {
  if (!hero.isMaxLevel() || FairyKind(hero) != SkillFairy::None) return false;
  std::vector<std::int32_t> used = Spare([&](const HeroData& other) {
    const SkillFairy fairy = FairyKind(other);
    // The hero himself has to be left out here, because Grow also promotes heroes from Spare, who
    // would otherwise be their own material.
    return other.HSN != hero.HSN && other.StarGrade == hero.StarGrade &&
           (fairy == SkillFairy::None || fairy == SkillFairy::Evolve);
  });
  if (used.size() < static_cast<std::size_t>(hero.StarGrade)) return false;
  // As many are used up as he has stars, so a hero of three stars takes three others of three. The
  // list starts with the least experience, and those are the ones kept in it.
  used.resize(static_cast<std::size_t>(hero.StarGrade));
  return Ask(CI_GradeUpHeroes, std::vector{hero.HSN}, used);
}

/// Materials of the lower tiers make those of the next, ten of them one.
void FreePlayer::Awaken() {
  constexpr std::int32_t ratio = 10, nextTier = 10, firstMaterial = 600000;
  for (const Ptr<HeroData>& hero : Core()) {
    const auto recipe = DataMain_Awaken::Instance()->GetResource(KindOf(*hero).awaken_id);
    if (!recipe || hero->Awaken > 0) continue;
    for (const stAwakenMat& need : recipe->listMat)
      for (std::int32_t lower = (need.material - firstMaterial) / nextTier; lower > 0; --lower) {
        // Works upwards from the lowest tier. For 600021 there are two tiers below: first 600001
        // is made into 600011, then 600011 into 600021, each until the amount needed is there or
        // the request is refused.
        const std::int32_t from = need.material - lower * nextTier;
        while (account_.Amount(from + nextTier) < need.material_count && Ask(CI_ItemCompose, from, ratio)) {
        }
      }
    // Asked even if materials are still short; the server then refuses, and the next Grow tries
    // again.
    Ask(CI_AwakenHero, hero->HSN, std::int32_t{0});
  }
}

/// Heroes of one and two stars, and the fairies for it. Those of three are kept for promotions.
void FreePlayer::Feed() {
  constexpr std::int32_t mostStars = 2;
  // Food is given one by one, so that it stops as soon as the hero is at his highest level and the
  // rest is left for the next in the team.
  for (const Ptr<HeroData>& hero : Core())
    for (const std::int32_t food : Spare([](const HeroData& other) {
           const SkillFairy fairy = FairyKind(other);
           return fairy == SkillFairy::Exp || (fairy == SkillFairy::None && other.StarGrade <= mostStars);
         }))
      if (hero->isMaxLevel() || !Ask(CI_LevelUpHero, hero->HSN, std::vector{food}, std::uint8_t{0})) break;
}

// --- Runes

/// The best first, to who wears most of its set, or else to whose class it suits.
void FreePlayer::FitRunes() {
  // Collected before anything is put on, since equipping may change the inventory that is being
  // walked.
  std::vector<Ptr<InventoryData>> runes;
  for (const auto& [isn, entry] : account_.dInventoryDatas->Datas)
    if (entry->sRuneData->ISN > 0) runes.push_back(entry);
  std::ranges::stable_sort(runes, std::greater(), [](const auto& rune) { return rune->ItemID % 10; });
  for (const Ptr<InventoryData>& rune : runes) {
    const std::int32_t set = SetOf(rune->ItemID), slot = rune->sRuneData->RuneSlot;
    const auto fit = [&](const Ptr<HeroData>& hero) {
      const Ptr<RuneData> worn = hero->dRuneDatas->GetData(slot);
      // 0 means no: a rune with as many stars or more stays where it is.
      if (worn && StarsOf(*worn) >= rune->ItemID % 10) return 0;
      int ofSet = 0;
      // The slot itself isn't counted, because its rune would make way for this one.
      for (const auto& [place, other] : hero->dRuneDatas->Datas) ofSet += place != slot && SetOf(other->ItemID) == set;
      const std::int32_t role = KindOf(*hero).classtype;
      // One rune of the same set counts more than the right class: 1 + 2 = 3 against 1 + 1 = 2.
      // The class also fits when a set that isn't for defence goes to neither guardian nor priest.
      return 1 + 2 * ofSet + (IsForDefence(set) == (role == Guardian || role == Priest));
    };
    const std::vector<Ptr<HeroData>> core = Core();
    // Among equals max_element keeps the first, so the hero further ahead in the team gets the
    // rune.
    const auto wearer = std::ranges::max_element(core, {}, fit);
    if (wearer != core.end() && fit(*wearer) > 0)
      Ask(CI_RuneEquip, (*wearer)->HSN, rune->ISN, rune->ItemID, std::uint8_t{0}, std::uint8_t{0});
  }
}

/// One step for each in turn, as long as he keeps some silver; the last steps when he doesn't know what else to do with
/// it.
void FreePlayer::RaiseRunes() {
  constexpr std::int32_t kept = 25000, plenty = 300000, enough = 9, enoughOfTheBest = 12, highest = 15, bestStars = 5;
  for (bool isMore = true; isMore;) {
    isMore = false;
    for (const Ptr<HeroData>& hero : Core())
      for (const auto& [slot, rune] : hero->dRuneDatas->Datas) {
        // Under 5 stars a rune goes to 9. With 5 it goes to 12, and on to 15 while he has more
        // than 300,000 silver. The silver is asked for again before each step, as the one before
        // may have cost some.
        const std::int32_t wanted = StarsOf(*rune) < bestStars ? enough : Silver() > plenty ? highest : enoughOfTheBest;
        if (Silver() > kept && rune->RuneLevel < wanted)
          isMore |= Ask(CI_HeroRuneUpgrade, hero->HSN, std::int32_t{slot});
      }
  }
}

void FreePlayer::SellRunes() {
  constexpr int mostKept = 60, bestStars = 5;
  int kept = 0;
  InventoryDatas sold;
  // Only runes of 5 stars reach the counter, since the test before it already settles the others.
  // The first 60 in the inventory's order stay, and what is to go is sold in a single request.
  for (const auto& [isn, entry] : account_.dInventoryDatas->Datas)
    if (entry->sRuneData->ISN > 0 && (entry->ItemID % 10 < bestStars || ++kept > mostKept)) sold.Datas.Set(isn, entry);
  if (!sold.Datas.Empty()) Ask(CI_ItemSellAll, sold);
}
