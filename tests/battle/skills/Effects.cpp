/*
 * Checks how lasting effects change a unit's numbers, give them back, compete for room and pass
 * from one unit to another. The tests take units from Hero() and Enemy(), put effects on them with
 * Give by key, value, turns and second value, let turns pass with SpendAllBuff and compare the
 * fields. Effects(unit) writes what a unit carries as key:turns, oldest first, and leaves out
 * endless effects, which are those given with 0 turns. The last tests cover skill cool times and
 * the conditions under which an effect may run, set up mainly by writing straight into the unit's
 * fields.
 */
#include "battle/rules/effects/EffectClasses.h"
#include "battle/skills/Skirmish.h"
#include "support/UnitNumbers.h"

namespace {
using StatusEffect = Skirmish;
using S = InstantHero;

// With the field as a template argument, each instance is a plain function of the same type, so
// fields of different number types fit one table column and are compared as doubles.
template <auto field>
double Of(const InstantHero& stats) {
  return stats.*field;
}

// Walks the rows of the effect table itself, so a new row is covered without a change here. An
// effect gets value 1, one turn and second value 2; it must alter the snapshot of the hero's
// numbers, and one SpendAllBuff must restore it exactly. One hero serves for the whole table, so a
// remainder left by one effect would also upset the rows after it.
TEST_F(StatusEffect, EachOfTheTableDoesSomethingUntilItRunsOut) {
  PlayerBase& hero = Hero();
  // State_lv_shield multiplies its value by the level, so at level 0 it would seem to do nothing.
  Stats(hero).m_nLevel = 10;
  Stats(hero).m_eHeroElement = eHeroElement::FIRE;  // some read the second value as an element
  const auto before = NumbersOf(Stats(hero));
  for (const auto& [key, row] : DataMain_SystemEffect::Instance()->GetResEnumerator()) {
    // Give refuses a key that no effect can be made for, and the ASSERT below would then end the
    // whole walk.
    if (!MakeStatusEffect(key)) continue;
    ASSERT_TRUE(Give(hero, key.c_str(), 1, 1, 2)) << key;
    EXPECT_NE(NumbersOf(Stats(hero)), before) << key;
    Stats(hero).m_SystemEffects.SpendAllBuff(Stats(hero));
    EXPECT_EQ(NumbersOf(Stats(hero)), before) << key;
  }
}

/// Which one: a new effect that follows a pattern of the others needs no line here.
TEST_F(StatusEffect, EachMovesItsField) {
  // Given with the values 12.5 and 2, which is also fire.
  const struct {
    const char* key;
    double (*field)(const InstantHero&);
    // The change expected from 12.5. Many fields take the whole part, cut towards zero, so 12 or
    // -12; others keep the fraction, and slot numbers come out as 13. State_hp_shield gives 12.5
    // percent of 10000 health, which is 1250, and State_lv_shield 12.5 for each of ten levels,
    // which is 125. State_guard and State_dmg_share have two rows because their second value, 2,
    // lands in another field.
    double moves;
    // True where the second value names the element the effect works on. Give still accepts such
    // an effect for the water hero, but the field must not move.
    bool isByElement;
  } cases[] = {
      {"H_maxhp_up_add", Of<&S::m_nInitHP>, 12, true},
      {"H_maxhp_down_add", Of<&S::m_nInitHP>, -12, true},
      {"H_atk_up_add", Of<&S::m_nAtk>, 12, true},
      {"H_atk_down_add", Of<&S::m_nAtk>, -12, true},
      {"H_def_up_add", Of<&S::m_nDef>, 12, true},
      {"H_def_down_add", Of<&S::m_nDef>, -12, true},
      {"H_spd_up_add", Of<&S::m_nTurnSpeed>, 12, true},
      {"H_spd_down_add", Of<&S::m_nTurnSpeed>, -12, true},
      {"H_cri_up_add", Of<&S::m_nCriticalRate>, 12, true},
      {"H_cri_dmg_up_add", Of<&S::m_nCriticalDamage>, 12, true},
      {"H_acc_up_add", Of<&S::m_nAccuracy>, 12, true},
      {"H_acc_down_add", Of<&S::m_nAccuracy>, -12, true},
      {"H_res_up_add", Of<&S::m_nResistance>, 12, true},
      {"H_res_down_add", Of<&S::m_nResistance>, -12, true},
      {"H_move_up_add", Of<&S::m_nMoveRange>, 12, true},
      {"H_move_down_add", Of<&S::m_nMoveRange>, -12, true},
      {"H_glancing_up_add", Of<&S::m_nGlancingRate>, 12, false},
      {"H_maxhp_up_mul", Of<&S::m_nH_maxhp_up_mul>, 12.5, true},
      {"H_maxhp_down_mul", Of<&S::m_nH_maxhp_up_mul>, -12.5, true},
      {"H_atk_up_mul", Of<&S::m_nAtk_up_mul>, 12.5, true},
      {"H_atk_down_mul", Of<&S::m_nAtk_up_mul>, -12.5, true},
      {"H_def_up_mul", Of<&S::m_nDef_up_mul>, 12.5, true},
      {"H_def_down_mul", Of<&S::m_nDef_up_mul>, -12.5, true},
      {"H_spd_up_mul", Of<&S::m_nH_spd_up_mul>, 12.5, true},
      {"H_spd_down_mul", Of<&S::m_nH_spd_up_mul>, -12, true},
      {"Basic_maxhp_up_mul", Of<&S::m_nBasic_H_maxhp_up_mul>, 12.5, true},
      {"Basic_maxhp_down_mul", Of<&S::m_nBasic_H_maxhp_up_mul>, -12.5, true},
      {"Basic_atk_up_mul", Of<&S::m_nBasic_Atk_up_mul>, 12.5, true},
      {"Basic_atk_down_mul", Of<&S::m_nBasic_Atk_up_mul>, -12.5, true},
      {"Basic_def_up_mul", Of<&S::m_nBasic_Def_up_mul>, 12.5, true},
      {"Basic_def_down_mul", Of<&S::m_nBasic_Def_up_mul>, -12.5, true},
      {"Basic_spd_up_mul", Of<&S::m_nBasic_H_spd_up_mul>, 12.5, true},
      {"Basic_spd_down_mul", Of<&S::m_nBasic_H_spd_up_mul>, -12, true},
      {"H_common_count_atk_up_mul", Of<&S::m_nH_common_count_atk_up_mul>, 12.5, false},
      {"Extra_dmg_mul", Of<&S::m_nExtra_dmg>, 12, false},
      {"Extra_dmg_mul_double_atk", Of<&S::m_nExtra_dmg_mul_double_atk>, 2, false},
      {"Reduce_dmg_mul", Of<&S::m_nReduce_dmg_mul>, 12, false},
      {"Reduce_dmg_limit_by_hp", Of<&S::m_nReduce_dmg_limit_by_hp>, 12, false},
      {"State_debuff_immune", Of<&S::m_nState_debuff_immune>, 12, true},
      {"State_buff_immune", Of<&S::m_nState_buff_immune>, 12, true},
      {"State_all_immune", Of<&S::m_nState_All_buff_immune>, 12, true},
      {"State_invincible", Of<&S::m_nState_invincible>, 12, true},
      {"State_revenge", Of<&S::m_nState_revenge>, 12, true},
      {"State_no_heal", Of<&S::m_nState_no_heal>, 12, true},
      {"State_no_skilluse", Of<&S::m_nState_no_skilluse>, 12, true},
      {"State_sleep", Of<&S::m_nState_sleep>, 12, true},
      {"State_stun", Of<&S::m_nState_stun>, 12, true},
      {"Instant_stun", Of<&S::m_nInstant_stun>, 12, true},
      {"Instant_destruction_self", Of<&S::m_nInstant_destruction_self>, 12, true},
      {"State_cc_immune", Of<&S::m_State_cc_immune>, 12, false},
      {"State_element_breaker", Of<&S::m_State_element_breaker>, 12, false},
      {"State_element_notweak", Of<&S::m_State_element_notweak>, 12, false},
      {"State_hide", Of<&S::m_nState_Hide>, 12, false},
      {"State_move_hold", Of<&S::m_State_move_hold>, 12, false},
      {"State_posfunc_hold", Of<&S::m_nState_posfunc_hold>, 12, false},
      {"State_rotate_hold", Of<&S::m_nState_rotate_hold>, 12, false},
      {"State_hp_recovery_up", Of<&S::State_hp_recovery_up>, 12, false},
      {"State_hp_recovery_down", Of<&S::State_hp_recovery_up>, -12, false},
      {"State_def_penetration", Of<&S::m_State_def_penetration>, -12, false},
      {"State_dmg_reflect", Of<&S::m_State_dmg_reflect>, 12.5, true},
      {"State_dot_dmg", Of<&S::m_nState_dot_dmg>, 12.5, true},
      {"State_dot_heal", Of<&S::m_nState_dot_heal>, 12.5, true},
      {"State_dot_dmg_reduce", Of<&S::m_nState_dot_dmg_reduce>, 12.5, true},
      {"State_dmg_increase", Of<&S::m_State_dmg_increase>, 12, false},
      {"State_vampire", Of<&S::m_State_vampire>, 12, false},
      {"State_spd_down_mul_reduce", Of<&S::m_State_spd_down_mul_reduce>, 12, false},
      {"State_spd_gauge_down_reduce", Of<&S::m_State_spd_gauge_down_reduce>, 12, false},
      {"State_guard", Of<&S::m_nAtk_up_mul>, 12, false},
      {"State_guard", Of<&S::m_nDef_up_mul>, 2, false},
      {"State_hp_shield", Of<&S::m_nState_hp_shield>, 1250, true},
      {"State_lv_shield", Of<&S::m_nMaxState_hp_shield>, 125, true},
      {"State_provoke", Of<&S::m_nState_provoke>, 13, true},
      {"State_dmg_share", Of<&S::m_nState_dmg_share_slot>, 13, false},
      {"State_dmg_share", Of<&S::m_nState_dmg_share>, 2, false},
  };
  PlayerBase& hero = Hero();
  InstantHero& stats = Stats(hero);
  stats.m_nLevel = 10;
  for (const auto& c : cases)
    for (const eHeroElement element : {eHeroElement::FIRE, eHeroElement::WATER}) {
      stats.m_eHeroElement = element;
      // Read again in each pass because the fields start from different numbers; the table holds
      // differences, not totals.
      const double before = c.field(stats);
      ASSERT_TRUE(Give(hero, c.key, 12.5f, 1, 2)) << c.key;
      EXPECT_EQ(c.field(stats) - before, c.isByElement && element != eHeroElement::FIRE ? 0 : c.moves) << c.key;
      stats.m_SystemEffects.SpendAllBuff(stats);
      EXPECT_EQ(c.field(stats), before) << c.key;
    }
}

// Here the first value is the slot and the second the amount. Slot 0 gives {7, 0} and slot 1 gives
// {0, 7}, while 2 and -1 lie outside the two places and must leave {0, 0}. An index used without a
// check would write into a neighbouring field.
TEST_F(StatusEffect, SomePickASlotAndIgnoreOneThatIsNotThere) {
  const std::pair<const char*, S::ByHealth S::*> cases[] = {
      {"H_atk_up_add_hp_ratio", &S::m_aH_atk_up_add_hp_ratio},
      {"H_atk_up_mul_hp_ratio", &S::m_aH_atk_up_mul_hp_ratio},
      {"H_def_up_add_hp_ratio", &S::m_aH_def_up_add_hp_ratio},
      {"H_def_up_mul_hp_ratio", &S::m_aH_def_up_mul_hp_ratio},
      {"H_spd_up_add_hp_ratio", &S::m_aH_spd_up_add_hp_ratio},
      {"H_spd_up_mul_hp_ratio", &S::m_aH_spd_up_mul_hp_ratio},
      {"H_cri_up_add_hp_ratio", &S::m_aH_cri_up_add_hp_ratio},
      {"H_cri_dmg_up_add_hp_ratio", &S::m_aH_cri_dmg_up_add_hp_ratio},
      {"H_acc_up_add_hp_ratio", &S::m_aH_acc_up_add_hp_ratio},
      {"H_res_up_add_hp_ratio", &S::m_aH_res_up_add_hp_ratio},
      {"H_spd_up_add_dead_count", &S::m_aH_spd_up_add_dead_count},
      {"Extra_dmg_mul_hp_ratio", &S::m_aExtra_dmg_mul_hp_ratio},
      {"Reduce_dmg_mul_hp_ratio", &S::m_aReduce_dmg_mul_hp_ratio},
  };
  PlayerBase& hero = Hero();
  InstantHero& stats = Stats(hero);
  for (const auto& [key, slots] : cases)
    for (const int slot : {0, 1, 2, -1}) {
      Give(hero, key, static_cast<float>(slot), 1, 7);
      EXPECT_THAT(stats.*slots, testing::ElementsAre(slot == 0 ? 7 : 0, slot == 1 ? 7 : 0)) << key;
      // Expiry has to subtract from the slot that was filled, and from none if the slot did not
      // exist.
      stats.m_SystemEffects.SpendAllBuff(stats);
      EXPECT_THAT(stats.*slots, testing::Each(0)) << key;
    }
  // These two arrays have three places and another rule: 99 is not ignored but falls back to slot
  // 0. The 2 below is a real index and fills the last place.
  Give(hero, "Extra_dmg_mul_buff_count", 99, 1, 5);
  Give(hero, "Reduce_dmg_mul_buff_count", 2, 1, 6);
  EXPECT_THAT(stats.m_aExtra_dmg_mul_buff_count, testing::ElementsAre(5, 0, 0));
  EXPECT_THAT(stats.m_aReduce_dmg_mul_buff_count, testing::ElementsAre(0, 0, 6));
}

TEST_F(StatusEffect, ASoftenedSlowGivesBackWhatItTook) {
  PlayerBase& hero = Hero();
  // The softener lasts one turn and the slow two, so the softener is already gone when the slow
  // ends. The slow must therefore remember the 15 it took; giving back its full 31 would leave the
  // hero at +16.
  Give(hero, "State_spd_down_mul_reduce", 50, 1);
  Give(hero, "H_spd_down_mul", 31, 2);
  // Half of 31 is 15.5, of which the whole part is applied.
  EXPECT_EQ(Stats(hero).m_nH_spd_up_mul, -15);
  for (int turn = 0; turn < 2; ++turn) Stats(hero).m_SystemEffects.SpendAllBuff(Stats(hero));
  EXPECT_EQ(Stats(hero).m_nH_spd_up_mul, 0);
}

TEST_F(StatusEffect, AnImmunityHoldsUntilItsLastGiverIsGone) {
  PlayerBase& hero = Hero();
  InstantHero& stats = Stats(hero);
  // Added directly in order to mark it as a pre-attack effect, which SpendAllBuff passes over and
  // SpendAllPreAttackBuff ends. The two sources of the same immunity thus run out at different
  // moments.
  stats.m_SystemEffects.AddBuff(stats, "Immune_debuff_group", 250, 1, 0, 1, true, 0);
  Give(hero, "Immune_debuff", 250, 1, 1);
  stats.m_SystemEffects.SpendAllBuff(stats);
  // One source has ended and the other still holds; a simple flag cleared by the first to expire
  // would fail here.
  EXPECT_TRUE(stats.IsImmuneTo(250));
  stats.m_SystemEffects.SpendAllPreAttackBuff(stats);
  EXPECT_TRUE(stats.m_Immune_debuff.empty());
}

// Within a family the newcomer needs more turns than the effect in place. Against H_atk_up_mul
// with 3 turns, H_atk_up_add is refused with 3 and accepted with 4, and then takes its place.
TEST_F(StatusEffect, TheLongerOfAFamilyStays) {
  PlayerBase& hero = Hero();
  Give(hero, "H_atk_up_mul", 10, 3);
  Give(hero, "State_provoke", 4, 5);
  EXPECT_FALSE(Give(hero, "H_atk_up_add", 50, 3));
  EXPECT_TRUE(Give(hero, "H_atk_up_add", 50, 4));
  // Provoking follows another rule: the later one wins although its 1 turn is shorter than 5, and
  // its value 6 replaces the 4.
  EXPECT_TRUE(Give(hero, "State_provoke", 6, 1));
  EXPECT_TRUE(Give(hero, "H_atk_up_add", 7, 0)) << "endless, and so beside the family";
  EXPECT_EQ(Effects(hero), "H_atk_up_add:4 State_provoke:1");
  EXPECT_EQ(Stats(hero).m_nState_provoke, 6);
  // Even a dispel of every kind with room for 99 leaves the endless effect alone, hence 1000 + 7.
  Stats(hero).m_SystemEffects.DispelBuff(Stats(hero), 99, 99);
  EXPECT_EQ(Stats(hero).GetAtk(), 1007);
}

// Rows with the same buff_base_index form a family. Unheard_of shares index 1 with the stun and,
// with 9 turns, would outlast it, but no effect can be made for it. Give has to find that out
// before it removes the stun.
TEST_F(StatusEffect, ARefusedOneLeavesTheOldInPlace) {
  std::string rows =
      R"({"system_effect":"State_stun","buff_base_index":1},{"system_effect":"Unheard_of","buff_base_index":1})";
  // The loop below needs both flags: buff_repeat lets the effect stand beside itself instead of
  // replacing itself, and buff_efx_image_show makes it use up an icon.
  rows += R"(,{"system_effect":"H_atk_up_add","buff_base_index":2,"buff_repeat":1,"buff_efx_image_show":1})";
  rows += R"(,{"system_effect":"H_def_up_add","buff_base_index":3,"buff_efx_image_show":1})";
  Table("DataMain_SystemEffect", rows);
  PlayerBase& hero = Hero();
  Give(hero, "State_stun", 1, 1);
  EXPECT_FALSE(Give(hero, "Unheard_of", 1, 9));
  Give(hero, "H_def_up_add", 1, 1);
  // H_def_up_add already holds the first icon, so the count starts at 2. Seven more fit and the
  // ninth is refused.
  for (int icon = 2; icon <= 9; ++icon) EXPECT_EQ(Give(hero, "H_atk_up_add"), icon <= 8);
  EXPECT_FALSE(Give(hero, "State_stun", 1, 9)) << "eight icons are all";
  // This would read 0 if the old stun were removed before the refusal, and 2 if the new one were
  // added to it.
  EXPECT_EQ(Stats(hero).m_nState_stun, 1);
  EXPECT_TRUE(Give(hero, "H_def_up_add", 1, 9)) << "it frees its own place";
}

TEST_F(StatusEffect, DispelsTakeTheOldestAndAtLeastOne) {
  const struct {
    // Kind 1 takes buffs, 2 debuffs and 99 both. The limit is the most that may go, with 0 treated
    // as 1: the third case loses H_atk_up_mul but keeps the younger H_def_up_mul. In the second, a
    // limit of 5 simply takes the two debuffs there are.
    int kind, limit;
    const char* left;
  } cases[] = {{99, 2, "State_no_heal:2 H_def_up_mul:2"},
               {2, 5, "H_atk_up_mul:2 H_def_up_mul:2"},
               {1, 0, "State_stun:2 State_no_heal:2 H_def_up_mul:2"}};
  for (const auto& c : cases) {
    PlayerBase& hero = Hero();
    for (const char* key : {"H_atk_up_mul", "State_stun", "State_no_heal", "H_def_up_mul"}) Give(hero, key);
    Stats(hero).m_SystemEffects.DispelBuff(Stats(hero), c.kind, c.limit);
    EXPECT_EQ(Effects(hero), c.left);
  }
}

TEST_F(StatusEffect, MovesBetweenUnits) {
  PlayerBase &thief = Hero(), &mate = Hero(), &victim = Enemy(), &partner = Enemy();
  // Given first, so that it is the oldest buff and the theft below reaches it.
  Give(victim, "State_dmg_share", static_cast<float>(partner.m_nInitSlot));
  for (const char* key : {"H_atk_up_mul", "H_def_up_mul"}) Give(victim, key, 20);
  for (const char* key : {"State_provoke", "H_spd_down_mul", "State_dot_dmg", "State_no_heal"}) Give(thief, key, 2, 3);

  // The two oldest buffs leave the victim. Both count, but the damage share vanishes without
  // reaching the thief. The attack buff had 2 turns and arrives with 4.
  EXPECT_EQ(thief.AddStealBuff(&victim, 2, 1), 2);
  // State_provoke is the oldest debuff, yet it is passed over and stays. The next two move instead
  // and keep their 3 turns.
  EXPECT_EQ(thief.GiveDebuff(&victim, 2), 2);
  EXPECT_EQ(Effects(thief), "State_provoke:3 State_no_heal:3 H_atk_up_mul:4");
  EXPECT_EQ(Effects(victim), "H_def_up_mul:2 H_spd_down_mul:3 State_dot_dmg:3");
  // The field follows the effect: 20 percent of 1000 is now the thief's, and the victim is back at
  // its base.
  EXPECT_EQ(std::pair(Stats(thief).GetAtk(), Stats(victim).GetAtk()), std::pair(1200, 1000));

  // The last argument limits the turns of the copy: with 99 an effect of 2 turns comes out as 3,
  // while below, with 1, one of 3 turns comes out as 2. Provoking is not copied either.
  partner.AddCopyBuff(&victim, 5, 99);
  partner.AddCopyDeBuff(&thief, 5, 1);
  EXPECT_EQ(Effects(partner), "H_def_up_mul:3 State_no_heal:2");

  // Sharing hands the buff over with its 4 turns; the giver loses it, so its attack falls back to
  // 1000.
  thief.ShareBuff(1, 0, SystemEffectTargetType::AttackerTeam);
  EXPECT_EQ(Effects(mate), "H_atk_up_mul:4");
  EXPECT_EQ(Stats(thief).GetAtk(), 1000);
}

TEST_F(StatusEffect, OfGreaterHealthStolenFromOneselfCostsNone) {
  PlayerBase& thief = Hero();
  Give(thief, "H_maxhp_up_mul", 50);
  // Full health under the raised maximum is the delicate case: if taking the buff away cut current
  // health to the lower maximum, putting it back would not restore the loss.
  const std::int32_t most = Stats(thief).m_nCurHP = Stats(thief).GetMaxHP(false);
  ASSERT_GT(most, Stats(thief).m_nInitHP);
  EXPECT_EQ(thief.AddStealBuff(&thief, 1, 1), 1);
  EXPECT_EQ(std::pair(Stats(thief).GetMaxHP(false), Stats(thief).m_nCurHP), std::pair(most, most));
}

TEST_F(StatusEffect, NeverBecomesEndlessByAccident) {
  PlayerBase &hero = Hero(), &enemy = Enemy();
  Give(hero, "State_no_heal", 1, 2);
  // 2 - 2 would give 0 turns, which means endless when an effect is given. Passed on to the enemy,
  // it must have 1 turn.
  hero.AddBuffCoolTime(2, -2);
  hero.GiveDebuff(&enemy, 1);
  EXPECT_EQ(Effects(enemy), "State_no_heal:1");
  // 1 + 254 would be 255; the count stops at 254.
  enemy.AddBuffCoolTime(99, 254);
  EXPECT_EQ(Effects(enemy), "State_no_heal:254");
}

TEST_F(StatusEffect, CoolTimesShiftWithinTheirLimits) {
  PlayerBase& hero = Hero();
  for (int slot = 0; slot < 3; ++slot) {
    Teach(hero, Skill("skill_cool=4"));
    hero.m_lSkillData.back().nCoolTime = 4, hero.m_lSkillData.back().nRemainTurn = 3;
  }
  auto& slots = hero.m_lSkillData;
  slots[1].m_bLock = true;
  const auto left = [&] { return std::tuple(slots[0].nRemainTurn, slots[1].nRemainTurn, slots[2].nRemainTurn); };
  // 99 addresses all skills. 3 + 5 is cut to the full cool time of 4 for the first and third,
  // while the locked second one keeps 3. The same call again changes nothing and so returns false.
  EXPECT_TRUE(hero.AddSkillCoolTime(99, 5, false));
  EXPECT_FALSE(hero.AddSkillCoolTime(99, 5, false));
  // Skills are counted from 1, so this is slots[0], and 4 - 5 stops at 0. There is no seventh
  // skill, which makes the next call false.
  EXPECT_TRUE(hero.AddSkillCoolTime(1, -5, false));
  EXPECT_FALSE(hero.AddSkillCoolTime(7, -5, false));
  EXPECT_FALSE(hero.AddSkillCoolTime(1, -1, true)) << "it is ready already";
  // With true the shift goes into nTempAddSkillCool and nRemainTurn stays at 4.
  EXPECT_TRUE(hero.AddSkillCoolTime(3, -2, true));
  EXPECT_EQ(left(), std::tuple(0, 3, 4));
  EXPECT_EQ(slots[2].nTempAddSkillCool, -2);
}

TEST_F(StatusEffect, Conditions) {
  using enum SystemEffectConditionType;
  PlayerBase &me = Hero(), &other = Enemy();
  // The team of three has two members alive, which the live counts below rely on.
  Hero(), Hero().bDead = true;
  // Of 10000 health these are 30 and 70 percent.
  Stats(me).m_nCurHP = 3000, Stats(other).m_nCurHP = 7000;
  Give(me, "H_spd_up_mul", 10), Give(other, "H_def_down_mul", 10), Give(other, "State_no_heal");
  Stats(other).m_nFly = 1, Stats(other).m_eHeroClassType = eHeroClassType::Archer;
  Stats(other).m_eHeroElement = eHeroElement::TREE, Stats(me).m_ZeroPartHPAfterTurnCount = 2;
  me.m_nRunActionTurnCount = 5, me.m_bUsedSkill = true, other.m_nTurnValue = 60;
  Teach(me, Skill("skill_type=3"));
  InGameAttackTargetState hit{.nInitBuffCount = 3, .nCurrentBuffCount = 1};
  SuccessFlags landed;
  // Flags count from 0 but the conditions from 1, so this makes Sueccss_Buff_Slot hold for 1.
  landed.Set(0);
  // The default chance equals the roll of 50 and just passes, so the condition alone decides the
  // answer.
  const auto holds = [&](SystemEffectConditionType type, int first, int second = 0, int chance = 50) {
    const stCheckSystemEffect check{.sub_act_condition_id = type,
                                    .sub_act_param1 = first,
                                    .sub_act_param2 = second,
                                    .sub_act_prob = chance,
                                    .sParentPlayer = nullptr};
    return PlayerManager::CheckRunBuff(0, check, &me, &other, hit, landed, false);
  };

  const struct {
    SystemEffectConditionType type;
    // A value that holds and one that does not, mostly its neighbour. Above and Below both include
    // equality: at 70 percent health, 70 holds for either. Fail_Buff_Slot takes 500, a slot that
    // never landed, as failed.
    int yes, no;
  } bounds[] = {
      {Target_HP_Above, 70, 71},
      {Target_HP_Below, 70, 69},
      {My_CurHp_Pecent_Above, 30, 31},
      {My_CurHp_Pecent_Below, 30, 29},
      {Target_Buff_Count_Above, 0, 1},
      {Target_Buff_Count_Below, 0, -1},
      {Target_DeBuff_Count_Above, 2, 3},
      {Target_DeBuff_Count_Below, 2, 1},
      {My_Buff_Count_Above, 1, 2},
      {My_Buff_Count_Below, 1, 0},
      {My_DeBuff_Count_Above, 0, 1},
      {My_DeBuff_Count_Below, 0, -1},
      {Target_Specific_Buff, 254, 102},
      {My_Specific_Buff, 102, 254},
      {class_killer, 3, 2},
      {Equal_Element, 3, 1},
      {My_Action_Turn_After, 5, 6},
      {My_Action_Turn_Before, 6, 5},
      {My_Action_Turn_Current, 3, 0},
      {My_Action_Turn_Current_First, 5, 0},
      {MY_TEAM_LIVE_COUNT_Above, 2, 3},
      {MY_TEAM_LIVE_COUNT_Below, 2, 1},
      {OTHER_TEAM_LIVE_COUNT_Above, 1, 2},
      {OTHER_TEAM_LIVE_COUNT_Below, 1, 0},
      {My_Part_HP_Above, 0, 1},
      {My_Part_HP_Zero_After_Turn, 2, 3},
      {Used_Skill_Type, 3, 0},
      {Sueccss_Buff_Slot, 1, 0},
      {Fail_Buff_Slot, 500, 1},
  };
  for (const auto& c : bounds) {
    EXPECT_TRUE(holds(c.type, c.yes)) << int(c.type);
    EXPECT_FALSE(holds(c.type, c.no)) << int(c.type);
    EXPECT_FALSE(holds(c.type, c.yes, 0, 49)) << "the roll is 50";
  }
  // The first of each pair holds and the second does not. Neither unit has an attack effect, so
  // both stand at 1000, and that tie counts as high.
  for (const auto& [yes, no] : {std::pair(Flyer_killer, Infantry_killer),
                                {Target_No_Dead, Target_Dead},
                                {Pass, Critical_HIT},
                                {Compare_CurHP_Pecent_Low, Compare_CurHP_Pecent_High},
                                {Compare_Atk_High, Compare_Atk_Low},
                                {Compare_Def_High, Compare_Def_Low},
                                {Compare_Spd_High, Compare_Spd_Low}}) {
    EXPECT_TRUE(holds(yes, 0)) << int(yes);
    EXPECT_FALSE(holds(no, 0)) << int(no);
  }
  // The gauge stands at 60, and the hit took the buffs from 3 to 1, so 2 were dispelled. The first
  // number selects the kind of comparison, the second is its bound.
  EXPECT_TRUE(holds(Target_Agility_Gauge, 0, 60) && !holds(Target_Agility_Gauge, 1, 59));
  EXPECT_TRUE(holds(Dispel_Buff_Count, 0, 2) && !holds(Dispel_Buff_Count, 1, 1));
  // Without a condition the chance is not rolled, so even 0 passes.
  EXPECT_TRUE(holds(None, 0, 0, 0));
  // A glancing hit stops an effect that has no condition, but not one bound to Target_No_Dead.
  hit.eAttackStateType = AttackStateType::Glancing;
  EXPECT_FALSE(holds(None, 0));
  EXPECT_TRUE(holds(Target_No_Dead, 0));

  auto aura = Passive(1, Live_Passive_Parent_Player);
  // The passive belongs to the other unit and holds for as long as that unit lives.
  aura.m_sParentPlayer = &other;
  EXPECT_TRUE(PlayerManager::CheckConditionEffectByAttacker(aura, &me));
  other.bDead = true;
  EXPECT_FALSE(PlayerManager::CheckConditionEffectByAttacker(aura, &me));
}
}  // namespace
