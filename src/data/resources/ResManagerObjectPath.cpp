/*
 * Finds sprites, object templates, animators and fonts by name, whatever its case, and loads them
 * from a bundle or from the built-in content. The first component created becomes the shared
 * catalogue and adds the listed records to those from its layout. The getters fill the
 * dictionaries on demand, look up a record and let its full path choose the bundle. A template
 * that can't be found this way may still be made from the common unit token. Misses come back as
 * null, so callers have to check.
 */
#include "data/resources/ResManagerObjectPath.h"

#include "core/log/Log.h"
#include "core/log/Trace.h"
#include "data/resources/ResManager.h"
#include "engine/assets/Assets.h"
#include "engine/drawing/Font.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Scenes.h"

REGISTER_COMPONENT(ResManagerObjectPath);

using UtilFunction::LogWarning;

namespace {
Ref<ResManagerObjectPath> pathCatalogue;

/// Of the bundle, if it is open, and then of it alone; else of the built-in content. `fullName` is set when the name is
/// known.
template <class T, class BundleOf>
T* Find(const PathDictionary<T>& dictionary, const std::string& name, std::string& fullName, BundleOf bundleOf) {
  // The name is put in lower case here, so callers may pass it as written, but a dictionary key
  // with capitals would never match.
  const auto found = dictionary.find(ToLower(name));
  if (found == dictionary.end()) return nullptr;
  const auto& record = *found->second;
  // Set before loading, so a warning can show the path even when the asset itself fails to load.
  // An unknown name leaves it empty. The lower case also matters to the bundle choosers, which
  // compare it with lower-case pieces.
  fullName = ToLower(record.objfullname);
  if (Bundle* bundle = bundleOf(fullName)) return bundle->template Load<T>(record.objname);
  return record.resname.empty() ? nullptr : Assets::Load<T>(record.resname);
}

/// Units without a layout of their own are the common token under their name, by which it finds its picture.
Object* TokenNamed(const std::string& name) {
  constexpr const char* common = "unit_token";
  // The attribute keeps the destructors of both references from running at program exit.
  [[clang::no_destroy]] static Ref<Object> tokens, madeFrom;
  // The prefix is compared as written, so "Unit_x" gets no token. The common name is excluded
  // because a missing "unit_token" would otherwise be requested again from within its own
  // fallback.
  Object* source = name.starts_with("unit_") && name != common ? ResManager::GetResPrefab(common) : nullptr;
  if (!source) return nullptr;
  // A different source makes all earlier copies outdated, so they are destroyed together with
  // their parent and made anew on demand. Template pointers handed out before this must not be
  // kept.
  if (madeFrom != source) {  // the assets have been loaded anew
    Object::DestroyNow(tokens.Get());
    tokens = Object::CreateTemplate("Tokens");
    madeFrom = source;
  }
  if (Object* known = tokens->FindPath(name)) return known;
  Object* token = Object::Copy(source, tokens);
  // The name is what FindPath looks for on the next request; without it each call would add
  // another copy.
  token->SetName(name);
  return token;
}

// The count helps to tell the causes apart: 0 means that the dictionary holds nothing at all, a
// larger number that this one name is unknown or its asset did not load.
void LogMiss(const char* method, const std::string& name, std::size_t count) {
  LogWarning(Format("*** Error ResManagerObjectPath::{0}() #2 -> [{1}] Count[{2}]", method, name, count));
}
}  // namespace

// Searches the scenes only while no catalogue is known, which covers calls made before OnCreate
// has run. The result can be null, and that is logged only if the active scene's name contains
// "kxworkexceltable", in any case.
ResManagerObjectPath* ResManagerObjectPath::Instance() {
  if (!pathCatalogue) pathCatalogue = FindInScenes<ResManagerObjectPath>();
  const Scene* scene = pathCatalogue ? nullptr : Scenes::Active();
  if (scene && Contains(ToLower(scene->Name()), "kxworkexceltable"))
    UtilFunction::LogError("*** Error There needs to be one active ResManagerObjectPath in the scene.");
  return pathCatalogue;
}

void ResManagerObjectPath::OnCreate() {
  // A second catalogue removes its whole object and returns before it adds records, so the first
  // one stays in charge.
  if (pathCatalogue && pathCatalogue != this) return Object::Destroy(object);
  pathCatalogue = this;
  AddListed("picture", ListPathSprite, &listScanBundleSprite);
  AddListed("template", ListPathPrefab, &listScanBundlePrefab);
  // Animators and fonts pass no scan list, because their getters pick the bundle from pieces of
  // the path instead.
  AddListed("animator", ListPathAnimator);
  AddListed("font", ListPathFont);
}

void ResManagerObjectPath::OnDestroy() {
  // The check matters for a rejected duplicate: its destruction must not clear the reference to
  // the catalogue that stays.
  if (pathCatalogue == this) pathCatalogue.Reset();
}

// Names just the lists. The dictionaries are left out, as Init_Dictionary derives them from these
// lists.
void ResManagerObjectPath::Describe(Fields& f) {
  OPTIONAL_FIELDS(f, listScanBundlePrefab, listScanBundleSprite, ListPathSprite, ListPathPrefab, ListPathAnimator,
                  ListPathFont);
}

// Fills all four dictionaries, whichever kind was asked for. The flag decides whether
// FillDictionary gets a text for missing entries or null.
void ResManagerObjectPath::Init_Dictionary(bool isLoadDebug) {
  Trace(" ---> DebugLoadTime, name={0}, Init_Dictionary()", object->Name());
  const auto missing = [&](const char* text) { return isLoadDebug ? text : nullptr; };
  FillDictionary(DicPathSprite, ListPathSprite,
                 missing("*** ResManagerObjectPath::Init_Dictionary() #1 null ListResSprite"));
  FillDictionary(DicPathPrefab, ListPathPrefab,
                 missing("*** ResManagerObjectPath::Init_Dictionary() #3 null ListResPrefab"));
  FillDictionary(DicPathFont, ListPathFont, missing("*** ResManagerObjectPath::Init_Dictionary() #5 null ListResFont"));
  FillDictionary(DicPathAnimator, ListPathAnimator,
                 missing("*** ResManagerObjectPath::Init_Dictionary() #5 null ListResAnimator"));
}

void ResManagerObjectPath::FillAtFirstUse(bool isEmpty, bool hasGroups) {
  // An empty dictionary whose groups exist has not been filled yet; without groups, filling it
  // would bring nothing.
  if (isEmpty && hasGroups) Init_Dictionary(false);
}

Sprite* ResManagerObjectPath::GetResSprite(const std::string& name) {
  if (name.empty()) return nullptr;
  FillAtFirstUse(DicPathSprite.empty(), !ListPathSprite.empty());
  return FindSprite(DicPathSprite, ToLower(name), listScanBundleSprite);
}

Object* ResManagerObjectPath::GetResPrefab(const std::string& name) {
  if (name.empty()) return nullptr;
  FillAtFirstUse(DicPathPrefab.empty(), !ListPathPrefab.empty());
  std::string fullName;
  Object* found = Find(DicPathPrefab, name, fullName,
                       [this](const std::string& path) { return FindBundle(path, listScanBundlePrefab); });
  // Also reached when a listed template fails to load. For example, an unlisted "unit_x" gives
  // null from Find, then becomes a copy of the common token, and no warning is written.
  if (!found) found = TokenNamed(name);
  if (!found)
    LogWarning(Format("*** Error ResManagerObjectPath::GetResPrefab() #2 -> [name={0}] fullname=[{1}]  Count[{2}]",
                      name, fullName, DicPathPrefab.size()));
  return found;
}

AnimatorController* ResManagerObjectPath::GetResAnimator(const std::string& name) {
  if (name.empty()) return nullptr;
  FillAtFirstUse(DicPathAnimator.empty(), !ListPathAnimator.empty());
  std::string fullName;
  AnimatorController* found = Find(DicPathAnimator, name, fullName, [](const std::string& path) {
    // The pieces are tested in this order, so a path with both goes to the first bundle; one with
    // "prefab02" alone goes to "resobjectpath_prefab02".
    return ResManager::GetAssetBundle(Contains(path, "prefab01")   ? "resobjectpath_prefab01"
                                      : Contains(path, "prefab02") ? "resobjectpath_prefab02"
                                                                   : "");
  });
  if (!found) LogMiss("GetResAnimator", name, DicPathAnimator.size());
  return found;
}

Font* ResManagerObjectPath::GetResFont(const std::string& name) {
  if (name.empty()) return nullptr;
  FillAtFirstUse(DicPathFont.empty(), !ListPathFont.empty());
  std::string fullName;
  Font* found = Find(DicPathFont, name, fullName, [](const std::string& path) {
    return ResManager::GetAssetBundle(Contains(path, "resuifonts") ? "resuifonts" : "");
  });
  if (!found) LogMiss("GetResFont", name, DicPathFont.size());
  return found;
}

Sprite* ResManagerObjectPath::GetSpriteFromSheet(const std::string& name) {
  const std::size_t line = name.rfind('_');
  std::int32_t number = 0;
  if (line == std::string::npos || !ParseInt(std::string_view(name).substr(line + 1), number) || number < 0)
    return nullptr;
  const std::vector<Ref<Sprite>> sprites = Assets::LoadSprites(name.substr(0, line));
  return static_cast<std::size_t>(number) < sprites.size() ? sprites[static_cast<std::size_t>(number)].Get() : nullptr;
}
