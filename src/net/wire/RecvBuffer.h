#pragma once

#include <cstdint>
#include <vector>

/// The bytes that a connection has received and not yet read.
class RecvBuffer {
 public:
  explicit RecvBuffer(std::int32_t capacity) : m_Buff(static_cast<std::size_t>(capacity)) {}

  /// False, with nothing added, when the unread bytes leave no room: the connection is lost then.
  [[nodiscard]] bool Add(const std::uint8_t* bytes, std::int32_t length);
  /// Fewer bytes unread than asked for: false, and nothing is read.
  bool ReadBytes(std::uint8_t* bytes, std::int32_t size);
  void Clear() { position_ = length_ = 0; }

  std::int32_t Position() const { return position_; }
  std::int32_t Length() const { return length_; }  // uncalled
  std::int32_t BytesAvalable() const { return length_ - position_; }
  std::uint8_t* GetBuffer() { return m_Buff.data(); }

 private:
  std::vector<std::uint8_t> m_Buff;
  std::int32_t position_ = 0, length_ = 0;
};
