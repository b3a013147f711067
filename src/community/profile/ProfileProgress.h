#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/objects/Component.h"

class Image;
class Slider;
class Text;
struct StageClearAreaProgressDatas;

/// How far a player has come in the story and in the dungeons of the days.
class ProfileProgress : public Component {
 public:
  static constexpr std::int32_t firstDayDungeon = 40001, dayDungeons = 6;

  void Show(std::int32_t storyStars, const StageClearAreaProgressDatas& progress);
  /// The line beside it. Guild 0: none.
  static void ShowGuild(Text* name, Image* emblem, std::int32_t guildSN, const std::string& guildName,
                        std::int32_t emblemType);
  void Describe(Fields& f) override;

 private:
  Ref<Text> m_ExploreTotalStarText, m_ExploreRateValueText;
  Ref<Slider> m_ExploreRateValueSlider;
  std::vector<Ref<Text>> m_ExploreValueText, m_DayDungeonNameText, m_DayDungeonValueText;
};
