#pragma once

#include <cstdint>
#include <string>

#include "engine/objects/Fields.h"

class Image;
struct FieldType;

/// The filter and order of a list, kept on the device for each character. A filter is a record that describes its
/// fields.
namespace SavedFilter {
std::string KeyOf(const std::string& listKey);
/// Filters and orders open with a stage. `tells`: the player learns which.
bool IsOpen(bool tells);
void ShowDirection(Image* arrow, std::int32_t orderSort);

void Read(const std::string& key, void* filter, const FieldType& type);
void Write(const std::string& key, const void* filter, const FieldType& type);

/// The defaults when nothing is saved or the text is damaged.
template <class Filter>
Filter Load(const std::string& key) {
  Filter filter;
  Read(key, &filter, FieldTypeOf<Filter>());
  return filter;
}
template <class Filter>
void Save(const std::string& key, const Filter& filter) {
  Write(key, &filter, FieldTypeOf<Filter>());
}
}  // namespace SavedFilter
