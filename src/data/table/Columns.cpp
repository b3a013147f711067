/*
 * Turns the addresses of a sample record's members into a list of named offsets, and finds a
 * column in that list again by name.
 */
#include "data/table/Columns.h"

#include <stdexcept>

void ThrowNoSuchNumber(int number, int first, int last) {
  throw std::out_of_range("no column of number " + std::to_string(number) + ", they go from " + std::to_string(first) +
                          " to " + std::to_string(last));
}

const Column* RowType::Find(std::string_view name, std::size_t guess) const {
  // Each column is tried once, wrapping round: with 5 columns and guess 3 the order is 3, 4, 0, 1,
  // 2.
  for (std::size_t i = 0; i < columns.size(); ++i) {
    const Column& column = columns[(guess + i) % columns.size()];
    if (column.name == name) return &column;
  }
  return nullptr;
}

Columns& Columns::Add(std::string_view name, Column::Kind kind, const void* at) {
  type_.columns.push_back(
      {std::string(name), kind, static_cast<std::uint32_t>(static_cast<const char*>(at) - record_)});
  return *this;
}

std::string Columns::NameOf(std::string_view pattern, int number) {
  const std::size_t start = pattern.find('#'), end = pattern.find_last_of('#') + 1;
  std::string digits = std::to_string(number);
  // Short numbers get leading zeros: "skill##" with 7 gives skill07, with 123 skill123.
  if (digits.size() < end - start) digits.insert(0, end - start - digits.size(), '0');
  return std::string(pattern.substr(0, start)) + digits + std::string(pattern.substr(end));
}
