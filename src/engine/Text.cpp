/*
 * Measures text and turns it into quads, both through one shared TextLines that works in screen
 * pixels: sizes are multiplied by the canvas scale on the way in, and divided by it on the way
 * out. Setters that affect the layout end in Changed(), which drops the cached preferred sizes and
 * marks the graphic dirty. BuildMesh then picks the size, breaks the lines and places each glyph.
 * Lines in the shared layout last only until the next text is measured or built.
 */
#include "engine/Text.h"

#include <algorithm>
#include <cmath>

#include "engine/Canvas.h"
#include "engine/Fields.h"
#include "engine/Object.h"
#include "engine/TextLines.h"
#include "engine/UiChanges.h"

REGISTER_COMPONENT(Text);

static Ref<Font>& TheDefaultFont() {
  static Ref<Font> font;
  return font;
}

// Made at the first use, and again after SetDefaultFont was given null.
Font* Text::DefaultFont() {
  Ref<Font>& font = TheDefaultFont();
  if (!font) font = Font::Create("NanumGothic", "NanumGothic");
  return font;
}

void Text::SetDefaultFont(Font* font) { TheDefaultFont() = font; }

/// Where lines are laid out; its lists keep their memory from one text to the next.
static TextLines& Scratch() {
  static TextLines lines;
  return lines;
}

// Size 14 at scale 1.5 gives 21 pixels; tiny scales still give 1.
static int Pixels(float size, float scale) { return std::max(1, RoundToInt(size * scale)); }

// --- Settings

void Text::Changed() {
  // -1 stands for not measured yet.
  preferredWidth_ = preferredHeight_ = -1;
  SetDirty();
  if (object->ActiveInHierarchy()) UiTreeChanged(object);
}

void Text::SetText(std::string_view text) {
  if (text_ == text) return;
  text_ = text;
  Changed();
}

void Text::SetFont(Font* font) {
  if (font_ == font) return;
  font_ = font;
  Changed();
}

void Text::SetSize(int size) {
  if (size_ == size) return;
  size_ = size;
  Changed();
}

void Text::SetBold(bool bold) {
  if (bold_ == bold) return;
  bold_ = bold;
  Changed();
}

void Text::SetAlignment(TextAnchor alignment) {
  if (alignment_ == alignment) return;
  alignment_ = alignment;
  // Alignment moves lines but changes neither their breaks nor their sizes, so the measured sizes
  // stay valid.
  SetDirty();
}

void Text::SetLineSpacing(float factor) {
  if (lineSpacing_ == factor) return;
  lineSpacing_ = factor;
  Changed();
}

void Text::SetWraps(bool wraps) {
  if (wraps_ == wraps) return;
  wraps_ = wraps;
  Changed();
}

void Text::SetMarks(bool marks) {
  if (marks_ == marks) return;
  marks_ = marks;
  Changed();
}

void Text::SetBestFit(bool on, int minSize, int maxSize) {
  if (bestFit_ == on && minSize_ == minSize && maxSize_ == maxSize) return;
  bestFit_ = on;
  minSize_ = minSize;
  maxSize_ = maxSize;
  Changed();
}

void Text::Describe(Fields& f) {
  Graphic::Describe(f);
  f("text", text_)
      .optional("font", font_)("size", size_)("bold", bold_)("alignment", alignment_)("lineSpacing", lineSpacing_);
  f("wraps", wraps_)("marks", marks_)("bestFit", bestFit_)("minSize", minSize_)("maxSize", maxSize_);
  f("overflows", overflows_);
}

// Describe hands out the members themselves, past the setters, so what was derived from them is
// dropped here.
void Text::OnFieldsSet() { Changed(); }

// --- Measuring

float Text::CanvasScale() const {
  const Canvas* canvas = Canvas::Above(object);
  const float scale = canvas ? canvas->ScaleFactor() : 1;
  // Callers divide by the scale, so it must not be zero.
  return scale > 0 ? scale : 1;
}

static Font* FontOf(const Text& text) {
  Font* font = text.GetFont();
  return font ? font : Text::DefaultFont();
}

// In screen pixels, unlike PreferredWidth; the -1 given to Break stands for no wrapping.
float Text::MeasureWidth(std::string_view text, Vec2) const {
  Font* font = FontOf(*this);
  if (!font || text.empty()) return 0;
  const float scale = CanvasScale();
  TextLines& lines = Scratch();
  lines.SetText(text, marks_, bold_, scale);
  lines.Break(*font, Pixels(float(size_), scale), -1, lineSpacing_);
  return lines.Width();
}

float Text::MeasureHeight(std::string_view text, Vec2 area) const {
  Font* font = FontOf(*this);
  if (!font || text.empty()) return 0;
  const float scale = CanvasScale();
  TextLines& lines = Scratch();
  lines.SetText(text, marks_, bold_, scale);
  lines.Break(*font, Pixels(float(size_), scale), wraps_ ? area.x * scale : -1, lineSpacing_);
  return lines.Height();
}

float Text::PreferredWidth() const {
  const float scale = CanvasScale();
  if (measuredScale_ != scale) {
    // Both sizes share one measuredScale_, so both go at once; otherwise the other one would pass
    // for measured at the new scale.
    preferredWidth_ = preferredHeight_ = -1;
    measuredScale_ = scale;
  }
  if (preferredWidth_ < 0) preferredWidth_ = MeasureWidth(text_, {}) / scale;
  return preferredWidth_;
}

float Text::PreferredHeight() const {
  const float scale = CanvasScale(), width = object->Area().width;
  if (measuredScale_ != scale) {
    preferredWidth_ = preferredHeight_ = -1;
    measuredScale_ = scale;
  }
  // The height depends on the width only when lines wrap, so a resize without wrapping keeps the
  // cached value.
  if (preferredHeight_ < 0 || (wraps_ && heightFor_ != width)) {
    preferredHeight_ = MeasureHeight(text_, {width, 0}) / scale;
    heightFor_ = width;
  }
  return preferredHeight_;
}

int Text::LineCount(std::string_view text, float width) const {
  MeasureHeight(text, {width, 0});
  // Reads the lines that MeasureHeight just left in Scratch. For an empty text it returns before
  // laying out, and the lines there would be those of an earlier text.
  return text.empty() ? 0 : int(Scratch().Lines().size());
}

int Text::VisibleLines() const {
  const Rect area = object->Area();
  const float scale = CanvasScale();
  const float height = MeasureHeight(text_, area.Size());
  if (height <= 0) return 0;
  int fitting = 0;
  // Half a pixel of tolerance absorbs rounding: in an area 40 pixels high, a line that ends at
  // 40.4 counts, one that ends at 41 doesn't.
  for (const TextLines::Line& line : Scratch().Lines()) fitting += line.top + line.height <= area.height * scale + 0.5f;
  return fitting;
}

// Searches by halves for the largest size whose lines fit the rectangle without splitting a word.
// From 10 to 40 it tries 25 first, then 33 if that fits or 17 if not. The search uses scaled
// glyphs of the largest size; the result is then checked with glyphs of its own size and lowered
// while it doesn't fit.
int Text::FittingSize() const {
  Font* font = FontOf(*this);
  if (!bestFit_ || !font || text_.empty()) return size_;
  const float scale = CanvasScale();
  const Vec2 room = object->Area().Size() * scale;
  TextLines& lines = Scratch();
  lines.SetText(text_, marks_, bold_, scale);
  const int largest = std::max(maxSize_, minSize_), shape = Pixels(float(largest), scale);
  const auto fits = [&](int size, bool exactly) {
    const int pixels = Pixels(float(size), scale);
    lines.Break(*font, pixels, wraps_ ? room.x : -1, lineSpacing_, exactly ? 0 : shape);
    return lines.Height() <= room.y + 0.5f && lines.Width() <= room.x + 0.5f && !lines.SplitWords();
  };
  int low = std::max(1, minSize_), high = largest;  // the low one is taken whether or not it fits
  while (low < high) {
    // Rounded up so that the range shrinks each time: with 10 and 11 left, rounding down would try
    // 10 over and over.
    const int middle = (low + high + 1) / 2;
    if (fits(middle, false))
      low = middle;
    else
      high = middle - 1;
  }
  // Glyphs of the size itself may be a little wider than scaled ones.
  while (low > minSize_ && !fits(low, true)) --low;
  return std::max(1, low);
}

// --- Drawing

bool Text::IsStale() const {
  // Looks up the scale once for each version of the UI tree. True is therefore told only once:
  // asking again before the tree changes gives false.
  if (scaleSeen_ == UiNow().tree) return false;
  scaleSeen_ = UiNow().tree;
  return builtScale_ != CanvasScale();
}

void Text::BuildMesh(UiMesh& mesh) {
  // Noted before the early return, so that an empty text doesn't count as stale after a change of
  // scale.
  const float scale = builtScale_ = CanvasScale();
  Font* font = FontOf(*this);
  if (!font || text_.empty()) return;
  const Rect area = object->Area();
  const int size = Pixels(float(FittingSize()), scale);
  TextLines& lines = Scratch();
  lines.SetText(text_, marks_, bold_, scale);
  lines.Break(*font, size, wraps_ ? area.width * scale : -1, lineSpacing_);

  // The anchors count in rows of three: 5 gives column 2 and row 1, against the right edge and
  // halfway down.
  const int column = int(alignment_) % 3, row = int(alignment_) / 3;
  const float room = area.height * scale;
  // Negative when the lines are higher than the room: 60 pixels in 40, centred, start at -10 and
  // stick out equally above and below.
  const float top = std::round((room - lines.Height()) * (row == 0 ? 0 : row == 1 ? 0.5f : 1.0f));
  const Color own = GetColor();
  for (const TextLines::Line& line : lines.Lines()) {
    // Lines that stick out are left out whole, not cut.
    if (!overflows_ && (top + line.top < -0.5f || top + line.top + line.height > room + 0.5f)) continue;
    const float start = std::round((area.width * scale - line.width) * float(column) * 0.5f);
    const float base = std::round(top + line.top + line.ascent);  // from the top of the rectangle downwards
    for (std::uint32_t i = line.first; i < line.first + line.count; ++i) {
      const TextLines::Letter& letter = lines.Letters()[i];
      const TextLines::Style& style = lines.StyleOf(letter);
      // A marked colour is multiplied with the alpha of the text, so fading the text fades its
      // marked parts too.
      const Color color = style.colored ? style.color.WithAlpha(style.color.a * own.a) : own;
      if (color.a <= 0) continue;
      const Font::Glyph& glyph = font->GlyphOf(letter.code, lines.SizeOf(letter, size), style.bold);
      if (!glyph.texture) continue;
      mesh.Use(glyph.texture, glyph.colored ? UiInk::Texture : UiInk::Glyph);
      const float x = std::round(start + letter.x) + glyph.box.x, y = glyph.box.y - base;
      // Back from pixels to the units of the rectangle. Coloured glyphs keep their own colours and
      // take over only the alpha.
      mesh.Quad({area.x + x / scale, area.Top() + y / scale, glyph.box.width / scale, glyph.box.height / scale},
                glyph.uv, glyph.colored ? Color(1, 1, 1, color.a) : color);
    }
  }
}
