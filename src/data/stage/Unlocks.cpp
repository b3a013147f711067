/*
 * Maps each unlockable part to the stage that opens it, from one of three sources: the prev_stage
 * of a mode's area row, a value in DataMain_Config, or a number fixed here. The caller compares
 * the result with the player's progress.
 */
#include "data/stage/Unlocks.h"

#include "data/general/DataMain_Config.h"
#include "data/stage/DataStage_AreaBase.h"

namespace {
// A missing area row gives 0, which callers read as open from the start.
std::int32_t BeforeMode(std::int32_t area) {
  const auto row = DataStage_AreaBase::Instance()->GetResource(area);
  return row ? row->excelData.prev_stage : 0;
}
}  // namespace

std::int32_t StageThatOpens(Unlock part) {
  switch (part) {
    using enum Unlock;
    // The argument is the area_index of the row to read, not a stage.
    case RuneDungeons: return BeforeMode(20000);
    case AwakeningDungeons: return BeforeMode(40000);
    case Tower: return BeforeMode(50000);
    case Arena: return BeforeMode(60000);
    case Summons: return DataMain_Config::GetConfigInt("c_button_lobby_summon_open");
    case Menus: return DataMain_Config::GetConfigInt("c_store_summon_open");
    case RuneEquipment: return DataMain_Config::GetConfigInt("c_button_rune_manage_open");
    case HeroBook: return DataMain_Config::GetConfigInt("c_button_hero_book_open");
    case HeroFilter: return DataMain_Config::GetConfigInt("c_button_hero_filter_open");
    case RepeatedBattles: return DataMain_Config::GetConfigInt("c_button_repeat_battle_open");
    case Guild: return DataMain_Config::GetConfigInt("c_button_lobby_guild_open");
    case BattleExit:
    case StageAgain:
    case SeasonPass:
    case HeroRunes: return 100101;
    case Leader:
    case RuneSale:
    case EventNotices:
    case AreaRewards:
    case DefeatTips: return 100102;
    case AutomaticPlay: return 100103;
    case SilverStore: return 100106;
    case SeasonPassGuildQuests: return 100301;
    case Missions: return 100306;
    case HardTowerGuide: return 100706;
  }
  // Reached only by a value outside the enum; without a default case, compilers can warn when a
  // new Unlock isn't handled.
  return 0;
}
