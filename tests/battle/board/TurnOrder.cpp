/*
 * Checks who acts next and what a turn sets in motion: gauges, the predicted order, the rows of
 * prepared rolls and the cooldowns of skills. Runner adds heroes with a chosen speed and gauge.
 * UpdateCurrentTurnIndex then really advances the battle, while GetPlayerTurnQueue only looks
 * ahead.
 */
#include "battle/board/SmallBoard.h"

class TurnOrder : public SmallBoard {
 protected:
  PlayerBase& Runner(int speed, float gauge = 0) {
    PlayerBase& unit = Hero();
    Stats(unit).m_nBasicTurnSpeed = Stats(unit).m_nTurnSpeed = speed;
    unit.m_nTurnValue = gauge;
    return unit;
  }
  std::string Predicted(int turns) {
    std::string slots;
    // Slot numbers are joined without a separator, so the text is clear only while they have one
    // digit.
    for (const PlayerBase* unit : units->GetPlayerTurnQueue(turns)) slots += std::to_string(unit->m_nInitSlot);
    return slots;
  }
};

TEST_F(TurnOrder, GaugesGrowBeforeEveryPickOrOnlyInNeed) {
  PlayerBase &full = Runner(100, 105), &quick = Runner(200, 99);
  EXPECT_EQ(units->UpdateCurrentTurnIndex(), 1);
  // One step adds 7 percent of the speed: 105 + 7 = 112 and 99 + 14 = 113. The second unit
  // overtakes the first, although only the first was full before.
  EXPECT_FLOAT_EQ(full.m_nTurnValue, 112);
  EXPECT_FLOAT_EQ(quick.m_nTurnValue, 113);

  Tune({{"c_spd_gauge_type", 1}});
  // With this setting, gauges stand still while somebody is already full, so both keep 100 and
  // list order decides.
  full.m_nTurnValue = quick.m_nTurnValue = 100;
  EXPECT_EQ(units->UpdateCurrentTurnIndex(), 0) << "the earlier of two alike";
  EXPECT_EQ(quick.m_nTurnValue, 100);
}

TEST_F(TurnOrder, ThePredictionTouchesNoGauge) {
  // Full after 15, 10 and 10 steps. The second wins the tie at 10, the third follows at 11; then 15, 20, 21.
  PlayerBase& slow = Runner(100);
  Runner(150);
  Runner(150);
  // Were the dead counted, this speed would put it ahead of the others.
  Runner(900).bDead = true;
  EXPECT_EQ(Predicted(5), "12012");
  // The position in the predicted order counts from 1: slot 0 comes third in 12012.
  EXPECT_EQ(slow.m_lTurnOrders, std::vector{3});
  EXPECT_EQ(slow.m_nTurnValue, 0);
  EXPECT_EQ(units->m_nCurrentRandomSeedIndex, 1);
}

TEST_F(TurnOrder, NobodyIsPickedWhenNobodyCanEverAct) {
  // A gauge of 50 without speed can never fill, so the search has to end by itself with -1.
  Runner(0, 50);
  Runner(100).bDead = true;
  EXPECT_EQ(Predicted(5), "");
  EXPECT_EQ(units->UpdateCurrentTurnIndex(), -1);
  EXPECT_TRUE(app.Logged("no living unit has any speed"));
}

TEST_F(TurnOrder, ArenaTowersActButAreNotPredicted) {
  battle->m_eAreaModeType = AreaModeType::PVPDungeon;
  Runner(100);
  PlayerBase& tower = Runner(300);
  // The copy is made before the tower leaves m_lPlayers, so only the list with towers still knows
  // it.
  units->m_lIncludeTowerPlayers = units->m_lPlayers;
  units->m_lPlayers.pop_back();
  EXPECT_EQ(Predicted(3), "000");
  units->UpdateCurrentTurnIndex();
  EXPECT_EQ(units->GetCurrentTurnPlayer(), &tower);
}

TEST_F(TurnOrder, RollsComeFromTheRowOfSlotAndTurn) {
  Table("DataMain_RT", R"({"Index":16,"Judge_AI":61,"Extra_1":62,"Skill_resistance_1":71,"Skill_resistance_3":73},
                          {"Index":23,"Judge_AI":5})");
  units->m_nCurrentRandomSeedIndex = 195;
  const auto roll = [&](_tagRT kind) { return units->GetRandomSeedValueByHeroSlot(20, kind); };
  // Several kinds share a column: this one reads Judge_AI, and the two resistance kinds below read
  // columns 3 and 1.
  EXPECT_EQ(roll(_tagRT::Skill_sub_act1 + 3), 61);
  EXPECT_EQ(roll(_tagRT::Extra_1), 62);
  EXPECT_EQ(roll(_tagRT::Skill_Resistance15), 73);
  EXPECT_EQ(roll(_tagRT::Skill_Resistance15 + 2), 71);
  // This test adds no unit; the call only moves the rolls on, first to row 23, then to a row the
  // table lacks, where the roll is 1.
  units->UpdateCurrentTurnIndex();
  EXPECT_EQ(roll(_tagRT::Judge_AI), 5);
  units->UpdateCurrentTurnIndex();
  EXPECT_EQ(roll(_tagRT::Judge_AI), 1);
  EXPECT_TRUE(app.Logged("*** Error RandomSeed PlayerManager currentRandomSeed [9] slot=20"));
  app.Logged("DataMain_RT");
}

TEST_F(TurnOrder, CoolDownsAtATurnsEnd) {
  const struct {
    const char* name;
    int remaining, change;
    bool used, locked;
    int after;
  } cases[] = {
      {"counts down", 2, 0, false, false, 1},     {"restarts in full", 0, 0, true, false, 3},
      {"restarts sooner", 0, -1, true, false, 2}, {"never restarts later", 0, 2, true, false, 3},
      {"98 is counted", 0, 98, false, false, 2},  {"99 holds", 0, 99, false, false, 3},
      {"never below 0", 1, -5, false, false, 0},  {"locked", 2, -1, false, true, 2},
  };
  for (const auto& c : cases) {
    PlayerBase& unit = Hero();
    Select(unit, "skill_cool=3");
    UnitSkillData& slot = unit.m_lSkillData[0];
    slot.nCoolTime = 3;
    slot.nRemainTurn = c.remaining;
    slot.nTempAddSkillCool = c.change;
    slot.m_bLock = c.locked;
    unit.m_bUsedSkill = c.used;
    unit.UpdateUsedMagicRemainTurn();
    // The second call must change nothing: a remaining 2 becomes 1, not 0, because a turn is
    // settled only once.
    unit.UpdateUsedMagicRemainTurn();
    EXPECT_EQ(slot.nRemainTurn, c.after) << c.name;
  }
}
