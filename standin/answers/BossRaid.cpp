/*
 * Runs the boss raid, which keeps a separate best score and ranking for each of five elements.
 * StartRaid either resumes an interrupted run or enters a new one, and marks the heroes who fight
 * as used. The rankings mix the player's own results, read from the account, with rows for other
 * adventurers that are calculated when asked for and never stored. Lists by element are written
 * one after another from 1 to 5, even when empty, because the client tells them apart by their
 * position.
 */
#include "net/records/BossRaid.h"

#include <algorithm>
#include <tuple>
#include <vector>

#include "data/general/DataMain_Config.h"
#include "engine/base/Format.h"
#include "net/records/Account.h"
#include "net/records/BattleResult.h"
#include "net/records/Guild.h"
#include "net/records/Heroes.h"
#include "standin/Answers.h"
#include "standin/Habits.h"
#include "standin/world/GuildWorld.h"
#include "standin/world/ModeWorld.h"

namespace {
using namespace PacketProtocol;

// Elements are numbered from 1 to this count, and the loops over them include both ends.
constexpr std::int32_t elements = 5, teamSize = 4;

// The part that rows of the player and of others have in common. The guild is read without a
// check, so World::GuildOf must return a record for whoever is asked about.
Ptr<BossRaidRankingData> Row(const Account& account, std::int32_t csn, const std::string& name, std::int32_t element) {
  const auto row = Make<BossRaidRankingData>();
  row->nCSN = csn;
  row->Name = name;
  row->nDungeonElement = element;
  const Ptr<GuildData> guild = World::GuildOf(account, csn);
  std::tie(row->GuildSN, row->GuildName, row->GuildEmblemType) =
      std::tie(guild->GuildSN, guild->GuildName, guild->EmblemType);
  return row;
}

// The row follows from the adventurer's number and the element alone, so repeated requests show
// the same scores although nothing is saved.
Ptr<BossRaidRankingData> RowOf(const Account& account, const ModeWorld::Adventurer& other, std::int32_t element) {
  // Gives 1 to 12. A csn that leaves 7 when divided by 12 gets place 1 in element 1, since 7 + 5
  // is 12. Several adventurers may share a place.
  const std::int32_t place = 1 + (other.csn + element * 5) % 12;
  const auto row = Row(account, other.csn, other.name, element);
  for (std::int32_t slot = 0; slot < teamSize; ++slot) {
    // Whole divisions make later heroes score less: place 1 gives 45000, 22500, 15000 and 11250,
    // together 93750, and place 12 gives 3750, 1875, 1250 and 937, together 7812.
    const std::int32_t heroID = ModeWorld::HeroOf(other.csn, slot + element)->HeroID,
                       score = 45'000 / place / (slot + 1);
    row->heroScores.Set(heroID, score);
    row->sDeckList += Format("{0}~", heroID);
    row->nDungeonBestScore += score;
  }
  return row;
}

// Scores come from the best result of the element, date and duration from the best run. Either may
// be missing, and its fields then keep their initial values.
Ptr<BossRaidRankingData> OwnRow(const Account& account, std::int32_t element) {
  const auto row = Row(account, Account::character, account.sCharacterData->Name, element);
  if (const Ptr<BossRaidDungeonData> best = account.dBossRaidDungeonDatas->GetData(element)) {
    row->nDungeonBestScore = best->nDungeonBestScore;
    row->heroScores = best->heroScores;
    for (const auto& [heroID, score] : best->heroScores) row->sDeckList += Format("{0}~", heroID);
  }
  if (const Ptr<BossRaidResultData> run = account.bestRaids->GetData(element))
    std::tie(row->nPlayDate, row->nPlayTime) = std::tie(run->tBattleTime, run->nRecordTime);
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
    // An element without a result gets an empty record, so that the list has all five. That record
    // goes into the answer only, not into the account.
    dungeons.Datas.Set(element, best ? best : dungeon);
  }
  answer(dungeons);
}

/// Each kind of hero in the deck fights once a day: also who goes on after midnight, for so his client counts.
void MarkUsed(Account& account, const DeckData& deck) {
  for (const SelectDeckHeroData& slot : deck.aSlotHero) {
    const Ptr<HeroData> hero = account.dHeroDatas->GetData(slot.nSlotHSN);
    if (!hero) continue;  // none, or used up while the raid was interrupted: it goes on without him
    const auto use = Make<BossRaidDeckUseData>();
    // Entries are kept by the kind of hero, so two heroes of one kind make a single entry, and
    // marking again on a resumed run changes nothing.
    use->nHeroID = hero->HeroID;
    use->UseCount = 1;
    account.dBossRaidDeckUseDatas->Datas.Set(use->nHeroID, use);
  }
}

/// Takes one of the day's tickets.
void EnterRaid(Account& account, std::int32_t stage, const Ptr<DeckData>& deck) {
  constexpr std::int32_t noEntriesLeft = 21107;
  std::int32_t& entries = account.sCharacterData->EnterBossRaid;
  // Refused before anything is changed, so a failed entry costs no ticket and leaves the last
  // battle as it was.
  if (entries >= DataMain_Config::GetConfigInt("c_bossraid_ticket_max")) throw Refusal(noEntriesLeft);
  ++entries;
  account.sCharacterData->mStageDeckData->Datas.Set(deck->nKey, deck);
  LastBattleData& battle = *account.sLastBattleData;
  battle.ClearData();
  battle.StageIndex = stage;
  // This number names the run. StartRaid sends it to the client, who must send it back to resume.
  battle.DungeonSN = account.NewSerial();
  battle.sLastDeckData = deck;
}

void StartRaid(Account& account, InPacket& request, OutPacket& answer) {
  // Each declarator is evaluated in full before the next, so the stage is sure to be read first.
  const std::int32_t stage = request.Decode4(), resumed = request.Decode4();  // 0: a new run
  const auto deck = Make<DeckData>();
  request(*deck);
  // Both must agree: the stage can be resumed, and the client names the very run that is stored.
  // Otherwise this counts as a new run and takes a ticket. A resumed run keeps its number.
  if (!ModeWorld::Resumes(account, stage) || resumed != account.sLastBattleData->DungeonSN)
    EnterRaid(account, stage, deck);
  MarkUsed(account, *deck);
  answer.Encode4(account.sCharacterData->EnterBossRaid);
  answer.Encode4(stage);
  answer.Encode4(account.sLastBattleData->DungeonSN);
  answer(*deck);
}

void RaidRanking(Account& account, InPacket& request, OutPacket& answer) {
  answer.Encode4(request.Decode4());
  for (std::int32_t element = 1; element <= elements; ++element) {
    std::vector<Ptr<BossRaidRankingData>> all;
    for (const ModeWorld::Adventurer& other : ModeWorld::Adventurers()) all.push_back(RowOf(account, other, element));
    // Without a score the player is left out of the common ranking, though his own list below
    // still has his row.
    if (const auto own = OwnRow(account, element); own->nDungeonBestScore > 0) all.push_back(own);
    // Best first. Equal scores may come in any order, as this sort is not stable.
    std::ranges::sort(all, std::greater(), &BossRaidRankingData::nDungeonBestScore);
    if (Habits::listOrder) std::ranges::reverse(all);
    BossRaidRankingDatas rows;
    // The sorting reaches the client only as long as this container keeps the order of insertion.
    for (const auto& row : all) rows.Datas.Set(row->nCSN, row);
    answer(rows);
  }
  for (std::int32_t element = 1; element <= elements; ++element) {
    BossRaidRankingDatas mine;
    mine.Datas.Set(Account::character, OwnRow(account, element));
    answer(mine);
  }
}
// Upper and lower case are treated alike. Only the other adventurers are searched, and all five
// elements are answered whichever one is shown.
void FindRankUser(Account& account, InPacket& request, OutPacket& answer) {
  const std::string name = ToLower(request.DecodeStr());
  request.Decode4();  // the element shown
  for (std::int32_t element = 1; element <= elements; ++element) {
    BossRaidRankingDatas found;
    for (const ModeWorld::Adventurer& other : ModeWorld::Adventurers())
      if (name == ToLower(other.name)) found.Datas.Set(other.csn, RowOf(account, other, element));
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
