/*
 * Turns the registered renderers and the loose particle and trail effects into draw calls for
 * cameras, model views and a stored picture of things that stand still. Gathering collects items
 * and world-space quads in file-wide lists, measures what each item looks like and where it lands
 * in the picture, sorts them and swaps them into a View. Drawing then walks that View, so a camera
 * must be gathered before it is drawn. PrepareLand and DrawOnLand work on the first camera's View
 * and split its items into those that have stood still and the rest. Shader programs are built
 * when an item first needs them and are kept.
 */
#include "engine/drawing/SceneRenderer.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <array>
#include <cstddef>
#include <limits>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/device/Device.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Font.h"
#include "engine/drawing/FrameParts.h"
#include "engine/drawing/LandPicture.h"
#include "engine/drawing/Looks.h"
#include "engine/drawing/MeshBuffers.h"
#include "engine/drawing/ModelTarget.h"
#include "engine/drawing/PictureRate.h"
#include "engine/drawing/Rendering.h"
#include "engine/drawing/Shaders.h"
#include "engine/drawing/Surface.h"
#include "engine/drawing/UiRenderer.h"
#include "engine/motion/ParticleCloud.h"
#include "engine/motion/Particles.h"
#include "engine/objects/Object.h"
#include "engine/widgets/ModelView.h"
#include "engine/widgets/Pointer.h"
#include "engine/widgets/Text.h"

namespace {
// Pointers that are not owned: a renderer has to be removed before it dies. Gathering walks them
// in the order they were added, and the stable sort keeps that order for solid things.
std::vector<Renderer*> renderers;
// The first entry alone lights the scene, in Draw as in LightNow; the others wait until it is
// removed.
std::vector<Light*> lights;
std::vector<ModelView*> modelViews;
Color ambient;
std::vector<Lighting::Lightmap> lightmaps;

// Light is worked out for the corners: faces are flat, and without a graphics card every step for a pixel costs.
constexpr const char* vertexSource = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec4 cornerColor;
uniform mat4 toWorld;
uniform mat4 toClip;
uniform mat3 normalToWorld;
uniform vec4 uvPlace;
uniform vec4 lightPlace;    // of its part of the light map
uniform float swell;        // away from the middle
uniform vec3 middle;
uniform vec4 color;
uniform vec4 bright;
uniform float opacity;
uniform vec3 ambient;
uniform vec3 lightColor;    // black without a light
uniform vec3 lightFrom;
uniform float lit;
uniform float outline;      // 1: the whole shape in one colour
out vec3 worldAt;
out vec3 worldNormal;
out vec2 at;
out vec4 tint;
out vec2 lightAt;
void main() {
  vec4 world = toWorld * vec4(position, 1.0);
  if (swell > 0.0) world.xyz += normalize(world.xyz - middle + vec3(0.0, 1e-5, 0.0)) * swell;
  gl_Position = toClip * world;
  worldAt = world.xyz;
  at = uv * uvPlace.xy + uvPlace.zw;
  lightAt = uv * lightPlace.xy + lightPlace.zw;
  vec3 turned = normalToWorld * normal;
  float size = length(turned);
  worldNormal = size > 0.0 ? turned / size : vec3(0.0, 1.0, 0.0);
  tint = cornerColor * color * vec4(bright.rgb, opacity);
  if (lit > 0.5) {
    float facing = max(dot(worldNormal, lightFrom), 0.0);
    float sky = worldNormal.y * 0.5 + 0.5;
    bool hasLight = lightColor != vec3(0.0);
    vec3 light = ambient * (hasLight ? mix(0.5, 0.72, sky) : mix(0.72, 1.0, sky)) + lightColor * facing * 0.42;
    tint.rgb *= min(light, vec3(1.25));
  }
  if (outline > 0.5) tint = color;
}
)";
// Each combination of the defines yields its own program. The result carries alpha multiplied into
// all four channels, which the blending with GL_ONE in DrawItem counts on. PICTURE_RIM looks in 12
// directions, 0.5235988 radians apart and so once around the circle, and paints where a neighbour
// is opaque and the pixel itself is not.
constexpr const char* fragmentSource = R"(
uniform sampler2D mainTexture;
uniform sampler2D bakedLight;
uniform vec4 color;
uniform float emission;
uniform float grayness;
uniform vec3 eye;
uniform float rimPower;
uniform float rimRange;
uniform vec4 rimColor;
uniform float outlineWidth;
in vec3 worldAt;
in vec3 worldNormal;
in vec2 at;
in vec4 tint;
in vec2 lightAt;
out vec4 result;
void main() {
#if defined(PICTURE)
  vec4 texel = texture(mainTexture, at);
#elif defined(GLYPH)
  vec4 texel = vec4(texture(mainTexture, at).r);
#else
  vec4 texel = vec4(1.0);
#endif
#ifdef PICTURE_RIM
  // So far in the texture as the width is in the world.
  vec2 across = dFdx(at), along = dFdy(at);
  float reach = outlineWidth * length(vec4(across, along)) / max(length(dFdx(worldAt)) + length(dFdy(worldAt)), 1e-6);
  float around = 0.0;
  for (int i = 0; i < 12; ++i) {
    float angle = float(i) * 0.5235988;
    around = max(around, texture(mainTexture, at + vec2(cos(angle), sin(angle)) * reach * 1.4).a);
  }
  result = vec4(color.rgb, 1.0) * color.a * around * (1.0 - texel.a);
#else
  vec3 surface = texel.rgb * tint.rgb;
#ifdef BAKED_LIGHT
  surface *= texture(bakedLight, lightAt).rgb * 2.0;
#endif
#ifdef RETOUCH
  surface += texel.rgb * color.rgb * emission;
  if (rimPower > 0.0) {
    // A flat card has no edge that turns away: it flashes as a whole, more softly.
    float away = 1.0 - abs(dot(normalize(worldNormal), normalize(eye - worldAt)));
    float rim = max(smoothstep(1.0 - rimRange, 1.0, away), 0.45 * rimRange);
    surface += rimColor.rgb * rim * rimPower * texel.a;
  }
  surface = mix(surface, vec3(dot(surface, vec3(0.299, 0.587, 0.114))), grayness);
#endif
  result = vec4(surface, texel.a) * tint.a;
#endif
}
)";

/// What is done for each pixel. Every mixture is a program of its own: software renderers work through the branches
/// not taken as well.
enum Paint : unsigned {
  // These are bits to be joined, and bit n switches on the define at place n in paintNames.
  // Picture and glyph exclude each other, because the shader asks for PICTURE first.
  PaintPlain = 0,
  PaintPicture = 1,
  PaintGlyph = 2,
  PaintRim = 4,
  PaintBaked = 8,
  PaintRetouch = 16
};
// The order has to follow the bits of Paint, and the length sets the size of the table in
// ProgramFor. A new paint needs an entry in both.
constexpr std::array<const char*, 5> paintNames = {"PICTURE", "GLYPH", "PICTURE_RIM", "BAKED_LIGHT", "RETOUCH"};

// Places of the uniforms. One that a mixture does not use gets -1, and OpenGL silently ignores
// values set there, so DrawItem can set them without asking which paint it has.
struct Program {
  GLuint id = 0;
  GLint toWorld, toClip, normalToWorld, uvPlace, lightPlace, swell, color, bright, opacity, emission, grayness, eye,
      ambient, lightColor, lightFrom, lit, rimPower, rimRange, rimColor, outline, outlineWidth, middle;
};

// Puts one #define for each set bit before the shared fragment source. A paint of 9 has bits 0 and
// 3 and so defines PICTURE and BAKED_LIGHT.
Program MakeProgram(unsigned paint) {
  std::string definitions;
  for (std::size_t bit = 0; bit < paintNames.size(); ++bit)
    if (paint >> bit & 1) definitions += Format("#define {0}\n", paintNames[bit]);
  Program p;
  p.id = Surface::MakeProgram("scene", vertexSource, (definitions + fragmentSource).c_str());
  const auto at = [&](const char* name) { return glGetUniformLocation(p.id, name); };
  p.toWorld = at("toWorld");
  p.toClip = at("toClip");
  p.normalToWorld = at("normalToWorld");
  p.uvPlace = at("uvPlace");
  p.lightPlace = at("lightPlace");
  p.swell = at("swell");
  p.color = at("color");
  p.bright = at("bright");
  p.opacity = at("opacity");
  p.emission = at("emission");
  p.grayness = at("grayness");
  p.eye = at("eye");
  p.ambient = at("ambient");
  p.lightColor = at("lightColor");
  p.lightFrom = at("lightFrom");
  p.lit = at("lit");
  p.rimPower = at("rimPower");
  p.rimRange = at("rimRange");
  p.rimColor = at("rimColor");
  p.outline = at("outline");
  p.outlineWidth = at("outlineWidth");
  p.middle = at("middle");
  // glUniform1i writes to the program in use, so it has to be this one. The light map is read from
  // unit 1; mainTexture keeps the default, unit 0.
  glUseProgram(p.id);
  glUniform1i(at("bakedLight"), 1);
  return p;
}

// One slot for each of the 32 mixtures, filled on first use, which needs a current OpenGL context.
// The slots never move, so the reference stays valid and Draw may compare addresses to see whether
// the program changes.
const Program& ProgramFor(unsigned paint) {
  static std::array<std::optional<Program>, 1u << paintNames.size()> programs;
  if (!programs[paint]) programs[paint] = MakeProgram(paint);
  return *programs[paint];
}

// Describes a corner to the vertex array that is bound, reading from the bound GL_ARRAY_BUFFER;
// both must be bound before. The numbers 0 to 3 match the locations in the vertex shader.
void SetFields() {
  const auto field = [](GLuint at, GLint count, std::size_t offset) {
    glEnableVertexAttribArray(at);
    glVertexAttribPointer(at, count, GL_FLOAT, GL_FALSE, sizeof(Mesh::Vertex), reinterpret_cast<const void*>(offset));
  };
  field(0, 3, offsetof(Mesh::Vertex, position));
  field(1, 3, offsetof(Mesh::Vertex, normal));
  field(2, 2, offsetof(Mesh::Vertex, uv));
  field(3, 4, offsetof(Mesh::Vertex, color));
}

// Uploads both lists whole, creating the OpenGL objects the first time. Later calls keep the same
// buffers and replace what is in them, so the vertex array still fits. It leaves that array bound.
void Fill(MeshBuffers& buffers, const std::vector<Mesh::Vertex>& vertices, const std::vector<std::uint32_t>& indices) {
  const bool isNew = buffers.array == 0;
  if (isNew) {
    glGenVertexArrays(1, &buffers.array);
    glGenBuffers(1, &buffers.vertices);
    glGenBuffers(1, &buffers.indices);
  }
  // The array comes first, because it remembers the index buffer that is bound while it is active.
  // Bound earlier, the indices would go to whichever array was active before.
  glBindVertexArray(buffers.array);
  glBindBuffer(GL_ARRAY_BUFFER, buffers.vertices);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers.indices);
  if (isNew) SetFields();
  glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size() * sizeof(vertices[0])), vertices.data(),
               GL_DYNAMIC_DRAW);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof(indices[0])), indices.data(),
               GL_DYNAMIC_DRAW);
  buffers.stale = false;
}

/// One draw call of a camera.
struct Item {
  // Counts among see-through items alone, where it goes before the distance.
  int order = 0;
  // Measured along the viewing direction, not straight to the eye, and from the object's position,
  // so all parts of one mesh share it.
  float distance = 0;
  /// Rims are painted before the things they surround, which cover all but the rim.
  enum Turn { Solid, Rim, Rimmed, SeeThrough } turn = Solid;
  const Material* material = nullptr;
  const Texture* texture = nullptr;
  const Material* lender = nullptr;  // of a borrowed texture: it also says which part of it
  const Texture* bakedLight = nullptr;
  Vec2 lightScale, lightOffset;  // its part
  Paint ink = PaintPlain;        // or a picture, or a glyph
  Color color;
  bool unlit = false;
  const Renderer* renderer = nullptr;  // a mesh; null: world-space quads of `quads`
  Mesh* mesh = nullptr;
  bool fadedSolid = false;  // its far side must not shine through
  // A range of indices, in the mesh's list or, without a mesh, in `quadIndices`.
  std::uint32_t first = 0, count = 0;
  const Component* source = nullptr;  // what it belongs to, and which of its items it is
  std::size_t number = 0;
  // What the eye makes of it.
  std::uint64_t looks = 0;
  // In pixels of the picture, with a margin. Gathering drops what does not touch the picture, and
  // Draw skips what does not touch the part it is asked for.
  Bounds bounds;
  bool isOnLand = false;  // of the land picture, which spares drawing it

  // An address used purely as a key and never read through. Item 2 of a source is named 16 bytes
  // after its start; items from 7 on share one name. The steps of 8 leave room for Tell to add a
  // camera's number from 0 to 7. Names of neighbouring sources stay apart as long as each source
  // takes up at least 64 bytes.
  const void* Name() const { return reinterpret_cast<const char*>(source) + std::min<std::size_t>(number, 7) * 8; }
};

// What is being put together.
std::vector<Item> items;
// Corners here are already in world coordinates, so DrawItem places these quads with the identity
// matrix.
std::vector<Mesh::Vertex> quads;
std::vector<std::uint32_t> quadIndices;
}  // namespace

// Without buffers there is nothing to delete, and once the surface is closed no OpenGL call may be
// made.
MeshBuffers::~MeshBuffers() {
  if (array == 0 || !Surface::IsOpen()) return;
  glDeleteVertexArrays(1, &array);
  glDeleteBuffers(1, &vertices);
  glDeleteBuffers(1, &indices);
}

// The name must match exactly. A missing material and an unknown shader both count as Lit, so any
// other result means that the material is not null.
Look LookOf(const Material* material) {
  struct Named {
    std::string_view name;
    Look look;
  };
  constexpr std::array<Named, 6> looks = {{{"Lit", Look::Lit},
                                           {"Unlit", Look::Unlit},
                                           {"Additive", Look::Additive},
                                           {"Gray", Look::Gray},
                                           {"Outline", Look::Outline},
                                           {"Blank", Look::Blank}}};
  if (material)
    for (const Named& named : looks)
      if (named.name == material->Shader()) return named.look;
  return Look::Lit;
}

Color Lighting::Ambient() { return ambient; }
void Lighting::SetAmbient(Color color) { ambient = color; }
const std::vector<Lighting::Lightmap>& Lighting::Lightmaps() { return lightmaps; }
// Replaces the whole list, and renderers refer to it by index. AddMesh treats an index outside the
// new list as having no light map.
void Lighting::SetLightmaps(std::vector<Lightmap> maps) { lightmaps = std::move(maps); }

// Adding twice would draw the renderer twice; Remove takes out every copy of the pointer.
void SceneRenderer::Add(Renderer* renderer) { renderers.push_back(renderer); }
void SceneRenderer::Remove(Renderer* renderer) { std::erase(renderers, renderer); }
void SceneRenderer::Add(Light* light) { lights.push_back(light); }
void SceneRenderer::Remove(Light* light) { std::erase(lights, light); }
void SceneRenderer::Add(ModelView* view) { modelViews.push_back(view); }
void SceneRenderer::Remove(ModelView* view) { std::erase(modelViews, view); }

// Things on the layer of the model views do not count, because the cameras' Gather masks that
// layer out.
bool SceneRenderer::IsEmpty() {
  for (const Renderer* renderer : renderers)
    if (renderer->object->Layer() != ModelTarget::layer) return false;
  return UiRenderer::IsSceneEmpty();
}

/// From where and what is drawn.
struct SceneRenderer::Eye {
  Vec3 position;
  Quat rotation;
  Mat4 toClip;
  // One bit a layer: an object on layer 3 is seen if bit 3 is set.
  std::uint32_t layers;
  const Object* only;  // and what is below it; null: everything
  Color ambient;
  Vec2 size;  // of the picture in pixels
};

/// What an eye sees, from back to front.
struct SceneRenderer::View {
  Eye eye;
  std::vector<Item> items;
  std::vector<Mesh::Vertex> quads;
  std::vector<std::uint32_t> quadIndices;
  // Filled by the first Draw after a Gather, as `stale` tells, and used again by further draws of
  // the same gathering.
  MeshBuffers quadBuffers;

  void Gather(const Eye& from);
  enum class What { All, Land, Rest };
  // The part is in pixels. Land and Rest divide the items by isOnLand, which FollowLand sets; All
  // ignores it.
  void Draw(const Bounds& part, What what = What::All);
  std::uint64_t Looks() const;
  /// Adds what was gathered, as seen by the camera of that number.
  void Tell(std::size_t number, std::vector<Shown>& shown) const;

  // --- Land: the solid things that have not changed for a while.
  void FollowLand(Color behind);
  LandPicture land;
  // hasLand says that a set of still things is chosen, isLandDrawn that the picture already shows
  // them. A new choice clears the second, and PrepareLand then draws once.
  bool hasLand = false, isLandDrawn = false;
  Color background;

 private:
  // What is remembered of a solid item between frames: its last looks, the frame since which they
  // are the same, the last frame it was there, and whether the land picture holds it.
  struct Standing {
    std::uint64_t looks = 0;
    int since = 0, seen = 0;  // frames
    bool isOnLand = false;
  };
  std::unordered_map<const void*, Standing> standing_;
  int frame_ = 0, lostAt_ = 0;
  // How many items were put on the land. FollowLand compares it with those it finds again, so one
  // that vanished is noticed although nothing is left to ask.
  std::size_t landCount_ = 0;
};

namespace {
// The corners run lower left, upper left, upper right, lower right. Four vertices in a row and six
// indices that begin with the first corner are a rule: Measure finds a quad's corners by it.
void AddQuad(const Vec3 (&corners)[4], Rect uv, Color color, Vec3 normal) {
  const std::uint32_t first = static_cast<std::uint32_t>(quads.size());
  quads.push_back({corners[0], normal, {uv.x, uv.y}, color});
  quads.push_back({corners[1], normal, {uv.x, uv.Top()}, color});
  quads.push_back({corners[2], normal, {uv.Right(), uv.Top()}, color});
  quads.push_back({corners[3], normal, {uv.Right(), uv.y}, color});
  for (const std::uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u}) quadIndices.push_back(first + corner);
}

// Adds a rectangle in the object's own plane, turned into world coordinates here. It either starts
// a new item or lengthens the last one.
void AddFlat(const Renderer& renderer, const Texture* texture, Paint ink, Rect area, Rect uv, Color color,
             float distance) {
  const Object& at = *renderer.object;
  const Vec3 corners[4] = {at.ToWorld(Vec3(area.x, area.y)), at.ToWorld(Vec3(area.x, area.Top())),
                           at.ToWorld(Vec3(area.Right(), area.Top())), at.ToWorld(Vec3(area.Right(), area.y))};
  // Taken before AddQuad appends, so that it points to the new quad's first index.
  const std::uint32_t first = static_cast<std::uint32_t>(quadIndices.size());
  AddQuad(corners, uv, color, -at.Forward());
  Item item;
  item.order = renderer.sortingOrder;
  item.distance = distance;
  item.turn = Item::SeeThrough;
  item.material = renderer.SharedMaterial();
  item.texture = texture;
  item.ink = ink;
  item.unlit = true;
  item.first = first;
  item.count = 6;
  item.source = &renderer;
  // Glyphs of one text follow each other and share their page.
  if (!items.empty() && !items.back().renderer && items.back().texture == texture &&
      items.back().distance == distance && items.back().order == item.order && items.back().material == item.material) {
    // The new indices directly follow those of the last item, so a greater count is enough: three
    // glyphs from one page become one item of 18 indices.
    items.back().count += 6;
    return;
  }
  // Numbers the items of one renderer so that their names differ. A text whose glyphs come from
  // pages A, B and A again gets items 0, 1 and 2.
  if (!items.empty() && items.back().source == &renderer) item.number = items.back().number + 1;
  items.push_back(item);
}

// The sprite is centred on its object. At 100 pixels per unit, 200 by 100 pixels become 2 by 1
// units, from -1 to 1 across and -0.5 to 0.5 upwards.
void AddSprite(const SpriteRenderer& renderer, float distance) {
  const Sprite* sprite = renderer.sprite;
  // Also keeps the division below from meeting a zero, and a negative value from turning the
  // sprite over.
  if (!sprite || !sprite->texture || renderer.pixelsPerUnit <= 0) return;
  const Vec2 size = sprite->Size() / renderer.pixelsPerUnit;
  const float width = size.x, height = size.y;
  const float w = static_cast<float>(sprite->texture->Width()), h = static_cast<float>(sprite->texture->Height());
  // Pixels become fractions of the texture: a sprite that starts at pixel 64 of 256 starts at
  // 0.25.
  const Rect uv{sprite->pixels.x / w, sprite->pixels.y / h, sprite->pixels.width / w, sprite->pixels.height / h};
  AddFlat(renderer, sprite->texture, PaintPicture, {-width / 2, -height / 2, width, height}, uv, renderer.color,
          distance);
}

// Lays the text out in font pixels, y upwards, and scales to world units when a glyph is added.
// Each line is walked twice, since its width must be known before its first glyph can be placed.
void AddText(const WorldText& renderer, float distance) {
  constexpr int pixels = 48;
  Font* font = Text::DefaultFont();
  if (renderer.text.empty() || !font) return;
  const float scale = renderer.size / pixels;
  // The anchors count row by row, three to a row. Value 5 gives 5 % 3 = 2, so across is 1, and 5 /
  // 3 = 1, so down is 0.5: the right side, halfway down.
  const float across = static_cast<float>(static_cast<int>(renderer.anchor) % 3) / 2;  // 0 left … 1 right
  const float down = static_cast<float>(static_cast<int>(renderer.anchor) / 3) / 2;    // 0 top … 1 bottom
  const Font::Line measures = font->LineOf(pixels);
  const std::vector<std::string_view> lines = Split(renderer.text, '\n');
  const float height = measures.height * static_cast<float>(lines.size());
  // The pen stands on the baseline. With the anchor at the top the first baseline lies one ascent
  // below the object; at the bottom the whole height of the lines is added, so the text ends
  // there.
  Vec2 pen{0, height * down - measures.ascent};
  for (const std::string_view line : lines) {
    float width = 0;
    // NextCodePoint moves `at` on, which is why the loop has no step of its own.
    for (std::size_t at = 0; at < line.size();) width += font->GlyphOf(NextCodePoint(line, at), pixels, true).advance;
    pen.x = -width * across;
    for (std::size_t at = 0; at < line.size();) {
      const Font::Glyph& glyph = font->GlyphOf(NextCodePoint(line, at), pixels, true);
      if (glyph.texture) {
        const Rect area{(pen.x + glyph.box.x) * scale, (pen.y + glyph.box.y) * scale, glyph.box.width * scale,
                        glyph.box.height * scale};
        // A coloured glyph keeps its own colours and takes just the opacity of the text.
        AddFlat(renderer, glyph.texture, glyph.colored ? PaintPicture : PaintGlyph, area, glyph.uv,
                glyph.colored ? Colors::white.WithAlpha(renderer.color.a) : renderer.color, distance);
      }
      // Outside the condition above, so a glyph without a texture still takes its room.
      pen.x += glyph.advance;
    }
    pen.y -= measures.height;
  }
}

// Makes an item for each pair of part and material and decides when it is painted. A part without
// a material is still drawn, as Lit and white.
void AddMesh(const MeshRenderer& renderer, float distance) {
  Mesh* mesh = renderer.mesh;
  if (!mesh || mesh->indices.empty()) return;
  const std::vector<Ref<Material>>& materials = renderer.SharedMaterials();
  const Mesh::Part whole{0, static_cast<std::uint32_t>(mesh->indices.size())};
  const std::size_t parts = std::max<std::size_t>(mesh->parts.size(), 1);
  // Found out before any item is made, because the solid parts must be painted after the rim even
  // if its material comes last in the list.
  bool hasRim = false;
  for (const Material* material : materials) {
    const Look look = LookOf(material);
    hasRim = hasRim || ((look == Look::Outline || look == Look::Blank) && material->GetFloat("_OutlineWidth") > 0);
  }
  // One material a part; what follows in the list covers the last part again.
  for (std::size_t i = 0; i < std::max(parts, materials.size()); ++i) {
    // With 2 parts and 3 materials, the third (i = 2) falls back to part 1 and is drawn over it. A
    // mesh without parts counts as one that spans all indices.
    const Mesh::Part part = mesh->parts.empty() ? whole : mesh->parts[std::min(i, parts - 1)];
    Item item;
    item.material = i < materials.size() ? materials[i].Get() : nullptr;
    const Look look = LookOf(item.material);
    // An outline that does not say its width is kept and gets 0.02 in DrawItem; one that says 0 or
    // less is left out.
    const bool tellsWidth = look == Look::Blank || (look == Look::Outline && item.material->Has("_OutlineWidth"));
    if (tellsWidth && item.material->GetFloat("_OutlineWidth") <= 0) continue;
    item.texture = item.material ? item.material->MainTexture() : nullptr;
    // A later material without a picture borrows that of the first. The lender is remembered
    // because its scale and offset belong to the picture.
    if (!item.texture && i > 0 && !materials.empty() && materials[0]) {
      item.lender = materials[0];
      item.texture = item.lender->MainTexture();
    }
    if (item.texture && !item.texture->IsReady()) continue;
    item.ink = item.texture ? PaintPicture : PaintPlain;
    item.order = renderer.sortingOrder;
    item.distance = distance;
    const bool faint = item.material && ((item.material->Has("_Color") && item.material->GetColor("_Color").a < 1) ||
                                         (item.material->Has("_opacity") && item.material->GetFloat("_opacity") < 1));
    const bool outline = look == Look::Outline || look == Look::Blank;
    // Transparency is asked first, so an outline around a picture with alpha is see-through and
    // found in the texture by PICTURE_RIM. Around an opaque mesh it becomes a swollen hull,
    // painted before the mesh.
    item.turn = faint || look == Look::Additive || (item.texture && item.texture->HasAlpha()) ? Item::SeeThrough
                : outline                                                                     ? Item::Rim
                : hasRim                                                                      ? Item::Rimmed
                                                                                              : Item::Solid;
    // Where the texture itself has alpha both sides stay visible, so no faces are left out.
    item.fadedSolid = faint && !(item.texture && item.texture->HasAlpha());
    item.unlit = look == Look::Unlit || look == Look::Additive;
    item.renderer = &renderer;
    item.source = &renderer;
    item.number = i;
    item.mesh = mesh;
    if (renderer.lightmap >= 0 && renderer.lightmap < static_cast<int>(lightmaps.size())) {
      item.bakedLight = lightmaps[renderer.lightmap].light;
      item.lightScale = renderer.lightmapScale;
      item.lightOffset = renderer.lightmapOffset;
    }
    item.first = part.first;
    item.count = part.count;
    items.push_back(item);
  }
}

void Set(GLint at, Color c) { glUniform4f(at, c.r, c.g, c.b, c.a); }

// A missing material and a missing value both give the default, so a material need state just what
// differs from it.
float FloatOr(const Material* material, std::string_view name, float otherwise) {
  return material && material->Has(name) ? material->GetFloat(name) : otherwise;
}
Color ColorOr(const Material* material, std::string_view name, Color otherwise) {
  return material && material->Has(name) ? material->GetColor(name) : otherwise;
}

// Picks the cheapest program that can paint the item. A hull is one flat colour and needs no
// texture; retouching is switched on just for gray, emission or a rim above 0.
unsigned PaintOf(const Item& item) {
  const Look look = LookOf(item.material);
  if (item.turn == Item::Rim) return PaintPlain;
  if (look == Look::Outline || look == Look::Blank) return item.ink | PaintRim;
  const bool isRetouched =
      look == Look::Gray || FloatOr(item.material, "_EmsPow", 0) != 0 || FloatOr(item.material, "_RimPower", 0) > 0;
  return item.ink | (item.bakedLight ? PaintBaked : PaintPlain) | (isRetouched ? PaintRetouch : PaintPlain);
}

// Expects the item's program in use, filled buffers and texture unit 0 active. Blending, depth
// writing and culling are set for each item, so none depends on the one before.
void DrawItem(const Item& item, const Program& p, MeshBuffers& quadBuffers, MeshBuffers* meshBuffers) {
  const Material* m = item.material;
  const Look look = LookOf(m);
  const Mat4 place = item.renderer ? item.renderer->object->ToWorld() : Mat4();
  glUniformMatrix4fv(p.toWorld, 1, GL_FALSE, place.m);
  // Normals turn with the inverse of the placement; where a scale is 0 there is none and they vanish.
  const Mat4 inverse = place.Inverse();
  // The rows of the inverse are written as columns, which gives its transpose. Scaled by 2 along
  // x, a normal along x becomes half as long, and the shader brings it back to length 1.
  const float normals[9] = {inverse.m[0], inverse.m[4], inverse.m[8], inverse.m[1], inverse.m[5],
                            inverse.m[9], inverse.m[2], inverse.m[6], inverse.m[10]};
  glUniformMatrix3fv(p.normalToWorld, 1, GL_FALSE, normals);
  const bool outline = look == Look::Outline || look == Look::Blank;
  const bool hull = item.turn == Item::Rim;
  const float outlineWidth = outline ? FloatOr(m, "_OutlineWidth", 0.02f) : 0;
  glUniform1f(p.outline, hull ? 1 : 0);
  glUniform1f(p.outlineWidth, outlineWidth);
  glUniform1f(p.swell, hull ? outlineWidth : 0);
  if (hull) {
    // The shader swells the hull after placing it in the world, so the middle has to be in world
    // coordinates too. Only AddMesh makes hulls, so there is a mesh here.
    const Vec3 middle = place.Point(item.mesh->Middle());
    glUniform3f(p.middle, middle.x, middle.y, middle.z);
  }
  if (const Material* of = item.lender ? item.lender : m)
    glUniform4f(p.uvPlace, of->textureScale.x, of->textureScale.y, of->textureOffset.x, of->textureOffset.y);
  else
    glUniform4f(p.uvPlace, 1, 1, 0, 0);
  // For an outline the uniform holds the rim's colour, which both the hull and PICTURE_RIM take as
  // it is.
  Set(p.color, outline ? ColorOr(m, "_OutlineColor", Colors::yellow) : ColorOr(m, "_Color", Colors::white));
  Set(p.bright, ColorOr(m, "_Bright", Colors::white));
  glUniform1f(p.opacity, FloatOr(m, "_opacity", 1));
  glUniform1f(p.emission, FloatOr(m, "_EmsPow", 0));
  glUniform1f(p.grayness, look == Look::Gray ? 1 : 0);
  glUniform1f(p.lit, item.unlit || look == Look::Unlit ? 0 : 1);
  glUniform1f(p.rimPower, FloatOr(m, "_RimPower", 0));
  glUniform1f(p.rimRange, FloatOr(m, "_RimRange", 0.5f));
  Set(p.rimColor, ColorOr(m, "_RimColor", Colors::white));
  if (item.turn == Item::SeeThrough)
    glEnable(GL_BLEND);
  else
    glDisable(GL_BLEND);
  // The source is taken whole since its colour is already multiplied by alpha. Additive looks
  // leave what is behind undimmed and add to it.
  glBlendFunc(GL_ONE, look == Look::Additive ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA);
  // See-through things must not hide what is painted after them. A hull leaves no depth either, so
  // the mesh that follows can cover all but its edge.
  glDepthMask(item.turn == Item::SeeThrough || hull ? GL_FALSE : GL_TRUE);
  if (item.fadedSolid) {
    glEnable(GL_CULL_FACE);
    const Vec3 x{place.m[0], place.m[1], place.m[2]}, y{place.m[4], place.m[5], place.m[6]};
    // A placement that mirrors, such as a scale of -1 along one axis, reverses the winding of the
    // triangles. The sign of the determinant tells, and the front side is swapped to match.
    const bool mirrored = Dot(Cross(x, y), {place.m[8], place.m[9], place.m[10]}) < 0;
    glFrontFace(mirrored ? GL_CCW : GL_CW);
  } else {
    glDisable(GL_CULL_FACE);  // cards are seen from both sides
  }
  if (item.bakedLight) {
    glUniform4f(p.lightPlace, item.lightScale.x, item.lightScale.y, item.lightOffset.x, item.lightOffset.y);
    glActiveTexture(GL_TEXTURE1);
    glBindTexture(GL_TEXTURE_2D, item.bakedLight->Handle());
    // Back to unit 0, or the main texture below would be bound over the light map.
    glActiveTexture(GL_TEXTURE0);
  }
  glBindTexture(GL_TEXTURE_2D, item.texture ? item.texture->Handle() : 0);
  glBindVertexArray(meshBuffers ? meshBuffers->array : quadBuffers.array);
  // The offset counts bytes: a first index of 6 is 24 bytes in.
  glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(item.count), GL_UNSIGNED_INT,
                 reinterpret_cast<const void*>(std::size_t(item.first) * sizeof(std::uint32_t)));
}
}  // namespace

// Builds quads that face this eye, so they must be made anew for each View. All quads of one
// effect form a single item, whose count is the growth of `quadIndices`.
void SceneRenderer::AddEffects(const Eye& eye) {
  const Vec3 right = eye.rotation * Vec3(1, 0, 0), up = eye.rotation * Vec3(0, 1, 0);
  const Vec3 forward = eye.rotation * Vec3(0, 0, 1);
  for (Component* component : UiRenderer::LooseEffects()) {
    const Object& at = *component->object;
    if (!(eye.layers >> at.Layer() & 1) || (eye.only && !at.IsBelow(eye.only))) continue;
    Item item;
    item.source = component;
    item.turn = Item::SeeThrough;
    item.unlit = true;
    item.distance = Dot(at.Position() - eye.position, forward);
    item.first = static_cast<std::uint32_t>(quadIndices.size());
    if (const auto* particles = dynamic_cast<const Particles*>(component)) {
      const Sprite* sprite = particles->sprite;
      Rect uv{0, 0, 1, 1};
      if (sprite && sprite->texture) {
        const float w = static_cast<float>(sprite->texture->Width()), h = static_cast<float>(sprite->texture->Height());
        uv = {sprite->pixels.x / w, sprite->pixels.y / h, sprite->pixels.width / w, sprite->pixels.height / h};
        item.texture = sprite->texture;
        item.ink = PaintPicture;
      }
      // Half of the height scale, since the quad reaches this far to both sides: a particle of
      // size 1 on an object scaled by 2 is 2 units wide.
      const float scale = std::abs(at.WorldScale().y) / 2;
      item.material = particles->GetMaterial();
      for (const ParticleCloud::Particle& p : particles->cloud_->particles) {
        const Vec3 middle = at.ToWorld(p.position), x = right * (p.size * scale), y = up * (p.size * scale);
        AddQuad({middle - x - y, middle - x + y, middle + x + y, middle + x - y}, uv, p.color * particles->GetColor(),
                -forward);
      }
    } else if (const auto* trail = dynamic_cast<const Trail*>(component)) {
      const std::vector<TrailPath::Point>& points = trail->path_->points;
      // The ribbon lies flat to the viewer and thins out towards its end.
      const auto side = [&](std::size_t i) {
        // The direction at a point runs from its neighbour before to its neighbour after; at the
        // two ends the point itself stands in for the missing one.
        const Vec3 along = points[std::min(i + 1, points.size() - 1)].position - points[i > 0 ? i - 1 : 0].position;
        return Cross(along, forward).Normalized();
      };
      for (std::size_t i = 0; i + 1 < points.size(); ++i) {
        // Falls from 1 to 0 over the lifetime, so at a quarter of it the ribbon still has 0.75 of
        // its width. Each quad ends as wide as the next begins, which leaves no gaps.
        const float fresh = 1 - Clamp01(points[i].age / trail->lifetime);
        const float fresher = 1 - Clamp01(points[i + 1].age / trail->lifetime);
        const Vec3 a = side(i) * (trail->width * fresh / 2), b = side(i + 1) * (trail->width * fresher / 2);
        AddQuad(
            {points[i].position - a, points[i].position + a, points[i + 1].position + b, points[i + 1].position - b},
            {0, 0, 1, 1}, trail->color.WithAlpha(trail->color.a * fresh), -forward);
      }
    }
    item.count = static_cast<std::uint32_t>(quadIndices.size()) - item.first;
    // A trail of fewer than two points and an empty cloud make no quads and so no item.
    if (item.count > 0) items.push_back(item);
  }
}

namespace {
/// Follows points of the world to where they are seen.
class Follower {
 public:
  Follower(const Mat4& toClip, Vec2 size) : toClip_(toClip), half_(size / 2) {}
  // Collects the place in pixels and adds it to the looks, so a thing counts as changed when it
  // moves on the picture.
  void Add(Vec3 point) {
    const float* m = toClip_.m;
    const float w = m[3] * point.x + m[7] * point.y + m[11] * point.z + m[15];
    nearest_ = std::min(nearest_, w);
    // Dividing by a w near or below 0 would throw the point far off or mirror it. Such points
    // merely lower `nearest_`, which Seen and IsNear go by.
    if (w < closest) return;
    const Vec3 at = toClip_.Point(point) / w;
    // From -1 … 1 to pixels: 0 lands in the middle, and 1 at the full width or height.
    const Vec3 seen{(at.x + 1) * half_.x, (at.y + 1) * half_.y, 0};
    bounds_.Add(seen);
    looks.AddPlace(seen);
  }
  /// With so much around it, in units of the world. What reaches behind the eye may be anywhere.
  Bounds Seen(const Mat4& worldToClip, float around) const {
    if (nearest_ < closest) return {0, 0, half_.x * 2, half_.y * 2};
    const float* m = worldToClip.m;
    // One pixel and the surroundings as large as they look at the nearest point. With a row of
    // length 2, half a height of 300, a nearest w of 10 and 0.02 around, that is 1 + 0.02 * 2 *
    // 300 / 10 = 2.2 pixels.
    const float margin = 1 + around * Vec3(m[1], m[5], m[9]).Length() * half_.y / nearest_;
    return {bounds_.left - margin, bounds_.bottom - margin, bounds_.right + margin, bounds_.top + margin};
  }
  bool IsNear() const { return nearest_ < closest; }
  LooksOf looks;

 private:
  static constexpr float closest = 1e-3f;
  const Mat4 toClip_;
  const Vec2 half_;
  Bounds bounds_;
  float nearest_ = std::numeric_limits<float>::max();
};

// Scale and offset are plain fields that can change without a new version, so they are added by
// themselves. A missing material adds a 0.
void AddLooks(LooksOf& looks, const Material* material) {
  if (!material) return looks.Add(std::uint64_t(0));
  looks.Add(std::uint64_t(material->Version()));
  looks.Add(material->textureScale.x, material->textureScale.y);
  looks.Add(material->textureOffset.x, material->textureOffset.y);
}

/// Finds out what the eye makes of a thing.
void Measure(Item& item, const Mat4& worldToClip, Vec2 size, std::uint64_t light) {
  const Mat4 place = item.renderer ? item.renderer->object->ToWorld() : Mat4();
  // Corners of a mesh are in its own space, so the placement goes into the matrix; for quads it is
  // the identity.
  Follower sight(worldToClip * place, size);
  LooksOf& looks = sight.looks;
  float around = 0;
  if (item.mesh) {
    const auto& [low, high] = item.mesh->Bounding();
    // Each bit of the number picks one side of the box: 5 is 101 in binary and means high x, low
    // y, high z.
    for (int corner = 0; corner < 8; ++corner)
      sight.Add({corner & 1 ? high.x : low.x, corner & 2 ? high.y : low.y, corner & 4 ? high.z : low.z});
    // The version stands for all vertices, so a mesh whose lists are written without Changed()
    // looks the same as before.
    looks.Add(std::uint64_t(item.mesh->Version()));
    looks.Add(light);
    around = FloatOr(item.material, "_OutlineWidth", 0.02f);
  } else {
    for (std::uint32_t i = 0; i < item.count; i += 6) {
      const Mesh::Vertex* const corners = &quads[quadIndices[item.first + i]];
      for (int corner = 0; corner < 4; ++corner) {
        sight.Add(corners[corner].position);
        looks.Add(corners[corner].uv.x, corners[corner].uv.y);
      }
      looks.Add(corners[0].color);
      looks.Add(corners[2].color);
    }
  }
  // Corners too near the eye are missing from the looks, so the placement itself is added.
  if (sight.IsNear())
    for (int i = 0; i < 16; i += 2) looks.Add(place.m[i], place.m[i + 1]);
  AddLooks(looks, item.material);
  AddLooks(looks, item.lender);
  looks.Add(item.texture);
  looks.Add(item.bakedLight);
  looks.Add(item.lightScale.x, item.lightScale.y);
  looks.Add(item.lightOffset.x, item.lightOffset.y);
  // The turn takes the upper 32 bits and the count the lower ones, so neither can disturb the
  // other.
  looks.Add(std::uint64_t(item.turn) << 32 | item.count);
  item.looks = looks.Value();
  item.bounds = sight.Seen(worldToClip, around);
}

// Covers what Draw takes from the light: ambient colour, light colour, intensity and direction.
// Whatever else Draw comes to use has to be added here, or a change of it would go unnoticed.
std::uint64_t LightNow(Color ambientColor) {
  LooksOf looks;
  looks.Add(ambientColor);
  if (lights.empty()) return looks.Value();
  const Light& light = *lights.front();
  const Vec3 from = light.object->Forward();
  looks.Add(light.color);
  looks.Add(light.intensity, from.x);
  looks.Add(from.y, from.z);
  return looks.Value();
}

/// Of the cameras, in the order in which they draw.
std::vector<std::unique_ptr<SceneRenderer::View>>& CameraViews() {
  // Held by pointer, so a View keeps its address while the list grows. The list is never freed, so
  // no View is destroyed at exit.
  static auto* const views = new std::vector<std::unique_ptr<SceneRenderer::View>>;
  return *views;
}
}  // namespace

void SceneRenderer::View::Tell(std::size_t number, std::vector<Shown>& shown) const {
  constexpr std::size_t most = 8;  // cameras that are told apart
  for (const Item& item : items) {
    // Fills the gap of 8 between two item names: item 2 of camera 1 is called source + 17. Cameras
    // from 7 on share the last place.
    const char* const name = static_cast<const char*>(item.Name()) + std::min(number, most - 1);
    shown.push_back({name, item.looks, item.bounds, nullptr, 0, false, false});
  }
}

// Makes missing Views up to that number, gathers anew and reports the items in `shown`. Models for
// model views are kept out by their layer.
void SceneRenderer::Gather(std::size_t number, const Camera& camera, std::vector<Shown>& shown) {
  while (CameraViews().size() <= number) CameraViews().push_back(std::make_unique<View>());
  View& view = *CameraViews()[number];
  view.Gather({camera.object->Position(), camera.object->Rotation(), camera.Projection() * camera.View(),
               camera.LayerMask() & ~(1u << ModelTarget::layer), nullptr, ambient, Device::ScreenSize()});
  view.Tell(number, shown);
}

// The number must have been gathered before; it is not checked here.
void SceneRenderer::Draw(std::size_t number, const Bounds& part) { CameraViews()[number]->Draw(part); }

// Tells whether DrawOnLand can be used for this frame. It must follow the Gather of camera 0 and
// run once a frame, because FollowLand counts its calls as frames.
bool SceneRenderer::PrepareLand(const Camera& first) {
  View& view = *CameraViews().front();
  view.FollowLand(first.Background());
  // A land picture is used just for a plain background colour and without smoothing.
  if (first.ClearMode() != Camera::Clear::Color || Surface::SmoothingSamples() > 0) view.hasLand = false;
  if (!view.hasLand || view.isLandDrawn) return view.hasLand;
  view.isLandDrawn = true;
  view.land.Begin(view.background);
  // Over the whole picture, whatever part is due now, because the land is used again in later
  // frames for other parts.
  view.Draw({0, 0, view.eye.size.x, view.eye.size.y}, View::What::Land);
  return true;
}

// Lays down the stored picture and paints over it the items that are not in it. PrepareLand must
// have returned true for this gathering.
void SceneRenderer::DrawOnLand(const Bounds& part) {
  View& view = *CameraViews().front();
  view.land.Draw();
  view.Draw(part, View::What::Rest);
}

// Renews the pictures of the model views that are due and returns the area of the screen they
// cover. Views that keep their old picture add nothing to it.
Bounds SceneRenderer::DrawModelViews() {
  static View* const seen = new View;
  static std::vector<Shown> parts;
  const bool isEarly = PictureRate::IsTooSoonForBreath();
  Bounds covered;
  for (ModelView* view : modelViews) {
    const Object* model = view->model_;
    if (!model) continue;
    view->Mesh();  // it makes the target, as large as the view is now
    ModelTarget* target = view->target_;
    if (!target || !target->IsWanted()) continue;
    const ModelTarget::Place from = target->Look(*model, view->offset_);
    // One View serves all models in turn, so each has to be drawn before the next is gathered. It
    // sees just what lies below this model, under white ambient light.
    seen->Gather(
        {from.position, from.rotation, from.toClip, 1u << ModelTarget::layer, model, Colors::white, target->Size()});
    parts.clear();
    seen->Tell(0, parts);
    // Begin runs only if the picture is due, and End only after a Begin that returned true.
    if (!target->breath.IsPictureDue(parts, Clock::Stopwatch(), isEarly) || !target->Begin(seen->Looks())) continue;
    seen->Draw({0, 0, target->Size().x, target->Size().y});
    target->End();
    const Rect area = view->object->Area();
    for (const Vec2 corner :
         {Vec2{area.x, area.y}, {area.x, area.Top()}, {area.Right(), area.Top()}, {area.Right(), area.y}})
      covered.Add(Vec3(Pointers::ToScreen(view->object, corner)));
  }
  return covered;
}

void SceneRenderer::View::FollowLand(Color behind) {
  constexpr int patience = 10;  // frames
  ++frame_;
  std::size_t solid = 0, still = 0, found = 0;
  // Relies on Gather having sorted the solid items to the front.
  const auto solidEnd =
      std::ranges::find_if(items, [](const Item& item) { return item.turn != Item::Solid; }) - items.begin();
  const std::span<Item> solids(items.data(), std::size_t(solidEnd));
  for (Item& item : solids) {
    Standing& now = standing_[item.Name()];
    // Starts the wait again if the looks differ or the item was absent in the frame before. It
    // also takes the item off the land, which lowers `found` below.
    if (now.looks != item.looks || now.seen != frame_ - 1) now = {item.looks, frame_, frame_, false};
    now.seen = frame_;
    item.isOnLand = now.isOnLand;
    ++solid;
    // An item unchanged since frame 5 counts as still from frame 15 on.
    still += frame_ - now.since >= patience ? 1 : 0;
    found += now.isOnLand ? 1 : 0;
  }
  // Forgets items that are gone, but not until they outnumber those present: with 10 solid items
  // the list is cleared at 21 entries.
  if (standing_.size() > solid * 2)
    std::erase_if(standing_, [this](const auto& one) { return one.second.seen != frame_; });
  // The land stays as long as every item on it was found unchanged and the background is the same.
  // Items that came to rest since then do not join it.
  if (hasLand && found == landCount_ && behind == background) return;
  // The moment is noted only if there was a land to lose; a new one then has to wait out the
  // patience again.
  if (std::exchange(hasLand, false)) lostAt_ = frame_;
  isLandDrawn = false;
  background = behind;
  // Not while the camera moves or much else does.
  if (still == 0 || still * 2 < solid || frame_ < lostAt_ + patience) return;
  // Reached when at least half of the solid items are still: 6 of 12 are enough, 5 are not.
  hasLand = true;
  landCount_ = still;
  for (Item& item : solids) {
    Standing& now = standing_[item.Name()];
    // The same test that counted `still`, so landCount_ agrees with the marks.
    item.isOnLand = now.isOnLand = frame_ - now.since >= patience;
  }
}

std::uint64_t SceneRenderer::View::Looks() const {
  LooksOf looks;
  for (const Item& item : items) looks.Add(item.looks);
  return looks.Value();
}

// Fills the View anew in a fixed order: collect, drop what has no texture yet, measure, drop what
// is out of the picture, sort, swap.
void SceneRenderer::View::Gather(const Eye& from) {
  eye = from;
  ::items.clear();
  ::quads.clear();
  ::quadIndices.clear();
  const Vec3 forward = eye.rotation * Vec3(0, 0, 1);
  for (const Renderer* renderer : renderers) {
    if (!(eye.layers >> renderer->object->Layer() & 1)) continue;
    if (eye.only && !renderer->object->IsBelow(eye.only)) continue;
    const float distance = Dot(renderer->object->Position() - eye.position, forward);
    if (const auto* mesh = dynamic_cast<const MeshRenderer*>(renderer))
      AddMesh(*mesh, distance);
    else if (const auto* sprite = dynamic_cast<const SpriteRenderer*>(renderer))
      AddSprite(*sprite, distance);
    else if (const auto* text = dynamic_cast<const WorldText*>(renderer))
      AddText(*text, distance);
  }
  AddEffects(eye);
  // Takes out items but leaves their quads in the lists, so the index ranges of the others stay
  // right.
  std::erase_if(::items, [](const Item& item) { return item.texture && !item.texture->IsReady(); });
  const std::uint64_t light = LightNow(eye.ambient);
  const Bounds picture{0, 0, eye.size.x, eye.size.y};
  // Has to come before the swap, because Measure reads the file-wide quads.
  for (Item& item : ::items) Measure(item, eye.toClip, eye.size, light);
  std::erase_if(::items, [&](const Item& item) { return !item.bounds.Touches(picture); });
  // Solid things first, then what can be seen through, from back to front.
  std::stable_sort(::items.begin(), ::items.end(), [](const Item& a, const Item& b) {
    // Solid, rim, rimmed, see-through, by the order of the enum. FollowLand needs the solid ones
    // first.
    if (a.turn != b.turn) return a.turn < b.turn;
    if (a.turn != Item::SeeThrough) return false;
    // Smaller orders first, then the farther: order 0 at distance 9, order 0 at 5, then order 1 at
    // 20.
    return a.order != b.order ? a.order < b.order : a.distance > b.distance;
  });
  // Hands the lists over without copying and takes back the old ones, whose memory the next Gather
  // clears and uses again.
  items.swap(::items);
  quads.swap(::quads);
  quadIndices.swap(::quadIndices);
  quadBuffers.stale = true;
}

// Paints one small quad of one kind into a target of 12 by 12 pixels, so that its program is built
// and used before the scene needs it. A caller counts `turn` up from 0; beyond the last kind
// nothing happens.
void SceneRenderer::Rehearse(std::size_t turn) {
  struct Kind {
    const char* shader;  // glowing things are painted by the same code as gray ones
    Item::Turn turn;
    int pictureSide;  // 0: none. Drivers tell powers of two from other sizes.
  };
  constexpr Kind kinds[] = {
      {"Lit", Item::Solid, 0},  {"Lit", Item::SeeThrough, 3},  {"Lit", Item::SeeThrough, 0},    {"Lit", Item::Solid, 4},
      {"Gray", Item::Solid, 0}, {"Gray", Item::SeeThrough, 3}, {"Outline", Item::SeeThrough, 3}};
  if (turn >= std::size(kinds)) return;
  const Kind& kind = kinds[turn];
  ModelTarget target;
  target.SetSize(12, 12);
  if (!target.Begin(0)) return;
  // Room for the largest picture, 4 by 4 pixels of 4 bytes; the one of 3 by 3 reads a part of it.
  constexpr std::uint8_t pixels[4 * 4 * 4] = {};
  const Ref<Texture> picture =
      kind.pictureSide > 0 ? Texture::Create(kind.pictureSide, kind.pictureSide, pixels) : nullptr;
  static View* const view = new View;
  quads.clear();
  quadIndices.clear();
  AddQuad({{0, 0, 0}, {0, 1, 0}, {1, 1, 0}, {1, 0, 0}}, {0, 0, 1, 1}, Colors::white, {0, 0, -1});
  const Ref<Material> material = Material::Create(kind.shader);
  Item item;
  item.material = material;
  item.turn = kind.turn;
  item.texture = picture;
  item.ink = picture ? PaintPicture : PaintPlain;
  item.count = static_cast<std::uint32_t>(quadIndices.size());
  // Passed to Draw as the part as well, so the item is not skipped.
  item.bounds = {0, 0, 1, 1};
  view->items.assign(1, item);
  view->quads = quads;
  view->quadIndices = quadIndices;
  view->quadBuffers.stale = true;
  view->Draw(item.bounds);
  target.End();
}

void SceneRenderer::View::Draw(const Bounds& part, What what) {
  // Uniforms belong to a program, so the eye and the light are set again whenever another program
  // comes into use.
  const auto use = [&](const Program& p) {
    glUseProgram(p.id);
    glUniformMatrix4fv(p.toClip, 1, GL_FALSE, eye.toClip.m);
    glUniform3f(p.eye, eye.position.x, eye.position.y, eye.position.z);
    glUniform3f(p.ambient, eye.ambient.r, eye.ambient.g, eye.ambient.b);
    if (lights.empty()) {
      // Black tells the shader that there is no light, and it then takes more of the ambient
      // colour.
      glUniform3f(p.lightColor, 0, 0, 0);
    } else {
      const Light& light = *lights.front();
      const Color c = light.color;
      // Points towards the light, since the shader compares it with the normal: a surface that
      // faces the light gets the full share.
      const Vec3 from = -light.object->Forward();
      glUniform3f(p.lightColor, c.r * light.intensity, c.g * light.intensity, c.b * light.intensity);
      glUniform3f(p.lightFrom, from.x, from.y, from.z);
    }
  };
  if (quadBuffers.stale && !quads.empty()) Fill(quadBuffers, quads, quadIndices);
  glActiveTexture(GL_TEXTURE0);
  glEnable(GL_DEPTH_TEST);
  // Equal depth passes, so a further material on the same part is painted over the first instead
  // of being thrown away.
  glDepthFunc(GL_LEQUAL);
  const Program* inUse = nullptr;
  for (const Item& item : items) {
    if (!item.bounds.Touches(part) || (what != What::All && item.isOnLand != (what == What::Land))) continue;
    const Program& program = ProgramFor(PaintOf(item));
    if (inUse != &program) use(program);
    inUse = &program;
    MeshBuffers* buffers = nullptr;
    if (item.mesh) {
      // Made at the first draw and kept by the mesh, so all Views share one upload.
      if (!item.mesh->buffers_) item.mesh->buffers_ = new MeshBuffers;
      buffers = item.mesh->buffers_;
      if (buffers->stale) Fill(*buffers, item.mesh->vertices, item.mesh->indices);
    }
    DrawItem(item, program, quadBuffers, buffers);
  }
  glDisable(GL_CULL_FACE);
  // OpenGL clears depth only while writing it is allowed, and a see-through item may have left
  // that off.
  glDepthMask(GL_TRUE);
}
