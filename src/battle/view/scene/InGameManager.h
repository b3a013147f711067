#pragma once

#include <cstdint>

#include "battle/model/BattleTypes.h"
#include "engine/base/Math.h"
#include "engine/objects/Component.h"

class Animator;
class Camera;
class InGameCamera;
class InGameMapPlayer;
class InGameMapStage;
class InGameUI_Canvas;
class Light;
class PlayerManager;

/// The root of the battle's scene, by which its fixed parts are found.
class InGameManager : public Component {
 public:
  static InGameManager* Instance();  // none outside a battle

  void FindObjects();
  bool IsMapStageLoad();             // the map of the current round stands
  std::int32_t StageMapId() const;   // of that map, for the cameras; 0 without one
  void EnableBlackBG(bool bEnable);  // the black cover over everything
  void PlayCameraShaking(AttackStateType eType);

  void OnCreate() override;
  void OnDestroy() override;
  void Describe(Fields& f) override;

  Ref<InGameMapStage> gameMapStage;
  Ref<InGameMapPlayer> gameMapPlayer;
  Ref<InGameUI_Canvas> canvasGameStage;
  Ref<InGameCamera> gameInCamera;
  Ref<Camera> gameCameraMain, gameCameraUI, gameCameraTextUI;
  Ref<PlayerManager> playerManager;
  Ref<Animator> gameEnvAnimator;  // these two are the theme's, and may be missing
  Ref<Light> gameEnvLight;
  Ref<Object> sBlackPanel;

 private:
  void WireExitButton();

  static inline Ref<InGameManager> s_manager;
  bool isFindObjects = false;
};

namespace UtilFunction {
/// Blends the light of the battle's surroundings into a colour; then their motion may go on.
Routine LightColorRoutine(float startTime, float AniDuration, Color ChangeColor, bool bFinishOnEnvAnimator);
}  // namespace UtilFunction
