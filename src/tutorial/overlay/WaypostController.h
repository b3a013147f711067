/*
 * Declares a component that holds no tutorial state of its own and forwards to the overlay.
 */
#pragma once

#include "engine/objects/Component.h"

/// The controls of the overlay, for buttons of a layout.
class WaypostController : public Component {
 public:
  void StartTutorial(std::int32_t id);
  void StopTutorial();
  void ToggleTutorial(std::int32_t id);
  void NextFrame();
  void PreviousFrame();
  void GotoFrame(std::int32_t id);

  void OnFirstFrame() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

  // Copies of the overlay's state, overwritten in OnFrame; writing to them steers nothing.
  bool tutorialIsPlaying = false;
  std::int32_t currentTutorialId = 0, currentFrameId = 0;
  bool StartOnPlay = false, resumeTutorial = false;
  std::int32_t BeginningTutorialId = 0;
  float tutorialStartDelay = 0;
};
