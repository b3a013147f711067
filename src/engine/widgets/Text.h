#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/drawing/Font.h"
#include "engine/widgets/Graphic.h"

enum class TextAnchor {
  UpperLeft,
  UpperCenter,
  UpperRight,
  MiddleLeft,
  MiddleCenter,
  MiddleRight,
  LowerLeft,
  LowerCenter,
  LowerRight
};

/// Text with marks: `<color=#rrggbb>`, `<color=#rrggbbaa>`, `<color=red>`, `<size=n>`, `<b>`, nested. Broken or unknown
/// marks print as text. Positions and lengths count UTF-16 units. Writing an equal text costs nothing.
class Text : public Graphic {
 public:
  const std::string& GetText() const { return text_; }
  void SetText(std::string_view text);
  Font* GetFont() const { return font_; }
  void SetFont(Font* font);
  int Size() const { return size_; }
  void SetSize(int size);
  void SetAlignment(TextAnchor alignment);
  float LineSpacing() const { return lineSpacing_; }
  void SetLineSpacing(float factor);
  bool Wraps() const { return wraps_; }
  void SetWraps(bool wraps);
  /// Marks off: for texts written by players.
  bool Marks() const { return marks_; }
  void SetMarks(bool marks);
  /// The largest size between the two at which the text fits its rectangle.
  bool BestFit() const { return bestFit_; }
  void SetBestFit(bool on, int minSize, int maxSize);
  int MinSize() const { return minSize_; }
  int MaxSize() const { return maxSize_; }

  /// In canvas units. The width never wraps; the height wraps to the width of the rectangle.
  float PreferredWidth() const;
  float PreferredHeight() const;
  /// "Measure this string with this text's settings for an area (canvas units)": answers in screen pixels, which the
  /// callers divide by the canvas scale.
  float MeasureWidth(std::string_view text, Vec2 area) const;
  float MeasureHeight(std::string_view text, Vec2 area) const;
  int LineCount(std::string_view text, float width) const;

  /// For fields that are typed into, in the text's own coordinates: where a caret before that byte of the text stands,
  /// and the byte whose place is nearest to a point. Best fit is not asked.
  Rect CaretBefore(int byte) const;
  int ByteAt(Vec2 localPoint) const;
  /// The areas that a part of the text covers, one a line.
  void AreasOf(int firstByte, int endByte, std::vector<Rect>& areas) const;

  /// The font of texts that name none; the theme sets it.
  static Font* DefaultFont();

  void Describe(Fields& f) override;
  void OnFieldsSet() override;

 protected:
  void BuildMesh(UiMesh& mesh) override;
  bool IsStale() const override;

 private:
  struct Placed;
  float CanvasScale() const;
  void Changed();           // what decides the size of the text
  int FittingSize() const;  // of best fit, else the own size
  Placed Lay(int size) const;
  std::string text_;
  Ref<Font> font_;  // none: the theme's
  int size_ = 24, minSize_ = 10, maxSize_ = 40;
  bool bold_ = false, wraps_ = true, marks_ = true, bestFit_ = false, overflows_ = true;
  TextAnchor alignment_ = TextAnchor::MiddleCenter;
  float lineSpacing_ = 1;
  mutable float preferredWidth_ = -1, preferredHeight_ = -1, heightFor_ = -1, measuredScale_ = 0;
  float builtScale_ = 0;  // of the canvas, when the mesh was built
  mutable std::uint32_t scaleSeen_ = 0;
};
