#include "net/records/Tower.h"
#include "net/records/Account.h"
#include "net/records/Decks.h"
#include "net/records/Guild.h"
#include "net/records/Heroes.h"
#include "net/records/Ranking.h"
#include "standin/Answers.h"

namespace {
using namespace PacketProtocol;

void TowerInfo(Account& account, InPacket& request, OutPacket& answer) {
  const bool wantsDecks = request.Decode4() == 1;
  TowerStageDatas friends;
  answer (*account.sTowerStageData)(friends)(*account.sGuildData);
  answer.Encode4(wantsDecks);
  if (wantsDecks) answer(*account.sCharacterData->mStageDeckData);
}

void HardInfo(Account& account, InPacket&, OutPacket& answer) { answer(*account.sTowerStageData); }

RankingData RankOf(const Account& account) {
  RankingData rank;
  rank.nNum = rank.nRanking = 1;
  rank.nCSN = Account::character;
  rank.nScore = account.sTowerStageData->nTowerHardFloor;
  rank.sName = account.sCharacterData->Name;
  rank.nPlayerExp = account.sCharacterData->PlayerExp;
  return rank;
}

void HardRanking(Account& account, InPacket& request, OutPacket& answer) {
  request.Decode4();  // of this season
  RankingData mine = RankOf(account);
  RankingDatas ranking;
  ranking.Datas.push_back(Make<RankingData>(mine));
  answer(ranking)(mine);
  answer.Encode4(1);  // players in it
}

void HardMyRanking(Account& account, InPacket& request, OutPacket& answer) {
  request.Decode4();  // of this season
  RankingData mine = RankOf(account);
  answer(mine);
  answer.Encode4(1);
}

/// One player has cleared every floor, with the player's own heroes.
void NormalClearDeck(Account& account, InPacket& request, OutPacket& answer) {
  const auto clear = Make<TowerStageClearDeckUserData>();
  clear->nMonth = request.Decode4();
  clear->nStageIndex = request.Decode4();
  clear->nCSN = 3001;
  clear->nRemainTurn = 10;
  std::size_t slot = 0;
  for (const auto& [hsn, hero] : account.dHeroDatas->Datas)
    if (slot < clear->aHeroData.size()) clear->aHeroData[slot++] = hero;
  TowerStageClearDeckUserDatas clears;
  clears.Datas.push_back(clear);
  answer(clears);
  answer.Encode4(clear->nStageIndex);
}

const Answers tower = {{CI_TowerMode_Info, TowerInfo},
                       {CI_TowerMode_Hard_Info, HardInfo},
                       {CI_TowerMode_Hard_Ranking, HardRanking},
                       {CI_TowerMode_Hard_MyRanking, HardMyRanking},
                       {CI_TowerMode_Normal_Clear_Deck, NormalClearDeck, Answers::Begins::Nothing}};
}  // namespace
