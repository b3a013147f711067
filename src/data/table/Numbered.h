#pragma once

#include <algorithm>
#include <array>

[[noreturn]] void ThrowNoSuchNumber(int number, int first, int last);

/// A run of numbered columns such as skill1 … skill4, reached by the column's own number: `row.skill[1]` is skill1.
/// A number that has no column throws.
template <class T, int First, int Last>
class Numbered {
 public:
  using value_type = T;
  using const_iterator = typename std::array<T, Last - First + 1>::const_iterator;
  using iterator = typename std::array<T, Last - First + 1>::iterator;
  static constexpr int first = First, last = Last;
  T& operator[](int number) { return values_[Place(number)]; }
  const T& operator[](int number) const { return values_[Place(number)]; }
  static constexpr int size() { return Last - First + 1; }
  /// The same values counted from 0, for lists whose places are not the numbers of the columns.
  Numbered<T, 0, Last - First> FromZero() const {
    Numbered<T, 0, Last - First> values;
    std::copy(begin(), end(), values.begin());
    return values;
  }
  auto begin() { return values_.begin(); }
  auto end() { return values_.end(); }
  auto begin() const { return values_.begin(); }
  auto end() const { return values_.end(); }

 private:
  static std::size_t Place(int number) {
    if (number < First || number > Last) ThrowNoSuchNumber(number, First, Last);
    return static_cast<std::size_t>(number - First);
  }
  std::array<T, Last - First + 1> values_{};
};
