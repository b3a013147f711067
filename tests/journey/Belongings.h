#pragma once

#include <cstdint>
#include <map>
#include <string>

class Account;

/// What a player has and has reached, in figures that client and server must agree on.
namespace Belongings {
using Figures = std::map<std::string, std::int64_t>;
Figures InSession();
Figures InAccount(const Account& account);
/// A line for each figure that differs; empty when none does.
std::string Differences(const Figures& one, const Figures& other);
}  // namespace Belongings
