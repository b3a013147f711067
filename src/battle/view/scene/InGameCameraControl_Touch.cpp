// Panning and zooming by finger and mouse.
#include <algorithm>

#include "battle/model/GameManager.h"
#include "battle/view/hud/controls/InGameOptionManager.h"
#include "battle/view/scene/InGameCameraControl.h"
#include "cards/UITouchEffect.h"
#include "core/log/Trace.h"
#include "engine/base/Clock.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/drawing/Camera.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Pointer.h"
#include "ui/stack/RvSceneManager.h"

namespace {
// Fractions of the screen make drag distances independent of resolution: x 960 on a width of 1920
// becomes 0.5.
Vec2 ViewportPointOf(Vec2 screen) {
  return {screen.x / static_cast<float>(Device::ScreenWidth()), screen.y / static_cast<float>(Device::ScreenHeight())};
}

// True while the chat popup is open, the screen stack waits for a key or the waiting sign shows. A
// missing stack or touch effect counts as not taken.
bool IsScreenTaken() {
  RvSceneManager* const screens = RvSceneManager::Instance();
  if (screens && (screens->IsSceneActive("KxGamePopup_Chatting") || screens->CheckSceneWaitKey())) return true;
  const UITouchEffect* const sleep = UITouchEffect::Existing();
  return sleep && sleep->IsShowingWaiter();
}
}  // namespace

// The early returns keep fingers off while input is locked, while the rig is following and while
// auto mode steers the camera. The battle is checked here because the drag code below uses it
// unchecked. Touches go before the wheel, since they set bZoomOn, which the wheel needs.
void InGameCameraControl::UpdateMapControll() {
  GameManager* const battle = GameManager::GetInstance();
  if (!battle || battle->GetGamePlayerStatus() == GamePlayStutas::NoTouch || bUpdateCamTargetMove) return;
  const Ref<InGameOptionManager> bar = InGameOptionManager::GetInstance();
  if (bar && bar->m_bAuto && battle->m_eCameraMoving == StageGameCameraMovingType::All_Moving) return;
  if (IsScreenTaken()) return;
  MapControllInPhone();  // the mouse is one finger there
  ZoomByWheel();
}

void InGameCameraControl::MapControllInPhone() {
  bZoomOn = true;
  const std::vector<Touch>& touches = Input::Touches();
  // No touch ends the scroll and several count as one at once. A finger left over from a pinch
  // therefore goes on panning without having to pass the drag threshold again.
  if (bScrollOn && touches.size() != 1) GameManager::GetInstance()->m_bIsScroll = !touches.empty();
  if (bScrollOn && touches.size() == 1) {
    if (touches[0].phase == Touch::Phase::Began) BeginDrag(ViewportPointOf(touches[0].position));
    if (touches[0].phase == Touch::Phase::Moved) {
      prevMousePos = ViewportPointOf(touches[0].position - touches[0].delta);  // it may be what is left of a pinch
      Drag(ViewportPointOf(touches[0].position));
    }
  }
  if (touches.size() == 2) Pinch();
}

void InGameCameraControl::MapControllInPC() {
  if (bScrollOn && Input::PointerDown())
    BeginDrag(ViewportPointOf(Input::PointerPosition()));
  else if (bScrollOn && Input::PointerHeld())
    Drag(ViewportPointOf(Input::PointerPosition()));
  ZoomByWheel();
}

// --- Panning

void InGameCameraControl::BeginDrag(Vec2 point) {
  beginTouchMousePos = point;
  GameManager::GetInstance()->m_bIsScroll = false;
  // Kept for the whole drag: a press that belongs to a widget can't turn into a scroll, however
  // far the finger moves.
  m_bClickUI = Pointers::IsPressTaken();
}

void InGameCameraControl::Drag(Vec2 point) {
  constexpr float gain = 0.02f;
  GameManager& battle = *GameManager::GetInstance();
  const Vec2 moved = point - beginTouchMousePos;
  // The larger of the two axes has to pass the threshold, so a slightly shaky tap stays a tap.
  // Resetting prevMousePos makes the first scroll step zero; otherwise the view would jump by the
  // distance already covered.
  if (!battle.m_bIsScroll && !m_bClickUI && std::max(std::abs(moved.x), std::abs(moved.y)) > battle.m_bScrollApplyPos) {
    battle.m_bIsScroll = true;
    prevMousePos = point;
  }
  // Previous point minus present one: a finger going right from 0.5 to 0.6 gives -0.1, so the
  // camera moves left and the ground goes along with the finger.
  if (battle.m_bIsScroll)
    Scroll((std::exchange(prevMousePos, point) - point) * (dragSpeed * camera->OrthographicSize() * gain * dragSpeed));
}

// Screen height maps to the pivot's depth, hence the y limits on z. The result is the movement
// asked for, even where the limits cut it short.
Vec2 InGameCameraControl::Scroll(Vec2 delta) {
  Trace("DeltaPos X {0} Y{1}", delta.x, delta.y);
  const Vec3 at = Movecamera->LocalPosition();
  Movecamera->SetLocalPosition(
      {Clamp(at.x + delta.x, MinScroll.x, MaxScroll.x), at.y, Clamp(at.z + delta.y, MinScroll.y, MaxScroll.y)});
  return delta;
}

// --- Zooming

void InGameCameraControl::Pinch() {
  constexpr float pinchGain = 3, fading = 15, notTurning = 0.7f, easing = 4;
  const Touch &one = Input::Touches()[0], &other = Input::Touches()[1];
  if (one.phase == Touch::Phase::Moved && other.phase == Touch::Phase::Moved) {
    const Vec3 now = one.position - other.position, before = now - Vec3(one.delta - other.delta);
    // Frames in which the line between the fingers turns by more than about 45 degrees don't set a
    // new speed.
    if (std::abs(Dot(before.Normalized(), now.Normalized())) > notTurning)
      touchZoomSpeed = now.Length() - before.Length();
  }
  currentZoom += Clock::DeltaTime() * pinchGain * touchZoomSpeed;
  touchZoomSpeed *= 1 - fading * Clock::DeltaTime();
  ApplyZoom(easing * Clock::DeltaTime());
}

/// A wheel turns in single frames, so the view takes each of its steps whole.
void InGameCameraControl::ZoomByWheel() {
  const RvSceneManager* const screens = RvSceneManager::Instance();
  if (!bZoomOn || Input::Wheel() == 0 || (screens && screens->GetPopUpCount() > 0)) return;
  // Starts from the zoom on show, not from currentZoom, so the part of a pinch not yet eased in is
  // dropped.
  currentZoom = Zoomcamera->LocalPosition().z + Input::Wheel() * zoomSpeed;
  ApplyZoom(1);
}

void InGameCameraControl::ApplyZoom(float share) {
  currentZoom = Clamp(currentZoom, -maxZoomDistance, -minZoomDistance);
  const float zoom = Clamp(Lerp(Zoomcamera->LocalPosition().z, currentZoom, share), MinScroll.z, MaxScroll.z);
  SetMoveAndZoomCamera({Movecamera->LocalPosition().XY(), zoom});
}
