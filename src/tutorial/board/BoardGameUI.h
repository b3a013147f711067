#pragma once

#include <string>

#include "engine/base/Math.h"

class Object;

namespace BoardGameUI {
/// Whether that finger, or with a negative number the mouse, is over something that takes touches.
bool IsCursorOnUI(int inputID);  // uncalled
/// A copy beside the source, with scale 1. Without a name it has the source's.
Object* Clone(const Object* srcObj, const std::string& name, Vec3 posOffset);  // uncalled
}  // namespace BoardGameUI
