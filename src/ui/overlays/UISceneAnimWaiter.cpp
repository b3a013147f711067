/*
 * Keeps a blocking screen up while listSceneWait has entries. ShowSceneAnimWaiter adds or removes
 * a hold by name, and ShowHolds then brings the screen and its animation in line with the list.
 * OnFrame drops all holds when too much real time passes after the latest request to show, so a
 * hold that is never released can't block for good.
 */
#include "ui/overlays/UISceneAnimWaiter.h"

#include <algorithm>

#include "core/log/Log.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(UISceneAnimWaiter);

void UISceneAnimWaiter::OnCreate() {
  if (Claim()) UtilFunction::SetUI_ActiveSelf(_screenWaiter, false);
}

bool UISceneAnimWaiter::IsShowingWaiter() const { return UtilFunction::GetUI_ActiveSelf(_screenWaiter.Get()); }

void UISceneAnimWaiter::ShowSceneAnimWaiter(bool showWater, const std::string& snName, bool isActive,
                                            Object* currentObj) {
  const auto hold = std::ranges::find(listSceneWait, snName, &AnimShowData::snName);
  const bool isHeld = hold != listSceneWait.end();
  // Also restarts the limit for a name that is already held, although no second entry is added.
  if (showWater) _lastTime = 0;
  // A name is in the list at most once, so two shows of the same name are undone by one hide. A
  // repeated show, or a hide of a name that isn't held, leaves the list as it is.
  if (showWater && !isHeld)
    listSceneWait.push_back({snName, isActive, currentObj});
  else if (!showWater && isHeld)
    listSceneWait.erase(hold);
  else if (UtilFunction::IsDebugTime)
    UtilFunction::LogWarning(Format("*** Warning, name={0}::ShowSceneAnimEnded() #1, sceneName={1}, showWater={2}",
                                    UtilFunction::LogComponentName(this), snName, showWater));
  ShowHolds();
}

void UISceneAnimWaiter::ClearWaiter() {
  listSceneWait.clear();
  ShowHolds();
}

void UISceneAnimWaiter::ShowHolds() {
  const bool isHeld = !listSceneWait.empty();
  // Acts only when the list turns from empty to held or back; otherwise a second hold would rewind
  // the running animation.
  if (isHeld == IsShowingWaiter()) return;
  UtilFunction::SetUI_ActiveSelf(_screenWaiter, isHeld);
  UtilFunction::SetUI_Text(_text, {});
  UtilFunction::SetUI_ActiveSelf(_text, false);
  if (!_aniImage) return;
  if (isHeld) {
    UtilFunction::SetUI_ActiveSelf(_aniImage, true);
    _aniImage->Rewind();
    _aniImage->Play();
  } else {
    _aniImage->Stop();
    UtilFunction::SetUI_ActiveSelf(_aniImage, false);
  }
}

void UISceneAnimWaiter::OnFrame() {
  if (listSceneWait.empty()) return;
  _lastTime += Clock::RealDeltaTime();
  if (_lastTime <= max_delayTime) return;
  // Counts down in step with pop_back, so n1 is the last entry each time: three holds are logged
  // as 2, 1 and 0.
  for (std::size_t n1 = listSceneWait.size(); n1-- > 0;) {
    if (UtilFunction::IsDebugLog)
      UtilFunction::LogError(Format("*** Error, name={0} -> TimeOver #0, Count={1}, n1={2}, snName={3}",
                                    UtilFunction::LogComponentName(this), listSceneWait.size(), n1,
                                    listSceneWait[n1].snName));
    listSceneWait.pop_back();
  }
  // The next hold starts with a full limit.
  _lastTime = 0;
  ShowHolds();
}

void UISceneAnimWaiter::Describe(Fields& f) {
  FIELDS(f, _screenWaiter, _aniImage);
  OPTIONAL_FIELDS(f, _text);
}
