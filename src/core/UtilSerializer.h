#pragma once

#include <optional>
#include <stdexcept>
#include <string>

#include "core/JsonHelper.h"
#include "engine/base/Format.h"

/// Whole records as bytes or as a text of letters. A record lists its members in Describe(Fields&). Damaged input
/// throws std::runtime_error. All of it is uncalled.
namespace UtilSerializer {
template <class T>
std::string ObjectToByteArraySerialize(const T& obj) {
  return UtilFunction::JsonHelper::ToJson(&obj, FieldTypeOf<T>()).Write();
}
template <class T>
std::string ObjectToStringSerialize(const T& obj) {
  return ToBase64(ObjectToByteArraySerialize(obj));
}
template <class T>
T DeserializeBytes(const std::string& byteData) {
  T obj;
  UtilFunction::JsonHelper::FromJson(UtilFunction::JsonHelper::Parse(byteData), &obj, FieldTypeOf<T>());
  return obj;
}
/// None for an empty text.
template <class T>
std::optional<T> Deserialize(const std::string& text) {
  if (text.empty()) return std::nullopt;
  std::string bytes;
  if (!FromBase64(text, bytes)) throw std::runtime_error("no Base64");
  return DeserializeBytes<T>(bytes);
}
}  // namespace UtilSerializer

namespace UtilFunction {
template <class T>
T MemoryDeepClone(const T& source) {
  return UtilSerializer::DeserializeBytes<T>(UtilSerializer::ObjectToByteArraySerialize(source));
}
}  // namespace UtilFunction
