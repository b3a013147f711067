/*
 * Shows the quests of one type as a row of cards with a detail panel for the selected one. The
 * payload sets m_QuestType, and MakeList then rebuilds the cards, chooses m_SelectQuestIndex and
 * has MakeQuestDetail fill the panel. Tapping a card changes that index and redraws the detail,
 * and the buttons act on it too. The answer to a claimed reward comes back as a packet event and
 * runs MakeList again, so the screen is drawn from the quest records and not patched by hand.
 */
#include <algorithm>
#include <functional>
#include <vector>

#include "cards/item/SlotItemCard.h"
#include "cards/rules/Shortcuts.h"
#include "core/UtilEventManager.h"
#include "data/quest/DataQuest_Achievement.h"
#include "engine/base/Format.h"
#include "engine/objects/Component.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "items/common/EventLog.h"
#include "lobby/quests/QuestViews.h"
#include "net/requests/Quest.h"
#include "net/requests/QuestCount.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/PayloadReader.h"
#include "ui/stack/RvController.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/Screens.h"

using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

namespace {
/// Done and not rewarded yet.
bool IsRewardWaiting(std::int32_t quest) {
  // A quest that is missing from the table never waits, and testing the row first keeps the later
  // reads of it from touching null. Reaching the count is enough: with a require of 10, counts of
  // 10 and 12 wait and 9 does not.
  const auto row = DataQuest_Achievement::Instance()->GetResource(quest);
  return row && !QuestViews::IsRewarded(quest) && Net::FinishPreCondition(quest) &&
         QuestViews::OnceCount(row->valueKey) >= row->excelData.require;
}
}  // namespace

/// A quest in the chain of a guide.
class SlotGuideCard : public Component {
 public:
  void UpdateCardData() {
    const auto row = DataQuest_Achievement::Instance()->GetResource(m_QuestIndex);
    SetUI_ActiveSelf(m_Panel, row != nullptr);
    if (!row) return;
    const stDataQuest_Achievement& quest = row->excelData;
    // A quest is in one of three states: rewarded, open (precondition met) or still locked. The
    // title colour follows the same split, and Blue marks the locked ones.
    const bool isDone = QuestViews::IsRewarded(m_QuestIndex), isOpen = !isDone && Net::FinishPreCondition(m_QuestIndex);
    SetUI_Text(Title, Format("<color={0}>{1}</color>",
                             isDone   ? "#ffe682"
                             : isOpen ? "#d2e6ff"
                                      : "#7d8494",
                             quest.name));
    QuestViews::ShowReward(slotItemCard, quest.rewarditem, quest.count);
    SetUI_ActiveSelf(Complete, isDone);
    SetUI_ActiveSelf(Black, isDone);
    SetUI_ActiveSelf(Blue, !isDone && !isOpen);
    SetUI_ActiveSelf(RedDot, IsRewardWaiting(m_QuestIndex));
  }
  void ShowSelected(std::int32_t selected) { SetUI_ActiveSelf(Select, selected == m_QuestIndex); }
  void Describe(Fields& f) override {
    FIELDS(f, m_Panel, slotItemCard, Title, Complete, RedDot, Black, Blue, Select);
    CALLS(f, OnButton);
  }

  std::int32_t m_QuestIndex = 0;
  std::function<void()> tapped;

 private:
  void OnButton() {
    // The owner sets tapped after creating the card, and calling an empty std::function would
    // throw.
    if (tapped) tapped();
  }

  Ref<Object> m_Panel, Complete, RedDot, Black, Blue, Select;
  Ref<SlotItemCard> slotItemCard;
  Ref<Text> Title;
};
REGISTER_COMPONENT(SlotGuideCard);

/// The quests of one guide, and one of them in detail. Payload: their type. Result: true when the last was rewarded.
class KxGamePopup_Guide : public RvController {
 public:
  void OnEnable() override {
    RvController::OnEnable();
    Listen(UtilEventManager::checkPacketResponse, &KxGamePopup_Guide::HandleEventManagerCheckPacketResponse);
    // Emptied on enable, so that a result left from an earlier showing is not handed over again.
    m_paramRetData = {};
  }
  void OnSet(const Value& data) override {
    RvController::OnSet(data);
    PayloadReader(this, data)(m_QuestType);
    MakeList();
    // Taken at opening, once the payload has set the type; OnButtonClose later asks progress_
    // whether the set has ended since.
    progress_.Remember(m_QuestType);
  }
  void Describe(Fields& f) override {
    RvController::Describe(f);
    FIELDS(f, m_PopupTitleText, m_Content, m_SlotGuideCard, m_QuestRewardItemCard, m_QuestTitleText, m_QuestDescText,
           m_RecieveButton, m_ShortcutButton, m_DisableButton, m_RecommendHeroButton, m_CompletedPanel, m_ProgressGauge,
           m_ProgressText);
    CALLS(f, OnButtonReceive, OnButtonShortcut, OnButtonRecommendHero, OnButtonClose);
  }

 private:
  DataQuest_Achievement::Row Selected() const {
    return DataQuest_Achievement::Instance()->GetResource(m_SelectQuestIndex);
  }

  void MakeList() {
    m_Content->DestroyChildren();
    // cards_ refers to the children just destroyed, so both are emptied together before the row is
    // built again.
    cards_.clear();
    for (const auto& [index, row] : DataQuest_Achievement::Instance()->GetResEnumerator())
      if (row->excelData.type == m_QuestType) AddCard(index);
    SetUI_Text(m_PopupTitleText, Net::GetQuestTitle(m_QuestType));
    // This call also moves m_SelectQuestIndex to the first unrewarded quest, so it has to come
    // before the search below, which may override that choice. The offset is negated because the
    // content moves left to bring a later step into view.
    m_Content->SetAnchoredPosition({-GetContentPositionX(m_QuestType), 0});
    const auto waiting =
        std::ranges::find_if(cards_, [](const SlotGuideCard* card) { return IsRewardWaiting(card->m_QuestIndex); });
    // A quest whose reward waits wins over the first unrewarded one. After a claim the selection
    // therefore moves on by itself.
    if (waiting != cards_.end()) m_SelectQuestIndex = (*waiting)->m_QuestIndex;
    MakeQuestDetail();
  }
  void AddCard(std::int32_t index) {
    SlotGuideCard* const card = UtilFunction::AddChild(m_Content, m_SlotGuideCard)->Get<SlotGuideCard>();
    card->object->SetName(Format("SlotGuideCard_{0}", index));
    card->m_QuestIndex = index;
    // The index is captured by value because the callback runs long after the loop that made the
    // card.
    card->tapped = [this, index] {
      m_SelectQuestIndex = index;
      MakeQuestDetail();
    };
    card->UpdateCardData();
    cards_.push_back(card);
  }
  /// How far the first open quest stands from the start. It becomes the selection.
  float GetContentPositionX(std::int32_t type) {
    // Each new flow value among the rewarded quests adds one step of 170. With flows 1, 1, 2, 3
    // and the first two rewarded, the first adds 170, the second adds nothing, and the open quest
    // of flow 2 returns 170. This needs rows in order of flow, with flows above 0, since step
    // starts at 0.
    constexpr float stepWidth = 170;
    float offset = 0;
    std::int32_t step = 0;
    for (const auto& [index, row] : DataQuest_Achievement::Instance()->GetResEnumerator()) {
      if (row->excelData.type != type) continue;
      // Set before the return, so the selection ends on the first unrewarded quest, or on the last
      // one when all are rewarded. A type without rows leaves it as it was.
      m_SelectQuestIndex = index;
      // If the open quest shares its flow with a rewarded one, that step has already been added
      // and is taken off again. With flows 1, 1 and only the first rewarded, 170 - 170 gives 0.
      if (!QuestViews::IsRewarded(index)) return row->excelData.flow == step ? offset - stepWidth : offset;
      if (std::exchange(step, row->excelData.flow) != row->excelData.flow) offset += stepWidth;
    }
    return offset;
  }

  void MakeQuestDetail() {
    for (SlotGuideCard* card : cards_) card->ShowSelected(m_SelectQuestIndex);
    const auto row = Selected();
    if (!row) return;
    const stDataQuest_Achievement& quest = row->excelData;
    const bool isDone = QuestViews::IsRewarded(quest.index), isOpen = !isDone && Net::FinishPreCondition(quest.index);
    // A rewarded quest shows its full requirement whatever the counter says, and an overshoot is
    // cut, so 12 of 10 reads 10/10.
    const std::int32_t count = isDone ? quest.require : std::min(QuestViews::OnceCount(row->valueKey), quest.require);
    const bool waits = IsRewardWaiting(quest.index), hasWay = isOpen && !waits && !quest.scene_shortcut.empty();
    SetUI_Text(m_QuestTitleText, quest.name);
    SetUI_Text(m_QuestDescText, quest.text_desc);
    QuestViews::ShowReward(m_QuestRewardItemCard, quest.rewarditem, quest.count);
    m_ProgressGauge->SetMax(float(quest.require));
    m_ProgressGauge->SetValue(float(count));
    SetUI_Text(m_ProgressText, Format("<color=#ffe682>{0:#,0}</color>/{1:#,0}", count, quest.require));
    SetUI_ActiveSelf(m_CompletedPanel, isDone);
    // At most one of the receive, shortcut and disabled buttons is shown. A rewarded quest shows
    // none of them, as waits and hasWay both require it to be unrewarded.
    SetUI_ActiveSelf(m_RecieveButton, waits);
    SetUI_ActiveSelf(m_ShortcutButton, hasWay);
    SetUI_ActiveSelf(m_DisableButton, !isDone && !waits && !hasWay);
    SetUI_ActiveSelf(m_RecommendHeroButton, !quest.hero_guide_system_efx.empty());
  }

  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t nResult,
                                             UtilEventManager::ListParams) {
    LogHubAnswer(this, packet, nResult);
    // nResult is not consulted: MakeList reads the records again, so a refused claim only redraws
    // the same state.
    if (packet == PacketProtocol::IC_QuestReward) MakeList();
  }
  void OnButtonReceive() { Net::SendPacket_QuestReward(m_SelectQuestIndex); }
  void OnButtonShortcut() {
    const auto row = Selected();
    if (!row || !Net::CheckShortcutEnable(row->excelData.scene_shortcut, row->excelData.scene_shortcut_detail)) return;
    // The row is captured by value, so the move needs nothing from this popup and can run after it
    // has closed. The unused parameter lets the same lambda serve as a screen callback.
    const auto move = [row](RvController*) {
      Net::MoveShortcut(row->excelData.scene_shortcut, row->excelData.scene_shortcut_detail);
    };
    RvSceneManager& stack = *RvSceneManager::Instance();
    // With the boss raid area in a stack but KxGameScreen02 in none, that screen is opened first
    // and given the move as its callback. In the other cases the popups and both quest screens are
    // closed, and the move runs at once.
    if (stack.IsSceneInAnyStack("KxGameScreen_BossRaid_Area") && !stack.IsSceneInAnyStack("KxGameScreen02")) {
      Dialogs::ShowLoadWaiter("KxGameScreen02");
      return stack.Screen("KxGameScreen02", {}, move);
    }
    Screens::CloseAllPopUp();
    Screens::CheckSceneClose("KxGameScreen_Quest");
    Screens::CheckSceneClose("KxGameScreen_MainQuest");
    move(nullptr);
  }
  void OnButtonRecommendHero() {
    if (Selected()) Screens::PopUp("KxGamePopup_HeroList", Value::List{0, m_SelectQuestIndex});
  }
  void OnButtonClose() {
    // Left empty otherwise. The quest screen that opened this popup stamps the guide as complete
    // only when it finds a result here.
    if (progress_.HasJustEnded()) m_paramRetData = true;
    CloseThis();
  }

  Ref<Text> m_PopupTitleText, m_QuestTitleText, m_QuestDescText, m_ProgressText;
  Ref<Object> m_Content, m_SlotGuideCard, m_RecieveButton, m_ShortcutButton, m_DisableButton, m_RecommendHeroButton,
      m_CompletedPanel;
  Ref<SlotItemCard> m_QuestRewardItemCard;
  Ref<Slider> m_ProgressGauge;
  // Mirrors the children of m_Content, in table order.
  std::vector<Ref<SlotGuideCard>> cards_;
  std::int32_t m_QuestType = 0, m_SelectQuestIndex = 0;
  QuestViews::SetProgress progress_;
};
REGISTER_COMPONENT(KxGamePopup_Guide);
