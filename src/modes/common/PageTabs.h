#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/base/Thing.h"

class Component;
class Fields;
class Object;
class Toggle;

/// Tabs and their pages, for a screen that draws a page itself when it is turned to. The layout has the children of
/// "tabButton" and of "tabPage" in the same order; tabs that all show the same page need no "tabPage".
class PageTabs {
 public:
  /// Once. `turned` hears of each page that comes up in place of another.
  void Bind(Component* screen, std::function<void(std::int32_t)> turned = {});
  /// Without telling. False: there is no such tab, or it can't be used.
  bool Select(std::int32_t tab);
  void SelectFirst();
  std::int32_t GetCurTabFocus() const { return selectMenu; }  // -1: none
  void Describe(Fields& f);

  std::vector<Ref<Toggle>> tabButton;
  std::vector<Ref<Object>> tabPage;

 private:
  void ShowPage(std::int32_t tab);

  std::int32_t selectMenu = -1;
};
