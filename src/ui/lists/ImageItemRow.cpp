/*
 * Shows one row of a picture grid inside a Ringscroll. When the row is bound to an index, Reload
 * makes the cells if needed, works out which pictures they stand for and lets the ImageItemList
 * above draw each one. The free width is then shared out among the cells, and OnFrame repeats this
 * whenever the row's width changes.
 */
#include "ui/lists/ImageItemRow.h"

#include <cmath>

#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/LayoutGroup.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(ImageItemRow);

void ImageItemList::Describe(Fields& f) {
  FIELDS(f, tabScroll, rowCount, isRowCountChange, rowItemWidth, rowItemSpacing);
}

void ImageItemRow::FindObjects() {
  isFindObjects = true;
  // A list or layout told in the fields wins; the search is only the fallback.
  if (!scriptGameInvenList) scriptGameInvenList = UtilFunction::FindParentByComponent<ImageItemList>(object);
  if (!layoutGroup) layoutGroup = object->Get<RowLayout>();
  if (!scriptGameInvenList || !cellTemplate) return;
  childRowCount = scriptGameInvenList->rowCount;
  object->DestroyChildren();
  listInvenItem.clear();
  for (std::int32_t i = 0; i < childRowCount; ++i) {
    Object* cell = UtilFunction::AddChild(object, cellTemplate);
    cell->SetName(Format("_ImageItemRow_{0:D3}", i));
    listInvenItem.push_back(cell);
  }
  // No real width equals it, so the next FollowWidth spreads the new cells even if the row is as
  // wide as before.
  rectWidth = 0;  // they are still to be spread
}

void ImageItemRow::Reload(Ringscroll* infinity, std::int32_t _index) {
  InfinityBaseItem::Reload(infinity, _index);
  // Cells are also made anew when the list's rowCount has changed since they were built.
  if (!isFindObjects || (scriptGameInvenList && childRowCount != scriptGameInvenList->rowCount)) FindObjects();
  const auto count = static_cast<std::int32_t>(listInvenItem.size());
  for (std::int32_t q = 0; q < count; ++q) {
    Object* cell = listInvenItem[q];
    // With 5 cells, row 2 holds the pictures 10 to 14. GetTotalItem is compared with this number,
    // so it has to count pictures, not rows.
    const std::int32_t cellIndex = _index * count + q;
    cell->SetName(Format("ImageItem_{0:D3}", cellIndex));
    scriptGameInvenList->ShowCell(cell, cellIndex);
    // After ShowCell, so this decides whether the cell is seen, whatever ShowCell did to it.
    UtilFunction::SetActiveObject(cell, cellIndex < scriptGameInvenList->GetTotalItem());
  }
  FollowWidth();  // a new row is drawn before its first frame
}

void ImageItemRow::OnFrame() { FollowWidth(); }

void ImageItemRow::FollowWidth() {
  const float width = std::abs(object->Size().x);
  if (width == rectWidth || !scriptGameInvenList || !scriptGameInvenList->isRowCountChange) return;
  rectWidth = width;
  SpreadCells(width);
}

/// What the cells leave free goes between them and to both sides.
void ImageItemRow::SpreadCells(float width) {
  if (!layoutGroup || listInvenItem.empty()) return;
  const ImageItemList& list = *scriptGameInvenList;
  const auto count = static_cast<float>(listInvenItem.size());
  const float cell = list.rowItemWidth > 0 ? list.rowItemWidth : ringscroll ? ringscroll->ItemSize() : 0;
  const auto told = static_cast<float>(list.rowItemSpacing);
  // Width 600, five cells of 100 and a told spacing of 10 leave 600 - 500 - 40 = 60. Each of the
  // six gaps gets 10 more: the spacing becomes 20, and the remaining 20 makes a padding of 10 on
  // both sides.
  float free = width - cell * count - (told != 0 ? told : layoutGroup->Spacing()) * (count - 1);
  if (told != 0) {
    const float extra = std::floor(free / (count + 1));
    // Computed from the told spacing, not from the layout's present one, so repeated spreading
    // doesn't add up. Without a told spacing the layout's own stays, and all free width goes to
    // the sides.
    layoutGroup->SetSpacing(extra + told);
    free -= extra * (count - 1);
  }
  Padding padding = layoutGroup->GetPadding();
  padding.left = padding.right = ToInt(free / 2);
  layoutGroup->SetPadding(padding);
}

// Only cellTemplate has no fallback; FindObjects looks for the other two.
void ImageItemRow::Describe(Fields& f) {
  OPTIONAL_FIELDS(f, scriptGameInvenList);
  FIELDS(f, cellTemplate);
  OPTIONAL_FIELDS(f, layoutGroup);
}
