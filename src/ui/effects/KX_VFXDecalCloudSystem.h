#pragma once

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

class SpriteRenderer;

/// The shadow of a cloud that drifts over the ground from one marker to another, again and again.
class KX_VFXDecalCloudSystem : public Component {
 public:
  void CloudFire();
  void RestartCloud();
  void OnCreate() override;
  void OnEnable() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void MeasureSpeed();
  bool HasPassed() const;
  void SetAlpha(float alpha);
  Routine CheckPosition();
  Routine FadeIn();
  Routine FadeOut();
  Ref<SpriteRenderer> CloudObj;
  Ref<Object> CloudStart, CloudEnd;
  float AnimationRange = 1;  // seconds from marker to marker
  float speedX = 0, speedZ = 0, SpriteAlpha = 0.5f;
  Color StartColor;
  Vec3 StartPosition, velocity_;
  RoutineHandle fadingOut_;
};
