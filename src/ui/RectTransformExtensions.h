#pragma once

#include "engine/objects/Object.h"

/// Sizes of an element whatever its anchors: it grows about its pivot.
namespace RectTransformExtensions {
inline void SetWidth(Object* trans, float newSize) { trans->SetWidth(newSize); }    // uncalled
inline void SetHeight(Object* trans, float newSize) { trans->SetHeight(newSize); }  // uncalled
inline void SetSizeDelta(Object* trans, Vec2 newSize) {
  trans->SetWidth(newSize.x);
  trans->SetHeight(newSize.y);
}
inline float GetHeight(const Object* trans) { return trans->Area().height; }  // uncalled
}  // namespace RectTransformExtensions
