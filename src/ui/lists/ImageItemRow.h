#pragma once

#include <cstdint>
#include <vector>

#include "ui/lists/BaseItemList.h"
#include "ui/lists/InfinityBaseItem.h"

class RowLayout;

/// A list whose rows show several pictures side by side. It knows what stands in each cell.
class ImageItemList : public BaseItemList {
 public:
  std::int32_t rowCount = 5;        // cells in a row
  bool isRowCountChange = true;     // the cells are spread anew when the row gets another width
  float rowItemWidth = 0;           // 0: as wide as a slot of the list
  std::int32_t rowItemSpacing = 0;  // 0: as the row's layout says
  /// Beyond the last picture: an empty cell.
  virtual void ShowCell(Object* cell, std::int32_t cellIndex) = 0;
  void Describe(Fields& f) override;
};

/// A row of an ImageItemList.
class ImageItemRow : public InfinityBaseItem {
 public:
  void Reload(Ringscroll* infinity, std::int32_t _index) override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void FindObjects();
  void FollowWidth();
  void SpreadCells(float width);
  Ref<ImageItemList> scriptGameInvenList;  // the one above, when none was told
  Ref<Object> cellTemplate;
  Ref<RowLayout> layoutGroup;
  std::vector<Ref<Object>> listInvenItem;
  std::int32_t childRowCount = 0;
  float rectWidth = 0;
  bool isFindObjects = false;
};
