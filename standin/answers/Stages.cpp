#include <algorithm>

#include "data/hero/DataHero_HeroBase.h"
#include "data/stage/DataStage_Roundgroup.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/DataStage_StageMonsterGroupBase.h"
#include "net/records/Account.h"
#include "net/records/BattleResult.h"
#include "net/records/Friends.h"
#include "net/records/HeroBook.h"
#include "net/records/Heroes.h"
#include "net/records/Rifts.h"
#include "net/records/StageProgress.h"
#include "standin/Answers.h"

namespace {
using namespace PacketProtocol;
constexpr std::int32_t noSuchStage = 29001;

/// The enemies of the first round.
HeroUnitDatas EnemiesOf(const stResData_Stage& stage) {
  HeroUnitDatas units;
  const auto round = DataStage_Roundgroup::Instance()->GetResource(stage.roundgroup_id, 1);
  const auto group =
      round ? DataStage_StageMonsterGroupBase::Instance()->GetResource(round->excelData.monstergroup_id) : nullptr;
  if (!group) return units;
  for (std::size_t slot = 0; slot < units.aUnitDatas.size(); ++slot) {
    const StageMonsterInfo& monster = group->listStageMonsterInfo[slot];
    HeroUnitData& unit = units.aUnitDatas[slot];
    unit.nUnitIndex = monster.nIndex;
    unit.nUnitRespawnPos = monster.nRespawn_pos;
    unit.nUnitLevel = std::max(1, stage.monsterlv + monster.nAddLevel);
    unit.nUnitStarGrade = std::max(1, stage.monsterstargrade + monster.nAddStarGrade);
    unit.nLeader = static_cast<std::int32_t>(slot) + 1 == group->excelData.mon_leader;
  }
  return units;
}

/// The friend in the deck, with the hero that the friend shows to others.
void WriteHelper(const Account& account, const DeckData& deck, OutPacket& answer) {
  for (const SelectDeckHeroData& slot : deck.aSlotHero) {
    const Ptr<FriendData>* helper = account.dFriendDatas->Datas.Find(slot.nFriendCSN);
    if (!helper) continue;
    (*helper)->FriendHelpTime = Account::Now();
    HeroData hero;
    hero.UserCSN = slot.nFriendCSN;
    hero.HSN = slot.nSlotHSN;
    hero.HeroID = (*helper)->DefenderHeroID;
    hero.Level = 10;
    if (const auto row = DataHero_HeroBase::Instance()->GetResource(hero.HeroID)) {
      hero.StarGrade = row->excelData.stargrade;
      hero.SkillID = row->listSkill;
    }
    HeroCostumeDatas costumes;
    answer.Encode1(1);
    answer (**helper)(hero)(costumes);
    return;
  }
  answer.Encode1(0);
}

void StartExploreStage(Account& account, InPacket& request, OutPacket& answer) {
  const std::int32_t index = request.Decode4(), run = request.Decode4();
  const auto deck = Make<DeckData>();
  request(*deck);
  const auto stage = DataStage_StageBase::Instance()->GetResource(index);
  if (!stage) throw Refusal(noSuchStage);
  account.Take(_tagITEMID::AP, stage->excelData.cost);
  account.sCharacterData->mStageDeckData->Datas.Set(deck->nKey, deck);
  LastBattleData& battle = *account.sLastBattleData;
  battle.StageIndex = index;
  battle.DungeonSN = run;
  battle.sLastDeckData = deck;
  battle.RewardCrystal = 1;
  battle.RewardAP = 2;

  HeroUnitDatas enemies = EnemiesOf(stage->excelData);
  answer.Encode4(index);
  answer.Encode4(run);
  answer(*account.sTicketData);
  answer.Encode4(0);  // entries into the hard tower
  answer (*deck)(battle.RewardCrystal)(battle.RewardAP)(enemies);
  WriteHelper(account, *deck, answer);
}

void RiftList(Account& account, InPacket&, OutPacket& answer) { answer(*account.lRiftDungeonDatas); }

/// Everybody clears every stage with the first heroes of the book.
void StageClearHeroDeckStats(Account& account, InPacket& request, OutPacket& answer) {
  StageClearHeroDeckStatsDatas stats;
  stats.nStageIndex = request.Decode4();
  for (const auto& [id, known] : account.dHeroBookDatas->Datas) {
    if (stats.Datas.Count() == 5) break;
    const auto hero = Make<StageClearHeroDeckStatsData>();
    hero->nHeroID = id;
    hero->nRank = stats.Datas.Count() + 1;
    hero->nCount = 100 / hero->nRank;
    stats.nTopRankTotalCount += hero->nCount;
    stats.Datas.Set(id, hero);
  }
  answer.Encode4(stats.nStageIndex);
  answer.Encode1(1);
  answer(stats);
}

const Answers stages = {{CI_StartExploreStage, StartExploreStage, Answers::Begins::Flag},
                        {CI_RiftList, RiftList, Answers::Begins::Nothing},
                        {CI_StageClear_HeroDeck_Stats, StageClearHeroDeckStats, Answers::Begins::Nothing}};
}  // namespace
