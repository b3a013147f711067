#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/base/Value.h"

class Object;
enum class _tagQUESTCATEGORY : std::int32_t;  // data/quest/QuestCategory.h

/// The few things that a setting, a log, a decoder or the restart must ask of a room above its own. The room that knows
/// the answer fills its call at program start; until then each has a harmless default. This list does not grow: open a
/// screen by name, move the class down, take a handler, or give it a small base class below.
struct UpwardCalls {
  // --- Settings
  std::function<std::string(const std::string& key)> SystemMessage = [](const std::string& key) { return key; };
  std::function<void()> LoadLanguage = [] {};  // the language setting has changed
  std::function<void()> ForgetTables = [] {};  // another region: all are read anew when needed
  /// The music of the battle, when one is on; else false.
  std::function<bool()> PlayBattleMusic = [] { return false; };

  // --- Logs
  /// ", CurrentScene=…"; empty without a screen stack.
  std::function<std::string()> DescribeScreen = [] { return std::string(); };
  std::function<std::string()> DescribeCharacter = [] { return std::string("Name=, USN=, CSN="); };
  std::function<std::int32_t()> SelectedStage = [] { return 0; };
  std::function<void(const std::string& type, const std::string& json)> SendLogRecord = [](const std::string&,
                                                                                           const std::string&) {};

  // --- The session, for the event hub, the screen stack and its widgets
  std::function<void(std::int32_t hsn)> RefreshSelectedHero = [](std::int32_t) {};
  /// The name of the screen opened last, kept beyond its life.
  std::function<void(const std::string& scene)> RememberScreen = [](const std::string&) {};
  std::function<std::int32_t()> ChatRoom = [] { return 0; };  // where the player is; 0: in none
  /// Also true for what the tables don't know. `tells`: else the player learns which stage he needs.
  std::function<bool(std::int32_t stage, bool tells)> IsStageCleared = [](std::int32_t, bool) { return true; };

  // --- The restart
  std::function<void()> ResetSessionState = [] {};
  std::function<bool()> IsSleepScreenShowing = [] { return false; };
  std::function<void()> EndSleepScreen = [] {};
  std::function<void()> ClearStagePrefab = [] {};  // the templates that the battle's map has kept

  // --- Decoders and containers tell what the player did, and what has come
  std::function<void(_tagQUESTCATEGORY category, std::int32_t value, std::int32_t count)> CountQuest =
      [](_tagQUESTCATEGORY, std::int32_t, std::int32_t) {};
  std::function<void(std::int32_t count)> CountCrystalsUsed = [](std::int32_t) {};
  std::function<void()> CheckPlayerLevelPackage = [] {};  // the player has reached another level
  /// The hero that a unit of the battle is, by its team and serial number; 0 when there is no such unit.
  std::function<std::int32_t(bool isPlayerTeam, std::int32_t hsn)> HeroOfUnit = [](bool, std::int32_t) { return 0; };
  /// The ticker shows a line of the chat: a Ptr<UserChatData>.
  std::function<void(const Value& line)> ShowChatLine = [](const Value&) {};
  /// Lets the player use what was just bought: a Ptr<InventoryData>.
  std::function<void(const Value& item, std::int32_t shopID)> OpenUseItemPopup = [](const Value&, std::int32_t) {};
};
UpwardCalls& Upward();
