/*
 * Moves texts, counts and raw bytes between a packet's buffer and the records, in the direction
 * that the Wire was made for. Both directions go forward by at_. Reading checks against
 * m_Buff.size() and throws; writing calls Enlarge first, so there the size of m_Buff is room and
 * at_ is the written length.
 */
#include "net/wire/Wire.h"

#include <algorithm>

#include "engine/base/Format.h"

namespace {
constexpr std::size_t longestText = 65535;  // in UTF-16 units
}

Wire& Wire::operator()(std::string& text) {
  if (direction_ == Direction::Read)
    text = GetText();
  else if (direction_ == Direction::Write)
    PutText(text);
  return *this;
}

std::int32_t Wire::Count(std::int32_t count) {
  if (direction_ == Direction::Write) Put(count);
  if (direction_ != Direction::Read) return count;
  count = Get<std::int32_t>();
  if (count <= 0) return 0;
  const std::size_t left = m_Buff.size() - at_;
  // An entry is taken to need at least one byte: 5 announced with 4 left throws. Counts below 0
  // are gone by now; the cast would make them huge.
  if (static_cast<std::size_t>(count) > left)
    throw DecodeError(Format("{0} entries announced with {1} bytes left", count, static_cast<std::int64_t>(left)));
  return count;
}

std::int32_t Wire::Expected(std::int32_t count) const {
  // With 10 bytes left and 100 announced, room for 10 / 4 + 1 = 3 entries is reserved; if more
  // come, the vector grows.
  return std::min(count, static_cast<std::int32_t>((m_Buff.size() - at_) / sizeof(std::int32_t)) + 1);
}

std::string Wire::GetText() {
  const std::size_t units = Get<std::uint16_t>();
  if (units * 2 > m_Buff.size() - at_) ThrowEnd();
  const std::uint8_t* from = m_Buff.data() + at_;
  at_ += units * 2;
  std::string text(units, '\0');
  std::uint8_t other = 0;
  for (std::size_t i = 0; i < units; ++i) {
    text[i] = static_cast<char>(from[2 * i]);
    // Stays 0 only for pure ASCII, whose low bytes are already the UTF-8 text; the unit E9 00 sets
    // it and needs the conversion.
    other |= static_cast<std::uint8_t>((from[2 * i] & 0x80) | from[2 * i + 1]);
  }
  if (!other) return text;
  std::u16string wide(units, u'\0');
  std::memcpy(wide.data(), from, units * 2);
  return ToUtf8(wide);
}

void Wire::PutText(std::string_view text) {
  // An offset and not a pointer, as Enlarge may move the buffer before the count is filled in.
  const std::size_t countAt = at_;
  Put(std::uint16_t{0});
  // UTF-8 never has fewer bytes than UTF-16 has units.
  const std::size_t most = std::min(text.size(), longestText);
  if (at_ + most * 2 > m_Buff.size()) Enlarge(most * 2);
  std::uint8_t* to = m_Buff.data() + at_;
  std::size_t units = 0, at = 0;
  const auto put = [&](std::uint32_t unit) {
    to[2 * units] = static_cast<std::uint8_t>(unit);
    to[2 * units + 1] = static_cast<std::uint8_t>(unit >> 8);
    ++units;
  };
  while (at < text.size() && units < longestText) {
    const auto letter = static_cast<std::uint8_t>(text[at]);
    if (letter < 0x80) {
      put(letter);
      ++at;
      continue;
    }
    const std::uint32_t code = NextCodePoint(text, at);
    if (code < 0x10000) {
      put(code);
    } else {
      if (units + 2 > longestText) break;  // a cut never halves a letter
      // U+1F600 leaves 0xF600, which gives 0xD83D here and 0xDE00 next.
      put(0xD800 + ((code - 0x10000) >> 10));
      put(0xDC00 + ((code - 0x10000) & 0x3FF));
    }
  }
  at_ += units * 2;
  const auto count = static_cast<std::uint16_t>(units);
  std::memcpy(m_Buff.data() + countAt, &count, sizeof count);
}

void Wire::GetBytes(void* bytes, std::size_t size) {
  if (size > m_Buff.size() - at_) ThrowEnd();
  if (size) std::memcpy(bytes, m_Buff.data() + at_, size);
  at_ += size;
}

void Wire::PutBytes(const void* bytes, std::size_t size) {
  if (at_ + size > m_Buff.size()) Enlarge(size);
  if (size) std::memcpy(m_Buff.data() + at_, bytes, size);
  at_ += size;
}

void Wire::Enlarge(std::size_t size) {
  // Starts from at least 1, since doubling 0 would never end.
  std::size_t capacity = std::max<std::size_t>(m_Buff.size(), 1);
  while (capacity < at_ + size) capacity *= 2;
  m_Buff.resize(capacity);
}

void Wire::ThrowEnd() { throw DecodeError("the packet ends within a value"); }
void Wire::ThrowSameKey() { throw DecodeError("a key comes twice"); }
