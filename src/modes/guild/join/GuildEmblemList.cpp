/*
 * Builds one entry for each row of the emblem table, locks those above the guild's level, and
 * serves them to the grid's cells by index. MakeInvenList creates the entries and ends in
 * MakeItemList, which only lays them out, so OnFrame can lay them out again after a change of
 * width without touching the data. The handlers and GuildDataEmblemType have to be set before
 * MakeInvenList, which copies or compares them while it builds.
 */
#include "modes/guild/join/GuildEmblemList.h"

#include <algorithm>
#include <utility>

#include "data/guild/DataGuild_Guild_Emblem.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Math.h"
#include "engine/objects/Object.h"
#include "modes/guild/GuildText.h"

REGISTER_COMPONENT(GuildEmblemList);

void GuildEmblemList::MakeInvenList(std::int32_t nGuildLevel) {
  listShowGuideEmblem.clear();
  for (const auto& [index, row] : DataGuild_Guild_Emblem::Instance()->GetResEnumerator()) {
    const auto entry = Make<ImageShowData>();
    entry->slotSeqNo = static_cast<std::int32_t>(listShowGuideEmblem.size());
    entry->itemIndexNo = index;
    entry->strIconName = row->excelData.emblem_img_small;
    entry->ischeck = index == GuildDataEmblemType;
    // The opening level itself counts: an emblem that opens at 5 is locked at level 4 and free at
    // 5.
    entry->isdisable = nGuildLevel < row->excelData.emblem_open_lv;
    entry->strLockLevel = ResManagerMessage::GetMsg(GuildText::opensAtLevel, row->excelData.emblem_open_lv);
    entry->slotClickHandler = slotClickHandler;
    entry->slotCheckHandler = slotCheckHandler;
    listShowGuideEmblem.push_back(entry);
  }
  MakeItemList();
}

std::int32_t GuildEmblemList::MakeItemList() {
  const std::int32_t perLine = std::max(rowCount, 1);
  _totalItem = static_cast<std::int32_t>(listShowGuideEmblem.size());
  // Rounds up so that a partly filled line counts: 10 entries at 4 per line give (10 + 3) / 4 = 3
  // lines.
  tabScroll->Setup((_totalItem + perLine - 1) / perLine);
  for (const Ptr<ImageShowData>& entry : listShowGuideEmblem)
    if (entry->ischeck) tabScroll->SetMoveIndexRow(entry->slotSeqNo / perLine, false);
  return _totalItem;
}

// May exceed the number of entries, so ShowCell gives the cells past the end a null card.
std::int32_t GuildEmblemList::GetTotalItem() { return std::max(_totalItem, slotMaxCount); }

void GuildEmblemList::ShowCell(Object* cell, std::int32_t cellIndex) {
  const bool exists = cellIndex < std::ssize(listShowGuideEmblem);
  cell->Get<SlotImageCard>()->SetCardData(exists ? listShowGuideEmblem[cellIndex] : nullptr);
}

void GuildEmblemList::OnFrame() {
  if (!std::exchange(isResized_, false)) return;
  const float cell = (rowItemWidth > 0 ? rowItemWidth : tabScroll->ItemSize()) + static_cast<float>(rowItemSpacing);
  const std::int32_t fitting = std::max(ToInt(object->Size().x / cell), 1);
  // The new count is stored before the comparison, so MakeItemList already divides by it.
  if (std::exchange(rowCount, fitting) != fitting && !listShowGuideEmblem.empty()) MakeItemList();
}
