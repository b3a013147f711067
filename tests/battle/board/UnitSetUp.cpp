/*
 * Checks how a unit takes its skills, rewards and states from records and tables, and how these
 * change during a battle. Bare makes a unit without values, so that a test can run SetInitValue
 * itself and see its results. Later changes are tested on units from Hero and Enemy.
 */
#include "battle/board/SmallBoard.h"
#include "net/records/BattleResult.h"
#include "net/records/Heroes.h"
#include "net/records/Tower.h"
#include "net/session/UserData.h"

class UnitSetUp : public SmallBoard {
 protected:
  // A skill of 0 stands for an empty slot.
  static Ptr<HeroData> Record(std::array<std::int32_t, 4> skills, int heroID = 1001) {
    const auto hero = Make<HeroData>();
    hero->HeroID = heroID;
    hero->Level = 1;
    hero->SkillID = skills;
    return hero;
  }
  PlayerBase& Bare() { return *Object::Create("Unit", battle->object)->Add<PlayerBase>(); }
};

TEST_F(UnitSetUp, SlotsLocksAndLeaderSkills) {
  const int blow = Skill("distance=2 skill_cool=3 VFXID=4"), locked = Skill("awakenskill=1 leaderskill=1");
  const int leading = Skill("leaderskill=1 is_passive=1 leaderskill_mode=99");
  PlayerBase& unit = Bare();
  const auto record = Record({blow, 0, locked, leading});
  ASSERT_TRUE(unit.SetInitValue(record, true, true, 2, nullptr, nullptr));
  // The empty second slot leaves no gap: four entries give three skills, and the locked one moves
  // up to index 1.
  ASSERT_EQ(unit.m_lSkillData.size(), 3u);
  EXPECT_EQ(unit.m_nSelectSkillID, blow);
  EXPECT_EQ(unit.m_nAttackRange, 2);
  // A skill is ready at the start of the battle, even with a cooldown of 3.
  EXPECT_EQ(unit.m_lSkillData[0].nRemainTurn, 0);
  EXPECT_EQ(unit.m_lSkillData[0].nCoolTime, 3);
  EXPECT_EQ(unit.m_lSkillData[0].lVFX_tg_motion_delay.size(), 2u);
  EXPECT_TRUE(unit.m_lSkillData[1].m_bLock);
  // The locked skill is a leader skill too but does not join the team's list.
  EXPECT_EQ(units->lPlyaerTeamSkill, std::vector{leading});
  EXPECT_NE(unit.m_sHeroData, record);

  PlayerBase& unarmed = Bare();
  // The first slot decides the selection, so nothing is selected although the second slot holds a
  // skill.
  unarmed.SetInitValue(Record({0, blow}), false, true, 3, nullptr, nullptr);
  EXPECT_EQ(unarmed.m_nSelectSkillID, 0);

  EXPECT_FALSE(Bare().SetInitValue(Record({}, 7), false, true, 4, nullptr, nullptr));
  EXPECT_TRUE(app.Logged("there is no hero 7"));
}

TEST_F(UnitSetUp, EnemiesCarryTheirShareOfTheRewards) {
  Table("DataStage_StageBase", R"({"Index":1,"area":1,"exp_reward":100,"silver_reward":1000},{"Index":2,"area":2},
                                  {"Index":3,"area":3})");
  Table("DataStage_AreaBase", R"({"area_index":1,"mode":1,"exp_reward_rate":150,"silver_reward_rate":50},
    {"area_index":2,"mode":10,"exp_reward_rate":200},{"area_index":3,"mode":5,"exp_reward_rate":100,"start_stage":500,
     "start_stage_vol":1})");
  Table("DataStage_Tower_Floor",
        R"({"index":501,"floor":1,"month_01":3,"reward_exp":31},{"index":502,"floor":2,"reward_exp":31})");
  Table("DataMain_HeroRewardExp",
        R"({"Level":1,"Monster_Reward_Exp":11,"Monster_Reward_Silver":335,"Arena_Monster_Reward_Exp":4})");
  const auto enemyOf = [&](int stage, int monsters) -> PlayerBase& {
    // Stage and number of monsters must be in place before SetInitValue, which works out the
    // reward.
    battle->m_sBattleResultData->nStageIndex = stage;
    battle->m_nStageTotalMonsterCount = monsters;
    PlayerBase& unit = Bare();
    unit.SetInitValue(Record({}), false, false, 0, nullptr, nullptr);
    return unit;
  };
  // The level's 11 at 150 percent gives 16, and the stage's 100 shared by three monsters gives 33,
  // both rounded down. With 0 monsters the share is left out.
  EXPECT_EQ(enemyOf(1, 3).m_nMonsterRewardExp, 16 + 33);
  EXPECT_EQ(enemyOf(1, 0).m_nMonsterRewardExp, 16);
  // Mode 10 starts from the arena value: 4 at 200 percent. Stage 3 below takes its share from the
  // tower floor instead, 31 / 3 = 10.
  EXPECT_EQ(enemyOf(2, 3).m_nMonsterRewardExp, 8);
  EXPECT_EQ(enemyOf(3, 3).m_nMonsterRewardExp, 11 + 10);
  EXPECT_EQ(enemyOf(1, 3).m_nMonsterRewardSilver, 0) << "no chance of silver";
  Tune({{"c_silver_drop_chance", 100}});
  for (int i = 0; i < 20; ++i)
    EXPECT_THAT(enemyOf(1, 3).m_nMonsterRewardSilver, testing::AllOf(testing::Ge(300), testing::Le(700)));

  battle->m_eAreaModeType = AreaModeType::TowerDungeon;
  // This record is static and outlives the test, so the floor is set back to 0 at the end.
  const auto& tower = NetworkModule::UserData::sTowerStageData;
  tower->nTowerNormalFloor = 1;
  EXPECT_EQ(enemyOf(3, 3).m_nMonsterRewardExp, 0) << "a floor is paid once";
  tower->nTowerNormalFloor = 0;
}

TEST_F(UnitSetUp, APhaseReplacesSkillsAndPassives) {
  const int old = Skill("distance=1"), next = Skill("distance=3");
  const int passive = Skill("is_passive=1 sub_act1_system_efx=Cnd_turn_end_evt_cast sub_act1_system_efx_param1=419");
  Table("DataHero_Phase",
        Format(R"({{"phase_index":1,"change_phase_index":2,"skill_1":{0},"skill_3":{1},"phase_atk_mul":30}})", next,
               passive));
  PlayerBase& boss = Enemy();
  Teach(boss, old);
  // Stands for a condition left by an earlier passive; the change of phase has to clear it before
  // the new passive adds its own.
  Stats(boss).m_lCnd_turn_start_evt_cast.emplace_back();
  boss.PhaseUnitSkill(1);
  EXPECT_EQ(boss.m_lSkillData.size(), 2u);
  // The range follows the first new skill, so the phase also selects it.
  EXPECT_EQ(boss.m_nAttackRange, 3);
  EXPECT_EQ(Stats(boss).m_nPhase_index, 2);
  EXPECT_EQ(Stats(boss).GetAtk(), 1300);
  EXPECT_TRUE(Stats(boss).m_lCnd_turn_start_evt_cast.empty());
  EXPECT_EQ(Stats(boss).m_lCnd_turn_end_evt_cast.size(), 1u);
}

TEST_F(UnitSetUp, AProvocationEndsWithItsProvoker) {
  PlayerBase &hero = Hero(), &enemy = Enemy();
  // The value of the state is the slot of the provoker. While that unit is in the list, the hero
  // acts automatically even with m_bAuto off.
  Give(hero, "State_provoke", static_cast<float>(enemy.m_nInitSlot));
  hero.m_bAuto = false;
  hero.UpdateBuffIcon();
  EXPECT_TRUE(hero.GetAutoState());
  // The enemy was added last, so this removes the provoker; the next UpdateBuffIcon finds it gone
  // and ends the state.
  units->m_lPlayers.pop_back();
  hero.UpdateBuffIcon();
  EXPECT_FALSE(hero.GetAutoState());
  EXPECT_EQ(Effects(hero), "");
}
