#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

class Camera;
class FrontIngameBG;
class KX_Test_FlotFallow;
class KX_VFX_SkillCamera;
class PlayerBase;

/// The battle's camera. It stands on the rig, which follows a target; below it are pivots that pan, tilt and zoom.
/// A "view" is (pan x, depth, zoom); the more negative the zoom, the farther away.
class InGameCameraControl : public Component {
 public:
  static InGameCameraControl* GetInstance() { return instance; }  // none outside a battle

  // --- The view
  void UpdateCameraSetting(std::int32_t nStageMapID);
  void InitTargetMoveCamera();
  Vec3 GetMoveAndZoomCamera() const;
  void SetMoveAndZoomCamera(Vec3 pos);  // pan x, pan height, zoom
  float getDiffZ() const;               // 1 at the map's own zoom, more when nearer
  bool CheckOutScreen(Vec3 targetPos) const;
  void InGameHeroArrangeStart(std::int32_t nStageMapID);
  void InGameHeroArrangeEnd(std::int32_t nStageMapID);
  void InGameUnitInfoStatus(bool bInfoStatus, std::int32_t nStageMapID);
  void BossRaidTurnCamera(bool bStart, std::int32_t nStageMapID);
  Routine DelayBossRaidTurnCamera(float nDelay, bool bStart, std::int32_t nStageMapID);

  // --- Following
  void SetTargetCamera(Vec3 TargetPos, float nNormalizedValue, bool bOutScreen);
  void StopTargetCamera();
  void SetDeadTargetCamera(Vec3 TargetPos);  // once in a battle
  /// The camera neither centres on a unit nor walks along with it.
  bool CameraMove(PlayerBase* /*unit*/, bool /*bCenter*/) { return false; }  // uncalled
  void SetMoveCamera(Vec3 /*targetPoint*/) {}                                // uncalled

  // --- Cut-scenes
  void PlayCutScene(PlayerBase* sPlayerBase, const std::string& sKey, Vec3 sPos, bool bPlay, bool bControlEnvLight,
                    float nTimeScale);
  void SetSkillCamera(PlayerBase* sTargetUnit, const std::string& sKey);
  void EndSkillCamera();
  void CreateFrontBG() {}  // it is part of the scene
  void SetFrontBGEnable(bool bEnable);

  // --- Fingers and mouse (InGameCameraControl_Touch.cpp)
  void UpdateMapControll();
  void MapControllInPhone();
  void MapControllInPC();  // uncalled
  Vec2 Scroll(Vec2 delta);

  void OnCreate() override;
  void OnFirstFrame() override;
  void OnFrame() override;
  void OnDestroy() override;
  void Describe(Fields& f) override;

  Ref<Object> camTarget, Rotatecamera, Movecamera, Zoomcamera;
  Ref<Camera> camera;  // its orthographic size scales drags
  Ref<KX_Test_FlotFallow> sKX_Test_FlotFallow;
  Ref<KX_VFX_SkillCamera> m_sCameraCutscene;
  Ref<FrontIngameBG> sFrontIngameBG;

  bool bUnitMoveCameraAnimation = false;  // a walk has made the camera follow
  bool bDeadAnimation = false;            // the death camera has run
  Vec3 MinScroll{0, 0, -50}, MaxScroll{15, 15, -25};
  float currentZoom = 0;  // where the pinch wants the zoom

 private:
  void Follow();
  void ShowOverview(std::int32_t nStageMapID, float unitsPerSecond);
  Routine LerpToPoint(Vec3 target);
  Routine BossRaidLerpToPoint(Vec3 target);
  Routine MoveView(Vec3 target, float unitsPerSecond);
  Routine FinishMove(Vec3 target);
  void StartCutScene(PlayerBase* unit, const std::string& key, bool controlsLight, float timeScale);
  void EndCutScene(PlayerBase* unit);
  void BeginDrag(Vec2 point);
  void Drag(Vec2 point);
  void Pinch();
  void ZoomByWheel();
  void ApplyZoom(float share);  // of the way to currentZoom

  static inline Ref<InGameCameraControl> instance;
  float zoomSpeed = 5, minZoomDistance = 8, maxZoomDistance = 30, dragSpeed = 1, touchZoomSpeed = 0;
  bool bZoomOn = false, bScrollOn = false, m_bClickUI = false;
  Vec2 prevMousePos, beginTouchMousePos;
  Vec3 prevInGameCameraPos;  // the view to come back to
  float InitPosZ = 20;
  Color PrevEnvColor = Colors::clear;
  RoutineHandle lightReturns_;
  float fallowTime = 0.35f, m_nLastFixedPos = 0.01f, nFixedMoveY = -2.2f;
  Vec3 velocity;
  float m_nCameraMoveTime = 0, m_nCameraMoveDeltaTime = 0;  // it follows while the first is ahead
  bool bLastFixed = false;                                  // and then settles
  bool bUpdateCamTargetMove = false;
};
