/*
 * Plays the days of one account through real battles on a simulated clock and checks that the game
 * neither stops him nor lets him win everything. Visit brings the world up to date, collects
 * gifts, and goes through the modes until the visit's share of minutes is spent. Fights go through
 * Wins, which books time, wins and losses and then lets the player grow. The losses noted there
 * steer Dares, by which most modes pick their next stage. EndDay and Report print the tallies, and
 * the final checks read the weekly ones. A second test uses the same fights for the guild dungeons
 * with a fixed team.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <set>

#include "cards/stage/StageRules.h"
#include "data/quest/DataQuest_Tutorial.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/DataStage_Tower_Floor.h"
#include "game/month/FreePlayer.h"
#include "net/records/BossRaid.h"
#include "net/records/ServerEvents.h"
#include "net/records/Tutorials.h"
#include "standin/world/Days.h"
#include "standin/world/ModeWorld.h"
#include "support/BattleHarness.h"

// A month of a player who pays nothing and lets every battle play itself: two visits a day, and what is open and within
// his reach in each. Prints how each day ended, then when he got where: the place to look after a change of monsters,
// rewards, prices or events.
//
// DAYS=30 is a month; without it he plays for a few minutes. MINUTES=30 is his time for a day, 60 without it, and
// TEST_SEED=2 another chance. KEEP=FOLDER/account keeps his account after the last day, for the client to play on from:
// his days then end today, and lessons count as done.

namespace {
// Text that isn't a number counts as 0 and not as missing, because atoi returns 0 for it.
std::int32_t Setting(const char* name, std::int32_t otherwise) {
  const char* const value = std::getenv(name);
  return value ? std::atoi(value) : otherwise;
}

class Month : public testing::Test {
 protected:
  static constexpr std::int32_t day = 86400, visits = 2, betweenVisits = 12 * 3600;
  static constexpr std::int32_t story = 100100, hard = 101101, nightmare = 102101;  // their first stages
  static constexpr std::int32_t towers = 50000, arenas = 60000;                     // areas

  struct Score {
    int won = 0, lost = 0;
    double minutes = 0;
  };
  struct Week {
    int lost = 0, firstWins = 0;
  };

  Month() { Arrive(); }

  void Arrive() {
    account.Resign();
    account.isRegistered = true;
    account.sessionKey = 1;
  }

  // --- Fights

  static const stResData_Stage& Row(std::int32_t stage) {
    return DataStage_StageBase::Instance()->GetResource(stage)->excelData;
  }
  // Minutes run on through the day, so what the first visit leaves over goes to the second: with
  // 60 a day the limits are 30 and then 60. It is asked before a fight, and one that has begun is
  // played to its end.
  bool HasTime() const { return minutes < minutesADay * visit / visits; }
  bool CanPay(std::int32_t stage) const { return account.Amount(_tagITEMID::AP) >= Row(stage).cost; }
  /// What was lost is tried again with a stronger team.
  bool Dares(std::int32_t stage) const {
    const auto lost = lostWith.find(stage);
    // Strictly more than 4 percent: lost with a power of 10, a stage is tried again above 10.4.
    return lost == lostWith.end() || player.Power() > lost->second * 1.04;
  }

  bool Wins(std::int32_t stage, const std::string& mode, const std::vector<std::int32_t>& team,
            std::int32_t opponent = 1) {
    constexpr const char* lesson = "KxGamePopup_IngameTutorial_New";
    constexpr double frame = 0.1, secondsBetween = 20;  // on the screens before and after a fight
    // Has to be asked before the fight, since a win may record the stage as cleared.
    const bool isNew = !player.HasCleared(stage);
    app.Login();
    // The running number gives each fight a seed of its own.
    app.Open({.stage = stage, .deck = team, .seed = ++fights, .opponent = opponent});
    int frames = 0;
    // Runs once per frame, counts it, and clears away what would hold the battle up. A lesson is
    // skipped only when the stack isn't busy. The battle counts as over once its result names a
    // round.
    app.PlayUntil(
        [&] {
          ++frames;
          if (app.Stack().IsSceneActive("KxGamePopup_Story"))
            app.Stack().GetController("KxGamePopup_Story")->OnKeyBack();
          if (app.Stack().IsSceneActive(lesson) && !app.Stack().m_IsBusy())
            app.Stack().GetController(lesson)->Call("OnSkipButton");
          if (app.Stack().IsSceneActive("OpTypedPopup"))  // whether to give up
            app.Stack().GetController("OpTypedPopup")->OnKeyBack();
          return app.Battle().m_sBattleResultData->nRound != 0;
        },
        1500);
    const bool isWon = app.Finish().eResult == _tagGAME_RESULT_TYPE::WIN;
    Score& score = scores[mode];
    // Game time, not the time the test takes: 1000 frames are 100 seconds, with 20 for the screens
    // around them 120, so 2 minutes.
    const double took = (frames * frame + secondsBetween) / 60;
    minutes += took;
    score.minutes += took;
    ++(isWon ? score.won : score.lost);
    if (mode != "raid") weeks[today / 7].lost += !isWon;  // nobody wins those yet
    // The arena is left out, because its fights all use one stage and say nothing about how far he
    // has got.
    weeks[today / 7].firstWins += isWon && isNew && mode != "arena";
    // The power is noted before Grow runs, so what he gains right after a loss already counts
    // towards another try.
    if (isWon)
      lostWith.erase(stage);
    else
      lostWith[stage] = player.Power();
    player.Grow();
    return isWon;
  }
  bool Wins(std::int32_t stage, const std::string& mode) { return Wins(stage, mode, player.Team()); }

  // --- The story

  /// The stage to do better before the area of this one opens. 0: it is open.
  std::int32_t MissingStars(std::int32_t stage) const {
    const std::int32_t before = DataStage_AreaBase::Instance()->GetResource(Row(stage).area)->excelData.area_open_3star;
    if (before == 0) return 0;
    const auto& area = DataStage_AreaBase::Instance()->GetResource(before)->excelData;
    // Gives the first stage of that area without three stars, which may also be one that he hasn't
    // cleared at all.
    for (std::int32_t s = area.start_stage; s < area.start_stage + area.start_stage_vol; ++s) {
      const auto grade = account.dStageClearGrades->GetData(s);
      if (!grade || grade->nTotalStar < 3) return s;
    }
    return 0;
  }

  // Follows the links from stage to stage past those cleared; 0 is the end of the chain. It can
  // also lead into the numbers of the next difficulty, which is why EndDay compares with those.
  std::int32_t FirstOpen(std::int32_t first) const {
    while (first > 0 && player.HasCleared(first)) first = Row(first).next_stage;
    return first;
  }

  /// 0: nothing that he dares.
  std::int32_t NextStory() const {
    for (const std::int32_t first : {story, hard, nightmare}) {
      const std::int32_t next = FirstOpen(first);
      if (next == 0 || !player.IsOpen(Row(next).area) || !Dares(next)) continue;
      const std::int32_t better = MissingStars(next);
      // A stage is repeated for its stars only if it was won before, and once a day. Without that
      // mark, a win that again falls short of three stars would be played over and over.
      if (better == 0 || (player.HasCleared(better) && Dares(better) && !triedForStars.contains({better, today})))
        return better == 0 ? next : better;
    }
    return 0;
  }

  void PlayStory() {
    // The choice is made anew after each fight, since a win opens the next stage and a loss can
    // rule this one out.
    for (std::int32_t next = NextStory(); next > 0 && CanPay(next) && HasTime(); next = NextStory()) {
      // FirstOpen gives only stages not yet cleared, so a cleared one is here for its stars.
      if (player.HasCleared(next)) triedForStars.emplace(next, today);
      Wins(next, next < hard ? "Normal" : next < nightmare ? "Hard" : "Nightmare");
      // Visit asks for this stage before the story is played; without this call, the first summons
      // would wait for the next visit.
      if (next == story + 1) player.SummonHeroes();
    }
  }

  // --- What is there once a day

  /// The next of a run of stages that he dares, or the highest that he has won.
  std::int32_t Best(std::int32_t first, std::int32_t count) const {
    std::int32_t best = 0;
    for (std::int32_t stage = first; stage < first + count; ++stage) {
      if (!player.HasCleared(stage)) return Dares(stage) ? stage : best;
      best = stage;
    }
    return best;
  }

  void PlaySilver() {
    constexpr std::int32_t vein = 90001, silver = 900101, floors = 5, entries = 3;
    if (!player.IsOpen(AreaIndex::special) ||
        !account.lGMEventDatas->GetActiveDataByValue1(_tagGMEVENT_TYPE::DUNGEON_OPEN, vein))
      return;
    // On the second visit the count starts at its end, so the entries are played on the first
    // visit alone.
    for (int i = visit == 1 ? 0 : entries; i < entries && HasTime(); ++i)
      if (const std::int32_t stage = Best(silver, floors); stage > 0 && CanPay(stage)) Wins(stage, "silver");
  }

  /// The first with his best, the others with who is left: each kind of hero fights once a day.
  void PlayRaids() {
    constexpr std::int32_t firstBoss = 120101, nextBoss = 100, bosses = 5, entries = 3, leastLevel = 30;
    constexpr std::size_t least = 3, most = 4;
    // Nothing here raises the number of entries or marks heroes as used. The loop counts on the
    // fight for that and would otherwise run until the time is up.
    while (player.IsOpen(AreaIndex::raid) && account.sCharacterData->EnterBossRaid < entries && HasTime()) {
      std::vector<Ptr<HeroData>> able;
      for (const auto& [hsn, hero] : account.dHeroDatas->Datas)
        if (hero->Level >= leastLevel && !account.dBossRaidDeckUseDatas->Datas.Has(hero->HeroID)) able.push_back(hero);
      std::ranges::stable_sort(able, std::greater(),
                               [](const auto& hero) { return hero->StarGrade * 100 + hero->Level; });
      std::vector<std::int32_t> team;
      std::set<std::int32_t> kinds;
      // A kind is entered only while there is room, and insert tells whether it is new, so the
      // strongest of each kind is the one who goes.
      for (const Ptr<HeroData>& hero : able)
        if (team.size() < most && kinds.insert(hero->HeroID).second) team.push_back(hero->HSN);
      if (team.size() < least) return;
      // The boss changes with the day: 120101 on the first, 120501 on the fifth and 120101 again
      // on the sixth.
      Wins(firstBoss + nextBoss * (today % bosses), "raid", team);
    }
  }

  void PlayTowers() {
    constexpr std::int32_t opensHard = 10, entries = 10, top = 100;
    if (!player.IsOpen(towers)) return;
    // A reference, so that the floors read at the top of the loop are those after the last fight.
    TowerStageData& tower = *account.sTowerStageData;
    for (const bool isHard : {false, true})
      for (;;) {
        const std::int32_t floor = isHard ? tower.nTowerHardFloor : tower.nTowerNormalFloor;
        highestFloor[isHard] = std::max(highestFloor[isHard], floor);
        if (floor == top) Reach(isHard ? "hard tower" : "tower");
        // The hard tower needs floor 10 of the normal one, which is why the normal one is climbed
        // first, and it ends after ten entries.
        if (floor == top || (isHard && (tower.nTowerNormalFloor < opensHard || tower.nTowerHardEnterCount >= entries)))
          break;
        const auto area =
            DataStage_AreaBase::Instance()->GetResource(isHard ? 50002 + account.hardTowerSeason % 2 : 50001);
        const std::int32_t stage =
            DataStage_Tower_Floor::Instance()->GetNextTowerStageIndex(area, tower.nTowerCurrentMonth, floor + 1);
        // The fight stands last, so it takes place only if all the rest allows it, and a loss ends
        // the climb for this visit.
        if (!Dares(stage) || !CanPay(stage) || !HasTime() ||
            !Wins(stage, isHard ? "hard tower" : "tower", player.Team(5)))
          break;
      }
  }

  void PlayArena() {
    constexpr std::int32_t arena = 600100, opponents = 4;
    if (!player.IsOpen(arenas)) return;
    // At most one fight against each opponent in a visit, and none without a ticket.
    for (std::int32_t opponent = 2; opponent <= opponents && account.sTicketData->nArenaTicket > 0 && HasTime();
         ++opponent)
      Wins(arena, "arena", player.Team(4), opponent);
  }

  // --- For the rest of his action points

  /// By turns runes, what awakens his heroes, and experience.
  std::int32_t Farm(int turn) const {
    constexpr std::int32_t floors = 10, runes = 200101, springs = 400001, dungeon = 100, elements = 5;
    std::int32_t stage = 0;
    // Turn 0 goes to the run from 200101 and turn 3 to the one from 200201, each time to the stage
    // that Best gives.
    if (turn % 3 == 0 && player.IsOpen(AreaIndex::rune)) stage = Best(runes + turn % 2 * dungeon, floors);
    if (turn % 3 == 1 && player.IsOpen(AreaIndex::awaken)) {
      // Turn 4 gives 1 + 4 % 6 = 5 and so the run from 400501. On even turns a team member who
      // isn't awakened sets the element instead, the last one if there are several.
      std::int32_t element = 1 + turn % (elements + 1);
      for (const std::int32_t hsn : player.Team())
        if (const Ptr<HeroData> hero = account.Hero(hsn); hero->Awaken == 0 && turn % 2 == 0)
          element = DataHero_HeroBase::Instance()->GetResource(hero->HeroID)->excelData.elenemt;
      stage = Best(springs + element * dungeon, floors);
    }
    if (stage > 0) return stage;
    for (const auto& [won, grade] : account.dStageClearGrades->Datas) {
      // Experience for each action point: level 20, rate 100 and cost 6 give 24 * 100 / 6 = 400,
      // level 10 at cost 4 only 350. A cost of 0 counts as 1, to avoid dividing by zero.
      const auto gain = [](std::int32_t s) {
        return (Row(s).monsterlv + 4.0) *
               DataStage_AreaBase::Instance()->GetResource(Row(s).area)->excelData.exp_reward_rate /
               std::max(Row(s).cost, 1);
      };
      if (won > story && won < 103000 && Dares(won) && (stage == 0 || gain(won) >= gain(stage))) stage = won;
    }
    return stage;
  }

  void Visit() {
    // The day, the tower's season and the rifts follow the clock that the test has just set, so
    // they come before anything is collected or played.
    Days::Turn(account);
    ModeWorld::TurnTowerSeason(account);
    ModeWorld::OpenRifts(account);
    player.TakeGifts();
    if (player.HasCleared(story + 1)) player.SummonHeroes();
    player.Grow();
    PlayStory();
    PlaySilver();
    PlayRaids();
    PlayTowers();
    PlayArena();
    // The story is tried before each farming fight, because growth may have brought its next stage
    // within reach.
    for (int turn = 0; HasTime(); ++turn) {
      PlayStory();
      // Adding the day shifts the rotation, so that not every day begins with runes.
      const std::int32_t stage = Farm(turn + today);
      // The time is asked again, as PlayStory may have used it up since the loop's own check.
      if (!HasTime() || stage == 0 || !CanPay(stage)) break;
      // Only repeated story stages, those below 103101, are played with pupils; the dungeons get
      // the full team.
      const bool isStory = stage < nightmare + 1000;
      Wins(stage, "growing", isStory ? player.TeamForLearning() : player.Team());
    }
    // Collects what the fights of this visit have earned, so that he grows by it before the next
    // one.
    player.TakeGifts();
    player.Grow();
  }

  // --- An account to play on from

  /// He begins so long ago that his last day is today.
  void BeginSoThatHeEndsToday(std::int32_t days) {
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    const double lastVisit = std::chrono::duration<double>(now).count() - minutesADay * 60;
    // For 30 days of 60 minutes the start lies 29 days, 12 hours and one hour back. The second
    // visit of the last day then begins an hour before now.
    Clock::SetUtc(static_cast<std::int64_t>(lastVisit) - betweenVisits - (days - 1) * std::int64_t{day});
    // The account is set up again only after the clock has been moved, so that it begins at the
    // new time.
    Arrive();
  }
  void Keep(const std::string& file) {
    for (const auto& [lesson, row] : DataQuest_Tutorial::Instance()->GetResEnumerator())
      account.lTutorialCompleteDatas->SetData(lesson);
    account.file = file;
    account.Save();
    EXPECT_THAT(account.notices, testing::IsEmpty()) << "can't write " << file;
  }

  // --- What came of it

  void Reach(const std::string& goal) { reached.try_emplace(goal, today + 1); }

  void EndDay() {
    if (FirstOpen(story) == 0 || FirstOpen(story) >= hard) Reach("Normal");
    if (FirstOpen(hard) == 0 || FirstOpen(hard) >= nightmare) Reach("Hard");
    if (FirstOpen(nightmare) == 0) Reach("Nightmare");
    // Reach keeps the first day for each goal, so repeating it every evening does no harm.
    for (int stars = 4; stars <= player.bestStars; ++stars) Reach("a hero of " + std::to_string(stars) + " stars");
    // The columns follow the heading that the test prints; a change to one needs the same in the
    // other.
    std::printf("%3d %5d %6d %6d %6d %5d %5d %5d %6d %9d %5d %5d\n", today + 1,
                account.sCharacterData->GetPlayerLevel(), FirstOpen(story), FirstOpen(hard), FirstOpen(nightmare),
                highestFloor[0], highestFloor[1], account.Amount(_tagITEMID::AP), account.Amount(_tagITEMID::GEM),
                account.Amount(_tagITEMID::SILVER), player.summoned, int(player.Power()));
    // Shows each day as soon as it ends, even when the output goes to a file or a pipe.
    std::fflush(stdout);
  }

  void Report() const {
    for (const auto& [goal, date] : reached) std::printf("day %2d  %s\n", date, goal.c_str());
    // A mode gets its entry only in Wins, which counts a win or a loss at once, so the divisor is
    // at least 1.
    for (const auto& [mode, score] : scores)
      std::printf("%-12s won %4d  lost %3d  %.1f minutes each\n", mode.c_str(), score.won, score.lost,
                  score.minutes / (score.won + score.lost));
    for (const auto& [number, week] : weeks)
      std::printf("week %d  lost %3d, won %3d for the first time\n", number + 1, week.lost, week.firstWins);
  }

  // The order matters: account refers into app and player to account, and members are set up in
  // the order in which they are declared.
  BattleHarness app;
  Account& account = app.account;
  FreePlayer player{account};
  double minutes = 0, minutesADay = 60;
  std::int32_t today = 0, visit = 1;
  std::uint64_t fights = 0;
  // By stage, the power he had at his last loss there; a win removes the entry.
  std::map<std::int32_t, double> lostWith;
  std::set<std::pair<std::int32_t, std::int32_t>> triedForStars;  // stage, day
  std::int32_t highestFloor[2] = {};
  std::map<std::string, Score> scores;
  std::map<std::string, std::int32_t> reached;
  std::map<std::int32_t, Week> weeks;
};
}  // namespace

TEST_F(Month, ResistsInEveryWeekAndLetsHimGetOn) {
  constexpr std::int32_t minutesOfAShortRun = 4;
  const std::int32_t days = Setting("DAYS", 0);
  // The short run has one visit, and HasTime grants the first visit half a day's minutes, so 8 are
  // set to give it 4.
  minutesADay = Setting("MINUTES", days > 0 ? 60 : 2 * minutesOfAShortRun);
  const char* const keptIn = std::getenv("KEEP");
  // Has to come before the start is read from the clock, as it moves that clock.
  if (keptIn) BeginSoThatHeEndsToday(std::max(days, 1));
  const double begin = Clock::UtcSeconds();
  std::printf("day level Normal   Hard Nightm tower  hard    AP  cryst.    silver heroes power\n");
  for (today = 0; today < std::max(days, 1); ++today) {
    minutes = 0;
    for (visit = 1; visit <= (days > 0 ? visits : 1); ++visit) {
      // The later of the two times is taken, so the clock doesn't go back if the fights have
      // carried it past the hour of the next visit.
      Clock::SetUtc(std::max<double>(Clock::UtcSeconds(), begin + today * double(day) + (visit - 1) * betweenVisits));
      Visit();
    }
    EndDay();
  }
  if (keptIn) Keep(keptIn);
  Report();
  EXPECT_GT(weeks[0].firstWins, 0);
  // Only whole weeks are checked: 30 days make four, and the last two days are left out. The short
  // run has none, so only the first wins above count there.
  for (std::int32_t week = 0; week < days / 7; ++week) {
    EXPECT_GT(weeks[week].lost, 0) << "nothing resists in week " << week + 1;
    EXPECT_GT(weeks[week].firstWins, 0) << "he is stuck in week " << week + 1;
  }
}

/// With the heroes that he has at its end.
TEST_F(Month, EndsWithTheLastRoundOfEachGuildDungeon) {
  if (Setting("DAYS", 0) == 0) GTEST_SKIP() << "a part of the long run";
  constexpr std::int32_t monday = 800101, nextDay = 100, rounds = 30, runs = 3, stars = 6, level = 65;
  constexpr std::int32_t firstRune = 10115, nextPlace = 10, runeLevel = 12, wednesday = 3;
  std::vector<std::int32_t> team;
  for (const std::int32_t kind : {1001, 1002, 1004, 9504}) {
    const Ptr<HeroData> hero = account.AddHero(kind, stars, level);
    hero->Awaken = 1;
    // The runes are 10115, 10125 and so on to 10165, all with 5 stars and of set 01, one for each
    // of the slots 1 to 6.
    for (std::int32_t place = 0; place < 6; ++place)
      hero->dRuneDatas->Datas.Set(place + 1, account.NewRune(firstRune + place * nextPlace, runeLevel));
    team.push_back(hero->HSN);
  }
  const double begin = Clock::UtcSeconds();  // a Wednesday in the region
  for (std::int32_t weekday = 1; weekday <= 5; ++weekday) {
    // Counted from a Wednesday: Monday is (1 + 7 - 3) % 7 = 5 days on, Wednesday 0, Friday 2. The
    // clock therefore goes back between Tuesday and Wednesday.
    Clock::SetUtc(begin + (weekday + 7 - wednesday) % 7 * double(day));
    std::int32_t reached = 0;
    for (int run = 1; run <= runs; ++run) {
      Wins(monday + (weekday - 1) * nextDay, "guild", team);
      // The best of the three runs counts, so one unlucky run doesn't fail the day.
      reached = std::max(reached, app.Battle().sBattleResultData->nRound);
      std::printf("day %d, run %d: round %d\n", weekday, run, app.Battle().sBattleResultData->nRound);
    }
    EXPECT_GE(reached, rounds) << "on day " << weekday;
  }
}
