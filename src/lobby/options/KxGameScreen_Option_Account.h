#pragma once

#include "ui/lists/TabPageBase.h"

class Button;
class Image;
class Slider;
class Text;
class Toggle;

/// Who the player is, and what can be done with the account. Its number and password bring it to another device.
class KxGameScreen_Option_Account : public TabPageBase {
 public:
  void OnButton_ChangeName();
  void OnButton_ShowPassword();  // or hides it: whoever looks over the player's shoulder could take the account
  void OnButton_ChangePassword();
  void OnButton_Coupon();
  void OnButton_Crystal();
  void OnButton_CustomerCenter();
  void OnButton_USNCopy();
  void OnButton_AccountIDCopy();
  void OnButton_Logout();
  void OnButton_Resign();
  void OnButton_ChangeServer();
  void OnButton_RegionJP();
  void OnToggle_EditorConsole(bool isOn);

  // --- Other ways to sign in (KxGameScreen_Option_Account_SignIn.cpp)
  void OnButton_Facebook();
  void OnButton_GamePlay();
  void OnButton_AppleID();

  void DrawItem() override;
  void OnCreate() override;
  void OnDisable() override { isPasswordShown = false; }
  void Describe(Fields& f) override;

 private:
  void UpdateSNSButton();
  bool isPasswordShown = false;

  Ref<Text> m_NameText, m_AccountIDText, m_PasswordText, m_BuildCount, VersionText, hero_levelText, hero_expText,
      m_RegionServerText;
  Ref<Slider> hero_expSlider;
  Ref<Image> hero_Icon, m_ChangePasswordRedDot;
  Ref<Button> m_ChangeNameButton;
  Ref<Toggle> m_EditorConsole;
  Ref<Object> m_Region_JP_Panel, m_RegionServerPanel;
  Ref<Button> m_FacebookButton, m_GoogleButton, m_GameCenterButton, m_AppleButton;
};
