/*
 * Finds text files by name, with replacements going before bundles and built-in content.
 */
#include "data/resources/TextAssets.h"

#include <map>

#include "engine/assets/Assets.h"

namespace {
std::map<std::string, Ref<TextAsset>>& Replaced() {
  static std::map<std::string, Ref<TextAsset>> files;
  return files;
}
}  // namespace

Ref<TextAsset> TextAssets::Find(const std::string& bundle, const std::string& name) {
  // Replacements are kept by file name alone, so one applies whichever bundle is asked for.
  if (const auto found = Replaced().find(name); found != Replaced().end()) return found->second;
  if (Bundle* open = FindBundle(bundle))
    if (const Ref<TextAsset> file = open->Load<TextAsset>(name)) return file;
  return Assets::Has(name, typeid(TextAsset)) ? Assets::Load<TextAsset>(name) : nullptr;
}

void TextAssets::Replace(const std::string& name, std::string bytes) {
  // A new name starts with a null entry, on which delete does nothing. Without bytes the entry is
  // erased again.
  Ref<TextAsset>& file = Replaced()[name];
  delete file.Get();
  if (bytes.empty()) {
    Replaced().erase(name);
    return;
  }
  file = new TextAsset;
  file->SetName(name);
  file->bytes = std::move(bytes);
}
