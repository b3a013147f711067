#pragma once

#include <cstdint>

#include "engine/base/Thing.h"

class WaypostEventsSystem;
class WaypostScript;

/// The controls of the overlay. Misuse is ignored, with a line in the log when its logs are on.
namespace Lumenwick::Waypost {
struct tutorial {
  static void Init();
  static void Start(std::int32_t tutorial_id, bool continueFromLastFrame);
  /// Afterwards the overlay has forgotten its tutorials, its widgets and its canvas.
  static void Stop(bool isSuccess);
  static void SkipAppearanceEffects();

  static inline Ref<WaypostScript> tmObject;
  static inline Ref<WaypostEventsSystem> tmEvents;
  static inline bool isPlaying = false;
  static inline std::int32_t id = 0;  // in myTutorials
  static inline float progress = 0;
};

struct frame {
  static void Next();  // after the last one the tutorial ends with success
  static void Prev();
  static void Goto(std::int32_t targetFrameId);  // lifts nothing and opens nothing

  static inline std::int32_t id = 0;
};

/// Progress on the device, by place in myTutorials. The game's own record is the director's.
struct data {
  static void AssignData();
  static void UpdatePlayerPrefs();
  static void Reset();  // uncalled

  static inline bool saveProgress = false, enableLogs = false;
  static inline bool track_TutorialsCompleted = true, track_TutorialsInProgress = true, track_lastFrameId = true;
  static inline std::int32_t tutorialsCompleted = 0, tutorialsInProgress = 0;
};
}  // namespace Lumenwick::Waypost
