#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "data/resources/PathDictionary.h"
#include "engine/objects/Component.h"

/// The catalogue of the sprites that screens show, asked before all others, and of textures that it holds itself.
class UIScreenSprite : public Component {
 public:
  static UIScreenSprite* Instance();
  Sprite* GetResSprite(const std::string& name);  // null without a log line
  Texture* GetResTexture(const std::string& name);
  void Init_Dictionary(bool isLoadDebug);

  void OnCreate() override;
  void OnDestroy() override;
  void Describe(Fields& f) override;

 private:
  std::vector<std::string> listScanBundleSprite;  // in lower case
  std::vector<StructResManager::stResPathObject_Sprite> ListPathSprite;
  std::vector<StructResManager::stResTexture2D> ListPathTexture;
  PathDictionary<Sprite> DicPathSprite;
  std::unordered_map<std::string, Ref<Texture>> DicPathTexture;
};
