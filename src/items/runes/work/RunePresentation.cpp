/*
 * Plays the animation and sound for the outcome of a rune attempt as an awaitable routine, and
 * restarts the fade of a page's cover.
 */
#include "items/runes/work/RunePresentation.h"

#include <algorithm>

#include "engine/device/Sound.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"

Routine PresentRunePower(Ref<Animator> animator, bool isSuccess, std::string sound) {
  constexpr int mostFramesToBegin = 30;
  constexpr float shortest = 2, longest = 5;
  const char* const trigger = isSuccess ? "TriggerSuccess" : "TriggerFail";
  animator->ResetToDefaults();
  animator->Play("Idle");
  animator->SetTrigger(trigger);
  for (int frames = 0; frames < mostFramesToBegin && animator->StateTag() == "PowerState"; ++frames)
    co_await EndOfFrame();
  animator->ResetTrigger(trigger);
  Sound::Play(sound);
  // A state of 1.2 seconds still holds the caller for 2, one of 8 for only 5.
  co_await Seconds(std::clamp(animator->StateLength(), shortest, longest));
}

void FadeOutBlind(TweenAlpha* blind) {
  blind->ResetToStart();
  blind->PlayForward();
}
