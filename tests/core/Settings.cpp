/*
 * Checks which value a setting has on a fresh device, under which key it is stored, and how
 * language, region and server follow from edition, device and saved choices. The fixture supplies
 * the answers that the settings ask of the layers above them, and counts how often the language is
 * loaded. Much of the state is static and outlives a test, so the fixture puts it back, and the
 * loops over cases clear what the case before has stored.
 */
#include <gtest/gtest.h>

#include "core/Upward.h"
#include "core/settings/AccountKeys.h"
#include "core/settings/PlayerPrefManager.h"
#include "core/settings/Region.h"
#include "core/settings/UserPrefs.h"
#include "core/settings/UserVersion.h"
#include "engine/base/Files.h"
#include "engine/device/Device.h"
#include "support/Harness.h"

using namespace GameUserData;

namespace {
/// A device on which the game starts for the first time.
class SettingsTest : public testing::Test {
 public:
  // The region is remembered between calls, so one left by an earlier test must go first. Both
  // callbacks capture this fixture: the answer of SystemMessage follows isServerChoice at the
  // moment of the call, so a test can change it midway.
  SettingsTest() {
    UtilFunction::ForgetRegion();
    Upward().SystemMessage = [this](const std::string&) { return isServerChoice ? "1" : "0"; };
    Upward().LoadLanguage = [this] { ++languageLoads; };
  }
  // Static values would leak into the next test. The callbacks are replaced as well, because they
  // hold a pointer to this fixture and would dangle after it.
  ~SettingsTest() override {
    UserVersion::regionServer = "jp";
    Device::SetLanguage(SystemLanguage::English);
    AccountKeys::CSN = 0;
    UtilFunction::ForgetRegion();
    Upward() = UpwardCalls();
  }
  Harness app;
  PlayerPrefManager& prefs = *PlayerPrefManager::Instance();
  bool isServerChoice = false;
  int languageLoads = 0;
};

TEST_F(SettingsTest, DefaultsOfAFirstStart) {
  EXPECT_EQ(prefs.Setting_FrameRate(), 2);
  EXPECT_EQ(prefs.Setting_Sound(), 1);
  EXPECT_FLOAT_EQ(prefs.Setting_SoundBGM(), 0.6f);
  EXPECT_FLOAT_EQ(prefs.Setting_SoundVoice(), 1.0f);
  EXPECT_EQ(prefs.Setting_GraphicQuality(), 1);
  EXPECT_EQ(prefs.Setting_LoginType(), 0);
  EXPECT_EQ(prefs.Setting_BeforeLoginName(), "");
}

TEST_F(SettingsTest, ValuesBelongToTheDeviceOrToACharacter) {
  AccountKeys::CSN = 1234;
  prefs.Setting_SoundBGM = 0.25f;
  prefs.Setting_RaidAni_Type = 2;
  UserPrefs::PreSetString(Setting::UserPrefs_ChatBlockTime, "77");
  UserPrefs::PreSet64String("Note", "a가");
  // Settings of the device have keys without a character, so they survive a change of CSN below.
  // Values of a character begin with his CSN, and he who has none gets the default.
  EXPECT_FLOAT_EQ(Prefs::GetFloat("Local_Setting_SoundBGM_1"), 0.25f);
  EXPECT_EQ(Prefs::GetText("1234_UserPrefs_ChatBlockTime_Live_003"), "77");
  EXPECT_EQ(Prefs::GetText("1234_Note"), "YQAArA==");
  EXPECT_EQ(UserPrefs::PreGet64String("Note"), "a가");
  EXPECT_EQ(prefs.Setting_RaidAni_Type(), 1) << "there is no choice above 1";

  AccountKeys::CSN = 5;
  EXPECT_FLOAT_EQ(prefs.Setting_SoundBGM(), 0.25f);
  EXPECT_EQ(UserPrefs::PreGetString(Setting::UserPrefs_ChatBlockTime, "0"), "0");
  EXPECT_EQ(UserPrefs::PreGet64String("Note", "none"), "none");
}

TEST_F(SettingsTest, ADamagedValueReadsAsItsDefault) {
  Prefs::SetText("Local_Setting_FrameRate", "fast");
  UserPrefs::PreSetString("Note", "no Base64!");
  EXPECT_EQ(prefs.Setting_FrameRate(), 2);
  EXPECT_EQ(UserPrefs::PreGet64String("Note", "none"), "none");
}

TEST_F(SettingsTest, TheLanguageFollowsDeviceAndEdition) {
  struct Case {
    const char* edition;
    SystemLanguage device;
    const char* chosen;
  };
  for (const Case& c : {Case{"jp", SystemLanguage::Japanese, "Japanese"}, Case{"jp", SystemLanguage::Korean, "English"},
                        Case{"jp", SystemLanguage::ChineseSimplified, "ChineseSimplified"},
                        Case{"kr", SystemLanguage::Korean, "Korean"}, Case{"kr", SystemLanguage::Japanese, "English"},
                        Case{"tw", SystemLanguage::ChineseTraditional, "English"}}) {
    // The chosen language is stored, so without this the first case would decide all the others.
    Prefs::DeleteAll();
    UserVersion::regionServer = c.edition;
    Device::SetLanguage(c.device);
    EXPECT_EQ(prefs.Setting_Language(), c.chosen) << c.edition;
    EXPECT_EQ(Prefs::GetText("Local_Setting_Language"), c.chosen) << "it is kept";
  }
  EXPECT_EQ(languageLoads, 0);
  // Choosing a default above loaded nothing. Writing Korean over English loads once, and writing
  // it again changes nothing and loads nothing.
  prefs.Setting_Language = "Korean";
  prefs.Setting_Language = "Korean";
  EXPECT_EQ(languageLoads, 1);

  prefs.Setting_LoginType = 2;
  prefs.Setting_SoundEFX = 0.1f;
  // Forgets login and language but keeps the volume. The language is then chosen anew for the last
  // case of the loop, edition tw on a Traditional Chinese device: English.
  prefs.DeletePlayerPref();
  EXPECT_EQ(prefs.Setting_LoginType(), 0);
  EXPECT_FLOAT_EQ(prefs.Setting_SoundEFX(), 0.1f);
  EXPECT_EQ(prefs.Setting_Language(), "English") << "chosen again";
}

TEST_F(SettingsTest, TheRegionIsSettledOnce) {
  struct Case {
    const char* edition;
    const char* saved;
    bool isServerChoice;
    SystemLanguage language;
    const char* country;
    const char* region;
  };
  constexpr SystemLanguage japanese = SystemLanguage::Japanese, taiwanese = SystemLanguage::ChineseTraditional;
  // In edition jp a saved tw holds, while a saved kr holds only with the server choice. With that
  // choice and nothing saved, the country decides, but tw on a Japanese device stays open as an
  // empty region. Edition kr gives kr whatever was saved.
  for (const Case& c : {Case{"jp", "", false, japanese, "", "jp"}, Case{"jp", "tw", false, japanese, "", "tw"},
                        Case{"jp", "kr", false, japanese, "", "jp"}, Case{"jp", "kr", true, japanese, "", "kr"},
                        Case{"jp", "", true, japanese, "jp", "jp"}, Case{"jp", "", true, japanese, "tw", ""},
                        Case{"jp", "", true, taiwanese, "tw", "tw"}, Case{"kr", "jp", true, japanese, "jp", "kr"}}) {
    Prefs::DeleteAll();
    // A region once settled is returned again, so it has to be forgotten before each case.
    UtilFunction::ForgetRegion();
    UserVersion::regionServer = c.edition;
    isServerChoice = c.isServerChoice;
    Device::SetLanguage(c.language);
    UtilFunction::SetRegion_CountryCode(c.country);
    UserPrefs::PreSetString("Setting_ResionServer_1", c.saved);
    EXPECT_EQ(UtilFunction::Region_Server(), c.region) << c.edition << " " << c.saved << " " << c.country;
    // The default "not saved" tells a stored empty region from one that was never written.
    EXPECT_EQ(UserPrefs::PreGetString("Setting_ResionServer_1", "not saved"), c.region);
  }
}

TEST_F(SettingsTest, RegionAndEnvironmentChooseTheServers) {
  EXPECT_EQ(UtilFunction::GetDebugGameServerNo(), -1);
  EXPECT_EQ(UtilFunction::getSelectServerUrl().server_Desc, "일본Live");
  UtilFunction::SetRegion_Server("tw");
  EXPECT_EQ(UtilFunction::GetDebugGameServerNo(), -1);
  EXPECT_EQ(UtilFunction::getSelectServerUrl().server_Desc, "대만Live");
  UtilFunction::SetServerType("QA");
  UtilFunction::SetInitServer();
  EXPECT_EQ(UtilFunction::getSelectServerUrl().server_Desc, "대만QA");
  // The environment is part of the key, so values of QA and Live lie side by side.
  EXPECT_EQ(std::string(Setting::UserPrefs_Tutorial), "UserPrefs_Tutorial_QA_003");

  const std::string inTaiwan = UtilFunction::Region_BundlesBaseUrlDown();
  UtilFunction::SetRegion_Server("jp");
  EXPECT_NE(UtilFunction::Region_BundlesBaseUrlDown(), inTaiwan);
  UtilFunction::SetRegion_UpgradeUrl("https://store.example/new");
  EXPECT_EQ(UtilFunction::getSelectServerUrl().upgradeUrl_Android, "https://store.example/new");
}
}  // namespace
