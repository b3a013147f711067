/*
 * Blends the tracks of one or more clips into values for objects, and puts the old values back
 * once no clip moves them. Add looks up the clip's binding, which leads from each track to an
 * entry of parts_, and blends the curve values into that entry; Write then sets them on the
 * objects. Three masks carry the state: wanted is the pose being built, moved the one written
 * last, added the clip being laid on now. The helpers beside it match clip names, run marks and
 * hold back poses until the layout phase.
 */
#include "engine/motion/ClipPose.h"

#include <cmath>
#include <set>

#include "engine/base/Log.h"
#include "engine/drawing/Rendering.h"
#include "engine/objects/App.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"

using Target = Clip::Target;

namespace {
// The 19 targets fit one 32-bit mask, and the same number indexes the arrays original and value.
constexpr std::uint32_t Bit(Target target) { return 1u << int(target); }
constexpr std::uint32_t positionBits = Bit(Target::PositionX) | Bit(Target::PositionY) | Bit(Target::PositionZ);
constexpr std::uint32_t angleBits = Bit(Target::AngleX) | Bit(Target::AngleY) | Bit(Target::AngleZ);
constexpr std::uint32_t scaleBits = Bit(Target::ScaleX) | Bit(Target::ScaleY) | Bit(Target::ScaleZ);
constexpr std::uint32_t colorBits = Bit(Target::Red) | Bit(Target::Green) | Bit(Target::Blue) | Bit(Target::Alpha);

/// Clips are shown many times: what is wrong with one is told once.
void LogOnce(const std::string& line) {
  static std::set<std::string> told;
  if (told.insert(line).second) Log::Warning(line);
}

// Active is a switch and has no halfway, so it takes the new value at any weight. Angles go
// through DeltaAngle because a plain difference from 350 to 10 at half weight would give 180, the
// opposite direction.
float Blend(Target target, float from, float to, float weight) {
  if (weight >= 1 || target == Target::Active) return to;
  return from + (Bit(target) & angleBits ? DeltaAngle(from, to) : to - from) * weight;
}

Vec3 PlaceOf(const Object& object) { return object.IsUi() ? object.AnchoredPosition3D() : object.LocalPosition(); }

// Folds only the ASCII letters. The std::equal with both ends also compares lengths, so a mere
// beginning does not match.
bool SameName(std::string_view a, std::string_view b) {
  const auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; };
  return std::equal(a.begin(), a.end(), b.begin(), b.end(), [&](char x, char y) { return lower(x) == lower(y); });
}
}  // namespace

namespace {
struct Shown {
  Ref<Component> component;
  void (*pose)(Component& shown);
};
std::vector<Shown> shown;

const AtPhase poseShown(Phase::Layout, -100, [] {
  for (std::size_t i = 0; i < shown.size(); ++i) {  // by index: a pose may show more
    // A copy, because a pose that shows more may make the vector grow and move its elements.
    const Shown next = shown[i];
    if (next.component && next.component->ActiveAndEnabled()) next.pose(*next.component);
  }
  shown.clear();
});
}  // namespace

void PoseBeforeLayout(Component* component, void (*pose)(Component& shown)) { shown.push_back({component, pose}); }

bool IsCalled(const Clip& clip, std::string_view name) {
  std::string_view own = clip.Name();
  if (SameName(own, name)) return true;
  // Without a slash rfind gives npos, and npos + 1 is 0, so nothing is cut. "hero/idle.clip" loses
  // five characters here and ".clip" below, which leaves "idle".
  own.remove_prefix(own.rfind('/') + 1);
  if (own.ends_with(".clip")) own.remove_suffix(5);
  return SameName(own, name);
}

void RunMark(Object* object, const Clip& clip, Clip::Mark mark) {
  bool heard = false;
  // Held as a list of its own, so that an operation which adds or removes components does not
  // disturb the loop; Exists is asked right before each call.
  const std::vector<Component*> components = object->Components();
  for (Component* component : components) {
    try {
      if (component->Exists() && component->Call(mark.operation, mark.argument)) heard = true;
    } catch (...) {  // a fault there must not cost the marks that follow
      heard = true;
      Log::CurrentException("mark " + mark.operation + " of clip " + clip.Name());
    }
  }
  if (!heard)
    LogOnce("clip " + clip.Name() + ": nothing on " + object->Name() + " has the operation " + mark.operation);
}

// Leaves moved as it is: Write needs it to know what the last pose touched and this one may have
// dropped.
void ClipPose::Begin() {
  for (Part& part : parts_) part.wanted = 0;
}

// Looks up paths only the first time a clip is laid on after a Rebind. The result refers into
// bindings_ and holds only until that vector changes, so Add uses it at once.
const ClipPose::Binding& ClipPose::BindingOf(Object* root, Clip& clip) {
  for (const Binding& binding : bindings_)
    if (binding.clip.Get() == &clip) return binding;
  Binding binding{&clip, {}};
  // Tracks that lead nowhere get their -1 too, since AddTracks reads parts and tracks by the same
  // index.
  for (const Clip::Track& track : clip.tracks) binding.parts.push_back(PartOf(root, clip, track));
  bindings_.push_back(std::move(binding));
  return bindings_.back();
}

// Gives the index in parts_ for the track's object, or -1 when the object or a component able to
// show the target is absent. Clips that move the same object share one entry, which is how they
// blend. Entries are not removed, so indices stay valid and the originals outlast a Rebind.
int ClipPose::PartOf(Object* root, const Clip& clip, const Clip::Track& track) {
  Object* object = track.path.empty() ? root : root->FindPath(track.path);
  if (!object) {
    LogOnce("clip " + clip.Name() + ": " + root->Name() + " has no \"" + track.path + "\"");
    return -1;
  }
  std::size_t at = 0;
  while (at < parts_.size() && parts_[at].object.Get() != object) ++at;
  if (at == parts_.size()) {
    parts_.emplace_back();
    parts_[at].object = object;
  }
  Part& part = parts_[at];
  bool fits = true;
  const std::uint32_t bit = Bit(track.target);
  if (bit & colorBits) {
    part.graphic = object->Get<Graphic>();
    part.flat = object->Get<SpriteRenderer>();
    part.text = object->Get<WorldText>();
    fits = part.graphic || part.flat || part.text;
  } else if (track.target == Target::SpriteStep) {
    part.image = object->Get<Image>();
    part.flat = object->Get<SpriteRenderer>();
    fits = part.image || part.flat;
  } else if (track.target == Target::Fill) {
    part.image = object->Get<Image>();
    fits = bool(part.image);
  } else if (track.target == Target::GroupAlpha) {
    part.group = object->Get<CanvasGroup>();
    fits = bool(part.group);
  } else if (track.target == Target::Width || track.target == Target::Height) {
    fits = object->IsUi();
  }
  if (!fits) LogOnce("clip " + clip.Name() + ": " + object->Name() + " has nothing to show a colour, picture or size");
  return fits ? int(at) : -1;
}

// While the object still has the rotation written last, the remembered angles count; once
// something else has turned it, they are read back from the object. The zero quaternion a Part
// starts with equals no real rotation, so the first read goes to the object.
Vec3 ClipPose::AnglesOf(const Part& part) {
  return part.object->LocalRotation() == part.rotation ? part.angles : part.object->LocalAngles();
}

static Color ColorOf(Graphic* graphic, SpriteRenderer* flat, WorldText* text) {
  return graphic ? graphic->GetColor() : flat ? flat->color : text ? text->color : Color();
}

float ClipPose::Read(const Part& part, Target target) {
  const Object& object = *part.object;
  switch (target) {
    case Target::PositionX: return PlaceOf(object).x;
    case Target::PositionY: return PlaceOf(object).y;
    case Target::PositionZ: return PlaceOf(object).z;
    case Target::AngleX: return AnglesOf(part).x;
    case Target::AngleY: return AnglesOf(part).y;
    case Target::AngleZ: return AnglesOf(part).z;
    case Target::ScaleX: return object.LocalScale().x;
    case Target::ScaleY: return object.LocalScale().y;
    case Target::ScaleZ: return object.LocalScale().z;
    case Target::Red: return ColorOf(part.graphic, part.flat, part.text).r;
    case Target::Green: return ColorOf(part.graphic, part.flat, part.text).g;
    case Target::Blue: return ColorOf(part.graphic, part.flat, part.text).b;
    case Target::Alpha: return ColorOf(part.graphic, part.flat, part.text).a;
    case Target::Active: return object.Active() ? 1 : 0;
    case Target::SpriteStep: return 0;
    case Target::Fill: return part.image ? part.image->FillAmount() : 0;
    case Target::GroupAlpha: return part.group ? part.group->Alpha() : 1;
    case Target::Width: return object.Size().x;
    case Target::Height: return object.Size().y;
  }
  return 0;
}

// Only a looping time at or past the length is wrapped: with length 2, time 5 becomes 1 and time 2
// becomes 0. Without looping 5 stays 5 and is left to the curve.
float TimeInClip(const Clip& clip, bool loops, double time) {
  return loops && clip.length > 0 && time >= clip.length ? float(std::fmod(time, double(clip.length))) : float(time);
}

void ClipPose::Add(Object* root, Clip* clip, double time, float weight) {
  for (Part& part : parts_) part.added = 0;
  if (clip) AddTracks(BindingOf(root, *clip), *clip, TimeInClip(*clip, clip->loops, time), weight);
  for (Part& part : parts_) {
    // What earlier clips move and this one does not. An original of 0, an earlier value of 10 and
    // weight 0.25 give 7.5. At weight 1 nothing fades and the earlier value stands, so clips can
    // be layered. Without a clip added stays empty and everything fades.
    const std::uint32_t left = part.wanted & ~part.added;
    for (int at = 0; weight > 0 && weight < 1 && left >> at; ++at)
      if (left >> at & 1) part.value[at] = Blend(Target(at), part.value[at], part.original[at], weight);
    part.wanted |= part.added;
  }
}

void ClipPose::AddTracks(const Binding& binding, const Clip& clip, float time, float weight) {
  for (std::size_t i = 0; i < clip.tracks.size(); ++i) {
    if (binding.parts[i] < 0) continue;
    Part& part = parts_[std::size_t(binding.parts[i])];
    if (!part.object) continue;
    const Clip::Track& track = clip.tracks[i];
    const std::uint32_t bit = Bit(track.target);
    const int at = int(track.target);
    // The original may be read only while no clip holds the target. Later the object shows a
    // clip's value, and taking that for the original would lose the real one.
    if (!((part.moved | part.wanted) & bit)) {
      part.original[at] = Read(part, track.target);
      if (track.target == Target::SpriteStep)
        part.originalSprite = part.image ? part.image->GetSprite() : part.flat ? part.flat->sprite.Get() : nullptr;
    }
    // Blends from what earlier clips of this pose gave, else from the original: 10 from an earlier
    // clip and 20 from this one make 15 at weight 0.5.
    const float from = part.wanted & bit ? part.value[at] : part.original[at];
    const float to = track.curve.At(time);
    if (track.target == Target::SpriteStep) {
      const int index = ToInt(to);
      // An index outside the list shows no sprite. The sprite changes at once, whatever the
      // weight.
      part.sprite = index >= 0 && index < int(track.sprites.size()) ? track.sprites[std::size_t(index)] : nullptr;
    }
    part.value[at] = Blend(track.target, from, to, weight);
    part.added |= bit;
  }
}

// Covers what this pose wants and also what only the last one moved; the latter gets its original
// back.
void ClipPose::Write() {
  // Hiding and showing comes last, and by index: its hooks may bring other clips here.
  for (std::size_t i = 0; i < parts_.size(); ++i)
    if (parts_[i].object && (parts_[i].wanted | parts_[i].moved)) WritePart(parts_[i]);
  for (std::size_t i = 0; i < parts_.size(); ++i) {
    Part& part = parts_[i];
    const std::uint32_t touched = part.wanted | part.moved;
    const int at = int(Target::Active);
    // The curve's number becomes a switch at 0.5.
    const bool active = (part.wanted & Bit(Target::Active) ? part.value : part.original)[at] >= 0.5f;
    // Must come before SetActive: its hooks may start another pose on these parts, or make parts_
    // grow and leave the reference dangling. For that reason part is not used after the call.
    part.moved = part.wanted;
    if (touched & Bit(Target::Active) && part.object) part.object->SetActive(active);
  }
}

void ClipPose::WritePart(Part& part) {
  Object& object = *part.object;
  const std::uint32_t touched = part.wanted | part.moved;
  // Writes the clip's value if this pose wants the target, the original if only the last one moved
  // it, and otherwise leaves the number alone. An axis without a track thus keeps what the object
  // has now.
  const auto put = [&](Target target, float& number) {
    if (touched & Bit(target)) number = (part.wanted & Bit(target) ? part.value : part.original)[int(target)];
  };
  const auto put3 = [&](Target x, Vec3 now) {
    put(x, now.x);
    // Relies on X, Y and Z following each other in Target.
    put(Target(int(x) + 1), now.y);
    put(Target(int(x) + 2), now.z);
    return now;
  };
  // An equal value is not written: it would make the canvas draw anew.
  if (touched & positionBits) {
    const Vec3 now = PlaceOf(object), next = put3(Target::PositionX, now);
    if (next != now) object.IsUi() ? object.SetAnchoredPosition3D(next) : object.SetLocalPosition(next);
  }
  if (touched & angleBits) {
    const Vec3 now = AnglesOf(part), next = put3(Target::AngleX, now);
    if (next != now) {
      object.SetLocalAngles(next);
      part.angles = next;
      // Read back instead of computed, because AnglesOf compares it with what the object returns.
      part.rotation = object.LocalRotation();
    }
  }
  if (touched & scaleBits) {
    const Vec3 now = object.LocalScale(), next = put3(Target::ScaleX, now);
    if (next != now) object.SetLocalScale(next);
  }
  if (touched & colorBits) {
    const Color now = ColorOf(part.graphic, part.flat, part.text);
    Color next = now;
    put(Target::Red, next.r);
    put(Target::Green, next.g);
    put(Target::Blue, next.b);
    put(Target::Alpha, next.a);
    if (next != now) {
      if (part.graphic) part.graphic->SetColor(next);
      if (part.flat) part.flat->color = next;
      if (part.text) part.text->color = next;
    }
  }
  if (touched & Bit(Target::SpriteStep)) {
    Sprite* next = part.wanted & Bit(Target::SpriteStep) ? part.sprite : part.originalSprite;
    if (part.image && part.image->GetSprite() != next) part.image->SetSprite(next);
    if (!part.image && part.flat) part.flat->sprite = next;
  }
  float number = 0;
  if (touched & Bit(Target::Fill) && part.image) {
    put(Target::Fill, number);
    if (part.image->FillAmount() != number) part.image->SetFillAmount(number);
  }
  if (touched & Bit(Target::GroupAlpha) && part.group) {
    put(Target::GroupAlpha, number);
    if (part.group->Alpha() != number) part.group->SetAlpha(number);
  }
  // The comma runs put first and then compares with the number it filled in.
  if (touched & Bit(Target::Width) && object.Size().x != (put(Target::Width, number), number)) object.SetWidth(number);
  if (touched & Bit(Target::Height) && object.Size().y != (put(Target::Height, number), number))
    object.SetHeight(number);
}
