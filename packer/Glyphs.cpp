#include "Glyphs.h"

#include <ft2build.h>

#include <cstdint>
#include <vector>
#include FT_FREETYPE_H

namespace {
constexpr int letterSize = 160;

/// Code points without the marks that only ask for the coloured form.
std::vector<char32_t> CodePoints(std::string_view text) {
  std::vector<char32_t> points;
  for (std::size_t i = 0; i < text.size();) {
    const auto lead = static_cast<unsigned char>(text[i++]);
    int more = lead >= 0xf0 ? 3 : lead >= 0xe0 ? 2 : lead >= 0xc0 ? 1 : 0;
    char32_t point = more ? lead & (0x3f >> more) : lead;
    for (; more > 0 && i < text.size(); --more) point = point << 6 | (static_cast<unsigned char>(text[i++]) & 0x3f);
    if (point != 0xfe0f && point != 0xfe0e) points.push_back(point);
  }
  return points;
}
}  // namespace

struct Glyphs::Fonts {
  FT_Library library = nullptr;
  FT_Face colored = nullptr, letters = nullptr;
};

Glyphs::Glyphs() : fonts_(std::make_unique<Fonts>()) {
  FT_Init_FreeType(&fonts_->library);
  const auto open = [&](const char* file, FT_Face& face) {
    if (FT_New_Face(fonts_->library, file, 0, &face) != 0) face = nullptr;
  };
  open("/usr/share/fonts/truetype/noto/NotoColorEmoji.ttf", fonts_->colored);
  open("/usr/share/fonts/truetype/nanum/NanumGothicBold.ttf", fonts_->letters);
}

Glyphs::~Glyphs() { FT_Done_FreeType(fonts_->library); }

const Picture* Glyphs::Find(std::string_view character, std::string& fault) {
  auto& drawn = drawn_[std::string(character)];
  if (drawn) return drawn.get();
  const std::vector<char32_t> points = CodePoints(character);
  if (points.size() != 1) {
    fault = "\"" + std::string(character) + "\" is not one character; glyphs joined of several can't be drawn";
    return nullptr;
  }
  FT_Face face = fonts_->colored;
  if (!face) {
    fault = "the font of colour glyphs is missing (package fonts-noto-color-emoji)";
    return nullptr;
  }
  FT_UInt glyph = points[0] > 127 ? FT_Get_Char_Index(face, points[0]) : 0;
  if (glyph) {
    if (FT_Select_Size(face, 0) != 0 || FT_Load_Glyph(face, glyph, FT_LOAD_COLOR | FT_LOAD_RENDER) != 0) glyph = 0;
  } else if ((face = fonts_->letters) && (glyph = FT_Get_Char_Index(face, points[0]))) {
    FT_Set_Pixel_Sizes(face, 0, letterSize);
    if (FT_Load_Glyph(face, glyph, FT_LOAD_RENDER) != 0) glyph = 0;
  }
  const FT_Bitmap* bitmap = glyph ? &face->glyph->bitmap : nullptr;
  if (!bitmap || bitmap->width == 0) {
    fault = "no font has the glyph \"" + std::string(character) + "\"";
    return nullptr;
  }
  const int width = static_cast<int>(bitmap->width), height = static_cast<int>(bitmap->rows);
  drawn = std::make_unique<Picture>(width, height);
  for (int y = 0; y < height; ++y) {
    const std::uint8_t* row = bitmap->buffer + std::ptrdiff_t(y) * bitmap->pitch;
    for (int x = 0; x < width; ++x) {
      if (bitmap->pixel_mode == FT_PIXEL_MODE_BGRA) {
        const std::uint8_t* p = row + x * 4;
        drawn->At(x, y) = {float(p[2]) / 255, float(p[1]) / 255, float(p[0]) / 255, float(p[3]) / 255};
      } else {
        const float alpha = float(row[x]) / 255;
        drawn->At(x, y) = {alpha, alpha, alpha, alpha};
      }
    }
  }
  return drawn.get();
}
