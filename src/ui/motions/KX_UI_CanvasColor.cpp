/*
 * Derives one opacity from the clock and hands it to the graphics through onAlphachanged, to which
 * the component itself subscribes. Begin() notes the two ends and the starting time, and its
 * routine then calls FadeInOut() every 0.05 seconds.
 */
#include "ui/motions/KX_UI_CanvasColor.h"

#include "engine/base/Clock.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Graphic.h"

REGISTER_COMPONENT(KX_UI_CanvasColor);

void KX_UI_CanvasColor::OnCreate() {
  // The list is taken once: graphics that are inactive now, or are added later, don't fade.
  for (Graphic* graphic : object->FindAll<Graphic>(Search::ActiveOnly)) cRend.push_back(graphic);
  onAlphachanged.Add(this, &KX_UI_CanvasColor::SetcRendAlpha);
}

void KX_UI_CanvasColor::SetAlphaValue(float alphaValue) {
  // Listeners run before opacity is stored, so AlphaValue() still gives them the former value.
  onAlphachanged(alphaValue);
  opacity = alphaValue;
}
/// By the tint, so that each keeps the transparency of its own colour.
void KX_UI_CanvasColor::SetcRendAlpha(float val) {
  for (Graphic* graphic : cRend)
    if (graphic) graphic->SetTint(graphic->Tint().WithAlpha(val));
}

void KX_UI_CanvasColor::Begin(float from, std::int32_t to, float seconds) {
  // A fade still under way must end first, or two routines would step the same fields.
  fading_.Stop();
  duration = seconds;
  startTime = Clock::Time();
  startOpacity = from;
  endOpacity = to;
  isFading = true;
  fading_ = Start(Fade(seconds));
}
void KX_UI_CanvasColor::FadeIn(float seconds) { Begin(0, 1, seconds); }
void KX_UI_CanvasColor::FadeOut(float seconds) { Begin(1, 0, seconds); }

Routine KX_UI_CanvasColor::Fade(float seconds) {
  constexpr float step = 0.05f;
  for (float t = 0; t < seconds; t += step) {
    FadeInOut();
    co_await Seconds(step);
  }
}

void KX_UI_CanvasColor::FadeInOut() {
  if (!isFading || duration <= 0) return;
  const auto passed = static_cast<float>(Clock::Time() - startTime);
  // Taken from the time passed, not from the number of steps, so a late step doesn't hold the
  // value back: 0.5 seconds into a fade in of 2 seconds, it is 0.25.
  SetAlphaValue(Lerp(startOpacity, static_cast<float>(endOpacity), passed / duration));
  isFading = opacity != static_cast<float>(endOpacity);
}

void KX_UI_CanvasColor::Describe(Fields& f) { CALLS(f, FadeIn, FadeOut, FadeInOut); }
