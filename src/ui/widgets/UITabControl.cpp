/*
 * Keeps one index chosen and gives each tab its picture and each paired screen its visibility from
 * it.
 */
#include "ui/widgets/UITabControl.h"

#include "engine/assets/Assets.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "ui/UiSetters.h"
#include "ui/stack/RvSceneManager.h"

REGISTER_COMPONENT(UITabControl);

void UITabControl::OnEnable() {
  // No tab has index -1, so the call below isn't skipped as a repeat.
  _curTabIndex = -1;
  OnSelectTab(0);
}

void UITabControl::OnSelectTab(std::int32_t index) {
  if (index == _curTabIndex) return;
  _curTabIndex = index;
  for (std::size_t i = 0; i < _tabList.size(); ++i) {
    const bool isChosen = static_cast<std::int32_t>(i) == index;
    Image* tab = _tabList[i] ? _tabList[i]->Get<Image>() : nullptr;
    if (tab && _tapSprList.size() > 1) tab->SetSprite(_tapSprList[isChosen ? 1 : 0]);
    // Tabs and screens are paired by position; a tab without a screen changes only its picture.
    if (i < _screenList.size()) UtilFunction::SetActiveObject(_screenList[i].Get(), isChosen);
  }
}

void UITabControl::OnXButton() {
  if (RvSceneManager* screens = RvSceneManager::Instance()) screens->Close();
}

void UITabControl::Describe(Fields& f) {
  FIELDS(f, _tapSprList, _tabList, _screenList);
  CALLS(f, OnSelectTab, OnXButton);
}
