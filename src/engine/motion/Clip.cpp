/*
 * Reads clips from XML, from a .clip file or from inside a state of a controller; both ways lead
 * through ReadClip. Each Move becomes tracks, one curve for one target each, and each Mark goes
 * into a list sorted by time. The length is settled last, because it is checked against the marks
 * or worked out from marks and curves. The first problem is reported and the whole clip is given
 * up.
 */
#include "engine/motion/Clip.h"

#include <algorithm>
#include <memory>
#include <pugixml.hpp>
#include <string_view>

#include "engine/assets/AssetReader.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/motion/MotionFile.h"

// <Clip length="0.5" loops="true">
//   <Move of="Body" y="0:0 0.25:40 0.5:0" angleZ="straight 0:0 0.5:-90" alpha="0.3:1 0.5:0"/>
//   <Move of="Body/Face" sprites="eye_open eye_shut" sprite="0:0 0.2:1 0.3:0"/>
//   <Mark at="0.3" call="event_startattack" int="1"/>
// </Clip>
// `of` is a path below the animated object, without it the object itself. Every other attribute is a curve over
// seconds. A mark may carry an `int`, `float` or `text`. Without `length` the last key or mark tells it.

namespace {
using Target = Clip::Target;

struct TargetName {
  std::string_view name;
  Target target;
};
// A name may stand here more than once: ReadMove makes a track for every match, so "scale" gives
// three tracks with the same curve, one for each axis.
constexpr TargetName targetNames[] = {
    {"x", Target::PositionX},   {"y", Target::PositionY},           {"z", Target::PositionZ},
    {"angleX", Target::AngleX}, {"angleY", Target::AngleY},         {"angleZ", Target::AngleZ},
    {"scaleX", Target::ScaleX}, {"scaleY", Target::ScaleY},         {"scaleZ", Target::ScaleZ},
    {"scale", Target::ScaleX},  {"scale", Target::ScaleY},          {"scale", Target::ScaleZ},
    {"red", Target::Red},       {"green", Target::Green},           {"blue", Target::Blue},
    {"alpha", Target::Alpha},   {"active", Target::Active},         {"sprite", Target::SpriteStep},
    {"fill", Target::Fill},     {"groupAlpha", Target::GroupAlpha}, {"width", Target::Width},
    {"height", Target::Height},
};

std::vector<Ref<Sprite>> ReadSprites(std::string_view names) {
  std::vector<Ref<Sprite>> sprites;
  while (!names.empty()) {
    // At the last name find returns npos, which is cut to the size so that the name reaches to the
    // end. Repeated spaces give no entry, and the sprites keep the order of their names.
    const std::size_t space = std::min(names.find(' '), names.size());
    if (space > 0) sprites.push_back(Assets::Load<Sprite>(names.substr(0, space)));
    names.remove_prefix(std::min(space + 1, names.size()));
  }
  return sprites;
}

bool ReadMove(const MotionFile& file, const pugi::xml_node& node, Clip& clip) {
  // Read ahead of the loop, because `sprite` may stand before `sprites` in the element.
  const std::vector<Ref<Sprite>> sprites = ReadSprites(node.attribute("sprites").as_string());
  for (const pugi::xml_attribute& attribute : node.attributes()) {
    const std::string_view name = attribute.name();
    if (name == "of" || name == "sprites") continue;
    bool known = false;
    for (const TargetName& entry : targetNames) {
      if (entry.name != name) continue;
      known = true;
      // Being active and the choice of a sprite have no values in between, so their curves are
      // parsed with "steps " in front: "0:0 0.2:1" becomes "steps 0:0 0.2:1".
      const bool steps = entry.target == Target::Active || entry.target == Target::SpriteStep;
      Clip::Track track{node.attribute("of").as_string(), entry.target, {}, {}};
      if (!Curve::Parse((steps ? "steps " : "") + std::string(attribute.value()), track.curve) || track.curve.Empty()) {
        file.Problem(node, "no curve: " + std::string(name) + "=\"" + attribute.value() + "\"");
        return false;
      }
      if (entry.target == Target::SpriteStep) track.sprites = sprites;
      clip.tracks.push_back(std::move(track));
    }
    // An unknown attribute is an error and not passed over, so a misspelt curve name can't go
    // unnoticed.
    if (!known) {
      file.Problem(node, "a clip can't move \"" + std::string(name) + "\"");
      return false;
    }
  }
  return true;
}

bool ReadMark(const MotionFile& file, const pugi::xml_node& node, Clip& clip) {
  Clip::Mark mark;
  mark.operation = node.attribute("call").as_string();
  // Written as !(time >= 0) so that NaN is refused too; time < 0 would let it pass.
  if (mark.operation.empty() || !ParseFloat(node.attribute("at").as_string(), mark.time) || !(mark.time >= 0)) {
    file.Problem(node, "a mark needs at=\"seconds\" and call=\"operation\"");
    return false;
  }
  // One mark holds one argument. If several are given, `float` replaces `int`, and `int` replaces
  // `text`, but each number must still be readable.
  if (const pugi::xml_attribute text = node.attribute("text")) mark.argument = text.as_string();
  if (const pugi::xml_attribute number = node.attribute("int")) {
    std::int32_t value = 0;
    if (!ParseInt(number.as_string(), value)) {
      file.Problem(node, "no whole number: " + std::string(number.as_string()));
      return false;
    }
    mark.argument = value;
  }
  if (const pugi::xml_attribute number = node.attribute("float")) {
    float value = 0;
    if (!ParseFloat(number.as_string(), value)) {
      file.Problem(node, "no number: " + std::string(number.as_string()));
      return false;
    }
    mark.argument = value;
  }
  // Puts the mark behind others of the same time, so marks of one moment keep the order of the
  // file. Marks read at 0.3, 0.1 and 0.3 end up as 0.1, the first 0.3, the second 0.3.
  const auto later = std::upper_bound(clip.marks.begin(), clip.marks.end(), mark.time,
                                      [](float time, const Clip::Mark& other) { return time < other.time; });
  clip.marks.insert(later, std::move(mark));
  return true;
}
}  // namespace

// The caller takes over the clip that is returned. Null means that a problem was reported, and the
// half-read clip is freed on the way out.
Clip* ReadClip(const MotionFile& file, const pugi::xml_node& node) {
  auto clip = std::make_unique<Clip>();
  clip->loops = node.attribute("loops").as_bool();
  for (const pugi::xml_node& part : node.children()) {
    const std::string_view name = part.name();
    if (name == "Move") {
      if (!ReadMove(file, part, *clip)) return nullptr;
    } else if (name == "Mark") {
      if (!ReadMark(file, part, *clip)) return nullptr;
    } else {
      file.Problem(part, "a clip has no <" + std::string(name) + ">");
      return nullptr;
    }
  }
  // The marks are sorted, so the last one has the greatest time. `last` is never below 0, which
  // also rules out a negative length in the check that follows.
  float last = clip->marks.empty() ? 0 : clip->marks.back().time;
  if (const pugi::xml_attribute length = node.attribute("length")) {
    // Only marks are compared: a curve may have keys beyond a given length. The negated comparison
    // refuses NaN as well.
    if (!ParseFloat(length.as_string(), clip->length) || !(clip->length >= last)) {
      file.Problem(node, "the length is no number or ends before the last mark");
      return nullptr;
    }
  } else {
    // A last mark at 0.3 and a curve that ends at 0.5 make the clip 0.5 long.
    for (const Clip::Track& track : clip->tracks) last = std::max(last, track.curve.Length());
    clip->length = last;
  }
  // The animator divides by the length when a looping clip runs backwards past its start, so 0
  // must not get through; lengths just above it are refused as well.
  if (clip->loops && clip->length < 0.01f) {
    file.Problem(node, "a looping clip needs a length");
    return nullptr;
  }
  return clip.release();
}

static const AssetReader readClip(typeid(Clip), {".clip"},
                                  [](std::string_view bytes, const std::string& name) -> Thing* {
                                    const MotionFile file(bytes, name);
                                    pugi::xml_document document;
                                    const pugi::xml_node root = file.Open(document, "Clip");
                                    Clip* clip = root ? ReadClip(file, root) : nullptr;
                                    // A clip from its own file is called by the name of the asset,
                                    // while ReadState names those written inside a controller.
                                    if (clip) clip->SetName(name);
                                    return clip;
                                  });
