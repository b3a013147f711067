/*
 * Plays a screen's show and hide transitions under a cover that RvSceneManager holds. Play sets
 * the ends of the slide and, if the cover is usable, starts DrawMotionFade, which takes the cover
 * under the screen's name, waits, fades it when showing and gives it back. OnEnable can take the
 * cover before that, and isAddScreen keeps it from doing so twice.
 */
#include "core/RvuGUIMotionFade.h"

#include "core/Log.h"
#include "core/Trace.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Format.h"
#include "engine/Object.h"

REGISTER_COMPONENT(RvuGUIMotionFade);

namespace {
constexpr float coveredSeconds = 0.1f, fadeSeconds = 0.5f;
}  // namespace

void RvuGUIMotionFade::FindObjects() {
  if (isFindObjects) return;
  // Set before the search, so a search without a result is not repeated until OnDestroy clears the
  // flag. DrawMotionFade does nothing while the name is empty.
  isFindObjects = true;
  if (strSceneName.empty())
    if (const RvController* controller = object->FindUp<RvController>()) strSceneName = controller->object->Name();
}

bool RvuGUIMotionFade::IsFadeUsable() {
  const RvSceneManager* stack = RvSceneManager::Instance();
  return stack && stack->HasMotionFade();
}

void RvuGUIMotionFade::Play(AnimType animType) {
  FindObjects();
  Trace("RvuGUIMotionFade::Play(), name={0}, AnimType={1}", strSceneName, NameOf(animType));
  Begin(animType, Duration());
  const Vec2 side{static_cast<float>(4 * Device::ScreenWidth() / 3), 0};
  const bool isShow = animType == AnimType::SHOW || animType == AnimType::SHOW_BACK;
  // SHOW and HIDE use the positive side, the BACK kinds the negative one. At a width of 1080 the
  // offset is 1440: SHOW runs from 1440 to 0, HIDE_BACK from 0 to -1440.
  const Vec2 outside = animType == AnimType::SHOW || animType == AnimType::HIDE ? side : side * -1.0f;
  m_Start = isShow ? outside : Vec2{};
  m_End = isShow ? Vec2{} : outside;
  if (IsFadeUsable()) Start(DrawMotionFade(isShow));
}

Routine RvuGUIMotionFade::DrawMotionFade(bool isShowFade) {
  FindObjects();
  if (strSceneName.empty()) co_return;
  RvSceneManager* stack = RvSceneManager::Instance();
  stack->AddMotionFade(strSceneName);
  isAddScreen = isMotionFadeStart = true;
  stack->ColorMotionFade(1);
  if (isShowFade) {
    const double end = Clock::RealTime() + coveredSeconds;
    co_await Until([end] { return Clock::RealTime() >= end; });
  } else {
    co_await EndOfFrame();
  }
  m_State = AnimType::NO_ANIM;  // the screen stack goes on from here

  const double start = Clock::RealTime();
  for (float t = 0; isShowFade && t < fadeSeconds;) {
    t = static_cast<float>(Clock::RealTime() - start);
    // The cover stays full for the first 0.1 seconds; at t = 0.35 it is 1 - 0.25 / 0.5 = 0.5.
    // Hiding skips this loop.
    if (t > coveredSeconds) stack->ColorMotionFade(1 - (t - coveredSeconds) / fadeSeconds);
    co_await EndOfFrame();
  }
  stack->RemoveMotionFade(strSceneName);
  isMotionFadeStart = false;
}

void RvuGUIMotionFade::ReleaseFade() {
  // The test also covers a missing scene manager, which would make Instance() null here.
  if (IsFadeUsable()) RvSceneManager::Instance()->RemoveMotionFade(strSceneName);
}

void RvuGUIMotionFade::Reset(AnimType animType) {
  RvuGUIBaseAnimation::Reset(animType);
  FindObjects();
  m_StateReset = animType;
  Trace("RvuGUIMotionFade::Reset(), name={0}, AnimType={1}", strSceneName, NameOf(animType));
  if (animType != AnimType::NO_ANIM) return;
  ReleaseFade();
  isAddScreen = false;
}

void RvuGUIMotionFade::OnCreate() {
  RvuGUIBaseAnimation::OnCreate();
  FindObjects();
}

void RvuGUIMotionFade::OnEnable() {
  FindObjects();
  // m_StateReset starts as SHOW, so the first enabling takes the cover even before Play; after a
  // Reset to NO_ANIM it does not.
  if (!IsFadeUsable() || isAddScreen || m_StateReset == AnimType::NO_ANIM) return;
  RvSceneManager::Instance()->AddMotionFade(strSceneName);
  isAddScreen = true;
}

void RvuGUIMotionFade::OnDisable() {
  ReleaseFade();
  isAddScreen = false;
}

void RvuGUIMotionFade::OnDestroy() {
  ReleaseFade();
  isFindObjects = false;
}
