#include "core/Upward.h"

#include "core/RvController.h"
#include "core/UiPatchRow.h"

UpwardCalls::UpwardCalls() {
  UiPatchRows = [](const std::string&) { return std::vector<UiPatchRow>(); };
  CheckTutorial = [](const std::string&, RvController* controller) { controller->IsCheckTutorial = true; };
}

UpwardCalls& Upward() {
  static UpwardCalls calls;
  return calls;
}
