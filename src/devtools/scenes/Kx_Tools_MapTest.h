#pragma once

#include <vector>
#include "engine/base/Math.h"
#include "engine/objects/Component.h"

class Light;
class Particles;

/// Tunes the mood, light and cameras of a battle's map. Its values take effect whenever they are set.
class Kx_Tools_MapTest : public Component {
 public:
  void AmbiColGetSet();
  void EnvLightGetSet();
  void SetCameraZoom();
  void SetCameraBasePosition();
  void SkillcameraOnOff();
  void ApplyMapMood();
  void DeleteMapMood();
  void ParticleSysActive();
  void ParticleAnimation(float inTime);
  void OnButtonResetZoom();
  void OnButtonPlaceCameras();
  void OnCreate() override;
  void OnFirstFrame() override;
  void OnFieldsSet() override;
  void Describe(Fields& f) override;

 private:
  static constexpr float basePosition = -35;
  Ref<Object> mapMood, moodPanel, actMapMood, zoomPosition, cameraMovePosition, skillCamera;
  Ref<Light> envLight;
  std::vector<Ref<Object>> sliderRows;  // the light and its power, the ambient light, the zoom, the base point
  bool setLightColor = false, setAmbientColor = false;  // off: the values are read back from the scene
  Color lightColor{1, 1, 1, 1}, ambientColor{1, 1, 1, 1};
  float setLightPower = 1, cameraZoomZ = basePosition;
  bool enableCameraZoom = true;
  bool setCameraBase = false, setCameraBasePosition = false, resetSkillCameraPosition = false;  // each acts once
  Vec3 cameraBasePosition{9.35f, -2.2f, 7};
  std::vector<Ref<Particles>> particles;
};

/// Plays all emitters of the scene, and steps them in slow motion.
class Kx_Tools_ParticleController : public Component {
 public:
  void ParticleSysActive();
  void ParticleAnimation();
  void OnFirstFrame() override { ParticleSysActive(); }
  void Describe(Fields& f) override;

 private:
  std::vector<Ref<Particles>> particles;
};
