/*
 * Finds font files on the system, draws single glyphs with FreeType and packs them into shared
 * texture pages. GlyphOf is the centre: it looks in the font's own cache and, on a miss, has
 * DrawGlyph choose a typeface, load and render the character and copy it into GlyphAtlas.
 * Typefaces and pages are shared by all fonts, while each font has its own glyph cache. Because a
 * shared typeface holds one size at a time, the size is set before anything is loaded or measured.
 * At the cleanup phase an overgrown atlas is emptied together with all caches.
 */
#include "engine/drawing/Font.h"

#include <freetype/freetype.h>
#include <freetype/ftoutln.h>
#include <ft2build.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <map>
#include <memory>
#include <unordered_map>

#include "engine/assets/AssetReader.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/drawing/CharacterForms.h"
#include "engine/objects/App.h"

namespace {
FT_Library Library() {
  // Runs once: a failed start is logged a single time, and the null that stays makes every
  // Typeface fail to open.
  static FT_Library library = [] {
    FT_Library made = nullptr;
    if (FT_Init_FreeType(&made) != 0) Log::Error("FreeType did not start: no text will be drawn");
    return made;
  }();
  return library;
}

/// Font files of the system by their name without ending.
const std::map<std::string, std::string, std::less<>>& FontFiles() {
  // The folders are searched once, so a font installed later isn't noticed while the program runs.
  static const std::map<std::string, std::string, std::less<>> files = [] {
    std::map<std::string, std::string, std::less<>> found;
    const char* home = std::getenv("HOME");
    for (const std::string& folder : {std::string(home ? home : "") + "/.local/share/fonts",
                                      std::string("/usr/local/share/fonts"), std::string("/usr/share/fonts")}) {
      std::error_code fault;
      std::filesystem::recursive_directory_iterator at(folder, fault), end;
      // A missing or unreadable folder sets the error code instead of throwing, and the search
      // goes on with the next one. Since emplace keeps the first entry of a name, the user's own
      // fonts win over those of the system.
      for (; !fault && at != end; at.increment(fault)) {
        const std::string ending = ToLower(at->path().extension().string());
        if (ending == ".ttf" || ending == ".otf" || ending == ".ttc")
          found.emplace(at->path().stem().string(), at->path().string());
      }
    }
    return found;
  }();
  return files;
}

// Styles are tried in the order given: "Noto Sans" with "-Regular" looks for "NotoSans-Regular".
// Without a match the result is empty, which TypefaceOf turns into null.
std::string FontFile(std::string_view family, std::initializer_list<const char*> styles) {
  const std::string stem = Replace(family, " ", "");
  for (const char* style : styles)
    if (const auto at = FontFiles().find(stem + style); at != FontFiles().end()) return at->second;
  return {};
}

/// One face of one file, opened at first use and shared by all fonts.
class Typeface {
 public:
  Typeface(std::string file, int index) : file_(std::move(file)), index_(index) {}

  FT_Face Open() {
    // A file that failed to open isn't tried again for each character; the null is remembered.
    if (tried_) return face_;
    tried_ = true;
    if (!Library()) return nullptr;
    if (FT_New_Face(Library(), file_.c_str(), index_, &face_) != 0) face_ = nullptr;
    return face_;
  }
  bool Has(char32_t codePoint) { return Open() && FT_Get_Char_Index(face_, codePoint) != 0; }
  /// Colour glyphs come in one size and are scaled.
  bool IsBitmap() { return Open() && !FT_IS_SCALABLE(face_) && face_->num_fixed_sizes > 0; }
  void SetSize(int size) {
    // FreeType keeps the size in the face, and all fonts with this typeface share it. Whoever
    // loads or measures must therefore call this first; the comparison makes repeated calls cheap.
    if (size == size_ || !Open()) return;
    size_ = size;
    if (IsBitmap())
      FT_Select_Size(face_, 0);
    else
      FT_Set_Pixel_Sizes(face_, 0, static_cast<FT_UInt>(size));
  }

 private:
  std::string file_;
  int index_ = 0, size_ = 0;
  bool tried_ = false;
  FT_Face face_ = nullptr;
};

Typeface* TypefaceOf(const std::string& file, int index = 0) {
  static std::map<std::pair<std::string, int>, std::unique_ptr<Typeface>> open;
  if (file.empty()) return nullptr;
  // Entries are never removed, so the plain pointers that fonts and fallbacks hold stay valid. The
  // file itself is opened only when a character or measure is asked of it.
  std::unique_ptr<Typeface>& face = open[{file, index}];
  if (!face) face = std::make_unique<Typeface>(file, index);
  return face.get();
}

bool IsHangul(char32_t c) {
  return (c >= 0x1100 && c < 0x1200) || (c >= 0x3130 && c < 0x3190) || (c >= 0xac00 && c < 0xd7b0);
}
// The first range also holds the Hangul letters from 0x3130, which is why Choose asks IsHangul as
// well.
bool IsEastAsian(char32_t c) {
  return (c >= 0x2e80 && c < 0xa000) || (c >= 0xf900 && c < 0xfb00) || (c >= 0xff00 && c < 0xfff0) ||
         (c >= 0x20000 && c < 0x40000);
}
bool IsEmoji(char32_t c) { return c >= 0x1f000 && c < 0x20000; }
// Control characters, zero-width marks and variation selectors: they get neither a picture nor an
// advance, and no fallback is searched for them.
bool IsInvisible(char32_t c) {
  return c < 0x20 || (c >= 0x200b && c <= 0x200f) || c == 0x2060 || c == 0xfeff || (c >= 0xfe00 && c <= 0xfe0f);
}
}  // namespace

/// The pages that all fonts draw their glyphs into. When there are many, because sizes came and went, all glyphs are
/// forgotten at a frame's end and those still in use are drawn anew; shown texts hold their old pages until they
/// change.
class GlyphAtlas {
 public:
  static bool IsLarge() { return coveragePages_.size() > 12 || colorPages_.size() > 12; }
  /// Once no font refers to a glyph any more.
  static void Clear() {
    for (std::vector<Page>* pages : {&coveragePages_, &colorPages_}) {
      for (Page& page : *pages) {
        // The plain pointer is kept while the page lets go of its reference, since only the count
        // after that tells whether a shown text still holds the texture. If one does, the texture
        // lives on outside the atlas.
        Texture* texture = page.texture;
        page.texture = nullptr;
        if (texture && texture->RefCount() == 0) delete texture;
      }
      pages->clear();
    }
  }

  struct Place {
    Ref<Texture> page;
    Rect uv;
  };
  /// Copies a picture into a page, upper row first; `stride` in bytes.
  static Place Add(int width, int height, const std::uint8_t* pixels, int stride, bool colored) {
    std::vector<Page>& pages = colored ? colorPages_ : coveragePages_;
    const int side = colored ? colorSide : coverageSide;
    Page* page = nullptr;
    int x = 0, y = 0;
    // The first page with room is taken. The gap is reserved on both sides, so two neighbours lie
    // at least two pixels apart and sampling at the edge of one doesn't reach the other.
    for (Page& candidate : pages)
      if (candidate.Reserve(width + 2 * gap, height + 2 * gap, x, y)) {
        page = &candidate;
        break;
      }
    if (!page) {
      Texture* texture = new Texture;
      texture->width_ = texture->height_ = side;
      texture->kind_ = colored ? Texture::Kind::ColorGlyphs : Texture::Kind::Coverage;
      texture->hasAlpha_ = true;
      texture->pixels_.resize(std::size_t(side) * side * (colored ? 4 : 1));
      texture->SetName("glyphs");
      page = &pages.emplace_back();
      page->texture = texture;
      page->side = side;
      // Fails even on a fresh page if the picture with its gaps is larger than the page; the
      // caller then gets a place without a texture.
      if (!page->Reserve(width + 2 * gap, height + 2 * gap, x, y)) return {};
    }
    x += gap;
    y += gap;
    Texture& texture = *page->texture;
    const std::size_t bytes = colored ? 4 : 1;
    for (int row = 0; row < height; ++row)
      std::memcpy(texture.pixels_.data() + (std::size_t(y + height - 1 - row) * side + x) * bytes,
                  pixels + std::ptrdiff_t(stride) * row, width * bytes);
    // The range of changed rows excludes its end, and from >= to means that nothing is waiting.
    // Otherwise it grows to span both the old and the new rows, including any between them.
    if (texture.changedFrom_ >= texture.changedTo_) {
      texture.changedFrom_ = y;
      texture.changedTo_ = y + height;
    } else {
      texture.changedFrom_ = std::min(texture.changedFrom_, y);
      texture.changedTo_ = std::max(texture.changedTo_, y + height);
    }
    const float size = static_cast<float>(side);
    return {page->texture,
            {static_cast<float>(x) / size, static_cast<float>(y) / size, static_cast<float>(width) / size,
             static_cast<float>(height) / size}};
  }

 private:
  static constexpr int coverageSide = 1024, colorSide = 512;  // a megabyte each
  static constexpr int gap = 1;
  // A row of pictures side by side; `used` is where the next one starts.
  struct Shelf {
    int y, height, used;
  };
  struct Page {
    Ref<Texture> texture;
    std::vector<Shelf> shelves;
    int side = 0, top = 0;
    // Finds room on a shelf or opens a new one above the last. A shelf may be a little too high
    // but not much, to waste little: a height of 20 accepts shelves from 20 to 27, and the lowest
    // of these is taken. Space is never given back singly, only by dropping the whole page.
    bool Reserve(int width, int height, int& x, int& y) {
      if (width > side) return false;
      Shelf* best = nullptr;
      for (Shelf& shelf : shelves)
        if (shelf.height >= height && shelf.height <= height + height / 4 + 2 && shelf.used + width <= side &&
            (!best || shelf.height < best->height))
          best = &shelf;
      if (!best) {
        if (top + height > side) return false;
        best = &shelves.emplace_back(Shelf{top, height, 0});
        top += height;
      }
      x = best->used;
      y = best->y;
      best->used += width;
      return true;
    }
  };
  static inline std::vector<Page> coveragePages_, colorPages_;
};

/// What a font has open.
struct Face {
  Typeface* regular = nullptr;
  Typeface* bold = nullptr;  // none: the regular one is thickened
  std::unordered_map<std::uint64_t, Font::Glyph> glyphs;

  // Lets the cleanup reach the glyphs of every living font.
  static inline std::vector<Face*> all;
  Face() { all.push_back(this); }
  ~Face() { std::erase(all, this); }

  struct Choice {
    Typeface* face = nullptr;
    bool thicken = false;
  };
  // Picks the typeface that draws a character, and whether it must be thickened for want of a bold
  // one.
  Choice Choose(char32_t codePoint, bool isBold) const;
};

Face::Choice Face::Choose(char32_t codePoint, bool isBold) const {
  struct Fallbacks {
    Typeface *korean, *koreanBold, *asian, *asianBold, *emoji, *other;
  };
  // The files are looked up once per region. The region's number serves as the index of the face
  // within the NotoSansCJK collection, so the order of the enum matters.
  static std::map<CharacterForms::Region, Fallbacks> byRegion;
  const CharacterForms::Region region = CharacterForms::Current();
  const auto find = [index = static_cast<int>(region)] {
    return Fallbacks{TypefaceOf(FontFile("NanumBarunGothic", {""})),
                     TypefaceOf(FontFile("NanumBarunGothicBold", {""})),
                     TypefaceOf(FontFile("NotoSansCJK", {"-Regular"}), index),
                     TypefaceOf(FontFile("NotoSansCJK", {"-Bold"}), index),
                     TypefaceOf(FontFile("NotoColorEmoji", {""})),
                     TypefaceOf(FontFile("DejaVuSans", {""}))};
  };
  if (!byRegion.contains(region)) byRegion.emplace(region, find());
  const Fallbacks& fallbacks = byRegion.at(region);
  // Bold without a bold file means the regular face, thickened; with one, that file as it is.
  const Choice own{isBold && bold ? bold : regular, isBold && !bold};
  const Choice korean{isBold && fallbacks.koreanBold ? fallbacks.koreanBold : fallbacks.korean,
                      isBold && !fallbacks.koreanBold};
  const Choice asian{isBold && fallbacks.asianBold ? fallbacks.asianBold : fallbacks.asian,
                     isBold && !fallbacks.asianBold};
  const Choice emoji{fallbacks.emoji}, other{fallbacks.other, isBold};
  // Kana and Chinese characters come from one face, so that a line doesn't mix two.
  const Choice order[] = {IsEmoji(codePoint)                               ? emoji
                          : IsEastAsian(codePoint) && !IsHangul(codePoint) ? asian
                                                                           : own,
                          own,
                          korean,
                          asian,
                          emoji,
                          other};
  // The first entry depends on the kind of character, the rest is a fixed sequence, so `own` may
  // harmlessly be asked twice. Has opens a file only when its turn comes: a letter that the font
  // itself has opens no fallback.
  for (const Choice& choice : order)
    if (choice.face && choice.face->Has(codePoint)) return choice;
  return {};
}

namespace {
/// Colour glyphs are drawn once, large, and shrunk by averaging.
std::vector<std::uint8_t> Shrink(const FT_Bitmap& from, int width, int height) {
  // Each target pixel averages the source area it covers, with partly covered pixels counting by
  // their share. From 5 pixels to 2, each covers 2.5: the first takes pixels 0 and 1 in full and
  // half of pixel 2.
  std::vector<std::uint8_t> to(std::size_t(width) * height * 4);
  const float across = static_cast<float>(from.width) / static_cast<float>(width);
  const float down = static_cast<float>(from.rows) / static_cast<float>(height);
  for (int y = 0; y < height; ++y) {
    // The limit keeps rounding from reaching past the last source row.
    const float top = static_cast<float>(y) * down, bottom = std::min(top + down, static_cast<float>(from.rows));
    for (int x = 0; x < width; ++x) {
      const float left = static_cast<float>(x) * across,
                  right = std::min(left + across, static_cast<float>(from.width));
      float sum[4] = {}, weight = 0;
      for (int sy = static_cast<int>(top); static_cast<float>(sy) < bottom; ++sy) {
        const float high = std::min(bottom, static_cast<float>(sy + 1)) - std::max(top, static_cast<float>(sy));
        for (int sx = static_cast<int>(left); static_cast<float>(sx) < right; ++sx) {
          const float part =
              high * (std::min(right, static_cast<float>(sx + 1)) - std::max(left, static_cast<float>(sx)));
          const std::uint8_t* p = from.buffer + std::ptrdiff_t(from.pitch) * sy + std::ptrdiff_t(sx) * 4;
          for (int c = 0; c < 4; ++c) sum[c] += static_cast<float>(p[c]) * part;
          weight += part;
        }
      }
      std::uint8_t* out = to.data() + (std::size_t(y) * width + x) * 4;
      // FreeType delivers blue first, the page wants red first. The colours come already
      // multiplied by alpha, so plain averaging doesn't darken the edges.
      constexpr int fromBgra[4] = {2, 1, 0, 3};
      for (int c = 0; c < 4; ++c)
        out[c] = weight > 0 ? static_cast<std::uint8_t>(sum[fromBgra[c]] / weight + 0.5f) : std::uint8_t(0);
    }
  }
  return to;
}

// Draws one character at one size and puts it into the atlas. Wherever a step fails, the glyph
// goes back without a texture but with the advance known so far. The slot belongs to the face and
// is overwritten by its next load, so the pixels are copied before returning.
Font::Glyph DrawGlyph(const Face& fontFace, char32_t codePoint, int size, bool bold) {
  Font::Glyph glyph;
  if (IsInvisible(codePoint)) return glyph;
  const Face::Choice choice = fontFace.Choose(codePoint, bold);
  if (!choice.face) {
    // Nobody has it: a gap of half a letter is less of a riddle than a box.
    glyph.advance = std::round(static_cast<float>(size) * 0.5f);
    return glyph;
  }
  FT_Face face = choice.face->Open();
  choice.face->SetSize(size);
  const bool colored = choice.face->IsBitmap();
  // Letters are fitted to the pixel grid upwards only: sharp lines, true shapes.
  const FT_Int32 flags = colored ? FT_LOAD_COLOR : FT_LOAD_TARGET_LIGHT;
  if (FT_Load_Glyph(face, FT_Get_Char_Index(face, codePoint), flags) != 0) return glyph;
  FT_GlyphSlot slot = face->glyph;

  if (colored) {
    // A little smaller than told, or they would overtop the letters.
    const float scale = 0.94f * static_cast<float>(size) / static_cast<float>(face->available_sizes[0].y_ppem >> 6);
    glyph.colored = true;
    glyph.advance = std::round(static_cast<float>(slot->advance.x) / 64 * scale);
    const FT_Bitmap& bitmap = slot->bitmap;
    if (bitmap.pixel_mode != FT_PIXEL_MODE_BGRA || bitmap.width == 0) return glyph;
    const int width = std::max(1, RoundToInt(static_cast<float>(bitmap.width) * scale));
    const int height = std::max(1, RoundToInt(static_cast<float>(bitmap.rows) * scale));
    const std::vector<std::uint8_t> pixels = Shrink(bitmap, width, height);
    const GlyphAtlas::Place place = GlyphAtlas::Add(width, height, pixels.data(), width * 4, true);
    glyph.texture = place.page;
    glyph.uv = place.uv;
    const float top = std::round(static_cast<float>(slot->bitmap_top) * scale);
    // The box is measured from the pen position on the baseline, with y upwards; hence its lower
    // edge is the top minus the height.
    glyph.box = {std::round(static_cast<float>(slot->bitmap_left) * scale), top - static_cast<float>(height),
                 static_cast<float>(width), static_cast<float>(height)};
    return glyph;
  }

  float extra = 0;
  if (choice.thicken && slot->format == FT_GLYPH_FORMAT_OUTLINE) {
    // In 64ths of a pixel, and at least half a pixel. Size 44 gives 128, which is 2 pixels across
    // and about 0.66 upwards. Thickening the outline leaves the advance as it was, so `extra`
    // widens it.
    const FT_Pos strength = std::max<FT_Pos>(32, size * 64 / 22);
    FT_Outline_EmboldenXY(&slot->outline, strength, strength / 3);
    extra = std::round(static_cast<float>(strength) / 64);
  }
  // Whole pixels keep the letters even; small ones get a little more room.
  glyph.advance = std::round(static_cast<float>(slot->advance.x) / 64 + (size < 20 ? 0.2f : 0)) + extra;
  constexpr float narrowestBlank = 0.24f;  // of the size; rounded down any further, words run together
  // At size 30 a blank is at least 7 pixels wide, from 7.2 rounded.
  if (codePoint == ' ') glyph.advance = std::max(glyph.advance, std::round(static_cast<float>(size) * narrowestBlank));
  if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL) != 0) return glyph;
  const FT_Bitmap& bitmap = slot->bitmap;
  // A blank ends here: it has an advance but no pixels.
  if (bitmap.width == 0 || bitmap.rows == 0 || bitmap.pixel_mode != FT_PIXEL_MODE_GRAY) return glyph;
  const int width = static_cast<int>(bitmap.width), height = static_cast<int>(bitmap.rows);
  const GlyphAtlas::Place place = GlyphAtlas::Add(width, height, bitmap.buffer, bitmap.pitch, false);
  glyph.texture = place.page;
  glyph.uv = place.uv;
  glyph.box = {static_cast<float>(slot->bitmap_left), static_cast<float>(slot->bitmap_top - height),
               static_cast<float>(width), static_cast<float>(height)};
  return glyph;
}

// The glyphs must go before the pages they lie in, or the caches would keep pointing into dropped
// ones. References returned by GlyphOf end here too.
const AtPhase forgetMany(Phase::Cleanup, 0, [] {
  if (!GlyphAtlas::IsLarge()) return;
  for (Face* face : Face::all) face->glyphs.clear();
  GlyphAtlas::Clear();
});

constexpr int largest = 400;  // pixels; a page must hold it

// The asset is a text that holds nothing but the family's name.
const AssetReader readFont(typeid(Font), {".font"}, [](std::string_view bytes, const std::string& name) -> Thing* {
  return Font::Create(name, Trim(bytes)).Get();
});
}  // namespace

Ref<Font> Font::Create(std::string name, std::string_view family) {
  Font* font = new Font;
  font->face_ = new Face;
  font->face_->regular = TypefaceOf(FontFile(family, {"", "-Regular", "R"}));
  font->face_->bold = TypefaceOf(FontFile(family, {"Bold", "-Bold", "B"}));
  if (!font->face_->regular) {
    Log::Warning("No font file for " + std::string(family) + ": another face stands in");
    font->face_->regular = TypefaceOf(FontFile("NanumBarunGothic", {""}));
    font->face_->bold = TypefaceOf(FontFile("NanumBarunGothicBold", {""}));
  }
  font->SetName(std::move(name));
  return font;
}

Font::~Font() { delete face_; }

// The reference holds until the atlas is emptied at cleanup; adding further glyphs doesn't move
// it. Glyphs without a picture are cached as well, so a missing character is searched for only
// once.
const Font::Glyph& Font::GlyphOf(char32_t codePoint, int size, bool bold) {
  size = std::clamp(size, 1, largest);
  const auto forms = static_cast<std::uint64_t>(CharacterForms::Current());
  // Bold takes bit 0, the size bits 1 to 15, the character those from 16 and the region those from
  // 48. The clamp to 400 keeps the size within its bits, so no two glyphs share a key.
  const std::uint64_t key =
      forms << 48 | std::uint64_t(codePoint) << 16 | std::uint64_t(size) << 1 | std::uint64_t(bold);
  const auto found = face_->glyphs.find(key);
  if (found != face_->glyphs.end()) return found->second;
  return face_->glyphs.emplace(key, DrawGlyph(*face_, codePoint, size, bold)).first->second;
}

float Font::Kerning(char32_t left, char32_t right, int size) const {
  Typeface* regular = face_->regular;
  if (!regular || !regular->Open() || !FT_HAS_KERNING(regular->Open())) return 0;
  FT_Face face = regular->Open();
  const FT_UInt a = FT_Get_Char_Index(face, left), b = FT_Get_Char_Index(face, right);
  // If the regular face lacks one of the two, it comes from another typeface, and there is no
  // common kerning.
  if (a == 0 || b == 0) return 0;
  regular->SetSize(std::clamp(size, 1, largest));
  FT_Vector move{};
  FT_Get_Kerning(face, a, b, FT_KERNING_DEFAULT, &move);
  return static_cast<float>(move.x) / 64;
}

Font::Line Font::LineOf(int size) const {
  size = std::clamp(size, 1, largest);
  Typeface* regular = face_->regular;
  if (!regular || !regular->Open()) {
    // Without a face the measures are estimated, so that layout still works: size 20 gives 18, 5
    // and 23.
    const float s = static_cast<float>(size);
    return {s * 0.9f, s * 0.25f, s * 1.15f};
  }
  regular->SetSize(size);
  const FT_Size_Metrics& metrics = regular->Open()->size->metrics;
  const float ascent = std::round(static_cast<float>(metrics.ascender) / 64);
  // FreeType counts the descender as negative below the baseline; here it becomes a positive
  // depth. The line is never lower than ascent and descent together, even if the font claims a
  // smaller height.
  const float descent = std::round(static_cast<float>(-metrics.descender) / 64);
  return {ascent, descent, std::max(ascent + descent, std::round(static_cast<float>(metrics.height) / 64))};
}

void Font::Prepare(std::string_view text, int size, bool bold) {
  // Fills the cache ahead of the first showing. NextCodePoint moves `at` forward, as the loop
  // itself has no step.
  for (std::size_t at = 0; at < text.size();) GlyphOf(NextCodePoint(text, at), size, bold);
}
