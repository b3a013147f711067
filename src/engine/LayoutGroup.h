#pragma once

#include "engine/Component.h"
#include "engine/Math.h"

enum class TextAnchor;

/// Sizes an element asks of the group that arranges it; −1 = unset, 0 is a value.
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
};

/// Arranges its shown children in sibling order.
class LayoutGroup : public Component {
 public:
  Padding GetPadding() const { return padding_; }
  void SetPadding(Padding padding);
  TextAnchor Alignment() const { return alignment_; }
  void SetAlignment(TextAnchor alignment);

  /// On demand, valid within the same call: measure, then lay out one direction of this group now.
  void ComputeInputs();
  virtual void LayHorizontally() = 0;
  virtual void LayVertically() = 0;
  virtual Vec2 PreferredSize() const = 0;

  void OnEnable() override;
  void OnDisable() override;
  void OnRectChanged() override;
  void OnFieldsSet() override;
  void Describe(Fields& f) override;

 protected:
  void SetDirty();
  Padding padding_;
  TextAnchor alignment_{};
};

class LineLayout : public LayoutGroup {
 public:
  float Spacing() const { return spacing_; }
  void SetSpacing(float spacing);
  void LayHorizontally() override;
  void LayVertically() override;
  Vec2 PreferredSize() const override;
  void Describe(Fields& f) override;

 protected:
  explicit LineLayout(bool vertical) : vertical_(vertical) {}

 private:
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

class GridLayout : public LayoutGroup {
 public:
  Vec2 CellSize() const { return cellSize_; }
  void SetCellSize(Vec2 size);
  Vec2 Spacing() const { return spacing_; }
  void SetSpacing(Vec2 spacing);
  int Columns() const { return columns_; }  // 0: as many as fit
  void SetColumns(int columns);
  void LayHorizontally() override;
  void LayVertically() override;
  Vec2 PreferredSize() const override;
  void Describe(Fields& f) override;

 private:
  Vec2 cellSize_{100, 100}, spacing_;
  int columns_ = 0;
};

/// Gives the own rectangle the preferred size of its content.
class ContentFitter : public Component {
 public:
  bool fitsWidth = false, fitsHeight = true;
  void Fit();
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
}  // namespace Layout
