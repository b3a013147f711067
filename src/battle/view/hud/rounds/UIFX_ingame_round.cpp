/*
 * Shows a change of round and removes itself after VFXDestroyTime, counted from its enabling. For
 * a guild dungeon, DrawGuildDungeonRound lays out the old round, those passed through and the
 * final one as copies of template texts, each with its own tween delay.
 */
#include "battle/view/hud/rounds/UIFX_ingame_round.h"

#include "data/resources/ResManagerMessage.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(UIFX_ingame_round);

void UIFX_ingame_round::Describe(Fields& f) {
  FIELDS(f, RoundImg, RoundText, VFXDestroyTime, nActionDelay, nNumberDeltaDelay, nNumberDuration);
  OPTIONAL_FIELDS(f, CurrentRoundImage, MaxRoundImg, no_slashImg);
  OPTIONAL_FIELDS(f, NumberPanel, NumberText, EndNumberText, PrevText, JumpText);
}

void UIFX_ingame_round::OnEnable() { Start(DestroyLater()); }

Routine UIFX_ingame_round::DestroyLater() {
  co_await Seconds(VFXDestroyTime);
  Object::Destroy(object);
}

void UIFX_ingame_round::DrawGuildDungeonRound() {
  constexpr std::int32_t roundsAhead = 21345;
  UtilFunction::SetUI_Text(JumpText, "");
  const std::int32_t steps = nEndRound - nPrevRound;
  // With no step to show, the old number stays put: its tween would start a second after the
  // object is destroyed.
  if (!NumberPanel || steps < 1) return AddNumber(PrevText, nPrevRound, VFXDestroyTime + 1, nNumberDuration);
  if (steps > 1) UtilFunction::SetUI_Text(JumpText, ResManagerMessage::GetMsg(roundsAhead, steps));
  // From round 3 to 6, copies of NumberText show 4 and 5 and one of EndNumberText shows 6, delayed
  // by zero, one and two times nNumberDeltaDelay after nActionDelay.
  for (std::int32_t step = 0; step < steps; ++step)
    AddNumber(step + 1 == steps ? EndNumberText : NumberText, nPrevRound + 1 + step,
              nActionDelay + static_cast<float>(step) * nNumberDeltaDelay, nNumberDuration);
  // The old number moves within the middle half of the first new one's time: for a duration of 0.4
  // it starts 0.1 later and takes 0.2.
  AddNumber(PrevText, nPrevRound, nActionDelay + nNumberDuration * 0.25f, nNumberDuration * 0.5f);
}

void UIFX_ingame_round::AddNumber(const Text* source, std::int32_t round, float delay, float seconds) {
  if (!source || !NumberPanel) return;
  Object* number = UtilFunction::AddChildPlaced(NumberPanel, source->object);
  number->Get<Text>()->SetText(std::to_string(round));
  if (TweenPosition* tween = number->Get<TweenPosition>()) {
    tween->delay = delay;
    tween->duration = seconds;
    tween->ResetToStart();
  }
  // Switched on last, once text and timing are set.
  number->SetActive(true);
}
