#pragma once

#include <cstdint>

class Object;

/// What has changed since somebody looked: a canvas draws last frame's quads again while none of these has moved.
struct UiVersions {
  std::uint32_t tree = 0;       // parents, sibling order, activity, components that draw, mask or group
  std::uint32_t placement = 0;  // any placement or rectangle of a UI element
  std::uint32_t looks = 0;      // any mesh, alpha or material
  /// Another texture may get the memory of one that has gone, and canvases tell them apart by it.
  std::uint32_t texturesGone = 0;
  friend bool operator==(const UiVersions&, const UiVersions&) = default;
};
UiVersions& UiNow();

/// The object's children, their order or their activity changed: its layout must be computed again.
void UiTreeChanged(Object* parent);
