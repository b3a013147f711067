#include "lobby/options/KxGamePopup_Option_RegionServer.h"

#include "core/Region.h"
#include "core/Restart.h"
#include "data/MessageData_StringSystem.h"
#include "engine/Fields.h"
#include "engine/Toggle.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(KxGamePopup_Option_RegionServer);

using namespace UtilFunction;

void KxGamePopup_Option_RegionServer::Describe(Fields& f) {
  RvController::Describe(f);
  f("listToggleMenu", listToggleMenu);
  f.call("OnButtonOk", &KxGamePopup_Option_RegionServer::OnButtonOk);
  f.call("OnButtonClose", &KxGamePopup_Option_RegionServer::OnButtonClose);
}

void KxGamePopup_Option_RegionServer::OnSet(const Value& data) {
  RvController::OnSet(data);
  SetUI_ToggleIndex(listToggleMenu, Region_Server() == "tw" ? 1 : 0);
}

void KxGamePopup_Option_RegionServer::OnButtonOk() {
  const std::int32_t chosen = GetUI_ToggleIndex(listToggleMenu);
  const std::string region = chosen < 0 ? Region_Server() : listToggleMenu[chosen]->object->Name();
  if (region == Region_Server()) return CloseThis();
  AskGameReStart(MessageData_StringSystem::GetSystemMsg("System_Server_Select_Popup_Text_10"),
                 [region] { SetRegion_Server(region); });
}
