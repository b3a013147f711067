/*
 * Builds the reward page of the season pass: a daily reward, the state of the premium pass and a
 * card for each level of the table. MakeList rebuilds it when the page is shown and after the
 * answers that Concerns accepts, and notes in opensAt_ where the list should open; OnLateFrame
 * then scrolls there once. A tap on a receive button only sends a request, and the page changes
 * when the answer brings MakeList round again.
 */
#include <optional>
#include <utility>

#include "cards/item/SlotItemCard.h"
#include "core/UtilEventManager.h"
#include "core/settings/Region.h"
#include "core/time/ServerTime.h"
#include "data/item/DataItem_event_Pass.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "events/common/EventQuest.h"
#include "events/common/PageParts.h"
#include "events/pass/PassPage.h"
#include "events/pass/SeasonPass.h"
#include "net/records/ServerEvents.h"
#include "net/records/Shop.h"
#include "net/requests/Quest.h"
#include "net/requests/ShopList.h"
#include "net/requests/events/EventReward.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"

using UtilFunction::GetNowGmTimeSecond, UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ButtonInteractable,
    UtilFunction::SetUI_Text;

/// A level of the season pass with its two rewards.
class SlotDravelPassRewardCard : public Component {
 public:
  struct Reward {
    Ref<SlotItemCard> sSlotItemCard;
    Ref<Object> CompletePanel;
    Ref<Button> ReceiveButton;
    /// The levels pay in their order, whichever is tapped: only the next one takes taps.
    void Show(std::int32_t itemID, std::int32_t amount, _tagQUESTSTATUS status, bool isNext) const {
      SetUI_ActiveSelf(sSlotItemCard, PageParts::ShowItem(sSlotItemCard, itemID, amount));
      // CLEAR shows the button, FINISH the completed panel, PROGRESS neither. IsNext does not ask
      // whether the level has been reached, so it is the status that keeps the button off a level
      // still to come.
      SetUI_ActiveSelf(ReceiveButton, status == _tagQUESTSTATUS::CLEAR);
      SetUI_ButtonInteractable(ReceiveButton, isNext);
      SetUI_ActiveSelf(CompletePanel, status == _tagQUESTSTATUS::FINISH);
    }
    void Describe(Fields& f) { FIELDS(f, sSlotItemCard, CompletePanel, ReceiveButton); }
  };
  void SetCardData(std::int32_t nLevel, _tagQUESTSTATUS eStatus, _tagQUESTSTATUS eStatus_Sp, bool isLock) {
    const auto row = DataItem_event_Pass::Instance()->GetResource(nLevel);
    SetUI_ActiveSelf(m_Panel, row != nullptr);
    if (!row) return;
    SetUI_Text(LevelText, Format("Lv. {0}", nLevel));
    Normal.Show(row->excelData.normal_reward, row->excelData.normal_reward_amount, eStatus,
                SeasonPass::IsNext(nLevel, SeasonPass::Track::Normal));
    // The lock overrules the status passed in, so a locked card shows its special item with
    // neither button nor completed panel.
    Special.Show(row->excelData.special_reward, row->excelData.special_reward_amount,
                 isLock ? _tagQUESTSTATUS::PROGRESS : eStatus_Sp,
                 SeasonPass::IsNext(nLevel, SeasonPass::Track::Special));
    SetUI_ActiveSelf(LockPanel, isLock);
  }
  void Describe(Fields& f) override {
    FIELDS(f, m_Panel, LevelText, LockPanel, Normal, Special);
    CALLS(f, OnButton_Receive, OnButton_Receive_Sp);
  }

 private:
  // The request carries the track but not the card's level, so a tap cannot pick out a later
  // level.
  void OnButton_Receive() { Net::SendPacket_EventDravelPassReward(std::int32_t(SeasonPass::Track::Normal)); }
  void OnButton_Receive_Sp() { Net::SendPacket_EventDravelPassReward(std::int32_t(SeasonPass::Track::Special)); }

  Ref<Object> m_Panel, LockPanel;
  Ref<Text> LevelText;
  Reward Normal, Special;
};
REGISTER_COMPONENT(SlotDravelPassRewardCard);

/// The experience of the day, the premium pass, and the rewards of all levels.
class KxGamePopup_Event_DravelPass_Reward : public PassPage {
 public:
  void OnLateFrame() override {
    // Taking the value out empties opensAt_, so each MakeList scrolls the list once and later
    // frames leave its position alone.
    if (opensAt_) PageParts::ScrollToCard(m_RewardList, *std::exchange(opensAt_, {}));
  }
  void Describe(Fields& f) override {
    FIELDS(f, m_DailyReward, m_PackLockIcon, m_BuyPackButton, m_PackNamePanel, m_RewardList, m_SlotDravelPassRewardCard,
           m_nDailyQuestIndex, m_TermsPanel);
    CALLS(f, OnButton_DailyReward, OnButton_BuyItem, OnButton_Terms);
  }

 private:
  // Replaces the choice of the base class, so IC_QuestReward has to be named again for the daily
  // reward; the other answers can change the premium pass or the levels paid.
  bool Concerns(UtilEventManager::Packet packet) const override {
    using namespace PacketProtocol;
    return packet == IC_ItemBuy || packet == IC_Purchase || packet == IC_QuestReward ||
           packet == IC_EventDravelPassReward;
  }
  void MakeList() override {
    if (const EventQuest daily = EventQuests::Read(m_nDailyQuestIndex, EventQuests::Kept::Daily, false))
      m_DailyReward.Show(daily);
    const bool hasPremium = SeasonPass::HasPremium();
    SetUI_ActiveSelf(m_PackLockIcon, !hasPremium);
    SetUI_ActiveSelf(m_BuyPackButton, !hasPremium);
    SetUI_ActiveSelf(m_PackNamePanel, hasPremium);
    SetUI_ActiveSelf(m_TermsPanel, UtilFunction::Region_Server() == "kr");  // only that region has such a page
    m_RewardList->Content()->DestroyChildren();
    // Counts the levels with nothing left to take. Levels pay in order, so with a table that runs
    // upwards from level 1 the count is the zero-based index of the first open card. With normal
    // rewards taken up to 5 and special ones up to 3, the list opens at index 3, which is level 4.
    // Without the premium pass only the normal track counts, and it opens at index 5, level 6.
    opensAt_ = 0;
    for (const auto& [level, row] : DataItem_event_Pass::Instance()->GetResEnumerator()) {
      const _tagQUESTSTATUS normal = SeasonPass::StatusOf(level, SeasonPass::Track::Normal),
                            special = SeasonPass::StatusOf(level, SeasonPass::Track::Special);
      PageParts::AddCard<SlotDravelPassRewardCard>(m_RewardList->Content(), m_SlotDravelPassRewardCard)
          ->SetCardData(level, normal, special, !hasPremium);
      *opensAt_ += normal == _tagQUESTSTATUS::FINISH && (!hasPremium || special == _tagQUESTSTATUS::FINISH);
    }
  }
  void OnButton_DailyReward() { Net::SendPacket_QuestReward(m_nDailyQuestIndex); }
  void OnButton_BuyItem() {
    constexpr std::int32_t premiumProduct = 1110, lastHour = 3600, noLongerSold = 21722;
    // Sales stop an hour before the end: with an end at 10000 the pass is still sold at 6400, but
    // no longer at 6401.
    if (PageParts::EndOf(_tagGMEVENT_TYPE::EVENTPAGE_DRAVEL_PASS) - lastHour < GetNowGmTimeSecond())
      return Dialogs::ShowMessage(noLongerSold);
    Screens::PopUp("KxGamePopup_ItemBuy", PageParts::Product(premiumProduct));
  }
  void OnButton_Terms() { Net::OpenShopTerm(); }

  SingleReward m_DailyReward;
  Ref<Object> m_PackLockIcon, m_BuyPackButton, m_PackNamePanel, m_TermsPanel, m_SlotDravelPassRewardCard;
  Ref<ScrollView> m_RewardList;
  std::int32_t m_nDailyQuestIndex = 100000;
  std::optional<std::int32_t> opensAt_;  // the first card with something left, until the list is there
};
REGISTER_COMPONENT(KxGamePopup_Event_DravelPass_Reward);
