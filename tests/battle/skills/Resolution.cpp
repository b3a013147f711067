/*
 * Plays out whole skill uses and checks who is hit, which effects land and what follows:
 * counter-attacks, passives, quest counts and shifts of position. Skills are written as text
 * columns; Skill and Blow turn them into a skill ID, and Attack uses that ID against a list of
 * targets and returns an Outcome. What the player would see is collected in seen and asked for
 * with Said, while Tune and Roll fix the constants and dice. Tests that go through several cases
 * on fresh units call ClearBoard before they create them.
 */
#include <functional>

#include "battle/rules/skills/EffectTargets.h"
#include "battle/skills/Skirmish.h"
#include "data/quest/QuestCategory.h"
#include "net/records/BattleReport.h"
#include "net/records/BattleResult.h"
#include "net/records/Values.h"
#include "net/session/UserData.h"
#include "ui/stack/RvSceneManager.h"

namespace {
// Gives and When return pieces of a skill row with a blank at either end, so they can be joined
// with + in any number. The pieces belong together through n, the number of the effect.
class SkillUse : public Skirmish {
 protected:
  /// The columns of a skill's n-th effect.
  static std::string Gives(int n, const char* key, int value = 1, int turns = 2, int target = 0, int value2 = 0) {
    return Format(
        " sub_act{0}_system_efx={1} sub_act{0}_system_efx_param1={2} sub_act{0}_duration={3} "
        "sub_act{0}_target={4} sub_act{0}_system_efx_param2={5} sub_act{0}_target_number=1 ",
        n, key, value, turns, target, value2);
  }
  // The chance is 100, so the condition alone decides whether the effect runs.
  static std::string When(int n, SystemEffectConditionType condition, int value = 0) {
    return Format(" sub_act{0}_condition_id={1} sub_act{0}_param1={2} sub_act{0}_prob=100 ", n, condition, value);
  }
};

// Resistance less accuracy is set against the roll: 60 - 10 = 50 refuses the stun, 60 - 11 = 49
// lets it through. The tuned 15 is a floor, so in the last case a roll of 15 still refuses despite
// an accuracy of 100. A buff lands even against a resistance of 100. A boss refuses the stun but
// not State_no_heal, which a tower hero refuses as well.
TEST_F(SkillUse, WhatWardsAnEffectOff) {
  Tune({{"c_resistance_correction_defender", 15}});
  // The prepare functions capture these two variables by reference, so they act on the units of
  // the current case, although the table is built before any unit exists.
  PlayerBase *hero = nullptr, *enemy = nullptr;
  const struct {
    const char* key;
    // Otherwise the number of the message that must appear. It tells the grounds apart, which the
    // missing effect alone would not.
    int refusal;  // 0: it lands
    std::function<void()> prepare;
  } cases[] = {
      {"State_stun", 100100, [&] { Stats(*enemy).m_nResistance = 60, Stats(*hero).m_nAccuracy = 10; }},
      {"State_stun", 0, [&] { Stats(*enemy).m_nResistance = 60, Stats(*hero).m_nAccuracy = 11; }},
      {"H_atk_up_mul", 0, [&] { Stats(*enemy).m_nResistance = 100; }},
      {"State_stun", 100303, [&] { enemy->m_bBoss = true; }},
      {"State_no_heal", 0, [&] { enemy->m_bBoss = true; }},
      {"State_sleep", 100303, [&] { Give(*enemy, "State_cc_immune", 1, 0); }},
      {"State_no_heal", 100303, [&] { enemy->m_bTowerHero = true; }},
      {"State_no_heal", 20132, [&] { Give(*enemy, "State_debuff_immune", 1, 0); }},
      {"State_no_heal", 20132, [&] { Give(*enemy, "Immune_debuff", 254, 0, 1); }},
      {"H_atk_up_mul", 100311, [&] { Give(*enemy, "State_buff_immune", 1, 0); }},
      {"H_atk_up_mul", 20132, [&] { Give(*enemy, "State_all_immune", 1, 0); }},
      {"State_stun", 100100, [&] { Stats(*hero).m_nAccuracy = 100, Roll({{"Skill_resistance_1", 15}}); }},
  };
  for (const auto& c : cases) {
    ClearBoard();
    hero = &Hero(), enemy = &Enemy();
    c.prepare();
    Attack(*hero, Blow(Gives(1, c.key)), {enemy});
    // The immunities are given with 0 turns, so they do not show in this list and a refusal leaves
    // it empty.
    EXPECT_EQ(Effects(*enemy), c.refusal ? "" : std::string(c.key) + ":2") << &c - cases;
    EXPECT_TRUE(!c.refusal || Said(c.refusal)) << &c - cases;
  }
}

// The second effect needs the first to have landed and the third needs it to have failed. The open
// enemy therefore gets effects 1 and 2, while the one immune to State_provoke gets 3 alone.
TEST_F(SkillUse, EffectsBuildOnEachOtherAndLastLongerOnWhoActs) {
  using enum SystemEffectConditionType;
  PlayerBase &hero = Hero(), &open = Enemy(), &immune = Enemy();
  Give(immune, "State_cc_immune", 1, 0);
  const int skill = Blow(Gives(1, "State_provoke") + Gives(2, "State_no_heal") + When(2, Sueccss_Buff_Slot, 1) +
                         Gives(3, "State_dot_dmg") + When(3, Fail_Buff_Slot, 1) + Gives(4, "H_def_up_mul", 30, 1, 1));
  const Outcome outcome = Attack(hero, skill, {&open, &immune});
  EXPECT_EQ(Effects(open), "State_provoke:2 State_no_heal:2");
  // The effect was written with value 1, but what is stored is the slot of the one who provokes.
  EXPECT_EQ(Stats(open).m_nState_provoke, hero.m_nInitSlot);
  EXPECT_EQ(Effects(immune), "State_dot_dmg:2");
  // Written for 1 turn, it shows 2, as an effect on the acting unit gets one more.
  EXPECT_EQ(Effects(hero), "H_def_up_mul:2");
  EXPECT_NEAR(outcome.textDelay, 1.05f, 0.051f) << "three texts, 0.2 s apart";
  const auto report = battle->m_sBattleReportData->GetHeroReportData(BattleReportData::GetHeroReportSN(&hero));
  // Two debuffs on the open enemy and one on the immune one. The hero's own buff counts once
  // although two targets were hit.
  EXPECT_EQ(report->GetEffectReport(_tagBattleReportType::Debuff), 3);
  EXPECT_EQ(report->GetEffectReport(_tagBattleReportType::Buff), 1);
}

TEST_F(SkillUse, InstantEffects) {
  PlayerBase &hero = Hero(), &enemy = Enemy();
  // The visuals are cleared first so that a check sees those of the last use alone. Type 2 does no
  // damage, which the full health at the end confirms.
  const auto use = [&](const std::string& effect) {
    seen.visuals.clear();
    Attack(hero, Skill("skill_type=2" + effect), {&enemy});
  };
  enemy.m_nTurnValue = 30;
  Give(enemy, "State_spd_gauge_down_reduce", 50, 0);
  use(Gives(1, "Instant_spd_gauge_down", 25));
  // The reduction of 50 percent halves 25 to 12.5; the gauge loses 12 of its 30.
  EXPECT_EQ(enemy.m_nTurnValue, 18);
  use(Gives(1, "Instant_spd_down_add", 10, 0, 0, 50));
  EXPECT_EQ(std::pair(enemy.m_nTurnValue, Stats(enemy).m_nInstantTurnSpeed), std::pair(0.0f, 0));
  EXPECT_TRUE(Said(100212));
  use(Gives(1, "Instant_spd_gauge_up", 400, 0, 1));
  EXPECT_TRUE(Said(20624));
  EXPECT_THAT(seen.visuals, testing::ElementsAre("Ef_Buff_OneMore"));
  use(Gives(1, "Instant_dispel_buff", 2, 0, 1, 1));
  EXPECT_TRUE(seen.visuals.empty()) << "there was nothing to dispel";
  Teach(enemy, Blow());
  // A reference into the unit's skill list, valid because the enemy is taught nothing further.
  UnitSkillData& blow = enemy.m_lSkillData.back();
  blow.nCoolTime = 4, blow.nRemainTurn = 1;
  // 99 addresses all skills, and 1 + 2 = 3 stays below the full cool time of 4.
  use(Gives(1, "Instant_cool_increase", 99, 0, 0, 2));
  EXPECT_EQ(blow.nRemainTurn, 3);

  for (const char* key : {"State_no_heal", "H_atk_up_mul", "State_dot_dmg"}) Give(hero, key);
  use(Gives(1, "Instant_dispel_target", 253, 0, 1));
  EXPECT_THAT(seen.visuals, testing::ElementsAre("Ef_Buff_Dispell_new"));
  use(Gives(1, "State_debuff_immune", 1, 1, 1));
  // By now both debuffs are gone while the attack buff remains, so becoming immune to debuffs
  // leaves buffs alone.
  EXPECT_EQ(Effects(hero), "H_atk_up_mul:2 State_debuff_immune:2");
  use(Gives(1, "State_all_immune", 1, 1, 1));
  EXPECT_EQ(Effects(hero), "State_all_immune:2") << "it clears all but itself";
  EXPECT_EQ(Health(enemy), 10000);
}

// Compares the two ways of choosing targets: for a skill's own effect, which knows an attacker and
// a target, and for a triggered one, which knows just its owner. A target type that needs the
// struck unit, such as Target, therefore gives nobody in the triggered column.
TEST_F(SkillUse, WhoIsChosen) {
  using enum SystemEffectTargetType;
  Roll({{"Skill_resistance_1", 4}, {"Judge_AI", 5}});
  // Slots 0 to 2 are heroes, 3 to 5 enemies, of which 5 is dying; 6 is the part of a boss.
  for (const int health : {3000, 8000, 8000}) Stats(Hero()).m_nCurHP = health;
  for (const int health : {9000, 2000, 0, 10000}) Stats(Enemy()).m_nCurHP = health;
  const UnitList& all = units->m_lPlayers;
  all[5]->bDead = true;
  Stats(*all[6]).m_bossRaidDummy = true;
  // These make the rankings unambiguous: slot 4 has the highest attack and slot 3 the highest
  // defence, while a speed lowered by 100 makes slot 2 the one that AttackerTeam_ZeroTurn_Random
  // finds.
  Give(*all[4], "H_atk_up_add", 5), Give(*all[3], "H_def_up_add", 5, 0), Give(*all[2], "H_spd_down_add", 100);
  const struct {
    SystemEffectTargetType type;
    int count;
    // The slots in the order chosen. The boss part, 6, appears in none. A count above the number
    // of candidates can repeat a unit, as in 1020, and a count of 0 means nobody for Target but
    // the whole group for AttackerTeam. The dying slot 5 is left out of a skill's OtherTeam_LOW_HP
    // but not of the triggered one.
    const char *ofSkill, *triggered;
  } cases[] = {
      {Target, 2, "33", ""},
      {Target, 0, "", ""},
      {Attacker, 1, "0", "0"},
      {Diff_Attacker, 1, "0", ""},
      {Pass_Attacker, 1, "3", ""},
      {AttackerTeam, 0, "012", "012"},
      {AttackerTeam_OutAttacker, 0, "12", "12"},
      {TargetTeam, 0, "345", "345"},
      {ALL_HERO, 0, "012345", "012345"},
      {AttackerTeam_Random, 4, "1020", "2100"},
      {AttackerTeam_ZeroTurn_Random, 2, "2", "2"},
      {AttackerTeam_HIGH_HP, 4, "120", "1200"},
      {AttackerTeam_Low_HP, 2, "01", "01"},
      {ALL_HERO_Random, 9, "450213", "502431"},
      {OtherTeam_Random, 3, "43", "543"},
      {OtherTeam_HIGH_HP, 1, "3", "3"},
      {OtherTeam_LOW_HP, 1, "4", "5"},
      {OtherTeam_HIGH_ATT, 1, "4", "4"},
      {OtherTeam_HIGH_DEF, 1, "3", "3"},
      {OtherTeam_HIGH_BUFF, 2, "43", "43"},
      {CommonAttackerTeam, 1, "", ""},
  };
  const auto slots = [](const std::vector<PlayerBase*>& chosen) {
    std::string text;
    for (const PlayerBase* unit : chosen) text += std::to_string(unit->m_nInitSlot);
    return text;
  };
  for (const auto& c : cases) {
    const stSystemEffect effect{"", c.type, c.count};
    EXPECT_EQ(slots(TargetsOfSkillEffect(effect, 0, *all[0], *all[3])), c.ofSkill) << int(c.type);
    EXPECT_EQ(slots(TargetsOfTriggeredEffect(effect, *all[0])), c.triggered) << int(c.type);
  }
  // Diff_Attacker yields the attacker only if someone else was struck; here it strikes itself.
  EXPECT_TRUE(TargetsOfSkillEffect({"", Diff_Attacker}, 0, *all[0], *all[0]).empty());
}

// The bonus of 500 needs a target at 50 percent health or less, judged anew for each blow. The
// wounded enemy takes 1500 twice, 5000 - 3000 = 2000, and the whole one between them takes the
// plain 1000. If the bonus stayed on, the whole enemy would end at 8500.
TEST_F(SkillUse, APreActionLastsForOneTarget) {
  PlayerBase &hero = Hero(), &wounded = Enemy(), &whole = Enemy();
  Stats(wounded).m_nCurHP = 5000;
  Attack(hero,
         Blow("pre_act1_system_efx=H_atk_up_add pre_act1_system_efx_param1=500 pre_act1_condition_id=102 "
              "pre_act1_param1=50 pre_act1_prob=100"),
         {&wounded, &whole, &wounded});
  EXPECT_EQ(std::tuple(Health(wounded), Health(whole), Stats(hero).GetAtk()), std::tuple(2000, 9000, 1000));
}

// Water is strong against fire and weak against tree. The stun chance of 99 beats the roll of 50
// on the fire enemy, but the tuned 50 percent brings it down to 49.5 against the tree.
TEST_F(SkillUse, AHitWakesUnveilsAndMayStun) {
  Tune({{"c_StunRune_rate_att_weak", 50}});
  PlayerBase &hero = Hero(), &fire = Enemy(), &tree = Enemy(), &immune = Enemy();
  Stats(hero).m_eHeroElement = eHeroElement::WATER, Stats(tree).m_eHeroElement = eHeroElement::TREE;
  Give(hero, "Instant_stun", 99, 0);
  Give(fire, "State_sleep"), Give(tree, "State_hide"), Give(immune, "State_debuff_immune", 1, 0);
  // Has to be asked before the attack, which takes State_hide away. Hiding shuts out attacks but
  // not healing.
  EXPECT_TRUE(tree.CheckHideSkillState(SkillType::Attack));
  EXPECT_FALSE(tree.CheckHideSkillState(SkillType::Heal));
  Attack(hero, Blow(), {&fire, &tree, &immune});
  // The sleep is gone and the stun stands in its place.
  EXPECT_EQ(Effects(fire), "State_stun:1");
  EXPECT_EQ(Effects(tree), "") << "half of 99 is less than the roll";
  EXPECT_EQ(Effects(immune), "");
}

TEST_F(SkillUse, DrainAndReflectionAreRoundedUpForEachTarget) {
  Tune({{"c_raidboss_vampire_reduce", 90}});
  PlayerBase &hero = Hero(), &a = Enemy(), &b = Enemy();
  // Tiny blows make the rounding visible. A drain of 10 percent of 5 is 0.5 and counts as 1, so
  // two targets bring 100 to 102; rounding the sum would give 101.
  Stats(hero).m_nBasicAtk = Stats(hero).m_nAtk = 5;
  Stats(hero).m_nCurHP = 100;
  Give(hero, "State_vampire", 10);
  const int blow = Blow();
  Attack(hero, blow, {&a, &b});
  EXPECT_EQ(Health(hero), 102);
  battle->m_eAreaModeType = AreaModeType::BossRaidDungeon;
  Give(a, "State_dmg_reflect", 50), Give(b, "State_dmg_reflect", 50);
  Attack(hero, blow, {&a, &b});
  // In the raid the tuned reduction leaves a drain of 1 in all. Half of 5 is thrown back as 3 by
  // each enemy, which costs 6.
  EXPECT_EQ(Health(hero), 102 + 1 - 6);
}

TEST_F(SkillUse, WhoStrikesBack) {
  PlayerBase *hero = nullptr, *enemy = nullptr;
  const struct {
    const char* name;
    // reach is the distance of the enemy's first skill. An enemy with reach 3 answers from 2
    // fields away but not from 1, whereas one with reach 1 answers just its neighbour.
    int reach, distance;
    bool answers, attackerDies = false;
    std::function<void()> prepare = {};
  } cases[] = {
      {"a neighbour", 1, 1, true},
      {"out of reach", 1, 2, false},
      {"an archer from afar", 3, 2, true},
      {"an archer at close quarters", 3, 1, false},
      {"the roll is too high", 1, 1, false, false, [&] { Stats(*enemy).m_nState_revenge = 49; }},
      {"stunned", 1, 1, false, false, [&] { Give(*enemy, "State_stun"); }},
      {"killed", 1, 1, false, false, [&] { Stats(*enemy).m_nCurHP = 1; }},
      {"a friend", 1, 1, false, false, [&] { enemy->m_bPlayerTeam = true; }},
      {"the arena's tower", 1, 1, false, false, [&] { Stats(*hero).m_nHeroID = arenaTowerHeroID; }},
      {"reflected to death", 1, 1, false, true,
       [&] { Stats(*hero).m_nCurHP = 1, Give(*enemy, "State_dmg_reflect", 1); }},
      {"blown up", 1, 1, false, true, [&] { Give(*hero, "Instant_destruction_self"); }},
  };
  const int blow = Blow();
  for (const auto& c : cases) {
    ClearBoard();
    hero = &Hero(), enemy = &Enemy(c.distance);
    Teach(*enemy, Skill(Format("distance={0}", c.reach)));
    Stats(*enemy).m_nState_revenge = 50;
    // Runs after the defaults so that a case can override them, such as a revenge of 49 against
    // the roll of 50.
    if (c.prepare) c.prepare();
    const Outcome outcome = Attack(*hero, blow, {enemy});
    // The attacker's death is checked twice, as reported by the attack and as marked on the unit.
    EXPECT_EQ(std::tuple(outcome.isAnswered, outcome.attackerDied, hero->bDead),
              std::tuple(c.answers, c.attackerDies, c.attackerDies))
        << c.name;
  }
  EXPECT_FALSE(Attack(Hero(), 4711, {enemy}).isAnswered) << "no such skill, no hit";
}

// The enemy answers while it is the hero's turn. Its effects last one turn more than usual: the
// stun 2 instead of 1, the others 3 instead of 2. Without the extra turn they would be partly used
// up by the turn already running.
TEST_F(SkillUse, ACounterAttackUsesTheFirstSkillAndStunsBeyondTheTurn) {
  PlayerBase &hero = Hero(), &enemy = Enemy();
  const int first = Blow(Gives(1, "State_no_heal") + Gives(2, "State_dot_dmg") +
                         When(2, SystemEffectConditionType::Sueccss_Buff_Slot, 1));
  Teach(enemy, first), Teach(enemy, Skill(""));
  Give(enemy, "Instant_stun", 100, 0);
  units->m_sCurrentPlayer = &hero;
  map->m_lRevengeAttackTargetUnits = {&hero};
  // Enough for one blow of 1000 but not for two, so the first call returns false and the second,
  // which kills, true.
  Stats(hero).m_nCurHP = 1500;
  float delay = 0;
  EXPECT_FALSE(units->RevengeSkillDamageAndBuffAnimation(&enemy, &hero, delay));
  EXPECT_EQ(enemy.m_nSelectSkillID, first);
  EXPECT_EQ(Effects(hero), "State_stun:2 State_no_heal:3 State_dot_dmg:3");
  EXPECT_TRUE(units->RevengeSkillDamageAndBuffAnimation(&enemy, &hero, delay));
}

TEST_F(SkillUse, PassivesCastAfterEachTargetOrOnceAndEndlessOnesOnlySoOften) {
  using enum SystemEffectTargetType;
  PlayerBase &hero = Hero(), &a = Enemy(), &b = Enemy();
  auto lasting = Caster("H_def_down_add", Target, 100, 0);
  // For an endless effect this limits how often the passive may cast. The first attack lowers both
  // enemies and the second just the first one, which makes 3 in all: 400 - 200 and 400 - 100.
  lasting.m_nConditionValue2 = 3;
  Stats(hero).m_lCnd_atk_end_evt_cast = {lasting, Caster("Instant_spd_gauge_up", Attacker, 10, 0), Passive(4711)};
  Stats(hero).m_lCnd_atk_end_evt_cast_team = {Caster("Instant_spd_gauge_up", Attacker, 1, 0)};
  const int blow = Blow();
  for (int turn = 0; turn < 3; ++turn) Attack(hero, blow, {&a, &b});
  // The hero's own passive fires after each target, 3 attacks x 2 targets x 10 = 60, and the one
  // in the team list once per attack, 3 x 1, so the gauge is 63. The passive with the unknown
  // skill 4711 adds nothing.
  EXPECT_EQ(std::tuple(Stats(a).GetDef(), Stats(b).GetDef(), hero.m_nTurnValue), std::tuple(200, 300, 63.0f));
}

// The hero has used no skill, so it guards at the end of its turn, and its defence grows by the
// tuned 50 percent from 400 to 600. The passive's single turn shows as 2 on the hero, whose turn
// is ending, and as 1 on its mate.
TEST_F(SkillUse, AtTheTurnsEndPassivesFireAndAnIdleHeroGuards) {
  using enum SystemEffectTargetType;
  Tune({{"c_State_guard_atk", 20}, {"c_State_guard_def", 50}});
  PlayerBase &hero = Hero(), &mate = Hero(), &enemy = Enemy();
  auto passive = Caster("H_spd_up_mul", AttackerTeam, 10, 1);
  passive.m_nID = Skill("is_passive=1 skillname=Tailwind");
  passive.m_nStatUpProbability = 0;  // not rolled
  Stats(hero).m_lCnd_turn_end_evt_cast = {passive};
  EXPECT_FLOAT_EQ(units->TurnEndSkill(&hero), 0.8f);
  EXPECT_EQ(Effects(hero), "H_spd_up_mul:2 State_guard:2");
  EXPECT_EQ(Effects(mate), "H_spd_up_mul:1");
  EXPECT_EQ(Stats(hero).GetDef(), 600);
  EXPECT_EQ(Said(ResManagerMessage::GetMsg(20621, "Tailwind")), 0.3f);

  // A stunned unit neither casts its passive nor guards, so no State_no_heal reaches the enemy.
  // The enemy, idle as well, does not guard either.
  Give(mate, "State_stun");
  Stats(mate).m_lCnd_turn_end_evt_cast = {Caster("State_no_heal", TargetTeam, 1, 1)};
  units->TurnEndSkill(&mate), units->TurnEndSkill(&enemy);
  EXPECT_EQ(Effects(mate) + Effects(enemy), "H_spd_up_mul:1 State_stun:2");
}

TEST_F(SkillUse, ARefusalTakesATextSlotOfItsOwn) {
  PlayerBase& dying = Hero();
  // Three enemies, of which the middle one resists.
  Enemy(), Stats(Enemy()).m_nResistance = 100, Enemy();
  Stats(dying).m_lCnd_Dead_evt_cast = {Caster("State_no_heal", SystemEffectTargetType::TargetTeam, 1, 2)};
  // Both are passed on and counted up by the call. A passive that lands counts as one success
  // although two enemies took its effect, while the texts fill two slots 0.2 s apart, counted from
  // the given delay of 0.4.
  int successes = 0, texts = 0;
  units->RunDeadCndSkill(&dying, 0.4f, successes, texts);
  ASSERT_EQ(seen.texts.size(), 3u);
  EXPECT_FLOAT_EQ(seen.texts[1].delay, 0.4f);
  EXPECT_FLOAT_EQ(seen.texts[2].delay, 0.6f);
  EXPECT_EQ(std::pair(successes, texts), std::pair(1, 2));
}

// Two attacks are set against all quests at once. Pairs of rows differ in one bound: a blow at two
// targets meets a bound of 2 but not of 3, and damage of 1000 meets 1000 but not 1001.
TEST_F(SkillUse, CountsForTheQuestsOfItsModeAndItsArea) {
  using enum _tagQUESTCATEGORY;
  constexpr int story = 1, area = 104, noHeal = 254, attackUp = 100, bossID = 2101;
  const struct {
    _tagQUESTCATEGORY category;
    int value0, value1, value2, high, times;
  } quests[] = {
      {ARENA_WIDEATTACK_COUNT, story, 0, 0, 2, 1},           {ARENA_WIDEATTACK_COUNT, story, 0, 0, 3, 0},
      {ARENA_WIDEATTCK_KILL_COUNT, 0, area, 0, 1, 1},        {BOSSRAID_WIDEATTACK_BOSS_AND_TONTO, story, 0, 0, 0, 1},
      {BOSSRAID_KILL_SUMMON_ENEMY, story, 0, 0, 0, 1},       {BOSSRAID_ONEATTACK_DAMEGE, story, 0, 1, 1000, 1},
      {BOSSRAID_ONEATTACK_DAMEGE, story, 0, 1, 1001, 0},     {HERO_ATTACK_ELEMENT, 0, 0, 0, 0, 2},
      {ARENA_ENEMY_DISPEL_ATTACK, story, 0, attackUp, 0, 1}, {CAST_TO_ENEMY, 0, area, noHeal, 0, 1},
      {ARENA_CAST_TO_ENEMY_SUCCESS, story, 0, noHeal, 0, 1}, {CAST_SKILL_OF_BOSS, area, noHeal, 0, 0, 1},
      {DISPEL_EFFECT_BOSS, bossID, attackUp, 0, 0, 1},       {BOSSRAID_DISPEL_ENDURE_ATTACK, story, 0, noHeal, 0, 1},
  };
  std::string rows;
  for (const auto& q : quests)
    rows +=
        Format(R"(,{{"index":{0},"type":0,"category":{1},"value0":{2},"value1":{3},"value2":{4},"value_high":{5}}})",
               &q - quests + 1, q.category, q.value0, q.value1, q.value2, q.high);
  // Each row was written with a comma in front, so the first comma is cut off. The index is the
  // position in the array plus 1, which the lookup at the end repeats.
  Table("DataQuest_Achievement", rows.substr(1));
  Object::Create("Screens")->Add<RvSceneManager>();
  battle->m_sBattleResultData->nAreaIndex = area;
  PlayerBase &hero = Hero(), &boss = Enemy(), &summoned = Enemy();
  // The boss needs a buff for the dispel quests to count.
  boss.m_bBoss = true, Stats(boss).m_nHeroID = bossID, Give(boss, "H_atk_up_mul");
  // The slot marks the unit as summoned, and with 1 health it falls to the first blow, which the
  // kill quests need.
  summoned.m_nInitSlot = firstSummonSlot, Stats(summoned).m_nCurHP = 1;

  Attack(hero, Blow(Gives(1, "State_no_heal") + Gives(2, "Instant_dispel_buff", 1, 0, 0, 1)), {&boss, &summoned});
  Attack(boss, Blow(), {&hero});
  for (const auto& q : quests) {
    // A quest that has not counted may have no entry, which is read as 0.
    const auto counted = battle->m_dQuestDatas->GetData(static_cast<int>(&q - quests) + 1);
    EXPECT_EQ(counted ? counted->nValueNum : 0, q.times) << int(q.category);
  }
  ++NetworkModule::logins;
}

// Knockback moves the defender alone, and 9 fields end at column 7. Push and Pull move both units
// together, Pass puts the attacker behind the defender, and Dodge takes it back from 3 to 1. A
// defender that stands firm stops the first three kinds for both units, but not Pass or Dodge,
// where it does not have to move.
TEST_F(SkillUse, PositionSkills) {
  using enum SkillPosType;
  // On one row: the attacker in column 3, the defender in 4.
  const struct {
    SkillPosType type;
    int range;
    bool standsFirm;
    int attacker, defender;
  } cases[] = {{Knockback, 2, false, 3, 6}, {Knockback, 9, false, 3, 7}, {Knockback, 2, true, 3, 4},
               {Push, 1, false, 4, 5},      {Push, 2, false, 5, 6},      {Push, 2, true, 3, 4},
               {Pull, 1, false, 2, 3},      {Pull, 2, false, 1, 2},      {Pull, 2, true, 3, 4},
               {Pass, 1, true, 5, 4},       {Dodge, 2, true, 1, 4},      {None, 1, false, 3, 4}};
  for (const auto& c : cases) {
    ClearBoard();
    PlayerBase &hero = Hero(3, 2), &enemy = Enemy(4, 2);
    Stats(enemy).m_nState_posfunc_hold = c.standsFirm;
    // The result tells whether anyone moved, so it must be false when both columns are unchanged.
    EXPECT_EQ(units->KnockbackSkill(&hero, &enemy, c.type, c.range), c.attacker != 3 || c.defender != 4);
    // The two places are read from different fields: the attacker's from m_sBeforeMoveHex, the
    // defender's from m_sCurHex.
    EXPECT_EQ(std::pair(hero.m_sBeforeMoveHex->m_sMapPos.X, enemy.m_sCurHex->m_sMapPos.X),
              std::pair(c.attacker, c.defender))
        << &c - cases;
  }
  ClearBoard();
  PlayerBase &hero = Hero(3, 2), &boss = Enemy(4, 2);
  Stats(boss).m_bossRaid = true;
  // A raid boss cannot be passed, but the hero can still step back from it.
  EXPECT_FALSE(units->KnockbackSkill(&hero, &boss, Pass, 1));
  EXPECT_TRUE(units->KnockbackSkill(&hero, &boss, Dodge, 1));
}

TEST_F(SkillUse, TheArenaGrowsFiercer) {
  Table("DataStage_Arena_Stat_Adjust", R"({"arena_turn_left":9,"arena_stat_adjust_01":50,"arena_stat_adjust_02":-25,
                                           "arena_stat_message":"Hurry"})");
  PlayerBase &hero = Hero(), &fallen = Enemy();
  fallen.bDead = true;
  // Outside the arena mode even the matching turn must do nothing; otherwise the adjustment would
  // be applied twice by the end.
  units->UpdateModeTurnBuff(9);
  battle->m_eAreaModeType = AreaModeType::PVPDungeon;
  // Just the row for 9 turns left matches. It adds 50 percent attack and takes 25 percent of
  // health from the living, so the fallen enemy keeps 1000, and its message appears once.
  for (const int left : {10, 9, 8}) units->UpdateModeTurnBuff(left);
  EXPECT_EQ(std::tuple(Stats(hero).GetAtk(), Health(hero), Stats(fallen).GetAtk()), std::tuple(1500, 7500, 1000));
  EXPECT_EQ(seen.texts.size(), 1u);
}
}  // namespace
