/*
 * Makes simple meshes, from code or from a small XML file, and keeps what is derived from a mesh
 * up to date. Each shape is put together by AddFace, whose faces share no vertices and so keep
 * hard edges, and closed by Finished. Vertices and indices are open to everyone, so whoever edits
 * them later has to call Changed, or the extent and the buffers stay those of the old shape.
 */
#include <algorithm>
#include <cmath>
#include <numbers>

#include <pugixml.hpp>

#include "engine/assets/AssetReader.h"
#include "engine/drawing/MeshBuffers.h"
#include "engine/drawing/Rendering.h"
#include "engine/motion/MotionFile.h"
#include "engine/objects/Fields.h"

namespace {
/// Adds a flat face with corners in clockwise order as seen from its front.
void AddFace(Mesh& mesh, const Vec3* corners, const Vec2* uvs, int count, Vec3 normal) {
  const std::uint32_t first = static_cast<std::uint32_t>(mesh.vertices.size());
  for (int i = 0; i < count; ++i) mesh.vertices.push_back({corners[i], normal, uvs[i], Colors::white});
  // A fan around the first corner: four corners give 0, 1, 2 and 0, 2, 3. It fits convex faces
  // only.
  for (int i = 2; i < count; ++i)
    for (const int corner : {0, i - 1, i}) mesh.indices.push_back(first + static_cast<std::uint32_t>(corner));
}

// Bottom left, top left, top right, bottom right: the corners of a face that uses these have to
// come in the same order.
constexpr Vec2 squareUvs[4] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};

// Call it after the last face, as the single part takes in the indices that are there by now.
Ref<Mesh> Finished(Mesh* mesh, const char* name) {
  mesh->parts = {{0, static_cast<std::uint32_t>(mesh->indices.size())}};
  mesh->SetName(name);
  return mesh;
}

/// A prism that stands on the ground: a lid on top and walls around, open below.
Ref<Mesh> Prism(float radius, float height, int sides, float firstAngle, bool smooth, const char* name) {
  Mesh* mesh = new Mesh;
  std::vector<Vec3> lid;
  std::vector<Vec2> uvs;
  for (int i = 0; i < sides; ++i) {  // clockwise from above
    const float angle = firstAngle - 2 * std::numbers::pi_v<float> * static_cast<float>(i) / static_cast<float>(sides);
    const Vec2 at{std::cos(angle), std::sin(angle)};
    lid.push_back({at.x * radius, height, at.y * radius});
    uvs.push_back(at * 0.5f + Vec2{0.5f, 0.5f});
  }
  AddFace(*mesh, lid.data(), uvs.data(), sides, {0, 1, 0});
  // Without height only the lid is made.
  for (int i = 0; i < sides && height > 0; ++i) {
    const Vec3 a = lid[i], b = lid[(i + 1) % sides];
    // From a to b is clockwise from above, so seen from outside b is on the left and the face
    // starts at its foot.
    const Vec3 face[4] = {{b.x, 0, b.z}, b, a, {a.x, 0, a.z}};
    const std::size_t first = mesh->vertices.size();
    AddFace(*mesh, face, squareUvs, 4, Vec3{a.x + b.x, 0, a.z + b.z}.Normalized());
    // For round shapes the wall's normal gives way to one per corner, pointing straight out from
    // the axis. Neighbouring walls then agree along their common edge, and it doesn't show. The
    // lid, added before `first`, keeps its own.
    if (!smooth) continue;
    for (std::size_t v = first; v < mesh->vertices.size(); ++v) {
      Mesh::Vertex& vertex = mesh->vertices[v];
      vertex.normal = Vec3{vertex.position.x, 0, vertex.position.z}.Normalized();
    }
  }
  return Finished(mesh, name);
}
// <Mesh shape="hexagon" size="1,0.2"/>: plane and card are told by width and depth or height, hexagon and disc by
// radius and height, a box by its three sides.
Thing* ReadMesh(std::string_view bytes, const std::string& name) {
  const MotionFile file(bytes, name);
  pugi::xml_document document;
  const pugi::xml_node root = file.Open(document, "Mesh");
  if (!root) return nullptr;
  const std::string_view shape = root.attribute("shape").value();
  Vec3 size;
  if (!SetFieldFromText(FieldTypeOf<Vec3>(), &size, root.attribute("size").value())) {
    file.Problem(root, "no size such as \"1,0.2\"");
    return nullptr;
  }
  Ref<Mesh> mesh;
  if (shape == "plane") mesh = Mesh::Plane(size.x, size.y);
  if (shape == "card") mesh = Mesh::Card(size.x, size.y);
  if (shape == "hexagon") mesh = Mesh::Hexagon(size.x, size.y);
  if (shape == "disc") mesh = Mesh::Disc(size.x, size.y);
  if (shape == "box") mesh = Mesh::Box(size);
  if (!mesh) file.Problem(root, "no shape called \"" + std::string(shape) + "\"");
  if (mesh) mesh->SetName(name);
  return mesh.Get();
}
const AssetReader readMesh(typeid(Mesh), {".mesh"}, ReadMesh);
}  // namespace

Mesh::~Mesh() { delete buffers_; }

// One counter for all meshes, so that two of them don't share a version.
std::uint32_t Mesh::NextVersion() {
  static std::uint32_t last = 0;
  return ++last;
}

void Mesh::Changed() {
  if (buffers_) buffers_->stale = true;
  extent_.reset();
  version_ = NextVersion();
}

// Worked out when first asked for and kept until Changed, which also ends the life of the returned
// reference. A mesh without vertices has a default extent.
const Mesh::Extent& Mesh::Bounding() const {
  if (extent_) return *extent_;
  extent_.emplace();
  if (vertices.empty()) return *extent_;
  auto& [low, high] = *extent_;
  // Starts from a real vertex: starting from zero would draw the origin into the extent of a mesh
  // that lies away from it.
  low = high = vertices[0].position;
  for (const Vertex& vertex : vertices) {
    const Vec3 p = vertex.position;
    low = {std::min(low.x, p.x), std::min(low.y, p.y), std::min(low.z, p.z)};
    high = {std::max(high.x, p.x), std::max(high.y, p.y), std::max(high.z, p.z)};
  }
  return *extent_;
}

Vec3 Mesh::Middle() const { return (Bounding().low + Bounding().high) / 2; }

Ref<Mesh> Mesh::Plane(float width, float depth) {
  Mesh* mesh = new Mesh;
  const float x = width / 2, z = depth / 2;
  const Vec3 corners[4] = {{-x, 0, -z}, {-x, 0, z}, {x, 0, z}, {x, 0, -z}};
  AddFace(*mesh, corners, squareUvs, 4, {0, 1, 0});
  return Finished(mesh, "Plane");
}

Ref<Mesh> Mesh::Hexagon(float radius, float height) {
  // A quarter turn puts the first corner at (0, radius) in x and z, so the hexagon points along z.
  return Prism(radius, height, 6, std::numbers::pi_v<float> / 2, false, "Hexagon");
}

Ref<Mesh> Mesh::Disc(float radius, float height, int sides) {
  return Prism(radius, height, sides < 3 ? 3 : sides, 0, true, "Disc");
}

Ref<Mesh> Mesh::Box(Vec3 size) {
  Mesh* mesh = new Mesh;
  const Vec3 half = size * 0.5f;
  constexpr Vec3 normals[6] = {{0, 0, -1}, {0, 0, 1}, {-1, 0, 0}, {1, 0, 0}, {0, 1, 0}, {0, -1, 0}};
  for (const Vec3 normal : normals) {
    // For lid and floor the y axis runs along the normal and can't serve as up, so z takes its
    // place.
    const Vec3 up = normal.y != 0 ? Vec3{0, 0, normal.y} : Vec3{0, 1, 0};
    // For the normal (0, 0, -1) up is (0, 1, 0) and right becomes (1, 0, 0). With the size 2, 4, 6
    // the first corner is then (-1, -2, -3): the box has its middle at the origin, whereas prisms
    // and cards stand on the ground.
    const Vec3 right = Cross(up, -normal);
    const Vec3 corners[4] = {(normal - right - up) * half, (normal - right + up) * half, (normal + right + up) * half,
                             (normal + right - up) * half};
    AddFace(*mesh, corners, squareUvs, 4, normal);
  }
  return Finished(mesh, "Box");
}

Ref<Mesh> Mesh::Card(float width, float height) {
  Mesh* mesh = new Mesh;
  const float x = width / 2;
  const Vec3 corners[4] = {{-x, 0, 0}, {-x, height, 0}, {x, height, 0}, {x, 0, 0}};
  // The normal leans upwards, so that a figure is lit like the ground it stands on.
  AddFace(*mesh, corners, squareUvs, 4, {0, 0.8f, -0.6f});
  return Finished(mesh, "Card");
}
