/*
 * Makes a material's emission rise, hold, fall and hold again in an endless routine. The first
 * frame turns the times into step counts and step sizes, which UnitBlank then uses; later changes
 * to the fields do not reach the running routine.
 */
#include "ui/effects/KX_VFX_UnitEmissive_Blank.h"

#include <algorithm>

#include "engine/base/Math.h"
#include "engine/drawing/Rendering.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(KX_VFX_UnitEmissive_Blank);

void KX_VFX_UnitEmissive_Blank::Glow(float power) {
  if (Material* material = rend ? rend->OwnMaterial() : nullptr) material->SetFloat("_EmsPow", power);
}

void KX_VFX_UnitEmissive_Blank::OnFirstFrame() {
  rend = object->Get<Renderer>();
  // A rate of zero or less would spoil the division for the waiting time below.
  if (!rend || FPS <= 0) return;
  rend->SetEnabled(true);
  Glow(CEms = LowEmissive);
  FIFrame = ToInt(FPS * BlankFaidInTime);
  FOFrame = ToInt(FPS * BlankFaidOutTime);
  // At 20 steps a second, 0.5 seconds makes 10 steps, and from 0.2 to 1 each adds 0.08. The lower
  // bound of 1 prevents a division by zero.
  FiEmsRange = (MaxEmissive - LowEmissive) / static_cast<float>(std::max(FIFrame, 1));
  FoEmsRange = (MaxEmissive - LowEmissive) / static_cast<float>(std::max(FOFrame, 1));
  FWaitTime = 1 / FPS;
  Start(UnitBlank());
}

Routine KX_VFX_UnitEmissive_Blank::UnitBlank() {
  while (true) {
    for (std::int32_t i = 0; i < FIFrame; ++i) {
      Glow(CEms += FiEmsRange);
      co_await Seconds(FWaitTime);
    }
    // Sets the exact peak, which the summed steps can miss by rounding.
    Glow(MaxEmissive);
    co_await Seconds(BlankHighWaitTime);
    for (std::int32_t i = 0; i < FOFrame; ++i) {
      Glow(CEms -= FoEmsRange);
      co_await Seconds(FWaitTime);
    }
    Glow(LowEmissive);
    co_await Seconds(BlankLowWaitTime);
  }
}

void KX_VFX_UnitEmissive_Blank::Describe(Fields& f) {
  FIELDS(f, MaxEmissive, LowEmissive, BlankFaidInTime, BlankHighWaitTime, BlankFaidOutTime, BlankLowWaitTime, FPS);
}
