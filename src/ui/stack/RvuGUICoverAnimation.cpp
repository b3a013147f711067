/*
 * Ties a motion to the stack's shared cover, which is taken and released under the scene's name.
 * Reset notes the coming motion, OnEnable takes the cover if one is due, and OnDisable or
 * OnDestroy gives it back. The subclass decides through IsFadeUsable whether there is a cover and
 * adds the drawing in Play.
 */
#include "ui/stack/RvuGUICoverAnimation.h"

#include "core/log/Trace.h"
#include "engine/base/Clock.h"
#include "engine/objects/Object.h"

void RvuGUICoverAnimation::FindObjects() {
  if (isFindObjects) return;
  isFindObjects = true;
  // A name that is set already is kept; without a controller above, it stays empty.
  if (strSceneName.empty())
    if (const RvController* controller = object->FindUp<RvController>()) strSceneName = controller->object->Name();
}

float RvuGUICoverAnimation::SecondsSince(double realTime) { return static_cast<float>(Clock::RealTime() - realTime); }

void RvuGUICoverAnimation::Play(AnimType animType) {
  // Indexed by the numeric value of AnimType, so the order here must follow the enum.
  constexpr const char* starts[] = {"", "PlayShow", "PlayShowBack", "PlayHide", "PlayHideBack"};
  FindObjects();
  Trace("{0}::{1}(), name={2}", ClassName(), starts[static_cast<int>(animType)], strSceneName);
  Begin(animType, Duration());
}

void RvuGUICoverAnimation::Reset(AnimType animType) {
  RvuGUIBaseAnimation::Reset(animType);
  FindObjects();
  // OnEnable reads this later: after NO_ANIM it requests no cover.
  m_StateReset = animType;
  Trace("{0}::Reset(), name={1}, AnimType={2}", ClassName(), strSceneName, NameOf(animType));
  if (animType != AnimType::NO_ANIM) return;
  ReleaseFade();
  isAddScreen = false;
}

void RvuGUICoverAnimation::ReleaseFade() {
  if (IsFadeUsable()) RvSceneManager::Instance()->RemoveMotionFade(strSceneName);
}

void RvuGUICoverAnimation::OnCreate() {
  RvuGUIBaseAnimation::OnCreate();
  FindObjects();
}

void RvuGUICoverAnimation::OnEnable() {
  FindObjects();
  // isAddScreen is already set when a routine took the cover before this call, so the name isn't
  // added twice.
  if (IsFadeUsable() && !isAddScreen && m_StateReset != AnimType::NO_ANIM)
    RvSceneManager::Instance()->AddMotionFade(strSceneName);
  isAddScreen = true;
}

void RvuGUICoverAnimation::OnDisable() {
  ReleaseFade();
  isAddScreen = false;
}

void RvuGUICoverAnimation::OnDestroy() {
  ReleaseFade();
  // Lets FindObjects, including a subclass's share of it, run again if the object is used once
  // more.
  isFindObjects = false;
}
