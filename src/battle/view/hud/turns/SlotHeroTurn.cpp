/*
 * Moves a unit's portrait through the strip of turns: it comes in, changes place, dies and leaves
 * by tweens that run on game time. The places and durations come from HeroTurnManager, so its
 * instance must exist before a portrait is moved. m_nSlotIndex holds the place and changes before
 * the motion starts; it is nowhere once the portrait is leaving. Steps that must wait for a motion
 * run as routines, and Skip cuts both short.
 */
#include "battle/view/hud/turns/SlotHeroTurn.h"

#include "battle/model/InstantHero.h"
#include "battle/model/PlayerBase.h"
#include "battle/view/hud/turns/HeroTurnManager.h"
#include "core/log/Log.h"
#include "data/resources/ResManager.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/Heroes.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(SlotHeroTurn);

namespace {
const HeroTurnManager::HeroTurnUIConfig& StripConfig() { return HeroTurnManager::instance->UIConfig(); }

const Object* StripPlace(std::int32_t index) { return HeroTurnManager::instance->GetHeroSlotRect(index); }

// Plays a ready-made tween from its beginning. Delay and duration are set before the reset and the
// start, so that the new run uses them.
void Replay(Tween& tween, float delay, float seconds) {
  tween.object->SetActive(true);
  tween.onGameTime = true;
  tween.delay = delay;
  tween.duration = seconds;
  tween.ResetToStart();
  tween.PlayForward();
}

// Called right after Begin, which has given the tween its target and duration. An empty curve
// stands for the strip's default, which is why AddSlotHero and RemoveSlotHero can pass {}.
void Shape(Tween& tween, const Curve& curve) {
  tween.onGameTime = true;
  tween.curve = curve.Empty() ? StripConfig().DEFAULT_ANI_CURVE : curve;
}
}  // namespace

void SlotHeroTurn::Describe(Fields& f) {
  FIELDS(f, m_turnSlotHero, m_turnSlotOutline);
  OPTIONAL_FIELDS(f, m_turnText, m_tsRed, m_taRed, m_taWhite);
}

void SlotHeroTurn::UpdateHero(PlayerBase* playerBase) {
  if (!playerBase || playerBase->m_sInstantHero->m_nHeroID == 0 || !m_turnSlotHero)
    return UtilFunction::LogError("[UpdateHero] Null #1");
  m_playerBase = playerBase;
  if (!playerBase->m_sHeroData) return UtilFunction::LogError("[UpdateHero] Null #2");
  UtilFunction::SetUI_ImageEnabled(m_turnSlotHero, ResManager::GetResSprite(playerBase->m_sHeroData->GetHeroIcon()));
  UtilFunction::SetUI_ImageEnabled(
      m_turnSlotOutline, ResManager::GetResSprite(playerBase->m_bPlayerTeam ? "be_turn_slot_a" : "be_turn_slot_e"));
}

void SlotHeroTurn::UpdateTurnText(std::int32_t nTurn) { UtilFunction::SetUI_Text(m_turnText, std::to_string(nTurn)); }

// --- Ways

void SlotHeroTurn::SlideTo(Vec2 from, Vec2 to, float seconds, const Curve& curve) {
  object->SetAnchoredPosition(from);
  m_tp = TweenPosition::Begin(object, seconds, to);
  Shape(*m_tp, curve);
}

void SlotHeroTurn::ScaleTo(Vec3 from, Vec3 to, float seconds, const Curve& curve) {
  object->SetLocalScale(from);
  m_ts = TweenScale::Begin(object, seconds, to);
  Shape(*m_ts, curve);
}

void SlotHeroTurn::AddSlotHero(std::int32_t nSlotIndex, bool immediate) {
  m_nSlotIndex = nSlotIndex;
  const Object* place = StripPlace(nSlotIndex);
  if (!place) return;
  const Vec2 rest = place->AnchoredPosition();
  object->SetLocalScale(place->LocalScale());
  // The slide ends at the place and begins SlotMoveX beside it: with a rest x of 100 and a
  // SlotMoveX of 40 it runs from 60 to 100. The scale is that of the place from the start.
  if (immediate)
    object->SetAnchoredPosition(rest);
  else
    SlideTo(rest - Vec2(StripConfig().SlotMoveX(), 0), rest, StripConfig().SlotAddDuration(), {});
}

void SlotHeroTurn::MoveSlotHero(std::int32_t toIndex) {
  // The index changes first, so SlotIndex and Skip go by the new place even when no motion is
  // played below.
  const std::int32_t fromIndex = std::exchange(m_nSlotIndex, toIndex);
  if (fromIndex == toIndex) return;
  const Object *from = StripPlace(fromIndex), *to = StripPlace(toIndex);
  if (!from || !to)
    return UtilFunction::LogError(Format("[MoveSlotHero] fromIndex : {0},  toIndex : {1}", fromIndex, toIndex));
  if (!object->ActiveInHierarchy()) return;
  const auto& config = StripConfig();
  // True for a move of more than one place towards index 0: from 4 to 1 gives 3 and jumps, from 3
  // to 2 gives 1 and does not. A move to a higher index gives a negative number and counts as
  // normal.
  const bool jumps = fromIndex - toIndex > 1;
  const float seconds = config.SlotMoveDuration();
  SlideTo(from->AnchoredPosition(), to->AnchoredPosition(), seconds, jumps ? config.tpSpecial : config.tpNormal);
  ScaleTo((jumps ? object : from)->LocalScale(), to->LocalScale(), seconds, jumps ? config.tsSpecial : config.tsNormal);
  // A number still waiting from an earlier move is dropped, so the text changes when the latest
  // slide ends.
  moving_.Stop();
  moving_ = Start(NumberAfter(seconds));
}

Routine SlotHeroTurn::NumberAfter(float seconds) {
  co_await Seconds(seconds);
  // The index is read after the wait, because Leave may have set it to nowhere in the meantime.
  // Places count from 0 and the text from 1: index 2 shows 3.
  if (m_nSlotIndex != nowhere) UpdateTurnText(m_nSlotIndex + 1);
}

void SlotHeroTurn::RemoveSlotHero() {
  const Vec2 here = object->AnchoredPosition();
  SlideTo(here, here - Vec2(StripConfig().SlotMoveX(), 0), StripConfig().SlotRmvDuration(), {});
  Leave(StripConfig().SlotRmvDuration());
}

void SlotHeroTurn::DestroySlotHero() { Leave(StripConfig().SlotDstDuration()); }

void SlotHeroTurn::Leave(float seconds) {
  m_nSlotIndex = nowhere;
  // A hidden portrait has no motion to wait for and is destroyed at once.
  if (object->ActiveInHierarchy())
    Start(DestroyAfter(seconds));
  else
    Object::Destroy(object);
}

Routine SlotHeroTurn::DestroyAfter(float seconds) {
  co_await Seconds(seconds);
  Object::Destroy(object);
}

void SlotHeroTurn::Skip() {
  StopAllRoutines();
  // The tweens are switched off before position and scale are set below; otherwise they would go
  // on writing over them.
  for (Tween* tween : std::initializer_list<Tween*>{m_tp, m_ts, m_ta})
    if (tween) tween->SetEnabled(false);
  const Object* place = StripPlace(m_nSlotIndex);
  // StopAllRoutines has also ended a pending DestroyAfter, so a portrait without a place must be
  // destroyed here or it would stay.
  if (!place) return Object::Destroy(object);
  object->SetAnchoredPosition(place->AnchoredPosition());
  object->SetLocalScale(place->LocalScale());
  UpdateTurnText(m_nSlotIndex + 1);
}

// --- Effects

void SlotHeroTurn::PlayDeathEffect() {
  if (!m_tsRed || !m_taRed || !m_taWhite) return;
  const auto& config = StripConfig();
  // Red follows white: if the first duration is 0.2 seconds, red starts after 0.2 seconds. The red
  // scaling and the fade of the portrait itself start at once and last equally long.
  Replay(*m_taWhite, 0, config.SlotDeathDuration_1());
  Replay(*m_taRed, config.SlotDeathDuration_1(), config.SlotDeathDuration_2());
  Replay(*m_tsRed, 0, config.SlotDeathColorDuration());
  m_ta = TweenAlpha::Begin(object, config.SlotDeathColorDuration(), 0);
  Shape(*m_ta, config.taDeath);
}

void SlotHeroTurn::PlayScaleUpEffect() {
  constexpr Vec3 swollen{1.1f, 1.1f, 1};
  // Nothing here shrinks the portrait again; a later move or Skip gives it the scale of its place.
  ScaleTo(object->LocalScale(), swollen, StripConfig().SlotJumpScaleDuration(), StripConfig().tsScaleUp);
}
