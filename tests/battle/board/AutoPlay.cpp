/*
 * Tests how units that play by themselves choose a skill, a way and a target on small boards drawn
 * as text. Rows are parted by a slash, H is the unit that Lay returns, e an enemy, h a friend and
 * # a blocked tile; places are told as column,row. Move and Strike reset what an earlier decision
 * left behind, let AIProc decide once and turn the outcome into text, so that a test can compare
 * whole ways.
 */
#include <algorithm>

#include "battle/board/SmallBoard.h"
#include "engine/device/Sound.h"

class AutoPlay : public SmallBoard {
 protected:
  /// The way that the unit sets out on; "pass" when it gives its turn away.
  std::string Move(PlayerBase& unit) {
    unit.InitState();
    ShowRanges(unit);
    unit.AIProc();
    return unit.m_sAct == ACT::PASS ? "pass" : Told(unit.m_lMoveHexs);
  }
  /// Where it strikes from where it stands.
  std::string Strike(PlayerBase& unit) {
    // Cleared first, so that a target from an earlier call cannot pass for the new choice.
    units->m_sDefenderPlayer = nullptr;
    unit.SetPlayerAction(ACT::ATTACKHILIGHT);
    unit.AIProc();
    return unit.m_sAct == ACT::PASS ? "pass" : Told(UnitList{units->m_sDefenderPlayer});
  }
};

TEST_F(AutoPlay, ChoosesItsSkill) {
  // The rolls fit a limit of 80, with the rest stretched by five for the next slot: 90 becomes (90
  // - 80) * 5 = 50 and stops at slot 1, while 97 becomes 85, is over the limit again and ends at
  // slot 0.
  const struct {
    const char* name;
    std::vector<const char*> skills;
    int roll, slot;
  } cases[] = {
      {"mostly the highest slot", {"", "", ""}, 80, 2},
      {"90 is 50 for the next", {"", "", ""}, 90, 1},
      {"97 is 85 for the next", {"", "", ""}, 97, 0},
      {"a level beats the roll", {"", "ai_skill_use_level=2", "ai_skill_use_level=1"}, 99, 1},
      {"the higher slot of equal levels", {"", "ai_skill_use_level=2", "ai_skill_use_level=2"}, 99, 2},
      {"not a passive, nor one out of reach", {"", "is_passive=1", "skill_type=2 distance=5"}, 1, 0},
      {"no heal for the healthy", {"", "skill_type=3 ai_skill_type=1 distance=0"}, 1, 0},
      {"no cleansing of the clean", {"", "skill_type=1 ai_skill_type=2 distance=0"}, 1, 0},
  };
  for (const auto& c : cases) {
    Roll({{"Judge_AI", c.roll}});
    PlayerBase& hero = Lay("H..e");
    // Skills take the slots in the order of this list. Those that name no distance get 1, which is
    // enough to reach the enemy after walking.
    for (const std::string columns : c.skills)
      Select(hero, Contains(columns, "distance") ? columns : columns + " distance=1");
    EXPECT_EQ(hero.getAutoPlayerSkillSlot(), c.slot) << c.name;
  }
}

TEST_F(AutoPlay, AnEnemyHealsBelowThreeQuartersUnlessProvoked) {
  Lay("H..e");
  PlayerBase& healer = At(3, 0);
  Select(healer, "distance=1");
  Select(healer, "skill_type=3 ai_skill_type=1 distance=0 ai_skill_use_level=1");
  // Exactly three quarters is not yet below them, so 7500 still attacks and 7499 heals.
  Stats(healer).m_nCurHP = 7500;
  EXPECT_EQ(healer.getAutoPlayerSkillSlot(), 0);
  Stats(healer).m_nCurHP = 7499;
  EXPECT_EQ(healer.getAutoPlayerSkillSlot(), 1);
  // Here 0 means the unit in slot 0 and not nobody: the field holds the slot of who provoked.
  Stats(healer).m_nState_provoke = 0;
  EXPECT_EQ(healer.getAutoPlayerSkillSlot(), 0);
}

TEST_F(AutoPlay, ScoresTargets) {
  PlayerBase& hero = Lay("He");
  PlayerBase& enemy = At(1, 0);
  Select(hero, "distance=1");
  Stats(hero).m_eHeroElement = eHeroElement::WATER;
  Stats(enemy).m_eHeroElement = eHeroElement::FIRE;
  Stats(enemy).m_nCurHP = 5000;
  Give(enemy, "H_def_down_mul", 30);
  Give(enemy, "State_stun");
  // Between the two sums only the enemy's element changes, so the first term belongs to it: 1 for
  // water against fire and -1.5 for water against tree. The totals are 2.55 and 0.05.
  EXPECT_FLOAT_EQ(hero.GetAttackPriorityPointTypeValue(&enemy), 1 + 0.5f + 2 - 1 + 0.05f);
  Stats(enemy).m_eHeroElement = eHeroElement::TREE;
  EXPECT_FLOAT_EQ(hero.GetAttackPriorityPointTypeValue(&enemy), -1.5f + 0.5f + 2 - 1 + 0.05f);
  Select(hero, "ai_skill_target=12");
  EXPECT_FLOAT_EQ(hero.GetAttackPriorityPointTypeValue(&enemy), 99998.05f);
}

TEST_F(AutoPlay, Moves) {
  // The way lists the tiles entered, without the starting one; an empty way means that the unit
  // stays and still does not pass.
  const struct {
    const char *name, *board, *skill, *way;
  } cases[] = {
      {"stays beside its target", "He..", "distance=1", ""},
      {"steps up to it", "H..e", "distance=1", "1,0 2,0"},
      {"to the first of the nearest tiles", "...../..H../...../..e..", "distance=1", "2,2"},
      {"an archer steps back", "..He", "distance=2", "1,0"},
      {"within range it keeps its distance", "H...e", "distance=3 distance_type=1", "1,0"},
      {"as far as it gets", "H......e", "distance=1", "1,0 2,0"},
      {"not onto a friend", "H.h....e", "distance=1", "1,0"},
      {"the first of two alike", "e..H..e", "distance=1", "2,0 1,0"},
      {"an archer without room wanders", ".#./He#/.##", "distance=3", "0,2"},
      {"or passes", "He", "distance=2", "pass"},
      {"to the first column", "...H/#..e", "distance=1 distance_type=20", "2,0 1,0"},
      {"stays when no way leads there", "...#H..e", "distance=1 distance_type=20", ""},
      {"anywhere: 50 of four tiles", "..H..e", "distance=1 distance_type=21", "3,0"},
  };
  for (const auto& c : cases) {
    // In the last case, 50 percent of the four tiles 0,0 1,0 3,0 and 4,0 is index 2, which is 3,0.
    Roll({{"Judge_AI", Contains(c.name, "wanders") ? 51 : 50}});
    PlayerBase& hero = Lay(c.board);
    Select(hero, c.skill);
    EXPECT_EQ(Move(hero), c.way) << c.name;
  }
}

TEST_F(AutoPlay, ASwingIsTakenWhereItHitsMost) {
  PlayerBase& hero = Lay("...../.H.../...e./.....");
  Enemy(3, 3);
  Stats(At(3, 2)).m_nCurHP = 100;
  // The thrust goes on behind the target: from 2,1 through 3,2 to 3,3. The tile 2,2 is as near, but hits one.
  Select(hero, "distance=1 range_type=1 range_code=12");
  EXPECT_EQ(Move(hero), "2,1");
  // With the second enemy at 4,2 the thrust from 2,2 goes through 3,2 and hits both, so the better
  // tile changes.
  At(3, 3).SetCurHex(map->GetHex(4, 2), true);
  EXPECT_EQ(Move(hero), "2,2");
}

TEST_F(AutoPlay, Strikes) {
  // The steps build on each other: what one sets stays for the next unless it is taken back.
  PlayerBase& hero = Lay("eHee");
  PlayerBase &left = At(0, 0), &right = At(2, 0);
  Select(hero, "distance=1");
  EXPECT_EQ(Strike(hero), "0,0") << "the first of two alike";
  Stats(right).m_nCurHP = 7000;
  EXPECT_EQ(Strike(hero), "2,0") << "the wounded";
  Stats(right).m_nState_Hide = 1;
  EXPECT_EQ(Strike(hero), "0,0") << "not the hidden";
  Stats(right).m_nState_Hide = 0;
  // The other enemy is visible again and still wounded, so this shows that the mark outweighs the
  // wound.
  left.m_nTargetPoint = PlayerBase::markedTargetPoint;
  EXPECT_EQ(Strike(hero), "0,0") << "the marked";
  // The one who provoked stands two tiles away and the skill reaches one, so no target is left.
  Stats(hero).m_nState_provoke = At(3, 0).m_nInitSlot;
  EXPECT_EQ(Strike(hero), "pass") << "nobody but who provoked it";
}

TEST_F(AutoPlay, AGiantIsATargetForWhoSeeksTheWeakest) {
  PlayerBase& hero = Lay("He");
  // A search for the least health must accept even 500'000 when nobody else is there.
  Stats(At(1, 0)).m_nInitHP = 500000;
  Select(hero, "distance=1 ai_skill_target=4");
  EXPECT_EQ(Strike(hero), "1,0");
}

TEST_F(AutoPlay, PassesWithoutItsSkillsRow) {
  PlayerBase& hero = Lay("He");
  EXPECT_EQ(Move(hero), "pass");
}

TEST_F(AutoPlay, TheRaidsBossStopsBeforeAPartWouldStandOnSomebody) {
  PlayerBase& boss = Lay("H....e/h.e.../......");
  PlayerBase& part = At(0, 1);
  Stats(boss).m_bossRaid = Stats(part).m_bossRaidDummy = true;
  part.SetDummyHexOffset(0, 1);
  Select(boss, "distance=1 distance_type=1");
  // The mark draws the boss towards 5,0, past the nearer enemy at 2,1. His part stands one row
  // below him, so at 2,0 it would land on that enemy, and the way ends at 1,0.
  At(5, 0).m_nTargetPoint = PlayerBase::markedTargetPoint;
  boss.InitState();
  boss.AIProc();
  EXPECT_EQ(Told(boss.m_lMoveHexs), "1,0");
}

TEST_F(AutoPlay, TheRaidsBossGoesWhereOneOfHisPartsStands) {
  PlayerBase& boss = Lay("...hH.e");
  PlayerBase& part = At(3, 0);
  Stats(boss).m_bossRaid = Stats(part).m_bossRaidDummy = true;
  part.SetDummyHexOffset(-1, 0);
  Select(boss, "distance=1 distance_type=20");
  // The first step leads onto the tile of his own part, which must not block him as a friend
  // would.
  EXPECT_EQ(Move(boss), "3,0 2,0");
}

TEST_F(AutoPlay, AWalkEndsWithOneStep) {
  PlayerBase& hero = Lay("H..e");
  hero.m_nCurrentMovePathCount = 1;
  hero.UnitAnimation(UnitAniType::MOVE);
  hero.UnitAnimation(UnitAniType::END_MOVE);
  hero.UnitAnimation(UnitAniType::END_MOVE);  // told again by who aims after it
  const auto steps = FindAllInScenes<SoundObject>(Search::All);
  // Counts the sounds by their id, so a step played again by the second END_MOVE would make it 2.
  EXPECT_EQ(std::ranges::count(steps, "Footstep_Stop", [](const SoundObject* sound) { return sound->id; }), 1);
}
