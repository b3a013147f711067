/*
 * Draws letters with FreeType when they are first asked for and keeps the pictures, so later calls
 * of Find return the same pointer, valid as long as this object lives. Without the font, Find
 * refuses whatever it has to draw.
 */
#include "Glyphs.h"

#include <ft2build.h>

#include <cstdint>
#include FT_FREETYPE_H

namespace {
constexpr int letterSize = 160;
}  // namespace

struct Glyphs::Fonts {
  FT_Library library = nullptr;
  FT_Face letters = nullptr;
};

Glyphs::Glyphs() : fonts_(std::make_unique<Fonts>()) {
  FT_Init_FreeType(&fonts_->library);
  if (FT_New_Face(fonts_->library, "/usr/share/fonts/truetype/nanum/NanumGothicBold.ttf", 0, &fonts_->letters) != 0)
    fonts_->letters = nullptr;
}

Glyphs::~Glyphs() { FT_Done_FreeType(fonts_->library); }

const Picture* Glyphs::Find(std::string_view character, std::string& fault) {
  // A refused character leaves a null entry here and is tried again next time.
  auto& drawn = drawn_[std::string(character)];
  if (drawn) return drawn.get();
  const FT_Face face = fonts_->letters;
  // Only single bytes are looked up, so "10" is refused; glyph 0 means that the font lacks the
  // character.
  FT_UInt glyph = face && character.size() == 1 ? FT_Get_Char_Index(face, static_cast<unsigned char>(character[0])) : 0;
  if (glyph) {
    FT_Set_Pixel_Sizes(face, 0, letterSize);
    if (FT_Load_Glyph(face, glyph, FT_LOAD_RENDER) != 0) glyph = 0;
  }
  const FT_Bitmap* bitmap = glyph ? &face->glyph->bitmap : nullptr;
  // A space has no width and is refused too.
  if (!bitmap || bitmap->width == 0) {
    fault = "no sign is called \"" + std::string(character) + "\", and it is no letter";
    return nullptr;
  }
  const int width = static_cast<int>(bitmap->width), height = static_cast<int>(bitmap->rows);
  drawn = std::make_unique<Picture>(width, height);
  for (int y = 0; y < height; ++y) {
    const std::uint8_t* row = bitmap->buffer + std::ptrdiff_t(y) * bitmap->pitch;
    for (int x = 0; x < width; ++x) {
      const float alpha = float(row[x]) / 255;
      drawn->At(x, y) = {alpha, alpha, alpha, alpha};
    }
  }
  return drawn.get();
}
