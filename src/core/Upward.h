#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/Value.h"

class Animator;
class Font;
class Light;
class Object;
class RvController;
class Sprite;
struct HeroShowData;
struct UiPatchRow;
enum class _tagQUESTCATEGORY : std::int32_t;  // data/QuestCategory.h

/// What the lower rooms ask of the upper ones. The room that knows the answer fills its calls at program start:
///   static const bool filled = (Upward().HideToolTip = [] { bl_ToolTip::Instance()->ShowToolTip(false); }, true);
/// Until then each has a harmless default, so that a screen, a decoder or a test runs without the rooms above.
struct UpwardCalls {
  // --- Overlays (ui, boot)
  std::function<void()> HideToolTip = [] {};
  std::function<void()> HideToast = [] {};
  std::function<void()> HideGMNotice = [] {};
  std::function<void(float seconds, const std::string& text)> ShowToast = [](float, const std::string&) {};
  /// The scene-animation waiter: adds (show) or removes the name of a scene whose motion runs.
  std::function<void(bool show, const std::string& scene, bool isActive, Object* object)> ShowSceneAnimWaiter =
      [](bool, const std::string&, bool, Object*) {};
  std::function<bool()> IsSceneAnimWaiterShowing = [] { return false; };
  std::function<void()> ClearSceneAnimWaiter = [] {};
  /// The scene-load waiter, shown until the named scene stands.
  std::function<void(const std::string& scene, const std::string& text)> ShowLoadWaiter = [](const std::string&,
                                                                                             const std::string&) {};
  std::function<void(const std::string& scene)> HideLoadWaiter = [](const std::string&) {};  // it won't open after all
  std::function<bool()> IsLoadWaiterShowing = [] { return false; };
  std::function<void(bool show)> ShowLoading = [](bool) {};  // the loading indicator
  std::function<bool()> IsLoadingShowing = [] { return false; };
  std::function<void(bool show, const std::string& description, const std::string& text)> ShowNetworkWaiter =
      [](bool, const std::string&, const std::string&) {};
  /// The common dialog with yes and no; it takes no answer in its first seconds, and the answer doesn't close it.
  std::function<void(const std::string& text, float lockSeconds, std::function<void()> yes, std::function<void()> no)>
      AskYesNo = [](const std::string&, float, std::function<void()>, std::function<void()>) {};
  /// The common dialog with a message; `closed` runs however it closes.
  std::function<void(const std::string& text, std::function<void()> closed)> ShowMessage = [](const std::string&,
                                                                                              std::function<void()>) {};
  std::function<bool()> IsSleepScreenShowing = [] { return false; };
  std::function<void()> EndSleepScreen = [] {};
  std::function<void()> BindNoticeOverlays = [] {};
  std::function<void(Object*)> ChangeTextFont = [](Object*) {};

  // --- The boot scene: its status line, and the notice that ends the start (boot)
  std::function<void(const std::string& key, const std::string& code)> Indicator_StepText = [](const std::string&,
                                                                                               const std::string&) {};
  std::function<void(const std::string& reason)> OpenPopup_Upgrade = [](const std::string&) {};

  // --- Texts and tuning values (data)
  std::function<double(const std::string& key)> ConfigValue = [](const std::string&) { return 0.0; };
  std::function<std::string(const std::string& key)> Message = [](const std::string& key) { return key; };
  std::function<std::string(const std::string& key)> SystemMessage = [](const std::string& key) { return key; };
  std::function<void()> LoadLanguage = [] {};  // the language setting has changed
  std::function<void()> ForgetTables = [] {};  // the restart, another region: all are read anew when needed
  std::function<Sprite*(const std::string& name)> FindSprite = [](const std::string&) { return nullptr; };
  std::function<Font*(const std::string& name)> FindFont;  // of the built-in content at first
  /// The changes that the design data makes to a screen, in the table's order.
  std::function<std::vector<UiPatchRow>(const std::string& controllerName)> UiPatchRows;

  /// The day of the week (0 is Sunday) on which the guild dungeon of that stage is open; -1 for all other stages.
  std::function<std::int32_t(std::int32_t stage)> GuildDungeonDay = [](std::int32_t) { return -1; };

  /// The layout that a downloaded bundle has for the scene, which goes before a built-in one; null when there is none.
  std::function<Object*(const std::string& scene)> SceneInBundle = [](const std::string&) { return nullptr; };

  // --- Connections and session (net)
  std::function<void()> DisconnectGameServer = [] {};
  /// The name of the screen opened last, kept beyond its life.
  std::function<void(const std::string& scene)> RememberScreen = [](const std::string&) {};
  std::function<std::int32_t()> ChatRoom = [] { return 0; };  // where the player is; 0: in none
  /// Also true for what the tables don't know.
  std::function<bool(std::int32_t stage)> IsStageCleared = [](std::int32_t) { return true; };
  std::function<std::int32_t()> SelectedStage = [] { return 0; };
  /// The round group that the player chose instead of the stage's own; below 1: none.
  std::function<std::int32_t()> ChosenRoundGroup = [] { return 0; };
  /// The look of the battlefield of the running guild war; below 1: the stage's own.
  std::function<std::int32_t()> GuildWarMapTheme = [] { return 0; };
  std::function<void(std::int32_t hsn)> RefreshSelectedHero = [](std::int32_t) {};
  /// Chosen last in the list of heroes; none: nobody.
  std::function<Ptr<HeroShowData>()> SelectedHero = [] { return Ptr<HeroShowData>(); };
  std::function<void(std::int32_t hsn)> SelectHero = [](std::int32_t) {};  // in the lobby and in the list of heroes
  /// The tab that a screen or popup will open on.
  std::function<void(const std::string& screen, std::int32_t tab)> SelectTab = [](const std::string&, std::int32_t) {};
  std::function<void()> ForgetSelectedHeroes = [] {};  // of the lobby and of the hero screens: another login begins
  std::function<std::string()> DescribeCharacter = [] { return std::string("Name=, USN=, CSN="); };
  std::function<void()> ResetSessionState = [] {};  // the restart
  /// When the server event of that type, now active, began; 0 when there is none.
  std::function<std::int32_t(std::int32_t type)> EventStart = [](std::int32_t) { return 0; };

  // --- The platform's SDK (platform)
  std::function<void(const std::string& type, const std::string& json)> SendLogRecord = [](const std::string&,
                                                                                           const std::string&) {};
  std::function<void(std::int32_t id, std::int64_t milliseconds, const std::string& json)> RegisterAlarm =
      [](std::int32_t, std::int64_t, const std::string&) {};
  std::function<void(std::int32_t id)> CancelAlarm = [](std::int32_t) {};
  std::function<void(bool allow)> SetPushAllow = [](bool) {};
  std::function<void(bool allow)> SetLocalPushAllow = [](bool) {};
  std::function<void(const std::string& language)> OpenCustomerCenter = [](const std::string&) {};
  std::function<void()> LogoutAccountService = [] {};

  // --- What reminders depend on (net, requests)
  struct PushOptions {
    bool all = false, night = false;
  };
  std::function<PushOptions()> GetPushOptions = [] { return PushOptions(); };
  std::function<bool(std::int32_t type)> IsEventRunning = [](std::int32_t) { return false; };
  struct QuestValue {
    std::int32_t count = 0, flow = 0;
  };
  /// The once-quest value of that category with all other parts 0; made when missing.
  std::function<QuestValue(std::int32_t category)> OnceQuestValue = [](std::int32_t) { return QuestValue(); };

  // --- Battle
  std::function<std::int32_t()> CurrentRound = [] { return 0; };  // from 1 on; 0 when none is fought
  /// The hero that a unit of the battle is, by its team and serial number; 0 when there is no such unit.
  std::function<std::int32_t(bool isPlayerTeam, std::int32_t hsn)> HeroOfUnit = [](bool, std::int32_t) { return 0; };

  // --- Chat (community)
  /// The ticker shows a line of the chat: a Ptr<UserChatData>.
  std::function<void(const Value& line)> ShowChatLine = [](const Value&) {};
  std::function<void(float seconds, const std::string& text)> ShowGMNotice = [](float, const std::string&) {};

  // --- Quest counters and offers (requests): a decoder or a container tells what the player did
  std::function<void(_tagQUESTCATEGORY category, std::int32_t value, std::int32_t count)> CountQuest =
      [](_tagQUESTCATEGORY, std::int32_t, std::int32_t) {};
  std::function<void(std::int32_t count)> CountCrystalsUsed = [](std::int32_t) {};
  std::function<void()> CheckPlayerLevelPackage = [] {};  // the player has reached another level

  // --- Battle
  std::function<void()> ClearStagePrefab = [] {};  // the templates that the map has kept

  // --- Lobby menu
  std::function<void(Object* menu)> StartLobbyMenu = [](Object*) {};  // a player has signed in
  std::function<void(Object* menu)> HideLobbyBanner = [](Object*) {};
  std::function<bool(Object* menu, bool show)> ShowLobbyMenu = [](Object*, bool) {
    return false;
  };  // false: no such controller
  /// Chooses and plays the music of a screen; the name played, empty for none.
  std::function<std::string(Object* menu, const std::string& screen)> PlayLobbyMusic = [](Object*, const std::string&) {
    return std::string();
  };
  std::function<void(Object* menu)> ReleaseLobbyMusic = [](Object*) {};
  std::function<void()> ForgetHomeFade = [] {};  // the restart
  /// The music of the battle, when one is on; else false.
  std::function<bool()> PlayBattleMusic = [] { return false; };

  // --- Battle: none of it outside of one
  std::function<Light*()> BattleLight = [] { return nullptr; };  // of the surroundings
  std::function<Animator*()> BattleSkyAnimator = [] { return nullptr; };
  /// A death that decides the battle has begun.
  std::function<bool()> IsBattleDecided = [] { return false; };
  /// Shows the effect of that name where the source stands, with the amount that was picked up.
  std::function<void(const std::string& effect, Object* source, std::int32_t amount)> ShowPickUp =
      [](const std::string&, Object*, std::int32_t) {};

  // --- Tutorial. The default has nothing to show: the scene counts as checked at once.
  std::function<void(const std::string& scene, RvController* controller)> CheckTutorial;
  std::function<bool()> IsTutorialShowing = [] { return false; };
  std::function<bool()> IsTutorialAtBackButton = [] { return false; };
  /// Whether the running tutorial lets the player choose the card of that name; also true when it asks for none.
  std::function<bool(const std::string& card)> IsTutorialTarget = [](const std::string&) { return true; };
  /// "tutorial_Index=…, sceneName=…, targetName=…, parentName=…" of the frame shown; empty when it has no target.
  std::function<std::string()> DescribeTutorialFrame = [] { return std::string(); };

  UpwardCalls();
};
UpwardCalls& Upward();
