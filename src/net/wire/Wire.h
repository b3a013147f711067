#pragma once

#include <array>
#include <bit>
#include <cstdint>
#include <cstring>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/base/Value.h"

/// The bytes of a packet, being read or being written. A record tells its fields once, for both directions:
///
///   void MailData::fields(Wire& w) {
///     w(MailSN)(MailType)(SenderName)(lItems);
///     if (w.IsReading()) FindBaseData();      // whatever follows from the fields comes last
///   }
///
/// - Numbers and enumerations take four bytes; `w.Byte(eResult)` takes one. A text is a count and UTF-16 units.
/// - Records within a record are told like any field, held by value or by `Ptr`. A `Ptr` told here is never empty.
/// - `std::array` has no count on the wire; `std::vector` and `OrderedMap` have one, the latter a key before each
/// value.
/// - What follows the told fields in a record's struct stays on this side: marks of the screens, rows of the tables.
/// - `w.AsText(heroScores, Print, Parse)` is a value that travels as a text.
///
/// Requests are written to an OutPacket, answers read from an InPacket; both are a Wire, so single values and whole
/// records go the same way:
///
///   OutPacket oPacket(PacketProtocol::CI_RuneEquip);
///   oPacket.Encode4(nHSN);
///   sDeck->EncodeData(oPacket);
///
/// What comes in is not trusted: a count beyond the bytes left, a text cut short or a key sent twice throws
/// DecodeError, which ends the answer's handler. An answer that simply ends early reads as zeros.
class Wire {
 public:
  bool IsReading() const { return direction_ == Direction::Read; }
  bool IsWriting() const { return direction_ == Direction::Write; }  // neither while a record is copied

  Wire& operator()(std::int32_t& number) { return Number(number); }
  Wire& operator()(std::string& text);
  template <class E>
    requires std::is_enum_v<E>
  Wire& operator()(E& value) {
    return Number(value);
  }
  template <class E>
    requires(std::is_enum_v<E> || std::is_same_v<E, std::uint8_t>)
  Wire& Byte(E& value) {
    if (direction_ == Direction::Read)
      value = static_cast<E>(Get<std::uint8_t>());
    else if (direction_ == Direction::Write)
      Put(static_cast<std::uint8_t>(value));
    return *this;
  }
  template <class T, class Print, class Parse>
  Wire& AsText(T& value, Print print, Parse parse) {
    if (direction_ == Direction::Read) {
      value = parse(GetText());
    } else if (direction_ == Direction::Write) {
      PutText(print(value));
    }
    return *this;
  }

  template <class R>
    requires requires(R& record, Wire& w) { record.fields(w); }
  Wire& operator()(R& record) {
    record.fields(*this);
    return *this;
  }
  template <class R>
  Wire& operator()(Ptr<R>& record) {
    if (!record)
      record = Make<R>();
    else if (direction_ == Direction::Copy)
      record = Copy(*record);
    return (*this)(*record);
  }
  template <class T, std::size_t N>
  Wire& operator()(std::array<T, N>& values) {
    for (T& value : values) (*this)(value);
    return *this;
  }
  template <class T>
  Wire& operator()(std::vector<T>& values) {
    if (direction_ != Direction::Read) {
      Count(static_cast<std::int32_t>(values.size()));
      for (T& value : values) (*this)(value);
      return *this;
    }
    values.clear();
    const std::int32_t count = Count();
    values.reserve(static_cast<std::size_t>(Expected(count)));
    for (std::int32_t i = 0; i < count; ++i) {
      T value{};
      (*this)(Next(value));
      values.push_back(std::move(value));
    }
    return *this;
  }
  template <class K, class T>
  Wire& operator()(OrderedMap<K, T>& values) {
    if (direction_ != Direction::Read) {
      Count(values.Count());
      for (auto& [key, value] : values) {
        K copy = key;
        (*this)(copy)(value);
      }
      return *this;
    }
    values.Clear();
    for (std::int32_t left = Count(); left > 0; --left) {
      K key{};
      T value{};
      (*this)(Next(key))(value);
      if (!values.Add(key, std::move(value))) ThrowSameKey();
    }
    return *this;
  }

  /// For lists of a form of their own: writes the count, or reads and checks it. Never below 0.
  std::int32_t Count(std::int32_t count = 0);
  /// The entry to read next; throws when the packet has ended, so that a false count cannot fill the memory.
  template <class T>
  T& Next(T& entry) {
    if (direction_ == Direction::Read && at_ >= m_Buff.size()) ThrowEnd();
    return entry;
  }

  /// Shares the records within.
  template <class R>
  static Ptr<R> Copy(const R& record) {
    if constexpr (requires { record.CloneImpl(); })
      return std::static_pointer_cast<R>(record.CloneImpl());
    else
      return Make<R>(record);
  }
  /// A record of its own, down to the last record within; what is not on the wire is copied along.
  template <class R>
  static Ptr<R> DeepCopy(const R& record) {
    Ptr<R> copy = Copy(record);
    Wire w(Direction::Copy);
    w(*copy);
    return copy;
  }

 protected:
  enum class Direction : std::uint8_t { Read, Write, Copy };
  explicit Wire(Direction direction) : direction_(direction) {}
  static_assert(std::endian::native == std::endian::little, "numbers are copied as they lie in memory");

  template <class N>
  N Get() {
    N number{};
    if (at_ + sizeof(N) <= m_Buff.size()) [[likely]] {
      std::memcpy(&number, m_Buff.data() + at_, sizeof(N));
      at_ += sizeof(N);
    } else if (at_ < m_Buff.size()) {
      ThrowEnd();
    }
    return number;
  }
  template <class N>
  void Put(N number) {
    if (at_ + sizeof(N) > m_Buff.size()) [[unlikely]]
      Enlarge(sizeof(N));
    std::memcpy(m_Buff.data() + at_, &number, sizeof(N));
    at_ += sizeof(N);
  }
  std::string GetText();
  void PutText(std::string_view text);
  void GetBytes(void* bytes, std::size_t size);
  void PutBytes(const void* bytes, std::size_t size);
  void Enlarge(std::size_t size);  // room for so many bytes more

  std::vector<std::uint8_t> m_Buff;  // being written: as long as there is room
  std::size_t at_ = 0;

 private:
  template <class N>
  Wire& Number(N& number) {
    if (direction_ == Direction::Read)
      number = static_cast<N>(Get<std::int32_t>());
    else if (direction_ == Direction::Write)
      Put(static_cast<std::int32_t>(number));
    return *this;
  }
  std::int32_t Expected(std::int32_t count) const;  // what can still come, for reserving room
  [[noreturn]] static void ThrowEnd();
  [[noreturn]] static void ThrowSameKey();

  Direction direction_;
};

/// The packet is not what it claims to be. The rest of it cannot be read.
struct DecodeError : std::runtime_error {
  using std::runtime_error::runtime_error;
};
