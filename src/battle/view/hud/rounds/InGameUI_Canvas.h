#pragma once

#include "engine/objects/Component.h"

class Button;
class Camera;
class Canvas;
class ItemData_StageItem;
class ShowFrameVersion;

/// The root of the battle's main canvas.
class InGameUI_Canvas : public Component {
 public:
  /// Also puts the canvas on the battle's camera for the interface.
  void FindObjects();
  Camera* GetCanvas_WorldCamera() const;  // uncalled; null while it is drawn over the screen

  void OnFirstFrame() override;

  Ref<Canvas> gameUI_Canvas;
  Ref<ShowFrameVersion> showFrameVersion;  // shows itself with the debug log
  Ref<Button> exitButton;

 private:
  bool isFindObjects = false;
};

/// Holds the pieces of a track over a stage's map.
class InGameStageTrack : public Component {
 public:
  void FindStageTrack() { ClearMapTrack(); }  // uncalled
  void ClearMapTrack();

  Ref<ItemData_StageItem> mapStageItem;
};
