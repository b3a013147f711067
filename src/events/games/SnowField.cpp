/*
 * Throws snowballs at a target and lets the target flinch. Fire adds a ball, places it and gives
 * it its velocity; each fixed step then moves the ball and looks for a tagged sibling under it. A
 * hit sends "GetDamage" with the ball's x, by which the boss chooses his motion. The flag die is
 * shared by the hit and the timeout, so that just one of them ends the ball.
 */
#include "events/games/SnowField.h"

#include <array>

#include "engine/base/Clock.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "ui/UiSetters.h"
#include "ui/effects/KX_Skelo_Animation.h"

REGISTER_COMPONENT(KX_Event_Snow_Game);
REGISTER_COMPONENT(KX_Event_Snow_Ball);
REGISTER_COMPONENT(KX_Event_Snow_UnitControll);

// --- The launcher

void KX_Event_Snow_Game::Describe(Fields& f) { FIELDS(f, snowBall, firePositionL, firePositionR, targetObj); }

void KX_Event_Snow_Game::SnowballFire() { Random::Value() <= 0.5f ? SnowFireLeft() : SnowFireRight(); }

// The position has to be set before BallFire, which works out the velocity from where the ball is
// at that moment.
void KX_Event_Snow_Game::Fire(const Object* from) {
  Object* const ball = UtilFunction::AddChild(object, snowBall);
  ball->SetPosition(from->Position());
  ball->SetActive(true);
  ball->Get<KX_Event_Snow_Ball>()->BallFire(targetObj->Position());
}

// --- A ball

void KX_Event_Snow_Ball::Describe(Fields& f) { FIELDS(f, graphicObj, destroyVFX, ballSpeed, vfxLife, autoDieTime); }

void KX_Event_Snow_Ball::OnCreate() { destroyVFX->SetActive(false); }
void KX_Event_Snow_Ball::OnFirstFrame() { Start(AutoDie(autoDieTime)); }

// The speed grows with the distance, so at equal depth each flight takes 864 / ballSpeed seconds,
// near or far: a ballSpeed of 432 gives two seconds. The direction leaves out z, while the length
// still includes it.
void KX_Event_Snow_Ball::BallFire(Vec3 targetP) {
  constexpr float speedOfOneSecond = 864;  // the factor with which the flight takes a second
  const Vec3 way = targetP - object->Position();
  velocity_ = Vec3{way.x, way.y, 0}.Normalized() * (way.Length() * ballSpeed / speedOfOneSecond);
}

void KX_Event_Snow_Ball::OnFixedStep() {
  if (die) return;
  object->SetPosition(object->Position() + velocity_ * Clock::fixedStep);
  for (Object* other : object->Parent()->Children()) {
    if (other->Tag() != "Finish") continue;
    // Area is compared in the sibling's own space, so the ball's world position is converted
    // first.
    const Vec3 at = other->ToLocal(object->Position());
    if (other->Area().Contains({at.x, at.y})) return Hit(other);
  }
}

void KX_Event_Snow_Ball::Hit(Object* boss) {
  constexpr std::array soundDmgEffect = {"EVENT_snow_dmg_01", "EVENT_snow_dmg_02", "EVENT_snow_dmg_04"};
  // Set before anything else happens: it stops the movement and tells AutoDie to leave the
  // destruction to BallDeath. Only the graphic is hidden, as the object must live on while the
  // effect shows.
  die = true;
  graphicObj->SetActive(false);
  Start(BallDeath());
  Sound::Play(soundDmgEffect[static_cast<std::size_t>(Random::Range(0, static_cast<int>(soundDmgEffect.size())))]);
  boss->Send("GetDamage", object->Position().x);
}

// A ball that runs out of time vanishes without effect or sound. One that has hit is already in
// the care of BallDeath.
Routine KX_Event_Snow_Ball::AutoDie(float t) {
  co_await Seconds(t);
  if (die) co_return;
  die = true;
  DestroyBall();
}

Routine KX_Event_Snow_Ball::BallDeath() {
  destroyVFX->SetActive(true);
  co_await Seconds(vfxLife);
  DestroyBall();
}

void KX_Event_Snow_Ball::DestroyBall() { Object::Destroy(object); }

// --- The boss

void KX_Event_Snow_UnitControll::Describe(Fields& f) {
  FIELDS(f, idleName, ani01Name, ani02Name, ani03Name, ani04Name, ani01Time, ani02Time, ani03Time, ani04Time,
         motionReset);
  CALLS(f, GetDamage);
}

// Hits within motionReset seconds of the last accepted one are dropped. A ball at the boss's x or
// left of it brings motion 1 or 3, one to his right 2 or 4; about 70 of 100 hits get the common
// form.
void KX_Event_Snow_UnitControll::GetDamage(float inX) {
  constexpr float commonShare = 0.7f;
  if (motionT > 0) return;
  motionT = motionReset;
  const bool isCommon = Random::Value() <= commonShare;
  if (object->Position().x >= inX)
    isCommon ? Play(ani01Name, ani01Time) : Play(ani03Name, ani03Time);
  else
    isCommon ? Play(ani02Name, ani02Time) : Play(ani04Name, ani04Time);
}

void KX_Event_Snow_UnitControll::Play(const std::string& name, float seconds) {
  resTime = seconds;
  if (kxSkeloAnimation) kxSkeloAnimation->UnitMotionSetup("", name);
}

// The two timers run apart. With the defaults a rare motion lasts 0.5 seconds but a new hit counts
// after 0.3, so it can cut the motion short and start resTime anew. Idle is set once, in the frame
// in which resTime runs out.
void KX_Event_Snow_UnitControll::OnFrame() {
  if (resTime > 0) {
    resTime -= Clock::DeltaTime();
    if (resTime <= 0 && kxSkeloAnimation) kxSkeloAnimation->UnitMotionSetup(idleName, "");
  }
  if (motionT > 0) motionT -= Clock::DeltaTime();
}
