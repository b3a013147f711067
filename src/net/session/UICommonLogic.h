#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "core/time/DateTime.h"

/// Some values that outlive every screen.
class UICommonLogic {
 public:
  static UICommonLogic& Instance();

  std::int32_t UserLevel() const { return _userLevel; }              // uncalled
  void UserLevel(std::int32_t level) { _userLevel = level; }         // uncalled
  std::int32_t StageClearCount() const { return _stageClearCount; }  // uncalled
  void OnAccountChange() {}                                          // uncalled
  static std::string GetNewDeviceId();                               // uncalled
  /// From "01:30" and days; in tenths of a microsecond.
  static std::int64_t GetTicksFromData(std::string_view startTimeStr, std::int32_t day);
  static void processInterstitialAd(const std::string& sceneName);  // uncalled

  std::int32_t _LastStage = 0, _LastStageStar = 0;
  bool _IsGoldBoost = false, _IsFailGuide = false, _IsFromSkinScene = false;
  std::int32_t _GetSkinCount = 0, _VisitSkinSceneCount = 0;
  std::int32_t _VisitTrophySceneCount = 0;  // how often the list of heroes was shown
  DateTime _NextAdRouletteTime = DateTime::None();
  std::string _SceneName;  // the screen opened last
  std::int32_t _HighScore = -1, _VCRewardRemained = 0;
  std::string _VCTransactionId;

 private:
  std::int32_t _userLevel = 1, _stageClearCount = 0;
};
