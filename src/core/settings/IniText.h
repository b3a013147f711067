#pragma once

#include <string>
#include <string_view>
#include <vector>

/// Values by section and key, both in any letter case:
///
///   [Client]
///   DebugCode = 5
///
/// Of a key told twice the first counts. Lines before the first section belong to "ROOT". There are no remarks.
class IniText {
 public:
  explicit IniText(std::string_view text);
  /// Null when there is no such key; a key without a value is empty.
  const std::string* Find(std::string_view section, std::string_view key) const;
  std::string Get(std::string_view section, std::string_view key) const;

 private:
  struct Entry {
    std::string section, key, value;
  };
  std::vector<Entry> entries_;
};
