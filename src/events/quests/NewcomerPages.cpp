// The pages that run for some weeks after an account is made.
#include <utility>
#include <vector>

#include "cards/quest/SlotQuestEventCard.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/quest/QuestType.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "events/common/EventPage.h"
#include "events/common/EventQuest.h"
#include "events/common/PageParts.h"
#include "events/common/QuestCards.h"
#include "net/records/Account.h"
#include "net/requests/events/EventPages.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf;

namespace {
/// The end of the page is also that of its countdown, but for accounts from before the pages had their own.
std::int32_t NewcomerEnd(_tagEVENT_TYPE page, std::int32_t daysOfOldest, std::int32_t daysOfLater) {
  const std::int32_t registered = UserData::sCharacterData->RegDate;
  // An account registered at the configured time or later takes its end from the event itself. The
  // test includes the very second of opening.
  if (registered >= DataMain_Config::GetConfigInt("c_newbie_quest_2_3_open_time"))
    return Net::GetEventExpireTime(page, false);
  // Older accounts have no such end, so it is counted in days from their registration. For the
  // tower that is 60 days if they registered before m_nNewEventTime2 and 67 if at that time or
  // after, each day being turned into seconds to match RegDate.
  return registered + (registered < Net::m_nNewEventTime2 ? daysOfOldest : daysOfLater) * secondsPerDay;
}
}  // namespace

/// Ten floors of the tower, with a mark at the first that isn't rewarded.
class KxGamePopup_Event_Tower : public EventPage {
 public:
  void Describe(Fields& f) override {
    EventPage::Describe(f);
    FIELDS(f, m_lSlotQuestCard);
  }

 private:
  // This replaces the end time of the base page, so that each account has its own.
  std::int32_t EndTime() const override { return NewcomerEnd(_tagEVENT_TYPE::EVENT_TOWER, 60, 67); }
  void Draw() override {
    // The mark is shared by all the cards of one draw, and starts unset at each draw so that it
    // can move on to a later floor.
    bool isMarked = false;
    EventQuests::ForCards(m_lSlotQuestCard, EventQuests::Read({79532, 79541}, EventQuests::Kept::Once),
                          [&](SlotQuestEventCard& card, const EventQuest& floor) {
                            card.SetCardData(floor.View(), std::to_string(floor->require));
                            // For a claimed floor the test stops before the exchange, and the mark
                            // stays free. The first unclaimed floor gets false back and shows the
                            // mark, and the floors after it get true and hide it. With floors one
                            // to three claimed the mark is on the fourth, and with all ten claimed
                            // on none. The cards have to be drawn in order for this.
                            SetUI_ActiveSelf(card.object->Find("Mark"),
                                             !floor.IsClaimed() && !std::exchange(isMarked, true));
                          });
  }
  std::vector<Ref<SlotQuestEventCard>> m_lSlotQuestCard;
};
REGISTER_COMPONENT(KxGamePopup_Event_Tower);

/// Six steps of a hero's growth.
class KxGamePopup_Event_GradeUp6_2 : public EventPage {
 public:
  void Describe(Fields& f) override {
    EventPage::Describe(f);
    FIELDS(f, m_lSlotQuestEventCard);
  }

 private:
  // Both groups of older accounts have the same 30 days, so the second date makes no difference
  // here.
  std::int32_t EndTime() const override { return NewcomerEnd(_tagEVENT_TYPE::EVENT_GRADEUP6_2, 30, 30); }
  void Draw() override {
    EventQuests::ForCards(m_lSlotQuestEventCard, EventQuests::Read({80200, 80205}, EventQuests::Kept::ByType),
                          [](SlotQuestEventCard& card, const EventQuest& quest) {
                            // The reward is given by name in the last argument, and the two texts
                            // before it are left empty.
                            card.SetCardData(quest.View(), {}, {}, PageParts::ItemName(quest->rewarditem));
                          });
  }
  std::vector<Ref<SlotQuestEventCard>> m_lSlotQuestEventCard;
};
REGISTER_COMPONENT(KxGamePopup_Event_GradeUp6_2);

/// Four quests about joining heroes.
class KxGamePopup_Event_HeroMixMaster : public EventPage {
 public:
  // The hero is set in the constructor, so it is known before the page looks for its objects.
  KxGamePopup_Event_HeroMixMaster() { m_SkeloHeroID = 9501; }
  void Describe(Fields& f) override {
    EventPage::Describe(f);
    FIELDS(f, m_lSlotQuestCard);
  }

 private:
  // The later group of older accounts has 74 days here, two weeks more than the earlier one.
  std::int32_t EndTime() const override { return NewcomerEnd(_tagEVENT_TYPE::EVENT_HEROMIXMASTER, 60, 74); }
  void Draw() override {
    EventQuests::ForCards(m_lSlotQuestCard, EventQuests::Read({79982, 79985}, EventQuests::Kept::ByType), DrawQuest);
  }
  /// A daily one shows either what is to do or its button.
  static void DrawQuest(SlotQuestEventCard& card, const EventQuest& quest) {
    card.SetCardData(quest.View(), {}, Format("<color=#FFE682>{0:#,0}/{1:#,0}</color>", quest.Shown(), quest->require));
    // Quests of other types keep the look that SetCardData gave them. The changes below are for
    // daily ones and come after it, so that they have the last word.
    if (_tagQUESTTYPE(quest->type) != _tagQUESTTYPE::DAILY_QUEST) return;
    // A claimed quest counts as reached too, so its button stays in view and the title and value
    // don't come back.
    const bool isReached = quest.IsWaiting() || quest.IsClaimed();
    for (const char* text : {"Title", "ValueText"}) SetUI_ActiveSelf(card.object->Find(text), !isReached);
    SetUI_ActiveSelf(card.object->Find("RecieveButton"), isReached);
  }
  std::vector<Ref<SlotQuestEventCard>> m_lSlotQuestCard;
};
REGISTER_COMPONENT(KxGamePopup_Event_HeroMixMaster);
