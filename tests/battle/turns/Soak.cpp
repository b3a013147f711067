/*
 * Runs whole battles with random teams on stages of each mode that can end, and checks between
 * turns that the game neither hangs nor breaks its own order. PlayBattle draws everything from the
 * battle's number, then plays turn by turn: Umpire records new units and judges the board, while
 * Meddler, if wanted, feeds taps at random. At the end each unit's numbers, freed of timed
 * effects, must equal those it came with.
 */
#include <cstdlib>
#include <map>
#include <set>

#include "battle/model/InstantHero.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "engine/widgets/Button.h"
#include "support/BattleHarness.h"
#include "support/UnitNumbers.h"

// Automatic battles of every mode with teams drawn by chance. A few run with the tests; for many:
//   ASAN_OPTIONS=malloc_context_size=0 BATTLES=2000 FIRST_BATTLE=1 test_battle --gtest_filter=Soak.No*
// The number of a battle decides all about it, so one that fails can be run alone, and the lines that are
// printed are the same for every FRAME_RATE. The option saves a third of the time.

namespace {
// A variable that is set but holds no number is read as 0, not as the default.
int Setting(const char* name, int otherwise) {
  const char* value = std::getenv(name);
  return value ? std::atoi(value) : otherwise;
}

// The map sorts the modes by their number, which keeps the choice by battle number stable. Stages
// whose area is not found are left out.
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
  // The upper bound of Range is exclusive, as its use as an index below shows, so a team has 2 to
  // 5 heroes, or fewer if the list runs out. Each draw moves the ones after it: one more or less
  // here changes the battle that belongs to a number.
  for (int slots = chance.Range(2, 6); slots > 0 && !heroes.empty(); --slots) {
    const auto pick = heroes.begin() + chance.Range(0, static_cast<int>(heroes.size()));
    const auto hero = account.AddHero(*pick, chance.Range(2, 7));
    // Removes the hero from the list so that nobody is drawn twice. The iterator must not be used
    // after this.
    heroes.erase(pick);
    hero->Level = hero->GetMaxLevel();
    hero->Awaken = chance.Range(0, 2);
    deck.push_back(hero->HSN);
  }
  return deck;
}

/// What few heroes have, and what lets units die or act outside of their turns.
void MakeUnruly(InstantHero& stats) {
  for (const char* trait : {"State_revenge", "State_dmg_reflect", "State_vampire", "Instant_stun"})
    stats.m_SystemEffects.AddBuff(stats, trait, 30, 0, 0, 0, false, 0);
}

/// As they would be if all timed effects ran out now.
std::vector<std::int32_t> NumbersWithoutEffects(InstantHero unit) {
  unit.m_SystemEffects.DispelBuff(unit, CSystemEffectManager::all, INT32_MAX);
  return NumbersOf(unit);
}

/// Holds each unit against what it was when it came.
class Umpire {
 public:
  explicit Umpire(bool isUnruly) : isUnruly_(isUnruly) {}

  // Has to run while the battle goes on, because new units can come later; those already known
  // keep their first numbers. The traits are added before the numbers are taken, so that whatever
  // they change belongs to the starting values.
  void MeetNewUnits() {
    for (const PlayerBase* unit : BattleHarness::Units().TurnTakers()) {
      const auto [known, isNew] = atFirst_.try_emplace(unit->m_sInstantHero);
      if (!isNew) continue;
      if (isUnruly_ && !unit->IsRaidPart()) MakeUnruly(*unit->m_sInstantHero);
      known->second = NumbersWithoutEffects(*unit->m_sInstantHero);
    }
  }

  /// Those that have left the board too.
  void ExpectEveryEffectUndone() const {
    for (const auto& [stats, numbers] : atFirst_)
      EXPECT_EQ(NumbersWithoutEffects(*stats), numbers) << "hero " << stats->m_nHeroID;
  }

  static bool ActsAnybodyOutOfTurn() {
    PlayerManager& units = BattleHarness::Units();
    return !BattleHarness::Battle().m_bGameOver && std::ranges::any_of(units.TurnTakers(), [&](const PlayerBase* unit) {
      // The current unit may be other than idle while m_AttackDistanceOutTip is set. Any other
      // living unit that is not idle counts as acting out of turn.
      const bool hasControl = unit == units.m_sCurrentPlayer && units.m_AttackDistanceOutTip;
      return !unit->bDead && unit->m_sAct != ACT::IDLE && !hasControl;
    });
  }

  static bool HasEachItsOwnTile() {
    std::set<const Hex*> taken;
    // insert fails for a tile that is already taken, so two units on one tile are found at the
    // second. The arena tower may stand on ground that is not walkable, but it may not share its
    // tile either.
    return std::ranges::all_of(BattleHarness::Units().TurnTakers(), [&](const PlayerBase* unit) {
      const bool isArenaTower = unit->m_sInstantHero->m_nHeroID == arenaTowerHeroID;
      return taken.insert(unit->m_sCurHex).second && (unit->m_sCurHex->IsWalkable() || isArenaTower);
    });
  }

 private:
  bool isUnruly_;
  std::map<Ptr<InstantHero>, std::vector<std::int32_t>> atFirst_;
};

// Serves as the message of a failed assertion and is therefore built only when one fails.
std::string WhereItStands() {
  PlayerManager& units = BattleHarness::Units();
  const GameManager& battle = BattleHarness::Battle();
  std::string told = Format("over {0}, decided {1}, counter-attack {2}, status {3}\n", battle.m_bGameOver,
                            units.m_bDirectCallCheckEndGame, units.m_bRevengeAttackState, battle.GetGamePlayerStatus());
  for (const PlayerBase* unit : units.TurnTakers())
    told += Format("{0}{1} {2} (hero {3}) at {4}: health {5}, action {6}, skill {7}\n",
                   unit == units.m_sCurrentPlayer ? "* " : "", unit->m_bPlayerTeam ? "own" : "enemy", unit->m_nInitSlot,
                   unit->m_sInstantHero->m_nHeroID, unit->m_sCurHex->m_sMapPos.ToString(),
                   unit->m_sInstantHero->m_nCurHP, unit->m_sAct, unit->m_nSelectSkillID);
  return told;
}

/// A last archer who is hemmed in is asked whether he gives up, and the battle waits for the answer.
void FightOnWhenAsked(BattleHarness& app) {
  if (app.Stack().IsSceneActive("OpTypedPopup") && !app.Stack().m_IsBusy()) app.Tap("OpTypedPopup/No");
}

/// A player who taps tiles and buttons at any moment, whether or not it is his turn.
class Meddler {
 public:
  explicit Meddler(int seed) : chance_(static_cast<std::uint64_t>(seed)) {}

  // A held pointer is released on the next call at the same point, which makes a tap. Otherwise
  // half of the calls do nothing, and of the new presses one in three goes to a button and the
  // rest to tiles.
  void OnFrame() {
    if (!isHeld_ && chance_.Range(0, 2) == 0) return;
    if (!isHeld_) finger_ = chance_.Range(0, 3) == 0 ? SomeButton() : SomeTile();
    Input::FeedPointer(finger_, isHeld_ = !isHeld_);
  }

 private:
  template <class Things>
  auto OneOf(const Things& things) {
    return things[static_cast<std::size_t>(chance_.Range(0, static_cast<int>(things.size())))];
  }

  Vec2 SomeButton() {
    // These buttons are left out because they would take the player away from the fight.
    constexpr std::string_view leadAway[] = {"ExitBtn", "DrawBtn", "ChatBtn", "SettingBtn"};
    auto buttons = FindObject("BattleHud", Search::All)->FindAll<Button>(Search::ActiveOnly);
    std::erase_if(buttons, [&](const Button* button) { return std::ranges::count(leadAway, button->object->Name()); });
    return buttons.empty() ? finger_ : Harness::ScreenPoint(OneOf(buttons)->object);
  }

  /// It takes two taps on an enemy to strike him.
  Vec2 SomeTile() {
    if (!MapManager::Instance || MapManager::Instance->Tiles().empty()) return finger_;
    // Of four equal chances, 0 picks any tile and 1 the tile of a unit, while 2 and 3 stay with
    // the last tile. That is how the second tap on an enemy comes about.
    const int kind = chance_.Range(0, 4);
    if (!tile_ || kind == 0)
      tile_ = OneOf(BattleHarness::Board().Tiles());
    else if (kind == 1 && !BattleHarness::Units().m_lPlayers.empty())
      tile_ = OneOf(BattleHarness::Units().m_lPlayers)->m_sCurHex;
    if (!tile_) return finger_;
    // A tile with no point to tap leaves the finger where it was.
    return TileTaps::PointOf(*tile_).value_or(finger_);
  }

  RandomSource chance_;
  Ref<Hex> tile_;
  Vec2 finger_;
  bool isHeld_ = false;
};

enum class Player { Watches, Meddles };

void PlayBattle(int number, Player player) {
  // Tapping can draw a turn out, so a meddled one gets ten times as long before it counts as
  // hanging.
  const float longestTurn = player == Player::Meddles ? 300 : 30;
  BattleHarness app;
  RandomSource chance(static_cast<std::uint64_t>(number));
  const auto modes = StagesByMode();
  // Successive numbers go through the modes in turn: with 6 modes, battles 1 and 7 both get the
  // one at index 1.
  const auto& stages = modes[static_cast<std::size_t>(number) % modes.size()];
  const std::int32_t stage = stages[chance.Range(0, static_cast<int>(stages.size()))];
  SCOPED_TRACE(Format("battle {0}, stage {1}", number, stage));
  const std::vector<std::int32_t> deck = DrawTeam(app.account, chance);
  // One battle in three is unruly. This is drawn after the team, an order that has to stay if
  // numbers are to keep their battles.
  Umpire umpire(chance.Range(0, 3) == 0);
  const BattleResultData& result = *app.Begin({.stage = stage,
                                               .deck = deck,
                                               .seed = static_cast<std::uint64_t>(number),
                                               .frame = 1.0f / static_cast<float>(Setting("FRAME_RATE", 10))})
                                        .m_sBattleResultData;
  const auto isOver = [&] { return result.nRound != 0; };
  const auto turnsNow = [&] { return result.nMyUseTurnCount + result.nMonsterUseTurnCount; };
  // Has a random source of its own, so its taps do not use up draws from the one that chose stage
  // and team.
  Meddler meddler(number);
  while (!isOver()) {
    // Made anew for each turn, because it keeps the turn count from the moment it is created. It
    // also stops when somebody acts out of turn, so that the assertion below reports the state in
    // which that happened.
    const auto goesOn = [&, before = turnsNow()] {
      umpire.MeetNewUnits();
      FightOnWhenAsked(app);
      if (player == Player::Meddles) meddler.OnFrame();
      return isOver() || turnsNow() != before || Umpire::ActsAnybodyOutOfTurn();
    };
    ASSERT_TRUE(app.PlayUntil(goesOn, longestTurn)) << "hangs in turn " << turnsNow() << ": " << WhereItStands();
    ASSERT_FALSE(Umpire::ActsAnybodyOutOfTurn()) << "turn " << turnsNow() << ": " << WhereItStands();
    ASSERT_TRUE(Umpire::HasEachItsOwnTile()) << "turn " << turnsNow() << ": " << WhereItStands();
  }
  // Checked only when the battle is over, and for all units that were met on the way.
  umpire.ExpectEveryEffectUndone();
  EXPECT_FALSE(app.Logged("tells no hit"));
  if (std::getenv("BATTLES"))
    std::printf("battle %d, stage %d: result %d after %d turns, damage %d to %d\n", number, stage,
                static_cast<int>(result.eResult), turnsNow(), result.nMonsterTotalDamaged, result.nMyTotalDamaged);
  // Puts the line out at once, so it is not lost if a later battle brings the program down.
  std::fflush(stdout);
  if (!app.Battle().GetReTryTowerMode()) app.Finish();  // a floor that was cleared before sends nothing
}

void PlayBattles(int usualCount, Player player) {
  const int first = Setting("FIRST_BATTLE", 1), count = Setting("BATTLES", usualCount);
  // A failed assertion ends only its own battle, and an exception is recorded as a failure, so the
  // remaining numbers are still played.
  for (int number = first; number < first + count; ++number)
    EXPECT_NO_THROW(PlayBattle(number, player)) << "battle " << number;
}
}  // namespace

TEST(Soak, NoBattleHangs) { PlayBattles(10, Player::Watches); }

TEST(Soak, TapsAtAnyMomentUpsetNoTurn) { PlayBattles(2, Player::Meddles); }
