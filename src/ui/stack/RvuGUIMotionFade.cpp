/*
 * Shows and hides a screen under the stack's cover, or slides it sideways when there is none. Play
 * sets the end points of the slide in both cases and starts DrawMotionFade if the cover can be
 * used; otherwise the base class's OnFrame does the moving.
 */
#include "ui/stack/RvuGUIMotionFade.h"

#include "engine/base/Clock.h"
#include "engine/device/Device.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(RvuGUIMotionFade);

bool RvuGUIMotionFade::IsFadeUsable() const {
  const RvSceneManager* stack = RvSceneManager::Instance();
  return stack && stack->HasMotionFade();
}

void RvuGUIMotionFade::Play(AnimType animType) {
  RvuGUICoverAnimation::Play(animType);
  // Whole-number arithmetic: a width of 1138 gives 1517. SHOW comes from +1517 and HIDE returns
  // there; the two BACK motions use -1517.
  const Vec2 side{static_cast<float>(4 * Device::ScreenWidth() / 3), 0};
  const Vec2 outside = animType == AnimType::SHOW || animType == AnimType::HIDE ? side : side * -1.0f;
  m_Start = IsShow(animType) ? outside : Vec2{};
  m_End = IsShow(animType) ? Vec2{} : outside;
  if (IsFadeUsable()) Start(DrawMotionFade(IsShow(animType)));
}

Routine RvuGUIMotionFade::DrawMotionFade(bool isShowFade) {
  // isMotionFadeStart is not set yet, so OnFrame still finishes the short motion by itself.
  if (strSceneName.empty()) co_return;
  RvSceneManager* stack = RvSceneManager::Instance();
  stack->AddMotionFade(strSceneName);
  isAddScreen = isMotionFadeStart = true;
  stack->ColorMotionFade(1);
  // A show keeps the cover dark for 0.1 s before the stack goes on; a hide waits just for the end
  // of the frame.
  if (isShowFade) {
    const double end = Clock::RealTime() + coveredSeconds;
    co_await Until([end] { return Clock::RealTime() >= end; });
  } else {
    co_await EndOfFrame();
  }
  m_State = AnimType::NO_ANIM;  // the screen stack goes on from here

  const double start = Clock::RealTime();
  // Skipped when hiding, so the cover's entry goes right away. When showing, the cover stays dark
  // for another 0.1 s, and at 0.3 s it is at 0.6.
  for (float t = 0; isShowFade && t < fadeSeconds;) {
    t = SecondsSince(start);
    if (t > coveredSeconds) stack->ColorMotionFade(1 - (t - coveredSeconds) / fadeSeconds);
    co_await EndOfFrame();
  }
  stack->RemoveMotionFade(strSceneName);
  isMotionFadeStart = false;
}
