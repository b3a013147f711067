#pragma once

#include <cstdint>

/// A mesh on the graphics card.
struct MeshBuffers {
  std::uint32_t array = 0, vertices = 0, indices = 0;
  bool stale = true;
  ~MeshBuffers();
};
