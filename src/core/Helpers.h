#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeindex>

#include "engine/base/Format.h"
#include "engine/device/Device.h"
#include "engine/objects/Fields.h"

/// Names of an enumeration's values, for texts of tables and settings. Tell them beside the enumeration:
///
///   constexpr EnumName<eItemType> itemTypes[] = {{"None", eItemType::None}, {"Hero", eItemType::Hero}};
///   constexpr std::span<const EnumName<eItemType>> EnumNames(eItemType) { return itemTypes; }
template <class TEnum>
struct EnumName {
  const char* name;
  TEnum value;
};
std::span<const EnumName<SystemLanguage>> EnumNames(SystemLanguage);

namespace UtilFunction {
/// Empty for a value without a name.
template <class TEnum>
std::string ToName(TEnum value) {
  for (const EnumName<TEnum>& known : EnumNames(TEnum()))
    if (known.value == value) return known.name;
  return {};
}
/// The value of exactly that name, else the default.
template <class TEnum>
TEnum ToEnum(std::string_view strEnumValue, TEnum defaultValue) {
  for (const EnumName<TEnum>& known : EnumNames(TEnum()))
    if (known.name == strEnumValue) return known.value;
  return defaultValue;
}

// --- Described fields of components and records, by name
/// Null when there is no field of that name and type.
void* FindMember(Component& target, std::string_view name, const FieldType& type);
void* FindMember(void* record, const FieldType& recordType, std::string_view name, const FieldType& type);
template <class T, class Target>
T* MemberOf(Target& target, std::string_view name) {
  if constexpr (std::is_base_of_v<Component, Target>)
    return static_cast<T*>(FindMember(target, name, FieldTypeOf<T>()));
  else
    return static_cast<T*>(FindMember(&target, FieldTypeOf<Target>(), name, FieldTypeOf<T>()));
}
/// False leaves the default in `val`.
template <class T, class Target>
bool GetMemberValue(Target& target, std::string_view propName, T& val) {
  const T* member = MemberOf<T>(target, propName);
  val = member ? *member : T();
  return member != nullptr;
}
template <class T, class Target>
bool SetMemberValue(Target& target, std::string_view propName, const T& val) {
  T* member = MemberOf<T>(target, propName);
  if (member) *member = val;
  return member != nullptr;
}

/// The value, or the type's default.
template <class T, class Target>
T Reflection_FindByName(Target& targetClass, std::string_view name) {
  T value;
  GetMemberValue(targetClass, name, value);
  return value;
}  // uncalled
/// Writes a field of any type from its text.
bool Reflection_SetMemberValue(Component& target, std::string_view propName, std::string_view val);  // uncalled

/// Remembers where a field stands in its record, for reading the same field of many rows.
std::ptrdiff_t FieldOffset(std::type_index target, std::type_index result, std::string_view name,
                           std::ptrdiff_t (*find)(std::string_view name));
template <class TReturn, class TTarget>
TReturn GetFieldGetter(const TTarget& targetClass, std::string_view fieldName) {
  const std::ptrdiff_t offset =
      FieldOffset(typeid(TTarget), typeid(TReturn), fieldName, [](std::string_view name) -> std::ptrdiff_t {
        TTarget sample;
        const TReturn* member = MemberOf<TReturn>(sample, name);
        return member ? reinterpret_cast<const char*>(member) - reinterpret_cast<const char*>(&sample) : -1;
      });
  if (offset < 0) return TReturn();
  return *reinterpret_cast<const TReturn*>(reinterpret_cast<const char*>(&targetClass) + offset);
}
void Reflection_Clear();

// --- Checks and conversions
/// Whether a name for a character or a guild has a letter or digit at all.
bool isRegexMatchName(std::string_view name);
/// Whether the whole text is made of: 1 digits, 2 Latin letters, 3 Hangul, 4 = 1+2, 5 = 1+2+3, 6 = 4 and ideographs,
/// 7 = 5 and ideographs, 8 an e-mail address in small letters, 9 ideographs.
bool IsRegexMatch(std::string_view plainText, int type);
inline bool ToBool(std::int8_t sByte) { return sByte != 0; }                            // uncalled
std::string ByteArrayToString(std::string_view byteArray);                              // "0aff"
inline std::string ToStrongNullSafe(const FormatArg& val) { return FormatValue(val); }  // uncalled
std::string GetStringObfuscator(std::string_view strRet);                               // without the ^ around it
/// What another player wrote, safe within a message: its marks print as typed instead of colouring or enlarging things.
///   SetUI_Text(m_Title, ResManagerMessage::GetMsg(20123, PlainText(friend.Name)));
/// A text that shows nothing else is told marks="0" in its layout.
std::string PlainText(std::string_view playersText);
/// Blocks the calling thread.
void ComstomSleep(float nSec);
}  // namespace UtilFunction
