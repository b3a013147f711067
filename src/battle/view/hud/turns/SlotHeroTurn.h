#pragma once

#include <cstdint>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

class Curve;
class Image;
class PlayerBase;
class Text;
class TweenAlpha;
class TweenPosition;
class TweenScale;

/// A portrait in the strip of turns. The strip tells it where to go; it plays the way there.
class SlotHeroTurn : public Component {
 public:
  static constexpr std::int32_t nowhere = -1;

  void UpdateHero(PlayerBase* playerBase);
  void UpdateTurnText(std::int32_t nTurn);
  std::int32_t SlotIndex() const { return m_nSlotIndex; }

  void AddSlotHero(std::int32_t nSlotIndex, bool immediate);
  void MoveSlotHero(std::int32_t toIndex);
  void RemoveSlotHero();   // slides out
  void DestroySlotHero();  // goes where it stands
  void PlayDeathEffect();
  void PlayScaleUpEffect();
  /// At rest, at once; one that is leaving is gone.
  void Skip();

  void Describe(Fields& f) override;

  Ref<PlayerBase> m_playerBase;

 private:
  void SlideTo(Vec2 from, Vec2 to, float seconds, const Curve& curve);
  void ScaleTo(Vec3 from, Vec3 to, float seconds, const Curve& curve);
  void Leave(float seconds);
  Routine DestroyAfter(float seconds);
  Routine NumberAfter(float seconds);

  std::int32_t m_nSlotIndex = nowhere;
  Ref<Image> m_turnSlotHero, m_turnSlotOutline;
  Ref<Text> m_turnText;
  Ref<TweenPosition> m_tp;
  Ref<TweenScale> m_ts, m_tsRed;
  Ref<TweenAlpha> m_ta, m_taRed, m_taWhite;
  RoutineHandle moving_;
};
