#pragma once

#include <cstdint>

#include "engine/objects/Component.h"

class Canvas;
class CanvasScaler;

/// Scales a canvas by the screen's width on narrow screens and by its height on wide ones, where the content keeps to
/// the middle.
class UICanvasWidth : public Component {
 public:
  void OnCreate() override;
  void OnEnable() override;
  void OnRectChanged() override { Adapt(); }
  void Describe(Fields& f) override;

 private:
  void FindObjects();
  void Adapt();
  Ref<Canvas> uiCanvas;
  Ref<CanvasScaler> uiCanvasScaler;
  Ref<Object> uiCanvasSize;            // the content
  std::int32_t maxCanvasWidth = 1140;  // 0: as wide as the canvas
  float oldWidth = 0, oldScreenRatio = 0;
  bool isFindObjects = false;
};
