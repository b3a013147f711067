#pragma once

#include <cstdint>
#include <limits>
#include <string>

/// Settings of the device, whoever plays on it. Each is read with a call, and stored at once when it is assigned:
///
///   if (prefs->Setting_Vibrate() == 1) ...
///   prefs->Setting_SoundBGM = 0.4f;
class PlayerPrefManager {
 public:
  static PlayerPrefManager* Instance();

  class Number {
   public:
    explicit Number(const char* key, std::int32_t otherwise = 0,
                    std::int32_t most = std::numeric_limits<std::int32_t>::max());
    Number(const Number&) = delete;
    std::int32_t operator()() const;
    void operator=(std::int32_t value);

   private:
    std::string key_;
    std::int32_t otherwise_, most_;
  };
  class Volume {
   public:
    Volume(const char* key, float otherwise);
    Volume(const Volume&) = delete;
    float operator()() const;
    void operator=(float value);

   private:
    std::string key_;
    float otherwise_;
  };
  class Text {
   public:
    explicit Text(const char* key);
    Text(const Text&) = delete;
    std::string operator()() const;
    void operator=(const std::string& value);

   protected:
    std::string key_;
  };
  /// "English", "Japanese", "Korean", "ChineseSimplified" or "ChineseTraditional". The first reading chooses one by the
  /// device's language and the edition; a change makes all texts appear in the new language.
  struct Language : Text {
    using Text::Text;
    std::string operator()() const;
    void operator=(const std::string& value);
  };

  Number Setting_FrameRate{"Setting_FrameRate", 2};  // 0: 30, 1: 40, 2: 60 frames a second
  Language Setting_Language{"Setting_Language"};
  Number Setting_Sound{"Setting_Sound", 1};  // 0: off
  Volume Setting_SoundBGM{"Setting_SoundBGM_1", 0.6f};
  Volume Setting_SoundEFX{"Setting_SoundEFX_1", 0.7f};
  Volume Setting_SoundVoice{"Setting_SoundVoice_1", 1.0f};
  Number Setting_Vibrate{"Setting_Vibrate", 1};
  Number Setting_SleepMode_Type{"Setting_SleepMode_Type", 1};  // below 1: the screen never sleeps
  Number Setting_SleepMode_Time{"Setting_SleepMode_Time", 1};  // 0: after 1 minute, 1: 3, 2: 10, else 30
  Number Setting_RaidAni_Type{"Setting_RaidAni_Type", 1, 1};   // 0: known scenes of boss raids are skipped
  Number Setting_GraphicQuality{"Setting_GraphicQuality", 1};  // 2: everything the renderer can do
  Number Setting_Notification{"Setting_Notification", 1};      // reminders
  Text Setting_JapaneseFont{"Setting_JapaneseFont"};
  Text Setting_TaiwaneseFont{"Setting_TaiwaneseFont"};

  // --- Login
  /// 0 none, 1 guest, 2 and 3 social account and game centre, 4 game services, 5 the other platform's, 100 logged out
  Number Setting_LoginType{"Setting_LoginType"};
  Number Setting_LastLoginUSN{"Setting_LastLoginUSN"};
  Number Setting_TotalLoginCount{"Setting_TotalLoginCount"};
  Number Setting_ConsecutiveLoginCount{"Setting_ConsecutiveLoginCount"};
  Number Setting_BeforeLoginCSN{"Setting_BeforeLoginCSN"};
  Text Setting_BeforeLoginName{"Setting_BeforeLoginName"};
  Text Setting_SavedDeviceID{"Setting_SavedDeviceID"};  // secret: it logs a guest in
  Text Setting_AppleID{"Setting_AppleID"};
  Number Setting_Review{"Setting_Review"};  // asked for a review while at most 1

  // --- Starts and downloads
  Number Setting_GameRunCount{"Setting_GameRunCount"};
  Number Setting_DownloadStartCount{"Setting_DownloadStartCount"};
  Number Setting_DownloadFinishCount{"Setting_DownloadFinishCount"};
  Number Setting_DownloadBuildCount{"Setting_DownloadBuildCount"};
  Number Setting_DownloadAudioVoice{"Setting_DownloadAudioVoice"};
  Number Setting_BundlesIosVersionCRC{"Setting_BundlesIosVersionCRC"};
  Text Setting_BundlesBase{"Setting_BundlesBase"};
  Text Setting_BundlesBeforeVersions{"Setting_BundlesBeforeVersions"};
  Text Setting_BundlesDownloadVersionData{"Setting_BundlesDownloadVersionData"};

  /// The account was deleted: forgets the login and the language, keeps the rest.
  void DeletePlayerPref();

 private:
  PlayerPrefManager() = default;
};
