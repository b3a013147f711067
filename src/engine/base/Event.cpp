/*
 * Holds the parts of events that need the log and the whole component type, which the template's
 * header can thus do without.
 */
#include "engine/base/Event.h"

#include "engine/base/Log.h"
#include "engine/objects/Component.h"
#include "engine/objects/Object.h"

void LogListenerFault() { Log::CurrentException("listener of an event"); }

void CallFromLayout(Thing& component, const std::string& operation, const Value& argument) {
  // The cast is unchecked: a wired target must be a Component.
  Component& target = static_cast<Component&>(component);
  if (!target.Call(operation, argument))
    Log::Warning(target.object->Path() + ": " + target.ClassName() + " has no operation " + operation);
}
