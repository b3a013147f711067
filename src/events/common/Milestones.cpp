/*
 * Draws a gauge with a reward card for each quest that has a row. Show throws away the old cards,
 * adds new ones at their share of the length and then fills the gauge on the same scale. That
 * scale ends at the last quest of the list, so the quests have to come with rising requirements.
 */
#include "events/common/Milestones.h"

#include <algorithm>
#include <utility>

#include "cards/quest/SlotQuestGaugeCard.h"
#include "core/Saturated.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Slider.h"
#include "events/common/EventQuest.h"
#include "events/common/PageParts.h"

REGISTER_COMPONENT(Milestones);

void Milestones::Describe(Fields& f) {
  FIELDS(f, m_Gauge, m_QuestRewardPanel, m_SlotQuestGaugeCard, m_SlotQuestGaugeCardBig, isVertical);
}

std::string Milestones::Times(const EventQuest& quest) {
  constexpr std::int32_t times = 20425;
  return ResManagerMessage::GetMsg(times, quest->require);
}

Milestones::Filled Milestones::Show(std::span<const EventQuest> quests, const CountText& countText, std::int32_t base) {
  m_QuestRewardPanel->DestroyChildren();
  // If the list is empty or its last entry has no row, the length is 0: cards stand at the start
  // and the gauge is empty. A negative length is ruled out because the clamp below needs its upper
  // bound to be at least 0.
  const std::int32_t span = !quests.empty() && quests.back() ? std::max(quests.back()->require - base, 0) : 0;
  bool hasBig = false;
  for (const EventQuest& quest : quests) {
    if (!quest) continue;
    // The exchange is reached only by a waiting quest, so the first of these gets the big card and
    // later ones the small.
    const bool isBig = quest.IsWaiting() && !std::exchange(hasBig, true);
    auto* const card = PageParts::AddCard<SlotQuestGaugeCard>(m_QuestRewardPanel,
                                                              isBig ? m_SlotQuestGaugeCardBig : m_SlotQuestGaugeCard);
    card->SetCardData(quest->index, quest.status, &quest != &quests.back(), countText(quest));
    // With a base of 100 and a last requirement of 500, a quest that requires 200 stands at 0.25.
    Place(card->object, span > 0 ? static_cast<float>(quest->require - base) / static_cast<float>(span) : 0);
  }
  const Filled filled{std::clamp(Saturated(std::int64_t{EventQuests::Last(quests).count} - base), 0, span), span};
  PageParts::SetGauge(m_Gauge, filled.value, filled.maximum);
  return filled;
}

/// By its anchor: the strip may not have been laid out yet.
void Milestones::Place(Object* card, float share) const {
  const Vec2 anchor = isVertical ? Vec2{0.5f, share} : Vec2{share, 0};
  card->SetAnchors(anchor, anchor);
  card->SetAnchoredPosition({});
}
