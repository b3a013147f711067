/*
 * Blocks the screen while an answer is awaited and shows a spinner only if that takes a while.
 * ShowWaiter switches between two routines, DrawLoading and WaitDisable, and stops both before it
 * starts one, so they never work against each other. OnFrame logs an error and hides the waiter
 * when it has shown for longer than max_delayTime.
 */
#include "ui/overlays/UIWaiter.h"

#include "core/log/Log.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(UIWaiter);

namespace {
constexpr float secondsUnseen = 0.5f, secondsToHide = 0.1f, backgroundAlpha = 0.6f;
}

void UIWaiter::OnCreate() {
  if (Claim()) UtilFunction::SetUI_ActiveSelf(_screen, false);
}

bool UIWaiter::IsShowingWaiter() const { return UtilFunction::GetUI_ActiveSelf(_screen.Get()); }

bool UIWaiter::IsHit(Vec2 screenPoint) const {
  // While the search below runs, this overlay reports no hit, so the search can look past it and
  // doesn't start another one from here.
  if (isLookingBelow_) return false;
  isLookingBelow_ = true;
  const Object* const below = Pointers::ClickableAt(screenPoint);
  isLookingBelow_ = false;
  // Touches stop here unless the object underneath carries the tag EndsSeries; that one stays
  // within reach.
  return !below || below->Tag() != "EndsSeries";
}

void UIWaiter::ShowWaiter(bool showOrNot, const std::string& snDesc, const std::string& showText) {
  const bool isHiding = coWaitDisable.Running();
  // A waiter that is being hidden counts as hidden: a new show cancels the hiding, and a second
  // hide doesn't start its delay again.
  if (showOrNot == (IsShowingWaiter() && !isHiding)) return;
  coDrawLoading.Stop();
  coWaitDisable.Stop();
  if (!showOrNot) {
    coWaitDisable = Start(WaitDisable());
    return;
  }
  UtilFunction::SetUI_ActiveSelf(_screen, true);
  _lastTime = 0;
  _sceneDesc = snDesc;
  UtilFunction::SetUI_Text(_text, showText);
  UtilFunction::SetUI_ActiveSelf(_text, !showText.empty());
  coDrawLoading = Start(DrawLoading());
}

Routine UIWaiter::DrawLoading() {
  // The screen is already active and only its images are transparent, so it is up from the start,
  // while an answer within half a second passes without a flicker.
  SetAlpha(0, 0);
  co_await Seconds(secondsUnseen);
  if (_ani) {
    _ani->Rewind();
    _ani->Play();
  }
  SetAlpha(1, backgroundAlpha);
}

Routine UIWaiter::WaitDisable() {
  if (_ani) _ani->Stop();
  // The images vanish at once, but the screen stays active for another 0.1 seconds, and
  // IsShowingWaiter stays true until then.
  SetAlpha(0, 0);
  // In real time: an answer that comes while a battle pauses gives the screen back.
  const double end = Clock::RealTime() + secondsToHide;
  co_await Until([end] { return Clock::RealTime() >= end; });
  UtilFunction::SetUI_ActiveSelf(_screen, false);
}

void UIWaiter::SetAlpha(float spinner, float background) {
  if (_AniImage) _AniImage->SetAlpha(spinner);
  if (_BGImage) _BGImage->SetAlpha(background);
}

void UIWaiter::OnFrame() {
  if (!IsShowingWaiter()) return;
  _lastTime += Clock::DeltaTime();
  if (_lastTime <= max_delayTime) return;
  UtilFunction::LogError(Format("*** Error, name={0} -> TimeOver #0, SceneDesc={1}, lastTime={2}",
                                UtilFunction::LogComponentName(this), _sceneDesc, _lastTime));
  ShowWaiter(false, _sceneDesc);
  // The screen is still active during the hide delay, so without the reset the error would be
  // logged again in each of those frames.
  _lastTime = 0;
}

void UIWaiter::Describe(Fields& f) {
  FIELDS(f, _screen, _ani);
  OPTIONAL_FIELDS(f, _text);
  FIELDS(f, _AniImage, _BGImage);
}
