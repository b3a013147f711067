#pragma once

#include <string>
#include <string_view>

/// Texts that type themselves out: what is still to come is transparent, so that the lines keep their places.
namespace Typing {
/// The text with everything from that byte on invisible, its marks properly nested.
std::string ShownUpTo(std::string_view text, std::size_t cursor);
/// The byte behind the next letter, or behind the whole mark that stands there.
std::size_t Next(std::string_view text, std::size_t cursor);
}  // namespace Typing
