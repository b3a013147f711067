/*
 * Gathers the fixed parts of a battle's scene below one root and hands them to the rest of the
 * battle. The root is found on first request and registered then; its parts are looked up once, on
 * creation or when the map is first asked for, and the graphics settings are applied in the same
 * pass. It also shakes the camera by kind of attack and blends the surrounding light back after a
 * cut-scene.
 */
#include "battle/view/scene/InGameManager.h"

#include "battle/model/GameManager.h"
#include "battle/model/ItemData_StageItem.h"
#include "battle/model/PlayerManager.h"
#include "battle/view/hud/rounds/InGameUI_Canvas.h"
#include "battle/view/scene/InGameCamera.h"
#include "battle/view/scene/InGameMapPlayer.h"
#include "battle/view/scene/InGameMapStage.h"
#include "battle/view/scene/InGamePlay03.h"
#include "core/log/Log.h"
#include "core/log/Memory.h"
#include "core/settings/PlayerPrefManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/drawing/Bloom.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Rendering.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Scenes.h"
#include "engine/widgets/Button.h"
#include "net/records/BattleResult.h"
#include "ui/UiSetters.h"
#include "ui/effects/KX_VFX_CameraShaker.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/UISettingLogic.h"

REGISTER_COMPONENT(InGameManager);

// Searches again on each call until a root is found, so it can be used before OnCreate has run.
// Callers must expect null; the error is logged only in scenes whose name contains "testmanager".
InGameManager* InGameManager::Instance() {
  if (!s_manager) s_manager = FindInScenes<InGameManager>();
  if (!s_manager && Scenes::Active() && Contains(ToLower(Scenes::Active()->Name()), "testmanager"))
    UtilFunction::LogError("There needs to be one active InGameManager in the scene.");
  return s_manager;
}

void InGameManager::Describe(Fields& f) { FIELDS(f, sBlackPanel); }

void InGameManager::OnCreate() {
  // A second root removes itself. This one isn't registered here; the first call of Instance does
  // that.
  if (s_manager && s_manager != this) return Object::Destroy(object);
  if (!isFindObjects) FindObjects();
}

void InGameManager::OnDestroy() {
  if (canvasGameStage && canvasGameStage->exitButton) canvasGameStage->exitButton->onClick.RemoveAll();
  // A duplicate that is being destroyed must not unregister the real root. Clearing it lets the
  // next battle's root be found.
  if (s_manager == this) s_manager = nullptr;
  isFindObjects = false;
  UtilFunction::Log("InGameManager::OnDestroy() releases what is unused");
  UtilFunction::ClearMemory();
}

void InGameManager::FindObjects() {
  constexpr std::int32_t bestQuality = 2;
  // Set before the work, so that a call to IsMapStageLoad on the way doesn't start the search
  // again.
  isFindObjects = true;
  UtilFunction::LogTrace(this, "#1");
  // Parts already set are kept; only empty ones are searched for below this object.
  const auto find = [this]<class T>(Ref<T>& part) {
    if (!part) part = object->Find<T>();
  };
  find(gameMapStage);
  find(gameMapPlayer);
  find(canvasGameStage);
  find(gameInCamera);
  find(playerManager);
  if (gameInCamera) {
    gameCameraMain = gameInCamera->GetGameCameraMain();
    gameCameraUI = gameInCamera->GetGameCameraUI();
    gameCameraTextUI = gameInCamera->GetGameCameraTextUI();
  }
  UISettingLogic::Instance()->ApplyFrameRate();
  UISettingLogic::Instance()->ApplyGraphicQuaility();
  UISettingLogic::Instance()->ApplyShaderLOD(true);
  if (Bloom* const bloom = gameCameraMain ? gameCameraMain->object->Get<Bloom>() : nullptr)
    bloom->SetEnabled(PlayerPrefManager::Instance()->Setting_GraphicQuality() == bestQuality);
  if (canvasGameStage) canvasGameStage->FindObjects();
  // Has to follow the canvas's own search, as it reads the exit button from the canvas.
  WireExitButton();
  UtilFunction::LogTrace(this, "#8");
  UtilFunction::LogTrace(this, "#9");
}

// The button is of use only below an InGamePlay03 and is hidden elsewhere. Old handlers go first,
// so a repeated search doesn't end the battle twice on one press. Leaving counts as a loss.
void InGameManager::WireExitButton() {
  Button* const exit = canvasGameStage ? canvasGameStage->exitButton.Get() : nullptr;
  if (!exit) return;
  if (!object->FindUp<InGamePlay03>()) return exit->object->SetActive(false);
  exit->onClick.RemoveAll();
  exit->onClick.Add(this, [] {
    if (RvSceneManager::Instance()) GameManager::GetInstance()->EndGame(_tagGAME_RESULT_TYPE::LOSE, false);
  });
}

bool InGameManager::IsMapStageLoad() {
  if (!isFindObjects) FindObjects();
  return gameMapStage && gameMapStage->IsFindMapStage;
}

// The 0 is also the row that UpdateCameraSetting falls back to.
std::int32_t InGameManager::StageMapId() const {
  return gameMapStage && gameMapStage->gameStageItem ? gameMapStage->gameStageItem->stageMapId : 0;
}

void InGameManager::EnableBlackBG(bool bEnable) { UtilFunction::SetUI_ActiveSelf(sBlackPanel, bEnable); }

// Attack types other than these three don't shake the camera, nor does anything without a shaker
// in the scene.
void InGameManager::PlayCameraShaking(AttackStateType eType) {
  using Presets = KX_CameraShaker::KX_CameraShakePresets;
  KX_CameraShaker::KX_VFX_CameraShaker* const shaker = KX_CameraShaker::KX_VFX_CameraShaker::Instance();
  if (!shaker) return;
  if (eType == AttackStateType::Normal) shaker->Shake(Presets::Normal());
  if (eType == AttackStateType::Smashing) shaker->Shake(Presets::Smash());
  if (eType == AttackStateType::Critical) shaker->Shake(Presets::Critical());
}

Routine UtilFunction::LightColorRoutine(float startTime, float AniDuration, Color ChangeColor,
                                        bool bFinishOnEnvAnimator) {
  co_await Seconds(startTime);
  const Ref<InGameManager> scene = InGameManager::Instance();
  const Ref<Light> light = scene ? scene->gameEnvLight : nullptr;
  const Color from = light ? light->color : ChangeColor;
  if (from != ChangeColor) {
    // The light is tested in each round because it may vanish with its theme between frames.
    for (float t = 0; light && t < AniDuration; t += Clock::DeltaTime()) {
      light->color = Lerp(from, ChangeColor, t / AniDuration).WithAlpha(1);
      co_await NextFrame();
    }
    // Sets the exact colour, alpha included, which the blend held at 1.
    if (light) light->color = ChangeColor;
  }
  if (!bFinishOnEnvAnimator || !scene || !scene->gameEnvAnimator) co_return;
  // Undoes what StartCutScene did to the surroundings' animator.
  scene->gameEnvAnimator->SetEnabled(true);
  scene->gameEnvAnimator->SetBool("ThunderOn", true);
}
