#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/base/Value.h"
#include "modes/guild/join/SlotImageCard.h"
#include "ui/lists/ImageItemRow.h"

/// All emblems in a grid; those above a guild's level are locked.
class GuildEmblemList : public ImageItemList {
 public:
  using ImageShowData = SlotImageCard::ImageShowData;

  void MakeInvenList(std::int32_t nGuildLevel);
  /// Shows the entries, the line of the guild's emblem first.
  std::int32_t MakeItemList() override;
  std::int32_t GetTotalItem() override;
  void ShowCell(Object* cell, std::int32_t cellIndex) override;
  void OnRectChanged() override { isResized_ = isRowCountChange; }
  void OnFrame() override;

  std::int32_t GuildDataEmblemType = 0;
  std::int32_t slotMaxCount = 0;  // at least so many cells
  std::function<bool(const Ptr<ImageShowData>&)> slotClickHandler, slotCheckHandler;

 private:
  std::vector<Ptr<ImageShowData>> listShowGuideEmblem;
  bool isResized_ = false;
};
