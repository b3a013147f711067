#pragma once

#include <string>

/// For the screen that asks for the region played in (Region.h).
namespace UtilFunction {
/// It holds at once, but who leaves before KeepRegion_Server() is asked again.
void TryRegion_Server(const std::string& code);
void KeepRegion_Server();
}  // namespace UtilFunction
