// What the server grants for a fight in the arena.
#include <algorithm>
#include <set>

#include "battle/flow/session/ResultSteps.h"
#include "battle/model/GameManager.h"
#include "battle/model/PlayerManager.h"
#include "cards/rules/GameRules.h"
#include "core/Helpers.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/item/DataItem_Item.h"
#include "data/quest/DataQuest_Achievement.h"
#include "engine/device/Device.h"
#include "engine/device/DeviceServices.h"
#include "net/records/Quests.h"
#include "net/requests/BattleAnswers.h"
#include "net/requests/QuestCount.h"
#include "net/session/UserData.h"
#include "net/wire/Sum.h"

namespace {
using ArenaQuest = _tagQUESTCATEGORY;
constexpr auto arenaMode = static_cast<std::int32_t>(AreaModeType::PVPDungeon);

// Every mark that has been reached is raised, not just the highest: 1250 points raise the quests
// for 1100 and 1200. The caller passes the score from the server's answer, so this fight is
// already in it.
void CountWeekScore(std::int32_t points) {
  using enum _tagQUESTCATEGORY;
  constexpr std::pair<std::int32_t, ArenaQuest> marks[] = {
      {1100, PVP_WEEKSCORE_1100}, {1200, PVP_WEEKSCORE_1200}, {1300, PVP_WEEKSCORE_1300}, {1400, PVP_WEEKSCORE_1400},
      {1500, PVP_WEEKSCORE_1500}, {1600, PVP_WEEKSCORE_1600}, {1700, PVP_WEEKSCORE_1700}, {1800, PVP_WEEKSCORE_1800},
      {1900, PVP_WEEKSCORE_1900}, {2000, PVP_WEEKSCORE_2000}};
  for (const auto& [mark, quest] : marks)
    if (points >= mark) ResultSteps::RaiseQuest(quest, 1);
}

/// The quests for pairs of classes, for missing classes and for missing elements are numbered in the order of these.
void CountWinningDeck(const HeroDatas& deck) {
  constexpr std::int32_t kinds = 5;
  // Sets drop duplicates: two heroes of one class neither form a pair nor count twice. Heroes
  // without base data add nothing to either set.
  std::set<std::int32_t> classes, elements;
  for (const auto& [hsn, hero] : deck.Datas) {
    if (!hero->heroBaseData) continue;
    classes.insert(hero->heroBaseData->excelData.classtype);
    elements.insert(hero->heroBaseData->excelData.elenemt);
  }
  // Adds an offset to the first quest of a group, so the enum values of each group must follow one
  // another without gaps, in the order in which the loops below walk.
  const auto count = [](ArenaQuest first, std::int32_t further) {
    Net::CountQuest(static_cast<ArenaQuest>(static_cast<std::int32_t>(first) + further), arenaMode);
  };
  // The pair number rises for each combination, present or not, which keeps it equal to the
  // quest's offset. (1,2) is 0, (1,5) is 3, (2,3) is 4 and (4,5) is 9, so a deck with just classes
  // 2 and 4 counts offset 5.
  for (std::int32_t one = 1, pair = 0; one <= kinds; ++one)
    for (std::int32_t other = one + 1; other <= kinds; ++other, ++pair)
      if (classes.contains(one) && classes.contains(other)) count(ArenaQuest::ARENA_WIN_WITH_GUARDIAN_FIGHTER, pair);
  // Kinds start at 1 and offsets at 0, hence the minus one. A deck with classes 1, 2 and 4 lacks 3
  // and 5 and counts offsets 2 and 4.
  for (std::int32_t kind = 1; kind <= kinds; ++kind)
    if (!classes.contains(kind)) count(ArenaQuest::ARENA_WIN_WITHOUT_GUARDIAN, kind - 1);
  for (std::int32_t kind = 1; kind <= kinds; ++kind)
    if (!elements.contains(kind)) count(ArenaQuest::ARENA_WIN_WITHOUT_WATER, kind - 1);
}

void CountArenaWin(const BattleAnswers::Arena& answer, const ArenaMatchUserData& opponent) {
  // Indexed by match slot: slot 1 gives grade 3, slot 2 gives 2, slots 3 and 4 give 1. Entry 0 is
  // a filler, because the check below asks for a slot of at least 1.
  constexpr std::int32_t gradeOfPlace[] = {0, 3, 2, 1, 1};
  Net::CountQuest(ArenaQuest::PVP_WIN_TOTAL);
  if (opponent.nIsNPC >= 1) Net::CountQuest(ArenaQuest::PVP_WIN_RIVAL);
  // std::ssize is signed, so it compares cleanly with the signed slot. A slot outside 1 to 4
  // counts no graded win, though the total above has already been counted.
  if (opponent.nMatchSlot >= 1 && opponent.nMatchSlot < std::ssize(gradeOfPlace))
    Net::CountQuest(ArenaQuest::PVP_GRADE_WIN_TOTAL, gradeOfPlace[opponent.nMatchSlot]);
  // A hero has fallen if the slot is filled, it began with health and ended with none. Empty slots
  // and heroes that were already at 0 at the start don't spoil the quest.
  const auto hasFallen = [](const EndGameHeroUnitData& s) { return s.nHSN >= 1 && s.nStartHP >= 1 && s.nEndHP == 0; };
  if (std::ranges::none_of(answer.result->aMyHeroData->aUnitDatas, hasFallen))
    Net::CountQuest(ArenaQuest::ARENA_WIN_ALL_ALIVE, arenaMode);
  CountWinningDeck(*answer.deck);
  Net::CountQuest(ArenaQuest::PVP_WIN_CONTINUE);
}

/// A row of wins that has reached its goal stays.
void BreakRowOfWins() {
  constexpr std::int32_t rowOfWins = 75808;
  const auto quest = DataQuest_Achievement::Instance()->GetResource(rowOfWins);
  const auto counter =
      quest ? NetworkModule::UserData::dOnceQuestValueDatas->GetData(Net::GetQuestValueKey(quest)) : nullptr;
  // With a goal of 5, a count of 3 goes back to 0 while a count of 5 is left alone. Without the
  // quest's data or a counter there is nothing to reset.
  if (counter && counter->Count < UtilFunction::GetQuestRequire(quest))
    Net::SetQuestValueData(ArenaQuest::PVP_WIN_CONTINUE, 0, 0, 0, 0, 0, true);
}

// Sends one event per silver or rune reward and passes over the rest. The caller uses it for a
// fight that was neither won nor drawn.
void ReportConsolation(const ListInventoryDatas& rewards, std::int32_t stage) {
  const OptionData& options = *NetworkModule::UserData::sOptionData;
  const auto report = [&](const char* event, std::int32_t where, std::int32_t amount) {
    const std::string language = UtilFunction::ToName(static_cast<SystemLanguage>(options.Language));
    // Language and country are used as field names with the value 1, not as values.
    Services().analytics->Send(event, {{"Stage", where}, {"Get", amount}, {language, 1}, {options.Country, 1}});
  };
  for (const Ptr<InventoryData>& reward : rewards.Datas) {
    const auto& item = reward->itemBaseData;
    // Silver is known by its ID and needs no base data, so it is tested first. A rune is known by
    // its type, which needs that data, and it reports its stars where silver reports the stage.
    if (reward->ItemID == static_cast<std::int32_t>(_tagITEMID::SILVER))
      report("Silver", stage, reward->Amount);
    else if (item && item->excelData.type == static_cast<std::int32_t>(_tagITEMTYPE::RUNE))
      report("Rune", item->excelData.star, reward->Amount);
  }
}

void MarkRevenge(std::int32_t key, bool isWon) {
  // A key below 1 means that this fight avenges nothing, and the lookup is skipped.
  const Ptr<ArenaResultData> defence = key >= 1 ? NetworkModule::UserData::sArenaResultDatas->GetData(key) : nullptr;
  if (!defence) return;
  // There are two outcomes here, so a draw is recorded as LOSE.
  defence->eRevengeStatus = isWon ? _tagARENA_REVENGE_STATUS::WIN : _tagARENA_REVENGE_STATUS::LOSE;
  if (isWon) Net::CountQuest(ArenaQuest::PVP_WIN_REVENGE);
}
}  // namespace

void GameManager::OnResponseArenaResult(InPacket& iPacket) {
  using NetworkModule::UserData;
  // Cleared before the answer is checked, so that a refused one doesn't leave the stars of an
  // earlier fight standing.
  m_nRewardArenaStar = 0;
  if (!ResultSteps::IsAccepted(iPacket, ResultSteps::WayOut::WorldMap)) return;
  BattleAnswers::Arena answer;
  iPacket(answer);
  m_bResultTaken = true;
  ResultSteps::Vibrate();
  sBattleResultData = answer.result;
  mHeroDatas = answer.deck;
  lListIngameDropRewardDatas = answer.drops;
  lListStageResultRewardDatas = answer.rewards;
  lListFirstClearRewardDatas = answer.box;
  dFirstClearRewardAddHeroDatas = answer.boxHeroes;
  m_nRewardArenaStar = answer.stars;
  // Read after the server's result has replaced the former one, so its verdict decides everything
  // below.
  const _tagGAME_RESULT_TYPE outcome = sBattleResultData->eResult;
  const bool isWon = outcome == _tagGAME_RESULT_TYPE::WIN;

  ResultSteps::TakeHeroes(*mHeroDatas);
  for (const auto& [hsn, hero] : mHeroDatas->Datas)
    if (hero->heroBaseData) Net::CountHeroLevel(*hero);
  *UserData::sArenaData = *answer.arena;
  // Taken before the rewards are handed out further down.
  sBattleResultData->nPrevUserExp = UserData::sCharacterData->PlayerExp;

  ArenaReportData& summary = *m_sArenaReportData;
  // The player's side comes first and the opponent's second, the same order in which TallyHeroes
  // fills the health shares of this report.
  summary.aGetArenaPoint = {answer.myPoints, answer.otherPoints};
  summary.nAddDefenseBuffArenaPoint = answer.defensePoints;
  summary.aRemainHeroCount = {m_PlayerManager->GetReaminHeroCount(true), m_PlayerManager->GetReaminHeroCount(false)};
  ArenaMatchUserData& opponent = *UserData::sCurrentBattleMatchUserData;
  Records::Add(opponent.nArenaPoint, answer.otherPoints);
  // Points can't drop below zero: an opponent with 10 who loses 25 stands at 0, not at -15.
  opponent.nArenaPoint = std::max(0, opponent.nArenaPoint);
  MarkRevenge(answer.avenged, isWon);
  CountWeekScore(UserData::sArenaData->nArenaPoint);

  if (isWon) CountArenaWin(answer, opponent);
  for (const auto& items : {answer.drops, answer.rewards, answer.box}) ResultSteps::TakeItems(*items);
  if (!answer.box->Datas.empty()) Net::CountQuest(ArenaQuest::PVP_GET_REWARDBOX);
  ResultSteps::TakeHeroes(*answer.boxHeroes);
  // A draw is treated like a win for the opponent's state and the tickets, but it counts no win
  // quests. It doesn't break a row of wins either.
  if (isWon || outcome == _tagGAME_RESULT_TYPE::DRAW) {
    opponent.isAlive = 0;
    ResultSteps::TakeTickets(answer.tickets);
  } else {
    ReportConsolation(*answer.rewards, sBattleResultData->nStageIndex);
    BreakRowOfWins();
  }
  UserData::sCharacterData->sMinGameData->nMiniGameRewardID = 0;
  GoBattleResult();
}
