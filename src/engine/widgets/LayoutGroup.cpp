/*
 * Arranges the children of a UI element in a row, a column or a grid, one axis at a time. Items
 * gathers the children that take part together with the sizes they ask for. Measure turns these
 * into what the group itself asks for, and Lay divides the room the group really has and hands
 * each child its place through Placement::PlaceInGroup. Setters and enable or disable events only
 * mark the element for a later rebuild. A grid that picks its own column count must have its width
 * before its height is measured, since the height follows from it.
 */
#include "engine/widgets/LayoutGroup.h"

#include <algorithm>

#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/LayoutPass.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/UiRect.h"

REGISTER_COMPONENT(RowLayout);
REGISTER_COMPONENT(ColumnLayout);
REGISTER_COMPONENT(GridLayout);

static float AlongAxis(Vec2 v, Axis axis) { return axis == Axis::Horizontal ? v.x : v.y; }

void Padding::Describe(Fields& f) { FIELDS(f, left, right, top, bottom); }

void LayoutGroup::SetPadding(Padding padding) {
  // An equal value returns early, so setting the same padding again causes no rebuild.
  if (padding_ == padding) return;
  padding_ = padding;
  SetDirty();
}

void LayoutGroup::SetAlignment(TextAnchor alignment) {
  if (alignment_ == alignment) return;
  alignment_ = alignment;
  SetDirty();
}

void LayoutGroup::SetDirty() { Layout::MarkForRebuild(object); }
void LayoutGroup::OnEnable() { SetDirty(); }
void LayoutGroup::OnDisable() { SetDirty(); }
void LayoutGroup::OnFieldsSet() { SetDirty(); }
// Changes that come from the placing itself are left out, or a layout would mark its own group for
// rebuild again.
void LayoutGroup::OnRectChanged() {
  if (!Placement::IsBeingPlaced(object)) SetDirty();
}

// Measures nothing itself: the new number makes sizes remembered under an older pass stale, so
// what follows measures afresh.
void LayoutGroup::ComputeInputs() { ++LayoutPass::number; }
void LayoutGroup::LayHorizontally() {
  ComputeInputs();
  Lay(Axis::Horizontal);
}
void LayoutGroup::LayVertically() {
  ComputeInputs();
  Lay(Axis::Vertical);
}

Vec2 LayoutGroup::PreferredSize() const {
  ++LayoutPass::number;
  return {LayoutPass::Measured(*this, Axis::Horizontal).preferred,
          LayoutPass::Measured(*this, Axis::Vertical).preferred};
}

void LayoutGroup::Describe(Fields& f) { f("pad", padding_)("align", alignment_); }

// Inactive children, those without a rectangle and those that ignore layout are left out here, so
// they cost no spacing and no grid cell either.
std::vector<LayoutGroup::Item> LayoutGroup::Items(Axis axis) const {
  std::vector<Item> items;
  items.reserve(object->Children().size());
  for (Object* child : object->Children()) {
    const UiRect* rect = Placement::RectOf(child);
    if (!child->Active() || !rect) continue;
    const LayoutParts parts(child);
    if (parts.element && parts.element->ignoresLayout) continue;
    if (Controls(axis)) {
      items.push_back({child, LayoutPass::Wish(child, parts, axis)});
    } else {
      // A child the group doesn't resize asks for exactly one size: its fitter's wish if it fits
      // this axis, else the size it has now. Min equals preferred, so it is never counted as able
      // to shrink.
      const bool fits = parts.fitter && (axis == Axis::Horizontal ? parts.fitter->fitsWidth : parts.fitter->fitsHeight);
      const float size = fits ? LayoutPass::Wish(child, parts, axis).preferred : AlongAxis(rect->size, axis);
      items.push_back({child, {size, size, 0}});
    }
  }
  return items;
}

float LayoutGroup::PaddingOf(Axis axis) const {
  return static_cast<float>(axis == Axis::Horizontal ? padding_.left + padding_.right : padding_.top + padding_.bottom);
}
float LayoutGroup::StartOf(Axis axis) const {
  return static_cast<float>(axis == Axis::Horizontal ? padding_.left : padding_.top);
}
// Relies on anchors being numbered row by row, three to a row: 5 gives 5 % 3 = 2, so 1 across (the
// end), and 5 / 3 = 1, so 0.5 down (the middle).
float LayoutGroup::AlignmentOf(Axis axis) const {
  const int place = static_cast<int>(alignment_);
  return static_cast<float>(axis == Axis::Horizontal ? place % 3 : place / 3) / 2;
}

// --- Rows and columns

void LineLayout::SetSpacing(float spacing) {
  if (spacing_ == spacing) return;
  spacing_ = spacing;
  SetDirty();
}

bool LineLayout::IsAlong(Axis axis) const { return vertical_ == (axis == Axis::Vertical); }
bool LineLayout::Controls(Axis axis) const { return axis == Axis::Horizontal ? controlsWidth_ : controlsHeight_; }

// Along the line the wishes add up, across it the largest counts. Children preferring 30 and 50
// with spacing 10 and padding 5 + 5 make 100 along and 60 across.
Room LineLayout::Measure(Axis axis) const {
  const std::vector<Item> items = Items(axis);
  const bool expands = axis == Axis::Horizontal ? expandsWidth_ : expandsHeight_;
  Room all;
  for (const Item& item : items) {
    // Expanding raises a share to at least 1 but keeps a larger one, as Lay does too.
    const float flexible = expands ? std::max(item.room.flexible, 1.0f) : item.room.flexible;
    if (IsAlong(axis)) {
      all.min += item.room.min;
      all.preferred += item.room.preferred;
      all.flexible += flexible;
    } else {
      all.min = std::max(all.min, item.room.min);
      all.preferred = std::max(all.preferred, item.room.preferred);
      all.flexible = std::max(all.flexible, flexible);
    }
  }
  float around = PaddingOf(axis);
  // Empty is ruled out first because the unsigned size() - 1 would wrap round to a huge number.
  if (IsAlong(axis) && !items.empty()) around += spacing_ * static_cast<float>(items.size() - 1);
  all.min += around;
  all.preferred += around;
  return all;
}

void LineLayout::Lay(Axis axis) {
  std::vector<Item> items = Items(axis);
  if (items.empty()) return;
  const bool expands = axis == Axis::Horizontal ? expandsWidth_ : expandsHeight_;
  const float room = AlongAxis(object->Size(), axis) - PaddingOf(axis), start = StartOf(axis),
              align = AlignmentOf(axis);
  if (expands)
    for (Item& item : items) item.room.flexible = std::max(item.room.flexible, 1.0f);

  if (!IsAlong(axis)) {
    for (const Item& item : items) {
      float size = item.room.preferred;
      // A flexible child fills the room, another gets its preferred size cut to the room, and
      // neither goes below its min. With room 80, preferred 100 and min 90 it becomes 90, and
      // centred it sticks out by 5 on both sides.
      if (Controls(axis)) size = std::max(item.room.flexible > 0 ? room : std::min(size, room), item.room.min);
      Placement::PlaceInGroup(item.object, axis, start + (room - size) * align, size);
    }
    return;
  }

  float min = 0, preferred = 0, flexible = 0;
  for (const Item& item : items) {
    min += item.room.min;
    preferred += item.room.preferred;
    flexible += item.room.flexible;
  }
  // What the children can share once the gaps are paid. With left 100 and children of 20 to 80 and
  // 20 to 40, min is 40 and preferred 120, so grown is 60 / 80 = 0.75 and they get 65 and 35.
  const float left = room - spacing_ * static_cast<float>(items.size() - 1);
  // Between the smallest and the preferred sizes all give way alike; what is left beyond goes to the flexible ones.
  const float grown = preferred > min ? Clamp01((left - min) / (preferred - min)) : 1;
  const float spare = left - preferred;
  float at = start;
  // With nobody to take the spare room the whole line moves by the alignment.
  if (spare > 0 && flexible <= 0) at += spare * align;
  if (left < min) at += (left - min) * align;
  for (const Item& item : items) {
    const float wish = Lerp(item.room.min, item.room.preferred, grown);
    // Spare 30 with shares 1 and 2 gives 10 and 20.
    const float share = spare > 0 && flexible > 0 ? spare * item.room.flexible / flexible : 0;
    // A child that isn't resized keeps its size, but its slot still grows by the share and the
    // child is aligned inside it.
    const float size = Controls(axis) ? wish + share : item.room.preferred;
    Placement::PlaceInGroup(item.object, axis, at + (wish + share - size) * align, size);
    at += wish + share + spacing_;
  }
}

void LineLayout::Describe(Fields& f) {
  LayoutGroup::Describe(f);
  f("gap", spacing_)("controlsWidth", controlsWidth_)("controlsHeight", controlsHeight_);
  f("expandsWidth", expandsWidth_)("expandsHeight", expandsHeight_);
}

// --- Grid

void GridLayout::SetCellSize(Vec2 size) {
  if (cellSize_ == size) return;
  cellSize_ = size;
  SetDirty();
}
void GridLayout::SetSpacing(Vec2 spacing) {
  if (spacing_ == spacing) return;
  spacing_ = spacing;
  SetDirty();
}
void GridLayout::SetColumns(int columns) {
  if (columns_ == columns) return;
  columns_ = columns;
  SetDirty();
}

// One gap is added to the width because the last cell needs none after it: 320 wide with cells of
// 100 and gaps of 10 gives 330 / 110 = 3. At least one column remains however narrow the group is,
// which also keeps the divisions by this number valid.
int GridLayout::ColumnsNow() const {
  if (columns_ > 0) return columns_;
  const float step = cellSize_.x + spacing_.x;
  if (step <= 0) return 1;
  // A cell that fits but for rounding still fits.
  return std::max(1, FloorToInt((object->Size().x - PaddingOf(Axis::Horizontal) + spacing_.x + 0.001f) / step));
}

Room GridLayout::Measure(Axis axis) const {
  const int count = static_cast<int>(Items(axis).size());
  const float cell = AlongAxis(cellSize_, axis), gap = AlongAxis(spacing_, axis), around = PaddingOf(axis);
  // One gap fewer than cells: 3 cells of 100 with gaps of 10 take 320. The lower bound leaves just
  // the padding when there are no cells.
  const auto length = [&](int cells) { return around + std::max(0.0f, float(cells) * (cell + gap) - gap); };
  if (axis == Axis::Vertical) {
    // Rounds up so that a partly filled line counts: 7 children in 3 columns need (7 + 2) / 3 = 3
    // lines.
    const float high = length((count + ColumnsNow() - 1) / ColumnsNow());
    return {high, high, 0};
  }
  // Fewer children than columns take only the width they fill.
  if (columns_ > 0) return {length(std::min(columns_, count)), length(std::min(columns_, count)), 0};
  // As many as fit: the width is for others to tell.
  return {length(std::min(1, count)), std::max(length(std::min(1, count)), Placement::RectOf(object)->ownSize.x), 1};
}

void GridLayout::Lay(Axis axis) {
  const std::vector<Item> items = Items(axis);
  const int count = static_cast<int>(items.size()), columns = ColumnsNow();
  const int lines = axis == Axis::Horizontal ? std::min(columns, count) : (count + columns - 1) / columns;
  const float cell = AlongAxis(cellSize_, axis), step = cell + AlongAxis(spacing_, axis);
  // The block of cells is aligned as a whole, so a partly filled last line still starts at the
  // first column.
  const float spare =
      AlongAxis(object->Size(), axis) - PaddingOf(axis) - (float(lines) * step - AlongAxis(spacing_, axis));
  const float start = StartOf(axis) + spare * AlignmentOf(axis);
  for (int i = 0; i < count; ++i) {
    const int line = axis == Axis::Horizontal ? i % columns : i / columns;
    Placement::PlaceInGroup(items[static_cast<std::size_t>(i)].object, axis, start + float(line) * step, cell);
  }
}

void GridLayout::Describe(Fields& f) {
  LayoutGroup::Describe(f);
  f("cell", cellSize_)("gap", spacing_)("columns", columns_);
}
