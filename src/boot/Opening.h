#pragma once

#include <optional>
#include <string>

#include "boot/DirectBattle.h"
#include "engine/base/Value.h"
#include "engine/objects/Scenes.h"

/// Brings up what the command line asks for. The frame loop runs on meanwhile; ask `Now` once a frame.
class Opening {
 public:
  struct Request {
    std::string screen;  // at the end of the real road, with a prepared guest profile
    std::string alone;   // only this layout and its controller, without servers
    std::string data;    // payload for either, as JSON
    std::string host;    // where the servers are; empty: those of the region
  };
  enum class State { Underway, Done, Failed };

  /// With neither a screen nor a layout the game starts as players see it.
  explicit Opening(const Request& request);
  State Now();
  /// What was opened stands still: nothing fades, loads or is asked for any more.
  static bool IsSettled();
  static bool IsReady();  // the home screen stands and nothing is under way
  const std::string& Fault() const { return fault_; }

 private:
  void OpenAlone(const std::string& layout);
  void OpenRoad(const Request& request);
  /// Nobody is there to answer what the start asks. False: it has ended, and `fault_` says why.
  bool WalkOn();
  void OpenOnStack();
  State StartBattle();
  SceneLoad load_;
  std::string screen_;  // that the screen stack is to open, and its payload
  Value data_;
  bool isOnRoad_ = false;  // only once the home screen stands
  double giveUpAt_ = 0;    // real time
  std::string fault_;
  bool isAsked_ = false;
  std::optional<DirectBattle> battle_;  // is not opened, but started
  bool hasBattleBegun_ = false;
};
