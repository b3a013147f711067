/*
 * Lets the player pick a language by button and stores the choice in the preferences. The first
 * OnEnable checks the listed names, draws the buttons and selects the stored language through
 * OnClickLanguage, the same path a tap takes.
 */
#include "ui/stack/UISettingLanguage.h"

#include <algorithm>

#include "core/Helpers.h"
#include "core/log/Log.h"
#include "core/settings/PlayerPrefManager.h"
#include "engine/assets/Assets.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"

REGISTER_COMPONENT(UISettingLanguage);
REGISTER_COMPONENT(UISettingCredit);

void UISettingLanguage::OnEnable() {
  // The index is -1 until the first selection, so the set-up runs once.
  if (_curLanguageIndex >= 0) return;
  for (std::size_t n1 = 0; n1 < m_Languages.size(); ++n1)
    if (UtilFunction::ToEnum(m_Languages[n1], SystemLanguage::Unknown) == SystemLanguage::Unknown)
      UtilFunction::LogError(Format("*** Error UISettingLanguage Language={0}, n1={1}", m_Languages[n1], n1));
  for (int i = 0; i < static_cast<int>(_buttonImageList.size()); ++i) ShowChoice(i);
  OnClickLanguage(PlayerPrefManager::Instance()->Setting_Language());
}

void UISettingLanguage::OnClickLanguage(const std::string& key) {
  const auto found = std::ranges::find(m_Languages, key);
  const int index = found == m_Languages.end() ? 0 : static_cast<int>(found - m_Languages.begin());
  if (index == _curLanguageIndex) return;
  // The index changes before the drawing, since ShowChoice compares with it: from 0 to 2, button 0
  // gets picture 0 and button 2 gets picture 1.
  const int before = std::exchange(_curLanguageIndex, index);
  ShowChoice(before);
  ShowChoice(index);
  PlayerPrefManager::Instance()->Setting_Language = key;
}

void UISettingLanguage::ShowChoice(int index) {
  // At the first selection the former index is -1, and the layout may list fewer images than
  // languages.
  if (index < 0 || index >= static_cast<int>(_buttonImageList.size()) || _buttonSprList.size() < 2) return;
  _buttonImageList[static_cast<std::size_t>(index)]->SetSprite(_buttonSprList[index == _curLanguageIndex ? 1 : 0]);
}

void UISettingLanguage::Describe(Fields& f) {
  FIELDS(f, m_Languages, _buttonImageList, _buttonSprList);
  CALLS(f, OnClickLanguage);
}
