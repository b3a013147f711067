#pragma once

#include "ui/stack/RvController.h"

class InputField;
class Text;
struct MailData;

/// A short message to another player. Payload: the Ptr<MailData> that is answered, or nothing.
class KxGamePopup_MailWrite : public RvController {
 public:
  void OnSet(const Value& data) override;
  void UpdateContentField();
  void OnOkButton();
  void OnCloseButton() { CloseThis(); }
  void Describe(Fields& f) override;

 private:
  Ptr<MailData> m_MailData;
  Ref<InputField> m_MailName, m_MailContent;
  Ref<Text> m_MailContentLength;
};
