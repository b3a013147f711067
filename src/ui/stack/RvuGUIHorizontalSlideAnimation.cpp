/*
 * Holds the cover fully dark for a moment, then fades it while an optional animator moves the
 * screen's parts. Play starts the routine DrawMotionFade, which takes over from the frame-wise
 * motion of the base class and decides when m_State becomes NO_ANIM. Reset and OnDisable stop that
 * routine before the cover is released, so it can't go on colouring a cover that its scene has
 * given up.
 */
#include "ui/stack/RvuGUIHorizontalSlideAnimation.h"

#include <algorithm>

#include "core/Upward.h"
#include "core/log/Log.h"
#include "core/log/Trace.h"
#include "data/general/DataMain_Config.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(RvuGUIHorizontalSlideAnimation);

namespace {
constexpr float shortestMove = 0.2f;
}

void RvuGUIHorizontalSlideAnimation::FindObjects() {
  // Asked here as well, because the base call sets the flag and the animator part below must also
  // run just once.
  if (isFindObjects) return;
  RvuGUICoverAnimation::FindObjects();
  fTime_moveAnimator = 0;
  if (moveAnimator) {
    // Stays off until DrawMotionFade switches it on under the cover.
    moveAnimator->SetEnabled(false);
    // Off in the early game, until that stage is cleared.
    const int stage = static_cast<int>(DataMain_Config::GetConfigValue("c_tutorial_ui_move_off"));
    // The minimum keeps the time above zero whenever the animator is used, which is what the
    // routine tests: a state of 0.1 s counts as 0.2 s.
    if (stage < 1 || Upward().IsStageCleared(stage, false))
      fTime_moveAnimator = std::max(moveAnimator->StateLength(), shortestMove);
  }
  Trace("RvuGUIHorizontalSlideAnimation::FindObjects(), name={0}, fTime_moveAnimator={1}", strSceneName,
        fTime_moveAnimator);
}

bool RvuGUIHorizontalSlideAnimation::IsFadeUsable() const {
  const RvSceneManager* stack = RvSceneManager::Instance();
  return stack && stack->DrawsMotionFade();
}

void RvuGUIHorizontalSlideAnimation::Play(AnimType animType) {
  // An earlier routine would otherwise colour the same cover alongside the new one.
  coDrawMotionFade.Stop();
  RvuGUICoverAnimation::Play(animType);
  // If the routine can't run, the motion ends at once, since nothing else would bring the screen
  // in here.
  if (IsFadeUsable() && object->ActiveInHierarchy())
    coDrawMotionFade = Start(DrawMotionFade(IsShow(animType)));
  else
    m_State = AnimType::NO_ANIM;
}

Routine RvuGUIHorizontalSlideAnimation::DrawMotionFade(bool isShowFade) {
  // Equal end points keep the rectangle at the origin even if OnFrame gets to place it.
  m_Start = m_End = {};
  m_RectTrans->SetAnchoredPosition({});
  if (strSceneName.empty()) {
    m_State = AnimType::NO_ANIM;
    co_return;
  }
  RvSceneManager* stack = RvSceneManager::Instance();
  // isAddScreen keeps OnEnable from adding the name again. isMotionFadeStart holds OnFrame back,
  // which would otherwise end the motion after the 0.01 s that Duration gives with a cover.
  isAddScreen = isMotionFadeStart = true;
  if (isShowFade) {
    stack->AddMotionFade(strSceneName);
    stack->ColorMotionFade(1);
  }
  co_await EndOfFrame();
  if (!isShowFade) {  // the cover goes when the scene is hidden
    m_State = AnimType::NO_ANIM;
    isMotionFadeStart = false;
    co_return;
  }

  const double start = Clock::RealTime();
  double moveStart = 0;
  bool isMoving = false;
  // The colour uses the t of the pass before: fully dark until 0.1 s have gone by, then for
  // example 0.4 at 0.3 s.
  for (float t = 0; t < fadeSeconds;) {
    if (isMoving) stack->ColorMotionFade(1 - t / fadeSeconds);
    t = SecondsSince(start);
    if (t >= coveredSeconds && !isMoving) {
      isMoving = true;
      // With an animator the state stays set until its time is over; without one the motion counts
      // as ended here, while the cover still fades.
      if (fTime_moveAnimator > 0) {
        if (moveAnimator) moveAnimator->SetEnabled(true);
        moveStart = Clock::RealTime();
      } else {
        m_State = AnimType::NO_ANIM;  // the screen stack goes on from here
      }
    }
    co_await EndOfFrame();
  }
  // The last colour came from a t below fadeSeconds, so a faint rest may be left. A move of 0.8 s
  // that began at 0.1 s then needs about 0.4 s more.
  stack->ColorMotionFade(0);
  while (moveStart > 0 && SecondsSince(moveStart) < fTime_moveAnimator) co_await EndOfFrame();
  m_State = AnimType::NO_ANIM;
  stack->RemoveMotionFade(strSceneName);
  isMotionFadeStart = false;
}

void RvuGUIHorizontalSlideAnimation::ReleaseFade() {
  RvuGUICoverAnimation::ReleaseFade();
  // Off again, so that the next show can start it under the cover.
  if (IsFadeUsable() && fTime_moveAnimator > 0 && moveAnimator) moveAnimator->SetEnabled(false);
}

void RvuGUIHorizontalSlideAnimation::Reset(AnimType animType) {
  coDrawMotionFade.Stop();
  RvuGUICoverAnimation::Reset(animType);
  // It is a few frames until it is hidden, and what comes may be there already, without a cover. The stack puts the
  // size right again.
  if (animType == AnimType::HIDE || animType == AnimType::HIDE_BACK) object->SetLocalScale(0);
}

void RvuGUIHorizontalSlideAnimation::OnEnable() {
  // Needed before the comparison below, which reads the scene name it finds.
  FindObjects();
  // These two are never dark when they appear.
  if (strSceneName == "KxGameScreen02" || strSceneName == "KxGamePlay02") isAddScreen = true;
  // Comes after the flag is set, because the base checks isAddScreen before it takes the cover.
  RvuGUICoverAnimation::OnEnable();
}

void RvuGUIHorizontalSlideAnimation::OnDisable() {
  coDrawMotionFade.Stop();
  RvuGUICoverAnimation::OnDisable();
}

void RvuGUIHorizontalSlideAnimation::Describe(Fields& f) {
  RvuGUIBaseAnimation::Describe(f);
  OPTIONAL_FIELDS(f, moveAnimator);
}
