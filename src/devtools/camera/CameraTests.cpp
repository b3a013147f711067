/*
 * Holds small components for trying out cameras in a scene. The controller's methods look up the
 * component they need on each call and do nothing if the object lacks it, but the object fields
 * themselves must be set. The other components work alone: one follows a target frame by frame,
 * one logs the pointer.
 */
#include "devtools/camera/CameraTests.h"

#include <limits>
#include "battle/flow/attack/ActionCallFuntion.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/motion/Animator.h"
#include "engine/objects/FieldList.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Collider.h"
#include "ui/effects/KX_CameraFollow.h"

REGISTER_COMPONENT(KX_Test_CamTestController);
REGISTER_COMPONENT(KX_Test_CameraFallow);
REGISTER_COMPONENT(MouseTest);
REGISTER_COMPONENT(KX_Testunit_Control);

void KX_Test_CamTestController::testCameraZoom() {
  if (auto* follow = mainCam->Get<KX_CameraFollow>()) follow->SetCamZoomPosition();
}

void KX_Test_CamTestController::testCameraBase() {
  if (auto* follow = mainCam->Get<KX_CameraFollow>()) follow->SetCamBasePosition();
}

// Shared by the four attack methods in the header, which differ only in the unit they pass.
void KX_Test_CamTestController::Attack(const Object* unit) {
  if (auto* animator = unit->Get<Animator>()) animator->SetTrigger("triggerAttack1");
}

void KX_Test_CamTestController::testCamShaker() {
  // The shake goes through the unit's own event receiver, not straight to the shaker. The first
  // unit sends 101 and the second 102.
  if (auto* receiver = Unit01->Get<ActionCallFuntion>()) receiver->event_camerashaker(101);
}

void KX_Test_CamTestController::testCamShaker2() {
  if (auto* receiver = Unit02->Get<ActionCallFuntion>()) receiver->event_camerashaker(102);
}

void KX_Test_CamTestController::Describe(Fields& f) {
  FIELDS(f, mainCam, Unit01, Unit02, Enemy01, Enemy02);
  CALLS(f, testCameraZoom, testCameraBase, unit01Attack, unit02Attack, Enemy01Attack, Enemy02Attack, testCamShaker,
        testCamShaker2);
}

void KX_Test_CameraFallow::OnFrame() {
  if (!camTarget) return;
  // velocity is a member because SmoothDamp reads and updates it on each frame; a local one would
  // lose the speed in between. The infinite limit means the speed has no cap, so fallowTime alone
  // sets the pace.
  object->SetPosition(SmoothDamp(object->Position(), camTarget->Position(), velocity, fallowTime,
                                 std::numeric_limits<float>::infinity(), Clock::DeltaTime()));
}

void KX_Test_CameraFallow::Describe(Fields& f) { FIELDS(f, camTarget, fallowTime); }

void MouseTest::OnCreate() {
  // Adds a collider if the object has none. Both events lead to one method, so moving in and then
  // pressing logs twice.
  Collider& collider = *object->GetOrAdd<Collider>();
  collider.onEntered.Add(this, &MouseTest::OnMouseTestDown1);
  collider.onPressed.Add(this, &MouseTest::OnMouseTestDown1);
}

void MouseTest::OnMouseTestDown1() { Log::Line("Test"); }
void MouseTest::Describe(Fields& f) { CALLS(f, OnMouseTestDown1); }
