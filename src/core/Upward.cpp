#include "core/Upward.h"

#include "core/RvController.h"
#include "core/UiPatchRow.h"
#include "engine/Font.h"

UpwardCalls::UpwardCalls() {
  UiPatchRows = [](const std::string&) { return std::vector<UiPatchRow>(); };
  FindFont = [](const std::string& name) {
    return Assets::Has(name, typeid(Font)) ? Assets::Load<Font>(name).Get() : nullptr;
  };
  CheckTutorial = [](const std::string&, RvController* controller) { controller->IsCheckTutorial = true; };
}

UpwardCalls& Upward() {
  static UpwardCalls calls;
  return calls;
}
