#pragma once

#include "engine/device/ScreenOrientation.h"
#include "engine/objects/Component.h"

class Canvas;
class CanvasScaler;

/// Fits a canvas of the start to the shape of the screen, and tells the event hub when its layout has changed.
class UICanvasIntro : public Component {
 public:
  void FindObjects();
  Routine UpdateLayout();

  void OnCreate() override;
  void OnFirstFrame() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnRectChanged() override;
  void Describe(Fields& f) override;

 private:
  Ref<Canvas> uiCanvas;
  Ref<CanvasScaler> uiCanvasScaler;
  Ref<Object> uiCanvasRect;
  bool isFindObjects = false;
  float oldWidth = 0, oldScreenRatio = 0;  // seen last; 0: not yet since it was shown
  ScreenOrientation prevOrientation{};
};
