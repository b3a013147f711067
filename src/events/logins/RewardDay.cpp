/*
 * Fills the card of one login day: a text with a line for each reward, an item slot for the main
 * reward alone, and a panel that marks the day as reached.
 */
#include "events/logins/RewardDay.h"

#include "cards/item/SlotItemCard.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Text.h"
#include "events/common/EventQuest.h"
#include "events/common/PageParts.h"
#include "ui/UiSetters.h"

using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

REGISTER_COMPONENT(RewardDay);

namespace {
std::string RewardLine(const char* before, std::int32_t itemID, std::int32_t count) {
  const std::string name = PageParts::ItemName(itemID);
  // Without a name the whole line goes, its line break included; a count of 1 is not written out.
  if (name.empty()) return "";
  return before + name + (count > 1 ? Format(" <color=#ffe682>x{0:#,0}</color>", count) : "");
}
}  // namespace

void RewardDay::Describe(Fields& f) { FIELDS(f, DayText, ItemNameText, slotItemCard, CompletePanel); }

void RewardDay::Show(const EventQuest& day, int subRewards, bool isReached) {
  constexpr std::int32_t dayNumber = 21234;
  std::string rewards = RewardLine("", day->rewarditem, day->count);
  // Reads from index 1 up to and including subRewards, so both arrays must reach that far.
  for (int i = 1; i <= subRewards; ++i) rewards += RewardLine("\n", day->sub_reward[i], day->sub_reward_count[i]);
  SetUI_Text(DayText, ResManagerMessage::GetMsg(dayNumber, day->flow));
  SetUI_Text(ItemNameText, rewards);
  PageParts::ShowItem(slotItemCard, day->rewarditem);
  SetUI_ActiveSelf(CompletePanel, isReached);
}
