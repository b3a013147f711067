#pragma once

#include "ui/stack/RvController.h"

class Button;
class InputField;

/// Deletes the account, once the player has typed the word that the popup names.
class KxGamePopup_Resign : public RvController {
 public:
  void OnButtonClose() { CloseThis(); }
  void OnButtonOk();

  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<InputField> m_InputField;
  Ref<Button> m_OkButton;
};
