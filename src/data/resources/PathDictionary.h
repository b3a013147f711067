#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "data/resources/StructResManager.h"

class Bundle;

/// A line of "assets.txt", in which the packer tells what can be found by name.
struct ListedAsset {
  std::string kind, group, name, bundle, path;  // "-": in no bundle
  bool isBuiltIn = false;
  static const std::vector<ListedAsset>& All();
};

/// Records by their key in lower case. Of several with the same key the first counts.
template <class T>
using PathDictionary = std::unordered_map<std::string, const StructResManager::_stResPathName<T>*>;
template <class T>
using PathGroups = std::vector<StructResManager::_stResGroup<StructResManager::_stResPathName<T>>>;

/// Appends the listed assets of a kind, in their groups, and the names of their bundles.
template <class T>
void AddListed(std::string_view kind, PathGroups<T>& groups, std::vector<std::string>* bundles = nullptr);
/// `missing` begins the warning that tells a record without a key; null: they are skipped silently.
template <class T>
void FillDictionary(PathDictionary<T>& dictionary, const PathGroups<T>& groups, const char* missing);

/// The open bundle that an asset's whole path in lower case belongs to: of the first name of the list that it contains.
Bundle* FindBundle(const std::string& fullName, const std::vector<std::string>& bundles);
/// Of the bundle, if it is open, and then of it alone; else of the built-in content. Null without a log line.
Sprite* FindSprite(const PathDictionary<Sprite>& sprites, const std::string& key,
                   const std::vector<std::string>& bundles);
