/*
 * Shows one turn of a prize box and sends the requests to draw from it or to move on. Draw reads
 * the turn and the tickets from the session data, lets DrawPrizes fill the rows and add them up,
 * and derives the texts, the button states and m_nRemainGachaCount from that sum. The two draw
 * buttons send by that stored count, so they act on what was last drawn. DrawManyButton comes from
 * a subclass and runs after the count is set.
 */
#include "events/games/PrizeBoxPage.h"

#include <algorithm>
#include <array>
#include <utility>

#include "cards/item/SlotItemCard.h"
#include "data/item/DataItem_event_gacha.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "events/common/PageParts.h"
#include "net/records/Inventory.h"
#include "net/records/MiniGames.h"
#include "net/records/ServerEvents.h"
#include "net/requests/events/EventReward.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Confirm.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ButtonInteractable, UtilFunction::SetUI_ButtonText, UtilFunction::SetUI_Text,
    UtilFunction::SetUI_TextNumber;

namespace {
constexpr std::int32_t mainPrizes = 2, prizesLeft = 21079, askNextTurn = 21083;

// The turn must be at least 1, since turn 1 reads index 0; Draw clamps it before it gets here.
// Turns beyond countedTurns have no list, so their prizes count as not drawn.
std::int32_t TimesDrawn(std::int32_t turn, std::int32_t slot) {
  const EventGachaData& machine = *UserData::sEventGachaData;
  const std::array turns = {machine.dGetItemDatas1, machine.dGetItemDatas2, machine.dGetItemDatas3,
                            machine.dGetItemDatas4, machine.dGetItemDatas5};
  const Ptr<ValueData> drawn =
      turn <= PrizeBoxPage::countedTurns ? turns[static_cast<std::size_t>(turn - 1)]->GetData(slot) : nullptr;
  return drawn ? drawn->nValueNum : 0;
}
}  // namespace

void PrizeBoxPage::PrizeRow::Describe(Fields& f) { FIELDS(f, Card, CountText); }

void PrizeBoxPage::Describe(Fields& f) {
  EventPage::Describe(f);
  FIELDS(f, m_FlowText, m_TicketAmountText, m_TotalRewardText, m_lPrizes, m_GachaButton1, m_GachaButton10,
         m_NextButton);
  CALLS(f, OnButtonGacha1, OnButtonGacha10, OnButtonNextFlow);
}

// Slots count from 1, in the order of the rows. A row whose prize is missing or can't be shown is
// skipped: it keeps its old text and adds nothing to the sums. With an amount of 5 and 2 drawn,
// the row reads 3/5.
PrizeBoxPage::Box PrizeBoxPage::DrawPrizes(std::int32_t turn) {
  Box box;
  for (std::int32_t slot = 0; const PrizeRow& row : m_lPrizes) {
    const auto prize = DataItem_event_gacha::Instance()->GetResource(turn, ++slot);
    if (!prize || !PageParts::ShowItem(row.Card, prize->excelData.reward_itemidx, prize->excelData.reward_count))
      continue;
    const std::int32_t amount = prize->excelData.reward_amount, drawn = TimesDrawn(turn, slot);
    SetUI_Text(row.CountText, Format("<color=#ffe682>{0}</color>/{1}", amount - drawn, amount));
    box.total += amount;
    box.taken += drawn;
    // Only slots 1 and 2 count here. The test for drawn > 0 keeps a prize with an amount of 0 from
    // passing as gone.
    box.mainPrizesGone += slot <= mainPrizes && drawn > 0 && drawn >= amount;
  }
  return box;
}

void PrizeBoxPage::Draw() {
  const std::int32_t flow = UserData::sEventGachaData->nFlow;
  const Ptr<GMEventData> event = UserData::lGMEventDatas->GetData(m_GMEventType);
  const std::int32_t tickets = event ? InventoryDatas::GetAmountByItemID(event->nValue3) : 0;
  // The outer max wins, so a flow of 0, or a table without turns, still gives turn 1. The flow
  // text below shows the number unclamped.
  const Box box = DrawPrizes(std::max(std::min(flow, DataItem_event_gacha::Instance()->GetLastTurnIndex()), 1));
  SetUI_Text(m_FlowText, ResManagerMessage::GetMsg(turnNumber, flow));
  SetUI_TextNumber(m_TicketAmountText, tickets);
  SetUI_Text(m_TotalRewardText, ResManagerMessage::GetMsg(prizesLeft, box.total - box.taken, box.total));
  // With 30 prizes left and 7 tickets this is 7; with 3 left and 12 tickets it is 3; it never
  // exceeds mostDraws.
  m_nRemainGachaCount = std::min({box.total - box.taken, tickets, mostDraws});
  SetUI_ButtonInteractable(m_GachaButton1, m_nRemainGachaCount > 0);
  SetUI_ButtonText(m_GachaButton1, ResManagerMessage::GetMsg(drawTimes, 1));
  DrawManyButton();
  // A box in which no prize could be shown is 0 of 0 and so empty too; the test for a total above
  // 0 further down keeps it from asking for the next turn.
  const bool isEmpty = box.taken >= box.total;
  // Before turn 5 both main prizes must be gone to move on; from turn 5 the whole box must be.
  SetUI_ButtonInteractable(m_NextButton, flow < countedTurns ? box.mainPrizesGone == mainPrizes : isEmpty);
  if (!isEmpty) movedOnFrom_ = 0;
  // Once for each turn: a server that stays where it is would else be asked without end.
  if (isEmpty && box.total > 0 && flow > 0 && std::exchange(movedOnFrom_, flow) != flow)
    Net::SendPacket_EventGachaNext(m_GMEventType);
}

void PrizeBoxPage::OnButtonGacha1() {
  if (m_nRemainGachaCount > 0) Net::SendPacket_EventGacha(1, m_GMEventType);
}
// Sends the whole remaining count, not a fixed ten. A single draw is left to the other button.
void PrizeBoxPage::OnButtonGacha10() {
  if (m_nRemainGachaCount > 1) Net::SendPacket_EventGacha(m_nRemainGachaCount, m_GMEventType);
}
// The event type is copied into the callback, which therefore doesn't need the page when the
// player confirms.
void PrizeBoxPage::OnButtonNextFlow() {
  Dialogs::Confirm(ResManagerMessage::GetMsg(askNextTurn),
                   [event = m_GMEventType] { Net::SendPacket_EventGachaNext(event); });
}
