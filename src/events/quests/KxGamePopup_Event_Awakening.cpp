/*
 * Draws quests 80540 to 80546 in two groups of rows. The first group takes one quest for each of
 * its rows and shows no progress text; the second takes the rest, with a count and the icon of the
 * item asked for. One running index serves both groups, so the first has to be drawn before the
 * second.
 */
#include <vector>

#include "data/item/DataItem_Item.h"
#include "data/resources/ResManager.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "events/common/EventPage.h"
#include "events/common/EventQuest.h"
#include "events/common/QuestCards.h"
#include "events/common/QuestRow.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

using UtilFunction::SetUI_ImageEnabled;

/// Daily quests, of which the later ones ask for the stones of an element.
class KxGamePopup_Event_Awakening : public EventPage {
 public:
  void Describe(Fields& f) override {
    EventPage::Describe(f);
    FIELDS(f, m_lDailyQuestCardRow, m_lQuestCardRow);
    CALLS(f, OnButtonAwakenResource);
  }

 private:
  void Draw() override {
    using EventQuests::Kept;
    constexpr EventQuests::Range quests{80540, 80546};
    std::int32_t index = quests.first;
    // The index moves on even when a quest can't be read, so a row keeps its own quest. With three
    // rows here, 80540 to 80542 go to them and 80543 to 80546 to the other list.
    for (const Ref<QuestRow>& row : m_lDailyQuestCardRow)
      if (const EventQuest quest = EventQuests::Read(index++, Kept::Daily, false)) row->Show(quest, "");
    EventQuests::ForCards(m_lQuestCardRow, EventQuests::Read({index, quests.last}, Kept::Daily), DrawStones);
  }
  static void DrawStones(QuestRow& row, const EventQuest& quest) {
    row.Show(quest, Format("<color=#ffe47f>{0:#,0}</color>/{1:#,0}", quest.count, quest->require));
    // The first value of the quest is looked up as an item id. Without a table row or a sprite the
    // icon stays as it was.
    const auto stone = DataItem_Item::Instance()->GetResource(quest->value[0]);
    if (Sprite* icon = stone ? ResManager::GetResSprite(stone->excelData.icon) : nullptr)
      SetUI_ImageEnabled(row.IconImage, icon);
  }
  void OnButtonAwakenResource() { Screens::PopUp("KxGamePopup_AwakenResourceList"); }

  std::vector<Ref<QuestRow>> m_lDailyQuestCardRow, m_lQuestCardRow;
};
REGISTER_COMPONENT(KxGamePopup_Event_Awakening);
