/*
 * Moves or fades a widget in, step by step, as coroutines. The flight and the fade both remember
 * frame::id when they begin, leave their loop once it differs, and then set the exact goal.
 */
#include "tutorial/overlay/WPEffects.h"

#include <cmath>

#include "engine/base/Clock.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "tutorial/overlay/Waypost.h"

using Lumenwick::Waypost::flyInDirection, Lumenwick::Waypost::frame;

namespace {
Vec3 FlightStart(flyInDirection direction, Vec3 goal, float warp) {
  const Vec2 factors[] = {{-warp, 1},    {warp, 1},    {1, warp},      {1, -warp},
                          {-warp, warp}, {warp, warp}, {-warp, -warp}, {warp, -warp}};
  const Vec2 factor = factors[static_cast<std::size_t>(direction)];
  // With Left and a warp of 1000, a goal of (10, 20) gives a start of (-10000, 20).
  return {goal.x * factor.x, goal.y * factor.y, goal.z};
}
}  // namespace

Routine WPEffects::effect_fly_in(Ref<Object> target, flyInDirection flyDirection, Vec3 targetPosition, float flySpeed,
                                 float warpValue, bool skipEffects) {
  constexpr float closeEnough = 0.01f;
  const std::int32_t begunAt = frame::id;
  // The table in FlightStart has eight rows, so a direction outside the enum must not reach it;
  // the flight then begins where the target stands.
  if (target && flyDirection >= flyInDirection::Left && flyDirection <= flyInDirection::BottomRight)
    target->SetPosition(FlightStart(flyDirection, targetPosition, warpValue));
  while (target && !skipEffects && frame::id == begunAt) {
    const Vec3 left = targetPosition - target->Position();
    if (left.Length() < closeEnough) break;
    // A step covers a share of what is left: 5 percent at speed 2.5 and 0.02 seconds. The steps
    // shrink on the way, so closeEnough has to end the loop.
    target->SetPosition(target->Position() + left * (flySpeed * Clock::DeltaTime()));
    co_await NextFrame();
  }
  if (target) target->SetPosition(targetPosition);
}

Routine WPEffects::effect_fade_in(Ref<Object> target, float fadeSpeed, bool isText, bool skipEffects) {
  constexpr float closeEnough = 0.002f;
  const std::int32_t begunAt = frame::id;
  Ref<Graphic> graphic;
  if (target) graphic = isText ? static_cast<Graphic*>(target->Find<Text>()) : target->Find<Image>();
  if (!graphic) co_return;
  // Read before the first SetAlpha, which overwrites it: a picture with alpha 0.6 fades up to 0.6,
  // not to 1.
  const float full = graphic->GetColor().a;
  for (float alpha = 0; graphic && !skipEffects && frame::id == begunAt && std::abs(full - alpha) > closeEnough;) {
    alpha += (full - alpha) * fadeSpeed * Clock::DeltaTime();
    graphic->SetAlpha(alpha);
    co_await NextFrame();
  }
  if (graphic) graphic->SetAlpha(full);
}

Routine WPEffects::effect_typing_in() { co_await NextFrame(); }
