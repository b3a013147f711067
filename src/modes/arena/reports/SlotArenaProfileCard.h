/*
 * Pairs the plain figures of one week with the card that displays them; the caller fills an
 * ArenaShowData and passes it to SetCardData.
 */
#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Thing.h"
#include "engine/objects/Component.h"

class Image;
class Text;

/// How the player has done in one week.
class SlotArenaProfileCard : public Component {
 public:
  // The values also serve as indexes into the profile popup's list of cards, so their order
  // matters.
  enum ProfileType : std::int32_t { Best, LastWeek, ThisWeek };
  struct ArenaShowData {
    ProfileType profileType = Best;
    std::int32_t arenaPoint = 0, ranking = 0, attackSuccess = 0, attackFail = 0, defenseSuccess = 0, defenseFail = 0;
    std::int32_t masterGradeRatio = 0;  // thousandths
  };

  void SetCardData(const ArenaShowData& week);
  void Describe(Fields& f) override;

 private:
  static std::string RateText(std::int32_t message, std::int64_t wins, std::int64_t losses);

  Ref<Object> bestPanel, bgImageWeek;
  Ref<Image> rank_gradeImage, rank_gradeRoman;
  Ref<Text> profileRecodeText, rank_gradeText, pointText, rankingText, attackText, defenseText, rank_Ratio;
};
