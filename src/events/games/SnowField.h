#pragma once

#include <string>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

class KX_Skelo_Animation;

/// The playfield of the snowball fight only shows: what a throw does is the page's matter.
class KX_Event_Snow_Game : public Component {
 public:
  void SnowballFire();  // from either side
  void SnowFireLeft() { Fire(firePositionL); }
  void SnowFireRight() { Fire(firePositionR); }
  void Describe(Fields& f) override;

 private:
  void Fire(const Object* from);
  Ref<Object> snowBall, firePositionL, firePositionR, targetObj;
};

/// Flies straight, and bursts on the first of its siblings with the tag "Finish" that it touches.
class KX_Event_Snow_Ball : public Component {
 public:
  void BallFire(Vec3 targetP);
  void OnCreate() override;
  void OnFirstFrame() override;
  void OnFixedStep() override;
  void Describe(Fields& f) override;

 private:
  void Hit(Object* boss);
  Routine AutoDie(float t);
  Routine BallDeath();
  void DestroyBall();

  Ref<Object> graphicObj, destroyVFX;
  float ballSpeed = 10, vfxLife = 2, autoDieTime = 4;
  bool die = false;
  Vec3 velocity_;  // in the world
};

/// Lets the boss that is shown flinch.
class KX_Event_Snow_UnitControll : public Component {
 public:
  Ref<KX_Skelo_Animation> kxSkeloAnimation;
  void GetDamage(float inX);  // where in the world the ball was
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void Play(const std::string& name, float seconds);

  std::string idleName = "Idle";
  std::string ani01Name = "Damage01", ani02Name = "Damage02";  // from the left, from the right
  std::string ani03Name = "Damage03", ani04Name = "Damage04";  // their rare forms
  float ani01Time = 0.3f, ani02Time = 0.3f, ani03Time = 0.5f, ani04Time = 0.5f;
  float motionReset = 0.3f;
  float resTime = 0, motionT = 0;  // until he stands again; until he feels the next hit
};
