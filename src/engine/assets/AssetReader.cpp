/*
 * Collects the asset readers that register themselves, and finds one by type and file ending.
 */
#include "engine/assets/AssetReader.h"

#include <algorithm>

#include "engine/assets/Content.h"

namespace {
struct Reader {
  const std::type_info* type;
  std::string ending;
  AssetReader::Read read;
};
std::vector<Reader>& Readers() {
  // Made at the first call, so that static readers in other sources can register in whatever order
  // they are initialised.
  static std::vector<Reader> readers;
  return readers;
}
}  // namespace

AssetReader::AssetReader(const std::type_info& type, std::initializer_list<const char*> endings, Read read) {
  for (const char* ending : endings) Readers().push_back({&type, ending, read});
}

// The type must match exactly; the first one registered wins.
AssetReader::Read Content::FindReader(const std::type_info& type, std::string_view file) {
  for (const Reader& reader : Readers())
    if (*reader.type == type && file.ends_with(reader.ending)) return reader.read;
  return nullptr;
}
