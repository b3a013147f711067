/*
 * Measures a text, fits its size, turns it into glyph quads and finds letters by place. Setters
 * drop the cached sizes or mark the mesh dirty; BuildMesh later takes a size from FittingSize,
 * lets Lay break and align the lines, and adds quads for the letters that show. Measuring and
 * laying out share one Scratch, so what is read from it lasts only until the next of either. Lines
 * are computed in pixels at the canvas scale, while rectangles and preferred sizes are in units.
 */
#include "engine/widgets/Text.h"

#include <algorithm>
#include <cmath>

#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/LayoutGroup.h"
#include "engine/widgets/TextLines.h"
#include "engine/widgets/UiChanges.h"

REGISTER_COMPONENT(Text);

static Ref<Font>& TheDefaultFont() {
  static Ref<Font> font;
  return font;
}

Font* Text::DefaultFont() {
  Ref<Font>& font = TheDefaultFont();
  // Made on the first request and then kept; while the reference is empty, each request tries
  // again.
  if (!font) font = Font::Create("NanumGothic", "NanumBarunGothic");
  return font;
}

/// Where lines are laid out; its lists keep their memory from one text to the next.
static TextLines& Scratch() {
  static TextLines lines;
  return lines;
}

// Whole pixels, at least 1, so that a tiny scale never asks for a size of zero: size 20 at scale
// 1.3 gives 26.
static int Pixels(float size, float scale) { return std::max(1, RoundToInt(size * scale)); }

// --- Settings

void Text::Changed() {
  // A negative size means not measured yet; the next request for a preferred size measures again.
  preferredWidth_ = preferredHeight_ = -1;
  SetDirty();
  Layout::MarkForRebuild(object);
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

void Text::SetAlignment(TextAnchor alignment) {
  if (alignment_ == alignment) return;
  alignment_ = alignment;
  // Alignment moves the lines but does not change their size, so the cached sizes and the layout
  // stay.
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

void Text::OnFieldsSet() { Changed(); }

// --- Measuring

float Text::CanvasScale() const {
  const Canvas* canvas = Canvas::Above(object);
  const float scale = canvas ? canvas->ScaleFactor() : 1;
  // Callers divide by the scale, so zero or less must not get out.
  return scale > 0 ? scale : 1;
}

static Font* FontOf(const Text& text) {
  Font* font = text.GetFont();
  return font ? font : Text::DefaultFont();
}

// The result is in pixels, which PreferredWidth divides by the scale. The width of -1 stands for
// no wrapping, so only line breaks in the text itself end a line.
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
  // Both sizes are dropped together because they share measuredScale_: if only one were, the other
  // would pass for measured at the new scale.
  if (measuredScale_ != scale) {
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
  // The width matters only to a wrapping text, whose height is measured again when the element
  // gets wider or narrower.
  if (preferredHeight_ < 0 || (wraps_ && heightFor_ != width)) {
    preferredHeight_ = MeasureHeight(text_, {width, 0}) / scale;
    heightFor_ = width;
  }
  return preferredHeight_;
}

int Text::LineCount(std::string_view text, float width) const {
  // Called for the lines it leaves in Scratch, not for its result. For an empty text it returns
  // before touching them, hence the check below.
  MeasureHeight(text, {width, 0});
  return text.empty() ? 0 : int(Scratch().Lines().size());
}

// A binary search for the largest size whose lines fit the rectangle. Without best fit, a font or
// a text, the set size is returned as it is.
int Text::FittingSize() const {
  Font* font = FontOf(*this);
  if (!bestFit_ || !font || text_.empty()) return size_;
  const float scale = CanvasScale();
  const Vec2 room = object->Area().Size() * scale;
  TextLines& lines = Scratch();
  lines.SetText(text_, marks_, bold_, scale);
  constexpr int most = 500;
  const int least = std::clamp(minSize_, 1, most);  // is taken whether or not it fits
  // With a maximum below the minimum, both ends become the minimum. The search breaks lines with
  // glyphs of this largest size scaled down; only the last check uses those of the tried size.
  const int largest = std::clamp(maxSize_, least, most), shape = Pixels(float(largest), scale);
  const auto fits = [&](int size, bool exactly) {
    const int pixels = Pixels(float(size), scale);
    lines.Break(*font, pixels, wraps_ ? room.x : -1, lineSpacing_, exactly ? 0 : shape);
    // Half a pixel of tolerance keeps rounding from rejecting a size that just fits. A size at
    // which a word had to be split does not count as fitting.
    return lines.Height() <= room.y + 0.5f && lines.Width() <= room.x + 0.5f && !lines.SplitWords();
  };
  int low = least, high = largest;
  while (low < high) {
    // Rounds up, or the loop would not end: with 10 and 11 left, rounding down would try 10 again
    // and again while it fits.
    const int middle = (low + high + 1) / 2;
    if (fits(middle, false))
      low = middle;
    else
      high = middle - 1;
  }
  // Glyphs of the size itself may be a little wider than scaled ones.
  while (low > least && !fits(low, true)) --low;
  return low;
}

// --- Drawing

/// The lines of the own text in its rectangle. Lengths in pixels, downwards from the rectangle's top.
struct Text::Placed {
  // Refers to Scratch, so another measure or layout replaces these lines while this is still in
  // use.
  const TextLines& lines;
  Rect area;  // in units
  float scale;
  int size, column;
  float top;

  float StartOf(const TextLines::Line& line) const {
    // Columns 0, 1 and 2 take none, half and all of the free width: with 100 pixels free, a line
    // starts at 0, 50 or 100. Whole pixels keep the glyphs on the pixel grid.
    return std::round((area.width * scale - line.width) * float(column) * 0.5f);
  }
  Rect ToUnits(float x, float down, float width, float height) const {
    // A rectangle starts at its lower edge, so the height is added before turning the direction:
    // with top 50 and scale 2, 20 pixels high at 10 down gives y 35 and height 10.
    return {area.x + x / scale, area.Top() - (down + height) / scale, width / scale, height / scale};
  }
};

/// Below a centred text no last word stands alone: the lines above give it company.
static void FillLastLine(TextLines& lines, Font& font, int size, float lineSpacing) {
  const std::size_t count = lines.Lines().size();
  if (count < 2 || lines.SplitWords()) return;
  const TextLines::Line& last = lines.Lines().back();
  // Leaves the text alone if the last line is wider than a quarter of the widest, such as 120
  // under 400, or if it follows a line break of the text itself.
  if (last.width * 4 > lines.Width() || lines.Letters()[last.first - 1].code == '\n') return;
  // Looks for the narrowest width that needs no more lines than before and splits no word. The
  // wide end keeps to that throughout, and the search stops within a pixel.
  float narrow = lines.Width() / 2, wide = lines.Width();
  while (wide - narrow > 1) {
    const float middle = (narrow + wide) / 2;
    lines.Break(font, size, middle, lineSpacing);
    (lines.Lines().size() > count || lines.SplitWords() ? narrow : wide) = middle;
  }
  // The last width tried may have been one that failed, so the lines are broken once more at the
  // good one.
  lines.Break(font, size, wide, lineSpacing);
}

Text::Placed Text::Lay(int size) const {
  const float scale = CanvasScale();
  const Rect area = object->Area();
  TextLines& lines = Scratch();
  lines.SetText(text_, marks_, bold_, scale);
  // The alignment counts through the rows, three columns each: 5 is row 1, column 2, the middle
  // row at the right.
  const int pixels = Pixels(float(size), scale), row = int(alignment_) / 3, column = int(alignment_) % 3;
  if (Font* font = FontOf(*this)) {
    lines.Break(*font, pixels, wraps_ ? area.width * scale : -1, lineSpacing_);
    if (wraps_ && column == 1) FillLastLine(lines, *font, pixels, lineSpacing_);
  }
  const float above = (area.height * scale - lines.Height()) * float(row) * 0.5f;
  return {lines, area, scale, pixels, column, std::round(above)};
}

bool Text::IsStale() const {
  // Looks at the scale once for each value of the tree counter, which spares the walk to the
  // canvas while nothing in the tree has changed.
  if (scaleSeen_ == UiNow().tree) return false;
  scaleSeen_ = UiNow().tree;
  return builtScale_ != CanvasScale();
}

void Text::BuildMesh(UiMesh& mesh) {
  // Noted before the early return, so that an empty text does not go on counting as stale.
  builtScale_ = CanvasScale();
  Font* font = FontOf(*this);
  if (!font || text_.empty()) return;
  const Placed placed = Lay(FittingSize());
  const Color own = GetColor();
  for (const TextLines::Line& line : placed.lines.Lines()) {
    const float top = placed.top + line.top, room = placed.area.height * placed.scale;
    // Without overflow, a line that sticks out above or below by more than half a pixel is left
    // out whole, not cut.
    if (!overflows_ && (top < -0.5f || top + line.height > room + 0.5f)) continue;
    const float start = placed.StartOf(line), base = std::round(top + line.ascent);
    for (std::uint32_t i = line.first; i < line.first + line.count; ++i) {
      const TextLines::Letter& letter = placed.lines.Letters()[i];
      const TextLines::Style& style = placed.lines.StyleOf(letter);
      // A marked colour replaces the text's own but is still faded by it: alpha 0.5 under 0.5
      // gives 0.25.
      const Color color = style.colored ? style.color.WithAlpha(style.color.a * own.a) : own;
      if (color.a <= 0) continue;
      const Font::Glyph& glyph = font->GlyphOf(letter.code, placed.lines.SizeOf(letter, placed.size), style.bold);
      if (!glyph.texture) continue;
      // Chosen for each glyph before its quad, since neighbouring letters may lie in different
      // textures. Coloured glyphs keep their own colours and take only the alpha.
      mesh.Use(glyph.texture, glyph.colored ? UiInk::Texture : UiInk::Glyph);
      const float x = std::round(start + letter.x) + glyph.box.x;
      mesh.Quad(placed.ToUnits(x, base - glyph.box.Top(), glyph.box.width, glyph.box.height), glyph.uv,
                glyph.colored ? Color(1, 1, 1, color.a) : color);
    }
  }
}

// --- Places of letters

/// Where the pen stands before a letter, which may be the one after the line's last.
static float PenBefore(const TextLines& lines, const TextLines::Line& line, std::uint32_t letter) {
  if (letter < line.first + line.count) return lines.Letters()[letter].x;
  if (line.count == 0) return 0;
  const TextLines::Letter& last = lines.Letters()[line.first + line.count - 1];
  return last.x + last.advance;
}

Rect Text::CaretBefore(int byte) const {
  const Placed placed = Lay(size_);
  const auto& letters = placed.lines.Letters();
  if (letters.empty()) {  // where the first letter will stand
    Font* font = FontOf(*this);
    const float height = font ? font->LineOf(placed.size).height : float(placed.size), row = float(int(alignment_) / 3);
    const float room = placed.area.height * placed.scale, width = placed.area.width * placed.scale;
    return placed.ToUnits(width * float(placed.column) * 0.5f, (room - height) * row * 0.5f, 0, height);
  }
  // Finds the first letter that comes from this byte or a later one, so a byte that made no letter
  // leads to the next. Past the end it is the number of letters.
  std::uint32_t letter = 0;
  while (letter < letters.size() && int(letters[letter].source) < byte) ++letter;
  const auto& all = placed.lines.Lines();
  // Searches from the last line up, so a letter that begins a line puts the caret there and not at
  // the end of the line above.
  std::size_t at = all.size() - 1;
  while (at > 0 && all[at].first > letter) --at;
  const TextLines::Line& line = all[at];
  return placed.ToUnits(placed.StartOf(line) + PenBefore(placed.lines, line, letter), placed.top + line.top, 0,
                        line.height);
}

int Text::ByteAt(Vec2 localPoint) const {
  const Placed placed = Lay(size_);
  const auto& all = placed.lines.Lines();
  if (all.empty()) return 0;
  const float x = (localPoint.x - placed.area.x) * placed.scale,
              down = (placed.area.Top() - localPoint.y) * placed.scale;
  // Points above the text go to the first line and points below it to the last.
  std::size_t at = 0;
  while (at + 1 < all.size() && down >= placed.top + all[at + 1].top) ++at;
  const TextLines::Line& line = all[at];
  const float start = placed.StartOf(line);
  // The middle of a letter decides: if it starts at 10 and is 8 wide, a point at 13 is before it
  // and one at 15 after it.
  std::uint32_t letter = line.first;
  const auto& letters = placed.lines.Letters();
  while (letter < line.first + line.count && x > start + letters[letter].x + letters[letter].advance / 2) ++letter;
  // After the space that ended a wrapped line would be the start of the next one.
  if (letter > line.first && letter == line.first + line.count && at + 1 < all.size() && all[at + 1].first == letter)
    --letter;
  return letter < letters.size() ? int(letters[letter].source) : int(text_.size());
}

// Gives one rectangle for each line that the bytes touch; endByte itself is not included. What the
// list held before is dropped.
void Text::AreasOf(int firstByte, int endByte, std::vector<Rect>& areas) const {
  areas.clear();
  const Placed placed = Lay(size_);
  const auto& letters = placed.lines.Letters();
  for (const TextLines::Line& line : placed.lines.Lines()) {
    // Narrows the line's letters from both ends to those in the range; a line outside it ends up
    // empty and is skipped.
    std::uint32_t first = line.first, end = line.first + line.count;
    while (first < end && int(letters[first].source) < firstByte) ++first;
    while (end > first && int(letters[end - 1].source) >= endByte) --end;
    if (first == end) continue;
    const float left = letters[first].x, right = letters[end - 1].x + letters[end - 1].advance;
    areas.push_back(placed.ToUnits(placed.StartOf(line) + left, placed.top + line.top, right - left, line.height));
  }
}
