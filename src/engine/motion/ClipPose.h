#pragma once

#include <algorithm>
#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Thing.h"
#include "engine/motion/Clip.h"

class CanvasGroup;
class Component;
class Graphic;
class Image;
class Object;
class SpriteRenderer;
class WorldText;

/// Writes what clips tell onto an object and the parts below it.
///
/// A pose is built from one or more clips: Begin, Add for each, Write. What the last pose moved and this one doesn't
/// goes back to where it was before any clip touched it.
class ClipPose {
 public:
  void Begin();
  /// Lays a clip (none: no motion) over what was added before, at a time that counts on over its rounds. With a weight
  /// below 1 it blends; what only the earlier clips move then fades towards its place without clips.
  void Add(Object* root, Clip* clip, double time, float weight = 1);
  void Write();
  /// Looks for the paths of all clips anew.
  void Rebind() { bindings_.clear(); }

 private:
  static constexpr int targetCount = int(Clip::Target::Height) + 1;
  /// Everything clips move on one object.
  struct Part {
    Ref<Object> object;
    Ref<Graphic> graphic;
    Ref<Image> image;
    Ref<SpriteRenderer> flat;
    Ref<WorldText> text;
    Ref<CanvasGroup> group;
    std::uint32_t moved = 0, wanted = 0, added = 0;  // one bit a target
    float original[targetCount] = {}, value[targetCount] = {};
    Ref<Sprite> originalSprite, sprite;
    Vec3 angles;  // as written last: reading them back from a rotation is not exact
    Quat rotation{0, 0, 0, 0};
  };
  struct Binding {
    Ref<Clip> clip;
    std::vector<int> parts;  // one a track, -1: not there
  };
  const Binding& BindingOf(Object* root, Clip& clip);
  void AddTracks(const Binding& binding, const Clip& clip, float time, float weight);
  int PartOf(Object* root, const Clip& clip, const Clip::Track& track);
  static Vec3 AnglesOf(const Part& part);
  static float Read(const Part& part, Clip::Target target);
  static void WritePart(Part& part);

  std::vector<Part> parts_;
  std::vector<Binding> bindings_;
};

/// Where a clip is at a time that counts on over its rounds.
float TimeInClip(const Clip& clip, bool loops, double time);

/// What is shown after this frame's motion phase is posed before it is laid out and drawn, so that nobody sees it
/// without its clip.
void PoseBeforeLayout(Component* shown, void (*pose)(Component& shown));

/// "hero/idle.clip" is called "idle", whatever the case.
bool IsCalled(const Clip& clip, std::string_view name);
/// Calls the operation on every component of the object that has it; one log line when none has.
void RunMark(Object* object, const Clip& clip, Clip::Mark mark);

/// Runs the marks of a clip after the time `from` (with `atFrom` also those at it) up to and with `to`, in order. The
/// times count on over the rounds of a looping clip. A mark may hide or destroy the object or play something else: the
/// rest is left out once `goesOn` says no.
template <class GoesOn>
void RunMarks(Object* object, const Clip& clip, bool loops, double from, double to, bool atFrom, GoesOn goesOn) {
  if (clip.marks.empty() || to < from) return;
  const bool rounds = loops && clip.length > 0;
  const std::int64_t last = rounds ? std::int64_t(to / clip.length) : 0;
  // A mark at the very end of a round belongs to that round, though the next one begins at the same time.
  for (std::int64_t round = rounds ? std::max<std::int64_t>(0, std::int64_t(from / clip.length) - 1) : 0; round <= last;
       ++round) {
    for (std::size_t i = 0; i < clip.marks.size(); ++i) {
      const double at = double(round) * clip.length + clip.marks[i].time;
      if (at > to) break;
      if (at < from || (at == from && !atFrom)) continue;
      RunMark(object, clip, clip.marks[i]);
      if (!goesOn()) return;
    }
  }
}
