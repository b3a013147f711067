#pragma once

#include "ui/stack/RvController.h"

class Button;
class Toggle;

/// The terms of use, before the first login. Its payload is a callback that gets 1 when the player also wants messages
/// at night, else 0. The back key doesn't close it.
class KxGamePopup_EULA : public RvController {
 public:
  void OnButtonTerms();
  void OnButtonPrivacy();
  void OnButtonAgree();
  void OnButtonAgreeAll();

  void OnSet(const Value& data) override;
  void OnKeyBack() override {}
  void OnEnable() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void FindObjects();
  Ref<Toggle> m_TermsToggle, m_PrivacyToggle, m_NightPushToggle;
  Ref<Object> m_NightPushPanel;
  Ref<Button> m_AgreeButton;
  Ref<Object> gamePopupPanel;  // the window
  Value m_CallbackHandler;
  bool isFindObjects = false;
};
