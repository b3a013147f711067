/*
 * Moves values between the fields, their sliders and the scene's lights and cameras. OnCreate
 * fills empty references by name, then OnFirstFrame reads the scene into the fields and binds the
 * sliders. From then on slider changes go through OnFieldsSet, where flags decide whether a light
 * value is written to the scene or read back from it. Camera requests are flags too, cleared in
 * the step that carries them out. Two components share the helpers that play emitters and step
 * them slowly.
 */
#include "devtools/scenes/Kx_Tools_MapTest.h"

#include "devtools/small/ValueSliders.h"
#include "engine/base/Clock.h"
#include "engine/drawing/Rendering.h"
#include "engine/motion/Particles.h"
#include "engine/objects/FieldList.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(Kx_Tools_MapTest);
REGISTER_COMPONENT(Kx_Tools_ParticleController);

namespace {
// Searches only while the reference is empty, so one that is already set wins over the name, and a
// failed search is tried again on the next call.
Object* LookUp(Ref<Object>& field, std::string_view name) {
  if (!field) field = FindObject(name);
  return field;
}

// The result is a list of the emitters found now; those that appear later join only when it is
// made again.
std::vector<Ref<Particles>> Played(const std::vector<Particles*>& emitters) {
  for (Particles* emitter : emitters) emitter->Play();
  return {emitters.begin(), emitters.end()};
}

void StepSlowly(const std::vector<Ref<Particles>>& emitters) {
  constexpr float slowness = 0.3f;
  for (Particles* emitter : emitters) {
    if (!emitter) continue;
    emitter->Pause();  // or it runs on by itself
    // Advances by 0.3 of the frame time, so a frame of 0.02 s moves the particles on by 0.006 s.
    // It has to be called every frame to look continuous.
    emitter->Simulate(slowness * Clock::DeltaTime());
  }
}
}  // namespace

void Kx_Tools_MapTest::OnCreate() {
  LookUp(moodPanel, "MoodPanel");
  LookUp(zoomPosition, "CameraZoomPosition");
  LookUp(cameraMovePosition, "Camera_Move_postion");
  LookUp(skillCamera, "SkillCamera");
  DeleteMapMood();
}

/// The sliders begin with what the scene has, and from then on say what it gets.
void Kx_Tools_MapTest::OnFirstFrame() {
  // Must come before the binding: with both light flags off it fetches the scene's values, which
  // the sliders then start from.
  OnFieldsSet();
  BindValueSliders(this, sliderRows,
                   {&lightColor.r, &lightColor.g, &lightColor.b, &setLightPower, &ambientColor.r, &ambientColor.g,
                    &ambientColor.b, &cameraZoomZ, &cameraBasePosition.x, &cameraBasePosition.y, &cameraBasePosition.z},
                   [this] {
                     // Without these flags OnFieldsSet would overwrite the slider's new value with
                     // the scene's old one. The base point still waits for OnButtonPlaceCameras.
                     setLightColor = setAmbientColor = true;
                     OnFieldsSet();
                   });
}

void Kx_Tools_MapTest::OnButtonResetZoom() {
  setCameraBase = true;
  SetCameraZoom();
}

void Kx_Tools_MapTest::OnButtonPlaceCameras() {
  setCameraBasePosition = resetSkillCameraPosition = true;
  SetCameraBasePosition();
}

void Kx_Tools_MapTest::OnFieldsSet() {
  AmbiColGetSet();
  EnvLightGetSet();
  SetCameraZoom();
  SetCameraBasePosition();
}

void Kx_Tools_MapTest::AmbiColGetSet() {
  if (setAmbientColor)
    Lighting::SetAmbient(ambientColor);
  else
    ambientColor = Lighting::Ambient();
}

// Without a light the flag is dropped, so a light found by a later call is read first, unless the
// flag has been set again by then.
void Kx_Tools_MapTest::EnvLightGetSet() {
  if (const Object* lamp = envLight ? nullptr : FindObject("EnvLight")) envLight = lamp->Get<Light>();
  if (!envLight) {
    setLightColor = false;
  } else if (setLightColor) {
    envLight->color = lightColor;
    envLight->intensity = setLightPower;
  } else {
    lightColor = envLight->color;
    setLightPower = envLight->intensity;
  }
}

void Kx_Tools_MapTest::SetCameraZoom() {
  if (!zoomPosition) return;
  // The request is taken only after the check above, so it stays pending while the object is
  // missing. A reset puts the zoom back to -35 even if enableCameraZoom is off.
  const bool resets = std::exchange(setCameraBase, false);
  if (resets) cameraZoomZ = basePosition;
  if (resets || enableCameraZoom) zoomPosition->SetLocalPosition({0, 0, cameraZoomZ});
}

void Kx_Tools_MapTest::SetCameraBasePosition() {
  if (cameraMovePosition && std::exchange(setCameraBasePosition, false))
    cameraMovePosition->SetPosition(cameraBasePosition);
  // The reference is tested first, so the flag is not used up while there is no camera to move.
  if (skillCamera && std::exchange(resetSkillCameraPosition, false)) skillCamera->SetPosition(cameraBasePosition);
}

// With an empty reference a call only looks the camera up; the next one switches it.
void Kx_Tools_MapTest::SkillcameraOnOff() {
  if (skillCamera)
    skillCamera->SetActive(!skillCamera->Active());
  else
    LookUp(skillCamera, "SkillCamera");
}

void Kx_Tools_MapTest::ApplyMapMood() {
  // The old copy goes first, so there is at most one. If the panel or the template is missing, the
  // map is left without a mood.
  DeleteMapMood();
  if (!LookUp(moodPanel, "MoodPanel") || !mapMood) return;
  actMapMood = Object::Copy(mapMood, moodPanel);
  actMapMood->SetLocalScale(1);
  actMapMood->Stretch();
}

void Kx_Tools_MapTest::DeleteMapMood() {
  if (actMapMood) Object::DestroyNow(actMapMood);
}

void Kx_Tools_MapTest::ParticleSysActive() { particles = Played(object->FindAll<Particles>(Search::ActiveOnly)); }
// The time passed in is ignored; the step follows the frame clock.
void Kx_Tools_MapTest::ParticleAnimation(float) { StepSlowly(particles); }

void Kx_Tools_MapTest::Describe(Fields& f) {
  FIELDS(f, setLightColor, lightColor, setLightPower, setAmbientColor, ambientColor, cameraZoomZ, enableCameraZoom,
         setCameraBase, cameraBasePosition, setCameraBasePosition, resetSkillCameraPosition);
  OPTIONAL_FIELDS(f, mapMood, moodPanel, actMapMood, envLight, zoomPosition, cameraMovePosition, skillCamera,
                  sliderRows);
  CALLS(f, ApplyMapMood, DeleteMapMood, SkillcameraOnOff, ParticleSysActive, ParticleAnimation, OnButtonResetZoom,
        OnButtonPlaceCameras);
}

void Kx_Tools_ParticleController::ParticleSysActive() { particles = Played(FindAllInScenes<Particles>()); }
void Kx_Tools_ParticleController::ParticleAnimation() { StepSlowly(particles); }
void Kx_Tools_ParticleController::Describe(Fields& f) { CALLS(f, ParticleSysActive, ParticleAnimation); }
