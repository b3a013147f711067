/*
 * Fades a camera's picture by laying a sheet of colour over it, whose alpha is one minus the
 * opacity. The fade calls only record where to start, where to end and when; the late frame works
 * out the opacity from the clock and hands it to the sheet and to the material copy.
 */
#include "ui/effects/KX_VFX_CameraFade.h"

#include "engine/base/Clock.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Rendering.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(KX_VFX_CameraFade);

/// Over the finished picture lies a sheet of the colour: what it hides is what the fade takes away.
void KX_VFX_CameraFade::OnCreate() {
  if (!material) material = Material::Create("Orvane/KX_FadeCameraShader");
  camMaterial = material->Copy();
  constexpr int aboveAll = 30000;
  Object* sheet = Object::Create("CameraFade", object);
  sheet->MakeUi();
  Canvas* canvas = sheet->Add<Canvas>();
  canvas->SetMode(Canvas::Mode::ThroughCamera);
  if (Camera* camera = object->Get<Camera>()) {
    canvas->SetCamera(camera);
    // Just beyond the near plane, since whatever lies nearer is clipped: a near plane of 0.3 puts
    // the sheet at 0.303.
    canvas->SetPlaneDistance(camera->NearPlane() * 1.01f);  // before all that it draws
  }
  canvas->SetSortingOrder(aboveAll);
  cover_ = UtilFunction::AddUIImage(sheet, "Cover");
  cover_->object->Stretch();
  cover_->SetTakesTouches(false);
  cover_->object->SetActive(false);
}

void KX_VFX_CameraFade::Begin(float from, std::int32_t to, float seconds) {
  duration = seconds;
  startTime = Clock::Time();
  startOpacity = from;
  endOpacity = to;
  isFading = true;
}
// Starts from the present opacity, so a fade that interrupts another goes on without a jump.
void KX_VFX_CameraFade::FadeIn(float seconds) { Begin(opacity, 1, seconds); }
void KX_VFX_CameraFade::FadeOut(float seconds) { Begin(opacity, 0, seconds); }
void KX_VFX_CameraFade::FadeStart(float seconds) {
  Begin(0.5f, 1, seconds);
  camMaterial->SetFloat("_opacity", 0.5f);
}

void KX_VFX_CameraFade::OnLateFrame() {
  if (isFading && duration > 0) {
    const auto passed = static_cast<float>(Clock::Time() - startTime);
    // From 0.5 to 1 in 2 seconds, one second gives 0.75, and so a sheet with alpha 0.25.
    opacity = Lerp(startOpacity, static_cast<float>(endOpacity), passed / duration);
    isFading = opacity != static_cast<float>(endOpacity);
  }
  UtilFunction::SetUI_ActiveSelf(cover_, opacity != 1);
  if (opacity == 1 || !cover_) return;
  camMaterial->SetColor("_Color", color);
  camMaterial->SetFloat("_opacity", opacity);
  cover_->SetColor(color.WithAlpha(1 - opacity));
}

void KX_VFX_CameraFade::OnDisable() { UtilFunction::SetUI_ActiveSelf(cover_, false); }

void KX_VFX_CameraFade::Describe(Fields& f) {
  FIELDS(f, opacity, color);
  OPTIONAL_FIELDS(f, material);
  CALLS(f, FadeIn, FadeOut, FadeStart);
}
