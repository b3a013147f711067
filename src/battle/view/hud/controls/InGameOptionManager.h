#pragma once

#include <cstdint>

#include "battle/model/BattleTypes.h"
#include "engine/objects/Component.h"

class Image;
class PlayerBase;
class Text;

/// The option bar: automatic play, speed, camera, passing, the look at the units, settings, chat, giving up.
class InGameOptionManager : public Component {
 public:
  static inline Ref<InGameOptionManager> instance;
  static Ref<InGameOptionManager> GetInstance() { return instance; }

  // --- Buttons
  void OnAutoClick();
  void OnGameSpeedClick();
  void OnCameraMovingClick();
  void OnPassClick();
  void OnInfoBtnClick();
  void OnButtonSetting();
  void OnButtonChat();
  void OnExitClick();  // also the back key
  void OnDrawClick();
  void OnRepeatWarClick();

  // --- What the battle tells it
  /// Hands m_bAuto to the player's units and shows it.
  void UpdateHeroAuto(bool arrangeMode);
  void ReloadAutoInfo(bool arrangeMode);  // from what the player has saved
  void UpdatePassTurnAndInfoBtn(bool bEnable);
  void SetActiveInfoBtn(bool bActive);
  void UpdateActiveSettingBtn();
  void UpdateRepeatBtn();
  void updateAutoTargetIcon();

  void OnCreate() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

  bool m_bAuto = false;
  Ref<Image> m_sGameSpeedBtn, m_sGameCameraMovingBtn;  // the session gives them their sprites
  Ref<Object> m_sPassBtn, m_sInfoBtn, m_sAutoBtn, m_sSpeedBtn, m_sCameraBtn, m_sDrawBtn, m_sRepeatBtn;

 private:
  bool MayChangeAuto() const;  // if not, the player is told why
  void FlipAuto();
  PlayerBase* UnitToInspect() const;  // null: not now

  Ref<Image> m_sGameAutoBtn, m_sGameExitBtn, m_sGameSettingBtn, m_sGameAutoOn, m_sAutoTargetIcon;
  Ref<Text> m_sRepeatText;
  Ref<Object> m_sRepeatAlphaEffect;
};
