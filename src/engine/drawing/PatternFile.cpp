// Textures that go on for ever, painted layer by layer: content/README.md tells how.
#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <numbers>

#include <pugixml.hpp>

#include "engine/assets/AssetReader.h"
#include "engine/assets/Assets.h"
#include "engine/base/RandomSource.h"
#include "engine/drawing/ShapeAttribute.h"

namespace {
// Holds the square of pixels that the layers are blended into, in the order of the Paint calls.
// All layers draw from the one chance_, so adding, removing or moving a random layer also changes
// those painted after it.
class PatternPainter {
 public:
  // Read uses file_ and node_, so both must stay declared before pixels_: members are set in the
  // order of their declaration.
  PatternPainter(const MotionFile& file, const pugi::xml_node& root)
      : file_(file), node_(root), pixels_(side * side, Read("color", Colors::white)) {}

  /// False: there is no such layer.
  bool Paint(const pugi::xml_node& layer) {
    const std::string_view kind = layer.name();
    // From here on Read looks at this layer instead of the root.
    node_ = layer;
    color_ = Read("color", Colors::black);
    if (kind == "Clouds")
      PaintClouds();
    else if (kind == "Strokes")
      PaintStrokes();
    else if (kind == "Stones")
      PaintStones();
    else
      return false;
    return true;
  }

  Ref<Texture> Finish() const {
    std::vector<std::uint8_t> rgba(pixels_.size() * 4, 255);
    for (std::size_t i = 0; i < pixels_.size(); ++i) {
      rgba[i * 4] = std::uint8_t(pixels_[i].r * 255);
      rgba[i * 4 + 1] = std::uint8_t(pixels_[i].g * 255);
      rgba[i * 4 + 2] = std::uint8_t(pixels_[i].b * 255);
    }
    return Texture::Create(side, side, rgba.data());
  }

 private:
  static constexpr int side = 256;

  template <class T>
  T Read(const char* name, T value) const {
    return ShapeAttribute(file_, node_, name, value);
  }

  // In C++ the remainder of a negative number is negative, hence the second step: -3 with a period
  // of 256 becomes 253.
  static int Wrapped(int n, int period) { return (n % period + period) % period; }

  // Places beyond an edge come in again at the opposite one, which lets the texture repeat without
  // seams. A share may lie outside 0 to 1: 1.3 counts as 1, and is then multiplied with the
  // colour's alpha.
  void Blend(int x, int y, Color color, float share) {
    if (share <= 0) return;
    Color& pixel = pixels_[std::size_t(Wrapped(y, side) * side + Wrapped(x, side))];
    pixel = Lerp(pixel, color, std::min(share, 1.0f) * color.a);
  }

  std::vector<float> Lattice(int count) {
    std::vector<float> values(static_cast<std::size_t>(count));
    for (float& value : values) value = chance_.Value();
    return values;
  }

  /// Soft blots, `cells` of them across and down; with `line` only their outlines, that thin.
  void PaintClouds() {
    const Vec2 cells = Read("cells", Vec2{4, 4});
    const int columns = std::clamp(ToInt(cells.x), 1, side), rows = std::clamp(ToInt(cells.y), 1, side);
    const float line = Read("line", 0.0f);
    const std::vector<float> heights = Lattice(columns * rows);
    // The remainders join the last cell to the first one, so the blots go on across the edges.
    const auto height = [&](int x, int y) { return heights[std::size_t(y % rows * columns + x % columns)]; };
    // Flat at 0 and 1, so that no creases show along the borders of cells.
    const auto eased = [](float t) { return t * t * (3 - 2 * t); };
    for (int y = 0; y < side; ++y) {
      for (int x = 0; x < side; ++x) {
        // The quotient is the cell and the remainder the way through it. With 4 columns, x = 100
        // gives 400 / 256: column 1, and 144 / 256 = 0.5625 before easing.
        const int column = x * columns / side, row = y * rows / side;
        const float u = eased(float(x * columns % side) / side), v = eased(float(y * rows % side) / side);
        const float value = Lerp(Lerp(height(column, row), height(column + 1, row), u),
                                 Lerp(height(column, row + 1), height(column + 1, row + 1), u), v);
        // Outlines are strongest where the value is 0.5: with a line of 0.1, a value of 0.55 gives
        // half the colour. Blots begin at 0.35 and are full from 0.85 on.
        Blend(x, y, color_, line > 0 ? 1 - std::abs(value - 0.5f) / line : (value - 0.35f) * 2);
      }
    }
  }

  /// Blades, pebbles, grains: short lines about an `angle` from the upright, fading to their start.
  void PaintStrokes() {
    constexpr float radians = std::numbers::pi_v<float> / 180;
    // It may have been downloaded: all strokes together must not take long.
    const float length = std::min(Read("length", 1.0f), 64.0f);
    const float angle = Read("angle", 0.0f), spread = Read("spread", 180.0f);
    const int width = std::min(Read("width", 1), 4);
    // With these limits, at most 5000 strokes of 77 steps and 4 pixels across are blended, about
    // 1.5 million pixels.
    for (int left = std::min(Read("count", 100), 5000); left > 0; --left) {
      const Vec2 from{chance_.Value() * side, chance_.Value() * side};
      const float heading = (angle + chance_.Range(-spread, spread)) * radians,
                  reach = length * chance_.Range(0.6f, 1.2f);
      // For a reach of 3 the shares are 0.6, 0.8 and 1. A reach that isn't whole can end above 1,
      // which Blend cuts off.
      for (float step = 0; step < reach; ++step)
        for (int across = 0; across < width; ++across)
          Blend(FloorToInt(from.x + std::sin(heading) * step) + across, FloorToInt(from.y + std::cos(heading) * step),
                color_, 0.4f + 0.6f * (step + 1) / reach);
    }
  }

  /// Paving with joints of `color`. The more `rough`, the less the stones keep to their rows.
  void PaintStones() {
    // Each cell has one stone, and a pixel belongs to the stone whose centre is nearest. Where the
    // second one is almost as near, there is a joint.
    const int cells = std::clamp(Read("cells", 4), 2, side);
    const float rough = Read("rough", 0.3f), joint = Read("joint", 1.5f), vary = Read("vary", 0.1f);
    const float pitch = float(side) / float(cells);
    const std::vector<float> dx = Lattice(cells * cells), dy = Lattice(cells * cells), shade = Lattice(cells * cells);
    for (int y = 0; y < side; ++y) {
      for (int x = 0; x < side; ++x) {
        float nearest = side, second = side, tone = 0;
        for (int around = 0; around < 9; ++around) {
          // Goes through the pixel's own cell and its eight neighbours: 5, for one, is the cell to
          // the right in the same row.
          const int column = x * cells / side + around % 3 - 1, row = y * cells / side + around / 3 - 1;
          const auto stone = std::size_t(Wrapped(row, cells) * cells + Wrapped(column, cells));
          // The column and row stay unwrapped here, while the stone's numbers come from the
          // wrapped cell. So a stone across the edge is measured where its copy would lie. A
          // `rough` of 1 moves centres by up to half a cell.
          const float distance = std::hypot((float(column) + 0.5f + (dx[stone] - 0.5f) * rough) * pitch - float(x),
                                            (float(row) + 0.5f + (dy[stone] - 0.5f) * rough) * pitch - float(y));
          // The order matters, as all three lines compare with the old nearest. With 10 and 20 so
          // far, a distance of 5 makes them 5 and 10, and one of 15 makes them 10 and 15.
          if (distance < nearest) tone = shade[stone] * 2 - 1;
          second = std::min(second, std::max(nearest, distance));
          nearest = std::min(nearest, distance);
        }
        Blend(x, y, tone > 0 ? Colors::white : Colors::black, std::abs(tone) * vary);
        // Comes after the stone's own shade, to cover it. With a joint of 1.5 the colour is full
        // up to a difference of 0.9 and gone from 3.9 on.
        Blend(x, y, color_, 1.3f - (second - nearest) / (2 * joint));
      }
    }
  }

  const MotionFile& file_;
  pugi::xml_node node_;
  std::vector<Color> pixels_;
  Color color_;
  RandomSource chance_{1};  // a pattern is the same each time
};

Thing* ReadPattern(std::string_view bytes, const std::string& name) {
  const MotionFile file(bytes, name);
  pugi::xml_document document;
  const pugi::xml_node root = file.Open(document, "Pattern");
  if (!root) return nullptr;
  PatternPainter painter(file, root);
  int left = 20;  // it may have been downloaded
  // Twenty layers are painted; the next one is reported and ends the loop, and what was painted
  // before it is kept. An unknown layer is reported and passed over.
  for (const pugi::xml_node& layer : root.children()) {
    if (--left < 0) {
      file.Problem(layer, "too many layers");
      break;
    }
    if (!painter.Paint(layer)) file.Problem(layer, "no layer called \"" + std::string(layer.name()) + "\"");
  }
  const Ref<Texture> texture = painter.Finish();
  texture->SetName(name);
  if (const GLuint handle = texture->Handle()) {
    glBindTexture(GL_TEXTURE_2D, handle);
    // Goes with the wrapping in the painter: its edges match only when the texture repeats.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_REPEAT);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_REPEAT);
    // It fills the screen, and is never seen from far: smaller copies would cost software renderers dearly.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  }
  return texture.Get();
}
const AssetReader readPattern(typeid(Texture), {".pattern"}, ReadPattern);
}  // namespace
