#pragma once

#include <cstdint>

namespace Net {
/// For the answers that start a battle without a helper and without crystals or action points to drop: selects the
/// stage, and keeps it as the last battle. The deck of that record is the caller's to set.
void SelectBattle(std::int32_t stage, std::int32_t dungeonSN);

/// No server hears of a practice: a battle that was broken off stays so there, and here it only steps aside.
void BeginPractice();
void EndPractice();
}  // namespace Net
