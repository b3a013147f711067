#include "battle/view/hud/tips/SlotIngameTipCard.h"

#include "data/quest/DataQuest_HelpBE.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(SlotIngameTipCard);

void SlotIngameTipCard::SlotCardRow::Describe(Fields& f) { FIELDS(f, TitleText); }

void SlotIngameTipCard::Describe(Fields& f) {
  FIELDS(f, slotCard);
  CALLS(f, OnClickSlotCard);
}

void SlotIngameTipCard::SetCardData(const Ptr<SlotShowData>& data) {
  slotShowData = data;
  UpdateTipData();
}

void SlotIngameTipCard::UpdateTipData() {
  if (const auto row = slotShowData ? DataQuest_HelpBE::Instance()->GetResource(slotShowData->nTipIndex) : nullptr)
    UtilFunction::SetUI_Text(slotCard.TitleText, row->excelData.Help_start_title);
}

void SlotIngameTipCard::OnClickSlotCard() {
  if (slotShowData && slotShowData->slotClickHandler) slotShowData->slotClickHandler(*slotShowData);
}

void SlotIngameTipCard::OnFrame() {
  IsUpdateSlot |= slotShowData && slotShowData->isUpdateSlot;
  if (IsUpdateSlot) UpdateTipData();
}
