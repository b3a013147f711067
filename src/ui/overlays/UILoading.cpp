/*
 * Switches the loading sign on and off and, while it shows, sweeps guageBar sideways once a second
 * in real time.
 */
#include "ui/overlays/UILoading.h"

#include "engine/base/Clock.h"
#include "engine/objects/Fields.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(UILoading);

void UILoading::OnCreate() {
  if (Claim()) ShowLoading(false);
}

void UILoading::ShowLoading(bool show) { UtilFunction::SetUI_ActiveSelf(_screen, show); }
bool UILoading::IsShowingLoading() const { return UtilFunction::GetUI_ActiveSelf(_screen.Get()); }

void UILoading::OnFrame() {
  if (!IsShowingLoading() || !guageBar) return;
  _elapsed += Clock::RealDeltaTime();
  if (_elapsed >= 1) _elapsed = 0;
  ShowGuageLoading();
}

void UILoading::ShowGuageLoading() {
  // Centres the sweep on 0: _elapsed 0 gives -90, 0.5 gives 0 and 0.75 gives 45. The height stays
  // as it was.
  if (guageBar) guageBar->SetAnchoredPosition({(_elapsed - 0.5f) * 180, guageBar->AnchoredPosition().y});
}

void UILoading::Describe(Fields& f) { FIELDS(f, _screen, guageBar); }
