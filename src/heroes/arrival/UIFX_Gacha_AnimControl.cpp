/*
 * Steers the reveal animation through triggers and reads its phase back from the name of the
 * playing clip, so it keeps no phase of its own. SetRarity must come first, because it chooses the
 * sound, the spoken line and the glow that the later calls stop or play. SkipAnimation then moves
 * the animation on.
 */
#include "heroes/arrival/UIFX_Gacha_AnimControl.h"

#include <algorithm>
#include <cstdint>
#include <string>
#include <vector>

#include "cards/hero/HeroListTypes.h"
#include "cards/hero/SlotSkillCard.h"
#include "cards/rules/HeroVoice.h"
#include "data/general/DataVoice_StringBasedVoice.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/device/Sound.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Clip.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(UIFX_Gacha_AnimControl);

using UtilFunction::SetUI_Text;

void UIFX_Gacha_AnimControl::Describe(Fields& f) {
  FIELDS(f, introduction, skillCards, BtnMix, m_BalloonDesc, Triggername);
  OPTIONAL_FIELDS(f, MagicCircle);
  CALLS(f, RareMagicCircle, PlayHeroVoice);
}

Animator* UIFX_Gacha_AnimControl::GachaAnim() const { return object->Get<Animator>(); }

void UIFX_Gacha_AnimControl::SetRarity(std::int32_t eGrade) {
  constexpr std::int32_t rareLines[] = {20900, 21270}, rarestLines[] = {20901, 21271};
  GachaRare = eGrade;
  // A grade out of range counts as 1, and more than five stars glow like five. The sound never
  // goes below three stars: grade 0 triggers Rare1 but plays SUMMON_3stars.
  const std::int32_t rarity = eGrade < 1 || eGrade > highestStarGrade ? 1 : std::min(eGrade, 5);
  sEffectSound = Format("SUMMON_{0}stars", std::max(rarity, 3));
  // The same number picks the balloon text and the voice, so what is read and heard agree. Below
  // four stars the line is fixed and has no voice.
  const std::int32_t line = rarity < 4 ? rareLines[0] : (rarity == 4 ? rareLines : rarestLines)[Random::Range(0, 2)];
  SetUI_Text(m_BalloonDesc, ResManagerMessage::GetMsg(line));
  voiceID = rarity < 4 ? "" : DataVoice_StringBasedVoice::Instance()->GetAudioID(std::to_string(line));
  Sound::Play(sEffectSound);
  GachaAnim()->SetTrigger(Format("Rare{0}", rarity));
}

// The clip names are a contract with the animation: renaming one changes the phase seen here, and
// Reveal would wait for a phase that never comes. No clip, or an unknown one, gives NONE.
_tagGACHA_ANI_STATUS UIFX_Gacha_AnimControl::GetGachaAniStatus() const {
  const std::vector<Ref<Clip>> clips = GachaAnim()->Clips();
  const std::string clip = clips.empty() ? "" : clips[0]->Name();
  if (clip == "UIFX_Gacha_Start") return _tagGACHA_ANI_STATUS::GACHA_START;
  if (clip.starts_with("UIFX_Gacha_Result")) return _tagGACHA_ANI_STATUS::GACHA_RESULT;
  if (!clip.starts_with("UIFX_Gacha_Rare")) return _tagGACHA_ANI_STATUS::NONE;
  return Contains(clip, "Finish") ? _tagGACHA_ANI_STATUS::GACHA_RARE_FINISH : _tagGACHA_ANI_STATUS::GACHA_RARE;
}

float UIFX_Gacha_AnimControl::GetAnimationLength() const { return GachaAnim()->StateLength(); }

void UIFX_Gacha_AnimControl::SkipAnimation() {
  GachaAnim()->SetTrigger("Skip");
  if (!sEffectSound.empty()) Sound::Stop(sEffectSound);
  Sound::Play(GachaRare > 3 ? "SUMMON_result_high" : "SUMMON_result_low");
  Sound::Stop("SUMMON_dissolve");
  Sound::Play("SUMMON_dissolve");
}

void UIFX_Gacha_AnimControl::RareMagicCircle() {
  // The circle is an optional field, so an animation without one passes here quietly.
  if (MagicCircle) MagicCircle->SetTrigger(Triggername);
}

Routine UIFX_Gacha_AnimControl::PlayHeroVoice() {
  co_await Seconds(0);
  UtilFunction::PlayHeroVoice(voiceID);
}
