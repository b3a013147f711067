/*
 * Connects a scrolling view to a list of entries. The list's Reload stores the count and sets up
 * the view; each row's own Reload then finds the list above it and asks it to fill the card.
 */
#include "modes/versus/VersusList.h"

#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "modes/versus/Showing.h"
#include "ui/UiSetters.h"
#include "ui/lists/Ringscroll.h"

using UtilFunction::SetUI_ActiveSelf;

REGISTER_COMPONENT(VersusListRow);

void VersusList::OnCreate() { Versus::UseRegionalLogo(emptyPanel); }

void VersusList::Describe(Fields& f) {
  FIELDS(f, tabScroll);
  f.optional("emptyPanel", emptyPanel);
}

std::int32_t VersusList::Reload(std::size_t count) {
  isMakeLists = true;
  // Stored before Setup, because rows check their index against GetTotalItem when they reload.
  _totalItem = static_cast<std::int32_t>(count);
  SetUI_ActiveSelf(emptyPanel, count == 0);
  tabScroll->Setup(_totalItem);
  if (callbackReload) callbackReload();
  return _totalItem;
}

void VersusListRow::Reload(Ringscroll* infinity, std::int32_t _index) {
  InfinityBaseItem::Reload(infinity, _index);
  VersusList* list = object->FindUp<VersusList>();
  if (!list) return;
  // With 2 entries, a row given index 2 is hidden and ShowCard isn't called for it.
  const bool exists = _index >= 0 && _index < list->GetTotalItem();
  object->SetName(Format("ItemCard_{0:D3}", _index));
  object->SetActive(exists);
  if (exists) list->ShowCard(object, _index);
}
