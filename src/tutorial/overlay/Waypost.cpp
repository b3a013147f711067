/*
 * Runs the tutorials of the overlay: starts one, moves between its frames, stops it and keeps
 * progress in the preferences. The static members of tutorial, frame and data are the shared
 * state, and the work on widgets goes to the WaypostScript in tmObject. Start and ChangeFrame both
 * show a frame through SetUp, which lets UpdateData turn the two ids into tutorial_data and
 * frame_data. A step past the last frame goes through Stop, which empties the overlay, and only
 * then raises the success.
 */
#include "tutorial/overlay/Waypost.h"

#include <algorithm>

#include "core/log/Trace.h"
#include "engine/base/Files.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Echo.h"
#include "tutorial/overlay/WaypostEventsSystem.h"
#include "tutorial/overlay/WaypostScript.h"
#include "ui/stack/RvController.h"

namespace Lumenwick::Waypost {
namespace {
constexpr const char *completeKey = "tutorial_isComplete_{0}", *inProgressKey = "tutorial_inProgress_{0}",
                     *lastFrameKey = "tutorial_lastFrame_{0}", *completedCountKey = "data_tutorialsCompleted",
                     *inProgressCountKey = "data_tutorialsInProgress";

std::int32_t FrameCount() { return static_cast<std::int32_t>(tutorial::tmObject->tutorial_data->myFrames.size()); }

// Callers leave on false before they touch tmObject and tutorial_data: Start has checked both
// before isPlaying becomes true.
bool MayGo(const char* where) {
  if (!tutorial::isPlaying)
    WaypostScript::WPDebugLog(
        Format("Tutorial must be started in order to {0}. Fix by calling 'tutorial.Start(tutorial_id)'", where));
  return tutorial::isPlaying;
}

void TellScreen() {
  if (RvController* const screen = tutorial::tmObject->sceneObject) screen->OnTutorialEnter();
}

// Start, Next and Prev lift the items; Goto passes Nothing, and SetUp then leaves out
// ConfigureItemsOrder.
enum class Lift { Items, Nothing };

/// False when the frame had nothing to show, and another one or none has taken its place.
bool SetUp(Lift lift) {
  WaypostScript& script = *tutorial::tmObject;
  script.UpdateData();
  script.UpdateTutorialProgress();
  const Ptr<frameClass> shown = script.frame_data;
  if (lift == Lift::Items) script.ConfigureItemsOrder();
  // ConfigureItemsOrder can move on or stop by itself. The frame that took over has then been set
  // up by its own call, so the caller must not add widgets, a timer or a saved place for the old
  // one.
  if (!tutorial::isPlaying || script.frame_data != shown) return false;
  script.ConfigureWidgets();
  return true;
}

void ChangeFrame(std::int32_t to, Lift lift) {
  WaypostScript& script = *tutorial::tmObject;
  script.skipEffects = false;
  // TearDownFrame works on frame_data, so it has to run while that is still the old frame. The new
  // id comes next, because UpdateData in SetUp reads it.
  script.TearDownFrame();
  frame::id = to;
  if (!SetUp(lift)) return;
  if (lift == Lift::Items)
    script.skipEffects = false;
  else
    WaypostScript::WPDebugLog(Format("Frame of ID {0} is now being played", to));
  if (data::saveProgress) {
    script.tutorial_data->lastFrameId = to;
    data::UpdatePlayerPrefs();
  }
  script.ConfigureTimer();
  TellScreen();
}

void SaveProgress(tutorialClass& record, bool isComplete, std::int32_t lastFrame) {
  if (!data::saveProgress) return;
  record.isComplete = isComplete;
  record.inProgress = !isComplete;
  record.lastFrameId = lastFrame;
  data::UpdatePlayerPrefs();
}
}  // namespace

void tutorial::Init() {
  tmObject = FindInScenes<WaypostScript>(Search::All);
  tmEvents = FindInScenes<WaypostEventsSystem>(Search::All);
}

void tutorial::Start(std::int32_t tutorial_id, bool continueFromLastFrame) {
  Trace(" ---> DebugLoadTime, name=Waypost.tutorial, Start(), tutorial_id={0}", tutorial_id);
  if (!tmObject) Init();
  const auto log = WaypostScript::WPDebugLog;
  // Start fills neither frame_data nor tutorial_data before this check, so both must be set
  // beforehand.
  if (!tmObject || !tmObject->isValid || !tmObject->frame_data || !tmObject->tutorial_data)
    return log("UI Canvas is not attached in the 'Waypost Script' component. Attach it and try again");
  if (isPlaying) return log("Tutorial has already started");
  if (tutorial_id < 0 || tutorial_id >= std::ssize(tmObject->myTutorials))
    return log(Format("Tutorial of ID {0} does not exist", tutorial_id));
  const Ptr<tutorialClass> record = tmObject->myTutorials[tutorial_id];
  // An empty list would also make last -1 below, and std::clamp needs a low bound that is not
  // above the high one.
  if (!record->isReady || record->myFrames.empty())
    return UtilFunction::LogWarning(
        Format("Waypost: It seems that something is missing for the tutorial of ID {0}", tutorial_id));

  // Set before SetUp, which reports failure when nothing is playing, and before ConfigureTarget,
  // which would add no listeners.
  isPlaying = true;
  tmObject->skipEffects = false;
  id = tutorial_id;
  const auto last = static_cast<std::int32_t>(record->myFrames.size()) - 1;
  // A stored place may no longer fit the list: with five frames, 9 becomes 4 and -1 becomes 0.
  frame::id = data::saveProgress && continueFromLastFrame ? std::clamp(record->lastFrameId, 0, last) : 0;
  const bool isFirstShown = SetUp(Lift::Items);
  if (!isPlaying) return;
  log(Format("Starting the tutorial of ID {0}", tutorial_id));
  SaveProgress(*record, false, 0);
  // When another frame has replaced the first one, ChangeFrame has already started its timer and
  // told the screen; doing it here again would double both.
  if (isFirstShown) tmObject->ConfigureTimer();
  if (tmEvents) tmEvents->hitTutorialStart();
  if (isFirstShown) TellScreen();
  Canvas::UpdateAll();
}

// The value of isSuccess only reaches the trace. The success event comes from frame::Next, so a
// stop from elsewhere raises just the end.
void tutorial::Stop(bool isSuccess) {
  Trace(" ---> DebugLoadTime, name=Waypost.tutorial, Stop(), isSuccess={0}", isSuccess);
  // The flag falls before the cleanup, so a second Stop called from within it ends here.
  if (!std::exchange(isPlaying, false)) {
    WaypostScript::WPDebugLog("Ignoring the command because no tutorial is playing");
    return Canvas::UpdateAll();
  }
  Echo::PictureChanges();
  WaypostScript& script = *tmObject;
  // Once the screen of the tutorial has left the stack, only the borrowed items are returned.
  if (script.CheckRootObject())
    script.TearDownFrame();
  else
    script.ReturnBorrowedItems();
  script.ConfigureWidgets();
  // Saving has to come before frame::id is reset and before ClearTutorials: UpdatePlayerPrefs
  // walks myTutorials and would find it empty.
  SaveProgress(*script.tutorial_data, true, frame::id);
  script.StopAllRoutines();
  frame::id = id = 0;
  script.UpdateData();
  progress = 0;
  script.skipEffects = false;
  if (tmEvents) tmEvents->hitTutorialEnd();
  WaypostScript::WPDebugLog("Tutorial has been stopped");
  script.ClearTutorials();
  Canvas::UpdateAll();
}

void tutorial::SkipAppearanceEffects() {
  if (tmObject) tmObject->skipEffects = true;
}

void frame::Next() {
  if (!MayGo("go to the next frame")) return;
  Trace(" ---> DebugLoadTime, name=Waypost.frame, Next() #1, Count={0}, frame.id={1}", FrameCount(), id);
  // With five frames, id 3 moves on to 4, while id 4 falls through and ends the tutorial.
  if (id + 1 < FrameCount()) return ChangeFrame(id + 1, Lift::Items);
  // Read before Stop, which sets the ids to 0 and thereby points tutorial_data at the first
  // tutorial of the list.
  const std::int32_t finished = tutorial::tmObject->tutorial_data->tutorialIndex;
  WaypostScript::WPDebugLog("Reached the last frame. Stopping tutorial...");
  tutorial::Stop(true);
  if (tutorial::tmEvents) tutorial::tmEvents->hitTutorialSuccess(finished, false);
}

void frame::Prev() {
  if (!MayGo("go to the previous frame")) return;
  Trace(" ---> DebugLoadTime, name=Waypost.frame, Prev(), frame.id={0}", id);
  if (id < 1) return WaypostScript::WPDebugLog("Ignoring the command to prevent the 'out of range' error...");
  ChangeFrame(id - 1, Lift::Items);
}

void frame::Goto(std::int32_t targetFrameId) {
  if (!MayGo("jump to a specific frame")) return;
  Trace(" ---> DebugLoadTime, name=Waypost.frame, Goto(), targetFrameId={0}", targetFrameId);
  // An id outside the list is ignored without a line in the log.
  if (targetFrameId >= 0 && targetFrameId < FrameCount()) ChangeFrame(targetFrameId, Lift::Nothing);
}

void data::AssignData() {
  if (!tutorial::tmObject || tutorial::tmObject->myTutorials.empty()) return;
  // The keys carry the place in the list, so a tutorial that moves to another place picks up the
  // progress stored there.
  for (std::int32_t i = 0; const Ptr<tutorialClass>& record : tutorial::tmObject->myTutorials) {
    if (track_TutorialsCompleted) record->isComplete = Prefs::GetInt(Format(completeKey, i)) == 1;
    if (track_TutorialsInProgress) record->inProgress = Prefs::GetInt(Format(inProgressKey, i)) == 1;
    if (track_lastFrameId) record->lastFrameId = Prefs::GetInt(Format(lastFrameKey, i));
    ++i;
  }
  tutorialsCompleted = Prefs::GetInt(completedCountKey);
  tutorialsInProgress = Prefs::GetInt(inProgressCountKey);
}

void data::UpdatePlayerPrefs() {
  if (!saveProgress || !tutorial::tmObject) return;
  // Counted afresh on each call rather than raised by one, so repeated saves do not inflate the
  // totals. Two complete records out of three give 2.
  std::int32_t completed = 0, inProgress = 0;
  for (std::int32_t i = 0; const Ptr<tutorialClass>& record : tutorial::tmObject->myTutorials) {
    if (track_TutorialsCompleted) Prefs::SetInt(Format(completeKey, i), record->isComplete);
    if (track_TutorialsInProgress) Prefs::SetInt(Format(inProgressKey, i), record->inProgress);
    if (track_lastFrameId) Prefs::SetInt(Format(lastFrameKey, i), record->lastFrameId);
    completed += record->isComplete;
    inProgress += record->inProgress;
    ++i;
  }
  if (track_TutorialsCompleted) Prefs::SetInt(completedCountKey, tutorialsCompleted = completed);
  if (track_TutorialsInProgress) Prefs::SetInt(inProgressCountKey, tutorialsInProgress = inProgress);
}

void data::Reset() {
  tutorialsCompleted = tutorialsInProgress = 0;
  if (!tutorial::tmObject) return;
  for (std::int32_t i = 0; const Ptr<tutorialClass>& record : tutorial::tmObject->myTutorials) {
    record->isComplete = record->inProgress = false;
    record->lastFrameId = 0;
    for (const char* key : {completeKey, inProgressKey, lastFrameKey}) Prefs::Delete(Format(key, i));
    ++i;
  }
  AssignData();
  UpdatePlayerPrefs();
}
}  // namespace Lumenwick::Waypost
