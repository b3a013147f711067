/*
 * Eases an object's local z towards a goal and leaves x and y alone. SetZoomPostion sets the goal
 * and a deadline on the component's own clock; OnFrame steps until the deadline and then on until
 * the goal is near. DeadZoom ends that easing before it starts its own routine, so the two do not
 * both write the position.
 */
#include "battle/view/scene/KX_Test_FlotFallow.h"

#include <limits>

#include "engine/base/Clock.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(KX_Test_FlotFallow);

void KX_Test_FlotFallow::Describe(Fields& f) { FIELDS(f, InitOffSetZ, fallowTime); }

void KX_Test_FlotFallow::OnFrame() {
  if (m_nCameraMoveTime > m_nCameraMoveDeltaTime) {
    Step();
    bLastFixed = true;
  } else if (bLastFixed) {
    Step();
    // Easing only creeps up to its goal, so within 0.01 of it the value is set exactly and the
    // stepping ends.
    if (std::abs(posZ - OffSetZ) < m_nLastFixedPos) {
      bLastFixed = false;
      SetZ(OffSetZ);
    }
  }
  m_nCameraMoveDeltaTime += Clock::DeltaTime();
}

void KX_Test_FlotFallow::Step() {
  if (Clock::DeltaTime() <= 0) return;
  SetZ(SmoothDamp(object->LocalPosition().z, OffSetZ, velocity, fallowTime, std::numeric_limits<float>::infinity(),
                  Clock::DeltaTime()));
}

void KX_Test_FlotFallow::SetZ(float z) { object->SetLocalPosition({object->LocalPosition().XY(), posZ = z}); }

void KX_Test_FlotFallow::SetCamPosition() {
  OffSetZ = InitOffSetZ;
  bRunningZoom = true;
}

void KX_Test_FlotFallow::SetCamBasePosition() {
  OffSetZ = 0;
  bRunningZoom = false;
}

void KX_Test_FlotFallow::SetZoomPostion(bool bInit, bool bDirectPos) {
  if (bInit)
    SetCamBasePosition();
  else
    SetCamPosition();
  if (bDirectPos) SetZ(OffSetZ);
  m_nCameraMoveTime = m_nCameraMoveDeltaTime + fallowTime;
}

void KX_Test_FlotFallow::StopTargetCamera() {
  m_nCameraMoveTime = 0;
  bLastFixed = false;
}

void KX_Test_FlotFallow::DeadZoom() {
  constexpr float closeUp = 14;
  StopTargetCamera();
  Start(FinishZoom({object->LocalPosition().XY(), closeUp}));
}

Routine KX_Test_FlotFallow::FinishZoom(Vec3 goal) {
  constexpr float speed = 12.5f, braking = 0.75f;
  const Vec3 start = object->LocalPosition();
  for (float done = 0; done < 1;) {
    // Progress slows from a rate of 12.5 to 3.125 at the goal. With a braking of 1 the rate would
    // fade to nothing there and the loop might not end.
    done += Clock::DeltaTime() * speed * (1 - braking * done);
    object->SetLocalPosition(Lerp(start, goal, done));
    co_await EndOfFrame();
  }
  // The last step may carry done past 1, so the goal is set exactly.
  object->SetLocalPosition(goal);
}
