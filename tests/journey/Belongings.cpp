/*
 * Turns a player's records into a flat map from names to numbers and compares two such maps. The
 * client's session and the server's account go through the same template, so both sides build
 * their names alike and the maps can be laid side by side. The names carry serials, stages and
 * slots, and Differences prints them as they are.
 */
#include "journey/Belongings.h"

#include "engine/base/Format.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/Runes.h"
#include "net/records/StageProgress.h"
#include "net/records/Tower.h"
#include "net/session/UserData.h"
#include "standin/Account.h"
#include "standin/world/Days.h"

namespace {
/// The session and the account keep their records under the same names.
template <class Books>
Belongings::Figures FiguresOf(const Books& books) {
  // A copy, so that counting up the tickets leaves the record itself as it was.
  TicketData tickets = *books.sTicketData;
  Days::RegainTickets(tickets, *books.sCharacterData);  // the server counts them up only when it is asked something
  Belongings::Figures figures = {{"experience", books.sCharacterData->PlayerExp},
                                 {"story", books.sCharacterData->StageClear},
                                 {"guild", books.sCharacterData->GuildSN},
                                 {"raids today", books.sCharacterData->EnterBossRaid},
                                 {"action points", tickets.AP},
                                 {"arena tickets", tickets.nArenaTicket},
                                 {"arena points", books.sArenaData->nArenaPoint},
                                 {"tower floor", books.sTowerStageData->nTowerNormalFloor}};
  // Several entries may hold the same item, and their amounts add up: 3 and 4 give 7.
  for (const auto& [serial, entry] : books.dInventoryDatas->Datas)
    figures[Format("item {0}", entry->ItemID)] += entry->Amount;
  for (const auto& [stage, grade] : books.dStageClearGrades->Datas)
    figures[Format("stars of {0}", stage)] = grade->nTotalStar;
  for (const auto& [serial, hero] : books.dHeroDatas->Datas) {
    // The serial keeps two heroes with the same HeroID apart.
    const std::string name = Format("hero {0}, number {1}: ", hero->HeroID, serial);
    figures[name + "level"] = hero->Level;
    figures[name + "experience"] = hero->Exp;
    for (const auto& [slot, rune] : hero->dRuneDatas->Datas) {
      figures[name + Format("rune {0}", slot)] = rune->ItemID;
      figures[name + Format("level of rune {0}", slot)] = rune->RuneLevel;
    }
  }
  return figures;
}
}  // namespace

Belongings::Figures Belongings::InSession() { return FiguresOf(NetworkModule::UserData()); }
Belongings::Figures Belongings::InAccount(const Account& account) { return FiguresOf(account); }

// A name that one map lacks counts as 0 there, because operator[] starts the pair with zeros. A
// rune with ItemID 12 on one side alone reads "12 against 0", while a figure of 0 against a
// missing one is no difference.
std::string Belongings::Differences(const Figures& one, const Figures& other) {
  std::map<std::string, std::pair<std::int64_t, std::int64_t>> both;
  for (const auto& [name, figure] : one) both[name].first = figure;
  for (const auto& [name, figure] : other) both[name].second = figure;
  std::string lines;
  for (const auto& [name, figures] : both)
    if (figures.first != figures.second) lines += Format("{0}: {1} against {2}\n", name, figures.first, figures.second);
  return lines;
}
