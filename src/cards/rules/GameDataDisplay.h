#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Value.h"

class Image;
class Object;
class Text;
struct DataStage_Arena_Rank_RewardRow;

/// Game data as pictures and texts.
namespace UtilFunction {
/// How much an effect gives: "+12", "+12%", or its own message.
std::string GameSystemEffectText(const std::string& systemEffect, std::int32_t nValue);
/// Shows the arena grade for points and, among the best, the share of players who are as good; 0 points: the player's
/// own. The widgets may be missing. The grade, or none.
Ptr<const DataStage_Arena_Rank_RewardRow> DrawArenaRankImageSmall(std::int32_t arenaPoint,
                                                                  std::int32_t MasterGradeRatio, Image* gradeImage,
                                                                  Image* gradeRoman, Text* gradeText);

/// Fills a slot with the moving figure of a hero, else with its large picture.
void FindHeroSkelo(Object* slot, std::int32_t heroID);
void FindHeroSkelo(Object* slot, const std::string& figure, const std::string& picture);
}  // namespace UtilFunction
