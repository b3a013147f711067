/*
 * Shows the current region's toggle as chosen and, on OK, asks for a restart if another one was
 * picked.
 */
#include "lobby/options/KxGamePopup_Option_RegionServer.h"

#include "core/settings/Region.h"
#include "data/resources/MessageData_StringSystem.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Toggle.h"
#include "ui/UiSetters.h"
#include "ui/stack/Restart.h"

REGISTER_COMPONENT(KxGamePopup_Option_RegionServer);

using namespace UtilFunction;

void KxGamePopup_Option_RegionServer::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, listToggleMenu);
  CALLS(f, OnButtonOk, OnButtonClose);
}

void KxGamePopup_Option_RegionServer::OnSet(const Value& data) {
  RvController::OnSet(data);
  // Relies on the order of the toggles: "tw" is second, and any other region selects the first.
  SetUI_ToggleIndex(listToggleMenu, Region_Server() == "tw" ? 1 : 0);
}

void KxGamePopup_Option_RegionServer::OnButtonOk() {
  const std::int32_t chosen = GetUI_ToggleIndex(listToggleMenu);
  // With no toggle on, the current region counts as chosen and the dialog just closes.
  const std::string region = chosen < 0 ? Region_Server() : listToggleMenu[chosen]->object->Name();
  if (region == Region_Server()) return CloseThis();
  // The new region is set only from the callback given to the restart question, not before.
  AskGameReStart(MessageData_StringSystem::GetSystemMsg("System_Server_Select_Popup_Text_10"),
                 [region] { SetRegion_Server(region); });
}
