/*
 * Lays out one column of the grade ladder from the rows that the reward table keeps under
 * originKey. SetCardData first sizes the column by the key, then looks for the step to be marked
 * among the rows. The first row supplies the picture, the name and the requirement, and the dots
 * at the end show how many steps there are. The index found by the search decides which of the
 * marking parts are visible and where the marker goes.
 */
#include "modes/arena/ranks/SlotArenaRankRewardCard.h"

#include <algorithm>

#include "cards/stage/StageMessage.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_Arena_Rank_Reward.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ImageEnabled, UtilFunction::SetUI_Text;

REGISTER_COMPONENT(SlotArenaRankRewardCard);

void SlotArenaRankRewardCard::Describe(Fields& f) {
  FIELDS(f, ArenaRank_OriginImage, ArenaRank_OriginText, ArenaRank_PointText, ArenaRank_OriginInfoPanel,
         ArenaRank_AssignText, ArenaRank_AssignPanel, ArenaRank_AssignBg, ArenaRank_AssignSelect, listImagePos);
}

void SlotArenaRankRewardCard::SetCardData(std::int32_t originKey, std::int32_t nRankGradeIndex) {
  constexpr std::int32_t lowest = 100, rise = 25, perGrade = 100, perPercent = 10;
  constexpr float dotSpacing = 28;
  // Key 301 gives 3, so the height is 100 + 25 * 2 = 150. The clamp keeps it between 100 and 200
  // for other keys.
  ArenaRank_OriginInfoPanel->SetHeight(
      static_cast<float>(lowest + rise * (std::clamp(originKey / perGrade, 1, 5) - 1)));
  const auto& steps = DataStage_Arena_Rank_Reward::Instance()->GetMultiKeyEnumerator(originKey);
  // Stays -1 if the step belongs to another grade; the marking parts below are then hidden.
  std::int32_t marked = -1;
  for (std::int32_t i = 0; i < steps.Count(); ++i)
    if (steps.At(i).first == nRankGradeIndex) marked = i;
  if (!steps.Empty()) {
    const auto& head = steps.At(0).second->excelData;
    SetUI_ImageEnabled(ArenaRank_OriginImage, ResManager::GetResSprite(head.rank_image_large));
    SetUI_Text(ArenaRank_OriginText, head.rank_origin_text);
    std::string needs = Format("{0}+", head.rank_require_pt_min);
    // The table counts in tenths of a percent and the division drops the rest: 100 shows as 10, 15
    // as 1.
    if (head.rank_require_master_prob_max > 0)
      needs +=
          "\n" + ResManagerMessage::GetMsg(StageMessage::inTopPercent, head.rank_require_master_prob_max / perPercent);
    SetUI_Text(ArenaRank_PointText, needs);
  }
  // A grade with a single step is marked by background and text alone, as there is nothing to
  // choose between.
  const bool showsStep = marked >= 0 && steps.Count() > 1;
  SetUI_ActiveSelf(ArenaRank_AssignBg, marked >= 0);
  SetUI_ActiveSelf(ArenaRank_AssignText, marked >= 0);
  SetUI_ActiveSelf(ArenaRank_AssignPanel, showsStep);
  SetUI_ActiveSelf(ArenaRank_AssignSelect, showsStep && marked < std::ssize(listImagePos));
  for (std::int32_t i = 0; i < std::ssize(listImagePos); ++i) {
    SetUI_ActiveSelf(listImagePos[i], i < steps.Count());
    // Centres the dots around 0: three steps lie at -28, 0 and 28, two at -14 and 14.
    listImagePos[i]->SetAnchoredPosition({dotSpacing * static_cast<float>(2 * i + 1 - steps.Count()) / 2, 0});
    // Has to follow the line above, because the marker copies the position just given to its dot.
    if (i == marked) ArenaRank_AssignSelect->SetAnchoredPosition(listImagePos[i]->AnchoredPosition());
  }
}
