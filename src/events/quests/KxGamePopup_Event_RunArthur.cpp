/*
 * Draws five goals that share one gauge, and three daily quests with counts of their own. The
 * goals are read once and used twice, for their rows and then for the gauge and its text, which
 * both follow the last goal. The page keeps no progress itself, and reads the quests again at each
 * draw.
 */
#include <vector>

#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "events/common/EventPage.h"
#include "events/common/EventQuest.h"
#include "events/common/PageParts.h"
#include "events/common/QuestCards.h"
#include "events/common/QuestRow.h"
#include "ui/UiSetters.h"

using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

/// Five goals along one gauge, and three quests of the day.
class KxGamePopup_Event_RunArthur : public EventPage {
 public:
  void Describe(Fields& f) override {
    EventPage::Describe(f);
    FIELDS(f, m_lOnceQuestCardRow, m_lDailyQuestCardRow, m_Gauge, m_ValueText);
  }

 private:
  void Draw() override {
    using EventQuests::Kept;
    const auto goals = EventQuests::Read({80513, 80517}, Kept::Once);
    EventQuests::ForCards(m_lOnceQuestCardRow, goals, [](QuestRow& row, const EventQuest& quest) {
      row.Show(quest, Format("{0:#,0}", quest->require));
      // This comes after Show, so whatever Show does with the button, it ends up visible just
      // while the reward waits.
      SetUI_ActiveSelf(row.RecieveButton, quest.IsWaiting());
    });
    const EventQuest last = EventQuests::Last(goals);
    // The last goal stands for the whole gauge: with 1,200 reached and 5,000 required, gauge and
    // text both say 1,200 of 5,000. Without a last goal both numbers are 0, as its requirement
    // can't be read.
    const std::int32_t reached = last ? last.Shown() : 0, whole = last ? last->require : 0;
    PageParts::SetGauge(m_Gauge, reached, whole);
    SetUI_Text(m_ValueText, Format("<color=#ffe47f>{0:#,0}</color>/{1:#,0}", reached, whole));
    EventQuests::ForCards(m_lDailyQuestCardRow, EventQuests::Read({80510, 80512}, Kept::Daily),
                          [](QuestRow& row, const EventQuest& quest) {
                            row.Show(quest, PageParts::Fraction(quest.count, quest->require));
                          });
  }

  std::vector<Ref<QuestRow>> m_lOnceQuestCardRow, m_lDailyQuestCardRow;
  Ref<Slider> m_Gauge;
  Ref<Text> m_ValueText;
};
REGISTER_COMPONENT(KxGamePopup_Event_RunArthur);
