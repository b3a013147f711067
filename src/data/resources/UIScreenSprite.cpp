/*
 * Finds screen sprites through path records and textures through direct references, both by name
 * in any case. The first component created becomes the shared instance and adds the listed
 * sprites. Either getter fills both dictionaries when its own is empty although groups exist.
 */
#include "data/resources/UIScreenSprite.h"

#include "core/log/Log.h"
#include "core/log/Trace.h"
#include "engine/assets/Assets.h"
#include "engine/base/Log.h"
#include "engine/objects/Scenes.h"

REGISTER_COMPONENT(UIScreenSprite);

namespace {
Ref<UIScreenSprite> spriteFinder;
}

UIScreenSprite* UIScreenSprite::Instance() {
  if (!spriteFinder) spriteFinder = FindInScenes<UIScreenSprite>();
  const Scene* scene = spriteFinder ? nullptr : Scenes::Active();
  if (scene && Contains(ToLower(scene->Name()), "kxworkexceltable"))
    UtilFunction::LogError("*** Error There needs to be one active UIScreenSprite in the scene.");
  return spriteFinder;
}

void UIScreenSprite::OnCreate() {
  // A duplicate removes its own object before touching the shared reference or adding sprites.
  if (spriteFinder && spriteFinder != this) return Object::Destroy(object);
  spriteFinder = this;
  AddListed("sprite", ListPathSprite, &listScanBundleSprite);
}

void UIScreenSprite::OnDestroy() {
  // A destroyed duplicate must leave the reference to the remaining component alone.
  if (spriteFinder == this) spriteFinder.Reset();
}

void UIScreenSprite::Describe(Fields& f) { OPTIONAL_FIELDS(f, listScanBundleSprite, ListPathSprite, ListPathTexture); }

void UIScreenSprite::Init_Dictionary(bool isLoadDebug) {
  Trace(" ---> DebugLoadTime, name={0}, Init_Dictionary() #1", object->Name());
  FillDictionary(DicPathSprite, ListPathSprite,
                 isLoadDebug ? "*** UIScreenSprite::Init_Dictionary() #1 null ListResSprite" : nullptr);
  // Needed before a refill, because emplace keeps existing entries and would leave old textures
  // under their names.
  DicPathTexture.clear();
  for (std::size_t group = 0; group < ListPathTexture.size(); ++group) {
    const std::vector<Ref<Texture>>& textures = ListPathTexture[group].listData;
    for (std::size_t i = 0; i < textures.size(); ++i) {
      if (textures[i])
        DicPathTexture.emplace(ToLower(textures[i]->Name()), textures[i]);
      else if (isLoadDebug)
        Log::Warning(
            Format("*** UIScreenSprite::Init_Dictionary() #3 null ListResTexture n1={0}, n2={1}, GroupName={2}", group,
                   i, ListPathTexture[group].groupName));
    }
  }
}

Sprite* UIScreenSprite::GetResSprite(const std::string& name) {
  if (name.empty()) return nullptr;
  if (DicPathSprite.empty() && !ListPathSprite.empty()) Init_Dictionary(false);
  return FindSprite(DicPathSprite, ToLower(name), listScanBundleSprite);
}

Texture* UIScreenSprite::GetResTexture(const std::string& name) {
  if (name.empty()) return nullptr;
  if (DicPathTexture.empty() && !ListPathTexture.empty()) Init_Dictionary(false);
  // The keys were stored in lower case, so the name must be lowered as well.
  const auto found = DicPathTexture.find(ToLower(name));
  return found == DicPathTexture.end() ? nullptr : found->second.Get();
}
