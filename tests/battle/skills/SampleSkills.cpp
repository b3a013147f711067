/*
 * Sweeps the game's own skill, hero and effect tables through the battle rules of Skirmish, so a
 * new row is covered without a new test. The first test only compares names. The second lets
 * heroes use their active skills, spends the effects and compares the units' values before and
 * after. The last two pick effects by name or first value and check speed and icons. As one loop
 * covers a whole table, the trace or failure text names the skill or effect at fault.
 */
#include <set>

#include "battle/rules/effects/EffectClasses.h"
#include "battle/skills/Skirmish.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "net/records/Heroes.h"

namespace {
using SampleSkills = Skirmish;

TEST_F(SampleSkills, BringEveryEffectIntoPlay) {
  DataMain_SystemEffect& effects = *DataMain_SystemEffect::Instance();
  std::set<std::string> used = {"State_guard",                                // the turn's end gives it
                                "H_cri_up_add_hp_ratio", "Cnd_H_cri_up_add",  // nobody has one: all is in the damage
                                // Born with a drawback, a hero shows an unexplained loss beside his values.
                                "Basic_maxhp_down_mul", "Basic_atk_down_mul", "Basic_def_down_mul"};
  for (const auto& [id, skill] : DataHero_SkillBase::Instance()->GetResEnumerator()) {
    used.insert(skill->excelData.pre_act_system_efx.begin(), skill->excelData.pre_act_system_efx.end());
    for (const stCheckSystemEffect& check : skill->listSystemEffect) used.insert(check.sSystemEffect->SystemEffectID);
  }
  for (const auto& [key, row] : effects.GetResEnumerator()) {
    const bool actsAtOnce = key.starts_with("Instant_") || key == "State_summon_unlimit" || key.starts_with("fairy_");
    const bool lasts = MakeStatusEffect(key) || MakeConditionPassive(key);
    // A row passes if one of the two factories makes an object for its key, or if its name is
    // among those that act at once.
    EXPECT_TRUE(lasts || actsAtOnce) << key
                                     << " does nothing: is its name in StatusEffects.cpp or ConditionPassives.cpp?";
    // Effects that neither factory makes are let off here; only lasting ones need a skill that
    // names them.
    EXPECT_TRUE(!lasts || used.contains(key)) << key << ": no skill uses it";
  }
}

TEST_F(SampleSkills, OfEveryHeroWorkAndLeaveNothingBehind) {
  // These dice show 1 instead of Roll's usual 50. Told once, it holds for the whole loop, because
  // ClearBoard leaves the tables alone.
  Roll({{"Judge_Skill_sub_act1", 1}, {"Judge_Skill_sub_act2", 1}, {"Judge_Skill_sub_act3", 1}, {"Judge_AI", 1}});
  const auto numbers = [](const InstantHero& s) {
    return std::tuple(s.GetMaxHP(false), s.GetAtk(), s.GetDef(), s.GetTurnSpeed(), s.GetMoveRange(), s.GetAccuracy(),
                      s.GetResistance(), s.GetCriticalRate(), s.GetCriticalDamage(), s.m_nState_stun,
                      s.m_nState_provoke);
  };
  for (const auto& [id, row] : DataHero_HeroBase::Instance()->GetResEnumerator()) {
    if (row->excelData.book != 1) continue;
    for (const std::int32_t skillID : row->listSkill) {
      if (skillID == 0) continue;  // he has fewer than four
      const auto skill = DataHero_SkillBase::Instance()->GetResource(skillID);
      SCOPED_TRACE(skill->excelData.skillname);
      // A brace left in the text is a placeholder nobody filled, and a 0 between spaces is an
      // amount that came out as nothing.
      EXPECT_THAT(skill->excelData.skilldesc, testing::Not(testing::ContainsRegex("\\{| 0 ")));
      if (skill->excelData.is_passive) continue;

      ClearBoard();
      PlayerBase &hero = Hero(), &mate = Hero(), &enemy = Enemy();
      const auto record = Make<HeroData>();
      record->HeroID = id, record->StarGrade = 6, record->Level = 60, record->Awaken = 1,
      record->SkillID = row->listSkill;
      Stats(hero).SetInstantHero(record, true, nullptr, &hero, nullptr);
      // At half of his 10000 health the mate has room to be healed, so a heal shows as more than
      // 5000.
      Stats(mate).m_nCurHP = 5000;
      // Reads the three units afresh at each call. Current health is not among the numbers, so
      // damage and healing don't count as something left behind.
      const auto all = [&] { return std::tuple(numbers(Stats(hero)), numbers(Stats(mate)), numbers(Stats(enemy))); };
      const auto before = all();

      const bool helps = skill->eSkillType == SkillType::Buff || skill->eSkillType == SkillType::Heal;
      Attack(hero, skillID, {helps ? &mate : &enemy});
      EXPECT_TRUE(Health(enemy) < 10000 || Health(mate) > 5000 || Effects(hero) + Effects(mate) + Effects(enemy) != "");
      // Four rounds of spending must end whatever changed a number; a change that lasts longer
      // fails the comparison below.
      for (int turn = 0; turn < 4; ++turn)
        for (PlayerBase* unit : units->m_lPlayers) Stats(*unit).m_SystemEffects.SpendAllBuff(Stats(*unit));
      EXPECT_EQ(all(), before);
    }
  }
}

TEST_F(SampleSkills, SpeedGivenAtATurnsStartOutlastsTheTurn) {
  for (const auto& [id, skill] : DataHero_SkillBase::Instance()->GetResEnumerator()) {
    for (const stCheckSystemEffect& check : skill->listSystemEffect) {
      if (check.sSystemEffect->SystemEffectID != "Cnd_turn_start_evt_cast") continue;
      // For this kind of effect the first value is the number of another effect, the one to be
      // given.
      const auto given = DataMain_SystemEffect::Instance()->GetResource(check.sSystemEffect->SystemEffectValue1);
      if (given->IndexKey().find("_spd_up_") == std::string::npos) continue;
      SCOPED_TRACE(skill->excelData.skillname);
      ClearBoard();
      PlayerBase& unit = Enemy();
      Stats(unit).m_SystemEffects.AddConditionSystemEffect(Stats(unit), check, id, false);
      // The count stands one short of the skill's parameter: for 3 it is set to 2 before the turn
      // starts.
      unit.m_nRunActionTurnCount = check.sub_act_param1 - 1;
      int successes = 0, texts = 0;
      units->RunTurnStartCndSkill(&unit, 0, successes, texts);
      // The turn's end spends effects too. Speed given for too short a time would be gone now,
      // leaving the unit's plain 100.
      Stats(unit).m_SystemEffects.SpendAllBuff(Stats(unit));
      EXPECT_GT(Stats(unit).GetTurnSpeed(), 100);
    }
  }
}

TEST_F(SampleSkills, PassivesShowNoIconOfAnotherEffectBesideThem) {
  for (const auto& [id, skill] : DataHero_SkillBase::Instance()->GetResEnumerator()) {
    if (skill->excelData.is_passive < 1) continue;
    for (const stCheckSystemEffect& check : skill->listSystemEffect) {
      const stSystemEffect& effect = *check.sSystemEffect;
      const bool namesAnEffect =
          effect.SystemEffectID.ends_with("_evt_cast") || effect.SystemEffectID.starts_with("Immune_debuff");
      const auto other = DataMain_SystemEffect::Instance()->GetResource(effect.SystemEffectValue1);
      // The text after the check is only evaluated on failure, and then `other` is known to exist,
      // so reading its description there is sound.
      EXPECT_TRUE(namesAnEffect || !other || other->excelData.buff_efx_image.empty())
          << skill->excelData.skillname << " shows " << other->excelData.buff_efx_desc_ingame
          << ": its first value is the number of that effect. Take another amount.";
    }
  }
}
}  // namespace
