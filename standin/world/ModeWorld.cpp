/*
 * Fills the rifts, towers and lent heroes with other players' doings, worked out from a fixed
 * table of adventurers, the account and the clock. Rifts are closed, rewarded and opened in one
 * pass over the account's list, and the questions about visitors read that same list. The hard
 * tower's season passes through three fields of the tower's record: the floors climbed now, those
 * of the season before, and whether that season's reward was given. Turning the season shifts
 * them, paying marks the reward as given, and telling reads what paying left behind, so the calls
 * must come in that order.
 */
#include "standin/world/ModeWorld.h"

#include <algorithm>
#include <iterator>
#include <map>
#include <utility>
#include <vector>

#include "cards/stage/StageRules.h"
#include "cards/stage/TowerRules.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_PlayerLv.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/quest/QuestType.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/DataStage_Tower_Floor.h"
#include "data/stage/DataStage_Tower_Rank.h"
#include "net/records/Account.h"
#include "net/records/Friends.h"
#include "net/records/Quests.h"
#include "net/records/Rifts.h"
#include "net/records/StageProgress.h"
#include "net/records/Tower.h"
#include "standin/Account.h"
#include "standin/Habits.h"
#include "standin/world/EventCalendar.h"
#include "standin/world/Players.h"
#include "standin/world/QuestLedger.h"

namespace ModeWorld {
namespace {
// The order carries meaning: VisitorsOf takes adventurers from the front, and OpenRifts picks a
// finder by position. Moving an entry changes who is seen in rifts that are already open.
constexpr Adventurer adventurers[] = {{3501, "Aurelia", "Silver Oaks"},
                                      {3502, "Bramwell", "Night Watch"},
                                      {3503, "Corvin", ""},
                                      {3504, "Dagny", "River Clan"},
                                      {3505, "Eskil", "Silver Oaks"},
                                      {3506, "Fenna", "Night Watch"},
                                      {3507, "Garrick", ""},
                                      {3508, "Hollis", "River Clan"},
                                      {3509, "Isaura", "Silver Oaks"},
                                      {3510, "Joren", "Night Watch"},
                                      {3511, "Kestrel", ""},
                                      {3512, "Linnea", "River Clan"}};
constexpr std::int32_t adventurerCount = std::ssize(adventurers);
constexpr int secondHalfBegins = 15;  // of the hard tower

// The number must stay between 0 and 9, or serials collide: number 10 of 3501 would be 35020,
// which is number 0 of 3502. Stars follow the level, so level 30 gives 4 and level 60 gives 7, cut
// to 6, but never fewer than the kind starts with.
Ptr<HeroData> NewHero(const DataHero_HeroBaseRow& kind, std::int32_t csn, std::int32_t number, std::int32_t level) {
  const auto hero = Make<HeroData>();
  hero->UserCSN = csn;
  hero->HSN = csn * 10 + number;
  hero->HeroID = kind.excelData.id;
  hero->Level = level;
  hero->StarGrade = std::clamp(level / 10 + 1, kind.excelData.stargrade, 6);
  hero->SkillID = kind.listSkill;
  return hero;
}

/// Nobody can enter it any more, but it may be listed for another hour.
bool HasRunOut(const Ptr<RiftDungeonData>& rift) {
  // A rift has run out at the very second of its end. If that is 1000, it goes at 1000, or at 4600
  // when closed rifts stay listed.
  return rift->RunoutTime + (Habits::closedRifts ? 3600 : 0) <= Account::Now();
}

/// When it closes, its finder or the members of its guild: for their first victory in it, and when enough players have
/// come.
void RewardOpener(Account& account, const RiftDungeonData& rift) {
  // Nothing here notes that the reward was sent. It comes once because OpenRifts erases the rift
  // right after this call.
  const auto area = DataStage_AreaBase::Instance()->GetResource(rift.AreaIndex);
  const bool isGuilds = rift.GuildSN > 0;
  if (!area || (isGuilds ? rift.GuildSN != account.sCharacterData->GuildSN : rift.FinderCSN != Account::character))
    return;
  const stResData_Area& told = area->excelData;
  const char* const reason = isGuilds ? "For your guild's rift." : "For the rift that you found.";
  if (rift.MyTicketCount > 0)
    EventCalendar::MailGift(account, told.rift_first_reward_id, told.rift_first_reward_count, reason);
  if (rift.TotalUserCount >= told.rift_join_require_person)
    EventCalendar::MailGift(account, told.rift_join_reward_id, told.rift_join_reward_count, reason);
}
}  // namespace

void OpenRifts(Account& account) {
  auto& rifts = account.lRiftDungeonDatas->Datas;
  // Rewards come before erasing, since they are reckoned from the rift's own record. Both happen
  // before the check for entry, so old rifts close even for a player who can't enter new ones.
  for (const Ptr<RiftDungeonData>& rift : rifts)
    if (HasRunOut(rift)) RewardOpener(account, *rift);
  std::erase_if(rifts, HasRunOut);
  if (!CanEnterRifts(account)) return;
  for (const auto& [index, area] : DataStage_AreaBase::Instance()->GetResEnumerator()) {
    if (area->eAreaModeType != AreaModeType::RiftDungeon || area->excelData.rift_open_time <= 0) continue;
    // One rift for an area at a time, whoever found it. One that is still listed in its extra hour
    // also holds the place, so its successor waits until it is erased.
    if (std::ranges::count(rifts, index, &RiftDungeonData::AreaIndex) > 0) continue;
    // The same area always gets the same finder: area 14 leaves 2, which is Corvin.
    const Adventurer& finder = adventurers[index % adventurerCount];
    const auto rift = Make<RiftDungeonData>();
    rift->RID = account.NewSerial();
    rift->FinderCSN = finder.csn;
    rift->FinderName = finder.name;
    rift->AreaIndex = index;
    rift->RunoutTime = Account::Now() + area->excelData.rift_open_time;
    // These three are the first three adventurers for VisitorsOf. The finder need not be one of
    // them, which is why LastRiftOf asks for him separately.
    rift->TotalUserCount = 3;
    rift->TotalEnterCount = 6;
    rifts.push_back(rift);
  }
}

std::span<const Adventurer> Adventurers() { return adventurers; }

const Adventurer* AdventurerOf(std::int32_t csn) {
  const auto found = std::ranges::find(adventurers, csn, &Adventurer::csn);
  return found == std::end(adventurers) ? nullptr : found;
}

// Never null: a kind that the table doesn't have gives an empty hero, so callers needn't check the
// pointer.
Ptr<HeroData> HeroOf(std::int32_t csn, std::int32_t number, std::int32_t level) {
  const auto kind = DataHero_HeroBase::Instance()->GetResource(World::HeroKindOf(csn, number));
  return kind ? NewHero(*kind, csn, number, level) : Make<HeroData>();
}

// Without a defender the lent hero has level 1. Who is no friend, or shows a hero that the table
// doesn't have, lends his number 0 from HeroOf.
Ptr<HeroData> LentBy(const Account& account, std::int32_t csn) {
  const Ptr<HeroData> defender = account.dHeroDatas->GetData(account.sCharacterData->DefenderHero);
  const std::int32_t level = defender ? defender->Level : 1;
  const Ptr<FriendData> lender = account.dFriendDatas->GetData(csn);
  const auto shown = lender ? DataHero_HeroBase::Instance()->GetResource(lender->DefenderHeroID) : nullptr;
  return shown ? NewHero(*shown, csn, 0, level) : HeroOf(csn, 0, level);
}

namespace {
struct HardResult {
  std::int32_t place = 0, thousandths = 0;
  std::vector<std::pair<std::int32_t, std::int32_t>> rewards;  // items and amounts
};
/// As the tower's list of rewards reckons it: who is first is among the best.
HardResult HardResultOf(std::int32_t floors) {
  constexpr std::int32_t climbers = adventurerCount + 1;
  HardResult result;
  result.place = HardPlaceOf(floors);
  // Rounded up, with 13 climbers: place 1 gives 0, place 2 gives 77 and place 13 gives 924.
  // Without the subtraction of one, the first would never reach 0.
  result.thousandths = ((result.place - 1) * 1000 + climbers - 1) / climbers;
  if (const auto rank = DataStage_Tower_Rank::Instance()->GetRankRatio(result.thousandths))
    for (const int number : {1, 2})
      if (const std::int32_t item = rank->excelData.season_reward_index[number]; item > 0)
        result.rewards.emplace_back(item, rank->excelData.season_reward_index_count[number]);
  return result;
}

// A season without floors leaves 0 here and owes nothing. The second field is 0 until
// PayHardSeason sets it, and TurnTowerSeason puts it back to 0.
bool IsHardSeasonDue(const TowerStageData& tower) {
  return tower.nPrevTowerHardFloor > 0 && tower.nTowerHardReward == 0;
}

/// What waited on the floors of a season's tower: the next one has other floors, which nobody has climbed yet.
void MailRestOfFloors(Account& account) {
  // Summed by item, so that two floors with 50 and 30 of the same one make a single mail of 80.
  std::map<std::int32_t, std::int32_t> rest;
  for (const auto& [index, quest] : DataQuest_Achievement::Instance()->GetResEnumerator()) {
    if (_tagQUESTTYPE(quest->excelData.type) != _tagQUESTTYPE::TOWER_HARD_QUEST ||
        !QuestLedger::IsRewardDue(account, *quest))
      continue;
    // Marks the quest as rewarded, so that the floor's reward can't be collected again after it
    // has been mailed.
    const auto taken = Make<QuestData>();
    taken->QuestIndex = quest->excelData.index;
    taken->CompleteDate = Account::Now();
    QuestLedger::Rewarded(account, *quest).Datas.Set(taken->QuestIndex, taken);
    rest[quest->excelData.rewarditem] += quest->excelData.count;
  }
  for (const auto& [item, amount] : rest)
    EventCalendar::MailGift(account, item, amount, "Left for you on the floors of the hard tower.");
  account.sTowerStageData->nTowerHardRewardBestFloor = 0;
}
}  // namespace

void TurnTowerSeason(Account& account) {
  TowerStageData& tower = *account.sTowerStageData;
  const DateTime now = UtilFunction::RegionNow();
  // Numbers the halves of months without gaps: 14 March 2024 gives 48582, the 15th gives 48583 and
  // 1 April gives 48584. December's second half is likewise followed directly by January's first.
  const std::int32_t hardSeason = (now.Year() * 12 + now.Month()) * 2 + (now.Day() >= secondHalfBegins);
  // 0 means that no season has been noted yet; then there is nothing to close and the number is
  // only stored.
  if (account.hardTowerSeason != 0 && account.hardTowerSeason != hardSeason) {
    // Must come before the floors are shifted below, which overwrites the ones that this reward is
    // reckoned from. After a pause of several seasons the shift still happens once, so the floors
    // last climbed count as the previous season's.
    if (IsHardSeasonDue(tower))  // no login has told of it
      for (const auto& [item, amount] : HardResultOf(tower.nPrevTowerHardFloor).rewards)
        EventCalendar::MailGift(account, item, amount, "For a season of the hard tower.");
    MailRestOfFloors(account);
    tower.nPrevTowerHardFloor = std::exchange(tower.nTowerHardFloor, 0);
    tower.nTowerHardReward = tower.nTowerHardFloorClearTurn = 0;
  }
  account.hardTowerSeason = hardSeason;
  if (tower.nNextResetTime > Account::Now()) return;
  // Without an earlier reset time this is the first call, and floors already climbed are kept.
  if (tower.nNextResetTime != 0) tower.nTowerNormalFloor = 0;
  // December divides to 1 and leaves 0, so it gives month 1 of the next year; November gives month
  // 12 of the same one.
  const DateTime nextMonth(now.Year() + now.Month() / 12, now.Month() % 12 + 1, 1);
  // Only the distance is taken from the region's clock and then added to the server's time, so the
  // two may differ by an offset.
  tower.nNextResetTime = Account::Now() + static_cast<std::int32_t>(nextMonth.seconds - now.seconds);
  tower.nTowerCurrentYear = now.Year();
  tower.nTowerCurrentMonth = now.Month() - 1;
}

// Compares with the month and floors that TurnTowerSeason sets, so it has to run after it. Battles
// outside the towers are left alone.
void ForgetFloorOfLastSeason(Account& account) {
  const TowerStageData& tower = *account.sTowerStageData;
  const auto stage = DataStage_StageBase::Instance()->GetResource(account.sLastBattleData->StageIndex);
  const auto area = stage ? DataStage_AreaBase::Instance()->GetResource(stage->excelData.area) : nullptr;
  if (!area || area->eAreaModeType != AreaModeType::TowerDungeon) return;
  const auto floor =
      DataStage_Tower_Floor::Instance()->GetResourceByStage(area, tower.nTowerCurrentMonth, stage->excelData.Index);
  const std::int32_t hardTower =
      TowerRules::AreaOf(TowerRules::HardModeOf(UtilFunction::RegionNow()))->excelData.area_index;
  const bool isOfThisSeason = !StageRules::IsHardTower(area) || area->excelData.area_index == hardTower;
  // The battle stays if its floor belongs to this month's tower and is at most the next one to
  // climb. After a reset to 0 only floor 1 passes.
  if (isOfThisSeason && floor && floor->excelData.floor <= tower.GetCurrentFloor(area) + 1) return;
  if (account.sLastBattleData->RewardCrystal > 0)  // else the floor was free
    account.Give(_tagITEMID::AP, stage->excelData.cost);
  account.sLastBattleData->ClearData();
}

std::int32_t TowerFloorOf(const Account& account, std::int32_t csn) {
  constexpr std::int32_t towerFloor = 702, longestMonth = 31 * secondsPerDay;
  const std::int32_t level = DataMain_PlayerLv::Instance()->GetPlayerExpLevel(World::ExpOf(account, csn));
  // Others end between their level and their own pick, whichever is lower: at level 10 nobody gets
  // beyond floor 20.
  const std::int64_t highest = AdventurerOf(csn) ? 100 : std::min(5 + World::Pick(csn, towerFloor, 60), 2 * level);
  const std::int32_t left = UtilFunction::GetMonthlyInitTime() - Account::Now();
  // Grows evenly towards the month's end: with 10 days left an adventurer stands at 100 * 21 / 31
  // = 67. Shorter months begin a little above 0, as they are measured against 31 days.
  return static_cast<std::int32_t>(highest * std::max(longestMonth - left, 0) / longestMonth);
}

// In thousandths: a week into a season of 14 days gives 500. The cap keeps the result from
// exceeding the whole.
std::int32_t HardSeasonPassed() {
  const DateTime now = UtilFunction::RegionNow();
  const DateTime begin(now.Year(), now.Month(), now.Day() >= secondHalfBegins ? secondHalfBegins : 1);
  const std::int64_t length = TowerRules::SeasonOf(TowerRules::HardModeOf(now), now).end.seconds - begin.seconds;
  const std::int64_t passed = std::min<std::int64_t>(now.seconds - begin.seconds, length);
  return static_cast<std::int32_t>(passed * wholeSeason / length);
}

std::int32_t HardFloorsAt(std::int32_t place, std::int32_t passed) {
  // At the season's end place 1 has 100 floors, place 2 has 49 and place 12 has 2; halfway, the
  // first has 50. All begin at 1. The place must be at least 1, and floors fall strictly from
  // place to place up to 12, which HardPlaceOf relies on.
  return 1 + (100 / place - place / 2 - 1) * passed / wholeSeason;
}

// Counts the adventurers who are strictly higher, so a tie goes to the asker: 49 floors at the end
// take place 2. Who is below all twelve gets 13.
std::int32_t HardPlaceOf(std::int32_t floors, std::int32_t passed) {
  std::int32_t place = 1;
  while (place <= adventurerCount && HardFloorsAt(place, passed) > floors) ++place;
  return place;
}

void PayHardSeason(Account& account) {
  TowerStageData& tower = *account.sTowerStageData;
  if (!IsHardSeasonDue(tower)) return;
  tower.nTowerHardReward = 1;
  account.m_mTowerStageRewardInventoryDatas->Datas.Clear();
  // Keeps what Give returns, numbered from 1, for TellHardSeason to send. The list belongs to a
  // temporary result, which the loop keeps alive.
  for (std::int32_t number = 1; const auto& [item, amount] : HardResultOf(tower.nPrevTowerHardFloor).rewards)
    account.m_mTowerStageRewardInventoryDatas->Datas.Set(number++, account.Give(item, amount));
}

void TellHardSeason(Account& account, OutPacket& answer) {
  InventoryDatas& rewards = *account.m_mTowerStageRewardInventoryDatas;
  // The rewards kept by PayHardSeason decide whether there is something to tell. Without them a
  // lone 0 is written, and the place, thousandths and rewards don't follow.
  const std::int32_t floors = rewards.Datas.Empty() ? 0 : account.sTowerStageData->nPrevTowerHardFloor;
  answer.Encode4(floors);
  if (floors == 0) return;
  const HardResult result = HardResultOf(floors);
  answer.Encode4(result.place);
  answer.Encode4(result.thousandths);
  answer(rewards);
}

void ForgetToldRewards(Account& account) {
  auto& week = account.m_mArenaWeekRewardInventoryDatas->Datas;
  // The first entry speaks for the whole week: a serial other than 0 shows that its items were
  // given.
  if (!week.Empty() && week.begin()->second->ISN != 0) week.Clear();  // else the next login gives and tells it
  account.m_mTowerStageRewardInventoryDatas->Datas.Clear();
}

void RenewRifts(Account& account) {
  const auto& rifts = account.lRiftDungeonDatas->Datas;
  // An empty list must count too, or a player who has just come far enough would get no rifts
  // until one ran out.
  if (rifts.empty() || std::ranges::any_of(rifts, HasRunOut)) OpenRifts(account);
}

bool CanEnterRifts(const Account& account) {
  const auto rifts = DataStage_AreaBase::Instance()->GetResource(AreaIndex::rift);
  return rifts && account.dStageClearGrades->GetData(rifts->excelData.prev_stage);
}

RiftDungeonDatas RiftsFor(const Account& account) {
  RiftDungeonDatas rifts = *account.lRiftDungeonDatas;
  // Erases from the copy, so the account keeps the rifts of a former guild. Those with guild
  // number 0 are shown to everybody.
  std::erase_if(rifts.Datas, [&](const Ptr<RiftDungeonData>& rift) {
    return rift->GuildSN != 0 && rift->GuildSN != account.sCharacterData->GuildSN;
  });
  return rifts;
}

std::span<const Adventurer> VisitorsOf(const RiftDungeonData& rift) {
  // The player is among the total once he has entered, and is taken off: a total of 4 then leaves
  // three others. The clamp keeps the span within the table.
  const std::int32_t others = rift.TotalUserCount - (rift.MyEnterCount > 0);
  return Adventurers().first(static_cast<std::size_t>(std::clamp(others, 0, adventurerCount)));
}

std::int32_t LastRiftOf(const Account& account, std::int32_t csn) {
  std::int32_t last = 0;
  for (const Ptr<RiftDungeonData>& rift : account.lRiftDungeonDatas->Datas) {
    const auto area = DataStage_AreaBase::Instance()->GetResource(rift->AreaIndex);
    // Taking the open time off the end gives back the moment when OpenRifts made the rift.
    if (area && (rift->FinderCSN == csn || std::ranges::count(VisitorsOf(*rift), csn, &Adventurer::csn) > 0))
      last = std::max(last, rift->RunoutTime - area->excelData.rift_open_time);
  }
  return std::min(last, Account::Now());
}

bool Resumes(Account& account, std::int32_t stage) {
  // The flag is cleared before the stages are compared, so starting another stage uses up the
  // chance as well. With the comparison first, the flag would outlive such a start.
  return std::exchange(account.isBattleBrokenOff, false) && account.sLastBattleData->StageIndex == stage;
}
}  // namespace ModeWorld
