#pragma once

#include <string>
#include <vector>

#include "data/resources/PathDictionary.h"
#include "engine/objects/Component.h"

/// The catalogue of named assets: sprites, templates of objects, animators and fonts. What the packer lists is in it;
/// the layout may tell further records, which go before them. Nothing found is null and one warning, for sprites none.
class ResManagerObjectPath : public Component {
 public:
  static ResManagerObjectPath* Instance();

  Sprite* GetResSprite(const std::string& name);
  Object* GetResPrefab(const std::string& name);
  AnimatorController* GetResAnimator(const std::string& name);
  Font* GetResFont(const std::string& name);
  /// "effects/fire_3": the sprite number 3 of the built-in sheet "effects/fire"; null when there is none.
  Sprite* GetSpriteFromSheet(const std::string& name);  // uncalled
  void Init_Dictionary(bool isLoadDebug);

  void OnCreate() override;
  void OnDestroy() override;
  void Describe(Fields& f) override;

 private:
  void FillAtFirstUse(bool isEmpty, bool hasGroups);

  std::vector<std::string> listScanBundlePrefab, listScanBundleSprite;  // in lower case
  std::vector<StructResManager::stResPathObject_Sprite> ListPathSprite;
  std::vector<StructResManager::stResPathObject_GameObject> ListPathPrefab;
  std::vector<StructResManager::stResPathObject_Animator> ListPathAnimator;
  std::vector<StructResManager::stResPathObject_Font> ListPathFont;
  PathDictionary<Sprite> DicPathSprite;
  PathDictionary<Object> DicPathPrefab;
  PathDictionary<AnimatorController> DicPathAnimator;
  PathDictionary<Font> DicPathFont;
};
