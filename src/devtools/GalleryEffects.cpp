/*
 * Starts samples of battle effects from buttons or from the page's payload. A table pairs each
 * name with a function that gets the page and finds in it the objects it needs. OnSet makes a
 * button for each row and keeps the payload; OnShow passes that to Begin, so both ways run the
 * same function. The cut scene is a coroutine and goes on after the click that started it.
 */
#include "devtools/GalleryEffects.h"

#include <utility>

#include "battle/view/scene/FX_VFX_Resource.h"
#include "data/resources/ResManager.h"
#include "engine/drawing/Camera.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "ui/UiSetters.h"
#include "ui/UnitLooks.h"
#include "ui/effects/KX_VFX_CameraFade.h"
#include "ui/effects/KX_VFX_CameraShaker.h"
#include "ui/effects/KX_VFX_SkillCamera.h"
#include "ui/effects/KX_VFX_UnitMotionGhosting.h"

REGISTER_COMPONENT(GalleryEffects);

namespace {
// Adds nothing to UnitLooks but a name of its own to register.
class GalleryUnit : public UnitLooks {};
REGISTER_COMPONENT(GalleryUnit);
}  // namespace

struct GalleryEffects::Effect {
  const char* name;
  void (*begin)(GalleryEffects& page);
};

// As initializers of a static member, the lambdas may use the private ShowAt and ShowCutScene.
const GalleryEffects::Effect GalleryEffects::effects[] = {
    {"Shake",
     [](GalleryEffects&) {
       using namespace KX_CameraShaker;
       KX_VFX_CameraShaker::Instance()->Shake(KX_CameraShakePresets::Critical());
     }},
    {"Fade",
     [](GalleryEffects& page) {
       auto* const fade = page.object->Find<KX_VFX_CameraFade>();
       // The current opacity chooses the direction: anything below 1, such as 0.4 in the middle of
       // a fade, calls FadeIn, and only a full 1 calls FadeOut.
       fade->Opacity() < 1 ? fade->FadeIn(1) : fade->FadeOut(1);
     }},
    {"Trail",
     [](GalleryEffects& page) {
       page.object->Find("Runner")->Get<Animator>()->Play("Run");
       page.object->Find<KX_VFX_UnitMotionGhosting>()->ghostOnOff(true);
     }},
    {"Drop",
     [](GalleryEffects& page) {
       // Each press adds another group, and nothing here takes the earlier ones away.
       page.ShowAt(page.object->Find("Fallen"), "ItemDrop_Group")
           ->Get<FX_VFX_Resource_Group>()
           ->SetResourceData({.nSilver1 = 150, .nSilver2 = 80, .nCrystal = 2, .nAP = 1});
     }},
    {"CutScene", [](GalleryEffects& page) { page.Start(page.ShowCutScene()); }},
};

/// As the battle does it: its camera is off meanwhile.
Routine GalleryEffects::ShowCutScene() {
  auto* const camera = object->Find<KX_VFX_SkillCamera>();
  // Taken before the skill camera starts and held over the wait, so that the camera switched on
  // again is the one that was switched off.
  const Ref<Camera> eye = Camera::Main();
  // Leaves before the main camera goes off, so a failed start has nothing to undo.
  if (!camera->SetSkillCamera(object->Find("Speaker")->Find<UnitLooks>(), "skillcamera_circle")) co_return;
  eye->SetEnabled(false);
  co_await Seconds(2.5f);
  eye->SetEnabled(true);
  camera->EndSkillCamera();
}

// The copy becomes a child of the page, not of the place. It takes the place's position once and
// doesn't follow it later.
Object* GalleryEffects::ShowAt(const Object* place, const std::string& effect) {
  Object* const shown = UtilFunction::AddChild(object, ResManager::GetResPrefab(effect));
  shown->SetPosition(place->Position());
  return shown;
}

void GalleryEffects::Begin(const std::string& name) {
  for (const Effect& effect : effects)
    if (name == effect.name) effect.begin(*this);
}

void GalleryEffects::OnSet(const Value& data) {
  RvController::OnSet(data);
  first_ = data.IsText() ? data.Text() : std::string();
  for (const Effect& effect : effects) {
    Object* const choice = UtilFunction::AddChild(Choices, ChoiceTemplate);
    choice->SetActive(true);
    auto* const button = choice->Get<Button>();
    UtilFunction::SetUI_ButtonText(button, effect.name);
    // Capturing by reference is fine here: effect is an element of the static table, which
    // outlives the buttons.
    button->onClick.Add(this, [this, &effect] { effect.begin(*this); });
  }
}

void GalleryEffects::OnShow() {
  RvController::OnShow();
  Begin(first_);
}

void GalleryEffects::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, Choices, ChoiceTemplate);
}
