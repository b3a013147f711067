#include "engine/drawing/UiRenderer.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <bit>
#include <cstddef>
#include <limits>
#include <memory>
#include <typeindex>
#include <unordered_map>
#include <utility>

#include "engine/base/Bounds.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/FrameParts.h"
#include "engine/drawing/Looks.h"
#include "engine/drawing/Rendering.h"
#include "engine/drawing/Shaders.h"
#include "engine/drawing/Surface.h"
#include "engine/motion/Particles.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/UiChanges.h"

namespace {
struct Point {
  Vec3 position;
  Vec2 uv;
  std::uint32_t color;
  float ink;  // 0 texture, 1 glyph, 2 plain colour; a texture also has how far it is shrunk, see Shrinking
};
constexpr float plainInk = 2, glyphInk = 1;
constexpr float shrinkingPart = 1.0f / 32;

// --- What an object has that matters here, asked once for each class.

enum Kind : unsigned { IsGraphic = 1, IsGroup = 2, IsMask = 4, IsCanvas = 8, IsEffect = 16 };

unsigned KindOf(const Component& component) {
  static std::unordered_map<std::type_index, unsigned> known;
  const auto [at, isNew] = known.try_emplace(typeid(component), 0u);
  if (isNew) {
    if (dynamic_cast<const Graphic*>(&component)) at->second |= IsGraphic;
    if (dynamic_cast<const CanvasGroup*>(&component)) at->second |= IsGroup;
    if (dynamic_cast<const RectMask*>(&component)) at->second |= IsMask;
    if (dynamic_cast<const Canvas*>(&component)) at->second |= IsCanvas;
    if (dynamic_cast<const Particles*>(&component) || dynamic_cast<const Trail*>(&component)) at->second |= IsEffect;
  }
  return at->second;
}

// --- Masks: what is left of a quad is cut out on the way to the graphics card, so that masks end no batch.

void AddPoint(LooksOf& looks, const Point& p) {
  looks.AddPlace(p.position);
  looks.Add(p.uv.x, p.uv.y);
  looks.Add(std::uint64_t(std::bit_cast<std::uint32_t>(p.ink)) << 32 | p.color);
}

/// What lies on one side of a line stays: x · a + y · b + c >= 0.
struct Edge {
  float a, b, c;
  float Distance(Vec3 p) const { return p.x * a + p.y * b + c; }
};

struct Mask {
  Bounds bounds;            // nothing outside them is seen
  std::vector<Edge> edges;  // of turned masks, which the bounds alone don't tell
};

std::uint32_t Mix(std::uint32_t from, std::uint32_t to, float t) {
  if (from == to) return from;
  std::uint32_t mixed = 0;
  for (int shift = 0; shift < 32; shift += 8) {
    const float a = static_cast<float>(from >> shift & 255), b = static_cast<float>(to >> shift & 255);
    mixed |= static_cast<std::uint32_t>(a + (b - a) * t + 0.5f) << shift;
  }
  return mixed;
}

struct Polygon {
  Point points[24];
  int count = 0;

  void Cut(const Edge& edge) {
    Point kept[24];
    int keptCount = 0;
    for (int i = 0; i < count; ++i) {
      const Point &from = points[i], &to = points[(i + 1) % count];
      const float a = edge.Distance(from.position), b = edge.Distance(to.position);
      if (a >= 0) kept[keptCount++] = from;
      if ((a >= 0) != (b >= 0)) {
        const float t = a / (a - b);
        kept[keptCount++] = {from.position + (to.position - from.position) * t, from.uv + (to.uv - from.uv) * t,
                             Mix(from.color, to.color, t), from.ink};
      }
      if (keptCount > 21) break;
    }
    std::copy(kept, kept + keptCount, points);
    count = keptCount;
  }

  void Cut(const Mask& mask) {
    Cut(Edge{1, 0, -mask.bounds.left});
    Cut(Edge{-1, 0, mask.bounds.right});
    Cut(Edge{0, 1, -mask.bounds.bottom});
    Cut(Edge{0, -1, mask.bounds.top});
    for (const Edge& edge : mask.edges) Cut(edge);
  }
};

/// Quads of one texture and material that can be drawn in one go.
struct Batch {
  Ref<Texture> texture;  // none: plain colours, for which nothing is looked up
  bool isWide = false;   // plain colours over so much of the screen that no texture may join them
  Ref<Material> material;
  Bounds bounds;
  std::vector<std::uint32_t> indices;
};

// --- The shader

constexpr const char* uiVertexSource = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
layout(location = 3) in float ink;
uniform mat4 toClip;
out vec2 at;
out vec4 tint;
flat out float kind;
flat out float shrinking;
void main() {
  gl_Position = toClip * vec4(position, 1.0);
  at = uv;
  tint = vec4(color.rgb * color.a, color.a);
  kind = floor(ink);
  shrinking = (ink - kind) * 32.0;
}
)";
constexpr const char* uiFragmentSource = R"(
uniform sampler2D page;
uniform float grayness;
in vec2 at;
in vec4 tint;
flat in float kind;
flat in float shrinking;
out vec4 result;
void main() {
  vec4 color = tint;
  if (kind < 1.5) {
    vec4 texel = textureLod(page, at, shrinking);
    color *= kind < 0.5 ? texel : vec4(texel.r);
  }
  if (grayness > 0.0) color.rgb = mix(color.rgb, vec3(dot(color.rgb, vec3(0.299, 0.587, 0.114))), grayness);
  result = color;
}
)";
/// Looking up texels is nearly all that a pixel costs without a graphics card, and there a branch doesn't avoid it.
constexpr const char* plainSource = R"(
uniform float grayness;
in vec4 tint;
out vec4 result;
void main() {
  result = vec4(mix(tint.rgb, vec3(dot(tint.rgb, vec3(0.299, 0.587, 0.114))), grayness), tint.a);
}
)";

struct UiProgram {
  explicit UiProgram(const char* name, const char* fragments) {
    id = Surface::MakeProgram(name, uiVertexSource, fragments);
    toClip = glGetUniformLocation(id, "toClip");
    grayness = glGetUniformLocation(id, "grayness");
  }
  GLuint id;
  GLint toClip, grayness;
};

const UiProgram& UiProgramFor(const Texture* texture) {
  static const UiProgram textured("ui", uiFragmentSource), plain("ui, plain", plainSource);
  return texture ? textured : plain;
}

int builds = 0;
}  // namespace

/// A canvas with an order of its own, everything it draws, and the quads as they were sent last.
struct DrawnCanvas {
  struct Node {
    Graphic* graphic;
    int group, mask;       // -1: none
    bool isBuilt = false;  // else it is far from what is seen
  };
  struct Group {
    CanvasGroup* group;
    int parent;
    float alpha;
  };
  struct MaskOf {
    const Object* object;
    int parent;
    Mask mask;
  };
  Canvas* canvas = nullptr;
  Canvas* root = nullptr;  // tells how and through which camera it is drawn
  std::vector<Node> nodes;
  std::vector<Group> groups;
  std::vector<MaskOf> masks;

  std::vector<Point> points;
  std::vector<Batch> batches;
  std::size_t batchCount = 0;
  std::size_t firstOpen = 0;  // batch that takes more quads: those before it lie below a veil
  std::vector<std::uint32_t> indices;
  std::vector<Shown> shown;  // in the space of the quads
  UiVersions built;
  std::uint64_t sources = 0;            // what they were made of
  int builtWidth = 0, builtHeight = 0;  // of the screen
  bool stale = true;
  GLuint array = 0, pointBuffer = 0, indexBuffer = 0;
  Mat4 toWorld;  // from the space in which the quads are put together: pixels of the canvas

  bool OverScreen() const { return UiRenderer::IsOverScreen(*root); }
  void Build();
  std::uint64_t Sources() const;
  void Add(Graphic& graphic, const Mat4& place, float alpha, const Mask* mask);
  /// What the mask leaves of a quad goes into `points` and, by its triangles, into `corners`.
  void AddQuad(const Point (&quad)[4], const Bounds& own, const Mask* mask, std::vector<std::uint32_t>& corners,
               LooksOf& looks);
  /// The batch that draws quads of that kind and place, with what it has already or in one of its own.
  Batch& BatchFor(Texture* texture, Material* material, const Bounds& bounds);
  void Send();
  /// Puts the quads together again if anything may have changed.
  void Update();
  void Draw(const Mat4& worldToClip, const Bounds& seen, std::size_t from, std::size_t to);
  bool IsDrawnBy(const Camera& camera) const;
};

namespace {
struct GatherState {
  int canvas = -1, group = -1, mask = -1;
};

/// What there is to draw in all scenes.
struct Tree {
  std::vector<std::unique_ptr<DrawnCanvas>> drawn;  // in scene order; the first `drawnCount` are in use
  std::size_t drawnCount = 0;
  std::vector<DrawnCanvas*> inOrder;
  std::vector<Component*> looseEffects;
  std::uint32_t seen = ~0u;
  const void* split = nullptr;

  int Start(Canvas* canvas, Canvas* root);
  void Gather(const Object* object, GatherState state);
  void Follow();
};
Tree usual;
Tree* tree = &usual;

int Tree::Start(Canvas* canvas, Canvas* root) {
  if (drawnCount == drawn.size()) drawn.push_back(std::make_unique<DrawnCanvas>());
  DrawnCanvas& d = *drawn[drawnCount];
  d.canvas = canvas;
  d.root = root ? root : canvas;
  d.nodes.clear();
  d.groups.clear();
  d.masks.clear();
  d.stale = true;
  return static_cast<int>(drawnCount++);
}

void Tree::Gather(const Object* object, GatherState state) {
  if (!object->Active()) return;
  unsigned kinds = 0;
  for (const Component* component : object->Components()) kinds |= KindOf(*component);

  if (kinds & IsCanvas) {
    for (Component* component : object->Components()) {
      if (!(KindOf(*component) & IsCanvas)) continue;
      Canvas* canvas = static_cast<Canvas*>(component);
      if (!canvas->Enabled()) return;
      if (state.canvas >= 0 && !canvas->OverridesSorting()) continue;
      const int outer = state.canvas;
      state.canvas = Start(canvas, outer >= 0 ? drawn[outer]->root : nullptr);
      // Masks end at a canvas with an order of its own, the alpha of groups does not.
      state.mask = -1;
      if (state.group >= 0) {
        drawn[state.canvas]->groups = drawn[outer]->groups;
      }
    }
  }
  if (state.canvas >= 0 && kinds != 0) {
    DrawnCanvas& d = *drawn[state.canvas];
    for (Component* component : object->Components()) {
      const unsigned kind = KindOf(*component);
      if (!(kind & (IsGroup | IsMask)) || !component->Enabled()) continue;
      if (kind & IsGroup) {
        CanvasGroup* group = static_cast<CanvasGroup*>(component);
        d.groups.push_back({group, state.group, 1});
        state.group = static_cast<int>(d.groups.size()) - 1;
      }
      if (kind & IsMask) {
        d.masks.push_back({object, state.mask, {}});
        state.mask = static_cast<int>(d.masks.size()) - 1;
      }
    }
    for (Component* component : object->Components())
      if ((KindOf(*component) & IsGraphic) && component->Enabled())
        d.nodes.push_back({static_cast<Graphic*>(component), state.group, state.mask});
  }
  if (state.canvas < 0 && (kinds & IsEffect))
    for (Component* component : object->Components())
      if ((KindOf(*component) & IsEffect) && component->Enabled()) looseEffects.push_back(component);
  for (const Object* child : object->Children()) Gather(child, state);
}

/// Finds the canvases and their graphics again after the tree has changed.
void Tree::Follow() {
  const std::uint32_t now = UiNow().tree;
  if (seen != now) {
    seen = now;
    drawnCount = 0;
    looseEffects.clear();
    WalkScenes(Search::ActiveOnly, [this](Object* at) {
      if (!at->Parent()) Gather(at, {});
      return true;
    });
    inOrder.clear();
    for (std::size_t i = 0; i < drawnCount; ++i) inOrder.push_back(drawn[i].get());
  }
  const auto earlier = [](const DrawnCanvas* a, const DrawnCanvas* b) {
    return a->canvas->SortingOrder() < b->canvas->SortingOrder();
  };
  if (!std::is_sorted(inOrder.begin(), inOrder.end(), earlier))
    std::stable_sort(inOrder.begin(), inOrder.end(), earlier);
}

/// A glyph is drawn pixel for pixel where it stands upright and unscaled: that is what keeps text crisp.
bool SnapsToPixels(const Point (&quad)[4], const Texture* page) {
  const float width = quad[3].position.x - quad[0].position.x, height = quad[1].position.y - quad[0].position.y;
  const float texelsWide = (quad[3].uv.x - quad[0].uv.x) * static_cast<float>(page->Width());
  const float texelsHigh = (quad[1].uv.y - quad[0].uv.y) * static_cast<float>(page->Height());
  return std::abs(quad[0].position.x - quad[1].position.x) < 0.01f &&
         std::abs(quad[0].position.y - quad[3].position.y) < 0.01f && std::abs(width - texelsWide) < 0.25f &&
         std::abs(height - texelsHigh) < 0.25f;
}

void Snap(Point (&quad)[4], const Texture* page) {
  // The small shift lets all glyphs of a line fall to the same side when it stands half way between two pixels.
  const float left = std::floor(quad[0].position.x + 0.501f), bottom = std::floor(quad[0].position.y + 0.501f);
  const float right = left + std::round((quad[3].uv.x - quad[0].uv.x) * static_cast<float>(page->Width()));
  const float top = bottom + std::round((quad[1].uv.y - quad[0].uv.y) * static_cast<float>(page->Height()));
  quad[0].position.x = quad[1].position.x = left;
  quad[2].position.x = quad[3].position.x = right;
  quad[0].position.y = quad[3].position.y = bottom;
  quad[1].position.y = quad[2].position.y = top;
}

/// Which of the smaller versions of a texture fits: halvings, by the side that is shrunk less. The middle of a frame's
/// side is often squeezed along its length, which must not blur it across.
float Shrinking(const Point (&quad)[4], const Texture* texture) {
  const auto ratio = [&](const Point& a, const Point& b) {
    const Vec2 texels =
        (b.uv - a.uv) * Vec2(static_cast<float>(texture->Width()), static_cast<float>(texture->Height()));
    const float pixels = (b.position - a.position).Length();
    return pixels > 0.01f ? texels.Length() / pixels : 1;
  };
  const float least = std::min(ratio(quad[0], quad[3]), ratio(quad[0], quad[1]));
  // In eighths: a whole number needs only one of the versions.
  return least > 1 ? std::min(std::round(std::log2(least) * 8) / 8, 12.0f) : 0;
}

/// Whether nothing can be seen through it.
bool HidesAll(const Point (&quad)[4], const Texture* texture) {
  const std::uint32_t alpha = (quad[0].color & quad[1].color & quad[2].color & quad[3].color) >> 24;
  const auto isLevel = [](float a, float b) { return std::abs(a - b) < 0.01f; };
  return alpha == 255 && (!texture || (!texture->HasAlpha() && !texture->IsGlyphPage())) &&
         isLevel(quad[0].position.x, quad[1].position.x) && isLevel(quad[2].position.x, quad[3].position.x) &&
         isLevel(quad[0].position.y, quad[3].position.y) && isLevel(quad[1].position.y, quad[2].position.y);
}

/// A quad of a mesh as it stands on the canvas. False when it can't be seen.
bool PlaceQuad(const UiVertex* corners, const UiMesh::Part& part, const Mat4& place, float alpha, Point (&quad)[4]) {
  const Texture* texture = part.texture;
  const float ink = !texture ? plainInk : part.ink == UiInk::Glyph ? glyphInk : 0;
  for (int i = 0; i < 4; ++i) {
    std::uint32_t color = corners[i].color;
    if (alpha < 1) {
      const float faded = static_cast<float>(color >> 24) * alpha + 0.5f;
      color = (color & 0xffffffu) | static_cast<std::uint32_t>(faded) << 24;
    }
    quad[i] = {place.Point(Vec3(corners[i].position)), corners[i].uv, color, ink};
  }
  if (((quad[0].color | quad[1].color | quad[2].color | quad[3].color) >> 24) == 0) return false;
  // Coloured glyphs come from pages of their own and are as sharp.
  if (texture && texture->IsGlyphPage()) {
    if (SnapsToPixels(quad, texture)) Snap(quad, texture);
  } else if (texture) {
    const float shrinking = Shrinking(quad, texture) * shrinkingPart;
    for (Point& p : quad) p.ink = shrinking;
  }
  return true;
}

Mat4 Scaling(float x, float y) {
  Mat4 m;
  m.m[0] = x;
  m.m[5] = y;
  return m;
}
}  // namespace

void DrawnCanvas::AddQuad(const Point (&quad)[4], const Bounds& own, const Mask* mask,
                          std::vector<std::uint32_t>& corners, LooksOf& looks) {
  const std::uint32_t first = static_cast<std::uint32_t>(points.size());
  if (!mask || (mask->edges.empty() && own.Within(mask->bounds))) {
    points.insert(points.end(), std::begin(quad), std::end(quad));
    for (const std::uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u}) corners.push_back(first + corner);
  } else {
    if (!own.Touches(mask->bounds)) return;
    Polygon polygon;
    std::copy(std::begin(quad), std::end(quad), polygon.points);
    polygon.count = 4;
    polygon.Cut(*mask);
    if (polygon.count < 3) return;
    points.insert(points.end(), polygon.points, polygon.points + polygon.count);
    for (int i = 2; i < polygon.count; ++i)
      for (const int corner : {0, i - 1, i}) corners.push_back(first + static_cast<std::uint32_t>(corner));
    // What is cut off would tell even the smallest move by the rest of its picture.
    looks.AddPlace({mask->bounds.left, mask->bounds.bottom, 0});
    looks.AddPlace({mask->bounds.right, mask->bounds.top, 0});
    for (const Edge& edge : mask->edges) looks.Add(edge.a, edge.c);
  }
  for (const Point& p : quad) AddPoint(looks, p);
}

Batch& DrawnCanvas::BatchFor(Texture* texture, Material* material, const Bounds& bounds) {
  // An earlier batch of the same texture takes the quads as long as nothing drawn since lies beneath them.
  constexpr std::size_t lookBack = 64;
  constexpr float wide = 20'000;  // pixels
  const bool isWide = !texture && bounds.Area() > wide;
  Batch* batch = nullptr;
  std::size_t lowest = batchCount;  // place in the order at which the quads could be drawn
  for (; lowest > firstOpen && batchCount - lowest < lookBack; --lowest) {
    Batch& earlier = batches[lowest - 1];
    const bool fits = texture  ? earlier.texture.Get() == texture || (!earlier.texture && !earlier.isWide)
                      : isWide ? !earlier.texture
                               : true;
    if (earlier.material.Get() == material && fits) {
      batch = &earlier;
      break;
    }
    if (earlier.bounds.Touches(bounds)) break;
  }
  if (!batch) {
    if (batchCount == batches.size()) batches.emplace_back();
    // As early as may be: the cards of a list each have a picture of their own, and can share what lies above those.
    const auto own = batches.begin() + std::ptrdiff_t(lowest), spare = batches.begin() + std::ptrdiff_t(batchCount++);
    std::rotate(own, spare, spare + 1);
    batch = &*own;
    batch->texture = nullptr;
    batch->material = material;
    batch->bounds = {};
    batch->indices.clear();
    batch->isWide = false;
  }
  batch->isWide = batch->isWide || isWide;
  if (texture) batch->texture = texture;
  batch->bounds.Add(bounds);
  return *batch;
}

void DrawnCanvas::Add(Graphic& graphic, const Mat4& place, float alpha, const Mask* mask) {
  const UiMesh* mesh = nullptr;
  try {
    mesh = &graphic.Mesh();
  } catch (...) {  // one broken element doesn't take the others with it
    Log::CurrentException(graphic.ClassName() + "::BuildMesh");
    return;
  }
  Material* material = graphic.GetMaterial();
  LooksOf looks;
  Bounds all;
  const std::size_t firstBatch = batchCount;
  const Bounds screen{0, 0, static_cast<float>(Device::ScreenWidth()), static_cast<float>(Device::ScreenHeight())};
  bool isVeil = false, isCover = false, isRestless = false, isShade = false;
  for (const UiMesh::Part& part : mesh->parts) {
    const Texture* texture = part.texture;
    if (part.count == 0 || (texture && !texture->IsReady())) continue;
    const std::size_t firstPoint = points.size();
    static std::vector<std::uint32_t> triangles;
    triangles.clear();
    for (std::uint32_t v = part.first; v + 4 <= part.first + part.count; v += 4) {
      Point quad[4];
      if (!PlaceQuad(&mesh->vertices[v], part, place, alpha, quad)) continue;
      Bounds own;
      for (const Point& p : quad) own.Add(p.position);
      const bool isWhole = !mask && OverScreen() && screen.Within(own);
      isCover = isCover || (isWhole && LookOf(material) != Look::Additive && HidesAll(quad, texture));
      constexpr std::uint32_t dark = 90;  // of 255
      isShade = isShade || (isWhole && !texture && quad[0].color >> 24 >= dark);
      AddQuad(quad, own, mask, triangles, looks);
    }
    if (triangles.empty()) continue;
    looks.Add(texture);
    Bounds bounds;
    for (std::size_t p = firstPoint; p < points.size(); ++p) {
      bounds.Add(points[p].position);
      // A camera sees elsewhere what stands out of the canvas.
      constexpr float level = 0.01f, endless = 1e6f;
      if (!OverScreen() && std::abs(points[p].position.z) > level) bounds = {-endless, -endless, endless, endless};
    }
    constexpr float most = 0.6f;
    // A veil, see FrameParts: what lies below it must be drawn apart, so none of its batches takes more quads.
    if (all.IsEmpty() && OverScreen() && bounds.Common(screen).Area() > most * screen.Area()) {
      isVeil = true;
      firstOpen = batchCount;
    }
    const bool isSplit = all.IsEmpty() && OverScreen() && &graphic == tree->split;
    if (isSplit) firstOpen = batchCount;
    isRestless = isRestless || isSplit;
    all.Add(bounds);

    Batch& batch = BatchFor(part.texture, material, bounds);
    batch.indices.insert(batch.indices.end(), triangles.begin(), triangles.end());
  }
  if (all.IsEmpty()) return;
  looks.Add(static_cast<std::uint64_t>(LookOf(material)));
  const Vec2 corner = place.Point(Vec3(mesh->vertices.front().position)).XY();
  shown.push_back(
      {&graphic, looks.Value(), all, this, firstBatch, isVeil, isVeil && isCover, isRestless, isShade, corner});
}

void DrawnCanvas::Build() {
  ++builds;
  Mat4 fromWorld;
  toWorld = {};
  const float factor = canvas->ScaleFactor() > 0 ? canvas->ScaleFactor() : 1;
  Bounds screen;
  if (OverScreen()) {
    screen = {0, 0, static_cast<float>(Device::ScreenWidth()), static_cast<float>(Device::ScreenHeight())};
  } else {
    const Object* at = root->object;
    const Rect area = at->Area();
    Mat4 shift;
    shift.m[12] = -area.x;
    shift.m[13] = -area.y;
    fromWorld = Scaling(factor, factor) * shift * at->ToWorld().Inverse();
    toWorld = fromWorld.Inverse();
  }

  for (Group& g : groups)
    g.alpha = g.group->Alpha() * (g.parent >= 0 && !g.group->IgnoresParents() ? groups[g.parent].alpha : 1);
  for (MaskOf& m : masks) {
    const Rect area = m.object->Area();
    const Mat4 place = fromWorld * m.object->ToWorld();
    const Vec3 corners[4] = {place.Point({area.x, area.y}), place.Point({area.x, area.Top()}),
                             place.Point({area.Right(), area.Top()}), place.Point({area.Right(), area.y})};
    Bounds own;
    for (const Vec3 corner : corners) own.Add(corner);
    m.mask.edges.clear();
    const bool upright = std::abs(corners[0].x - corners[1].x) + std::abs(corners[0].y - corners[3].y) < 0.01f;
    if (m.parent >= 0) {
      const Mask& outer = masks[m.parent].mask;
      own = own.Common(outer.bounds);
      m.mask.edges = outer.edges;
    }
    m.mask.bounds = own;
    if (!upright) {
      const Vec3 across = corners[3] - corners[0], along = corners[1] - corners[0];
      const float side = across.x * along.y - across.y * along.x < 0 ? -1.0f : 1.0f;
      for (int i = 0; i < 4; ++i) {
        const Vec3 a = corners[i], b = corners[(i + 1) % 4];
        const float ax = (b.y - a.y) * side, ay = (a.x - b.x) * side;
        m.mask.edges.push_back({ax, ay, -(ax * a.x + ay * a.y)});
      }
    }
  }

  points.clear();
  shown.clear();
  firstOpen = 0;
  for (std::size_t i = 0; i < batchCount; ++i) batches[i].texture = nullptr;
  batchCount = 0;
  for (Node& node : nodes) {
    node.isBuilt = false;
    const float alpha = node.group >= 0 ? groups[node.group].alpha : 1;
    if (alpha <= 0) continue;
    const Mask* mask = node.mask >= 0 ? &masks[node.mask].mask : nullptr;
    const Bounds* seen = mask ? &mask->bounds : OverScreen() ? &screen : nullptr;
    if (seen && seen->IsEmpty()) continue;
    const Object* object = node.graphic->object;
    const Mat4 place = fromWorld * object->ToWorld();
    if (seen && object->IsUi()) {
      // Far away from what is seen nothing is even put together: long lists cost what their visible rows cost. The
      // margin is for what stands out of its rectangle.
      const Rect area = object->Area();
      Bounds own;
      for (const Vec2 corner :
           {Vec2{area.x, area.y}, {area.x, area.Top()}, {area.Right(), area.Top()}, {area.Right(), area.y}})
        own.Add(place.Point(Vec3(corner)));
      const float margin = 300 + std::max(own.right - own.left, own.top - own.bottom);
      if (!Bounds{own.left - margin, own.bottom - margin, own.right + margin, own.top + margin}.Touches(*seen))
        continue;
    }
    node.isBuilt = true;
    Add(*node.graphic, place, alpha, mask);
  }
}

/// The same number as before: the same quads would come of it. Something moves in nearly every frame, but on few of the
/// canvases.
std::uint64_t DrawnCanvas::Sources() const {
  LooksOf made;
  const auto addPlace = [&](const Object& object) {
    const Rect area = object.IsUi() ? object.Area() : Rect();
    made.Add(std::uint64_t(object.PlacementVersion()));
    made.Add(area.x, area.y);
    made.Add(area.width, area.height);
  };
  addPlace(*root->object);
  made.Add(canvas->ScaleFactor(), OverScreen() ? 1 : 0);
  for (const Group& g : groups) made.Add(g.group->Alpha(), g.group->IgnoresParents() ? 1 : 0);
  for (const MaskOf& m : masks) addPlace(*m.object);
  for (const Node& node : nodes) {
    if (!node.isBuilt) {
      addPlace(*node.graphic->object);
      continue;
    }
    std::uint64_t ready = 0;
    try {
      for (const UiMesh::Part& part : node.graphic->Mesh().parts)
        ready += part.texture && part.texture->IsReady() ? 1 : 0;
    } catch (...) {  // Add tells of it
    }
    const Material* const material = node.graphic->GetMaterial();
    made.Add(std::uint64_t(node.graphic->object->PlacementVersion()) << 32 | node.graphic->MeshVersion());
    made.Add(std::uint64_t(material ? material->Version() : 0) << 32 | ready);
  }
  return made.Value();
}

void DrawnCanvas::Send() {
  if (array == 0) {
    glGenVertexArrays(1, &array);
    glGenBuffers(1, &pointBuffer);
    glGenBuffers(1, &indexBuffer);
    glBindVertexArray(array);
    glBindBuffer(GL_ARRAY_BUFFER, pointBuffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    const auto field = [](GLuint at, GLint count, GLenum type, GLboolean normal, std::size_t offset) {
      glEnableVertexAttribArray(at);
      glVertexAttribPointer(at, count, type, normal, sizeof(Point), reinterpret_cast<const void*>(offset));
    };
    field(0, 3, GL_FLOAT, GL_FALSE, offsetof(Point, position));
    field(1, 2, GL_FLOAT, GL_FALSE, offsetof(Point, uv));
    field(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, offsetof(Point, color));
    field(3, 1, GL_FLOAT, GL_FALSE, offsetof(Point, ink));
  }
  indices.clear();
  for (std::size_t i = 0; i < batchCount; ++i)
    indices.insert(indices.end(), batches[i].indices.begin(), batches[i].indices.end());
  glBindVertexArray(array);
  glBindBuffer(GL_ARRAY_BUFFER, pointBuffer);
  glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(points.size() * sizeof(Point)), points.data(), GL_STREAM_DRAW);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof(indices[0])), indices.data(),
               GL_STREAM_DRAW);
}

void DrawnCanvas::Update() {
  const UiVersions now = UiNow();
  const int width = Device::ScreenWidth(), height = Device::ScreenHeight();
  const bool fits = !stale && builtWidth == width && builtHeight == height;
  if (fits && built == now) return;
  const bool isSame = fits && built.texturesGone == now.texturesGone && Sources() == sources;
  stale = false;
  built = now;
  if (isSame) return;
  builtWidth = width;
  builtHeight = height;
  Build();
  Send();
  sources = Sources();
}

void DrawnCanvas::Draw(const Mat4& worldToClip, const Bounds& seen, std::size_t from, std::size_t to) {
  if (from >= to) return;
  const Mat4 toClip = worldToClip * toWorld;
  const UiProgram* inUse = nullptr;
  glBindVertexArray(array);
  glActiveTexture(GL_TEXTURE0);
  std::size_t first = 0;
  for (std::size_t i = 0; i < to; ++i) {
    const Batch& batch = batches[i];
    const std::size_t firstIndex = std::exchange(first, first + batch.indices.size());
    if (i < from || !batch.bounds.Touches(seen)) continue;
    const UiProgram& program = UiProgramFor(batch.texture);
    if (inUse != &program) {
      inUse = &program;
      glUseProgram(program.id);
      glUniformMatrix4fv(program.toClip, 1, GL_FALSE, toClip.m);
    }
    const Look look = LookOf(batch.material);
    glUniform1f(program.grayness, look == Look::Gray ? 1 : 0);
    glBlendFunc(GL_ONE, look == Look::Additive ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA);
    glBindTexture(GL_TEXTURE_2D, batch.texture ? batch.texture->Handle() : 0);
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(batch.indices.size()), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(firstIndex * sizeof(std::uint32_t)));
  }
}

bool UiRenderer::IsOverScreen(const Canvas& canvas) {
  return canvas.mode_ == Canvas::Mode::OverScreen || (canvas.mode_ == Canvas::Mode::ThroughCamera && !canvas.camera_);
}

void UiRenderer::Update(bool leavesOut) {
  tree->Follow();
  for (std::size_t i = tree->inOrder.size(); i-- > 0;) {
    tree->inOrder[i]->Update();
    if (leavesOut && std::ranges::any_of(tree->inOrder[i]->shown, &Shown::isCover)) break;
  }
}

void UiRenderer::SplitAt(const void* graphic) {
  if (std::exchange(tree->split, graphic) == graphic) return;
  for (DrawnCanvas* d : tree->inOrder) d->stale = true;
  ++UiNow().looks;
}

void UiRenderer::Gather(std::vector<Shown>& shown) {
  for (const DrawnCanvas* d : tree->inOrder)
    if (d->OverScreen()) shown.insert(shown.end(), d->shown.begin(), d->shown.end());
}

namespace {
/// Where the quads of a canvas come to lie that a camera draws.
class PlaceOnScreen {
 public:
  PlaceOnScreen(const Mat4& toClip) : toClip_(toClip), screen_(Device::ScreenSize()) {
    const Vec3 first = Follow({0, 0}), second = Follow({far, far}), third = Follow({far, 0});
    scale_ = (second - first).XY() / far;
    shift_ = first.XY();
    const float* m = toClip.m;
    const bool isFlat = std::abs(m[3]) + std::abs(m[7]) < 1e-6f && m[15] > 0;  // nowhere nearer than elsewhere
    isUpright_ = isFlat && std::abs(third.y - first.y) < 0.01f && std::abs(third.x - second.x) < 0.01f;
    LooksOf looks;
    looks.AddPlace(first);
    looks.AddPlace(second);
    looks.AddPlace(third);
    looks_ = looks.Value();
  }
  Shown Of(const Shown& shown) const {
    Shown placed = shown;
    LooksOf looks;
    looks.Add(looks_);
    looks.Add(shown.looks);
    placed.looks = looks.Value();
    placed.canvas = nullptr;
    placed.corner = Follow(shown.corner).XY();
    placed.bounds = {0, 0, screen_.x, screen_.y};
    if (isUpright_) {
      const Bounds& b = shown.bounds;
      placed.bounds = {};
      placed.bounds.Add(Vec3(b.left * scale_.x + shift_.x, b.bottom * scale_.y + shift_.y));
      placed.bounds.Add(Vec3(b.right * scale_.x + shift_.x, b.top * scale_.y + shift_.y));
    }
    return placed;
  }
  /// The way back, for a part of the screen.
  Bounds Below(const Bounds& part) const {
    if (!isUpright_ || scale_.x <= 0 || scale_.y <= 0) return {-endless, -endless, endless, endless};
    return {(part.left - shift_.x) / scale_.x, (part.bottom - shift_.y) / scale_.y, (part.right - shift_.x) / scale_.x,
            (part.top - shift_.y) / scale_.y};
  }

 private:
  static constexpr float far = 1000, endless = std::numeric_limits<float>::max();
  Vec3 Follow(Vec2 point) const {
    const Vec3 at = toClip_.Project(Vec3(point));
    return {(at.x + 1) * screen_.x / 2, (at.y + 1) * screen_.y / 2, 0};
  }
  const Mat4 toClip_;
  const Vec2 screen_;
  Vec2 scale_, shift_;
  bool isUpright_ = false;
  std::uint64_t looks_ = 0;
};
}  // namespace

bool DrawnCanvas::IsDrawnBy(const Camera& camera) const {
  if (OverScreen()) return false;
  return root->GetMode() == Canvas::Mode::InWorld ? camera.LayerMask() >> root->object->Layer() & 1
                                                  : root->GetCamera() == &camera;
}

void UiRenderer::Gather(const Camera& camera, std::vector<Shown>& shown) {
  for (const DrawnCanvas* d : tree->inOrder) {
    if (d->shown.empty() || !d->IsDrawnBy(camera)) continue;
    const PlaceOnScreen place(camera.Projection() * camera.View() * d->toWorld);
    for (const Shown& one : d->shown) shown.push_back(place.Of(one));
  }
}

void UiRenderer::FromFront(const std::function<bool(Graphic& graphic, const Canvas& root)>& visit) {
  tree->Follow();
  const std::vector<DrawnCanvas*>& inOrder = tree->inOrder;
  const auto show = [&](const DrawnCanvas& d) {
    for (std::size_t node = d.nodes.size(); node-- > 0;)
      if (visit(*d.nodes[node].graphic, *d.root)) return true;
    return false;
  };
  for (std::size_t i = inOrder.size(); i-- > 0;)
    if (inOrder[i]->OverScreen() && show(*inOrder[i])) return;
  const std::vector<Camera*>& cameras = Camera::InDrawingOrder();
  for (std::size_t c = cameras.size(); c-- > 0;)
    for (std::size_t i = inOrder.size(); i-- > 0;)
      if (!inOrder[i]->OverScreen() && inOrder[i]->root->GetCamera() == cameras[c] && show(*inOrder[i])) return;
}

static void PrepareDrawing(bool hasDepth) {
  glEnable(GL_BLEND);
  glDisable(GL_CULL_FACE);
  glDepthMask(GL_FALSE);
  if (hasDepth)
    glEnable(GL_DEPTH_TEST);
  else
    glDisable(GL_DEPTH_TEST);
}

void UiRenderer::Draw(const Camera& camera, const Bounds& part) {
  PrepareDrawing(true);
  for (DrawnCanvas* d : tree->inOrder) {
    if (!d->IsDrawnBy(camera)) continue;
    const Mat4 toClip = camera.Projection() * camera.View();
    d->Draw(toClip, PlaceOnScreen(toClip * d->toWorld).Below(part), 0, d->batchCount);
  }
  glDepthMask(GL_TRUE);
}

void UiRenderer::DrawOverScreen(const Bounds& part, const Shown* from, const Shown* to) {
  Mat4 toClip = Scaling(2 / static_cast<float>(Device::ScreenWidth()), 2 / static_cast<float>(Device::ScreenHeight()));
  toClip.m[10] = 0;  // depth means nothing over the screen
  toClip.m[12] = toClip.m[13] = -1;
  PrepareDrawing(false);
  bool isReached = !from;
  for (DrawnCanvas* d : tree->inOrder) {
    if (!d->OverScreen()) continue;
    const bool begins = from && from->canvas == d, ends = to && to->canvas == d;
    isReached = isReached || begins;
    if (isReached) d->Draw(toClip, part, begins ? from->batch : 0, ends ? to->batch : d->batchCount);
    if (ends) break;
  }
  glDepthMask(GL_TRUE);
}

void UiRenderer::DrawAnew(const std::function<void()>& draw) {
  static Tree* const fresh = new Tree;
  const UiVersions before = UiNow();
  const int buildsBefore = builds;
  tree = fresh;
  tree->seen = UiNow().tree - 1;
  tree->Follow();
  for (const DrawnCanvas* d : tree->inOrder)
    for (const DrawnCanvas::Node& node : d->nodes) node.graphic->SetDirty();
  Update(false);
  draw();
  tree = &usual;
  UiNow() = before;
  builds = buildsBefore;
}

bool UiRenderer::IsSceneEmpty() {
  tree->Follow();
  return tree->looseEffects.empty() &&
         std::ranges::all_of(tree->inOrder, [](const DrawnCanvas* d) { return d->OverScreen() || d->nodes.empty(); });
}

const std::vector<Component*>& UiRenderer::LooseEffects() {
  tree->Follow();
  return tree->looseEffects;
}

int UiRenderer::BuildCount() { return builds; }
