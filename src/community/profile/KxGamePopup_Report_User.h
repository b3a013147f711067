#pragma once

#include <cstdint>

#include "ui/stack/RvController.h"

class Button;
class InputField;
class Text;

/// Tells the operators about another player. Payload: that player's CSN.
class KxGamePopup_Report_User : public RvController {
 public:
  void UpdateContentField();
  void OnOkButton();
  void OnCloseButton() { CloseThis(); }

  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  Ref<InputField> m_Content;
  Ref<Text> m_ContentLength;
  Ref<Button> Send;
  std::int32_t m_nReportedCSN = 0;
};
