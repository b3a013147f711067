#pragma once

#include <cstdint>
#include <string>

/// Ways straight to the place where something can be done. Quests, banners,
/// guides and events carry them as a text and a number: a web address; a screen
/// or popup with the tab it opens on; an area.
namespace Net {
/// Whether it is open to the player yet, who is told when it isn't.
bool CheckShortcutEnable(const std::string& sUrl, std::int32_t nValue);
void MoveShortcut(const std::string& sUrl, std::int32_t nValue);
}  // namespace Net
