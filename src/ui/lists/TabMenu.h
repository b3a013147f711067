#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Thing.h"

class Component;
class Fields;
class TabPageBase;
class Toggle;

/// The tabs of a screen and the pages they show. A screen has it as a field, which it describes; the layout tells both
/// in the same order:
///
///   <Column name="tabButton" with="ToggleGroup"> <Toggle style="tab" text="#option_account" on="1"/> … </Column>
///   <Panel name="tabPage"> <Copy of="KxGameScreen_Option_Account"/> … </Panel>
struct TabMenu {
  /// Once, when the screen is made: shows the page of the tab that is on, and follows the player from then on. -1:
  /// begins with the tab that the layout has switched on.
  void Bind(Component* screen, std::int32_t first = -1);
  void UpdatePages();  // what they show has changed
  void Describe(Fields& f);

  std::vector<Ref<Toggle>> tabButton;
  std::vector<Ref<TabPageBase>> tabPage;
  std::int32_t selectMenu = -1;  // the tab chosen last

 private:
  void OnTabValueChanged(std::size_t tab, bool isOn);
};
