#pragma once

#include <string>
#include <typeinfo>
#include <vector>

#include "engine/objects/Fields.h"

class AnimatorController;
class Font;
class Material;
class Mesh;
class Sprite;
class TextAsset;
class Texture;

/// Where named assets lie, and assets gathered in groups.
namespace StructResManager {
template <class T>
struct _stResPathName {
  std::string objfullname;  // its whole path: tells the bundle
  std::string objpath;
  std::string objname;  // its name within the bundle
  std::string keyname;  // what it is looked up by, in any case
  std::string resname;  // its path in the built-in content; empty: it isn't there
  void Describe(Fields& f) { FIELDS(f, objfullname, objpath, objname, keyname, resname); }
};
using stResPathName_Sprite = _stResPathName<Sprite>;
using stResPathName_GameObject = _stResPathName<Object>;
using stResPathName_Animator = _stResPathName<AnimatorController>;
using stResPathName_Font = _stResPathName<Font>;
using stResPathName_TextAsset = _stResPathName<TextAsset>;

template <class Item>
struct _stResGroup {
  std::string groupName;
  std::vector<Item> listData;
  void Describe(Fields& f) { FIELDS(f, groupName, listData); }
};
using stResPathObject_Sprite = _stResGroup<stResPathName_Sprite>;
using stResPathObject_GameObject = _stResGroup<stResPathName_GameObject>;
using stResPathObject_Animator = _stResGroup<stResPathName_Animator>;
using stResPathObject_Font = _stResGroup<stResPathName_Font>;
using stResPathObject_TextAsset = _stResGroup<stResPathName_TextAsset>;

using stResTexture2D = _stResGroup<Ref<Texture>>;
using stResGameObject = _stResGroup<Ref<Object>>;
using stResSprite = _stResGroup<Ref<Sprite>>;
using stResMaterial = _stResGroup<Ref<Material>>;
using stResMesh = _stResGroup<Ref<Mesh>>;
using stResFont = _stResGroup<Ref<Font>>;
using stResTextAsset = _stResGroup<Ref<TextAsset>>;

/// Assets of any kind. As a group of one kind it throws std::bad_cast when an asset is of another.
struct stResScanObject {
  std::string groupName;
  std::vector<Ref<Thing>> listData;
  template <class T>
  operator _stResGroup<Ref<T>>() const {
    _stResGroup<Ref<T>> group{groupName, {}};
    for (const Ref<Thing>& thing : listData) group.listData.emplace_back(thing ? &dynamic_cast<T&>(*thing) : nullptr);
    return group;
  }
};
}  // namespace StructResManager
