/*
 * Holds the tutorials and the widgets of the overlay and does the work on them that the static
 * controls ask for. UpdateData picks the current tutorial and frame by their ids, ConfigureWidgets
 * shows that frame, and TearDownFrame undoes it before the next one. A touch on the target, a
 * touch anywhere or the timer leads back to frame::Next. At a stop ClearTutorials empties the list
 * and lets go of the widgets.
 */
#include "tutorial/overlay/WaypostScript.h"

#include "core/log/Trace.h"
#include "engine/device/Input.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/LayoutGroup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Toggle.h"
#include "tutorial/overlay/Waypost.h"
#include "ui/UiSetters.h"
#include "ui/stack/RvSceneManager.h"

REGISTER_COMPONENT(WaypostScript);

using Lumenwick::Waypost::tutorial, Lumenwick::Waypost::frame, Lumenwick::Waypost::data;

namespace {
template <class T>
bool IsPlaceIn(const std::vector<T>& list, std::int32_t index) {
  return index >= 0 && index < std::ssize(list);
}

template <class T, class... Members>
void CopyMembers(const T& from, T& to, Members... members) {
  ((to.*members = from.*members), ...);
}

// Gives a new frame the look of the one before it. Its target, exceptions and timer are not copied
// and keep their defaults.
void CopyLooks(const WaypostScript::frameClass& from, WaypostScript::frameClass& to) {
  using F = WaypostScript::frameClass;
  CopyMembers(from, to, &F::useBackground, &F::background_fade_speed, &F::doHighlight, &F::detectUIButtonType,
              &F::detectUIButtonClicks, &F::detectUIToggleClicks, &F::detectUIScrollRect, &F::detectUIScrollLayout,
              &F::useArrow, &F::arrow_useFloatingEffect, &F::arrow_UIFX, &F::arrow_pointDirection, &F::arrowOffset_x,
              &F::arrowOffset_y, &F::arrowFloating_Range, &F::arrowFloating_Speed, &F::arrow_useFadeIn,
              &F::arrow_fade_speed, &F::target_outline, &F::outlineColor, &F::outlineThickness, &F::icon_fly_speed,
              &F::icon_fade_speed, &F::useText, &F::text_fly_speed, &F::text_fade_speed, &F::text_typing_speed,
              &F::text_letter_amount, &F::text_Description, &F::text_Image, &F::text_NameID, &F::text_IsArrow,
              &F::text_pointDirection, &F::useAudio, &F::audioClip);
}
}  // namespace

void WaypostScript::TutorialItemPrefabs::Describe(Fields& f) {
  OPTIONAL_FIELDS(f, prefab_canvasTutorial, prefab_darkBackgroundUI, prefab_emptyBackgroundUI, prefab_arrowUI,
                  prefab_iconUI, prefab_storyUI, prefab_posRect);
}

void WaypostScript::Describe(Fields& f) {
  FIELDS(f, enable_logs, save_progress, icon_ui_has_parent, text_ui_has_parent);
  OPTIONAL_FIELDS(f, audioSource, icon_ui_parent, text_ui_parent);
}

void WaypostScript::OnCreate() {
  tutorial::Init();
  if (data::saveProgress) data::AssignData();
}

void WaypostScript::OnDestroy() {
  // A second instance that goes away must not end the tutorial of the one in tmObject.
  if (tutorial::tmObject && tutorial::tmObject != this) return;
  tutorial::isPlaying = false;
  tutorial::id = frame::id = 0;
  tutorial::progress = 0;
}

void WaypostScript::OnFrame() {
  // Both settings are copied before the test for a running tutorial, so that Start already finds
  // them.
  data::enableLogs = enable_logs;
  data::saveProgress = save_progress;
  if (!tutorial::isPlaying) return;
  const frameClass& shown = *frame_data;
  // With skipEffects already set, further touches are passed over; ChangeFrame clears it for the
  // next frame.
  if (shown.allowEffectSkip && Input::PointerDown() && !skipEffects) {
    WPDebugLog("Skipping all appearance effects...");
    tutorial::SkipAppearanceEffects();
  }
  if (shown.doHighlight && shown.useArrow && shown.arrow_useFloatingEffect)
    tmA.AnimateFloatingArrow(arrowUI, shown.Target(), shown.arrowFloating_Range, shown.arrowFloating_Speed,
                             shown.arrow_pointDirection);
}

void WaypostScript::WPDebugLog(const std::string& messageText) {
  if (data::enableLogs) UtilFunction::Log("Waypost: " + messageText);
}

// --- Writing tutorials

void WaypostScript::CreateTutorial() {
  myTutorials.push_back(Make<tutorialClass>());
  // The size is read after the push, so the first one is "Tutorial 1" although its id is 0.
  myTutorials.back()->tutorialName = Format("Tutorial {0}", myTutorials.size());
}

void WaypostScript::DeleteTutorial(std::int32_t tutorialId) {
  // Later tutorials move down one place, and their ids and preference keys go with the place.
  if (IsPlaceIn(myTutorials, tutorialId)) myTutorials.erase(myTutorials.begin() + tutorialId);
}

void WaypostScript::AddFrame(std::int32_t tutorialId) {
  if (!IsPlaceIn(myTutorials, tutorialId)) return;
  std::vector<Ptr<frameClass>>& frames = myTutorials[tutorialId]->myFrames;
  const auto added = Make<frameClass>();
  // Here the new frame is not in the list yet, hence the 1 that is added.
  added->frameName = Format("Frame {0}", frames.size() + 1);
  if (!frames.empty()) CopyLooks(*frames.back(), *added);
  frames.push_back(added);
}

void WaypostScript::RemoveFrame(std::int32_t tutorialId, std::int32_t frameId) {
  if (!IsPlaceIn(myTutorials, tutorialId)) return;
  std::vector<Ptr<frameClass>>& frames = myTutorials[tutorialId]->myFrames;
  if (IsPlaceIn(frames, frameId)) frames.erase(frames.begin() + frameId);
}

// --- From frame to frame

void WaypostScript::UpdateData() {
  // An id that fits no entry leaves the former data in place instead of clearing it.
  if (!IsPlaceIn(myTutorials, tutorial::id)) return;
  tutorial_data = myTutorials[tutorial::id];
  if (IsPlaceIn(tutorial_data->myFrames, frame::id)) frame_data = tutorial_data->myFrames[frame::id];
}

void WaypostScript::UpdateTutorialProgress() {
  // The first of four frames gives 0.25 and the last one 1; without the casts the division would
  // be between integers.
  tutorial::progress = static_cast<float>(frame::id + 1) / static_cast<float>(tutorial_data->myFrames.size());
}

void WaypostScript::ConfigureWidgets() {
  ConfigureBackground();
  ConfigureTarget();
  ConfigureIcon();
  OutlineTarget();
  PointArrowAtTarget();
  ConfigureText();
  ConfigureAudio();
}

void WaypostScript::TearDownFrame() {
  RemovePointingArrow();
  RemoveOutlines();
  ResetItemsOrder();
  RemoveWPListener();
}

// --- What ends a frame

void WaypostScript::GoStoryNext() { frame::Next(); }
void WaypostScript::nextTutorialAction() { frame::Next(); }

void WaypostScript::nextTutorialEvent(bool isOn) {
  // Switching the toggle off also raises onChanged and must not move on.
  if (isOn) frame::Next();
}

void WaypostScript::ConfigureTarget() {
  // Stop configures the widgets once more after isPlaying has fallen; no listener may be added
  // then.
  if (!tutorial::isPlaying) return;
  // Without a highlight the target's controls are passed over, and a touch anywhere ends the
  // frame.
  Button* const button = frame_data->doHighlight ? frame_data->detectUIButtonClicks.Get() : nullptr;
  Toggle* const toggle = frame_data->doHighlight ? frame_data->detectUIToggleClicks.Get() : nullptr;
  if (button) button->onClick.Add(this, &WaypostScript::nextTutorialAction);
  if (toggle) toggle->onChanged.Add(this, &WaypostScript::nextTutorialEvent);
  if (!emptyBackgroundUI) return;
  // With a control to touch, the layer that takes touches anywhere is switched off, so a touch
  // elsewhere does not end the frame.
  if (button || toggle) return emptyBackgroundUI->SetActive(false);
  Button* const anywhere = emptyBackgroundUI->Get<Button>();
  if (!anywhere) return;
  emptyBackgroundUI->SetActive(true);
  anywhere->SetEnabled(true);
  // This layer serves frame after frame and RemoveWPListener does not touch it. A listener left
  // from the last frame would make one tap go two frames ahead.
  anywhere->onClick.RemoveAll();
  anywhere->onClick.Add(this, &WaypostScript::GoStoryNext);
}

// Takes off only the overlay's own listeners, so the game's listeners on the same control stay.
// The scroll view and its layout, off during the frame, work again afterwards.
void WaypostScript::RemoveWPListener() {
  const frameClass& shown = *frame_data;
  if (!shown.doHighlight) return;
  if (shown.detectUIButtonClicks) shown.detectUIButtonClicks->onClick.RemoveOf(this);
  if (shown.detectUIToggleClicks) shown.detectUIToggleClicks->onChanged.RemoveOf(this);
  if (shown.detectUIScrollRect) shown.detectUIScrollRect->SetEnabled(true);
  if (shown.detectUIScrollLayout) shown.detectUIScrollLayout->SetEnabled(true);
}

void WaypostScript::ConfigureTimer() {
  if (!tutorial::isPlaying || !frame_data->useTimer) return;
  Trace(" ---> DebugLoadTime, name={0}, ConfigureTimer()", object->Name());
  // The wait runs beside the frame and does not hold up the caller; tutorial::Stop ends it through
  // StopAllRoutines.
  Start(timer_start());
}

Routine WaypostScript::timer_start() {
  const std::int32_t begunAt = frame::id;
  co_await Seconds(frame_data->timerAmount);
  // A touch may have ended the frame during the wait: a timer begun at frame 2 does nothing when
  // it wakes at frame 3, which would otherwise be cut short.
  if (frame::id == begunAt) frame::Next();
}

// --- After a stop

bool WaypostScript::CheckRootObject() const {
  const RvSceneManager* const stack = RvSceneManager::Instance();
  // Without a name or a stack there is nothing to check against, and the screen counts as present.
  return sceneRootName.empty() || !stack || stack->GetController(sceneRootName);
}

// Comes last in a stop, because saving progress and UpdateData still need the list. The exchange
// empties myTutorials before the loop walks the old entries.
void WaypostScript::ClearTutorials() {
  Trace(" ---> DebugLoadTime, name={0}, ClearTutorials() #1", object->Name());
  // The widget is taken by reference, since the member itself has to become null. It is hidden
  // first, while it can still be reached.
  const auto forget = [](auto& widget) {
    UtilFunction::SetUI_ActiveSelf(widget.Get(), false);
    widget = nullptr;
  };
  // Frames that were never reached have stopped their scroll views as well.
  for (const Ptr<tutorialClass>& record : std::exchange(myTutorials, {})) {
    // Switching on again what RemoveWPListener has already restored changes nothing, so frames
    // that were shown need no exception.
    for (const Ptr<frameClass>& step : record->myFrames) {
      if (step->detectUIScrollRect) step->detectUIScrollRect->SetEnabled(true);
      if (step->detectUIScrollLayout) step->detectUIScrollLayout->SetEnabled(true);
    }
  }
  forget(arrowUI);
  forget(storyTextUI);
  forget(iconUI);
  forget(darkBackgroundUI);
  forget(emptyBackgroundUI);
  forget(uiCanvasTutorial);
  Trace(" ---> DebugLoadTime, name={0}, ClearTutorials() #9", object->Name());
}
