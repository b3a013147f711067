/*
 * Drives two rune help screens: one shows the page of whichever tab is on, the other leads to that
 * first screen or to a web page. Controls are wired or hidden once in OnCreate; after that only
 * taps change anything.
 */
#include "items/runes/info/RuneHelp.h"

#include <algorithm>
#include <cstdint>
#include <string>

#include "core/settings/Region.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/device/Device.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Toggle.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

using UtilFunction::Region_Server;
using UtilFunction::SetUI_ActiveSelf;

REGISTER_COMPONENT(KxGamePopup_RuneInfo_Ability);
REGISTER_COMPONENT(KxGamePopup_RunePackDesc);

void KxGamePopup_RuneInfo_Ability::OnCreate() {
  RvController::OnCreate();
  // The shorter list sets the bound, so a tab without a page, or a page without a tab, is left
  // alone instead of being read past the end.
  for (std::size_t tab = 0; tab < std::min(tabButton.size(), tabPage.size()); ++tab)
    tabButton[tab]->onChanged.Add(this, [this, tab](bool isOn) { SetUI_ActiveSelf(tabPage[tab], isOn); });
}

void KxGamePopup_RuneInfo_Ability::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, tabButton, tabPage);
  CALLS(f, OnButton_Close);
}

void KxGamePopup_RunePackDesc::OnCreate() {
  RvController::OnCreate();
  SetUI_ActiveSelf(m_RuneProbButton, Region_Server() == "kr");
}

void KxGamePopup_RunePackDesc::OnButtonRuneSet() { Screens::CheckPopUp("KxGamePopup_RuneInfo_Ability"); }

void KxGamePopup_RunePackDesc::OnButtonRuneProb() {
  constexpr std::int32_t addressOfChances = 21640;
  const std::string address =
      ResManagerMessage::GetMsg(addressOfChances);  // texts are downloaded: nothing but a web page may be opened
  // The match is exact and case-sensitive; an empty text or one with another start makes the tap
  // do nothing.
  if (address.starts_with("https://") || address.starts_with("http://")) Device::OpenBrowser(address);
}

void KxGamePopup_RunePackDesc::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_RuneProbButton);
  CALLS(f, OnButtonRuneSet, OnButtonRuneProb, OnButtonClose);
}
