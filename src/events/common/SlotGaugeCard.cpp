/*
 * Fills a milestone card purely from the values its owner passes in: item, amount, status, line
 * and count text. It looks up no quest and keeps no status, so the owner must call SetCardData
 * again after a change.
 */
#include "events/common/SlotGaugeCard.h"

#include "cards/item/SlotItemCard.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "events/common/PageParts.h"
#include "ui/UiSetters.h"

using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text, UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(SlotGaugeCard);

void SlotGaugeCard::CardRow::Describe(Fields& f) { FIELDS(f, slotItemCard, AmountText, CountText, Complete, Line); }
void SlotGaugeCard::Describe(Fields& f) { FIELDS(f, m_CardRow); }

void SlotGaugeCard::SetCardData(std::int32_t nItemID, std::int32_t nItemCnt, _tagQUESTSTATUS eStatus, bool isDrawLine,
                                const std::string& sCountText) {
  constexpr Color reached{1, 230 / 255.f, 130 / 255.f, 1};
  // For an unknown item the amount isn't written either, so it can't stand beside the wrong
  // picture.
  if (PageParts::ShowItem(m_CardRow.slotItemCard, nItemID)) SetUI_TextNumber(m_CardRow.AmountText, nItemCnt);
  // An empty text means that the layout's own stays.
  if (!sCountText.empty()) SetUI_Text(m_CardRow.CountText, sCountText);
  SetUI_ActiveSelf(m_CardRow.Line, isDrawLine);
  SetUI_ActiveSelf(m_CardRow.Complete, eStatus == _tagQUESTSTATUS::FINISH);
  if (eStatus == _tagQUESTSTATUS::FINISH) m_CardRow.CountText->SetColor(reached);
}
