#pragma once

#include <string>
#include <string_view>

#include "engine/objects/Component.h"

class AnimatorController;
class Bundle;
class Font;
class Parcelwright;
class ResManagerObjectPath;
class Sprite;
class TextAsset;
class UIScreenSprite;
class UtilEventManager;
class UtilFunctionShell;

/// Finds everything by name, for all screens: pictures, templates and motions in the open bundles or the built-in
/// content. Nothing found is null and a warning, never an error.
///
/// It also brings the managers that live as long as the game into being, in a fixed order and over several frames, and
/// keeps them below its own object. The layout "ResManager" holds those that need no template; a scene that is opened
/// alone gets its pictures by a copy of it.
class ResManager : public Component {
 public:
  static ResManager* Instance();

  static Sprite* GetResSprite(const std::string& name);
  static Font* GetResFont(const std::string& name);      // a built-in one as long as there is no manager
  static Object* GetResPrefab(const std::string& name);  // a template: copy it
  static AnimatorController* GetResAnimator(const std::string& name);
  static Ref<TextAsset> GetResStageText(const std::string& name);  // uncalled
  /// An open bundle, or null.
  static Bundle* GetAssetBundle(const std::string& name);

  /// The first reading of either starts the loading.
  bool IsLoadObject();
  float LoadProgress();
  void EditorLoadObject();  // uncalled; once more: fills what is empty
  Routine Init_LoadResource();

  void OnCreate() override;
  void OnEnable() override;
  void OnDestroy() override;
  void Describe(Fields& f) override;

 private:
  /// Families of tables and categories of sounds: names that stand below the manager as long as these are in use.
  struct Family {
    Ref<Object> ResManager::* slot;
    const char* name;
  };
  static const Family families[];

  void StartLoading();
  template <class T>
  Routine ResFindChildComponent(Ref<T> ResManager::* slot, std::string prefabName);
  void EndStep(std::string_view label);

  Ref<UtilFunctionShell> _resUtilFunction;
  Ref<UtilEventManager> _resUtilEvent;
  Ref<Object> _resStringSystem;
  Ref<Parcelwright> _resParcelwright;
  Ref<ResManagerObjectPath> _resObjectPath;
  Ref<Object> _resAudioMain, _resAudioBgmMusic01, _resAudioEffectGame01, _resAudioEffectGame02, _resAudioEffectHero01,
      _resAudioEffectHero02, _resAudioHeroVoice01, _resAudioHeroVoice02, _resAudioVoice01_jp;
  Ref<Object> _resDataText, _resMessage, _resItemMini1, _resDataMain, _resDataHero, _resDataItem, _resDataQuest,
      _resDataStage, _resDataTheme, _resDataGameUI, _resDataVFX, _resDataGuild, _resDataRaidBoss, _resDataVoice;
  Ref<UIScreenSprite> _resScreenSprite;

  bool _isLoadObject = false, isFindObjects = false;
  int nLoadStep = 0;
  static constexpr int nLoadTotal = 31;
  float startedAt_ = 0, steppedAt_ = 0;  // log time
};
