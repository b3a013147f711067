#pragma once

#include <cstdint>
#include <string>
#include <vector>

struct OptionData;

/// Which notices the player wants, by the numbers of the switches.
namespace PushSwitches {
enum Switch : std::int32_t { All, Night, Friend, Rift, SpecialDungeon, GuildWar, HappyGift, TrainingCenter };
/// False also for a number without a switch.
bool IsOn(const OptionData& options, std::int32_t index);
/// Turns a switch, and those that go with it. True: so much has changed that the next touch waits for the server.
bool Turn(OptionData& options, std::int32_t index, bool isOn, const std::string& region);
/// The reminders of the device that don't fit the options any more, now that this switch was turned.
std::vector<std::int32_t> Unwanted(const OptionData& options, std::int32_t index);
}  // namespace PushSwitches
