/*
 * Holds the state that the reveal coroutine shares with its input handlers: they set flags or end
 * the scene, and the coroutine polls the flags between phases.
 */
#pragma once

#include <cstdint>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Routine.h"
#include "heroes/arrival/SummonResult.h"
#include "ui/stack/RvController.h"

class Fields;
class Object;
class UIFX_Gacha_AnimControl;
struct HeroData;

/// Reveals the heroes of a SummonResult one by one, then hands it on to their list.
class KxGameScreen_GetHero : public RvController {
 public:
  void OnSet(const Value& data) override;
  void OnEnable() override;
  void OnDisable() override;
  void OnKeyBack() override;
  void Describe(Fields& f) override;

 private:
  Routine RevealAll();
  Routine Reveal(Ptr<HeroData> hero);
  void FindHeroSkelo(const HeroData& hero) const;
  Routine HeroVoiceDelay(float nDelayTime, std::int32_t nHeroID);
  void StopHeroVoice();
  void FinishScene();
  void NextStep();
  void OnButtonSkip();
  void OnButtonHeroMix();
  void OnButtonHeroTalk();

  Ref<Object> m_Panel;
  Ref<Object> m_PanelBG;
  Ref<UIFX_Gacha_AnimControl> m_sGachaAni;
  SummonResult result;
  Ptr<HeroData> m_sCurrHeroData;
  // Kept so that a voice still waiting for its delay can be cancelled.
  RoutineHandle voice;
  // The skip flags last for one hero, isSceneClose until the next OnSet.
  bool m_isSkipGachaRare = false, m_isSkipResult = false, isSceneClose = false;
};
