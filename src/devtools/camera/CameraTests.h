#pragma once

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

/// Zoom, attacks and shakes of a test scene, each for a button.
class KX_Test_CamTestController : public Component {
 public:
  void testCameraZoom();
  void testCameraBase();
  void unit01Attack() { Attack(Unit01); }
  void unit02Attack() { Attack(Unit02); }
  void Enemy01Attack() { Attack(Enemy01); }
  void Enemy02Attack() { Attack(Enemy02); }
  void testCamShaker();
  void testCamShaker2();
  void Describe(Fields& f) override;

 private:
  static void Attack(const Object* unit);
  Ref<Object> mainCam, Unit01, Unit02, Enemy01, Enemy02;
};

/// Glides after its target.
class KX_Test_CameraFallow : public Component {
 public:
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<Object> camTarget;
  float fallowTime = 0.5f;
  Vec3 velocity;
};

/// Logs when the pointer gets to the collider of its object.
class MouseTest : public Component {
 public:
  void OnMouseTestDown1();
  void OnCreate() override;
  void Describe(Fields& f) override;
};

/// Marks a unit of a test scene.
class KX_Testunit_Control : public Component {};
