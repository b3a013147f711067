#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Curve.h"
#include "engine/objects/Component.h"
#include "engine/widgets/Graphic.h"

/// Settings of emitters told once in a file of content/motions/: the described fields of Particles by name.
class ParticleSettings final : public Asset {
 public:
  std::vector<std::pair<std::string, std::string>> fields;
};

/// An emitter that plays when its object is shown and starts over when it is hidden and shown; game time. On a canvas
/// its particles are drawn there, elsewhere as billboards in the scene.
class Particles : public Graphic {
 public:
  float duration = 1;
  bool loops = false;
  float rate = 10;  // a second
  int burst = 0;    // at the start
  float lifetime = 1, speed = 50, size = 16, spread = 360, gravity = 0, angle = 90;
  Color startColor, endColor{1, 1, 1, 0};
  Curve sizeOverLife;
  Ref<Sprite> sprite;
  int limit = 500;
  Ref<ParticleSettings> settings;  // taken over and forgotten by OnFieldsSet; they win over fields set beside them

  float Time() const;
  void SetTime(float time);
  bool Alive() const;  // still emitting, or particles left
  int Count() const;
  void Play();
  void Stop();
  void Pause();
  void Clear();
  void Simulate(float seconds);  // by hand

  void OnEnable() override;
  void OnDisable() override;
  void OnMotion() override;
  void OnFieldsSet() override;
  void Describe(Fields& f) override;
  Particles();
  ~Particles() override;

 protected:
  void BuildMesh(UiMesh& mesh) override;

 private:
  friend class SceneRenderer;
  bool HasRoom() const;
  void Emit(int count, float age);
  void Age(float seconds);
  std::unique_ptr<struct ParticleCloud> cloud_;
};

/// A ribbon behind a moving object.
class Trail : public Component {
 public:
  float lifetime = 0.5f, width = 0.2f;
  Color color;
  void Clear();
  static void ClearBelow(Object* object);
  void OnEnable() override;
  void OnMotion() override;
  void Describe(Fields& f) override;
  Trail();
  ~Trail() override;

 private:
  friend class SceneRenderer;
  std::unique_ptr<struct TrailPath> path_;
};
