#pragma once

#include <cstdint>
#include <vector>

#include "engine/objects/Component.h"

class Sprite;

/// Tabs and the contents they show; the first one when the control appears.
class UITabControl : public Component {
 public:
  void OnSelectTab(std::int32_t index);
  void OnXButton();  // closes the screen on top
  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  std::vector<Ref<Sprite>> _tapSprList;  // of a tab that isn't chosen, and of the one that is
  std::vector<Ref<Object>> _tabList, _screenList;
  std::int32_t _curTabIndex = -1;
};
