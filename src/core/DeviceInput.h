#pragma once

#include <cstdint>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

namespace UtilFunction {
void Vibrate();
inline std::int32_t GetiOSVersion() { return 0; }  // no such device

/// How the bars of a phone's system stand to the game.
enum class AndroidStates : std::int32_t {
  Unknown = 0,
  Visible = 1,
  VisibleOverContent = 2,
  TranslucentOverContent = 3,
  Hidden = 4,
  TestGameWide = 5
};
/// A window has no such bars: only a warning.
void applyUIStatesAndroid(AndroidStates statusBarState, AndroidStates navigationBarState);  // uncalled
inline void TurnImmersiveModeOn() {}                                                        // uncalled
}  // namespace UtilFunction

/// Real time, for motions that go on while the game's time stands still.
namespace UnScaledTime {
float time();       // uncalled
float deltaTime();  // uncalled; 1 at most
}  // namespace UnScaledTime

/// The one touch that the mouse plays.
struct iPhoneTouch {
  enum class Phase : std::int32_t { Began = 0, Moved = 1, Stationary = 2, Ended = 3, Canceled = 4 };
  std::int32_t fingerId = 0;
  Vec2 position, deltaPosition;
  float deltaTime = 0;  // game time of the last change
  std::int32_t tapCount = 0;
  Phase phase = Phase::Canceled;
  Vec2 startpos;
};
namespace iPhoneInput {
extern std::int32_t touchCount;
inline constexpr bool multiTouchEnabled = false;
iPhoneTouch& GetTouch(std::int32_t index);  // there is only one
}  // namespace iPhoneInput

class iPhoneTouchMouse : public Component {
 public:
  static void ResetTouch();  // uncalled
  void OnCreate() override;
  void OnFrame() override;
};

/// Destroys its own object when an animation says so.
class DestroyMe : public Component {
 public:
  void ItsDestroyTime();
  void Describe(Fields& f) override;
};
