/*
 * Answers the arena's requests: finding opponents, starting a fight or a revenge, setting the
 * defence, raising towers and showing the ranking. A handler reads the request's fields in the
 * order they were sent and writes its answer in the order the client expects, so neither order may
 * change. What lasts between requests is kept in the account. Start leaves there what is known of
 * the coming fight, while MatchCreate and MatchList share the opponents drawn and the time of the
 * next draw.
 */
#include <algorithm>

#include "data/general/DataMain_Config.h"
#include "data/hero/DataHero_Tower.h"
#include "data/stage/StageTypes.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/BattleResult.h"
#include "net/records/Ranking.h"
#include "net/session/Calendar.h"
#include "standin/Answers.h"
#include "standin/Habits.h"
#include "standin/world/ArenaWorld.h"
#include "standin/world/Players.h"
#include "standin/world/WorldCalendar.h"

namespace {
using namespace PacketProtocol;

// Experience is looked up anew for opponents who are not NPCs and written into the stored records,
// so the list does not show what it was when they were drawn.
void WriteOpponents(Account& account, OutPacket& answer) {
  for (const auto& [slot, opponent] : account.sArenaMatchUserDatas->Datas)
    if (opponent->nIsNPC == 0) opponent->nPlayerExp = World::ExpOf(account, opponent->nDefenderCSN);
  answer(*account.sArenaData);
  answer(*account.sArenaMatchUserDatas);
}

void MatchCreate(Account& account, InPacket& request, OutPacket& answer) {
  constexpr std::int32_t pause = 300;
  // Any number above 0 asks for the free draw. Otherwise gems are taken, and only then is cost set
  // and added at the end of the answer.
  const bool isFree = request.Decode4() > 0;
  const Ptr<InventoryData> cost =
      isFree ? Ptr<InventoryData>()
             : account.Take(_tagITEMID::GEM, DataMain_Config::GetConfigInt("c_arena_enemy_reset_cost"));
  World::AdvanceArena(account);
  World::DrawOpponents(account);
  // This holds a moment, not a duration: a draw at 1000 gives 1300, which MatchList compares with
  // the clock.
  account.sArenaData->nRemainResetTime = Account::Now() + pause;
  WriteOpponents(account, answer);
  answer.Encode4(isFree ? 1 : 0);
  if (cost) answer(*cost);
}

void MatchList(Account& account, InPacket&, OutPacket& answer) {
  World::AdvanceArena(account);
  World::MeetAttackers(account);
  // Age alone replaces opponents only while Habits::opponents is set. Without it a new list is
  // drawn here only when there is none.
  const bool areOld = Habits::opponents && account.sArenaData->nRemainResetTime <= Account::Now();
  if (account.sArenaMatchUserDatas->Datas.Empty() || areOld) World::DrawOpponents(account);
  WriteOpponents(account, answer);
  answer(*account.sArenaResultNoticeDatas);
  // Cleared once written, so that a notice is told a single time.
  account.sArenaResultNoticeDatas->Datas.Clear();
}

void RevengeData(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<ArenaResultData> defence = account.sArenaResultDatas->GetData(request.Decode4());
  if (!defence) throw Refusal(notPossible);
  answer.Encode4(defence->nRSN);
  answer(*World::Rival(account, defence->nAttackerCSN, defence->nRewardArenaStar));
}

void Start(Account& account, InPacket& request, OutPacket& answer) {
  account.calendar->foughtSlot = request.Decode4();
  request.Decode4();  // the opponent's number
  account.calendar->avenged = request.Decode4();
  const auto deck = Make<DeckData>();
  request(*deck);
  account.Take(_tagITEMID::ARENA_TICKET, 1);
  account.sCharacterData->mStageDeckData->Datas.Set(deck->nKey, deck);
  // The record is cleared before the stage is set, so that nothing of an earlier battle is mixed
  // with this one.
  account.sLastBattleData->ClearData();
  account.sLastBattleData->StageIndex = StageIndex::arena;
  answer(*account.sTicketData);
  answer(*deck);
}
void SaveDefenseDeck(Account& account, InPacket& request, OutPacket& answer) {
  const auto deck = Make<DeckData>();
  request(*deck);
  account.sCharacterData->mStageDeckData->Datas.Set(deck->nKey, deck);
  // Comes after the deck is stored, as it is given only the account to work from.
  World::LockDefenders(account);
  answer(*deck);
}
void LevelUpTower(Account& account, InPacket& request, OutPacket& answer) {
  constexpr std::int32_t highest = 10;
  const std::int32_t skill = request.Decode4();
  const auto row = DataHero_Tower::Instance()->GetResource(skill);
  if (!row) throw Refusal(notPossible);
  const Ptr<GuardTowerData>* held = account.mGuardTowerDatas->Datas.Find(skill);
  const Ptr<GuardTowerData> tower = held ? *held : Make<GuardTowerData>();
  // This check also bounds the index into the costs below. A tower at level 3 pays entry 4 and
  // becomes level 4; the last entry read is 10.
  if (tower->Level >= highest) throw Refusal(notPossible);
  const Ptr<InventoryData> cost = account.Take(_tagITEMID::HONORPOINT, row->lLevelupCostValue[tower->Level + 1]);
  tower->GuardTowerDataIndex = skill;
  ++tower->Level;
  // A tower not held before enters the account only here, after the price is taken, so a refusal
  // on the way leaves no empty tower behind.
  account.mGuardTowerDatas->Datas.Set(skill, tower);
  answer.Encode4(skill);
  answer(*account.mGuardTowerDatas);
  answer(*cost);
}

void RankingAndRecord(Account& account, InPacket& request, OutPacket& answer) {
  const std::uint8_t kind = request.Decode1();
  answer.Encode1(kind);
  if (kind != 0) {
    answer(*account.sArenaResultDatas);
    return;
  }
  constexpr std::ptrdiff_t best = 50, around = 10;
  RankingDatas now = World::ArenaRanking(account), lastWeek = World::ArenaRanking(account, true), mine;
  // Places count from 1. Place 30 gives the rows of places 20 to 40, and place 3 those of 1 to 13,
  // as the start stops at 0. Without a place the list stays empty.
  if (const std::ptrdiff_t place = account.sArenaData->nRanking; place >= 1)
    mine.Datas.assign(now.Datas.begin() + std::max<std::ptrdiff_t>(place - 1 - around, 0),
                      now.Datas.begin() + std::min(place + around, std::ssize(now.Datas)));
  // Cut only after the player's surroundings are copied, since his place may lie beyond the best
  // 50.
  now.Datas.resize(best);
  lastWeek.Datas.resize(best);
  answer(now)(lastWeek)(mine)(*account.sArenaResultDatas);
  answer.Encode4(World::ArenaMasters());  // now
  answer.Encode4(World::ArenaMasters());  // and last week
}

const Answers arena = {{CI_Arena_Match_Create, MatchCreate},
                       {CI_Arena_Match_List, MatchList},
                       {CI_Arena_Start, Start},
                       {CI_Arena_Save_Defense_Deck, SaveDefenseDeck, Answers::Begins::Flag},
                       {CI_Arena_LevelUp_Tower, LevelUpTower},
                       {CI_Arena_RankingAndRecord, RankingAndRecord},
                       {CI_Arena_Revenge_Data, RevengeData}};
}  // namespace
