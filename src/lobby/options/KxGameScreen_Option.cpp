/*
 * Hosts the option tabs and redraws them when the account or its settings may have changed. Events
 * only set isItemUpdate, and OnFrame does the drawing.
 */
#include "lobby/options/KxGameScreen_Option.h"

#include <utility>

#include "core/UtilEventManager.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "net/records/Account.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(KxGameScreen_Option);

void KxGameScreen_Option::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, listTabMenu, m_ChangeNameRedDot);
}

void KxGameScreen_Option::OnCreate() {
  RvController::OnCreate();
  listTabMenu.Bind(this, Selection::selectOptionTab);
}

void KxGameScreen_Option::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkPacketResponse, &KxGameScreen_Option::HandleEventManagerCheckPacketResponse);
  if (UtilEventManager* hub = UtilEventManager::Instance()) hub->hitCheckGameMenu(object->Name());
  // Coming back to the screen redraws it on the next frame, whatever happened meanwhile.
  isItemUpdate = true;
}

void KxGameScreen_Option::OnFrame() {
  // The flag is cleared before drawing, so several packets in one frame cost one redraw.
  if (std::exchange(isItemUpdate, false)) DrawItem();
}

void KxGameScreen_Option::DrawItem() {
  UtilFunction::SetUI_ActiveSelf(m_ChangeNameRedDot, NetworkModule::UserData::sOptionData->ChangeName < 1);
  listTabMenu.UpdatePages();
}

void KxGameScreen_Option::HandleEventManagerCheckPacketResponse(PacketProtocol::EINTERCLIENT packet, std::int32_t,
                                                                const std::vector<Value>&) {
  using enum PacketProtocol::EINTERCLIENT;
  // Adds to the flag without ever clearing it, so an unrelated packet can't cancel a pending
  // redraw. The packet's result isn't looked at.
  for (const auto changing : {IC_ChangeName, IC_ChangePassword, IC_ChangeLanguage, IC_Option, IC_BindSNS})
    isItemUpdate |= packet == changing;
}
