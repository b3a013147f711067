#pragma once

#include <functional>
#include <string>

#include "engine/base/Thing.h"

class Bundle;
class TextAsset;

/// Packed text files by name: tables, texts and maps.
namespace TextAssets {
/// The downloaded bundle of that name while it is open, else null. The resource manager fills it.
inline std::function<Bundle*(const std::string& bundle)> FindBundle = [](const std::string&) { return nullptr; };
/// From the bundle when it is open and has the file, else from the built-in content. None without a log line.
Ref<TextAsset> Find(const std::string& bundle, const std::string& name);
/// A file that stands in for the packed one from now on, for tests; no bytes take it back.
void Replace(const std::string& name, std::string bytes);
}  // namespace TextAssets
