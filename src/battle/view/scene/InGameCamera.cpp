/*
 * Finds the battle's cameras, widens the view on narrow screens and plays the music of the round.
 * The cameras are looked up by child name on first use or on the first frame, whichever comes
 * first. ChangeChapter chooses the track and Audio_PlayMusic starts it, through the scene manager
 * if there is one and otherwise as an object held here. A small second component pins its object
 * to the position it had on its first frame.
 */
#include "battle/view/scene/InGameCamera.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include <algorithm>

#include "battle/model/GameManager.h"
#include "battle/view/scene/InGameManager.h"
#include "core/Upward.h"
#include "core/log/Log.h"
#include "core/settings/PlayerPrefManager.h"
#include "data/stage/DataStage_Roundgroup.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/device/Sound.h"
#include "engine/drawing/Camera.h"
#include "engine/objects/Object.h"
#include "net/session/PreLocalStatus.h"
#include "ui/stack/RvSceneManager.h"

REGISTER_COMPONENT(InGameCamera);
REGISTER_COMPONENT(FrontIngameBG);

namespace {
bool ReplayBattleMusic() {
  const InGameManager* const scene = GameManager::GetInstance() ? InGameManager::Instance() : nullptr;
  if (!scene || !scene->gameInCamera) return false;
  scene->gameInCamera->Audio_PlayMusic();
  return true;
}
// The variable exists for its initialiser, which installs the callback during static
// initialisation; the comma then yields true.
const bool playsBattleMusic = (Upward().PlayBattleMusic = ReplayBattleMusic, true);
}  // namespace

void InGameCamera::OnEnable() { UtilFunction::LogTrace(this); }
void InGameCamera::OnDestroy() { UtilFunction::LogTrace(this); }

void InGameCamera::OnFirstFrame() {
  if (!isFindObjects) FindObjects();
  if (const Camera* const main = Camera::Main()) MainCamera = main->object;
}

float InGameCamera::Widening() {
  constexpr float narrowest = 1.55f;
  // At 1920 by 1080 the product is about 0.87, so the result stays 1. At 1024 by 768 it is 1.1625.
  // A width of zero counts as 1.
  return std::max(1.0f, narrowest * float(Device::ScreenHeight()) / float(std::max(1, Device::ScreenWidth())));
}

void InGameCamera::OnFrame() {
  constexpr float halfDegree = std::numbers::pi_v<float> / 360;
  if (!_gameCameraMain) return;
  // The angle is remembered once, before it is first overwritten. Reading it anew each frame would
  // widen an already widened view.
  if (usualFieldOfView_ == 0) usualFieldOfView_ = _gameCameraMain->FieldOfView();
  // What the camera sees grows with the tangent of half the angle, so the tangent is scaled and
  // not the angle. An angle of 60 degrees with a factor of 1.1625 becomes about 67.7.
  _gameCameraMain->SetFieldOfView(std::atan(std::tan(usualFieldOfView_ * halfDegree) * Widening()) / halfDegree);
}

void InGameCamera::OnDisable() {
  UtilFunction::LogTrace(this);
  Audio_Destroy();
}

void InGameCamera::FindObjects() {
  // Set before the search and not reset there, so a camera that is not found is not searched for
  // on every call.
  isFindObjects = true;
  UtilFunction::LogTrace(this);
  if (!_gameCameraMain) _gameCameraMain = object->Find<Camera>("CameraMain");
  if (!_gameCameraUI) _gameCameraUI = object->Find<Camera>("CameraUI");
  if (!_gameCameraTextUI) _gameCameraTextUI = object->Find<Camera>("CameraUIText");
}

Camera* InGameCamera::GetGameCameraMain() {
  if (!isFindObjects) FindObjects();
  return _gameCameraMain;
}

Camera* InGameCamera::GetGameCameraUI() {
  if (!isFindObjects) FindObjects();
  return _gameCameraUI;
}

Camera* InGameCamera::GetGameCameraTextUI() {
  if (!isFindObjects) FindObjects();
  return _gameCameraTextUI;
}

// --- Music

void InGameCamera::ChangeChapter() {
  Audio_Destroy();
  const GameManager* const battle = GameManager::GetInstance();
  const std::int32_t group = PreLocalStatus::g_SelectStageInfo.choice_RoundId;
  // Without a battle the first round counts. A group below 1 skips the lookup and, like a missing
  // row, leads to the warning and the fixed track.
  const auto round =
      group >= 1 ? DataStage_Roundgroup::Instance()->GetResource(group, battle ? battle->m_nCurrentRoundStage : 1)
                 : nullptr;
  if (!round)
    UtilFunction::LogWarning("*** Warning , name=" + UtilFunction::LogComponentName(this) +
                             ", ChangeChapter() SoundBGM");
  chapterSoundBGM = round ? round->excelData.soundbgm : "bgm_round_01_02";
  Audio_PlayMusic();
}

void InGameCamera::Audio_PlayMusic() {
  if (RvSceneManager* const screens = RvSceneManager::Instance()) {
    screens->Audio_PlayMusic(chapterSoundBGM, true);
    return;
  }
  // The earlier music goes first, or two tracks would overlap. With the sound setting at zero
  // nothing replaces it.
  Audio_Destroy();
  if (PlayerPrefManager::Instance()->Setting_Sound() > 0) objAudioMusic = Sound::PlayMusic(chapterSoundBGM);
}

void InGameCamera::Audio_Destroy() {
  // During shutdown only the reference is dropped and the object is left alone.
  if (objAudioMusic && !UtilFunction::isShuttingDown()) Object::Destroy(objAudioMusic->object);
  objAudioMusic = nullptr;
}

// --- By mouse

void InGameCamera::Zoom() {
  constexpr float wheelGain = 1.5f, moveGain = 0.3f, nearest = 30, farthest = 50;
  // At a distance of 49 a wheel step of -2 gives 49 + 3 = 52, which is held at 50.
  Distance = Clamp(Distance - wheelGain * Input::Wheel(), nearest, farthest);
  mousePos.x += moveGain * Input::MouseMovement().x;
  mousePos.z -= moveGain * Input::MouseMovement().y;
  MainCamera->SetPosition(object->Position() - object->Forward() * Distance + Vec3{-mousePos.x, 0, mousePos.z});
}

void InGameCamera::MouseDown() { mousePos = MainCamera->Position(); }

void InGameCamera::MouseMove() {
  const Vec3 pointer = Input::PointerPosition();
  MainCamera->SetPosition(MainCamera->Position() - Vec3{mousePos.x - pointer.x, mousePos.y - pointer.y, 0});
  mousePos = pointer;
}

void FrontIngameBG::OnFrame() {
  // The exchange makes this true once, so the position is recorded on the first frame and restored
  // on later ones.
  if (!std::exchange(bIsFirst, true)) fixedPos = object->Position();
  if (object->Position() != fixedPos) object->SetPosition(fixedPos);
}
