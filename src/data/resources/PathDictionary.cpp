/*
 * Turns the lines of "assets.txt" into groups of records, indexes these by key in lower case, and
 * resolves a key to a loaded sprite. AddListed comes first, then FillDictionary, then FindSprite.
 * The dictionaries hold plain pointers into the groups, so records added after the filling can
 * leave them dangling. The bundle names that AddListed collects are the list that FindBundle
 * searches.
 */
#include "data/resources/PathDictionary.h"

#include <algorithm>
#include <iomanip>
#include <sstream>

#include "data/resources/ResManager.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/drawing/Font.h"
#include "engine/motion/Animator.h"

using namespace StructResManager;

const std::vector<ListedAsset>& ListedAsset::All() {
  static std::vector<ListedAsset> all;
  static std::string readFrom;  // tests open other content
  // The folder is the key of this cache: the file is read again only when the folder differs from
  // that of the last reading.
  if (readFrom == Assets::Folder()) return all;
  readFrom = Assets::Folder();
  all.clear();
  const Ref<TextAsset> list = Assets::Load<TextAsset>("assets.txt");
  // Without the file the stream is empty and so is the list. Reading ends at the first line that
  // does not parse.
  std::istringstream lines(list ? list->bytes : std::string());
  for (ListedAsset a;
       lines >> a.kind >> a.group >> std::quoted(a.name) >> a.bundle >> std::quoted(a.path) >> a.isBuiltIn;)
    all.push_back(a);
  return all;
}

template <class T>
void AddListed(std::string_view kind, PathGroups<T>& groups, std::vector<std::string>* bundles) {
  for (const ListedAsset& asset : ListedAsset::All()) {
    if (asset.kind != kind) continue;
    // Only the last group is compared, so the lines of a group must stand together: A, A, B, A
    // makes three groups.
    if (groups.empty() || groups.back().groupName != asset.group) groups.push_back({asset.group, {}});
    const bool isInBundle = asset.bundle != "-";
    // Bundle "ui" and path "icons/a.png" give "ui/icons/a.png", in which FindBundle looks for the
    // bundle's name. An empty resname keeps FindSprite from asking the built-in content.
    groups.back().listData.push_back({.objfullname = isInBundle ? asset.bundle + "/" + asset.path : asset.path,
                                      .objpath = asset.path,
                                      .objname = asset.name,
                                      .keyname = asset.name,
                                      .resname = asset.isBuiltIn ? asset.name : std::string()});
    if (bundles && isInBundle && std::ranges::find(*bundles, asset.bundle) == bundles->end())
      bundles->push_back(asset.bundle);
  }
  // A name that is a part of another comes after it.
  if (bundles) std::ranges::stable_sort(*bundles, std::greater(), &std::string::size);
}

template <class T>
void FillDictionary(PathDictionary<T>& dictionary, const PathGroups<T>& groups, const char* missing) {
  dictionary.clear();
  for (std::size_t group = 0; group < groups.size(); ++group) {
    const auto& records = groups[group].listData;
    for (std::size_t i = 0; i < records.size(); ++i) {
      if (!records[i].keyname.empty())
        dictionary.emplace(ToLower(records[i].keyname), &records[i]);
      else if (missing)
        Log::Warning(Format("{0} n1={1}, n2={2}, GroupName={3}", missing, group, i, groups[group].groupName));
    }
  }
}

// The templates are defined here and not in the header, so a further type needs its own KIND line
// or fails to link.
#define KIND(T)                                                                            \
  template void AddListed<T>(std::string_view, PathGroups<T>&, std::vector<std::string>*); \
  template void FillDictionary<T>(PathDictionary<T>&, const PathGroups<T>&, const char*);
KIND(Sprite)
KIND(Object)
KIND(AnimatorController)
KIND(Font)
#undef KIND

Bundle* FindBundle(const std::string& fullName, const std::vector<std::string>& bundles) {
  // A plain search for a part, hence the longest names first: "hero_ui/a.png" contains "hero" too.
  // The first match decides, even if that bundle is not open and the result is null.
  for (const std::string& name : bundles)
    if (!name.empty() && Contains(fullName, name)) return ResManager::GetAssetBundle(name);
  return nullptr;
}

Sprite* FindSprite(const PathDictionary<Sprite>& sprites, const std::string& key,
                   const std::vector<std::string>& bundles) {
  // The key must already be in lower case, as the dictionary's are; it is not converted here.
  const auto found = sprites.find(key);
  if (found == sprites.end()) return nullptr;
  const stResPathName_Sprite& record = *found->second;
  std::vector<Ref<Sprite>> candidates;
  if (Bundle* bundle = FindBundle(ToLower(record.objfullname), bundles))
    candidates = bundle->LoadSprites(record.objname);
  else if (!record.resname.empty())
    candidates = Assets::LoadSprites(record.resname);
  // One name can bring several sprites, so the one that bears the key as its own name is picked.
  for (const Ref<Sprite>& sprite : candidates)
    if (sprite && ToLower(sprite->Name()) == key) return sprite;
  return nullptr;
}
