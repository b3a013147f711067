/*
 * Checks the text that describes a skill and what its levels improve. ShowInfo_SkillDesc gets a
 * table row and three switches: for the description, for the first levels up to 5 and for the
 * levels from 6 on. Small tables stand in for the game's data, and the message table echoes each
 * message's number, so a result such as 20366:1 tells both which message was chosen and which
 * value it was given. One test compares two neighbouring levels, the other follows longer chains
 * through nextskill, including chains that loop or break off.
 */
#include "cards/rules/SkillText.h"

#include <gtest/gtest.h>

#include "core/log/Log.h"
#include "support/Harness.h"
#include "support/TableFile.h"

namespace {
/// Messages that show their number and what they are given.
std::string Messages() {
  std::string rows;
  const auto add = [&rows](int id, const char* text) {
    rows += Format(R"({0}{{"StringKey":"{1}","English":"{2}"}})", rows.empty() ? "" : ",", id, text);
  };
  // Format turns the doubled braces into single ones, so message 20366 reads 20366:{0}. Given 1 it
  // becomes 20366:1; a message used without a value keeps its {0}, which the expected texts below
  // rely on.
  for (int id = 20366; id <= 20371; ++id) add(id, Format("{0}:{{0}}", id).c_str());
  for (int id = 20505; id <= 20528; ++id) add(id, Format("{0}:{{0}}", id).c_str());
  add(20324, "again after {0}");
  // These two frame a level line: the plain one is for levels already reached, the one in round
  // brackets for levels still to come.
  add(20380, "Lv{0} {1}");
  add(20381, "(Lv{0} {1})");
  return "[" + rows + "]";
}

class SkillTextTest : public testing::Test {
 protected:
  // An index without a row is handed on as it comes from the table, so the function under test has
  // to cope with it.
  static std::string Text(std::int32_t skill, bool desc, bool first, bool second) {
    return UtilFunction::ShowInfo_SkillDesc(DataHero_SkillBase::Instance()->GetResource(skill), desc, first, second);
  }
  Harness app;
  const TableFile texts{"MessageData_StringTable", Messages()};
  const TableFile effects{"DataMain_SystemEffect", R"([{"system_effect":"H_cri","index":104},
      {"system_effect":"H_atk","index":102},{"system_effect":"Gauge","index":401},{"system_effect":"Other","index":9}])"};
};
}  // namespace

// Two levels that differ in one thing, or in several of which the first counts.
TEST_F(SkillTextTest, FindsWordsForWhatChanges) {
  // The columns of level 1, those of level 2 and the expected message. Values are mostly
  // differences: a cooldown from 4 to 3 gives 1, a chance from 10 to 25 gives 15. In the third row
  // the first effect changes from A to C, so its duration is not compared and the second effect
  // speaks. Gauge changes message between 79 and 80, and a text of the skill's own beats all
  // comparisons.
  constexpr struct {
    const char *before, *now, *text;
  } cases[] = {
      {R"("skill_cool":4)", R"("skill_cool":3,"range_code":9)", "20366:1"},
      {R"("sub_act1_system_efx":"A","sub_act1_duration":1)",
       R"("sub_act1_system_efx":"A","sub_act1_duration":3,"sub_act1_prob":9)", "20367:2"},
      {R"("sub_act1_system_efx":"A","sub_act1_duration":1,"sub_act2_system_efx":"B","sub_act2_prob":10)",
       R"("sub_act1_system_efx":"C","sub_act1_duration":3,"sub_act2_system_efx":"B","sub_act2_prob":25)", "20368:15"},
      {R"("skill_lv_up_dmg_mul":5)", R"("skill_lv_up_dmg_mul":10)", "20369:5"},
      {R"("skill_type":3)", R"("skill_type":3,"skill_lv_up_dmg_mul":10)", "20370:10"},
      {R"("sub_act1_system_efx":"State_hp_shield","sub_act1_system_efx_param2":5)",
       R"("sub_act1_system_efx":"State_hp_shield","sub_act1_system_efx_param2":9)", "20371:4"},
      {"", R"("range_code":9)", "20505:{0}"},
      {"", R"("pos_function":2)", "20506:20524:{0}"},
      {"", R"("main_damage_type":1)", "20507:{0}"},
      {"", R"("pre_act1_system_efx":"H_cri","pre_act1_system_efx_param1":7)", "20508:7"},
      {"", R"("pre_act2_system_efx":"Other","pre_act2_system_efx_param1":7)", "20522:7"},
      {R"("sub_act1_system_efx":"H_atk")", R"("sub_act1_system_efx":"H_atk","sub_act1_system_efx_param1":6)",
       "20513:6"},
      {R"("sub_act1_system_efx":"Gauge")", R"("sub_act1_system_efx":"Gauge","sub_act1_system_efx_param1":79)",
       "20516:79"},
      {R"("sub_act1_system_efx":"Gauge")", R"("sub_act1_system_efx":"Gauge","sub_act1_system_efx_param1":80)",
       "20517:80"},
      {"", R"("main_act_stat1_dmg_mul":3)", "20370:3"},
      {"", R"("main_act_stat1_dmg_mul":3,"main_act_stat2_dmg_mul":8)", "20370:8"},
      {"", R"("skill_cool":3,"skill_lv_up_spec_text":"Better!")", "Better!"},
  };
  for (const auto& c : cases) {
    // Ids 10 and 11 become levels 1 and 2 through id - 9. The comma before the extra columns is
    // left out when there are none, since the row would not be valid JSON with it.
    const auto row = [](int id, int next, const char* columns) {
      return Format(R"({{"id":{0},"nextskill":{1},"skill_lv":{2}{3}{4}}})", id, next, id - 9, *columns ? "," : "",
                    columns);
    };
    // Lives for one turn of the loop, so each case has its own table. Row 11 names itself as next,
    // which marks the last level.
    const TableFile skills("DataHero_SkillBase", "[" + row(10, 11, c.before) + "," + row(11, 11, c.now) + "]");
    EXPECT_EQ(Text(11, false, true, false), std::string("Lv2 ") + c.text) << c.now;
  }
}

TEST_F(SkillTextTest, WalksTheLevels) {
  std::string rows = R"({"id":9,"nextskill":9,"skilldesc":"alone","skill_lv":1})";
  // Ten levels with ids 100 to 109 and cooldowns falling from 20 to 11, so each step gives the
  // message 20366:1. std::min lets the last level name itself instead of a missing 110.
  for (int level = 0; level < 10; ++level)
    rows += Format(R"(,{{"id":{0},"nextskill":{1},"skill_lv":{2},"skilldesc":"cuts","skill_cool":{3}}})", 100 + level,
                   std::min(101 + level, 109), level + 1, 20 - level);
  rows += R"(,{"id":200,"nextskill":201,"skill_lv":1},{"id":201,"nextskill":200,"skill_lv":2,"range_code":1},
      {"id":210,"nextskill":211,"skill_lv":1},{"id":211,"nextskill":212,"skill_lv":2})";
  const TableFile skills("DataHero_SkillBase", "[" + rows + "]");
  // Id 102 is level 3, with a cooldown of 20 - 2 = 18. In the lists below, levels 2 and 3
  // therefore stand plain and those from 4 on in brackets.
  EXPECT_EQ(Text(102, true, false, false), "cuts\nagain after 18");
  EXPECT_EQ(Text(102, false, true, false), "Lv2 20366:1\nLv3 20366:1\n(Lv4 20366:1)\n(Lv5 20366:1)");
  EXPECT_EQ(Text(102, false, false, true),
            "(Lv6 20366:1)\n(Lv7 20366:1)\n(Lv8 20366:1)\n(Lv9 20366:1)\n(Lv10 20366:1)");
  EXPECT_EQ(Text(200, false, true, false), "(Lv2 20505:{0})") << "levels that name each other end";
  // Level 2 differs from level 1 in nothing that has a message, and its next id 212 has no row.
  // Both are told in red within the text, and the walk ends there.
  EXPECT_EQ(Text(210, false, true, false),
            "\n<color=red>Lv.2 Error Desc skillNum 211</color>"
            "\n<color=red>Error Table DataHero_SkillBase skillNum=212, nSkillCount=2</color>");
  EXPECT_EQ(Text(9999, true, true, true), "");
}
