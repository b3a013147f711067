#pragma once

#include <map>
#include <string>

#include "engine/Assets.h"

/// Layouts that a test tells, found by their names as if they were content. Keep the result as long as they are needed.
/// `folder` is where their file may stand: the harness's home.
Ref<Bundle> AddLayouts(const std::string& folder, const std::map<std::string, std::string>& xmlByName);
