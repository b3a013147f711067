#pragma once

#include <algorithm>
#include <cstdint>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Json.h"
#include "engine/base/OrderedMap.h"
#include "engine/objects/Fields.h"

/// Lists and records as JSON texts. A record lists its members in Describe(Fields&), which also names them in the text.
namespace UtilFunction::JsonHelper {
Json ToJson(const void* value, const FieldType& type);
/// Members that are missing keep their value.
void FromJson(const Json& json, void* value, const FieldType& type);
/// The member `name` of the text's record. Throws std::runtime_error when the text is no JSON.
Json Parse(const std::string& json);
/// What a text of a list holds: {"list":[…]}, […] or a bare value.
Json ParseList(const std::string& json);

template <class T>
std::vector<T> ListFrom(const Json& json) {
  std::vector<T> list;
  FromJson(json, &list, FieldTypeOf<std::vector<T>>());
  return list;
}
/// Throws std::runtime_error when the text is damaged.
template <class T>
std::vector<T> getJsonList(const std::string& json) {
  return ListFrom<T>(ParseList(json));
}
template <class T>
std::string Wrapped(const char* member, const std::vector<T>& list) {
  Json json = Json::NewRecord();
  json.Set(member, ToJson(&list, FieldTypeOf<std::vector<T>>()));
  return json.Write();
}
template <class T>
std::string listToJson(const std::vector<T>& list) {
  return Wrapped("list", list);
}
template <class T>
std::string arrayToJson(const std::vector<T>& array) {
  return Wrapped("array", array);
}  // uncalled
}  // namespace UtilFunction::JsonHelper

/// A dictionary as text: {"keys":[…],"values":[…]}, in pairs.
template <class TKey, class TValue = void>
class Serialization {
 public:
  Serialization() = default;
  explicit Serialization(OrderedMap<TKey, TValue> dictionary) : target(std::move(dictionary)) {}
  const OrderedMap<TKey, TValue>& ToDictionary() const { return target; }

  std::string Write() const {
    std::vector<TKey> keys;
    std::vector<TValue> values;
    for (const auto& [key, value] : target) {
      keys.push_back(key);
      values.push_back(value);
    }
    Json json = Json::NewRecord();
    json.Set("keys", UtilFunction::JsonHelper::ToJson(&keys, FieldTypeOf<std::vector<TKey>>()));
    json.Set("values", UtilFunction::JsonHelper::ToJson(&values, FieldTypeOf<std::vector<TValue>>()));
    return json.Write();
  }
  /// Keys without a value are left out. Throws std::runtime_error when the text is damaged or tells a key twice.
  static Serialization Read(const std::string& text) {
    const Json json = UtilFunction::JsonHelper::Parse(text);
    const std::vector<TKey> keys = UtilFunction::JsonHelper::ListFrom<TKey>(json["keys"]);
    std::vector<TValue> values = UtilFunction::JsonHelper::ListFrom<TValue>(json["values"]);
    Serialization read;
    for (std::size_t i = 0; i < std::min(keys.size(), values.size()); ++i)
      if (!read.target.Add(keys[i], std::move(values[i]))) throw std::runtime_error("a key stands twice in the text");
    return read;
  }

 private:
  OrderedMap<TKey, TValue> target;
};

/// {"target":[…]}. All of it is uncalled.
template <class T>
class Serialization<T, void> {
 public:
  explicit Serialization(std::vector<T> list = {}) : target(std::move(list)) {}
  const std::vector<T>& ToList() const { return target; }
  std::string Write() const { return UtilFunction::JsonHelper::Wrapped("target", target); }
  static Serialization Read(const std::string& text) {
    return Serialization(UtilFunction::JsonHelper::ListFrom<T>(UtilFunction::JsonHelper::Parse(text)["target"]));
  }

 private:
  std::vector<T> target;
};

/// Bits as text, the highest first: {"flags":"001"} has only bit 0 set.
class SerializationBitArray {
 public:
  explicit SerializationBitArray(std::vector<bool> bits = {}) : target(std::move(bits)) {}
  const std::vector<bool>& ToBitArray() const { return target; }
  std::string Write() const;
  static SerializationBitArray Read(const std::string& text);

 private:
  std::vector<bool> target;
};

/// Values and lists in the settings of device and character (UserPrefs).
namespace UtilFunction {
std::string LoadLocalValue(const std::string& sKey, const std::string& sDefaultValue);
void SaveLocalValue(const std::string& sKey, const std::string& sValue);
/// A damaged text gives an empty list and one error line.
void LogDamagedList(const std::string& text, const std::exception& fault);
template <class T>
void LoadJsonList(const std::string& loadFileName, std::vector<T>& listDatas) {
  listDatas.clear();
  const std::string text = LoadLocalValue(loadFileName, "");
  if (text.empty()) return;
  try {
    listDatas = JsonHelper::getJsonList<T>(text);
  } catch (const std::exception& fault) {
    LogDamagedList(text, fault);
  }
}
void LoadJsonIntList(const std::string& loadFileName, std::vector<std::int32_t>& listDatas);
/// Each value once.
void SaveJsonListInt(const std::string& SaveFileName, const std::vector<std::int32_t>& listDatas);
template <class T>
void SaveJsonList(const std::string& SaveFileName, const std::vector<T>& listDatas) {
  SaveLocalValue(SaveFileName, JsonHelper::listToJson(listDatas));
}
}  // namespace UtilFunction
