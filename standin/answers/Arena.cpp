#include <algorithm>

#include "data/hero/DataHero_Tower.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/Ranking.h"
#include "net/session/Calendar.h"
#include "standin/Answers.h"

namespace {
using namespace PacketProtocol;

constexpr std::int32_t opponents = 4, firstOpponent = 3001;

/// Players have a deck of the heroes that the player has, and towers like the
/// player's.
Ptr<ArenaMatchUserData> Opponent(const Account& account, std::int32_t slot) {
  const auto opponent = Make<ArenaMatchUserData>();
  opponent->nSN = opponent->nMatchSlot = slot;
  opponent->nAttackerCSN = Account::character;
  opponent->nDefenderCSN = firstOpponent + slot;
  opponent->sUserName = Format("Rival {0}", slot + 1);
  opponent->nArenaPoint = account.sArenaData->nArenaPoint + 20 * slot;
  opponent->nPlayerExp = 1000;
  opponent->isAlive = 1;
  opponent->sHeroAccountStat->nCSN = opponent->sHeroCostumeListDatas->CSN = opponent->nDefenderCSN;
  std::size_t place = 0;
  for (const auto& [hsn, hero] : account.dHeroDatas->Datas) {
    if (place == 4) break;
    opponent->mHeroDatas->Datas.Set(hsn, hero);
    opponent->sDeckList->aSlotHero[place++].nSlotHSN = hsn;
  }
  return opponent;
}
void WriteOpponents(Account& account, OutPacket& answer) {
  account.sArenaData->nSeason = UtilFunction::GetArenaEndSeasonTime().nSeasonNum;
  ArenaMatchUserDatas all;
  for (std::int32_t slot = 0; slot < opponents; ++slot) all.Datas.Set(slot, Opponent(account, slot));
  answer (*account.sArenaData)(all);
}

void MatchCreate(Account& account, InPacket& request, OutPacket& answer) {
  constexpr std::int32_t pause = 3600, price = 10;
  const bool isFree = request.Decode4() > 0;
  const Ptr<InventoryData> cost = isFree ? Ptr<InventoryData>() : account.Take(_tagITEMID::GEM, price);
  account.sArenaData->nRemainResetTime = Account::Now() + pause;
  WriteOpponents(account, answer);
  answer.Encode4(isFree ? 1 : 0);
  if (cost) answer(*cost);
}
void MatchList(Account& account, InPacket&, OutPacket& answer) {
  WriteOpponents(account, answer);
  answer(*Make<ArenaResultDatas>());
}
void RevengeData(Account& account, InPacket& request, OutPacket& answer) {
  answer.Encode4(request.Decode4());
  answer(*Opponent(account, 0));
}

void Start(Account& account, InPacket& request, OutPacket& answer) {
  request.Decode4();  // the opponent's place
  request.Decode4();  // and number
  request.Decode4();  // the battle that is avenged
  const auto deck = Make<DeckData>();
  request(*deck);
  account.Take(_tagITEMID::ARENA_TICKET, 1);
  account.sCharacterData->mStageDeckData->Datas.Set(deck->nKey, deck);
  answer (*account.sTicketData)(*deck);
}
void SaveDefenseDeck(Account& account, InPacket& request, OutPacket& answer) {
  const auto deck = Make<DeckData>();
  request(*deck);
  account.sCharacterData->mStageDeckData->Datas.Set(deck->nKey, deck);
  answer(*deck);
}
void LevelUpTower(Account& account, InPacket& request, OutPacket& answer) {
  constexpr std::int32_t price = 10, highest = 10;
  const std::int32_t skill = request.Decode4();
  if (!DataHero_Tower::Instance()->GetResource(skill)) throw Refusal(notPossible);
  const Ptr<GuardTowerData>* held = account.mGuardTowerDatas->Datas.Find(skill);
  const Ptr<GuardTowerData> tower = held ? *held : Make<GuardTowerData>();
  if (tower->Level >= highest) throw Refusal(notPossible);
  const Ptr<InventoryData> cost = account.Take(_tagITEMID::HONORPOINT, price);
  tower->GuardTowerDataIndex = skill;
  ++tower->Level;
  account.mGuardTowerDatas->Datas.Set(skill, tower);
  answer.Encode4(skill);
  answer (*account.mGuardTowerDatas)(*cost);
}

void RankingAndRecord(Account& account, InPacket& request, OutPacket& answer) {
  const std::uint8_t kind = request.Decode1();
  answer.Encode1(kind);
  ArenaResultDatas battles;
  if (kind != 0) return answer(battles), void();
  RankingDatas all, mine;
  for (std::int32_t place = 1; place <= 10; ++place) {
    const auto row = Make<RankingData>();
    row->nNum = row->nRanking = place;
    row->nCSN = firstOpponent + place;
    row->sName = Format("Rival {0}", place);
    row->nScore = 2000 - 50 * place;
    all.Datas.push_back(row);
  }
  const auto me = Make<RankingData>();
  me->nNum = me->nRanking = 11;
  me->nCSN = Account::character;
  me->sName = account.sCharacterData->Name;
  me->nScore = account.sArenaData->nArenaPoint;
  mine.Datas.push_back(me);
  answer(all)(all)(mine)(battles);
  answer.Encode4(1);  // masters now
  answer.Encode4(1);  // and last week
}

const Answers arena = {{CI_Arena_Match_Create, MatchCreate},
                       {CI_Arena_Match_List, MatchList},
                       {CI_Arena_Start, Start},
                       {CI_Arena_Save_Defense_Deck, SaveDefenseDeck, Answers::Begins::Flag},
                       {CI_Arena_LevelUp_Tower, LevelUpTower},
                       {CI_Arena_RankingAndRecord, RankingAndRecord},
                       {CI_Arena_Revenge_Data, RevengeData}};
}  // namespace
