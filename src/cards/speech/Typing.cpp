/*
 * Builds the steps of a typed text: ShownUpTo hides the rest behind a transparent colour mark, and
 * Next moves the cursor without stopping inside a mark.
 */
#include "cards/speech/Typing.h"

#include <algorithm>

#include "engine/base/Format.h"

namespace {
constexpr const char *invisibleMark = "<color=#482E1700>", *colorEnd = "</color>";

/// The length of the mark that begins there; 0: none does.
std::size_t MarkAt(std::string_view text, std::size_t at) {
  if (text[at] != '<') return 0;
  const std::size_t end = text.find('>', at);
  // A bracket followed directly by a space, an equals sign or its closing bracket is plain text,
  // as in 2 < 3.
  const bool hasName = text.find_first_of("=> ", at) > at + 1;
  return end == text.npos || !hasName ? 0 : end + 1 - at;
}
}  // namespace

std::string Typing::ShownUpTo(std::string_view text, std::size_t cursor) {
  std::string shown = std::string(text.substr(0, cursor)) + invisibleMark;
  std::int32_t opened = 0;  // behind the cursor
  for (std::size_t at = cursor; at < text.size();) {
    const std::size_t length = MarkAt(text, at);
    const std::string_view piece = text.substr(at, std::max<std::size_t>(length, 1));
    at += piece.size();
    if (length == 0) {
      shown += piece;
    } else if (!piece.starts_with("</")) {
      ++opened;
      // A colour of its own would make the hidden text visible.
      shown += ToLower(piece).starts_with("<color") ? invisibleMark : piece;
    } else if (opened > 0) {
      --opened;
      shown += piece;
    } else {  // it began before the cursor
      // With the cursor inside bold text, the hidden colour closes, the bold closes, then the
      // hidden colour opens again; otherwise the two would overlap.
      shown.append(colorEnd).append(piece).append(invisibleMark);
    }
  }
  return shown + colorEnd;
}

std::size_t Typing::Next(std::string_view text, std::size_t cursor) {
  if (const std::size_t length = MarkAt(text, cursor)) return cursor + length;
  NextCodePoint(text, cursor);
  return cursor;
}
