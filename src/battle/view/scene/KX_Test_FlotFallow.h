#pragma once

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

/// The joint of the camera's rig that leans in for a blow, and rushes in for the last one.
class KX_Test_FlotFallow : public Component {
 public:
  void SetZoomPostion(bool bInit, bool bDirectPos);  // bInit: back out, else in
  void DeadZoom();
  void StopTargetCamera();
  /// These two only change the goal.
  void SetCamPosition();
  void SetCamBasePosition();

  void OnFrame() override;
  void Describe(Fields& f) override;

  bool bRunningZoom = false;  // it is in, or on its way there

 private:
  void Step();
  void SetZ(float z);
  Routine FinishZoom(Vec3 goal);

  float OffSetZ = 0, InitOffSetZ = 1.5f, posZ = 0, velocity = 0, fallowTime = 0.3f, m_nLastFixedPos = 0.01f;
  float m_nCameraMoveTime = 0, m_nCameraMoveDeltaTime = 0;
  bool bLastFixed = false;
};
