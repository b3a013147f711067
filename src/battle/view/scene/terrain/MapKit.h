#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/RandomSource.h"
#include "engine/objects/Component.h"

class Material;
class Mesh;

/// A piece of wall that all themes share: it says where things stand, the theme's kit what they are. Its cells are two
/// units apart, along x or, in a corner, along the diagonal; the board lies towards +z.
class MapEdge : public Component {
 public:
  void Describe(Fields& f) override;

  std::int32_t cells = 1;
  bool isCorner = false;
  bool isTall = false;  // behind the board, where it hides nobody
};

/// The models that a theme's landscape is made of. It stands on the theme's plains.
class MapKit : public Component {
 public:
  /// Fills the edges below `block`, and scatters things into `container`. `board` spans the middles of its squares;
  /// nothing lies in its `holes`, told by theirs. The same seed gives the same surroundings.
  void Dress(Object& container, const Object& block, Rect board, const std::vector<Vec2>& holes, std::uint64_t seed);
  void Describe(Fields& f) override;

 private:
  using Models = std::vector<Ref<Mesh>>;
  void Scatter(Object& container, Rect board, const std::vector<Vec2>& holes);
  void Enclose(Object& container, Rect board);
  void FillEdge(const MapEdge& edge, const Models& straight);
  void PutLoosely(const Models& models, Object& parent, Vec3 position);
  Object* Put(const Models& models, Object& parent, Vec3 position);  // null without models

  std::vector<Ref<Material>> materials;  // of the parts of all models
  Models low, tall;                      // along the edges
  Models behind, beside;                 // further out: what may be high, and what must not hide the board
  Models litter;                         // flat things, on the board too
  bool isBuilt = false;                  // walls or fences: four straight sides, whatever the outline
  float crowding = 0.7f;                 // the share of the places further out that are taken
  float landBehind = 14;                 // how far there is ground to stand on
  RandomSource chance_{0};
};
