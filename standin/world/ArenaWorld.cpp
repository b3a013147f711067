/*
 * Runs a player's arena against a hundred made-up rivals, each worked out from his number when
 * needed. The player's side lies in Account: AdvanceArena closes a week that has ended,
 * MeetAttackers catches up on attacks against his defence, and DrawOpponents fills the slots he
 * can attack. PrizeOfOpponent and SettleAttack find the fight by the calendar's foughtSlot or
 * avenged. Place and ratio are stored beside the points and counts they come from, so FindPlace
 * has to run after a change to these.
 */
#include "standin/world/ArenaWorld.h"

#include <algorithm>
#include <set>
#include <tuple>
#include <utility>

#include "data/hero/DataHero_Tower.h"
#include "data/stage/DataStage_Arena_NPC_Deck.h"
#include "data/stage/DataStage_Arena_Rank_Reward.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/BattleResult.h"
#include "net/records/Friends.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/Runes.h"
#include "net/session/Calendar.h"
#include "standin/Account.h"
#include "standin/world/Players.h"
#include "standin/world/WorldCalendar.h"
#include "ui/stack/RvSceneManager.h"

using UtilFunction::GetArenaEndSeasonTime, UtilFunction::GetArenaWeekRewardCalcurateTime;

namespace {
constexpr std::int32_t rivals = 100, firstRival = 5000;  // the best has the next number
// Points fall evenly with the place: 1700 for the first, 1692 for the second, 908 for the
// hundredth.
constexpr std::int32_t startingPoints = 1000, masterPoints = 1500, topPoints = 1700, pointsPerPlace = 8;

std::int32_t PointsOfPlace(std::int32_t place) { return topPoints - pointsPerPlace * (place - 1); }
// Reverses PointsOfPlace, rounding up: 1692 gives place 2, level with the rival there, 1691 gives
// 3, and 1000 gives 707 / 8 + 1 = 89. The clamp puts whoever has fewer than 908 at 101, behind all
// rivals.
std::int32_t PlaceOfPoints(std::int32_t points) {
  return std::clamp((topPoints - points + pointsPerPlace - 1) / pointsPerPlace + 1, 1, rivals + 1);
}
// In thousandths of the number of masters, here 26: place 1 gives 0, place 14 gives 500, and from
// place 27 on it stays at 1000.
std::int32_t RatioOfPlace(std::int32_t place) { return std::min((place - 1) * 1000 / World::ArenaMasters(), 1000); }

void FindPlace(ArenaData& arena) {
  // His own attacks since the week began count, not his defences. Before the first his ranking is
  // 0, which RewardWeek and ArenaRanking take as unranked; the ratio is set all the same.
  const bool hasFought = arena.nAttackSuccessCount + arena.nAttackFailCount > 0;
  arena.nRanking = hasFought ? PlaceOfPoints(arena.nArenaPoint) : 0;
  arena.nMasterGradeRatio = RatioOfPlace(PlaceOfPoints(arena.nArenaPoint));
}

Ptr<RankingData> RankingRow(const Account& account, std::int32_t csn, std::int32_t points) {
  const Ptr<FriendData> player = World::Describe(account, csn, _tagFRIENDSTATUS::ACCEPTED);
  const auto row = Make<RankingData>();
  row->nCSN = csn;
  row->sName = player->Name;
  row->nPlayerExp = player->PlayerExp;
  row->nHeroIndex = player->DefenderHeroID;
  row->nScore = points;
  return row;
}

/// Given and told by the next login: no answer of the arena has room for it.
void RewardWeek(Account& account) {
  ArenaData& arena = *account.sArenaData;
  const auto grade = DataStage_Arena_Rank_Reward::Instance()->GetRankPoint(arena.nArenaPoint, arena.nMasterGradeRatio);
  if (arena.nRanking < 1 || !grade) return;
  arena.nWeekRewardArenaPoint = arena.nArenaPoint;
  // Has to come before the loop, which overwrites columns 1 and 2: a reward still waiting there
  // would be lost.
  World::PayArenaWeek(account);  // one that no login has told of
  for (const int column : {1, 2}) {
    const auto reward = Make<InventoryData>();
    reward->ItemID = grade->excelData.weekly_reward_item[column];
    reward->Amount = grade->excelData.weekly_reward_count[column];
    // Stored without an ISN; by that PayArenaWeek knows that it is still to be given.
    account.m_mArenaWeekRewardInventoryDatas->Datas.Set(column, reward);
  }
}

void CloseWeek(Account& account, bool hasMissedOne) {
  RewardWeek(account);
  ArenaData& a = *account.sArenaData;
  // These are references, not copies, so both assignments below have to be done before the counts
  // are zeroed. The reward, too, needs the old numbers.
  const auto now = std::tie(a.nArenaPoint, a.nRanking, a.nMasterGradeRatio, a.nAttackSuccessCount, a.nAttackFailCount,
                            a.nDefenseSuccessCount, a.nDefenseFailCount);
  std::tie(a.nPrevArenaPoint, a.nPrevArenaRanking, a.nPrevMasterGradeRatio, a.nPrevAttackSuccessCount,
           a.nPrevAttackFailCount, a.nPrevDefenseSuccessCount, a.nPrevDefenseFailCount) = now;
  if (a.nArenaPoint > a.nBestArenaPoint)
    std::tie(a.nBestArenaPoint, a.nBestArenaRanking, a.nBestMasterGradeRatio, a.nBestAttackSuccessCount,
             a.nBestAttackFailCount, a.nBestDefenseSuccessCount, a.nBestDefenseFailCount) = now;
  if (hasMissedOne)  // and is rewarded for the week before it
    a.nPrevArenaPoint = a.nPrevArenaRanking = a.nPrevAttackSuccessCount = a.nPrevAttackFailCount =
        a.nPrevDefenseSuccessCount = a.nPrevDefenseFailCount = 0;
  a.nAttackSuccessCount = a.nAttackFailCount = a.nDefenseSuccessCount = a.nDefenseFailCount = a.nArenaStar = 0;
  // nSeason is still that of the closed week, as AdvanceArena sets the new one after this. Within
  // a season the points carry over.
  if (a.nSeason != GetArenaEndSeasonTime().nSeasonNum) a.nArenaPoint = startingPoints;
  FindPlace(a);
  account.sArenaMatchUserDatas->Datas.Clear();
}

// Hands a drawn rival an NPC deck's id but leaves him his heroes. PrizeOfOpponent finds the deck
// by nDefenderCSN, so that has to be the deck's id. The decks take turns by round; if there are
// none, he stays an ordinary rival.
void EnrolInSchool(ArenaMatchUserData& opponent, std::int32_t round) {
  const auto& decks = DataStage_Arena_NPC_Deck::Instance()->GetResEnumerator();
  if (decks.Empty()) return;
  const auto& [id, deck] = decks.At(round % decks.Count());
  opponent.nIsNPC = 1;
  opponent.nDefenderCSN = opponent.sHeroAccountStat->nCSN = opponent.sHeroCostumeListDatas->CSN = id;
  for (const auto& [hsn, hero] : opponent.mHeroDatas->Datas) hero->UserCSN = id;
}

// A slot whose hero the account doesn't have is skipped, so the team may be smaller than four, or
// empty.
std::vector<Ptr<HeroData>> Defenders(const Account& account) {
  constexpr std::size_t defenders = 4;
  std::vector<Ptr<HeroData>> team;
  if (const Ptr<DeckData>* const deck = account.sCharacterData->mStageDeckData->Datas.Find(DeckKey::arenaDefence))
    for (std::size_t slot = 0; slot < defenders; ++slot)
      if (const Ptr<HeroData>* hero = account.dHeroDatas->Datas.Find((*deck)->aSlotHero[slot].nSlotHSN))
        team.push_back(*hero);
  return team;
}

/// Every second attack gets through a defence that is as strong as its attackers, and more through a weaker one.
void Defend(Account& account, std::int32_t time) {
  constexpr std::int32_t stake = 4, kept = 20;
  ArenaData& arena = *account.sArenaData;
  const std::int32_t csn =
      firstRival + std::clamp(PlaceOfPoints(arena.nArenaPoint) + 5 - World::Pick(time, 0, 10), 1, rivals);
  const Ptr<ArenaMatchUserData> attacker = World::Rival(account, csn, 2);
  std::int32_t ours = 0, theirs = 0;
  for (const Ptr<HeroData>& hero : Defenders(account)) ours += World::StrengthOf(*hero);
  for (const auto& [hsn, hero] : attacker->mHeroDatas->Datas) theirs += World::StrengthOf(*hero);
  // Compares defences held to lost with our strength to theirs, multiplied out so that nothing is
  // divided by zero. At equal strength 0:0 holds, 1:0 falls and 1:1 holds again. At twice their
  // strength 1:1 and 2:1 hold, and 3:1 falls.
  const bool hasHeld = arena.nDefenseSuccessCount * theirs <= arena.nDefenseFailCount * ours;
  const auto record = Make<ArenaResultData>();
  record->nRSN = account.NewSerial();
  record->tBattleTime = time;
  // Told from the attacker's side: a defence that held is his LOSE.
  record->eResult = hasHeld ? _tagGAME_RESULT_TYPE::LOSE : _tagGAME_RESULT_TYPE::WIN;
  record->nAttackerCSN = csn;
  record->sAttackerName = attacker->sUserName;
  record->nAttackerPlayerExp = attacker->nPlayerExp;
  record->nAttackerArenaPoint = attacker->nArenaPoint;
  record->nAttackerMasterGradeRatio = attacker->nMasterGradeRatio;
  record->nAttackerHeroIndex = World::LeaderOf(csn);
  record->nRewardArenaStar = attacker->nRewardArenaStar;
  record->nDefenderCSN = Account::character;
  record->sDefenderName = account.sCharacterData->Name;
  record->nDefenderGetPoint = hasHeld ? stake : -stake;
  std::size_t slot = 0;
  for (const auto& [hsn, hero] : attacker->mHeroDatas->Datas) record->nAttackerHeroID[slot++] = hero->HeroID;
  arena.nArenaPoint += record->nDefenderGetPoint;
  ++(hasHeld ? arena.nDefenseSuccessCount : arena.nDefenseFailCount);
  auto& records = account.sArenaResultDatas->Datas;
  records.Set(record->nRSN, record);
  // The key is copied first, so that Remove isn't handed a part of the entry it takes out.
  if (records.Count() > kept) records.Remove(std::int32_t{records.At(0).first});
  account.sArenaResultNoticeDatas->Datas.Set(record->nRSN, record);
}
}  // namespace

void World::AdvanceArena(Account& account) {
  const std::int32_t weekEnd = GetArenaWeekRewardCalcurateTime();
  if (account.sArenaData->nArenaPoint < 1) account.sArenaData->nArenaPoint = startingPoints;
  // CloseWeek rewards by nRanking, so the place has to be right before the week is closed.
  FindPlace(*account.sArenaData);
  // Another region's weeks end an hour sooner or later; whoever goes there goes on with his.
  const std::int32_t before = std::exchange(account.calendar->arenaWeekEnd, weekEnd);
  // With 0 no week was seen before, and there is nothing to close. An hour's difference is no new
  // week, 7 days is one, and 14 days, being more than 8, means that a whole week went by without
  // him.
  if (before != 0 && weekEnd - before > secondsPerDay) CloseWeek(account, weekEnd - before > 8 * secondsPerDay);
  account.sArenaData->nSeason = GetArenaEndSeasonTime().nSeasonNum;
}

void World::PayArenaWeek(Account& account) {
  // What Give returns takes the reward's place. Once that has an ISN, another call passes it over
  // and pays nothing twice.
  for (auto& [column, reward] : account.m_mArenaWeekRewardInventoryDatas->Datas)
    if (reward->ISN == 0) reward = account.Give(reward->ItemID, reward->Amount);
}

/// Nobody attacks him before his first visit.
void World::MeetAttackers(Account& account) {
  constexpr std::int32_t interval = 6 * 3600, mostAtOnce = 2;
  const std::int32_t now = Account::Now();
  std::int32_t& last = account.calendar->lastDefence;
  // A long absence is cut to 15 hours: attacks then fall 9 and 3 hours before now, and the next
  // would be 3 hours ahead, so two is the most. A first visit only starts the clock.
  last = last == 0 ? now : std::max(last, now - mostAtOnce * interval - interval / 2);
  while (last + interval <= now) Defend(account, last += interval);
  FindPlace(*account.sArenaData);
}

void World::LockDefenders(Account& account) {
  for (const Ptr<HeroData>& hero : Defenders(account)) hero->Lock = 1;
}

void World::DrawOpponents(Account& account) {
  constexpr std::int32_t opponents = 4, spread = 5;
  const std::int32_t round = ++account.calendar->opponentsDrawn;
  // At least 20, so that four bands of five places fit. From place 89 the slots draw from 85 to
  // 89, 80 to 84, 75 to 79 and 70 to 74; from 20 the last band is 1 to 5.
  const std::int32_t place = std::clamp(PlaceOfPoints(account.sArenaData->nArenaPoint), opponents * spread, rivals);
  std::set<std::int32_t> leaders;  // whoever has the same leader has the same team
  account.sArenaMatchUserDatas->Datas.Clear();
  for (std::int32_t slot = 1; slot <= opponents; ++slot) {
    std::int32_t csn = 0;
    // Goes round the band until a leader comes who isn't in this draw yet. If all five are taken,
    // the last one tried stays.
    for (std::int32_t further = 0; further < spread; ++further) {
      csn = firstRival + place - (slot - 1) * spread - (Pick(round, slot, spread) + further) % spread;
      if (leaders.insert(LeaderOf(csn)).second) break;
    }
    // Slots 1 to 4 are worth 1, 1, 2 and 3 stars.
    const Ptr<ArenaMatchUserData> opponent = Rival(account, csn, std::max(slot - 1, 1));
    opponent->nSN = opponent->nMatchSlot = slot;
    if (slot == 1) EnrolInSchool(*opponent, round);
    account.sArenaMatchUserDatas->Datas.Set(slot, opponent);
  }
}

std::int32_t World::PrizeOfOpponent(const Account& account) {
  const WorldCalendar& calendar = *account.calendar;
  // In a revenge foughtSlot is ignored, since the enemy comes from the defence records and not
  // from the drawn opponents. There is no prize then, nor for an opponent who is no NPC.
  const Ptr<ArenaMatchUserData>* opponent =
      calendar.avenged > 0 ? nullptr : account.sArenaMatchUserDatas->Datas.Find(calendar.foughtSlot);
  const auto deck = opponent && (*opponent)->nIsNPC > 0
                        ? DataStage_Arena_NPC_Deck::Instance()->GetResource((*opponent)->nDefenderCSN)
                        : nullptr;
  return deck ? deck->excelData.NPC_Reward_Count : 0;
}

std::int32_t World::SettleAttack(Account& account, _tagGAME_RESULT_TYPE result) {
  const bool isWon = result == _tagGAME_RESULT_TYPE::WIN;
  FindPlace(*account.sArenaData);
  // `avenged` is the nRSN of the defence being answered. If that record is found, its stars are
  // paid and the drawn opponents stay untouched.
  if (const Ptr<ArenaResultData>* defence = account.sArenaResultDatas->Datas.Find(account.calendar->avenged)) {
    (*defence)->eRevengeStatus = isWon ? _tagARENA_REVENGE_STATUS::WIN : _tagARENA_REVENGE_STATUS::LOSE;
    return isWon ? (*defence)->nRewardArenaStar : 0;
  }
  const Ptr<ArenaMatchUserData>* opponent = account.sArenaMatchUserDatas->Datas.Find(account.calendar->foughtSlot);
  // Without such an opponent, as when CloseWeek has emptied the list, a win still brings one star.
  if (!opponent) return isWon;
  if (result != _tagGAME_RESULT_TYPE::LOSE) (*opponent)->isAlive = 0;
  return isWon ? (*opponent)->nRewardArenaStar : 0;
}

Ptr<ArenaMatchUserData> World::Rival(const Account& account, std::int32_t csn, std::int32_t stars) {
  const auto rival = Make<ArenaMatchUserData>();
  rival->nAttackerCSN = Account::character;
  rival->nDefenderCSN = rival->sHeroAccountStat->nCSN = rival->sHeroCostumeListDatas->CSN = csn;
  rival->sUserName = NameOf(csn);
  rival->nPlayerExp = ExpOf(account, csn);
  rival->nArenaPoint = PointsOfPlace(csn - firstRival);
  const std::int32_t place = csn - firstRival, own = account.sArenaData->nRanking;
  // The player's row pushes the rivals from his place on down by one: with him at 89, rival 89 is
  // listed 90th.
  rival->nMasterGradeRatio = RatioOfPlace(own >= 1 && own <= place ? place + 1 : place);  // as the ranking lists him
  rival->nRewardArenaStar = stars;
  rival->isAlive = 1;
  // Gives -7, -3 and 1 for 1, 2 and 3 stars.
  const std::int32_t levelsAhead = 4 * stars - 11;
  const bool isForNewcomers = stars == 1;  // who have no runes yet
  std::size_t slot = 0;
  for (const Ptr<HeroData>& hero : TeamOf(account, csn, levelsAhead)) {
    if (isForNewcomers) {
      hero->dRuneDatas->Datas.Clear();
      hero->Awaken = 0;
    }
    rival->mHeroDatas->Datas.Set(hero->HSN, hero);
    rival->sDeckList->aSlotHero[slot++].nSlotHSN = hero->HSN;
  }
  for (const auto& [skill, row] : DataHero_Tower::Instance()->GetResEnumerator()) {
    const auto tower = Make<GuardTowerData>();
    tower->GuardTowerDataIndex = skill;
    tower->Level = Pick(csn, skill, stars + 1);
    rival->mGuardTowerData->SetData(tower);
  }
  return rival;
}

RankingDatas World::ArenaRanking(const Account& account, bool isLastWeek) {
  const ArenaData& arena = *account.sArenaData;
  RankingDatas ranking;
  for (std::int32_t place = 1; place <= rivals; ++place) {
    ranking.Datas.push_back(RankingRow(account, firstRival + place, PointsOfPlace(place)));
    ranking.Datas.back()->nWinCount = (rivals - place) / 3 + Pick(place, 0, 5);
    ranking.Datas.back()->nDefenseWinCount = Pick(place, 1, 9);
  }
  // An unranked player has 0 here and gets no row. The highest place, 101, inserts at the end. The
  // rivals' rows are the same for both weeks.
  if (const std::int32_t own = isLastWeek ? arena.nPrevArenaRanking : arena.nRanking; own >= 1) {
    const auto me = RankingRow(account, Account::character, isLastWeek ? arena.nPrevArenaPoint : arena.nArenaPoint);
    me->nWinCount = isLastWeek ? arena.nPrevAttackSuccessCount : arena.nAttackSuccessCount;
    me->nDefenseWinCount = isLastWeek ? arena.nPrevDefenseSuccessCount : arena.nDefenseSuccessCount;
    ranking.Datas.insert(ranking.Datas.begin() + own - 1, me);
  }
  std::int32_t place = 0;
  // Numbered when the player's row is in, so that no place comes twice.
  for (const Ptr<RankingData>& row : ranking.Datas) row->nNum = row->nRanking = ++place;
  return ranking;
}

std::int32_t World::ArenaPointsOf(std::int32_t csn) {
  constexpr std::int32_t ofPoints = 4;
  const std::int32_t place = csn - firstRival;
  // Whoever isn't numbered 5001 to 5100 has no place among the rivals and gets points made from
  // his number.
  return place >= 1 && place <= rivals ? PointsOfPlace(place) : 950 + Pick(csn, ofPoints, 500);
}

std::int32_t World::ArenaRatioOf(std::int32_t place) { return RatioOfPlace(place); }

// Counts the rivals with at least 1500 points: 1499 would be place 27, so 26 stand before it.
// RatioOfPlace divides by this, so masterPoints must not exceed topPoints, or it would be 0.
std::int32_t World::ArenaMasters() { return PlaceOfPoints(masterPoints - 1) - 1; }
