/*
 * Fills one slot of a marble board from its table row: the number, the look for its type and the
 * reward. SetCardData can be called again with another slot, since it sets both the shown and the
 * hidden state of each widget; when the table has no row for the pair, the card stays as it was.
 */
#include "events/boards/SlotMarbleCard.h"

#include <string>

#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_event_Marble.h"
#include "data/resources/ResManager.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(SlotMarbleCard);

void SlotMarbleCard::Describe(Fields& f) {
  FIELDS(f, m_SlotNumberText, m_RewardItemAmount, m_RewardItemIcon, m_lSlots, m_JumpArrow, m_BackArrow);
}

void SlotMarbleCard::SetCardData(std::int32_t nSetIndex, std::int32_t nSlotNumber) {
  using namespace UtilFunction;
  using enum eMarbleSlotType;
  const auto row = DataItem_event_Marble::Instance()->GetResource(nSetIndex, nSlotNumber);
  if (!row) return;
  const stDataItem_event_Marble& slot = row->excelData;
  const auto type = eMarbleSlotType(slot.Slot_type);
  SetUI_Text(m_SlotNumberText, type == StartSlot || type == FinishSlot ? "" : std::to_string(slot.Slot_number));
  // Slot_type is the position in m_lSlots: type 2 turns on the third object and turns the others
  // off, so the list must follow the order of the types.
  for (std::int32_t look = 0; const Ref<Object>& object : m_lSlots) SetUI_ActiveSelf(object, look++ == slot.Slot_type);

  const bool pays = (type == NormalSlot || type == JumpDestSlot) && slot.Reward_item > 0;
  // An item without a row counts like a slot that pays nothing: icon and amount are both hidden.
  const auto item = pays ? DataItem_Item::Instance()->GetResource(slot.Reward_item) : nullptr;
  SetUI_ActiveSelf(m_RewardItemIcon, item != nullptr);
  SetUI_ActiveSelf(m_RewardItemAmount, item != nullptr);
  if (!item) return;
  SetUI_ImageEnabled(m_RewardItemIcon, ResManager::GetResSprite(item->excelData.icon));
  SetUI_TextNumber(m_RewardItemAmount, slot.Reward_amount);
}

void SlotMarbleCard::SetJumpArrowAngle(float nAngle) {
  for (Object* arrow : {m_JumpArrow.Get(), m_BackArrow.Get()}) arrow->SetLocalAngles({0, 0, nAngle});
}
