#pragma once

#include <string>
#include <string_view>

#include "Faults.h"

/// A battle map as it is drawn in a text file (content/README.md tells how), as rows of ItemData_StageItem.
std::string RowsOfMap(std::string_view drawing, const std::string& file, Faults& faults);
