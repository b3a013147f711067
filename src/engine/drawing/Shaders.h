#pragma once

class Material;

/// The looks that a material can ask for by the name of its shader. An unknown name gives the lit one, in the UI the
/// plain one.
enum class Look {
  Lit,       // light and ambient colour
  Unlit,     // its own colours
  Additive,  // shines on what is behind
  Gray,      // without colour
  Outline,   // a rim around the mesh, as wide as _OutlineWidth
  Blank      // draws nothing, but for a rim when _OutlineWidth is set
};
Look LookOf(const Material* material);
