/*
 * Replaces a drop-down list's items with message texts, rebuilds its panel, makes room for all of
 * them and selects one.
 */
#include "modes/guild/join/Choices.h"

#include "data/resources/ResManagerMessage.h"
#include "engine/base/Value.h"
#include "ui/lists/DropDownList.h"

void OfferChoices(DropDownList& list, const std::vector<std::int32_t>& messages, std::int32_t chosen) {
  list.Items.clear();
  // The id is the size before the insertion, so the third text gets "2".
  for (const std::int32_t message : messages)
    list.Items.push_back(Make<DropDownListItem>(ResManagerMessage::GetMsg(message), std::to_string(list.Items.size())));
  list.RebuildPanel();
  list.SetItemsToDisplay(static_cast<std::int32_t>(messages.size()));
  list.SetItemIndex(chosen);
}
