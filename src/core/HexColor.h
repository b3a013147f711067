#pragma once

#include <string_view>

#include "engine/base/Math.h"

namespace UtilFunction {
/// "#rrggbb" or "#rrggbbaa", also with "0x"; anything else is white and a warning.
Color HexToColor(std::string_view hexstring);
}  // namespace UtilFunction
