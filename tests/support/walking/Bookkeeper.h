#pragma once

#include <string>
#include <vector>

class Account;

/// Holds what the client knows against the stand-in's account, record by record. What differs is wrong on the screen
/// until the next start: something was given or taken without being told, or the client counts it in another way.
namespace Bookkeeper {
/// A line for each number that differs, with its place among the numbers of the record's `fields`. Means something only
/// when all answers have come; what waits for a popup to be closed differs for that long.
std::vector<std::string> Differences(const Account& account);
}  // namespace Bookkeeper
