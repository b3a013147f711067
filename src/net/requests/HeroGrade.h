#pragma once

#include <cstdint>
#include <vector>

class InPacket;

/// Heroes gain a star.
namespace Net {
/// By serial numbers. `elements` are used up: those of the first target first. False: it did not leave.
bool SendPacket_GradeUpHeroes(const std::vector<std::int32_t>& targets, const std::vector<std::int32_t>& elements);
/// Reads the missions that a new star brings, stores them, and queues the popups of those that are on.
void TakePromotionMissions(InPacket& iPacket);
}  // namespace Net
