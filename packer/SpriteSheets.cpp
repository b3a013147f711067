/*
 * Draws recipes into textures, page by page, and lists where each sprite lies in them. DrawSprites
 * hashes what a page's sprites were told by and looks for a file of that name in the cache folder.
 * If it cannot be read back, Painter draws the sprites, Arrange packs them and writes the list,
 * and Join makes the text that is stored. One Painter serves the pages in turn, resetting its mask
 * for each sprite. A page that brought new faults is not stored, so the next run draws it and
 * tells them again.
 */
#include "SpriteSheets.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <numeric>
#include <optional>
#include <sstream>

#include "Glyphs.h"
#include "Picture.h"
#include "engine/base/Files.h"

namespace fs = std::filesystem;

namespace {
// A texture is loaded whole for any of its sprites, and within one frame. So only small sprites share one.
constexpr int pageWidth = 1024, pageHeight = 384;
// Compared by area: 200 by 90 is 18000 pixels and still small.
constexpr int largeSprite = 140 * 140;  // pixels
constexpr int margin = 2;  // pixels around a sprite that repeat its rim, so that filtering meets no neighbour
constexpr const char* version = "8";  // of the drawing: a new one draws everything again

// Eases both ends of a blurred edge: 0.25 gives 0.16, 0.5 stays 0.5.
float Smooth(float t) {
  t = Clamp01(t);
  return t * t * (3 - 2 * t);
}

class Painter {
 public:
  Painter(Glyphs& glyphs, Faults& faults) : glyphs_(glyphs), faults_(faults) {}

  // Layers are laid over each other in their order, the first lowest.
  Picture Draw(const SpriteRecipe& sprite) {
    file_ = sprite.file;
    name_ = sprite.name;
    const float density = sprite.density * sprite.scale;
    Picture picture(static_cast<int>(std::lround(sprite.width * density)),
                    static_cast<int>(std::lround(sprite.height * density)));
    // Ones everywhere, so an inside layer is not cut before a plain shape has set the mask.
    mask_.assign(std::size_t(picture.Width()) * picture.Height(), 1);
    for (const Layer& layer : sprite.layers) {
      const Rect box{layer.left * density, layer.top * density,
                     float(picture.Width()) - (layer.left + layer.right) * density,
                     float(picture.Height()) - (layer.top + layer.bottom) * density};
      // Such a layer must be skipped: the drawing below divides by the box's sides.
      if (box.width <= 0 || box.height <= 0)
        faults_.Add(file_, layer.line, name_ + ": no room is left for this layer");
      else if (layer.kind == Layer::Kind::Glyph)
        DrawGlyph(picture, layer, box, density);
      else if (layer.kind == Layer::Kind::Figure)
        DrawFigure(picture, layer, box);
      else
        DrawShape(picture, layer, box, density);
    }
    return picture;
  }

 private:
  void DrawShape(Picture& picture, const Layer& layer, Rect box, float density) {
    const Vec2 half = box.Size() / 2, middle = box.Center();
    const float angle = -layer.turn * 3.14159265f / 180, sine = std::sin(angle), cosine = std::cos(angle);
    const float width = layer.width * density, soft = std::max(1.0f, layer.blur * density);
    // Only a plain filled shape becomes the mask. Strokes begin with a width of 4 and so leave it
    // alone.
    const bool isMask = !layer.inside && layer.blur == 0 && width == 0;
    for (int y = 0; y < picture.Height(); ++y)
      for (int x = 0; x < picture.Width(); ++x) {
        const Vec2 from = Vec2(float(x) + 0.5f, float(y) + 0.5f) - middle;
        // Turns the pixel back instead of the shape forward, so a positive turn goes clockwise on
        // the picture.
        const Vec2 p{from.x * cosine - from.y * sine, from.x * sine + from.y * cosine};
        float distance = layer.shape.Distance(p, half, layer.radius * density);
        // A stroke grows by half its width to both sides. An outline lies within the edge: at
        // width 4 it reaches from distance 0 to -4.
        if (layer.shape.IsStroke())
          distance -= width / 2;
        else if (width > 0)
          distance = std::abs(distance + width / 2) - width / 2;
        // Coverage is half on the edge itself. Plain edges fade over one pixel, from -0.5 to 0.5;
        // a blur of 8 pixels fades from -4 to 4.
        float coverage = layer.blur > 0 ? Smooth(0.5f - distance / soft) : Clamp01(0.5f - distance);
        // A new mask replaces the old one, also where the shape covers nothing, and leaves the
        // opacity out.
        float& mask = mask_[std::size_t(y) * picture.Width() + x];
        if (layer.inside)
          coverage *= mask;
        else if (isMask)
          mask = coverage;
        if (coverage > 0) {
          // Measured in the turned box, so the colours turn with the shape.
          const Vec2 place{p.x / box.width + 0.5f, p.y / box.height + 0.5f};
          picture.Blend(x, y, layer.paint.At(place), coverage * layer.opacity);
        }
      }
  }

  // The figure is drawn at the size of the box in whole pixels and laid down one to one; turn and
  // blur have no effect on it.
  void DrawFigure(Picture& picture, const Layer& layer, Rect box) {
    const int left = static_cast<int>(box.x), top = static_cast<int>(box.y);
    const Picture figure =
        Figures::Draw(layer.figure, layer.view, static_cast<int>(box.width), static_cast<int>(box.height));
    // Negative insets can push the box over the picture's edge, so both are cut to their common
    // area.
    for (int y = std::max(0, top); y < std::min(picture.Height(), top + figure.Height()); ++y)
      for (int x = std::max(0, left); x < std::min(picture.Width(), left + figure.Width()); ++x) {
        const Color color = figure.At(x - left, y - top);
        const float part = layer.opacity * (layer.inside ? mask_[std::size_t(y) * picture.Width() + x] : 1);
        // A tint uses only the figure's alpha. Otherwise its colours are multiplied already, so
        // the part scales all four channels.
        if (layer.tinted)
          picture.Blend(x, y, layer.paint.At({float(x - left) / box.width, float(y - top) / box.height}),
                        color.a * part);
        else
          picture.Lay(x, y, {color.r * part, color.g * part, color.b * part, color.a * part});
      }
  }

  void DrawGlyph(Picture& picture, const Layer& layer, Rect box, float density) {
    std::string fault;
    std::optional<Picture> sign;
    if (!layer.figure.empty()) {
      // Signs are drawn as a square of the shorter side, so they keep their proportions.
      const int side = static_cast<int>(std::lround(std::min(box.width, box.height)));
      sign.emplace(Figures::Draw(layer.figure, layer.view, side, side));
    }
    // A sign goes first; only without one is the glyph looked up among the letters, which may fill
    // in the fault.
    const Picture* glyph = sign ? &*sign : glyphs_.Find(layer.glyph, fault);
    if (!glyph) {
      faults_.Add(file_, layer.line, name_ + ": " + fault);
      return;
    }
    // The smaller ratio lets the whole glyph fit without stretching.
    const float scale = std::min(box.width / float(glyph->Width()), box.height / float(glyph->Height()));
    const Vec2 middle = box.Center(), glyphMiddle{float(glyph->Width()) / 2, float(glyph->Height()) / 2};
    const float angle = -layer.turn * 3.14159265f / 180, sine = std::sin(angle), cosine = std::cos(angle);
    // Half the side of the glyph's area that one pixel shows.
    const float reach = std::max(0.5f, (0.5f + layer.blur * density) / scale);
    for (int y = 0; y < picture.Height(); ++y)
      for (int x = 0; x < picture.Width(); ++x) {
        const Vec2 from = Vec2(float(x) + 0.5f, float(y) + 0.5f) - middle;
        // Leads from picture pixels to glyph pixels, counted from the glyph's upper left.
        const Vec2 p = Vec2(from.x * cosine - from.y * sine, from.x * sine + from.y * cosine) / scale + glyphMiddle;
        if (p.x < -reach || p.y < -reach || p.x > glyphMiddle.x * 2 + reach || p.y > glyphMiddle.y * 2 + reach)
          continue;
        // Averaging keeps thin lines when shrinking: 100 pixels shown in 25 give scale 0.25 and
        // reach 2, an area of 4 by 4. Blur widens that area.
        const Color color = glyph->Average(p.x - reach, p.y - reach, p.x + reach, p.y + reach);
        const float part = layer.opacity * (layer.inside ? mask_[std::size_t(y) * picture.Width() + x] : 1);
        if (layer.tinted) {
          // Taken from the pixel before turning, so here the colours stay upright while the glyph
          // turns.
          const Vec2 place{(float(x) + 0.5f - box.x) / box.width, (float(y) + 0.5f - box.y) / box.height};
          picture.Blend(x, y, layer.paint.At(place), color.a * part);
        } else {
          picture.Lay(x, y, {color.r * part, color.g * part, color.b * part, color.a * part});
        }
      }
  }

  Glyphs& glyphs_;
  std::string file_, name_;  // of the sprite being drawn
  Faults& faults_;
  std::vector<float> mask_;  // of the last plain shape, for layers that stay inside it
};

// 64-bit FNV-1a. The theme counts because the sources hold the colours as written, not their
// values. Line numbers are left out, so a new blank line draws nothing again.
std::string Hash(const std::vector<const SpriteRecipe*>& sprites, const std::string& theme) {
  std::uint64_t hash = 14695981039346656037u;
  const auto add = [&](std::string_view text) {
    for (const char c : text) hash = (hash ^ static_cast<unsigned char>(c)) * 1099511628211u;
  };
  add(version);
  add(theme);
  for (const SpriteRecipe* sprite : sprites) add(sprite->source);
  char text[20];
  std::snprintf(text, sizeof text, "%016llx", static_cast<unsigned long long>(hash));
  return text;
}

/// The texture count, then the list, then each texture, every one after its length.
std::string Join(const SpriteSheets& sheets) {
  std::string all;
  // "ab" becomes 2, a newline and ab. The length lets the bytes of a PNG hold newlines too. No
  // count of textures is written; TakeFromCache reads until the text ends.
  const auto add = [&](const std::string& text) { all += std::to_string(text.size()) + '\n' + text; };
  add(sheets.list);
  for (const SpriteSheets::File& texture : sheets.textures) add(texture.path), add(texture.bytes);
  return all;
}

// Cuts one text off the front. When the newline or some of the bytes are missing, it returns false
// and changes neither argument.
bool Take(std::string_view& all, std::string& text) {
  const std::size_t end = all.find('\n');
  const std::size_t length =
      end == std::string_view::npos ? 0 : std::strtoul(std::string(all.substr(0, end)).c_str(), nullptr, 10);
  if (end == std::string_view::npos || all.size() - end - 1 < length) return false;
  text = all.substr(end + 1, length);
  all.remove_prefix(end + 1 + length);
  return true;
}

// On false, sheets may be partly filled, so the caller has to start it afresh.
bool TakeFromCache(const std::string& file, SpriteSheets& sheets) {
  const std::optional<std::string> cached = Files::Read(file);
  if (!cached) return false;
  std::string_view all = *cached;
  if (!Take(all, sheets.list)) return false;
  while (!all.empty()) {
    SpriteSheets::File& texture = sheets.textures.emplace_back();
    if (!Take(all, texture.path) || !Take(all, texture.bytes)) return false;
  }
  return true;
}

/// Earlier drawings of a page.
void DropOld(const std::string& cacheFolder, const std::string& page) {
  std::error_code fault;
  for (const fs::directory_entry& file : fs::directory_iterator(cacheFolder, fault)) {
    const std::string name = file.path().filename();
    // Cuts at the last dash, as the hash has none: page "ui" leaves the files of "ui-big" alone.
    if (name.substr(0, name.rfind('-')) == page) fs::remove(file.path(), fault);
  }
}

bool IsLarge(const Picture& picture) {
  // The second test keeps what is wider than a shelf off the shelves: 1020 pixels with both
  // margins just fit, 1021 do not.
  return picture.Width() * picture.Height() >= largeSprite || picture.Width() + 2 * margin > pageWidth;
}

/// The small ones on shelves of falling height, then the large ones.
void Arrange(const std::vector<const SpriteRecipe*>& sprites, Painter& painter, SpriteSheets& sheets) {
  std::vector<Picture> pictures;
  for (const SpriteRecipe* sprite : sprites) pictures.push_back(painter.Draw(*sprite));
  std::vector<std::size_t> order(sprites.size());
  std::iota(order.begin(), order.end(), 0);
  // Similar heights side by side waste less of a shelf. Stable sorting keeps equal ones in the
  // order of the recipes.
  std::stable_sort(order.begin(), order.end(),
                   [&](std::size_t a, std::size_t b) { return pictures[a].Height() > pictures[b].Height(); });
  std::ranges::stable_partition(order, [&](std::size_t i) { return !IsLarge(pictures[i]); });

  struct Place {
    int texture = 0, x = 0, y = 0;
  };
  // Indexed like sprites and pictures, not like the sorted order.
  std::vector<Place> places(sprites.size());
  std::vector<Vec2> used;  // of each texture
  int x = 0, y = 0, shelf = 0;
  for (const std::size_t i : order) {
    const int width = pictures[i].Width() + 2 * margin, height = pictures[i].Height() + 2 * margin;
    if (x + width > pageWidth) x = 0, y += shelf, shelf = 0;
    // A large sprite gets a texture of its own. The test of y lets a first shelf be taller than
    // the page, as for a narrow sprite of 20 by 600.
    if (used.empty() || IsLarge(pictures[i]) || (y > 0 && y + height > pageHeight))
      used.emplace_back(), x = y = shelf = 0;
    // The place of the picture itself; its margin lies around it.
    places[i] = {static_cast<int>(used.size()) - 1, x + margin, y + margin};
    x += width;
    shelf = std::max(shelf, height);
    // Keeps the farthest right and bottom reached, so that the texture is no larger than needed.
    used.back() = {std::max(used.back().x, float(x)), std::max(used.back().y, float(y + shelf))};
  }
  for (std::size_t t = 0; t < used.size(); ++t) {
    // Sides are rounded up to multiples of 4: 105 becomes 108.
    Picture texture((static_cast<int>(used[t].x) + 3) & ~3, (static_cast<int>(used[t].y) + 3) & ~3);
    // The first texture has the page's plain name, later ones a number: ui.png, then ui-1.png.
    const std::string path = "sprites/" + sheets.page + (t ? "-" + std::to_string(t) : "") + ".png";
    for (std::size_t i = 0; i < sprites.size(); ++i) {
      if (places[i].texture != static_cast<int>(t)) continue;
      const SpriteRecipe& s = *sprites[i];
      texture.Place(pictures[i], places[i].x, places[i].y, margin);
      std::ostringstream line;
      // The list counts y from the bottom: in a texture 384 high, a picture 50 high at y 2 is
      // written as 332. The sizes are drawn pixels and include the scale, but the density is
      // written without it, so the borders are multiplied by the scale to match.
      line << s.name << ' ' << s.sheet << ' ' << path << ' ' << places[i].x << ' '
           << texture.Height() - places[i].y - pictures[i].Height() << ' ' << pictures[i].Width() << ' '
           << pictures[i].Height() << ' ' << s.border.left * s.scale << ' ' << s.border.bottom * s.scale << ' '
           << s.border.right * s.scale << ' ' << s.border.top * s.scale << ' ' << s.density << '\n';
      sheets.list += line.str();
    }
    // The first sprite's file decides for the whole page.
    const bool isCast = sprites[0]->file == Figures::castFile;  // most of the download, and small shaded areas
    sheets.textures.push_back({path, texture.ToPng(isCast ? 4 : 1)});
  }
}
}  // namespace

// Pages come out in the order in which the sprites first name them, whether drawn or read from the
// cache.
std::vector<SpriteSheets> DrawSprites(const std::vector<SpriteRecipe>& sprites, const std::string& theme,
                                      const std::string& cacheFolder, Faults& faults) {
  std::vector<SpriteSheets> all;
  Glyphs glyphs;
  Painter painter(glyphs, faults);
  std::vector<std::string> pages;
  for (const SpriteRecipe& sprite : sprites)
    if (std::find(pages.begin(), pages.end(), sprite.page) == pages.end()) pages.push_back(sprite.page);
  for (const std::string& page : pages) {
    std::vector<const SpriteRecipe*> own;
    for (const SpriteRecipe& sprite : sprites)
      if (sprite.page == page) own.push_back(&sprite);
    const std::string cached = cacheFolder + "/" + page + "-" + Hash(own, theme);
    SpriteSheets sheets{page, {}, {}};
    if (!TakeFromCache(cached, sheets)) {
      // A failed read may have left parts behind, and Arrange only appends.
      sheets = {page, {}, {}};
      const int before = faults.Count();
      Arrange(own, painter, sheets);
      if (faults.Count() == before && Files::MakeFolder(cacheFolder)) {
        // Has to come before writing, as the new file bears the page's name as well and would be
        // removed with the old ones.
        DropOld(cacheFolder, page);
        Files::WriteWhole(cached, Join(sheets));
      }
    }
    all.push_back(std::move(sheets));
  }
  return all;
}
