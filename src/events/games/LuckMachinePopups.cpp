/*
 * Fills three popups around the prize draw: the prizes just won, the prizes of the turns, and that
 * same list with a second tab for the rules. Each is filled when OnSet receives its payload, by
 * clearing the panels and adding a card for items that the item table knows. The third popup
 * extends the second: its OnSet lets the base draw the list, then takes the number of the rules
 * message and opens the first tab.
 */
#include <algorithm>
#include <vector>

#include "cards/item/SlotItemCard.h"
#include "core/log/Log.h"
#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_event_gacha.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "events/common/PageParts.h"
#include "events/games/PrizeBoxPage.h"
#include "net/records/Inventory.h"
#include "net/records/MiniGames.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/stack/RvController.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

namespace {
/// False, and no card: there is no such item.
bool AddPrizeCard(Object* panel, const Object* layout, std::int32_t itemID, std::int32_t amount) {
  // The lookup comes first, so an unknown item stops the expression before a card object is added
  // to the panel.
  return DataItem_Item::Instance()->GetResource(itemID) &&
         PageParts::ShowItem(UtilFunction::AddChildPlaced(panel, layout)->Find<SlotItemCard>(), itemID, amount);
}
}  // namespace

/// What a draw has won, in one row or two. Payload: ListInventoryDatas.
class KxGamePopup_LuckMachineResult : public RvController {
 public:
  void OnSet(const Value& data) override {
    RvController::OnSet(data);
    const Ptr<ListInventoryDatas> won = data.As<ListInventoryDatas>();
    // A null payload counts as an empty list, which clears and hides both rows instead of leaving
    // earlier prizes on show.
    DrawContent(won ? *won : ListInventoryDatas());
  }
  void Describe(Fields& f) override {
    RvController::Describe(f);
    FIELDS(f, m_lRewardItemPanel, m_SlotItemCard);
    CALLS(f, OnButtonClose);
  }

 private:
  void DrawContent(const ListInventoryDatas& won) {
    constexpr std::size_t longestRow = 5;
    // Up to 5 prizes stay in one row. More are split in half, with an odd one going to the second
    // row: 7 become 3 and 4, 10 become 5 and 5.
    const std::size_t count = won.Datas.size(), inFirstRow = count > longestRow ? count / 2 : count;
    for (Object* row : m_lRewardItemPanel) row->DestroyChildren();
    // The panel list must hold at least two rows.
    SetUI_ActiveSelf(m_lRewardItemPanel[0], count > 0);
    SetUI_ActiveSelf(m_lRewardItemPanel[1], count > longestRow);
    // Only cards really added are counted, as true adds 1 and false adds 0. An unknown item
    // therefore leaves no gap, and the next card takes its place.
    for (std::size_t placed = 0; const Ptr<InventoryData>& item : won.Datas)
      placed +=
          AddPrizeCard(m_lRewardItemPanel[placed < inFirstRow ? 0 : 1], m_SlotItemCard, item->ItemID, item->Amount);
  }
  void OnButtonClose() { CloseThis(); }

  std::vector<Ref<Object>> m_lRewardItemPanel;
  Ref<Object> m_SlotItemCard;
};
REGISTER_COMPONENT(KxGamePopup_LuckMachineResult);

/// The prizes of all turns, with the current one lit.
class KxGamePopup_LuckMachineReward : public RvController {
 public:
  struct TurnRow {
    Ref<Object> RewardItemPanel, LightImage;
    Ref<Text> FlowText;
    void Describe(Fields& f) { FIELDS(f, RewardItemPanel, LightImage, FlowText); }
  };
  void OnSet(const Value& data) override {
    RvController::OnSet(data);
    DrawContent();
  }
  void OnFrame() override {
    // Holds the list at its top while the window opens; afterwards the player can scroll.
    if (!IsAnimEnded) m_ScrollRect->SetVerticalPosition(1);
  }
  void Describe(Fields& f) override {
    RvController::Describe(f);
    FIELDS(f, m_ScrollRect, m_lTurns, m_SlotItemCard);
    CALLS(f, OnButtonClose);
  }

 private:
  void DrawContent() {
    // A flow past the last turn is held at the last one: with 5 turns and a flow of 6, row 5 is
    // lit.
    const std::int32_t current =
        std::min(UserData::sEventGachaData->nFlow, DataItem_event_gacha::Instance()->GetLastTurnIndex());
    for (std::int32_t turn = 0; const TurnRow& row : m_lTurns) {
      // Turns count from 1, so the first row stands for turn 1. The prizes are drawn before the
      // text because the text shows the stock they add up to.
      const std::int32_t stock = DrawPrizes(row.RewardItemPanel, ++turn);
      SetUI_Text(row.FlowText, Format("{0} ({1})", ResManagerMessage::GetMsg(PrizeBoxPage::turnNumber, turn), stock));
      SetUI_ActiveSelf(row.LightImage, turn == current);
    }
  }
  /// The result: how many prizes the turn holds.
  std::int32_t DrawPrizes(Object* panel, std::int32_t turn) {
    constexpr std::int32_t slots = 6;
    panel->DestroyChildren();
    std::int32_t stock = 0;
    for (std::int32_t slot = 1; slot <= slots; ++slot) {
      const auto prize = DataItem_event_gacha::Instance()->GetResource(turn, slot);
      // reward_count is the amount on the card, reward_amount how many such prizes the turn holds:
      // a prize of 100 pieces that is there 3 times adds 3. Slots without a row or with an unknown
      // item add nothing.
      if (prize && AddPrizeCard(panel, m_SlotItemCard, prize->excelData.reward_itemidx, prize->excelData.reward_count))
        stock += prize->excelData.reward_amount;
    }
    return stock;
  }
  void OnButtonClose() { CloseThis(); }

  Ref<ScrollView> m_ScrollRect;
  std::vector<TurnRow> m_lTurns;
  Ref<Object> m_SlotItemCard;
};
REGISTER_COMPONENT(KxGamePopup_LuckMachineReward);

/// The same list, and the event's rules on a second tab. Payload: a list with the number of their message.
class KxGamePopup_LuckyMachineInfo : public KxGamePopup_LuckMachineReward {
 public:
  void OnSet(const Value& data) override {
    KxGamePopup_LuckMachineReward::OnSet(data);
    // Without a list, or with an empty one, the message number stays as it was. A first entry that
    // is not a number is logged, and the number stays too.
    if (data.IsList() && !data.Items().empty()) {
      if (data.Items()[0].IsNumber())
        m_nDescStringNum = data.Items()[0].Int();
      else
        UtilFunction::LogError("*** Error KxGamePopup_LuckyMachineInfo::OnSet()");
    }
    UtilFunction::SetUI_ToggleIndex(m_TabMenu, 0);
    // Called directly, so that the first tab's content shows whether or not setting the toggle
    // leads to OnTab0.
    ShowContent(0);
  }
  void Describe(Fields& f) override {
    KxGamePopup_LuckMachineReward::Describe(f);
    FIELDS(f, UI_Content, m_TabMenu, m_ScrollRectText, m_DescText);
    CALLS(f, OnTab0, OnTab1);
  }

 private:
  void OnTab0(bool isOn) {
    // Being switched off needs no action, because ShowContent for the other tab hides this one.
    if (isOn) ShowContent(0);
  }
  void OnTab1(bool isOn) {
    if (!isOn) return;
    SetUI_Text(m_DescText, ResManagerMessage::GetMsg(m_nDescStringNum));
    ShowContent(1);
    // Set after the text is in place and its tab is shown, so that each visit begins at the top of
    // the rules.
    m_ScrollRectText->SetVerticalPosition(1);
  }
  void ShowContent(std::size_t tab) {
    for (std::size_t i = 0; i < UI_Content.size(); ++i) SetUI_ActiveSelf(UI_Content[i], i == tab);
  }

  std::vector<Ref<Object>> UI_Content;
  std::vector<Ref<Toggle>> m_TabMenu;
  Ref<ScrollView> m_ScrollRectText;
  Ref<Text> m_DescText;
  std::int32_t m_nDescStringNum = 0;
};
REGISTER_COMPONENT(KxGamePopup_LuckyMachineInfo);
