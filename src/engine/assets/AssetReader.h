#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <typeinfo>

class Thing;

/// Turns the bytes of a packed file into an asset. Each kind of asset registers its reader once, in its own source
/// file:
///   static const AssetReader readClip(typeid(Clip), {".clip"}, [](std::string_view bytes, const std::string& name) …);
/// A damaged file gives null and one log line.
struct AssetReader {
  using Read = Thing* (*)(std::string_view bytes, const std::string& name);
  AssetReader(const std::type_info& type, std::initializer_list<const char*> endings, Read read);
};
