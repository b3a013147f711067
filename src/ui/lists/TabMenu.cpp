/*
 * Pairs toggles with pages by their position: a change of a toggle shows or hides the page of the
 * same index, and a newly chosen tab marks its page to be drawn anew.
 */
#include "ui/lists/TabMenu.h"

#include "engine/objects/Fields.h"
#include "engine/widgets/Toggle.h"
#include "ui/UiSetters.h"
#include "ui/lists/TabPageBase.h"

REGISTER_COMPONENT(TabPageBase);  // a page that its screen draws

void TabMenu::Describe(Fields& f) { FIELDS(f, tabButton, tabPage); }

void TabMenu::Bind(Component* screen, std::int32_t first) {
  for (std::size_t tab = 0; tab < tabButton.size(); ++tab) {
    if (first >= 0) tabButton[tab]->SetOn(static_cast<std::int32_t>(tab) == first);
    // The handler is added only below, so the state at the start is applied by hand.
    OnTabValueChanged(tab, tabButton[tab]->IsOn());
    tabButton[tab]->onChanged.Add(screen, [this, tab](bool isOn) { OnTabValueChanged(tab, isOn); });
  }
}

void TabMenu::OnTabValueChanged(std::size_t tab, bool isOn) {
  TabPageBase* const page = tab < tabPage.size() ? tabPage[tab].Get() : nullptr;
  UtilFunction::SetUI_ActiveSelf(page, isOn);
  // Switching a tab off leaves selectMenu as it is, and choosing the same tab again doesn't redraw
  // its page.
  if (!isOn || selectMenu == static_cast<std::int32_t>(tab)) return;
  selectMenu = static_cast<std::int32_t>(tab);
  if (page) page->isItemUpdate = true;
}

void TabMenu::UpdatePages() {
  for (TabPageBase* page : tabPage)
    if (page) page->isItemUpdate = true;
}
