/*
 * Runs a timed line of text that fades in, stands and fades out. ShowToolTip ends the routine in
 * progress and starts Show, which sets the text, fits its width, drives the alpha frame by frame
 * and hides the screen at the end; HideTooltip cuts this short.
 */
#include "ui/overlays/NoticeLine.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/LayoutGroup.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(UIToastMsg);
REGISTER_COMPONENT(UIGMMsg);

namespace {

/// Long texts break into lines of about the same length, so that no last word stands alone.
float WidthFor(float text) {
  constexpr float widest = 720, roomForAPhrase = 90;
  // A width of 1000 needs 2 lines: 1000 / 2 + 90 = 590. For 1400 it would be 790, so the limit of
  // 720 holds.
  return text > widest ? std::min(text / std::ceil(text / widest) + roomForAPhrase, widest) : text;
}

}  // namespace

void NoticeLine::ShowToolTip(const std::string& text, float duration, float posY) {
  if (_pos) _pos->SetLocalPosition({0, posY, 0});
  // Otherwise the routine of the text before would go on fading and then hide the new one.
  StopAllRoutines();
  Start(Show(Written(text), duration));
}

Routine NoticeLine::Show(std::string text, float duration) {
  UtilFunction::SetUI_ActiveSelf(_screen, true);
  if (_text) {
    _text->SetText(text);
    _text->object->GetOrAdd<LayoutElement>()->Set(WidthFor(_text->PreferredWidth()), -1);
  }
  const double start = Clock::Time();
  const float quarter = duration / 4;
  for (float time = 0; time < duration; time = static_cast<float>(Clock::Time() - start)) {
    // With a duration of 4 the alpha climbs during the first second, stays at 1 and falls during
    // the last: at 0.5 and at 3.5 it is 0.5. A duration of 0 never gets here and hides at once.
    if (_BG) _BG->SetAlpha(Clamp01(std::min(time, duration - time) / quarter));
    co_await NextFrame();
  }
  Hide();
}

void NoticeLine::HideTooltip() {
  StopAllRoutines();
  Hide();
}
void NoticeLine::Hide() { UtilFunction::SetUI_ActiveSelf(_screen, false); }
bool NoticeLine::IsShowingToolTip() const { return UtilFunction::GetUI_ActiveSelf(_screen.Get()); }

void NoticeLine::IsClicked(bool isclick) {
  if (!_frameButton) return;
  if (Graphic* target = _frameButton->TargetGraphic()) target->SetTakesTouches(isclick);
  _frameButton->SetEnabled(isclick);
}

void NoticeLine::Describe(Fields& f) {
  FIELDS(f, _screen, _pos, _text, _BG);
  OPTIONAL_FIELDS(f, _frameButton);
  CALLS(f, OnCloseButton);
}

std::string UIGMMsg::Written(const std::string& text) const { return Replace(text, "\\n", "\n"); }
