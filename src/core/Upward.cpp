#include "core/Upward.h"

#include "core/RvController.h"

UpwardCalls::UpwardCalls() {
  CheckTutorial = [](const std::string&, RvController* controller) { controller->IsCheckTutorial = true; };
}

UpwardCalls& Upward() {
  static UpwardCalls calls;
  return calls;
}
