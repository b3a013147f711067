/*
 * Keeps unread bytes between position_ and length_ in a block that never grows: Add appends behind
 * them, ReadBytes takes from the front, and a refused call changes nothing.
 */
#include "net/wire/RecvBuffer.h"

#include <algorithm>
#include <cstring>

bool RecvBuffer::Add(const std::uint8_t* bytes, std::int32_t length) {
  const auto capacity = static_cast<std::int32_t>(m_Buff.size());
  if (length < 0 || length > capacity - BytesAvalable()) return false;
  if (position_ == length_) Clear();
  // With room for 10, position_ 6 and length_ 9, adding 4 first moves the 3 unread bytes to the
  // front.
  if (length > capacity - length_) {
    std::memmove(m_Buff.data(), m_Buff.data() + position_, static_cast<std::size_t>(BytesAvalable()));
    length_ -= position_;
    position_ = 0;
  }
  if (length) std::memcpy(m_Buff.data() + length_, bytes, static_cast<std::size_t>(length));
  length_ += length;
  return true;
}

bool RecvBuffer::ReadBytes(std::uint8_t* bytes, std::int32_t size) {
  if (size < 0 || size > BytesAvalable()) return false;
  if (size) std::memcpy(bytes, m_Buff.data() + position_, static_cast<std::size_t>(size));
  position_ += size;
  return true;
}
