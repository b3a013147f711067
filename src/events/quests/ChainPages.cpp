// Pages with five chains of quests, each on one card that shows the stage the player is in.
#include <algorithm>
#include <array>
#include <vector>

#include "cards/quest/SlotQuestEventCard.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/ScrollView.h"
#include "events/common/EventPage.h"
#include "events/common/EventQuest.h"
#include "events/common/PageParts.h"
#include "events/common/QuestCards.h"

namespace {
using Chains = std::array<EventQuests::Range, 5>;

/// `isBounded`: a stage never shows more than its target.
void DrawChains(const std::vector<Ref<SlotQuestEventCard>>& cards, const Chains& chains, bool isBounded) {
  for (std::size_t i = 0; i < cards.size() && i < chains.size(); ++i) {
    const EventQuests::Stage stage = EventQuests::CurrentStage(chains[i]);
    if (!stage.quest) continue;
    const std::int32_t shown = isBounded ? std::min(stage.progress, stage.target) : stage.progress;
    // The row asks for the sum of all stages so far; the card tells only what this one adds.
    cards[i]->SetCardData(stage.quest.View(), stage.quest.row->GetChallengeMissionName(stage.target),
                          PageParts::Fraction(shown, stage.target), PageParts::Fraction(stage.done, chains[i].Count()));
  }
}
}  // namespace

/// The chains beside a calendar of the days on which the player came.
class FestivalPage : public EventPage {
 public:
  void Describe(Fields& f) override {
    EventPage::Describe(f);
    FIELDS(f, m_lApQuestCard, m_LoginQuestPanel, m_LoginQuestCard, m_LoginQuestCard_Today);
  }

 protected:
  void DrawFestival(const Chains& chains, EventQuests::Range days) {
    DrawChains(m_lApQuestCard, chains, true);
    m_LoginQuestPanel->Content()->DestroyChildren();
    for (EventQuest day : EventQuests::Read(days, EventQuests::Kept::Once)) {
      if (!day) continue;
      day.status = day.count >= day->require ? _tagQUESTSTATUS::FINISH : _tagQUESTSTATUS::PROGRESS;
      auto* const card = PageParts::AddCard<SlotQuestEventCard>(
          m_LoginQuestPanel->Content(), day.count == day->require ? m_LoginQuestCard_Today : m_LoginQuestCard);
      card->SetRecieveButtonActive(false);
      card->SetCardData(day.View());
    }
  }

 private:
  std::vector<Ref<SlotQuestEventCard>> m_lApQuestCard;
  Ref<ScrollView> m_LoginQuestPanel;
  Ref<Object> m_LoginQuestCard, m_LoginQuestCard_Today;
};

class KxGamePopup_Event_HappyNewYear : public FestivalPage {
  void Draw() override {
    DrawFestival({{{79600, 79619}, {79625, 79631}, {79635, 79638}, {79640, 79642}, {79650, 79650}}}, {79590, 79597});
  }
};
REGISTER_COMPONENT(KxGamePopup_Event_HappyNewYear);

class KxGamePopup_Event_Chuseok : public FestivalPage {
  void Draw() override {
    DrawFestival({{{80250, 80279}, {80290, 80299}, {80310, 80315}, {80320, 80322}, {80330, 80330}}}, {80220, 80226});
  }
};
REGISTER_COMPONENT(KxGamePopup_Event_Chuseok);

class KxGamePopup_Event_FairyReward : public EventPage {
 public:
  void Describe(Fields& f) override {
    EventPage::Describe(f);
    FIELDS(f, m_lOnceQuestCard);
  }

 private:
  void Draw() override {
    DrawChains(m_lOnceQuestCard, {{{80400, 80419}, {80420, 80429}, {80430, 80434}, {80435, 80435}, {80436, 80436}}},
               false);
  }
  std::vector<Ref<SlotQuestEventCard>> m_lOnceQuestCard;
};
REGISTER_COMPONENT(KxGamePopup_Event_FairyReward);
