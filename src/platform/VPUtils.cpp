/*
 * Writes the bridge's trace and keeps secret values out of it. Masked parses a text,
 * WithoutSecrets rebuilds it with stars in place of secret values, and the result is written as
 * JSON again. The two-argument Log then has ArrangeJSON indent it, while Traced wraps the same
 * masking into a pair of handlers.
 */
#include "platform/VPUtils.h"

#include <algorithm>
#include <cctype>
#include <initializer_list>

#include "engine/base/Json.h"
#include "engine/base/Log.h"

namespace {
/// Members are spelled app_key, appKey or APP-KEY.
bool IsSecret(std::string_view member) {
  std::string name;
  for (const char c : member)
    if (std::isalnum(static_cast<unsigned char>(c))) name += static_cast<char>(std::tolower(c));
  const auto isPart = [&](std::string_view part) { return name.find(part) != std::string::npos; };
  const auto isName = [&](std::string_view whole) { return name == whole; };
  // The names in both lists must be lower-case letters and digits, since the member was reduced to
  // these: an entry "app_key" would never match. Short names are compared whole, because "ci" also
  // occurs in "special".
  return std::ranges::any_of(
             std::initializer_list<std::string_view>{
                 "secret",   "token",         "passw",     "appkey",           "licensekey",
                 "receipt",  "signeddata",    "signature", "developerpayload", "session",
                 "gameauth", "usersrl",       "udid",      "deviceid",         "uniqueid",
                 "imei",     "advertisingid", "email",     "username",         "phonenumber"},
             isPart) ||
         std::ranges::any_of(std::initializer_list<std::string_view>{"ci", "ciissuedate", "memberci", "adid", "key"},
                             isName);
}

Json WithoutSecrets(const Json& json) {
  if (json.IsRecord()) {
    Json record = Json::NewRecord();
    // A secret member loses its whole value, nested records included. Flags stay readable, so
    // "hasToken": true is kept.
    for (const auto& [name, value] : json.Members())
      record.Set(name, IsSecret(name) && value.GetKind() != Json::Kind::Flag ? "***" : WithoutSecrets(value));
    return record;
  }
  if (json.IsList()) {
    Json list = Json::NewList();
    for (const Json& item : json.Items()) list.Add(WithoutSecrets(item));
    return list;
  }
  // Some answers carry JSON within a text.
  Json inner;
  // A text like "12" is valid JSON too, but has no members to hide and is kept as it is.
  if (json.IsText() && Json::Parse(json.Text(), inner) && (inner.IsRecord() || inner.IsList()))
    return WithoutSecrets(inner).Write();
  return json;
}
}  // namespace

void VPUtils::Log(const std::string& msg) { ::Log::Line(msg); }
void VPUtils::Log(const std::string& msg, const std::string& jsonString) {
  Log(msg + "\n" + ArrangeJSON(Masked(jsonString)));
}
void VPUtils::LogWarning(const std::string& msg) { ::Log::Warning(msg); }
void VPUtils::LogError(const std::string& msg) { ::Log::Error(msg); }
void VPUtils::LogError(const std::exception& e) { ::Log::Error(e.what()); }

std::string VPUtils::Length(std::string_view text) { return "(" + std::to_string(text.size()) + " characters)"; }

std::string VPUtils::Masked(std::string_view text) {
  Json json;
  if (text.empty()) return {};
  // A bare JSON value has no member name to judge it by, so only its length is told.
  if (!Json::Parse(text, json) || !(json.IsRecord() || json.IsList())) return Length(text);
  return WithoutSecrets(json).Write();
}

std::string VPUtils::ArrangeJSON(std::string_view jsonStr) {
  std::string arranged;
  int depth = 0;
  const auto newLine = [&] {
    arranged += '\n';
    for (int i = 0; i < depth; ++i) arranged += "   ";
  };
  for (const char c : jsonStr) {
    if (c == '}' || c == ']') {
      // Stepping back before the new line puts the closing bracket level with the line that opened
      // it.
      --depth;
      newLine();
    }
    arranged += c;
    if (c == '{' || c == '[') ++depth;
    if (c == '{' || c == '[' || c == ',') newLine();
  }
  return arranged;
}

VPEventHandler VPUtils::Traced(const std::string& success, const std::string& failure) {
  // The beginnings are captured by copy because the handlers outlive this call.
  return {[success](const std::string& answer) { Log(success + Masked(answer)); },
          [failure](const std::string& answer) { Log(failure + Masked(answer)); }};
}
