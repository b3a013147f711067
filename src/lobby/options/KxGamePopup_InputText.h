#pragma once

#include "ui/stack/RvController.h"

class Button;
class InputField;
class Text;

/// Asks for a line of text. Its payload is a list: title, description, the text to begin with, the most letters (0: any
/// number), whether the clipboard can be pasted, a callback that gets the text, and the InputField::Kind if it isn't
/// Any.
class KxGamePopup_InputText : public RvController {
 public:
  void OnButtonPaste();
  void OnButtonOk();
  void OnButtonClose() { CloseThis(); }

  void OnSet(const Value& data) override;
  void OnAnimEnded(const std::string& curSn, const std::string& openType) override;
  void Describe(Fields& f) override;

 private:
  Ref<Text> m_TitleText, m_DescText;
  Ref<InputField> m_InputField;
  Ref<Button> m_PasteButton;
  Value m_CallbackHandler;
};
