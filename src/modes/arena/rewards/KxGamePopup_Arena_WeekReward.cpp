/*
 * Shows the grade and the two rewards of last week, and calls back when the player closes it.
 * OnSet keeps the callback from the payload and fills the cards. The button and the back key both
 * end in OnButtonClose, so the callback runs either way.
 */
#include "modes/arena/rewards/KxGamePopup_Arena_WeekReward.h"

#include "cards/item/SlotItemCard.h"
#include "data/resources/ResManager.h"
#include "data/stage/DataStage_Arena_Rank_Reward.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "modes/common/ModeScreens.h"
#include "modes/versus/Showing.h"
#include "net/records/Inventory.h"
#include "ui/UiSetters.h"

using UtilFunction::SetUI_ImageEnabled, UtilFunction::SetUI_Text;

REGISTER_COMPONENT(KxGamePopup_Arena_WeekReward);

void KxGamePopup_Arena_WeekReward::Describe(Fields& f) {
  HeldPopup::Describe(f);
  FIELDS(f, m_GradeImg, m_GradeName, m_SlotItemCard1, m_SlotItemCard2);
}

void KxGamePopup_Arena_WeekReward::OnButtonClose() {
  // If the close isn't granted, the callback must not run either.
  if (!TakeClose()) return;
  m_CallbackHandler();
  CloseThis();
}

void KxGamePopup_Arena_WeekReward::OnKeyBack() {
  if (!CheckSceneWaitKey()) OnButtonClose();
}

void KxGamePopup_Arena_WeekReward::OnSet(const Value& data) {
  HeldPopup::OnSet(data);
  // Stored before the reward is checked, so closing still calls back when the payload holds no
  // reward.
  m_CallbackHandler = Versus::Arguments(data, 2)[1];
  const auto reward = Versus::RecordOf<PopupShowData>(this, data);
  if (!reward) return;
  if (const auto grade =
          DataStage_Arena_Rank_Reward::Instance()->GetRankPoint(reward->nArenaPoint, reward->nMatserGradeRatio)) {
    SetUI_ImageEnabled(m_GradeImg, ResManager::GetResSprite(grade->excelData.rank_image_large));
    SetUI_Text(m_GradeName, grade->excelData.rank_text);
  }
  ShowReward(m_SlotItemCard1, reward->sInventoryData1);
  ShowReward(m_SlotItemCard2, reward->sInventoryData2);
  Sound::Play("ARENA_reward");
}

// A missing item is passed on as id 0 with amount 0, so the second card needs no case of its own.
void KxGamePopup_Arena_WeekReward::ShowReward(SlotItemCard* card, const Ptr<InventoryData>& item) {
  ModeScreens::ShowItem(card, item ? item->ItemID : 0, item ? item->Amount : 0);
}
