// Models of scenery, put together from simple solids with coloured corners: content/README.md tells how.
#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include <pugixml.hpp>

#include "engine/assets/AssetReader.h"
#include "engine/base/RandomSource.h"
#include "engine/drawing/Rendering.h"
#include "engine/drawing/ShapeAttribute.h"

namespace {
// These index parts_ and become the places of the parts in the mesh; the last one is their number.
enum ModelPart { SolidPart, ShadePart, GlowPart, ModelParts };

// Gathers the solids of one model. Add reads what all solids have in common into members, which
// hold for that node only, and hands over to the method for its kind; these build rings of corners
// and join them into faces. Finish comes after the last Add and makes one mesh of it all.
class ModelBuilder {
 public:
  explicit ModelBuilder(const MotionFile& file) : file_(file) {}

  /// False: there is no such solid.
  bool Add(const pugi::xml_node& node) {
    const std::string_view kind = node.name();
    node_ = node;
    size_ = Read("size", Vec3{1, 1, 1});
    // The matrix gets no scale: size_ goes into the corners themselves, so normals worked out from
    // them need only be turned.
    place_ = Mat4::Placement(Read("at", Vec3()), Quat::Euler(Read("turn", Vec3())), {1, 1, 1});
    foot_ = Read("color", Colors::white);
    // Without a tip the solid has one colour. A Shade reads it again with another default, its own
    // colour at alpha 0, and so fades out.
    tip_ = Read("tip", foot_);
    sides_ = std::clamp(Read("sides", 6), 3, 100);  // it may have been downloaded
    if (kind == "Cone")
      AddCone();
    else if (kind == "Ball")
      AddBall();
    else if (kind == "Box")
      AddBox();
    else if (kind == "Field")
      AddField();
    else if (kind == "Patch")
      AddDisc(SolidPart, tip_);
    else if (kind == "Shade")
      AddDisc(ShadePart, Read("tip", foot_.WithAlpha(0)));
    else if (kind == "Glow")
      AddDisc(GlowPart, foot_.WithAlpha(0));
    else
      return false;
    return true;
  }

  // Each part counts its vertices from 0, so its indices are shifted: after 100 vertices of
  // solids, index 3 of the next part becomes 103. Empty parts are dropped only at the end. A model
  // with a glow but no shade keeps an empty part between, or the glow would move to the shade's
  // place.
  Mesh* Finish() const {
    Mesh* const mesh = new Mesh;
    for (const Faces& part : parts_) {
      const auto start = static_cast<std::uint32_t>(mesh->vertices.size());
      mesh->parts.push_back({std::uint32_t(mesh->indices.size()), std::uint32_t(part.indices.size())});
      mesh->vertices.insert(mesh->vertices.end(), part.vertices.begin(), part.vertices.end());
      for (const std::uint32_t index : part.indices) mesh->indices.push_back(start + index);
    }
    while (mesh->parts.size() > 1 && mesh->parts.back().count == 0) mesh->parts.pop_back();
    return mesh;
  }

 private:
  struct Corner {
    Vec3 at;
    Color color;
  };
  using Ring = std::vector<Corner>;  // clockwise from above
  struct Faces {
    std::vector<Mesh::Vertex> vertices;
    std::vector<std::uint32_t> indices;
  };

  template <class T>
  T Read(const char* name, T value) const {
    return ShapeAttribute(file_, node_, name, value);
  }

  /// With a normal of its own: the solids are faceted.
  void AddFace(ModelPart part, const std::vector<Corner>& corners) {
    Faces& faces = parts_[part];
    const auto first = static_cast<std::uint32_t>(faces.vertices.size());
    // The cross product of the diagonals also suits a quad that isn't quite flat, and a triangle,
    // where the last corner is the third. Corners (-1, 1), (1, 1), (1, -1), (-1, -1) in x and z
    // give (0, 8, 0), which points up; the other way round it would point down.
    const Vec3 across = corners[2].at - corners[0].at, other = corners.back().at - corners[1].at;
    const Vec3 normal = part == SolidPart ? place_.Direction(Cross(across, other).Normalized()) : Vec3{0, 1, 0};
    for (const Corner& corner : corners) faces.vertices.push_back({place_.Point(corner.at), normal, {}, corner.color});
    for (std::uint32_t i = 2; i < corners.size(); ++i)
      faces.indices.insert(faces.indices.end(), {first, first + i - 1, first + i});
  }

  /// Its first corner points north, as that of a tile does.
  Ring MakeRing(float width, float height, Color color) {
    const float rough = Read("rough", 0.0f);
    Ring ring;
    for (int i = 0; i < sides_; ++i) {
      const float angle = 2 * std::numbers::pi_v<float> * float(i) / float(sides_);
      // With `rough` at 0.2 a corner lies between 0.8 and 1.2 of the width. The numbers come from
      // one sequence for the whole model, so a solid put in earlier may reshape the rough ones
      // after it.
      const float reach = width * (1 + chance_.Range(-rough, rough));
      // Sine for x and cosine for z start at +z and go clockwise from above: four sides give (0,
      // 1), (1, 0), (0, -1), (-1, 0).
      ring.push_back({{std::sin(angle) * reach * size_.x, height, std::cos(angle) * reach * size_.z}, color});
    }
    return ring;
  }

  // Corners are paired by index, so both rings need the same number of them.
  void Join(ModelPart part, const Ring& outer, const Ring& inner) {
    for (std::size_t i = 0; i < outer.size(); ++i) {
      const std::size_t next = (i + 1) % outer.size();
      // Where the inner ring has shrunk to a point, a triangle replaces the quad, one of whose
      // halves would have no area.
      if (inner[i].at == inner[next].at)
        AddFace(part, {outer[i], outer[next], inner[i]});
      else
        AddFace(part, {outer[i], outer[next], inner[next], inner[i]});
    }
  }

  void AddCone() {
    const float top = Read("top", 0.0f);
    const Ring lid = MakeRing(top, size_.y, tip_);
    Join(SolidPart, MakeRing(1, 0, foot_), lid);
    // At 0 the cone ends in a point and needs no lid.
    if (top > 0) AddFace(SolidPart, lid);
  }

  /// Open below, where nobody looks.
  void AddBall() {
    constexpr Vec2 outline[] = {{0.65f, -0.75f}, {1, -0.05f}, {0.72f, 0.65f}, {0, 1}};  // width and height
    Ring below;
    for (const Vec2 level : outline) {
      // Heights from -0.75 to 1 become 0 to 1 between the colours: the level at -0.05 gets 0.4 of
      // tip_.
      Ring ring = MakeRing(level.x, level.y * size_.y, Lerp(foot_, tip_, (level.y + 0.75f) / 1.75f));
      if (!below.empty()) Join(SolidPart, below, ring);
      below = std::move(ring);
    }
  }

  void AddBox() {
    const auto level = [&](float width, float y, Color color) {
      // Here size_ is the full width, while for rings it is the distance from the middle to a
      // corner.
      const float x = size_.x * width / 2, z = size_.z * width / 2;
      return Ring{{{-x, y, z}, color}, {{x, y, z}, color}, {{x, y, -z}, color}, {{-x, y, -z}, color}};
    };
    const Ring lid = level(Read("top", 1.0f), size_.y, tip_);
    Join(SolidPart, level(1, 0, foot_), lid);
    AddFace(SolidPart, lid);
  }

  /// Flat, `color` in its middle; with `hole` a ring, of that colour at its inner rim.
  void AddDisc(ModelPart part, Color rim) { Join(part, MakeRing(1, 0, rim), MakeRing(Read("hole", 0.0f), 0, foot_)); }

  /// Ground with lighter and darker patches, which turns to `far` away from its middle.
  void AddField() {
    const int cells = std::clamp(Read("cells", 24), 1, 100);
    const float clearing = Read("clearing", 5.0f), patches = Read("patches", 0.45f);
    const Color far = Read("far", foot_);
    Faces& faces = parts_[SolidPart];
    const auto first = static_cast<std::uint32_t>(faces.vertices.size());
    // Its cells are finer towards the middle, where the board is.
    const auto spread = [&](int i) {
      // With 24 cells, the one beside the middle takes about 0.021 of the size and the outermost
      // 0.078, where even cells would take 0.042.
      const float t = 2 * float(i) / float(cells) - 1;
      return t * (0.5f + 0.5f * t * t) / 2;
    };
    for (int row = 0; row <= cells; ++row) {
      for (int column = 0; column <= cells; ++column) {
        const Vec3 at{spread(column) * size_.x, 0, spread(row) * size_.z};
        // Noise of 0.25 gives foot_ and 0.75 gives tip_, which makes the patches stand out more
        // than the plain noise would.
        const Color near = Lerp(foot_, tip_, 2 * Noise(at.x * patches + 40, at.z * patches + 40) - 0.5f);
        // With a clearing of 5, `far` starts to mix in 4 from the middle along x and has taken
        // over at about 7.8. Along z this happens sooner, by the factor 1.4.
        const float outside = Vec2{at.x, at.z * 1.4f}.Length() / clearing - 0.8f;
        faces.vertices.push_back({place_.Point(at), {0, 1, 0}, {}, Lerp(near, far, outside * 1.3f)});
        // The first row and column only supply corners; a cell is closed at its far one, once the
        // other three exist.
        if (row == 0 || column == 0) continue;
        const auto here = first + std::uint32_t(row * (cells + 1) + column), below = here - std::uint32_t(cells + 1);
        faces.indices.insert(faces.indices.end(), {below - 1, here - 1, here, below - 1, here, below});
      }
    }
  }

  // Only referred to: the file has to outlive the builder.
  const MotionFile& file_;
  std::array<Faces, ModelParts> parts_;
  RandomSource chance_{1};  // a model is the same each time
  pugi::xml_node node_;
  Mat4 place_;
  Vec3 size_;
  Color foot_, tip_;
  int sides_ = 6;
};

Thing* ReadModel(std::string_view bytes, const std::string& name) {
  const MotionFile file(bytes, name);
  pugi::xml_document document;
  const pugi::xml_node root = file.Open(document, "Model");
  if (!root) return nullptr;
  ModelBuilder model(file);
  int left = 50;  // it may have been downloaded
  // The fifty-first solid is reported and ends the reading, but the fifty before it still make a
  // model. An unknown one is reported and left out, though it counts.
  for (const pugi::xml_node& solid : root.children()) {
    if (--left < 0) {
      file.Problem(solid, "too many solids");
      break;
    }
    if (!model.Add(solid)) file.Problem(solid, "no solid called \"" + std::string(solid.name()) + "\"");
  }
  Mesh* const mesh = model.Finish();
  mesh->SetName(name);
  return mesh;
}
const AssetReader readModel(typeid(Mesh), {".model"}, ReadModel);
}  // namespace
