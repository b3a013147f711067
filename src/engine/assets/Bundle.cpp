/*
 * Opens package files as bundles and hands out the assets in them, with a list of the open ones so
 * that a second request for the same file meets the first. Open adds to that list and Unload takes
 * out again; in between, lookups pass through to the Content the bundle owns. Once unloaded, a
 * bundle stays a valid object whose lookups find nothing.
 */
#include <algorithm>
#include <filesystem>
#include <sstream>

#include "engine/assets/Content.h"
#include "engine/base/Log.h"
#include "engine/drawing/Rendering.h"
#include "engine/objects/Object.h"

namespace {
struct OpenBundle {
  std::string file;
  Bundle* bundle;
};
std::vector<OpenBundle>& OpenBundles() {
  static std::vector<OpenBundle> open;
  return open;
}
}  // namespace

Ref<Bundle> Bundle::Open(const std::string& file, std::string name) {
  std::error_code fault;
  // Two spellings of one path, such as "./b" and "b", become the same text here, so the comparison
  // below meets the bundle already open.
  const std::string whole = std::filesystem::weakly_canonical(file, fault).string();
  for (const OpenBundle& open : OpenBundles()) {
    if (open.file != whole) continue;
    if (open.bundle->Name() == name) return open.bundle;
    Log::Error("bundle " + name + ": its file " + file + " is open already as " + open.bundle->Name());
    return nullptr;
  }
  std::string reason;
  std::unique_ptr<Content> content = Content::Open(file, Content::Kind::Bundle, reason);
  if (!content) {
    Log::Error("bundle " + name + " can't be opened from " + file + ": " + reason);
    return nullptr;
  }
  Bundle* bundle = new Bundle;
  bundle->SetName(std::move(name));
  // The bundle owns the content from here on through a plain pointer; Unload deletes it.
  bundle->content_ = content.release();
  OpenBundles().push_back({whole, bundle});
  return bundle;
}

Bundle::~Bundle() { Unload(false); }

void Bundle::Unload(bool withAssets) {
  if (!content_) return;
  // The assets are ended while the content still knows them; without this step, those in use
  // elsewhere outlive the package.
  if (withAssets) content_->DestroyAssets();
  delete std::exchange(content_, nullptr);
  std::erase_if(OpenBundles(), [this](const OpenBundle& open) { return open.bundle == this; });
}

Thing* Bundle::Load(std::string_view name, const std::type_info& type) {
  Thing* thing = nullptr;
  // A damaged asset gives null too, but gets no warning here.
  if (!content_ || content_->Load(name, type, thing) == Content::Found::Nothing)
    Log::Warning("bundle " + Name() + " holds no \"" + std::string(name) + "\" of the wanted type");
  return thing;
}

std::vector<Ref<Sprite>> Bundle::LoadSprites(std::string_view name) {
  return content_ ? content_->LoadSprites(name) : std::vector<Ref<Sprite>>{};
}

std::vector<std::string> Bundle::AssetNames() const { return content_ ? content_->paths : std::vector<std::string>{}; }

std::vector<std::string> Bundle::SceneNames() const {
  std::vector<std::string> scenes;
  const bool hasScenes = content_ && content_->Has("scenes.list");
  std::istringstream names(hasScenes ? content_->Read("scenes.list").value_or("") : "");
  for (std::string name; std::getline(names, name);) scenes.push_back(name);
  return scenes;
}
