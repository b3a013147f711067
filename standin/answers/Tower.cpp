/*
 * Answers for the tower mode: the player's progress, that of his guild, the ranking of the hard
 * tower and decks that have cleared a normal floor. The other climbers come from ModeWorld, with
 * figures derived from their number or place, so repeated requests agree with each other. RankOf
 * gives the player's own entry, which HardRanking fits in among the others. NormalClearDeck builds
 * heroes and then a battle report whose damage matches the enemies' health.
 */
#include "net/records/Tower.h"

#include <algorithm>

#include "battle/model/InstantHero.h"
#include "cards/stage/StageEnemies.h"
#include "data/stage/DataStage_StageBase.h"
#include "net/records/Account.h"
#include "net/records/BattleResult.h"
#include "net/records/Decks.h"
#include "net/records/Guild.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/records/Ranking.h"
#include "standin/Answers.h"
#include "standin/world/ModeWorld.h"
#include "standin/world/Players.h"

namespace {
using namespace PacketProtocol;

void TowerInfo(Account& account, InPacket& request, OutPacket& answer) {
  const bool wantsDecks = request.Decode4() == 1;
  // The season is turned before anything is read, so the answer never shows floors of a season
  // that has ended.
  ModeWorld::TurnTowerSeason(account);
  TowerStageDatas friends;
  for (const auto& [csn, member] : account.sGuildData->dMemberDatas->Datas) {
    if (csn == Account::character) continue;
    // The clone carries over the fields that aren't set here from the player's own record. The
    // hard floor is a third of the normal one, rounded down: floor 20 gives 6. Members who haven't
    // climbed are left out.
    const Ptr<TowerStageData> climb = account.sTowerStageData->Clone();
    climb->nTowerNormalFloor = ModeWorld::TowerFloorOf(account, csn);
    climb->nTowerHardFloor = climb->nTowerNormalFloor / 3;
    if (climb->nTowerNormalFloor > 0) friends.Datas.Set(csn, climb);
  }
  answer(*account.sTowerStageData);
  answer(friends);
  answer(*account.sGuildData);
  answer.Encode4(wantsDecks);
  if (wantsDecks) answer(*account.sCharacterData->mStageDeckData);
}

void HardInfo(Account& account, InPacket&, OutPacket& answer) {
  ModeWorld::TurnTowerSeason(account);
  answer(*account.sTowerStageData);
}

// Only a player with a floor in the hard tower takes a place in the ranking and adds 1 to the
// number of climbers.
bool IsClimber(const Account& account) { return account.sTowerStageData->nTowerHardFloor > 0; }
std::int32_t Climbers(const Account& account) {
  return static_cast<std::int32_t>(ModeWorld::Adventurers().size()) + IsClimber(account);
}

RankingData RankOf(const Account& account) {
  RankingData rank;
  // Without a cleared floor the place isn't set, and HardRanking must not use it as a position.
  if (IsClimber(account))
    rank.nNum = rank.nRanking =
        ModeWorld::HardPlaceOf(account.sTowerStageData->nTowerHardFloor, ModeWorld::HardSeasonPassed());
  rank.nCSN = Account::character;
  rank.nScore = account.sTowerStageData->nTowerHardFloor;
  rank.nWinCount = account.sTowerStageData->nTowerHardFloorClearTurn;
  rank.sName = account.sCharacterData->Name;
  rank.nPlayerExp = account.sCharacterData->PlayerExp;
  if (const Ptr<HeroData>* hero = account.dHeroDatas->Datas.Find(account.sCharacterData->DefenderHero))
    rank.nHeroIndex = (*hero)->HeroID;
  return rank;
}

void HardRanking(Account& account, InPacket& request, OutPacket& answer) {
  request.Decode4();  // of this season
  RankingData mine = RankOf(account);
  RankingDatas ranking;
  for (std::int32_t place = 1; const ModeWorld::Adventurer& other : ModeWorld::Adventurers()) {
    const Ptr<FriendData> player = World::Describe(account, other.csn, _tagFRIENDSTATUS::ACCEPTED);
    const auto rank = Make<RankingData>();
    // From the player's place on, the others move down by one: if he is third, they take 1, 2, 4,
    // 5 and so on.
    rank->nNum = rank->nRanking = place + (IsClimber(account) && place >= mine.nRanking);
    rank->nCSN = other.csn;
    // The place goes up here, after the rank above has used it. The floors follow from the place
    // among the others, without the player's shift.
    rank->nScore = ModeWorld::HardFloorsAt(place++, ModeWorld::HardSeasonPassed());
    rank->nHeroIndex = player->DefenderHeroID;
    // Gives 20 to 28 turns, the same for a climber each time.
    rank->nWinCount = 20 + other.csn % 9;  // turns on the last floor
    rank->sName = player->Name;
    rank->sGuildName = player->GuildName;
    rank->nPlayerExp = player->PlayerExp;
    ranking.Datas.push_back(rank);
  }
  // Places count from 1 and positions from 0, so the third place is inserted at index 2, into the
  // gap that the loop has left.
  if (IsClimber(account)) ranking.Datas.insert(ranking.Datas.begin() + mine.nRanking - 1, Make<RankingData>(mine));
  answer(ranking)(mine);
  answer.Encode4(Climbers(account));
}

void HardMyRanking(Account& account, InPacket& request, OutPacket& answer) {
  request.Decode4();  // of this season
  RankingData mine = RankOf(account);
  answer(mine);
  answer.Encode4(Climbers(account));
}

std::int32_t HealthOfEnemies(const DataStage_StageBaseRow& stage) {
  std::int32_t health = 0;
  // Rounds run from 1 up to and including roundgroup_vol, and the health of all of them is added
  // up.
  for (std::int32_t round = 1; round <= stage.excelData.roundgroup_vol; ++round)
    for (const Ptr<HeroShowData>& enemy : StageEnemies::OfRound(stage, round)) {
      InstantHero stats;
      stats.SetInstantHero(enemy, false, nullptr, nullptr, &*enemy->sHeroUnitData);
      health += stats.GetMaxHP(false);
    }
  return health;
}

/// Each hero does his share of it, by his attack.
void ReportDamage(TowerStageClearDeckUserData& clear, std::int64_t damage) {
  const auto attackOf = [](const Ptr<HeroData>& hero) {
    InstantHero stats;
    UtilFunction::CalculateHeroStat(*hero, stats);
    return stats.m_nAtk;
  };
  // The sum of all attacks has to be known before the first share can be worked out, hence two
  // passes.
  std::int32_t attack = 0;
  for (const Ptr<HeroData>& hero : clear.aHeroData) attack += attackOf(hero);
  for (const Ptr<HeroData>& hero : clear.aHeroData) {
    const auto report = Make<HeroReportData>();
    // With attacks of 300 and 100, a damage of 1000 is split into 750 and 250. The product is
    // formed in 64 bits, since damage times attack can exceed 32. Remainders are dropped, so the
    // shares may add up to slightly less than the whole, and the max prevents a division by zero
    // when nobody has any attack.
    report->m_nHRSN = BattleReportData::GetHeroReportSN(true, hero->HSN);
    report->AddBattleReport(_tagBattleReportType::Attack_Normal,
                            static_cast<std::int32_t>(damage * attackOf(hero) / std::max(attack, 1)));
    clear.battleReportData->m_heroReportDatas.Set(report->m_nHRSN, report);
  }
}

/// The strongest have cleared every floor, with heroes of its enemies' level.
void NormalClearDeck(Account&, InPacket& request, OutPacket& answer) {
  const std::int32_t month = request.Decode4(), stage = request.Decode4();
  const auto row = DataStage_StageBase::Instance()->GetResource(stage);
  // A stage that isn't in the table still gets an answer, with heroes of level 1 and no damage.
  const std::int32_t level = row ? row->excelData.monsterlv : 1, health = row ? HealthOfEnemies(*row) : 0;
  TowerStageClearDeckUserDatas clears;
  // Taking the first four requires that there are at least that many adventurers.
  for (const ModeWorld::Adventurer& other : ModeWorld::Adventurers().first(4)) {
    const auto clear = Make<TowerStageClearDeckUserData>();
    clear->nMonth = month;
    clear->nStageIndex = stage;
    clear->nCSN = other.csn;
    // The last digit of csn spreads the entries: 7 means seven hours ago with 25 turns left, 0
    // means just now with 60.
    clear->nBattleTime = Account::Now() - other.csn % 10 * 3600;
    clear->nRemainTurn = 60 - other.csn % 10 * 5;
    // The loop variable is a reference, so each assignment fills a slot of the deck itself.
    // ReportDamage needs these heroes and therefore comes after.
    for (std::int32_t slot = 0; Ptr<HeroData> & hero : clear->aHeroData)
      hero = ModeWorld::HeroOf(other.csn, slot++, level);
    ReportDamage(*clear, health);
    clears.Datas.push_back(clear);
  }
  answer(clears);
  answer.Encode4(stage);
}

const Answers tower = {{CI_TowerMode_Info, TowerInfo},
                       {CI_TowerMode_Hard_Info, HardInfo},
                       {CI_TowerMode_Hard_Ranking, HardRanking},
                       {CI_TowerMode_Hard_MyRanking, HardMyRanking},
                       {CI_TowerMode_Normal_Clear_Deck, NormalClearDeck, Answers::Begins::Nothing}};
}  // namespace
