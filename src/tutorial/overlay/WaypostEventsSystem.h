#pragma once

#include "engine/base/Event.h"
#include "engine/objects/Component.h"

/// What the overlay of the tutorials tells. Every stop raises the end; the success follows it after the last frame.
class WaypostEventsSystem : public Component {
 public:
  Event<> checkTutorialStart, checkTutorialEnd;
  Event<std::int32_t, bool> checkTutorialSuccess;

  void hitTutorialStart() { checkTutorialStart(); }
  void hitTutorialEnd() { checkTutorialEnd(); }
  void hitTutorialSuccess(std::int32_t tutorialIndex, bool isErrorSkip) {
    checkTutorialSuccess(tutorialIndex, isErrorSkip);
  }
};
