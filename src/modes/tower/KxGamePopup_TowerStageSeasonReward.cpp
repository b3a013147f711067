/*
 * Fills the popup once from its payload and hands control back through a callback. OnSet reads the
 * result and the callback, DrawItem turns the result into images, texts and two item cards, and
 * OnButtonClose runs the callback before the popup goes. The back key takes the same way out, so
 * closeGuard_ covers both.
 */
#include "modes/tower/KxGamePopup_TowerStageSeasonReward.h"

#include <algorithm>
#include <utility>

#include "cards/item/SlotItemCard.h"
#include "cards/stage/StageMessage.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_Tower_Rank.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "modes/common/ModeScreens.h"
#include "net/records/Inventory.h"
#include "ui/UiSetters.h"
#include "ui/stack/PayloadReader.h"

REGISTER_COMPONENT(KxGamePopup_TowerStageSeasonReward);

void KxGamePopup_TowerStageSeasonReward::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_GradeImg, m_GradeRomanImg, m_RankingText, m_RankingClearFloorText, m_RankingRatioText, m_SlotItemCard1,
         m_SlotItemCard2);
  CALLS(f, OnButtonClose);
}

void KxGamePopup_TowerStageSeasonReward::OnSet(const Value& data) {
  RvController::OnSet(data);
  closeGuard_.Begin();
  Ptr<TowerSeasonRewardShowData> result;
  // Emptied before reading, so that the callback of an earlier payload can't stay behind when the
  // reader sets none.
  m_CallbackHandler = {};
  PayloadReader(this, data)(result)(m_CallbackHandler);
  if (result) DrawItem(*result);
}

void KxGamePopup_TowerStageSeasonReward::DrawItem(const TowerSeasonRewardShowData& result) {
  // Without a grade for this ratio both images stay as they were; the texts and rewards are drawn
  // all the same.
  if (const auto grade = DataStage_Tower_Rank::Instance()->GetRankRatio(result.nRatio)) {
    UtilFunction::SetUI_ImageSizeEnabled(m_GradeImg, ResManager::GetResSprite(grade->excelData.rank_image));
    UtilFunction::SetUI_ImageSizeEnabled(m_GradeRomanImg, ResManager::GetResSprite(grade->excelData.rank_image_roman));
  }
  UtilFunction::SetUI_Text(m_RankingText, ResManagerMessage::GetMsg(StageMessage::rank, result.nRank));
  UtilFunction::SetUI_Text(m_RankingClearFloorText,
                           ResManagerMessage::GetMsg(StageMessage::floorReached, result.nFloor));
  // nRatio is divided by ten and never told as less than 1: 37 gives 3.7, while 4 would give 0.4
  // and is shown as 1.
  UtilFunction::SetUI_Text(
      m_RankingRatioText,
      ResManagerMessage::GetMsg(StageMessage::amongBest, std::max(static_cast<float>(result.nRatio) / 10, 1.0f)));
  const auto show = [](SlotItemCard* card, const Ptr<InventoryData>& reward) {
    ModeScreens::ShowItem(card, reward ? reward->ItemID : 0, reward ? reward->Amount : 0);
  };
  show(m_SlotItemCard1, result.sInventoryData1);
  show(m_SlotItemCard2, result.sInventoryData2);
}

void KxGamePopup_TowerStageSeasonReward::OnButtonClose() {
  if (!closeGuard_.Allows()) return;
  // The member is emptied before the call, so a callback that leads back here can't run itself a
  // second time.
  std::exchange(m_CallbackHandler, {})();
  CloseThis();
}
