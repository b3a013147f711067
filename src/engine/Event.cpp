/*
 * Supports Event from outside the template: logs listener exceptions and calls a component's
 * operations by name.
 */
#include "engine/Event.h"

#include "engine/Component.h"
#include "engine/Log.h"
#include "engine/Object.h"

// Call it only inside a catch block, while the exception is current.
void LogListenerFault() { Log::CurrentException("listener of an event"); }

void CallFromLayout(Thing& component, const std::string& operation, const Value& argument) {
  // Unchecked cast: the target must be a Component.
  Component& target = static_cast<Component&>(component);
  if (!target.Call(operation, argument))
    Log::Warning(target.object->Path() + ": " + target.ClassName() + " has no operation " + operation);
}
