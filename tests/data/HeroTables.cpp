/*
 * Checks what the hero, skill, effect and voice tables add to their raw rows while loading: lists
 * gathered from numbered columns, texts with values filled in, enums and second indexes. Tests
 * load a small file, trigger the load with a lookup, then compare the finished rows and the
 * messages logged on the way. Some tables depend on others, such as skills on their texts, so
 * those files are set up before the first lookup. The voice test also changes the region between
 * lookups.
 */
#include <gmock/gmock.h>

#include "core/log/Log.h"
#include "core/settings/Region.h"
#include "data/general/DataMain_RT.h"
#include "data/general/DataMain_SystemEffect.h"
#include "data/general/DataVFX_VFX.h"
#include "data/general/DataVoice_HeroVoice.h"
#include "data/general/DataVoice_StringBasedVoice.h"
#include "data/hero/DataHero_Costume.h"
#include "data/hero/DataHero_Costume_Option.h"
#include "data/hero/DataHero_DrawRate.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_Phase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/hero/DataHero_TargetRange.h"
#include "data/hero/DataHero_Tower.h"
#include "support/Harness.h"
#include "support/LogLines.h"
#include "support/TableFile.h"
#include "support/Voices.h"

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace {
class HeroTables : public testing::Test {
 protected:
  Harness app;
};
}  // namespace

TEST_F(HeroTables, ReadHeroes) {
  // The second hero 7 is a duplicate at position 1, hero 8 has no book, and hero 9 has no type.
  const TableFile file("DataHero_HeroBase", R"([
      {"id":7,"type":1,"elenemt":2,"skill1":70,"skill4":73,"book":1,"location_id1":3,"location_param1":10,"location_id3":5},
      {"id":7,"type":1,"book":1},{"id":8,"type":2,"movetype":1},{"id":9,"book":2}])");
  DataHero_HeroBase& heroes = *DataHero_HeroBase::Instance();
  // Must come before any lookup, since counting alone doesn't load the table.
  EXPECT_EQ(heroes.GetCollectionHeroCount(), 0) << "nobody has asked for a hero yet";
  EXPECT_FALSE(heroes.GetResource(-1));
  // Heroes 7 and 9 count because they have a book. The missing type of hero 9 is logged but
  // doesn't exclude it.
  EXPECT_EQ(heroes.GetCollectionHeroCount(), 2) << "asking for none reads the table; the second hero 7 doesn't count";
  EXPECT_TRUE(app.Logged("duplicate [1] IndexKey=7"));
  EXPECT_TRUE(app.Logged("ID=9 eHeroType=0"));
  const auto hero = heroes.GetResource(7);
  EXPECT_EQ(hero->heroElementType, eHeroElement::FIRE);
  // Skills keep their places, with 0 for the missing ones, so the fourth skill stays at position
  // 3. Locations below behave differently.
  EXPECT_THAT(hero->listSkill, ElementsAre(70, 0, 0, 73));
  // Location 3 is filled in the file but is not taken, because location 2 is missing.
  EXPECT_THAT(hero->listLocation_id, ElementsAre(3)) << "the first gap ends the places";
  EXPECT_THAT(hero->listLocation_param, ElementsAre(10));
  EXPECT_EQ(heroes.GetResource(8)->heroMoveType, eHeroMoveType::FLY);
}

TEST_F(HeroTables, FindCostumesAndSummonsOfAKind) {
  const TableFile costumes("DataHero_Costume", R"([{"id":1,"basehero":101,"costume_sort":2},
      {"id":2,"basehero":101,"costume_sort":1,"option_index_2":5},{"id":3,"basehero":102,"costume_sort":2}])");
  const TableFile rates("DataHero_DrawRate",
                        R"([{"Type":1,"reward_group":25},{"Type":2},{"Type":1,"reward_group":3}])");
  const TableFile options("DataHero_Costume_Option",
                          R"([{"option_index":5,"costume_option_lv0":1,"costume_option_lv20":9}])");
  const TableFile towers("DataHero_Tower",
                         R"([{"skill_id":4,"tower_skill_target":101,"tower_skill_ability_lv10":30}])");
  // Hero 101 has two costumes, and the one with costume_sort 1 is returned although it comes later
  // in the file. Hero 102 has none of that sort and gets nothing.
  EXPECT_EQ(DataHero_Costume::Instance()->GetResourceByHeroId(101)->excelData.id, 2);
  EXPECT_THAT(DataHero_Costume::Instance()->GetResource(2)->lOptionID, ElementsAre(0, 5, 0, 0));
  EXPECT_FALSE(DataHero_Costume::Instance()->GetResourceByHeroId(102));
  // The list is indexed by level from 0, so lv20 is at position 20. The tower's values below work
  // the same way.
  EXPECT_EQ(DataHero_Costume_Option::Instance()->GetResource(5)->lLevelupOptionValue[20], 9);
  EXPECT_EQ(DataHero_Tower::Instance()->GetResource(4)->lSystemEffectValue[10], 30);
  EXPECT_EQ(DataHero_Tower::Instance()->GetResource(4)->eSystemEffectTarget,
            SystemEffectTargetType::CommonAttackerTeam);
  EXPECT_TRUE(DataHero_DrawRate::Instance()->GetResource(1, 25));
  // Both rows of Type 1 come back, whatever their reward_group.
  EXPECT_EQ(DataHero_DrawRate::Instance()->GetResources(1).size(), 2u);
  EXPECT_FALSE(DataHero_Phase::Instance()->GetResource(0));
}

TEST_F(HeroTables, ReadSkills) {
  // The placeholders pick from a fixed list of values: {0} is the first pre_act1 parameter, {12}
  // and {13} are the chance and duration of sub_act1, and {63} is the first pre_act2 parameter.
  // Skill 10 therefore reads "40 % for 2, 5 6 0", where {69} is an unset value.
  const TableFile texts("MessageData_StringSkill",
                        R"([{"StringKey":"8000001","English":"{12} % for {13}, {0} {63} {69}"},
      {"StringKey":"8000002","English":"{70}"}])");
  // Skills 10 and 11 form a proper chain, whose last level points to itself. Skill 12 is at its
  // maximum level but points on to 13, and 13 points to itself below its maximum, so these two are
  // reported.
  const TableFile file("DataHero_SkillBase", R"([
      {"id":10,"skill_lv":1,"skill_maxlv":2,"nextskill":11,"skilldesc":"8000001","pos_function":2,
       "pre_act1_system_efx_param1":5,"pre_act2_system_efx_param1":6,"sub_act1_system_efx":"State_stun","sub_act1_prob":40,
       "sub_act1_duration":2,"sub_act3_system_efx":"H_atk_up_mul","sub_act3_system_efx_param1":30,"sub_act3_target":2},
      {"id":11,"skill_lv":2,"skill_maxlv":2,"nextskill":11,"leaderskill":1,"skilldesc":"8000002"},
      {"id":12,"skill_lv":2,"skill_maxlv":2,"nextskill":13},{"id":13,"skill_lv":1,"skill_maxlv":2,"nextskill":13}])");
  // Set before the first lookup, which does the loading, and put back before the ASSERT below,
  // which could leave the test early.
  UtilFunction::SetUserDebugCode(1);
  LogLines log;
  DataHero_SkillBase& skills = *DataHero_SkillBase::Instance();
  EXPECT_FALSE(skills.GetResource(0));
  const std::vector<std::string> lines = log.Take();
  UtilFunction::SetUserDebugCode(0);
  EXPECT_THAT(lines, Contains(HasSubstr("#1, Skill id=12, skill_lv=2, skill_maxlv=2, nextskill=13")));
  EXPECT_THAT(lines, Contains(HasSubstr("#2, Skill id=13, skill_lv=1, skill_maxlv=2, nextskill=13")));
  EXPECT_THAT(lines, Not(Contains(HasSubstr("Skill id=11"))));

  const auto skill = skills.GetResource(10);
  EXPECT_EQ(skill->excelData.skilldesc, "40 % for 2, 5 6 0");
  EXPECT_EQ(skills.GetResource(11)->excelData.skilldesc, "{70}") << "there are 70 values";
  // The file gives only pos_function, so the distance of 1 is supplied while loading.
  EXPECT_EQ(skill->excelData.pos_function_distance, 1);
  EXPECT_EQ(skills.GetResource(11)->excelData.is_passive, 1) << "what a leader gives needs no use";
  ASSERT_EQ(skill->listSystemEffect.size(), 2u) << "an unused place leaves no gap";
  // Filled from sub_act3, because the unused sub_act2 is left out. Positions in the list therefore
  // don't match the numbers in the column names.
  const stCheckSystemEffect& second = skill->listSystemEffect[1];
  EXPECT_EQ(second.sSystemEffect->SystemEffectID, "H_atk_up_mul");
  EXPECT_EQ(second.sSystemEffect->eSystemEffectTarget, SystemEffectTargetType::AttackerTeam);
  // A clone points to the same effect object, so a change made through one is seen through the
  // other.
  EXPECT_EQ(second.Clone().sSystemEffect, second.sSystemEffect);
}

TEST_F(HeroTables, ReadPatternsOfSkills) {
  const TableFile file("DataHero_TargetRange", R"([{"id":101,"target_hex":"0|0|1|0|-1|1"},
      {"id":7,"offset_x":-1,"offset_y":2,"target_hex":"0|0|1"},{"id":8,"target_hex":""},{"id":9,"target_hex":"0|x"},
      {"id":50000,"target_hex":"0|0"}])");
  // Returns a copy of the list, so the result stays valid after the row pointer is gone.
  const auto offsets = [](int id, int x = 0, int y = 0) {
    return DataHero_TargetRange::Instance()->GetResource(id, x, y)->listTargetOffset;
  };
  // The text is read as pairs of x and y, so six numbers give three cells.
  EXPECT_THAT(offsets(101), ElementsAre(stTargetOffset{0, 0}, stTargetOffset{1, 0}, stTargetOffset{-1, 1}));
  // The offsets are part of the key, so row 7 is found only with -1 and 2. Three numbers leave a
  // pair unfinished, and the whole list is dropped rather than cut.
  EXPECT_THAT(offsets(7, -1, 2), IsEmpty()) << "half a cell";
  EXPECT_THAT(offsets(8), IsEmpty());
  EXPECT_THAT(offsets(9), IsEmpty());
  EXPECT_TRUE(app.Logged("DataHero_TargetRange id=9 target_hex=0|x"));
  // For this id the list isn't the "0|0" of the file but a square from -10 to 10 without its
  // centre: 21 * 21 - 1 = 440. The second entry, {-10, -9}, shows that y runs fastest.
  const std::vector<stTargetOffset> all = offsets(50000);
  EXPECT_EQ(all.size(), 440u);
  EXPECT_EQ(all[1], (stTargetOffset{-10, -9}));
  EXPECT_THAT(all, Not(Contains(stTargetOffset{0, 0})));
}

TEST_F(HeroTables, FindStatusEffectsByNameAndNumber) {
  const TableFile texts("MessageData_StringTable", R"([{"StringKey":"5","English":"Up"}])");
  const TableFile file("DataMain_SystemEffect",
                       R"([{"system_effect":"a","index":3,"buff_efx_desc":"5","buff_efx_type":2},
      {"system_effect":"b","index":3,"buff_efx_desc":"0"}])");
  DataMain_SystemEffect& effects = *DataMain_SystemEffect::Instance();
  EXPECT_EQ(effects.GetResource("a")->excelData.buff_efx_desc, "Up");
  EXPECT_EQ(effects.GetResource("a")->eBuffType, SystemEffectBuffType::DEBUFF);
  EXPECT_EQ(effects.GetResource("b")->excelData.buff_efx_desc, "");
  // Both effects have index 3. The lookup by number gives the first in the file, while each name
  // still leads to its own row.
  EXPECT_EQ(effects.GetResource(3)->IndexKey(), "a");
  EXPECT_FALSE(effects.GetResource(4));
  EXPECT_EQ(effects.GetResourceIndex("b"), 3);
  EXPECT_EQ(effects.GetResourceIndex(""), 0);
}

TEST_F(HeroTables, ChooseTheVoicesOfTheRegion) {
  // Supplies the sounds that count as present, so it has to live as long as the lookups below.
  const Voices sounds;
  const TableFile heroes("DataVoice_HeroVoice", R"([{"id":1001,"battle_skill_jp":1,"lobby02_kr":1}])");
  const TableFile texts("DataVoice_StringBasedVoice", R"([{"StringKey":"9","Voice_jp":"j","Voice_kr":"k"}])");
  const TableFile effects("DataVFX_VFX",
                          R"([{"VFX_id":1,"VFX_my_voice":"voice_a","VFX_my_voice_jp":"voice_1001_growth_jp"},
      {"VFX_id":2,"VFX_my_voice":"voice_a","VFX_my_voice_jp":"no such sound","VFX_tg_delay":"0.1,x, 0.25"}])");
  struct Case {
    const char *region, *skill, *lobby, *text, *effect;
  };
  // Region kr reads the _kr columns, while jp and tw both read the _jp ones. The name of a hero's
  // voice is built from id, kind and language, as in voice_1001_lobby02_kr.
  for (const Case& c : {Case{"kr", "", "voice_1001_lobby02_kr", "k", "voice_a"},
                        Case{"jp", "voice_1001_battle_skill_jp", "", "j", "voice_1001_growth_jp"},
                        Case{"tw", "voice_1001_battle_skill_jp", "", "j", "voice_1001_growth_jp"}}) {
    UtilFunction::SetRegion_Server(c.region);
    DataVoice_HeroVoice& voices = *DataVoice_HeroVoice::Instance();
    EXPECT_EQ(voices.GetHeroVoiceAudioID(1001, HeroVoiceType::battle_skill), c.skill) << c.region;
    EXPECT_EQ(voices.GetHeroVoiceAudioID(1001, HeroVoiceType::lobby02), c.lobby) << c.region;
    EXPECT_FALSE(voices.UseHeroVoice(1001, HeroVoiceType::none));
    EXPECT_EQ(DataVoice_StringBasedVoice::Instance()->GetAudioID("9"), c.text) << c.region;
    EXPECT_EQ(DataVFX_VFX::Instance()->GetVFXMyVoice(1), c.effect) << c.region;
    // The Japanese voice of this row names a sound that doesn't exist, so the general voice is
    // used in all three regions.
    EXPECT_EQ(DataVFX_VFX::Instance()->GetVFXMyVoice(2), "voice_a") << c.region;
  }
  // The x is skipped with a log line, the space before 0.25 is accepted, and the numbers around it
  // are kept.
  EXPECT_THAT(DataVFX_VFX::Instance()->GetResource(2)->lVFX_Tg_delay, ElementsAre(0.1f, 0.25f));
  EXPECT_TRUE(app.Logged("no number of seconds"));
}
