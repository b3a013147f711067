#include "engine/Event.h"

#include "engine/Log.h"

void LogListenerFault() { Log::CurrentException("listener of an event"); }
