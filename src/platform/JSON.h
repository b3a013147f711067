#pragma once

#include <string>

#include "core/JsonHelper.h"

/// The bridge's way to write and read JSON texts: documents, and records that list their members in Describe.
class JSON {
 public:
  static std::string ToJson(const Json& document) { return document.Write(); }  // uncalled
  template <class T>
  static std::string ToJson(const T& record, bool prettyPrint = false) {
    const Json json = UtilFunction::JsonHelper::ToJson(&record, FieldTypeOf<T>());
    return prettyPrint ? json.WritePretty() : json.Write();
  }
  /// Throws std::runtime_error when the text is no JSON.
  template <class T>
  static T FromJson(const std::string& json) {
    T record;
    FromJsonOverwrite(json, record);
    return record;
  }
  /// Members that the text lacks keep their value.
  template <class T>
  static void FromJsonOverwrite(const std::string& json, T& recordToOverwrite) {
    UtilFunction::JsonHelper::FromJson(UtilFunction::JsonHelper::Parse(json), &recordToOverwrite, FieldTypeOf<T>());
  }
};
