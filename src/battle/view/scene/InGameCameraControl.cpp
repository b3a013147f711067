/*
 * Drives the battle's camera through nested objects: the rig glides after a target marker, while
 * the pivots below it pan, tilt and zoom. A map's row gives the starting view and the limits to
 * which panning, zooming and scripted moves are clamped. Each frame handles input, then following,
 * then the clock that following is timed by, and input is ignored while the rig follows. An
 * overview saves the current view before it moves, so that a later call can return to it. A
 * cut-scene locks input and may swap cameras and darken the light; its end gives these back.
 */
#include "battle/view/scene/InGameCameraControl.h"

#include <algorithm>
#include <limits>

#include "battle/model/GameManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/view/hud/controls/InGameOptionManager.h"
#include "battle/view/hud/rounds/UICutSceneSkillInfoManager.h"
#include "battle/view/hud/units/UIUnitOverlayManager.h"
#include "battle/view/scene/InGameCamera.h"
#include "battle/view/scene/InGameManager.h"
#include "battle/view/scene/KX_Test_FlotFallow.h"
#include "core/log/Log.h"
#include "data/stage/DataStage_Mapcamera.h"
#include "engine/base/Clock.h"
#include "engine/device/Input.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Rendering.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "net/records/BattleResult.h"
#include "ui/Presentation.h"
#include "ui/UiSetters.h"
#include "ui/effects/KX_VFX_SkillCamera.h"

REGISTER_COMPONENT(InGameCameraControl);

namespace {
constexpr float quickViewChange = 100, raidViewChange = 20;  // units a second

// Callers test the result, because a map may have no row of its own.
auto MapCameraOf(std::int32_t map) { return DataStage_Mapcamera::Instance()->GetResource(map); }
}  // namespace

void InGameCameraControl::Describe(Fields& f) {
  FIELDS(f, camTarget, Rotatecamera, Movecamera, Zoomcamera, camera, sKX_Test_FlotFallow, m_sCameraCutscene);
  OPTIONAL_FIELDS(f, sFrontIngameBG);
  FIELDS(f, zoomSpeed, minZoomDistance, maxZoomDistance, dragSpeed, bScrollOn, fallowTime, nFixedMoveY);
}

// Pinching reads two touches at once, hence the multi-touch.
void InGameCameraControl::OnCreate() {
  instance = this;
  Input::SetMultiTouch(true);
}

// The pinch adds to currentZoom, so it has to start from the zoom the scene shows; otherwise the
// first pinch would ease the view towards 0.
void InGameCameraControl::OnFirstFrame() { currentZoom = Zoomcamera->LocalPosition().z; }

// The check keeps a newer camera registered if it took over the instance before this one went.
void InGameCameraControl::OnDestroy() {
  if (instance == this) instance = nullptr;
}

// Input comes first and so goes by the following state that Follow left in the previous frame. The
// clock advances last: a target set at clock 10 with a fallowTime of 0.35 is followed until the
// clock reaches 10.35.
void InGameCameraControl::OnFrame() {
  UpdateMapControll();
  Follow();
  m_nCameraMoveDeltaTime += Clock::DeltaTime();
}

// --- The view

Vec3 InGameCameraControl::GetMoveAndZoomCamera() const {
  return {Movecamera->LocalPosition().x, Movecamera->LocalPosition().z, Zoomcamera->LocalPosition().z};
}

// Not the inverse of the getter: the second value here is the pivot's height, there it is the
// depth. Depth stays as it is, so a view from GetMoveAndZoomCamera can't be passed in directly.
void InGameCameraControl::SetMoveAndZoomCamera(Vec3 pos) {
  Movecamera->SetLocalPosition({pos.XY(), Movecamera->LocalPosition().z});
  Zoomcamera->SetLocalPosition({Zoomcamera->LocalPosition().XY(), pos.z});
}

void InGameCameraControl::UpdateCameraSetting(std::int32_t nStageMapID) {
  auto row = MapCameraOf(nStageMapID);
  // Row 0 serves maps without their own. If that is missing too, the scene's placement and the
  // present limits stay, and the zoom in use becomes the reference, for which getDiffZ gives 1.
  if (!row) row = MapCameraOf(0);
  if (!row) {
    InitPosZ = Zoomcamera->LocalPosition().z;
    return;
  }
  const stResData_Mapcamera& view = row->excelData;
  camTarget->SetPosition({view.start_x, nFixedMoveY, view.start_y});
  // Puts the rig on the marker at once; without this it would stay where it was, since Follow
  // moves it only after a target has been set.
  InitTargetMoveCamera();
  Zoomcamera->SetLocalPosition({0, 0, view.start_z});
  // The limits are a centre with a reach to both sides: a centre of 7 and a range of 5 allow 2 to
  // 12. Their y bounds the pan's depth, not its height, and their z bounds the zoom.
  const Vec3 centre{view.camera_x, view.camera_y, view.camera_z};
  const Vec3 range{view.camera_range_x, view.camera_range_y, view.camera_range_z};
  MinScroll = centre - range;
  MaxScroll = centre + range;
  Rotatecamera->SetAngles({view.start_rotate_x, Rotatecamera->Angles().y, Rotatecamera->Angles().z});
  // Taken after the new zoom is set, so that a return without a preceding overview leads to this
  // map's opening view.
  prevInGameCameraPos = GetMoveAndZoomCamera();
  InitPosZ = view.start_z;
}

void InGameCameraControl::InitTargetMoveCamera() { object->SetPosition(camTarget->Position()); }

// With InitPosZ at -30, a zoom of -30 gives 1, -20 gives about 1.42 and -40 about 0.79. A zoom of
// 0 would divide by zero and is answered with 1.
float InGameCameraControl::getDiffZ() const {
  constexpr float slope = 0.8390996f;  // of a tilt of 40 degrees
  const float zoom = Zoomcamera->LocalPosition().z;
  return zoom == 0 ? 1 : 1 - (slope - InitPosZ / zoom * slope);
}

// Works in viewport fractions, 0 to 1 across the screen, and counts a margin along the edges as
// outside. The band is narrowest when the camera follows all movement, so that it reacts before a
// unit gets near the edge.
bool InGameCameraControl::CheckOutScreen(Vec3 targetPos) const {
  const Ref<GameManager> battle = GameManager::GetInstance();
  const Vec3 seen = InGameManager::Instance()->gameCameraMain->WorldToViewport(targetPos);
  const bool followsAll = battle->m_eCameraMoving == StageGameCameraMovingType::All_Moving;
  const float bottom = followsAll ? 0.25f : 0.08f;
  const float top = followsAll ? 0.65f : battle->m_eAreaModeType == AreaModeType::BossRaidDungeon ? 0.73f : 0.85f;
  return seen.x < 0.06f || seen.x > 0.94f || seen.y < bottom || seen.y > top;
}

// Remembers the present view, then moves to the map's starting pan at MinScroll.z, the farthest
// zoom allowed. Without a row it neither saves nor moves.
void InGameCameraControl::ShowOverview(std::int32_t nStageMapID, float unitsPerSecond) {
  const auto row = MapCameraOf(nStageMapID);
  if (!row) return;
  prevInGameCameraPos = GetMoveAndZoomCamera();
  Start(MoveView({row->excelData.start_x, row->excelData.start_y, MinScroll.z}, unitsPerSecond));
}

void InGameCameraControl::InGameHeroArrangeStart(std::int32_t nStageMapID) {
  ShowOverview(nStageMapID, quickViewChange);
}

void InGameCameraControl::InGameHeroArrangeEnd(std::int32_t nStageMapID) {
  // An overview without a row changed nothing, so there is nothing to return from either.
  if (MapCameraOf(nStageMapID)) Start(LerpToPoint(prevInGameCameraPos));
}

void InGameCameraControl::InGameUnitInfoStatus(bool bInfoStatus, std::int32_t nStageMapID) {
  if (bInfoStatus) return ShowOverview(nStageMapID, quickViewChange);
  Start(LerpToPoint(prevInGameCameraPos));
}

void InGameCameraControl::BossRaidTurnCamera(bool bStart, std::int32_t nStageMapID) {
  if (bStart) return ShowOverview(nStageMapID, raidViewChange);
  // Only the zoom goes back; pan and depth stay where they are now.
  Start(BossRaidLerpToPoint({GetMoveAndZoomCamera().XY(), prevInGameCameraPos.z}));
}

// The view to return to is saved after the delay, so a pan made while waiting is kept.
Routine InGameCameraControl::DelayBossRaidTurnCamera(float nDelay, bool bStart, std::int32_t nStageMapID) {
  co_await Seconds(nDelay);
  BossRaidTurnCamera(bStart, nStageMapID);
}

// Not a coroutine itself: it hands on the routine of MoveView, which runs once the caller starts
// it.
Routine InGameCameraControl::LerpToPoint(Vec3 target) { return MoveView(target, quickViewChange); }
Routine InGameCameraControl::BossRaidLerpToPoint(Vec3 target) { return MoveView(target, raidViewChange); }

// Moves in a straight line at constant speed, with pan, depth and zoom measured together as one
// distance. A distance of 50 takes half a second at 100 units a second and 2.5 seconds at 20. The
// goal is clamped first, so even a saved view ends within the current limits.
Routine InGameCameraControl::MoveView(Vec3 target, float unitsPerSecond) {
  const Vec3 from = GetMoveAndZoomCamera();
  const Vec3 to{Clamp(target.x, MinScroll.x, MaxScroll.x), Clamp(target.y, MinScroll.y, MaxScroll.y),
                Clamp(target.z, MinScroll.z, MaxScroll.z)};
  const auto show = [this](Vec3 view) {
    Movecamera->SetLocalPosition({view.x, nFixedMoveY, view.y});
    Zoomcamera->SetLocalPosition({0, 0, view.z});
  };
  const float distance = (to - from).Length();
  // A distance of 0 skips the loop, which also avoids dividing by it. The last step doesn't wait
  // for another frame, so the exact goal is shown in the frame that reaches it.
  for (float gone = 0; gone < distance;) {
    show(Lerp(from, to, gone / distance));
    gone += Clock::DeltaTime() * unitsPerSecond;
    if (gone < distance) co_await NextFrame();
  }
  show(to);
}

// --- Following

void InGameCameraControl::Follow() {
  const bool isFollowing = m_nCameraMoveTime > m_nCameraMoveDeltaTime;
  bUpdateCamTargetMove = isFollowing || bLastFixed;
  if (!bUpdateCamTargetMove || Clock::DeltaTime() <= 0) return;
  const Vec3 goal{camTarget->Position().x, object->Position().y, camTarget->Position().z};
  const Vec3 next = SmoothDamp(object->Position(), goal, velocity, fallowTime, std::numeric_limits<float>::infinity(),
                               Clock::DeltaTime());
  bLastFixed = isFollowing || (next - goal).Length() >= m_nLastFixedPos;
  object->SetPosition(bLastFixed ? next : goal);
}

// Moves the marker, not the rig, and extends the deadline that Follow obeys. Targets still on the
// screen are followed only in auto mode.
void InGameCameraControl::SetTargetCamera(Vec3 TargetPos, float nNormalizedValue, bool bOutScreen) {
  const Ref<InGameOptionManager> bar = InGameOptionManager::GetInstance();
  if (!bOutScreen && !(bar && bar->m_bAuto)) return;
  // Depth is clamped by the y limits, because a view's second value is depth; a small extra margin
  // is allowed at either end.
  const Vec3 aim{Clamp(TargetPos.x, MinScroll.x, MaxScroll.x), TargetPos.y,
                 Clamp(TargetPos.z, MinScroll.y - 0.25f, MaxScroll.y + 0.5f)};
  const Vec3 marker = camTarget->Position();
  // To what is off the screen it goes nearly all the way; towards what is on it, only a little.
  const Vec3 goal = bOutScreen ? aim - (aim - object->Position()).Normalized() * Vec3{1, 1, 0.38f} * nNormalizedValue
                               : marker + (aim - marker).Normalized() * Vec3{1, 1, 2} * nNormalizedValue;
  camTarget->SetPosition({goal.x, marker.y, goal.z});
  m_nCameraMoveTime = m_nCameraMoveDeltaTime + fallowTime;
  UtilFunction::Log("Call SetTargetCamera");
}

void InGameCameraControl::StopTargetCamera() {
  m_nCameraMoveTime = 0;
  bLastFixed = false;
  sKX_Test_FlotFallow->StopTargetCamera();
}

// Runs once; the flag is never cleared here, so later deaths are ignored. Following stops first
// because FinishMove writes the same rig position, and NoTouch keeps fingers from panning
// meanwhile.
void InGameCameraControl::SetDeadTargetCamera(Vec3 TargetPos) {
  if (std::exchange(bDeadAnimation, true)) return;
  StopTargetCamera();
  Start(FinishMove({TargetPos.x, object->Position().y, TargetPos.z}));
  sKX_Test_FlotFallow->DeadZoom();
  const Ref<GameManager> battle = GameManager::GetInstance();
  battle->SetGamePlayStatus(GamePlayStutas::NoTouch);
  if (Animator* const finish = InGameManager::Instance()->gameCameraMain->object->Find<Animator>()) {
    finish->SetEnabled(true);
    finish->SetTrigger("Finish");
  }
  battle->m_sBattleResultData->nRecordEndTime = Clock::Ticks();
}

// Slows down on the way: the rate falls from 13 a second to a quarter of that at the end, and
// since it never reaches 0 the loop finishes. With frames of 0.02 seconds, done goes to 0.26, then
// to about 0.47.
Routine InGameCameraControl::FinishMove(Vec3 target) {
  constexpr float speed = 13, braking = 0.75f;
  const Vec3 start = object->Position();
  for (float done = 0; done < 1;) {
    done += Clock::DeltaTime() * speed * (1 - braking * done);
    object->SetPosition(Lerp(start, target, done));
    co_await EndOfFrame();
  }
  object->SetPosition(target);
}

// --- Cut-scenes

void InGameCameraControl::PlayCutScene(PlayerBase* sPlayerBase, const std::string& sKey, Vec3, bool bPlay,
                                       bool bControlEnvLight, float nTimeScale) {
  if (bPlay) return StartCutScene(sPlayerBase, sKey, bControlEnvLight, nTimeScale);
  EndCutScene(sPlayerBase);
}

void InGameCameraControl::StartCutScene(PlayerBase* unit, const std::string& key, bool controlsLight, float timeScale) {
  constexpr float leastTimeScale = 0.1f, slowingSeconds = 0.15f;
  const Ref<InGameManager> scene = InGameManager::Instance();
  const Ref<GameManager> battle = GameManager::GetInstance();
  if (unit) {
    UICutSceneSkillInfoManager::GetInstance()->SetObjectActive(true, unit->m_nSelectSkillID);
    unit->SetCurrentTurnOutLineEffect(false);
  }
  if (scene->gameEnvAnimator) {
    scene->gameEnvAnimator->SetBool("ThunderOn", false);
    // Stays off until LightColorRoutine switches it on again after the cut-scene.
    scene->gameEnvAnimator->SetEnabled(false);
  }
  battle->SetGamePlayStatus(GamePlayStutas::NoTouch);
  if (scene->gameEnvLight) {
    // A light that is still coming back from the last cut-scene has not its own colour yet.
    if (!lightReturns_.Running()) PrevEnvColor = scene->gameEnvLight->color;
    // Must come after the Running check, which it would falsify; left running, the fade would
    // brighten the scene during the cut-scene.
    lightReturns_.Stop();
    if (controlsLight) scene->gameEnvLight->color = Colors::black;
  }
  SetSkillCamera(unit, key);
  const float now = Clock::TimeScale();
  // A scale of 0.1 or less isn't applied as it is. A routine gets the current scale and 1.2
  // instead if the game runs faster than its default, otherwise 1.
  if (timeScale > leastTimeScale)
    Clock::SetTimeScale(timeScale);
  else
    Start(UtilFunction::TimeScaleRoutine(0, slowingSeconds, now, now > battle->m_nDefaultTimeScale ? 1.2f : 1));
  UIUnitOverlayManager::GetInstance()->DisableUnitMessage();
  SetFrontBGEnable(false);
}

void InGameCameraControl::EndCutScene(PlayerBase* unit) {
  constexpr float dawnSeconds = 0.6f;
  const Ref<GameManager> battle = GameManager::GetInstance();
  EndSkillCamera();
  if (!battle->m_bGameOver) {  // else it was given up meanwhile
    battle->SetGamePlayStatus(GamePlayStutas::Play);
    battle->UpdateGameSpeed();
  }
  // The handle lets the next cut-scene stop this fade and tell whether PrevEnvColor is still the
  // colour to keep.
  lightReturns_ = Start(UtilFunction::LightColorRoutine(0, dawnSeconds, PrevEnvColor, true));
  if (unit) unit->InitMyAttackSkillEffect();
  SetFrontBGEnable(true);
}

void InGameCameraControl::SetSkillCamera(PlayerBase* sTargetUnit, const std::string& sKey) {
  // The main camera goes off only if the cut-scene camera accepted the unit and key; otherwise the
  // battle stays in view.
  if (sTargetUnit && m_sCameraCutscene->SetSkillCamera(sTargetUnit, sKey))
    InGameManager::Instance()->gameCameraMain->SetEnabled(false);
}

// Doesn't ask whether the main camera was off, so it can follow a SetSkillCamera that found
// nothing to show.
void InGameCameraControl::EndSkillCamera() {
  InGameManager::Instance()->gameCameraMain->SetEnabled(true);
  m_sCameraCutscene->EndSkillCamera();
}

void InGameCameraControl::SetFrontBGEnable(bool bEnable) { UtilFunction::SetUI_ActiveSelf(sFrontIngameBG, bEnable); }
