/*
 * Turns a sprite or a bare texture into quads that fill the object's rectangle, and tells whether
 * a touch meets enough of a sprite's alpha. Setters that alter the look store the value and mark
 * the mesh dirty, and BuildMesh later reads the fields and takes one path: nine slices stretched
 * or tiled, a radial fan, or a single quad that may be shrunk and cut. Drawing and hit testing
 * both place the borders of a sliced sprite with SliceLines, so a touch lands on the pixel seen
 * there. RawImage needs none of this and draws one quad with its own uv rectangle.
 */
#include "engine/widgets/Image.h"

#include <algorithm>
#include <cmath>

#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/UiChanges.h"

REGISTER_COMPONENT(Image);
REGISTER_COMPONENT(RawImage);

void Image::SetSprite(Sprite* sprite) {
  if (sprite_ == sprite) return;
  sprite_ = sprite;
  SetDirty();
}

const std::string& Image::SpriteName() const {
  // Static, because a reference to it is returned and must outlive the call.
  static const std::string none;
  const Sprite* sprite = sprite_;
  return sprite ? sprite->Name() : none;
}

void Image::SetType(Type type) {
  if (type_ == type) return;
  type_ = type;
  SetDirty();
}

void Image::SetFillAmount(float amount) {
  amount = amount >= 0 ? std::min(amount, 1.0f) : 0;  // not-a-number is 0 too
  if (fillAmount_ == amount) return;
  fillAmount_ = amount;
  // The other types do not read the amount. It is kept all the same, and SetType marks the mesh
  // when it starts to count.
  if (type_ == Type::Filled) SetDirty();
}

void Image::SetPreserveAspect(bool on) {
  if (preserveAspect_ == on) return;
  preserveAspect_ = on;
  SetDirty();
}

void Image::SetNativeSize() {
  const Sprite* sprite = sprite_;
  if (!sprite) return;
  // With both anchors on one point the parent's size adds nothing, so the size delta below is the
  // whole size.
  object->SetAnchors(object->AnchorMin(), object->AnchorMin());
  object->SetSizeDelta(sprite->Size());
}

/// The part of the texture that a rectangle of its pixels covers.
static Rect UvOf(const Texture* texture, Rect pixels) {
  // Also keeps the divisions below from a zero. Otherwise pixels {64, 0, 32, 32} of a 128 by 64
  // texture give {0.5, 0, 0.25, 0.5}.
  if (!texture || texture->Width() <= 0 || texture->Height() <= 0) return {0, 0, 1, 1};
  const float w = float(texture->Width()), h = float(texture->Height());
  return {pixels.x / w, pixels.y / h, pixels.width / w, pixels.height / h};
}

static Rect Between(float left, float bottom, float right, float top) {
  return {left, bottom, right - left, top - bottom};
}

/// Where the four lines of a nine-slice lie: the borders keep their size and shrink together when there is no room.
static void SliceLines(float (&lines)[4], float start, float size, float first, float last) {
  // Borders of 20 and 40 in a size of 30 get a fit of 0.5: the lines lie at 0, 10, 10 and 30, and
  // the middle vanishes. In a size of 100 they lie at 0, 20, 60 and 100.
  const float borders = first + last, fit = borders > size && borders > 0 ? std::max(size, 0.0f) / borders : 1;
  lines[0] = start;
  lines[1] = start + first * fit;
  lines[2] = start + size - last * fit;
  lines[3] = start + size;
}

/// Calls `paint` with each of the nine fields that has an extent: its place and its pixels of the texture.
template <class Paint>
static void ForSlices(const Sprite& sprite, Rect area, Paint paint) {
  const Sprite::Border& border = sprite.border;
  float x[4], y[4], u[4], v[4];
  SliceLines(x, area.x, area.width, border.left, border.right);
  SliceLines(y, area.y, area.height, border.bottom, border.top);
  // Borders are given in units of the rectangle; the density turns them into pixels of the
  // texture. At density 2 a border of 8 covers 16 pixels.
  const float d = sprite.density;
  SliceLines(u, sprite.pixels.x, sprite.pixels.width, border.left * d, border.right * d);
  SliceLines(v, sprite.pixels.y, sprite.pixels.height, border.bottom * d, border.top * d);
  for (int row = 0; row < 3; ++row)
    for (int column = 0; column < 3; ++column) {
      const Rect place = Between(x[column], y[row], x[column + 1], y[row + 1]);
      // A sprite without borders has only its middle field left here, so it is drawn as one piece.
      if (place.width > 0 && place.height > 0) paint(place, Between(u[column], v[row], u[column + 1], v[row + 1]));
    }
}

/// Repeats a piece of the sprite over a place, the last ones cut off.
static void Tile(UiMesh& mesh, const Texture* texture, Rect place, Rect pixels, float density, Color color) {
  constexpr float most = 4096;  // a tiny sprite on a large rectangle must not eat the memory
  if (pixels.width <= 0 || pixels.height <= 0) return;
  const Vec2 step = pixels.Size() / density;
  // The small allowance keeps a rounding error from adding a sliver: a room of 48.0005 with steps
  // of 16 makes 3 pieces, not 4.
  const auto count = [](float room, float each) { return std::ceil((room - 0.001f) / each); };
  const float columns = count(place.width, step.x), rows = count(place.height, step.y);
  // Counted in floats, so a huge product cannot overflow. Beyond the limit the piece is stretched
  // once over the whole place.
  if (columns * rows > most) {
    mesh.Quad(place, UvOf(texture, pixels), color);
    return;
  }
  for (int row = 0; float(row) < rows; ++row)
    for (int column = 0; float(column) < columns; ++column) {
      const float x = place.x + float(column) * step.x, y = place.y + float(row) * step.y;
      // In a place 40 wide with steps of 16 the third piece starts at 32 and is 8 wide. Its pixels
      // are cut by the same share, so the pattern is not squeezed.
      const Vec2 size{std::min(step.x, place.Right() - x), std::min(step.y, place.Top() - y)};
      mesh.Quad({x, y, size.x, size.y}, UvOf(texture, {pixels.x, pixels.y, size.x * density, size.y * density}), color);
    }
}

/// A slice of a full turn, clockwise from the top: four corners a quarter, cut where the amount ends.
static void FillRadially(UiMesh& mesh, Rect area, Rect uv, float amount, bool mirrored, Color color) {
  const auto corner = [&](float x, float y) {  // −1..1 from the centre
    // Flipped before both the place and the uv are derived, so only the direction of the sweep
    // turns, not the picture.
    if (mirrored) x = -x;
    const float u = (x + 1) / 2, v = (y + 1) / 2;
    return UiVertex{{area.x + area.width * u, area.y + area.height * v},
                    {uv.x + uv.width * u, uv.y + uv.height * v},
                    PackColor(color)};
  };
  // Eight triangles between the centre, the middles of the sides and the corners.
  static constexpr Vec2 rim[9] = {{0, 1}, {1, 1}, {1, 0}, {1, -1}, {0, -1}, {-1, -1}, {-1, 0}, {-1, 1}, {0, 1}};
  // In eighths of a turn: an amount of 0.3 gives 2.4, two whole triangles and a part of the third.
  // The caller passes less than 1, which keeps i + 1 within the rim.
  const float end = amount * 8;
  for (int i = 0; float(i) < end; ++i) {
    Vec2 last = rim[i + 1];
    if (end < float(i + 1)) {
      // The ray of this angle meets the side that the eighth lies on.
      const float angle = amount * 6.2831853f, x = std::sin(angle), y = std::cos(angle);
      // Dividing by the larger part stretches the ray to the edge of the square: at 0.3 it ends
      // near (1, −0.32).
      last = Vec2(x, y) / std::max(std::abs(x), std::abs(y));
    }
    const UiVertex center = corner(0, 0),
                   corners[4] = {center, corner(rim[i].x, rim[i].y), corner(last.x, last.y), center};
    // The centre stands at both ends of the four corners, which makes the quad a triangle.
    mesh.Quad(corners);
  }
}

void Image::BuildMesh(UiMesh& mesh) {
  const Sprite* sprite = sprite_;
  Texture* texture = sprite ? sprite->texture.Get() : nullptr;
  Rect area = object->Area();
  if (area.width <= 0 || area.height <= 0) return;
  mesh.Use(texture);
  const Color color = GetColor();

  // Sliced and tiled sprites return before the aspect and the fill are looked at. Without a sprite
  // both types end as the plain quad at the bottom.
  if (sprite && type_ == Type::Sliced) {
    ForSlices(*sprite, area, [&](Rect place, Rect pixels) { mesh.Quad(place, UvOf(texture, pixels), color); });
    return;
  }
  if (sprite && type_ == Type::Tiled) {
    ForSlices(*sprite, area,
              [&](Rect place, Rect pixels) { Tile(mesh, texture, place, pixels, sprite->density, color); });
    return;
  }

  if (sprite && preserveAspect_ && sprite->pixels.width > 0 && sprite->pixels.height > 0) {
    // A square sprite in an area of 200 by 100 becomes 100 by 100. The pivot shares out the rest:
    // 0.5 leaves 50 on either side, 0 keeps it at the left.
    const float scale = std::min(area.width / sprite->pixels.width, area.height / sprite->pixels.height);
    const Vec2 size = sprite->pixels.Size() * scale, pivot = object->Pivot();
    area = {area.x + (area.width - size.x) * pivot.x, area.y + (area.height - size.y) * pivot.y, size.x, size.y};
  }
  Rect uv = sprite ? UvOf(texture, sprite->pixels) : Rect{0, 0, 1, 1};
  if (type_ == Type::Filled && fillAmount_ < 1) {
    if (fillAmount_ <= 0) return;
    if (fill_ == Fill::Radial360) {
      FillRadially(mesh, area, uv, fillAmount_, fillFromEnd_, color);
      return;
    }
    // Place and uv get the same cut, so the picture is uncovered rather than squeezed. The start
    // moves first because it needs the full size: 100 at 0.25 from the end starts at 75 and is 25
    // long.
    const auto cut = [&](float& start, float& size) {
      if (fillFromEnd_) start += size * (1 - fillAmount_);
      size *= fillAmount_;
    };
    const bool across = fill_ == Fill::Horizontal;
    cut(across ? area.x : area.y, across ? area.width : area.height);
    cut(across ? uv.x : uv.y, across ? uv.width : uv.height);
  }
  mesh.Quad(area, uv, color);
}

/// From a place on the rectangle to one on the sprite, where both are cut by their borders.
static float Unslice(float at, float size, float pixels, float first, float last) {
  float lines[4], source[4];
  SliceLines(lines, 0, size, first, last);
  SliceLines(source, 0, pixels, first, last);
  // With borders of 20, a size of 200 and 60 pixels, the point 100 lies in the middle field and
  // maps to 20 + 80 / 160 * 20 = 30. A field without extent gives its start.
  const int i = at < lines[1] ? 0 : at <= lines[2] ? 1 : 2;
  const float extent = lines[i + 1] - lines[i];
  return source[i] + (extent > 0 ? (at - lines[i]) / extent * (source[i + 1] - source[i]) : 0);
}

bool Image::Hits(Vec2 localPoint) const {
  const Sprite* sprite = sprite_;
  if (alphaThreshold_ <= 0 || !sprite) return true;
  const Rect area = object->Area();
  if (area.width <= 0 || area.height <= 0 || sprite->pixels.width <= 0 || sprite->pixels.height <= 0) return false;
  const Vec2 at = localPoint - Vec2(area.x, area.y);
  Vec2 normalized{at.x / area.width, at.y / area.height};
  if (type_ == Type::Sliced) {
    const Sprite::Border& border = sprite->border;
    // Borders are compared with this size, not with the pixels, and dividing by it brings the
    // result back to 0..1.
    const Vec2 size = sprite->Size();
    normalized = {Unslice(at.x, area.width, size.x, border.left, border.right) / size.x,
                  Unslice(at.y, area.height, size.y, border.bottom, border.top) / size.y};
  }
  return sprite->AlphaAt(normalized) >= alphaThreshold_;
}

void Image::Describe(Fields& f) {
  Graphic::Describe(f);
  f.optional("sprite", sprite_)("type", type_)("fill", fill_)("fillFromEnd", fillFromEnd_)("fillAmount", fillAmount_);
  f("preserveAspect", preserveAspect_)("alphaThreshold", alphaThreshold_);
}

void RawImage::SetTexture(Texture* texture) {
  if (texture_ == texture) return;
  texture_ = texture;
  SetDirty();
}

void RawImage::SetUvRect(Rect uv) {
  if (UvRect() == uv) return;
  uv_[0] = uv.x;
  uv_[1] = uv.y;
  uv_[2] = uv.width;
  uv_[3] = uv.height;
  SetDirty();
}

void RawImage::BuildMesh(UiMesh& mesh) {
  const Rect area = object->Area();
  if (area.width <= 0 || area.height <= 0) return;
  mesh.Use(texture_);
  mesh.Quad(area, UvRect(), GetColor());
}

void RawImage::Describe(Fields& f) {
  Graphic::Describe(f);
  // Each number has a field of its own; UvRect puts them together again.
  f.optional("texture", texture_)("uvX", uv_[0])("uvY", uv_[1])("uvWidth", uv_[2])("uvHeight", uv_[3]);
}
