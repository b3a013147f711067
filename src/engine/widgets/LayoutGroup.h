#pragma once

#include <vector>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

enum class Axis;
enum class TextAnchor;

/// Sizes an element asks of the group that arranges it; −1 = unset, 0 is a value. Who writes the fields directly marks
/// the element for rebuild.
class LayoutElement : public Component {
 public:
  float minWidth = -1, minHeight = -1, preferredWidth = -1, preferredHeight = -1, flexibleWidth = -1,
        flexibleHeight = -1;
  bool ignoresLayout = false;
  void Set(float preferredWidthNow, float preferredHeightNow);
  void OnEnable() override;
  void OnDisable() override;
  void OnFieldsSet() override;
  void Describe(Fields& f) override;
};

struct Padding {
  int left = 0, right = 0, top = 0, bottom = 0;
  void Describe(Fields& f);
  friend bool operator==(const Padding&, const Padding&) = default;
};

/// What an element asks for in one direction. Of the room beyond all preferred sizes each gets its flexible share.
struct Room {
  float min = 0, preferred = 0, flexible = 0;
};

/// Arranges its shown children in sibling order.
class LayoutGroup : public Component {
 public:
  Padding GetPadding() const { return padding_; }
  void SetPadding(Padding padding);
  void SetAlignment(TextAnchor alignment);

  /// On demand, valid within the same call: measure, then lay out one direction of this group now.
  void ComputeInputs();
  void LayHorizontally();
  void LayVertically();
  Vec2 PreferredSize() const;

  void OnEnable() override;
  void OnDisable() override;
  void OnRectChanged() override;
  void OnFieldsSet() override;
  void Describe(Fields& f) override;

 protected:
  friend struct LayoutPass;
  struct Item {
    Object* object;
    Room room;
  };
  std::vector<Item> Items(Axis axis) const;  // with what each child asks for
  virtual Room Measure(Axis axis) const = 0;
  virtual void Lay(Axis axis) = 0;
  virtual bool Controls(Axis) const { return true; }  // whether it resizes its children
  /// Whole padding of an axis, what comes before the first child, and where the rest goes: 0 start … 1 end.
  float PaddingOf(Axis axis) const;
  float StartOf(Axis axis) const;
  float AlignmentOf(Axis axis) const;
  void SetDirty();
  Padding padding_;
  TextAnchor alignment_{};

 private:
  mutable Room measured_[2];
  mutable unsigned measuredIn_[2] = {0, 0};  // which pass
};

class LineLayout : public LayoutGroup {
 public:
  float Spacing() const { return spacing_; }
  void SetSpacing(float spacing);
  void Describe(Fields& f) override;

 protected:
  explicit LineLayout(bool vertical) : vertical_(vertical) {}
  Room Measure(Axis axis) const override;
  void Lay(Axis axis) override;
  bool Controls(Axis axis) const override;

 private:
  bool IsAlong(Axis axis) const;
  const bool vertical_;
  float spacing_ = 0;
  bool controlsWidth_ = true, controlsHeight_ = true, expandsWidth_ = false, expandsHeight_ = false;
};
class RowLayout : public LineLayout {
 public:
  RowLayout() : LineLayout(false) {}
};
class ColumnLayout : public LineLayout {
 public:
  ColumnLayout() : LineLayout(true) {}
};

/// Cells of one size, line by line from the upper left.
class GridLayout : public LayoutGroup {
 public:
  void SetCellSize(Vec2 size);
  void SetSpacing(Vec2 spacing);
  void SetColumns(int columns);  // 0: as many as fit
  void Describe(Fields& f) override;

 protected:
  Room Measure(Axis axis) const override;
  void Lay(Axis axis) override;

 private:
  int ColumnsNow() const;
  Vec2 cellSize_{100, 100}, spacing_;
  int columns_ = 0;
};

/// Gives the own rectangle the preferred size of its content. A group that resizes the element goes first.
class ContentFitter : public Component {
 public:
  bool fitsWidth = false, fitsHeight = true;
  void OnEnable() override;
  void OnRectChanged() override;
  void OnFieldsSet() override;
  void Describe(Fields& f) override;
};

namespace Layout {
/// The element's group will be laid out again before the next drawing.
void MarkForRebuild(Object* element);
/// Rebuilds one layout and everything below it inside the call.
void Rebuild(Object* root);
Vec2 PreferredSizeOf(const Object* element);
/// Lays out all that is marked. With nothing marked it costs nothing.
void Settle();
}  // namespace Layout
