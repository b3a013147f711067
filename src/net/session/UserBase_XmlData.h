#pragma once

#include <string>
#include <string_view>

#include "core/log/Log.h"
#include "engine/objects/Component.h"
#include "engine/objects/Fields.h"

/// Records as XML. A record lists its members in Describe(Fields&), which also names their elements.
class UserBase_XmlData {
 public:
  /// Empty, with an error line, for a member that has no text.
  template <class T>
  static std::string SerializeObject(const T& pObject) {
    return Write(&pObject, FieldTypeOf<T>(), false, "SerializeObject");
  }
  /// A new one, with an error line, for a damaged text.
  template <class T>
  static T DeserializeObject(const std::string& pXmlizedString) {
    T object;
    return Read(pXmlizedString, &object, FieldTypeOf<T>()) ? object : T();
  }
  template <class T>
  static std::string XmlSerializeObject(const T& pObject, bool isUtf8Bom) {
    return Write(&pObject, FieldTypeOf<T>(), isUtf8Bom, "XmlSerializeObject");
  }
  /// What a server answered to `method`; a new one for an answer that is no XML.
  template <class T>
  static T XmlDeserializeObject(const std::string& strRespose, const std::string& method) {
    if (strRespose.starts_with('<')) return DeserializeObject<T>(strRespose);
    UtilFunction::LogError(strRespose.empty() ? "*** Error XmlResponse #2 method=" + method + ", strRespose=null"
                                              : "*** Error XmlResponse #3 strRespose=" + strRespose);
    return T();
  }

  /// "&" is written without a semicolon, and read so.
  static std::string XmlWrite_String_Replace(std::string msg);
  static std::string XmlRead_String_Replace(std::string msg);

 private:
  static std::string Write(const void* record, const FieldType& type, bool hasMark, const char* method);
  static bool Read(const std::string& xml, void* record, const FieldType& type);
};

/// The same for scenes.
class UserBase_Excel : public Component {
 public:
  template <class T>
  static T XmlDeserializeObject(const std::string& strRespose, const std::string& method) {
    return UserBase_XmlData::XmlDeserializeObject<T>(strRespose, method);
  }  // uncalled
};
