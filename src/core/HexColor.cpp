/*
 * Reads a colour from six or eight hexadecimal digits and falls back to white with a warning.
 */
#include "core/HexColor.h"

#include <algorithm>
#include <charconv>
#include <string>

#include "core/log/Log.h"
#include "engine/base/Format.h"

Color UtilFunction::HexToColor(std::string_view hexstring) {
  // The order matters: "#0xff8000" loses both prefixes.
  if (hexstring.starts_with("#")) hexstring.remove_prefix(1);
  if (hexstring.starts_with("0x")) hexstring.remove_prefix(2);
  const std::size_t digits = hexstring.size() == 8 ? 8 : 6;
  std::uint32_t rgba = 0;
  const char* end = hexstring.data() + std::min(digits, hexstring.size());
  const auto [read, error] = std::from_chars(hexstring.data(), end, rgba, 16);
  // from_chars stops at a foreign letter without an error, so "12g456" is caught only by read !=
  // end.
  if (hexstring.size() < digits || error != std::errc() || read != end) {
    LogWarning("*** Warning HexToColor hexstring=" + std::string(hexstring));
    return Colors::white;
  }
  // Six digits become opaque: ff8000 turns into ff8000ff.
  return Color::Bytes(digits == 8 ? rgba : rgba << 8 | 255);
}
