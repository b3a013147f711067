/*
 * Finds a member's name by stepping from comma to comma; a negative value, or 3 in a list of
 * three, comes back as digits.
 */
#include "platform/Constants.h"

#include <string_view>

std::string Constants::MemberName(const char* names, std::int32_t value) {
  std::string_view rest = names;
  for (std::int32_t at = 0; value >= 0; ++at) {
    const std::size_t end = rest.find(',');
    if (at == value) return std::string(rest.substr(0, end));
    if (end == std::string_view::npos) break;
    rest.remove_prefix(end + 2);  // the comma and a blank
  }
  return std::to_string(value);
}
