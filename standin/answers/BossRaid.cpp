#include "net/records/BossRaid.h"
#include "engine/base/Format.h"
#include "net/records/Account.h"
#include "net/records/Heroes.h"
#include "standin/Answers.h"

namespace {
using namespace PacketProtocol;

constexpr std::int32_t elements = 5, firstRival = 3001;

Ptr<BossRaidRankingData> Row(std::int32_t csn, const std::string& name, std::int32_t element, std::int32_t score) {
  const auto row = Make<BossRaidRankingData>();
  row->nCSN = csn;
  row->Name = name;
  row->nDungeonElement = element;
  row->nDungeonBestScore = score;
  row->nPlayDate = Account::Now();
  return row;
}

void Dungeon(Account& account, InPacket& request, OutPacket& answer) {
  answer.Encode4(request.Decode4());
  BossRaidDungeonDatas dungeons;
  for (std::int32_t element = 1; element <= elements; ++element) {
    const auto dungeon = Make<BossRaidDungeonData>();
    dungeon->nCSN = Account::character;
    dungeon->nDungeonElement = element;
    const Ptr<BossRaidDungeonData> best = account.dBossRaidDungeonDatas->GetData(element);
    dungeons.Datas.Set(element, best ? best : dungeon);
  }
  answer(dungeons);
}

void StartRaid(Account& account, InPacket& request, OutPacket& answer) {
  const std::int32_t stage = request.Decode4();
  request.Decode4();
  const auto deck = Make<DeckData>();
  request(*deck);
  account.sCharacterData->mStageDeckData->Datas.Set(deck->nKey, deck);
  for (const SelectDeckHeroData& slot : deck->aSlotHero) {
    if (slot.nSlotHSN == 0) continue;
    const auto use = Make<BossRaidDeckUseData>();
    use->nHeroID = account.Hero(slot.nSlotHSN)->HeroID;
    use->UseCount = 1;
    account.dBossRaidDeckUseDatas->Datas.Set(use->nHeroID, use);
  }
  answer.Encode4(++account.sCharacterData->EnterBossRaid);
  answer.Encode4(stage);
  answer.Encode4(account.NewSerial());
  answer(*deck);
}

void RaidRanking(Account& account, InPacket& request, OutPacket& answer) {
  answer.Encode4(request.Decode4());
  for (std::int32_t element = 1; element <= elements; ++element) {
    BossRaidRankingDatas rows;
    for (std::int32_t place = 1; place <= 10; ++place)
      rows.Datas.Set(firstRival + place, Row(firstRival + place, Format("Rival {0}", place), element, 100000 / place));
    answer(rows);
  }
  for (std::int32_t element = 1; element <= elements; ++element) {
    BossRaidRankingDatas mine;
    mine.Datas.Set(Account::character, Row(Account::character, account.sCharacterData->Name, element, 0));
    answer(mine);
  }
}
void FindRankUser(Account&, InPacket& request, OutPacket& answer) {
  const std::string name = request.DecodeStr();
  request.Decode4();  // the element shown
  for (std::int32_t element = 1; element <= elements; ++element) {
    BossRaidRankingDatas found;
    found.Datas.Set(firstRival, Row(firstRival, name, element, 50000));
    answer(found);
  }
}
void DeckUse(Account& account, InPacket&, OutPacket& answer) { answer(*account.dBossRaidDeckUseDatas); }

const Answers bossRaid = {{CI_BossRaid_Dungeon, Dungeon, Answers::Begins::Nothing},
                          {CI_BossRaidStartDungeon, StartRaid, Answers::Begins::Flag},
                          {CI_BossRaid_Ranking, RaidRanking, Answers::Begins::Nothing},
                          {CI_BossRaid_FindRankUser, FindRankUser},
                          {CI_BossRaid_DeckUse, DeckUse, Answers::Begins::Nothing}};
}  // namespace
