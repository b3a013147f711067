#pragma once

#include <cstdint>
#include <functional>

struct InventoryData;

/// The questions before something is spent or sold. Yes closes the dialog and counts once, however often it is tapped.
namespace ItemDialogs {
using Then = std::function<void()>;

void Ask(std::int32_t message, Then yes);
void AskPrice(std::int32_t message, std::int64_t silver, Then yes, Then closed = {});

/// Selling it is asked about once more: it has many stars, or much was put into it.
bool IsValuableRune(const InventoryData& rune);
/// Goes on at once when there is nothing to warn of.
void WarnOfValuables(bool isValuable, Then yes);

constexpr std::int32_t runeIsLocked = 21066;
}  // namespace ItemDialogs
