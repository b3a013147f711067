/*
 * Keeps the registry of component classes, by name and by C++ type, and makes components from it.
 * The owner reaches the constructor through ownerOfNext, which Life::MakeComponent sets around the
 * call, so derived classes need no constructor parameter. Routines are passed on to RoutineRunner,
 * changes of the enabled state to Life.
 */
#include "engine/objects/Component.h"

#include <cstdio>
#include <map>
#include <stdexcept>
#include <typeindex>
#include <unordered_map>

#include "engine/objects/Fields.h"
#include "engine/objects/Life.h"
#include "engine/objects/Object.h"
#include "engine/objects/RoutineRunner.h"

namespace {
Object* ownerOfNext = nullptr;  // of the component that is being made

struct Types {
  std::map<std::string, ComponentType, std::less<>> byName;
  // Points into byName, whose nodes stay in place when more classes are added.
  std::unordered_map<std::type_index, const ComponentType*> byType;
};
Types& All() {
  static Types* const types = new Types;  // registered before main, used to the very end
  return *types;
}
}  // namespace

const ComponentType* ComponentType::Find(std::string_view name) {
  const auto found = All().byName.find(name);
  return found == All().byName.end() ? nullptr : &found->second;
}

const ComponentType* ComponentType::Find(const std::type_info& type) {
  const auto found = All().byType.find(type);
  return found == All().byType.end() ? nullptr : found->second;
}

const ComponentType& ComponentType::Add(ComponentType type) {
  const std::type_info& id = *type.type;
  // A second class called Glow is filed under Glow', while its ComponentType, and so ClassName,
  // still says Glow.
  std::string name = type.name;
  while (All().byName.contains(name)) name += "'";
  if (name != type.name) std::fprintf(stderr, "error: two classes of components are called %s\n", type.name.c_str());
  const ComponentType& added = All().byName.emplace(name, std::move(type)).first->second;
  All().byType.emplace(id, &added);
  return added;
}

Component* Life::MakeComponent(Object* object, const ComponentType& type) {
  // The previous owner is put back afterwards, also on an exception, so a constructor may itself
  // cause another component to be made.
  Object* const before = std::exchange(ownerOfNext, object);
  Component* made = nullptr;
  try {
    made = type.make();
  } catch (...) {
    ownerOfNext = before;
    throw;
  }
  ownerOfNext = before;
  // Null while the constructor runs, so ClassName can't be used there.
  made->type_ = &type;
  return made;
}

Component::Component() : object(ownerOfNext) {
  // Reached when a component is created outside MakeComponent; this keeps `object` from ever being
  // null.
  if (!object) throw std::logic_error("a component is made by its object: use Object::Add");
}
Component::~Component() = default;

const std::string& Component::ClassName() const { return type_->name; }

void Component::SetEnabled(bool enabled) {
  if (enabled_ == enabled) return;
  enabled_ = enabled;
  Life::EnabledChanged(this);
}

bool Component::ActiveAndEnabled() const { return enabled_ && !destroyed_ && object->ActiveInHierarchy(); }

RoutineHandle Component::Start(Routine routine) { return RoutineRunner::Start(this, std::move(routine)); }
RoutineHandle Component::StartOn(Component* host, Routine routine) {
  return RoutineRunner::Start(host, std::move(routine));
}
void Component::StopAllRoutines() { RoutineRunner::StopAll(this); }

bool Component::Call(std::string_view operation, const Value& argument) {
  const Operation found = FindOperation(*this, operation);
  if (!found.run) return false;
  found.run(*this, argument);
  return true;
}
