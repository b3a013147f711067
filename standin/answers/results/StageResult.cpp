// The end of a stage of the story, a dungeon or the tower.
#include <algorithm>

#include "cards/stage/StageRules.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_Rift.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/DataStage_Tower_Floor.h"
#include "net/records/BattleReport.h"
#include "net/records/Decks.h"
#include "net/records/PlayTime.h"
#include "net/records/Tower.h"
#include "net/records/Values.h"
#include "standin/Habits.h"
#include "standin/answers/results/Spoils.h"
#include "standin/world/Luck.h"
#include "standin/world/ModeWorld.h"
#include "standin/world/QuestLedger.h"

namespace StageResultAnswer {
// Refuses a result whose stage or area is unknown, whose stage is not the battle that was begun,
// or whose tower floor is not found.
constexpr std::int32_t noSuchBattle = 29001;

Ptr<StageClearGrade> Stars(const DataStage_StageBaseRow& stage, const BattleResultData& result) {
  // An empty place has no starting HP and so does not count as a fallen hero.
  const auto fallen = std::ranges::count_if(result.aMyHeroData->aUnitDatas, [](const EndGameHeroUnitData& hero) {
    return hero.nStartHP > 0 && hero.nEndHP <= 0;
  });
  const auto grade = Make<StageClearGrade>();
  grade->nStageIndex = stage.excelData.Index;
  // Stars are stored in the order of the stage's conditions. With a bound of 1, one fallen hero
  // still earns that star and two lose it. A condition of any other type is met by the win itself,
  // as this is called for wins alone.
  for (std::size_t star = 0; const auto& [type, bound] : stage.lStageStarRank) {
    const bool isEarned = type == StageStarRankType::CHECK_REMAIN_TURN  ? stage.excelData.turn - result.nTurn <= bound
                          : type == StageStarRankType::Check_DEAD_COUNT ? fallen <= bound
                                                                        : true;
    // The flag counts as 0 or 1, so one statement stores the star and adds it to the total.
    grade->nTotalStar += grade->aLastClearStar[star++] = isEarned;
  }
  return grade;
}

void KeepBestTime(Account& account, const BattleResultData& result) {
  const auto isLent = [](const EndGameHeroUnitData& hero) { return hero.nFriendCSN > 0; };
  // A single lent hero in the team is enough for the time not to be kept.
  if (std::ranges::any_of(result.aMyHeroData->aUnitDatas, isLent)) return;
  const auto time = Make<BestPlayTimeData>();
  time->nStageIndex = result.nStageIndex;
  // Unsigned 32-bit subtraction stays right when the clock wraps during the battle: from
  // 4294967000 to 200 gives 496.
  time->nBestPlayTime = std::int32_t(std::uint32_t(result.nRecordEndTime) - std::uint32_t(result.nRecordStartTime));
  account.dBestPlayTimeDatas->SetData(time);
}

void ClearStage(Account& account, const DataStage_StageBaseRow& stage, BattleAnswers::Stage& paid) {
  const stResData_Stage& row = stage.excelData;
  // Fetched before the new grade is stored, because its absence is what marks a first clear
  // further down.
  const Ptr<StageClearGrade> old = account.dStageClearGrades->GetData(row.Index);
  // With more stars on record, the stored grade stays and the answer takes over its total. An
  // equal or better result replaces it.
  if (old && old->nTotalStar > paid.grade->nTotalStar)
    paid.grade->nTotalStar = old->nTotalStar;  // the better clear stays
  else
    account.dStageClearGrades->SetData(paid.grade);
  account.dStageClearAreaProgressDatas->SetData(paid.grade);
  if (row.time_record_on_off >= 1) KeepBestTime(account, *paid.result);
  account.Give(_tagITEMID::PLAYEREXP, row.exp_reward);

  Spoils::Give(account, _tagITEMID::SILVER, row.silver_reward, *paid.rewards);
  // A stage without a reward group draws from group -1.
  Spoils::Draw(account, row.reward_id > 0 ? row.reward_id : -1, *paid.rewards, *paid.rewardHeroes);
  std::vector<std::int32_t> shown;  // before the start: one of them comes
  // Places without an item are dropped, so that the draw below is even among real ones.
  std::ranges::copy_if(stage.lStageRewardID, std::back_inserter(shown), [](std::int32_t item) { return item > 0; });
  if (!shown.empty()) {
    constexpr std::int32_t purses = 5;
    const std::int32_t item = shown[std::size_t(World::Luck().Range(0, static_cast<int>(shown.size())))];
    const bool isSilver = item == static_cast<std::int32_t>(_tagITEMID::SILVER);
    // Silver comes as five times the stage's own amount, so 200 becomes 1000. Anything else comes
    // once.
    account.Give(item, isSilver ? purses * row.silver_reward : 1, *paid.rewards, *paid.rewardHeroes);
  }
  // A stage without a first reward is not reported as a first clear, even when it is one.
  paid.isFirstClear = !old && row.first_reward_id > 0;
  if (paid.isFirstClear)
    account.Give(row.first_reward_id, row.first_reward_count, *paid.firstRewards, *paid.firstHeroes);
}

void ClearFloor(Account& account, const Ptr<const DataStage_AreaBaseRow>& area, BattleAnswers::Stage& paid) {
  TowerStageData& tower = *account.sTowerStageData;
  const std::int32_t month = tower.nTowerCurrentMonth;
  const auto floor = DataStage_Tower_Floor::Instance()->GetResourceByStage(area, month, paid.result->nStageIndex);
  // Refused before any floor is counted, so the tower stays as it was.
  if (!floor) throw Refusal(noSuchBattle);
  const bool isHard = area->excelData.difficulty != 0;
  // The conditional picks the counter itself, so the increment changes the hard or the normal
  // floor in place.
  const std::int32_t reached = ++(isHard ? tower.nTowerHardFloor : tower.nTowerNormalFloor);
  std::int32_t& best = isHard ? tower.nTowerHardBestFloor : tower.nTowerNormalBestFloor;
  best = std::max(best, reached);
  if (isHard) tower.nTowerHardFloorClearTurn = paid.result->nMyUseTurnCount;
  tower.nTowerHardRewardBestFloor = std::max(tower.nTowerHardRewardBestFloor, tower.nTowerHardFloor);
  account.Give(_tagITEMID::PLAYEREXP, floor->excelData.reward_exp);
  Spoils::Give(account, _tagITEMID::SILVER, floor->excelData.reward_silver, *paid.rewards);
  // The floor's prize depends on the tower's current month, and an item of 0 means there is none.
  if (const std::int32_t item = floor->listStageRewardDrawInfo[month]; item > 0)
    account.Give(item, floor->listStageRewardDrawCountInfo[month], *paid.rewards, *paid.rewardHeroes);
}

/// Now and then, by the area's chance in percent; but not before the player has come far enough to enter one.
Ptr<RiftDungeonData> FindRift(Account& account, const stResData_Area& area) {
  if (!ModeWorld::CanEnterRifts(account)) return {};
  // The draw runs from 0 to 99, so a chance of 5 succeeds for 0 to 4 and a chance of 0 not at all.
  if (World::Luck().Range(0, 100) >= area.rift_chance) return {};
  int drawn = World::Luck().Range(0, 100);
  for (const auto& [key, row] : DataStage_Rift::Instance()->GetResEnumerator()) {
    // Rows of other areas are skipped before the subtraction and use up nothing of the draw. With
    // chances of 30 and 50 in this area, a draw of 45 becomes 15, then -35, and picks the second.
    // A draw of 80 or more runs past both and finds no rift.
    if (row->excelData.area_index != area.area_index || (drawn -= row->excelData.probability) >= 0) continue;
    const auto inside = DataStage_AreaBase::Instance()->GetResource(row->excelData.rift_stage);
    if (!inside) break;
    const auto rift = Make<RiftDungeonData>();
    rift->RID = account.NewSerial();
    rift->FinderCSN = Account::character;
    rift->FinderName = account.sCharacterData->Name;
    rift->AreaIndex = inside->excelData.area_index;
    // The rift stays open for the time set by the area inside it, not by the area where it was
    // found.
    rift->RunoutTime = Account::Now() + inside->excelData.rift_open_time;
    account.lRiftDungeonDatas->SetData(rift);
    return rift;
  }
  return {};
}

/// After so many wins in the story. The result: the prize that waits, if any.
std::int32_t OfferMiniGame(Account& account) {
  constexpr std::int32_t wins = 20, scroll = 900010;
  std::int32_t& prize = account.sCharacterData->sMinGameData->nMiniGameRewardID;
  // Counts from 0 to 19 and starts over, so each twentieth win sets the prize. It is not cleared
  // here, so later wins keep returning the one that waits.
  account.storyWins = (account.storyWins + 1) % wins;
  if (account.storyWins == 0) prize = scroll;
  return prize;
}

/// The client draws up the same when the arena comes near.
void DrawUpFirstDefence(CharacterData& player, std::int32_t stage) {
  constexpr std::size_t defenders = 4;
  const Ptr<DeckData> defence = player.mStageDeckData->GetData(DeckKey::arenaDefence),
                      fought = player.mStageDeckData->GetDataByStageIndex(stage);
  // A defence with even one hero in it is the player's own choice and is left alone.
  if (std::ranges::any_of(defence->aSlotHero, [](const SelectDeckHeroData& slot) { return slot.nSlotHSN > 0; })) return;
  // Lent heroes cannot defend, so their places stay empty. The places copied are those of the
  // battle just won, as KeepPlaces has run before.
  for (std::size_t slot = 0; slot < defenders; ++slot)
    if (fought->aSlotHero[slot].nFriendCSN < 1) defence->aSlotHero[slot] = fought->aSlotHero[slot];
}

void PayWin(Account& account, const DataStage_StageBaseRow& stage, const Ptr<const DataStage_AreaBaseRow>& area,
            BattleAnswers::Stage& paid) {
  // The stars come first because ClearStage compares and stores this grade.
  paid.grade = Stars(stage, *paid.result);
  if (area->eAreaModeType == AreaModeType::TowerDungeon)
    ClearFloor(account, area, paid);
  else
    ClearStage(account, stage, paid);
  Spoils::Give(account, _tagITEMID::SILVER, paid.result->nGetMonsterRewardSilver, *paid.drops);
  // Crystals and AP are taken from the record of the battle, which EndBattle clears. The payment
  // must therefore come before it.
  Spoils::Give(account, _tagITEMID::GEM, account.sLastBattleData->RewardCrystal, *paid.drops);
  Spoils::Give(account, _tagITEMID::AP, account.sLastBattleData->RewardAP, *paid.drops);

  CharacterData& player = *account.sCharacterData;
  if (area->eAreaModeType == AreaModeType::Explore) {
    player.StageClear = std::max(player.StageClear, stage.excelData.Index);
    constexpr std::int32_t nearsArena = 103;
    const std::int32_t before = player.AreaClear;
    player.AreaClear = std::max(before, stage.excelData.next_area);
    // Fires just at the step onto area 103: going from 102 to 103 draws up the defence, while
    // further wins at 103 find before already there.
    if (before < nearsArena && player.AreaClear == nearsArena) DrawUpFirstDefence(player, stage.excelData.Index);
    paid.foundRift = FindRift(account, area->excelData);
    paid.miniGameRewardID = OfferMiniGame(account);
  } else if (area->eAreaModeType == AreaModeType::RiftDungeon && area->excelData.rift_enter_count >= 1) {
    if (const Ptr<RiftDungeonData> rift = account.lRiftDungeonDatas->GetData(paid.result->nRID)) ++rift->MyTicketCount;
  } else if (area->eAreaModeType == AreaModeType::SpecialDungeon) {
    paid.specialTickets = account.dSpecialDungeonTicketDatas->GetDataByStageIndex(stage.excelData.Index);
    // The comparison adds 1 while the reset is still ahead and 0 once it has passed.
    if (paid.specialTickets) paid.specialTickets->nEnterCount += paid.specialTickets->tEnterResetTime > Account::Now();
  }
}

void CountForQuests(Account& account, const DataStage_AreaBaseRow& area, std::int32_t stage, bool isWon) {
  using enum _tagQUESTCATEGORY;
  // A defeat counts for this one category and for no clear of any kind.
  if (!isWon) return QuestLedger::Count(account, COMBAT_LOSE);
  QuestLedger::Count(account, AREA_CLEAR_TOTAL, area.excelData.area_index);
  switch (area.eAreaModeType) {
    case AreaModeType::Explore:
      QuestLedger::Count(account, EXPLORE_CLEAR_TOTAL);
      return QuestLedger::Count(account, EXPLORE_CLEAR_STAGE, stage);
    case AreaModeType::TowerDungeon:
      // Floors are reported as a level reached, not added up. PayWin has already raised them by
      // the time this runs. Story and tower return from the switch, so neither counts towards
      // DUNGEON_CLEAR_TOTAL.
      QuestLedger::Reach(account, TOWER_CLEAR_FLOOR, account.sTowerStageData->nTowerNormalFloor);
      return QuestLedger::Reach(account, TOWER_HARD_CLEAR_FLOOR, account.sTowerStageData->nTowerHardFloor);
    case AreaModeType::RuneDungeon: QuestLedger::Count(account, RUNEDUNGEON_CLEAR_TOTAL); break;
    case AreaModeType::AwakenDungeon: QuestLedger::Count(account, AWAKENDUNDEON_CLEAR_TOTAL); break;
    default: break;
  }
  QuestLedger::Count(account, DUNGEON_CLEAR_TOTAL);
}

void ExploreStageResult(Account& account, InPacket& request, OutPacket& answer) {
  BattleAnswers::Stage paid;
  request(paid.result);
  ValueDatas quests;
  request(quests);
  Spoils::SkipNumbers(request, 3);  // given up, resumed, automatic
  const std::string slotOrder = request.DecodeStr();
  // Decoded into a temporary that is thrown away, since nothing here uses the report.
  if (request.BytesAvalable() > 0) BattleReportData().DecodeData(request);  // of the tower

  const BattleResultData& result = *paid.result;
  const auto stage = DataStage_StageBase::Instance()->GetResource(result.nStageIndex);
  const auto area = stage ? DataStage_AreaBase::Instance()->GetResource(stage->excelData.area) : nullptr;
  if (!area) throw Refusal(noSuchBattle);
  if (area->eAreaModeType == AreaModeType::TrainnigStage) {
    paid.grade->nStageIndex = result.nStageIndex;  // a try-out is free, and brings nothing
  } else {
    // The result must belong to the battle that was begun. This is checked before anything is
    // stored or paid.
    if (account.sLastBattleData->StageIndex != result.nStageIndex) throw Refusal(noSuchBattle);
    Spoils::KeepPlaces(account, result.nStageIndex, slotOrder);
    if (paid.IsWon()) PayWin(account, *stage, area, paid);
    QuestLedger::CountTold(account, quests);
    CountForQuests(account, *area, result.nStageIndex, paid.IsWon());
    // Heroes are trained after defeats too, with the experience the result reports.
    paid.deck = Spoils::Train(account, result, result.nGetMonsterRewardExp);
  }
  // Read after the payment, so the answer shows the experience and progress as they are now. A
  // try-out gets them unchanged.
  paid.playerExp = account.sCharacterData->PlayerExp;
  paid.areaClear = account.sCharacterData->AreaClear;
  paid.stageClear = account.sCharacterData->StageClear;
  paid.tickets = *account.sTicketData;
  if (Habits::listOrder) std::ranges::reverse(paid.rewards->Datas);
  answer(paid);
  Spoils::EndBattle(account, result);
}

const Answers answers = {{PacketProtocol::CI_ExploreStageResult, ExploreStageResult, Answers::Begins::Flag}};
}  // namespace StageResultAnswer
