/*
 * Runs the stored action when the guard dies and logs what it throws, because an exception leaving
 * a destructor would end the program.
 */
#include "ui/RoutineGuards.h"

#include "engine/base/Log.h"

AtEnd::~AtEnd() {
  try {
    end_();
  } catch (...) {
    Log::CurrentException("the end of a routine");
  }
}
