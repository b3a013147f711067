#pragma once

#include <cstdint>
#include <limits>

#include "engine/objects/Routine.h"

class Component;

/// Keeps the started routines and resumes them in the order of their start.
class RoutineRunner {
 public:
  using Number = std::uint64_t;  // grows with every start
  static RoutineHandle Start(Component* host, Routine routine);
  static Number Last();
  /// Those of a host that were started up to then.
  static void StopAll(Component* host, Number upTo = std::numeric_limits<Number>::max());
  /// Ends the routines whose maker is gone. Called before its memory is freed.
  static void StopOrphans();
  static void ResumeDue();
  static void ResumeEndOfFrame();

 private:
  friend struct RoutineRun;
  static void Link(RoutineRun& run);
  static void Unlink(RoutineRun& run);
};
