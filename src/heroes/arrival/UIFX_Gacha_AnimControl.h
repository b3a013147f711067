#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Thing.h"
#include "engine/objects/Component.h"
#include "engine/objects/Routine.h"
#include "heroes/common/HeroIntroduction.h"

class Animator;
class Fields;
class Object;
class SlotSkillCard;
class Text;

enum class _tagGACHA_ANI_STATUS : std::int32_t { NONE, GACHA_START, GACHA_RARE, GACHA_RARE_FINISH, GACHA_RESULT };

/// The motion that reveals a summoned hero: it begins, glows by the hero's stars until it is told to go on, bursts, and
/// shows the hero.
class UIFX_Gacha_AnimControl : public Component {
 public:
  void SetRarity(std::int32_t eGrade);
  _tagGACHA_ANI_STATUS GetGachaAniStatus() const;
  float GetAnimationLength() const;  // of the phase that it is in
  void SkipAnimation();
  void RareMagicCircle();
  Routine PlayHeroVoice();

  HeroIntroduction introduction;
  std::vector<Ref<SlotSkillCard>> skillCards;
  Ref<Object> BtnMix;

  void Describe(Fields& f) override;

 private:
  Animator* GachaAnim() const;

  Ref<Text> m_BalloonDesc;
  Ref<Animator> MagicCircle;
  std::string Triggername = "SREvent";
  std::int32_t GachaRare = 5;
  std::string sEffectSound, voiceID;
};
