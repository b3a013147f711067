#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "ui/stack/RvController.h"

class DropDownList;
class Toggle;

/// Chooses a language and, where the game has several, the font that it is shown in. Its payload is a list: the number
/// of the language to begin with, and a callback that gets the chosen one.
class KxGamePopup_Language : public RvController {
 public:
  void OnClick_LanguageToggle(const std::string& strLanguage);
  void OnButtonOk();
  void OnButtonClose() { CloseThis(); }

  void OnCreate() override;
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  void DrawFonts();
  void OnFontSelected(std::int32_t index);

  std::vector<Ref<Toggle>> listToggleMenu;  // named after the languages
  Ref<Object> m_TestFontPanel;
  Ref<DropDownList> dropDownList;
  std::vector<std::string> listFonts_Japanese, listFonts_Taiwanese;
  std::int32_t sLanguage = 0;
  std::vector<std::string> listFonts_Test;  // of the chosen language
  std::string selectDropFont;
  Value m_CallbackHandler;
};
