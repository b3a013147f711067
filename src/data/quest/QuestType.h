#pragma once

#include <cstdint>

/// Which page a quest belongs to, and where its progress is kept.
enum class _tagQUESTTYPE : std::int32_t {
  NONE = -1,
  DAILY_QUEST = 0,
  PLAYER_LEVEL = 1,
  TOTAL_LOGIN = 2,
  GUIDE_QUEST_1 = 4,  // the main quest
  GUIDE_QUEST_2 = 5,
  GUIDE_QUEST_3 = 6,
  GUIDE_QUEST_4 = 7,
  GUIDE_QUEST_5 = 8,
  GUIDE_QUEST_6 = 9,
  ONCE_QUEST = 10,
  GUILD_QUEST = 20,
  GUILDDUNGEON_QUEST = 21,
  GUIDE_QUEST_7 = 40,
  TOWER_HARD_QUEST = 41,
  CHALLENGE_MISSION = 50,
  STAGE_QUEST = 80,
  GACHA_QUEST = 90
};
constexpr bool IsGuideQuest(_tagQUESTTYPE type) {
  using enum _tagQUESTTYPE;
  return (type >= GUIDE_QUEST_1 && type <= GUIDE_QUEST_6) || type == GUIDE_QUEST_7;
}
