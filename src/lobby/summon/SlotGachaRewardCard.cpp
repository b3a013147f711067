/*
 * Shows one step of an achievement: the count it requires, whether it is complete, and the item it
 * gives. The caller decides on completion; the rest comes from the achievement and item tables.
 */
#include "lobby/summon/SlotGachaRewardCard.h"

#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "data/item/DataItem_Item.h"
#include "data/quest/DataQuest_Achievement.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(SlotGachaRewardCard);

using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_Text;
using UtilFunction::SetUI_TextNumber;

void SlotGachaRewardCard::SetCardData(std::int32_t questIndex, bool isComplete) {
  const auto step = DataQuest_Achievement::Instance()->GetResource(questIndex);
  // An unknown step hides the whole panel, and a later call with a known one brings it back.
  SetUI_ActiveSelf(m_Panel, step != nullptr);
  if (!step) return;
  SetUI_TextNumber(m_CardRow.CountText, step->excelData.require);
  SetUI_ActiveSelf(m_CardRow.CompletePanel, isComplete);
  const auto gift = DataItem_Item::Instance()->GetResource(step->excelData.rewarditem);
  // Count and completion mark are already written here, so a step whose item is unknown still
  // shows them, while icon, name and description keep their former content.
  if (!gift) return;
  m_CardRow.ItemIcon->SetCardData(Make<ItemShowData>(step->excelData.rewarditem, step->excelData.count), false);
  SetUI_Text(m_CardRow.ItemNameText, gift->excelData.name);
  SetUI_Text(m_CardRow.ItemDescText, gift->excelData.desc);
}

void SlotGachaRewardCard::GachaRewardCardRow::Describe(Fields& f) {
  FIELDS(f, ItemIcon, CountText, CompletePanel);
  OPTIONAL_FIELDS(f, ItemNameText, ItemDescText);
}

void SlotGachaRewardCard::Describe(Fields& f) { FIELDS(f, m_Panel, m_CardRow); }
