/*
 * Lets sliders, buttons and keys try out camera shakes. The sliders write into the fields, the
 * buttons start shakes with these values, and OnFrame handles the keys, passes the values on to
 * the kept shake and rewrites the list. The field shake ties it together: it is null while no
 * shake is kept, and the fade buttons act on nothing else.
 */
#include "devtools/camera/KX_CameraShakeTest.h"

#include "devtools/small/ValueSliders.h"
#include "engine/base/Format.h"
#include "engine/device/Input.h"
#include "engine/objects/FieldList.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/objects/Scenes.h"
#include "engine/widgets/Text.h"
#include "ui/effects/KX_VFX_CameraShaker.h"

REGISTER_COMPONENT(KX_CameraShakeTest);

using KX_CameraShaker::KX_VFX_CameraShaker;

void KX_CameraShakeTest::OnFirstFrame() {
  // The pointers lead into this component, so a slider changes its field directly. Their order
  // must match sliderRows: three position values, three rotation values, then magnitude, roughness
  // and the two fade times.
  BindValueSliders(
      this, sliderRows,
      {&posInf.x, &posInf.y, &posInf.z, &rotInf.x, &rotInf.y, &rotInf.z, &magn, &rough, &fadeIn, &fadeOut});
}

void KX_CameraShakeTest::OnFrame() {
  if (Input::KeyDown(Key::R)) return OnButtonReload();
  KX_VFX_CameraShaker* const shaker = KX_VFX_CameraShaker::Instance();
  // Guards ShowList as well, which uses the shaker without a check of its own.
  if (!shaker) return;
  // Uses its own three fields, not the values of the sliders.
  if (Input::KeyDown(Key::Shift)) shaker->ShakeOnce(Magnitude, Roughness, 0, FadeOutTime);
  if (UstInstance && Input::KeyDown(Key::Control))
    shaker->Shake(KX_CameraShaker::KX_CameraShakePresets::SlashSide_Small());
  ShowKept();
  ShowList();
}

void KX_CameraShakeTest::ShowKept() {
  // The caption tells what the next press of the button does: delete the kept shake if there is
  // one, else create one.
  keepText->SetText(shake ? "인스턴스 값 삭제" : "인스턴스 값 생성");
  keptPanel->SetActive(shake != nullptr);
  if (!shake || !modValues) return;
  // Written on every frame while modValues is on. The influences reach the kept shake only here,
  // as OnButtonKeep doesn't pass them.
  shake->ScaleMagnitude = magn;
  shake->ScaleRoughness = rough;
  shake->PositionInfluence = posInf;
  shake->RotationInfluence = rotInf;
}

void KX_CameraShakeTest::ShowList() {
  // Indexed by the number of the shake's state, so the order must match that enum.
  constexpr const char* states[] = {"FadingIn", "FadingOut", "Sustained", "Inactive"};
  const auto told = [](Vec3 v) { return Format("({0:0.0}, {1:0.0}, {2:0.0})", v.x, v.y, v.z); };
  std::string text;
  int count = 0;
  if (showList)
    for (const auto& running : KX_VFX_CameraShaker::Instance()->ShakeInstances())
      text += Format(
          "#{0}: Magnitude: {1:F2}, Roughness: {2:F2}\n      Position Influence: {3}\n      Rotation Influence: {4}\n"
          "      State: {5}\n- - - - - - - - - - - - - - - - - - - - - - - - - - - - - -\n",
          ++count, running->Magnitude, running->Roughness, told(running->PositionInfluence),
          told(running->RotationInfluence), states[static_cast<int>(running->CurrentState())]);
  listText->SetText(text);
  // Height follows the number of entries: three shakes give 120 + 390 = 510, and a list that is
  // off gives 120.
  listPanel->SetHeight(static_cast<float>(120 + 130 * count));
}

void KX_CameraShakeTest::OnButtonKeep() {
  if (shake) {
    // Set before the fade, so that the shaker can drop the shake once it has faded. The pointer is
    // cleared last, because OnButtonFadeOut does nothing without it.
    shake->DeleteOnInactive = true;
    OnButtonFadeOut();
    shake = nullptr;
  } else if (KX_VFX_CameraShaker* shaker = KX_VFX_CameraShaker::Instance()) {
    shake = shaker->StartShake(magn, rough, fadeIn);
    // Keeps a faded shake with the shaker, so that OnButtonFadeIn can bring it back.
    shake->DeleteOnInactive = false;
  }
}

void KX_CameraShakeTest::OnButtonFadeOut() {
  if (shake) shake->StartFadeOut(fadeOut);
}

void KX_CameraShakeTest::OnButtonFadeIn() {
  if (shake) shake->StartFadeIn(fadeIn);
}

void KX_CameraShakeTest::OnButtonShake() {
  if (KX_VFX_CameraShaker* shaker = KX_VFX_CameraShaker::Instance())
    shaker->ShakeOnce(magn, rough, fadeIn, fadeOut, posInf, rotInf);
}

void KX_CameraShakeTest::OnButtonReload() { Scenes::Load(object->InScene()->Name()); }

void KX_CameraShakeTest::Describe(Fields& f) {
  FIELDS(f, posInf, rotInf, magn, rough, fadeIn, fadeOut, Magnitude, Roughness, FadeOutTime, UstInstance, sliderRows,
         keptPanel, listPanel, keepText, listText);
  CALLS(f, OnButtonKeep, OnButtonFadeOut, OnButtonFadeIn, OnButtonShake, OnButtonReload, OnModValues, OnShowList);
}
