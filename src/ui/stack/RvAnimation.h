/*
 * Declares a screen motion made of four clips and the state of the one that plays. The four Play
 * methods share one private Play, which sets that state as a whole for OnFrame to carry on.
 */
#pragma once

#include "ui/stack/RvMotion.h"

class Clip;
class ClipPlayer;

/// Plays a clip for each kind of showing and hiding, in real time.
class RvAnimation : public RvMotion {
 public:
  void Reset(AnimType animType) override;
  float TimeShow() override;
  float TimeHide() override;
  float TimeShowBack() override;
  float TimeHideBack() override;
  void PlayShow() override { Play(m_ShowClip); }
  void PlayHide() override { Play(m_HideClip); }
  void PlayShowBack() override { Play(m_ShowBackClip); }
  void PlayHideBack() override { Play(m_HideBackClip); }
  void OnFirstFrame() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  ClipPlayer* Prepare(Clip* clip);
  void Play(Clip* clip);
  // Each may be empty: its time is then 0 and playing it does nothing.
  Ref<Clip> m_ShowClip, m_HideClip, m_ShowBackClip, m_HideBackClip;
  Ref<Clip> m_CurrState;  // what plays
  // In real time, and of use only while m_IsPlaying is set.
  double m_TimeAtStart = 0;
  bool m_IsPlaying = false;
};
