#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/device/Device.h"

/// The languages of the game, as accounts keep them: numbers of SystemLanguage.
namespace Languages {
/// What the language calls itself; its English name where the game has no texts of it.
std::string TitleOf(std::int32_t language);
/// Whether players of that region are offered it. `mayChooseServer`: so are the regions.
bool IsOffered(SystemLanguage language, const std::string& region, bool mayChooseServer);
/// In which order a region is shown them.
std::vector<SystemLanguage> OrderIn(const std::string& region);
}  // namespace Languages

/// "GMT +9", by seconds east of Greenwich.
std::string TimeZoneText(std::int32_t seconds);
