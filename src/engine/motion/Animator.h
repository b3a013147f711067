#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Event.h"
#include "engine/motion/Clip.h"
#include "engine/objects/Component.h"

/// States, parameters and transitions of an Animator.
class AnimatorController final : public Asset {
 public:
  struct Condition {
    std::string parameter;
    bool wanted = true;
  };
  struct Transition {
    std::string from, to;  // from "*": any state
    float duration = 0;
    bool atEnd = false;  // when the clip has ended
    std::vector<Condition> conditions;
  };
  struct State {
    std::string name, tag;
    Ref<Clip> clip;
    float speed = 1;
  };
  struct Parameter {
    std::string name;
    bool trigger = false, initial = false;
  };
  const State* Find(std::string_view state) const;
  int IndexOfParameter(std::string_view name) const;  // -1: none
  std::string layer;                                  // names transitions: "Dummy.Atk -> Dummy.Idle"
  std::vector<State> states;                          // the first is the one it starts in
  std::vector<Transition> transitions;
  std::vector<Parameter> parameters;
};

/// Plays the states of a controller on its object, in game time, drawn or not.
///
/// Hiding the object resets it; what is played or set while hidden holds at the next showing. Switching the component
/// off freezes it. Marks fire in order at any time scale, none lost or doubled in a long frame. Missing controllers,
/// states and parameters are harmless.
///
/// While two states blend, the one that is left is still the current state; its marks are over.
class Animator : public Component {
 public:
  AnimatorController* Controller() const { return controller_; }
  void SetController(AnimatorController* controller);
  float Speed() const { return speed_; }

  /// Takes effect inside the call. False when there is no such state.
  bool Play(std::string_view state, float normalizedTime = 0);
  void SetBool(std::string_view parameter, bool value);
  bool GetBool(std::string_view parameter) const;
  void SetTrigger(std::string_view parameter);  // takes effect at the next step
  void ResetTrigger(std::string_view parameter);
  const std::string& FirstParameter() const;
  void ResetToDefaults();

  const std::string& StateName() const;
  const std::string& StateTag() const;
  float StateLength() const;     // seconds at the state's own speed
  float NormalizedTime() const;  // whole part: rounds done
  bool InTransition() const;
  std::string TransitionName() const;             // "Dummy.Atk -> Dummy.Idle"
  std::vector<Ref<Clip>> Clips() const;           // of the current state, possibly none
  float ClipLength(std::string_view clip) const;  // of any state; 0: no such clip

  Event<const std::string&> onStateEntered;

  void OnEnable() override;
  void OnDisable() override;
  void OnMotion() override;
  void Describe(Fields& f) override;
  Animator();
  ~Animator() override;

 private:
  struct AnimatorPlay& Now() const;
  const AnimatorController::State* Current() const;
  const AnimatorController::State* StateAt(int index) const;
  const AnimatorController::Transition* Due() const;
  void Restart() const;
  void Enter(int state, float over);
  void Advance(double seconds);
  void Pose();
  Ref<AnimatorController> controller_;
  float speed_ = 1;
  std::unique_ptr<struct AnimatorPlay> play_;
};

/// Plays single clips by name, apart from any animator; game time. On a hidden object it stands still.
class ClipPlayer : public Component {
 public:
  void AddClip(Clip* clip, std::string name);  // in place of another of that name
  void SetDefaultClip(Clip* clip) { clip_ = clip; }
  void SetPlaysAutomatically(bool on) { automatic_ = on; }  // the default clip, from its start, when shown
  bool Play(std::string_view name = {});                    // empty: the default clip
  void Stop();                                              // and back to the start
  void Rewind();
  bool IsPlaying() const { return playing_; }
  float NormalizedTime() const;
  float Length(std::string_view name = {}) const;
  bool HasClip(std::string_view name) const;
  /// Poses the object as the clip is at a time, without playing.
  void Sample(std::string_view name, float time);

  void OnEnable() override;
  void OnMotion() override;
  void Describe(Fields& f) override;
  ClipPlayer();
  ~ClipPlayer() override;

 private:
  struct Named {
    std::string name;
    Ref<Clip> clip;
    void Describe(Fields& f);
  };
  Clip* Find(std::string_view name) const;
  void Pose(Clip& clip, double time);
  Ref<Clip> clip_, current_;
  std::vector<Named> clips_;
  bool automatic_ = true, playing_ = false, fresh_ = true;
  double time_ = 0;
  float speed_ = 1;
  unsigned plays_ = 0;  // how often something was begun or stopped
  std::unique_ptr<class ClipPose> pose_;
};
