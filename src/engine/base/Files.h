#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

/// The application's data folder and plain files. A failure is a result, never an exception.
namespace Files {
const std::string& Home();         // ends without a slash
void SetHome(std::string folder);  // before anything reads it; empty: the user's own
std::optional<std::string> Read(const std::string& path);
/// The old or the new content stands afterwards, never half of it.
bool WriteWhole(const std::string& path, std::string_view bytes);
bool Append(const std::string& path, std::string_view bytes);  // flushed
bool Delete(const std::string& path);
bool Exists(const std::string& path);
std::int64_t Size(const std::string& path);     // -1: no such file
std::int64_t Changed(const std::string& path);  // UTC seconds, 0: no such file
struct Dates {                                  // UTC seconds
  std::int64_t created = 0, changed = 0, read = 0;
};
Dates DatesOf(const std::string& path);
bool MakeFolder(const std::string& path);  // with parents
/// False: another process holds it. It is this one's until its end.
bool Lock(const std::string& path);
}  // namespace Files

/// Settings by key that survive a crash: a set value is visible at once and on disk by the end of the frame.
namespace Prefs {
bool Has(std::string_view key);
std::string GetText(std::string_view key, std::string_view otherwise = {});
std::int32_t GetInt(std::string_view key, std::int32_t otherwise = 0);
float GetFloat(std::string_view key, float otherwise = 0);
void SetText(std::string_view key, std::string_view value);
void SetInt(std::string_view key, std::int32_t value);
void SetFloat(std::string_view key, float value);
void Delete(std::string_view key);
void DeleteAll();
}  // namespace Prefs
