#pragma once

#include <cstdint>
#include <vector>

#include "ui/stack/RvController.h"

class Animator;
class Slider;
class SlotHeroCard;
class Text;
struct GuildPVPUserData;

/// Ends an attack in the guild war: what is left of the defence, and the points for it.
/// Payload: the result, the scores for damage and for the break, the rewards for the break and for damage, and the
/// percentage of damage.
class KxGamePopup_GuildPVP_Result : public RvController {
 public:
  void OnSet(const Value& data) override;
  void OnKeyBack() override;
  void Describe(Fields& f) override;

  void OnClickClose() { FinishScene(); }
  void OnButtonBattleReport();

 private:
  struct Attack;
  void DrawUI(const Attack& attack);
  void DrawNumbers(const Attack& attack);
  void DrawGauge(std::int32_t percentLeft, std::int32_t percentLost);
  void DrawDefence(const GuildPVPUserData& defender);
  void FinishScene();

  std::vector<Ref<SlotHeroCard>> listOtherHeroCard;  // four heroes, two towers
  Ref<Text> OtherUserNameText, MyDamagedText, DamagedRewardPointText, BreakRewardPointText;
  Ref<Slider> DamagedSlider, RemainHPSlider;
  Ref<Object> DamagedSliderEffect, heroSkeloBase;
  Ref<Animator> ResultAni;
};
