/*
 * Plays one clip at a time on its object: Play picks the clip and resets the time, and OnMotion
 * moves the time on, poses the object through pose_ and then runs the marks it passed. Play and
 * Stop both raise plays_, which is how OnMotion notices that a hook or mark has started or stopped
 * something meanwhile. fresh_ holds from a start or rewind until the next OnMotion that plays.
 */
#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"
#include "engine/motion/Animator.h"
#include "engine/motion/ClipPose.h"
#include "engine/objects/Fields.h"

REGISTER_COMPONENT(ClipPlayer);

ClipPlayer::ClipPlayer() : pose_(std::make_unique<ClipPose>()) {}
ClipPlayer::~ClipPlayer() = default;

// Names in clips_ are compared exactly and go first; only then may clip_ answer through IsCalled,
// which ignores case and folders.
Clip* ClipPlayer::Find(std::string_view name) const {
  if (name.empty()) return clip_;
  for (const Named& named : clips_)
    if (named.name == name) return named.clip;
  return clip_ && IsCalled(*clip_, name) ? clip_.Get() : nullptr;
}

void ClipPlayer::AddClip(Clip* clip, std::string name) {
  if (!clip) return;
  for (Named& named : clips_) {
    if (named.name != name) continue;
    named.clip = clip;
    return;
  }
  clips_.push_back({std::move(name), clip});
}

bool ClipPlayer::Play(std::string_view name) {
  Clip* clip = Find(name);
  if (!clip) return false;
  current_ = clip;
  playing_ = fresh_ = true;
  time_ = 0;
  ++plays_;
  pose_->Rebind();
  return true;
}

void ClipPlayer::Stop() {
  playing_ = false;
  ++plays_;
  Rewind();
}

void ClipPlayer::Rewind() {
  time_ = 0;
  fresh_ = true;
}

float ClipPlayer::NormalizedTime() const {
  return current_ && current_->length > 0 ? float(time_ / current_->length) : 0;
}

float ClipPlayer::Length(std::string_view name) const {
  const Clip* clip = Find(name);
  return clip ? clip->length : 0;
}

bool ClipPlayer::HasClip(std::string_view name) const { return Find(name) != nullptr; }

void ClipPlayer::Pose(Clip& clip, double time) {
  pose_->Begin();
  pose_->Add(object, &clip, time);
  pose_->Write();
}

void ClipPlayer::Sample(std::string_view name, float time) {
  if (Clip* clip = Find(name)) Pose(*clip, time);
}

void ClipPlayer::OnEnable() {
  if (!automatic_ || !Play()) return;
  PoseBeforeLayout(this, [](Component& shown) {
    ClipPlayer& player = static_cast<ClipPlayer&>(shown);
    // fresh_ is still set only while OnMotion has not posed this start, so the same start is not
    // posed twice.
    if (player.playing_ && player.fresh_ && player.current_) player.Pose(*player.current_, player.time_);
  });
}

void ClipPlayer::OnMotion() {
  if (!playing_ || !current_) return;
  Clip& clip = *current_;
  const double from = time_, to = from + double(Clock::DeltaTime()) * speed_;
  const bool fresh = fresh_, ends = !clip.loops && speed_ >= 0 && to >= clip.length;
  // With length 1, time 0.9 and a step of 0.2 this gives 1 without looping and 1.1 with it, which
  // the pose wraps to 0.1.
  time_ = clip.loops ? std::max(0.0, to) : std::clamp(to, 0.0, double(clip.length));
  fresh_ = false;
  if (ends) playing_ = false;
  // Taken after the new state is stored and before Pose, whose hooks may already call Play or
  // Stop.
  const unsigned plays = plays_;
  const auto goesOn = [&] { return plays_ == plays && ActiveAndEnabled(); };
  const double now = time_;
  Pose(clip, now);
  if (goesOn()) RunMarks(object, clip, clip.loops, from, now, fresh, goesOn);
}

void ClipPlayer::Named::Describe(Fields& f) { FIELDS(f, name, clip); }

void ClipPlayer::Describe(Fields& f) {
  f.optional("clip", clip_)("clips", clips_)("automatic", automatic_)("speed", speed_);
}
