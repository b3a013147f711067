#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "boot/title/IntroCalls.h"
#include "engine/objects/Component.h"

class Animator;
class Button;
class Slider;
class Text;

/// The scene that brings the game's content onto the device: it compares what is there with the versions file, asks the
/// player, loads all bundles one after the other and shows how far it is. On a new device it plays the opening
/// meanwhile. The boot scene waits for IsDownloadFinish.
class KxGameResAssetBundles : public Component {
 public:
  static bool IsGameAssetBundle;  // the start takes this road
  static bool IsDownloadFinish;
  using CheckBundle = ::CheckBundle;
  struct BundleDef {
    std::string bundleName;
    void Describe(Fields& f);
  };

  void OnSkipOpeningButton();
  void OnButton_ChangeSound();

  void OnFirstFrame() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  // --- Comparison
  void StartVersion();
  void CheckBundles();
  void CheckBundleAt(std::int32_t seqNum, const std::string& name);
  void AddDownload(const CheckBundle& bundle);
  void ReadStoredVersions();
  void StoreVersions() const;
  void ForgetOldNames();
  // --- Download
  void StartDownload();
  void DownloadBundle(std::int32_t position);
  void FailDownload(std::int32_t position, const std::string& error);
  void EndDownload();
  // --- Progress
  void ShowProgress();
  /// How much has come, in words; as a fraction.
  float ShowSize(std::uint32_t shown);
  void ShowTimeLeft(float current, float remaining);
  // --- Opening
  Routine WaitEffectOpening(std::int32_t soundOpening);
  void HideOpening();
  bool IsOpeningFinished() const;

  Ref<Object> LoadingIndicator, NowDataLoading_Text, Indicator_Panel;
  Ref<Slider> Indicator_Bar1, Indicator_Bar2;  // of the file, of all
  Ref<Text> Indicator_Text, Indicator_Percent, Indicator_Time;
  Ref<Animator> uifx_Opening;
  Ref<Button> skipOpeningButton;
  Ref<Object> m_JapanesePanel;
  std::vector<BundleDef> bundleList;  // in the order of loading

  std::vector<CheckBundle> listDownloadBundle, listDownloadVoice;
  std::shared_ptr<Parcelwright::DownloadProgress> currentProgress;
  Parcelwright::Versions beforeVersionData;  // of the bundles that are whole on this device
  std::string resultVersion, _Setting_VoicePack;
  std::uint32_t newDownloadTotal = 0, nOldDownloadValue2 = 0;
  std::int32_t newDownloadCount = 0, downStartNo = 0, pauseCount_ = 0, _introSound = -1;
  float fIndicatorTime = 0;
  RoutineHandle _openningRoutine;
  bool _isDownloadFinish = false, isDownloadVoicePack = false;
};
