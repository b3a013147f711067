#pragma once

#include <vector>

#include "engine/objects/Component.h"

class Canvas;
class CanvasScaler;

/// Keeps a canvas 640 units high on screens of any shape, and lets chosen panels grow with the width of another one.
class UICanvasSize : public Component {
 public:
  struct stChangeScreen {
    bool isChangeScale = false;
    float maxScale = 0, minScale = 0;  // 0: no bound
    float sourceWidth = 1138;          // at which the targets have their own size
    Ref<Object> rectSource;
    std::vector<Ref<Object>> listTarget;
    void Describe(Fields& f);
  };

  void OnCreate() override;
  void OnEnable() override;
  void OnRectChanged() override { Adapt(); }
  void Describe(Fields& f) override;

 private:
  void FindObjects();
  void Adapt();
  Ref<Canvas> uiCanvas;
  Ref<CanvasScaler> uiCanvasScaler;
  std::vector<stChangeScreen> listChangeScreen;
  float oldWidth = 0, oldScreenRatio = 0;
  bool isFindObjects = false;
};
