/*
 * Finds states and parameters by name, and reads .controller files. The elements are read once
 * from top to bottom and checked against what is already there, so parameters and states must
 * stand above the changes that name them. The first problem is reported and ends the reading, and
 * the loader then returns null. The Animator builds on these checks: it uses the target of a
 * transition without testing it again.
 */
#include <algorithm>
#include <pugixml.hpp>

#include "engine/assets/AssetReader.h"
#include "engine/base/Format.h"
#include "engine/motion/Animator.h"
#include "engine/motion/MotionFile.h"

// <Controller layer="Dummy">
//   <Trigger name="triggerAtk"/> <Flag name="isRun" on="true"/>
//   <State name="Idle" clip="motions/token_idle" tag="Ready" speed="1"/>
//   <State name="Atk"> <Clip length="0.5">...</Clip> </State>
//   <Change from="*" to="Atk" when="triggerAtk !isRun" over="0.1"/>
//   <Change from="Atk" to="Idle" atEnd="true" over="0.1"/>
// </Controller>
// The first state is the one it starts in. `when` names parameters that must be set, or with "!" must not be; without
// it a change happens by itself. `over` is how long the two states blend.

const AnimatorController::State* AnimatorController::Find(std::string_view name) const {
  // The pointer leads into `states` and is good only until that vector changes. The animator
  // subtracts states.data() from it to get the index.
  const auto found = std::find_if(states.begin(), states.end(), [&](const State& state) { return state.name == name; });
  return found == states.end() ? nullptr : &*found;
}

// The index is also the parameter's place in the values an animator keeps, which are filled in the
// same order.
int AnimatorController::IndexOfParameter(std::string_view name) const {
  for (std::size_t i = 0; i < parameters.size(); ++i)
    if (parameters[i].name == name) return int(i);
  return -1;
}

namespace {
// A missing attribute is no failure: `out` keeps its default, such as 1 for the speed. Only a text
// that can't be read as a number is reported.
bool ReadNumber(const MotionFile& file, const pugi::xml_node& node, const char* name, float& out) {
  const pugi::xml_attribute attribute = node.attribute(name);
  if (!attribute || ParseFloat(attribute.as_string(), out)) return true;
  file.Problem(node, std::string("no number: ") + name + "=\"" + attribute.as_string() + "\"");
  return false;
}

bool ReadState(const MotionFile& file, const pugi::xml_node& node, AnimatorController& controller) {
  AnimatorController::State state;
  state.name = node.attribute("name").as_string();
  state.tag = node.attribute("tag").as_string();
  // Find returns the first match, so a second state of the same name could never be reached.
  if (state.name.empty() || controller.Find(state.name)) {
    file.Problem(node, "a state needs a name of its own");
    return false;
  }
  if (!ReadNumber(file, node, "speed", state.speed)) return false;
  // A clip written inside the state goes before a `clip` attribute, which is then not looked at.
  // Without a name of its own it takes that of the state.
  if (const pugi::xml_node inner = node.child("Clip")) {
    state.clip = ReadClip(file, inner);
    if (!state.clip) return false;
    state.clip->SetName(inner.attribute("name").as_string(state.name.c_str()));
  } else if (const pugi::xml_attribute clip = node.attribute("clip")) {
    state.clip = Assets::Load<Clip>(clip.as_string());
  }
  // A state with neither kind of clip is accepted; the animator counts it as 0 seconds long.
  controller.states.push_back(std::move(state));
  return true;
}

bool ReadChange(const MotionFile& file, const pugi::xml_node& node, AnimatorController& controller) {
  AnimatorController::Transition change;
  change.from = node.attribute("from").as_string("*");
  change.to = node.attribute("to").as_string();
  change.atEnd = node.attribute("atEnd").as_bool();
  // A negative `over` is let through and acts like 0, since Enter blends only for durations above
  // 0.
  if (!ReadNumber(file, node, "over", change.duration)) return false;
  // Advance turns the result of Find for `to` straight into an index, so an unknown target has to
  // be stopped here.
  if ((change.from != "*" && !controller.Find(change.from)) || !controller.Find(change.to)) {
    file.Problem(node, "a change from \"" + change.from + "\" to \"" + change.to + "\" names no state above it");
    return false;
  }
  std::string_view when = node.attribute("when").as_string();
  while (!when.empty()) {
    // Cuts off one word at a time: "triggerAtk !isRun" gives triggerAtk as wanted, then isRun as
    // not wanted. At the last word find returns npos, so substr takes the rest and the minimum
    // keeps remove_prefix inside the text. Double spaces give empty words, which are skipped.
    std::string_view word = when.substr(0, when.find(' '));
    when.remove_prefix(std::min(word.size() + 1, when.size()));
    if (word.empty()) continue;
    const bool wanted = word[0] != '!';
    if (!wanted) word.remove_prefix(1);
    if (controller.IndexOfParameter(word) < 0) {
      file.Problem(node, "no parameter \"" + std::string(word) + "\" above it");
      return false;
    }
    change.conditions.push_back({std::string(word), wanted});
  }
  // Without a condition it would be due in every state but its own target, and pull the animator
  // there at once.
  if (change.from == "*" && change.conditions.empty()) {
    file.Problem(node, "a change from any state needs a condition");
    return false;
  }
  controller.transitions.push_back(std::move(change));
  return true;
}

bool ReadController(const MotionFile& file, const pugi::xml_node& root, AnimatorController& controller) {
  controller.layer = root.attribute("layer").as_string();
  for (const pugi::xml_node& node : root.children()) {
    const std::string_view kind = node.name();
    if (kind == "Trigger" || kind == "Flag") {
      const char* name = node.attribute("name").as_string();
      if (!*name || controller.IndexOfParameter(name) >= 0) {
        file.Problem(node, "a parameter needs a name of its own");
        return false;
      }
      // `on` is read for triggers as well as flags, so a trigger can be set from the start.
      controller.parameters.push_back({name, kind == "Trigger", node.attribute("on").as_bool()});
    } else if (kind == "State") {
      if (!ReadState(file, node, controller)) return false;
    } else if (kind == "Change") {
      if (!ReadChange(file, node, controller)) return false;
    } else {
      file.Problem(node, "a controller has no <" + std::string(kind) + ">");
      return false;
    }
  }
  return true;
}
}  // namespace

static const AssetReader readController(typeid(AnimatorController), {".controller"},
                                        [](std::string_view bytes, const std::string& name) -> Thing* {
                                          const MotionFile file(bytes, name);
                                          pugi::xml_document document;
                                          const pugi::xml_node root = file.Open(document, "Controller");
                                          auto controller = std::make_unique<AnimatorController>();
                                          // On failure the unique_ptr frees the half-filled
                                          // controller; only a complete one is released to the
                                          // caller.
                                          if (!root || !ReadController(file, root, *controller)) return nullptr;
                                          controller->SetName(name);
                                          return controller.release();
                                        });
