/*
 * Turns a string into styled code points and breaks them into lines, in pixels. SetText pairs the
 * marks, leaves them out of the letters and makes a new style at each paired one. Break then walks
 * the letters and places them by the font's advances; where one has no room, LastSeam picks the
 * cut and EndLine closes the line. The language rules run at the first such question and their
 * answers stay in the letters, so a later Break with another width or size uses them again.
 * SetText must come before Break, and it throws letters and seams away.
 */
#include "engine/widgets/TextLines.h"

#include <unicode/brkiter.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <map>
#include <memory>
#include <optional>
#include <sstream>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Format.h"
#include "engine/drawing/Font.h"

// --- Marks

struct TextLines::Mark {
  enum Kind : std::uint8_t { Color, Size, Bold } kind = Bold;
  bool closes = false;
  ::Color color;
  float size = 0;
  std::size_t first = 0, end = 0;  // bytes of the text, the brackets included
  static constexpr std::size_t none = ~std::size_t(0);
  std::size_t partner = none;
};

// Takes off a pair of equal quotes, then reads `#` with six or eight hex digits, or a lower-case
// name from the table. Anything else gives none, and ReadMark then leaves the mark as text.
static std::optional<Color> ReadColor(std::string_view value) {
  if (value.size() >= 2 && (value[0] == '"' || value[0] == '\'') && value.back() == value[0])
    value = value.substr(1, value.size() - 2);
  if (!value.empty() && value[0] == '#') {
    value.remove_prefix(1);
    if (value.size() != 6 && value.size() != 8) return {};
    std::uint32_t number = 0;
    const auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), number, 16);
    // from_chars stops at the first sign that is no digit without an error, so `#12345g` is caught
    // by `end` alone.
    if (error != std::errc() || end != value.data() + value.size()) return {};
    // Six digits get full alpha: `#ff8000` becomes 0xff8000ff.
    return Color::Bytes(value.size() == 6 ? number << 8 | 0xFF : number);
  }
  static constexpr std::pair<std::string_view, std::uint32_t> names[] = {
      {"aqua", 0x00ffffff},    {"black", 0x000000ff},    {"blue", 0x0000ffff},      {"brown", 0xa52a2aff},
      {"cyan", 0x00ffffff},    {"darkblue", 0x0000a0ff}, {"fuchsia", 0xff00ffff},   {"gray", 0x808080ff},
      {"green", 0x008000ff},   {"grey", 0x808080ff},     {"lightblue", 0xadd8e6ff}, {"lime", 0x00ff00ff},
      {"magenta", 0xff00ffff}, {"maroon", 0x800000ff},   {"navy", 0x000080ff},      {"olive", 0x808000ff},
      {"orange", 0xffa500ff},  {"purple", 0x800080ff},   {"red", 0xff0000ff},       {"silver", 0xc0c0c0ff},
      {"teal", 0x008080ff},    {"white", 0xffffffff},    {"yellow", 0xffff00ff}};
  for (const auto& [name, rgba] : names)
    if (name == value) return Color::Bytes(rgba);
  return {};
}

/// The mark that begins at this "<"; none when it is no known mark.
std::optional<TextLines::Mark> TextLines::ReadMark(std::string_view text, std::size_t at) {
  // The `>` must come within 40 bytes after the `<`, so a lone `<` costs no search through the
  // rest of a long text.
  constexpr std::size_t longest = 40;
  std::string_view inside = text.substr(at + 1, longest);
  const std::size_t end = inside.find('>');
  if (end == std::string_view::npos) return {};
  inside = inside.substr(0, end);
  Mark mark;
  mark.first = at;
  // One past the `>`: for `<b>` at byte 10, `end` is 1 and the mark ends at 13.
  mark.end = at + end + 2;
  if (!inside.empty() && inside[0] == '/') {
    mark.closes = true;
    inside.remove_prefix(1);
    if (inside == "color") {
      mark.kind = Mark::Color;
      return mark;
    }
    if (inside == "size") {
      mark.kind = Mark::Size;
      return mark;
    }
    if (inside == "b") {
      mark.kind = Mark::Bold;
      return mark;
    }
    return {};
  }
  if (inside == "b") {
    mark.kind = Mark::Bold;
    return mark;
  }
  if (inside.starts_with("color=")) {
    const std::optional<Color> color = ReadColor(inside.substr(6));
    if (!color) return {};
    mark.kind = Mark::Color;
    mark.color = *color;
    return mark;
  }
  if (inside.starts_with("size=")) {
    inside.remove_prefix(5);
    int size = 0;
    const auto [stop, error] = std::from_chars(inside.data(), inside.data() + inside.size(), size);
    // Whole numbers from 1 to 500 with nothing behind them; `<size=12px>` stays text.
    if (error != std::errc() || stop != inside.data() + inside.size() || size < 1 || size > 500) return {};
    mark.kind = Mark::Size;
    mark.size = float(size);
    return mark;
  }
  return {};
}

/// Finds the marks that come in pairs; one without its partner is text.
void TextLines::PairMarks(std::string_view text, std::vector<Mark>& marks) {
  for (std::size_t at = text.find('<'); at != std::string_view::npos; at = text.find('<', at)) {
    if (const std::optional<Mark> mark = ReadMark(text, at)) {
      marks.push_back(*mark);
      at = mark->end;
    } else {
      // One byte on and no further: in `<<b>` the second `<` still begins a mark.
      ++at;
    }
  }
  // Each closes the last open one of its kind. Marks may cross: texts that appear letter by letter are cut up so.
  std::map<Mark::Kind, std::vector<std::size_t>> open;
  // In `<b><color=red></b></color>` marks 0 and 2 become partners, and so do 1 and 3. A closing
  // mark with nothing open, or an opening one that is not closed, keeps `none`.
  for (std::size_t i = 0; i < marks.size(); ++i) {
    std::vector<std::size_t>& ofKind = open[marks[i].kind];
    if (!marks[i].closes) {
      ofKind.push_back(i);
    } else if (!ofKind.empty()) {
      marks[ofKind.back()].partner = i;
      marks[i].partner = ofKind.back();
      ofKind.pop_back();
    }
  }
}

// Folds the open marks into one style in the order they were opened, so an inner colour or size
// replaces the outer one, while bold only adds. Index 0 is the text's own style; it also serves
// once 65536 styles exist, since a letter's index has 16 bits.
std::uint16_t TextLines::StyleIn(const std::vector<Mark>& marks, const std::vector<std::size_t>& open, bool bold,
                                 float scale) {
  if (open.empty() || styles_.size() > 0xFFFF) return 0;
  Style style{{}, false, bold, 0};
  for (const std::size_t i : open) {
    const Mark& mark = marks[i];
    if (mark.kind == Mark::Color) {
      style.color = mark.color;
      style.colored = true;
    } else if (mark.kind == Mark::Size) {
      style.size = std::max(1, RoundToInt(mark.size * scale));
    } else {
      style.bold = true;
    }
  }
  styles_.push_back(style);
  return static_cast<std::uint16_t>(styles_.size() - 1);
}

void TextLines::SetText(std::string_view text, bool marks, bool bold, float scale) {
  // The lines of the former text stay until Break runs, so Break must follow before anybody reads
  // Lines() again.
  letters_.clear();
  styles_.clear();
  styles_.push_back({{}, false, bold, 0});

  std::vector<Mark> found;
  if (marks && text.find('<') != std::string_view::npos) PairMarks(text, found);
  std::vector<std::size_t> open;  // marks that the next letter stands in
  std::uint16_t style = 0;
  std::size_t next = 0;
  for (std::size_t at = 0; at < text.size();) {
    while (next < found.size() && (found[next].partner == Mark::none || found[next].first < at)) ++next;
    if (next < found.size() && found[next].first == at) {
      const Mark& mark = found[next];
      at = mark.end;
      // The partner is taken out wherever it stands in `open`, since crossed marks don't close in
      // the reverse of the order they opened in.
      if (mark.closes)
        std::erase(open, mark.partner);
      else
        open.push_back(next);
      ++next;
      style = StyleIn(found, open, bold, scale);
      continue;
    }
    // Taken before NextCodePoint moves `at`, so that it names the byte where the letter begins.
    const std::uint32_t source = static_cast<std::uint32_t>(at);
    const char32_t code = NextCodePoint(text, at);
    // Variation selectors and joiners only tell how a neighbour looks.
    if (code == '\r' || code == 0x200D || (code >= 0xFE00 && code <= 0xFE0F)) continue;
    letters_.push_back({code, style, source});
  }
}

// --- Lines

/// Spaces hang at the end of their line.
static bool IsSpace(char32_t c) { return c == ' ' || c == '\t' || c == 0x3000 || (c >= 0x2000 && c <= 0x200B); }

static std::unique_ptr<icu::BreakIterator> LineRules(const char* language) {
  UErrorCode fault = U_ZERO_ERROR;
  return std::unique_ptr<icu::BreakIterator>(icu::BreakIterator::createLineInstance(language, fault));
}

/// Endings of Japanese words that the rules take for phrases of their own; they stand in every other sentence.
static bool IsEnding(const icu::UnicodeString& rest) {
  constexpr std::u16string_view endings[] = {u"しょう", u"さい", u"てい", u"てく", u"ます", u"すり", u"すく",
                                             u"する",   u"でき", u"しま", u"され", u"しな", u"なる"};
  return std::ranges::any_of(endings, [&rest](std::u16string_view ending) {
    return rest.startsWith(icu::ConstChar16Ptr(ending.data()), static_cast<std::int32_t>(ending.size()));
  });
}

// Shared by all texts. FindSeams reads it, so a new list changes nothing for letters whose seams
// are already found.
static std::vector<std::u16string> wholeWords;

void TextLines::KeepWhole(std::string_view words) {
  wholeWords.clear();
  std::istringstream lines{std::string(words)};
  for (std::string line; std::getline(lines, line);)
    if (!line.starts_with('#')) wholeWords.push_back(ToUtf16(line));
}

/// Whether these two signs stand side by side in a word that the rules don't know.
static bool IsWithinWord(std::u16string_view signs) {
  return std::ranges::any_of(wholeWords, [signs](const std::u16string& word) { return word.find(signs) != word.npos; });
}

/// Whether the rules tear a word there. `phrase`: where the phrase before `at` begins.
static bool TearsWord(const icu::UnicodeString& text, std::int32_t phrase, std::int32_t at, bool isJapanese) {
  constexpr auto isKanji = [](char16_t c) { return c >= 0x4E00 && c <= 0x9FFF; };
  constexpr auto isHiragana = [](char16_t c) { return c >= 0x3041 && c <= 0x309F; };
  constexpr auto isOneOf = [](char16_t c, std::u16string_view all) { return all.find(c) != all.npos; };
  // `at` counts UTF-16 units and must be above 0. At the last unit `at + 1` lies past the end,
  // where UnicodeString answers 0xFFFF, which is neither kanji nor hiragana.
  const char16_t last = text[at - 1], next = text[at], after = text[at + 1];
  if (isOneOf(last, u"、。，；：！？… ")) return false;
  if (IsEnding(text.tempSubString(at)) || IsWithinWord({text.getBuffer() + at - 1, 2})) return true;
  if (!isJapanese) return isKanji(next) && !isKanji(after);  // 找到一个|人。

  // Particles and single kanji: 25%|の, 毎|ターン, 傷|ついた, 攻撃|力の, 自分|以外.
  if (next == u'以' && isOneOf(after, u"外内上下降来")) return true;
  if (isOneOf(last, u"%」）")) return isHiragana(next);
  if (!isKanji(last)) return false;
  // The phrase so far is a single kanji, as in 毎|ターン, and stays with what follows.
  if (phrase == at - 1) return next > 0x3040 && next < 0xA000;  // no bracket or digit
  // A lone kanji that closes the word: in 攻撃|力の `next` is 力 and `after` the particle の. With a
  // hiragana outside the list, as in 見る, the break before the kanji stands.
  return isKanji(next) && !isKanji(after) && (!isHiragana(after) || isOneOf(after, u"のがをにはでもとへや"));
}

// Gives each letter its seam, so that none stays Unknown and LastSeam has to ask once a text.
// `within` tells where a line may end at all, `between` where a phrase begins; a phrase that
// begins where TearsWord objects counts as Joint.
void TextLines::FindSeams() {
  // The time that phrases take grows with the square of the text, and servers may send anything.
  constexpr std::size_t longestWithPhrases = 5000;
  // Those of Japanese know the words of Chinese and Korean too.
  static thread_local const auto between = LineRules("ja@lb=strict;lw=phrase"), within = LineRules("ja@lb=strict");
  icu::UnicodeString text;
  for (const Letter& letter : letters_) text.append(static_cast<UChar32>(letter.code));
  // The iterators live on from call to call and hold a text and a position, so they need this text
  // before the first question, and each thread has its own pair.
  between->setText(text);
  within->setText(text);
  const bool isJapanese =
      std::ranges::any_of(letters_, [](const Letter& l) { return l.code > 0x3040 && l.code < 0x3100; });
  std::int32_t at = 0, phrase = 0;
  for (Letter& letter : letters_) {
    const bool isPhrase = letters_.size() <= longestWithPhrases && between->isBoundary(at);
    const bool isBetween = isPhrase && at > 0 && !TearsWord(text, phrase, at, isJapanese);
    letter.seam = !within->isBoundary(at) ? Seam::None
                  : isBetween             ? Seam::Between
                  : isPhrase              ? Seam::Joint
                                          : Seam::Within;
    // Behind （ the count starts anew, so that a single kanji after the bracket is still seen as
    // one.
    if (isPhrase || (at > 0 && text[at - 1] == u'（')) phrase = at;
    // The loop goes by letters but the rules by UTF-16 units: a sign above U+FFFF moves this by 2,
    // or later seams would slip.
    at += U16_LENGTH(letter.code);
  }
}

// A better kind of seam wins over one further right: with Between at 5 and Within at 8, a line
// from 0 without room for letter 8 ends before 5. `last` itself may be the answer, and is when
// there is no seam. The result lies above `first`, so Break gets on.
std::uint32_t TextLines::LastSeam(std::uint32_t first, std::uint32_t last) {
  if (letters_[first].seam == Seam::Unknown) FindSeams();  // most texts never ask: they fit on one line
  for (const Seam seam : {Seam::Between, Seam::Joint, Seam::Within}) {
    for (std::uint32_t i = last; i > first; --i)
      if (letters_[i].seam == seam) return i;
    // Reached when the line holds no Between seam, so Joint, Within and hard cuts all count as
    // split.
    splitWords_ = true;
  }
  return last;
}

// Closes the line of letters from `first` up to but without `end`. Their x and advance must be set
// already, and the line above must be in lines_.
void TextLines::EndLine(Font& font, int size, std::uint32_t first, std::uint32_t end, float lineSpacing) {
  Line line{first, end - first};
  // Steps back over the hanging spaces; a line of nothing but spaces keeps width 0.
  for (std::uint32_t i = end; i > first && line.width == 0; --i)
    if (!IsSpace(letters_[i - 1].code)) line.width = letters_[i - 1].x + letters_[i - 1].advance;

  // An empty line is as tall as the text's own size. Otherwise the letters alone decide, so a line
  // made up of smaller marked sizes is lower.
  int tallest = first == end ? size : 0, last = 0;
  for (std::uint32_t i = first; i < end; ++i) {
    const int own = SizeOf(letters_[i], size);
    if (own != last) tallest = std::max(tallest, own);
    last = own;
  }
  const Font::Line measures = font.LineOf(tallest);
  line.ascent = measures.ascent;
  line.height = measures.height;
  if (!lines_.empty()) {
    const Line& above = lines_.back();
    // Spacing stretches the step between lines, not the last line: two lines of height 30 at 1.5
    // put the second at 45 and make the text 75 high.
    line.top = above.top + above.height * lineSpacing;
  }
  width_ = std::max(width_, line.width);
  height_ = line.top + line.height;
  lines_.push_back(line);
}

void TextLines::Break(Font& font, int size, float width, float lineSpacing, int shape) {
  constexpr float rounding = 0.05f;  // a text laid out at exactly its own width stays on its line
  lines_.clear();
  width_ = height_ = 0;
  splitWords_ = false;
  if (letters_.empty()) return;
  // With shape 40 and size 20 the factor is 0.5, so an advance of 30 counts as 15. Letters whose
  // size a mark tells are measured at that size and not scaled.
  const float factor = shape > 0 && shape != size ? float(size) / float(shape) : 1;

  std::uint32_t first = 0;
  float x = 0;
  const std::uint32_t count = static_cast<std::uint32_t>(letters_.size());
  for (std::uint32_t i = 0; i < count; ++i) {
    Letter& letter = letters_[i];
    // The line feed belongs to no line, but still gets a place at the end of the one it closes.
    if (letter.code == '\n') {
      letter.x = x;
      letter.advance = 0;
      EndLine(font, size, first, i, lineSpacing);
      first = i + 1;
      x = 0;
      continue;
    }
    const Style& style = styles_[letter.style];
    const int pixels = style.size > 0 ? style.size : factor != 1 ? shape : size;
    const float scaled = style.size > 0 ? 1 : factor;
    letter.advance = font.GlyphOf(letter.code, pixels, style.bold).advance * scaled;
    if (i > first) {
      const Letter& before = letters_[i - 1];
      if (letter.code < 0x250 && before.code < 0x250 && before.style == letter.style)
        x += font.Kerning(before.code, letter.code, pixels) * scaled;
    }
    // The first letter of a line is placed even when it is too wide, or the loop would never pass
    // it.
    if (width >= 0 && i > first && x + letter.advance > width + rounding && !IsSpace(letter.code)) {
      const std::uint32_t end = LastSeam(first, i);
      EndLine(font, size, first, end, lineSpacing);
      first = end;
      // `end` is at least 1 here, so the unsigned index can't wrap.
      i = end - 1;  // its letters are placed again on the next line
      x = 0;
      continue;
    }
    letter.x = x;
    x += letter.advance;
  }
  // A text that ends in a line feed gets an empty last line here.
  EndLine(font, size, first, count, lineSpacing);
}
