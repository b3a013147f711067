/*
 * Presents one hero by its id, with its skill cards, two buttons that depend on progress, an
 * introduction, a sound and, a second later, its voice. OnSet keeps the id and starts the touch
 * delay before FindHeroSkelo fills the popup, so an id without a row still leaves a popup that can
 * be closed. The close button and the back key share OnButtonClose, which does nothing until the
 * delay has set isValidTryTouch.
 */
#include "heroes/growth/KxGamePopup_GetHeroEffect.h"

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/SlotSkillCard.h"
#include "cards/rules/GameRules.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/stage/Unlocks.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "heroes/common/HeroScreens.h"
#include "net/records/HeroShowData.h"
#include "ui/UiSetters.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(KxGamePopup_GetHeroEffect);

using UtilFunction::CheckGame_StageClear, UtilFunction::SetUI_ActiveSelf;

void KxGamePopup_GetHeroEffect::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, introduction, m_lSlotSkillCards, m_ButtonTalk, m_HeroMix, TouchDelayTime);
  CALLS(f, OnButtonClose, OnButtonHeroMix, OnButtonHeroTalk);
}

void KxGamePopup_GetHeroEffect::OnEnable() {
  RvController::OnEnable();
  if (RvSceneManager* stack = RvSceneManager::Instance()) stack->Audio_Destroy();
}

void KxGamePopup_GetHeroEffect::OnDisable() {
  RvController::OnDisable();
  if (RvSceneManager* stack = RvSceneManager::Instance()) stack->Audio_BeforeMusic();
}

void KxGamePopup_GetHeroEffect::OnSet(const Value& data) {
  RvController::OnSet(data);
  const Value& hero = HeroScreens::Argument(data, 0);
  // A missing id passes without a log entry, while a payload of another kind is logged. Both leave
  // the id at -1.
  if (!hero.IsNone() && !hero.IsNumber()) HeroScreens::LogBadPayload(this);
  m_HeroID = hero.IsNumber() ? hero.Int() : -1;
  isValidTryTouch = false;
  Start(TouchDealyResult(TouchDelayTime));  // whatever can be drawn
  FindHeroSkelo();
}

void KxGamePopup_GetHeroEffect::FindHeroSkelo() {
  const auto row = DataHero_HeroBase::Instance()->GetResource(m_HeroID);
  const bool hasButtons = row && CheckGame_StageClear(StageThatOpens(Unlock::Summons), 0);
  SetUI_ActiveSelf(m_ButtonTalk, hasButtons);
  SetUI_ActiveSelf(m_HeroMix, hasButtons && HeroDisplay::MixGroupOf(m_HeroID));
  for (std::size_t i = 0; i < m_lSlotSkillCards.size(); ++i) {
    // Slots beyond the hero's own skills ask for id 0: with two skills and four slots, slots 2 and
    // 3 do. A slot whose id finds no skill is hidden and keeps its former card data.
    const std::int32_t id = row && i < row->listSkill.size() ? row->listSkill[i] : 0;
    const auto skill = DataHero_SkillBase::Instance()->GetResource(id);
    SetUI_ActiveSelf(m_lSlotSkillCards[i], skill != nullptr);
    if (!skill) continue;
    m_lSlotSkillCards[i]->SetCardData(Make<SkillShowData>(id, false, skill), false);
    m_lSlotSkillCards[i]->SetTooltip(true);
  }
  // The return comes this late because an unknown hero must still have its buttons hidden and its
  // slots gone through.
  if (!row) return;
  introduction.Show(*HeroDisplay::FromTable(m_HeroID));
  Sound::Play("REWARD_hero");
  Start(HeroVoiceDelay(1));
}

Routine KxGamePopup_GetHeroEffect::HeroVoiceDelay(float seconds) {
  co_await Seconds(seconds);
  HeroDisplay::PlayLobbyVoice(m_HeroID);
}

Routine KxGamePopup_GetHeroEffect::TouchDealyResult(float seconds) {
  co_await Seconds(seconds);
  isValidTryTouch = true;
}

void KxGamePopup_GetHeroEffect::OnButtonClose() {
  if (isValidTryTouch) CloseThis();
}

void KxGamePopup_GetHeroEffect::OnKeyBack() {
  if (!CheckSceneWaitKey()) OnButtonClose();
}

void KxGamePopup_GetHeroEffect::OnButtonHeroMix() {
  // The group is looked up anew for the click, and a hero without one opens nothing.
  if (const auto group = HeroDisplay::MixGroupOf(m_HeroID)) Screens::PopUp("KxGamePopup_HeroMixInfo", *group);
}

void KxGamePopup_GetHeroEffect::OnButtonHeroTalk() { HeroDisplay::OpenStatistics(HeroDisplay::FromTable(m_HeroID)); }
