/*
 * Moves a screen in and out by sampling clips by hand. Play notes the clip and the real time of
 * its start, and OnFrame samples the clip at the time passed since, until its end. As real time
 * counts, a time scale of 0 does not hold a transition up.
 */
#include "ui/stack/RvAnimation.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Clip.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(RvAnimation);

namespace {
// A missing clip lasts 0 seconds, so nobody waits for it, and one lost while playing ends at the
// next frame.
float LengthOf(const Clip* clip) { return clip ? clip->length : 0; }
}  // namespace

ClipPlayer* RvAnimation::Prepare(Clip* clip) {
  if (!clip) return nullptr;
  ClipPlayer* player = object->Get<ClipPlayer>();
  if (!player) {
    player = object->Add<ClipPlayer>();
    // The player would otherwise start its default clip by itself, against the sampling.
    player->SetPlaysAutomatically(false);
  }
  if (!player->HasClip(clip->Name())) player->AddClip(clip, clip->Name());
  player->SetDefaultClip(clip);
  return player;
}

void RvAnimation::Reset(AnimType animType) {
  Clip* clip = animType == AnimType::SHOW        ? m_ShowClip
               : animType == AnimType::SHOW_BACK ? m_ShowBackClip
               : animType == AnimType::HIDE      ? m_HideClip
               : animType == AnimType::HIDE_BACK ? m_HideBackClip
                                                 : nullptr;
  // Puts the screen into the clip's first pose without playing it; without a clip the pose stays
  // as it is.
  if (ClipPlayer* player = Prepare(clip)) player->Sample(clip->Name(), 0);
}

void RvAnimation::Play(Clip* clip) {
  ClipPlayer* player = Prepare(clip);
  // Without a clip nothing changes, not even one that is still playing.
  if (!player) return;
  player->Stop();
  m_CurrState = clip;
  m_TimeAtStart = Clock::RealTime();
  m_IsPlaying = true;
}

void RvAnimation::OnFirstFrame() {
  // With a scene manager present, the showing is left to it.
  if (!RvSceneManager::Instance()) PlayShow();
}

void RvAnimation::OnFrame() {
  if (!m_IsPlaying) return;
  const float length = LengthOf(m_CurrState);
  // Capped so that the last sample hits the end pose: a clip of 0.5 s looked at after 0.52 s is
  // sampled at 0.5 and then stops.
  const float time = std::min(static_cast<float>(Clock::RealTime() - m_TimeAtStart), length);
  if (ClipPlayer* player = Prepare(m_CurrState)) player->Sample(m_CurrState->Name(), time);
  if (time >= length) m_IsPlaying = false;
}

float RvAnimation::TimeShow() { return LengthOf(m_ShowClip); }
float RvAnimation::TimeHide() { return LengthOf(m_HideClip); }
float RvAnimation::TimeShowBack() { return LengthOf(m_ShowBackClip); }
float RvAnimation::TimeHideBack() { return LengthOf(m_HideBackClip); }

void RvAnimation::Describe(Fields& f) { FIELDS(f, m_ShowClip, m_HideClip, m_ShowBackClip, m_HideBackClip); }
