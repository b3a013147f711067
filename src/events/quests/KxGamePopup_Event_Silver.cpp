/*
 * Fills two scrolling lists with silver quests, one for the day and one for the current step of
 * the whole event. Each draw empties the lists and builds their cards again through Fill, which
 * also hands back the last quest. That last quest supplies the number shown for the list, and for
 * the event the gauge as well.
 */
#include <algorithm>
#include <vector>

#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "events/common/EventPage.h"
#include "events/common/EventQuest.h"
#include "events/common/PageParts.h"
#include "events/common/QuestRow.h"
#include "ui/UiSetters.h"

using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text, UtilFunction::SetUI_TextNumber;

/// A quest for silver: its button takes the place of its title while the reward waits.
class SlotSilverQuestCard : public QuestRow {
 public:
  void SetCardData(const EventQuest& quest, bool isShowArrow) {
    // Show goes first, so that the three settings after it have the last word on the title, the
    // button and the arrow.
    Show(quest, "");
    SetUI_ActiveSelf(TitleText, !quest.IsWaiting());
    SetUI_ActiveSelf(RecieveButton, quest.IsWaiting());
    SetUI_ActiveSelf(Arrow, isShowArrow);
  }
};
REGISTER_COMPONENT(SlotSilverQuestCard);

/// The silver earned today, and in three steps that of the whole event.
class KxGamePopup_Event_Silver : public EventPage {
 public:
  // The hero is a fixed one, so it can be set before any other step of the page runs.
  KxGamePopup_Event_Silver() { m_SkeloHeroID = 8002; }
  void Describe(Fields& f) override {
    EventPage::Describe(f);
    FIELDS(f, m_ScrollRect1, m_ScrollRect2, m_SlotQuestCard1, m_SlotQuestCard2, m_DailySilverValue, m_OnceSilverValue,
           m_OnceSilverTitle, m_Gauge);
  }

 private:
  void Draw() override {
    constexpr std::int32_t wholeEvent = 21034, steps = 3;
    const EventQuest today =
        Fill(*m_ScrollRect1, m_SlotQuestCard1, EventQuests::Read({80490, 80492}, EventQuests::Kept::Daily));
    SetUI_TextNumber(m_DailySilverValue, today ? today.Shown() : 0);
    // Of quests 80493 to 80504 just those of the current step are listed, and the step also gives
    // the top of the gauge.
    const EventQuests::Tier step = EventQuests::CurrentTier({80493, 80504});
    const EventQuest last = Fill(*m_ScrollRect2, m_SlotQuestCard2, step.quests);
    // The count may run past the step, so the text is capped: 3,500 against a top of 3,000 reads
    // as 3,000 of 3,000.
    SetUI_Text(m_OnceSilverValue, PageParts::Fraction(std::min(last.count, step.top), step.top));
    // The step being worked on is one more than those done, so 0 done gives 1/3. With all 3 done
    // the cap keeps it at 3/3, where it would be 4/3.
    SetUI_Text(m_OnceSilverTitle,
               Format("{0} ({1}/{2})", ResManagerMessage::GetMsg(wholeEvent), std::min(step.done + 1, steps), steps));
    PageParts::SetGauge(m_Gauge, last.count, step.top);
  }
  /// The last of them.
  static EventQuest Fill(const ScrollView& list, const Object* layout, const std::vector<EventQuest>& quests) {
    list.Content()->DestroyChildren();
    for (const EventQuest& quest : quests) {
      // The children are counted before the new card is added, so the first card has no arrow and
      // later ones do. This needs the count to be 0 right after DestroyChildren. A quest that
      // couldn't be read adds no card, and the next one then counts as the first.
      const bool follows = list.Content()->ChildCount() > 0;
      if (quest) PageParts::AddCard<SlotSilverQuestCard>(list.Content(), layout)->SetCardData(quest, follows);
    }
    return EventQuests::Last(quests);
  }

  Ref<ScrollView> m_ScrollRect1, m_ScrollRect2;
  Ref<Object> m_SlotQuestCard1, m_SlotQuestCard2;
  Ref<Text> m_DailySilverValue, m_OnceSilverValue, m_OnceSilverTitle;
  Ref<Slider> m_Gauge;
};
REGISTER_COMPONENT(KxGamePopup_Event_Silver);
