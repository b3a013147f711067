/*
 * Plays the arrival of summoned heroes one after another in a coroutine, then opens their list.
 * OnSet unpacks the result, picks the matching background and animation, and starts RevealAll,
 * which awaits Reveal for each hero. Taps reach NextStep, which only sets flags; Reveal polls
 * these together with the animation's phase. The last hero, the skip button and the back key all
 * end in FinishScene, which isSceneClose lets through once.
 */
#include "heroes/arrival/KxGameScreen_GetHero.h"

#include <cstdint>
#include <string>
#include <utility>

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/SlotSkillCard.h"
#include "cards/rules/GameDataDisplay.h"
#include "data/general/DataMain_DrawStructure.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "engine/base/Clock.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "heroes/arrival/UIFX_Gacha_AnimControl.h"
#include "heroes/common/HeroScreens.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "ui/UiSetters.h"
#include "ui/overlays/GameUI_Notice.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(KxGameScreen_GetHero);

using UtilFunction::SetUI_ActiveSelf;

void KxGameScreen_GetHero::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_Panel);
  CALLS(f, NextStep, OnButtonSkip, OnButtonHeroMix, OnButtonHeroTalk);
}

void KxGameScreen_GetHero::OnSet(const Value& data) {
  constexpr std::int32_t whileItsEventRuns = 2;
  RvController::OnSet(data);
  result = SummonResult(data, this);
  isSceneClose = false;
  // The parts used last time are hidden before the new ones are looked up, since the other variant
  // may be chosen now and the old one would stay visible.
  SetUI_ActiveSelf(m_sGachaAni, false);
  SetUI_ActiveSelf(m_PanelBG, false);
  const auto summon = DataMain_DrawStructure::Instance()->GetResource(result.m_GachaID);
  // Without a summon row, as after a mix, the plain variant is used.
  const std::string variant = summon && summon->excelData.always_on >= whileItsEventRuns ? "_pickup" : "";
  m_PanelBG = m_Panel->Find("PanelBG" + variant);
  m_sGachaAni = m_Panel->Find<UIFX_Gacha_AnimControl>("UIFX_Gacha" + variant);
  SetUI_ActiveSelf(m_PanelBG, true);
  // OnSet can come again while a reveal is running; two of them would drive the same animation and
  // flags.
  StopAllRoutines();
  Start(RevealAll());
}

void KxGameScreen_GetHero::OnEnable() {
  RvController::OnEnable();
  if (RvSceneManager* stack = RvSceneManager::Instance()) stack->Audio_Destroy();
  HeroScreens::TellMenu(*this);
}

void KxGameScreen_GetHero::OnDisable() {
  RvController::OnDisable();
  SetUI_ActiveSelf(m_PanelBG, false);
  SetUI_ActiveSelf(m_sGachaAni, false);
  if (RvSceneManager* stack = RvSceneManager::Instance()) stack->Audio_BeforeMusic();
}

void KxGameScreen_GetHero::OnKeyBack() {
  if (!isSceneClose && !CheckSceneWaitKey()) FinishScene();
}

// --- The reveal

Routine KxGameScreen_GetHero::RevealAll() {
  // One hero has to finish before the next begins. An empty result goes straight on to the list.
  for (std::int32_t i = 0; i < result.heroes->Datas.Count(); ++i) co_await Reveal(result.heroes->Datas.At(i).second);
  FinishScene();
}

/// A hero of many stars glows until the player taps; all wait for a tap once they are seen.
Routine KxGameScreen_GetHero::Reveal(Ptr<HeroData> hero) {
  constexpr std::int32_t mostCommonStars = 3;
  constexpr float voiceDelay = 1.5f;
  // Cleared for each hero, or the taps for the last one would carry this one through as well.
  m_isSkipGachaRare = m_isSkipResult = false;
  m_sCurrHeroData = hero;
  SetUI_ActiveSelf(m_sGachaAni, true);
  m_sGachaAni->SetRarity(hero->StarGrade);
  FindHeroSkelo(*hero);

  co_await Until([this] { return m_sGachaAni->GetGachaAniStatus() == _tagGACHA_ANI_STATUS::GACHA_RARE; });
  // The length is that of the current phase, so it can only be read after the wait above; earlier
  // it would measure the opening.
  const double glowEnds = Clock::Time() + m_sGachaAni->GetAnimationLength();
  const bool isHighGrade = hero->StarGrade > mostCommonStars;
  // A three-star hero whose glow begins at 10.0 and lasts 2 seconds goes on at 12.0 without a tap.
  // A four-star hero waits for the tap however long it takes.
  co_await Until([=, this] { return m_isSkipGachaRare || (!isHighGrade && Clock::Time() >= glowEnds); });

  m_sGachaAni->SkipAnimation();
  voice = Start(HeroVoiceDelay(voiceDelay, hero->HeroID));
  // A tap during the burst already sets the flag, but the phase test still lets the burst play out
  // before the hero is put away.
  co_await Until(
      [this] { return m_isSkipResult && m_sGachaAni->GetGachaAniStatus() == _tagGACHA_ANI_STATUS::GACHA_RESULT; });
  StopHeroVoice();
  SetUI_ActiveSelf(m_sGachaAni, false);
}

// The phase decides what a tap means, and taps during the opening count for nothing. The flags are
// only ever added to here, so a later tap can't undo an earlier one.
void KxGameScreen_GetHero::NextStep() {
  const auto phase = m_sGachaAni ? m_sGachaAni->GetGachaAniStatus() : _tagGACHA_ANI_STATUS::NONE;
  m_isSkipGachaRare |= phase == _tagGACHA_ANI_STATUS::GACHA_RARE;
  m_isSkipResult |= phase == _tagGACHA_ANI_STATUS::GACHA_RARE_FINISH || phase == _tagGACHA_ANI_STATUS::GACHA_RESULT;
}

void KxGameScreen_GetHero::FindHeroSkelo(const HeroData& hero) const {
  m_sGachaAni->introduction.Show(hero);
  const auto row = DataHero_HeroBase::Instance()->GetResource(hero.HeroID);
  if (!row) return;
  // Cards and listSkill run side by side, so the hero's row needs an entry for each card. The
  // index moves on even when a skill has no row and its card is hidden.
  for (std::size_t i = 0; SlotSkillCard * card : m_sGachaAni->skillCards) {
    const auto skill = DataHero_SkillBase::Instance()->GetResource(row->listSkill.at(i++));
    SetUI_ActiveSelf(card, skill != nullptr);
    if (!skill) continue;
    card->SetCardData(Make<SkillShowData>(skill->excelData.id, false, skill), false);
    card->SetTooltip(true);
  }
  SetUI_ActiveSelf(m_sGachaAni->BtnMix, HeroDisplay::MixGroupOf(hero.HeroID).has_value());
}

Routine KxGameScreen_GetHero::HeroVoiceDelay(float nDelayTime, std::int32_t nHeroID) {
  co_await Seconds(nDelayTime);
  HeroDisplay::PlayLobbyVoice(nHeroID);
}

// Both steps are needed: the first cancels a voice still waiting for its delay, the second
// silences one already playing.
void KxGameScreen_GetHero::StopHeroVoice() {
  voice.Stop();
  Sound::StopVoice();
}

// --- Buttons

void KxGameScreen_GetHero::OnButtonHeroMix() {
  if (const auto group = m_sCurrHeroData ? HeroDisplay::MixGroupOf(m_sCurrHeroData->HeroID) : std::nullopt)
    Screens::PopUp("KxGamePopup_HeroMixInfo", *group);
}

void KxGameScreen_GetHero::OnButtonHeroTalk() {
  if (m_sCurrHeroData) HeroDisplay::OpenStatistics(Make<HeroShowData>(m_sCurrHeroData));
}

void KxGameScreen_GetHero::OnButtonSkip() {
  StopHeroVoice();
  FinishScene();
}

/// All is black until the list stands.
void KxGameScreen_GetHero::FinishScene() {
  RvSceneManager* const stack = RvSceneManager::Instance();
  // The exchange tests and sets the flag at once, so a second call does nothing. Without a scene
  // manager the flag stays unset.
  if (!stack || std::exchange(isSceneClose, true)) return;
  StopAllRoutines();
  Sound::StopAll();
  // The list screen lifts the black again in its DrawList.
  if (GameUI_Notice* notice = GameUI_Notice::Instance()) notice->EnableBlackBG(true);
  // The payload is captured by value, and this screen isn't captured at all, because the callback
  // belongs to the closing of this very screen.
  stack->CheckSceneClose(object->Name(), true, [stack, payload = result.Payload()] {
    stack->AddScreen("KxGameScreen_GetHeroList", payload, true);
  });
}
