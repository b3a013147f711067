// The quests of the season pass, in five tabs by kind and five by week.
#include <algorithm>
#include <utility>
#include <vector>

#include "cards/quest/SlotQuestCard.h"
#include "cards/rules/GameRules.h"
#include "data/quest/QuestCategory.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/Unlocks.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "events/common/EventQuest.h"
#include "events/common/PageParts.h"
#include "events/pass/PassPage.h"
#include "events/pass/SeasonPass.h"
#include "net/records/StageProgress.h"
#include "net/requests/Quest.h"
#include "net/requests/QuestCount.h"
#include "net/session/Calendar.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

// The base of both quest pages. A page's MakeList calls BeginList, which empties the list and
// returns the quests of the selected tab, and hands those it wants as cards to AddQuestCard.
// FirstTab and IsClosed are asked by FindObjects at the first enabling.
class PassQuestList : public PassPage {
 public:
  struct tabMenu {
    Ref<Toggle> tabButton;
    Ref<Object> redDot, NoticeButton;
    void Describe(Fields& f) { FIELDS(f, tabButton, redDot, NoticeButton); }
  };
  void OnEnable() override {
    // Runs once, or each enabling would add another listener to the toggles. It must come before
    // PassPage::OnEnable, which draws the list for the selectMenu that is set here.
    if (!std::exchange(isFindObjects, true)) FindObjects();
    PassPage::OnEnable();
  }
  void Describe(Fields& f) override {
    FIELDS(f, m_QuestList, m_SlotQuestCard, listTabMenu, m_nMissionCategory);
    CALLS(f, OnButton_Notice);
  }

 protected:
  /// Tabs count from 1.
  virtual std::int32_t FirstTab() const { return 1; }
  virtual bool IsClosed(std::int32_t tab) const = 0;
  virtual void OnButton_Notice(std::int32_t tabNum) = 0;

  /// Shows the red dots and empties the list; the quests of the tab that is on.
  std::vector<EventQuest> BeginList() {
    m_QuestList->Content()->DestroyChildren();
    for (const tabMenu& tab : listTabMenu) SetUI_ActiveSelf(tab.redDot, false);
    std::vector<EventQuest> listed;
    // Goes through the quests of all tabs, not just the selected one, since the red dot of each
    // tab depends on its own quests.
    for (const auto& row : SeasonPass::QuestsOf(m_nMissionCategory)) {
      const EventQuest quest = EventQuests::Read(row->excelData.index, EventQuests::Kept::Once);
      const std::int32_t tab = quest->mission_tap;
      // mission_tap counts from 1 and the vector from 0. A quest whose tab lies outside the row,
      // such as 0, lights no dot.
      if (SeasonPass::IsClaimable(quest) && tab >= 1 && tab <= std::ssize(listTabMenu))
        SetUI_ActiveSelf(listTabMenu[static_cast<std::size_t>(tab - 1)].redDot, true);
      if (selectMenu == tab || selectMenu > std::ssize(listTabMenu)) listed.push_back(quest);
    }
    return listed;
  }
  /// Of a chain that is done only the last shows.
  void AddQuestCard(const EventQuest& quest) {
    if (quest.IsClaimed() && quest->view_max_flow != quest->flow) return;
    auto* const card = PageParts::AddCard<SlotQuestCard>(m_QuestList->Content(), m_SlotQuestCard);
    card->SetShowRedDot(!SeasonPass::IsAtTop());
    card->SetCardData(quest.View(), false);
  }

 private:
  void FindObjects() {
    selectMenu = FirstTab();
    for (std::int32_t number = 0; const tabMenu& tab : listTabMenu) {
      // Set silently and before the listener is added, so that choosing the first tab does not
      // itself call MakeList. The number counts from 1 and is captured by value, so each listener
      // keeps its own.
      tab.tabButton->SetOnSilently(++number == selectMenu);
      SetUI_ActiveSelf(tab.NoticeButton, IsClosed(number));
      tab.tabButton->onChanged.Add(this, [this, number](bool isOn) {
        // isOn is tested first so that a toggle going off does not overwrite selectMenu. A tab
        // that is already selected is not drawn again.
        if (isOn && std::exchange(selectMenu, number) != number) MakeList();
      });
    }
  }

  Ref<ScrollView> m_QuestList;
  Ref<Object> m_SlotQuestCard;
  std::vector<tabMenu> listTabMenu;
  std::int32_t m_nMissionCategory = 0, selectMenu = 1;  // beyond the tabs: all quests are listed
  bool isFindObjects = false;
};

// Lists the quests of the season and how many are done. Some tabs stay closed until a stage is
// cleared; ClosedGate decides this both for the notice button and for its message.
class KxGamePopup_Event_DravelPass_Season : public PassQuestList {
 public:
  void Describe(Fields& f) override {
    PassQuestList::Describe(f);
    FIELDS(f, m_ProgressText);
  }

 private:
  /// Tabs whose quests are done in a part of the game that a stage opens.
  struct Gate {
    std::int32_t tab, contentName;
    Unlock part;
  };
  static const Gate* ClosedGate(std::int32_t tab) {
    static constexpr Gate gates[] = {
        {2, 90050, Unlock::Tower}, {3, 20009, Unlock::Arena}, {4, 20008, Unlock::SeasonPassGuildQuests}};
    const Gate* const gate = std::ranges::find(gates, tab, &Gate::tab);
    // Null means open, either because the tab has no gate or because its stage is cleared. The end
    // check must come first, as there is no gate to read at the end.
    return gate == std::end(gates) || UtilFunction::IsStageCleared(StageThatOpens(gate->part)) ? nullptr : gate;
  }
  bool IsClosed(std::int32_t tab) const override { return ClosedGate(tab) != nullptr; }
  void OnButton_Notice(std::int32_t tabNum) override {
    constexpr std::int32_t opensAfterStage = 21727;
    const Gate* const gate = ClosedGate(tabNum);
    if (const auto stage = gate ? DataStage_StageBase::Instance()->GetResource(StageThatOpens(gate->part)) : nullptr)
      Dialogs::ShowMessage(ResManagerMessage::GetMsg(opensAfterStage, ResManagerMessage::GetMsg(gate->contentName),
                                                     stage->excelData.stagename));
  }
  void MakeList() override {
    constexpr std::int32_t doneOfAll = 21716;
    const std::vector<EventQuest> quests = BeginList();
    std::int32_t done = 0;
    for (const EventQuest& quest : quests) {
      // Quests whose precondition is not met get no card and are not counted as done, but stay in
      // the total: of 10 quests with 2 held back and 3 claimed, the text is given 3 and 10.
      if (!Net::FinishPreCondition(quest->index)) continue;
      // Counted before AddQuestCard, which leaves out the earlier claimed steps of a chain; they
      // get no card but are still done.
      done += quest.IsClaimed();
      AddQuestCard(quest);
    }
    SetUI_Text(m_ProgressText, ResManagerMessage::GetMsg(doneOfAll, done, quests.size()));
  }

  Ref<Text> m_ProgressText;
};
REGISTER_COMPONENT(KxGamePopup_Event_DravelPass_Season);

class KxGamePopup_Event_DravelPass_Weekly : public PassQuestList {
 public:
  void Describe(Fields& f) override {
    PassQuestList::Describe(f);
    FIELDS(f, m_WeeklyReward);
    CALLS(f, OnButton_TotalClearQuestReward);
  }

 private:
  // A week number below 1 still selects tab 1, though IsClosed uses the number as it is and marks
  // even that tab closed. In week 3 the page opens on tab 3, with the later tabs closed; in week 6
  // of a row of five tabs, no tab is on and all quests are listed.
  std::int32_t FirstTab() const override { return std::max(UtilFunction::GetEventDravelPassWeekNum(), 1); }
  bool IsClosed(std::int32_t tab) const override { return tab > UtilFunction::GetEventDravelPassWeekNum(); }
  void OnButton_Notice(std::int32_t) override {
    constexpr std::int32_t weekHasNotBegun = 21724;
    Dialogs::ShowMessage(weekHasNotBegun);
  }
  void MakeList() override {
    for (const EventQuest& quest : BeginList()) {
      if (!Net::FinishPreCondition(quest->index)) continue;
      // A quest of this category fills the reward panel instead of a card. If several are listed,
      // the last one fills the panel, and its index is the one the button sends.
      if (_tagQUESTCATEGORY(quest->category) != _tagQUESTCATEGORY::EVENT_QUEST_CLEAR_COUNT) {
        AddQuestCard(quest);
        continue;
      }
      m_nTotalClearQuestIndex = quest->index;
      m_WeeklyReward.Show(quest);
    }
  }
  void OnButton_TotalClearQuestReward() {
    if (m_nTotalClearQuestIndex > 0) Net::SendPacket_QuestReward(m_nTotalClearQuestIndex);
  }

  SingleReward m_WeeklyReward;
  std::int32_t m_nTotalClearQuestIndex = 0;
};
REGISTER_COMPONENT(KxGamePopup_Event_DravelPass_Weekly);
