/*
 * Pins down the numbers behind a hit, a heal and a shield, and the reports that are kept of them.
 * A test places units with Hero and Enemy, makes skills from column strings with Skill or Blow,
 * and adds effects with Give or by writing to the Stats directly. It then calls the rule itself or
 * lets Attack carry out the whole blow, and compares health, effects and report. Tune and Roll fix
 * the settings and the dice, without which the expected whole numbers would not hold. Unless a
 * test changes them, a unit has an attack of 1000 and 10000 health.
 */
#include <functional>

#include "battle/skills/Skirmish.h"
#include "net/records/Arena.h"
#include "net/records/BattleReport.h"
#include "net/records/BattleResult.h"

namespace {
using Damage = Skirmish;

TEST_F(Damage, TheWheelOfElements) {
  // Rows attack columns: all, water, fire, tree, light, dark.
  const char* wheel[] = {"======", "==+-==", "=-=+==", "=+-===", "=====+", "====+="};
  InstantHero attacker, target;
  for (int a = 0; a < 6; ++a)
    for (int t = 0; t < 6; ++t) {
      attacker.m_eHeroElement = eHeroElement(a), target.m_eHeroElement = eHeroElement(t);
      // Turns the relation into the sign used in the table: 0 is a draw, 1 an advantage and 2 a
      // penalty. It is worked out anew at each call, so it follows the states set in between.
      const auto sign = [&] { return "=+-"[int(UtilFunction::GetElementRelationType(&attacker, &target))]; };
      // The same attacker serves all pairs, and the pair before left both states at 1.
      attacker.m_State_element_notweak = attacker.m_State_element_breaker = 0;
      EXPECT_EQ(sign(), wheel[a][t]) << a << " on " << t;
      // This state only lifts a penalty to a draw; an advantage stays one.
      attacker.m_State_element_notweak = 1;
      EXPECT_EQ(sign(), wheel[a][t] == '+' ? '+' : '=');
      // The breaker wins over everything, also with the other state still set.
      attacker.m_State_element_breaker = 1;
      EXPECT_EQ(sign(), '+');
    }
}

TEST_F(Damage, TheKindOfHit) {
  using enum ElementRelationType;
  using enum AttackStateType;
  Tune({{"c_cri_rate_correction_att_strong", 15.9}, {"c_smashing_correction_att_strong", 50}});
  // A chance of 50 succeeds and 49 fails. An advantage adds 15.9 to the critical rate, so 35
  // becomes 50.9 and is critical, while 34 stays at 49.9 and the hit is smashing instead. On a
  // draw the critical hit is decided before the glancing one; under a penalty glancing comes
  // first, even against a critical rate of 100. The passive's 10 counts under the penalty but not
  // on the draw.
  const struct {
    ElementRelationType relation;
    int critical, fromPassive, glancing;
    AttackStateType expected;
  } cases[] = {
      {DRAW, 50, 0, 50, Critical},        {DRAW, 49, 0, 50, Glancing},        {DRAW, 49, 0, 49, Normal},
      {PENALTY, 100, 0, 50, Glancing},    {PENALTY, 40, 10, 0, Critical},     {DRAW, 40, 10, 0, Normal},
      {ADVANTAGEOUS, 35, 0, 0, Critical}, {ADVANTAGEOUS, 34, 0, 0, Smashing},
  };
  PlayerBase &hero = Hero(), &enemy = Enemy();
  for (const auto& c : cases) {
    // Each case overwrites all three values, so nothing has to be reset between them. The number
    // printed on a failure is the row in the table.
    Stats(hero).m_nCriticalRate = c.critical, Stats(hero).m_nGlancingRate = c.glancing;
    Stats(hero).m_lCnd_H_cri_up_add = {Passive(c.fromPassive)};
    EXPECT_EQ(UtilFunction::GetAttackStateType(c.relation, &hero, &enemy), c.expected) << &c - cases;
  }
}

TEST_F(Damage, OfOneHit) {
  using enum AttackStateType;
  using enum ElementRelationType;
  Tune({{"c_dmg_factor_min", 0.95},
        {"c_dmg_factor_max", 1.05},
        {"c_arena_cridmg_reduce_factor", 0.3},
        {"c_atk_correction_att_strong", 20},
        {"c_atk_correction_att_weak", -10},
        {"c_partdmg_multiply_rangecode", 50}});
  // Fixes the spread at 0.95 + 0.10 x 0.37 = 0.987. An attack of 1000 at 130 per cent, raised by
  // 15 per cent for the skill's level, is 1495; times 0.987 that makes 1476, the value of the rows
  // where no defence counts.
  Roll({{"Random_Damage", 37}});
  PlayerBase *a = nullptr, *t = nullptr;
  const auto support = [](int type) { return Format("main_act_stat3_id={0} main_act_stat3_dmg_mul=80", type); };
  // Most rows vary the plain 820, which is what the defence leaves of 1476. An advantage gives 820
  // x 1.2 = 984 and a penalty 820 x 0.9 = 738. Dealing 25 more against 10 less makes 820 x 1.15 =
  // 943. With three quarters of the health lost, 40 counts as 30, hence 1066. The limit of 5 per
  // cent of 10000 health gives 500, and the mark's 30 per cent comes on top of it: 650.
  const struct {
    const char* name;
    int expected;
    // Runs after the units are on the board. It reaches them through the pointers a and t, which
    // is why those are declared before the table and assigned anew in each pass.
    std::function<void()> prepare = {};
    std::string columns = {};
    AttackStateType state = Normal;
    ElementRelationType relation = DRAW;
  } cases[] = {
      {"plain", 820},
      {"smashing", 1034, {}, {}, Smashing},
      {"critical", 1177, {}, {}, Critical},
      {"glancing", 606, {}, {}, Glancing},
      {"critical in the arena", 1117, [&] { battle->m_eAreaModeType = AreaModeType::PVPDungeon; }, {}, Critical},
      {"advantage", 984, {}, {}, Normal, ADVANTAGEOUS},
      {"penalty", 738, {}, {}, Normal, PENALTY},
      {"past the defence", 1476, {}, "main_damage_type=1"},
      {"a third of the defence pierced", 632,
       [&] { Give(*t, "H_def_up_add", 600), Give(*a, "State_def_penetration", -33); }},
      {"all of it", 1476, [&] { Give(*a, "State_def_penetration", -100); }},
      {"more and less", 943, [&] { Give(*a, "Extra_dmg_mul", 25), Give(*t, "Reduce_dmg_mul", 10); }},
      {"both at their limits", 2624, [&] { Give(*a, "Extra_dmg_mul", 400), Give(*t, "Reduce_dmg_mul", 90); }},
      {"more the more it bleeds", 1066,
       [&] { Stats(*a).m_nCurHP = 2500, Give(*a, "Extra_dmg_mul_hp_ratio", 1, 2, 40); }},
      {"a single target on a raid's boss", 1230, [&] { Stats(*t).m_bossRaid = true; }},
      {"an area on it", 820, [&] { Stats(*t).m_bossRaid = true; }, "range_code=1"},
      {"provoked by slot 0", 574, [&] { Give(*a, "State_provoke", 0); }},
      {"limited", 500,
       [&] { Give(*t, "Reduce_dmg_limit_by_hp", 30), Stats(*t).m_lCnd_reduce_dmg_limit_by_hp = {Passive(5)}; }},
      {"marked beyond the limit", 650,
       [&] { Give(*t, "Reduce_dmg_limit_by_hp", 5), Give(*t, "State_dmg_increase", 30); }},
      {"invincible", 0, [&] { Give(*t, "State_invincible"); }},
      {"never a heal", 0, [&] { Stats(*a).m_lCnd_extra_dmg_mul = {Passive(-250)}; }},
      {"by the target's health too", 1072, {}, "main_act_stat2_id=105 main_act_stat2_dmg_mul=4"},
      {"against the wounded", 1312, [&] { Stats(*t).m_nCurHP = 2500; }, support(102)},
      {"for each debuff", 2132, [&] { Give(*t, "State_stun"), Give(*t, "State_no_heal"); }, support(104)},
      {"by speed", 1207, [&] { Give(*a, "H_spd_up_add", 50); }, support(5)},
      {"against the slow", 1214, [&] { Give(*t, "H_spd_down_add", 30); }, support(106)},
      {"against a boss", 1476, [&] { t->m_bBoss = true; }, support(108)},
      {"which this is not", 820, {}, support(108)},
  };
  for (const auto& c : cases) {
    // Effects and changed stats must not leak into the next case, so the units are new each time
    // and the mode is put back after the arena's row.
    ClearBoard();
    a = &Hero(), t = &Enemy();
    battle->m_eAreaModeType = AreaModeType::Explore;
    const int skill = Skill("main_act_stat1_id=1 main_act_stat1_dmg_mul=130 skill_lv_up_dmg_mul=15 " + c.columns);
    if (c.prepare) c.prepare();
    EXPECT_EQ(Stats(*a).GetDamage(skill, c.relation, c.state, a, t, {}), c.expected) << c.name;
  }
  // A skill that does not exist still does 1 damage. The units are those of the last case, which
  // gave them nothing.
  EXPECT_EQ(Stats(*a).GetDamage(4711, DRAW, Normal, a, t, {}), 1) << "no such skill";
  // With both factors at 0 the defence takes nothing away: 1000 at 100 per cent stays 1000.
  Tune({{"c_dmg_reduction_factor_b", 0}, {"c_dmg_reduction_factor_c", 0}});
  EXPECT_EQ(Stats(*a).GetDamage(Skill("main_act_stat1_id=1 main_act_stat1_dmg_mul=100"), DRAW, Normal, a, t, {}), 1000);
}

TEST_F(Damage, Heals) {
  PlayerBase &priest = Hero(), &hurt = Hero();
  const int mend = Skill("skill_type=3 main_act_stat1_id=1 main_act_stat1_dmg_mul=130 skill_lv_up_dmg_mul=15");
  // Sets the health to 4000 before each heal and returns what was added, so that the heals do not
  // build on one another.
  const auto gained = [&](auto heal) {
    Stats(hurt).m_nCurHP = 4000;
    heal();
    return Health(hurt) - 4000;
  };
  EXPECT_EQ(gained([&] { Attack(priest, mend, {&hurt}); }), 1495);
  // A share of the full health: 10 per cent of 10000. The next heal takes its share of what is
  // missing, 50 per cent of 6000.
  EXPECT_EQ(gained([&] { hurt.AddPerecntHealDamage(&priest, 10, 0); }), 1000);
  EXPECT_EQ(gained([&] { hurt.AddLeftHealDamage(&priest, 50, 0); }), 3000);
  // 90 per cent would be 9000, but only 6000 are missing. The report counts what was really
  // gained: 1495 + 1000 + 3000 + 6000 = 11495.
  EXPECT_EQ(gained([&] { hurt.AddPerecntHealDamage(&priest, 90, 0); }), 6000);
  EXPECT_EQ(battle->m_sBattleReportData->GetBattleReportData(&priest, _tagBattleReportType::Heal_Normal), 11495);
  // Takes 30 per cent off: 1495 x 0.7 = 1046.5, which is rounded up to 1047.
  Give(hurt, "State_hp_recovery_down", 30);
  EXPECT_EQ(gained([&] { Attack(priest, mend, {&hurt}); }), 1047);
  Give(hurt, "State_no_heal");
  Give(hurt, "State_dot_heal", 10);
  // The ban covers all three ways at once: the skill, the healing over time and the health drained
  // by a hit.
  EXPECT_EQ(gained([&] { Attack(priest, mend, {&hurt}), hurt.DotHealDamage(), hurt.AddVampireDamage(500); }), 0);
}

TEST_F(Damage, ShieldsComeFirstAndLoseTheirDecimals) {
  // Each hit is worth 20. A shield of 10.5 stops 10, lets 10 through and loses its half; one of
  // 30.5 counts as 30 and keeps 10.
  const struct {
    float shield;
    int passes;
    float left;
  } cases[] = {{10.5f, 10, 0}, {20, 0, 0}, {30.5f, 0, 10}};
  for (const auto& c : cases) {
    PlayerBase& hero = Hero();
    // The effect's value grows with the level; at level 1 the shield is exactly the number given.
    Stats(hero).m_nLevel = 1;
    Give(hero, "State_lv_shield", c.shield);
    int damage = 20;
    EXPECT_EQ(Stats(hero).SetDamage(damage), 10000 - c.passes);
    EXPECT_EQ(Stats(hero).m_nState_hp_shield, c.left);
    // The effect has to go together with the last of the shield, and must stay while some of it is
    // left.
    EXPECT_EQ(Effects(hero).empty(), c.left == 0);
  }
}

TEST_F(Damage, TrainingHurtsNobody) {
  // The damage is still worked out and shown as a number, but taken from nobody.
  battle->m_eAreaModeType = AreaModeType::TrainnigStage;
  PlayerBase &hero = Hero(), &enemy = Enemy();
  Attack(hero, Blow(), {&enemy});
  EXPECT_EQ(Health(enemy), 10000);
  EXPECT_TRUE(Said("1000"));
}

TEST_F(Damage, IsSharedWithALivingPartnerOnly) {
  PlayerBase &enemy = Enemy(), &ward = Hero(), &partner = Hero();
  // The values 60 and 40 split the blow: of 1000 the ward takes 600 and the partner 400. The
  // partner is named by its slot, passed as a float like the other effect values.
  Give(ward, "State_dmg_share", static_cast<float>(partner.m_nInitSlot), 2, 60, 40);
  const int blow = Blow();
  Attack(enemy, blow, {&ward});
  EXPECT_EQ(std::tuple(Health(ward), Health(partner)), std::tuple(9400, 9600));
  // The attacker is credited with the blow's 1000 once, while the team's own tally rises to 1400.
  EXPECT_EQ(battle->m_sBattleReportData->GetBattleReportData(&enemy, _tagBattleReportType::Attack_Normal), 1000);
  EXPECT_EQ(battle->m_sBattleResultData->nMyTotalDamaged, 1400);
  // With the partner dead the ward still loses only its 600, and no one takes the other 400.
  partner.bDead = true;
  Attack(enemy, blow, {&ward});
  EXPECT_EQ(std::tuple(Health(ward), Health(partner)), std::tuple(8800, 9600));
}

TEST_F(Damage, OverTimeIsCreditedToItsCastersAndNeverHeals) {
  // Lets the same effect lie on a unit several times; the three entries below must add up and not
  // replace each other.
  Table("DataMain_SystemEffect", R"({"system_effect":"State_dot_dmg","buff_repeat":1})");
  PlayerBase &first = Hero(), &second = Hero(), &enemy = Enemy();
  InstantHero& stats = Stats(enemy);
  EXPECT_FALSE(enemy.DotDamage());
  for (const auto& [caster, percent] : {std::pair(&first, 2.0f), {&second, 1.0f}, {&first, 2.0f}})
    stats.m_SystemEffects.AddBuff(stats, "State_dot_dmg", percent, 0, 0, 2, false,
                                  BattleReportData::GetHeroReportSN(caster));
  // The entries make 2 + 1 + 2 = 5 per cent of 10000, so 500, and 30 per cent less leaves 350. The
  // credit is split by the number of entries, not by their strength: a third is 116.7, so the
  // first caster with two gets 233 and the second 116.
  stats.m_nState_dot_dmg_reduce = 30;
  enemy.DotDamage();
  EXPECT_EQ(Health(enemy), 9650);
  EXPECT_EQ(battle->m_sBattleReportData->GetBattleReportData(&first, _tagBattleReportType::Attack_Dot), 233);
  EXPECT_EQ(battle->m_sBattleReportData->GetBattleReportData(&second, _tagBattleReportType::Attack_Dot), 116);
  // A reduction beyond 100 per cent must end at no damage and not turn into a heal.
  stats.m_nState_dot_dmg_reduce = 150;
  enemy.DotDamage();
  EXPECT_EQ(Health(enemy), 9650);
}

TEST_F(Damage, IsForeseenWithTheShield) {
  PlayerBase &hero = Hero(), &enemy = Enemy();
  Teach(hero, Blow());
  Stats(enemy).m_nCurHP = 700;
  // A blow of 1000 against 700 health: a shield of 300 lets exactly 700 through and the enemy
  // dies, 301 leaves it 1, and 1000 stops the whole blow.
  for (const auto& [shield, kills, stops] :
       {std::tuple(300.0f, true, false), {301, false, false}, {1000, false, true}}) {
    Stats(enemy).m_nState_hp_shield = shield;
    EXPECT_EQ(std::pair(enemy.GetPreDead(&hero), enemy.GetPreShield(&hero)), std::pair(kills, stops)) << shield;
  }
}

TEST_F(Damage, HealthAboveAMaximumThatFallsIsLostThenAndNotByAHealOrAScratch) {
  PlayerBase &hero = Hero(), &priest = Hero(), &enemy = Enemy();
  // Raises the maximum and heals 15 per cent in the same skill, so that the health can fill the
  // added room. The two versions differ only in strength and duration.
  const std::string higher = "skill_type=1 sub_act1_system_efx=H_maxhp_up_mul sub_act1_target_number=1 ";
  const std::string healed = "sub_act2_system_efx=Instant_heal sub_act2_system_efx_param1=15 sub_act2_target_number=1 ";
  for (const char* values :
       {"sub_act1_system_efx_param1=26 sub_act1_duration=3", "sub_act1_system_efx_param1=30 sub_act1_duration=4"})
    Attack(priest, Skill(higher + healed + values), {&hero});
  EXPECT_EQ(Health(hero), 13000) << "the second takes the place of the first, and costs nothing";
  // Four turns use up the longer of the two effects. The maximum is then 10000 again, and the
  // health above it goes.
  for (int turn = 0; turn < 4; ++turn) Stats(hero).m_SystemEffects.SpendAllBuff(Stats(hero));
  EXPECT_EQ(Health(hero), 10000);
  const int weaken = Skill(
      "skill_type=2 sub_act1_system_efx=H_maxhp_down_mul sub_act1_system_efx_param1=20 sub_act1_duration=3 "
      "sub_act1_target_number=1");
  // A maximum lowered by 20 per cent takes the health above it along at once, from 10000 to 8000.
  Attack(enemy, weaken, {&hero});
  EXPECT_EQ(Health(hero), 8000);

  Stats(enemy).m_bossRaid = true;
  // On a raid's boss the lowered maximum takes no health; only the blow's 1000 is missing
  // afterwards and credited.
  Attack(hero, weaken, {&enemy}), Attack(hero, Blow(), {&enemy});
  EXPECT_EQ(Health(enemy), 9000) << "a raid's score could no longer be won";
  EXPECT_EQ(battle->m_sBattleReportData->GetBattleReportData(&hero, _tagBattleReportType::Attack_Normal_RaidBoss),
            1000);
}

TEST_F(Damage, OnAPartGoesToTheBossAndCountsMoreOnceItIsBroken) {
  Table("DataRaid_RaidBoss_Config", R"({"raidboss_indexkey":"partbreak_multiply_weakpoint","raidboss_config_1":1.5})");
  PlayerBase &hero = Hero(), &boss = Enemy(), &part = Enemy();
  // An odd number, so that rounding shows: 333 x 1.5 = 499.5 counts as 499.
  Stats(hero).m_nBasicAtk = Stats(hero).m_nAtk = 333;
  Stats(boss).m_bossRaid = true;
  boss.m_nMonsterRewardExp = 70;
  InstantHero& meter = Stats(part);
  // The part only stands in for the boss: it needs its parent and a meter of its own. With 1 of
  // 100 left in the meter, the first blow breaks it.
  meter.m_bossRaidDummy = meter.m_bWeakDummy = true;
  meter.m_sParentBossRaid = &boss;
  meter.m_nPartInitHP = 100, meter.m_nPartCurHP = 1;
  Stats(hero).m_lCnd_atk_end_evt_cast_team = {Caster("Instant_spd_gauge_up", SystemEffectTargetType::Attacker, 7, 0)};
  const int blow = Blow(
      "sub_act1_system_efx=State_no_heal sub_act1_system_efx_param1=1 sub_act1_duration=2 sub_act1_target_number=1");

  Attack(hero, blow, {&part});
  // The blow that breaks the part still counts plainly, 333. It goes to the boss, the meter stops
  // at 0, and the part's own health is untouched. The debuff lands on the boss as well.
  EXPECT_EQ(std::tuple(Health(boss), meter.GetPartHP(), Health(part)), std::tuple(10000 - 333, 0, 10000));
  EXPECT_EQ(Effects(boss), "State_no_heal:2");
  EXPECT_EQ(hero.m_nTurnValue, 0) << "what is cast once after an attack has no target here";
  Attack(hero, blow, {&part});
  // Only from the next blow on does the broken part multiply the damage. Together the report holds
  // 333 + 499 = 832.
  EXPECT_EQ(Health(boss), 10000 - 333 - 499);
  EXPECT_EQ(battle->m_sBattleReportData->GetBattleReportData(&hero, _tagBattleReportType::Attack_Normal_RaidBoss), 832);

  meter.m_ZeroPartHPAfterTurnCount = 3;
  // The maximum grows by 20 per cent to 120 first, and half of that is refilled: 60. The count of
  // turns since the break starts again at 0.
  part.AddPerecntPartHealDamage(&part, 50, 20);
  EXPECT_EQ(std::tuple(meter.GetPartHP(), meter.GetMaxPartHP(), meter.m_ZeroPartHPAfterTurnCount),
            std::tuple(60, 120, 0));

  Stats(boss).m_nCurHP = 1;
  // Three of the targets lead to the same boss, who has 1 health left. He must die at the first
  // hit and pay his 70 only once.
  EXPECT_EQ(Attack(hero, blow, {&part, &boss, &part}).textDelay, 2);
  EXPECT_TRUE(boss.bDead);
  EXPECT_EQ(battle->m_sBattleResultData->nGetMonsterRewardExp, 70) << "it dies once";
}

TEST_F(Damage, TheReportKeepsTheFirstOfTheLargestHitsAndForgetsOnlyTheEnemysRound) {
  PlayerBase &first = Hero(), &second = Hero(), &enemy = Enemy();
  Stats(first).m_nHeroID = 11, Stats(second).m_nHeroID = 12;
  enemy.m_nHSN = 0;
  const int blow = Blow();
  Attack(first, blow, {&enemy});
  Attack(second, blow, {&enemy});
  Attack(enemy, blow, {&first, &second});
  const BattleResultData& result = *battle->m_sBattleResultData;
  ArenaReportData& arena = *battle->m_sArenaReportData;
  // Both heroes hit for 1000. Only a larger hit replaces the record, so it stays with hero 11, who
  // struck first.
  EXPECT_EQ(std::tuple(result.nMaxDamage, result.nMaxDamageHeroID, result.nMaxDamageSkillID),
            std::tuple(1000, 11, blow));
  // The first entry is the player's side, the second the enemy's. Only the enemy struck two
  // targets with one attack, and only the player's side has two damaged heroes.
  EXPECT_THAT(arena.aMutilHitCount, testing::ElementsAre(0, 1));
  EXPECT_EQ(arena.mDamageHeroHSN[0].Count(), 2);
  EXPECT_EQ(arena.mDamageHeroHSN[1].Count(), 0);
  // A new round brings new enemies, so their damage starts from 0 again, while the 2000 that the
  // player's heroes took is kept.
  battle->ChangeRoundResetReport();
  EXPECT_EQ(std::pair(result.nMyTotalDamaged, result.nMonsterTotalDamaged), std::pair(2000, 0));
}
}  // namespace
