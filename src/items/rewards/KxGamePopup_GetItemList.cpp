/*
 * Fills a scrolling list with one card per reward. OnSet clears the old cards, then AddCard copies
 * the template for each entry, and runes the player owns get a tap handler that opens their
 * details. OnFrame holds the scroll position while the opening animation runs.
 */
#include "items/rewards/KxGamePopup_GetItemList.h"

#include <cstdint>

#include "cards/item/ItemKinds.h"
#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Value.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "items/common/Arguments.h"
#include "items/rewards/RewardParts.h"
#include "net/records/Inventory.h"
#include "ui/UiSetters.h"

using UtilFunction::AddChild;
using UtilFunction::SetUI_Text;

REGISTER_COMPONENT(KxGamePopup_GetItemList);

void KxGamePopup_GetItemList::OnSet(const Value& data) {
  constexpr std::int32_t rewardsTitle = 20671;
  RvController::OnSet(data);
  const Arguments arguments(this, data);
  SetUI_Text(m_TitleText, arguments.String(1, ResManagerMessage::GetMsg(rewardsTitle)));
  // The popup may be set again, so cards from the last payload have to go before new ones are
  // added.
  m_ListScroll->Content()->DestroyChildren();
  if (const auto rewards = arguments.Record<ListInventoryDatas>(0))
    for (const Ptr<InventoryData>& reward : rewards->Datas) AddCard(*reward);
}

void KxGamePopup_GetItemList::AddCard(const InventoryData& reward) {
  const auto shown = Make<ItemShowData>(reward.ItemID, reward.Amount);
  // Entries without base data get no card, and the rest of the list still appears.
  if (!shown->itemBaseData) return;
  shown->ISN = reward.ISN;
  // Details are opened by serial number, so a rune without one (ISN 0) gets no handler and keeps
  // the tooltip instead.
  if (shown->ISN > 0 && IsRuneItem(*shown)) shown->slotClickHandler = OnClickRuneInfo;
  SlotItemCard* card = AddChild(m_ListScroll->Content(), m_SlotItemCard)->Get<SlotItemCard>();
  card->SetCardData(shown, false);
  card->SetTooltip(!shown->slotClickHandler);
}

void KxGamePopup_GetItemList::OnClickRuneInfo(const Ptr<ItemShowData>& rune) { OpenRewardRune(rune->ISN, true); }

void KxGamePopup_GetItemList::OnFrame() {
  // Position 1 is forced on each frame until the animation has ended; after that the player's
  // scrolling is left alone.
  if (!IsAnimEnded) m_ListScroll->SetVerticalPosition(1);
}

void KxGamePopup_GetItemList::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_TitleText, m_ListScroll, m_SlotItemCard);
  CALLS(f, OnButtonClose);
}
