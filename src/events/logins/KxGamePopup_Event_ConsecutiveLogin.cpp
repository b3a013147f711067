/*
 * Shows the rewards for logins in a row under two gauges. Draw reads the quests 60301 to 60305
 * once and hands the same list to both gauges and to the reward cards, so the three agree with
 * each other.
 */
#include <vector>

#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "events/common/EventPage.h"
#include "events/common/EventQuest.h"
#include "events/common/QuestCards.h"
#include "events/logins/RewardDay.h"
#include "ui/UiSetters.h"

using UtilFunction::SetUI_ActiveSelf;

/// Five rewards for days in a row, below the longest row so far and the present one.
class KxGamePopup_Event_ConsecutiveLogin : public EventPage {
 public:
  struct GaugeCardRow {
    Ref<Object> Panel, Icon;
    void Describe(Fields& f) { FIELDS(f, Panel, Icon); }
  };
  void Describe(Fields& f) override {
    EventPage::Describe(f);
    FIELDS(f, m_lMaxGaugeCardRow, m_lNowGaugeCardRow, m_lRewardCardRow);
  }

 private:
  void Draw() override {
    const auto days = EventQuests::Read({60301, 60305}, EventQuests::Kept::Once);
    DrawGauge(m_lMaxGaugeCardRow, days, &EventQuest::flow);
    DrawGauge(m_lNowGaugeCardRow, days, &EventQuest::count);
    // The flag for the card is taken from the longest row, as in the upper gauge, so a break in
    // the present row doesn't change it.
    EventQuests::ForCards(m_lRewardCardRow, days,
                          [](RewardDay& card, const EventQuest& day) { card.Show(day, 1, day.flow >= day->flow); });
  }
  // The member pointer picks which progress is measured; days[i]->flow is the day that the cell
  // stands for. If 3 is reached on cells 1 to 5, panels 1 to 3 light up and only cell 3 has the
  // icon.
  static void DrawGauge(const std::vector<GaugeCardRow>& cells, const std::vector<EventQuest>& days,
                        std::int32_t EventQuest::* reached) {
    for (std::size_t i = 0; i < cells.size() && i < days.size(); ++i) {
      SetUI_ActiveSelf(cells[i].Panel, days[i] && days[i].*reached >= days[i]->flow);
      SetUI_ActiveSelf(cells[i].Icon, days[i] && days[i].*reached == days[i]->flow);
    }
  }

  std::vector<GaugeCardRow> m_lMaxGaugeCardRow, m_lNowGaugeCardRow;
  std::vector<Ref<RewardDay>> m_lRewardCardRow;
};
REGISTER_COMPONENT(KxGamePopup_Event_ConsecutiveLogin);
