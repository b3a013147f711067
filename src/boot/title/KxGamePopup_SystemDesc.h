#pragma once

#include <string>

#include "ui/stack/RvController.h"

class Text;

/// A text to agree to. Its payload is a list: title, text and what OK does, each only when it is there.
class KxGamePopup_SystemDesc : public RvController {
 public:
  void OnButtonOk();
  void OnButtonClose() { CloseThis(); }

  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  Ref<Text> m_TitleText, m_DescText;
  std::string m_sTitle, m_sDesc;
  Value m_CallbackHandler;
};
