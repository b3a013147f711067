#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

class Font;

/// A text cut into styled letters and lines, all in pixels. The marks are read once by SetText; Break may then be
/// called for several widths and sizes.
class TextLines {
 public:
  struct Style {
    Color color;
    bool colored = false, bold = false;
    int size = 0;  // pixels told by a mark; 0: the text's own
  };
  /// Whether a line may end before a letter: between phrases; or within one that is too long for a line, at best where
  /// a word joins its ending.
  enum class Seam : std::uint8_t { Unknown, None, Within, Joint, Between };
  struct Letter {
    char32_t code;
    std::uint16_t style;
    std::uint32_t source;  // byte of the text it came from
    float x = 0;           // of the pen, from the start of the line
    float advance = 0;
    Seam seam = Seam::Unknown;
  };
  struct Line {
    std::uint32_t first, count;
    float width = 0;  // without the spaces at its end
    float top = 0;    // from the top of the text downwards
    float ascent = 0, height = 0;
  };

  /// What the game calls things, a word a line: no line ends within one, though its language's rules don't know it.
  static void KeepWhole(std::string_view words);
  /// `scale`: pixels for a unit, for the sizes that marks tell.
  void SetText(std::string_view text, bool marks, bool bold, float scale);
  /// Breaks into lines no wider than `width`; below 0: only where the text says so. `shape` is the pixel size whose
  /// glyphs are measured and scaled to `size`, so that a search for the best size draws no glyph of each size tried.
  void Break(Font& font, int size, float width, float lineSpacing, int shape = 0);

  const std::vector<Letter>& Letters() const { return letters_; }
  const std::vector<Line>& Lines() const { return lines_; }
  const Style& StyleOf(const Letter& letter) const { return styles_[letter.style]; }
  int SizeOf(const Letter& letter, int size) const {
    const int own = styles_[letter.style].size;
    return own > 0 ? own : size;
  }
  float Width() const { return width_; }
  float Height() const { return height_; }
  bool SplitWords() const { return splitWords_; }  // a phrase was wider than the line

 private:
  struct Mark;
  static std::optional<Mark> ReadMark(std::string_view text, std::size_t at);
  static void PairMarks(std::string_view text, std::vector<Mark>& marks);
  std::uint16_t StyleIn(const std::vector<Mark>& marks, const std::vector<std::size_t>& open, bool bold, float scale);
  void FindSeams();
  /// Where to end the line that begins at `first` and has no room for `last`.
  std::uint32_t LastSeam(std::uint32_t first, std::uint32_t last);
  void EndLine(Font& font, int size, std::uint32_t first, std::uint32_t end, float lineSpacing);
  std::vector<Letter> letters_;
  std::vector<Style> styles_;
  std::vector<Line> lines_;
  float width_ = 0, height_ = 0;
  bool splitWords_ = false;
};
