/*
 * Turns the text into a flat list of entries in the order of the lines, with section and key in
 * lower case. Lookups lower-case their arguments too and walk the list from the start.
 */
#include "core/settings/IniText.h"

#include "engine/base/Format.h"

IniText::IniText(std::string_view text) {
  // A UTF-8 byte order mark would otherwise stick to the first line and hide its section or key.
  if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
  std::string section = "root";
  for (std::string_view line : Split(text, '\n')) {
    line = Trim(line);
    if (line.empty()) continue;
    if (line.size() > 1 && line.front() == '[' && line.back() == ']') {
      section = ToLower(Trim(line.substr(1, line.size() - 2)));
      continue;
    }
    const std::size_t equals = line.find('=');
    // A line without an equals sign becomes a key with an empty value.
    const std::string_view value = equals == line.npos ? std::string_view() : line.substr(equals + 1);
    entries_.push_back({section, ToLower(Trim(line.substr(0, equals))), std::string(Trim(value))});
  }
}

const std::string* IniText::Find(std::string_view section, std::string_view key) const {
  const std::string wantedSection = ToLower(section), wantedKey = ToLower(key);
  for (const Entry& entry : entries_)
    if (entry.section == wantedSection && entry.key == wantedKey) return &entry.value;
  return nullptr;
}

std::string IniText::Get(std::string_view section, std::string_view key) const {
  const std::string* value = Find(section, key);
  return value ? *value : std::string();
}
