/*
 * Counts frames into a text about once a second, and fills the version and status texts at the
 * start. OnFirstFrame applies the time scale, settles what is visible and opens the first counting
 * period, which OnFrame closes and reopens.
 */
#include "ui/widgets/ShowFrameVersion.h"

#include "core/log/Log.h"
#include "core/settings/UserVersion.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/objects/App.h"
#include "engine/objects/FieldList.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/objects/Scenes.h"
#include "engine/widgets/Text.h"

REGISTER_COMPONENT(ShowFrameVersion);

namespace {
// A text that isn't shown is emptied as well as switched off.
void ShowOrEmpty(Text* text, bool isShown) {
  if (!text) return;
  if (!isShown) text->SetText("");
  text->object->SetActive(isShown);
}
}  // namespace

void ShowFrameVersion::ShowTimeScale(float scale) {
  // The comparison is with this component's own field, so a scale set elsewhere on the clock isn't
  // noticed here.
  if (scale != _ftimescale) Clock::SetTimeScale(_ftimescale = scale);
}

void ShowFrameVersion::statusText(const std::string& text) {
  if (StatusText) StatusText->SetText(text);
}

void ShowFrameVersion::OnCreate() {
  if (ShowFrameRate > 0) App::SetVSyncCount(0);
}

void ShowFrameVersion::OnFirstFrame() {
  Clock::SetTimeScale(_ftimescale);
  // The debug log can switch the counter on, but its absence doesn't switch off one enabled in the
  // fields.
  isShowFps |= UtilFunction::IsDebugLog;
  ShowOrEmpty(FrameText, isShowFps);
  if (VersionText) VersionText->SetText(Format("v{0}", UserVersion_jp::bundleVersion));
  // This follows the writing of the version, so that a hidden text ends up empty.
  ShowOrEmpty(VersionText, isVersionText);
  statusText("");
  if (versionPanel) versionPanel->SetActive(isShowFps);
  fps = 0;
  timeA = Scenes::SecondsSinceLoad();
}

void ShowFrameVersion::OnFrame() {
  if (!isShowFps || !FrameText) return;
  ++fps;
  const double now = Scenes::SecondsSinceLoad();
  // A period ends on the first frame at or past one second: frames of 0.4 seconds close it at 1.2
  // and show 3.
  if (now - timeA < 1) return;
  lastFPS = std::exchange(fps, 0);
  timeA = now;
  FrameText->SetText(Format("{0} fps", lastFPS));
}

void ShowFrameVersion::Describe(Fields& f) {
  FIELDS(f, ShowFrameRate, _ftimescale, isShowFps, isVersionText);
  OPTIONAL_FIELDS(f, versionPanel, FrameText, VersionText, StatusText);
}
