#pragma once

#include <string>
#include <vector>

#include "engine/objects/Component.h"

class Image;
class Sprite;

/// Buttons that choose the language at once. The layout tells the languages and the pictures of their buttons in the
/// same order; each button calls OnClickLanguage('Korean').
class UISettingLanguage : public Component {
 public:
  void OnClickLanguage(const std::string& key);
  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  void ShowChoice(int index);
  std::vector<std::string> m_Languages;
  std::vector<Ref<Image>> _buttonImageList;
  std::vector<Ref<Sprite>> _buttonSprList;  // not chosen, chosen
  int _curLanguageIndex = -1;
};

/// Marks the panel of the credits.
class UISettingCredit : public Component {};
