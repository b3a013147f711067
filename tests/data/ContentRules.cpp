#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <functional>
#include <set>

#include "PackedTables.h"
#include "data/DataHero_SkillBase.h"
#include "data/ResManagerMessage.h"
#include "data/rows/TableList.h"
#include "engine/Assets.h"
#include "engine/Format.h"
#include "engine/Sound.h"
#include "support/Harness.h"

// What holds for the game's own tables. A table that is new, or a column that names something, gets its line in
// `rules`.

namespace {
/// Tells what is wrong with a row: "DataHero_HeroBase 1001: skill2 …".
void Fault(const std::string& table, const Json& row, const std::string& text) {
  ADD_FAILURE() << table << ' ' << PackedTables::KeyOf(table, row) << ": " << text;
}

using Rule = std::function<void(PackedTables&)>;

/// "text", "sprite", "sound", or a table whose rows are meant.
const char* Missing(PackedTables& tables, const std::string& kind, const std::string& name) {
  if (kind == "text") return ResManagerMessage::GetMsg(name) == name ? "a text that isn't there: " : nullptr;
  if (kind == "sprite") return Assets::Has(name, typeid(Sprite)) ? nullptr : "a sprite that isn't there: ";
  if (kind == "sound") return Sound::Has(name) ? nullptr : "a sound that isn't there: ";
  return tables.Row(kind, name).IsNone() ? "a row that isn't there: " : nullptr;
}

/// The columns (# stands for a digit) name things of that kind. Empty ones and 0 name nothing, and tables that the
/// content doesn't have yet are not asked.
Rule Names(const std::string& table, const std::string& columns, const std::string& kind) {
  return [=](PackedTables& tables) {
    const TableEntry* const entry = FindTable(table);
    if (!entry) throw std::runtime_error("there is no table " + table);
    const bool isTable = kind != "text" && kind != "sprite" && kind != "sound";
    if (isTable && !tables.Has(kind)) return;
    for (const std::string_view pattern : Split(columns, ' ')) {
      bool isColumn = false;
      for (const Column& column : entry->type.columns) {
        const bool fits = std::equal(column.name.begin(), column.name.end(), pattern.begin(), pattern.end(),
                                     [](char c, char p) { return p == '#' ? c >= '0' && c <= '9' : c == p; });
        if (!fits) continue;
        isColumn = true;
        for (const Json& row : tables.Rows(table)) {
          const std::string name = row[column.name].Text();
          if (name.empty() || name == "0") continue;
          if (const char* const missing = Missing(tables, kind, name))
            Fault(table, row, column.name + " names " + missing + name);
        }
      }
      EXPECT_TRUE(isColumn) << table << " has no column " << pattern;
    }
  };
}

// --- Rules that concern several columns

struct Place {
  int x, y;
};
/// Steps between the origin, in an even row, and a cell.
int StepsTo(Place cell) {
  const int q = cell.x - (cell.y - (cell.y & 1)) / 2;
  return (std::abs(q) + std::abs(cell.y) + std::abs(q + cell.y)) / 2;
}

/// A pattern that turns with the direction has a row for every place from which the skill can be used.
void PatternsCoverTheirDistance(PackedTables& tables) {
  for (const Json& skill : tables.Rows("DataHero_SkillBase")) {
    if (skill["is_passive"].Int() || skill["leaderskill"].Int()) continue;
    const auto need = [&](const std::string& code, int x, int y) {
      const std::string key = code + ' ' + std::to_string(x) + ' ' + std::to_string(y);
      if (tables.Row("DataHero_TargetRange", key).IsNone())
        Fault("DataHero_SkillBase", skill, "DataHero_TargetRange has no row " + key);
    };
    const int distance = skill["distance"].Int(), type = skill["distance_type"].Int();
    const auto needAround = [&](const std::string& code) {
      for (int x = -distance - 1; x <= distance + 1; ++x)
        for (int y = -distance; y <= distance; ++y)
          if (const int steps = StepsTo({x, y}); type == 1 ? steps > 0 && steps <= distance : steps == distance)
            need(code, x, y);
    };
    const std::string code = std::to_string(skill["range_code"].Int());
    if (skill["range_type"].Int() == 1)
      needAround(code);
    else
      need(code, 0, 0);
    if (skill["pos_function"].Int() == static_cast<int>(SkillPosType::Draw))
      needAround(std::to_string(skill["pos_function_distance"].Int()));
    if (type == static_cast<int>(SkillDistance_Type::All_OtherTeam_Target) && distance < 1)
      Fault("DataHero_SkillBase", skill, "automatic play needs a distance from which it uses the skill");
  }
}

/// A chance counts only under a condition, and most effects do nothing without a strength.
void EffectsOfSkillsDoSomething(PackedTables& tables) {
  for (const Json& skill : tables.Rows("DataHero_SkillBase")) {
    for (int n = 1; n <= 4; ++n) {
      const std::string act = "sub_act" + std::to_string(n) + "_", effect = skill[act + "system_efx"].Text();
      if (effect.empty()) continue;
      const int chance = skill[act + "prob"].Int(), condition = skill[act + "condition_id"].Int();
      if (condition == 0 && chance != 0 && chance != 100)
        Fault("DataHero_SkillBase", skill, act + "prob counts only with a condition (1: it alone decides)");
      if (condition != 0 && chance == 0) Fault("DataHero_SkillBase", skill, effect + " has no chance");
      if (skill[act + "target_number"].Int() < 1) Fault("DataHero_SkillBase", skill, effect + " is given to nobody");
      if (skill[act + "system_efx_param1"].Int() == 0 && effect != "State_provoke" && effect != "State_dmg_share")
        Fault("DataHero_SkillBase", skill, effect + " has no strength");
    }
  }
}

void AreasHaveTheirStages(PackedTables& tables) {
  for (const Json& area : tables.Rows("DataStage_AreaBase"))
    for (int i = 0; i < area["start_stage_vol"].Int(); ++i) {
      const std::string stage = std::to_string(area["start_stage"].Int() + i);
      if (tables.Row("DataStage_StageBase", stage)["area"].Text() != PackedTables::KeyOf("DataStage_AreaBase", area))
        Fault("DataStage_AreaBase", area, "stage " + stage + " is missing or in another area");
    }
}

/// Every cell of the rectangle is told, and there is a place for everybody.
void CheckMap(PackedTables& tables, const Json& stage, const Json& round) {
  const std::string name = Format("MapItemData_{0:D4}", round["map_id"].Int());
  if (!tables.Has(name)) return Fault("DataStage_Roundgroup", round, "there is no map " + name);
  int width = 0, height = 0;
  std::set<std::string> places;
  for (const Json& cell : tables.Rows(name)) {
    width = std::max(width, cell["posx"].Int() + 1);
    height = std::max(height, cell["posy"].Int() + 1);
    if (cell["tiletype"].Int() == 1) places.insert(cell["objecttype"].Text() + cell["objecttype_param"].Text());
  }
  EXPECT_EQ(tables.Rows(name).size(), static_cast<std::size_t>(width * height)) << name;
  const auto need = [&](const std::string& place) {
    if (!places.contains(place)) Fault("DataStage_Roundgroup", round, name + " has no place " + place);
  };
  for (int i = 1; i <= stage["deck_slotcount"].Int(); ++i) need("player" + std::to_string(i));
  const Json& monsters = tables.Row("DataStage_StageMonsterGroupBase", round["monstergroup_id"].Text());
  std::set<std::string> taken;
  for (int i = 1; i <= 6; ++i) {
    const std::string slot = "mon_0" + std::to_string(i) + '_', place = monsters[slot + "respawn_pos"].Text();
    if (monsters[slot + "id"].Int() == 0) continue;
    need("enemy" + place);
    if (!taken.insert(place).second) Fault("DataStage_StageMonsterGroupBase", monsters, "two stand at " + place);
  }
}

void StagesHaveTheirRounds(PackedTables& tables) {
  for (const Json& stage : tables.Rows("DataStage_StageBase")) {
    if (stage["roundgroup_vol"].Int() < 1) Fault("DataStage_StageBase", stage, "has no rounds");
    for (int i = 1; i <= stage["roundgroup_vol"].Int(); ++i) {
      const std::string key = stage["roundgroup_id"].Text() + ' ' + std::to_string(i);
      const Json& round = tables.Row("DataStage_Roundgroup", key);
      if (round.IsNone())
        Fault("DataStage_StageBase", stage, "DataStage_Roundgroup has no row " + key);
      else
        CheckMap(tables, stage, round);
    }
  }
}

void HeroesHaveASkill(PackedTables& tables) {
  for (const Json& hero : tables.Rows("DataHero_HeroBase"))
    if (hero["skill1"].Int() == 0) Fault("DataHero_HeroBase", hero, "has no skill");
}

/// Rows 1 to 200, which is how the battles count.
void DiceAreComplete(PackedTables& tables) {
  for (int i = 1; i <= 200; ++i) EXPECT_FALSE(tables.Row("DataMain_RT", std::to_string(i)).IsNone()) << i;
}

const Rule rules[] = {
    Names("DataHero_HeroBase", "name story", "text"),
    Names("DataHero_HeroBase", "heroIcon Heroillust", "sprite"),
    Names("DataHero_HeroBase", "dead_sound", "sound"),
    Names("DataHero_HeroBase", "skill#", "DataHero_SkillBase"),
    Names("DataHero_HeroBase", "stargrade", "DataMain_Grade"),
    Names("DataHero_HeroBase", "phase_index", "DataHero_Phase"),
    Names("DataHero_HeroBase", "awaken_id", "DataMain_Awaken"),
    HeroesHaveASkill,
    Names("DataHero_SkillBase", "skillname skilldesc skill_cutscene_text skill_lv_up_spec_text", "text"),
    Names("DataHero_SkillBase", "icon", "sprite"),
    Names("DataHero_SkillBase", "cutscene_sound", "sound"),
    Names("DataHero_SkillBase", "nextskill", "DataHero_SkillBase"),
    Names("DataHero_SkillBase", "VFXID", "DataVFX_VFX"),
    Names("DataHero_SkillBase", "sub_act#_system_efx pre_act#_system_efx", "DataMain_SystemEffect"),
    PatternsCoverTheirDistance,
    EffectsOfSkillsDoSomething,
    Names("DataMain_SystemEffect", "buff_efx_desc buff_efx_desc_ingame", "text"),
    Names("DataMain_SystemEffect", "buff_efx_image", "sprite"),
    Names("DataVFX_VFX", "VFX_my_sound VFX_my_sound_cast VFX_tg_sound VFX_my_voice VFX_my_voice_jp", "sound"),
    Names("DataVoice_HeroVoice", "id", "DataHero_HeroBase"),
    Names("DataVoice_StringBasedVoice", "StringKey", "text"),
    DiceAreComplete,
    Names("DataStage_StageBase", "stagename help_msg_text help_msg_text2", "text"),
    Names("DataStage_StageBase", "prev_stage next_stage", "DataStage_StageBase"),
    Names("DataStage_StageBase", "area next_area", "DataStage_AreaBase"),
    Names("DataStage_StageBase", "first_reward_id", "DataItem_Item"),
    Names("DataStage_StageBase", "story_in story_out", "DataMain_Story"),
    StagesHaveTheirRounds,
    Names("DataStage_Roundgroup", "monstergroup_id", "DataStage_StageMonsterGroupBase"),
    Names("DataStage_Roundgroup", "map_theme", "DataTheme_MapTheme"),
    Names("DataStage_Roundgroup", "map_id", "DataStage_Mapcamera"),
    Names("DataStage_Roundgroup", "soundbgm", "sound"),
    Names("DataStage_StageMonsterGroupBase", "mon_##_id", "DataHero_HeroBase"),
    Names("DataStage_StageCorrectionBase", "Index", "DataStage_StageBase"),
    Names("DataStage_AreaBase", "areaname", "text"),
    Names("DataStage_AreaBase", "area_bg_img_prefab", "sprite"),
    Names("DataStage_AreaBase", "prev_stage", "DataStage_StageBase"),
    AreasHaveTheirStages,
    Names("DataStage_Difficulty", "difficulty_name difficulty_desc", "text"),
};
}  // namespace

TEST(Content, LeadsNowhereIntoTheVoid) {
  Harness app;
  std::vector<Ref<Bundle>> bundles;
  std::error_code none;
  for (const auto& file : std::filesystem::directory_iterator(BUILD_FOLDER "/content/bundles", none))
    bundles.push_back(Bundle::Open(file.path(), file.path().filename()));
  PackedTables tables;
  for (const Rule& rule : rules) rule(tables);
}
