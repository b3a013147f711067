#pragma once

#include <cstdint>

#include "engine/objects/Component.h"

class InGameMapStage;

enum class PlayStatusMode : std::int32_t {
  Ready,
  PlayTime,
  Crash,
  Pause,
  TimeOver,
  FinishReady,
  FinishResult,
  MissionFail
};

/// A status that the scene's own objects may go by, and a way home for its buttons. How the battle really stands is
/// known to the GameManager.
class InGameMapPlayer : public Component {
 public:
  static PlayStatusMode playStatus();  // uncalled; Ready when the scene has none
  static void playStatus(PlayStatusMode status);
  void ChangeStatus(PlayStatusMode valueStatus) { _playStatus = valueStatus; }

  void FindObjects();
  void CanvasUI_Start();
  void Reset_Position(bool isinitialize);     // uncalled
  void Reset_Value(bool /*isinitialize*/) {}  // uncalled
  void goBackToLobby();

  void OnFirstFrame() override;
  void Describe(Fields& f) override;

  Ref<InGameMapStage> gameMapStage;

 private:
  PlayStatusMode _playStatus = PlayStatusMode::Ready;
  bool isFindObjects = false, isCanvasUI_Start = false;
};

/// Traces what the pointer does to its object's collider.
class InGameMouseButton : public Component {
 public:
  void OnCreate() override;
};
