#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Thing.h"
#include "engine/objects/Component.h"

class Image;
class Text;

/// A grade of the arena with its steps, as a column that is the higher the better the grade is.
class SlotArenaRankRewardCard : public Component {
 public:
  /// `nRankGradeIndex`: the step to be marked, if it is one of these.
  void SetCardData(std::int32_t originKey, std::int32_t nRankGradeIndex);
  void Describe(Fields& f) override;

 private:
  Ref<Image> ArenaRank_OriginImage;
  Ref<Text> ArenaRank_OriginText, ArenaRank_PointText;
  Ref<Object> ArenaRank_OriginInfoPanel, ArenaRank_AssignText, ArenaRank_AssignPanel, ArenaRank_AssignBg,
      ArenaRank_AssignSelect;
  std::vector<Ref<Object>> listImagePos;
};
