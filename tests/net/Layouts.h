#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <utility>
#include <vector>

/// The layouts as the servers have them: wire.tsv tells the fields of the records, layouts.tsv the containers. Builds
/// example bytes from these tables alone, so that the client's field lists have something to be held against.
class Layouts {
 public:
  using Field = std::pair<std::string, std::string>;  // its name and type

  Layouts();
  /// Empty for a record that wire.tsv doesn't have.
  const std::vector<Field>& Fields(const std::string& record) const;
  /// Every number is another one. Lists have one entry, maps have two.
  std::vector<std::uint8_t> Example(const std::string& record) const;

 private:
  struct Maker;
  std::map<std::string, std::vector<Field>> fields_;
  std::map<std::string, std::string> layouts_;
};
