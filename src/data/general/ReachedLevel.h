#pragma once

#include <cstdint>

/// The row of the highest level that a total of experience has reached. Levels are the keys 1 to N; `start` is the
/// column of the experience each of them begins at. None in an empty table only.
template <class Index, class Record>
auto ReachedLevel(const Index& levels, std::int32_t Record::* start, std::int32_t exp) {
  const auto* first = levels.Find(1);
  auto reached = first ? *first : typename Index::Entry::second_type{};
  for (int level = 2; level <= levels.Count(); ++level) {
    const auto* row = levels.Find(level);
    if (!row) continue;
    if (exp < (*row)->excelData.*start) break;
    reached = *row;
  }
  return reached;
}
