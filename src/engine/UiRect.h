#pragma once

#include "engine/Math.h"

/// The rectangle of a UI element as it is stored; Object tells it in all its other forms.
struct UiRect {
  Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f};
  Vec2 anchored;  // of the pivot, from the anchors' reference point
  Vec2 sizeDelta{100, 100};
  float z = 0;
  Vec2 lastSize{-1, -1};  // told to OnRectChanged last
};
