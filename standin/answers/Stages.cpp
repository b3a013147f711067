/*
 * Starts battles and tells about rifts and stage statistics. StartExploreStage finds the stage,
 * lets Enter check and charge the entry unless the battle is resumed, and then records the deck
 * and the possible refunds in the account's last battle. Its answer ends with the first round's
 * enemies and the borrowed helper. GiveUpBattle clears that record again. The rift handlers read
 * the rifts whose visits CountEntry counts.
 */
#include <algorithm>

#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_Roundgroup.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/DataStage_StageMonsterGroupBase.h"
#include "data/stage/DataStage_Tower_Floor.h"
#include "net/records/Account.h"
#include "net/records/BattleResult.h"
#include "net/records/Friends.h"
#include "net/records/HeroBook.h"
#include "net/records/Heroes.h"
#include "net/records/Rifts.h"
#include "net/records/ServerEvents.h"
#include "net/records/StageProgress.h"
#include "net/records/Tower.h"
#include "net/session/Calendar.h"
#include "standin/Answers.h"
#include "standin/world/ModeWorld.h"
#include "standin/world/Players.h"
#include "standin/world/QuestLedger.h"

namespace {
using namespace PacketProtocol;
constexpr std::int32_t noSuchStage = 29001;

/// The enemies of the first round.
HeroUnitDatas EnemiesOf(const stResData_Stage& stage) {
  HeroUnitDatas units;
  // Rounds are numbered from 1. If the round or its monster group isn't in the tables, the units
  // go out in their default state.
  const auto round = DataStage_Roundgroup::Instance()->GetResource(stage.roundgroup_id, 1);
  const auto group =
      round ? DataStage_StageMonsterGroupBase::Instance()->GetResource(round->excelData.monstergroup_id) : nullptr;
  if (!group) return units;
  for (std::size_t slot = 0; slot < units.aUnitDatas.size(); ++slot) {
    const StageMonsterInfo& monster = group->listStageMonsterInfo[slot];
    HeroUnitData& unit = units.aUnitDatas[slot];
    unit.nUnitIndex = monster.nIndex;
    unit.nUnitRespawnPos = monster.nRespawn_pos;
    // The group's additions may be negative, so level and stars are held at 1 or more: a stage
    // level of 2 with an addition of -5 gives 1, not -3.
    unit.nUnitLevel = std::max(1, stage.monsterlv + monster.nAddLevel);
    unit.nUnitStarGrade = std::max(1, stage.monsterstargrade + monster.nAddStarGrade);
    // mon_leader counts the slots from 1 while the loop counts from 0, so a value of 3 makes slot
    // 2 the leader.
    unit.nLeader = static_cast<std::int32_t>(slot) + 1 == group->excelData.mon_leader;
  }
  return units;
}

/// The friend or stranger in the deck, with the hero that was offered.
void WriteHelper(const Account& account, const DeckData& deck, OutPacket& answer) {
  // Only the first slot with a positive nFriendCSN is told as the helper.
  const auto slot = std::ranges::find_if(deck.aSlotHero, [](const auto& place) { return place.nFriendCSN > 0; });
  // The byte tells the client whether the three helper records follow; after a 0 nothing more is
  // written.
  answer.Encode1(slot != deck.aSlotHero.end());
  if (slot == deck.aSlotHero.end()) return;
  // For a friend this is the account's own record, so the new help time stays with it. Anybody
  // else gets a fresh record that lives for this answer only.
  const Ptr<FriendData>* known = account.dFriendDatas->Datas.Find(slot->nFriendCSN);
  const Ptr<FriendData> helper = known ? *known : Make<FriendData>();
  helper->FriendCSN = slot->nFriendCSN;
  helper->FriendHelpTime = Account::Now();
  if (const ModeWorld::Adventurer* stranger = ModeWorld::AdventurerOf(helper->FriendCSN)) helper->Name = stranger->name;
  const Ptr<HeroData> hero = ModeWorld::LentBy(account, helper->FriendCSN);
  // The lent hero takes the number under which the deck holds him, so that the two can be matched.
  hero->HSN = slot->nSlotHSN;
  HeroCostumeDatas costumes;
  answer(*helper);
  answer(*hero);
  answer(costumes);
}

bool IsClearedFloor(const Account& account, const stResData_Stage& stage) {
  // Stages outside the tower are never cleared floors here. Enter and StartExploreStage both rely
  // on this answer, for the price and for the refunds.
  const TowerStageData& tower = *account.sTowerStageData;
  const auto area = DataStage_AreaBase::Instance()->GetResource(stage.area);
  return area && area->eAreaModeType == AreaModeType::TowerDungeon &&
         DataStage_Tower_Floor::Instance()->CheckRetryTowerMode(area, tower.nTowerCurrentMonth, stage.Index,
                                                                tower.GetCurrentFloor(area) + 1);
}

/// Floors that are cleared cost nothing, and events lower the price.
std::int32_t PriceOf(Account& account, const stResData_Stage& stage, const Ptr<const DataStage_AreaBaseRow>& area) {
  if (IsClearedFloor(account, stage)) return 0;
  // An event for the area's own mode goes before one for mode 0, which serves as the fallback for
  // any mode. nValue1 is a percentage, and the result is rounded up: a cost of 5 at 50 gives (250
  // + 99) / 100 = 3, and a cost of 1 still gives 1.
  for (const std::int32_t mode : {area->excelData.mode, 0})
    if (const auto event = account.lGMEventDatas->GetActiveDataByValue2(_tagGMEVENT_TYPE::AP_PRICE, mode))
      return (stage.cost * event->nValue1 + 99) / 100;
  return stage.cost;
}

/// As the client counts it: also when a battle is resumed.
void CountEntry(Account& account, const stResData_Stage& stage, std::int32_t run) {
  // Without a positive run there is no area to look at, and nothing is counted.
  const auto area = run > 0 ? DataStage_AreaBase::Instance()->GetResource(stage.area) : nullptr;
  if (!area) return;
  if (area->eAreaModeType == AreaModeType::TowerDungeon)
    QuestLedger::Count(account, _tagQUESTCATEGORY::TOWER_ENTER_TOTAL);
  const bool isRift = area->eAreaModeType == AreaModeType::RiftDungeon;
  if (const Ptr<RiftDungeonData> rift = isRift ? account.lRiftDungeonDatas->GetData(run) : nullptr) {
    // The first entry of the player adds a user to the rift, and each entry adds to the total:
    // three entries raise TotalUserCount by 1 and TotalEnterCount by 3.
    if (rift->MyEnterCount++ == 0) ++rift->TotalUserCount;
    ++rift->TotalEnterCount;
  }
}

/// Pays for the entry. Returns 1 if it is one of the day's entries into the hard tower.
std::int32_t Enter(Account& account, const stResData_Stage& stage, std::int32_t run) {
  constexpr std::int32_t riftIsClosed = 20500;
  // All refusals for a missing area or a closed rift come before Take, so a failed entry costs no
  // AP.
  const auto area = DataStage_AreaBase::Instance()->GetResource(stage.area);
  if (!area) throw Refusal(noSuchStage);
  const bool isRift = area->eAreaModeType == AreaModeType::RiftDungeon && run > 0;
  const Ptr<RiftDungeonData> rift = isRift ? ModeWorld::RiftsFor(account).GetData(run) : nullptr;
  // A rift that ends in this very second is already closed.
  if (isRift && (!rift || rift->RunoutTime <= Account::Now())) throw Refusal(riftIsClosed);
  const std::int32_t price = PriceOf(account, stage, area);
  account.Take(_tagITEMID::AP, price);
  if (area->eAreaModeType == AreaModeType::SpecialDungeon)  // a victory counts for the day of its start
    account.dSpecialDungeonTicketDatas->GetDataByStageIndex(stage.Index)->tEnterResetTime =
        UtilFunction::GetDailyInitTime();
  // Hard areas have a difficulty other than 0. An entry with a price of 0, such as one to a
  // cleared floor, doesn't use up the day's count. The flag adds 1 or 0 to the counter.
  const bool isCounted =
      area->eAreaModeType == AreaModeType::TowerDungeon && area->excelData.difficulty != 0 && price > 0;
  account.sTowerStageData->nTowerHardEnterCount += isCounted;
  return isCounted;
}

void StartExploreStage(Account& account, InPacket& request, OutPacket& answer) {
  const std::int32_t index = request.Decode4(), run = request.Decode4();
  const auto deck = Make<DeckData>();
  request(*deck);
  const auto stage = DataStage_StageBase::Instance()->GetResource(index);
  if (!stage) throw Refusal(noSuchStage);
  const bool isResumed = ModeWorld::Resumes(account, index);
  // A resumed battle has been paid for at its first start, so it skips Enter with its checks and
  // its price and reports no hard entry.
  const std::int32_t hardEntries = isResumed ? 0 : Enter(account, stage->excelData, run);
  CountEntry(account, stage->excelData, run);
  // The deck is kept twice: under its stage, to be offered there again, and in the last battle,
  // for the fight itself.
  account.sCharacterData->mStageDeckData->SetDataByStageIndex(index, *deck);
  LastBattleData& battle = *account.sLastBattleData;
  battle.StageIndex = index;
  battle.DungeonSN = run;
  battle.sLastDeckData = deck;
  const bool isPaid = !IsClearedFloor(account, stage->excelData);
  // A resumed battle keeps the refunds that were set when it began. The division drops the
  // remainder: a cost of 6 gives back 1, a cost of 3 nothing. It starts from the full cost of the
  // stage, not from the price of an event.
  if (!isResumed) {
    battle.RewardCrystal = isPaid;
    battle.RewardAP = isPaid ? stage->excelData.cost / 4 : 0;  // a win gives back a part at most
  }

  HeroUnitDatas enemies = EnemiesOf(stage->excelData);
  answer.Encode4(index);
  answer.Encode4(run);
  answer(*account.sTicketData);
  answer.Encode4(hardEntries);
  answer(*deck);
  answer(battle.RewardCrystal)(battle.RewardAP)(enemies);
  WriteHelper(account, *deck, answer);
}

void GiveUpBattle(Account& account, InPacket&, OutPacket&) {
  // The record and the flag are reset together, so that no trace of a battle to resume is left in
  // either.
  account.sLastBattleData->ClearData();
  account.isBattleBrokenOff = false;
}

void RiftList(Account& account, InPacket&, OutPacket& answer) {
  // The renewal has to come first, since the list is written straight from the rifts as they then
  // stand.
  ModeWorld::RenewRifts(account);
  ModeWorld::RiftsFor(account).EncodeData(answer);
}

void RiftVisitors(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<RiftDungeonData> rift = ModeWorld::RiftsFor(account).GetData(request.Decode4());
  // For an unknown rift the answer is this single 0 byte.
  answer.Encode1(rift != nullptr);
  if (!rift) return;
  const auto area = DataStage_AreaBase::Instance()->GetResource(rift->AreaIndex);
  RiftUserDungeonDatas visitors;
  // Builds one entry from a player's description. Keyed by csn, so a player appears once.
  const auto add = [&](std::int32_t csn, std::int32_t entries, std::int32_t wins) {
    const Ptr<FriendData> player = World::Describe(account, csn, _tagFRIENDSTATUS::ACCEPTED);
    const auto visitor = Make<RiftUserDungeonData>();
    visitor->RID = rift->RID;
    visitor->CSN = csn;
    visitor->Name = player->Name;
    visitor->EXP = player->PlayerExp;
    visitor->DefenderHeroIndex = player->DefenderHeroID;
    visitor->EnterCount = entries;
    visitor->TicketCount = wins;
    // Wins lead from stage to stage and stop at the area's last: with start_stage 100 and 5
    // stages, 3 wins give 102 and 9 wins give 104. Without a win no cleared stage is set.
    if (area && wins > 0)
      visitor->ClearStageIndex = area->excelData.start_stage + std::min(wins, area->excelData.start_stage_vol) - 1;
    visitors.Datas.Set(csn, visitor);
  };
  // The others get their numbers from their place: the first has entered once without a win, the
  // second twice with one win, and so on.
  for (std::int32_t entries = 1; const ModeWorld::Adventurer& other : ModeWorld::VisitorsOf(*rift)) {
    add(other.csn, entries, entries - 1);
    ++entries;
  }
  // The player is listed with his real counts, and only if he has been inside.
  if (rift->MyEnterCount > 0) add(Account::character, rift->MyEnterCount, rift->MyTicketCount);
  answer(*rift);
  answer(visitors);
}

/// Everybody clears every stage with the first heroes of the book.
void StageClearHeroDeckStats(Account& account, InPacket& request, OutPacket& answer) {
  StageClearHeroDeckStatsDatas stats;
  stats.nStageIndex = request.Decode4();
  for (const auto& [id, known] : account.dHeroBookDatas->Datas) {
    // Five heroes at most; a shorter book gives a shorter list.
    if (stats.Datas.Count() == 5) break;
    const auto hero = Make<StageClearHeroDeckStatsData>();
    hero->nHeroID = id;
    hero->nRank = stats.Datas.Count() + 1;
    // The counts fall with the rank: 100, 50, 33, 25 and 20, which makes a total of 228 for a full
    // list.
    hero->nCount = 100 / hero->nRank;
    stats.nTopRankTotalCount += hero->nCount;
    stats.Datas.Set(id, hero);
  }
  answer.Encode4(stats.nStageIndex);
  answer.Encode1(1);
  answer(stats);
}

const Answers stages = {{CI_StartExploreStage, StartExploreStage, Answers::Begins::Flag},
                        {CI_CancelCrashStartExplore, GiveUpBattle, Answers::Begins::Nothing},
                        {CI_RiftUserList, RiftVisitors, Answers::Begins::Nothing},
                        {CI_RiftList, RiftList, Answers::Begins::Nothing},
                        {CI_StageClear_HeroDeck_Stats, StageClearHeroDeckStats, Answers::Begins::Nothing}};
}  // namespace
