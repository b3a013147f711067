#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "boot/download/KxGameServer_Info.h"
#include "boot/title/IntroCalls.h"
#include "engine/objects/Component.h"

class AudioSource;
class Button;
class Canvas;
class ForceLandscape;
class GameLoadingUI;
class ResManager;
class SoundClip;
class Text;
class Toggle;

/// The boot scene: settles where the player is, then loads the download's scene beside itself, the managers, the core
/// tables and at last the screen stack, which takes its place. Whatever must be said or asked on this road is shown
/// here, in one frame for all notices and a popup for the region.
class KxGameIntro : public Component {
 public:
  /// None outside the boot scene.
  static KxGameIntro* Instance();
  /// The start goes no further than this message, a key of MessageData_StringSystem. Empty: it does.
  static inline std::string endsWith;

  // --- What goes on
  /// A system message by its key, directly followed by a code of the step; other texts as they are.
  static void Indicator_StepText(const std::string& stepString, const std::string& subString = {});
  void ShowLoading();
  /// From 0: music of the opening; -1: of the intro; -9: the main one. Below 0 the tips begin too.
  void SoundMusicPlay(std::int32_t soundOpening);

  // --- Region and country
  using TextCall = std::function<void(const std::string&)>;
  void CheckCountryCode(TextCall handler);
  void ResponceCountryCode(const std::string& strCountryCode);
  Routine Check_RegionServer();
  void OpenPopup_RegionServer(std::function<void()> call);
  /// Fits the language to the region; true when it did already.
  bool CheckLanguge_RegionServer();

  // --- Notices. One at a time: a new one replaces the last.
  void EndWith(const std::string& message);
  void OpenPopup_Upgrade(const std::string& checkVersion);
  /// 0: the start goes on at once; else the notice's buttons decide, and `finished` goes on.
  using GameServerFinisehdDelegate = KxGameServer_Info::GameServerFinisehdDelegate;
  std::int8_t OpenPopup_CheckServer(std::int8_t serverStatus, const DateTime& checktimeFrom,
                                    const DateTime& checktimeTo, GameServerFinisehdDelegate finished,
                                    const KxGameServer_Info::GameServerDataStatus& dataStatus);
  void OpenPopup_BundlesNotice(std::uint32_t newDownloadTotal, const std::vector<CheckBundle>& listDownloadVoice,
                               const std::string& strVoicePack, IntroCalls::Choice call);
  void OpenPopup_MsgYesNo(const std::string& strMsg1, std::function<void()> callYes);
  void OnUpgradeButton_OK();
  void OnButton_Exit();
  /// For runs without a player: presses OK where that goes on. What the notice says where it would end the game.
  std::string AnswerNotice();

  /// Asks the platform for leave to know the device's accounts.
  void GrantPermissions();  // uncalled

  void OnCreate() override;
  void OnEnable() override;
  void OnFirstFrame() override;
  void OnFrame() override;
  void OnLateFrame() override;
  void OnDisable() override;
  void OnDestroy() override;
  void Describe(Fields& f) override;

 private:
  struct tabMenu {
    Ref<Toggle> tabButton;
    std::string regionServer;
    std::int32_t tabFindNo = 0;
    void Describe(Fields& f);
  };
  static constexpr float AsyncProgress = 0.8f;

  // --- Start (KxGameIntro.cpp)
  void FindObjects();
  void BindNotice();
  void StartServices();
  void InitGlimo();
  void InitInstallAttribution();
  void InitFacebook();
  void InitPlayGames();
  void OnTokenReceived(const std::string& token);
  void OnMessageReceived(const std::string& message);
  Routine PlayIntroEffect();
  Routine updateLoad();
  Routine LoadAssetBundles();
  Routine LoadTables();
  Routine LoadManager();
  void DrawGameloading();
  Routine DrawTooltips();
  bool IsHeld() const;  // the intro's pictures still stand

  // --- Region (KxGameIntro_Region.cpp)
  void StartLoading();
  void ShowBuildCount();
  void OnTabValueChanged_RegionServer(const tabMenu& tab, bool isOn);

  // --- Notices (KxGameIntro_Notices.cpp)
  void ClearNotice(const std::vector<Button*>& buttons);
  void ShowNoticeText(int number, const std::string& text);
  Routine checkIntroTime_OpenPopupNotice();
  void OnNoticeButton(Button* button, std::function<void()> call);
  bool DrawVoicePacks(std::uint32_t newDownloadTotal, const std::vector<CheckBundle>& listDownloadVoice,
                      const std::string& strVoicePack);
  void OnTabValueChanged_VoicePack(tabMenu& tab, bool isOn);

  // --- Told by the scene
  Ref<Canvas> _canvas;
  Ref<GameLoadingUI> _gameloadingUI;
  Ref<Object> _logo_panel, _logo_kr, _logo_tw;
  Ref<ForceLandscape> forceLandscape;
  Ref<Text> _memText;
  Ref<Object> popupNoticeFrame, popupRegionServer;
  std::vector<tabMenu> listTabMenuRegionServer, listTabMenuVoicePack;
  Ref<AudioSource> audioSource_bgmIntro;
  Ref<SoundClip> audioClip_efxIntro, audioClip_bgmIntro, audioClip_bgmMain;
  std::vector<Ref<SoundClip>> audioClip_listIntro;
  Ref<Object> tooltip_Panel;
  Ref<Text> tooltip_Text, StepText, VersionText, buildCount;
  float tooltip_MaxTime = 3;  // seconds for each tip
  std::int32_t tooltip_MaxCount = 10;
  float waitTime_AniLoading = 4;  // seconds, from the first frame and again from the beginning of the loading

  Ref<Text> popupTitleText, popupTextContent1, popupTextContent2, popupTextContent3;
  Ref<Object> popupVoicePanel;
  Ref<Button> popupYesButton, popupNoButton, popupOkButton, popupStoreButton, popupDebugButton;
  tabMenu* selectTab_VoicePack = nullptr;
  bool isNoticeLast_ = false;      // its OK ends the game
  bool isNoticeQuestion_ = false;  // of OpenPopup_MsgYesNo

  float checkIntroTime = 0;  // log time
  bool isFindObjects = false;
  Ref<ResManager> resManager;
  RoutineHandle lastRoutine, memRoutine, tooltipRoutine;
  std::vector<std::string> listTooltip;
  std::int32_t tooltip_current = 0;
  float tooltipTime = 0;
};
