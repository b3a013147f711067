/*
 * Checks how a hero's record becomes battle values, and how the getters then combine those values
 * with percentages, passives and shields. StatSetUp swaps the game's hero and grade tables for
 * tiny ones; its tests build a record, run it through SetInstantHero or a sibling, and compare the
 * outcome. StatGetters skips that step and writes the fields directly, so each layer of a sum can
 * be told apart. Most records are of grade 3 at level 40, whose 3020 health, 180 attack and 274
 * defence recur below as the starting point.
 */
#include "battle/skills/Skirmish.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/BattleResult.h"
#include "net/records/Heroes.h"
#include "net/session/UserData.h"

// The expected numbers of this folder were reckoned apart from the game, step by step in 32-bit floats.

namespace {
class StatSetUp : public Skirmish {
 protected:
  // These are the ids of the rows in the hero table below. They differ in type, grade and element
  // but share their base values, so a difference in the results comes from those three.
  enum { player = 1, monster = 2, fiery = 3, raidBoss = 4, part = 5 };
  StatSetUp() {
    // The base class has already tuned the defaults; this call writes the table again with one
    // more value.
    Tune({{"c_status_rate_after_sixty", 1.02}});
    std::string grades, heroes;
    // Takes the eight columns in the order of the format string. The two `_Enemy` columns hold a
    // growth and a reference value of their own.
    const auto grade = [&](auto... values) {
      grades += Format(R"(,{{"Grade":{0},"MaxLv":{1},"MaxLv_div_by_StartLv":{2},"Star_grade_ref_status":{3},)"
                       R"("MaxLv_div_by_StartLv_Enemy":{4},"Star_grade_ref_status_Enemy":{5},)"
                       R"("Unawaken_star_grade_factor":{6},"Awaken_star_grade_factor":{7}}})",
                       values...);
    };
    grade(1, 20, 2, 1000, 1.9225, 1730, 10, 12);
    grade(3, 40, 2.5, 1960, 3.8254, 3443, 11, 13);
    grade(6, 70, 2, 5400, 10.737, 9664, 13, 15);
    Table("DataMain_Grade", grades.substr(1));
    const auto hero = [&](auto... values) {
      heroes += Format(R"(,{{"id":{0},"type":{1},"stargrade":{2},"elenemt":{3},"hp":420,"attack":250,"defense":380,)"
                       R"("Speed":100,"accuracy":5,"resistance":15}})",
                       values...);
    };
    hero(player, 1, 3, 1);
    hero(monster, 2, 1, 1);
    hero(fiery, 1, 3, 2);
    hero(raidBoss, 5, 1, 5);
    hero(part, 6, 1, 5);
    Table("DataHero_HeroBase", heroes.substr(1));
    Table("DataMain_HeroRewardExp",
          R"({"Level":35,"enemy_addstat_speed":7,"enemy_addstat_res":20,"enemy_addstat_acc":3})");
  }
  // Level 40 is the highest of grade 3 in the table above, so the default record is fully grown.
  static Ptr<HeroData> Record(int id, int grade = 3, int level = 40) {
    auto hero = Make<HeroData>();
    hero->HeroID = id;
    hero->StarGrade = grade;
    hero->Level = level;
    return hero;
  }
  // Sets up values with no unit and no list for team passives, as on a screen outside battle. The
  // record is passed on by pointer, so the set-up can write to it.
  static InstantHero Of(const Ptr<HeroData>& hero, bool isLeader = false, const HeroUnitData* placement = nullptr) {
    InstantHero stats;
    stats.SetInstantHero(hero, isLeader, nullptr, nullptr, placement);
    return stats;
  }
  // `target` is the number that says whom the passive reaches: 1 in the tests below is the hero
  // himself. `more` adds columns such as `awakenskill=1`.
  int PassiveSkill(const std::string& effect, int value, int target, const std::string& more = {}) {
    return Skill(Format("is_passive=1 sub_act1_system_efx={0} sub_act1_system_efx_param1={1} sub_act1_target={2} {3}",
                        effect, value, target, more));
  }
};

TEST_F(StatSetUp, GrowsWithLevelGradeAndAwakening) {
  const struct {
    int id, grade, level, awaken, health, attack, defence;
  } cases[] = {
      {player, 3, 1, 0, 1210, 72, 110},      {player, 3, 17, 0, 1760, 105, 160},
      {player, 3, 40, 0, 3020, 180, 274},    {player, 3, 40, 1, 3570, 213, 323},
      {player, 6, 55, 1, 8460, 504, 765},    {monster, 1, 7, 0, 1550, 93, 141},
      {monster, 6, 69, 0, 13080, 779, 1183}, {monster, 6, 70, 0, 13530, 806, 1225},
      {monster, 6, 71, 0, 13810, 822, 1249}, {monster, 6, 83, 0, 17510, 1042, 1584},
  };
  for (const auto& c : cases) {
    const auto hero = Record(c.id, c.grade, c.level);
    hero->Awaken = c.awaken;
    const InstantHero stats = Of(hero);
    EXPECT_EQ(std::tuple(stats.m_nCurHP, stats.GetAtk(), stats.GetDef()), std::tuple(c.health, c.attack, c.defence))
        << c.id << " at level " << c.level;
  }
  // An unknown hero, or a grade without a row, gives zeros instead of failing.
  EXPECT_EQ(Of(Record(77)).GetMaxHP(false), 0);
  EXPECT_EQ(Of(Record(player, 2)).GetBasicAtk(), 0) << "no such grade";
}

TEST_F(StatSetUp, APlacedMonsterHasTheGradeAndBonusOfItsLevel) {
  // Level 35 is above the 20 that grade 1 allows and within the 40 of grade 3, so the set-up
  // raises the grade in the record itself.
  const auto hero = Record(monster, 1, 35);
  HeroUnitData placement;
  placement.nCorrectionHP = 130;
  placement.nCorrectionAtk = 70;
  placement.nCorrectionDef = 115;
  const InstantHero stats = Of(hero, false, &placement);
  EXPECT_EQ(hero->StarGrade, 3);
  // The corrections are percentages of the grown values: 4060 health at 130 is 5278, 242 attack at
  // 70 is 169.4, and 368 defence at 115 is 423.2. Fractions are dropped.
  EXPECT_EQ(std::tuple(stats.m_nCurHP, stats.GetAtk(), stats.GetDef()), std::tuple(5278, 169, 423));
  EXPECT_EQ(std::tuple(stats.GetTurnSpeed(), stats.GetAccuracy(), stats.GetResistance()), std::tuple(107, 25, 18));
}

TEST_F(StatSetUp, PassivesWaitForLeadershipAwakeningAndTheirMode) {
  const auto hero = Record(player);
  // The amounts are powers of ten, so the sum tells which passives counted: 101 is the first and
  // the third. The last skill lacks is_passive, and its 1000 must never show up.
  hero->SkillID = {PassiveSkill("H_atk_up_add", 1, 1), PassiveSkill("H_atk_up_add", 10, 200, "awakenskill=1"),
                   PassiveSkill("H_atk_up_add", 100, 1, "leaderskill=1 leaderskill_mode=2"),
                   Skill("sub_act1_system_efx=H_atk_up_add sub_act1_system_efx_param1=1000")};
  // Takes the basic attack off, so the growth that comes with awakening doesn't blur the sum.
  const auto added = [&](bool isLeader) {
    const InstantHero stats = Of(hero, isLeader);
    return stats.GetAtk() - stats.GetBasicAtk();
  };
  EXPECT_EQ(added(true), 1) << "the leader's skill is for the arena";
  battle->m_eAreaModeType = AreaModeType::PVPDungeon;
  EXPECT_EQ(added(true), 101);
  hero->Awaken = 1;
  EXPECT_EQ(added(false), 11);
  // `battle` must not be used from here on. Without a battle there is no mode to compare, and the
  // leader's skill counts again: 1 + 10 + 100.
  Object::DestroyNow(battle->object);
  EXPECT_EQ(added(true), 111) << "on a screen, without a battle";
}

TEST_F(StatSetUp, TeamPassivesReachWhomTheyName) {
  PlayerBase &giver = Hero(), &fire = Hero(), &foe = Enemy();
  const auto hero = Record(player);
  // Again a power of ten for each target number. Of these, 101 reaches the giver and his mate, 102
  // and 202 reach the mate of element 2 but not the giver, and 103 reaches the foe.
  hero->SkillID = {PassiveSkill("H_atk_up_add", 1, 101), PassiveSkill("H_atk_up_add", 10, 102),
                   PassiveSkill("H_atk_up_add", 100, 202), PassiveSkill("H_atk_up_add", 1000, 103)};
  InstantHero::CommonEffects common;
  // Setting up collects the team passives in `common`, and SetCommonPassive later hands them out.
  // Both sides share the one collection, so it must be complete before the loop below reads it.
  Stats(giver).SetInstantHero(hero, false, &common, &giver, nullptr);
  Stats(fire).SetInstantHero(Record(fiery), false, &common, &fire, nullptr);
  Stats(foe).SetInstantHero(Record(fiery), false, &common, &foe, nullptr);
  for (const auto& [unit, added] : {std::pair(&giver, 1), {&fire, 111}, {&foe, 1000}}) {
    Stats(*unit).SetCommonPassive(unit, common);
    EXPECT_EQ(Stats(*unit).GetAtk(), 180 + added);
  }
}

TEST_F(StatSetUp, RunesCountOnceAndTheirSetsForEachWholeSet) {
  // One item of set 4, and a set that asks for two pieces and gives 10 speed.
  Table("DataItem_Item", R"({"index":9,"setIndex":4})");
  Table(
      "DataItem_Item_SetData",
      R"({"set_index":4,"set_piece_required":2,"sub_act1_system_efx":"H_spd_up_add","sub_act1_system_efx_param1":10})");
  const auto hero = Record(player);
  // Speed after one, two, three and four runes: the third completes no further pair, the fourth
  // makes a second whole set.
  const int setBonus[] = {0, 10, 10, 20};
  for (int slot = 1; slot <= 4; ++slot) {
    auto rune = Make<RuneData>();
    rune->ItemID = 9;
    rune->RuneSlot = slot;
    rune->RuneMainEffectID = DataMain_SystemEffect::Instance()->GetResourceIndex("H_maxhp_up_add");
    rune->RuneMainOptionParam = 100;
    rune->FindBaseData();
    hero->dRuneDatas->SetData(rune);
    EXPECT_EQ(Of(hero).GetTurnSpeed(), 100 + setBonus[slot - 1]);
    // Each rune adds its own 100 health once, whether or not it completes a set.
    EXPECT_EQ(Of(hero).m_nCurHP, 3020 + 100 * slot);
  }
}

TEST_F(StatSetUp, TheAccountsBonusIsThatOfTheHerosOwner) {
  using NetworkModule::UserData;
  // The player himself is number 5, and his bonus is kept apart from that of others, who are
  // looked up by their number.
  UserData::sCharacterData->CSN = 5;
  UserData::sMyHeroAccountStat->nAccountAtk = 7;
  auto rival = Make<HeroAccountStat>();
  rival->nCSN = 6;
  rival->nAccountAtk = 30;
  UserData::dOtherHeroAccountStat->SetData(rival);
  // Number 8 has no record and 0 is nobody, so neither gets a bonus, not even the player's own.
  for (const auto& [owner, added] : {std::pair(5, 7), {6, 30}, {8, 0}, {0, 0}}) {
    const auto hero = Record(player);
    hero->UserCSN = owner;
    EXPECT_EQ(Of(hero).GetAtk(), 180 + added) << owner;
  }
  ++NetworkModule::logins;
}

TEST_F(StatSetUp, ATowerHasTheLevelsOfItsSkillsWithinWhatTheTableKnows) {
  // The first skill has a value only at level 10 and the second only at level 3, so reading
  // another level's column would change the result.
  Table("DataHero_Tower",
        R"({"skill_id":1,"tower_skill_system_efx":"H_atk_up_add","tower_skill_target":1,"tower_skill_ability_lv10":50},
           {"skill_id":2,"tower_skill_system_efx":"H_def_up_add","tower_skill_target":101,"tower_skill_ability_lv3":9})");
  GuardTowerDatas levels;
  // Level 4000 is far beyond the table's last column and is taken as 10.
  for (const auto& [skill, level] : {std::pair(1, 4000), {2, 3}}) {
    auto record = Make<GuardTowerData>();
    record->GuardTowerDataIndex = skill;
    record->Level = level;
    levels.SetData(record);
  }
  InstantHero tower;
  InstantHero::CommonEffects common;
  tower.SetInstantGuardTowerHero(Record(player), false, &common, nullptr, &levels);
  // The tower's level is the sum of its skills' levels after that cap, 10 + 3. Its attack is 180
  // with the 50 of the first skill.
  EXPECT_EQ(std::tuple(tower.GetLevel(), tower.GetStarGrade(), tower.GetAtk()), std::tuple(13, 1, 230));
  PlayerBase& guarded = Hero();
  Stats(guarded).SetCommonPassive(&guarded, common);
  // The second skill aims at the team, so it travels through `common`: 400 + 9.
  EXPECT_EQ(Stats(guarded).GetDef(), 409);
}

TEST_F(StatSetUp, ARaidBossHasBarsAndItsPartsAMeter) {
  Table("DataRaid_RaidBoss_Config", R"({"raidboss_indexkey":"boss_hpbar_share","raidboss_config_1":140})");
  InstantHero boss = Of(Record(raidBoss, 1, 7));
  // The boss keeps the 420 health of his row without growth, which makes three bars of 140. With
  // `true` the getters speak of the current bar only.
  EXPECT_EQ(std::tuple(boss.m_nCurHP, boss.GetMaxHP(true), boss.GetHP(true)), std::tuple(420, 140, 140));
  // 300 is two full bars and 20. At exactly 280 the bar shows full, not empty; only a boss without
  // health shows 0.
  for (const auto& [health, inBar] : {std::pair(300, 20), {280, 140}, {0, 0}}) {
    boss.m_nCurHP = health;
    EXPECT_EQ(boss.GetHP(true), inBar);
  }
  const HeroUnitData placement;
  InstantHero arm;
  arm.SetInstantDummyHero(Record(part, 1, 7), nullptr, false, nullptr, nullptr, &placement);
  // A part does grow: 1550 is what the monster has at the same grade and level. Its speed is 0.
  EXPECT_EQ(std::tuple(arm.GetPartHP(), arm.GetMaxPartHP(), arm.GetTurnSpeed()), std::tuple(1550, 1550, 0));
}

using StatGetters = Skirmish;

TEST_F(StatGetters, LayerTheirPercentages) {
  InstantHero s;
  s.m_nBasicAtk = 1000, s.m_nAtk = 1200, s.m_nBasic_Atk_up_mul = 50, s.m_nAtk_up_mul = 10;
  // The basic percentage is taken of the basic attack and added first, the other is taken of the
  // sum: (1200 + 500) × 1.1 = 1870.
  EXPECT_EQ(s.GetAtk(), 1870);
  s.m_nBasicDef = 777, s.m_nDef = 818, s.m_nBasic_Def_up_mul = 33, s.m_nDef_up_mul = 15, s.m_nH_Final_Def_up_mul = -20;
  s.mHeroAccountStat.nAccountDef = 12;
  // 33% of 777 is 256, which makes 1074; × 1.15 and then × 0.8 leaves 988. The account's 12 come
  // after the percentages.
  EXPECT_EQ(s.GetDef(), 988 + 12);
  s.m_nBasicHP = s.m_nInitHP = 5000, s.m_nH_maxhp_up_mul = 10, s.m_nH_Final_maxhp_up_mul = 20;
  s.mHeroAccountStat.nAccountHP = 300, s.mHeroCostumeStat.nCostumeHP = 200;
  // 5000 × 1.1 is 5500, the two bonuses make it 6000, and × 1.2 gives 7200.
  EXPECT_EQ(s.GetMaxHP(false), 7200) << "the last percentage takes in the bonuses";
  s.m_nBasicTurnSpeed = 103, s.m_nTurnSpeed = 110, s.m_nBasic_H_spd_up_mul = 25, s.m_nH_spd_up_mul = 30;
  s.m_nInstantTurnSpeed = 9;
  // The quarter of 103 is cut to 25 before it is added: 135 × 1.3 = 175.5, so 175. Uncut it would
  // come to 176.
  EXPECT_EQ(s.GetTurnSpeed(), 175);
  // The instant speed of 9 counts only when a unit is passed.
  EXPECT_EQ(s.GetTurnSpeed(&Hero()), 184);

  // Losses beyond 100% don't turn values negative. Attack ends at 0, or at 1 when a unit is
  // passed, and defence keeps 1 besides the account's 12.
  s.m_nAtk_up_mul = s.m_nDef_up_mul = s.m_nH_spd_up_mul = -150, s.m_nH_Final_maxhp_up_mul = -100;
  EXPECT_EQ(std::tuple(s.GetAtk(), s.GetAtk(&Hero(), ElementRelationType::DRAW, nullptr), s.GetDef(), s.GetTurnSpeed(),
                       s.GetMaxHP(false)),
            std::tuple(0, 1, 13, 0, 0));
}

TEST_F(StatGetters, AddWhatPassivesGiveRightNow) {
  using enum SystemEffectConditionType;
  Tune({{"c_atk_correction_att_strong", 20}});
  PlayerBase &hero = Hero(), &enemy = Enemy();
  InstantHero& s = Stats(hero);
  s.m_nCurHP = 4000;
  s.m_nAtk_up_mul = 5;
  // The second passive must stay out: it asks for a target below 99% health, and the enemy has all
  // of his.
  s.m_lCnd_H_atk_up_mul = {Passive(10, My_CurHp_Pecent_Below, 40), Passive(500, Target_HP_Below, 99)};
  s.m_lCnd_H_atk_up_add = {Passive(100, Compare_Atk_High)};
  s.m_sCnd_add_common_count = {3, SystemEffectAddCommonCountCondition::Damaged, 5};
  s.m_nH_common_count_atk_up_mul = 4;
  // At 4000 of 10000 health, the first number counts by the share that is left and the second by
  // the share lost: 50 × 0.6 gives 30% here, and 50 × 0.4 adds 20 attack below.
  s.m_aH_atk_up_mul_hp_ratio = {0, 50};
  s.m_aH_atk_up_add_hp_ratio = {50, 0};
  // The percentages add up before they multiply: 5 + 10 + 20 for the element + 3 × 4 + 30 = 77.
  // The flat part is 1000 + 100 + 20.
  EXPECT_EQ(s.GetAtk(&hero, ElementRelationType::ADVANTAGEOUS, &enemy), 1982);  // 1.77 × 1120
  // Without a unit the conditional passives are left out, and only the 5% remain.
  EXPECT_EQ(s.GetAtk(), 1050);

  s.m_aH_spd_up_add_dead_count = {10, 3};
  units->m_nMytemaDeadCount = 2, units->m_nOtherTeamDeadCount = 1;
  // Ten for each of the two dead on his own side and three for the one on the other: 100 + 20 + 3.
  EXPECT_EQ(s.GetTurnSpeed(&hero), 123);
}

TEST_F(StatGetters, MoveRange) {
  PlayerBase& hero = Hero();
  InstantHero& s = Stats(hero);
  s.m_nMoveRange = 3;
  Give(hero, "State_hide");
  EXPECT_EQ(s.GetMoveRange(), 4);
  Give(hero, "H_move_up_add", 2);
  // Hiding alone gave 1 more. With 2 from the other effect the range is 3 + 2, so the larger one
  // counts.
  EXPECT_EQ(s.GetMoveRange(), 5) << "sneaking and hurrying don't add up";
  Give(hero, "H_move_down_add", 9);
  // Slowing leaves at least one step, however strong it is; only the hold below brings the range
  // to 0.
  EXPECT_EQ(s.GetMoveRange(), 1);
  EXPECT_FALSE(hero.checkCannotMove());
  Give(hero, "State_move_hold");
  EXPECT_EQ(s.GetMoveRange(), 0);
  EXPECT_TRUE(hero.checkCannotMove());
}

TEST_F(StatGetters, AShieldLengthensTheBarWhenItDoesNotFit) {
  const struct {
    int health;
    // `given` is the shield's full size and `left` what remains of it. The shares are of `length`.
    float given, left, length, healthShare, shieldShare;
  } cases[] = {{5000, 0, 0, 10000, 0.5f, 0.5f},
               {5000, 3000, 2000, 10000, 0.5f, 0.7f},
               {9000, 3000, 2000, 13000, 9.0f / 13, 11.0f / 13}};
  for (const auto& c : cases) {
    PlayerBase& hero = Hero();
    Stats(hero).m_nCurHP = c.health, Stats(hero).m_nMaxState_hp_shield = c.given,
    Stats(hero).m_nState_hp_shield = c.left;
    // In the last case 9000 health and the shield exceed 10000, so the bar grows by the full 3000
    // given, not by the 2000 left. It thus keeps its length while the shield wears down.
    EXPECT_EQ(hero.GetMaxHPAndShield(), c.length);
    EXPECT_FLOAT_EQ(hero.GetHPRatio(true), c.healthShare);
    EXPECT_FLOAT_EQ(hero.GetShieldHPRatio(), c.shieldShare);
    // With `false` the shield is ignored and the share is of the maximum health alone.
    EXPECT_FLOAT_EQ(hero.GetHPRatio(false), static_cast<float>(c.health) / 10000);
  }
}
}  // namespace
