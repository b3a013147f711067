#pragma once

#include <string>

#include "engine/base/Curve.h"
#include "engine/base/Math.h"
#include "engine/objects/Component.h"

/// Moves, turns and scales its element by curves over the time of one pass.
class UIFX_TweenTransform : public Component {
 public:
  enum class AnyPlayType { Once, PingPong, Loop };

  /// "startPos" or "targetPos": takes the element's place for one of them, or puts the element there.
  void editSetPosition(const std::string& setST);
  void settingPosition(const std::string& setST);
  void resetTransform();
  void editPlaySimulation() { editorPlay = !editorPlay; }

  void OnCreate() override;
  void OnEnable() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void Place(Vec2 position);
  Vec2 StartPosition, TargetPosition, posValue;
  float tweenTime = 1;
  Curve positionCurveX = Curve::Line(), positionCurveY, rotationCurve, scaleCurveX, scaleCurveY;
  bool useYcurve = false, useRotation = false, useScale = false;
  float ratationAngle = 360, loopDelayTime = 0;
  AnyPlayType motionPlay = AnyPlayType::Once;
  bool resetStart = true, curveReverse = false, editorPlay = false;
  float aniTime = 0, timeValue = 1;
};
