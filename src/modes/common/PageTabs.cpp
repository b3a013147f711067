/*
 * Keeps one page visible for the chosen tab. A player's tap comes through the toggle's onChanged,
 * turns the page and tells the screen; Select turns the page from code without telling. Both set
 * selectMenu, which is how a handler knows that its page is already up.
 */
#include "modes/common/PageTabs.h"

#include <iterator>

#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Toggle.h"
#include "ui/UiSetters.h"

void PageTabs::Describe(Fields& f) {
  FIELDS(f, tabButton);
  f.optional("tabPage", tabPage);
}

void PageTabs::Bind(Component* screen, std::function<void(std::int32_t)> turned) {
  // Takes over the tab that the layout has switched on, before any handler exists, so `turned`
  // isn't called for it.
  ShowPage(UtilFunction::GetUI_ToggleIndex(tabButton));
  for (std::int32_t tab = 0; tab < std::ssize(tabButton); ++tab) {
    tabButton[tab]->onChanged.Add(screen, [this, tab, turned](bool isOn) {
      if (!isOn || tab == selectMenu) return;
      ShowPage(tab);
      if (turned) turned(tab);
    });
  }
}

void PageTabs::ShowPage(std::int32_t tab) {
  selectMenu = tab;
  for (std::int32_t page = 0; page < std::ssize(tabPage); ++page)
    UtilFunction::SetUI_ActiveSelf(tabPage[page], page == tab);
}

bool PageTabs::Select(std::int32_t tab) {
  if (tab < 0 || tab >= std::ssize(tabButton) || !tabButton[tab]->Interactable() || !tabButton[tab]->object->Active())
    return false;
  // Must precede SetOn: the handler then finds tab == selectMenu and returns without calling
  // `turned`.
  ShowPage(tab);
  tabButton[tab]->SetOn(true);
  for (const Ref<Toggle>& other : tabButton)
    if (other != tabButton[tab]) other->SetOnSilently(false);  // a hidden one is in no group
  return true;
}

void PageTabs::SelectFirst() {
  for (std::int32_t tab = 0; tab < std::ssize(tabButton); ++tab)
    if (Select(tab)) return;
}
