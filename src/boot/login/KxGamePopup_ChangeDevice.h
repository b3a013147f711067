#pragma once

#include "ui/stack/RvController.h"

class InputField;

/// Brings an account from another device to this one, by the number and the code that the other one shows.
class KxGamePopup_ChangeDevice : public RvController {
 public:
  void OnButtonClose() { CloseThis(); }
  void OnButtonOk();

  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  void FindObjects();
  Ref<InputField> m_USNInputField, m_PasswordInputField;
  bool isFindObjects = false;
};
