#pragma once

#include <string>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

class Camera;
class SoundObject;

/// Holds the battle's three cameras, and plays the music of the round.
class InGameCamera : public Component {
 public:
  /// How many times higher than usual the view is: a narrow screen sees more above and below, so that the board's
  /// sides stay on it.
  static float Widening();

  void FindObjects();
  Camera* GetGameCameraMain();
  Camera* GetGameCameraUI();
  Camera* GetGameCameraTextUI();

  void ChangeChapter();  // chooses the music and plays it
  void Audio_PlayMusic();
  void Audio_Destroy();

  /// Moving the main camera by mouse, for looking at a scene without its rig.
  void Zoom();       // uncalled
  void MouseDown();  // uncalled
  void MouseMove();  // uncalled
  void MouseUp() {}  // uncalled

  void OnEnable() override;
  void OnFirstFrame() override;
  void OnFrame() override;
  void OnDisable() override;
  void OnDestroy() override;

  std::string chapterSoundBGM;

 private:
  Ref<Camera> _gameCameraMain, _gameCameraUI, _gameCameraTextUI;
  bool isFindObjects = false;
  float usualFieldOfView_ = 0;     // of the board's camera, as the scene tells it
  Ref<SoundObject> objAudioMusic;  // only without the screen stack, which otherwise plays the music
  Ref<Object> MainCamera;
  float Distance = 0;
  Vec3 mousePos;
};

/// Scenery before the board: it stays where it first stood, whatever the rig does.
class FrontIngameBG : public Component {
 public:
  void OnFrame() override;

 private:
  Vec3 fixedPos;
  bool bIsFirst = false;
};
