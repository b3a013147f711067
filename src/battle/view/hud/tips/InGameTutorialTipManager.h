#pragma once

#include <string>

#include "battle/model/BattleTips.h"

class UIStoryText;
struct DataQuest_TutorialBE_TipRow;

/// Short tips in a beginner's turn. Each is shown once a battle. It goes by itself, or once its hero walks or strikes.
class InGameTutorialTipManager : public BattleTips {
 public:
  static InGameTutorialTipManager* GetInstance();  // none outside a battle

  bool CheckTutorialStatus(PlayerBase* sSelectUnit, std::int32_t nType, std::int32_t StageIndex, std::int32_t nHeroID,
                           std::int32_t nRound) override;
  void ShowInGameTutorialTip(const Ptr<const DataQuest_TutorialBE_TipRow>& row);
  void EnableTutorialToolTip(bool bEnable);
  void EnableTutorialToolTipPanel(bool bEnable) override;
  void EnableEffectPanel(bool bEnable);
  bool GetTouchBtnEnable() const override;
  void OnFinishTutorialTip() { EnableTutorialToolTip(false); }

  void OnCreate() override { current_ = this; }
  void OnLateFrame() override;
  /// Whom or what the tip points at; null without one.
  const Object* Marked() const;
  void Describe(Fields& f) override;

 private:
  void Open();
  void Close();
  void Mark(Object* target);
  void FollowMarked();
  Routine DrawInGameSkillEffect(std::int32_t nKey);
  void DrawInGameUIEffect(const std::string& sKey);
  Routine DeActive(float delayTime);
  Routine DeActiveBtn(float delayTime);
  Routine EnableSkillBtnOnlyHeroImageRoutine(float startTime);

  Ref<UIStoryText> uiStoryText;
  Ref<Object> uiStoryMovePanel;
  Ref<Object> uiBtn;  // while it shows, the board takes no taps
  Ref<Object> EffectObject;
  Ref<Object> marked_;  // the unit or button that it points at
  bool isOpen_ = false, wasChoosing_ = false;
};
