/*
 * Keeps a list of all living assets and owns the built-in content. Load and the typed Has go
 * through Content, while the untyped Has and LoadSprites ask the built-in content alone and find
 * nothing before Open. ReleaseUnused deletes assets without references, and the Cleanup phase runs
 * it again when Content::ForgetUnused asked for that.
 */
#include "engine/assets/Assets.h"

#include <utility>

#include "engine/assets/Content.h"
#include "engine/base/Log.h"
#include "engine/layouts/LayoutFile.h"
#include "engine/objects/App.h"
#include "engine/widgets/TextLines.h"

namespace {
std::vector<Asset*>& All() {
  static std::vector<Asset*>& all = *new std::vector<Asset*>;  // outlives every static asset
  return all;
}

Content* builtIn = nullptr;
std::string openedFrom;

bool isReleaseDue = false;
const AtPhase releaseRest(Phase::Cleanup, 100, [] {
  // Cleared before the call, because ReleaseUnused may set it again for the next Cleanup.
  if (std::exchange(isReleaseDue, false)) Assets::ReleaseUnused();
});
}  // namespace

Asset::Asset() : place_(All().size()) { All().push_back(this); }

// Fills the gap with the last asset instead of shifting the list: of five, removing place 1 moves
// the one from place 4 there. Its place_ must follow, or its own removal would hit the wrong
// entry.
Asset::~Asset() {
  std::vector<Asset*>& all = All();
  all[place_] = all.back();
  all[place_]->place_ = place_;
  all.pop_back();
}

// The new content is opened before the earlier one is destroyed, so a failure here leaves that in
// use.
bool Assets::Open(const std::string& folder) {
  std::string fault;
  std::unique_ptr<Content> opened = Content::Open(folder + "/builtin.zip", Content::Kind::BuiltIn, fault);
  if (!opened) {
    Log::Error("no built-in content at " + folder + "/builtin.zip: " + fault);
    return false;
  }
  if (builtIn) {  // of an earlier start: its textures went with that window
    builtIn->DestroyAssets();
    delete builtIn;
  }
  builtIn = opened.release();
  openedFrom = folder;
  TextLines::KeepWhole(builtIn->Read("words.txt").value_or(""));
  const std::optional<std::string> theme = builtIn->Read("theme.xml");
  return theme && LayoutFile::UseTheme(*theme, "theme.xml");
}

Thing* Assets::Load(std::string_view path, const std::type_info& type) {
  Thing* thing = nullptr;
  // An empty path gives null without a warning.
  if (!path.empty() && Content::Find(path, type, thing) == Content::Found::Nothing)
    Log::Warning("no " + ReadableType(type.name()) + " called \"" + std::string(path) + "\"");
  return thing;
}

const std::string& Assets::Folder() { return openedFrom; }

bool Assets::Has(std::string_view path) { return builtIn && builtIn->Has(path); }
bool Assets::Has(std::string_view path, const std::type_info& type) { return Content::Has(path, type); }

std::vector<Ref<Sprite>> Assets::LoadSprites(std::string_view path) {
  std::vector<Ref<Sprite>> sprites = builtIn ? builtIn->LoadSprites(path) : std::vector<Ref<Sprite>>{};
  if (sprites.empty()) Log::Warning("no sprites called \"" + std::string(path) + "\"");
  return sprites;
}

void Assets::ReleaseUnused() {
  // What goes may have been the last to refer to something else: a sprite to its texture.
  for (bool released = true; released;) {
    released = false;
    isReleaseDue |= Content::ForgetUnused();
    // Backwards, since a deletion moves the last asset into the gap, and that one has had its
    // turn.
    for (std::size_t i = All().size(); i-- > 0;) {
      // A deletion may take further assets with it, so the index can lie past the end by now.
      if (i >= All().size() || All()[i]->RefCount() > 0) continue;
      delete All()[i];
      released = true;
    }
  }
}

std::size_t Assets::TotalBytes() {
  std::size_t total = 0;
  for (const Asset* asset : All()) total += asset->Bytes();
  return total;
}

std::vector<Assets::Loaded> Assets::List() {
  std::vector<Loaded> list;
  for (const Asset* asset : All())
    list.push_back({asset->Name(), ReadableType(typeid(*asset).name()), asset->Bytes(), asset});
  return list;
}
