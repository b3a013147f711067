/*
 * Passes calls from a layout on to the overlay's static controls and can start a tutorial by
 * itself on its first frame. StartTutorial begins at the first frame; only the automatic start can
 * resume.
 */
#include "tutorial/overlay/WaypostController.h"

#include "engine/objects/Fields.h"
#include "tutorial/overlay/Waypost.h"

REGISTER_COMPONENT(WaypostController);

using Lumenwick::Waypost::tutorial, Lumenwick::Waypost::frame;

void WaypostController::Describe(Fields& f) {
  FIELDS(f, StartOnPlay, BeginningTutorialId, resumeTutorial, tutorialStartDelay);
  CALLS(f, StartTutorial, StopTutorial, ToggleTutorial, NextFrame, PreviousFrame, GotoFrame);
}

void WaypostController::StartTutorial(std::int32_t id) { tutorial::Start(id, false); }
void WaypostController::StopTutorial() { tutorial::Stop(false); }
// The id counts only for a start; a running tutorial is stopped whichever id comes in.
void WaypostController::ToggleTutorial(std::int32_t id) { tutorial::isPlaying ? StopTutorial() : StartTutorial(id); }
void WaypostController::NextFrame() { frame::Next(); }
void WaypostController::PreviousFrame() { frame::Prev(); }
void WaypostController::GotoFrame(std::int32_t id) { frame::Goto(id); }

void WaypostController::OnFirstFrame() {
  if (StartOnPlay) tutorial::Start(BeginningTutorialId, resumeTutorial);
}

// Refreshed even while nothing plays, so the ids show 0 after a stop.
void WaypostController::OnFrame() {
  tutorialIsPlaying = tutorial::isPlaying;
  currentTutorialId = tutorial::id;
  currentFrameId = frame::id;
}
