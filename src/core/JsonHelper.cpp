/*
 * Turns described values into JSON and back, and keeps texts and number lists in the user's
 * settings. ToJson and FromJson follow the same FieldType description, descending through lists
 * and records until they reach plain values. Parse reports damage by throwing, and LogDamagedList
 * writes such a fault to the log with the text that caused it. SerializationBitArray stores its
 * bits as one string of digits.
 */
#include "core/JsonHelper.h"

#include "core/log/Log.h"
#include "core/settings/UserPrefs.h"
#include "engine/objects/FieldList.h"

using namespace GameUserData;

namespace UtilFunction {
Json JsonHelper::ToJson(const void* value, const FieldType& type) {
  void* const member = const_cast<void*>(value);  // the descriptions read and write
  switch (type.kind) {
    case FieldKind::List: {
      Json list = Json::NewList();
      const std::size_t count = type.count(value);
      for (std::size_t i = 0; i < count; ++i) list.Add(ToJson(type.at(member, i), *type.item));
      return list;
    }
    case FieldKind::Record: {
      Json record = Json::NewRecord();
      for (const FieldList::Entry& field : FieldList(member, type))
        record.Set(field.name, ToJson(field.member, *field.type));
      return record;
    }
    case FieldKind::Flag: return *static_cast<const bool*>(value);
    // Going through the text lets whole numbers of every width share one path into 64 bits.
    case FieldKind::Whole: {
      std::int64_t number = 0;
      ParseInt(FieldToText(type, value), number);
      return number;
    }
    case FieldKind::Decimal:
      return type.size == sizeof(float) ? Json(*static_cast<const float*>(value))
                                        : Json(*static_cast<const double*>(value));
    // Other kinds are stored as their text, which the default case of FromJson reads back.
    default: return FieldToText(type, value);
  }
}

void JsonHelper::FromJson(const Json& json, void* value, const FieldType& type) {
  // A value of none changes nothing, so the target keeps what it held before, such as its default.
  if (json.IsNone()) return;
  switch (type.kind) {
    case FieldKind::List:
      // The size comes first, as at() needs the items to exist; the list takes on the length of
      // the JSON.
      type.resize(value, static_cast<std::size_t>(json.Count()));
      for (int i = 0; i < json.Count(); ++i) FromJson(json[i], type.at(value, static_cast<std::size_t>(i)), *type.item);
      return;
    case FieldKind::Record:
      for (const FieldList::Entry& field : FieldList(value, type))
        FromJson(json[field.name], field.member, *field.type);
      return;
    case FieldKind::Flag: *static_cast<bool*>(value) = json.Flag(); return;
    default: SetFieldFromText(type, value, json.Text()); return;
  }
}

Json JsonHelper::Parse(const std::string& json) {
  Json parsed;
  std::string fault;
  if (!Json::Parse(json, parsed, &fault)) throw std::runtime_error(fault);
  return parsed;
}

// Accepts three forms: {"list":[1,2]}, [1,2] and the bare 1,2, which gets its brackets here. An
// empty text thus becomes an empty list, and any other single record a list of one.
Json JsonHelper::ParseList(const std::string& json) {
  const std::string_view text = Trim(json);
  if (text.starts_with("{\"list\"")) return Parse(json)["list"];
  return Parse(text.starts_with("[") ? json : "[" + json + "]");
}

std::string LoadLocalValue(const std::string& sKey, const std::string& sDefaultValue) {
  return UserPrefs::PreGetString(sKey, sDefaultValue);
}
void SaveLocalValue(const std::string& sKey, const std::string& sValue) {
  // An unchanged value is not written again.
  if (UserPrefs::PreGetString(sKey) != sValue) UserPrefs::PreSetString(sKey, sValue);
}
void LogDamagedList(const std::string& text, const std::exception& fault) {
  LogError("*** Error LoadJsonTutorial(), strload=" + text + ", Exception=" + fault.what());
}
void LoadJsonIntList(const std::string& loadFileName, std::vector<std::int32_t>& listDatas) {
  LoadJsonList(loadFileName, listDatas);
}
void SaveJsonListInt(const std::string& SaveFileName, const std::vector<std::int32_t>& listDatas) {
  // Repeats are dropped and the first of each keeps its place: 3, 1, 3 is saved as 3, 1.
  std::vector<std::int32_t> once;
  for (const std::int32_t value : listDatas)
    if (std::ranges::find(once, value) == once.end()) once.push_back(value);
  SaveJsonList(SaveFileName, once);
}
}  // namespace UtilFunction

// The last bit is written first, as in a binary number: bits 1, 0, 0 from index 0 become "001".
std::string SerializationBitArray::Write() const {
  std::string flags;
  for (auto bit = target.rbegin(); bit != target.rend(); ++bit) flags += *bit ? '1' : '0';
  Json json = Json::NewRecord();
  json.Set("flags", flags);
  return json.Write();
}
// Walks the digits backwards to undo the order of Write. Any sign but '1' counts as an unset bit,
// and damaged JSON throws.
SerializationBitArray SerializationBitArray::Read(const std::string& text) {
  const Json json = UtilFunction::JsonHelper::Parse(text);
  const std::string& flags = json["flags"].Text();
  std::vector<bool> bits;
  for (auto flag = flags.rbegin(); flag != flags.rend(); ++flag) bits.push_back(*flag == '1');
  return SerializationBitArray(std::move(bits));
}
