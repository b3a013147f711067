#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Value.h"
#include "engine/objects/Component.h"

class Image;
class PlayerBase;
class Text;
struct DataHero_PhaseRow;

/// What stands over cut-scenes: the caption of a skill, the buttons that skip a boss's entrance and its change of form.
class UICutSceneSkillInfoManager : public Component {
 public:
  static inline Ref<UICutSceneSkillInfoManager> instance;
  static Ref<UICutSceneSkillInfoManager> GetInstance() { return instance; }

  /// The caption, for skills that have one. It leaves by itself.
  void SetObjectActive(bool bActive, std::int32_t nSkillID);

  void ShowSkipActive(bool bActive);
  void OnButtonIntroSkip();

  /// The arguments are those with which the change would end by itself.
  void ShowChangeUnitSkipActive(bool bActive, bool bRollbackChange, PlayerBase* sChangePlayer,
                                Ptr<const DataHero_PhaseRow> sPhase, PlayerBase* sCurrentTurnPlayer,
                                const std::string& sCutsceneSound, bool bHighlightDealy, float nAddDelay,
                                bool bStartGame);
  void DisibleChangeUnitSkipActive();
  void OnButtonChangeUnitSkip();

  void OnCreate() override;
  void Describe(Fields& f) override;

  Ref<Image> FinishBlackBGImage;  // the deciding death fades it in

 private:
  Ref<Object> sSkillPanel, sSkipBtn, sChangeSkipBtn;
  Ref<Image> SkillImage;
  Ref<Text> SkillName, SkillDesc;
  Ref<PlayerBase> m_sChangePlayer, m_sCurrentTurnPlayer;
  Ptr<const DataHero_PhaseRow> m_sPhase;
  std::string m_sCutsceneSound;
  float m_nAddDelay = 0;
  bool m_bRollbackChange = false, m_bHighlightDealy = false, m_bStartGame = false;
};
