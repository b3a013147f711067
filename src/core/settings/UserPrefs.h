#pragma once

#include <cstdint>
#include <string>
#include <string_view>

/// Settings kept on the device. Keys that begin "Setting_" or "Editor_" are shared by all characters; every other value
/// belongs to the character that is logged in.
namespace GameUserData::UserPrefs {
/// The key in the store: "Local_Setting_FrameRate", "1234_UserPrefs_ChatBlockTime_Live_003".
std::string UserKey(const std::string& key);

bool PreHasKey(const std::string& key);
void PreDeleteKey(const std::string& key);
void PreSetString(const std::string& key, std::string_view value);
std::string PreGetString(const std::string& key, std::string_view strDefault = {});
void PreSetInt(const std::string& key, std::int32_t value);
std::int32_t PreGetInt(const std::string& key, std::int32_t nValue = 0);
void PreSetFloat(const std::string& key, float value);
float PreGetFloat(const std::string& key, float fValue = 0);
/// As Base64 of the text in UTF-16.
void PreSet64String(const std::string& key, std::string_view data);
std::string PreGet64String(const std::string& key, std::string_view strDefault = {});

/// Profile files of another operating system: they throw std::runtime_error here.
std::string INIGetKeyValue(std::string_view strSection, std::string_view strKeyName,
                           std::string_view strFileName);  // uncalled
void INIWriteKey(std::string_view strSection, std::string_view strKeyName, std::string_view strKeyValue,
                 std::string_view strFileName);  // uncalled
}  // namespace GameUserData::UserPrefs

/// Keys of the values that each character has of its own, apart for each server environment.
namespace GameUserData::Setting {
inline constexpr std::int32_t GameWebNo = 3;
std::string UserPrefs_VerGubun();                // "_Live_003"
std::string UserPrefs_VerAccount();              // uncalled
inline void ChangeServer(bool /*isBuilder*/) {}  // uncalled; the environment is part of each key

/// As a text it ends with the environment: LoadJsonIntList(Setting::UserPrefs_Tutorial, list).
struct CharacterKey {
  const char* name;
  operator std::string() const;
};

// Lists of numbers
inline constexpr CharacterKey UserPrefs_Tutorial{"UserPrefs_Tutorial"};
inline constexpr CharacterKey UserPrefs_WriteUseHeroMessage{"UserPrefs_WriteUseHeroMessage"};
inline constexpr CharacterKey UserPrefs_LikeHeroMessage{"UserPrefs_LikeHeroMessage"};
inline constexpr CharacterKey UserPrefs_AccusationHeroMessage{"UserPrefs_AccusationHeroMessage"};
inline constexpr CharacterKey UserPrefs_ReportHackUser{"UserPrefs_ReportHackUser"};
inline constexpr CharacterKey UserPrefs_OnceQuestAlarmIndex{"UserPrefs_OnceQuestAlarmIndex"};
inline constexpr CharacterKey UserPrefs_DailyQuestAlarmIndex{"UserPrefs_DailyQuestAlarmIndex"};
inline constexpr CharacterKey UserPrefs_WeeklyQuestAlarmIndex{"UserPrefs_WeeklyQuestAlarmIndex"};
inline constexpr CharacterKey UserPrefs_GMEventIndicator{"UserPrefs_GMEventIndicator"};
inline constexpr CharacterKey UserPrefs_StageRespown{"UserPrefs_StageRespown"};
inline constexpr CharacterKey UserPrefs_BossIntroSkipStageIndex{"UserPrefs_BossIntroSkipStageIndex"};
inline constexpr CharacterKey UserPrefs_BossPhaseSkipStageIndex{"UserPrefs_BossPhaseSkipStageIndex"};
// Lists of records
inline constexpr CharacterKey UserPrefs_IngameSetting{"UserPrefs_IngameSetting"};
inline constexpr CharacterKey UserPrefs_ChallengeMissionAlarmIndex{"UserPrefs_ChallengeMissionAlarmIndex"};
// Numbers, written as text
inline constexpr CharacterKey UserPrefs_GetHeroPieceIndicate{"UserPrefs_GetHeroPieceIndicate"};
inline constexpr CharacterKey UserPrefs_LastGuildPVPMatchStartPopupKey{"UserPrefs_LastGuildPVPMatchStartPopupKey"};
inline constexpr CharacterKey UserPrefs_LastGuildPVPEndGamePopupKey{"UserPrefs_LastGuildPVPEndGamePopupKey"};
inline constexpr CharacterKey UserPrefs_LastGuildPVPCrushPopupKey{"UserPrefs_LastGuildPVPCrushPopupKey"};
inline constexpr CharacterKey UserPrefs_ChatBlockTime{"UserPrefs_ChatBlockTime"};
inline constexpr CharacterKey UserPrefs_AutoWarSaveAutoCount{"UserPrefs_AutoWarSaveAutoCount"};
inline constexpr CharacterKey UserPrefs_AutoWarLoseStop{"UserPrefs_AutoWarLoseStop"};
inline constexpr CharacterKey UserPrefs_AutoWarMaxHeroStop{"UserPrefs_AutoWarMaxHeroStop"};
inline constexpr CharacterKey UserPrefs_AutoWarAlarmRift{"UserPrefs_AutoWarAlarmRift"};
inline constexpr CharacterKey UserPrefs_AutoWarRiftStop{"UserPrefs_AutoWarRiftStop"};
inline constexpr CharacterKey UserPrefs_AutoWarEndRepeatWarAlarm{"UserPrefs_AutoWarEndRepeatWarAlarm"};
inline constexpr CharacterKey UserPrefs_AutoWarEndRepeatGetHeroPieceOn{"UserPrefs_AutoWarEndRepeatGetHeroPieceOn"};
inline constexpr CharacterKey UserPrefs_AutoWarEndRepeatGetHeroPieceCount{
    "UserPrefs_AutoWarEndRepeatGetHeroPieceCount"};
inline constexpr CharacterKey UserPrefs_AutoWarSaveTowerModeFloorAutoCount{
    "UserPrefs_AutoWarSaveTowerModeFloorAutoCount"};
inline constexpr CharacterKey UserPrefs_AutoWarTowerModeDeckType{"UserPrefs_AutoWarTowerModeDeckType"};
inline constexpr CharacterKey UserPrefs_AutoWarTowerModeLoseStop{"UserPrefs_AutoWarTowerModeLoseStop"};
inline constexpr CharacterKey UserPrefs_GetPriceID{"UserPrefs_GetPriceID"};
// The day of the device, "yyyy-MM-dd"
inline constexpr CharacterKey UserPrefs_GetPriceDate{"UserPrefs_GetPriceDate"};
}  // namespace GameUserData::Setting
