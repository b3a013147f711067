/*
 * Finds described fields by name, names the system languages and checks or converts short texts.
 * Field lookups go through FieldList, and FieldOffset remembers what it found in cacheField until
 * Reflection_Clear empties it. The checks for names and typed texts share AllOf, which walks a
 * text by whole code points, so Hangul or ideographs are judged as letters and not as bytes.
 */
#include "core/Helpers.h"

#include <algorithm>
#include <map>
#include <tuple>

#include "core/log/Log.h"
#include "engine/base/Clock.h"
#include "engine/objects/FieldList.h"

namespace {
// ToEnum compares these names exactly, so a changed spelling turns a stored name into the caller's
// default. A value without a row has an empty name.
constexpr EnumName<SystemLanguage> languages[] = {{"English", SystemLanguage::English},
                                                  {"Japanese", SystemLanguage::Japanese},
                                                  {"Korean", SystemLanguage::Korean},
                                                  {"ChineseSimplified", SystemLanguage::ChineseSimplified},
                                                  {"ChineseTraditional", SystemLanguage::ChineseTraditional},
                                                  {"Danish", SystemLanguage::Danish},
                                                  {"Dutch", SystemLanguage::Dutch},
                                                  {"Estonian", SystemLanguage::Estonian},
                                                  {"French", SystemLanguage::French},
                                                  {"German", SystemLanguage::German},
                                                  {"Italian", SystemLanguage::Italian},
                                                  {"Norwegian", SystemLanguage::Norwegian},
                                                  {"Polish", SystemLanguage::Polish},
                                                  {"Portuguese", SystemLanguage::Portuguese},
                                                  {"Russian", SystemLanguage::Russian},
                                                  {"Spanish", SystemLanguage::Spanish},
                                                  {"Swedish", SystemLanguage::Swedish},
                                                  {"Turkish", SystemLanguage::Turkish},
                                                  {"Unknown", SystemLanguage::Unknown}};

using FieldKey = std::tuple<std::type_index, std::type_index, std::string>;
// Holds offsets rather than addresses, so one entry serves every instance of a record type. The
// wanted type is part of the key: one name asked for as two types makes two entries.
std::map<FieldKey, std::ptrdiff_t> cacheField;

// Types are compared by the address of their description. Nothing is converted: a field of another
// type counts as not found, which keeps the caller's cast of the pointer valid.
void* Fitting(const FieldList& fields, std::string_view name, const FieldType& type) {
  const FieldList::Entry* field = fields.Find(name);
  return field && field->type == &type ? field->member : nullptr;
}

// Both ends of a range belong to it.
bool IsIn(char32_t c, std::initializer_list<std::pair<char32_t, char32_t>> ranges) {
  return std::ranges::any_of(ranges, [c](const auto& range) { return c >= range.first && c <= range.second; });
}
bool IsDigit(char32_t c) { return IsIn(c, {{'0', '9'}}); }
bool IsLatin(char32_t c) { return IsIn(c, {{'a', 'z'}, {'A', 'Z'}}); }
bool IsHangul(char32_t c) { return IsIn(c, {{0xAC00, 0xD7A3}}); }
bool IsIdeograph(char32_t c) { return IsIn(c, {{0x4E00, 0x9FA5}}); }

/// Small letters, digits and a few signs; anything else stands alone between them.
bool IsAddressPart(std::string_view text, std::string_view signs) {
  // Starting as true refuses a foreign sign at the front, and the final test refuses one at the
  // end as well as an empty text. "a.b" passes; ".a", "a..b" and "a." fail.
  bool isAfterOther = true;
  for (const char c : text) {
    const bool isUsual = (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') || Contains(signs, {&c, 1});
    if (!isUsual && isAfterOther) return false;
    isAfterOther = !isUsual;
  }
  return !isAfterOther;
}

// True for an empty text, so callers must settle that case themselves.
template <class Condition>
bool AllOf(std::string_view text, Condition condition) {
  for (std::size_t at = 0; at < text.size();)
    if (!condition(NextCodePoint(text, at))) return false;
  return true;
}
}  // namespace

std::span<const EnumName<SystemLanguage>> EnumNames(SystemLanguage) { return languages; }

namespace UtilFunction {
void* FindMember(Component& target, std::string_view name, const FieldType& type) {
  return Fitting(FieldList(target), name, type);
}
void* FindMember(void* record, const FieldType& recordType, std::string_view name, const FieldType& type) {
  return Fitting(FieldList(record, recordType), name, type);
}

// The text is read according to the field's own type, so the caller need not know it. False when
// no field has that name.
bool Reflection_SetMemberValue(Component& target, std::string_view propName, std::string_view val) {
  const FieldList fields(target);
  const FieldList::Entry* field = fields.Find(propName);
  return field && SetFieldFromText(*field->type, field->member, val);
}

std::ptrdiff_t FieldOffset(std::type_index target, std::type_index result, std::string_view name,
                           std::ptrdiff_t (*find)(std::string_view name)) {
  const FieldKey key(target, result, name);
  if (const auto known = cacheField.find(key); known != cacheField.end()) return known->second;
  // A negative offset means not found. It is logged but not stored, so the next call searches and
  // logs again.
  const std::ptrdiff_t offset = find(name);
  if (offset < 0)
    LogError(Format("*** Error UtilFunction.GetFieldGetter(), name={0}, field={1}", target.name(), name));
  else
    cacheField.emplace(key, offset);
  return offset;
}
void Reflection_Clear() { cacheField.clear(); }

// The condition is "counts for nothing", and the result is its opposite: one letter or digit that
// counts is enough. "!a" passes, while "!!" and an empty name fail. Besides Latin letters and
// Hangul, the ranges take in ideographs, kana, Thai and Cyrillic.
bool isRegexMatchName(std::string_view name) {
  return !AllOf(name, [](char32_t c) {
    return !IsDigit(c) && !IsLatin(c) && !IsHangul(c) &&
           !IsIn(c, {{0x4E00, 0x9FFF}, {0x3040, 0x30FC}, {0x0E01, 0x0E3A}, {0x0E3F, 0x0E5B}, {0x0400, 0x052F}});
  });
}

bool IsRegexMatch(std::string_view plainText, int type) {
  if (plainText.empty()) return false;
  if (type == 8) {
    for (std::size_t at = plainText.find('@'); at != plainText.npos; at = plainText.find('@', at + 1))
      if (IsAddressPart(plainText.substr(0, at), "_-") && IsAddressPart(plainText.substr(at + 1), "-")) return true;
    return false;
  }
  // A type outside the known ones sets no flag, so every text fails. "가1" passes with 5 but not
  // with 4, which lacks Hangul.
  const bool digits = type == 1 || (type >= 4 && type <= 7), latin = type == 2 || (type >= 4 && type <= 7),
             hangul = type == 3 || type == 5 || type == 7, ideographs = type == 6 || type == 7 || type == 9;
  return AllOf(plainText, [&](char32_t c) {
    return (digits && IsDigit(c)) || (latin && IsLatin(c)) || (hangul && IsHangul(c)) || (ideographs && IsIdeograph(c));
  });
}

std::string ByteArrayToString(std::string_view byteArray) {
  std::string text;
  // Without the cast a byte from 0x80 up could be taken as negative where char is signed.
  for (const char byte : byteArray) text += Format("{0:x2}", static_cast<unsigned char>(byte));
  return text;
}

std::string GetStringObfuscator(std::string_view strRet) {
  // The length is asked first because a lone "^" is both front and back, and size() - 2 would wrap
  // around. "^^" becomes empty.
  const bool isWrapped = strRet.size() >= 2 && strRet.front() == '^' && strRet.back() == '^';
  return std::string(isWrapped ? strRet.substr(1, strRet.size() - 2) : strRet);
}

std::string PlainText(std::string_view playersText) {
  return Replace(playersText, "<", "<\u2060");  // an unseen letter: what follows is no mark
}

void ComstomSleep(float nSec) { Clock::Sleep(nSec); }
}  // namespace UtilFunction
