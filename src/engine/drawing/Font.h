#pragma once

#include <string>
#include <string_view>

#include "engine/assets/Assets.h"

/// A typeface with its fallbacks: Latin, Hangul, Kana, Chinese characters and emoji come from one Font.
class Font final : public Asset {
 public:
  struct Glyph {
    Ref<Texture> texture;  // a page of the atlas; none: nothing to draw (a space)
    Rect uv;
    Rect box;  // pixels from the pen on the base line
    float advance = 0;
    bool colored = false;  // an emoji brings its own colours
  };
  struct Line {  // pixels, all of them positive: above the base line, below it, and from one line to the next
    float ascent = 0, descent = 0, height = 0;
  };
  /// From a font file of the system, by family name such as "NanumGothic".
  static Ref<Font> Create(std::string name, std::string_view family);
  /// `size` in pixels. Stays valid until the next frame's end.
  const Glyph& GlyphOf(char32_t codePoint, int size, bool bold = false);
  float Kerning(char32_t left, char32_t right, int size) const;
  Line LineOf(int size) const;
  /// Draws the glyphs into the atlas beforehand.
  void Prepare(std::string_view text, int size, bool bold = false);
  ~Font() override;

 private:
  Font() = default;
  struct Face* face_ = nullptr;
};
