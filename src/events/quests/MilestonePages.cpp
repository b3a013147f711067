// Pages with a gauge of milestones for the whole event, beside a few quests.
#include <algorithm>
#include <vector>

#include "cards/item/SlotItemCard.h"
#include "cards/quest/SlotQuestEventCard.h"
#include "data/item/DataItem_Itemdrop.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "events/common/EventPage.h"
#include "events/common/EventQuest.h"
#include "events/common/Milestones.h"
#include "events/common/PageParts.h"
#include "events/common/QuestCards.h"
#include "events/common/QuestRow.h"
#include "net/requests/Quest.h"
#include "ui/UiSetters.h"

using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ButtonInteractable, UtilFunction::SetUI_ButtonText,
    UtilFunction::SetUI_Text;

// The shared base holds the gauge and lists it in Describe. A page derived from it has to call
// this Describe and not that of EventPage, or m_Milestones is left out of its fields.
class MilestonePage : public EventPage {
 public:
  void Describe(Fields& f) override {
    EventPage::Describe(f);
    FIELDS(f, m_Milestones);
  }

 protected:
  using Kept = EventQuests::Kept;
  // The title is looked up by name beneath the gauge's own object, so a page needs no field for
  // it, but the layout must keep an object called Title there.
  void SetGaugeTitle(const std::string& title) const { SetUI_Text(m_Milestones->object->Find<Text>("Title"), title); }
  Ref<Milestones> m_Milestones;
};

/// Work on runes.
class KxGamePopup_Event_RuneBonus : public MilestonePage {
 public:
  void Describe(Fields& f) override {
    MilestonePage::Describe(f);
    FIELDS(f, m_lDailyQuesCard, m_DailyQuestTitleText);
  }

 private:
  void Draw() override {
    constexpr std::int32_t today = 72051, inAll = 72052;
    const auto daily = EventQuests::Read({80470, 80472}, Kept::Daily);
    EventQuests::ForCards(m_lDailyQuesCard, daily, [](SlotQuestEventCard& card, const EventQuest& quest) {
      card.SetCardData(quest.View(), Milestones::Times(quest));
    });
    const EventQuest last = EventQuests::Last(daily);
    // The heading follows the last daily quest. Its count can be read even when the quest is
    // empty, but the requirement is reached through the quest's row and needs the test.
    SetUI_Text(m_DailyQuestTitleText, ResManagerMessage::GetMsg(today, last.count, last ? last->require : 0));
    // Show returns the value and maximum it worked out for the gauge, and the title uses these so
    // that the two agree.
    const auto filled = m_Milestones->Show(EventQuests::Read({80473, 80478}, Kept::Once), Milestones::Times);
    SetGaugeTitle(ResManagerMessage::GetMsg(inAll, filled.value, filled.maximum));
  }
  std::vector<Ref<SlotQuestEventCard>> m_lDailyQuesCard;
  Ref<Text> m_DailyQuestTitleText;
};
REGISTER_COMPONENT(KxGamePopup_Event_RuneBonus);

/// The rune dungeon, in four tiers.
class KxGamePopup_Event_RuneChristmas : public MilestonePage {
 public:
  void Describe(Fields& f) override {
    MilestonePage::Describe(f);
    FIELDS(f, m_lDailyQuestCard, m_SilverText);
  }

 private:
  void Draw() override {
    constexpr std::int32_t tiersDone = 72042, tiers = 4;
    EventQuests::ForCards(m_lDailyQuestCard, EventQuests::Read({80520, 80521}, Kept::Daily),
                          [](SlotQuestEventCard& card, const EventQuest& quest) { card.SetCardData(quest.View()); });
    // Quests 80522 to 80537 belong to four tiers, and just the current tier is put on the gauge.
    const EventQuests::Tier tier = EventQuests::CurrentTier({80522, 80537});
    // Requirements count from the start of the event, while the gauge starts at the tier's base.
    // With a base of 100, a milestone that requires 150 is labelled 50. The same base goes to Show
    // as its last argument, and the two must match or the labels won't fit the gauge.
    const auto filled = m_Milestones->Show(
        tier.quests, [&](const EventQuest& quest) { return Format("{0:#,0}", quest->require - tier.base); }, tier.base);
    SetGaugeTitle(PageParts::Fraction(filled.value, filled.maximum));
    SetUI_Text(m_SilverText, ResManagerMessage::GetMsg(tiersDone, tier.done, tiers));
  }
  std::vector<Ref<SlotQuestEventCard>> m_lDailyQuestCard;
  Ref<Text> m_SilverText;
};
REGISTER_COMPONENT(KxGamePopup_Event_RuneChristmas);

/// A box for every five fights of the day, and milestones for the wins.
class KxGamePopup_Event_Arena : public MilestonePage {
 public:
  void Describe(Fields& f) override {
    MilestonePage::Describe(f);
    FIELDS(f, m_lArenaEnterGauge, m_ValueText, m_BoxCountText, m_RecieveButton, m_lRandomRewardItem);
    CALLS(f, OnButtonReceive);
  }

 private:
  void Draw() override {
    const auto boxes = EventQuests::Read({80480, 80483}, Kept::Daily);
    // The box on show is the first one not yet claimed, or the last box once all are claimed.
    const auto open = std::ranges::find_if_not(boxes, &EventQuest::IsClaimed);
    if (const EventQuest& box = open == boxes.end() ? boxes.back() : *open) {
      DrawBox(box);
      // The distance to the open box is the number of boxes claimed before it: with the first two
      // claimed this reads 2/4, and at the end 4/4. A box claimed out of turn, behind an open one,
      // isn't counted.
      SetUI_Text(m_BoxCountText, Format("{0}/{1}", open - boxes.begin(), boxes.size()));
    }
    const auto wins = EventQuests::Read({80484, 80487}, Kept::Once);
    // The last milestone is told apart by its address, so Show has to pass on the elements of this
    // very list and not copies of them. It alone gets a label, the others an empty one.
    m_Milestones->Show(wins, [&](const EventQuest& quest) {
      return &quest == &wins.back() ? Format("<color=#ffe682>{0}</color>/{1}", quest.count, quest->require) : "";
    });
  }
  void DrawBox(const EventQuest& box) {
    constexpr std::int32_t fightsToBox = 72030, fights = 5;
    // Kept for OnButtonReceive, which has no other way to know which box is on show.
    m_nDailyQuestIndex = box->index;
    const bool isReached = box.count >= box->require;
    // Each box starts its five steps afresh, so 12 fights towards 15 light two lamps. At 15 the
    // remainder would be 0 and the lamps would go dark, so a reached box is given all five. This
    // relies on requirements that are multiples of five.
    const std::int32_t steps = isReached ? fights : box.count % fights;
    SetUI_Text(m_ValueText,
               ResManagerMessage::GetMsg(
                   fightsToBox, Format(isReached ? "<color=#ffe682>{0}</color>" : "<color=#f54b69>{0}</color>", steps),
                   fights));
    SetUI_ButtonInteractable(m_RecieveButton, box.IsWaiting());
    for (std::int32_t step = 0; const Ref<Object>& lamp : m_lArenaEnterGauge) SetUI_ActiveSelf(lamp, step++ < steps);
    // Drops are numbered from 1 within the box's reward group. A card whose number has no row in
    // the table keeps what it showed before.
    for (std::int32_t number = 0; const Ref<SlotItemCard>& card : m_lRandomRewardItem)
      if (const auto drop = DataItem_Itemdrop::Instance()->GetResource(++number, box->reward_group))
        PageParts::ShowItem(card, drop->excelData.reward_itemidx, drop->excelData.itemcount);
  }
  // The index is that of the box last drawn, and DrawBox lets the button be pressed just while
  // that box's reward waits.
  void OnButtonReceive() { Net::SendPacket_QuestReward(m_nDailyQuestIndex); }

  std::vector<Ref<Object>> m_lArenaEnterGauge;
  std::vector<Ref<SlotItemCard>> m_lRandomRewardItem;
  Ref<Text> m_ValueText, m_BoxCountText;
  Ref<Button> m_RecieveButton;
  std::int32_t m_nDailyQuestIndex = 0;
};
REGISTER_COMPONENT(KxGamePopup_Event_Arena);

/// The guild's dungeons.
class KxGamePopup_Event_GuildSubjugation : public MilestonePage {
 public:
  void Describe(Fields& f) override {
    MilestonePage::Describe(f);
    FIELDS(f, m_lStageQuestRow);
  }

 private:
  void Draw() override {
    constexpr std::int32_t receive = 20122, received = 20396, inAll = 72046;
    EventQuests::ForCards(
        m_lStageQuestRow, EventQuests::Read({80440, 80444}, Kept::Once), [](QuestRow& row, const EventQuest& quest) {
          row.Show(quest, PageParts::Fraction(quest.count, quest->require));
          // The plus signs turn the constants into plain values, so the lambda can use them
          // without capturing them.
          SetUI_ButtonText(row.RecieveButton, ResManagerMessage::GetMsg(quest.IsClaimed() ? +received : +receive));
        });
    // These milestones are quests apart from the stages above, so the gauge has its own progress
    // and doesn't add up the rows.
    const auto filled = m_Milestones->Show(EventQuests::Read({80445, 80450}, Kept::Once), Milestones::Times);
    SetGaugeTitle(ResManagerMessage::GetMsg(inAll, filled.value, filled.maximum));
  }
  std::vector<Ref<QuestRow>> m_lStageQuestRow;
};
REGISTER_COMPONENT(KxGamePopup_Event_GuildSubjugation);
