#include <cstdlib>
#include <set>

#include "battle/model/InstantHero.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "support/BattleHarness.h"

// Automatic battles of every mode with teams drawn by chance. A few run with the tests; for many:
//   BATTLES=2000 FIRST_BATTLE=1 test_battle --gtest_filter=Soak.*
// The number of a battle decides all about it, so one that fails can be run alone, and the lines that are
// printed are the same for every FRAME_RATE.

namespace {
int Setting(const char* name, int otherwise) {
  const char* value = std::getenv(name);
  return value ? std::atoi(value) : otherwise;
}

std::vector<std::vector<std::int32_t>> StagesByMode() {
  std::map<std::int32_t, std::vector<std::int32_t>> byMode;
  for (const auto& [index, stage] : DataStage_StageBase::Instance()->GetResEnumerator())
    if (const auto area = DataStage_AreaBase::Instance()->GetResource(stage->excelData.area))
      byMode[area->excelData.mode].push_back(index);
  byMode.erase(static_cast<std::int32_t>(AreaModeType::TrainnigStage));  // has no end
  std::vector<std::vector<std::int32_t>> stages;
  for (auto& [mode, ofMode] : byMode) stages.push_back(std::move(ofMode));
  return stages;
}

std::vector<std::int32_t> DrawTeam(Account& account, RandomSource& chance) {
  std::vector<std::int32_t> heroes, deck;
  for (const auto& [id, hero] : DataHero_HeroBase::Instance()->GetResEnumerator())
    if (hero->heroType == eHeroType::Player && hero->excelData.book > 0) heroes.push_back(id);
  for (int slots = chance.Range(2, 6); slots > 0 && !heroes.empty(); --slots) {
    const auto pick = heroes.begin() + chance.Range(0, static_cast<int>(heroes.size()));
    const auto hero = account.AddHero(*pick, chance.Range(2, 7));
    heroes.erase(pick);
    hero->Level = hero->GetMaxLevel();
    hero->Awaken = chance.Range(0, 2);
    deck.push_back(hero->HSN);
  }
  return deck;
}

bool DoTwoShareATile() {
  std::set<const Hex*> taken;
  return std::ranges::any_of(BattleHarness::Units().TurnTakers(),
                             [&](const PlayerBase* unit) { return !taken.insert(unit->m_sCurHex).second; });
}

void ExpectNoStateWithoutItsEffect(const PlayerBase& unit) {
  InstantHero& stats = *unit.m_sInstantHero;
  while (!stats.m_SystemEffects.GetSystemEffectList().empty())
    stats.m_SystemEffects.Remove(stats, stats.m_SystemEffects.GetSystemEffectList().back());
  EXPECT_EQ(stats.m_nState_stun + stats.m_nState_sleep + stats.m_nState_no_skilluse + stats.m_nState_invincible, 0);
  EXPECT_EQ(stats.m_nState_dot_dmg, 0);
  EXPECT_FALSE(unit.IsProvoked());
}

void PlayBattle(int number) {
  BattleHarness app;
  RandomSource chance(static_cast<std::uint64_t>(number));
  const auto modes = StagesByMode();
  const auto& stages = modes[static_cast<std::size_t>(number) % modes.size()];
  const std::int32_t stage = stages[chance.Range(0, static_cast<int>(stages.size()))];
  SCOPED_TRACE(Format("battle {0}, stage {1}", number, stage));
  const std::vector<std::int32_t> deck = DrawTeam(app.account, chance);
  const BattleResultData& result = *app.Begin({.stage = stage,
                                               .deck = deck,
                                               .seed = static_cast<std::uint64_t>(number),
                                               .frame = 1.0f / static_cast<float>(Setting("FRAME_RATE", 10))})
                                        .m_sBattleResultData;
  for (std::int32_t turns = -1; result.nRound == 0;) {
    const auto turnsNow = [&] { return result.nMyUseTurnCount + result.nMonsterUseTurnCount; };
    ASSERT_TRUE(app.PlayUntil([&] { return result.nRound != 0 || turnsNow() != turns; }, 30)) << "hangs in " << turns;
    turns = turnsNow();
    if (result.nRound == 0) ASSERT_FALSE(DoTwoShareATile()) << "in turn " << turns;
  }
  for (const PlayerBase* unit : app.Units().m_lPlayers) ExpectNoStateWithoutItsEffect(*unit);
  EXPECT_FALSE(app.Logged("tells no hit"));
  std::fflush(stdout);
  if (std::getenv("BATTLES"))
    std::printf("battle %d, stage %d: result %d after %d turns, damage %d to %d\n", number, stage,
                static_cast<int>(result.eResult), result.nMyUseTurnCount + result.nMonsterUseTurnCount,
                result.nMonsterTotalDamaged, result.nMyTotalDamaged);
}
}  // namespace

TEST(Soak, TheRaidsBossStepsOnNobody) { PlayBattle(1509); }

TEST(Soak, NoBattleHangs) {
  const int first = Setting("FIRST_BATTLE", 1), count = Setting("BATTLES", 10);
  for (int number = first; number < first + count; ++number) EXPECT_NO_THROW(PlayBattle(number)) << "battle " << number;
}
