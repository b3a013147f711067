#include <benchmark/benchmark.h>
#include <epoxy/gl.h>
#include <malloc.h>

#include "battle/flow/teams/TeamBuilder.h"
#include "battle/model/InstantHero.h"
#include "battle/results/ResultTest.h"
#include "battle/results/common/ResultRules.h"
#include "data/hero/DataHero_HeroBase.h"
#include "support/BattleHarness.h"

// The real scene with its HUD, against the stand-in. Loading and the result's answer are left out.

namespace {
constexpr std::int32_t crowdedStage = 100105;

/// Nobody falls and the turns don't run out, so the board stays as full as it is.
void KeepFighting() {
  for (const PlayerBase* unit : BattleHarness::Units().m_lPlayers)
    unit->m_sInstantHero->m_nCurHP = unit->m_sInstantHero->m_nInitHP = 10'000'000;
  TurnManager::GetInstance()->SetRemainTurn(1'000'000);
}

std::int32_t TurnsTaken() {
  const BattleResultData& result = *BattleHarness::Battle().m_sBattleResultData;
  return result.nMyUseTurnCount + result.nMonsterUseTurnCount;
}

/// Undrawn, at the fastest speed, in frames of a tenth of a second.
void BattleTurn(benchmark::State& state) {
  BattleHarness app;
  app.Begin({.stage = crowdedStage});
  KeepFighting();
  for (auto _ : state)
    for (const std::int32_t before = TurnsTaken(); TurnsTaken() == before;) app.Step(0.1f);
  state.counters["turns"] = benchmark::Counter(static_cast<double>(state.iterations()), benchmark::Counter::kIsRate);
}
BENCHMARK(BattleTurn)->Unit(benchmark::kMillisecond)->Iterations(1000);

/// Skill, ranges and way of each unit in turn, while the teams are still far apart and the searches are longest.
void BattleDecision(benchmark::State& state) {
  BattleHarness app;
  app.Begin({.stage = crowdedStage});
  PlayerManager& units = app.Units();
  std::size_t next = 0;
  for (auto _ : state) {
    PlayerBase& unit = *(units.m_sCurrentPlayer = units.m_lPlayers[next++ % units.m_lPlayers.size()]);
    unit.InitState();
    unit.setSkillSlot(unit.getAutoPlayerSkillSlot());
    app.Board().DrawMoveHexbyMoveRange(&unit, unit.m_sInstantHero->GetMoveRange(&unit), false);
    unit.AIProc();
  }
}
BENCHMARK(BattleDecision)->Unit(benchmark::kMillisecond)->Iterations(1000);

/// Six new heroes, and the monsters of a stage filled up to six.
void FieldTwelve(BattleHarness& app) {
  constexpr std::int32_t stageForSix = 100305, side = TeamBuilder::deckSlots;
  std::vector<std::int32_t> deck;
  for (const auto& [id, hero] : DataHero_HeroBase::Instance()->GetResEnumerator())
    if (hero->heroType == eHeroType::Player && hero->excelData.book > 0 && std::ssize(deck) < side)
      deck.push_back(app.account.AddHero(id, 3, 20)->HSN);
  app.Open({.stage = stageForSix, .deck = deck, .speed = StageGameSpeedType::SPEED_1});
  app.PlayUntil([&] { return !app.Units().m_lPlayers.empty(); });
  TeamBuilder teams(app.Units());
  std::int32_t slot = app.Units().GetReaminHeroCount(false);
  for (std::int32_t number = 1; number <= side && slot < side; ++number)
    if (Hex* const tile = teams.SpawnTile(TeamBuilder::Side::Enemy, number);
        !app.Units().FindPlayerByHexPos(tile, true))
      teams.AddOpponent(app.Units().m_lPlayers.back()->m_sHeroData, slot++, tile, side);
  app.PlayUntil([&] { return app.Battle().checkGameInplayStatus(); });
}

/// A drawn frame of a fight of twelve, at 1138 × 640. Its "CPU" is that of all threads, the software renderer's too:
/// on a busy machine it tells more than the time.
void BattleFrame(benchmark::State& state) {
  BattleHarness app;
  FieldTwelve(app);
  KeepFighting();
  App::SkipDrawing(false);
  for (int i = 0; i < 60; ++i) App::Step(Harness::frame);
  for (auto _ : state) {
    App::Step(Harness::frame);
    glFinish();
  }
  state.counters["units"] = static_cast<double>(app.Units().m_lPlayers.size());
}
BENCHMARK(BattleFrame)->Unit(benchmark::kMillisecond)->Iterations(1200)->MeasureProcessCPUTime()->UseRealTime();

double KilobytesInUse() {
  const struct mallinfo2 heap = mallinfo2();
  return static_cast<double>(heap.uordblks + heap.hblkhd) / 1024;
}

/// What a battle has brought is taken away on both sides, and what it has cost is given back: else a full bag would
/// end the series, and its things would count as memory lost.
void UndoSpoils(ResultGame& game, const InventoryDatas& bag) {
  constexpr std::int32_t plenty = 500;
  using UserData = ResultGame::UserData;
  CopyAsSent(&bag, game.account.dInventoryDatas);
  CopyAsSent(&bag, UserData::dInventoryDatas);
  game.account.sTicketData->AP = UserData::sTicketData->AP = plenty;
  game.account.storyWins = 0;  // no mini-game comes up
  game.account.lRiftDungeonDatas->Datas.clear();
  UserData::lRiftDungeonDatas->Datas.clear();
  UserData::lRepeatWarRewardDatas->Datas.clear();
  ResultRules::Series().nRemainRepeatWarCount = 2;  // a player's series is shorter than this one
  game.server.TakeRequests();
  game.ForgetLog();
}

/// The whole game repeats a stage by itself; the heap is read on each result popup, and printed with TRACE=1. Undrawn
/// it is exact. With a drawn frame every ten seconds the software renderer's own buffers move it by some 10 MB.
void BattleSeriesMemory(benchmark::State& state) {
  constexpr std::int32_t stage = 100104;
  constexpr int framesBetweenPictures = 100;
  ResultGame game;
  game.account.Give(_tagITEMID::AP, 500);
  game.Start();
  game.Fight(stage);
  game.GoOnTo("m_sRepeatBtn");
  game.Touch({"m_sRepeatBtn", "m_RiftStopToggle", "m_LoseStopToggle", "Never", "KxGamePopup_AutoWarSetting/Start"});
  InventoryDatas bag;
  CopyAsSent(game.account.dInventoryDatas, &bag);
  std::vector<double> kilobytes;
  for (auto _ : state) {
    const Ref<GameManager> last = GameManager::GetInstance();
    int frame = 0;
    const auto showsNextResult = [&] {
      if (state.range(0) && ++frame % framesBetweenPictures == 0) {
        App::SkipDrawing(false);
        App::Step(Harness::frame);
      }
      return !last && game.Top() == game.result && !game.Stack().m_IsBusy();
    };
    if (!game.PlayUntil(showsNextResult, 600)) return state.SkipWithError(("it stops at " + game.Top()).c_str());
    UndoSpoils(game, bag);
    glFinish();
    kilobytes.push_back(KilobytesInUse());
    if (std::getenv("TRACE")) std::printf("%zu %.0f\n", kilobytes.size(), kilobytes.back());
  }
  state.counters["KB_after_2nd"] = kilobytes[1];
  state.counters["KB_after_last"] = kilobytes.back();
  state.counters["KB_grown"] = kilobytes.back() - kilobytes[1];
}
BENCHMARK(BattleSeriesMemory)
    ->ArgName("drawn")
    ->Arg(0)
    ->Arg(1)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(100)
    ->UseRealTime();
}  // namespace
